/*
 * Checks the bars, timers, status signs and boss notices by changing the state of a running battle
 * and reading the widgets after a measured wait. The waits matter as much as the values, because
 * many widgets react in two steps: one part jumps at once and another follows later. Helpers turn
 * parts of the node tree into plain lists of shares, names or bars, which the tests compare.
 * Changes to the deck or the bosses have to be made before Begin.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/Format.h"
#include "battle/hud/Counters.h"
#include "battle/hud/bars/GodTreeHPController.h"
#include "battle/hud/bars/HpBarController.h"
#include "battle/hud/bars/LifeIconController.h"
#include "battle/hud/status/StatusEffectController.h"
#include "battle/hud/status/StatusIconController.h"
#include "battle/views/widgets/BossPopInfo.h"
#include "engine/draw/CanvasGroup.h"
#include "tests/battle/hud/Show.h"
#include "tests/battle/skills/Parts.h"

using namespace Battle;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

struct Bars : testing::Test, Show {
    // The search has to reach inactive bars too, as an enemy of the kind NONE has one that is
    // switched off and is still read here.
    static HpBarController& BarOf(engine::Component& unit) {
        return *unit.node->GetInChildren<HpBarController>(true);
    }
    // Gives the place of each visible tick as a share of the bar's width, so the numbers do not
    // depend on how wide the bar is drawn.
    static std::vector<float> Ticks(const HpBarController& bar) {
        std::vector<float> shares;
        for (const engine::Node* part : bar.freamBase->node->Children())
            if (part->name.starts_with("line") && part->IsActive())
                shares.push_back(part->At().x / bar.freamBase->node->Size().x);
        return shares;
    }
    static std::vector<std::string> Icons(engine::Component& unit) {
        std::vector<std::string> names;
        // The names come in the order of the node tree, which is the order the tests compare. The
        // cut relies on each sprite name starting with the folder.
        for (const auto* icon : unit.node->GetAllInChildren<StatusIcon>())
            names.push_back(icon->node->Get<engine::Image>()->sprite->name.substr(strlen("battle/status/")));
        return names;
    }
    static std::vector<HpBarController*> BossBars() { return Ui().node->GetAllInChildren<HpBarController>(); }
};

}  // namespace

TEST_F(Bars, APairsBarHasTicksAndATrailThatWaitsASecond) {
    Deck(0).base_info.hp = 45000;
    Begin();
    const HpBarController& bar = BarOf(Pair());
    // Ticks stand at every 20000 HP: of 45000 that makes 20/45 and 40/45.
    EXPECT_THAT(Ticks(bar), ElementsAre(FloatNear(20 / 45.0, 0.001), FloatNear(40 / 45.0, 0.001)));

    Pair().SetCurrentHp(22500);
    Wait(0.9);
    // After a loss the front bar is at the new value at once, while the one behind it keeps the
    // old value for a second and then shrinks.
    EXPECT_EQ(bar.bar->fill, 0.5f);
    EXPECT_EQ(bar.backBar->fill, 1);
    Wait(1.5);
    EXPECT_EQ(bar.backBar->fill, 0.5f);

    Pair().SetCurrentHp(45000);
    Wait(0.9);
    // After a gain the roles are swapped. The bar behind jumps to the new value in white, and the
    // front one waits before it grows.
    EXPECT_EQ(bar.bar->fill, 0.5f);
    EXPECT_EQ(bar.backBar->fill, 1);
    EXPECT_EQ(bar.backPlusBar->color, bar.plusWhite);
    Wait(1.5);
    EXPECT_EQ(bar.bar->fill, 1);
}

TEST_F(Bars, WhoIsHealedUnderFireSeesIt) {
    Deck(0).base_info.hp = 10000;
    Begin();
    Pair().SetCurrentHp(1000);
    Wait(3);
    Pair().SetCurrentHp(9000);
    // The blows come 0.4 seconds apart, less than the second for which a bar waits. If each of
    // them started the wait afresh, the front bar would still stand at 0.1. The pair ends at 9000
    // - 500 = 8500 of 10000, so 0.85 is due.
    for (int blow = 0; blow < 5; ++blow) {
        Wait(0.4);
        Pair().AddHp(-100);
    }
    EXPECT_GT(BarOf(Pair()).bar->fill, 0.8f);
}

TEST_F(Bars, AnEnemysBarIsOfItsKindAndBeginsAtItsHp) {
    Begin();
    const auto spawn = [](EnemyHpGaugeType kind, int line) -> Enemy& {
        auto record = Stray();
        record.hp_gauge_type = static_cast<int>(kind);
        return Spawn(record, 3, line);
    };
    Enemy &none = spawn(EnemyHpGaugeType::NONE, 0), &brief = spawn(EnemyHpGaugeType::SHORT, 1);
    Enemy& hurt = spawn(EnemyHpGaugeType::NOMAL, 2);
    // The HP is lowered before the first frame, so the bar has to begin at this value. 50 is a
    // quarter of the stray's 200.
    hurt.currentHp = 50;
    Wait(0.5);
    EXPECT_FALSE(BarOf(none).IsActive());
    EXPECT_EQ(BarOf(brief).node->Size().x * 2, BarOf(hurt).node->Size().x);
    EXPECT_EQ(BarOf(hurt).bar->fill, 0.25f);
}

TEST_F(Bars, BossBarsShowSpareLivesAndCloseRanks) {
    Begin();
    Enemy &first = Spawn(Stray(), 3, 0), &second = Spawn(Stray(), 3, 2);
    Ui().BossHpInit(first, {AttributeType::GREEN, AttributeType::BLUE, AttributeType::RED});
    Ui().BossHpInit(second, {AttributeType::RED});
    Wait(1.5);
    // The bar of the second boss comes first among the children, so the upper one is at index 1. A
    // Ref turns empty when its bar is destroyed, which is checked at the end.
    const engine::Ref<HpBarController> upper = BossBars().at(1), lower = BossBars().at(0);
    EXPECT_NEAR(upper->node->Position().y, -16, 0.1);
    EXPECT_NEAR(lower->node->Position().y, -116, 0.1);
    // Three elements mean three lives: one in the bar and two as icons.
    EXPECT_EQ(upper->node->GetAllInChildren<LifeIcon>().size(), 2);
    EXPECT_EQ(upper->bar->color, upper->colors[0].Gauge);

    // The boss changes its element when it starts on another life. BossHpUpdate has to notice
    // this, take away one icon, switch to the next colour and fill the bar again. The icon that
    // stays is green, the front entry of the list.
    first.attributeType = AttributeType::BLUE;
    Ui().BossHpUpdate(first);
    Wait(0.5);
    const auto spare = upper->node->GetAllInChildren<LifeIcon>();
    ASSERT_EQ(spare.size(), 1);
    EXPECT_EQ(spare[0]->node->Get<engine::Image>()->sprite->name, "ui/element_green");
    EXPECT_EQ(upper->bar->color, upper->colors[1].Gauge);
    EXPECT_EQ(upper->bar->fill, 1);

    first.Die();
    Wait(1.5);
    EXPECT_FALSE(upper);
    // The bar that is left moves up by 100, from -116 to the place of the one that went.
    EXPECT_NEAR(lower->node->Position().y, -16, 0.1);
}

TEST_F(Bars, ABossWhoLostALifeOutOfSightComesWithTheOthers) {
    BossComesAfter(0);
    auto& phases = Boss().statuses;
    for (const auto element : {AttributeType::BLUE, AttributeType::GREEN}) {
        // Each further life is a copy of the first with another element, so the boss has three in
        // all.
        phases.push_back(phases.front());
        phases.back().element = element;
    }
    Begin();
    ASSERT_TRUE(Until([] { return !State().bossEnemys.empty(); }));
    // The blow is far above the HP of one life and lands before any boss bar exists, so no bar
    // could follow the change as it happened.
    State().bossEnemys.front()->WasAttackedActiveSkill(Pair().charaFront.get(), 999'999,
                                                       AttackCompatibitityType::NORMAL, 1);
    ASSERT_TRUE(BossBars().empty());
    ASSERT_TRUE(Until([] { return !BossBars().empty(); }));
    Wait(1.5);
    const HpBarController& bar = *BossBars().front();
    // Of three lives one is lost and one is in the bar, which leaves one icon. The second colour
    // shows that the bar caught up with the loss.
    EXPECT_EQ(bar.node->GetAllInChildren<LifeIcon>().size(), 1);
    EXPECT_EQ(bar.bar->color, bar.colors[1].Gauge);
}

TEST_F(Bars, TheTreesFiguresJumpAndItsGaugeGlides) {
    Begin();
    const GodTreeHPController& tree = *Ui().godTreeHp;
    // The tree has 10 HP here. The mood depends on the way as well as on the number: 6 is Fine at
    // the start, but 8 stays at Caution once the tree has been down to 5.
    const std::tuple<int, const char*, const char*> blows[] = {
        {6, "6", "Fine"}, {5, "5", "Caution"}, {8, "8", "Caution"}, {1, "1", "Danger"}};
    for (const auto& [hp, figures, mood] : blows) {
        const float before = tree.fineGauge->fill;
        State().KikiHp = hp;
        Wait(2 * FrameTime);
        EXPECT_EQ(tree.currentHPText->text, figures);
        // The figures change at once, but the gauge may move by at most 20 HP a second, a share of
        // 2 a second, so two frames set a narrow limit.
        EXPECT_NEAR(tree.fineGauge->fill, before, 2 * FrameTime * 20 / 10);
        Wait(1.5);
        EXPECT_FLOAT_EQ(tree.dangerGauge->fill, hp / 10.0f);
        EXPECT_EQ(tree.node->Get<engine::Animator>()->State(), mood);
    }
}

TEST_F(Bars, TheTimerReadsMinutesAndFadesWhenItHasRunOut) {
    Begin();
    // Hundredths are cut and not rounded: 59.999 reads 0:59.99 and never 1:00.00. A negative time
    // reads as zero and dims the timer, yet GetLastTimeTimer still returns the -3.
    const std::pair<float, const char*> times[] = {
        {125.5f, "2:05.50"}, {59.999f, "0:59.99"}, {-3, "0:00.00"}};
    for (const auto& [time, figures] : times) {
        Ui().UpdateTimer(time);
        EXPECT_EQ(engine::Text::WithoutMarks(Ui().timerInfo->text->text), figures);
        EXPECT_EQ(Ui().timerInfo->node->Get<engine::CanvasGroup>()->alpha, time > 0 ? 1 : 0.5f);
        EXPECT_EQ(Ui().GetLastTimeTimer(), time);
    }
}

TEST_F(Bars, ABossHasOneRowOfSignsAndLeavesTheCountdownToTheNextInSight) {
    BossComesAfter(0);
    Boss().statuses[0].enemy->hp_gauge_type = 3;  // as all bosses have it
    Begin();
    const engine::Node& notice = *Ui().bossPopAnchor;
    const engine::Vec2 home = notice.At();
    ASSERT_TRUE(Until([] { return !BossBars().empty(); }));
    Wait(1);
    // The notice for the next boss has to move away from its usual place as soon as a boss bar is
    // there.
    EXPECT_NE(notice.At(), home);
    Enemy& boss = *State().bossEnemys.at(0);
    for (const BuffStatus raised : {BuffStatus::Attack, BuffStatus::Defense}) {
        boss.StatusMgr->AddBuffPart(StatBuff(raised, 1).Lasting(20).Made());
        Wait(0.1);
    }
    // Both signs hang under the Ui, and the boss itself must have no row of its own, or they would
    // be shown twice.
    EXPECT_EQ(Icons(Ui()).size(), 2);
    EXPECT_FALSE(boss.node->GetInChildren<StatusIconController>());
}

TEST_F(Bars, TheNextBossIsCountedDownInStraysOrInSeconds) {
    // The first boss waits for one fallen stray and the second one for time, so the unit has to
    // change between them.
    Boss().pop_value = 1;
    AddBoss();
    BossComesAfter(30, 1);
    Begin();
    Wait(0.1);
    // The reference is kept over the change of bosses, so it is the same text that must switch its
    // unit.
    const engine::Text& unit = *Ui().bossInfo->unit;
    EXPECT_EQ(unit.text, "体");
    Spawn(Stray(), 3, 0).Die();
    ASSERT_TRUE(Until([] { return !State().bossEnemys.empty(); }));
    State().bossEnemys.front()->Die();
    EXPECT_TRUE(Until([&] { return Ui().bossInfo->node->IsActive() && unit.text == "秒"; }));
}

TEST_F(Bars, StatusesShowAsTheyComeAndLeaveNothingBehind) {
    Begin();
    const auto effects = [] {
        return Pair().node->GetAllInChildren<BattleStatusEffectPositionUpdate>().size();
    };
    Pair().StatusMgr->AddBuffPart(Ailment(AilmentType::STOP_ACTIVE_SKILL).Lasting(2).Made());
    Wait(0.1);
    // This ailment has a sign but no effect on the figure, so the count stays at 0 until the
    // changes of attack arrive.
    EXPECT_EQ(effects(), 0);
    Pair().StatusMgr->AddBuffPart(Lowering(BuffStatus::Attack).Lasting(1).Made());
    Pair().StatusMgr->AddBuffPart(StatBuff(BuffStatus::Attack, 1).Lasting(2).Made());
    Wait(0.1);
    // The order is not that of arrival: AttackUp stands before AttackDown although it was added
    // after it.
    EXPECT_THAT(Icons(Pair()), ElementsAre("StopActiveSkill", "AttackUp", "AttackDown"));
    EXPECT_EQ(effects(), 2);
    Wait(1);
    // The lowering lasted 1 second and is over by now, while the other two still have most of a
    // second left.
    EXPECT_THAT(Icons(Pair()), ElementsAre("StopActiveSkill", "AttackUp"));
    Wait(4);
    EXPECT_THAT(Icons(Pair()), ElementsAre());
    EXPECT_EQ(effects(), 0);
}

TEST_F(Bars, EveryStatusHasItsSignAndEffects) {
    for (int kind = 0; kind < StatusIcon::Count; ++kind) {
        const auto icon = static_cast<StatusIcon::Icon>(kind);
        EXPECT_TRUE(engine::Sprite::Find(Format("battle/status/{0}", icon))) << kind;
        for (const auto size : {EnemySizeType::SMALL, EnemySizeType::MEDIUM, EnemySizeType::LARGE})
            for (const bool isPlayer : {false, true})
                if (const auto name = StatusEffectController::GetTemplateName(icon, isPlayer, size);
                    !name.empty())
                    EXPECT_TRUE(engine::FindTemplate(name)) << name;
    }
    EXPECT_EQ(StatusEffectController::GetTemplateName(StatusKind::DefenceDown, false, EnemySizeType::LARGE),
              "Effects/Prefabs/Battle_Common_Unit_015");
}
