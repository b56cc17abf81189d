#pragma once

#include <stdexcept>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

struct NoDisplay : std::runtime_error {
    using runtime_error::runtime_error;
};

// No driver of the system can draw the game.
struct NoDriver : std::runtime_error {
    using runtime_error::runtime_error;
};

// The window, or a picture of the same kind that nobody sees. Screen points are pixels; the origin is the
// lower left corner, y goes up. There is one screen; without Open it has a size but nothing is drawn.
struct Screen {
    // Draws the current world from now on. A hidden screen needs no display and draws only when asked for a
    // picture, so that scripts and tests run as fast as their logic.
    static void Open(int width, int height, std::string_view title, bool hidden = false);
    static void Close();
    static bool IsOpen();
    // For a card that has lost its memory: all pictures come anew with the next frame.
    static void Renew();
    static Vec2 Size();
    static void Resize(int width, int height);
    // This frame is not whole yet: the window keeps its last picture, until a frame is whole and has its large
    // pictures, too, but for no longer than a moment.
    static void WaitForMore();
    static bool StandsStill();  // it has not shown the last frame
    // How many pictures a second the display shows on which the window stands now; 0: it doesn't say.
    static int DisplayRate();
    // A point as the window system reports it: from the upper left, in the window's own units.
    static Vec2 FromWindow(Vec2 point);

    // The part that no notch or rounded corner covers.
    static Rect SafeArea();
    static void SetSafeArea(Rect area);

    // What the screen shows now, as PNG, or as JPEG where the name ends in ".jpg". False, with a line in the
    // log, when it cannot be drawn or written.
    static bool SavePicture(std::string_view path);
    // Draws a hidden screen for nobody: its pictures are loaded and take their memory.
    static void DrawUnseen();
};

}  // namespace engine
