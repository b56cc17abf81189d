/*
 * Turns the trees of nodes into one sorted list of graphics and draws that list once for every
 * view, that is for the active cameras and then for the overlay. Refresh brings the trees up to
 * date and re-sorts if needed, Views works out what looks at them, PrepareView paints the meshes,
 * and DrawRun sends them to the device, passing through extra textures where a sheet fades, blurs
 * or masks. Places and views take their versions from one counter, and each graphic keeps its
 * finished corners with the versions they were made for, so what stands still costs little.
 * Touches go through the same list from back to front of the drawing order, after the same
 * Refresh.
 */
#include "engine/draw/DrawList.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Mask.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sheet.h"
#include "engine/draw/Text.h"
#include "engine/scene/Flat.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

// Rects that don't meet give an empty one, never a negative size: 0 to 10 and 15 to 20 would give
// 10 - 15 = -5, which becomes 0.
Rect Overlap(Rect a, Rect b) {
    const Vec2 min{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
    const Vec2 max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
    return {min, {std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)}};
}

// Rects that merely share an edge do not meet, as the comparisons are strict.
bool Meet(Rect a, Rect b) {
    return a.min.x < b.Max().x && b.min.x < a.Max().x && a.min.y < b.Max().y && b.min.y < a.Max().y;
}

// The upright box around the four mapped corners. For a turned rect it is larger than the rect
// itself: a unit square turned by 45 degrees gives a box about 1.41 wide.
Rect BoundsOf(const Flat& map, Rect rect) {
    const Vec2 corners[] = {map * rect.min, map * rect.Max(), map * Vec2(rect.min.x, rect.Max().y),
                            map * Vec2(rect.Max().x, rect.min.y)};
    Vec2 min = corners[0], max = corners[0];
    for (const Vec2 corner : corners) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    return {min, max - min};
}

// A shape that turns about an upright axis gets narrower, not coarser.
float PixelsPerUnit(const Flat& map) {
    return std::max(map.x.Length(), map.y.Length());
}

// Exact, without tolerance: Follow gives a place a new version after even the smallest move.
bool operator==(const Affine& a, const Affine& b) {
    return a.x == b.x && a.y == b.y && a.z == b.z && a.move == b.move;
}

}  // namespace

COMPONENT(Sheet)
COMPONENT(PictureMask)

// --- Following the tree

void DrawList::Refresh() {
    // Has to come first, since the loop below reads the root of each tree, and a root that is gone
    // must not be touched.
    bool changed = FindRoots();
    for (auto& tree : trees) {
        // A new tree has no places yet and is built whatever its structure number says. Afterwards
        // it has at least the place of its root.
        if (tree->structure != tree->root->Structure() || tree->places.empty()) {
            Build(*tree);
            changed = true;
        }
        // Outermost canvases are fitted before Follow reads the maps and rects of the nodes, so
        // whatever Fit changes there counts in this same refresh.
        for (CanvasEntry& entry : tree->canvases)
            if (entry.above < 0) {
                entry.canvas->Fit();
                entry.camera = entry.canvas->ShownBy();
            }
        Follow(*tree, 0, false);
        // Reorder runs even when `changed` is true already, which `||` would prevent: it also
        // renews the alpha and touch of the groups. It comes after Follow because it takes z from
        // the places.
        changed |= Reorder(*tree);
    }
    // The old list stays valid here: its entries are tree pointers and item indices, and neither
    // has changed without setting `changed`.
    if (!changed)
        return;
    sorted.clear();
    for (auto& tree : trees)
        for (int i = 0; i < std::ssize(tree->items); ++i)
            sorted.emplace_back(tree.get(), i);
    // The sort is stable, so equals keep the order of the roots and, within a tree, parents before
    // children; what comes later lies on top. Of two different z the larger is drawn first.
    std::stable_sort(sorted.begin(), sorted.end(), [](const Entry& a, const Entry& b) {
        const Item &one = a.first->items[a.second], &other = b.first->items[b.second];
        if (one.order.layer != other.order.layer)
            return one.order.layer < other.order.layer;
        if (one.order.order != other.order.order)
            return one.order.order < other.order.order;
        return one.z > other.z;
    });
}

