/*
 * Hands a pair's points to Drops as type SP, with the pair's id and present position; SetUp must
 * run first, because `owner` supplies both.
 */
#include "battle/views/plain/PlainPlayerPairView.h"

#include "battle/items/Drops.h"
#include "battle/pairs/PlayerPair.h"

namespace Battle {

COMPONENT(PlainPlayerPairView)
COMPONENT(PlainMoveTargetView)
COMPONENT(PlainCharaFocusView)

void PlainPlayerPairView::SetUp(PlayerPair& pair) {
    owner = &pair;
}

void PlainPlayerPairView::ViewDropExpPoint(float point, std::function<void()> arrived) {
    Drops::ViewDropExpPoint(point, DropExpType::SP, owner->PairId, owner->Position(), std::move(arrived));
}

}  // namespace Battle
