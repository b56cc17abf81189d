#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace server {
struct Player;
}

namespace play {

// What a player owns, as numbers by name: "purse/coins", "cards/7/level", "snacks/1". None of them is 0.
using Holdings = std::map<std::string, int64_t>;

Holdings HoldingsOf(const server::Player& player);

// A line for each number that differs; empty when they are the same.
std::string Differences(const Holdings& first, const Holdings& second);

// The same between the client's cache and the player on the server, for the lists that the client has.
std::string CacheDifferences(const server::Player& player, int64_t now);

}  // namespace play
