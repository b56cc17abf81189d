#pragma once

#include <optional>

#include "data/player/EventBonusData.h"
#include "engine/draw/Image.h"
#include "features/exchange/ExchangeBooth.h"
#include "ui/lists/RecycleScrollView.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::ExchangeBooth {

enum class LabelId { New, Birthday };

// What a row says of a card that earns more, be it exchange points or an event's items.
struct CardBonus {
    int64_t master_id = 0;
    engine::Sprite badge;  // may be empty
    std::string rate;
    std::optional<LabelId> label;

    static CardBonus Of(const BonusCardData& card);
    static CardBonus Of(const Data::EventBonusCardData& card);
};

class BonusCardNode : public UI::RecycleScrollView::BaseItem<CardBonus> {
public:
    engine::Ref<engine::Node> thumbnailContainer;
    engine::Ref<engine::Text> charaNameText, nickNameText, rateText, labelText;
    engine::Ref<engine::Image> rarityIcon, badgeIcon;
    engine::Ref<Utils::ImageSwapper> frame;       // by rarity, from R on
    engine::Ref<Utils::ImageSwapper> labelImage;  // by LabelId
    MEMBERS(BonusCardNode, BaseItem,
            required(thumbnailContainer, charaNameText, nickNameText, rateText, labelText, rarityIcon,
                     badgeIcon, frame, labelImage))

    void SetData(const CardBonus& bonus) override;

private:
    void SetLabel(std::optional<LabelId> label);

    engine::Ref<engine::Node> thumbnail;
};

// Two pages: the bonus cards of a booth, and what the booth is.
class BonusCardsDialog : public engine::Component {
public:
    engine::Ref<engine::Node> leftContainer, rightContainer, nonLineupText;
    // Of the event's dialog only: what reruns and collaborations show in place of rightContainer.
    engine::Ref<engine::Node> playbackRightContainer, collabRightContainer;
    std::vector<engine::Ref<engine::Image>> helpImages, playbackHelpImages;
    engine::Ref<engine::Text> headerText, rightTabText;
    engine::Ref<UI::RecycleScrollView> scrollView;
    engine::Ref<BonusCardNode> row;
    MEMBERS(BonusCardsDialog, Component,
            required(leftContainer, rightContainer, nonLineupText, headerText, rightTabText, scrollView, row),
            playbackRightContainer, collabRightContainer, helpImages, playbackHelpImages)
    ACTIONS(ChangeVisibleLeft)

    void SetData(std::vector<CardBonus> cards);
    void SetPlayback();
    void SetCollab();
    void ChangeVisibleLeft(bool isLeft);

    void OnStart() override;
};

}  // namespace N7::ExchangeBooth
