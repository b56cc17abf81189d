/*
 * Checks the sparkle and the sound that follow a finger, with real presses, drags and releases on
 * a small panel. The sound function is replaced by one that notes the cue, so the length of that
 * list shows whether a tap counted. The sparkles are the children of the effect's node and must be
 * gone some time after the touch.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/touch/TouchEffect.h"
#include "engine/controls/Button.h"
#include "engine/controls/Input.h"
#include "engine/scene/Layout.h"
#include "tests/play/Play.h"

using N7::TouchEffect;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(TouchEffects, SparkleWhereTheFingerIsAndSound) {
    Play play;
    play.Open("Debug/Controls");
    const auto panel = engine::Layout::ReadTemplate(R"(<template><node name="Panel" size="1600 1080"><Image/>
        <node name="BackButton" size="200 200"><Image/><Button/></node>
        <node name="Other" at="400 0" size="200 200"><Image/><Button/></node></node></template>)",
                                                    "test");
    engine::Instantiate(*panel, engine::FindNode("/Canvas")).name = "Panel";
    std::vector<std::string> played;
    TouchEffect::PlaySE = [&](const std::string& cue) { played.push_back(cue); };
    const auto effect = TouchEffect::Instance();
    effect->Initialize();

    play.Tap("Panel/BackButton");
    EXPECT_THAT(played, ElementsAre("system_se_003"));
    EXPECT_EQ(effect->node->Children().size(), 1u);
    // From the middle of BackButton to the middle of Other: released over a different button, it
    // is no tap.
    play.Drag(800, 540, 1200, 540, 0.3);
    play.Tap("Panel/Other");
    EXPECT_THAT(played, ElementsAre("system_se_003")) << "the finger left the button";
    // BackButton is 200 wide around x = 800, so its edge is at 900 and the finger ends 4 beyond
    // it.
    play.Drag(896, 540, 904, 540, 0.1);
    EXPECT_EQ(played.size(), 2u) << "a tap may slip off the edge";
    // Back to one cue, so that the next sound makes it 2 again.
    played.pop_back();
    play.Until([&] { return effect->node->Children().empty(); }, 3);

    // Quicker than a frame.
    engine::Input::Press({800, 540});
    // Press and release both come before the frame, which must still see the tap.
    engine::Input::Release({800, 540});
    play.Frame();
    EXPECT_EQ(played.size(), 2u);
    engine::FindNode("/Canvas/Panel/BackButton")->Get<engine::Button>()->interactable = false;
    play.Tap("Panel/BackButton");
    EXPECT_EQ(played.size(), 2u) << "it does nothing";
    engine::FindNode("/Canvas/Panel/BackButton")->Get<engine::Button>()->interactable = true;

    effect->isActive = false;
    play.Tap("Panel/BackButton");
    EXPECT_EQ(played.size(), 2u);
    // The function refers to the local list, so it must not outlive this test.
    TouchEffect::PlaySE = nullptr;
}

TEST(TouchEffects, LeaveNoTrailBehindWhenABattleSwitchesThemOff) {
    Play play;
    play.Open("Debug/Controls");
    const auto effect = TouchEffect::Instance();
    effect->Initialize();
    engine::Input::Press({20, 20});
    play.Frame();
    engine::Input::Move({60, 20});
    play.Linger(2);
    // The trail has to exist first, or its absence at the end would prove nothing.
    ASSERT_EQ(effect->node->Children().size(), 1u);

    // Switched off while the finger is still down, so the release comes when the effect is no
    // longer active.
    effect->isActive = false;
    engine::Input::Release({60, 20});
    play.Linger(2);
    EXPECT_THAT(effect->node->Children(), IsEmpty());
}
