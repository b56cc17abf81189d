/*
 * Fetches the event bonuses of the player's parties and shows those of one party in three fixed
 * places. Load fills a reply that the caller owns, and SetData then picks the party by its id, so
 * one reply serves for several parties.
 */
#include "features/quests/sortie/GetEventBonusEffectsDialog.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/SortieRecord.h"

namespace N7::Deck {

using Utils::TextData;

COMPONENT(GetEventBonusEffectsDialog)

namespace {

using Bonus = GetEventBonusEffectsDialog::Effects::items;

// The parent node is switched, so icon and text vanish together when the id is 0 or the table has
// no such item.
void Show(const Bonus& bonus, engine::Text& text, engine::Image& icon) {
    const auto item = bonus.item_id == 0 ? Data::Row<Data::MasterEventItemData>()
                                         : Data::MasterDataStore::GetEventItemData(bonus.item_id);
    text.node->Parent()->SetActive(static_cast<bool>(item));
    if (!item)
        return;
    text.text = Format("+{0}", bonus.effect_rate);
    icon.sprite =
        GameResourceManager::Instance()->GetEventItemPartsResultEnd(item->ChapterId(), item->image_id);
}

}  // namespace

// Writes through the reference after the wait, so the caller must keep effects alive until the
// routine ends.
engine::Routine GetEventBonusEffectsDialog::Load(Effects& effects) {
    const Effects::Request event{Data::SortieRecord::Get().battle.chapter.MasterData()->chapter_id};
    effects = co_await AskPost<Effects>(event);
}

void GetEventBonusEffectsDialog::SetData(const Effects& getEventBonusEffectsEntity, int64_t deckId) {
    const auto& decks = getEventBonusEffectsEntity.event_bonus_effects;
    const auto deck = std::ranges::find(decks, deckId, &Effects::Deck::deck_id);
    std::vector<Bonus> items = deck == decks.end() ? std::vector<Bonus>() : deck->items;
    bonusText->node->SetActive(!items.empty());
    bonusText->text = Format("【{0}】", TextData::Get(TextData::IDs::ScenarioEvent_BonusRate).text);
    // Pads with blank entries, whose id of 0 makes Show hide their places: two bonuses leave the
    // third hidden. The heading is decided before this, while an empty list can still be told.
    items.resize(3);
    Show(items[0], *itemText_A, *itemIcon_A);
    Show(items[1], *itemText_B, *itemIcon_B);
    Show(items[2], *itemText_C, *itemIcon_C);
}

}  // namespace N7::Deck
