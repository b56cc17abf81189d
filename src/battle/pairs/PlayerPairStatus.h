#pragma once

#include "battle/kernel/BattleObject.h"
#include "battle/pairs/PlayerCharaInfo.h"

namespace Battle {

// What the two characters of a pair have in common.
class PlayerPairStatus : public BattleObject {
public:
    int CurrentHp() const { return currentHp; }  // may be below 0

    int BattleLevel = 1;
    BattleMain::AttributeType AttributeType{};  // the front card's
    int LevelUpCost = 0;
    int Exp = 0;                // towards the next level
    engine::Vec2 HomePosition;  // of the cell it stands on or returns to
    PlayerCharaInfos charaInfos;

protected:
    int currentHp = 0;
};

}  // namespace Battle
