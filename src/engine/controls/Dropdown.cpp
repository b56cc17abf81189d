/*
 * Shows the chosen option in a label and lets another be picked from a list. Open puts a cover
 * over the outermost canvas, moves the list onto it and fills it with copies of the option; Close
 * undoes all that. A pick closes the list and goes through Choose, which tells the listeners.
 * Between Open and Close the list's own place is kept in `listPlace`, and `cover` tells whether it
 * is open.
 */
#include "engine/controls/Dropdown.h"

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int overAll = 30000;  // order of the open list
constexpr float gap = 6;

}  // namespace

COMPONENT(Dropdown)

void Dropdown::OnCreate() {
    Control::OnCreate();
    if (list)
        list->SetActive(false);
    SetOptions(options);
}

void Dropdown::SetOptions(std::vector<std::string> wanted) {
    Close();
    options = std::move(wanted);
    // An index of 4 among three options becomes 2, and -1 becomes 0 once there are options again.
    // The `change` action does not run for this.
    chosen = options.empty() ? -1 : std::clamp(chosen, 0, static_cast<int>(options.size()) - 1);
    ShowChosen();
}

void Dropdown::ShowChosen() {
    if (label)
        label->text = chosen < 0 ? "" : options[chosen];
}

void Dropdown::Choose(int index) {
    if (index == chosen || index < 0 || index >= std::ssize(options))
        return;
    chosen = index;
    ShowChosen();
    const Ref<Dropdown> self = this;
    change.Run(WriteText(chosen));
    // Stream listeners hear of it after the action, and only if that has not destroyed the
    // control.
    if (self)
        state = chosen;
}

Stream<int> Dropdown::Changed() const {
    // Takes in an index that was set without Choose, as SetOptions does.
    state = chosen;
    return state;
}

void Dropdown::Open() {
    Canvas* const canvas = Canvas::Of(*node);
    if (IsOpen() || !canvas || !list || !option || !IsActive() || !CanInteract())
        return;
    cover = &CreateNode("OpenList", canvas->Outermost().node);
    cover->FillParent();
    cover->Add<Canvas>().order = overAll;
    cover->Add<Image>().color.a = 0;
    cover->Add<Button>().Clicked().Subscribe(this, [this] { Close(); });

    // Must be read before the list is moved and resized; Close puts it back.
    listPlace = list->GetAnchoring();
    list->SetParent(cover.get(), false);
    list->SetActive(true);
    for (int i = 0; i < std::ssize(options); ++i) {
        // The copies stand beside the option in its parent. Close destroys everything there but
        // the option, so nothing else may be put there.
        Toggle& entry = *Instantiate(option, option->node->Parent());
        if (auto* words = entry.node->GetInChildren<Text>(true))
            words->text = options[i];
        entry.node->SetActive(true);
        entry.SetOn(i == chosen);
        // The first message is no pick and is dropped. The list closes before Choose runs
        // listeners, and picking the chosen entry again merely closes it.
        entry.Changed().Skip(1).Subscribe(this, [this, i] {
            Close();
            Choose(i);
        });
    }
    PlaceList();
}

// As high as its entries need, up to the height that the layout gave it.
void Dropdown::PlaceList() {
    coverSize = cover->Size();
    const Affine toCover = cover->WorldMap().Inverse() * node->WorldMap();
    const Rect own = node->LocalRect(), area = cover->LocalRect();
    const Vec2 below = (toCover * Vec3(own.Center().x, own.min.y - gap)).XY();
    const Vec2 above = (toCover * Vec3(own.Center().x, own.Max().y + gap)).XY();
    Vec2 size{own.size.x, listPlace.size.y};
    // Laid out at full height first, so that the viewport can be measured.
    list->SetAnchoring({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 1}, {}, size});
    const auto* view = list->GetInChildren<ScrollView>();
    if (view && view->Viewport())
        size.y = std::min(size.y, size.y - view->Viewport()->Size().y + view->content->Size().y);
    // Upward only if it does not fit below and there is more room above. With 100 below, 360 above
    // and a height of 120 it opens upward.
    const bool upward = below.y - size.y < area.min.y && area.Max().y - above.y > below.y - area.min.y;
    list->SetAnchoring({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, upward ? 0.0f : 1.0f}, {}, size});
    list->SetPosition(upward ? above : below);
}

void Dropdown::Close() {
    if (!IsOpen())
        return;
    list->SetActive(false);
    list->SetParent(node, false);
    list->SetAnchoring(listPlace);
    const auto entries = option->node->Parent()->Children();
    // Goes through a copy of the children, so the loop does not depend on what Destroy does to
    // them.
    for (Node* entry : std::vector<Node*>(entries.begin(), entries.end()))
        if (entry != option->node)
            Destroy(entry);
    // The cover goes last, after the list has left it, and `cover` is emptied before the call.
    Destroy(std::exchange(cover, {}));
}

void Dropdown::OnLateUpdate() {
    Control::OnLateUpdate();
    // The window may change while the list is open.
    if (IsOpen() && cover->Size() != coverSize)
        PlaceList();
}

void Dropdown::OnDisable() {
    Control::OnDisable();
    Close();
}

void Dropdown::OnPointerClick(const PointerEvent& event) {
    if (!event.dragging)
        Open();
}

bool Dropdown::OnKeyboard(const InputEvent& event) {
    // Only an open list uses up the Back key; otherwise it is left to others.
    if (!IsOpen() || event.kind != InputEvent::Key || event.key != InputKey::Back)
        return false;
    Close();
    return true;
}

}  // namespace engine
