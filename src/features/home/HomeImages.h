#pragma once

#include "data/player/DeckData.h"
#include "engine/controls/Button.h"
#include "ui/lists/PageScroll.h"
#include "ui/widgets/BaseImageChanger.h"

// Ways of showing several pictures, for a layout that wants one.

namespace N7::Home {

// The pictures of a deck's cards, each evolved one followed by its first. On no screen yet.
class HomeImageStocker : public engine::Component {
public:
    MEMBERS(HomeImageStocker, Component)

    std::vector<engine::Sprite> StillImages;

    void SetDeckData(const Data::DeckData& deck);
};

// A slide show whose button goes through other pictures of the present slide. On no screen yet.
class StillImageChanger : public Utils::BaseImageChanger {
public:
    engine::Ref<engine::Button> switchButton;
    MEMBERS(StillImageChanger, BaseImageChanger, required(switchButton))

    std::map<int, Sprites> imageDict;  // by slide

    void SetIgnorelayout(bool ignored);
    void ValueChange(int index) override;
    void OnCreate() override;

private:
    size_t imageIndex = 0;
};

// Pages of pictures that fade into one another by themselves; a drag makes them wait. On no screen yet.
class ImageScroll : public engine::Component,
                    public engine::IBeginDrag,
                    public engine::IEndDrag,
                    public engine::IPointerClick {
public:
    engine::Ref<engine::Button> nextButton, prevButton;
    engine::Ref<PageScroll> pageScroll;
    engine::Ref<engine::Image> charaImageTemplate;  // the original, in the scroll's content
    float staySeconds = 5, fadeSeconds = 0.3f, slideDelay = 0.5f, slideSeconds = 0.3f, changeSeconds = 0.6f;
    float slideWay = -4;
    MEMBERS(ImageScroll, Component, required(nextButton, prevButton, pageScroll, charaImageTemplate),
            staySeconds, fadeSeconds, slideDelay, slideSeconds, changeSeconds, slideWay)

    void SetImages(const std::vector<engine::Sprite>& sp);
    void NextPage(int page, float delay) { Turn(page, 1, delay); }
    void PrevPage(int page, float delay) { Turn(page, -1, delay); }

    void OnStart() override;
    void OnBeginDrag(const engine::PointerEvent&) override;
    void OnEndDrag(const engine::PointerEvent&) override { OnChangePage(pageScroll->CurrentPage()); }
    void OnPointerClick(const engine::PointerEvent&) override;

private:
    void CreateImages(const std::vector<engine::Sprite>& sp);
    void OnChangePage(int page);
    void Turn(int page, int way, float delay);
    void ScrollMotion(int from, float deltaX);

    std::vector<engine::Ref<engine::Image>> images;
    engine::Tween wait, scroll;
    engine::Subscription following;
};

}  // namespace N7::Home
