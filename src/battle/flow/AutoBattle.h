#pragma once

#include "engine/scene/Routine.h"

namespace Battle {

class PlayerPair;

// Moves the pairs when the player doesn't: against the foremost enemy of each line, and the others up to the
// front. It uses no special attacks.
struct AutoBattle {
    static engine::Routine Run();  // a pass at once, then one every five seconds
    static void Pass();

    // Sends the pair to a cell, or at the enemy who stands there. Nobody moves to a cell that a pair holds.
    static void MovePos(int px, int py, PlayerPair& movePair);
    // To the foremost free cell of its line, if that lies before it.
    static void MoveEmptyPoint(PlayerPair& pair);
};

}  // namespace Battle
