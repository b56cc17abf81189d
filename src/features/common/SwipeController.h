#pragma once

#include "assets/ArtId.h"
#include "data/player/CardData.h"
#include "engine/controls/Button.h"
#include "engine/motion/Tween.h"
#include "ui/lists/Pagenation.h"

namespace N7::Home {

// What the finger touches: a card's picture before the background of its rarity.
class SwipeView : public UI::SwipeBehaiviour {
public:
    engine::Ref<engine::Image> mainImage;
    engine::Ref<engine::Node> rBG, srBG, mrBG;
    engine::Ref<engine::Node> cardEffect;  // over the rarest pictures
    engine::Ref<engine::Image> frame;      // around a full-size picture, if it shall have one
    engine::Ref<engine::Image> backdrop;   // shows that picture again, behind the backgrounds
    MEMBERS(SwipeView, SwipeBehaiviour, required(mainImage, rBG, srBG, mrBG, cardEffect), frame, backdrop)

    // An N card keeps what the one before it had.
    void ChangeBG(Data::CardRarity rarity);
    void ShowPicture(const engine::Sprite& picture, bool isFullSize);
    engine::Tween Fade(float alpha, float seconds);

private:
    void SetCardEffectSize();
    engine::Vec2 PictureSize() const;
};

// One card at a time, which speaks: the navigator at home, and the full size of a card's detail. Swipes and
// arrows lead to the others.
class SwipeController : public engine::Component {
public:
    struct ViewInfo {
        int64_t id = 0;  // of the master card
        engine::Sprite image;
        Data::CardRarity rarity{};
        bool isFullSize = true;  // not the figure alone
    };

    engine::Ref<engine::Button> nextButton, prevButton;
    engine::Ref<SwipeView> swipeView;
    MEMBERS(SwipeController, Component, nextButton, prevButton, required(swipeView))

    using Cards = std::vector<engine::Shared<Data::CardData>>;
    // Adds to what it has.
    void Setup(const Cards& cards, std::string_view sceneName);
    // What that will show, for GameResourceManager::ReadAhead.
    static std::vector<ArtId> PicturesOf(const Cards& cards, std::string_view sceneName);
    // That one alone, or as it was before its evolutions.
    void Setup(const Data::CardData& card, bool isEvolutionBefore, std::string_view sceneName);
    void ChangeImage(bool foward);
    void PlayFirstVoice();
    int64_t ShownCard() const { return viewInfo.empty() ? 0 : viewInfo[index].id; }
    engine::Stream<int64_t> AsTapObserver() const { return onTapObserver; }

    void OnStart() override;

private:
    void CommonProcess();
    void Show();

    std::vector<ViewInfo> viewInfo;
    size_t index = 0;
    engine::Tween changeMotion;
    engine::Subject<int64_t> onTapObserver;
};

}  // namespace N7::Home
