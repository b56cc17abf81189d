#pragma once

#include "battle/views/IPlayerCharaView.h"
#include "battle/views/IPlayerPairView.h"

namespace Battle {

// Makes the views of the player's side. Each is a component of the root of a template; where that is missing,
// and in a battle with plain views, its twin stands in.
struct PlayerViews {
    static constexpr const char* CharaTemplate = "Prefabs/Battle/BattleMain/PlayerCharaView";
    static constexpr const char* PairTemplate = "Prefabs/Battle/BattleMain/PlayerPairView";

    static IPlayerCharaView& MakeChara(PlayerChara& chara);      // below its CharaSpriteRenderRoot
    static IPlayerPairView& MakePair(PlayerPair& pair);          // below the pair
    static IMoveTargetView& MakeMoveTarget(PlayerPair& pair);    // beside the pair
    static ICharaFocusView& MakeFocus(IMoveTargetView& marker);  // below the marker

    static engine::Node& NodeOf(IMoveTargetView& marker);
};

}  // namespace Battle
