#pragma once

#include <optional>

#include "data/player/FriendData.h"
#include "server/Calls.h"

// Other players: real ones, and the residents of content/server/friends/residents.csv, who keep a new server
// from being empty. Both go by their public code.

namespace server {

struct Friends {
    static constexpr auto key = "friends";
    bool Has(const std::string& code) const { return std::ranges::count(codes, code) > 0; }
    static bool HasRoom(const Player& player);
    // For the caller and that person, who has always room when he is a resident.
    static bool BothHaveRoom(Call& call, const std::string& code);

    std::vector<std::string> codes;
    RECORD(Friends, codes)
};

struct People {
    static std::vector<std::string> Residents();
    static bool IsResident(const std::string& code);
    // As the caller sees him, with the pair that leads the deck he fought with last. Nothing for an unknown
    // code.
    static std::optional<N7::Data::FriendPropertyData> Describe(Call& call, const std::string& code);
};

// Lets the residents do what is due: those whom the caller has asked become his friends, others ask him.
void HearResidents(Call& call);

}  // namespace server
