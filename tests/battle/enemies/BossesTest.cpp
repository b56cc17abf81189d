/*
 * Plays the coming, the phases, the fall and the return of bosses in a battle without pictures. A
 * test shapes the quest before Begin, since the scene opens with the set-up as it is then, and
 * afterwards moves time on and reads the tally, the HUD and the enemies. The tests of continued
 * battles hand saved data to a BossWaves of their own instead of playing up to that point.
 */
#include "battle/enemies/BossWaves.h"
#include "battle/enemies/WaveTimelineAdapter.h"
#include "battle/skills/ActiveSkill.h"
#include "data/player/ContinueData.h"
#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

class Bosses : public Skirmish {
protected:
    // The copy keeps the record of the first phase, and the level multiplies its HP: 1000 at level
    // 2 makes 2000. Phases follow in the order in which they are added.
    void AddPhase(int orderNo, float hpLevel, AttributeType element) {
        auto& phases = arena.Boss(orderNo).statuses;
        phases.push_back(phases[0]);
        phases.back().hp_level = hpLevel;
        phases.back().element = element;
    }
    // Counts bosses in the order of their coming, the fallen included. That differs from the order
    // number in the quest, which arena.Boss takes, once a boss is called back or a continued
    // battle leaves one out.
    static Enemy& Boss(int nth = 0) { return *Tally().bossEnemys.at(nth); }
    static size_t Come() { return Tally().bossEnemys.size(); }
    // Takes the way of real damage, where a next phase can step in, with more than any boss here
    // has left.
    static void Fell(Enemy& enemy) {
        enemy.WasAttackedActiveSkill(&Hero(), 999999, AttackCompatibitityType::NORMAL, 1);
    }
    static void Ask(Enemy& summoner, TelegramType summon, ExtraMessage order) {
        MessageDispatcher::SendMessage(&summoner, &Controller(), summon, std::move(order));
    }
};

TEST_F(Bosses, ABossOfThreePhasesDiesAtTheThirdAndTakesEverybodyAlong) {
    arena.BossComesAfter(0);
    AddPhase(0, 2, AttributeType::BLUE);
    AddPhase(0, 3, AttributeType::GREEN);
    Begin();
    const Enemy& follower = Put(4, 0);
    // Each blow far exceeds the HP left, yet the next phase starts with its full HP: nothing of
    // the surplus is carried over.
    for (const int hp : {2000, 3000}) {
        Fell(Boss());
        EXPECT_FALSE(Boss().IsDead());
        EXPECT_EQ(Boss().currentHp, hp);
        EXPECT_FALSE(Boss().LastActiveSkillActivator) << "nobody has felled him";
    }
    EXPECT_EQ(Boss().attributeType, AttributeType::GREEN);

    Fell(Boss());
    // The others do not die within the blow itself, but by the end of the next frame.
    arena.Frame();
    EXPECT_TRUE(follower.IsDead());
    EXPECT_FLOAT_EQ(engine::Time::scale, 0.1f);
    EXPECT_TRUE(arena.Fight(1));
}

// The tree falls so many frames after the boss, or before him.
struct LastMoment {
    int framesBetween;
    enum { Nobody, HisNextLife, AnotherBoss } follows;
    bool isWon;
};

struct LastMoments : Bosses, testing::WithParamInterface<LastMoment> {};

TEST_P(LastMoments, WhoeverFallsFirstHasLost) {
    const LastMoment& moment = GetParam();
    arena.BossComesAfter(0);
    // He has as much HP as before, so only the further life makes the difference.
    if (moment.follows == LastMoment::HisNextLife)
        AddPhase(0, 1, AttributeType::BLUE);
    if (moment.follows == LastMoment::AnotherBoss)
        arena.AddBoss();
    Begin();
    // The first boss must be there before the frames are counted, as there would be nobody to fell
    // in frame 0.
    ASSERT_TRUE(arena.Until([] { return Come() == 1; }));
    // The earlier of the two falls in frame 0: 30 gives the boss 0 and the tree 30, while -1 gives
    // the tree 0 and the boss 1.
    const int treeFalls = std::max(moment.framesBetween, 0), bossFalls = treeFalls - moment.framesBetween;
    for (int frame = 0; !Controller().IsResult() && frame < 600; ++frame) {
        // Comes before the tree's turn, so when both fall in the same frame the boss is felled
        // first.
        if (frame == bossFalls)
            Fell(Boss());
        if (frame == treeFalls)
            Tally().KikiHp = 0;
        arena.Frame();
    }
    EXPECT_TRUE(Controller().IsResult());
    EXPECT_EQ(Controller().isLose, !moment.isWon);
}

