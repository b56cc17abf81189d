/*
 * Turns two kinds of bonus data into one row format and shows the rows in a dialog with two pages.
 * The CardBonus::Of overloads work out badge, rate and label beforehand, so BonusCardNode needs no
 * knowledge of where a bonus came from. The event dialog reuses the list and page switch of its
 * base and only replaces texts, help images and the right page.
 */
#include "features/exchange/BonusCardsDialog.h"

#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "features/common/CreateThumbnail.h"

namespace N7::ExchangeBooth {

COMPONENT(BonusCardNode)
COMPONENT(ExchangePointDetailDialog)
COMPONENT(EventBonusCardsDetailDialog)

using namespace Data;
using Utils::TextData;

namespace {

constexpr int64_t EventHelpImage = 901, PlaybackHelpImage = 911;

}  // namespace

CardBonus CardBonus::Of(const BonusCardData& card) {
    CardBonus bonus{.master_id = card.master_id};
    // A negative index means the rate has no icon; badge and rate text then both stay empty.
    if (const int index = BonusCardData::ExchangePointRate2Index(card.exchange_point_rate); index >= 0) {
        bonus.badge =
            Utils::ResourceUtilStore::Instance().exchangePointBonusIcons.at(static_cast<size_t>(index));
        // The cast drops any fraction, so 2.5 would read as +2.
        bonus.rate = Format("+{0}枚", static_cast<int>(card.exchange_point_rate));
    }
    // New wins when a card is both new and a birthday card.
    if (card.is_new || card.is_birthday)
        bonus.label = card.is_new ? LabelId::New : LabelId::Birthday;
    return bonus;
}

CardBonus CardBonus::Of(const EventBonusCardData& card) {
    CardBonus bonus{.master_id = card.master_id, .rate = Format("+{0}%", static_cast<int>(card.effect_rate))};
    // The badge is the icon of the event item this card brings more of; it stays empty when the
    // event has no such item.
    if (const auto item = EventItemOf(card.special_chapter_id, card.content_id))
        bonus.badge = ExchangeItem{item->content_id, item->id}.Icon();
    return bonus;
}

void BonusCardNode::SetData(const CardBonus& bonus) {
    // Rows are reused while scrolling, so the previous card's thumbnail has to go first. For the
    // same reason each field below is written even when it is empty.
    if (thumbnail)
        engine::Destroy(thumbnail);
    thumbnail = CreateThumbnail(ItemCategory::Card, bonus.master_id, thumbnailContainer.get()).node;
    const auto card = MasterDataStore::GetCardData(bonus.master_id);
    charaNameText->text =
        card ? OrEmpty(MasterDataStore::GetCharacterCardData(card->character_id)->name) : "";
    nickNameText->text = card ? OrEmpty(card->nickname) : "";
    const int rarity = card ? card->IndexRarity() : 0;
    rarityIcon->sprite = Utils::ResourceUtil::GetCardRarityIcon(rarity);
    // Frames start at rarity 1: rarity 3 takes frame 2, while 1 and the 0 of an unknown card both
    // take frame 0.
    frame->SetIndex(std::max(rarity - 1, 0));
    badgeIcon->sprite = bonus.badge;
    badgeIcon->node->SetActive(static_cast<bool>(bonus.badge));
    rateText->text = bonus.rate;
    SetLabel(bonus.label);
}

void BonusCardNode::SetLabel(std::optional<LabelId> label) {
    labelImage->node->SetActive(label.has_value());
    if (!label)
        return;
    // The enum's value is the image index: New is 0, Birthday 1.
    labelImage->SetIndex(static_cast<int>(*label));
    labelText->text =
        TextData::Get(label == LabelId::New ? TextData::IDs::New_Release : TextData::IDs::Birthday).text;
}

void EventBonusCardsDetailDialog::OnStart() {
    for (const auto& image : helpImages)
        image->sprite = GameResourceManager::Instance()->GetTutorialImage(EventHelpImage);
    for (const auto& image : playbackHelpImages)
        image->sprite = GameResourceManager::Instance()->GetTutorialImage(PlaybackHelpImage);
}

void ExchangePointDetailDialog::SetData(std::vector<CardBonus> cards) {
    nonLineupText->SetActive(cards.empty());
    scrollView->node->SetActive(!cards.empty());
    // With no cards the list is not set up again, only hidden behind the notice. The move comes
    // last because both lines above still read `cards`.
    if (!cards.empty())
        scrollView->Setup(std::move(cards), *row);
}

void EventBonusCardsDetailDialog::SetPlayback() {
    headerText->text = "復刻イベント交換所 詳細";
    rightTabText->text = "復刻イベント交換所とは";
    // Only the pointer changes; the page it named before is not hidden. Call this before
    // ChangeVisibleLeft, which then switches the new page.
    rightContainer = playbackRightContainer;
}

void EventBonusCardsDetailDialog::SetCollab() {
    headerText->text = "コラボ限定交換所 詳細";
    rightTabText->text = "コラボ限定交換所とは";
    rightContainer = collabRightContainer;
}

void ExchangePointDetailDialog::ChangeVisibleLeft(bool isLeft) {
    leftContainer->SetActive(isLeft);
    rightContainer->SetActive(!isLeft);
}

}  // namespace N7::ExchangeBooth
