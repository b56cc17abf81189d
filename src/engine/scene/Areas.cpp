/*
 * Works out where areas lie in the world and tells components when areas of different nodes begin,
 * go on or cease to touch. Enabled areas stand in one global list; in each fixed step their placed
 * shapes are brought up to date, pairs are tested, and the sorted result is compared with that of
 * the step before to choose between exit, enter and stay. Point queries use the same cached
 * shapes.
 */
#include "engine/scene/Areas.h"

#include "engine/scene/WorldData.h"

namespace engine {
namespace {

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

float Dot(Vec2 a, Vec2 b) {
    return a.x * b.x + a.y * b.y;
}

// Calls use with the ends of each side until it returns true.
template <class Use>
bool AnySide(const std::vector<Vec2>& corners, Use use) {
    for (size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++)
        if (use(corners[last], corners[i]))
            return true;
    return false;
}

// Counts the sides that a ray from the point towards larger x crosses; an odd number means inside,
// also for dented shapes. In a square from (0,0) to (2,2) the point (1,1) meets just the side at x
// = 2, so the flag flips once.
bool IsInside(const std::vector<Vec2>& corners, Vec2 point) {
    bool inside = false;
    AnySide(corners, [&](Vec2 a, Vec2 b) {
        // The first test lets through only sides whose ends differ in y, so the division is never
        // by zero.
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x))
            inside = !inside;
        return false;
    });
    return inside;
}

bool IsNear(Vec2 a, Vec2 b, Vec2 point, float distance) {
    const Vec2 side = b - a;
    const float length = Dot(side, side);
    // Clamping keeps the nearest spot on the side itself: from (0,0) to (4,0), the point (6,0)
    // gives 24 / 16 = 1.5, which becomes 1, so the gap is measured from (4,0). A side without
    // length counts as its first end.
    const float part = length > 0 ? std::clamp(Dot(point - a, side) / length, 0.0f, 1.0f) : 0;
    const Vec2 gap = point - (a + side * part);
    return Dot(gap, gap) <= distance * distance;
}

bool DoCross(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const auto side = [](Vec2 from, Vec2 to, Vec2 point) { return Cross(to - from, point - from) > 0; };
    // The ends of each side must lie on different sides of the other's line. An end exactly on the
    // line counts as if its product were negative, so two sides along one line don't cross.
    return side(a, b, c) != side(a, b, d) && side(c, d, a) != side(c, d, b);
}

bool Meet(const Rect& a, const Rect& b) {
    return a.min.x <= b.Max().x && b.min.x <= a.Max().x && a.min.y <= b.Max().y && b.min.y <= a.Max().y;
}

Rect BoundsOf(const std::vector<Vec2>& corners) {
    Vec2 min = corners[0], max = min;
    for (const Vec2 corner : corners) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    return {min, max - min};
}

// Changes with the area's form, and whenever its node or one above moves.
uint64_t FingerprintOf(const Area& area) {
    uint64_t now = 1;
    const auto add = [&now](uint64_t value) {
        now = (now ^ value) * 0x9E3779B97F4A7C15;
        now ^= now >> 29;
    };
    // Walks up to the root, since a move of any parent shifts the area without changing its own
    // node.
    for (const Node* above = area.node; above; above = above->Parent())
        add(static_cast<uint64_t>(above->Id()) << 32 | above->OwnChanges());
    const float form[] = {static_cast<float>(area.shape),
                          area.offset.x,
                          area.offset.y,
                          area.radius,
                          area.size.x,
                          area.size.y,
                          static_cast<float>(area.points.size())};
    for (const float part : form)
        add(std::bit_cast<uint32_t>(part));
    for (const Vec2 point : area.points)
        add(static_cast<uint64_t>(std::bit_cast<uint32_t>(point.x)) << 32 | std::bit_cast<uint32_t>(point.y));
    return now;
}

}  // namespace

COMPONENT(Area)

