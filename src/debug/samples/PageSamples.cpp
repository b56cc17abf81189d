/*
 * Drives five pages through the page view system with animations of its own. OnCreate lays down
 * the opening path and hooks the animations in, OnStart sets the pages up if that has not
 * happened, and the buttons lead to SwitchTo. Each page gets a random number as its data.
 */
#include "debug/samples/PageSamples.h"

#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"

using N7::View::PageView;

COMPONENT(ExamplePage1)
COMPONENT(PageViewExampleController)

namespace {

constexpr float StepSeconds = 0.5f;
constexpr engine::Vec3 TurnedAway{0, 180, 0};

int PageData() {
    return engine::Random::Range(1, 10000);
}

}  // namespace

// The loader sets the pages up before OnStart: by then the way must be known.
void PageViewExampleController::OnCreate() {
    // The last entry is the page shown; going back from it leads through 2, 1, 3 and 2.
    for (const char* page : {"2", "3", "1", "2", "3"})
        AddPageOverride({page, PageData()});
    for (const auto& page : pages) {
        page->appearAnim.AddListener(CreateAppearAnimation);
        page->dissappearAnim.AddListener(CreateDissapearAnimation);
    }
}

void PageViewExampleController::OnStart() {
    // Skipped when the loader has already done the setup, so it is not done twice.
    if (!PageViewList())
        SetupPageViews();
}

// Matches the node's name, then switches by the page's window id. An unknown name does nothing.
void PageViewExampleController::ChangeScreen(const std::string& baseView) {
    for (const auto& page : pages)
        if (page->node->name == baseView)
            SwitchTo(page->windowId.Id);
}

void PageViewExampleController::SwitchTo(const std::string& pageId) {
    SwitchWindow(pageId, GetCurrentActiveWindow(), PageData());
}

void PageViewExampleController::CreateAppearAnimation(const Setup& setupCallback) {
    setupCallback([](PageView& page) -> engine::Tween {
        // Sets the starting pose first. The steps then run in turn: half a second of turning at
        // scale 0, half a second of growing to 1.
        page.node->SetScale({0, 0, 0});
        page.node->SetRotation(TurnedAway);
        return engine::Sequence(page.node)
            .Append(engine::RotateTo(page.node, {}, StepSeconds))
            .Append(engine::ScaleTo(page.node, 1, StepSeconds));
    });
}

void PageViewExampleController::CreateDissapearAnimation(const Setup& setupCallback) {
    setupCallback([](PageView& page) -> engine::Tween {
        // Starts from the page's present pose and ends in the one from which appearing begins.
        return engine::Sequence(page.node)
            .Append(engine::RotateTo(page.node, TurnedAway, StepSeconds))
            .Append(engine::ScaleTo(page.node, 0, StepSeconds));
    });
}
