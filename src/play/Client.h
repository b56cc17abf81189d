#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/World.h"
#include "server/Server.h"

namespace play {

struct ClientOptions {
    int width = 1600, height = 1080;
    bool hidden = false;  // no window, no sound device, a clock that moves with the frames
    std::vector<std::filesystem::path> content{"content"};
    // Where the device keeps its files, and the local server its players. Empty: the user's own folders; for
    // a hidden client folders that end with it.
    std::filesystem::path folder;
    std::string apiServer;     // instead of the local server's
    bool tutorial = false;     // the local server leads new players through it
    std::string link;          // a link into the game that started it: verdane://...
    bool filledCache = false;  // it begins with all files of the shared sets
    // Chance, also the local server's, begins so; a hidden client's clock begins at noon of a certain day.
    std::optional<uint64_t> seed;
};

// The whole program: its world, its screen, its game server and all that runs beside them.
class Client {
public:
    explicit Client(ClientOptions options);
    ~Client();

    // Runs until the player closes the window.
    void Run();
    // A frame of a hidden client. Game time stands still until all files are read and all replies have come
    // that the local server does not hold back on purpose: a run repeats on any machine, however busy.
    void Frame(double seconds = 1.0 / 60);
    // Starts a scene in place of all others, and runs frames until it is there.
    void Open(const std::string& scene);

    // Gives the device all files of the shared sets, as if it had downloaded those of the local server.
    void FillCache();
    // Makes this the device of a player who has a name, all files and the tutorial behind him, and nothing
    // waiting for him today: a tap on the title leads straight home. Needs the local server.
    void Settle();

    // Null when the game talks to another one.
    server::Server* LocalServer() const { return localServer.get(); }
    int64_t serverAhead = 0;  // milliseconds by which its clock differs from the device's
    // Frames wait for replies. Off where another server than the local one may stay silent.
    bool isPatient = false;
    std::function<void()> afterFrame;

private:
    struct PassingFolder {
        std::filesystem::path path;
        ~PassingFolder();
    };

    void OpenFolders();
    void Connect();
    void SetServerClock();
    bool IsReplyDue() const;
    void WaitForReplies();

    ClientOptions options;
    bool isCacheFilled = false;
    PassingFolder passing;
    std::unique_ptr<server::Server> localServer;
    engine::World world;
};

}  // namespace play
