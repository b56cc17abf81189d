#include "engine/draw/Screen.h"

#include <SDL.h>
#include <SDL_image.h>
#include <dlfcn.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "engine/base/Content.h"
#include "engine/base/Heap.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Font.h"
#include "engine/draw/Picture.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct State {
    Vec2 size{1600, 1080};
    std::optional<Rect> safeArea;
    bool open = false;
    bool isUnfilled = false;  // this frame
};
Global<State> state;

// The window outlives a world: opening one takes longer than most tests. It is never taken apart at the end
// of the program, when the drivers behind it may be gone already.
struct Window {
    SDL_Window* window = nullptr;
    std::unique_ptr<Device> device;
    double asleep = 0;  // seconds that the machine had slept when the device was made; -1: make another
    bool hidden = false;
    bool standsStill = false;  // the last frame was not shown
    std::chrono::steady_clock::time_point stillSince;

    void Close() {
        Picture::isLoadingAhead = false;
        device.reset();
        if (window)
            SDL_DestroyWindow(std::exchange(window, nullptr));
    }
};
Window& shared = *new Window();

Vec2 PixelsOf(SDL_Window* window) {
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(window, &width, &height);
    return Vec2(width, height);
}

// Mesa's driver for machines without a graphics card draws the same pictures, and is there wherever the game
// was built. By EGL it also opens where the X server knows no GLX.
void ChooseSoftwareDriver() {
    for (const char* other : {"LIBGL_DRIVERS_PATH", "MESA_LOADER_DRIVER_OVERRIDE", "GALLIUM_DRIVER"})
        unsetenv(other);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", true);
    if (const char* mesa = "/usr/share/glvnd/egl_vendor.d/50_mesa.json"; std::filesystem::exists(mesa))
        setenv("__EGL_VENDOR_LIBRARY_FILENAMES", mesa, true);
    SDL_SetHintWithPriority(SDL_HINT_VIDEO_X11_FORCE_EGL, "1", SDL_HINT_OVERRIDE);
    SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, "opengles2", SDL_HINT_OVERRIDE);
}

// Opens a window and its device, from nothing. The card's own driver may not work, as after an update of it.
template <class Open>
void OpenOnAnyDriver(Open open) {
    try {
        open();
    } catch (const NoDriver& error) {
        LogWarning(error.what());
        shared.Close();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        ChooseSoftwareDriver();
        // An X server that its last program has left begins anew, and takes nobody meanwhile.
        for (int tries = 20; tries > 0 && SDL_InitSubSystem(SDL_INIT_VIDEO); --tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        open();
    }
}

// Nobody sees it, so its own size does not matter: pictures are drawn into textures.
void OpenHidden() {
    if (shared.device)
        return;
    OpenOnAnyDriver([] {
        if (!SDL_WasInit(SDL_INIT_VIDEO)) {
            SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl+C would only ask the window to close
            SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
            if (SDL_InitSubSystem(SDL_INIT_VIDEO))
                throw std::runtime_error(std::string("nothing can be drawn here: ") + SDL_GetError());
        }
        shared.window = SDL_CreateWindow("", 0, 0, 64, 64, SDL_WINDOW_HIDDEN);
        shared.device = std::make_unique<Device>(shared.window, Vec2(64, 64));
    });
}

constexpr int leastWidth = 568, leastHeight = 320;

// As large as wanted, or as fits beside the desktop's bars and the window's own frame; in the same shape.
Vec2 FitOnDesktop(Vec2 wanted) {
    constexpr int frame = 48;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room))
        return wanted;
    return wanted * std::min({1.0f, room.w / wanted.x, (room.h - frame) / wanted.y});
}

void SetIcon(SDL_Window* window) {
    const auto file = Content::Find("art/title/icon.png");
    if (SDL_Surface* const icon = file ? IMG_Load(file->c_str()) : nullptr) {
        SDL_SetWindowIcon(window, icon);
        SDL_FreeSurface(icon);
    }
}

// Xlib ends a program whose request is refused, as where OpenGL can't be opened, unless somebody listens.
void BearXErrors() {
    using Listener = int (*)(void*, void*);
    void* const xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    if (void* const listen = xlib ? dlsym(xlib, "XSetErrorHandler") : nullptr)
        reinterpret_cast<Listener (*)(Listener)>(listen)([](void*, void*) { return 0; });
}

// How long the machine has slept since it started.
double SecondsAsleep() {
    const auto seconds = [](clockid_t clock) {
        timespec now{};
        clock_gettime(clock, &now);
        return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
    };
    return seconds(CLOCK_BOOTTIME) - seconds(CLOCK_MONOTONIC);
}

void MakeDevice() {
    shared.device.reset();
    shared.asleep = SecondsAsleep();
    shared.device = std::make_unique<Device>(shared.window, PixelsOf(shared.window));
}

void OpenWindow(int width, int height, std::string_view title) {
    // Wayland doesn't tell who is minimised, and may leave a window without a frame. The variable
    // SDL_VIDEODRIVER wins.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland,kmsdrm");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO))
        throw NoDisplay(std::string("there is no display: ") + SDL_GetError());
    BearXErrors();
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    const bool isUnseen = driver == "offscreen" || driver == "dummy";
    const Vec2 size = isUnseen ? Vec2(width, height) : FitOnDesktop(Vec2(width, height));
    shared.window = SDL_CreateWindow(
        std::string(title).c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
        static_cast<int>(size.y), SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!shared.window)
        throw NoDriver(std::string("no window: ") + SDL_GetError());  // Wayland asks the driver for it
    SDL_StopTextInput();  // SDL begins with it: the first keys would go to an input method
    SetIcon(shared.window);
    SDL_SetHint(SDL_HINT_RENDER_VSYNC, "1");
    MakeDevice();
}

