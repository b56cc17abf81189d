#pragma once

#include "assets/GameResourceVersion.h"

// Brings the game's own files up to date while the player waits, without a screen of its own, as long as that
// doesn't take long.
struct QuietUpdate {
    // More than this is left to the download screen, which asks first.
    static inline int64_t MostBytes = 10 << 20;

    // Answers false once everything is there, true when there is more. Fits GameResourceVersion::source.
    static void Run(ResourceType type, const GameResourceVersion::Answer& callback,
                    const GameResourceVersion::Failed& errorCallback);
};
