#pragma once

#include "play/Client.h"
#include "play/Steps.h"
#include "tests/Errors.h"
#include "tests/play/Witness.h"

// The whole client, played by a test: no window, a clock that moves with the frames, files and a game server
// of its own. In a folder that the test names, a second one finds what the first one left.
class Play : public play::Client, public play::Steps {
public:
    explicit Play(int width = 1600, int height = 1080, std::filesystem::path folder = {})
        : Client({.width = width,
                  .height = height,
                  .hidden = true,
                  .content = {BUILT_CONTENT, "content"},
                  .folder = std::move(folder),
                  .filledCache = true,
                  .seed = 1}),
          Steps(static_cast<Client&>(*this)) {
        // Tests of the login bonus switch it on.
        server.Change([](server::Game& game) { game.settings.loginBonuses = false; });
    }
    explicit Play(play::ClientOptions options)
        : Client(std::move(options)), Steps(static_cast<Client&>(*this)) {
        // Tests of the login bonus switch it on.
        server.Change([](server::Game& game) { game.settings.loginBonuses = false; });
    }
    explicit Play(std::filesystem::path folder) : Play(1600, 1080, std::move(folder)) {}

    using Client::Open;
    using Steps::Run;

    server::Server& server = *LocalServer();

private:
    Witness witness{*this};
};
