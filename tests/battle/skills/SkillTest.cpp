/*
 * Plays short battles and checks what skills and passive abilities do to HP, statuses, positions,
 * experience and the boss count. Cards and supporters go in before Begin(), dummies after it; then
 * a skill or ability is used, and Wait() or Frame() moves the clock where effects take time.
 * Results are read from Pair(), the enemies and State().
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/kernel/GameTime.h"
#include "tests/Errors.h"
#include "tests/battle/skills/SkillArena.h"

namespace Battle {
namespace {

using Kind = SkillPartType;
using enum AilmentType;

struct Skills : testing::Test, SkillArena {
    static PartRow Blow(float damage) { return PartRow(Kind::ATTACK, damage).Fixed(); }
    // Only the first stun in the list counts; 0 means there is none.
    static float StunLeft(const Enemy& enemy) {
        for (const auto& buff : enemy.StatusMgr->BuffSets())
            if (buff.part->Carries(STAN))
                return buff.EndTime - GameTime::BattleTime();
        return 0;
    }
};

// The value rises by (48 - 10) / 19 = 2 a level, so level 10 has 10 + 9 * 2 = 28, and level 21
// runs on past part_2_max to 50.
TEST_F(Skills, ValuesGrowWithTheLevelAndAMissingPartIsLeftOut) {
    ExpectErrors("Error Get Skill Part Master:99999");
    ExpectErrors("Get Master Active Skill is null:901");
    const N7::Data::MasterSkillPartData part = PartRow(Kind::ATTACK, 1.5f);
    N7::Data::MasterActiveSkillData row;
    row.id = 900;
    row.detail = "[part_2_value]";
    row.part_1 = 99999;
    row.part_2 = part.id;
    row.part_2_min = 10;
    row.part_2_max = 48;
    AddRow(&Tables::skillParts, part);
    AddRow(&Tables::activeSkills, row);

    for (const auto& [level, value] : {std::pair(1, 10), {10, 28}, {20, 48}, {21, 50}}) {
        const auto info = ActiveSkillInfo::Create(900, level);
        ASSERT_EQ(info->parts.size(), 1u);
        EXPECT_FLOAT_EQ(info->parts[0]->attack, 1.5f * value);
        if (level <= SKILL_MAX_LEVEL)
            EXPECT_EQ(info->detail, std::to_string(value));
    }
    EXPECT_FALSE(ActiveSkillInfo::Create(901, 1));

    // To the last bit: a heal of 12% would give 119 of 1000 HP otherwise.
    const PartRow heal(Kind::HEAL_PAR, 1);
    AddRow<N7::Data::MasterSkillPartData>(&Tables::skillParts, heal);
    EXPECT_EQ(SkillPartInfo::Create({heal.id, 0.05f, 0.12f}, SKILL_MAX_LEVEL)->attack, 0.12f);
}

TEST_F(Skills, WaitsSplitASkillWhichKeepsItsTargetsAndEndsWithItsUser) {
    Begin();
    Enemy& enemy = Dummy(3, 0);
    Use(enemy, {Blow(1), Pause(1.2f), Ailment(DARK).Reaching(SkillAreaType::COPY), Blow(10), Pause(0.3f),
                Blow(100)});
    // The pause of 1.2 still runs here. The second stage lands by 1.3, and the user dies before
    // 1.2 + 0.3 = 1.5, so the blow of 100 never comes.
    Wait(1.1);
    EXPECT_EQ(Pair().CurrentHp(), 999);
    Wait(0.2);
    EXPECT_EQ(Pair().CurrentHp(), 989);
    EXPECT_TRUE(Pair().StatusMgr->IsAilStatusExist(DARK));
    enemy.Die();
    Wait(1);
    EXPECT_EQ(Pair().CurrentHp(), 989);
}

TEST_F(Skills, ABonusPushGoesToTheFirstPushOrElseToAllWhoWereHit) {
    Begin();
    Pair().StatusMgr->AddBuffPart(Ailment(ACTIVE_SKILL_PLUS_KNOCKBACK, 0.6f).Made());
    Pair().StatusMgr->AddBuffPart(Ailment(ACTIVE_SKILL_PLUS_KNOCKBACK, 0.6f).Made());
    Enemy& first = Dummy(7, 0);
    Use(Chara(), {Blow(1), Blow(1)});
    Wait(1);
    // Two blows, but one push from 7 to 5: the bonus is not paid per blow. Below, it joins the
    // skill's own push and reaches 4.
    EXPECT_EQ(first.currentGameX, 5);

    Enemy& second = Dummy(7, 2);
    Use(Chara(), {PartRow(Kind::KNOCKBACK, 1)});
    Wait(1);
    EXPECT_EQ(second.currentGameX, 4);
}

TEST_F(Skills, ABonusStunLengthensAStunOrElseIsOne) {
    Begin();
    for (const PartRow& row : {Ailment(ACTIVE_SKILL_PLUS_STAN, 0.6f), Ailment(ACTIVE_SKILL_PLUS_STAN, 0.6f),
                               Ailment(DOWN_TIME_UP, 1.5f)})
        Pair().StatusMgr->AddBuffPart(row.Made());
    Enemy& first = Dummy(4, 0);
    Use(Chara(), {Blow(1)});
    // The 7.5 fits 5 seconds per point of stun: (0.6 + 0.6) * 5, plus 1.5 from DOWN_TIME_UP. The
    // skill's own stun of 1 adds another 5 below, while the 4 comes once.
    EXPECT_NEAR(StunLeft(first), 4 + 7.5, 0.01);

    Enemy& second = Dummy(4, 2);
    Use(Chara(), {PartRow(Kind::STAN, 1)});
    EXPECT_NEAR(StunLeft(second), 4 + 5 + 7.5, 0.01);
}

TEST_F(Skills, KillsGiveMoreExperienceAndStunnedOnesBringTheBossNearer) {
    Begin();
    Enemy& awake = Dummy(4, 0, AttributeType::RED, 10);
    Enemy& stunned = Dummy(4, 2, AttributeType::RED, 10);
    Dummy(3, 1);
    stunned.StanStop(5);
    const int before = State().BossSpawnCount;
    Use(Chara(), {Blow(50), Blow(50)}, 50);
    EXPECT_THAT(Pair().ActiveSkillKillingDic,
                testing::ElementsAre(testing::Pair(awake.EnemyID(), 1), testing::Pair(stunned.EnemyID(), 1)));

    Wait(3);
    // Two enemies died, but only the stunned one lowers the count.
    EXPECT_EQ(State().BossSpawnCount, before - 1);
    EXPECT_EQ(Pair().Exp, 2 * 20 + 2 * 1);
}

TEST_F(Skills, ALaterBlowOfOneAttackIsPaidAsWell) {
    Begin();
    const int first = Dummy(4, 0, AttributeType::RED, 10).EnemyID();
    Enemy& tough = Dummy(4, 2, AttributeType::RED, 150);
    const int second = tough.EnemyID();
    tough.StanStop(5);
    const int before = State().BossSpawnCount;
    Use(Chara(), {Blow(50).Lasting(3)}, 50);
    // The kill must come from a later blow; if the first one killed, this would only repeat the
    // test above.
    ASSERT_FALSE(tough.IsDead());
    Wait(0.5);
    EXPECT_THAT(Pair().ActiveSkillKillingDic,
                testing::ElementsAre(testing::Pair(first, 1), testing::Pair(second, 1)));
    Wait(3);
    EXPECT_EQ(State().BossSpawnCount, before - 1);
    EXPECT_EQ(Pair().Exp, 2 * 20 + 1);
}

TEST_F(Skills, AnAbilityFiresAtOnceThenOnceAFrame) {
    Begin();
    Enemy& enemy = Dummy(3, 0);
    auto ability = Ability(enemy, {Blow(1)}, 3);
    // Of five calls in one frame the first fires at once, and the limit of 3 lets two more follow,
    // one per frame. Those still come after the test has let go of the ability.
    for (int trigger = 0; trigger < 5; ++trigger)
        ability->Activate(&enemy);
    ability.reset();  // as at a boss's next phase
    for (int hp : {999, 998, 997, 997}) {
        EXPECT_EQ(Pair().CurrentHp(), hp);
        Frame();
    }
}

TEST_F(Skills, APairSharesTheCountOfAnAbilityAndIgnoredPairsAreLeftOut) {
    AddCard(100020);
    AddSupporter(0, 100040, AttackType::LONG);
    Begin();
    // Each round makes a new ability with a limit of 2, yet front and back chara share one count:
    // two of their three tries land, and Chara(1) adds the third. The {1} keeps pair 1 out, even
    // for its own chara.
    for (PlayerChara* user : {&Chara(0), Pair(0).charaBack.get(), &Chara(0), &Chara(1)})
        Ability(*user, {Ailment(EXP_BOOST).Friendly()}, 2)->Activate(user, {1});
    EXPECT_EQ(Pair(0).StatusMgr->GetAilmentStatusCount(EXP_BOOST), 3);
    EXPECT_EQ(Pair(1).StatusMgr->GetAilmentStatusCount(EXP_BOOST), 0);
}

TEST_F(Skills, AnAbilityThatWatchesHpSwitchesOrRepeats) {
    struct Case {
        PassiveTrigerType type;
        std::string story;  // + fires, - is taken off
    };
    Begin();
    for (const auto& [type, story] :
         {Case{PassiveTrigerType::HP_PAR, ".+.-+"}, Case{PassiveTrigerType::HP_PAR_UP, "+.-+-"},
          Case{PassiveTrigerType::HP_PAR_ONECE, ".++.+"},
          Case{PassiveTrigerType::HP_PAR_UP_ONECE, "++.+."}}) {
        // HP_PAR fires once at or below 0.5 and is taken off above it; HP_PAR_UP mirrors this. The
        // ONECE kinds fire again at every check that fits and are not taken off. At exactly 0.5
        // both directions fit.
        PassiveSkillHpParSet set{Ability(Chara(), {}), type};
        set.skill->info->triggerValue = 0.5f;
        std::string told;
        for (float ratio : {0.6f, 0.5f, 0.4f, 0.55f, 0.1f}) {
            const int before = set.skill->activeCount;
            const bool ended = set.Check(&Chara(), ratio);
            told += ended ? '-' : set.skill->activeCount > before ? '+' : '.';
            Frame();
        }
        EXPECT_EQ(told, story);
    }
}

}  // namespace
}  // namespace Battle
