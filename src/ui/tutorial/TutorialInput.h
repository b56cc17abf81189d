#pragma once

#include "engine/scene/Node.h"

namespace N7::Tutorial {

// Between two steps a tutee can touch nothing; whatever waits for his tap gives him the input.
struct TutorialInput {
    static void Give();  // touches, but never the back key
    static void Take();  // only from a tutee: nobody would give it back to another player
    // Lies unseen over the screen and its dialogs until it is destroyed, should somebody else give the input.
    static engine::Node& Cover(engine::Node& screen);
};

}  // namespace N7::Tutorial