// With nobody to follow, the same frame is still a victory, and only a tree that falls a frame
// earlier loses. If another life or another boss is left, the same frame is a defeat.
INSTANTIATE_TEST_SUITE_P(OfTreeAndBoss, LastMoments,
                         testing::Values(LastMoment{-1, LastMoment::Nobody, false},
                                         LastMoment{0, LastMoment::Nobody, true},
                                         LastMoment{1, LastMoment::Nobody, true},
                                         LastMoment{30, LastMoment::Nobody, true},
                                         LastMoment{0, LastMoment::HisNextLife, false},
                                         LastMoment{0, LastMoment::AnotherBoss, false}));

TEST_F(Bosses, AForcedSkillStillFindsItsTargetsAfterAChangeOfPhase) {
    arena.BossComesAfter(0);
    AddPhase(0, 2, AttributeType::BLUE);
    Begin();
    constexpr int reachesAllPairs = 120;
    // Forced before the change of phase, so the skill has to outlast it. The one target expected
    // below is the only pair of the deck.
    Boss().ActiveSkillIntercept(reachesAllPairs, 1, 1);
    Fell(Boss());
    EXPECT_EQ(Boss().GetSkillPartTarget(Boss().InterceptSkill()->info->parts[0]->id).size(), 1u);
}

TEST_F(Bosses, KillsBringTheFirstBossAndItsFallStartsTheSecondsClock) {
    // This boss waits for kills, as set up by default, and the second for seconds.
    arena.Boss().pop_value = 2;
    arena.AddBoss();
    arena.BossComesAfter(3, 1);
    Begin();
    Put(4, 0).Die();
    Run(1);
    EXPECT_EQ(arena.Hud().bossNotice, 1);
    Put(4, 0).Die();
    Run(0.1f);
    ASSERT_EQ(Come(), 1u);
    EXPECT_TRUE(arena.Hud().bossWarning);

    Run(5);
    EXPECT_FALSE(arena.Hud().bossWarning);
    EXPECT_EQ(arena.Hud().bossBars, 1);
    Fell(Boss());
    // 2.8 and 0.4 enclose the 3 seconds. More than that had passed before the fall, so the clock
    // cannot have been running since the start.
    Run(2.8f);
    EXPECT_EQ(Come(), 1u);
    Run(0.4f);
    EXPECT_EQ(Come(), 2u);
}

TEST_F(Bosses, TheWarningIsOfOneBossAndTheSecondIsAnnouncedWhenHeComesIntoSight) {
    arena.BossComesAfter(0);
    auto& second = arena.AddBoss();
    // With this condition the second boss comes while the first still stands. In the test above,
    // without it, he waits for the first to fall.
    second.pop_cond_type = 1;
    second.pop_cond_value = 2;
    arena.BossComesAfter(6, 1);
    Begin();
    const auto& cutIn = Controller().AnnounceCutInBossBattle;
    ASSERT_TRUE(arena.Until([&] { return cutIn->IsActive(); }, 10));
    EXPECT_FALSE(arena.Hud().bossWarning);
    // The first announcement must be over, so that the next one can only be for the second boss.
    ASSERT_TRUE(arena.Until([&] { return Come() == 2 && !cutIn->IsActive(); }, 20));
    Run(0.2f);
    EXPECT_FALSE(cutIn->IsActive()) << "he is not in sight yet";
    EXPECT_EQ(arena.Hud().bossBars, 1);
    EXPECT_TRUE(arena.Until([&] { return cutIn->IsActive(); }, 10));
    EXPECT_EQ(arena.Hud().bossBars, 2);
}

