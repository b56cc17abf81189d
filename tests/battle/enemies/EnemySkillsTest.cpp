/*
 * Checks when enemies use their active skills and passive abilities, measured in seconds of
 * charge. The fixture adds a second pair, parks it out of the way and sets one slow enemy walking;
 * tests then teach skills to that enemy and let time run. Each count is read shortly before and
 * shortly after the expected moment, so the run lengths belong together and changing one shifts
 * those that follow. Blocking the enemy or striking it switches between the rules for walking, for
 * being held up and for fighting.
 */
#include "battle/skills/ActiveSkill.h"
#include "battle/views/plain/PlainEnemyView.h"
#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

class EnemySkills : public Skirmish {
protected:
    // It creeps, so that it is always on its way: who stands charges its skills only while it is struck.
    void SetUp() override {
        // The card has to be in the deck before the battle begins, or there would be no second
        // pair to fetch.
        arena.AddCard(100020);
        Begin();
        Other().SetEnabled(false);
        Other().Pair->SetEnabled(false);
        Place(*Other().Pair, 9, 2);
        stray.move_speed = 0.01f;
        enemy = &Put(4, 0);
        enemy->Think();
    }
    static PlayerChara& Other() { return *Arena::Pair(1).charaFront; }
    // The skill goes to whichever enemy the fixture holds now, so a test that replaces the enemy
    // does so first. The returned reference stays good when the list grows, because the list holds
    // pointers to the skills.
    ActiveSkill& Teach(float interval) {
        const auto skill = engine::MakeShared<ActiveSkill>(engine::MakeShared<ActiveSkillInfo>());
        skill->Weight = 1;
        skill->Interval = interval;
        return *enemy->activeSkills.emplace_back(skill);
    }
    PassiveSkill& Endow(PassiveTrigerType trigger, float value) {
        const auto info = engine::MakeShared<PassiveSkillInfo>();
        // Ids count up from 1, so abilities endowed one after another on the same enemy differ.
        info->passiveSkillId = static_cast<int>(enemy->PassiveSkills.size()) + 1;
        info->triggerType = trigger;
        info->triggerValue = value;
        info->triggerPar = 1;
        return *enemy->PassiveSkills.emplace_back(engine::MakeShared<PassiveSkill>(info));
    }

    // From now on a pair stands in the enemy's way.
    void Block() {
        // An enemy that has set out already holds the cell ahead, so it is put back on column 4
        // before the pair takes column 5. Thinking again makes it notice the pair.
        Grid().SetPositionSetEnemyExist(enemy->EnemyID(), 4, 0);
        Place(*Other().Pair, 5, 0);
        enemy->Think();
    }

    engine::Ref<Enemy> enemy;
};

// With one second for each turn, the first skill fires at 1 and 3 and the second at 2 and 4. That
// uses up the second one's two uses, so the first also takes 5, 6 and 7, which makes 5 and 2 after
// 7.5 seconds.
TEST_F(EnemySkills, SkillsInOrderTakeTurnsUntilOneIsUsedUp) {
    stray.active_skill_in_order = true;
    enemy = &Put(4, 2);
    enemy->Think();
    const ActiveSkill &first = Teach(1), &second = Teach(1);
    second.info->enemyStopCount = 2;
    Run(2.5f);
    EXPECT_EQ(std::pair(first.ActiveCount, second.ActiveCount), std::pair(1, 1));
    Run(5);
    EXPECT_EQ(std::pair(first.ActiveCount, second.ActiveCount), std::pair(5, 2));
}

