/*
 * Fills one result row with the fighter's name, looked up from the character type of its card.
 */
#include "features/quests/result/UnitResult.h"

#include "battle/kernel/BattleConstants.h"

namespace Battle::BattleResult {

COMPONENT(UnitResult)

void UnitResult::Setup(const N7::Data::BattleCardData& info) {
    unitName->text = BattleConstants::CharaName(info.base_info.character_type);
    unitLv->text = "XX";
}

}  // namespace Battle::BattleResult
