/*
 * Checks that the parameters of a layered rig turn its joints and choose its parts, and that
 * queued motions drive these parameters. The tests share one small rig, an arm with a hand that
 * carries two parts, parsed anew for each model. Values go from parameters, poses or motions into
 * the model, and its pieces are read after Update has worked them out.
 */
#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "engine/layered/LayeredMotion.h"

using namespace engine;

namespace {

LayeredRig Rig() {
    return FromJson<LayeredRig>(R"({
        "parameters": [{"name": "raise", "least": -1}, {"name": "open", "initial": 1}, {"name": "fist"}],
        "joints": [{"name": "arm", "at": "10 0", "moves": [{"parameter": "raise", "turn": 90}]},
                   {"name": "hand", "parent": "arm", "at": "100 0"}],
        "parts": [{"joint": "hand", "size": "20 10", "opacity": "open"},
                  {"joint": "hand", "texture": 1, "shown": [{"parameter": "fist", "from": 0.5, "to": 2}]}]})");
}

MotionSet Motion(std::string_view json) {
    return {std::make_shared<LayeredMotion>(FromJson<LayeredMotion>(json))};
}

}  // namespace

TEST(Layered, ParametersMoveJointsAndChooseParts) {
    LayeredModel model(Rig());
    model.Set("raise", 5);
    model.Set("unknown", 1);
    model.Update();
    ASSERT_EQ(model.Pieces().size(), 1u);
    // A quarter turn takes the hand from (110, 0) to (10, 100), and this corner lies 20 further
    // along the turned arm, at (10, 120).
    EXPECT_NEAR(model.Pieces()[0].corners[2].x, 10, 1e-3);
    EXPECT_NEAR(model.Pieces()[0].corners[2].y, 120, 1e-3);

    model.Set("open", 0.4f);
    model.Set("fist", 0.45f);
    // Fist leads open by 0.45 to 0.4 and the pose decides for it. By itself 0.45 would not reach
    // the 0.5 from which the second part is shown.
    LayeredPose{{{{"open", "fist"}}}}.Apply(model);
    model.Update();
    ASSERT_EQ(model.Pieces().size(), 1u);
    EXPECT_EQ(model.Pieces()[0].texture, 1);
}

TEST(Layered, ARigThatNamesWhatItLacksIsRefused) {
    // In turn: a parent that is its own child's child, an unknown joint, an unknown parameter, and
    // an upper bound of -2 below the lower one of -1.
    const std::function<void(LayeredRig&)> faults[] = {
        [](LayeredRig& rig) { rig.joints[0].parent = "hand"; },
        [](LayeredRig& rig) { rig.parts[0].joint = "foot"; },
        [](LayeredRig& rig) { rig.parts[1].shown[0].parameter = "fast"; },
        [](LayeredRig& rig) { rig.parameters[0].most = -2; }};
    for (const auto& spoil : faults) {
        LayeredRig rig = Rig();
        spoil(rig);
        EXPECT_THROW(LayeredModel{rig}, DataError);
    }
}

TEST(Layered, AMotionFadesInOverTheLastAndHoldsItsEndUnlessItLoops) {
    LayeredModel model(Rig());
    MotionQueue queue;
    const auto pass = [&](float seconds) {
        model.Reset();
        queue.Apply(model, seconds);
    };
    queue.Start(Motion(R"({"seconds": 1, "curves": [{"parameter": "raise", "keys": ["0 0", "1 1"]}]})"),
                true);
    // Two and a half rounds of a one-second loop stop at its middle, 0.5.
    pass(2.5f);
    EXPECT_FLOAT_EQ(model.Get("raise"), 0.5f);
    EXPECT_FALSE(queue.IsFinished());

    queue.Start(Motion(R"({"seconds": 3, "fadeIn": 2, "curves": [{"parameter": "fist", "keys": ["0 1"]}]})"),
                false);
    // One of two seconds of fading gives the new motion half the weight: raise sinks from 0.5 to
    // 0.25, while fist rises to half of 1.
    pass(1);
    EXPECT_FLOAT_EQ(model.Get("raise"), 0.25f);
    EXPECT_FLOAT_EQ(model.Get("fist"), 0.5f);
    pass(5);
    EXPECT_EQ(model.Get("raise"), 0);
    EXPECT_EQ(model.Get("fist"), 1);
    EXPECT_TRUE(queue.IsFinished());
}
