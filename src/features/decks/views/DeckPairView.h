#pragma once

#include <vector>

#include "engine/draw/Text.h"
#include "features/decks/PairParts.h"
#include "features/decks/views/DeckSlot.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::Data {
struct FriendPropertyData;
}

namespace N7::Deck {

// The label of the assist slot: in the element's colour while the assist shares it with the main card.
class AssistSlotTextView : public engine::Component {
public:
    engine::Ref<engine::Image> backGround, skillIcon;
    engine::Ref<engine::Text> attackTypeText;
    MEMBERS(AssistSlotTextView, Component, required(backGround, skillIcon, attackTypeText))

    void SetData(bool visible, Data::Element element);
};

// One pair of a party: its six slots, what they add up to, and the ways to its editors. The ids in its slots
// are the pair; GetData makes a record of them again.
class DeckPairView : public engine::Component {
public:
    engine::Ref<DeckSlot> mainSlot, supporterSlot;
    std::vector<engine::Ref<DeckSlot>> accessorySlot;
    engine::Ref<Utils::ImageSwapper> elementBack;
    engine::Ref<engine::Node> leaderMark, friendMark, guestMark, attackRestrictionsMark, selectedItem;
    bool isLeader = false;           // the view in which a party's leader stands
    bool showSupportMaxMin = false;  // used points with the budget, or alone
    // A layout may lack these.
    engine::Ref<DeckSlot> assistSlot, supportHelperSlot;
    engine::Ref<AssistSlotTextView> assistSlotTextView;
    engine::Ref<Utils::ImageSwapper> backgroundItem;
    engine::Ref<engine::Node> supportSeal, helperSeal;
    engine::Ref<engine::Button> topButton, bottomButton, assistButton, supportHelperButton;
    engine::Ref<engine::Text> HpText, AtkText, SpText, SpecialAtkText, SpecialAtkLvlText;
    MEMBERS(DeckPairView, Component,
            required(mainSlot, supporterSlot, accessorySlot, elementBack, leaderMark, friendMark, guestMark,
                     attackRestrictionsMark, selectedItem),
            isLeader, showSupportMaxMin, assistSlot, supportHelperSlot, assistSlotTextView, backgroundItem,
            supportSeal, helperSeal, topButton, bottomButton, assistButton, supportHelperButton, HpText,
            AtkText, SpText, SpecialAtkText, SpecialAtkLvlText)

    // A pair of the player's, as the server sent it.
    void SetData(const Data::CardDataWithSupport& data);
    // A friend's leader pair, only to be looked at: the slots get no ids.
    void SetData(const Data::FriendPropertyData& data);
    // A pair that the client has built. Tells whether the view differs from its last SetData.
    bool UpdateData(const Data::DeckCardData& data);
    void ChangeSelectedCardData(CardId id, DeckConstants::SlotType type);
    Data::DeckCardData GetData(int64_t deckId) const;

    void SetPrimaryCardId(CardId id);  // none empties all slots
    void SetSecondaryCardId(CardId id);
    void SetAccessoryCardId(std::optional<int64_t> id, int slotno);
    void SetAssistCardId(CardId id);
    void SetSupportHelperCardId(CardId id);

    void UpdateSlotLock(CardId cardId);
    void SetSupportSkill();
    void UpdateStatusText(const Data::DeckCardData& input);

    void SetLeaderFlag(bool leads);
    void SetIsFriend(bool isFriend);
    void SetNoFriend();
    // Marks the pair when the chosen stage forbids one of these characters; 0 is an empty slot.
    void SetIsAttackRestrictions(int64_t character_id, int64_t support_character_id,
                                 int64_t assist_character_id);
    void SetSelected(bool selected) { selectedItem->SetActive(selected); }
    void SetUpTutorial();

    int64_t SetId() const { return setId; }  // the pair's id
    bool IsLeader() const { return isLeader; }
    bool IsDirty() const { return isDirty; }
    engine::Stream<bool> OnChangeDirtyAsObservable() const { return isDirty; }

    // The pair's id, for each touch of a button or of its slots. Empty where the layout has no such button.
    engine::Stream<int64_t> AsDeckButtonObservable() { return Touches(topButton, {mainSlot}); }
    engine::Stream<int64_t> AsSupporterButtonObservable();
    engine::Stream<int64_t> AsAssistButtonObservable() { return Touches(assistButton, {assistSlot}); }
    engine::Stream<int64_t> AsSupportHelperButtonObservable() {
        return Touches(supportHelperButton, {supportHelperSlot});
    }
    // Which of the places that share the supporter's button was touched last.
    DeckConstants::SlotType TouchedPlace() const;

    void OnCreate() override;

private:
    void ExplainAtTouch(const engine::Ref<engine::Node>& seal, const std::string& what,
                        const std::string& howToOpen);
    engine::Stream<int64_t> Touches(const engine::Ref<engine::Button>& button,
                                    const std::vector<engine::Ref<DeckSlot>>& slots);
    void SetSlots(const Data::DeckCardData& pair);
    void ShowButtons(CardId mainId);
    void ShowNoStatus();

    int64_t setId = 0;
    engine::Ref<DeckSlot> touchedSlot;  // none: a button
    bool showsFriend = false;
    engine::Value<bool> isDirty = false;
};

}  // namespace N7::Deck
