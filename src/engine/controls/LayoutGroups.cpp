/*
 * Sizes and places nodes from what stands in them, once in each late update. Enabled arrangers
 * stand in one shared list; SettleAll walks it and calls ArrangeOwn, then ArrangeChildren on each.
 * Fitters join at the front and set their own node's size or anchors, groups join at the back and
 * place children in the room that results. Sizes are asked for down the tree: ContentSize of a
 * node calls its group's Measure, which may ask the same of the children. A stored State lets
 * groups and FitContent skip needless work.
 */
#include "engine/controls/LayoutGroups.h"

#include "engine/draw/Graphic.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// Holds raw pointers, so an arranger must leave in OnDisable. The order counts: fitters before
// groups.
Global<std::vector<Arranger*>> arrangers;

// Texts change their size without telling the tree, so the drawing must not rely on what was seen before.
void SettleAll() {
    // Goes by index, since an arranger enabled during the pass can make the vector reallocate.
    for (size_t i = 0; i < arrangers->size(); ++i) {
        (*arrangers)[i]->ArrangeOwn();
        (*arrangers)[i]->ArrangeChildren();
    }
}
const EachWorld settling(Stage::LateUpdate, SettleAll);

// Restores the former value instead of false, so that a guard nested in another on the same flag
// does not release it too early.
struct Busy {
    explicit Busy(bool& flag) : flag(flag), before(std::exchange(flag, true)) {}
    ~Busy() { flag = before; }
    bool& flag;
    bool before;
};

// Asked for every child of every group that moves, so types are compared by their address.
const LayoutElement* WishesOf(const Node& node) {
    // LayoutElement is final, so an exact type match misses nothing. The first enabled one counts.
    for (const Component* component : node.Components())
        if (&typeid(*component) == &typeid(LayoutElement) && component->IsEnabled())
            return static_cast<const LayoutElement*>(component);
    return nullptr;
}

}  // namespace

COMPONENT(LayoutElement)
COMPONENT(Row)
COMPONENT(Column)
COMPONENT(Grid)
COMPONENT(FitContent)
COMPONENT(SafeAreaFit)

std::string TextForm<Padding>::Write(const Padding& value) {
    return WriteText(std::array{value.left, value.top, value.right, value.bottom});
}

bool TextForm<Padding>::Read(Padding& value, std::string_view text) {
    std::vector<float> sides;
    // An empty list is refused here, so sides[0] exists below. On failure the value stays
    // untouched.
    if (!ReadText(sides, text) || (sides.size() != 1 && sides.size() != 4))
        return false;
    sides.resize(4, sides[0]);
    value = {sides[0], sides[1], sides[2], sides[3]};
    return true;
}

Vec2 ContentSize(const Node& node) {
    const auto* wishes = WishesOf(node);
    Vec2 size;
    if (const auto* group = node.Get<LayoutGroup>())
        size = group->ContentSize();
    else if (const auto* graphic = node.Get<Graphic>())
        size = graphic->PreferredSize();
    else
        size = node.Size();
    if (!wishes)
        return size;
    // Each axis goes alone, and 0 is a real size. Content of 120 x 30 with size {50, -1} and least
    // {80, 40} ends as 80 x 40, since least is applied last.
    if (wishes->size.x >= 0)
        size.x = wishes->size.x;
    if (wishes->size.y >= 0)
        size.y = wishes->size.y;
    return {std::max(size.x, wishes->least.x), std::max(size.y, wishes->least.y)};
}

// --- Groups

void LayoutGroup::OnEnable() {
    arrangers->push_back(this);
}
void LayoutGroup::OnDisable() {
    std::erase(*arrangers, this);
}

LayoutGroup::State LayoutGroup::Now() const {
    return {node->Changes(), node->Size(), padding, align, Settings()};
}

void LayoutGroup::ArrangeChildren() {
    if (busy)
        return;
    const Busy guard(busy);
    State now = Now();
    // With `content` on it places every time, because a changed text does not show in the State.
    if (now == seen && !content)
        return;
    Place();
    // Placing can itself raise the count; the one from before Place would then differ in the next
    // pass and cause another round.
    now.changes = node->Changes();
    seen = now;
}

