#include "ui/overlays/EffectOnStage.h"

#include "engine/scene/World.h"
#include "screens/BackKeyManager.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::UI {

EffectOnStage::EffectOnStage(engine::Node* effect) : effect(effect) {
    Utils::BackKeyManager::Instance()->BlockBackKey = true;
    FullScreenTap::ON(true);
}

EffectOnStage::~EffectOnStage() {
    if (effect)
        engine::Destroy(effect);
    FullScreenTap::OFF();
    if (const auto backKey = Utils::BackKeyManager::Instance())
        backKey->BlockBackKey = false;
}

}  // namespace N7::UI