// Keeps the trees of the roots that are still there; tells whether any came or went.
bool DrawList::FindRoots() {
    // Inactive roots are left out, so their trees are dropped and built again when they return.
    // The painted meshes belong to the graphics and are not lost with the tree.
    std::vector<Node*> roots;
    const auto add = [&](const Scene& scene) {
        for (Node* root : scene.Roots())
            if (root->IsActiveInTree())
                roots.push_back(root);
    };
    for (Scene* scene : Scenes::Loaded())
        add(*scene);
    add(World::Current().Inner().kept);
    // A new node may lie where an old one did, but never has its id.
    const auto same = [](const std::unique_ptr<Tree>& tree, Node* root) {
        // The null check is for the search below, which runs over trees that may have been moved
        // out already.
        return tree && tree->root == root && tree->id == root->Id();
    };
    // Also false when the same roots come in another order, which matters because the sort settles
    // ties by the order of the trees.
    if (std::equal(trees.begin(), trees.end(), roots.begin(), roots.end(), same))
        return false;
    std::vector<std::unique_ptr<Tree>> found;
    for (Node* root : roots) {
        const auto known =
            std::find_if(trees.begin(), trees.end(), [&](const auto& tree) { return same(tree, root); });
        found.push_back(known != trees.end() ? std::move(*known) : std::make_unique<Tree>(root, root->Id()));
    }
    trees = std::move(found);
    return true;
}

// The new places have no version yet, which makes the next Follow work out every one of them.
void DrawList::Build(Tree& tree) {
    tree.structure = tree.root->Structure();
    tree.places.clear();
    tree.canvases.clear();
    tree.groups.clear();
    tree.masks.clear();
    tree.sheets.clear();
    tree.items.clear();
    Build(tree, *tree.root, {});
}

// Goes depth first and links everything by index, with -1 for none, as the vectors may move while
// they grow. `above` is a copy, so what a node adds reaches its children but not its siblings.
void DrawList::Build(Tree& tree, Node& node, Above above) {
    const int place = static_cast<int>(tree.places.size());
    tree.places.push_back({&node, above.place, 0});
    above.place = place;
    if (const PictureMask* mask = above.sheet < 0 ? nullptr : tree.sheets[above.sheet].mask;
        mask && mask->shape == &node) {
        // The shape of a mask leaves the mask's sheet for the one above it. Otherwise it would be
        // drawn into the very picture that it cuts out.
        above.shapeOf = above.sheet;
        above.sheet = tree.sheets[above.sheet].above;
    }
    // What a mask or group of the same node covers does not depend on the order of its components.
    Above own = above;
    // `own` is for the graphics of this node, `above` for its children. A canvas, group or plain
    // sheet goes into both.
    for (Component* component : node.Components()) {
        if (!component->IsEnabled())
            continue;
        if (auto* found = dynamic_cast<Canvas*>(component)) {
            tree.canvases.push_back({found, above.canvas});
            own.canvas = above.canvas = static_cast<int>(tree.canvases.size()) - 1;
        } else if (auto* found = dynamic_cast<CanvasGroup*>(component)) {
            tree.groups.push_back({found, above.group});
            own.group = above.group = static_cast<int>(tree.groups.size()) - 1;
        } else if (dynamic_cast<Mask*>(component)) {
            // `own` is left alone, so a mask clips the children of its node but not the graphics
            // beside it.
            tree.masks.push_back({place, above.mask});
            above.mask = static_cast<int>(tree.masks.size()) - 1;
        } else if (auto* found = dynamic_cast<Sheet*>(component)) {
            auto* const mask = dynamic_cast<PictureMask*>(found);
            // A picture mask without a separate shape takes the graphics of its own node as the
            // shape; they then stay in the sheet above. With a separate shape, they are part of
            // what gets masked.
            tree.sheets.push_back({found, mask, above.sheet});
            above.sheet = static_cast<int>(tree.sheets.size()) - 1;
            (mask && !mask->shape ? own.shapeOf : own.sheet) = above.sheet;
        }
    }
    AddGraphics(tree, node, own);
    for (Node* child : node.Children())
        if (child->IsActive())
            Build(tree, *child, above);
    // One past the last place below this node. A root with children A and B, where A has one
    // child, gives the places 0 to 3 with the ends 4, 3, 3 and 4. The place is looked up anew
    // because the vector may have moved meanwhile.
    tree.places[place].end = static_cast<int>(tree.places.size());
}

