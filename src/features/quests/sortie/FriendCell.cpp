/*
 * Fills one row of the supporter list from a shared record and turns taps on it into two streams,
 * one for choosing the supporter and one for his leader skill. OnCreate wires the buttons and card
 * slots once. SetData then stores the record, writes the texts and goes on to ShowPair and
 * ShowSkill if there is a leader card. GetElement and CompareTo read the same record later, for
 * the page's filter and sorting.
 */
#include "features/quests/sortie/FriendCell.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/GameResourceManager.h"
#include "data/master/CardTables.h"
#include "engine/base/Utf8.h"

using namespace N7;
using namespace N7::Data;
using Deck::DeckSlot;
using Utils::TextData;

COMPONENT(FriendCell)

namespace {

constexpr const char* Nameless = "名もなき道守";

// As a dictionary sees a name: without the width and case of letters, and with one kind of kana.
std::u32string Spelling(std::string_view name) {
    // Width is folded before case, so that a wide letter passes through both steps: 'Ａ' becomes
    // 'A' and then 'a'. Katakana move down to the hiragana of the same sound, so 'カ' and 'か'
    // compare as equal. The loop ends because TakeCharacter shortens the view.
    std::u32string spelling;
    while (!name.empty()) {
        char32_t letter = engine::TakeCharacter(name);
        if (letter >= U'！' && letter <= U'～')
            letter -= U'！' - U'!';
        if (letter >= U'A' && letter <= U'Z')
            letter += U'a' - U'A';
        if (letter >= U'ァ' && letter <= U'ヶ')
            letter -= U'ァ' - U'ぁ';
        spelling += letter;
    }
    return spelling;
}

}  // namespace

void FriendCell::OnCreate() {
    selectButton->Clicked().Subscribe(this, [this] { selected.Send(); });
    for (const auto& button : {skillButton, guestSkillButton})
        button->Clicked().Subscribe(this, [this] { skillAsked.Send(); });
    // The slots are fetched with at(), so a template with fewer than two accessory slots throws
    // here.
    for (const auto& slot : {mainSlot, supporterSlot, accessorySlot.at(0), accessorySlot.at(1)})
        slot->AsClickObservable().Subscribe(this, [this](bool isLong) {
            // A long press on a card does not choose him.
            if (!isLong)
                selected.Send();
        });
}

void FriendCell::SetData(const Supporter& supporter, bool isGuest) {
    data = supporter;
    FriendGuestItem.at(0)->SetActive(!isGuest);
    FriendGuestItem.at(1)->SetActive(isGuest);
    (isGuest ? guestNameText : leaderNameText)->text = data->nickname.empty() ? Nameless : data->nickname;
    levelText->text = Format("ランク {0}", data->level);
    recordTitle->ShowWorn(data->title_item_id);
    lastLoginText->text = Utils::TimeUtil::ConvertLastLoginUnixTime(data->accessed_at);
    friendPointText->text =
        Format(TextData::Get(TextData::IDs::Stage_SelecteFriend_PointDesc).text, data->friend_point);
    // ShowPair and ShowSkill dereference the leader card, so without a pair the row ends here with
    // its board switched off.
    pair->SetEnable(HasPair());
    if (!HasPair())
        return;
    ShowPair();
    ShowSkill(isGuest);
}

void FriendCell::ShowPair() {
    const CardDataWithSupport& leader = *data->leader_card;
    for (const auto& slot : {mainSlot, supporterSlot, accessorySlot.at(0), accessorySlot.at(1)})
        slot->SetLockType(DeckSlot::Status::NORMAL);
    mainSlot->Setup(DeckSlot::Card(data->leader_card), false, true);
    // Elements count from 1 in the card table, the pictures from 0: element 3 takes picture 2.
    elementIcon->SetIndex(leader.MasterData()->element - 1);
    pair->SetStory(leader.MasterData()->element - 1);
    if (leader.support && leader.support->user_card_id)
        supporterSlot->Setup(DeckSlot::Card(leader.support), false, true);
    figure->sprite = GameResourceManager::Instance()->GetCardPortrait(leader.MasterData()->image_id,
                                                                      leader.MasterData()->character_id);
    // An empty list of charms counts as none worn, so she is shown then too.
    figure->node->SetActive(
        std::ranges::none_of(leader.accessories, [](const auto& charm) { return charm != nullptr; }));
    // A charm keeps its place: with the first one missing, the second still goes into slot 1. The
    // smaller of the two sizes bounds the loop.
    for (size_t i = 0; i < std::min(accessorySlot.size(), leader.accessories.size()); ++i) {
        if (!leader.accessories[i])
            continue;
        accessorySlot[i]->Setup(leader.accessories[i], false, true);
        accessorySlot[i]->AccThumb()->SetDisplayMode(AccessoryThumbnail::DisplayMode::Friend);
    }
}

void FriendCell::ShowSkill(bool isGuest) {
    const auto skill = Sortie::LeaderSkillOf(*data->leader_card);
    // Both buttons get the text, but at most one of them is shown. Without a skill the text is
    // empty and both are hidden.
    skillNameText->text = guestSkillNameText->text = Sortie::ShortName(skill);
    skillButton->node->SetActive(skill && !isGuest);
    guestSkillButton->node->SetActive(skill && isGuest);
}

Element FriendCell::GetElement() const {
    return HasPair() ? static_cast<Element>(data->leader_card->MasterData()->element) : Element::All;
}

// Negative when this row is the lower one, zero when they tie. Levels 5 and 3 give 1 - 0 = 1.
// Names are compared by the code points of their folded spelling.
int FriendCell::CompareTo(const FriendCell& item, FriendSortType enumType) const {
    switch (enumType) {
        case FriendSortType::Level:
            return (GetLevel() > item.GetLevel()) - (GetLevel() < item.GetLevel());
        case FriendSortType::Element:
            return static_cast<int>(GetElement()) - static_cast<int>(item.GetElement());
        case FriendSortType::Name:
            return Spelling(GetName()).compare(Spelling(item.GetName()));
    }
    return 0;
}
