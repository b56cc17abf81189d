#pragma once

#include "engine/scene/Node.h"
#include "screens/BackKeyLock.h"

namespace N7::UI {

// While one lives, every tap belongs to the effect and the back key does nothing. The effect and what covers
// the screen for it go with this guard, however the show ends:
//
//     const EffectOnStage onStage(effect.node);
//     co_await FullScreenTap::OnTapObservable();
class EffectOnStage {
public:
    explicit EffectOnStage(engine::Node* effect);
    ~EffectOnStage();
    EffectOnStage(const EffectOnStage&) = delete;
    EffectOnStage& operator=(const EffectOnStage&) = delete;

private:
    const Utils::BackKeyLock backKeyLock;
    engine::Ref<engine::Node> effect;
};

}  // namespace N7::UI
