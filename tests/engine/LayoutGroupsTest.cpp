/*
 * Checks that layout groups place and size nodes as soon as a position or size is read, without a
 * frame in between. Each test builds a small tree from markup, changes a group, a child or the
 * text in it, and reads the result back. Places are compared as text, measured from the parent's
 * upper left corner, so that pivots and anchors don't enter into the expected numbers. Each test
 * needs its World before it builds any nodes.
 */
#include <gtest/gtest.h>

#include "engine/controls/LayoutGroups.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

Node& Made(const std::string& text) {
    return Instantiate(*Layout::ReadTemplate("<template>" + text + "</template>", "t.xml"));
}

// Where the child stands, from the upper left corner of its parent.
std::string Place(const Node& parent, std::string_view child) {
    const Node& node = *parent.Child(child);
    const Vec2 from{parent.LocalRect().min.x, parent.LocalRect().Max().y};
    const Vec2 corner = node.Position().XY() + Vec2{node.LocalRect().min.x, node.LocalRect().Max().y} - from;
    // Heights grow upwards in nodes but downwards in the text, hence the -1. Adding zero turns a
    // -0 that this may leave into a plain 0.
    return WriteText(corner * Vec2{1, -1} + Vec2{}) + " | " + WriteText(node.Size());
}

}  // namespace

TEST(LayoutGroups, PlaceTheirChildrenWhenSomebodyReadsThem) {
    World world;
    Node& row = Made(R"(<node name="Row" size="400 100"><Row spacing="10" padding="20 5 0 5" align="left"/>
        <node name="A" size="50 40" pivot="right top"/><node name="Hidden" size="9 9" active="false"/>
        <node name="B" size="60 20"/><node name="Free" size="9 9" at="7 7"><LayoutElement ignored="true"/></node>
    </node>)");
    // The left padding of 20 comes first, and the height is centred: (100 - 40) / 2 = 30.
    EXPECT_EQ(Place(row, "A"), "20 30 | 50 40");
    // 20 + 50 + 10 = 80. Neither the inactive node nor the ignored one takes up room or spacing.
    EXPECT_EQ(Place(row, "B"), "80 40 | 60 20");
    EXPECT_EQ(row.Child("Free")->At(), (Vec2{7, 7}));
    auto* line = row.Get<Row>();
    line->spacing = -15;
    line->padding.left = 0;
    EXPECT_EQ(Place(row, "B"), "35 40 | 60 20");
    row.Child("Hidden")->SetActive(true);
    // The node that was hidden now counts with its width and one more spacing: 50 - 15 + 9 - 15 =
    // 29.
    EXPECT_EQ(Place(row, "B"), "29 40 | 60 20");
    row.Child("A")->SetSize({100, 40});
    line->align = {{1, 0}};
    row.SetSize({500, 200});
    // Aligned to the lower right, B ends at the right edge, 440 + 60 = 500, and stays 5 above the
    // bottom, 175 + 20 + 5 = 200.
    EXPECT_EQ(Place(row, "B"), "440 175 | 60 20");
    // Switched off, it leaves all where it is.
    line->SetEnabled(false);
    line->spacing = 100;
    row.Child("B")->SetSiblingIndex(0);
    EXPECT_EQ(Place(row, "B"), "440 175 | 60 20");
}

TEST(LayoutGroups, ShareTheLengthThatIsLeft) {
    World world;
    Node& column = Made(R"(<node name="C" size="200 300"><Column spacing="10" stretch="true"/>
        <node name="Head" size="10 40"/>
        <node name="Body" size="10 999"><LayoutElement share="1"/></node>
        <node name="Foot" size="10 30"/></node>)");
    // Body's own height of 999 doesn't count. It gets what the others leave: 300 - 40 - 30 - 2 *
    // 10 = 210.
    EXPECT_EQ(Place(column, "Body"), "0 50 | 200 210");
    column.SetSize({100, 200});
    EXPECT_EQ(Place(column, "Body"), "0 50 | 100 110");
    column.Get<Column>()->equal = true;
    // Equal lengths override both sizes and shares: (200 - 2 * 10) / 3 = 60, so the third child
    // begins at 2 * (60 + 10) = 140.
    EXPECT_EQ(Place(column, "Foot"), "0 140 | 100 60");
}

