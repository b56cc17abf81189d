#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Graphic.h"
#include "engine/draw/Mesh.h"

namespace engine {

class Camera;
class Canvas;
class CanvasGroup;
class Mask;
class Node;
class PictureMask;
class Sheet;

// What a graphic keeps from one frame to the next.
struct DrawnGraphic {
    Mesh mesh;
    uint64_t look = 0;
    Rect rect;
    float pixels = 0;      // painted for
    float lastPixels = 0;  // of the last frame
    uint32_t generation = 0;

    std::vector<SDL_Vertex> ready;  // on the screen, for this place, view and alpha
    Rect bounds;                    // of them
    uint32_t place = 0, view = 0;
    float alpha = -1;
    int64_t lastLargeFrame = -2;  // in which it showed large pictures
};

// Everything to be drawn, in order, kept from frame to frame so that only changes cost time.
class DrawList {
public:
    // exact: this frame stands alone, so that nothing may be left for the next one to sharpen.
    void Draw(Device& device, SDL_Texture* screen, bool exact);
    // The last frame has left out large pictures that have yet to come.
    bool LacksPictures() const { return lacksPictures; }
    std::vector<Graphic*> At(Vec2 screenPoint);
    static DrawList& Current();

private:
    // A node as it was last seen, before all those below it.
    struct Place {
        Node* node;
        int parent, end;  // end: behind the last one below it
        uint32_t changes = 0, version = 0;
        Affine map;
        Rect rect;
    };
    struct Order {
        SortingLayer layer = SortingLayer::Default;
        int order = 0;
        bool operator==(const Order&) const = default;
    };
    struct CanvasEntry {
        Canvas* canvas;
        int above;
        Order order;
        engine::Camera* camera = nullptr;
    };
    struct GroupEntry {
        CanvasGroup* group;
        int above;
        float alpha = 1;
        bool touch = true;
    };
    struct MaskEntry {
        int place, above;
    };
    struct SheetEntry {
        Sheet* sheet;
        PictureMask* mask;  // when it is one
        int above;
        std::vector<int> shapes;  // the items that give a mask its shape
    };
    // What lies over a node, by its place in the lists of its tree; -1: nothing.
    struct Above {
        int place = -1, canvas = -1, group = -1, mask = -1, sheet = -1;
        int shapeOf = -1;  // the sheet that graphics here give a shape
    };
    struct Item {
        Graphic* graphic;
        WorldGraphic* sorted;  // when it has an order of its own
        int place, canvas, group, mask, sheet, shapeOf;
        Order order;
        float z = 0;
    };
    // A root node and all that is active below it.
    struct Tree {
        Tree(Node* root, int32_t id) : root(root), id(id) {}
        Node* root;
        int32_t id;
        uint32_t structure = 0;
        std::vector<Place> places;
        std::vector<CanvasEntry> canvases;
        std::vector<GroupEntry> groups;
        std::vector<MaskEntry> masks;
        std::vector<SheetEntry> sheets;
        std::vector<Item> items;
    };
    // What one camera, or the overlay, shows.
    struct View {
        engine::Camera* camera;  // null: overlay
        Affine toPixels;
        Vec2 size;
        uint32_t version;
    };
    using Entry = std::pair<Tree*, int>;
    // The drawing of a view on the screen, or of a part of it on a sheet.
    struct Pass {
        Device& device;
        const View& view;
        SDL_Texture* target;
        bool exact;
        int depth = 0;  // so many sheets lie between it and the screen
        Rect clip;
        const Tree* clipTree = nullptr;
        int clipMask = -1;

        void Begin();
        Pass On(const std::string& sheet, Rect area) const;  // begun, and empty there
    };

    void Refresh();
    bool FindRoots();
    void Build(Tree& tree);
    void Build(Tree& tree, Node& node, Above above);
    void AddGraphics(Tree& tree, Node& node, Above above);
    void Follow(Tree& tree, int place, bool moved);
    bool Reorder(Tree& tree);
    std::vector<View> Views();
    bool Shows(const View& view, const Tree& tree, const Item& item) const;
    Rect ClipOf(const View& view, const Tree& tree, int mask) const;
    static int SheetOf(const Entry& entry, int depth);
    void PrepareView(const Pass& pass, std::vector<Entry>& shown);
    void DrawRun(Pass& pass, std::span<const Entry> run);
    static bool CanWait(const Pass& pass, const Tree& tree, const Item& item);
    bool BringLargePictures(const Pass& pass, const Tree& tree, const Item& item);
    void DrawItem(Pass& pass, const Tree& tree, const Item& item);
    void DrawSheet(Pass& pass, std::span<const Entry> run, const SheetEntry& entry);
    Rect AreaOf(const Pass& pass, std::span<const Entry> run);
    const DrawnGraphic& Prepare(const Pass& pass, const Tree& tree, const Item& item);
    const DrawnGraphic& Prepared(const Pass& pass, const Tree& tree, const Item& item);

    std::vector<std::unique_ptr<Tree>> trees;
    std::vector<Entry> sorted;
    std::vector<std::vector<Entry>> shown;  // by each view
    std::vector<View> lastViews;
    uint32_t lastVersion = 0;
    bool lacksPictures = false;
};

}  // namespace engine
