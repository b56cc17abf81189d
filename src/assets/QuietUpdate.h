#pragma once

#include "assets/GameResourceVersion.h"

// Brings the game's own files up to date while the player waits, without a screen of its own.
struct QuietUpdate {
    // Answers false once everything is there. Fits GameResourceVersion::source.
    static void Run(ResourceType type, const GameResourceVersion::Answer& callback,
                    const GameResourceVersion::Failed& errorCallback);
};
