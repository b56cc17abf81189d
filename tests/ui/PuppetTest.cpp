/*
 * Puts a figure made from a template through its animator and checks which sprite it wears and
 * what pose it holds. The figure tests set animator parameters or swap a clip, let time pass, and
 * then read the state, because the animator needs frames to act. The last test looks at a rig's
 * data directly, with no figure and no frames.
 */
#include <gtest/gtest.h>

#include "assets/GameResourceManager.h"
#include "engine/motion/Animator.h"
#include "tests/FilledCache.h"
#include "tests/Waiting.h"
#include "tests/engine/Touch.h"
#include "ui/figures/Puppet.h"

class PuppetTest : public testing::Test {
protected:
    // Members are built in this order: the figure is made once the screen stands, and the two
    // references below point into that figure.
    TouchScreen screen{"<node name='Root' size='9 9'/>"};
    engine::Node& figure = engine::Instantiate(engine::LoadTemplate("Figures/Small"));
    Puppet& puppet = *figure.Get<Puppet>();
    engine::Animator& animator = *figure.Get<engine::Animator>();
};

TEST_F(PuppetTest, TurnsAttacksOnceAndStaysDown) {
    puppet.Show(5);
    EXPECT_EQ(figure.Get<engine::SpriteRenderer>()->sprite->name, "chara/05/small");
    Wait(0.1);  // into her idle clip
    EXPECT_TRUE(puppet.facesRight);
    // A copy, not a reference, so the comparison during the blow is against the idle pose.
    const auto idle = puppet.turns;

    animator.SetBool("flip", false);
    animator.SetBool("attack", true);
    Wait(0.22);  // in the middle of the blow
    EXPECT_EQ(animator.State(), "Attack_L");
    EXPECT_FALSE(puppet.facesRight);
    EXPECT_EQ(puppet.mood, "shout");
    EXPECT_NE(puppet.turns, idle);
    WaitUntil([&] { return animator.State() == "Idle_L"; }, 0.6);

    animator.SetBool("die", true);
    // Damage arrives together with death and must not pull her out of the dying state.
    animator.SetTrigger("damage");
    UntilCalm();
    EXPECT_EQ(animator.State(), "Die_L");
    EXPECT_LT(puppet.shift.y, -20) << "she sits";
}

TEST_F(PuppetTest, BundlesHoldTheClipsOfEachKindOfTool) {
    const FilledCache cache;
    const auto blowOf = [&](const std::string& id) {
        N7::GameResourceManager::Instance()->LoadAssetBundle("battle/character_" + id);
        const auto clip = N7::GameResourceManager::Instance()->GetResource<engine::AnimationClip>(
            "battle/character_" + id, "BattleCharacterMotion_" + id + "_01_Attack_R");
        puppet.Show(1);
        animator.ReplaceClip("Attack_R", clip);
        // Each tool is sampled at the same point of its clip, or the turns could not be compared;
        // the frame after it applies the pose.
        animator.PlayFrom("Attack_R", 0.4f);
        screen.Frames(1);
        return puppet.turns;
    };
    EXPECT_EQ(blowOf("01"), blowOf("05")) << "both swing";
    EXPECT_NE(blowOf("01"), blowOf("02")) << "a bow";
}

TEST_F(PuppetTest, EvolvedCardsAndTheRarestHaveClothesOfTheirOwn) {
    const FilledCache cache;
    puppet.Show(1);
    // Refers to the renderer's own sprite, so it follows each change of clothes below.
    const auto& shown = figure.Get<engine::SpriteRenderer>()->sprite;
    puppet.DressLikeCard(100010);
    EXPECT_EQ(shown->name, "chara/01/small");
    puppet.DressLikeCard(100012);
    EXPECT_EQ(shown->name, "card_small_100012");
    puppet.DressLikeCard(300010);
    EXPECT_EQ(shown->name, "card_small_300010");
    Wait(0.1);
    EXPECT_EQ(animator.State(), "Idle_R") << "she moves as before";
}

TEST(PuppetRig, AnActorShowsOneFaceAndTwoHandsInEveryMoodAndPose) {
    const auto rig = PuppetRig::Find("chara/10/actor");
    ASSERT_TRUE(rig);
    ASSERT_GE(rig->poses.size(), 6u);
    for (const auto& [pose, turns] : rig->poses)
        for (const auto& [mood, slots] : rig->moods) {
            const auto shown = rig->Shown(rig->PoseOf(pose, mood));
            for (const std::string name : {"lids", "brows", "mouth", "hand_l", "hand_r"})
                EXPECT_EQ(std::ranges::count(shown, name, &PuppetRig::Part::name), 1)
                    << name << ' ' << pose << ' ' << mood;
        }
    const auto heightOfHand = [&](const std::string& pose) {
        return rig->Spaces(rig->PoseOf(pose, "normal")).at(rig->JointNamed("hand_l")).move.y;
    };
    EXPECT_GT(heightOfHand("wave"), heightOfHand("rest") + 200);
    EXPECT_FALSE(PuppetRig::Find("chara/26/actor"));
}
