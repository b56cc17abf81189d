#pragma once

#include <span>
#include <string>

#include "engine/base/Math.h"

union SDL_Event;

namespace engine {

enum class InputKey { Back, Enter, Backspace, Delete, Left, Right, Home, End };
ENUM_NAMES(InputKey, Back, Enter, Backspace, Delete, Left, Right, Home, End)

// What one finger, a wheel or a keyboard did. Points are screen pixels from the lower left corner.
struct InputEvent {
    enum Kind { Press, Move, Release, Scroll, Key, Text, Compose };

    Kind kind;
    Vec2 point;
    Vec2 notches;                   // Scroll: wheel notches, up and to the right positive
    InputKey key = InputKey::Back;  // Key
    std::string text;               // Text: typed for good; Compose: still being composed
};

// Everything that comes from outside stands in one queue, which the next frame hands out in order. The window
// fills it, and so do scripts and tests.
struct Input {
    static void Press(Vec2 point);
    static void Move(Vec2 point);
    static void Release(Vec2 point);
    static void Scroll(Vec2 point, Vec2 notches);
    static void Key(InputKey key);
    static void Type(std::string text);
    static void Compose(std::string text);
    // Takes over a window's event; false when it is none of the above.
    static bool Take(const SDL_Event& event);

    // --- This frame, readable from everywhere
    static bool IsDown();
    static bool WentDown();
    static bool WentUp();
    static Vec2 Position();       // of the finger, or where it was last
    static Vec2 PressPosition();  // where the current or last touch began
    static double PressTime();    // and when, in real time
    static bool BackReleased();
    static std::span<const InputEvent> Events();

    // --- The screen keyboard, while a field is being filled
    static void BeginTyping(Rect field);
    static void EndTyping();
    static bool IsTyping();
};

}  // namespace engine
