#pragma once

#include <functional>

#include "battle/views/ISkillView.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"

namespace Battle {

class Enemy;

// Makes the cut-ins and finds their pictures; one that is missing is logged, and the cut-in plays without.
struct CutIns {
    static N7::Data::Row<N7::Data::MasterCardData> FindCard(int64_t cardId);  // null when it has no row

    // Of the active skill that it uses now. `end` runs exactly once.
    static void Play(PlayerChara& user, std::function<void()> end);
    static void Play(Enemy& user, std::function<void()> end);
    // Of a part of a skill.
    static void Play(BattleObject& user, const SkillCutin& cutin, std::function<void()> end);

    static void ShowInline(PlayerChara& user, const PassiveSkillInfo& skill);
    static void ShowKillingBonus(int killCount, float expFactor);
};

}  // namespace Battle