// --- Shapes

const Area::Placed& Area::Place() const {
    // Only what moved, or changed its own form, is worked out again.
    const uint64_t now = FingerprintOf(*this);
    if (now == placedFor)
        return placed;
    placedFor = now;

    const Affine map = node->WorldMap();
    const auto put = [&](Vec2 point) { return (map * Vec3(offset + point)).XY(); };
    const Vec2 x = map.x.XY(), y = map.y.XY();
    placed.center = put({});
    placed.corners.clear();
    placed.radius = radius * x.Length();
    if (shape == AreaShape::Box) {
        const Vec2 half = size * 0.5f;
        placed.corners = {put(-half), put({half.x, -half.y}), put(half), put({-half.x, half.y})};
    } else if (shape == AreaShape::Polygon) {
        for (const Vec2 point : points)
            placed.corners.push_back(put(point));
    } else if (std::abs(x.Length() - y.Length()) > 1e-3f * placed.radius || std::abs(Dot(x, y)) > 1e-3f) {
        // Squashed circles are ellipses.
        for (int i = 0; i < 24; ++i) {
            const float turn = static_cast<float>(i) / 24 * 6.2831853f;
            placed.corners.push_back(put(Vec2(std::cos(turn), std::sin(turn)) * radius));
        }
    }
    if (placed.corners.empty()) {
        const float reach = shape == AreaShape::Circle ? placed.radius : -1;
        placed.bounds = {placed.center - Vec2(reach, reach), Vec2(reach, reach) * 2};
    } else {
        placed.bounds = BoundsOf(placed.corners);
    }
    return placed;
}

bool Area::Contains(Vec2 point) const {
    const Placed& own = Place();
    if (!Meet(own.bounds, {point, {}}))
        return false;
    return own.corners.empty() ? (point - own.center).Length() <= own.radius : IsInside(own.corners, point);
}

bool Area::Placed::Touches(const Placed& other) const {
    if (!Meet(bounds, other.bounds))
        return false;
    if (corners.empty() && other.corners.empty())
        return (center - other.center).Length() <= radius + other.radius;
    if (other.corners.empty())
        return other.Touches(*this);
    // The centre test finds a circle lying wholly inside, far from every side; the side test finds
    // the rest, including corners that lie inside the circle.
    if (corners.empty())
        return IsInside(other.corners, center) ||
               AnySide(other.corners, [&](Vec2 a, Vec2 b) { return IsNear(a, b, center, radius); });
    // When no sides cross, the shapes are apart or one holds the other entirely, so one corner of
    // each is enough to tell.
    return IsInside(corners, other.corners[0]) || IsInside(other.corners, corners[0]) ||
           AnySide(corners, [&](Vec2 a, Vec2 b) {
               return AnySide(other.corners, [&](Vec2 c, Vec2 d) { return DoCross(a, b, c, d); });
           });
}

const std::vector<std::pair<Component*, IAreaContact*>>& Area::Listeners() const {
    // One is added so that 0, the initial value, means not yet filled even while the structure
    // count is 0.
    if (listenersFor != node->Structure() + 1) {
        listenersFor = node->Structure() + 1;
        listeners.clear();
        for (Component* component : node->Components())
            if (auto* listener = dynamic_cast<IAreaContact*>(component))
                listeners.emplace_back(component, listener);
    }
    return listeners;
}

// --- Contacts

// All areas that are switched on, and who touched whom in the last step.
class AreaWorld {
public:
    std::vector<Area*> areas;

    void Add(Area* area) {
        if (!std::exchange(hooked, true))
            World::Current().On(Stage::Fixed, [this] { Step(); });
        areas.push_back(area);
    }

private:
    // Of two nodes, by their areas: the older node first.
    struct Contact {
        int32_t first, second;
        Ref<Area> a, b;

