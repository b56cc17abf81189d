#pragma once

#include <functional>
#include <string>

#include "network/APIClient.h"

namespace Battle {

// What the player is told when a battle cannot be opened or reported. Each one leaves him a way on.
struct BattleErrorDialogs {
    using Retry = std::function<void()>;

    // Try again, or go back to the title. A blank message tells of a bad connection.
    static void ConfirmRetryNetwork(const std::string& message, Retry retry);
    static void ConfirmRetryNetwork(const pemmit::Network::APIClient::ErrorInfo& error, Retry retry);
    // The server has closed the battle: back to the story map.
    static void AlreadyEnded();
    // A file of the battle is missing: back to the title, which fetches it.
    static void MissingFile();
};

}  // namespace Battle
