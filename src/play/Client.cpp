#include "play/Client.h"

#include <SDL.h>

#include <chrono>

#include "app/UrlSchemeAction.h"
#include "data/api/ApplicationInitialize.h"
#include "engine/Content.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "engine/Sound.h"
#include "engine/Time.h"

namespace play {
namespace {

constexpr std::string_view title = "ブリンドルウェイ";
// A clock that jumped (sleep, debugger) must not let the game leap.
constexpr double longestFrame = 0.25;

}  // namespace

Client::Client(ClientOptions wanted) : options(std::move(wanted)) {
    engine::Content::SetRoots(options.content);
    if (!options.folder.empty())
        engine::Files::SetFolders(options.folder / "data", options.folder / "cache");
    if (!options.link.empty())
        UrlSchemeAction::Receive(options.link);
    if (options.hidden)
        engine::Time::SetVirtualWall(engine::Time::WallMilliseconds());
    else
        engine::Sound::OpenDevice();
    engine::Screen::Open(options.width, options.height, title, options.hidden);
    ApplicationInitialize::Initialize();
    if (!options.scene.empty())
        Open(options.scene);
}

Client::~Client() {
    engine::Screen::Close();
    engine::Time::SetVirtualWall(0);
}

void Client::Run() {
    using Clock = std::chrono::steady_clock;
    auto last = Clock::now();
    while (!world.IsQuitting()) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) {
            if (event.type == SDL_QUIT)
                world.Quit();
            else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_MINIMIZED)
                world.Pause(true);
            else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_RESTORED)
                world.Pause(false);
            else
                engine::Input::Take(event);
        }
        const auto now = Clock::now();
        const double passed = std::chrono::duration<double>(now - last).count();
        last = now;
        world.Frame(std::min(passed, longestFrame));
    }
}

void Client::Frame(double seconds) {
    engine::Http::WaitForTraffic(2);
    world.Frame(seconds);
}

void Client::Open(const std::string& scene) {
    const auto load = engine::Scenes::Load(scene);
    while (!load.IsDone())
        Frame();
    if (!load.Error().empty())
        throw std::runtime_error(load.Error());
    Frame();
}

}  // namespace play
