#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/World.h"

namespace play {

struct ClientOptions {
    int width = 1600, height = 1080;
    bool hidden = false;  // no window, no sound device, a clock that moves with the frames
    std::vector<std::filesystem::path> content{"content"};
    std::filesystem::path folder;  // where the device keeps its files; empty: the user's own
    std::string scene;             // empty: nothing is opened
    std::string link;              // a link into the game that started it: verdane://...
};

// The whole program: its world, its screen and all that runs beside it.
class Client {
public:
    explicit Client(ClientOptions options);
    ~Client();

    // Runs until the player closes the window.
    void Run();
    // A frame of a hidden client; gives requests on their way a moment to arrive.
    void Frame(double seconds = 1.0 / 60);
    // Starts a scene in place of all others, and runs frames until it is there.
    void Open(const std::string& scene);

private:
    ClientOptions options;
    engine::World world;
};

}  // namespace play
