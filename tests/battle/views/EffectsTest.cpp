/*
 * Shows skills, drops, background motions and ground covers and checks that each appears where it
 * belongs and ends in time. Most tests call Open() first, which leaves the battle clock stopped:
 * the fighters do nothing by themselves, while Wait() still lets the effects run. What is shown is
 * found by looking into the node tree, above all among the children of /Units, and a Ref that has
 * become empty tells that a node is gone.
 */
#include "battle/field/BattleAbilityArea.h"
#include "battle/items/BattleItem.h"
#include "battle/items/BattleItemCreator.h"
#include "battle/items/Drops.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/views/IEnemyUnitView.h"
#include "battle/views/ISkillView.h"
#include "battle/views/effects/BGSoundWaveToggle.h"
#include "battle/views/effects/DropView.h"
#include "battle/views/effects/EffectTransitionManager.h"
#include "battle/views/effects/Effects.h"
#include "battle/views/effects/GroundCover.h"
#include "battle/views/effects/ScreenFlashSetter.h"
#include "battle/views/widgets/BattleWarningController.h"
#include "data/master/SkillTables.h"
#include "engine/draw/CanvasGroup.h"
#include "tests/battle/views/Shown.h"

using namespace Battle;
using namespace engine;

namespace {

using ShownEffects = Shown;

TEST_F(ShownEffects, EverySkillHasItsEffect) {
    Open();
    const Node& field = *FindNode("/Units");
    const size_t before = field.Children().size();
    size_t shown = 0;
    for (const auto& row : GameTables().activeSkills.All()) {
        ISkillView::Instance().ShowEffect(*Pair().charaFront, *ActiveSkillInfo::Create(row->id, 1));
        // No frame runs inside the loop, so no effect ends meanwhile and each skill has to add
        // exactly one node to those before it.
        ASSERT_EQ(field.Children().size(), before + ++shown) << row->id;
    }
    Wait(3.1);
    EXPECT_EQ(field.Children().size(), before);
}

TEST_F(ShownEffects, ASkillThatReachesForwardIsShownAheadOfWhoeverUsesIt) {
    Open();
    const Node& field = *FindNode("/Units");
    Enemy& stray = Put(Stray(), {-5, 0});
    int shown = 0;
    for (const auto& row : GameTables().activeSkills.All())
        for (const auto& [user, front] :
             {std::pair<BattleObject*, float>(Pair().charaFront.get(), -1), {&stray, 1}})
            if (row->prefab_move_x > 0) {
                ISkillView::Instance().ShowEffect(*user, *ActiveSkillInfo::Create(row->id, 1));
                const float ahead = field.Children().back()->WorldPosition().x - user->Position().x;
                // The pair faces negative x and the stray positive x. An effect 2 units to the
                // left of the pair gives -2 * -1 = 2, which is ahead; the same effect on the stray
                // gives -2 and fails.
                EXPECT_GT(ahead * front, 0) << row->id << (front > 0 ? " by a stray" : "");
                ++shown;
            }
    // Without this the test would also pass if no skill reached forward and nothing had been
    // compared.
    EXPECT_GT(shown, 20);
}

TEST_F(ShownEffects, AChargeSharesOutItsTimeAndEndsByItself) {
    Open();
    for (const float total : {3.0f, 0.1f}) {
        const Ref<Node> charge = &Effects::Show("Effects/Prefabs/Battle_Common_Unit_007", {});
        charge->Get<EffectTransitionManager>()->totalDuration = total;
        Frame();
        const double began = Time::now;
        EXPECT_FALSE(charge->Child("Stop")->IsActive());
        ASSERT_TRUE(Until([&] { return charge->Child("Stop")->IsActive(); }, 4));
        // The ending takes 0.3 off the total, but the charge itself lasts at least 0.3: a total of
        // 3 stops after 2.7, and one of 0.1 after 0.3.
        EXPECT_NEAR(Time::now - began, std::max(total - 0.3f, 0.3f), 0.1);
        EXPECT_TRUE(Until([&] { return !charge; }, 1));
    }
}

TEST_F(ShownEffects, DropsFlyToTheirPlacesAndVanish) {
    Open();
    Drops::ViewDropBox(2, {-5, 0});
    Drops::ViewDropExpPoint(401, DropExpType::EXP, 0, {-5, 0}, {});
    Drops::ViewDropExpPoint(3, DropExpType::SP, 0, {-5, 0}, {});
    BattleItemCreator::Create({-5, 0}, 1)->UseFor(Pair());
    const Node& drops = *Find<DropView>()->node;
    const Ref<Node> box = drops.Child("GoldBox(Clone)"), sparks = drops.Child("Sparks(Clone)");
    EXPECT_EQ(Count("Orb"), 1);
    EXPECT_EQ(Count("Size2"), 1);
    EXPECT_EQ(Count("Size1"), 0);

    // The count goes up when the box arrives, so this is the moment to compare places; the drops
    // vanish soon afterwards.
    ASSERT_TRUE(Until([] { return Controller().GetGoldBoxCount == 1; }, 1.3));
    Wait(0.05);
    EXPECT_LT((box->WorldPosition().XY() - Controller().battleUI->ShowTreasureBox(true)).Length(), 0.2f);
    EXPECT_LT((sparks->WorldPosition().XY() - Controller().battleUI->GetCurrentSAPosition()).Length(), 0.2f);
    Wait(2.5);
    EXPECT_TRUE(drops.Children().empty());
}

TEST_F(ShownEffects, AShakeDoesNotInterruptAQuake) {
    Open();
    auto& background = *Find<BGSoundWaveToggle>();
    using State = BGSoundWaveToggle::State;
    Spawn(Stray(), 4, 1).view->StrikeTree();
    EXPECT_EQ(background.state, State::Shake);
    Frame();
    BattleUtil::ShowBGEffect(2);
    Wait(0.5);
    // This would start a shake, as the blow on the tree did above, but the quake is still running
    // and has to keep its state.
    background.OnDamageM();
    EXPECT_EQ(background.state, State::Quake);
    EXPECT_TRUE(Until([&] { return background.state == State::Idling; }, 1));

    BattleUtil::ShowBGEffect(1);
    Wait(0.5);
    EXPECT_TRUE(background.waves->IsActive());
    Wait(1.1);
    EXPECT_FALSE(background.waves->IsActive());
}

TEST_F(ShownEffects, TheBossWarningPulsesUntilItIsHiddenNoFasterAtTripleSpeed) {
    Time::scale = 3;
    Node& banner = CreateNode("Banner");
    const float& alpha = banner.Add<CanvasGroup>().alpha;
    auto& warning = banner.Add<BattleWarningController>();
    Wait(1.5);
    EXPECT_NEAR(alpha, 1, 0.05);
    warning.Hide();
    Wait(0.25);
    // Half of the fade is over after 0.25, and by 0.55 the banner is switched off.
    EXPECT_NEAR(alpha, 0.5, 0.1);
    Wait(0.3);
    EXPECT_FALSE(banner.IsActive());
}

TEST_F(ShownEffects, AFlashFadesInByFramesAndSwitchesItsCoverOffAfterwards) {
    auto& flash = CreateNode("Flash").Add<ScreenFlashSetter>();
    flash.flashImageObj = &CreateNode("Cover", flash.node);
    flash.alphaAddValue = 0.3f;
    const Color& color = flash.flashImageObj->Add<Image>().color;
    flash.WhiteIn();
    // The first step is taken at once, before a frame has run. Further steps of 0.3 lead to 0.6,
    // 0.9 and then 1.2, so the exact 1 below also shows that the value is capped.
    EXPECT_FLOAT_EQ(color.a, 0.3f);
    Wait(0.1);
    EXPECT_EQ(color.a, 1);
    flash.WhiteOut();
    Wait(0.1);
    EXPECT_FALSE(flash.flashImageObj->IsActive());
}

}  // namespace

