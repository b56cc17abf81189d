#pragma once

#include "data/player/CardData.h"
#include "features/common/CardDetailParts.h"
#include "features/growth/evolution/AccessoryInfoDisplay.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::Card::Evolution {

// A card in the dialogs of evolution, with what grows standing out: the template Growth/EvolutionPanel.
class CardInfoDisplay : public engine::Component {
public:
    engine::Ref<CardDetailImage> cardDetailImage;
    engine::Ref<Utils::ImageSwapper> cardFrame;  // by rarity; it hides the corners of the picture
    engine::Ref<engine::Image> cardEffect;       // in its place, for UR cards
    engine::Ref<engine::Text> lvLabel, maxLvLabel, hpLabel, atkLabel;
    engine::Ref<engine::Text> weightLabel, aglLabel, crtLabel;  // assist cards lack their rows
    engine::Ref<SupportSlotDisplay> supportSlotDisplay;
    engine::Ref<engine::Node> evolIconContainer;  // of ImageSwappers: off, on
    engine::Ref<engine::Node> limitBreaks;        // in its place, once the limit is broken
    engine::Ref<AccessoryInfoDisplay> accessoryInfoDisplay;
    engine::Ref<engine::Node> coinDisplay;
    MEMBERS(CardInfoDisplay, Component,
            required(cardDetailImage, cardFrame, cardEffect, lvLabel, maxLvLabel, hpLabel, atkLabel,
                     weightLabel, aglLabel, crtLabel, supportSlotDisplay, evolIconContainer, limitBreaks,
                     accessoryInfoDisplay, coinDisplay))

    // As it is.
    void SetData(const Data::CardData& card);
    // As it will be, with the rewards.
    void SetData(const Data::CardData& card, const Data::MasterCardData& evolData);

protected:
    // `card` with the row `cardMaster`, compared with `cardData`.
    void Show(const Data::CardData& card, const Data::MasterCardData& cardMaster);
    void SetRewards(const Data::CardData& card, const Data::MasterCardData& reached);
    std::string GetLevel(const Data::CardData& card) const;
    virtual void SetEvolIcon(const Data::CardData& card);
    virtual void SetSlot(const Data::CardData& card);
    void SetSupportPoint(const Data::CardData& card);
    // In the order in which they open.
    std::vector<engine::Image*> SlotsOf(const Data::CardData& card) const;
    const engine::Sprite& SlotSprite(int index, bool isOpen) const;

    Data::CardData cardData;

private:
    void SetImage(const Data::MasterCardData& cardMaster);
    void SetStatus(const Data::CardData& card, const Data::MasterCardData& cardMaster);
};

}  // namespace N7::Card::Evolution
