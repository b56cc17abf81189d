/*
 * Lets a test command pairs in a running battle and read where they stand. Start comes first,
 * since it fills the deck and begins the battle; cards and supporters are therefore set up before
 * it. Orders then travel as messages, as in play, and Settle lets time run until every pair is at
 * rest.
 */
#pragma once

#include <gtest/gtest.h>

#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/status/StatusManager.h"
#include "tests/battle/Arena.h"
#include "tests/battle/skills/Parts.h"

namespace Battle {

// An arena with the moves that tests of pairs need.
struct Party : testing::Test, Arena {
    // Until all have walked in.
    void Start(int pairs = 1) {
        // The arena already holds one card, so Start(2) adds one.
        while (std::ssize(quest.deck.cards) < pairs)
            AddCard(100010);
        Begin();
        Settle();
    }
    void Settle() {
        // The state alone is not enough: a pair that is being thrown back does not count as
        // standing.
        const auto stands = [](const auto& pair) {
            return pair->Fsm.template IsIn<PlayerPairStayState>() && !pair->IsKnockedBack();
        };
        ASSERT_TRUE(
            Until([&] { return std::ranges::all_of(PlayerManager::Instance()->AllPairs(), stands); }));
    }
    // The card must already be in the deck. The returned record can still be changed by the
    // caller.
    N7::Data::CardBaseInfo& AddSupporter(int pairId = 0) {
        Deck(pairId).supporter = engine::MakeShared<N7::Data::SupporterCardData>();
        return Deck(pairId).supporter->base_info.emplace(Fighter(100010));
    }

    static PlayerChara& Front(int pairId = 0) { return *Pair(pairId).charaFront; }
    static BattleGridManager& Grid() { return *BattleGridManager::Instance(); }
    static bool IsOnField(int pairId) { return PlayerManager::Instance()->FindPair(pairId); }
    static PlainSAButtonsView::Button& Button(int pairId = 0) { return Hud().saButtons.buttons.at(pairId); }

    // The cell that it has booked and stands on; (-1, -1) unless both hold.
    using Cell = std::pair<int, int>;
    static Cell CellOf(int pairId) {
        const auto* cell = Grid().GetPairPositionSet(pairId);
        // A pair on its way has booked its goal but is farther off than this tolerance, so it
        // yields (-1, -1).
        if (!cell || (Grid().GetPosition(cell->PosX, cell->PosY) - Pair(pairId).Position()).Length() > 0.21f)
            return {-1, -1};
        return {cell->PosX, cell->PosY};
    }

    static void Tell(BattleObject& receiver, TelegramType type, const ExtraMessage& extra = {}) {
        MessageDispatcher::SendMessage(nullptr, &receiver, type, extra);
    }
    // As a drag does.
    static void Send(int pairId, int x, int y, const Enemy* at = nullptr) {
        PlayerPair& pair = Pair(pairId);
        pair.oldGameX = pair.currentGameX;
        pair.oldGameY = pair.currentGameY;
        pair.isTargetEnemy = at != nullptr;
        pair.targetEnemyId = at ? at->EnemyID() : 0;
        // If the grid refuses the cell, the assertion leaves Send before the order is told.
        ASSERT_TRUE(Grid().SetMoveTarget(pairId, x, y));
        Tell(pair, TelegramType::PlayerPairCommandMove, {.targetGameX = x, .targetGameY = y});
    }
    // Waits for all pairs, not just this one.
    void Place(int pairId, int x, int y) {
        Send(pairId, x, y);
        Settle();
    }

    static void Afflict(const PartRow& part, int pairId = 0) {
        Pair(pairId).StatusMgr->AddBuffPart(part.Made());
    }

    // An enemy that holds its cell, does nothing, and is not pushed.
    static constexpr int PostHp = 100000;
    static Enemy& Post(int x, int y, int hp = PostHp) {
        auto record = Stray();
        record.hp = hp;
        record.attack = 100;
        record.exp_per_attack = 0;
        record.move_speed = 0;
        record.attack_pace = 1e6f;
        record.footing_point = 1e6f;
        Enemy& enemy = Spawn(record, x, y);
        enemy.StatusMgr->AddBuffPart(Ailment(AilmentType::FORBID_MOVE).Lasting(1e6f).Made());
        // It cannot walk to its cell, so its column and its booking are set by hand and must name
        // the same cell.
        enemy.currentGameX = x;
        Grid().SetPositionSetEnemyExist(enemy.EnemyID(), x, y);
        return enemy;
    }
};

}  // namespace Battle
