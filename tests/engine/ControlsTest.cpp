/*
 * Builds small screens from XML, plays fingers, wheel and keys on them and compares what the
 * controls did. Most layouts hold an Ear, whose Hear action is wired to clicks and changes and
 * adds a word to one shared string; Heard returns that string without its last space and empties
 * it. Positions are in screen points with y upwards, and a node without "at" lies around (800,
 * 540). Input takes effect when frames run, which is why raw presses and typed text are followed
 * by Frames.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/controls/Button.h"
#include "engine/controls/Dropdown.h"
#include "engine/controls/Gestures.h"
#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "tests/engine/Touch.h"

using namespace engine;

namespace {

// Outlives each test, so tests that end with unread words call Heard once more to keep them out of
// the next.
std::string heard;

// Writes down what it is told.
class Ear : public Component {
public:
    std::string mark;
    void Hear(std::string what) { heard += mark + what + " "; }
    void Vanish() {
        heard += "gone ";
        Destroy(node);
    }
    MEMBERS(Ear, Component, mark)
    ACTIONS(Hear, Vanish)
};
COMPONENT(Ear)

class DragEar : public Ear, public IBeginDrag, public IDrag, public IEndDrag {
public:
    void OnBeginDrag(const PointerEvent&) override { Hear("begin"); }
    // Silent, so that the words do not depend on how many frames a drag takes.
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent& event) override { Hear("end" + WriteText(event.Way())); }
    MEMBERS(DragEar, Ear)
};
COMPONENT(DragEar)

std::string Heard() {
    std::string all = std::exchange(heard, "");
    // Removing the last character of an empty string is undefined, and hearing nothing is a common
    // result here.
    if (!all.empty())
        all.pop_back();
    return all;
}

}  // namespace

TEST(Touch, GoesToTheTopmostTargetAndUpToWhoHandlesIt) {
    TouchScreen screen(R"xml(
        <node name="Back" size="800 800"><Image/><Ear/><Button click="Ear.Hear(back)"/>
            <node name="Panel" size="400 400"><Image/>
                <node name="Front" size="100 100"><Image/><Button click="../.. Ear.Hear(front)"/>
                    <node name="Word" fill="0"><Image/></node></node></node></node>
        <node name="Over" size="50 50" at="0 200"><Canvas order="5"/><Image/>
            <Button click="/Canvas/Back Ear.Hear(over)"/></node>
        <node name="Last" size="60 60" at="0 200"><Image/>
            <Button click="/Canvas/Back Ear.Hear(last)"/></node>)xml");
    // Word lies on top but handles nothing, so the touch climbs to Front. The next tap, 100 lower,
    // meets Panel, which has no button either, and climbs on to Back.
    screen.Tap(Vec2(800, 540));
    screen.Tap(Vec2(800, 440));
    // Last comes later in the tree, but Over's canvas order of 5 puts it on top. At x = 772 the
    // finger is beyond Over's edge at 775 and still within Last's at 770. The final tap at (10,
    // 10) meets nothing.
    screen.Tap(Vec2(800, 740));
    screen.Tap(Vec2(772, 740));
    screen.Tap(Vec2(10, 10));
    EXPECT_EQ(Heard(), "front back over last");
    // Down on one, up on another: no click.
    screen.Drag({800, 540}, {0, 120});
    // A button that is switched off still takes its touches; a group can let them through.
    screen.Get<Button>("Back/Panel/Front").interactable = false;
    screen.Tap(Vec2(800, 540));
    EXPECT_EQ(Heard(), "");
    // Front is still switched off, but with its whole group letting touches through it no longer
    // swallows them, and Back gets the tap.
    screen.At("Back/Panel").Add<CanvasGroup>().blocksTouches = false;
    screen.Frames(31);  // no quick pair any more
    screen.Tap(Vec2(800, 540));
    EXPECT_EQ(Heard(), "back");
}

TEST(Touch, TheSecondTapOfAQuickPairNeverReachesWhatHasJustComeUp) {
    TouchScreen screen(R"xml(
        <node name="Ear"><Ear/></node>
        <node name="Low" size="100 100"><Image/><Button click="/Canvas/Ear Ear.Hear(low)"/></node>
        <node name="Far" size="100 100" at="300 0"><Image/><Button click="/Canvas/Ear Ear.Hear(far)"/></node>
        <node name="Page" size="1600 1080" active="false"><Image/>
            <Button click="/Canvas/Ear Ear.Hear(page)"/></node>)xml");
    const Vec2 low = TouchScreen::PointOf(screen.At("Low")), far = TouchScreen::PointOf(screen.At("Far"));
    // Nothing new has come up, so quick taps all count, on the same button or on another.
    screen.Tap(low);
    screen.Tap(low);
    screen.Tap(far);
    EXPECT_EQ(Heard(), "low low far");

    screen.Tap(low);
    screen.At("Page").SetActive(true);
    // The page now covers everything, yet it does not hear this tap, nor the one at Low's place
    // twelve frames later. A tap elsewhere counts by then, and after 30 more frames Low's place
    // does too.
    screen.Tap(far);
    screen.Frames(12);  // somebody may have read by now, but the finger still lies where it was
    screen.Tap(low);
    EXPECT_EQ(Heard(), "low");
    screen.Tap(far);
    EXPECT_EQ(Heard(), "page");
    screen.Frames(30);
    screen.Tap(low);
    EXPECT_EQ(Heard(), "page");
}

namespace {

// A button that asks, and a question whose answers pay: one lies where it was opened, one beside.
struct Till : TouchScreen {
    // Pay covers x from 690 to 990 and y from 510 to 610 and so lies under a finger that has just
    // tapped Ask at (800, 540); Other lies well above it. Notice comes last in the tree and
    // therefore covers Question when both are open.
    Till()
        : TouchScreen(R"xml(
        <node name="Ear"><Ear/></node>
        <node name="Ask" size="300 100"><Image/><Button click="/Canvas/Ear Ear.Hear(ask)"/></node>
        <node name="Question" size="1600 1080" active="false"><Image/>
            <node name="Pay" size="300 100" at="40 20"><Image/>
                <Button spends="true" click="/Canvas/Ear Ear.Hear(pay)"/></node>
            <node name="Other" size="300 100" at="0 300"><Image/>
                <Button spends="true" click="/Canvas/Ear Ear.Hear(other)"/></node></node>
        <node name="Notice" size="1600 1080" active="false"><Image/>
            <Button click="/Canvas/Ear Ear.Hear(notice)"/></node>)xml") {}

    void Wait(double seconds) { Frames(static_cast<int>(std::lround(seconds / frame))); }
    void Open(const char* what, bool open = true) { At(what).SetActive(open); }
    // Each begins so long after the one before.
    void TapOn(int times, double pause, Vec2 way = {}) {
        for (; times > 0; --times) {
            // Two frames are taken off for the tap itself, so that the beginnings of two taps lie
            // the whole pause apart.
            Wait(pause - 2 * frame);
            Tap(place + way);
        }
    }
    // The image has no colour of its own in the layout, so anything but plain white is the tint of
    // a button that is still waiting.
    bool LooksReady() { return Get<Image>("Question/Pay").color == Color{1, 1, 1, 1}; }

    // Set after the base class has built the nodes, so "Ask" can already be found.
    const Vec2 place = PointOf(At("Ask"));
};

}  // namespace

TEST(Touch, WhatSpendsAndComesUpBelowTheFingerTakesNoTapBeforeACalmSecond) {
    // Three ways of not leaving a calm second: taps 0.35 s apart, one tap after 0.7 s, and eight
    // taps that end at 2.8 s, short of the three seconds after which somebody is heard anyway.
    for (const auto& [times, pause] : {std::pair(3, 0.35), {1, 0.7}, {8, 0.35}}) {
        Till till;
        // The tap must come before the question opens; that is what makes Pay come up below the
        // finger.
        till.Tap(till.place);
        till.Open("Question");
        till.TapOn(times, pause);
        EXPECT_EQ(Heard(), "ask") << times;
        EXPECT_FALSE(till.LooksReady());
        till.Wait(1.1);
        EXPECT_TRUE(till.LooksReady());
        till.TapOn(2, 0.1);
        EXPECT_EQ(Heard(), "pay pay") << "nobody waits for what he has pressed himself";
    }
    // Whoever taps on is heard after three seconds.
    Till till;
    till.Tap(till.place);
    till.Open("Question");
    // The ninth tap comes after 9 * 0.35 = 3.15 s and is the first to pay.
    till.TapOn(9, 0.35);
    EXPECT_EQ(Heard(), "ask pay");
}

TEST(Touch, WhatSpendsAnswersSoonWhereTheFingerWasNot) {
    for (const Vec2 way : {Vec2{0, 320}, {150, 20}}) {  // another answer, and the other end of the same one
        Till till;
        till.Tap(till.place);
        till.Open("Question");
        // The first of these taps follows the one on Ask by 0.35 s and is dropped as the second of
        // a quick pair; the other two pay. The second way still ends on Pay, at (950, 560), but
        // far from where Ask was tapped.
        till.TapOn(3, 0.35, way);
        EXPECT_EQ(Heard(), way.x ? "ask pay pay" : "ask other other") << "all but the second of a quick pair";
    }
}

TEST(Touch, WhatSpendsWaitsHoweverItCameUp) {
    // Each entry brings the question up in its own way and leaves it open; the loop below then
    // expects the same wait from all of them.
    const std::pair<const char*, std::function<void(Till&)>> ways[] = {
        {"late, while he taps on",
         [](Till& till) {
             till.Open("Notice");
             till.TapOn(8, 0.35);
             till.Open("Notice", false);
             till.Open("Question");
         }},
        {"late, while no touch counts",
         [](Till& till) {
             // These taps reach no button, yet they still tell where the finger has been when the
             // question appears.
             till.canvas->Get<EventSystem>()->SetEnabled(false);
             till.TapOn(8, 0.35);
             till.Open("Question");
             till.canvas->Get<EventSystem>()->SetEnabled(true);
         }},
        {"below a notice that he closes there",
         [](Till& till) {
             till.Open("Question");
             till.Open("Notice");
             // Four seconds would be enough for an open question, but time spent covered does not
             // count: the wait begins when the notice goes.
             till.Wait(4);
             till.Tap(till.place);
             till.Open("Notice", false);
         }},
        {"after one like it",
         [](Till& till) {
             till.Open("Question");
             till.Wait(1.1);
             till.Tap(till.place);
             // The copy has to be made while the original still exists, and it gets the name so
             // that the path "Question" leads to it afterwards.
             Node& next = Instantiate(till.At("Question"), till.canvas);
             Destroy(&till.At("Question"));
             next.name = "Question";
         }},
    };
    for (const auto& [way, comeUp] : ways) {
        Till till;
        till.Tap(till.place);
        comeUp(till);
        // Drops what was heard on the way up, such as "ask", "notice" or a first "pay".
        Heard();
        till.TapOn(4, 0.35);
        EXPECT_EQ(Heard(), "") << way;
        // Four taps at 0.35 s have kept the button waiting; the calm after them releases it.
        till.Wait(1.1);
        till.Tap(till.place);
        EXPECT_EQ(Heard(), "pay") << way;
    }
}

TEST(Touch, NeedsAnEventSystemThatIsOn) {
    TouchScreen screen(R"xml(
        <node name="B" size="100 100"><Image/><Ear/><Button click="Ear.Hear(b)"/></node>)xml");
    auto& system = *screen.canvas->Get<EventSystem>();
    EXPECT_EQ(EventSystem::Current(), &system);
    Input::Press({800, 540});
    screen.Frames(1);
    EXPECT_TRUE(screen.Get<Button>("B").IsPressed());
    EXPECT_EQ(system.Selected(), &screen.At("B"));
    // Switched off under the finger, it ends the touch without a click.
    system.SetEnabled(false);
    EXPECT_FALSE(screen.Get<Button>("B").IsPressed());
    EXPECT_EQ(system.Selected(), nullptr);
    Input::Release({800, 540});
    screen.Frames(1);
    screen.Tap("B");
    // The canvas's system is still switched off, and with no other one in the world the tap on B
    // has gone nowhere.
    EXPECT_EQ(EventSystem::Current(), nullptr);
    EXPECT_EQ(Heard(), "");
    // The header's system takes over.
    CreateNode("Header").Add<EventSystem>();
    screen.Tap("B");
    EXPECT_EQ(Heard(), "b");
}

TEST(Touch, AButtonMayDestroyItselfInItsClick) {
    TouchScreen screen(R"xml(<node name="B" size="100 100"><Image/><Ear/>
        <Button click="Ear.Vanish; Ear.Hear(late)"/></node>)xml");
    screen.Get<Button>("B").Clicked().Subscribe(nullptr, [] { heard += "stream "; });
    // Vanish takes the node away in the middle of the click: neither the action after it nor the
    // subscriber to Clicked may still run.
    screen.Tap("B");
    EXPECT_EQ(Heard(), "gone");
    screen.Tap(Vec2(800, 540));
    EXPECT_EQ(Heard(), "");
}

TEST(Touch, DragsReachAllListenersOfANodeAndAreNoClicks) {
    TouchScreen screen(R"xml(
        <node name="Area" size="600 600"><Image/><DragEar mark="1"/><DragEar mark="2"/><Ear/>
            <node name="B" size="100 100"><Image/><Button click=".. Ear.Hear(click)"/></node></node>)xml");
    // The drag starts on B, which does not handle drags, and goes up to Area. Both ears there are
    // told, in the order of their components, and B loses its click.
    screen.Drag({800, 540}, {-40, 4});
    EXPECT_EQ(Heard(), "1begin 2begin 1end-40 4 2end-40 4");
    // A trembling finger still clicks.
    screen.Drag({800, 540}, {4, 5});
    // A way of (4, 5) is about 6.4 long, too short to begin a drag, so neither ear says "begin".
    EXPECT_EQ(Heard(), "click");
}

TEST(Controls, ShowTheirStateAndReturnToTheLookTheyWereGiven) {
    TouchScreen screen(R"xml(<node name="B" size="100 100"><Image color="#ffff00"/>
        <Button interactable="false" disabledTint="#808080"/></node>)xml");
    auto& image = screen.Get<Image>("B");
    const Color yellow{1, 1, 0, 1};
    // The tint multiplies: 0x80 of 0xff is about 0.5, and so is the red that shows.
    EXPECT_LT(image.color.r, 0.6f);
    // Copied while tinted. The copy has to know the yellow beneath, or it would take the darker
    // colour for its own and never return to yellow.
    Node& copy = Instantiate(screen.At("B"), screen.canvas);
    copy.Get<Button>()->interactable = screen.Get<Button>("B").interactable = true;
    screen.Frames(1);
    EXPECT_EQ(image.color, yellow);
    EXPECT_EQ(copy.Get<Image>()->color, yellow);
    // A colour that the game sets meanwhile is the new one at rest.
    Destroy(&copy);
    Input::Press({800, 540});
    screen.Frames(1);
    EXPECT_NE(image.color, yellow);
    // The press is still on, so the next frame tints the new blue, and letting go returns to blue
    // and not to yellow.
    image.color = {0, 0, 1, 1};
    screen.Frames(1);
    EXPECT_LT(image.color.b, 0.9f);
    Input::Release({800, 540});
    screen.Frames(1);
    EXPECT_EQ(image.color, (Color{0, 0, 1, 1}));
}

TEST(Controls, OneThatFadesInWhileItIsLockedKeepsItsOwnColour) {
    TouchScreen screen(
        R"xml(<node name="B" size="100 100"><Image/><Button interactable="false"/></node>)xml");
    auto& image = screen.Get<Image>("B");
    image.color.a = 0;
    // Fade and tint write to the same colour. Neither the alpha on its way up nor the tint may be
    // kept as the colour at rest when the button is unlocked in the middle of the fade.
    FadeAllTo(&screen.At("B"), 1, 0.2f);
    screen.Frames(5);
    screen.Get<Button>("B").interactable = true;
    screen.Frames(10);
    EXPECT_EQ(image.color, (Color{1, 1, 1, 1}));
}

TEST(Controls, TogglesOfAGroupExcludeOneAnother) {
    TouchScreen screen(R"xml(<node name="G"><ToggleGroup/></node>
        <node name="A" size="90 90" at="-100 0"><Image/><Ear mark="a"/>
            <Toggle group="/Canvas/G" on="true" change="Ear.Hear" mark="/Canvas/A/Mark"/>
            <node name="Mark"/></node>
        <node name="B" size="90 90" at="100 0"><Image/><Ear mark="b"/>
            <Toggle group="/Canvas/G" change="Ear.Hear"/></node>)xml");
    auto& group = screen.Get<ToggleGroup>("G");
    auto& first = screen.Get<Toggle>("A");
    std::string stream;
    first.Changed().Subscribe(&first, [&](bool on) { stream += on ? '1' : '0'; });
    // The toggle that goes off speaks before the one that comes on, so at no time are two reported
    // as on.
    screen.Tap("B");
    EXPECT_EQ(Heard(), "afalse btrue");
    EXPECT_FALSE(screen.At("A/Mark").IsActive());
    // A second tap changes nothing while the group must have a choice. AllOff, called by code,
    // clears it all the same.
    screen.Tap("B");
    EXPECT_EQ(group.Chosen(), &screen.Get<Toggle>("B"));
    first.SetOn(true);
    group.AllOff();
    EXPECT_EQ(Heard(), "bfalse atrue afalse");
    // The first 1 is the present value, told on subscribing; the Ear behind "change" hears real
    // changes alone. Then A goes off, on and off.
    EXPECT_EQ(stream, "1010");
    group.allowsNone = true;
    screen.Tap("B");
    screen.Tap("B");
    EXPECT_EQ(group.Chosen(), nullptr);
    Heard();
}

TEST(Controls, ASliderFollowsTheFingerInWholeSteps) {
    TouchScreen screen(R"xml(<node name="S" size="400 40"><Image/><Ear/>
        <Slider least="1" most="5" whole="true" value="2" knob="/Canvas/S/Way/Knob" change="Ear.Hear"/>
        <node name="Way" fill="0"><node name="Knob" size="40 40"/></node></node>)xml");
    // The value 2 is a quarter of the way from 1 to 5, and a quarter of 400 counted from the left
    // end at -200 is -100.
    EXPECT_EQ(screen.At("S/Way/Knob").Position().x, -100);
    // The finger ends at x = 20, which is 1 + 4 * 220 / 400 = 3.2 and rounds to 3. Its way up and
    // off the slider does not matter.
    screen.Drag(TouchScreen::PointOf(screen.At("S/Way/Knob")), {120, 300});
    EXPECT_EQ(screen.Get<Slider>("S").Get(), 3);
    // Pressing at -100 first sets the value back to 2, then each step on the way is told once, and
    // beyond the right end it stays at 5.
    screen.Drag({700, 540}, {900, 0});
    EXPECT_EQ(Heard(), "3 2 3 4 5");
    EXPECT_EQ(screen.At("S/Way/Knob").Position().x, 200);
}

namespace {

// The content is 490 + 10 + 500 = 1000 high in a view of 400, which leaves 600 to scroll. Button A
// lies below most touches, so a scroll that wrongly counts as a click is heard.
constexpr char list[] = R"xml(<node name="List" size="400 400"><Image/><Mask/>
    <ScrollView content="/Canvas/List/All" verticalBar="/Canvas/Bar"/>
    <node name="All" anchor="top" size="400 1000"><Column spacing="10"/>
        <node name="A" size="400 490"><Image/><Ear/><Button click="Ear.Hear(a)"/></node>
        <node name="B" size="400 500"><Image/></node></node></node>
    <node name="Bar" size="20 400" at="220 0"><Image/><ScrollBar knob="/Canvas/Bar/Knob"/>
        <node name="Knob" size="20 0"/></node>)xml";

}  // namespace

TEST(ScrollViews, RollOnAndComeBackFromBeyondTheirEnds) {
    TouchScreen screen(list);
    auto& view = screen.Get<ScrollView>("List");
    std::vector<float> places;
    view.Moved().Subscribe(&view, [&](Vec2 at) { places.push_back(at.y); });
    // The start is at 1 and the end at 0, while Scrolled counts points from the start.
    EXPECT_EQ(view.Position(), Vec2(0, 1));
    screen.Drag({800, 440}, {0, 200});
    EXPECT_EQ(Heard(), "");
    const float released = view.Scrolled().y;
    EXPECT_GT(released, 150);
    screen.Frames(10);
    EXPECT_GT(view.Scrolled().y, released + 20);
    // A finger on the rolling list stops it.
    Input::Press({800, 540});
    screen.Frames(1);
    const float stopped = view.Scrolled().y;
    screen.Frames(5);
    EXPECT_EQ(view.Scrolled().y, stopped);
    Input::Release({800, 540});
    // Pulled far beyond the start it gives way ever less, then comes back to it.
    screen.Hold({800, 440}, {0, -1000});
    // The finger has gone 1000 down, but the content gives way by less than the 400 of the view's
    // own height.
    EXPECT_LT(view.Scrolled().y, -50);
    EXPECT_GT(view.Scrolled().y, -400);
    EXPECT_GT(view.Position().y, 1);
    Input::Release({800, -560});
    screen.Frames(100);
    EXPECT_NEAR(view.Scrolled().y, 0, 0.01);
    EXPECT_NEAR(places.back(), 1, 0.001);
    const size_t told = places.size();
    screen.Frames(5);
    // A view at rest tells nobody anything.
    EXPECT_EQ(places.size(), told);
    // The touch that stopped the list lay on A; whatever it made A say must not reach the next
    // test.
    Heard();
}

TEST(Touch, CountsHoweverFingersAndMiceReportIt) {
    TouchScreen screen(std::string(list) +
                       R"xml(<node name="Panel" size="300 300" at="500 0"><Image/><DragEar/>
        <node name="Slot" size="100 100"><Image/><Button click=".. DragEar.Hear(slot)"/></node></node>)xml");
    auto& view = screen.Get<ScrollView>("List");
    // Runs one combination of frame length, time between reports and duration of a swipe, sixteen
    // in all. Every round has to leave the list at its start, because the next one expects to find
    // it there.
    const auto check = [&](double frame, double report, double seconds) {
        SCOPED_TRACE(WriteText(std::vector{frame, report, seconds}));
        screen.frame = frame;
        const auto swipe = [&](Vec2 from, Vec2 way) {
            Swipe finger(from, from + way, seconds, report);
            while (finger.Report(frame))
                screen.Frames(1);
        };
        swipe({800, 540}, {3, 17});
        EXPECT_EQ(Heard(), "a") << "a tap that slips";
        // Slot ends at x = 1350 and the finger leaves it at 1353. So short a slip is still a click
        // on Slot and no drag for the DragEar around it.
        swipe({1345, 540}, {8, 3});
        EXPECT_EQ(Heard(), "slot") << "a tap that slips off the edge";
        EXPECT_EQ(view.Scrolled().y, 0);
        swipe({800, 440}, {0, 150});
        const float released = view.Scrolled().y;
        screen.Frames(10);
        EXPECT_GT(view.Scrolled().y, released + 30) << "a flicked list rolls on";
        EXPECT_EQ(Heard(), "");
        view.SetVertical(1);
        screen.Frames(1);
    };
    for (const double frame : {1.0 / 60, 1.0 / 30})
        for (const double report : {Swipe::usual, Swipe::fastMouse})
            for (const double seconds : {0.1, 0.2, 0.3, 0.4})
                check(frame, report, seconds);
}

TEST(ScrollViews, FollowCodeTheWheelAndTheirBar) {
    TouchScreen screen(list);
    auto& view = screen.Get<ScrollView>("List");
    // The knob shows the visible share: 400 of 1000 is 0.4, and 0.4 of the bar's 400 is 160.
    EXPECT_NEAR(screen.At("Bar/Knob").Size().y, 160, 0.01);
    view.SetVertical(0);
    screen.Frames(1);
    EXPECT_EQ(view.Scrolled().y, 600);
    // The knob can travel 400 - 160 = 240, so its centre lies 120 below the middle at the very
    // end.
    EXPECT_NEAR(screen.At("Bar/Knob").Position().y, -120, 0.01);
    Input::Scroll({800, 540}, {0, 2});
    screen.Frames(60);
    // Two notches of the wheel moved it by 200.
    EXPECT_NEAR(view.Scrolled().y, 400, 0.01);
    screen.Drag(TouchScreen::PointOf(screen.At("Bar/Knob")), {0, 40});
    // A point on the bar is 600 / 240 = 2.5 points of content, so 40 upwards take 100 off.
    EXPECT_NEAR(view.Scrolled().y, 300, 0.01);
    // With nothing to scroll the bar goes, and the content returns to its start.
    screen.At("List/All").SetSize({400, 300});
    screen.Frames(60);
    EXPECT_FALSE(screen.At("Bar").IsActive());
    EXPECT_NEAR(view.Scrolled().y, 0, 0.01);
    screen.At("List/All").SetSize({400, 900});
    screen.Frames(1);
    EXPECT_TRUE(screen.At("Bar").IsActive());
}

TEST(ScrollViews, LeaveDragsAcrossTheirWayToThoseAround) {
    TouchScreen screen(R"xml(<node name="Pages" size="400 400"><Image/>
        <ScrollView content="/Canvas/Pages/All" horizontal="true" vertical="false" inertia="false"/>
        <node name="All" size="1200 400"><node name="List" size="400 400"><Image/>
            <ScrollView content="/Canvas/Pages/All/List/Rows" inertia="false"/>
            <node name="Rows" size="400 1200"/></node></node></node>)xml");
    // The outer view's x and the inner view's y, to show in one value which of the two has moved.
    const auto at = [&] {
        return Vec2(screen.Get<ScrollView>("Pages").Position().x,
                    screen.Get<ScrollView>("Pages/All/List").Position().y);
    };
    const Vec2 start = at();
    // The touch lands on the inner list, which scrolls up and down; since the way is mostly
    // sideways, the pages around it take the drag. The next one is mostly vertical and stays with
    // the list.
    screen.Drag({800, 540}, {-100, 30});
    const Vec2 turned = at();
    EXPECT_GT(turned.x, start.x);
    EXPECT_EQ(turned.y, start.y);
    screen.Drag({800, 540}, {-30, -100});
    EXPECT_EQ(at().x, turned.x);
    EXPECT_GT(at().y, turned.y);
}

TEST(ScrollViews, SnapToOnePageFurther) {
    TouchScreen screen(R"xml(<node name="Pages" size="400 300"><Image/>
        <ScrollView content="/Canvas/Pages/All" horizontal="true" vertical="false" snap="400 0"/>
        <node name="All" anchor="left" size="1600 300"/></node>)xml");
    auto& view = screen.Get<ScrollView>("Pages");
    // Having gone 240 of 400, it settles on the next page and not further.
    screen.Drag({900, 540}, {-240, 30});
    screen.Frames(80);
    EXPECT_NEAR(view.Scrolled().x, 400, 0.01);
    // Held still for 50 frames, the finger has lost its speed, and 60 of 400 is too little to
    // change the page.
    screen.Hold({900, 540}, {-60, 0});
    screen.Frames(50);
    Input::Release({840, 540});
    screen.Frames(80);
    EXPECT_NEAR(view.Scrolled().x, 400, 0.01);
    // Two flicks back from the second page, though there is one page to go: it has to stop at the
    // first.
    screen.Drag({700, 540}, {240, 0});
    screen.Drag({700, 540}, {240, 0});
    screen.Frames(80);
    EXPECT_NEAR(view.Scrolled().x, 0, 0.01);
}

TEST(InputFields, TakeJapaneseUpToTheirLimit) {
    TouchScreen screen(R"xml(<node name="F" size="300 60"><Image/><Ear/>
        <InputField limit="5" label="/Canvas/F/In/Text" hint="/Canvas/F/Hint" change="Ear.Hear"
            end="Ear.Hear(end)"/>
        <node name="In" fill="8"><Mask/><node name="Text" fill="0"><Text align="left"/></node></node>
        <node name="Hint" fill="8"><Text text="名前"/></node></node>)xml");
    auto& field = screen.Get<InputField>("F");
    // Nobody has tapped the field yet, so typing goes nowhere.
    Input::Type("x");
    screen.Frames(1);
    EXPECT_EQ(field.GetText(), "");
    screen.Tap("F");
    EXPECT_TRUE(Input::IsTyping());
    Input::Compose("みお");
    screen.Frames(1);
    // The word being composed is shown and hides the hint, but it is not part of the text yet.
    EXPECT_EQ(screen.Get<Text>("F/In/Text").text, "みお");
    EXPECT_FALSE(screen.At("F/Hint").IsActive());
    EXPECT_EQ(field.GetText(), "");
    Input::Key(InputKey::Backspace);  // the keyboard's own while it composes
    // The limit counts characters, not bytes: five of these seven fit. Left and Backspace then
    // remove the オ, and of "<b>" there is room for the "<" alone.
    Input::Type("灯野ミオリさん");
    Input::Key(InputKey::Left);
    Input::Key(InputKey::Backspace);
    Input::Type("<b>");
    Input::Key(InputKey::Back);
    screen.Frames(1);
    EXPECT_EQ(field.GetText(), "灯野ミ<リ");
    EXPECT_EQ(Heard(), "灯野ミオリ 灯野ミリ 灯野ミ<リ end");
    // The key that ended the edit is used up by it and must not also take the player back; pressed
    // again without an edit, it does.
    EXPECT_FALSE(Input::BackReleased());
    EXPECT_FALSE(Input::IsTyping());
    Input::Key(InputKey::Back);
    screen.Frames(1);
    EXPECT_TRUE(Input::BackReleased());
    // A touch elsewhere ends the edit too, and takes the word that is still underlined.
    field.SetText("");
    Heard();
    bool isEmpty = true;
    field.Changed().Subscribe(&field, [&](const std::string& seen) { isEmpty = seen.empty(); });
    screen.Tap("F");
    Input::Compose("灯野ミオリさん");
    screen.Frames(1);
    // Subscribers to Changed already see the word while it is composed, whereas the Ear hears it
    // once it is taken, cut to five characters.
    EXPECT_FALSE(isEmpty);
    screen.Tap(Vec2(5, 5));
    EXPECT_EQ(field.GetText(), "灯野ミオリ");
    EXPECT_EQ(Heard(), "灯野ミオリ end");
}

TEST(InputFields, OfLettersTakeTheKeysThemselves) {
    TouchScreen screen(R"xml(<node name="Name" size="300 60"><Image/><InputField/></node>
        <node name="Password" at="0 -100" size="300 60"><Image/><InputField kind="password"/></node>)xml");
    // Sends bare key presses without the text events that a system would add, which is how the two
    // kinds of field can be told apart.
    const auto press = [](SDL_Keycode key, int held = KMOD_NONE) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym = {.sym = key, .mod = static_cast<Uint16>(held)};
        Input::Take(event);
    };
    for (const char* field : {"Name", "Password"}) {
        screen.Tap(field);
        press(SDLK_7);
        press(SDLK_u);
        press(SDLK_x, KMOD_LSHIFT);
        press(SDLK_b, KMOD_CAPS);
        press(SDLK_c, KMOD_LCTRL);
        press(SDLK_8, KMOD_LSHIFT);  // as on a French keyboard
        press(SDLK_KP_0, KMOD_NUM);
        press(SDLK_KP_4);
        press(SDLK_MINUS);
        screen.Frames(1);
    }
    // Shift and caps lock make capitals of letters, while a digit stays a digit with shift. The
    // press with control, the keypad key without num lock and the minus add nothing.
    EXPECT_EQ(screen.Get<InputField>("Password").GetText(), "7uXB80");
    // There an input method does it.
    EXPECT_EQ(screen.Get<InputField>("Name").GetText(), "");
}

TEST(InputFields, TakeOnlyWhatFitsTheirKind) {
    // Full-width digits and letters become plain ones for the first three kinds, while "Any" keeps
    // them and drops just the control characters. SetText goes through the same sieve as typing.
    const std::tuple<const char*, std::string, std::string> cases[] = {{"Number", "１2a-3 四", "123"},
                                                                       {"Letters", "aＺ_9あ", "aZ9"},
                                                                       {"Password", "ｂz 7　ｇあ!", "bz7g!"},
                                                                       {"Any", "ａ\nb\x7F", "ａb"}};
    for (const auto& [kind, typed, taken] : cases) {
        TouchScreen screen("<node name=\"F\"><InputField kind=\"" + std::string(kind) + "\"/></node>");
        screen.Get<InputField>("F").SetText(typed);
        EXPECT_EQ(screen.Get<InputField>("F").GetText(), taken);
    }
}

TEST(Dropdowns, OpenOverTheRestAndCloseWithTheChoice) {
    TouchScreen screen(R"xml(<node name="D" size="300 60" at="0 -400"><Image/><Ear/>
        <Dropdown options="one, two, three" chosen="1" label="/Canvas/D/Label" list="/Canvas/D/List"
            option="/Canvas/D/List/Option" change="Ear.Hear"/>
        <node name="Label" fill="0"><Text/></node>
        <node name="List" size="300 180" active="false"><Image/><Column stretch="true"/>
            <node name="Option" size="300 60" active="false"><Image/><Toggle/>
                <node name="Text"><Text/></node></node></node></node>
        <node name="Above" size="400 400" at="0 -250"><Image/><Ear/>
            <Button click="Ear.Hear(above)"/></node>)xml");
    EXPECT_EQ(screen.Get<Text>("D/Label").text, "two");
    // Opened by code, because Above covers the dropdown itself.
    screen.Get<Dropdown>("D").Open();
    Node* const open = screen.At("OpenList/List").Children().back();
    EXPECT_EQ(open->GetInChildren<Text>()->text, "three");
    // There is no room below it.
    EXPECT_GT(TouchScreen::PointOf(*open).y, 140);
    screen.Tap(TouchScreen::PointOf(*open));
    // Options count from zero. Above lies over this place too and stays silent, since the open
    // list is on top of it.
    EXPECT_EQ(Heard(), "2");
    EXPECT_EQ(screen.Get<Text>("D/Label").text, "three");
    EXPECT_EQ(screen.canvas->Child("OpenList"), nullptr);
    screen.Get<Dropdown>("D").Open();
    // This point is beside the list but on Above: the tap closes the list and is used up by that,
    // so "above" is heard from the later tap alone.
    screen.Tap(Vec2(800, 400));
    EXPECT_FALSE(screen.Get<Dropdown>("D").IsOpen());
    screen.Frames(31);  // no quick pair any more
    screen.Tap(Vec2(800, 400));
    EXPECT_EQ(Heard(), "above");
}
