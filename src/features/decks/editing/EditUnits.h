#pragma once

#include "features/common/SkillInfoDisplay.h"
#include "features/decks/views/DeckPairView.h"

// The editors of a pair that have one slot. Each works on its own copy of the pair, which the page saves.

class EditUnit : public engine::Component {
public:
    using CardId = N7::Deck::CardId;
    using Card = engine::Shared<N7::Data::CardData>;

    engine::Ref<N7::Deck::DeckSlot> mainSlot;
    engine::Ref<N7::Utils::ImageSwapper> elementMark;
    MEMBERS(EditUnit, Component, required(mainSlot, elementMark))

    const N7::Data::DeckCardData& DeckData() const { return deckdata; }

protected:
    void Open(const N7::Deck::DeckPairView& pair);
    Card ShowCard(CardId id);  // null for an empty slot

    N7::Data::DeckCardData deckdata;
};

class EditMainUnit : public EditUnit {
public:
    engine::Ref<N7::Utils::ImageSwapper> board;  // may be missing
    engine::Ref<engine::Node> leaderMark;        // may be missing
    engine::Ref<engine::Text> hpText, atkText, spText, skillNameText, skillLvlText, skillDescText;
    MEMBERS(EditMainUnit, EditUnit, board, leaderMark,
            required(hpText, atkText, spText, skillNameText, skillLvlText, skillDescText))

    void Setup(const N7::Deck::DeckPairView& data);
    // A new main card comes alone; the leader cannot do without one. Nothing is drawn anew: the page saves
    // and leaves.
    N7::Deck::DeckConstants::DeckMessageType UpdateSelection(CardId id);

private:
    void ShowSkill(const Card& card);

    bool isLeader = false;
};

// For a card that lends its support skill.
class EditSkillUnit : public EditUnit {
public:
    engine::Ref<SkillInfoDisplay> skillInfoDisplay;
    MEMBERS(EditSkillUnit, EditUnit, required(skillInfoDisplay))

protected:
    Card SetCardId(CardId id);

private:
    void SetSkillText(const N7::Data::CardData& card);
    void SetupSkillDisplay(const std::string& name, const std::string& description, int level,
                           N7::Data::Element element);

    engine::Subscription skillTaps;
};

class EditAssistUnit : public EditSkillUnit {
public:
    engine::Ref<engine::Text> hpText, atkText;
    MEMBERS(EditAssistUnit, EditSkillUnit, required(hpText, atkText))

    void Setup(const N7::Deck::DeckPairView& data);
    void UpdateSelection(CardId id);
};

class EditSupportHelperUnit : public EditSkillUnit {
public:
    engine::Ref<engine::Text> charaNameText;
    MEMBERS(EditSupportHelperUnit, EditSkillUnit, required(charaNameText))

    // The pair must have a main card.
    void Setup(const N7::Deck::DeckPairView& data);
    void UpdateSelection(CardId id);
};
