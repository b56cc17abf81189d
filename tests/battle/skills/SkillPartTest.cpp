/*
 * Checks how single kinds of skill parts act on a battle, against numbers worked out by hand. A
 * test begins the quiet battle of SkillArena, places dummies, lets a unit use rows from Parts.h
 * and then reads HP, buffs, positions or the clock. The figures rest on the round values of that
 * arena: 100 attack for everybody, 1000 HP for a pair and 10000 for a dummy. Effects that come by
 * message or by tick need a Wait() before they can be read.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/kernel/GameTime.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/PartCutin.h"
#include "battle/views/plain/PlainSkillView.h"
#include "engine/base/Files.h"
#include "tests/Errors.h"
#include "tests/battle/skills/SkillArena.h"

using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;

namespace Battle {
namespace {

using Kind = SkillPartType;
using enum AilmentType;

struct Parts : testing::Test, SkillArena {
    // Counts from DummyHp, so it holds only for enemies that were placed with the usual HP.
    static int Loss(const Enemy& enemy) { return DummyHp - enemy.currentHp; }
};

TEST_F(Parts, ABlowMeetsElementDefenceCutsAndResistanceInThatOrder) {
    Begin();
    Enemy& green = Dummy(4, 0, AttributeType::GREEN);
    Enemy& blue = Dummy(4, 2, AttributeType::BLUE);
    Enemy& armoured = Dummy(3, 1, AttributeType::GREEN);
    Enemy& wall = Dummy(3, 0);
    armoured.baseStatus.defense = 500;
    armoured.AttrResistData.element_red = 50;
    const PartRow cut = Ailment(ACTIVE_SKILL_DAMAGE_CUT, 0.5f);
    // Two cuts count for any blow; the third names BLUE, and the figures below show that it does
    // nothing against a red one.
    for (const PartRow& row : {cut, cut, cut.With(&PartRow::add_sp_attribute, AttributeType::BLUE)})
        armoured.StatusMgr->AddBuffPart(row.Made());
    wall.baseStatus.defense = 5000;

    Use(Chara(), {PartRow(Kind::ATTACK, 10)
                      .With(&PartRow::attribute, AttributeType::RED)
                      .With(&PartRow::add_sp_attribute, AttributeType::BLUE)
                      .With(&PartRow::add_sp_value, 0.5f)});
    // 100 attack times 10 is 1000, and red against green makes it 1500. For the armoured one 500
    // defence leave 1000, two cuts by half leave 250, and a resistance of 50 leaves 125. Taken in
    // another order the defence would swallow the blow. The wall shows that a blow which lands
    // takes at least 1.
    EXPECT_EQ(Loss(green), 1500);
    EXPECT_EQ(Loss(blue), 1250);
    EXPECT_EQ(Loss(armoured), 125);
    EXPECT_EQ(Loss(wall), 1);
}

TEST_F(Parts, FurtherHitsComeAtDoublingDelays) {
    Begin();
    Enemy& enemy = Dummy(4, 0);
    // For an attack the effect time holds the number of further hits, and its fraction is dropped:
    // 3.7 gives three.
    Use(Chara(), {PartRow(Kind::ATTACK, 10).Fixed().Lasting(3.7f)});

    std::vector<float> delays;
    for (const auto& telegram : MessageDispatcher::Que())
        if (telegram.msgType == TelegramType::EnemyWasAttackedActiveSkill)
            delays.push_back(telegram.dispatchTime - GameTime::BattleTime());
    EXPECT_THAT(delays, ElementsAre(FloatNear(0.1, 1e-3), FloatNear(0.2, 1e-3), FloatNear(0.4, 1e-3)));
    // The first hit of 10 lands at once. The other three are still in the queue and make it 40
    // after half a second.
    EXPECT_EQ(Loss(enemy), 10);
    Wait(0.5);
    EXPECT_EQ(Loss(enemy), 40);
}

TEST_F(Parts, AFilterTakesEitherCharacterButSpeedAndDefenceFollowTheFront) {
    AddCard(100020);
    AddSupporter(0, 200060, AttackType::LONG);
    Begin();
    Enemy& enemy = Dummy(3, 0);
    Use(enemy, {PartRow(Kind::ATTACK, 1).With(&PartRow::attack_type, AttackType::LONG)});
    // The supporter alone fights at long range, yet the whole pair is hit: 100 attack times 1 from
    // 1000 HP. The second pair has nobody of that type and keeps everything.
    EXPECT_EQ(Pair(0).CurrentHp(), 900);
    EXPECT_EQ(Pair(1).CurrentHp(), 1000);

    const std::pair<int32_t N7::Data::MasterSkillPartData::*, int> filters[] = {
        {&PartRow::attack_type, 3},
        {&PartRow::character_type, 6},
        {&PartRow::character_type, 102},
        {&PartRow::rarity_type, 300}};
    for (const auto& [column, value] : filters)
        for (BuffStatus stat : {BuffStatus::Attack, BuffStatus::Defense, BuffStatus::MoveSpeed})
            Use(enemy, {Lowering(stat).With(column, value)});
    // Four filters times three stats are twelve tries. The front fits none of the filters, so
    // defence and speed are refused and the four attack buffs stay. They lie on the pair, but
    // weaken just the character that fits: the back, whose four losses of a half add up to more
    // than it has and stop at 0.
    EXPECT_EQ(Pair(0).StatusMgr->BuffSets().size(), 4u);
    EXPECT_TRUE(Pair(1).StatusMgr->BuffSets().empty());
    EXPECT_EQ(Pair(0).charaFront->CalAttack(), 100);
    EXPECT_EQ(Pair(0).charaBack->CalAttack(), 0);
}

TEST_F(Parts, BuffsForOnePlaceOfAPairLeaveTheOtherAlone) {
    AddSupporter(0, 100020, AttackType::LONG);
    Begin();
    const auto raise = [](float by, SkillAreaType place) {
        return StatBuff(BuffStatus::Attack, by, BuffType::AddBuff).Friendly().Reaching(place);
    };
    // The back is the user, so CHARA_ME means the back too: it gets 10 + 20 on its 100, and the
    // front gets 1.
    Use(*Pair().charaBack, {raise(1, SkillAreaType::CHARA_FRONT), raise(10, SkillAreaType::CHARA_BACK),
                            raise(20, SkillAreaType::CHARA_ME)});
    EXPECT_EQ(Pair().charaFront->CalAttack(), 101);
    EXPECT_EQ(Pair().charaBack->CalAttack(), 130);
}

TEST_F(Parts, HealsCostsAndMaximumsChangeHp) {
    struct Case {
        PartRow part;
        int hp;
    };
    const auto ofPresent = [](Kind kind) {
        return PartRow(kind, 0.5f).With(&PartRow::value_type, SkillAttackType::NOW);
    };
    // Both sides start at 400 of 1000 HP with 100 attack. HEAL takes a multiple of attack: 1.5
    // gives 150. HEAL_PAR takes a share of the maximum, 250, or with NOW of the present HP, 200. A
    // cost of 500 would kill, but hit_min keeps 30. The order of the last three counts, as their
    // buffs stay: the maximum goes to 1200 and lifts HP to 600, then to 700, which leaves 400
    // alone, then to 300, which cuts HP down.
    const Case cases[] = {
        {PartRow(Kind::HEAL, 1.5f), 550},
        {PartRow(Kind::HEAL, 70).Fixed(), 470},
        {PartRow(Kind::HEAL_PAR, 0.25f), 650},
        {ofPresent(Kind::HEAL_PAR), 600},
        {ofPresent(Kind::HP_COST), 200},
        {PartRow(Kind::HP_COST, 0.5f).With(&PartRow::hit_min, 30), 30},
        {Ailment(HEAL_AT_CONSTAN_PACE), 430},
        {StatBuff(BuffStatus::MaxHp, 200, BuffType::AddBuff), 600},
        {StatBuff(BuffStatus::MaxHp, -500, BuffType::AddBuff), 400},
        {StatBuff(BuffStatus::MaxHp, -400, BuffType::AddBuff), 300},
    };
    Begin();
    // 1000 HP instead of the usual 10000, so that the same numbers hold for the enemy and the
    // pair.
    Enemy& enemy = Dummy(3, 0, AttributeType::RED, 1000);
    for (const Case& test : cases) {
        SCOPED_TRACE(&test - cases);
        Pair().SetCurrentHp(400);
        enemy.currentHp = 400;
        Use(Chara(), {test.part.Friendly()});
        Use(enemy, {test.part.Friendly()});
        Wait(0.1);
        EXPECT_EQ(Pair().CurrentHp(), test.hp);
        EXPECT_EQ(enemy.currentHp, test.hp);
    }
}

TEST_F(Parts, PushesMoveTheHindmostFirstAndSpareThoseOutsideTheField) {
    Begin();
    Enemy& near = Dummy(7, 0);
    Enemy& far = Dummy(6, 0);
    Enemy& outside = Dummy(2, 2);
    // A push goes by whole cells: 2.9 moves an enemy by 2. Both enemies stand in one line, so the
    // one in column 6 has to make way for the one in column 7.
    Use(Chara(), {PartRow(Kind::KNOCKBACK, 2.9f, SkillAreaType::ALL_LEFT)});
    Wait(1);
    EXPECT_EQ(near.currentGameX, 5);
    EXPECT_EQ(far.currentGameX, 4);
    EXPECT_EQ(outside.currentGameX, 2);
}

TEST_F(Parts, ARelativePushGrowsWithTheLeadInLevels) {
    Begin();
    Enemy& lower = Dummy(7, 0);
    Enemy& higher = Dummy(7, 2);
    Pair().BattleLevel = 3;
    higher.battleLevel = 5;
    // The lower enemy goes back 3 cells, the 1 of the part and 2 for the lead. The higher one
    // still goes back by 1: being behind in levels takes nothing off the push.
    Use(Chara(), {PartRow(Kind::RELATIVE_KNOCKBACK, 1)});
    Wait(1);
    EXPECT_EQ(lower.currentGameX, 4);
    EXPECT_EQ(higher.currentGameX, 6);
}

TEST_F(Parts, EachHolderCountsItsOwnEscapes) {
    AddCard(100020);
    Begin();
    Enemy& enemy = Dummy(3, 0);
    // A single part is laid on both pairs. Were its 2 escapes counted in the part itself, the
    // pairs would use up each other's; here each escapes two blows and loses 100 HP to the third.
    Use(Chara(), {Ailment(ESCAPE, 2).Friendly()});
    for (int blow = 0; blow < 3; ++blow)
        Use(enemy, {PartRow(Kind::ATTACK, 1)});
    EXPECT_EQ(Pair(0).CurrentHp(), 900);
    EXPECT_EQ(Pair(1).CurrentHp(), 900);
}

TEST_F(Parts, OnlyAHarmThatLandsWakesTheAbilitiesThatWaitForIt) {
    Begin();
    Enemy& enemy = Dummy(3, 0);
    // The ability has no parts and does nothing. It is there for its activeCount, which tells how
    // often it was woken.
    const auto ability = Ability(Chara(), {});
    ability->info->triggerType = PassiveTrigerType::STATUS_CHANGE;
    Chara().PassiveSkills.push_back(ability);
    Use(Chara(), {Ailment(RESISTANCE_DARK).Friendly(), Lowering(BuffStatus::Attack).Friendly()});
    // Three things that must not wake it: a lowering from its own side, an ailment that is
    // resisted, and a buff from the enemy that does good.
    Use(enemy, {Ailment(DARK), StatBuff(BuffStatus::Attack, 1)});
    EXPECT_FALSE(Pair().StatusMgr->IsAilStatusExist(DARK));
    EXPECT_EQ(ability->activeCount, 0);

    // Both copies have one id and may not overlap, so the second is turned away and the ability
    // wakes once.
    const PartRow once = Ailment(FORBID_MOVE).With(&PartRow::overlap_type, OverlapType::NotOverLimit);
    Use(enemy, {once, once});
    Wait(0.1);
    EXPECT_EQ(ability->activeCount, 1);
}

TEST_F(Parts, CuresLiftWhatTheyName) {
    Begin();
    Enemy& enemy = Dummy(3, 0);
    Use(enemy, {Ailment(DARK), Ailment(FORBID_MOVE), Lowering(BuffStatus::Attack),
                Lowering(BuffStatus::Footing), Ailment(LEVEL_UP_EXP_DOWN), Ailment(ACTIVE_SKILL_EXP_DOWN)});
    // What one cure leaves is what the next one finds, so the calls below depend on their order.
    // The result lists the remaining buffs by number, in the order in which they were laid.
    const auto cure = [&](Kind kind, auto named) {
        Use(Chara(), {PartRow(kind, 1).Friendly().With(&PartRow::buff_status, named)});
        std::vector<int> left;
        for (const auto& buff : Pair().StatusMgr->BuffSets())
            left.push_back(buff.part->master->buff_status);
        return left;
    };
    // DARK goes first, then the lowered attack (1), then 107. Without a name, given as 0, the cure
    // for lowerings takes the rest of them, 5 and 108. It leaves 105, an ailment, which needs
    // STATUS_RECOVER. So 107 and 108 count as lowerings although they are numbered among the
    // ailments.
    EXPECT_THAT(cure(Kind::SELECT_STATUS_RECOVER, DARK), ElementsAre(105, 1, 5, 107, 108));
    EXPECT_THAT(cure(Kind::DOWN_STATUS_RECOVER, BuffStatus::Attack), ElementsAre(105, 5, 107, 108));
    EXPECT_THAT(cure(Kind::DOWN_STATUS_RECOVER, LEVEL_UP_EXP_DOWN), ElementsAre(105, 5, 108));
    EXPECT_THAT(cure(Kind::DOWN_STATUS_RECOVER, 0), ElementsAre(105));
    EXPECT_THAT(cure(Kind::STATUS_RECOVER, 0), ElementsAre());
}

TEST_F(Parts, TheOpponentOfAnEnemyIsBuffedThroughItsPair) {
    Begin();
    Enemy& enemy = Dummy(3, 0);
    const PartRow blind = Ailment(DARK).Reaching(SkillAreaType::ATTACK_TARGET);
    // The enemy has no target yet, so the part reaches nobody. Once it has one, the ailment is
    // found on the pair of that character.
    Use(enemy, {blind});
    EXPECT_FALSE(Pair().StatusMgr->IsAilStatusExist(DARK));
    enemy.AttackTarget = &Chara();
    Use(enemy, {blind});
    EXPECT_TRUE(Pair().StatusMgr->IsAilStatusExist(DARK));
}

TEST_F(Parts, AZoneWithoutItsRowOrPartIsLeftOutAndTheSkillGoesOn) {
    ExpectErrors("Master");
    N7::Data::MasterZoonSkillData hollow;
    hollow.id = 900;
    hollow.area_type = 4;
    hollow.part = 99999;
    AddRow(&Tables::zoneSkills, hollow);
    Begin();
    Enemy& enemy = Dummy(7, 1);
    const PartRow zone(Kind::ZONE, 1, SkillAreaType::NONE);
    // Three ways for a zone to fail: no zone named, a number without a row, and a row whose part
    // does not exist. The attack stands last on purpose: its 100 damage shows that the skill went
    // on past all three.
    Use(Chara(), {zone, zone.With(&PartRow::zoon_id, 899), zone.With(&PartRow::zoon_id, 900),
                  PartRow(Kind::ATTACK, 1)});
    Wait(0.2);
    EXPECT_TRUE(enemy.StatusMgr->ZoneBuffParts().empty());
    EXPECT_EQ(Loss(enemy), 100);
}

TEST_F(Parts, ACutinReadsItsNameAndHoldsTheClockPastOtherStops) {
    Begin();
    PartRow row(Kind::PLAY_CUTIN, 1, SkillAreaType::NONE);
    const auto read = [&](std::string name) {
        row.name = name;
        const SkillCutin cutin = PartCutin::Read(Chara(), *row.Made());
        return std::tuple(cutin.skillName, cutin.iconType, cutin.cardId, cutin.cutsceneId);
    };
    EXPECT_EQ(read("灯,2,100020,0"), std::tuple("灯", 2, 100020, 1));
    // A field that is not wholly a number, such as 2x, reads as 0, and a card of -5 gives way to
    // 100010. In the line above, a cutscene of 0 reads as 1.
    EXPECT_EQ(read("灯,2x,-5,7"), std::tuple("灯", 0, 100010, 7));
    EXPECT_EQ(read(""), std::tuple("", 0, 100010, 0));

    // Two holds on the clock overlap. The one of the skill is let go first, and the clock must
    // stay still until the cut-in gives up its own, between 0.4 and 0.6 seconds after
    // CutinSeconds.
    ClockStop ofTheSkill = GameTime::Stop();
    Use(Chara(), {row});
    ofTheSkill.Release();
    Wait(PlainSkillView::CutinSeconds + 0.4);
    EXPECT_TRUE(GameTime::IsStopped());
    Wait(0.2);
    EXPECT_FALSE(GameTime::IsStopped());
}

TEST_F(Parts, PoisonLeavesTheLastHpAndSparesBosses) {
    Begin();
    Enemy& boss = Dummy(3, 0, AttributeType::RED, 25000);
    boss.isBoss = true;
    Pair().SetCurrentHp(40);
    Use(boss, {Ailment(POISON)});
    Use(Chara(), {Ailment(POISON)});
    Wait(0.1);
    // The first dose falls at once: 34 of the pair's 40 HP, and 250 of the boss's 25000. In the
    // next 6.5 seconds two more follow and bring the boss to 24250. The pair has 6 left, less than
    // a dose, and stops at 1.
    EXPECT_EQ(Pair().CurrentHp(), 6);
    EXPECT_EQ(boss.currentHp, 24750);
    Wait(6.5);
    EXPECT_EQ(Pair().CurrentHp(), 1);
    EXPECT_EQ(boss.currentHp, 24250);
}

TEST_F(Parts, TheHelpPageTellsWhatPoisonTakes) {
    Begin();
    Enemy& stray = Dummy(3, 0);
    Enemy& boss = Dummy(3, 1);
    boss.isBoss = true;
    Use(Chara(), {Ailment(POISON)});
    Wait(0.1);
    // Rounded to whole percent, as the help page tells it. The share is taken of DummyHp, the
    // maximum of both enemies.
    const auto share = [](const Enemy& enemy) {
        return std::to_string(std::lround(100. * Loss(enemy) / DummyHp)) + "%";
    };
    const std::string ofStray = share(stray), ofBoss = share(boss);
    const int first = Loss(stray);
    // The clock is read about 0.1 seconds after the first dose, so the measured time is a little
    // short. Rounding to whole seconds makes up for that.
    const float begin = GameTime::BattleTime();
    ASSERT_TRUE(Until([&] { return Loss(stray) > first; }, 10));
    const std::string period = std::to_string(std::lround(GameTime::BattleTime() - begin)) + "秒ごとに";

    const std::string help = engine::Files::Read("content/pages/helps.html");
    EXPECT_THAT(help, HasSubstr("毒：" + period + "最大HPの約" + ofStray + "（ボスは" + ofBoss + "）を失"));
}

TEST_F(Parts, NothingTicksOnAFallenPair) {
    Begin();
    // For effects that tick, hit_min holds the seconds between two ticks.
    const auto everySecond = [](const PartRow& row) { return row.With(&PartRow::hit_min, 1); };
    Use(Dummy(3, 0), {everySecond(Ailment(DEADLY_POISON, 0.25f))});
    Use(Chara(), {everySecond(Ailment(HEAL_AT_CONSTAN_PACE_2, 0.1f)).Friendly()});
    // Poison and healing are both at work when the pair falls. In the next 2.3 seconds each falls
    // due twice, and a single dose of healing would lift the pair from 0 again.
    Pair().SetCurrentHp(0);
    Wait(2.3);
    ASSERT_TRUE(Chara().IsDead());
    EXPECT_EQ(Pair().CurrentHp(), 0);
}

TEST_F(Parts, DosesOfOneIdActTogetherAndOthersByTheirOwnClocks) {
    Begin();
    Enemy& enemy = Dummy(3, 0, AttributeType::RED, 800);
    const PartRow venom = Ailment(DEADLY_POISON, 0.25f);
    const PartRow balm = Ailment(HEAL_AT_CONSTAN_PACE_2, 0.125f).Friendly().With(&PartRow::hit_min, 2);
    const PartRow slowBalm = Ailment(HEAL_AT_CONSTAN_PACE_2, 0.25f).Friendly().With(&PartRow::hit_min, 5);
    Pair().SetCurrentHp(100);
    Controller().SetSkillPoint(50);
    // The second venom is made with With() and keeps the id of the first, so both act in one tick.
    // The two balms were built apart and have ids and clocks of their own.
    Use(Chara(), {venom, venom.With(&PartRow::value, 0.125f), balm, slowBalm,
                  Ailment(SPCHAGE_AT_CONSTANT_PACE_UP, 0).Friendly(),
                  Ailment(SPCHAGE_AT_CONSTANT_PACE_DOWN, 1).Friendly()});
    Wait(2.5);
    EXPECT_EQ(enemy.currentHp, 800);
    // The quick balm has come once, an eighth of 1000 HP: 100 + 125. By 5.5 seconds it has come
    // twice and the slow one once: 100 + 250 + 250 = 600. The venoms together take 0.375 of 800,
    // which is 300, and have come once by then.
    EXPECT_EQ(Pair().CurrentHp(), 225);
    Wait(3);
    EXPECT_EQ(enemy.currentHp, 500);
    EXPECT_EQ(Pair().CurrentHp(), 600);
    EXPECT_EQ(Controller().SkillPoint(), 52);
    // 500 HP are left, so the second further dose of 300 is the one that kills.
    EXPECT_TRUE(Until([&] { return enemy.IsDead(); }, 4));
}

}  // namespace
}  // namespace Battle
