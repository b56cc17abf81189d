/*
 * Plays inline XML animation sets on a small node tree and checks what their curves, calls and
 * state changes do to it. The fixture puts an Animator and a Caller on "Unit" and an Image on its
 * child "Body"; a test reads a set with Use, lets time run with Pass and then looks at the nodes.
 * Actions called by clips add to one string that Heard returns and empties, so an expectation
 * covers what came since the last reading. The final test needs no world and checks the messages
 * for faulty sets.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

// Shared by the tests of this file and not reset by the fixture: text that a test leaves unread
// would show up in the next one's Heard.
std::string heard;

// Takes what clips call.
class Caller : public Component {
public:
    // Two elements must exist beforehand, since a curve addresses the second by index as
    // "Caller.shades.1".
    std::vector<float> shades{0, 0};
    std::string word = "none";

    void OnProgress(int part) { heard += std::to_string(part); }
    void Vanish() { Destroy(node); }
    MEMBERS(Caller, Component, shades, word)
    ACTIONS(OnProgress, Vanish)
};
COMPONENT(Caller)

struct Animators : testing::Test {
    World world;
    Node& node = CreateNode("Unit");
    Node& body = CreateNode("Body", &node);
    Caller& caller = node.Add<Caller>();
    Image& image = body.Add<Image>();
    Animator& animator = node.Add<Animator>();

    void Use(std::string_view text) {
        animator.animation.set = AnimationSet::Read(text, "animations/Test.xml");
    }
    // Runs whole frames of 0.02 s, so 0.1 s is five. Rounding instead of truncating keeps a
    // product just below a whole number from losing a frame.
    void Pass(double seconds) {
        for (int frames = static_cast<int>(std::lround(seconds * 50)); frames-- > 0;)
            world.Frame(0.02);
    }
    std::string Heard() { return std::exchange(heard, ""); }
};

}  // namespace

TEST_F(Animators, MoveMembersAndCallActionsOnTime) {
    Use(R"x(<animator><clip name="Show" seconds="0.4" loop="true">
        <curve path="Body" value="scale" keys="0 1; 0.2 2; 0.4 1 2"/>
        <curve path="Body" value="Image.color.a" keys="0 0; 0.2 1 OutQuad"/>
        <curve value="Caller.shades.1" keys="0.1 5; 0.2 7 Jump"/>
        <curve value="Caller.word" keys="0 up; 0.3 far down"/>
        <call at="0" do="OnProgress(0)"/>
        <call at="0.3" do="Caller.OnProgress(3); OnProgress(4)"/>
    </clip></animator>)x");
    Pass(0.1);
    EXPECT_EQ(Heard(), "0");
    // Half way from 1 to 2 in the first 0.2 s. The single number of a scale key moves x and y but
    // leaves z at 1.
    EXPECT_NEAR(body.Scale().y, 1.5f, 0.01);
    EXPECT_EQ(body.Scale().z, 1);
    // OutQuad at half its way gives 1 - 0.5 * 0.5 = 0.75; a straight line would give 0.5.
    EXPECT_NEAR(image.color.a, 0.75f, 0.01);
    EXPECT_EQ(image.color.r, 1);
    EXPECT_EQ(caller.shades[1], 5);
    Pass(0.2);
    EXPECT_EQ(Heard(), "34");
    EXPECT_EQ(caller.shades[1], 7);
    EXPECT_EQ(caller.word, "far down");
    EXPECT_NEAR(animator.Progress(), 0.75f, 0.01);
    // One long frame leads from 0.3 to about 0.8, across the seam at 0.4 and past 0.3 of the next
    // round. The calls in between must still come, in their order.
    world.Frame(0.5);
    EXPECT_EQ(Heard(), "034");
    EXPECT_NEAR(body.Scale().x, 1, 0.01);
    animator.SetEnabled(false);
    Pass(0.1);
    EXPECT_NEAR(body.Scale().x, 1, 0.01);
    animator.SetEnabled(true);
    Pass(0.1);
    EXPECT_NEAR(body.Scale().x, 1.5f, 0.01);
}

TEST_F(Animators, GoFromStateToState) {
    Use(R"x(<animator>
        <bool name="run"/><int name="Level"/><trigger name="damage"/>
        <state name="Idle"><to state="Run" when="run Level>1"/></state>
        <state name="Run" speed="2"><to state="Idle" when="!run"/></state>
        <state name="Damage" clip="Hurt"><to state="Idle"/></state>
        <any><to state="Damage" when="damage"/></any>
        <clip name="Run" loop="true"><curve path="Body" value="position.x" keys="0 0; 1 10"/></clip>
        <clip name="Hurt"><curve path="Body" value="Image.color" keys="0 red; 0.1 white"/></clip>
    </animator>)x");
    body.SetPosition({3, 4});
    image.color = {0, 1, 0};
    animator.SetBool("run", true);
    // "run Level>1" needs both conditions, so run alone leaves it in Idle. No clip bears that
    // state's name, and a state without a clip counts as over.
    Pass(0.02);
    EXPECT_EQ(animator.State(), "Idle");
    EXPECT_TRUE(animator.IsOver());
    animator.SetInt("Level", 2);
    Pass(0.1);
    EXPECT_EQ(animator.State(), "Run");
    // Five frames at speed 2 are 0.2 s of the clip, and 10 units a second make that 2.
    EXPECT_NEAR(body.Position().x, 2, 0.01);
    EXPECT_EQ(body.Position().y, 4);
    animator.SetTrigger("damage");
    Pass(0.04);
    EXPECT_EQ(animator.ClipName(), "Hurt");
    // Leaving Run gives back the x of 3 that the body had before the curve took hold of it.
    EXPECT_EQ(body.Position().x, 3);
    EXPECT_NEAR(image.color.g, 0.4f, 0.01);
    animator.SetTrigger("damage");
    Pass(0.04);
    // The second trigger begins the state anew: 0.04 of 0.1 s is 0.4, where playing on would have
    // reached 0.8.
    EXPECT_NEAR(animator.Progress(), 0.4f, 0.01);
    // Over, back to idle and on to where it still wants to be.
    Pass(0.08);
    EXPECT_EQ(animator.State(), "Run");
    EXPECT_EQ(image.color, (Color{0, 1, 0}));

    auto other = std::make_shared<AnimationClip>(*AnimationClip::Read(
        R"x(<clip name="Run_07"><curve path="Body" value="position.x" keys="0 -5; 1 -5"/></clip>)x",
        "c.xml"));
    EXPECT_EQ(animator.ClipNames(), (std::vector<std::string>{"Run", "Hurt"}));
    // The new clip is put in under the old name, whatever its own name is, and shows at once
    // without a frame in between.
    animator.ReplaceClip("Run", other);
    EXPECT_EQ(body.Position().x, -5);
    animator.PlayFrom("Damage", 0.5f);
    EXPECT_NEAR(image.color.g, 0.5f, 0.01);
}

TEST_F(Animators, BlendOutOfThePoseBeforeAndLeaveNothingOnTheWay) {
    Use(R"x(<animator>
        <bool name="run"/><trigger name="hit"/>
        <state name="Idle" blend="0.1"><to state="Run" when="run"/></state>
        <state name="Run" blend="0.1"><to state="Idle" when="!run"/></state>
        <state name="Hit"><to state="Idle" when="run"/></state>
        <any><to state="Hit" when="hit"/></any>
        <clip name="Run" loop="true">
            <curve path="Body" value="position.x" keys="0 13; 1 13"/>
            <curve path="Body" value="rotation.z" keys="0 340; 1 340"/>
            <curve path="Body" value="Image.enabled" keys="0 false"/>
            <curve value="Caller.word" keys="0 runs"/>
        </clip>
    </animator>)x");
    body.SetPosition({3, 4});
    const auto run = [&](bool on, double seconds) {
        animator.SetBool("run", on);
        Pass(seconds);
        return body.Position().x;
    };
    // Blending covers 0.04 of 0.1 s, so x is 3 + 0.4 * 10 = 7. The angle takes the short way from
    // 0 to 340, which is -20, and stands at -8; switches and words cannot be blended and change at
    // once.
    EXPECT_NEAR(run(true, 0.04), 7, 0.01);
    EXPECT_NEAR(std::remainder(body.Rotation().z, 360), -8, 0.01);
    EXPECT_FALSE(image.IsEnabled());
    EXPECT_EQ(caller.word, "runs");
    EXPECT_NEAR(run(true, 0.06), 13, 0.01);

    // Home as softly, also when it turns back on the way.
    EXPECT_NEAR(run(false, 0.04), 9, 0.01);
    EXPECT_TRUE(image.IsEnabled());
    // A blend starts from the pose of the moment: 9 + 0.2 * 4 = 9.8, and then back 9.8 - 0.8 * 6.8
    // = 4.36.
    EXPECT_NEAR(run(true, 0.02), 9.8f, 0.01);
    EXPECT_NEAR(run(false, 0.08), 4.36f, 0.01);
    EXPECT_EQ(run(false, 0.02), 3);
    EXPECT_EQ(body.Rotation().z, 0);
    // Once the blend home is done nothing holds the body any more, so a place set by the game
    // stays.
    body.SetPosition({5, 4});
    EXPECT_EQ(run(false, 0.1), 5);

    // A state without a blend cuts it short, and so does the end of the node's time.
    run(true, 0.04);
    animator.SetTrigger("hit");
    EXPECT_EQ(run(false, 0.02), 5);
    run(true, 0.04);
    node.SetActive(false);
    EXPECT_EQ(body.Position(), Vec3(5, 4, 0));
}

TEST_F(Animators, BeginAnewWhenSwitchedOnAgain) {
    Use(R"x(<animator>
        <trigger name="out"/>
        <state name="In"><to state="Out" when="out"/></state><state name="Out"/>
        <clip name="In"><curve path="Body" value="at.x" keys="0 0; 0.1 50"/></clip>
        <clip name="Out">
            <curve value="active" keys="0 true; 0.06 false"/><call at="0.04" do="OnProgress(1)"/>
        </clip>
    </animator>)x");
    Pass(0.1);
    EXPECT_EQ(body.At().x, 50);
    // A clip that is over and does not loop stops writing, so the 70 survives.
    body.SetAt({70, 0});
    Pass(0.1);
    EXPECT_EQ(body.At().x, 70);
    animator.SetTrigger("out");
    Pass(0.2);
    EXPECT_FALSE(node.IsActive());
    EXPECT_EQ(Heard(), "1");
    // Out has switched off its own node at 0.06. Coming back starts the first state and applies
    // its first keys at once, before any frame.
    node.SetActive(true);
    EXPECT_EQ(animator.State(), "In");
    EXPECT_EQ(body.At().x, 0);
}

TEST_F(Animators, SurviveTheEndOfTheirNodeInACall) {
    Use(R"x(<animator><clip name="A"><call at="0.02" do="Vanish; OnProgress(9)"/></clip></animator>)x");
    // The fixture's references dangle once Vanish has destroyed the node; a Ref turns false
    // instead. The action listed after Vanish must not run.
    Ref<Animator> ref = &animator;
    Pass(0.1);
    EXPECT_FALSE(ref);
    EXPECT_EQ(Heard(), "");
}

TEST(Animations, NameFileAndLineOfWhatIsWrong) {
    const std::pair<const char*, const char*> cases[] = {
        {R"x(<clip name="A"><curve value="Nobody.x" keys="0 1"/></clip>)x", "no component Nobody"},
        {R"x(<clip name="A"><curve value="Image.colour" keys="0 1"/></clip>)x", "no value \"Image.colour\""},
        {R"x(<clip name="A"><curve value="Image.color.x" keys="0 1"/></clip>)x", "no value"},
        {R"x(<clip name="A"><curve value="scale" keys="0 big"/></clip>)x", "scale cannot be \"big\""},
        {R"x(<clip name="A"><curve value="scale"/></clip>)x", "needs keys"},
        {R"x(<clip name="A"><call at="0" do="Caller.Fly"/></clip>)x", "no action Caller.Fly"},
        {R"x(<state name="A" clip="B"/>)x", "no clip \"B\""},
        {R"x(<state name="A"><to state="C"/></state>)x", "no state \"C\""},
        {R"x(<state name="A"><to state="A" when="run"/></state>)x", "no parameter \"run\""},
    };
    for (const auto& [line, problem] : cases) {
        try {
            AnimationSet::Read("<animator>\n" + std::string(line) + "</animator>", "a.xml");
            FAIL() << line;
        } catch (const DataError& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("a.xml:2: ")) << error.what();
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos) << error.what();
        }
    }
}
