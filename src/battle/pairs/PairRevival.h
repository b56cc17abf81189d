#pragma once

namespace Battle {

class GameControllerGlobalState;
class PlayerPair;

// Brings fallen pairs back: after 20 seconds, and 10 more for each earlier death of the same card. The
// waiting list, the death counts and the rule lie in the flow's global state. Both do nothing once the battle
// is cleared.
struct PairRevival {
    // When a pair has reported its death.
    static void Begin(GameControllerGlobalState& battle, const PlayerPair& pair);
    // In each frame in which the clock runs. At most one pair comes back in a frame.
    static void Update(GameControllerGlobalState& battle);
};

}  // namespace Battle