void DrawList::AddGraphics(Tree& tree, Node& node, Above above) {
    for (Component* component : node.Components()) {
        auto* const graphic = component->IsEnabled() ? dynamic_cast<Graphic*>(component) : nullptr;
        if (!graphic)
            continue;
        // Kept in the graphic, so a rebuilt tree finds the painted mesh again.
        if (!graphic->drawn)
            graphic->drawn = std::make_unique<DrawnGraphic>();
        // The index that the item gets in the next statement; the two must stay together.
        if (above.shapeOf >= 0)
            tree.sheets[above.shapeOf].shapes.push_back(static_cast<int>(tree.items.size()));
        tree.items.push_back({graphic, dynamic_cast<WorldGraphic*>(graphic), above.place, above.canvas,
                              above.group, above.mask, above.sheet, above.shapeOf});
    }
}

// Updates a place and what lies below it. An unchanged node ends the descent, so this counts on
// Changes() of a node differing after a change anywhere beneath it too.
void DrawList::Follow(Tree& tree, int index, bool moved) {
    Place& place = tree.places[index];
    if (!moved && place.version && place.changes == place.node->Changes())
        return;
    place.changes = place.node->Changes();
    const Affine local = place.node->LocalMap();
    const Affine map = place.parent < 0 ? local : tree.places[place.parent].map * local;
    const Rect rect = place.node->LocalRect();
    // A new rect counts as a move as well, so the children are worked out again even when the map
    // is the same. If neither differs, each child still decides by its own count.
    if (!place.version || !(map == place.map) || !(rect == place.rect)) {
        place.map = map;
        place.rect = rect;
        place.version = ++lastVersion;
        moved = true;
    }
    // Jumps from child to child over their descendants: with the ends 4, 3, 3, 4 the root visits
    // place 1, then 3, and stops at 4.
    for (int child = index + 1; child < place.end; child = tree.places[child].end)
        Follow(tree, child, moved);
}

// Takes in the plain members that decide on order and visibility; tells whether the order changed.
bool DrawList::Reorder(Tree& tree) {
    // Layer and order are inherited separately, and Default and 0 stand for "not set". Under a
    // canvas of order 5, an own order of 2 stays 2, while an own 0 becomes 5.
    const auto inherit = [](Order own, const Order* above) {
        if (above && own.layer == SortingLayer::Default)
            own.layer = above->layer;
        if (above && own.order == 0)
            own.order = above->order;
        return own;
    };
    // Outer canvases were added before inner ones, so the entry above is finished when it is read.
    // The same holds for the groups.
    for (CanvasEntry& entry : tree.canvases) {
        const CanvasEntry* above = entry.above < 0 ? nullptr : &tree.canvases[entry.above];
        entry.order =
            inherit({entry.canvas->sortingLayer, entry.canvas->order}, above ? &above->order : nullptr);
    }
    for (GroupEntry& entry : tree.groups) {
        const bool alone = entry.above < 0 || entry.group->ignoresParents;
        // Alphas multiply down the chain: 0.5 inside 0.5 gives 0.25. For touches, one group that
        // refuses them is enough, unless a group further in ignores its parents.
        entry.alpha = entry.group->alpha * (alone ? 1 : tree.groups[entry.above].alpha);
        entry.touch = entry.group->blocksTouches && (alone || tree.groups[entry.above].touch);
    }
    bool changed = false;
    for (Item& item : tree.items) {
        const Order* above = item.canvas < 0 ? nullptr : &tree.canvases[item.canvas].order;
        Order order = above ? *above : Order{};
        float z = 0;
        // Other graphics take the order of their canvas and a z of 0, so among themselves the
        // order in the tree decides.
        if (item.sorted) {
            order = inherit({item.sorted->sortingLayer, item.sorted->order}, above);
            z = tree.places[item.place].map.move.z;
        }
        if (order == item.order && z == item.z)
            continue;
        item.order = order;
        item.z = z;
        changed = true;
    }
    return changed;
}

// --- Views

