#pragma once

#include <functional>

#include "battle/views/ISkillView.h"

namespace Battle {

class Enemy;

// Makes the cut-ins and finds their pictures; one that is missing is logged, and the cut-in plays without.
struct CutIns {
    // Of the active skill that it uses now. `end` runs exactly once, when the pictures have ended; that may be
    // a frame sooner or later, so the battle itself goes by its plain views' time.
    static void Play(PlayerChara& user, std::function<void()> end = [] {});
    static void Play(Enemy& user, std::function<void()> end = [] {});
    // Of a part of a skill.
    static void Play(BattleObject& user, const SkillCutin& cutin, std::function<void()> end = [] {});

    static void ShowInline(PlayerChara& user, const PassiveSkillInfo& skill);
    static void ShowKillingBonus(int killCount, float expFactor);
};

}  // namespace Battle
