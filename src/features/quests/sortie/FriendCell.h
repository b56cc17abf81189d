/*
 * Holds the widgets of one supporter's row together with the record they show. The page that
 * creates a row calls SetData first, then subscribes to the two streams, and later sorts and
 * filters through ISorter and GetElement. The row itself opens no screen and stores no choice; it
 * merely reports taps.
 */
#pragma once

#include "data/player/FriendData.h"
#include "features/decks/views/DeckSlot.h"
#include "features/quests/sortie/SortieParts.h"
#include "ui/lists/SorterUtil.h"
#include "ui/widgets/RecordTitleThumbnail.h"

enum class FriendSortType : int32_t { Level, Element, Name };
ENUM_NAMES(FriendSortType, Level, Element, Name)

// A player who offers to come along, with his leader pair.
class FriendCell : public engine::Component, public N7::Utils::ISorter<FriendCell, FriendSortType> {
public:
    using Supporter = engine::Shared<N7::Data::FriendPropertyData>;

    std::vector<engine::Ref<engine::Node>> FriendGuestItem;  // shown for a friend; for a guest
    engine::Ref<engine::Text> leaderNameText, guestNameText, levelText;
    engine::Ref<engine::Text> skillNameText, guestSkillNameText;  // each on its button
    // The page decides on exchangePointText through ChangeVisibleExchangePointText; SetData leaves
    // it alone.
    engine::Ref<engine::Text> lastLoginText, friendPointText, exchangePointText;
    engine::Ref<RecordTitleThumbnail> recordTitle;
    engine::Ref<N7::Utils::ImageSwapper> elementIcon;
    engine::Ref<engine::Image> figure;  // the leader herself, where no charms are worn
    engine::Ref<DeckSlotItem> pair;
    engine::Ref<N7::Deck::DeckSlot> mainSlot, supporterSlot;
    // Needs at least two entries, as the code asks for the first two by index.
    std::vector<engine::Ref<N7::Deck::DeckSlot>> accessorySlot;
    engine::Ref<engine::Button> selectButton, skillButton, guestSkillButton;
    MEMBERS(FriendCell, Component,
            required(FriendGuestItem, leaderNameText, guestNameText, levelText, skillNameText,
                     guestSkillNameText, lastLoginText, friendPointText, exchangePointText, recordTitle,
                     elementIcon, figure, pair, mainSlot, supporterSlot, accessorySlot, selectButton,
                     skillButton, guestSkillButton))

    void SetData(const Supporter& supporter, bool isGuest);
    void ChangeVisibleExchangePointText(bool visible) { exchangePointText->node->SetActive(visible); }

    int GetLevel() const { return data->level; }
    // A reference into the stored record, so it should not be kept beyond the next SetData.
    const std::string& GetName() const { return data->nickname; }
    N7::Data::Element GetElement() const;  // All without a pair
    int CompareTo(const FriendCell& item, FriendSortType enumType) const override;

    // A tap on one of his cards chooses him, too.
    engine::Stream<> SelectButtonAsObservable() const { return selected; }
    // Carries no value: the subscriber must know whose skill is meant. Both skill buttons feed it.
    engine::Stream<> SkillButtonAsObservable() const { return skillAsked; }

    void OnCreate() override;

private:
    // A leader card may be present and still be blank; a master_id of 0 counts as no pair.
    bool HasPair() const { return data->leader_card && data->leader_card->master_id != 0; }
    void ShowPair();
    void ShowSkill(bool isGuest);

    // Shared with whoever passed it in. Empty until SetData.
    Supporter data;
    engine::Subject<> selected, skillAsked;
};
