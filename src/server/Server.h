#pragma once

#include <filesystem>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Json.h"
#include "server/Game.h"

namespace server {

struct Options {
    std::filesystem::path players;  // the database that keeps them; none: they live as long as the server
    std::filesystem::path master;   // folder with the built master tables
    Settings settings;
    std::optional<uint64_t> seed;  // makes all luck and the players' codes repeat
    int port = 0;                  // 0: any that is free
};

// What befalls a call instead of its answer, or before it.
struct Fault {
    double delay = 0;     // seconds until the call is looked at
    bool silent = false;  // it never is
    int status = 0;       // it fails with this status, and with the code and message
    std::string code;
    std::string message;
    int times = std::numeric_limits<int>::max();  // how many calls are hit
    bool afterwards = false;  // the call counts first: only its reply is lost, or fails with the status
    std::string reply;        // it is not looked at, and this JSON comes back with status 200
    bool cut = false;         // it counts, and the line breaks in the middle of its reply
};

// A stage in the life of a call.
struct Moment {
    enum Stage { Arrived, Refused, Answered, Stored };

    Stage stage;
    std::string_view kind;           // "PUT /my/gifts/{id}"
    std::string_view why;            // it was refused
    const Player* player = nullptr;  // as the answer leaves him
    int64_t now = 0;
};

// The game server for one user of this machine: it speaks the real protocol (docs/protocol.md) on 127.0.0.1
// only, from threads of its own. Calls are named like "POST /sessions".
class Server {
public:
    // Throws when the port is taken or the players' file can't be opened; a damaged one is replaced.
    explicit Server(Options options);
    ~Server();

    std::string Address() const;   // "http://127.0.0.1:8080"
    std::string EndPoint() const;  // of the calls, below the address

    // --- For tests and scripts

    // Whether there was such a call since this was last asked.
    bool Saw(const std::string& call);
    int Count(const std::string& call) const;
    // Of the latest such call, deciphered; null when there was none.
    engine::Json Body(const std::string& call) const;

    // Hits the calls of that name or kind, or all calls when it is empty, until Mend. Files and their lists
    // are hit only by name: "GET /resources/banks/adv_se.acb".
    void Break(const std::string& call, Fault fault);
    // Lets the function write each reply anew before it is sent, on the server's threads and one at a time.
    // It gets the kind of call, and must not call the server.
    void Edit(std::function<std::string(std::string_view kind, const std::string& reply)> editor);
    // From now on every reply to the players is held back for up to so many seconds, at random but always the
    // same for a seed: most for a moment, some for long. 0 ends it.
    void BeLate(uint64_t seed, double seconds);
    // Ends all faults. What still waits for an answer fails.
    void Mend();
    void LoseSessions();
    // Tells the function of every call, on the server's threads and one at a time. It must not call the
    // server.
    void Watch(std::function<void(const Moment&)> watcher);
    // Lets the function read and write everything between two calls: `players` holds them all.
    void Change(const std::function<void(Game&)>& change);

    // From now on the time is what it is told, in milliseconds since 1970.
    void SetClock(int64_t milliseconds);
    // The call from that port of this machine waits because of a fault, and its time has not come.
    bool Holds(int port) const;
    // It is at work on a call, maybe on one whose caller has given up.
    bool IsWorking() const;

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

}  // namespace server
