#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace Battle {

// The banner that warns of a boss: its CanvasGroup pulses while its node is switched on.
class BattleWarningController : public engine::Component {
public:
    MEMBERS(BattleWarningController, Component)

    void Show();  // also while the last one still fades
    void Hide();  // fades out, then switches the node off

    void OnEnable() override;

private:
    engine::Tween FadeTo(float alpha);

    engine::Tween fading;
};

}  // namespace Battle
