/*
 * Registers the components that clips call, and hides a controller's node on Dissmiss without
 * destroying it.
 */
#include "ui/figures/AnimationEvents.h"

#include "engine/scene/Node.h"

COMPONENT(UnlockEffect)

namespace N7::Animation {

COMPONENT(AnimationController)
COMPONENT(AnimationEventNotifier)

void AnimationController::Dissmiss() {
    node->SetActive(false);
}

}  // namespace N7::Animation
