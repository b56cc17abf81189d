#pragma once

#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "play/Client.h"
#include "play/Holdings.h"

namespace play {

// Keeps the books on the one player of a script: which call changed what he owns. They lie beside the
// device's files, a line for each call, and outlive a killed game. All checks throw StepError.
class Audit {
public:
    // Where books lie already, the clocks go on from their last line, and the server must have what they say.
    explicit Audit(Client& client);
    ~Audit();

    void CheckNothingRefused();  // since the last time
    // The device has the account that it always had, and its cache says what the server knows.
    void CheckCache();

    // From the next call of that kind on, no kind of call may change what he owns twice.
    void CountFrom(const std::string& kind);
    void CheckNothingCountedTwice();
    int Arrivals();  // of that kind, since then

    // The program ends by SIGKILL in the middle of a call: each has one moment before its changes are stored,
    // and one after.
    void KillAtMoment(int count);

private:
    struct Line {
        std::string moment, kind;
        int64_t time = 0;
        std::string player;
        std::optional<Holdings> holdings;  // when the call changed them
        RECORD(Line, moment, kind, time, player, holdings)
    };

    void TakeUp();
    void Hear(const server::Moment& moment);
    void Write(const Line& line) const;

    server::Server& server;
    const std::filesystem::path books;

    std::mutex lock;  // for all below: the server's threads write
    std::string account;
    Holdings holdings;
    std::vector<std::string> refused;
    std::string countedKind;
    int arrivals = 0;
    std::map<std::string, std::vector<std::string>> changes;  // by kind of call
    int momentsToLive = 0;
};

}  // namespace play
