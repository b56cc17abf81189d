#pragma once

#include <string>

namespace N7 {

struct ApplicationVersion {
    static constexpr const char* Number = "2.15.0";  // servers refuse versions that are too old
};

}  // namespace N7

// Readies the ciphers, the connection to the game server and the player's identity, before the first scene.
struct ApplicationInitialize {
    // Throws when the cipher library is not the one the game was built against.
    static void Initialize();

    // The title asks the portal site's page for the identity. Only the debug scene turns it on.
    static inline bool loginModeVELK = false;

    struct ServerConnectSetting {
        static inline std::string user_data_dir = "verdane";  // begins the names of the player's files

        // The game server's address; empty: the deployment's.
        static inline std::string api_server;

        // Connects to the server, with the built-in key and the identity that belongs to it.
        static void ChangeConnectDistination();
    };
};
