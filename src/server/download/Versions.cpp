#include "server/Calls.h"
#include "server/Resources.h"

// Which files the game should have.

namespace server {
namespace {

// The game asks for its own set at the title, and goes on only with the tables of this server. Each story
// asks for one, too.
Reply GetVersion(Call& call) {
    if (call.player && call.ids.at(0) == "game")
        call.player->tables = call.game.tables;
    return Resources::Version(call.ids.at(0), call.server);
}

const Calls resources{{"GET /resource_versions/{id}", GetVersion, Calls::Everybody},
                      {"GET /resource_versions/scenario/{id}", GetVersion, Calls::Everybody}};

}  // namespace
}  // namespace server
