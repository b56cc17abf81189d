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

    Swipe(Vec2 from, Vec2 to, double seconds, double every = usual)
        : from(from), to(to), seconds(seconds), every(every) {}

    // Queues all that the device tells in the next frame of that length; false when the finger had left
    // before. It still moves as it touches and as it lets go.
    bool Report(double frame) {
        if (isOver)
            return false;
        if (passed == 0)
            Input::Press(from);
        passed += frame;
        for (; next < std::min(passed, seconds); next += every)
            Input::Move(Lerp(from, to, static_cast<float>(next / seconds)));
        isOver = passed >= seconds;
        if (isOver)
            Input::Release(to);
        return true;
    }

private:
    Vec2 from, to;
    double seconds, every;
    double passed = 0, next = every;
    bool isOver = false;
};

}  // namespace engine
