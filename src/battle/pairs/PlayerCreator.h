#pragma once

#include "battle/pairs/PlayerCharaInfo.h"

namespace Battle {

class PlayerChara;
class PlayerPair;

// Puts pairs and their characters on the field.
struct PlayerCreator {
    // The deck of the battle's set-up on its start cells; in a continued battle with the saved levels.
    static void CreatePlayers();
    // One pair with its markers, some way to the right of its cell. Null when `info` is empty.
    static PlayerPair* CreatePlayerPair(const PlayerCharaInfos& info, int gameX, int gameY, int sortOrder,
                                        int pairId, int ownerId, bool isRespawn);
    // For the pair's own set-up. Only a front character gets a special attack.
    static PlayerChara& CreatePlayerChara(const PlayerCharaInfo& info, int sortOrder, bool isFront);
};

}  // namespace Battle
