#pragma once

#include "engine/scene/Routine.h"

namespace engine {
class Node;
}

// How dialogs come and go. All run in real time: a question must be seen while the battle stands still.
struct ModalControllerAnimation {
    static engine::Routine ModalAnimFadeIn(engine::Node* item);
    static engine::Routine ModalAnimFadeInUnlock(engine::Node* item);
    static engine::Routine ModalAnimFadeOut(engine::Node* item);
};
