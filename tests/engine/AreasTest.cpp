/*
 * Checks which areas notice one another, what shapes they cover and how they are found by point.
 * Watcher writes a sign for entering, staying or leaving, then its own node's name and the
 * other's; Step runs one frame and returns what was written in it, leaving the string empty. The
 * shape and point tests ask the areas directly and run no frame.
 */
#include <gtest/gtest.h>

#include "engine/scene/Areas.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

std::string heard;

class Watcher : public Component, public IAreaContact {
public:
    void OnAreaEnter(Node& other) override { heard += "+" + node->name + other.name; }
    void OnAreaStay(Node& other) override { heard += "=" + node->name + other.name; }
    void OnAreaExit(Node& other) override { heard += "-" + node->name + other.name; }
    MEMBERS(Watcher, Component)
};

struct Areas : testing::Test {
    World world;

    Area& Make(std::string_view name, Vec3 at, AreaShape shape = AreaShape::Circle, Node* parent = nullptr) {
        Node& node = CreateNode(name, parent);
        node.SetPosition(at);
        auto& area = node.Add<Area>();
        area.shape = shape;
        return area;
    }
    std::string Step() {
        world.Frame(0.02);
        return std::exchange(heard, "");
    }
};

}  // namespace

// A pair counts when at least one of the two is a body: R and C overlap from the start, yet R
// never hears of C. Cells have no Watcher here, so E's meeting with C is written from E's side
// alone.
TEST_F(Areas, TellTheirOwnersWhoComesStaysAndGoes) {
    Area& unit = Make("U", {});
    unit.body = true;
    unit.radius = 0.1f;
    Area& reach = Make("R", {}, AreaShape::Box, unit.node);
    reach.size = {4, 1};
    reach.node->Add<Watcher>();
    Area& cell = Make("C", {1, 0}, AreaShape::Box);
    Area& enemy = Make("E", {3, 0});
    enemy.body = true;
    enemy.radius = 0.1f;
    enemy.node->Add<Watcher>();
    // A unit notices its own reach; nobody but the area's own node hears of it.
    EXPECT_EQ(Step(), "+RU");
    // E's left edge is now at 2.05 - 0.1 = 1.95, just inside the reach, which ends at 2.
    enemy.node->SetPosition({2.05f, 0});
    EXPECT_EQ(Step(), "=RU+RE+ER");
    enemy.node->SetPosition({1.5f, 0});
    EXPECT_EQ(Step(), "=RU=RE=ER+EC");
    // Switching an area off tells both sides that it is over, even the Watcher on the node that
    // went off; switching it on makes them meet afresh.
    reach.node->SetActive(false);
    EXPECT_EQ(Step(), "-RU-RE-ER=EC");
    reach.node->SetActive(true);
    EXPECT_EQ(Step(), "+RU+RE+ER=EC");
    // A destroyed area leaves without a word: no "-EC" follows. The reach moves away with its
    // parent, so it loses E but keeps U.
    Destroy(cell.node);
    unit.node->SetPosition({-9, 0});
    EXPECT_EQ(Step(), "-RE-ER=RU");
}

TEST_F(Areas, HaveEveryShapeTurnedAndScaled) {
    struct Case {
        AreaShape shape;
        Vec3 rotation, scale;
        Vec2 inside, outside;
    };
    // Uneven scale makes the circle an ellipse with half axes 2 and 0.5, so 0.6 above its centre
    // is outside. The box turned by 45 degrees reaches 1.41 along x but just 1 along the diagonal,
    // where (0.9, 0.9) lies 1.27 away; unturned, both answers would be reversed. The negative
    // scale mirrors the cross and so reverses the order of its corners.
    const Case cases[] = {
        {AreaShape::Circle, {}, {2, 2, 1}, {1.9f, 0}, {1.5f, 1.5f}},
        {AreaShape::Circle, {}, {2, 0.5f, 1}, {1.9f, 0}, {0, 0.6f}},
        {AreaShape::Box, {0, 0, 45}, {1, 1, 1}, {1.3f, 0}, {0.9f, 0.9f}},
        {AreaShape::Polygon, {0, 0, 90}, {-1, 1, 1}, {0, 1.8f}, {1, 1}},
    };
    for (const Case& each : cases) {
        Area& area = Make("A", {10, 20}, each.shape);
        area.radius = 1;
        area.size = {2, 2};
        // A cross: the corners between its arms are free.
        area.points = {{-0.5f, -2}, {0.5f, -2}, {0.5f, -0.5f}, {2, -0.5f}, {2, 0.5f},   {0.5f, 0.5f},
                       {0.5f, 2},   {-0.5f, 2}, {-0.5f, 0.5f}, {-2, 0.5f}, {-2, -0.5f}, {-0.5f, -0.5f}};
        area.node->SetRotation(each.rotation);
        area.node->SetScale(each.scale);
        Area& dot = Make("D", Vec3(each.inside + Vec2(10, 20)));
        // Small enough to stay clear of the edge at the outside points: 0.6 - 0.05 is still more
        // than 0.5.
        dot.radius = 0.05f;
        EXPECT_TRUE(area.Contains(each.inside + Vec2(10, 20)));
        EXPECT_FALSE(area.Contains(each.outside + Vec2(10, 20)));
        for (const AreaShape shape : {AreaShape::Circle, AreaShape::Box}) {
            dot.shape = shape;
            dot.size = {0.1f, 0.1f};
            dot.node->SetPosition(Vec3(each.inside + Vec2(10, 20)));
            EXPECT_TRUE(area.Touches(dot) && dot.Touches(area));
            dot.node->SetPosition(Vec3(each.outside + Vec2(10, 20)));
            EXPECT_FALSE(area.Touches(dot) || dot.Touches(area));
        }
    }
}

TEST_F(Areas, AreFoundByPointAndLayer) {
    Area& cell = Make("pos_1_4", {0, 0, -20}, AreaShape::Box);
    Area& unit = Make("Unit", {0.2f, 0});
    Area& front = Make("Front", {0, 0, -1});
    cell.node->layer = "Grid";
    front.node->layer = unit.node->layer = "TouchCharaObject";
    // The smallest z comes first, not the first one made: -20, -1, 0.
    EXPECT_EQ(AreasAt({0.1f, 0.1f}), (std::vector<Area*>{&cell, &front, &unit}));
    EXPECT_EQ(AreasAt({0.1f, 0.1f}, "TouchCharaObject"), (std::vector<Area*>{&front, &unit}));
    EXPECT_TRUE(AreasAt({3, 3}).empty());
}