std::vector<DrawList::View> DrawList::Views() {
    std::vector<engine::Camera*> cameras = engine::Camera::Active();
    std::stable_sort(cameras.begin(), cameras.end(), [](const auto* a, const auto* b) {
        // Cameras with a target come first, so that their textures are filled before a camera on
        // the screen may show them. Within both kinds, smaller depths come first.
        return a->target.empty() != b->target.empty() ? !a->target.empty() : a->depth < b->depth;
    });
    std::vector<View> views;
    for (engine::Camera* camera : cameras)
        views.push_back({camera, camera->ToPixels(), camera->PixelSize(), 0});
    // The view without a camera stands for the overlay. It is there even without any camera, and
    // last, so it covers the others.
    views.push_back({nullptr, {}, Screen::Size(), 0});
    for (View& view : views) {
        // A view with the same map and size as one of the last round takes over its version, so
        // what was prepared for it stays valid. Two views that match the same earlier one share
        // its version and need no second preparation.
        const auto same = std::find_if(lastViews.begin(), lastViews.end(), [&](const View& last) {
            return last.toPixels == view.toPixels && last.size == view.size;
        });
        view.version = same == lastViews.end() ? ++lastVersion : same->version;
    }
    return lastViews = views;
}

// The mode of the outermost canvas decides for all canvases inside it. What has no canvas, or one
// of another mode, appears to each camera that sees its node.
bool DrawList::Shows(const View& view, const Tree& tree, const Item& item) const {
    if (item.canvas >= 0) {
        const CanvasEntry* outermost = &tree.canvases[item.canvas];
        while (outermost->above >= 0)
            outermost = &tree.canvases[outermost->above];
        if (outermost->canvas->mode == CanvasMode::Overlay)
            return !view.camera;
        if (outermost->canvas->mode == CanvasMode::Camera)
            return view.camera && outermost->camera == view.camera;
    }
    return view.camera && view.camera->Sees(*tree.places[item.place].node);
}

// Starts from the whole view and narrows it by each mask up the chain. The result is an upright
// box in pixels from the lower left, so a turned mask clips by the box around it.
Rect DrawList::ClipOf(const View& view, const Tree& tree, int mask) const {
    Rect clip{{}, view.size};
    for (; mask >= 0; mask = tree.masks[mask].above) {
        const Place& place = tree.places[tree.masks[mask].place];
        clip = Overlap(clip, BoundsOf(Flat::Of(view.toPixels * place.map), place.rect));
    }
    return clip;
}

// --- Drawing

void DrawList::Draw(Device& device, SDL_Texture* screen, bool exact) {
    Refresh();
    const std::vector<View> views = Views();
    shown.resize(views.size());
    device.NextFrame();
    lacksPictures = false;
    // An atlas that overflows on the way may forget what this frame has used already.
    constexpr int mostAttempts = 6;
    // Each further attempt sees a new generation, for which Prepare paints again. The last one
    // draws in any case, so a frame ends even when its pictures never fit together.
    for (int attempt = 1; attempt <= mostAttempts; ++attempt) {
        const uint32_t generation = device.Generation();
        // New letters and pictures come first: a renderer finishes its drawing before it changes a texture in
        // use.
        std::vector<Pass> passes;
        for (const View& view : views) {
            const bool aside = view.camera && !view.camera->target.empty();
            SDL_Texture* const target = aside ? device.Target(view.camera->target, view.size) : screen;
            passes.push_back({device, view, target, exact});
            PrepareView(passes.back(), shown[passes.size() - 1]);
        }
        // Nothing has been drawn yet in this attempt, so starting over costs no more than the
        // preparation.
        if (device.Generation() != generation && attempt < mostAttempts)
            continue;
        device.Begin(screen, Screen::Size());
        device.Clear({0, 0, 0, 1});
        for (size_t i = 0; i < passes.size(); ++i) {
            passes[i].Begin();
            if (const engine::Camera* const camera = views[i].camera; camera && camera->clears)
                device.Clear(camera->clear);
            DrawRun(passes[i], shown[i]);
        }
        // What was collected goes out before the check. If the generation rose while drawing, the
        // next attempt clears the screen and draws everything again.
        device.Flush();
        if (device.Generation() == generation)
            return;
    }
}

// Needed again whenever another pass has drawn in between, since the device has one target at a
// time. With the clip on record reset as well, the next masked item sets its own anew.
void DrawList::Pass::Begin() {
    device.Begin(target, view.size);
    clip = {{}, view.size};
    clipTree = nullptr;
    clipMask = -1;
}