        // Without the areas in the key, a contact goes on when another area of the same node takes
        // over.
        std::pair<int32_t, int32_t> Key() const { return {first, second}; }
        bool operator<(const Contact& other) const { return Key() < other.Key(); }
    };
    using Event = void (IAreaContact::*)(Node&);

    void Step() {
        const std::vector<Contact> before = std::exchange(contacts, Find());
        const std::vector<Contact> now = contacts;
        for (const Contact& old : before)
            if (!std::binary_search(now.begin(), now.end(), old))
                Tell(old, &IAreaContact::OnAreaExit);
        // Both lists are sorted by key, so one pass tells new from old. With {1,2}, {1,5} before
        // and {1,2}, {3,4} now, {1,5} has had its exit above, {1,2} stays, and {3,4} enters once
        // old has run to the end.
        auto old = before.begin();
        for (const Contact& contact : now) {
            while (old != before.end() && *old < contact)
                ++old;
            const bool isNew = old == before.end() || contact < *old;
            Tell(contact, isNew ? &IAreaContact::OnAreaEnter : &IAreaContact::OnAreaStay);
        }
    }

    std::vector<Contact> Find() const {
        std::vector<Contact> found;
        // Placed up front, because the pairs below read placed directly.
        for (const Area* area : areas)
            area->Place();
        for (Area* body : areas) {
            if (!body->body)
                continue;
            for (Area* other : areas) {
                if (!body->placed.Touches(other->placed) || other->node == body->node ||
                    (body->Listeners().empty() && other->Listeners().empty()))
                    continue;
                // Two bodies find each other twice, once from either side. With ids 3 and 7 both
                // finds give {3, 7}, and unique drops the second.
                const bool older = body->node->Id() < other->node->Id();
                Area *const a = older ? body : other, *const b = older ? other : body;
                found.push_back({a->node->Id(), b->node->Id(), a, b});
            }
        }
        std::stable_sort(found.begin(), found.end());
        const auto same = [](const Contact& x, const Contact& y) { return x.Key() == y.Key(); };
        found.erase(std::unique(found.begin(), found.end(), same), found.end());
        return found;
    }

    static void Tell(const Contact& contact, Event event) {
        TellOne(contact.a, contact.b, event);
        TellOne(contact.b, contact.a, event);
    }

    static void TellOne(const Ref<Area>& to, const Ref<Area>& of, Event event) {
        // Any call may destroy or switch off either side.
        for (size_t i = 0; to && of && i < to->Listeners().size(); ++i) {
            const auto& [component, listener] = to->Listeners()[i];
            // An exit is told even if an area is no longer active, as switching it off is one way
            // for a contact to end.
            const bool ends = event == &IAreaContact::OnAreaExit;
            if (!component->IsEnabled() || (!ends && (!to->IsActive() || !of->IsActive())))
                continue;
            // Copies the listener and the node, for the call may make Listeners() rebuild the
            // vector that the names above refer to.
            const auto call = [listener = listener, event, node = of->node] { (listener->*event)(*node); };
            Guarded(component->node, "contact", std::ref(call));
        }
    }

    std::vector<Contact> contacts;
    bool hooked = false;
};

namespace {

Global<AreaWorld> world;

}  // namespace

void Area::OnEnable() {
    world->Add(this);
}

void Area::OnDisable() {
    // The list holds bare pointers, so an area must leave it here. Its contacts end in the next
    // fixed step, unless another area of its node still touches.
    std::erase(world->areas, this);
}

std::vector<Area*> AreasAt(Vec2 point, std::string_view layer) {
    std::vector<Area*> found;
    for (Area* area : world->areas)
        if ((layer.empty() || area->node->layer == layer) && area->Contains(point))
            found.push_back(area);
    // Areas at equal depth keep the order in which they were enabled.
    std::stable_sort(found.begin(), found.end(), [](const Area* a, const Area* b) {
        return a->node->WorldPosition().z < b->node->WorldPosition().z;
    });
    return found;
}

}  // namespace engine