TEST(LayoutGroups, GridsFillLineByLineAndFittersFollow) {
    World world;
    Node& grid =
        Made(R"(<node name="G" size="300 10" pivot="top"><Grid cell="100 50" spacing="10 5" padding="5"/>
        <FitContent width="false"/>
        <node name="0"/><node name="1"/><node name="2"/><node name="3"/></node>)");
    // Two cells fit into the inner width of 290, since three would need 320. Two lines make the
    // height 5 + 50 + 5 + 50 + 5 = 115.
    EXPECT_EQ(grid.Size(), (Vec2{300, 115}));
    EXPECT_EQ(Place(grid, "2"), "5 60 | 100 50");
    auto* cells = grid.Get<Grid>();
    cells->columns = 3;
    EXPECT_EQ(Place(grid, "2"), "225 5 | 100 50");
    EXPECT_EQ(grid.Size(), (Vec2{300, 115}));
    cells->columns = 0;
    cells->rows = 3;
    cells->downward = true;
    // With three rows filled downwards, the fourth child opens the second column at 5 + 100 + 10 =
    // 115.
    EXPECT_EQ(Place(grid, "3"), "115 5 | 100 50");
    // The remaining three fit into one column, so the last moves to its third row, at 5 + 2 * 55 =
    // 115.
    Destroy(grid.Child("0"));
    EXPECT_EQ(Place(grid, "3"), "5 115 | 100 50");
}

TEST(LayoutGroups, NestedOnesAreRightBeforeTheFirstHookRuns) {
    World world;
    const auto original = Layout::ReadTemplate(R"(<template><node name="List" size="100 100">
        <Column spacing="10"/><FitContent/>
        <node name="One" size="80 20"/>
        <node name="Inner"><Row spacing="5"/><FitContent/>
            <node name="A" size="70 30"/><node name="B" size="70 40"/></node>
    </node></template>)",
                                               "t.xml");
    // The template itself is already laid out. The inner row is 70 + 5 + 70 = 145 wide and 40
    // high, which makes the list 20 + 10 + 40 = 70 high.
    EXPECT_EQ(original->Size(), (Vec2{145, 70}));
    Node& copy = Instantiate(*original);
    copy.Child("Inner/B")->SetSize({100, 60});
    EXPECT_EQ(copy.Size(), (Vec2{175, 90}));
    EXPECT_EQ(Place(*copy.Child("Inner"), "B"), "75 0 | 100 60");
    world.Frame(0.02);
    // A layout that wrote its results again in each frame would keep this count rising, even with
    // nothing changed.
    const uint32_t settled = copy.Changes();
    world.Frame(0.02);
    EXPECT_EQ(copy.Changes(), settled);
}

TEST(LayoutGroups, FollowWordsAndTheSafeArea) {
    World world;
    Node& canvas = Made(R"(<node name="Canvas"><Canvas/>
        <node name="Safe"><SafeAreaFit bottom="false"/>
            <node name="Bubble" anchor="left top"><Row padding="20" content="true"/><FitContent/>
                <node name="Words"><Text text="みち" size="30"/></node></node></node></node>)");
    Screen::SetSafeArea({{100, 50}, {1400, 1000}});
    const Node& safe = *canvas.Child("Safe");
    // The bottom edge is left out of the fit, so the 50 below the area are added to its height of
    // 1000.
    EXPECT_EQ(safe.Size(), Vec2(1400, 1050));
    const Node& bubble = *safe.Child("Bubble");
    auto* words = bubble.Child("Words")->Get<Text>();
    EXPECT_EQ(bubble.Size(), words->PreferredSize() + Vec2(40, 40));
    const float narrow = bubble.Size().x;
    // Nothing but the text changes here. Reading the size of the bubble must carry that through
    // the text and the row to the fitter.
    words->text = "みちしるべの樹";
    EXPECT_GT(bubble.Size().x, narrow + 60);
    EXPECT_EQ(words->node->Size(), words->PreferredSize());
}
