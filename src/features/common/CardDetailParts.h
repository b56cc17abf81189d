#pragma once

#include <vector>

#include "data/player/CardData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

// What the detail view of a card consists of.

namespace N7::Card {

// Where a card's figure stands, before the colour of her element.
class CardDetailImage : public engine::Component {
public:
    engine::Ref<engine::Image> cardImage;  // figures go below it
    engine::Ref<engine::Image> elemetBackground;
    std::vector<engine::Sprite> elemets;  // by MasterCardData::IndexElement
    MEMBERS(CardDetailImage, Component, required(cardImage, elemetBackground, elemets))

    void SetElement(int element) { elemetBackground->sprite = elemets.at(element - 1); }
};

// Leads through the pictures of an evolved card. Its face tells which one the next tap brings.
class ChangeEvolutionButton : public engine::Component {
public:
    enum class State { EvoBefore = 1, EvoAfter, EvoAfterZoom };

    engine::Ref<engine::Node> toBefore, toAfter, toAfterZoom;
    MEMBERS(ChangeEvolutionButton, Component, required(toBefore, toAfter, toAfterZoom))
    ACTIONS(OnClick)

    bool isScaling = false;  // the card has a close-up as well
    State state = State::EvoBefore;

    void OnClick();
};

class CardNameDisplay : public engine::Component {
public:
    engine::Ref<engine::Text> cardNameLabel, cardNickNameLabel;  // without the latter both stand in the first
    engine::Ref<engine::Image> rarityIcon, elementIcon;
    engine::Ref<engine::Text> distanceTxt, potential;
    engine::Ref<engine::Text> characterLabel;  // may be missing, as may `potential`
    MEMBERS(CardNameDisplay, Component, cardNameLabel, cardNickNameLabel, rarityIcon, elementIcon,
            distanceTxt, potential, characterLabel)

    void SetData(const Data::CardData& card, bool distanceShort);
};

class StatusInfoDisplay : public engine::Component {
public:
    // Weight, agility, critical and cost stand in rows of their own, which assist cards don't have.
    engine::Ref<engine::Text> lvLabel, hpLabel, atkLabel, weightLabel, aglLabel, crtLabel, costLabel,
        nextLevelPerLabel;
    engine::Ref<engine::Node> expBar;
    MEMBERS(StatusInfoDisplay, Component, lvLabel, hpLabel, atkLabel, weightLabel, aglLabel, crtLabel,
            costLabel, nextLevelPerLabel, expBar)

    void SetData(const Data::CardData& card);
    void SetAttackType(Data::Range range);
};

// The places around a card in a deck: those that are open, and those it can still open.
class SupportSlotDisplay : public engine::Component {
public:
    engine::Ref<engine::Node> SlotContainer;  // supporter, two charms, second supporter
    engine::Ref<engine::Text> SpLabel;
    std::vector<engine::Sprite> UnitSlotSprite, AccessorySlotSprite;  // closed and open
    MEMBERS(SupportSlotDisplay, Component, SlotContainer, SpLabel, UnitSlotSprite, AccessorySlotSprite)

    void SetData(const Data::CardData& card);
};

class RewardPotentialDisplay : public engine::Component {
public:
    engine::Ref<engine::Text> nameLabel, necessaryPotentialLabel;
    engine::Ref<engine::Node> potentialBar;
    engine::Ref<engine::Image> getStamp;
    MEMBERS(RewardPotentialDisplay, Component, nameLabel, necessaryPotentialLabel, potentialBar, getStamp)

    void SetData(const Data::CardData& card);
};

// The charm that comes with an evolution.
class GetAccessoryDisplay : public engine::Component {
public:
    engine::Ref<engine::Node> thumb;
    engine::Ref<engine::Text> countLabel;
    engine::Ref<engine::Image> arrow;  // from the step before
    MEMBERS(GetAccessoryDisplay, Component, thumb, countLabel, arrow)

    // Grey until the player has got it; a tap tells what it is. False, and hidden, when there is none.
    bool SetData(int64_t accessoryId, bool obtained);
};

}  // namespace N7::Card