TEST_F(EnemySkills, AStopFreezesTheChargeAndAStunLosesIt) {
    const ActiveSkill& skill = Teach(4);
    Run(3);
    // Three of the 4 seconds are charged. The stop adds 5, so the skill is due at about 9, between
    // the looks at 8.8 and 9.3.
    Afflict(*enemy->StatusMgr, AilmentType::STOP_ACTIVE_SKILL, 5);
    Run(5.8f);
    EXPECT_EQ(skill.ActiveCount, 0);
    Run(0.5f);
    EXPECT_EQ(skill.ActiveCount, 1);

    // Two stops in one charge both count: about 0.3 left over plus twice 1.5 makes 3.3 of the 4
    // seconds, although 5 have gone by.
    for (const int stops : {1, 2}) {
        Run(1.5f);
        Afflict(*enemy->StatusMgr, AilmentType::STOP_ACTIVE_SKILL, 1);
        Run(1);
        EXPECT_EQ(skill.ActiveCount, 1) << stops;
    }
    Run(1.3f);
    EXPECT_EQ(skill.ActiveCount, 2);

    Run(3);
    // The stun lasts 0.2 and throws away the 3 seconds already charged. A full 4 seconds follow,
    // so the skill is due 4.2 after the stun began.
    Afflict(*enemy->StatusMgr, AilmentType::STAN, 0.2f);
    Run(4);
    EXPECT_EQ(skill.ActiveCount, 2);
    Run(0.5f);
    EXPECT_EQ(skill.ActiveCount, 3);
}

TEST_F(EnemySkills, WhoIsPastItsTimeAfterABanOrAWaitStillWarns) {
    const ActiveSkill& skill = Teach(4);
    for (const bool isBanned : {true, false}) {
        const int before = skill.ActiveCount;
        Run(0.5f);
        if (isBanned)
            Afflict(*enemy->StatusMgr, AilmentType::FORBID_ACTIVE_SKILL, 5);
        else
            enemy->SetEnabled(false);
        Run(5);
        enemy->SetEnabled(true);
        // After 5.5 seconds the charge of 4 is long over, yet the skill may not fire at once: the
        // full warning time still has to pass.
        Run(Enemy::ENEMY_ACTIVE_SKILL_REMINE_TIME - 0.2f);
        EXPECT_EQ(skill.ActiveCount, before) << isBanned;
        Run(0.4f);
        EXPECT_EQ(skill.ActiveCount, before + 1) << isBanned;
    }
}

TEST_F(EnemySkills, BlowsFromAnotherLineInTheSameFrameDontHinderTheCharge) {
    Place(*Other().Pair, 8, 0);
    enemy = &Put(7, 1);
    enemy->Think();
    const ActiveSkill& skill = Teach(1.5f);
    Run(0.5f);
    for (int blow = 0; blow < 3; ++blow) {
        enemy->WasAttacked(&Hero());
        enemy->WasAttacked(&Other());
        Run(1);
    }
    EXPECT_EQ(skill.ActiveCount, 1);
}

TEST_F(EnemySkills, ACutInHoldsTheClockUntilTheSkillHasFired) {
    const ActiveSkill& skill = Teach(1);
    skill.info->cutinType = 3;
    Run(1.5f);
    EXPECT_TRUE(GameTime::IsStopped());
    EXPECT_EQ(skill.ActiveCount, 0);
    // Waiting goes on while the game clock stands still, otherwise the cut-in could never end
    // here.
    Run(1.3f);
    EXPECT_FALSE(GameTime::IsStopped());
    EXPECT_EQ(skill.ActiveCount, 1);
}

TEST_F(EnemySkills, AForcedSkillHasAChargeOfItsOwn) {
    constexpr int withCutIn = 120;
    const ActiveSkill& other = Teach(7);
    Run(6);
    enemy->ActiveSkillIntercept(withCutIn, 1, 6);
    // Holding a share of the skill keeps its count readable after the enemy has finished with it.
    const engine::Shared<ActiveSkill> forced = enemy->InterceptSkill();
    Run(5.8f);
    EXPECT_FALSE(GameTime::IsStopped());
    Run(0.5f);
    EXPECT_TRUE(GameTime::IsStopped());
    Run(3);
    // The other skill had 6 of its 7 seconds behind it and still has not fired 9.3 seconds later,
    // so the forced skill takes precedence over it.
    EXPECT_EQ(std::pair(forced->ActiveCount, other.ActiveCount), std::pair(1, 0));
}

