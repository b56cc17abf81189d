#pragma once

#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "server/Calendar.h"
#include "server/Game.h"

namespace server {

// A call on its way to the function that answers it. Only one is answered at a time. All that it changes is
// on the disk before the reply goes out; when it throws, nothing has changed.
struct Call {
    Game& game;
    Player* player = nullptr;      // whose session it is; may be null in calls that are open to everybody
    std::string name;              // "PUT /my/gifts/7"
    std::string body;              // JSON; of a GET: "{}"
    std::vector<std::string> ids;  // what stands in the place of the path's braces
    int64_t now = 0;               // seconds since 1970
    std::string server;            // this server's address
    std::string version;           // of the application that asks
    std::vector<std::pair<std::string, std::string>> headers;  // to go out with the reply

    // The body as a record, or as engine::Json. What does not fit fails the call.
    template <class T>
    T Read() const {
        return engine::FromJson<T>(body);
    }
    // The number in the place of a brace. Anything else there fails the call.
    int64_t Id(size_t brace = 0) const;

    // For giving to another player than the caller, and for tests inside Server::Change.
    static Call For(Game& game, Player& player) { return {.game = game, .player = &player, .now = game.now}; }
};

// Fails the call with the server's code and a text for the player.
struct Refusal : std::runtime_error {
    Refusal(int status, std::string code, const std::string& message)
        : std::runtime_error(message), status(status), code(std::move(code)) {}

    int status;
    std::string code;
};

// What a call answers: a JSON object, or any record with a member list.
struct Reply {
    template <class T>
    Reply(const T& value) : json(engine::ToJson(value)) {}
    static Reply OfText(std::string json);

    std::string json;
};

// The calls of one family, listed where they are answered:
//
//     const Calls shop{{"GET /shops", GetShops}, {"POST /shops/{id}/products/{id}/transactions", Buy}};
//
// Where two paths fit, the one with fewer braces counts.
class Calls {
public:
    enum Access { Players, Everybody };
    struct Entry {
        std::string_view call;
        Reply (*answer)(Call&);
        Access access = Players;
    };

    Calls(std::initializer_list<Entry> entries);

    // Null when the server has no such call. `ids` are as they stand in the path.
    static const Entry* Find(std::string_view call, std::vector<std::string>& ids);
};

}  // namespace server