// The depth in the name keeps nested sheets apart: "sheet 0" on the screen and "sheet 1" inside
// it. Just `area` is erased, and the texture may hold older pixels elsewhere, so callers must not
// read beyond it.
DrawList::Pass DrawList::Pass::On(const std::string& sheet, Rect area) const {
    // Views that differ in size must not take one texture from each other.
    const std::string name = sheet + std::to_string(depth) + (view.camera ? view.camera->target : "");
    Pass inner{device, view, device.Target(name, view.size), exact, depth + 1};
    inner.Begin();
    device.Erase(area);
    return inner;
}

// A text far outside the view, as on the other pages of a list, gets its letters when it comes nearer.
bool DrawList::CanWait(const Pass& pass, const Tree& tree, const Item& item) {
    // A text painted for this generation has its letters already, so there is nothing to put off.
    if (item.graphic->drawn->generation == pass.device.Generation() || !dynamic_cast<Text*>(item.graphic))
        return false;
    const Place& place = tree.places[item.place];
    // A view of 800 by 600 gets a margin of 200 by 150, so texts within -200 to 1000 and -150 to
    // 750 are prepared.
    const Vec2 margin = pass.view.size / 4;  // texts may reach beyond their nodes
    const Rect near{-margin, pass.view.size + margin * 2};
    return !pass.exact && !Meet(BoundsOf(Flat::Of(pass.view.toPixels * place.map), place.rect), near);
}

void DrawList::PrepareView(const Pass& pass, std::vector<Entry>& shown) {
    shown.clear();
    for (const Entry& entry : sorted) {
        const Tree& tree = *entry.first;
        const Item& item = tree.items[entry.second];
        if (item.graphic->color.a <= 0 || (item.group >= 0 && tree.groups[item.group].alpha <= 0))
            continue;
        // Shapes that are not to be seen themselves stay out of the list; DrawSheet draws them
        // from the entry of the mask.
        if (item.shapeOf >= 0 && !tree.sheets[item.shapeOf].mask->showsShape)
            continue;
        if (!Shows(pass.view, tree, item) || CanWait(pass, tree, item))
            continue;
        shown.push_back(entry);
        Prepare(pass, tree, item);
    }
}

// Of the sheets above an item that have something to do, the one below so many others; else -1.
int DrawList::SheetOf(const Entry& entry, int depth) {
    const Tree& tree = *entry.first;
    const auto works = [&](int index) {
        const SheetEntry& one = tree.sheets[index];
        return one.mask || one.sheet->blurred || one.sheet->alpha < 1;
    };
    const int innermost = tree.items[entry.second].sheet;
    int count = 0;
    for (int index = innermost; index >= 0; index = tree.sheets[index].above)
        count += works(index);
    for (int index = innermost; count > depth; index = tree.sheets[index].above)
        if (works(index) && --count == depth)
            return index;
    return -1;
}

// Neighbours under the same sheet are drawn together, others one by one. If something else is
// sorted between two parts of a sheet, the sheet is laid down twice. DrawSheet calls this again
// one depth further in, until SheetOf finds no more sheets.
void DrawList::DrawRun(Pass& pass, std::span<const Entry> run) {
    for (size_t first = 0, end = 1; first < run.size(); first = end++) {
        const Tree& tree = *run[first].first;
        const Item& item = tree.items[run[first].second];
        const int sheet = item.sheet < 0 ? -1 : SheetOf(run[first], pass.depth);
        if (sheet < 0) {
            DrawItem(pass, tree, item);
            continue;
        }
        // Sheet indices count within one tree, so equal numbers in two trees mean different
        // sheets.
        while (end < run.size() && run[end].first == &tree && SheetOf(run[end], pass.depth) == sheet)
            ++end;
        DrawSheet(pass, run.subspan(first, end - first), tree.sheets[sheet]);
    }
}

