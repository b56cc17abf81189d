/*
 * Plays two whole battles with twelve randomly made enemies each, and checks once a second that
 * they stay near the cells the grid holds for them. The seed goes to both the arena and the random
 * draws, so a failing seed can be played again. Deck and quest are filled in before the battle
 * begins. From then on auto battle plays for the pairs, while the test knocks back one enemy a
 * second.
 */
#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

using engine::Random;

N7::Data::EnemyData AnyStray(std::string id) {
    N7::Data::EnemyData stray = Stray(std::move(id));
    stray.hp = Random::Range(200, 1500);
    stray.move_speed = Random::Range(0.8f, 2.4f);
    stray.footing_point = 1;
    stray.critical_point = 0.1f;
    stray.size_type = Random::Range(0, 3);
    stray.attack_radius = Random::Range(1, 3);
    stray.move_type = Random::Range(0, 7);
    stray.move_time = 2;
    stray.wait_time = 1;
    stray.lc_move_type = Random::Range(0, 4);
    stray.lc_trigger_type = Random::Range(0, 3);
    stray.lc_interval = 2;
    stray.battle_item_id = Random::Range(1, 8);
    stray.battle_item_drop_rate = 0.5f;
    stray.active_skills = {{.id = Random::Range(101, 122), .level = 1, .weight = 1, .interval = 4}};
    stray.passive_skills = {{.id = Random::Range(101, 117), .level = 1}};
    return stray;
}

// Whatever pushes and interrupts them, enemies stay on the field and near the cell that they hold.
TEST(Crowd, EnemiesOfEveryKindKeepToTheirCells) {
    for (const uint64_t seed : {2, 3}) {
        Arena arena(seed);
        Random::Seed(seed);
        for (const int card : {100020, 100040, 100050})
            arena.AddCard(card);
        for (const auto& card : arena.quest.deck.cards) {
            card->base_info.hp = 20000;
            card->base_info.footing_point = 1;
            card->base_info.critical_point = 0.2f;
            card->base_info.attack_type = static_cast<AttackType>(Random::Range(1, 4));
        }
        arena.quest.tree_hp = 1000;
        for (int i = 0; i < 12; ++i) {
            const std::string id = "kind" + std::to_string(i);
            arena.quest.enemies.push_back(engine::MakeShared<N7::Data::EnemyData>(AnyStray(id)));
            arena.AddEntry(1 + i * 1.5f, i % 3, id);
        }
        arena.Begin();
        arena.Controller().ToggleAutoBattle();

        for (int second = 0; second < 25; ++second) {
            // The victim changes with the second, and an empty field is skipped because the
            // remainder would divide by zero.
            if (const auto all = Arena::Enemies(); !all.empty())
                MessageDispatcher::SendMessage(nullptr, all[second % all.size()],
                                               TelegramType::EnemyKnockbacked, {.AddValue = 2});
            arena.Wait(1);
            for (const auto& enemy : Arena::Enemies()) {
                const auto* cell = Grid().GetEnemyPositionSet(enemy->EnemyID());
                // An enemy in the middle of a push is between cells, and one without a cell has
                // nothing to be measured against.
                if (!cell || enemy->Knockbacking)
                    continue;
                const engine::Vec2 off =
                    enemy->Position() - BattleGridManager::GetPosition(cell->PosX, cell->PosY);
                ASSERT_LT(std::abs(off.x), 1.6f * BattleGridManager::LineW) << "seed " << seed;
                ASSERT_LT(std::abs(off.y), 1.6f * BattleGridManager::LineH) << "seed " << seed;
            }
        }
        // Without a kill the enemies may never have been fought, and the distances above would
        // prove little.
        EXPECT_FALSE(Tally().DestroyedEnemyIds.empty());
    }
}

}  // namespace
}  // namespace Battle
