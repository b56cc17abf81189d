#pragma once

#include <functional>

#include "engine/scene/Routine.h"

namespace N7::Sortie {

// The way from the chosen stage into its battle, and back from there.
struct Departure {
    using Action = std::function<void()>;

    // The last question; after a yes the chosen stage begins, with its story unless that is skipped. A battle
    // that was never ended there may begin anew: it is paid for.
    static void OnReadyToAttack(bool scenarioSkip, Action cancel, bool beginsAnew = false);
    // Whether a battle that was never ended may be given up.
    static void OnReadyToOverwrite(Action sucess, Action cancel);
    // Whether the battle that was never ended, on the chosen stage, shall begin anew: it is paid for.
    static void OnReadyToBeginAnew(Action sucess, Action cancel);
    static void ChangeToBattle();
    static void OnReturnFromBattle();

    // From now on the map opens on the chosen stage, though the player may have looked at others since.
    static void SetOut(bool skipsStories);

private:
    static engine::Routine AskToAttack(bool scenarioSkip, Action cancel, bool beginsAnew);
    static engine::Routine BattleTransition();
};

}  // namespace N7::Sortie
