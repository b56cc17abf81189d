/*
 * Prepares what tickets have brought and shows it in one or two dialogs. SetData must come first:
 * it fills resultParam and stacks the battle result in the DataStore. ShowPopup reads the dropped
 * cards and opens the pages; if these make way for the combining, it plays that and reopens the
 * item page. Only after the dialogs does it apply the stacked result.
 */
#include "features/quests/autoplay/AutoPlayResultController.h"

#include <set>

#include "assets/Conductor.h"
#include "assets/SoundUtil.h"
#include "battle/kernel/BattleUtil.h"
#include "data/api/Ask.h"
#include "data/api/AutoPlay.h"
#include "data/api/Quests.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/DeckData.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/quests/result/CombinedCards.h"
#include "screens/BackKeyLock.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::AutoPlay {

using namespace Data;
using namespace Battle::BattleResult;

namespace {

// The panels tick and chime as they do after a battle.
struct BattleSounds {
    // Adding and removing the cue sheet are tied to the object's life. ShowPopup holds one as a
    // local, so the sheet is also removed if the routine is destroyed while it waits.
    BattleSounds() {
        Sound::SoundUtil::AddCueSheet("battle_se");
        Battle::BattleUtil::SetSoundPlay(true);
    }
    ~BattleSounds() { Sound::Conductor::RemoveCueSheet("battle_se"); }
};

// Only who stood where; empty for a deck that the player does not have.
BattleDeck PlacesOf(int64_t deckId) {
    BattleDeck places;
    const auto decks = DataStore::DeckData();
    if (!decks || !decks->contains(deckId))
        return places;
    int32_t order = 0;
    for (const auto& slot : decks->at(deckId)->cards) {
        // Raised before empty slots are skipped, so gaps count: slots filled, empty, filled give
        // the orders 1 and 3.
        ++order;
        if (!slot || !slot->user_card_id)
            continue;
        const auto& card = places.cards.emplace_back(engine::MakeShared<BattleCardData>());
        card->id = slot->id;
        card->order = order;
    }
    return places;
}

}  // namespace

void AutoPlayResultController::SetData(const Entities::QuestResult& entity) {
    if (const auto chapter = MasterDataStore::GetChapterData(entity.chapter.master_id, true))
        resultParam.chapterName = OrEmpty(chapter->name);
    if (const auto episode = MasterDataStore::GetEpisodeData(entity.episode.master_id, true))
        resultParam.episodeName = OrEmpty(episode->name);
    // The reply must carry a battle_result, since the next step dereferences it.
    DataStore::AddStack(entity.battle_result);
    BuildResultParam(*entity.battle_result);
}

void AutoPlayResultController::BuildResultParam(const QuestTransactionBattleInfo& res) {
    // Each card in the result's deck gets the same fixed rank. Without a deck no rank is set, and
    // the places are looked up for id 0.
    if (res.deck)
        for (const BattleResultCard& pair : res.deck->cards)
            resultParam.BattleResultParam.battleRankInfo[pair.id] =
                AutoPlayClearTransactionCreateEntity::RankOfPairs;
    resultParam.BattleResultParam.ParseResaltParam(res, PlacesOf(res.deck ? res.deck->id : 0));
}

engine::Routine AutoPlayResultController::ReadDroppedCards() {
    std::vector<engine::Shared<CardData>> before;
    std::set<int64_t> newCards;
    std::vector<int64_t> newTwice;
    for (const auto& item : resultParam.BattleResultParam.itemInfo.items) {
        if (item.itemCategory != ItemCategory::Card)
            continue;
        // Owned cards go to `before`. A new card goes to `newTwice` if its quantity exceeds 1 or
        // its id has been seen: card 5, listed twice with quantity 1, is inserted the first time
        // and reported the second.
        if (const auto card = OwnedFormOf(item.itemId))
            before.push_back(card);
        else if (!newCards.insert(item.itemId).second || item.quantity > 1)
            newTwice.push_back(item.itemId);
    }
    CardAutoCombineController::Dismiss();  // what an earlier screen has left unshown is not these tickets'
    // `newTwice` needs no check, as it can only be filled once `newCards` is.
    if (before.empty() && newCards.empty())
        co_return;
    const Busy busy;
    co_await RunOn(ReadCombinedCards(before, newTwice));
    resultParam.hasCombining = CardAutoCombineController::HasAnimation();
}

engine::Routine AutoPlayResultController::ShowPopup() {
    // Must finish before the dialog is filled, because Initialize hands hasCombining to the item
    // page. The routine uses `this` across its waits, so the controller must outlive it.
    co_await ReadDroppedCards();
    const BattleSounds sounds;
    const auto fill = [this](AutoPlayResult& pages) { pages.Initialize(resultParam); };
    const bool isThrough =
        (co_await Dialog<AutoPlayResult>(ModalCreatorTemplatesName::AutoPlayResultDialog, fill)
             ->SetDontDissmissOnTap(true))
            .ok;
    if (!isThrough && resultParam.hasCombining)
        co_await ShowCombining();
    DataStore::UpdateWithBattleResult();
}

engine::Routine AutoPlayResultController::ShowCombining() {
    {
        // The block ends the lock before the second dialog opens.
        const Utils::BackKeyLock locked;
        co_await engine::Callback([](engine::Resumer resume) { CardAutoCombineController::Appear(resume); });
    }

    resultParam.BattleResultParam.itemInfo.isCounted = true;
    const auto fill = [this](AutoPlayResult& pages) {
        pages.Initialize(resultParam);
        // Must follow Initialize, which sets up the items that ReturnToItems shows opened.
        pages.ReturnToItems();
    };
    co_await Dialog<AutoPlayResult>(ModalCreatorTemplatesName::AutoPlayResultDialog, fill)
        ->SetDontDissmissOnTap(true);
}

}  // namespace N7::AutoPlay
