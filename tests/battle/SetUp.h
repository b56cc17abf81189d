#pragma once

#include <string>

#include "data/api/Quests.h"

// Plain fighters with round numbers: they always hit, never dodge, and have no abilities.

inline N7::Data::CardBaseInfo Fighter(int64_t cardId = 100010) {
    using namespace Battle::BattleMain;
    return {.element = AttributeType::RED,
            .character_type = static_cast<PlayerCharaType>(cardId / 10 % 100),
            .radius = 0.5f,
            .attack = 100,
            .hp = 1000,
            .attack_radius = 1,
            .attack_pace = 1,
            .move_speed = 4,
            .hit_rate = 1,
            .master_id = cardId,
            .attack_type = AttackType::SHORT};
}

inline N7::Data::EnemyData Stray(std::string id = "stray") {
    return {.id = std::move(id),
            .master_id = 1,
            .enemy_type = 1,
            .image_scale = 1,
            .exp = 10,
            .exp_per_attack = 1,
            .radius = 0.5f,
            .kiki_attack = 1,
            .attack = 10,
            .hp = 200,
            .attack_radius = 1,
            .attack_pace = 2,
            .move_speed = 1,
            .hit_rate = 1,
            .name = "はぐれ",
            .attack_type = 1,
            .hp_gauge_type = 2};
}

// Leaves an enemy as its record says.
inline N7::Data::EnemyScaling Scaling() {
    return {.element = Battle::BattleMain::AttributeType::RED,
            .battle_level = 1,
            .atk_level = 1,
            .exp_level = 1,
            .hp_level = 1};
}

// A battle as the server would send it, to be changed before it begins: the leader alone, no strays, and a
// boss who comes after 999 kills.
struct BattleSetUp {
    BattleSetUp() {
        quest.chapter.master_id = 1;
        quest.episode.master_id = 101;
        quest.stage.master_id = 10101;
        quest.battle_info = {.score_speed_expedition_second = 120, .loop_start_time = 0, .enemy_limit = 20};
        quest.tree_hp = 10;
        quest.enemies.push_back(engine::MakeShared<N7::Data::EnemyData>(Stray()));
        AddCard(100010).leader = true;
        AddBoss();
    }

    // At the next place of the deck; its id there is 11 to 14.
    N7::Data::BattleCardData& AddCard(int64_t cardId) {
        auto& card = *quest.deck.cards.emplace_back(engine::MakeShared<N7::Data::BattleCardData>());
        card.base_info = Fighter(cardId);
        card.order = std::ssize(quest.deck.cards);
        card.id = 10 + card.order;
        card.active_skill = {.id = 1, .level = 1};
        card.friend_type = Battle::BattleMain::FriendType::OWNER;
        return card;
    }
    N7::Data::BattleCardData& Deck(int pairId) { return *quest.deck.cards.at(pairId); }

    // The next entry of the timeline: "w0", "w1", ...
    N7::Data::WaveTimelinesData& AddEntry(float time, int line, std::string enemyId = "stray") {
        auto& entry = quest.wave_timelines.emplace_back(N7::Data::WaveTimelinesData{Scaling()});
        entry.id = "w" + std::to_string(quest.wave_timelines.size() - 1);
        entry.pop_time = time;
        entry.line_num = line;
        entry.enemy_id = std::move(enemyId);
        return entry;
    }

    // "boss0", "boss1", ...: a stray of 1000 HP on the middle line, with one phase.
    N7::Data::EnemyBossData& AddBoss() {
        auto& boss = *quest.multiple_bosses.emplace_back(engine::MakeShared<N7::Data::EnemyBossData>());
        boss.id = boss.enemy_id = "boss" + std::to_string(quest.multiple_bosses.size() - 1);
        boss.line_num = 1;
        boss.pop_type = 1;
        boss.pop_value = 999;
        boss.statuses.push_back({Scaling(), engine::MakeShared<N7::Data::EnemyData>(Stray(boss.id))});
        boss.statuses[0].enemy->hp = 1000;
        return boss;
    }
    N7::Data::EnemyBossData& Boss(int orderNo = 0) { return *quest.multiple_bosses.at(orderNo); }
    void BossComesAfter(float seconds, int orderNo = 0) {
        Boss(orderNo).pop_type = 2;
        Boss(orderNo).pop_value = seconds;
    }

    N7::Entities::ITransactionUpdate quest;
};