TEST_F(Shown, EveryZoneAndAreaIsSeenForAsLongAsItLasts) {
    Open();
    const auto seen = [] {
        return std::ranges::count_if(engine::FindAll<GroundCover>(), [](const auto& cover) {
            // The parameter is auto, so the compiler needs the word template to read GetInChildren
            // as one.
            return cover->node->template GetInChildren<engine::Particles>()->IsEmitting();
        });
    };
    for (const auto& row : GameTables().zoneSkills.All()) {
        SCOPED_TRACE(row->id);
        const auto zone = ZoneSkillInfo::Create(nullptr, static_cast<int>(row->id), 1);
        zone->part->effectTime = 5;
        Pair().charaFront->SetZoneSkill(zone);
        Wait(0.1);
        EXPECT_EQ(seen(), zone->isAreaRender);
        // The battle clock stands still, so the zone's five seconds are skipped by moving the
        // clock on by hand.
        GameTime::SetBattleTime(GameTime::BattleTime() + 5);
        Wait(0.1);
        EXPECT_EQ(seen(), 0);
    }
    BattleAbilityArea& ground = *engine::Find<BattleAbilityArea>();
    for (const auto& row : GameTables().areaSkills.All()) {
        for (const int owner : {1, 2})
            ground.SetAreaSkillPart(true, owner, true, AreaSkillInfo::Create(static_cast<int>(row->id), 1));
        // Both owners have laid the same area, yet only one cover is seen. It stays after owner 1
        // has gone, because owner 2 still holds it, and vanishes only when both are removed.
        for (const int owner : {1, 2}) {
            Wait(0.1);
            EXPECT_EQ(seen(), 1) << row->id;
            ground.Remove(true, owner);
        }
        Wait(0.1);
        EXPECT_EQ(seen(), 0) << row->id;
    }
}

TEST_F(Shown, AGroundWithoutAPictureStaysBare) {
    Open();
    Node& cover = CreateNode("Cover", &CreateNode("Ground"));
    cover.Add<GroundCover>();
    Wait(0.1);
    EXPECT_FALSE(cover.IsActive());
}
