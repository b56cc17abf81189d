#pragma once

#include <cstdint>

// While one lives, no touch and no back key reaches the screen or the dialogs that are open, and after a
// moment the player sees that the game waits. A dialog that appears later can always be answered, and so can
// an urgent one. Every Ask holds one; a routine that also waits for other things holds its own, which lifts
// however the routine ends:
//
//     const Busy busy;
class Busy {
public:
    Busy();
    ~Busy();
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

    static bool IsHeld() { return NewestFrame() != 0; }
    // In which the youngest living guard was made; 0 without one.
    static int64_t NewestFrame();
    // Those that live now count no longer: for the ways back to the title.
    static void LiftAll();

private:
    int64_t frame;
};