void ExpectManyFrames() {
    Heap::Prepare();
    if (shared.device->DrawsInOwnMemory())
        Heap::HoldPictures();
    Picture::isLoadingAhead = true;
}

void TakeSize(Vec2 size) {
    if (size == state->size)
        return;
    state->size = size;
    Canvas::FitAll();
}

void DrawFrame() {
    constexpr std::chrono::milliseconds longestStill{150};
    const auto now = std::chrono::steady_clock::now();
    const bool stoodStill = std::exchange(shared.standsStill, false);
    if (!stoodStill)
        shared.stillSince = now;
    const bool mayStand = now - shared.stillSince < longestStill;
    if (std::exchange(state->isUnfilled, false) && mayStand) {
        shared.standsStill = true;
        return;
    }
    DrawList& list = DrawList::Current();
    list.Draw(*shared.device, nullptr, false);
    shared.standsStill = stoodStill && mayStand && list.LacksPictures();
    if (shared.standsStill)
        shared.device->Read({1, 1});  // or the driver would pile the frames up
    else
        shared.device->Show();
}

}  // namespace

void Screen::Open(int width, int height, std::string_view title, bool hidden) {
    state->open = true;
    if (hidden) {
        if (!shared.hidden)
            shared.Close();
        shared.hidden = true;
        TakeSize(Vec2(width, height));
        return;
    }
    shared.Close();
    shared.hidden = false;
    Font::ExpectText();
    OpenOnAnyDriver([=] { OpenWindow(width, height, title); });
    ExpectManyFrames();
    // Only now: a renderer may make the window anew, which forgets its limits.
    SDL_SetWindowMinimumSize(shared.window, leastWidth, leastHeight);
    SDL_ShowWindow(shared.window);
    TakeSize(PixelsOf(shared.window));
    World::Current().On(Stage::Input, [] {
        if (shared.window)
            TakeSize(PixelsOf(shared.window));
    });
    World::Current().On(Stage::Draw, [isFirst = true]() mutable {
        if (!shared.window)
            return;
        // Some cards lose their memory meanwhile.
        if (!shared.device || SecondsAsleep() - shared.asleep > 0.5)
            MakeDevice();
        if (!std::exchange(isFirst, false))  // the first picture comes without delay
            shared.device->MakeUsualRoom();
        DrawFrame();
    });
}

void Screen::Renew() {
    shared.asleep = -1;
}

void Screen::Close() {
    shared.Close();
    state->open = false;
}

bool Screen::IsOpen() {
    return state->open;
}

Vec2 Screen::Size() {
    return state->size;
}

void Screen::Resize(int width, int height) {
    if (shared.window && !shared.hidden)
        SDL_SetWindowSize(shared.window, width, height);
    else
        TakeSize(Vec2(width, height));
}

void Screen::WaitForMore() {
    state->isUnfilled = true;
}

bool Screen::StandsStill() {
    return shared.standsStill;
}

int Screen::DisplayRate() {
    SDL_DisplayMode mode;
    const bool isKnown =
        shared.window && !SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(shared.window), &mode);
    return isKnown ? mode.refresh_rate : 0;
}

Vec2 Screen::FromWindow(Vec2 point) {
    int width = 0, height = 0;
    if (shared.window && !shared.hidden)
        SDL_GetWindowSize(shared.window, &width, &height);
    const Vec2 scale = width > 0 && height > 0 ? Vec2(Size().x / width, Size().y / height) : Vec2(1, 1);
    return {point.x * scale.x, Size().y - point.y * scale.y};
}

Rect Screen::SafeArea() {
    return state->safeArea.value_or(Rect{{}, Size()});
}

void Screen::SetSafeArea(Rect area) {
    state->safeArea = area;
}

void Screen::DrawUnseen() {
    OpenHidden();
    if (!Picture::isLoadingAhead)
        ExpectManyFrames();
    Device& device = *shared.device;
    SDL_Texture* const frame = device.Target("frame", Size());
    DrawList::Current().Draw(device, frame, true);
    device.Begin(frame, Size());
    device.Read({1, 1});  // or the driver would pile the frames up
    device.Begin(nullptr, Size());
}

bool Screen::SavePicture(std::string_view path) {
    try {
        if (shared.hidden || !shared.device)
            OpenHidden();
        Device& device = *shared.device;
        const Vec2 size = Size();
        SDL_Texture* const frame = device.Target("frame", size);
        DrawList::Current().Draw(device, frame, true);
        device.Begin(frame, size);
        Pixels pixels = device.Read(size);
        device.Begin(nullptr, size);
        for (size_t i = 3; i < pixels.bytes.size(); i += 4)
            pixels.bytes[i] = 255;
        SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
            pixels.bytes.data(), pixels.width, pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
        const std::string file(path);
        const int failed = file.ends_with(".jpg") ? IMG_SaveJPG(surface, file.c_str(), 80)
                                                  : IMG_SavePNG(surface, file.c_str());
        SDL_FreeSurface(surface);
        if (failed)
            throw std::runtime_error(SDL_GetError());
        return true;
    } catch (const std::exception& error) {
        LogError("picture " + std::string(path) + ": " + error.what());
        return false;
    }
}

}  // namespace engine