void DrawList::DrawItem(Pass& pass, const Tree& tree, const Item& item) {
    // A mask index, too, means something just within its tree; -1 is the same for all trees and
    // needs no comparison of them.
    if (item.mask != pass.clipMask || (item.mask >= 0 && &tree != pass.clipTree)) {
        const Rect next = ClipOf(pass.view, tree, item.mask);
        if (!(next == pass.clip))
            pass.device.SetClip(next == Rect{{}, pass.view.size} ? nullptr : &next);
        pass.clip = next;
        pass.clipTree = &tree;
        pass.clipMask = item.mask;
    }
    const DrawnGraphic& drawn = Prepared(pass, tree, item);
    if (drawn.ready.empty() || !Meet(drawn.bounds, pass.clip) || !BringLargePictures(pass, tree, item))
        return;
    const auto& parts = drawn.mesh.parts;
    // A part ends where the next begins, the last one at the end of the mesh: with 10 corners and
    // parts starting at 0 and 4, they have 4 and 6 corners.
    for (size_t i = 0; i < parts.size(); ++i) {
        const bool last = i + 1 == parts.size();
        const size_t cornerEnd = last ? drawn.ready.size() : parts[i + 1].firstCorner;
        const size_t indexEnd = last ? drawn.mesh.indices.size() : parts[i + 1].firstIndex;
        pass.device.Add(parts[i].texture, item.graphic->blend, &drawn.ready[parts[i].firstCorner],
                        cornerEnd - parts[i].firstCorner, &drawn.mesh.indices[parts[i].firstIndex],
                        indexEnd - parts[i].firstIndex);
    }
}

// False while one of them is missing. A frame waits only for what would leave a great hole in it, for the
// shape of a mask, and so that nothing blinks that the last frame showed.
bool DrawList::BringLargePictures(const Pass& pass, const Tree& tree, const Item& item) {
    DrawnGraphic& drawn = *item.graphic->drawn;
    if (drawn.mesh.large.empty())
        return true;
    const Vec2 share = Overlap(drawn.bounds, pass.clip).size;
    // More than half of the view counts as a great hole: in 800 by 600 pixels, 700 by 400 visible
    // ones are waited for, as 560,000 exceeds 480,000.
    const bool mustWait =
        pass.exact || item.shapeOf >= 0 || 2 * share.x * share.y > pass.view.size.x * pass.view.size.y;
    // True after a drawing in the last frame, or earlier in this one for another view.
    const bool wasShown = drawn.lastLargeFrame + 1 >= Time::frame;
    bool isOutdated = false, isReadable = false;
    Guarded(tree.places[item.place].node, "Paint", [&] {
        for (const Mesh::Large& large : drawn.mesh.large) {
            Picture& picture = *large.picture;
            if (mustWait || (wasShown && !picture.NearestOn(pass.device, large.shrunk)))
                picture.On(pass.device, large.shrunk);
            else
                picture.BringSoon(pass.device, large.shrunk);
            const Region* const region = picture.NearestOn(pass.device, large.shrunk);
            // The mesh holds the regions from when it was painted. One that has since arrived,
            // moved or been forgotten differs from them; an empty region stands for none.
            isOutdated |= (region ? *region : Region{}) != large.region;
        }
        // Reached only when no picture broke off the loop.
        isReadable = true;
    });
    if (!isReadable) {  // it is not tried again until it is painted anew
        // Look and generation stay as they are, so Prepare takes the empty mesh for a finished one
        // and does not paint it every frame.
        drawn.mesh.Clear();
        drawn.ready.clear();
        return false;
    }
    if (isOutdated) {
        // Makes Prepare paint again, so that the mesh takes up the present regions. This relies on
        // 0 not being a generation of the device.
        drawn.generation = 0;
        Prepare(pass, tree, item);
    }
    const auto isMissing = [](const Mesh::Large& large) { return !large.region.texture; };
    // One missing picture holds back the whole graphic, and `lacksPictures` records that this
    // frame is incomplete.
    if (std::ranges::any_of(drawn.mesh.large, isMissing)) {
        lacksPictures = true;
        return false;
    }
    drawn.lastLargeFrame = Time::frame;
    return true;
}

