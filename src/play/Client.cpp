/*
 * Sets up one game on one device and drives it, either in real time through Run or frame by frame
 * through Frame and Open. The constructor's order matters: folders first, then the clock, then
 * Connect, which uses both, then the cache and the window. Hidden clients have a virtual clock and
 * open no sound device; with the local server as well, Frame waits for the replies that are due
 * before it moves the world.
 */
#include "play/Client.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "app/Deployment.h"
#include "app/device/Platform.h"
#include "app/device/UrlSchemeAction.h"
#include "assets/BuiltSets.h"
#include "assets/Reading.h"
#include "data/api/ApplicationInitialize.h"
#include "data/api/ScreenServices.h"
#include "data/player/UserGameData.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Heap.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/draw/Screen.h"
#include "engine/io/Http.h"
#include "engine/io/Sound.h"
#include "screens/SceneTransfer.h"
#include "server/Resources.h"
#include "server/daily/CheckIn.h"

using N7::Scene::SceneTransfer;

namespace play {
namespace {

constexpr std::string_view title = "ブリンドルウェイ";
// A clock that jumped (sleep, debugger) must not let the game leap.
constexpr double longestFrame = 0.25;
constexpr std::chrono::milliseconds longestWait{60'000};

// Each picture stands equally long: for as many of the display's own as leave 60 a second or more. Also on
// displays that nobody can wait for.
std::chrono::nanoseconds ShortestFrame() {
    // At 144 a second, 144 / 60 gives 2 of the display's pictures: 2/144 s, or 13.9 ms. A rate
    // below 60 counts as 60 and gives 16.7 ms.
    const int rate = std::max(engine::Screen::DisplayRate(), 60);
    return std::chrono::nanoseconds(1'000'000'000) * (rate / 60) / rate;
}

// A Wednesday's noon, wherever the machine stands: far from any change of day.
int64_t SeededStart() {
    // mktime reads this as local time, and tm_isdst -1 leaves summer time to it; its seconds
    // become milliseconds.
    std::tm noon{.tm_hour = 12, .tm_mday = 13, .tm_mon = 0, .tm_year = 2027 - 1900, .tm_isdst = -1};
    return int64_t{std::mktime(&noon)} * 1000;
}

bool IsReturn(const SDL_WindowEvent& event) {
    return event.event == SDL_WINDOWEVENT_RESTORED || event.event == SDL_WINDOWEVENT_MAXIMIZED;
}

// A minimised game sleeps until something happens to it; only its notifications still come.
bool SleepUntil(SDL_Event& event) {
    constexpr int nap = 1000;  // milliseconds
    while (!SDL_WaitEventTimeout(&event, nap))
        Platform::Current().NotifyDue();
    // With true each time, Run stays in its event loop and draws no frame until the window returns
    // or the game quits.
    return true;
}

// Each server knows this device by an identity of its own.
std::string NameOfIdentity(const std::string& server) {
    std::string name = "verdane";
    // a.b:1 becomes a-b-1. The cast is needed because isalnum is undefined for negative chars,
    // which bytes beyond ASCII can be.
    for (const char letter : server)
        name += std::isalnum(static_cast<unsigned char>(letter)) ? letter : '-';
    return name;
}

}  // namespace

Client::PassingFolder::~PassingFolder() {
    // A destructor must not throw, so a failed removal is passed over. An empty path means that no
    // folder was made here.
    std::error_code none;
    if (!path.empty())
        std::filesystem::remove_all(path, none);
}

Client::Client(ClientOptions wanted) : options(std::move(wanted)) {
    engine::Heap::Prepare();
    engine::Content::SetRoots(options.content);
    OpenFolders();
    Platform::Current().TakeUpNotifications();
    if (!options.link.empty())
        UrlSchemeAction::Receive(options.link);
    if (options.seed)
        engine::Random::Seed(*options.seed);
    SDL_SetHint(SDL_HINT_APP_NAME, title.data());  // else sound servers mix it up with other programs
    // Has to precede Connect, which passes this time on to the local server. A seeded hidden run
    // starts at the same local noon each time.
    if (options.hidden)
        engine::Time::SetVirtualWall(options.seed ? SeededStart() : engine::Time::WallMilliseconds());
    else
        engine::Sound::OpenDevice();
    Connect();
    // A server elsewhere can't be asked which calls it holds, so such a client doesn't wait for
    // replies.
    isPatient = options.hidden && localServer;
    if (options.filledCache)
        FillCache();
    // Set before the window opens, since SDL reads them when video starts; 0 keeps a value that
    // the environment already has.
    for (const char* system : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
        SDL_setenv(system, "brindleway", 0);
    engine::Screen::Open(options.width, options.height, title, options.hidden);
}

void Client::OpenFolders() {
    std::filesystem::path folder = options.folder;
    if (folder.empty() && options.hidden) {
        // mkdtemp overwrites the six X in place, so the buffer must be the string's own.
        std::string name = std::filesystem::temp_directory_path() / "verdane_XXXXXX";
        if (!mkdtemp(name.data()))
            throw std::runtime_error("there is no room for the device's files");
        folder = passing.path = name;
    }
    if (!folder.empty())
        engine::Files::SetFolders(folder / "data", folder / "cache");
}

void Client::Connect() {
    auto& address = ApplicationInitialize::ServerConnectSetting::api_server = options.apiServer;
    // Named before the local server's address is filled in, so its identity does not vary with the
    // end point.
    ApplicationInitialize::ServerConnectSetting::user_data_dir = NameOfIdentity(address);
    const bool isElsewhere = !address.empty() || Deployment::Current().apiServer != Deployment().apiServer;
    if (!isElsewhere) {
        server::Options local;
        if (passing.path.empty())
            local.players = engine::Files::Persistent() / "players.db";
        if (const auto tables = engine::Content::Find("master/cards.db.compress"))
            local.master = tables->parent_path();
        local.seed = options.seed;
        local.settings.tutorial = options.tutorial;
        localServer = std::make_unique<server::Server>(std::move(local));
        SetServerClock();
        address = localServer->EndPoint();
    }
    ApplicationInitialize::Initialize();
}

void Client::FillCache() {
    // The constructor and Settle may both call this; the second time there is nothing to do.
    if (std::exchange(isCacheFilled, true))
        return;
    N7::Download::BuiltSets::LinkIntoCache();
    for (const ResourceType type : SharedSets) {
        const std::string set = N7::Download::ResouceTypeExtension::ToString(type);
        GameResourceVersion::Save(server::Resources::Version(set, ""), set);
    }
}

void Client::Settle() {
    if (!localServer)
        throw std::runtime_error("only the local server settles a player");
    FillCache();
    auto& own = N7::LocalData::UserGameData::Instance();
    if (own.Load(true))
        return;  // from an earlier run in this folder
    own.UUID = std::string(64, 'a');
    localServer->Change([&](server::Game& game) {
        const bool hasTutorial = std::exchange(game.settings.tutorial, false);  // his presents are unpacked
        server::Player& player = game.Register(own.UUID, engine::Time::WallSeconds());
        game.settings.tutorial = hasTutorial;
        player.nickname = "はるか";
        player.tutorial = 1000;
        player.terms = game.settings.terms;
        server::SkipTodaysBonus(player, engine::Time::WallSeconds());
        own.UserCode = player.code;
    });
    // UserCode comes from the registration above, so saving has to wait for it.
    own.Save();
    own.Load(true);
}

Client::~Client() {
    engine::Screen::Close();
    engine::Time::SetVirtualWall(0);
}

void Client::Run() {
    using Clock = std::chrono::steady_clock;
    engine::LimitLogToErrors(true);
    auto last = Clock::now(), due = last;
    bool isAway = false;
    const auto leave = [&](bool away) {
        isAway = away;
        world.Pause(away);
        engine::Sound::PauseAll(away);
    };
    while (!world.IsQuitting()) {
        // Nobody waits for a frame that isn't seen.
        const bool standsStill = engine::Screen::StandsStill();
        const auto shortest = standsStill ? std::chrono::milliseconds(1) : ShortestFrame();
        // One late frame is made up for, so that a display of the same rate alone sets the pace.
        due = std::max(due + shortest, Clock::now() - shortest);
        // Example: due 100, shortest 16 and now 150 ms give max(116, 134) = 134. The sleep returns
        // at once, and the older delay is dropped instead of being caught up in a burst.
        std::this_thread::sleep_until(due);
        SDL_Event event;
        while (!world.IsQuitting() && (isAway ? SleepUntil(event) : SDL_PollEvent(&event))) {
            if (event.type == SDL_QUIT)
                world.Quit();
            else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_MINIMIZED)
                leave(true);
            else if (event.type == SDL_WINDOWEVENT && isAway && IsReturn(event.window))
                leave(false);
            else if (event.type == SDL_RENDER_DEVICE_RESET || event.type == SDL_RENDER_TARGETS_RESET)
                engine::Screen::Renew();
            else
                engine::Input::Take(event);
        }
        const auto now = Clock::now();
        // After a nap of ten seconds the world moves on by 0.25.
        const double passed = std::min(std::chrono::duration<double>(now - last).count(), longestFrame);
        last = now;
        // What moves goes on from where the player has seen it last, and lips with what he hears.
        const double seconds = standsStill ? std::min(passed, 0.001) : passed;
        // If 0.1 s passed while the screen stood still, the world gets 0.001 and the sound is told
        // of 0.099; otherwise the difference is 0.
        engine::Sound::CatchUp(passed - seconds);
        world.Frame(seconds);
    }
}

// Calls may leave before the first frame.
void Client::SetServerClock() {
    if (options.hidden && localServer)
        localServer->SetClock(engine::Time::WallMilliseconds() + serverAhead);
}

void Client::Frame(double seconds) {
    SetServerClock();
    N7::Download::Reading::patience = options.hidden ? longestWait : std::chrono::milliseconds(0);
    // Before world.Frame, so that the replies a patient client waits for are in when the world
    // moves.
    WaitForReplies();
    world.Frame(seconds);
    if (afterFrame)
        afterFrame();
}

// Calls are told apart, not counted: the server also holds those that the game has given up.
bool Client::IsReplyDue() const {
    const auto isDue = [this](int port) { return !localServer || !localServer->Holds(port); };
    return std::ranges::any_of(engine::Http::PortsOfUnanswered(), isDue);
}

void Client::WaitForReplies() {
    if (!isPatient)
        return engine::Http::WaitForTraffic(2);
    const auto end = std::chrono::steady_clock::now() + longestWait;
    // A held call is left out of this, or waiting for it would run into the time limit.
    while (IsReplyDue()) {
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("a call is neither answered nor held");
        engine::Http::WaitForTraffic(2);
    }
    // An answered call may still be at work on the server, which has to finish before the frame.
    while (localServer && localServer->IsWorking())
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Client::Open(const std::string& scene) {
    // Clears what an earlier scene left, so that no old transfer is taken for the new one below.
    SceneTransfer::KillAll();
    SceneTransfer::ClearHistory();
    N7::Utils::ScreenServices::Current().dropDialogs();
    bool isThere = false;
    SceneTransfer::LoadSceneSingle(scene, [&](engine::Scene*) { isThere = true; });
    while (!isThere) {
        // The transfer ended without the callback, so no further frame would bring the scene.
        if (!SceneTransfer::SceneIsTransferring())
            throw std::runtime_error("there is no scene " + scene + ", or it can't be read");
        Frame();
    }
    Frame();
}

}  // namespace play
