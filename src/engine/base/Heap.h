#pragma once

namespace engine {

// How the program's free memory goes back to the system. Mostly it does not: to fault it in anew would cost
// a frame more than the picture or the triangles that are put there.
struct Heap {
    // Best before other threads start.
    static void Prepare();
    // Pictures will be drawn here, without a graphics card. As soon as one is expected, a thread faults in
    // what some screens full of them need, so that their frames don't have to.
    static void HoldPictures();
    static void ExpectPicture();
    // Gives all free memory back. It takes some milliseconds.
    static void Tidy();
    // Gives some back when the program has grown large. For a worker: frames go on meanwhile.
    static void TidyIfLarge();
};

}  // namespace engine
