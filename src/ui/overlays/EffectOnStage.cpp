/*
 * The constructor turns on a modal FullScreenTap; the destructor destroys the effect, if it is
 * still there, and turns the tap off.
 */
#include "ui/overlays/EffectOnStage.h"

#include "engine/scene/World.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::UI {

EffectOnStage::EffectOnStage(engine::Node* effect) : effect(effect) {
    FullScreenTap::ON(true);
}

EffectOnStage::~EffectOnStage() {
    if (effect)
        engine::Destroy(effect);
    FullScreenTap::OFF();
}

}  // namespace N7::UI
