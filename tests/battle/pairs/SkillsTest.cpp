/*
 * Tests when special attacks and passive abilities take effect, how often, and on whom. Skills are
 * built by hand and hung on characters of a running battle, then set off by messages, hp changes,
 * levels or passing time. Their usual effect doubles everybody's attack, so a test reads either
 * the attack, 100 before and 200 after, or the count of activations. Skills are given after Start,
 * because the characters exist only then.
 */
#include "battle/skills/ActiveSkill.h"
#include "tests/battle/pairs/Party.h"

namespace Battle {
namespace {

using enum PassiveTrigerType;
using ButtonState = PlainSAButtonsView::State;

struct Skills : Party {
    // Costs 30, cools for 10 seconds and doubles everybody's attack.
    static void GiveSpecialAttack(int cutinType, int pairId = 0) {
        // Each call replaces the character's attack with a new one and refills the points to 100,
        // so a use right after it is neither cooling nor too dear.
        auto info = engine::MakeShared<ActiveSkillInfo>();
        info->cost = 30;
        info->coolTime = 10;
        info->cutinType = cutinType;
        info->parts = {StatBuff(BuffStatus::Attack, 1).Friendly().Made()};
        Front(pairId).activeSkill = engine::MakeShared<ActiveSkill>(info);
        Front(pairId).InitSkillSearcheArea();
        Controller().SetSkillPoint(100);
    }
    static void Use(int pairId = 0) { Tell(Front(pairId), TelegramType::PlayerCharaUseActiveSkill); }

