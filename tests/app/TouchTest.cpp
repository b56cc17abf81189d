/*
 * Checks how touches are told apart as taps, long presses, flicks and scrolling, and how texts and
 * rows change in motion. Each test builds a small layout on a TouchScreen, sends presses, moves
 * and releases with frames between them, and compares what the subscribers heard or how the nodes
 * look. The number of frames matters, as it decides whether a finger was quick or slow.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/MotionUtil.h"
#include "app/text/ConvertUtil.h"
#include "app/touch/FlickTrigger.h"
#include "app/touch/LongPressTrigger.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/ScrollView.h"
#include "engine/draw/Text.h"
#include "tests/engine/Touch.h"

using engine::Input;
using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* Card = "<node name='Card' size='200 200'><Image/></node>";

// Collects true for each long press and false for each tap. The callback keeps a pointer to this
// object, so it must stay in its place while the node can be pressed.
struct Presses {
    explicit Presses(engine::Node& node) {
        OnLongPointerDownAsObservable(&node).Subscribe(&node,
                                                       [this](bool isLong) { heard.push_back(isLong); });
    }
    std::vector<bool> heard;
};

}  // namespace

TEST(LongPresses, DifferFromTapsAndDrags) {
    TouchScreen screen(Card);
    Presses presses(screen.At("Card"));
    const Vec2 middle = TouchScreen::PointOf(screen.At("Card"));

    screen.Tap("Card");
    EXPECT_THAT(presses.heard, ElementsAre(false));

    presses.heard.clear();
    Input::Press(middle);
    screen.Frames(45);
    // The press has to last: nothing is heard after 45 frames, but 10 more make it a long one,
    // while the finger is still down.
    EXPECT_THAT(presses.heard, IsEmpty());
    screen.Frames(10);
    EXPECT_THAT(presses.heard, ElementsAre(true));
    Input::Release(middle);
    screen.Frames(2);
    EXPECT_THAT(presses.heard, ElementsAre(true)) << "letting go of a long press is no tap";

    presses.heard.clear();
    // The finger ends 80 from the middle and so still on the card, which reaches 100 to each side.
    // The distance alone rules out both a tap and a long press.
    screen.Hold(middle, {80, 0});
    screen.Frames(70);
    Input::Release(middle + Vec2{80, 0});
    screen.Frames(2);
    EXPECT_THAT(presses.heard, IsEmpty());

    // From 97 to 103 the finger leaves the card, but moves only 6, too little for a drag. It still
    // counts as a tap, and the 70 frames after it show that no long press is left running.
    screen.Hold(middle + Vec2{97, 0}, {6, 0});  // slips off the edge
    Input::Release(middle + Vec2{103, 0});
    screen.Frames(70);
    EXPECT_THAT(presses.heard, ElementsAre(false)) << "a trembling finger taps, and then presses no longer";
}

TEST(LongPresses, EndWithTheirPage) {
    TouchScreen screen("<node name='Page' size='400 400'>" + std::string(Card) + "</node>");
    Presses presses(screen.At("Page/Card"));
    Input::Press(TouchScreen::PointOf(screen.At("Page/Card")));
    screen.Frames(10);
    // Hiding the page in the middle of a press must end it. Neither the release meanwhile nor the
    // frames after the page's return may be heard.
    screen.At("Page").SetActive(false);
    Input::Release(TouchScreen::PointOf(screen.At("Page/Card")));
    screen.Frames(60);
    screen.At("Page").SetActive(true);
    screen.Frames(60);
    EXPECT_THAT(presses.heard, IsEmpty());
}

TEST(LongPresses, LeaveDragsToTheScrollViewAround) {
    // The row listens for presses and its parent for flicks, so a drag that begins on the row has
    // to pass both to reach the scroll view.
    TouchScreen screen(
        "<node name='List' size='400 400'><Image/><ScrollView content='Rows'/>"
        "<node name='Rows' size='400 2000' anchor='top'><ObservableFlickTrigger/><node name='Row' size='400 "
        "100' "
        "anchor='top'><Image/></node>"
        "</node></node>");
    Presses presses(screen.At("List/Rows/Row"));
    const Vec2 point = TouchScreen::PointOf(screen.At("List/Rows/Row"));
    const engine::ScrollView& list = screen.Get<engine::ScrollView>("List");

    screen.Hold(point, {0, 11});
    Input::Move(point + Vec2{0, 15});
    screen.Frames(1);
    EXPECT_GT(list.Scrolled().y, 0) << "a short drag, and a flick trigger on the way";
    Input::Release(point + Vec2{0, 15});
    screen.Frames(30);
    // The point is asked for anew, since the row has moved along with the list.
    screen.Drag(TouchScreen::PointOf(screen.At("List/Rows/Row")), {0, 120});
    EXPECT_GT(list.Scrolled().y, 50);

    const float released = list.Scrolled().y;
    screen.Frames(3);
    const Vec2 rolling = TouchScreen::PointOf(screen.At("List/Rows/Row"));
    // The list rolls on after the finger has left it, which the next press needs in order to have
    // something to stop.
    EXPECT_GT(list.Scrolled().y, released);
    Input::Press(rolling);
    screen.Frames(1);
    const float stopped = list.Scrolled().y;
    screen.Frames(3);
    // Exactly the same position after three frames shows that the list stands still, and is not
    // merely slower.
    EXPECT_EQ(list.Scrolled().y, stopped);
    Input::Release(rolling);
    screen.Frames(70);
    // This covers the whole test: neither the two drags nor the stopping press may reach the row
    // as a tap or a long press.
    EXPECT_THAT(presses.heard, IsEmpty()) << "a finger that stops the list taps nothing";
}

TEST(Flicks, AreQuickDragsInOneOrTwoDirections) {
    TouchScreen screen(Card);
    std::vector<FlickType> flicks;
    engine::Node& card = screen.At("Card");
    OnFlickAsObservable(&card).Subscribe(&card, [&](FlickType flick) { flicks.push_back(flick); });
    const Vec2 middle = TouchScreen::PointOf(card);

    // A drift of 4 against 40 is ignored and gives LEFT, while equal parts give a diagonal. The y
    // axis points up, so -40 is down. The third drag rests for 30 frames before its release and is
    // no flick.
    screen.Drag(middle, {-40, 4});
    screen.Drag(middle, {40, -40});
    screen.Hold(middle, {-40, 0});
    screen.Frames(30);
    Input::Release(middle + Vec2{-40, 0});
    screen.Frames(1);
    EXPECT_THAT(flicks, ElementsAre(FlickType::LEFT, FlickType::DOWNRIGHT));
    // The order of the arguments matters: UPLEFT contains LEFT, but not the other way round.
    EXPECT_TRUE(ObservableFlickTrigger::ContainsFlick(FlickType::UPLEFT, FlickType::LEFT));
    EXPECT_FALSE(ObservableFlickTrigger::ContainsFlick(FlickType::LEFT, FlickType::UPLEFT));
}

TEST(Motions, ChangeTexts) {
    using N7::Utils::ConvertUtil;
    using N7::Utils::MotionUtil;
    TouchScreen screen("<node name='Name' size='400 60'><Text text='むかし'/></node>");
    auto& text = screen.Get<engine::Text>("Name");

    // The new text is blank, so the substitute is shown. The old text fades first and is exchanged
    // only later, which is why it is still there after 6 frames.
    ConvertUtil::SetTextAnimated(&text, "  ", "---");
    screen.Frames(6);
    EXPECT_EQ(text.text, "むかし");
    EXPECT_LT(text.color.a, 0.9f);
    screen.Frames(20);
    EXPECT_EQ(text.text, "---");
    EXPECT_EQ(text.color.a, 1);

    MotionUtil::DeleteAndInputText(&text, "<color=red>いま</color>", 0.2f, 0.2f);
    screen.Frames(7);
    // Fewer than 3 bytes means that at least one of the three dashes has been deleted by now.
    EXPECT_LT(text.text.size(), 3u);
    screen.Frames(6);
    // The whole text is in place, tags included, before the motion is over; the number of visible
    // characters is back at -1 only at its end.
    EXPECT_EQ(text.text, "<color=red>いま</color>");
    screen.Frames(15);
    EXPECT_EQ(text.visibleCharacters, -1);
}

TEST(Motions, KeepNamesInPlaceBesideTheirStars) {
    TouchScreen screen(
        "<node name='Row' size='400 60'><Row spacing='2'/><node name='Icon' "
        "size='20'><Image/></node></node>");
    const auto& row = screen.Get<engine::Row>("Row");
    // The call is given a component of the icon, but changes the spacing and padding of the Row on
    // its parent.
    N7::Utils::MotionUtil::SetNameSpacing(screen.At("Row/Icon").Components()[0], 0, 10.7f, 5);
    EXPECT_FLOAT_EQ(row.spacing, 44.8f);
    EXPECT_EQ(row.padding.left, 38);
}
