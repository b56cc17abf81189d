#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Text.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// One of several entries, chosen from a list that opens over everything else on the canvas.
class Dropdown : public Control, public IPointerClick {
public:
    std::vector<std::string> options;
    Ref<Text> label;     // shows the chosen one
    Ref<Node> list;      // inactive; opens below the control, or above it where there is no room
    Ref<Toggle> option;  // inactive, in the list; copied for each entry
    Action change;       // gets the index
    MEMBERS(Dropdown, Control, options, chosen, label, list, option, change)
    ACTIONS(Choose, Open, Close)

    int Chosen() const { return chosen; }  // -1 when there are no options
    void Choose(int index);                // tells everybody when it changes
    void SetOptions(std::vector<std::string> wanted);
    // The present index at once, then each change.
    Stream<int> Changed() const;

    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(cover); }

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void OnPointerClick(const PointerEvent& event) override;
    bool OnKeyboard(const InputEvent& event) override;

private:
    void ShowChosen();
    void PlaceList();

    int32_t chosen = 0;
    Ref<Node> cover;  // over the whole canvas while the list is open: a touch beside the list closes it
    Vec2 coverSize;
    Anchoring listPlace;
    mutable Value<int> state;
};

}  // namespace engine
