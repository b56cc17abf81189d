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
    // A press pays, uses up or gives up something. So it takes no tap that may be meant for what was there
    // before it came up: none in a quick pair with the last one before, and at the place of that one none
    // until there has been none for a second. Whoever taps on is heard after three.
    bool spends = false;
    MEMBERS(Control, Component, interactable, image, sink, pressedTint, disabledTint, sound, spends,
            hidden(known, given, givenColor))

    // The game's way to play a cue; it sets this before the first scene.
    static inline void (*playCue)(const std::string& cue) = nullptr;

    // Also false where a CanvasGroup above switches its controls off.
    bool CanInteract() const;
    bool IsPressed() const { return pressed; }
    // Whether a tap there would now be meant for what was there before.
    bool Waits(Vec2 point) const;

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
    bool Covers(Vec2 point) const;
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
    struct Tap {
        double time;
        Vec2 point;
    };
    std::optional<Tap> before;  // the last one that was meant for something else; none: nobody has looked yet
    bool inSight = false;       // at the last tap, or since
    double up = 0;              // since when
};

// The picture of that name with the ending behind it; empty when there is none.
Sprite VariantOf(const Sprite& sprite, std::string_view ending);

}  // namespace engine