TEST_F(Bosses, ABossWhoFallsBeforeHeIsInSightTakesHisWarningAlong) {
    arena.BossComesAfter(0);
    // Somebody has to be left, or the fall of the first boss would win the battle.
    arena.AddBoss();
    Begin();
    Run(0.1f);
    ASSERT_EQ(Come(), 1u);
    ASSERT_TRUE(arena.Hud().bossWarning);
    Boss().Die();
    Run(0.1f);
    EXPECT_FALSE(arena.Hud().bossWarning);
}

TEST_F(Bosses, ABossAtTheTreeLosesTheBattle) {
    arena.BossComesAfter(0);
    arena.Boss().line_num = 0;
    // Fast enough to reach the tree within the 30 seconds below.
    arena.Boss().statuses[0].speed_add = 9;
    Begin();
    EXPECT_FALSE(arena.Fight(30));
    EXPECT_EQ(Tally().KikiHp, 0);
}

TEST_F(Bosses, ASummonedStrayCannotBeHurtDuringItsEntranceAndMindsTheLimit) {
    arena.AddEntry(500, 0);
    // The summoner counts as well: the first call fills the limit of 2, and the second brings
    // nobody.
    arena.quest.battle_info.enemy_limit = 2;
    Begin();
    Enemy& summoner = Put(5, 0);
    for (int i = 0; i < 2; ++i)
        Ask(summoner, TelegramType::EnemySummon, {.enemyAttributeType = AttributeType::BLUE});
    ASSERT_EQ(Enemies().Enemys.size(), 2u);

    Enemy& called = *Enemies().All().back();
    EXPECT_EQ(called.attributeType, AttributeType::BLUE);
    // Sent at once, while the entrance still lasts and the figure is hidden, so the blow must
    // leave the HP whole.
    MessageDispatcher::SendMessage(&Hero(), &called, TelegramType::EnemyWasAttacked,
                                   {.playerChara = &Hero()});
    EXPECT_EQ(called.currentHp, called.maxHp());
    EXPECT_FALSE(called.EnemySpriteRenderRoot->IsActive());
    Run(1.2f);
    EXPECT_TRUE(called.EnemySpriteRenderRoot->IsActive());
    EXPECT_THAT(CellOf(called), testing::AnyOf(Cell{5, 0}, Cell{5, 1}, Cell{6, 1}));
}

TEST_F(Bosses, NobodyIsCalledOntoThePlaceOfAPair) {
    arena.AddEntry(500, 0);
    arena.BossComesAfter(0);
    arena.AddBoss();
    Begin();
    // A fallen boss is needed for the second kind of summons below to have somebody to call back.
    // The other boss keeps the battle going.
    Boss().Die();
    Run(1);
    Enemy& summoner = Put(3, 0);
    Place(*Hero().Pair, 3, 1);  // the only other cell beside it
    for (const auto summon : {TelegramType::EnemySummon, TelegramType::EnemyLastBossSummon}) {
        Ask(summoner, summon, {});
        EXPECT_EQ(Enemies().Enemys.size(), 1u);
    }
    // The same request succeeds once the pair is away, so it was the pair that prevented it.
    Place(*Hero().Pair, 8, 1);
    Ask(summoner, TelegramType::EnemySummon, {});
    EXPECT_EQ(Enemies().Enemys.size(), 2u);
}