// The whole pixels of the view that these graphics touch.
Rect DrawList::AreaOf(const Pass& pass, std::span<const Entry> run) {
    // Starts inside out, so that without any corners the size comes out negative and Overlap turns
    // it into an empty area, for which DrawSheet does nothing. Bounds from 10.3 to 20.2 widen to
    // 10 to 21.
    Vec2 min = pass.view.size, max;
    for (const auto& [tree, index] : run) {
        const DrawnGraphic& drawn = Prepared(pass, *tree, tree->items[index]);
        if (drawn.ready.empty())
            continue;
        const Rect& bounds = drawn.bounds;
        min = {std::min(min.x, std::floor(bounds.min.x)), std::min(min.y, std::floor(bounds.min.y))};
        max = {std::max(max.x, std::ceil(bounds.Max().x)), std::max(max.y, std::ceil(bounds.Max().y))};
    }
    return Overlap({min, max - min}, {{}, pass.view.size});
}

void DrawList::DrawSheet(Pass& pass, std::span<const Entry> run, const SheetEntry& entry) {
    const Sheet& sheet = *entry.sheet;
    // Blurred gets the size of the view and no area, so the whole texture has to be erased first,
    // or old pixels outside the graphics would blur in.
    const Rect area = sheet.blurred ? Rect{{}, pass.view.size} : AreaOf(pass, run);
    if (sheet.alpha <= 0 || area.size.x <= 0 || area.size.y <= 0)
        return;
    // The order matters: the contents first, then the shape in a texture of its own, then back to
    // the contents to cut them, and at last back to the outer target to lay the result down with
    // the sheet's alpha.
    Pass inner = pass.On("sheet ", area);
    DrawRun(inner, run);
    if (entry.mask) {
        const Tree& tree = *run.front().first;
        Pass shape = pass.On("shape ", area);
        for (const int index : entry.shapes) {
            // PrepareView leaves out hidden shapes, so they may not be prepared yet. They go
            // straight to DrawItem, without another look at the sheets above them.
            Prepare(shape, tree, tree.items[index]);
            DrawItem(shape, tree, tree.items[index]);
        }
        inner.Begin();
        pass.device.CutOut(shape.target, area, entry.mask->inverted);
    }
    SDL_Texture* const picture =
        sheet.blurred ? pass.device.Blurred(inner.target, pass.view.size) : inner.target;
    pass.Begin();
    pass.device.Lay(picture, area, sheet.alpha);
}