std::vector<Node*> LayoutGroup::Elements() const {
    std::vector<Node*> elements;
    for (Node* child : node->Children()) {
        const auto* wishes = WishesOf(*child);
        if (child->IsActive() && !(wishes && wishes->ignored))
            elements.push_back(child);
    }
    return elements;
}

Vec2 LayoutGroup::ContentSize() const {
    const Busy guard(busy);
    return Measure() + Vec2{padding.left + padding.right, padding.top + padding.bottom};
}

Vec2 LayoutGroup::ElementSize(const Node& child) const {
    const auto* wishes = WishesOf(child);
    // A LayoutElement is heard even with `content` off. The qualifier is needed because the member
    // ContentSize hides the free function.
    return content || wishes ? engine::ContentSize(child) : child.Size();
}

void LayoutGroup::PlaceChild(Node& child, Vec2 corner, Vec2 size) {
    // Both anchors sit in the parent's upper left corner and y grows upward, hence the minus.
    // Corner {10, 20}, size {100, 40} and pivot {0.5, 0.5} give the position {60, -40}.
    const Vec2 pivot = child.GetAnchoring().pivot;
    child.SetAnchoring(
        {{0, 1}, {0, 1}, pivot, {corner.x + pivot.x * size.x, -corner.y - (1 - pivot.y) * size.y}, size});
}

// --- Rows and columns

std::array<float, 6> Line::Settings() const {
    // A field that moves children has to be listed here, or its change goes unnoticed while
    // `content` is off.
    return {spacing, float(stretch), float(equal), float(reversed)};
}

std::vector<Line::Element> Line::MeasureElements() const {
    std::vector<Element> elements;
    for (Node* child : Elements()) {
        const auto* wishes = WishesOf(*child);
        Element element{child, Turned(ElementSize(*child)), equal ? 1 : wishes ? wishes->share : 0};
        // What grows with the line must not count its present length.
        if (element.share > 0 && !content)
            element.size.x = wishes ? std::max(Turned(wishes->size).x, Turned(wishes->least).x) : 0;
        elements.push_back(element);
    }
    if (reversed)
        std::reverse(elements.begin(), elements.end());
    return elements;
}

Vec2 Line::Measure() const {
    Vec2 total;
    float longest = 0;
    const auto elements = MeasureElements();
    for (const auto& element : elements) {
        total.x += element.size.x;
        total.y = std::max(total.y, element.size.y);
        longest = std::max(longest, element.size.x);
    }
    // Every place must hold the longest child: measured lengths of 30, 50 and 40 come to 150, not
    // 120.
    if (equal)
        total.x = longest * elements.size();
    // The count is unsigned; without the test, 0 - 1 would wrap to a huge number.
    if (!elements.empty())
        total.x += spacing * (elements.size() - 1);
    return Turned(total);
}

void Line::Place() {
    auto elements = MeasureElements();
    if (elements.empty())
        return;
    const Vec2 room = Turned(node->Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom});
    const float gaps = spacing * (elements.size() - 1);
    float length = gaps, shares = 0;
    for (auto& element : elements) {
        if (equal)
            element.size.x = 0;
        length += element.size.x;
        shares += element.share;
    }
    // Only spare room is shared out; nothing shrinks when it is short. Room 400, spacing 20,
    // lengths 100 and 80, shares 1 and 3: 200 are left, so the children become 150 and 230.
    if (shares > 0 && room.x > length) {
        for (auto& element : elements)
            element.size.x += (room.x - length) * element.share / shares;
        length = room.x;
    }
    // Lines count from the upper left corner.
    const Vec2 free = Turned({align.part.x, 1 - align.part.y});
    // When the children are longer than the room, the difference is negative and a centred line
    // sticks out equally at both ends.
    float along = (vertical ? padding.top : padding.left) + (room.x - length) * free.x;
    for (const auto& element : elements) {
        const float width = stretch ? room.y : element.size.y;
        const float across = (vertical ? padding.left : padding.top) + (room.y - width) * free.y;
        PlaceChild(*element.node, Turned({along, across}), Turned({element.size.x, width}));
        along += element.size.x + spacing;
    }
}

// --- Grids

