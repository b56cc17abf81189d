#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/draw/Image.h"

namespace engine {

// Base of everything that is pressed: it shows by its picture whether it can be, and is. Where the picture is
// called "ui/x" and there are others called "ui/x_pressed" and "ui/x_disabled", those are shown; else its
// colour changes.
class Control : public Component, public ISelectable, public IPointerDown, public IPointerUp {
public:
    bool interactable = true;
    Ref<Image> image;  // none: the node's own
    float sink = 0;    // so far the children go down while it is pressed
    Color pressedTint{0.8f, 0.8f, 0.8f, 1}, disabledTint{0.8f, 0.8f, 0.8f, 0.5f};
    std::string sound;  // the cue of a button's press or a toggle's touch
    // A press pays, uses up or gives up something. Where the finger was before it came up, it looks switched
    // off and takes no tap until there has been none for a second; whoever taps on is heard after three.
    bool spends = false;
    MEMBERS(Control, Component, interactable, image, sink, pressedTint, disabledTint, sound, spends,
            hidden(known, given, givenColor))

    // The game's way to play a cue; it sets this before the first scene.
    static inline void (*playCue)(const std::string& cue) = nullptr;

    // Also false where a CanvasGroup above switches its controls off.
    bool CanInteract() const;
    bool IsPressed() const { return pressed; }
    // Whether a tap now would be meant for what was here before.
    bool Waits() const { return spends && IsActive() && (waits || isNew); }

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void PlaySound() const;
    // The picture of the control at rest, derived from the one that layouts or the game gave it.
    virtual Sprite PictureOf(const Sprite& given) const { return given; }

private:
    bool IsBelowFinger() const;
    bool IsInSight() const;
    void Watch();
    void Show();
    void Sink(bool down);

    bool pressed = false;
    // The look at rest. Copies of a live control need it too: its picture may show another state.
    bool known = false;
    Sprite given;
    Color givenColor;
    Sprite shown;
    Color shownColor;
    std::vector<Ref<Node>> sunk;

    // Of one that spends
    bool isNew = true;     // nobody has looked yet where it lies
    bool isMeant = false;  // by taps at this place
    bool waits = false;
    double up = 0, calm = 0;  // since when it is in sight, and there has been no tap
};

// The picture of that name with the ending behind it; empty when there is none.
Sprite VariantOf(const Sprite& sprite, std::string_view ending);

}  // namespace engine
