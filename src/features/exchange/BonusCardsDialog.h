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

// Two pages: the cards that bring home more exchange points, and what those are.
class ExchangePointDetailDialog : public engine::Component {
public:
    engine::Ref<engine::Node> leftContainer, rightContainer, nonLineupText;
    engine::Ref<UI::RecycleScrollView> scrollView;
    engine::Ref<BonusCardNode> row;
    MEMBERS(ExchangePointDetailDialog, Component,
            required(leftContainer, rightContainer, nonLineupText, scrollView, row))
    ACTIONS(ChangeVisibleLeft)

    void SetData(std::vector<CardBonus> cards);
    void ChangeVisibleLeft(bool isLeft);
};

// The same for the items of an event. Reruns and collaborations have a right page of their own.
class EventBonusCardsDetailDialog : public ExchangePointDetailDialog {
public:
    engine::Ref<engine::Node> playbackRightContainer, collabRightContainer;
    std::vector<engine::Ref<engine::Image>> helpImages, playbackHelpImages;
    engine::Ref<engine::Text> headerText, rightTabText;
    MEMBERS(EventBonusCardsDetailDialog, ExchangePointDetailDialog,
            required(playbackRightContainer, collabRightContainer, helpImages, playbackHelpImages, headerText,
                     rightTabText))

    void SetPlayback();
    void SetCollab();

    void OnStart() override;
};

}  // namespace N7::ExchangeBooth