TEST_F(Bosses, AFallenBossIsCalledBackWithItsLastPhasesAndItsOrderNumber) {
    arena.BossComesAfter(0);
    arena.AddBoss();
    arena.BossComesAfter(0, 1);
    AddPhase(1, 4, AttributeType::BLUE);
    arena.AddBoss();
    Begin();
    // The second boss comes only after the first has fallen, so the run in between is needed
    // before Boss(1) exists.
    for (const int nth : {0, 1}) {
        Boss(nth).Die();
        Run(1);
    }
    // One phase is asked for, at half its HP. The last phase of the second boss has level 4, so
    // 4000 HP become 2000. He is also taken off the count of the destroyed, which leaves the first
    // boss alone there.
    Ask(Put(5, 0), TelegramType::EnemyLastBossSummon, {.HitCount = 1, .AddValue = 0.5f});
    EXPECT_EQ(Boss(2).currentHp, 2000);
    EXPECT_EQ(Boss(2).GetBossListCount(), 1);
    EXPECT_EQ(Boss(2).OrderNo, 1);
    EXPECT_EQ(Tally().DestroyedBossCount, 1);
    EXPECT_THAT(BattlePrepareController::continueData()->destroy_boss, testing::ElementsAre(0));
}

TEST_F(Bosses, AContinuedBattleBringsBackEveryStandingBossWithItsWounds) {
    for (int i = 0; i < 2; ++i) {
        auto& boss = arena.AddBoss();
        boss.pop_cond_type = 1;
        boss.pop_cond_value = 2;
    }
    AddPhase(1, 2, AttributeType::BLUE);
    Begin();
    N7::Data::ContinueData& saved = *BattlePrepareController::continueData();
    // Boss 0 has fallen and stays away, so the one with order number 1 is the first to come. He
    // has changed phase once, hence blue, and has 1500 of his 2000 HP.
    saved.destroy_boss = {0};
    saved.lost_boss_id = "boss0";
    saved.continue_boss_data = {{.order_no = 1, .change_status_count = 1, .hp = 1500},
                                {.order_no = 2, .hp = 7}};

    BossWaves().Enter(Tally().BossWave, &saved);
    ASSERT_EQ(Come(), 2u);
    EXPECT_EQ(Boss(0).attributeType, AttributeType::BLUE);
    EXPECT_EQ(Boss(0).currentHp, 1500);
    EXPECT_EQ(Boss(1).currentHp, 7);
    EXPECT_EQ(Tally().DestroyedBossCount, 1);
    EXPECT_EQ(Tally().LostBossData->id, "boss0");
}

TEST_F(Bosses, AContinuedBattleKeepsTheCountdownOfTheNextBoss) {
    auto& second = arena.AddBoss();
    second.pop_cond_type = 1;
    second.pop_cond_value = 2;
    arena.BossComesAfter(15, 1);
    Begin();
    N7::Data::ContinueData& saved = *BattlePrepareController::continueData();
    saved.continue_boss_data = {{.order_no = 0, .hp = 7}};
    // What was left of the countdown when the battle was saved, as against the full 15 seconds in
    // the quest.
    saved.pop_time = 1;

    BossWaves waves;
    waves.Enter(Tally().BossWave, &saved);
    waves.ExecuteEnemyBossWave();
    EXPECT_EQ(Come(), 1u);
    // A hundred frames are about 1.7 seconds at 60 a second: past the saved 1 but far short of 15,
    // so a countdown begun anew would bring nobody.
    for (int frame = 0; frame < 100; ++frame)
        waves.ShowCountdown();
    waves.ExecuteEnemyBossWave();
    EXPECT_EQ(Come(), 2u);
}

TEST_F(Bosses, TheSingleBossComesFirstAndAnEmptyRuleIsTheUsualOne) {
    // A copy, so that the new id leaves the boss in the list as he was.
    arena.quest.boss = engine::MakeShared<N7::Data::EnemyBossData>(arena.Boss());
    arena.quest.boss->id = "single";
    // An id of 0 marks the rule as empty, so its result type of 5 is passed over and 1 comes back.
    arena.quest.game_mode_rule = {.id = 0, .result_type = 5};
    Begin();
    const auto& bosses = WaveTimelineAdapter::GetBossDatas(false);
    ASSERT_EQ(bosses.size(), 2u);
    EXPECT_EQ(bosses[0]->id, "single");
    EXPECT_EQ(WaveTimelineAdapter::GetGameModeRule(false).result_type, 1);
}

}  // namespace
}  // namespace Battle