// Paints anew what looks different, and moves to the screen what stands elsewhere.
const DrawnGraphic& DrawList::Prepare(const Pass& pass, const Tree& tree, const Item& item) {
    Device& device = pass.device;
    const View& view = pass.view;
    DrawnGraphic& drawn = *item.graphic->drawn;
    // What a mask holds is faded by their common groups already.
    const bool isBareShape = item.shapeOf >= 0 && !tree.sheets[item.shapeOf].mask->showsShape;
    const float alpha = item.group < 0 || isBareShape ? 1 : tree.groups[item.group].alpha;
    const Place& place = tree.places[item.place];
    const uint64_t look = LookHash() << item.graphic->Look() << static_cast<uint8_t>(item.graphic->blend);
    const bool stands = drawn.place == place.version && drawn.view == view.version;
    // The last condition fails while a mesh is stretched, so a graphic that has come to rest gets
    // here once more and is painted sharply.
    if (stands && drawn.look == look && drawn.alpha == alpha && drawn.generation == device.Generation() &&
        drawn.pixels == drawn.lastPixels)
        return drawn;
    const Flat map = Flat::Of(view.toPixels * place.map);
    const float pixels = PixelsPerUnit(map);
    // While something grows or shrinks, its letters are stretched a little; they get sharp when it rests.
    const bool rests = pass.exact || std::abs(pixels - drawn.lastPixels) < pixels * 1e-4f;
    // A mesh painted for 100 pixels per unit serves at 120 while it grows, as 100 lies between 90
    // and 159.6. At 140 the lower limit is 105, and it is painted anew.
    const bool sharp =
        drawn.pixels == pixels || (!rests && drawn.pixels > pixels * 0.75f && drawn.pixels < pixels * 1.33f);
    // Must follow `rests`, which compares with the value of the time before.
    drawn.lastPixels = pixels;
    if (drawn.look != look || !(drawn.rect == place.rect) || !sharp ||
        drawn.generation != device.Generation()) {
        drawn.mesh.Clear();
        drawn.look = look;
        drawn.rect = place.rect;
        drawn.pixels = pixels;
        Painter painter(device, drawn.mesh);
        painter.rect = place.rect;
        painter.pixels = pixels;
        Guarded(place.node, "Paint", [&] { item.graphic->Paint(painter); });
        drawn.generation = device.Generation();
    }
    drawn.place = place.version;
    drawn.view = view.version;
    drawn.alpha = alpha;

    // Rounding is left to upright graphics, where whole pixels in the mesh stay whole on the
    // screen.
    Vec2 move = map.move;
    if (drawn.mesh.onWholePixels && map.x.y == 0 && map.y.x == 0)
        move = {std::round(move.x), std::round(move.y)};
    // Out of 256 rather than 255, so that the shift by 8 below keeps full alpha exact: 255 * 256 +
    // 128 gives 255 again, and one half, 128, gives 128.
    const int alphaPart = static_cast<int>(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 256));
    const bool additive = item.graphic->blend == Blend::Additive;
    drawn.ready.resize(drawn.mesh.corners.size());
    // An empty mesh keeps these inverted bounds, so callers look at `ready` before they use them.
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (size_t i = 0; i < drawn.ready.size(); ++i) {
        const Mesh::Corner& corner = drawn.mesh.corners[i];
        const Vec2 at = map.x * corner.at.x + map.y * corner.at.y + move;
        min = {std::min(min.x, at.x), std::min(min.y, at.y)};
        max = {std::max(max.x, at.x), std::max(max.y, at.y)};
        const int a = (corner.color.a * alphaPart + 128) >> 8;
        // Multiplies by alpha with rounding: 200 at an alpha of 128 is (25600 + 127) / 255 = 100.
        const auto times = [a](int channel) { return static_cast<uint8_t>((channel * a + 127) / 255); };
        // The device counts y from the top, so 100 in a view 600 high becomes 500, while the
        // bounds stay measured from the bottom like the clips. Additive corners get alpha 0: with
        // colours multiplied already, they add their light and cover nothing.
        drawn.ready[i] = {{at.x, view.size.y - at.y},
                          {times(corner.color.r), times(corner.color.g), times(corner.color.b),
                           static_cast<uint8_t>(additive ? 0 : a)},
                          {corner.inTexture.x, corner.inTexture.y}};
    }
    drawn.bounds = {min, max - min};
    return drawn;
}

// Again only for what another view shows as well, or when the atlas has overflowed.
const DrawnGraphic& DrawList::Prepared(const Pass& pass, const Tree& tree, const Item& item) {
    // Look and place are not compared, as the preparation earlier in the same frame has dealt with
    // them.
    const DrawnGraphic& drawn = *item.graphic->drawn;
    const bool isReady = drawn.view == pass.view.version && drawn.generation == pass.device.Generation();
    return isReady ? drawn : Prepare(pass, tree, item);
}

// --- Touches

namespace {

Global<DrawList> drawList;

}  // namespace

DrawList& DrawList::Current() {
    return *drawList;
}

std::vector<Graphic*> GraphicsAt(Vec2 screenPoint) {
    return DrawList::Current().At(screenPoint);
}

// Gives the graphics under a point of the screen, topmost first, by going backwards through views
// and list. One that two views show there is listed twice. Alpha plays no part in this test, so a
// faded graphic can still be found.
std::vector<Graphic*> DrawList::At(Vec2 point) {
    Refresh();
    std::vector<View> views = Views();
    std::vector<Graphic*> found;
    for (size_t i = views.size(); i-- > 0;) {
        const View& view = views[i];
        // What this camera sees lies in a texture, so a point of the screen says nothing about it.
        if (view.camera && !view.camera->target.empty())
            continue;
        for (size_t k = sorted.size(); k-- > 0;) {
            const auto& [tree, index] = sorted[k];
            const Item& item = tree->items[index];
            if (!item.graphic->touchTarget || (item.group >= 0 && !tree->groups[item.group].touch) ||
                !Shows(view, *tree, item) || !ClipOf(view, *tree, item.mask).Contains(point))
                continue;
            // Takes the point back from pixels into the node's own coordinates, in which Contains
            // expects it.
            const Vec2 local = Flat::Of(view.toPixels * tree->places[item.place].map).Inverse() * point;
            if (item.graphic->Contains(local))
                found.push_back(item.graphic);
        }
    }
    return found;
}

}  // namespace engine
