#pragma once

#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "screens/SceneRootController.h"

namespace Battle::BattleResult {

// What the screens after a win and after a defeat share: an opening, and the way into the battle again.
class BattleResultController : public N7::Scene::SceneRootController {
public:
    engine::Ref<engine::Animator> resultAnimator;
    MEMBERS(BattleResultController, SceneRootController, required(resultAnimator))

    virtual void OnAnimationFinish() { waitAnimation = false; }

protected:
    static void ShowDialogsAboveBattle();
    static void FinalizeBattleScene();
    static void OnRetryBattle();

    bool waitAnimation = true;
};

}  // namespace Battle::BattleResult
