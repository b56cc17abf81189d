/*
 * Hands the trigger's name to the Animator, which must be on the same node.
 */
#include "battle/views/effects/GodTreeDamageController.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(GodTreeDamageController)

void GodTreeDamageController::Trigger(const char* name) {
    node->Get<engine::Animator>()->SetTrigger(name);
}

}  // namespace Battle