TEST_F(EnemySkills, AForcedSkillComesFromWhoeverIsHeldUpAsWell) {
    constexpr int withCutIn = 120;
    Block();
    enemy->ActiveSkillIntercept(withCutIn, 1, 6);
    const engine::Shared<ActiveSkill> forced = enemy->InterceptSkill();
    Run(10);
    EXPECT_EQ(forced->ActiveCount, 1);
}

TEST_F(EnemySkills, AFightNeverHidesAnAreaAndTheSkillComesWithTheNextBlow) {
    const auto& view = dynamic_cast<const PlainEnemyView&>(*enemy->view);
    const ActiveSkill& skill = Teach(4);
    Run(3);
    Block();
    Run(3.5f);  // its attackers may be slowed
    // 6.5 seconds are more than the charge of 4, so the skill is due and its area stays visible
    // until a blow releases it.
    EXPECT_EQ(std::pair(view.isCharging, skill.ActiveCount), std::pair(true, 0));
    enemy->WasAttacked(&Other());
    Run(0.1f);
    EXPECT_EQ(std::pair(view.isCharging, skill.ActiveCount), std::pair(false, 1));
}

// It would stand in its red area for as long as nobody strikes it.
TEST_F(EnemySkills, WhoIsHeldUpHidesItsAreaAndShowsItForASecondBeforeTheBlow) {
    const auto& view = dynamic_cast<const PlainEnemyView&>(*enemy->view);
    const ActiveSkill& skill = Teach(4);
    Run(3);
    EXPECT_TRUE(view.isCharging);
    Block();
    // A pair that cannot attack makes this a mere hold-up instead of the fight tested above, and
    // so the area disappears. The ban ends just before the 3 seconds do.
    Afflict(*Other().Pair->StatusMgr, AilmentType::FORBID_ATTACK, 2.9f);
    Run(3);
    EXPECT_FALSE(view.isCharging);
    EXPECT_EQ(skill.ActiveCount, 0);

    enemy->WasAttacked(&Other());
    Run(0.8f);
    EXPECT_TRUE(view.isCharging);
    EXPECT_EQ(skill.ActiveCount, 0);
    Run(0.4f);
    EXPECT_FALSE(view.isCharging);
    EXPECT_EQ(skill.ActiveCount, 1);
}

TEST_F(EnemySkills, TimedAbilitiesFireOnceAndNeverForATimeThatHadPassed) {
    const PassiveSkill& past = Endow(PassiveTrigerType::BATTLE_TIME, Now() - 1);
    const PassiveSkill& coming = Endow(PassiveTrigerType::BATTLE_TIME, Now() + 1);
    const PassiveSkill& afterEntry = Endow(PassiveTrigerType::ENTRY_TIME, 2);
    // Called once the three are endowed, when the first one's time is already a second past; that
    // one must stay silent for good.
    enemy->AbilityBattleTimeSet();
    Run(1.5f);
    EXPECT_EQ(afterEntry.activeCount, 0);
    Run(2);
    EXPECT_EQ(past.activeCount, 0);
    EXPECT_EQ(coming.activeCount, 1);
    EXPECT_EQ(afterEntry.activeCount, 1);
}

// From 10000 hp the first wound reaches exactly half and fires, and the next one, to 4999, does
// not. Healing to 7999 lifts the enemy above half again, so the fall from 7998 to 4998 counts as a
// new one.
TEST_F(EnemySkills, AnHpAbilityFiresAgainOnlyAfterTheEnemyHasRecovered) {
    const PassiveSkill& rage = Endow(PassiveTrigerType::HP_PAR, 0.5f);
    enemy->InitHpParSet();
    const auto wound = [&](int damage) {
        enemy->SkillDirectDamage(damage, 0, true, true);
        Run(0.1f);
    };
    wound(5000);
    wound(1);
    EXPECT_EQ(rage.activeCount, 1);
    enemy->Heal(3000);
    wound(1);
    wound(3000);
    EXPECT_EQ(rage.activeCount, 2);
}

}  // namespace
}  // namespace Battle
