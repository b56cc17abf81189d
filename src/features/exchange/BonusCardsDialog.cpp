#include "features/exchange/BonusCardsDialog.h"

#include "app/text/TextData.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "features/common/CreateThumbnail.h"

namespace N7::ExchangeBooth {

COMPONENT(BonusCardNode)
COMPONENT(BonusCardsDialog)

using namespace Data;
using Utils::TextData;

CardBonus CardBonus::Of(const BonusCardData& card) {
    CardBonus bonus{.master_id = card.master_id};
    if (const int index = BonusCardData::ExchangePointRate2Index(card.exchange_point_rate); index >= 0) {
        bonus.badge = Utils::ResourceUtil::GetQuorinPointIcon();
        bonus.rate = Format("+{0}", index + 1);
    }
    if (card.is_new || card.is_birthday)
        bonus.label = TextData::Get(card.is_new ? TextData::IDs::New_Release : TextData::IDs::Birthday).text;
    return bonus;
}

CardBonus CardBonus::Of(const EventBonusCardData& card) {
    CardBonus bonus{.master_id = card.master_id, .rate = Format("+{0}%", static_cast<int>(card.effect_rate))};
    if (const auto item = EventItemOf(card.special_chapter_id, card.content_id))
        bonus.badge = ExchangeItem{item->content_id, item->id}.Icon();
    return bonus;
}

void BonusCardNode::SetData(const CardBonus& bonus) {
    if (thumbnail)
        engine::Destroy(thumbnail);
    thumbnail = CreateThumbnail(ItemCategory::Card, bonus.master_id, thumbnailContainer.get()).node;
    const auto card = MasterDataStore::GetCardData(bonus.master_id);
    charaNameText->text =
        card ? OrEmpty(MasterDataStore::GetCharacterCardData(card->character_id)->name) : "";
    nickNameText->text = card ? OrEmpty(card->nickname) : "";
    rarityIcon->sprite = Utils::ResourceUtil::GetCardRarityIcon(card ? card->IndexRarity() : 0);
    badgeIcon->sprite = bonus.badge;
    badgeIcon->node->SetActive(static_cast<bool>(bonus.badge));
    rateText->text = bonus.rate;
    labelText->text = bonus.label;
}

void BonusCardsDialog::SetData(std::vector<CardBonus> cards) {
    nonLineupText->SetActive(cards.empty());
    if (!cards.empty())
        scrollView->Setup(std::move(cards), *row);
}

void BonusCardsDialog::SetPlayback() {
    headerText->text = "復刻イベント交換所 詳細";
    rightTabText->text = "復刻イベント交換所とは";
}

void BonusCardsDialog::SetCollab() {
    headerText->text = "コラボ限定交換所 詳細";
    rightTabText->text = "コラボ限定交換所とは";
}

void BonusCardsDialog::ChangeVisibleLeft(bool isLeft) {
    leftContainer->SetActive(isLeft);
    rightContainer->SetActive(!isLeft);
}

}  // namespace N7::ExchangeBooth