    // Doubles everybody's attack.
    static PassiveSkill& Give(PlayerChara& chara, PassiveTrigerType trigger, float value = 0) {
        // Counts on through all tests of a run, so no two abilities given here share an id.
        static int nextId = 0;
        auto info = engine::MakeShared<PassiveSkillInfo>();
        info->passiveSkillId = ++nextId;
        info->triggerType = trigger;
        info->triggerPar = 1;
        info->triggerValue = value;
        info->parts = {StatBuff(BuffStatus::Attack, 1).Friendly().Made()};
        chara.PassiveSkills.push_back(engine::MakeShared<PassiveSkill>(info));
        chara.InitSkillSearcheArea();
        // The list holds shared pointers, so this reference stays valid when later calls make the
        // list grow.
        return *chara.PassiveSkills.back();
    }
    // Setting the hp is followed by an explicit check of the abilities that watch it, and by a
    // short wait for their effect.
    void SetHp(int hp, int pairId = 0) {
        Pair(pairId).SetCurrentHp(hp);
        Pair(pairId).PairAbilityCheck(HP_PAR);
        Wait(0.1);
    }
};

TEST_F(Skills, TheBattleStandsStillForACutInAndTheAttackComesOnceAfterIt) {
    Start();
    GiveSpecialAttack(1);
    const float began = GameTime::BattleTime();
    Use();
    // The second use comes during the cut-in and must be lost: the attack ends at 200, and the
    // points at 100 - 30 = 70 instead of 40.
    Use();
    Wait(1);
    EXPECT_EQ(GameTime::BattleTime(), began);
    EXPECT_EQ(Front().CalAttack(), 100);
    Wait(5);
    EXPECT_FALSE(GameTime::IsStopped());
    EXPECT_EQ(Front().CalAttack(), 200);
    EXPECT_FLOAT_EQ(Controller().SkillPoint(), 70);
}

TEST_F(Skills, APairAtZeroHpFinishesItsAttackBeforeItFalls) {
    Start(2);
    GiveSpecialAttack(1);
    Use();
    // The hp runs out during the cut-in. The pair must live until the attack is done, which the
    // doubled attack of the other pair proves.
    Pair().SetCurrentHp(0);
    Wait(1);
    EXPECT_FALSE(Front().IsDead());
    ASSERT_TRUE(Until([] { return Front().IsDead(); }));
    EXPECT_EQ(Front(1).CalAttack(), 200);
    EXPECT_FALSE(GameTime::IsStopped());
    Wait(1);
    EXPECT_EQ(Button().state, ButtonState::WaitRespawn);
}

TEST_F(Skills, TheCoolTimeIsShortenedByABuffAndRestsUnderAStop) {
    Start();
    GiveSpecialAttack(0);
    Afflict(Ailment(AilmentType::COOL_TIME_UP, 4));
    Use();
    EXPECT_FALSE(GameTime::IsStopped());
    // The cool time is 10 - 4 + 3 = 9 seconds: the buff takes off 4, and the stop holds it up for
    // 3. Hence it is not ready at 8.9 but is at 9.1.
    Afflict(Ailment(AilmentType::STOP_ACTIVE_SKILL).Lasting(3));
    Wait(8.9);
    EXPECT_FALSE(Front().EnableActiveSkill());
    EXPECT_EQ(Button().state, ButtonState::CoolDown);
    Wait(0.2);
    EXPECT_TRUE(Front().EnableActiveSkill());
    EXPECT_EQ(Button().state, ButtonState::Ready);
    // One point short of the cost of 30, which blocks the attack even though it has cooled.
    Controller().SetSkillPoint(29);
    EXPECT_FALSE(Front().EnableActiveSkill());
}

TEST_F(Skills, CountingAbilitiesFireAtEveryNthUse) {
    Start(2);
    const auto& own = Give(Front(), ACTIVE_SKILL_COUNT, 3);
    const auto& anyones = Give(Front(), ALL_TOTAL_ACTIVE_SKILL_COUNT, 2);
    const auto& never = Give(Front(), ACTIVE_SKILL_COUNT, 0.5f);
    // Pair 0 uses its attack four times and pair 1 twice. Every third own use fires once, every
    // second use by anyone fires three times, and a count of 0.5 never fires.
    for (const int user : {0, 1, 0, 1, 0, 0}) {
        GiveSpecialAttack(0, user);
        Use(user);
        Wait(0.1);
    }
    EXPECT_EQ(std::tuple(own.activeCount, anyones.activeCount, never.activeCount), std::tuple(1, 3, 0));
}

TEST_F(Skills, AnAbilityForLowHpHoldsForAllUntilItsOwnerRecoversOrFalls) {
    Start(2);
    Give(Front(), HP_PAR, 0.5f);
    Front().InitHpParSet();
    // Of 1000 hp, exactly 500 counts as low and 501 does not. The last step fells the owner, which
    // ends the effect although 0 is below the limit. The attack is read from the other pair, since
    // the ability is to work for all.
    for (const auto& [hp, attack] :
         {std::pair(501, 100), {500, 200}, {400, 200}, {510, 100}, {1, 200}, {0, 100}}) {
        SetHp(hp);
        EXPECT_EQ(Front(1).CalAttack(), attack) << hp;
    }
}

TEST_F(Skills, TheHpThatALevelBringsCountsForTheAbilitiesThatWatchIt) {
    Start();
    const auto& healthy = Give(Front(), HP_PAR_UP, 0.8f);
    Front().InitHpParSet();
    // 790 of 1000 is 0.79, just short of 0.8. The level adds 100 to both hp and maximum, which
    // makes about 0.81.
    SetHp(790);
    EXPECT_EQ(healthy.activeCount, 0);
    Pair().LevelUp(true, true);  // 890 of 1100
    EXPECT_EQ(healthy.activeCount, 1);
}

TEST_F(Skills, AnAbilityForThePartysHpWaitsForTheLastPair) {
    Start(2);
    const auto& skill = Give(Front(), ALL_HP_PAR_ONECE, 0.5f);
    Front().InitHpParSet();
    SetHp(300, 0);
    // Together the pairs have 810 of 2000, well under half, yet nothing may fire: each pair must
    // be at or below the limit itself.
    SetHp(510, 1);
    EXPECT_EQ(skill.activeCount, 0);
    SetHp(500, 1);
    EXPECT_EQ(skill.activeCount, 1);
}

TEST_F(Skills, AnAbilityForThePartysHpSeesABlowThatStrikesAllAtOnce) {
    Start(3);
    const auto& skill = Give(Front(), ALL_HP_PAR_ONECE, 0.5f);
    Front().InitHpParSet();
    // No time passes between the three blows. The ability must still notice that all are down to
    // half, and fire once, not once per pair.
    for (const int pairId : {0, 1, 2})
        Pair(pairId).SkillDirectDamage(500, 0, true, true);
    Wait(0.1);
    EXPECT_EQ(skill.activeCount, 1);
}

TEST_F(Skills, TimedAbilitiesFireOnceAndNotForTimesThatHavePassed) {
    Start();
    const auto& past = Give(Front(), BATTLE_TIME, 1);
    const auto& coming = Give(Front(), BATTLE_TIME, GameTime::BattleTime() + 2);
    const auto& afterEntry = Give(Front(), ENTRY_TIME, 1);
    const auto counts = [&] {
        return std::tuple(past.activeCount, coming.activeCount, afterEntry.activeCount);
    };
    // Has to follow the calls of Give, so that it sees their times. By now second 1 of the battle
    // is over, so the first ability must never fire, while the second is due 2 seconds from now.
    Front().AbilityBattleTimeSet();
    Wait(1.5);
    EXPECT_EQ(counts(), std::tuple(0, 0, 1));
    Wait(5);
    EXPECT_EQ(counts(), std::tuple(0, 1, 1));
}

TEST_F(Skills, LevelsAndDeathsSetOffTheirAbilities) {
    AddSupporter();
    Start(2);
    const auto& each = Give(*Pair().charaBack, LEVELUP);
    const auto& third = Give(Front(), REACH_TARGET_LEVEL, 3);
    const auto& all = Give(Front(), ALL_LV_OVER, 2);
    const auto& mourning = Give(Front(), FREIEND_DEAD);
    const auto& last = Give(Front(1), ME_DEAD);
    // Pair 0 rises three times and pair 1 once. The supporter's ability counts the levels of its
    // own pair only, hence 3 and not 4.
    for (const int pairId : {0, 0, 0, 1}) {
        Pair(pairId).LevelUp(true, true);
        Wait(0.1);
    }
    EXPECT_EQ(std::tuple(each.activeCount, third.activeCount, all.activeCount), std::tuple(3, 1, 1));
    // One death sets off two abilities: that of the fallen pair and that of the friend who is
    // left.
    SetHp(0, 1);
    EXPECT_EQ(std::tuple(mourning.activeCount, last.activeCount), std::tuple(1, 1));
}

TEST_F(Skills, ASupportersAbilityWorksOnWhomItsPartnerHasStruck) {
    constexpr int stunsWhoWasStruck = 219;
    AddSupporter();
    Start();
    const auto skill = PassiveSkillInfo::Create(stunsWhoWasStruck, 1);
    skill->triggerPar = 1;
    Pair().charaBack->PassiveSkills.push_back(engine::MakeShared<PassiveSkill>(skill));
    Enemy &before = Post(6, 1), &struck = Post(7, 1);
    // This blow comes from the supporter itself and on another enemy. Only the one that the
    // partner strikes afterwards is checked for the stun.
    before.WasAttacked(Pair().charaBack.get());
    Wait(0.1);
    struck.WasAttacked(&Front());
    EXPECT_TRUE(struck.IsStunned());
}

TEST_F(Skills, AHitBySkillWakesEachCharactersAbilityOnce) {
    AddSupporter();
    Start();
    const auto& front = Give(Front(), WAS_ATTTACK_SKILL);
    const auto& back = Give(*Pair().charaBack, WAS_ATTTACK_SKILL);
    Enemy& enemy = Post(3, 1);
    for (const auto& chara : Pair().Charas()) {
        chara->WasAttackedActiveSkill(&enemy, 100, AttackCompatibitityType::NORMAL);
        Wait(0.1);
    }
    EXPECT_EQ(std::tuple(front.activeCount, back.activeCount), std::tuple(1, 2));
    // Both characters draw on the hp of the pair: two hits of 100 leave 800 of 1000.
    EXPECT_EQ(Pair().CurrentHp(), 800);
}

}  // namespace
}  // namespace Battle
