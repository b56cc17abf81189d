/*
 * Checks what the engine puts on the screen: canvas sizes, drawing order, blends, masks, fades,
 * and which graphics a touch meets. A test writes its scene as text, Show turns that into nodes of
 * the fixture's world and runs one frame, and the result is then read from the picture through
 * ColorsAt or asked of the nodes directly. Tests that look at colors open a screen of a fixed size
 * before Show, as their points are worked out for that size.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Device.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Layout.h"
#include "engine/scene/WorldData.h"
#include "tests/TempFolder.h"

using namespace engine;

namespace {

class Drawing : public testing::Test {
protected:
    // Puts the nodes of the text into a new scene and runs one frame, so that whatever a test asks
    // next meets a world that has already stepped once.
    void Show(std::string_view scene) {
        auto nodes = Layout::ReadScene(scene, "test");
        Scene& home = Scenes::CreateEmpty("Test");
        // release() gives up the local holder, so that a node does not die with the list when Show
        // returns.
        for (auto& node : nodes)
            NodeAccess::Attach(*node.release(), nullptr, &home, -1);
        world.Frame(0.02);
    }

    // What a picture of the screen shows at points counted from its lower left corner.
    std::vector<std::string> ColorsAt(std::vector<Vec2> points) {
        // The picture is taken even for an empty list of points, which
        // PaintsOnlyWhatLooksDifferent uses just to have the screen drawn.
        const std::string file = (folder.path / "drawing.png").string();
        EXPECT_TRUE(Screen::SavePicture(file));
        const Pixels pixels = Pixels::Decode(Files::Read(file));
        std::filesystem::remove(file);
        std::vector<std::string> colors;
        for (const Vec2 point : points) {
            // Rows of the picture count from the top, so y is turned over: in a picture 1080 high,
            // y = 600 reads row 479.
            const uint8_t* at = pixels.At(int(point.x), pixels.height - 1 - int(point.y));
            colors.push_back(WriteText(Color{at[0] / 255.0f, at[1] / 255.0f, at[2] / 255.0f}));
        }
        return colors;
    }

    // Declared before the world, so it is destroyed after it.
    TempFolder folder;
    World world;
};

using Colors = std::vector<std::string>;

}  // namespace

TEST_F(Drawing, CanvasesFitEveryScreenAndTurnPointsIntoTheirUnits) {
    struct Case {
        int width, height;
        CanvasScaling scaling;
        Vec2 size;
    };
    // The sizes follow from a reference of 1600 by 1080. At 1000 by 650 the two ways part: by
    // width the scale is 1000 / 1600 = 0.625 and the height 650 / 0.625 = 1040, while Expand keeps
    // the height of 1080 and widens to 1000 * 1080 / 650 = 1661.54. The last case takes whatever
    // scaling a new Canvas has, which pins the default.
    const Case cases[] = {
        {1600, 1080, CanvasScaling::ByWidthOrHeight, {1600, 1080}},
        {1920, 1080, CanvasScaling::ByWidthOrHeight, {1920, 1080}},
        {1334, 750, CanvasScaling::ByWidthOrHeight, {1920.96f, 1080}},
        {1024, 768, CanvasScaling::ByWidthOrHeight, {1600, 1200}},
        {1000, 650, CanvasScaling::ByWidthOrHeight, {1600, 1040}},
        {1000, 650, CanvasScaling::Expand, {1661.54f, 1080}},
        {1280, 800, Canvas().scaling, {1728, 1080}},
    };
    Show(R"(<scene>
        <node name="Eye" position="3 4 -10"><Camera halfHeight="2"/></node>
        <node name="Over"><Canvas/><node name="Corner" anchor="right top" at="-10 -20"/></node>
        <node name="Through"><Canvas mode="camera"/><node name="Corner" anchor="right top" at="-10 -20"/></node>
    </scene>)");
    for (const Case& each : cases)
        for (const std::string name : {"/Over", "/Through"}) {
            SCOPED_TRACE(name + " " + std::to_string(each.width) + "x" + std::to_string(each.height));
            Node& node = *FindNode(name);
            node.Get<Canvas>()->scaling = each.scaling;
            // Both canvases of a case share one size, and two cases in a row are 1000 by 650.
            // Passing through 1 by 1 makes the second call a real change of size, so the new
            // scaling is put to work.
            Screen::Resize(1, 1);
            Screen::Resize(each.width, each.height);
            EXPECT_NEAR(node.Size().x, each.size.x, 0.01f);
            EXPECT_NEAR(node.Size().y, each.size.y, 0.01f);
            // Corner lies 10 to the left of and 20 below the top right corner of its canvas, so
            // seen from it the screen's corner is at (10, 20), whatever the scale.
            const Vec2 corner = ScreenToLocal(*node.Child("Corner"), Vec2(each.width, each.height));
            EXPECT_NEAR(corner.x, 10, 0.01f);
            EXPECT_NEAR(corner.y, 20, 0.01f);
        }
}

TEST_F(Drawing, DrawsInOrderWithBlendsMasksGroupsAndTurns) {
    Screen::Open(1600, 1080, "test", true);
    // Order goes against the place in the text twice here: Nested comes before Later but its
    // canvas has order 1 and covers it, and Under comes last but lies below because of its order
    // -1. Under has the color the camera clears with, so "#204060" means that nothing else was
    // drawn at a point.
    Show(R"(<scene>
        <node name="Eye" position="0 0 -10"><Camera clear="#204060"/></node>
        <node name="Canvas"><Canvas reference="1600 1080"/>
            <node name="Nested" at="-600 0" size="100 100"><Canvas order="1"/><Image color="red"/></node>
            <node name="Later" at="-600 0" size="200 100"><Image color="lime"/></node>
            <node name="Add" at="-300 0" size="100 100"><Image color="#804020" blend="additive"/></node>
            <node name="Multiply" at="-150 0" size="100 100"><Image color="#80FF00" blend="multiply"/></node>
            <node name="Mask" at="0 0" size="100 100"><Mask/>
                <node name="Wide" size="300 100"><Image color="blue"/></node></node>
            <node name="Group"><CanvasGroup alpha="0.5"/>
                <node name="Half" at="200 0" size="100 100"><Image color="white"/></node></node>
            <node name="Fill" at="400 0" size="100 100"><Image color="white" kind="filled" fillWay="clockwise" fill="0.25"/></node>
            <node name="Turned" at="600 0" size="10 200" rotation="90"><Image color="yellow"/></node>
        </node>
        <node name="Under"><Canvas order="-1"/><node name="All" fill="0"><Image color="#204060"/></node></node>
    </scene>)");
    const Vec2 middle(800, 540);
    // Additive sums the channels: 80+20, 40+40 and 20+60 give A08080. Multiply scales them: 20 by
    // half, 40 by one and 60 by zero give 104000. The mask ends 50 from its middle, so 40 is blue
    // and 80 is not. White at half strength over 204060 gives 90A0B0. A quarter filled clockwise
    // is the upper right one. Turned is 10 by 200 standing, so after 90 degrees it reaches 100
    // sideways and 5 upwards.
    EXPECT_EQ(ColorsAt({middle + Vec2(-600, 0), middle + Vec2(-520, 0),                           // nested
                        middle + Vec2(-300, 0), middle + Vec2(-150, 0),                           // blends
                        middle + Vec2(40, 0), middle + Vec2(80, 0),                               // mask
                        middle + Vec2(200, 0),                                                    // group
                        middle + Vec2(420, 20), middle + Vec2(420, -20), middle + Vec2(380, 20),  // fill
                        middle + Vec2(680, 0), middle + Vec2(600, 80)}),                          // turned
              (Colors{"#FF0000", "#00FF00", "#A08080", "#104000", "#0000FF", "#204060", "#90A0B0", "#FFFFFF",
                      "#204060", "#204060", "#FFFF00", "#204060"}));
}

TEST_F(Drawing, WorldGraphicsStandByLayerThenOrderThenDistance) {
    Screen::Open(400, 400, "test", true);
    // With a half height of 2 on 400 pixels a unit is 100 pixels, so x = -1, 0 and 1 lie at 100,
    // 200 and 300. Red has to win in each pair: A by its order over B, C by being nearer to the
    // camera at z = -10 than D, and E by its sorting layer although F has order 9. Unseen would
    // show at (200, 300), but its layer is not among those of the camera.
    Show(R"(<scene>
        <node name="Eye" position="0 0 -10"><Camera halfHeight="2" clear="black" layers="Default"/></node>
        <node name="A" position="-1 0 0"><LineRenderer width="1" points="-0.5 0, 0.5 0" color="red" order="1"/></node>
        <node name="B" position="-1 0 0"><LineRenderer width="1" points="-0.5 0, 0.5 0" color="lime"/></node>
        <node name="C" position="0 0 -1"><LineRenderer width="1" points="-0.5 0, 0.5 0" color="red"/></node>
        <node name="D" position="0 0 0"><LineRenderer width="1" points="-0.5 0, 0.5 0" color="lime"/></node>
        <node name="E" position="1 0 0"><LineRenderer width="1" points="-0.5 0, 0.5 0" color="red" sortingLayer="Chara"/></node>
        <node name="F" position="1 0 0"><LineRenderer width="1" points="-0.5 0, 0.5 0" color="lime" order="9"/></node>
        <node name="Unseen" layer="Grid" position="0 1 0"><LineRenderer width="1" points="-0.5 0, 0.5 0"/></node>
    </scene>)");
    EXPECT_EQ(ColorsAt({{100, 200}, {200, 200}, {300, 200}, {200, 300}}),
              (Colors{"#FF0000", "#FF0000", "#FF0000", "#000000"}));
}

TEST_F(Drawing, ACameraDrawsIntoAPictureThatAnImageShows) {
    Screen::Open(1600, 1080, "test", true);
    // The line is 1 wide around y = 0.5, so it fills the upper half of a view that reaches from -1
    // to 1. The rest of the target stays see-through.
    Show(R"(<scene>
        <node name="Aside" position="50 0 -10"><Camera clear="clear" target="flowers" targetSize="64 64" halfHeight="1"/></node>
        <node name="Flower" position="50 0.5 0"><LineRenderer width="1" points="-1 0, 1 0" color="red"/></node>
        <node name="Canvas"><Canvas/>
            <node name="Back" fill="0"><Image color="blue"/></node>
            <node name="Show" size="200 200"><RawImage target="flowers"/></node></node>
    </scene>)");
    // The image spans y from 440 to 640, so 600 falls into the red upper half, and at 480 the blue
    // Back shows through the clear lower half.
    EXPECT_EQ(ColorsAt({{800, 600}, {800, 480}}), (Colors{"#FF0000", "#0000FF"}));
}

namespace {

// Counts how often it is painted. Look stands for its appearance, so a test changes `look` to ask
// for a new painting without touching anything else.
class Counting : public Graphic {
public:
    int look = 0;
    int paints = 0;
    MEMBERS(Counting, Graphic, look)
    uint64_t Look() const override { return look; }
    void Paint(Painter& painter) override {
        ++paints;
        painter.Quad(nullptr, painter.rect, color);
    }
};
// Registers the class, so that scene text can name it as <Counting/>.
COMPONENT(Counting)

}  // namespace

TEST_F(Drawing, PaintsOnlyWhatLooksDifferent) {
    Screen::Open(200, 100, "test", true);
    Show(R"(<scene><node name="Canvas"><Canvas/>
        <node name="A" size="9 9"><Counting/></node><node name="B" size="9 9"><Counting/></node></node></scene>)");
    auto* a = FindNode("/Canvas/A")->Get<Counting>();
    auto* b = FindNode("/Canvas/B")->Get<Counting>();
    ColorsAt({});
    // B changes its look, whereas A merely moves and the canvas gains a node. A therefore keeps
    // its one painting and B gets a second.
    b->look = 1;
    a->node->SetAt({20, 0});
    CreateNode("New", FindNode("/Canvas"));
    ColorsAt({});
    EXPECT_EQ(a->paints, 1);
    EXPECT_EQ(b->paints, 2);
    // A new size does change what is painted, unlike a new place.
    a->node->SetSize({20, 20});
    ColorsAt({});
    EXPECT_EQ(a->paints, 2);
}

TEST_F(Drawing, TouchesMeetTheTopmostVisibleTarget) {
    Screen::Resize(1600, 1080);
    // Ghost and Label come after Dialog and cover its middle too, yet neither may turn up: Ghost's
    // group lets touches through, and a text is no target here. Row is 300 by 100 turned by 90
    // degrees, so it reaches 150 up and down, but the mask of List cuts it at 50.
    Show(R"(<scene><node name="Canvas"><Canvas/>
            <node name="Back" fill="0"><Image/></node>
            <node name="Dialog" size="200 200"><Canvas order="5"/><Image/></node>
            <node name="Ghost" size="400 400"><CanvasGroup blocksTouches="false"/><Image/></node>
            <node name="Label" size="400 400"><Text text="x"/></node>
            <node name="List" at="400 0" size="100 100"><Mask/>
                <node name="Row" size="300 100" rotation="90"><Image/></node></node>
        </node></scene>)");
    // Names the graphics under a point counted from the middle of the screen, topmost first.
    const auto at = [](Vec2 point) {
        std::string names;
        for (const Graphic* graphic : GraphicsAt(Vec2(800, 540) + point))
            names += graphic->node->name + " ";
        return names;
    };
    EXPECT_EQ(at({50, 50}), "Dialog Back ");
    EXPECT_EQ(at({440, 0}), "Row Back ");
    // Inside Row, which reaches to 150, but outside the mask, which ends at 50.
    EXPECT_EQ(at({400, 80}), "Back ");
    // No frame runs between here and the end, so moving and destroying must count at once.
    FindNode("/Canvas/Dialog")->SetAt({-500, 0});
    EXPECT_EQ(at({50, 50}), "Back ");
    Destroy(FindNode("/Canvas/Back"));
    EXPECT_EQ(at({-500, 0}), "Dialog ");
}

TEST_F(Drawing, SheetsFadeAsOnePictureAndMasksGiveTheirShape) {
    Screen::Open(1600, 1080, "test", true);
    Show(R"(<scene><node name="Canvas"><Canvas/>
        <node name="Faded" anchor="left bottom" size="200 200"><Image color="red"/><Sheet alpha="0.6"/>
          <node name="Over" size="100 100"><Image color="#00FF00"/></node>
          <node name="Inner" anchor="left bottom" size="20 20"><Image color="#0000FF"/><Sheet alpha="0"/></node>
        </node>
        <node name="Diamond" anchor="left bottom" pivot="center" at="400 100" size="100 100" rotation="45">
          <Image/><PictureMask/>
          <node name="Held" size="300 300"><Image color="#0000FF"/></node>
        </node>
        <node name="Holed" anchor="left bottom" at="600 0" size="200 200"><PictureMask shape="Hole" inverted="true"/>
          <node name="Cover" fill="0"><Image color="#00FF00"/></node>
          <node name="Hole" size="50 50"><Image/></node>
        </node>
        <node name="Soft" anchor="left bottom" at="1000 400" size="200 200"><Image/><Sheet blurred="true"/></node>
    </node></scene>)");
    // Red and green at 0.6 over black give 0x99, as 255 * 0.6 = 153. Fading Over by itself instead
    // of the whole sheet would let red through and give #3D9900. Inner covers (10, 10) but has
    // alpha 0. The diamond reaches 70.7 from its middle along the axes, so (400, 160) is inside
    // and (445, 145), at 45 + 45 = 90, is outside; an unturned square would give the opposite. The
    // inverted mask leaves out the middle of Holed, and Hole's own image does not show.
    EXPECT_EQ(ColorsAt({{10, 10}, {100, 100}, {400, 160}, {445, 145}, {700, 100}, {620, 100}, {1100, 500}}),
              (Colors{"#990000", "#009900", "#0000FF", "#000000", "#000000", "#00FF00", "#FFFFFF"}));
    // The edge lies at x = 1000. Blurring carries some white 4 pixels outwards and takes some away
    // 4 pixels inwards.
    const Colors edge = ColorsAt({{996, 500}, {1004, 500}});
    EXPECT_NE(edge[0], "#000000");
    EXPECT_NE(edge[1], "#FFFFFF");
}

TEST_F(Drawing, NodesLieInTheLayerOfTheirParent) {
    Show(R"(<scene>
        <node name="Eye"><Camera layers="Stage"/></node>
        <node name="Stage" layer="Stage"><node name="Actor"/><node name="Mark" layer="Grid"/></node>
        <node name="Other"/>
    </scene>)");
    // Actor names no layer and takes Stage from its parent, while Mark keeps the one it names
    // itself.
    const Camera& eye = *FindNode("/Eye")->Get<Camera>();
    EXPECT_TRUE(eye.Sees(*FindNode("/Stage/Actor")));
    EXPECT_FALSE(eye.Sees(*FindNode("/Stage/Mark")));
    EXPECT_FALSE(eye.Sees(*FindNode("/Other")));
}
