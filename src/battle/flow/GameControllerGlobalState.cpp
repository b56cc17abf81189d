/*
 * Advances the battle's time, then delivers delayed messages and updates revivals, so both work
 * with the new time. Telegrams from pairs begin a revival or add experience to the tallies. The
 * constructor reads the deck, which must therefore be set before this state is made.
 */
#include "battle/flow/GameControllerGlobalState.h"

#include <algorithm>

#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PairRevival.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "engine/base/Time.h"

namespace Battle {

GameControllerGlobalState::GameControllerGlobalState() {
    GameTime::SetBattleTime(0);
    // Entering the cards up front fixes the order of the tallies and leaves a 0 for cards that
    // achieve nothing.
    for (const auto& card : BattlePrepareController::quest()->deck.cards)
        DestroyedEnemyCounts[card->id] = GetExpCounts[card->id] = DeadPlayerCharaCounts[card->id] = 0;

    // The rest of a saved battle, such as the destroyed enemies, is restored later by
    // GameControllerInitializeState.
    if (const auto* saved = BattleContinueController::Resumed()) {
        nextEventPointer = saved->next_event_pointer;
        enemyPopTimeCounter = saved->enemy_pop_time_counter;
        NoInjury = saved->noInjury;
    }
}

void GameControllerGlobalState::Execute(BattleMainSceneController&) {
    // Without a PlayerManager the clock stands still as well.
    if (!PlayerManager::Instance())
        return;
    GameTime::SetBattleTime(GameTime::BattleTime() + engine::Time::delta);
    MessageDispatcher::DispatchDelayedMessage();
    PairRevival::Update(*this);
}

bool GameControllerGlobalState::OnMessage(BattleMainSceneController&, const BattleObjectTelegram& telegram) {
    // Null if the sender is not a pair. The two telegrams below then change nothing but still
    // count as handled.
    const auto* pair = dynamic_cast<PlayerPair*>(telegram.sender.get());
    switch (telegram.msgType) {
        case TelegramType::GameControllerPairDead:
            if (pair)
                PairRevival::Begin(*this, *pair);
            return true;
        case TelegramType::PlayerPairGetExp:
            // Asking first keeps an id outside the deck from gaining an entry through the index
            // operator.
            if (pair && GetExpCounts.contains(pair->id))
                GetExpCounts[pair->id] += telegram.extraMsg.enemyExp;
            return true;
        default:
            return false;
    }
}

bool GameControllerGlobalState::WasDestroyed(const std::string& timelineId) const {
    return std::ranges::find(DestroyedEnemyIds, timelineId) != DestroyedEnemyIds.end();
}

}  // namespace Battle
