#pragma once

#include <functional>

#include "battle/views/units/CharaFigure.h"

namespace Battle {

// A waykeeper's figure on the enemies' side, for templates that pit one against the party: it always strikes
// to the right, and shows the area of its skill without tinting anybody.
class EnemyPlayerCharaView : public CharaFigure {
public:
    MEMBERS(EnemyPlayerCharaView, CharaFigure)

    // `callback` runs after `delay`; at once when the character has no attack effect.
    void Attack(engine::Node& enemyCharaSpriteRenderRoot, std::function<void()> callback);
    static void ActiveSkill(PlayerChara& pc, std::function<void()> endCallback);  // her cut-in
    static void ShowActiveSkillNotice(PlayerChara& skillUser);
    static void HideActiveSkillNotice(PlayerChara& skillUser);
};

}  // namespace Battle
