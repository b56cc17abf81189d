/*
 * Checks that drawing a battle does not change it and that the HUD agrees with the battle's state.
 * The first test runs the same seed with and without pictures and compares the outcomes. The
 * second hands a HudReader to a Referee, which AutoFight calls while it fights: the reader lists
 * what differs at a look, and the referee turns into a fault what stays on that list too long.
 * Short delays, such as a box in flight, are thus allowed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/Format.h"
#include "battle/flow/Surroundings.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/Counters.h"
#include "battle/hud/attacks/SAButtonContainer.h"
#include "battle/hud/attacks/SAButtonManager.h"
#include "battle/hud/bars/GodTreeHPController.h"
#include "battle/hud/bars/HpBarController.h"
#include "battle/views/widgets/BossPopInfo.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/play/battle/AutoFight.h"
#include "tests/play/battle/Referee.h"

using namespace Battle;
using namespace Battle::Surroundings;

namespace {

// Tells where the HUD says something else than the battle.
class HudReader {
public:
    std::vector<std::string> operator()() {
        // Between looks the last errors are given again. An empty list would make the referee
        // forget when an error began, so none could outlast its patience.
        if (Now() < nextLook)
            return errors;
        nextLook = Now() + 0.25f;
        errors.clear();
        CountBoxes();
        // Each has its own time to fly there.
        Compare(Format("silver box {0}", silver), NumberOf(*Ui().silverBox, Ui().silverBox->badgeText),
                silver);
        // The expected count is part of the message. When gold goes from 1 to 2, "gold box 1"
        // drops off the list and "gold box 2" starts with a patience of its own.
        Compare(Format("gold box {0}", gold), NumberOf(*Ui().goldBox, Ui().goldBox->badgeText), gold);
        CheckTints();
        // During the start effect and after the end the rest is not compared, while boxes and
        // tints still are.
        if (Controller().IsWaitStartEffect || Controller().IsCleared())
            return errors;
        Compare("HP of the tree", std::stoi(Ui().godTreeHp->currentHPText->text),
                std::max(Tally().KikiHp, 0));
        // Rounding may differ for a moment, as 59.51 gives 60 and 59.49 gives 59. The referee's
        // patience covers that.
        Compare(
            "time", std::lround(Ui().GetLastTimeTimer()),
            std::lround(Controller().battleInfo.score_speed_expedition_second - GameTime::BattleWaveTime()));
        Compare("countdown", NumberOf(*Ui().bossInfo, Ui().bossInfo->badgeText), UntilNextBoss());
        CheckBars();
        for (int pairId = 0; pairId < 4; ++pairId)
            if (const auto* button = Ui().saButtonCtr->Find(pairId))
                Compare(Format("button {0} waits", pairId),
                        button->GetState() == SAButtonManager::State::WaitRespawn, Waits(pairId));
        return errors;
    }

private:
    static BattleUI& Ui() { return dynamic_cast<BattleUI&>(*Controller().battleUI); }
    // A hidden counter stands for 0, whatever text its badge still holds.
    static int NumberOf(const engine::Component& counter, const engine::Ref<engine::Text>& badge) {
        return counter.node->IsActive() ? std::stoi(badge->text) : 0;
    }
    void Compare(const std::string& what, int64_t shown, int64_t real) {
        if (shown != real)
            errors.push_back(what);
    }

    static bool Waits(int pairId) {
        return std::ranges::count(Tally().rebornPairs, pairId, &RebornPlayerPair::pairId) > 0;
    }

    // Only whoever is struck down leaves his box.
    void CountBoxes() {
        // The insertion comes last in the condition, so an enemy is remembered only once it has
        // fallen. If it were inserted while alive, its box would later be missed. The set keeps a
        // body that is seen in several looks from counting twice.
        for (const auto& enemy : Enemies().All())
            if (enemy->IsDead() && enemy->currentHp < 1 && fallen.insert(enemy->EnemyID()).second) {
                silver += enemy->dropBoxType == 1;
                gold += enemy->dropBoxType == 2;
            }
    }
    // A running spawn time wins and is rounded up, so 2.1 seconds show as 3. Otherwise the kills
    // still needed are shown, or 0 while a boss stands.
    static int UntilNextBoss() {
        if (Tally().BossSpawnTime > 0)
            return ToInt(std::ceil(Tally().BossSpawnTime));
        const bool stands =
            std::ranges::any_of(Tally().bossEnemys, [](const auto& boss) { return boss && !boss->IsDead(); });
        return stands ? 0 : std::max(Tally().BossSpawnCount, 0);
    }
    // Bars of bosses are looked for under the HUD and merely counted, and a boss left of
    // SightColumn has none there yet. The bars of other enemies and of pairs hang on their own
    // nodes, where their fill is checked too.
    void CheckBars() {
        size_t bosses = 0;
        for (const auto& enemy : Enemies().All())
            if (enemy->isBoss)
                bosses += !enemy->IsDead() && enemy->currentGameX >= SightColumn;
            else if (!enemy->IsDead() && enemy->hpGaugeType != EnemyHpGaugeType::NONE)
                CheckBar(Format("enemy {0}", enemy->EnemyID()), *enemy->node,
                         Share(enemy->currentHp, enemy->PeekHpMax()));
        for (const auto& pair : Players().AllPairs())
            if (!pair->IsDead())
                CheckBar(Format("pair {0}", pair->PairId), *pair->node, pair->HpRatio());
        Compare("bars of bosses", Ui().node->GetAllInChildren<HpBarController>().size(), bosses);
    }
    // The casts come before the division, as 50 / 200 in whole numbers would be 0 instead of 0.25.
    static float Share(int hp, int most) { return static_cast<float>(hp) / static_cast<float>(most); }
    void CheckBar(const std::string& whose, const engine::Node& unit, float share) {
        const auto* bar = unit.GetInChildren<HpBarController>();
        const bool isSeen = bar && bar->node->Get<engine::CanvasGroup>()->alpha > 0;
        // The check is one-sided: with a share of 0.5 a fill of 0.56 is an error, a fill of 0.3 is
        // not.
        if (!isSeen || bar->bar->fill > share + 0.05f)  // after healing it follows late
            errors.push_back("bar of " + whose);
    }
    // A special attack tints its targets only while it is chosen, and here it is used at once.
    void CheckTints() {
        const auto check = [&](const engine::Ref<engine::Node>& figure) {
            if (!figure)
                return;
            // One tinted part is enough, so the return leaves the lambda at the first. All figures
            // share one message, and the referee therefore times how long any tint at all is seen.
            for (const auto* part : figure->GetAllInChildren<engine::SpriteRenderer>())
                if (part->tint != engine::Color())
                    return errors.push_back("tint");
        };
        for (const auto& enemy : Enemies().All())
            check(enemy->EnemySpriteRenderRoot);
        for (const auto& chara : Players().AllCharas())
            check(chara->CharaSpriteRenderRoot);
    }

    float nextLook = 0;
    std::vector<std::string> errors;
    // IDs of the enemies whose boxes are already counted.
    std::set<int> fallen;
    int silver = 0, gold = 0;
};

// Its strays call others, and a second boss joins the first after some more kills.
void Enrich(BattleSetUp& battle) {
    for (const auto& stray : battle.quest.enemies) {
        stray->active_skills = {{.id = 113, .level = 1, .weight = 1, .interval = 2}};
        stray->as_first_interval = 1;
        stray->hp *= 3;
    }
    battle.Boss().pop_value = 8;
    auto& second = battle.AddBoss();
    second.pop_value = 4;
    second.pop_cond_type = 1;
    second.pop_cond_value = 2;
    // 2 is the type that CountBoxes counts as gold.
    second.drop_box_type = 2;
}

}  // namespace

// Whole battles, with special attacks, summons and bosses of several phases.
TEST(Views, ASeedGivesTheSameBattleWithPicturesAsWithout) {
    for (AutoFight fight : {AutoFight{.stage = 10101, .party = Party::Random, .seed = 10101},
                            AutoFight{.stage = 20103, .party = Party::Random, .seed = 5, .speed = 2}}) {
        SCOPED_TRACE(fight.stage);
        const auto plain = fight.Run();
        // The loop holds a copy of the settings, and only this flag differs between the two runs.
        fight.shown = true;
        const auto shown = fight.Run();
        EXPECT_EQ(shown.won, plain.won);
        // Compared without a tolerance: even one frame more or less would mean that the pictures
        // had a part in the battle.
        EXPECT_EQ(shown.seconds, plain.seconds);
        EXPECT_EQ(shown.treeHp, plain.treeHp);
        EXPECT_EQ(shown.log, plain.log);
    }
}

TEST(Views, TheHudTellsWhatIsTrue) {
    // The reader moves into the referee and keeps its counts there for the whole battle. The
    // referee itself is passed by reference below, since a copy would gather the faults for itself
    // and leave this one empty.
    Referee referee(2, HudReader());
    AutoFight{.stage = 9010123,
              .party = Party::Random,
              .seed = 5,
              .speed = 2,
              .shown = true,
              .change = Enrich,
              .watch = std::ref(referee)}
        .Run();
    EXPECT_THAT(referee.faults, testing::IsEmpty());
}
