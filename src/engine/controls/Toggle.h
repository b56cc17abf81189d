#pragma once

#include "engine/controls/Control.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

class Toggle;

// Of its toggles at most one is on.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;  // pressing the one that is on switches it off
    MEMBERS(ToggleGroup, Component, allowsNone)
    ACTIONS(AllOff)

    Toggle* Chosen() const;  // null when all are off
    std::vector<Toggle*> Toggles() const;
    void AllOff();  // whether or not the player may do so

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles;
};

// On or off. Its picture "ui/x" becomes "ui/x_on" where there is one; `mark` is shown only while it is on.
class Toggle : public Control, public IPointerClick {
public:
    Ref<Node> mark;
    Action change;  // gets "true" or "false"
    MEMBERS(Toggle, Control, on, group, mark, change)
    ACTIONS(SetOn, Flip)

    bool IsOn() const { return on; }
    // Tells everybody when something changes, like a touch. The last one of a group that does not allow none
    // stays on.
    void SetOn(bool wanted);
    void Flip() { SetOn(!on); }
    ToggleGroup* Group() const { return group.get(); }
    void SetGroup(ToggleGroup* wanted);
    // The present state at once, then each change.
    Stream<bool> Changed() const;

    void OnCreate() override;
    void OnDestroy() override;
    void OnPointerClick(const PointerEvent& event) override;

protected:
    Sprite PictureOf(const Sprite& given) const override;

private:
    friend class ToggleGroup;
    void Become(bool wanted);
    void Join();

    bool on = false;
    Ref<ToggleGroup> group;
    mutable Value<bool> state;
};

}  // namespace engine
