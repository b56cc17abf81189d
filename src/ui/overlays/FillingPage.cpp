/*
 * Asks the screen to wait with the next picture while something may still be missing. Begin opens
 * a window that reaches two frames ahead, and Follow, run in each LateUpdate, renews it or lets it
 * run out. Scenes, FillingPage objects, taps, new dialogs and changes of the busy state open it.
 */
#include "ui/overlays/FillingPage.h"

#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "screens/Neighbours.h"

using engine::Input;
using engine::Screen;
using engine::Time;

namespace {

class Filling {
public:
    std::vector<const FillingPage*> pages;

    void Begin() { lastFrame = Time::frame + 2; }

    void Follow() {
        if (isAsking && !Screen::StandsStill()) {  // it takes long
            // With lastFrame at 0, being busy can't renew the window by itself; it takes a new
            // event to open it again.
            lastFrame = 0;
            pages.clear();
        }
        const auto& neighbours = N7::Scene::Neighbours::Instance();
        const bool isBusy = neighbours.IsBusy(), isFilling = isBusy || !pages.empty();
        const bool isNewDialog = neighbours.dialogs && neighbours.dialogs->TopShownAt() == Time::frame;
        // The exchange stands first so that wasBusy is kept up in every frame. After a tap in
        // frame 100 the window lasts through 102; while calls run or pages live, each frame inside
        // it pushes the end further.
        if (isBusy != std::exchange(wasBusy, isBusy) || (isFilling && Time::frame <= lastFrame) ||
            isNewDialog || HasTapped())
            Begin();
        isAsking = Time::frame <= lastFrame && !Input::IsDown();
        if (isAsking)
            Screen::WaitForMore();
    }

private:
    static bool HasTapped() {
        return Input::WentUp() && engine::EventSystem::IsSamePlace(Input::PressPosition(), Input::Position());
    }

    int64_t lastFrame = 0;  // in which something may be missing
    bool wasBusy = false, isAsking = false;
};
engine::Global<Filling> filling;

const engine::EachScene begin([](const engine::Scene&) { filling->Begin(); });
const engine::EachWorld follow(engine::Stage::LateUpdate, [] { filling->Follow(); });

}  // namespace

FillingPage::FillingPage() {
    filling->pages.push_back(this);
    filling->Begin();
}

FillingPage::~FillingPage() {
    std::erase(filling->pages, this);
    filling->Begin();
}
