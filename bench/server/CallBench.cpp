// Makes the same call, over HTTP and onto the disk, to a server with 10,000 players and to one with a single
// player, in turns. The goal is a "timesOnePlayer" of at most 1.5.
#include <benchmark/benchmark.h>
#include <httplib.h>

#include <chrono>

#include "app/Deployment.h"
#include "engine/base/Content.h"
#include "gk/ODF.h"
#include "server/Secrets.h"
#include "server/Server.h"
#include "tests/TempFolder.h"

namespace {

// A server with so many players, one of whom has a session.
class Town {
public:
    Town(const std::filesystem::path& file, int players)
        : server({.players = file, .master = BUILT_CONTENT "/master"}) {
        server.Change([&](server::Game& game) {
            // The player with the session is registered after the loop, hence the start at 1:
            // 10'000 players take 9,999 turns here, a single player none.
            for (int i = 1; i < players; ++i)
                game.Register(server::Secrets::Make(64), game.now);
            // The session's id, token and key are kept outside the change, since every later
            // request needs them: the headers identify the caller, and the key seals the bodies in
            // Write.
            const std::string id = game.OpenSession(game.Register(server::Secrets::Make(64), game.now));
            key = game.sessions[id].key;
            headers = {{"Cookie", "game=" + id}, {"X-CSRF-Token", game.sessions[id].token}};
        });
        const Deployment deployment = Deployment::Current();
        headers.insert(
            httplib::make_basic_authentication_header(deployment.basicAuthId, deployment.basicAuthPassword));
        // Otherwise small packets may be held back to be sent together, and that wait would count
        // as time of the call.
        client.set_tcp_nodelay(true);
    }

    httplib::Result Read() { return client.Get("/api/v1/my/header", headers); }

    httplib::Result Write() {
        // The counter gives each call a body of its own, from {"token":"1"} upwards, so that no
        // write repeats the value before it.
        const std::string body = R"({"token":")" + std::to_string(++written) + "\"}";
        const auto sealed = gk::ODF(gk::Vantorik(key)).Encode(gk::AsBytes(body), gk::ENCODE::VANTORIK);
        return client.Post("/api/v1/my/push_token", headers, std::string(gk::AsText(sealed)),
                           "application/x-gk-json");
    }

private:
    // Must stand before the client, whose initializer asks the server for its address: members are
    // built in the order of their declaration.
    server::Server server;
    httplib::Client client{server.Address()};
    httplib::Headers headers;
    std::string key;
    int written = 0;
};

void Call(benchmark::State& state, httplib::Result (Town::*call)()) {
    using Clock = std::chrono::steady_clock;
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    // Declared before the towns, so that it is destroyed after them and their databases keep their
    // folder while the servers run.
    const TempFolder folder;
    Town many(folder.path / "many.db", 10'000), one(folder.path / "one.db", 1);
    const auto time = [&](Town& town) {
        const auto start = Clock::now();
        // A call that got no response has no status to look at, so the reply itself is tested
        // first.
        if (const auto reply = (town.*call)(); !reply || reply->status != 200)
            state.SkipWithError("the call failed");
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    double withMany = 0, withOne = 0;
    for (auto _ : state) {
        // The towns take turns within each iteration, so that a slow spell of the machine weighs
        // on both sums. Only the large town's time is reported as the iteration's.
        const double seconds = time(many);
        withMany += seconds;
        withOne += time(one);
        state.SetIterationTime(seconds);
    }
    // A ratio of sums: 3 seconds against 2 give 1.5.
    state.counters["timesOnePlayer"] = withMany / withOne;
}
BENCHMARK_CAPTURE(Call, Reading, &Town::Read)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(2000);
BENCHMARK_CAPTURE(Call, Writing, &Town::Write)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(2000);

}  // namespace
