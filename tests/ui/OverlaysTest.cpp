/*
 * Checks the layers that lie over a screen: covers that swallow touches, loading signs, the hold
 * on drawing while a page fills, and fades. The usual way is to switch a layer on, tap a button
 * beneath it and count which side heard the tap. Several layers are reached through static calls,
 * so their state passes from one step to the next and the order of the calls is part of what is
 * tested. Tests that set the time scale to 0 show that an effect runs on while the game stands
 * still, and they set it back to 1 at the end.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "screens/SceneRootController.h"
#include "tests/Waiting.h"
#include "tests/engine/Touch.h"
#include "ui/overlays/BlockInputManager.h"
#include "ui/overlays/FadeEffectView.h"
#include "ui/overlays/FillingPage.h"
#include "ui/overlays/FullScreenTap.h"
#include "ui/overlays/LoadingControl.h"
#include "ui/overlays/LoadingEffect.h"
#include "ui/overlays/LoadingManager.h"
#include "ui/overlays/UILoading.h"

using N7::UI::FullScreenTap;
using N7::Utils::UILoading;
using testing::ElementsAre;

TEST(LoadingManager, CoversTheScreenUntilTheFirstHide) {
    TouchScreen screen("<node name='Go' size='200 100'><Image/><Button/></node>");
    int clicks = 0;
    screen.Get<engine::Button>("Go").Clicked().Subscribe(nullptr, [&] { ++clicks; });
    auto& root = screen.canvas->Add<N7::Scene::SceneRootController>();

    // A hide with nothing on show must not be saved up against a later show. Shows are not counted
    // either: three of them end with the single hide further down.
    root.HideLoding();
    for (int i = 0; i < 3; ++i)
        root.ShowLoading();
    screen.Frames(1);
    EXPECT_TRUE(LoadingManager::Instance()->isDisplaying);
    screen.Tap("Go");
    EXPECT_EQ(clicks, 0);

    root.HideLoding();
    screen.Frames(31);  // a quick pair would be meant for the cover
    screen.Tap("Go");
    EXPECT_EQ(clicks, 1);
}

TEST(LoadingManager, FindsTheFirstCameraThatIsOn) {
    TouchScreen screen("");
    engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Screen"));
    // Off is the first camera made but is switched off, so going by order alone would pick the
    // wrong one. Second makes sure that the search stops at the first match.
    engine::CreateNode("Off").Add<engine::Camera>().node->SetActive(false);
    const auto& first = engine::CreateNode("First").Add<engine::Camera>();
    engine::CreateNode("Second").Add<engine::Camera>();
    auto& canvas = *screen.canvas->Get<engine::Canvas>();
    LoadingManager::SetWorldCamera(canvas);
    EXPECT_EQ(canvas.camera.get(), &first);
}

TEST(UILoading, SwitchesItsElementOff) {
    TouchScreen screen(
        "<node name='Go' size='200 100'><Image/><Button/><UILoading controllingItem='Label'/>"
        "<node name='Label' size='10 10'/></node>");
    auto& loading = screen.Get<UILoading>("Go");
    std::vector<bool> told;
    loading.OnActiveChanged().Subscribe(nullptr, [&](bool shown) { told.push_back(shown); });

    // Loading is not counted: one false ends both calls. The listener is told about each call all
    // the same, even when nothing changes, hence true, true, false.
    loading.SetLoading(true);
    loading.SetLoading(true);
    EXPECT_TRUE(loading.IsActive());
    EXPECT_FALSE(screen.Get<engine::Button>("Go").interactable);
    EXPECT_FALSE(screen.At("Go/Label").IsActive());

    loading.SetLoading(false);
    EXPECT_FALSE(loading.IsActive());
    EXPECT_TRUE(screen.Get<engine::Button>("Go").interactable);
    EXPECT_TRUE(screen.At("Go/Label").IsActive());
    EXPECT_THAT(told, ElementsAre(true, true, false));
}

TEST(FillingPage, IsNotSeenYetButHoldsUpNoFinger) {
    // SDL reads the driver when video starts, so this has to come before the screen is opened.
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    engine::World world;
    engine::Screen::Open(160, 108, "test");
    const auto standsAfter = [&](int frames) {
        while (frames-- > 0)
            world.Frame(0.02);
        return engine::Screen::StandsStill();
    };
    EXPECT_FALSE(standsAfter(5));
    // The object is gone at the end of this statement, so the picture is held by what it leaves
    // behind. That lasts through the next frame and is over within five more.
    FillingPage();
    EXPECT_TRUE(standsAfter(1));
    EXPECT_FALSE(standsAfter(5));
    // With a finger down the picture must not stand still, or the screen would not follow the
    // touch.
    engine::Input::Press({});
    standsAfter(1);
    FillingPage();
    EXPECT_FALSE(standsAfter(1));
    engine::Screen::Close();
}

TEST(FillingPage, ThatTakesLongHoldsUpNoTap) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    engine::World world;
    engine::Screen::Open(160, 108, "test");
    world.Frame(0.02);
    {
        const FillingPage page;
        // The page is still alive in this loop, which ends only because the hold runs out by
        // itself.
        do
            world.Frame(0.02);
        while (engine::Screen::StandsStill());
        engine::Input::Press({});
        world.Frame(0.02);
        engine::Input::Release({});
        // The page lives until the end of the block, so the check shows that a tap does not start
        // the hold again.
        for (int frames = 5; frames > 0; --frames)
            world.Frame(0.02);
        EXPECT_FALSE(engine::Screen::StandsStill());
    }
    engine::Screen::Close();
}

TEST(LoadingEffect, PetalsFallOnWhileTheGameStandsStill) {
    TouchScreen screen("<node name='Petals' size='400 300'><LoadingEffect/></node>");
    engine::Time::scale = 0;
    // This refers to the living petals, so each frame needs a copy of the old places to compare
    // with. Places are matched by index, so the number of petals must not grow between the two.
    const auto& petals = screen.Get<LoadingEffect>("Petals").Petals();
    bool fell = false, began = false;
    for (int frame = 0; frame < 400; ++frame) {
        const auto before = petals;
        screen.Frames(1);
        for (size_t i = 0; i < petals.size(); ++i) {
            (petals[i].at.y < before[i].at.y ? fell : began) = true;
            EXPECT_GT(petals[i].at.y, 0);
        }
    }
    engine::Time::scale = 1;
    EXPECT_TRUE(fell);
    EXPECT_TRUE(began) << "petals come back at the top";
}

TEST(LoadingControl, ClosesItselfAfterThreeSecondsOfFrames) {
    TouchScreen screen(
        "<node name='Host' size='100 100'><LoadingControl loadingResource='Controls/Spinner'/></node>");
    auto& control = screen.Get<LoadingControl>("Host");
    control.ShowSimpleLoading(&screen.At("Host"));
    screen.Frames(100);  // part of its time
    // The second call starts the time anew. If the first 100 frames still counted, the sign would
    // be gone after 80 of the next 180.
    control.ShowSimpleLoading(&screen.At("Host"));
    EXPECT_EQ(screen.At("Host").Children().size(), 1u) << "the first one is gone";
    screen.Frames(180);  // all of it but a frame
    EXPECT_EQ(screen.At("Host").Children().size(), 1u);
    screen.Frames(1);
    EXPECT_EQ(screen.At("Host").Children().size(), 0u);
}

namespace {

// A screen with one button that counts its clicks. The handler keeps a pointer to this object, so
// it must stay where it was made.
struct OneButton : TouchScreen {
    OneButton() : TouchScreen("<node name='Go' size='200 100'><Image/><Button/></node>") {
        Get<engine::Button>("Go").Clicked().Subscribe(nullptr, [this] { ++clicks; });
    }
    int clicks = 0;
};

}  // namespace

TEST(BlockInputManager, SwallowsTouchesUntilItIsHidden) {
    OneButton screen;
    // Fetching the instance is what starts the blocking, so the call is not idle. Hide lifts it,
    // and the next fetch brings it back.
    BlockInputManager::Instance();
    screen.Tap("Go");
    EXPECT_EQ(screen.clicks, 0);
    BlockInputManager::Instance().Hide();
    screen.Tap("Go");
    EXPECT_EQ(screen.clicks, 1);
    BlockInputManager::Instance();
    screen.Tap("Go");
    EXPECT_EQ(screen.clicks, 1);
}

TEST(FullScreenTap, HearsEveryTouchAndSwallowsItWhenModal) {
    OneButton screen;
    int taps = 0;
    FullScreenTap::OnTapObservable().Subscribe(nullptr, [&] { ++taps; });
    // The expected number of taps heard and button clicks for one tap, and whether the layer is
    // modal after set has run.
    struct Case {
        std::function<void()> set;
        int taps, clicks;
        bool modal;
    };
    // The cases build on each other and must keep their order. SetModal(false) relies on the layer
    // being on from the case before, so the tap is still heard while the button gets its click
    // again. OFF comes last and leaves the layer off.
    const Case cases[] = {{[] { FullScreenTap::ON(false); }, 1, 1, false},
                          {[] { FullScreenTap::ON(true); }, 1, 0, true},
                          {[] { FullScreenTap::SetModal(false); }, 1, 1, false},
                          {[] {
                               FullScreenTap::ON({0, 0, 0, 0.5f}, true);
                           },
                           1, 0, true},
                          {[] { FullScreenTap::OFF(); }, 0, 1, false}};
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(i);
        taps = screen.clicks = 0;
        cases[i].set();
        screen.Tap("Go");
        EXPECT_EQ(taps, cases[i].taps);
        EXPECT_EQ(screen.clicks, cases[i].clicks);
        EXPECT_EQ(FullScreenTap::IsModal(), cases[i].modal);
    }
}

TEST(FullScreenTap, DoesNotHearTheTapThatSwitchesItOn) {
    OneButton screen;
    int taps = 0;
    FullScreenTap::OnTapObservable().Subscribe(nullptr, [&] { ++taps; });
    screen.Get<engine::Button>("Go").Clicked().Subscribe(nullptr, [] { FullScreenTap::ON(true); });
    const engine::Vec2 point = TouchScreen::PointOf(screen.At("Go"));
    // Press and release reach the screen in the same frame, so the layer is switched on while that
    // very tap is being handled. It must only hear the next one.
    const auto tapWithinAFrame = [&] {
        engine::Input::Press(point);
        engine::Input::Release(point);
        screen.Frames(1);
    };
    tapWithinAFrame();
    EXPECT_EQ(taps, 0);
    tapWithinAFrame();
    EXPECT_EQ(taps, 1);
}

TEST(FadeEffectView, TakesOverWhereTheLastFadeStands) {
    TouchScreen screen(
        "<node name='Stage' size='900 900'><FadeEffectView uiGroup='.' fade='Curtain'/><CanvasGroup/>"
        "<node name='Curtain' fill='0'><Image color='black'/><ScreenFade/></node></node>");
    engine::Time::scale = 0;
    auto& view = screen.Get<FadeEffectView>("Stage");
    const auto& group = *screen.At("Stage").Get<engine::CanvasGroup>();
    int ends = 0;
    // The fade moves although the time scale is 0, so it does not follow game time. Twenty frames
    // of 0.02 seconds bring it to 0.4.
    view.FadeIn(1, [&] { ++ends; });
    screen.Frames(20);  // 0.4 of its second
    EXPECT_NEAR(view.fade->Range(), 0.4f, 0.03f);
    EXPECT_FALSE(group.blocksTouches);

    // The way back starts at 0.4, so after 17 frames about 0.06 is left and the short wait is
    // enough. Starting again from 1 would leave 0.66 and miss it.
    view.FadeOut(1, [&] { ends += 10; });
    screen.Frames(17);  // nearly back
    EXPECT_GT(view.fade->Range(), 0);
    WaitUntil([&] { return ends > 0; }, 0.12);
    EXPECT_EQ(view.fade->Range(), 0);
    // Exactly 10 means that the end of the broken-off FadeIn was not called: it would have added
    // 1.
    EXPECT_EQ(ends, 10);
    EXPECT_TRUE(group.blocksTouches);
    engine::Time::scale = 1;
}
