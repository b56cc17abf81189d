/*
 * Prepares a quiet battle for tests of skills and lets units act with parts made up on the spot.
 * Begin() slows the attacks of the cards and waits until the pairs stand; after that Dummy() and
 * Post() add enemies, and Use() and Ability() turn rows from Parts.h into a skill. Both teach the
 * unit the search areas of these parts on the way. Cards and supporters belong before Begin(),
 * enemies after it.
 */
#pragma once

#include "battle/field/SkillSearchAreaController.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/PassiveSkill.h"
#include "battle/status/StatusManager.h"
#include "tests/battle/Arena.h"
#include "tests/battle/skills/Parts.h"

namespace Battle {

// A battle in which nothing happens but the skills of the test: nobody strikes, and enemies stand still.
struct SkillArena : Arena {
    static constexpr int DummyHp = 10000;

    // All pairs have 100 attack and 1000 HP.
    void Begin() {
        // With 9999 between two blows none falls due during a test. It is set before the battle
        // begins, and for the cards of the deck alone: supporters get the same pace in
        // AddSupporter().
        for (const auto& card : quest.deck.cards)
            card->base_info.attack_pace = 9999;
        Arena::Begin();
        for (const auto& pair : PlayerManager::Instance()->AllPairs())
            WaitForArrival(*pair);
    }
    void WaitForArrival(const PlayerPair& pair) {
        Until([&] { return !pair.IsMove(); });
    }
    void AddSupporter(int pairId, int64_t cardId, AttackType range) {
        auto fighter = Fighter(cardId);
        fighter.attack_type = range;
        fighter.attack_pace = 9999;
        Deck(pairId).supporter =
            engine::MakeShared<N7::Data::SupporterCardData>(N7::Data::SupporterCardData{fighter, {}});
    }

    Enemy& Dummy(int column, int line, AttributeType element = AttributeType::RED, int hp = DummyHp) {
        auto record = Stray();
        record.hp = hp;
        record.attack = 100;
        record.move_speed = 0;
        record.attack_pace = 9999;
        auto scaling = Scaling();
        scaling.element = element;
        Enemy& enemy = Spawn(record, column, line, scaling);
        // Battle time passes here, so effects already at work move on by a tenth of a second with
        // each dummy that is added.
        Wait(0.1);
        return enemy;
    }
    // One that holds its cell, and can't be pushed from there.
    static Enemy& Post(int column, int line, N7::Data::EnemyData record,
                       const N7::Data::EnemyScaling& scaling) {
        record.attack = 100;
        record.attack_pace = 9999;
        record.move_speed = 0.001f;
        record.footing_point = 1e9f;
        Enemy& enemy = Spawn(record, column, line, scaling);
        // The enemy and the grid each keep a position. Both are set to the same cell, so the enemy
        // counts as standing there at once.
        enemy.currentGameX = column;
        BattleGridManager::Instance()->SetPositionSetEnemyExist(enemy.EnemyID(), column, line);
        return enemy;
    }
    static PlayerChara& Chara(int pairId = 0) { return *Pair(pairId).charaFront; }

    // Gives the unit the search areas that it would have with such a skill.
    static void Teach(BattleObject& user, const SkillParts& parts) {
        // The user must be an Enemy or a PlayerChara. Whatever is no enemy is used as a character
        // below, without another check. Enemies are entered by their own id, characters by that of
        // their pair.
        auto* enemy = dynamic_cast<Enemy*>(&user);
        auto* chara = dynamic_cast<PlayerChara*>(&user);
        for (const auto& part : parts)
            (enemy ? enemy->skillSearchAreaCtr : chara->skillSearchAreaCtr)
                ->Add(SkillSearchAreaController::SkillType::ACTIVE, *part,
                      enemy ? enemy->EnemyID() : chara->Pair->PairId, SkillSearchAreaController::Clear,
                      enemy);
    }
    static SkillParts Taught(BattleObject& user, const std::vector<PartRow>& rows) {
        SkillParts parts;
        // Made() builds a new object with each call. It is called once per row, so that the search
        // areas and the skill hold the same parts.
        for (const PartRow& row : rows)
            parts.push_back(row.Made());
        Teach(user, parts);
        return parts;
    }

    static void Use(BattleObject& user, const std::vector<PartRow>& rows, float cost = 20) {
        const auto info = engine::MakeShared<ActiveSkillInfo>();
        info->cost = cost;
        info->parts = Taught(user, rows);
        // Activated directly, with no message to the unit. The skill object ends with this
        // statement.
        ActiveSkill(info).Activate(&user);
    }
    // The ability is returned but not given to the unit: a test that wants it to wake by itself
    // sets the trigger type and adds it to PassiveSkills.
    static engine::Shared<PassiveSkill> Ability(BattleObject& user, const std::vector<PartRow>& rows,
                                                int triggerCount = 0) {
        const auto info = engine::MakeShared<PassiveSkillInfo>();
        info->passiveSkillId = 9000;
        info->triggerPar = 1;
        info->triggerCount = triggerCount;
        info->parts = Taught(user, rows);
        return engine::MakeShared<PassiveSkill>(info);
    }
};

}  // namespace Battle
