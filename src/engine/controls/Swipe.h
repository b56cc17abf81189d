#pragma once

#include "engine/controls/Input.h"

namespace engine {

// A finger or a mouse on its way across the screen, as devices report it: every few milliseconds, so that
// touch, movement and release may fall into one frame. Scripts and tests play with it:
//   Swipe swipe(from, to, 0.2);
//   while (swipe.Report(frame))
//       world.Frame(frame);
class Swipe {
public:
    static constexpr double usual = 0.008, fastMouse = 0.001;  // seconds between two reports

    // It still moves as it touches and as it lets go, unless it is to rest at the end for so many seconds.
    Swipe(Vec2 from, Vec2 to, double seconds, double every = usual, double rest = 0)
        : from(from), to(to), seconds(seconds), every(every), end(seconds + rest) {}

    // Queues all that the device tells in the next frame of that length; false when the finger had left
    // before.
    bool Report(double frame) {
        if (isOver)
            return false;
        if (passed == 0)
            Input::Press(from);
        passed += frame;
        for (; next < std::min(passed, end); next += every)
            Input::Move(next < seconds ? Lerp(from, to, static_cast<float>(next / seconds)) : to);
        isOver = passed >= end;
        if (isOver)
            Input::Release(to);
        return true;
    }

private:
    Vec2 from, to;
    double seconds, every, end;
    double passed = 0, next = every;
    bool isOver = false;
};

}  // namespace engine