std::array<float, 6> Grid::Settings() const {
    // Seven fields go into six slots. Columns and rows below 4096 give a distinct number for each
    // pair, which a float still holds exactly.
    return {cell.x, cell.y, spacing.x, spacing.y, float(columns * 4096 + rows), float(downward)};
}

std::pair<int, int> Grid::Shape(int count) const {
    // Rounds up: 10 children in 3 columns need 4 rows.
    if (columns > 0)
        return {columns, (count + columns - 1) / columns};
    if (rows > 0)
        return {(count + rows - 1) / rows, rows};
    // One spacing is added because n cells have only n - 1 gaps: width 320, cell 100 and spacing
    // 10 give 330 / 110 = 3 columns. The 0.01 absorbs rounding errors, and the inner max keeps the
    // divisor from being zero.
    const float room = node->Size().x - padding.left - padding.right + spacing.x;
    const int fitting = std::max(1, static_cast<int>((room + 0.01f) / std::max(1.0f, cell.x + spacing.x)));
    return {fitting, (count + fitting - 1) / fitting};
}

Vec2 Grid::Measure() const {
    const int count = static_cast<int>(Elements().size());
    if (count == 0)
        return {};
    const auto [across, down] = Shape(count);
    return (cell + spacing) * Vec2(std::min(across, count), down) - spacing;
}

void Grid::Place() {
    const auto elements = Elements();
    const int count = static_cast<int>(elements.size());
    if (count == 0)
        return;
    const auto [across, down] = Shape(count);
    const Vec2 used = (cell + spacing) * Vec2(std::min(across, count), down) - spacing;
    const Vec2 room = node->Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
    const Vec2 start = Vec2{padding.left, padding.top} + (room - used) * Vec2{align.part.x, 1 - align.part.y};
    for (int i = 0; i < count; ++i) {
        // Column, then row. With 3 in a line, child 5 lands in column 2 of row 1, or downward in
        // column 1 of row 2.
        const Vec2 place = downward ? Vec2(i / down, i % down) : Vec2(i % across, i / across);
        PlaceChild(*elements[i], start + (cell + spacing) * place, cell);
    }
}

// --- Fitting

void FitContent::OnEnable() {
    // Before the groups, which count on the sizes of what stands in them.
    arrangers->insert(arrangers->begin(), this);
}
void FitContent::OnDisable() {
    std::erase(*arrangers, this);
}

const LayoutGroup* FitContent::Group() {
    // The lookup is repeated only when the structure number changes; finding no group is
    // remembered too.
    if (structure != node->Structure()) {
        structure = node->Structure();
        group = node->Get<LayoutGroup>();
    }
    return group.get();
}

void FitContent::ArrangeOwn() {
    if (busy)
        return;
    const Busy guard(busy);
    const LayoutGroup* const arranged = Group();
    // Without a group there is no State to compare, so text and pictures are measured in every
    // pass.
    if (arranged && !arranged->content && arranged->Now() == seen)
        return;
    const Vec2 wanted = ContentSize(*node), own = node->Size();
    node->SetSize({width ? wanted.x : own.x, height ? wanted.y : own.y});
    // Taken after SetSize, because the State contains the node's size.
    if (arranged)
        seen = arranged->Now();
}

void SafeAreaFit::OnEnable() {
    arrangers->insert(arrangers->begin(), this);
}
void SafeAreaFit::OnDisable() {
    std::erase(*arrangers, this);
}

void SafeAreaFit::ArrangeOwn() {
    const Vec2 screen = Screen::Size();
    // A screen without size would make the divisions below fail.
    if (busy || screen.x <= 0 || screen.y <= 0)
        return;
    const Busy guard(busy);
    const Rect safe = Screen::SafeArea();
    const Vec2 share{1 / screen.x, 1 / screen.y};
    // Anchors are fractions of the parent: on a screen 2000 high, a safe area from 100 to 1900
    // gives 0.05 and 0.95. A side that is switched off keeps the screen's edge.
    const Vec2 least = safe.min * share, most = safe.Max() * share;
    node->SetAnchoring({{sides ? least.x : 0, bottom ? least.y : 0},
                        {sides ? most.x : 1, top ? most.y : 1},
                        node->GetAnchoring().pivot,
                        {},
                        {}});
}

}  // namespace engine
