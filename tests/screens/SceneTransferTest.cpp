/*
 * Screen changes are tested here against small sample scenes, written as XML into a temporary
 * folder and loaded by the real transfer code. The fixture sets the content roots and the world; a
 * test then starts loads or presses the Back key, lets frames run until the transfer is calm, and
 * compares the loaded scenes, the history and the page shown. Since the loader creates the sample
 * screens itself, tests steer them through static members, which outlive a test and have to be put
 * back. The last three tests do without the fixture and check handed data, the server's scene keys
 * and the change of the game day.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "data/api/ScreenServices.h"
#include "data/player/UserManager.h"
#include "engine/base/Content.h"
#include "engine/base/Log.h"
#include "engine/base/LoggedErrors.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"
#include "engine/controls/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "screens/BackKeyLock.h"
#include "screens/BackKeyManager.h"
#include "screens/BaseView.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/Handed.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/TempFolder.h"
#include "tests/Waiting.h"

using namespace N7::Scene;
using engine::Scenes;
using N7::Utils::BackKeyManager;
using N7::View::BaseView;

namespace {

// A screen that remembers what happened to it.
class SampleScreen : public SceneRootController, public ICacheable {
public:
    MEMBERS(SampleScreen, SceneRootController)

    std::string given, restored;

    void OnLoaded(const std::any& data) override {
        SceneRootController::OnLoaded(data);
        // The base class has done its part by now, so the exception meets a screen that is already
        // half set up.
        if (fails)
            throw std::runtime_error("this screen is broken");
        if (const auto* text = Handed<std::string>(data))
            given = *text;
        // The override is given while the screen loads, before a first page is settled. The page
        // with this id receives "at once" as its data, which SamplePage keeps in shownWith.
        if (!openWith.empty())
            AddPageOverride({openWith, std::string("at once")});
    }
    // Static because the screen is made from the scene file: a test has no instance to set before
    // OnLoaded runs. Empty means no override, so a test has to clear it again after its load.
    static inline std::string openWith;  // the id of a page
    static inline bool fails = false;
    // The prefix tells a restored screen from one that was merely loaded with the same data: given
    // "h" is cached as "as h".
    CacheObject Cache() override {
        if (fails)
            throw std::runtime_error("this screen is broken");
        return {{}, "as " + given, ""};
    }
    // The cast throws on another type, so this has to stay in step with the string that Cache puts
    // in. When a test has set pages, the page stacks are rebuilt here too.
    void OnRestore(const CacheObject& cache) override {
        restored = std::any_cast<std::string>(cache.value);
        if (pages)
            LoadPageStacksAndHistory(*pages);
    }
    static inline std::optional<N7::View::StringCollectionDictionary> pages;
};
COMPONENT(SampleScreen)

// A screen with tabs, which says where its player is.
class SampleTabs : public SceneRootController {
public:
    MEMBERS(SampleTabs, SceneRootController)
    std::string given;
    int tab = 0;

    void OnLoaded(const std::any& data) override {
        SceneRootController::OnLoaded(data);
        if (const auto* text = Handed<std::string>(data))
            given = *text;
        // Null means that no earlier place is kept for this visit, and tab stays 0. The type asked
        // for must be the one that Place stores, an int.
        if (const int* before = PlaceBefore<int>())
            tab = *before;
    }
    std::any Place() override { return tab; }
    // One class serves both tab scenes, so the scene's name decides: the shop counts as lying over
    // others, the item list does not.
    bool LiesOverOthers() const override { return node->GetScene()->name == "ShopScene"; }
};
COMPONENT(SampleTabs)

class SamplePage : public BaseView, public N7::View::IPageViewOnAppear {
public:
    MEMBERS(SamplePage, BaseView)
    std::string shownWith = "never";
    // Three outcomes can be told apart: "never" as long as the page has not appeared, "" when it
    // appeared without a string, otherwise the text. The pointer form of any_cast gives null
    // instead of throwing.
    void OnAppearWindow(const std::any& data) override {
        const auto* text = std::any_cast<std::string>(&data);
        shownWith = text ? *text : "";
    }
};
COMPONENT(SamplePage)

// Every part that stands around the screens, as simple as can be.
class SampleDialog : public engine::Component, public IDialogs {
public:
    bool open = true;
    void OnCreate() override {
        Neighbours::Instance().dialogs = this;
        // The first function says whether the dialog wants the key, the second is what the key
        // does. Once closed, the dialog no longer claims the key and it falls to the next taker.
        // Both capture this, so they must not run after the dialog is gone.
        BackKeyManager::Instance()->AddBackProcess(
            node, [this] { return open; }, [this] { open = false; });
    }
    bool IsEmpty() const override { return !open; }
};

class SampleCover : public engine::Component, public ILoading {
public:
    // Counts the calls of Show and is not lowered by Hide, so a cover that flickers during one
    // load shows up as a number above 1.
    int shown = 0;
    bool isShown = false;
    void OnCreate() override { Neighbours::Instance().loading = this; }
    void Show() override {
        ++shown;
        isShown = true;
    }
    void Hide() override { isShown = false; }
    bool IsShown() const override { return isShown; }
};

class SampleHeader : public SceneRootController, public IHeader {
public:
    MEMBERS(SampleHeader, SceneRootController)
    void OnCreate() override {
        autoUnloadScene = false;
        Neighbours::Instance().header = this;
        ++made;
    }
    engine::Camera* MainCamera() override { return node->GetInChildren<engine::Camera>(); }
    void Show(bool) override {}
    float Height() const override { return 0; }
    SceneRootController& Root() override { return *this; }
    // Counts across instances, which is how a second header would be noticed. A test that reads it
    // sets it to 0 first.
    static inline int made = 0;
};
COMPONENT(SampleHeader)

class SampleNavScreen : public GlobalNavSceneRootController {
public:
    MEMBERS(SampleNavScreen, GlobalNavSceneRootController)
    void OnCreate() override {
        // Set on creation so that it is in place before the header arrives; the count then shows
        // whether a screen was told exactly once.
        onLoadedHeader = [this] { ++headers; };
    }
    int headers = 0;
};
COMPONENT(SampleNavScreen)

const char* const screen = R"(<scene>
  <node name="Input"><EventSystem/></node>
  <node name="Root"><SampleScreen rootCanvas="/Canvas" autoDisableEventSystem="false"/></node>
  <node name="Canvas"><Canvas/>
    <node name="Slide" size="100 100"><SceneTransitionRoot/>
      <node name="A" size="10 10"><SamplePage pagingEnable="true" isIntialView="true"/></node>
      <node name="B" size="10 10"><SamplePage pagingEnable="true"/></node>
      <node name="C" size="10 10"><SamplePage pagingEnable="true" transitionType="Center"/></node>
      <node name="D" size="10 10"><PageFade seconds="1"/><SamplePage pagingEnable="true" transitionType="Center"><appearAnim by="."/></SamplePage></node>
    </node>
  </node>
</scene>)";

// The shared layout has four pages under Slide: A is the initial one, B is plain, C and D have the
// transition type Center, and D also fades for one second. Tests rely on this order when they step
// through PageViewList, for example three steps from the beginning for D.
class Screens : public testing::Test {
protected:
    Screens() {
        // All four scenes have the same content and differ just in path. Tests load them by the
        // last part, so "Card/CardScene" becomes "CardScene".
        for (const std::string name :
             {"HomeScene", "Card/CardScene", "Card/CardScene_Deck", "Story/StoryScene"})
            Write(name, screen);
        engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
    }
    // The roots are global and would go on naming the temporary folder. This body runs before the
    // members are destroyed, so they are reset while the folder object still exists.
    ~Screens() override { engine::Content::SetRoots({"content"}); }

    // Writing a scene a second time replaces its text, so a test can change or break a scene
    // between two loads. The folders are made first because a stream does not create them, and the
    // temporary stream closes at the end of its statement, so the file is complete for the next
    // load.
    void Write(const std::string& scene, const std::string& text) {
        const auto path = folder.path / "scenes" / (scene + ".xml");
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    static void UntilArrived() { UntilCalm(SceneTransfer::DoingTransition); }
    // The first visit of a test is a single load, later ones are additive, decided by whether the
    // history is empty. It returns once the transfer has ended; tests that look at a transfer half
    // way call SceneTransfer themselves.
    void Go(const std::string& scene, std::any data = {}) {
        if (History().empty())
            SceneTransfer::LoadSceneSingle(scene, {}, std::move(data));
        else
            SceneTransfer::LoadSceneAdditive(scene, {}, std::move(data));
        UntilArrived();
    }
    // Null when the root of the last loaded scene is not a SampleScreen. At least one scene must
    // be loaded, as back() needs an element.
    static SampleScreen* Top() {
        return dynamic_cast<SampleScreen*>(SceneTransfer::GetSceneRootController(Scenes::Loaded().back()));
    }
    // Gives the paths as they stand in the entries, so a screen opened by its full path appears as
    // that path here, while Loaded gives its short name.
    static std::vector<std::string> History() {
        std::vector<std::string> names;
        for (const auto& entry : SceneTransfer::Histories())
            names.push_back(entry.scenePath);
        return names;
    }
    static std::vector<std::string> Loaded() {
        std::vector<std::string> names;
        for (const auto* scene : Scenes::Loaded())
            names.push_back(scene->name);
        return names;
    }

    using Names = std::vector<std::string>;
    TempFolder folder;
    // Declared after the folder, so the world is destroyed first, while the scene files' folder
    // object still exists.
    engine::World world;
};

}  // namespace

TEST_F(Screens, SlideInTheDirectionOfTheirOrder) {
    SceneTransfer::LoadSceneSingle("HomeScene");
    // The entry is there as soon as the load is asked for, before the scene has arrived.
    EXPECT_EQ(History(), Names{"HomeScene"});
    UntilArrived();
    int settled = 0;
    // In this callback Top() is already the new screen. Subscribing here is early enough to catch
    // the end of its slide, which must be told exactly once.
    SceneTransfer::LoadSceneAdditive("CardScene", [&](engine::Scene*) {
        Top()->AsTweenInComplete().Subscribe(nullptr, [&] { ++settled; });
    });
    // One short frame leaves both screens in the middle of the slide, when their positions can be
    // compared.
    world.Frame(0.02);
    // The two slides must move as one strip, one canvas width apart: with a width of 1000 and Home
    // at -20, the new one stands near 980. The tolerance of 1 allows for rounding.
    const float leaving = engine::FindNode("/Canvas/Slide")->Position().x,
                coming = Top()->rootCanvas->node->Child("Slide")->Position().x;
    EXPECT_LT(leaving, 0);                                                // Home leaves to the left
    EXPECT_NEAR(coming - leaving, Top()->rootCanvas->node->Size().x, 1);  // with the new page at its edge
    EXPECT_EQ(Loaded(), (Names{"HomeScene", "CardScene"}));
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    EXPECT_EQ(Top()->rootCanvas->node->Child("Slide")->Position().x, 0);
    EXPECT_EQ(settled, 1);
    // By the full path: there at once.
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story);
    // Two frames are 0.04 seconds of game time. Waiting with UntilArrived would let a slide pass
    // unnoticed; here the old scene must already be gone.
    world.Frame(0.02);
    world.Frame(0.02);
    EXPECT_EQ(Loaded(), Names{"StoryScene"});
    EXPECT_EQ(Top()->rootCanvas->node->Child("Slide")->Position().x, 0);
}

TEST_F(Screens, GoBackAndAreAsTheyWereLeft) {
    Go("HomeScene", std::string("h"));
    Go("CardScene");
    Go("CardScene_Deck");
    EXPECT_EQ(Loaded(), Names{"CardScene_Deck"});  // its name only contains the other
    // Going to the screen that is already there adds no second entry, as the next check shows.
    Go("CardScene_Deck");
    EXPECT_EQ(History(), (Names{"HomeScene", "CardScene", "CardScene_Deck"}));
    // The result is dropped; the call makes sure that the manager exists when the Back key is
    // pressed.
    BackKeyManager::Instance();
    // Back gives the id of the load it starts. It is 0 at the end of this test, where Home is the
    // sole entry and there is nowhere to go back to.
    EXPECT_NE(SceneTransfer::Back(), 0u);
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    engine::Input::Key(engine::InputKey::Back);
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
    // The way of the text: Go hands "h" to OnLoaded, Cache makes "as h" of it when Home is left,
    // and OnRestore gets that on the return.
    EXPECT_EQ(Top()->restored, "as h");
    EXPECT_EQ(SceneTransfer::Back(), 0u);
}

TEST_F(Screens, KeepTheirDataAndPlaceAlsoThoseThatLieOverOthers) {
    std::string tabs = screen;
    // "SampleScreen" has 12 letters and is found first in the root's tag, so this exchanges the
    // controller and leaves the pages as they are.
    tabs.replace(tabs.find("SampleScreen"), 12, "SampleTabs");
    for (const char* name : {"Item/ItemListScene", "Shop/ShopScene"})
        Write(name, tabs);
    const auto at = [](const char* scene) {
        return SceneTransfer::GetSceneRootController<SampleTabs>(Scenes::Find(scene));
    };
    const auto openShop = [&](int tab) {
        // With the last argument true the scene joins those already loaded instead of replacing
        // them, so the item list stays beneath the shop.
        SceneTransfer::LoadSceneAdditive("ShopScene", {}, {}, false, true);
        UntilArrived();
        at("ShopScene")->tab = tab;
    };
    const auto expectAsLeft = [&](const char* given, int tab, const Names& loaded) {
        EXPECT_EQ(Loaded(), loaded);
        // An ASSERT leaves just this lambda, not the test. It keeps the next two lines from going
        // through a null pointer.
        ASSERT_TRUE(at("ItemListScene"));
        EXPECT_EQ(at("ItemListScene")->given, given);
        EXPECT_EQ(at("ItemListScene")->tab, tab);
    };
    Go("HomeScene");
    Go("ItemListScene", std::string("udon"));
    at("ItemListScene")->tab = 3;
    openShop(2);
    // Once more from above, and from there to another screen.
    Go("ItemListScene", std::string("rice"));
    expectAsLeft("rice", 0, {"ItemListScene"});
    at("ItemListScene")->tab = 1;
    Go("CardScene");
    SceneTransfer::Back();
    UntilArrived();
    expectAsLeft("rice", 1, {"ItemListScene"});
    SceneTransfer::Back();
    UntilArrived();
    expectAsLeft("udon", 3, {"ItemListScene", "ShopScene"});
    EXPECT_EQ(at("ShopScene")->tab, 2);

    // What is closed stays closed, data of the way back counts, and a new visit begins anew.
    SceneTransfer::UnloadScene(Scenes::Find("ShopScene"));
    Go("CardScene");
    // The data handed to Back takes the place of the "udon" kept for that visit, but its tab 3 is
    // still restored.
    SceneTransfer::Back({}, std::string("soba"));
    UntilArrived();
    expectAsLeft("soba", 3, {"ItemListScene"});
    SceneTransfer::Back();
    UntilArrived();
    // After the step back to Home this is a new visit, so neither "soba" nor tab 3 may show up
    // again.
    Go("ItemListScene");
    expectAsLeft("", 0, {"ItemListScene"});
}

TEST_F(Screens, OpenedByAButtonCanBeLoadedAnewByTheirPath) {
    Go("HomeScene");
    Go("CardScene");
    SceneTransfer::LoadSceneSingle("StoryScene", {}, {}, false);
    UntilArrived();
    Go(ScenePathList::Card);
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    // The full path has taken the place of the short name in the history, and StoryScene has left
    // no entry.
    EXPECT_EQ(History(), (Names{"HomeScene", ScenePathList::Card}));
    // Both spellings are recognised as the screen that is already there, so no transfer begins.
    for (const std::string again : {"CardScene", ScenePathList::Card}) {
        SceneTransfer::LoadSceneAdditive(again);
        EXPECT_FALSE(SceneTransfer::SceneIsTransferring()) << again;
    }
}

TEST_F(Screens, ALoadThatFailsOrIsKilledLeavesThePlayerWhereHeWas) {
    // Two kinds of failure are tried: a scene file with an unknown component, and "Nowhere", for
    // which no file was written. Both an additive and a single load must leave Home and its
    // history alone.
    Write("Broken", "<scene><node name=\"A\"><Nothing/></node></scene>");
    Go("HomeScene");
    // Swallows the errors that are expected here. The sink is global, so it is handed back as soon
    // as the failing loads are over.
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    Go("Broken");
    Go("Nowhere");
    SceneTransfer::LoadSceneSingle("Broken");
    UntilArrived();
    engine::SetLogSink({});
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
    EXPECT_EQ(History(), Names{"HomeScene"});
    EXPECT_FALSE(SceneTransfer::SceneIsTransferring());

    Go("CardScene");
    // The unclosed tag makes the way back unreadable. Back then returns 0, and the history has to
    // keep CardScene, where the player still is.
    Write("HomeScene", "<scene>");
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    EXPECT_EQ(SceneTransfer::Back(), 0u);
    engine::SetLogSink({});
    EXPECT_EQ(History(), (Names{"HomeScene", "CardScene"}));

    const Guid load = SceneTransfer::LoadSceneAdditive("StoryScene");
    // During a transfer there is no current event system, so the player can touch nothing. Kill
    // has to bring it back, or the screen would stay dead.
    EXPECT_EQ(engine::EventSystem::Current(), nullptr);
    EXPECT_TRUE(SceneTransfer::DoingTransition());
    SceneTransfer::Kill(load);
    EXPECT_NE(engine::EventSystem::Current(), nullptr);
    EXPECT_FALSE(SceneTransfer::DoingTransition());
}

TEST_F(Screens, AScreenThatFailsDoesNotHoldThePlayer) {
    Go("HomeScene");
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    // Makes both OnLoaded and Cache throw, so a screen can fail on arriving as well as on leaving.
    // The player must still be able to go on to the next one.
    SampleScreen::fails = true;
    Go("CardScene");
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    Go("StoryScene");
    SampleScreen::fails = false;
    engine::SetLogSink({});
    EXPECT_EQ(Loaded(), Names{"StoryScene"});
    EXPECT_FALSE(SceneTransfer::DoingTransition());
}

TEST_F(Screens, DialogsTakeTheBackKeyBeforePagesAndPagesBeforeTheScene) {
    Go("HomeScene");
    Go("CardScene");
    // This reference and the views below belong to CardScene and must not be used once the last
    // step has gone back to Home.
    SampleScreen& card = *Top();
    const auto& views = *card.PageViewList();
    const auto& [second, page] = *std::next(views.begin());
    // The first argument is the id of the page to open, the second the page it is opened from, to
    // which Back returns.
    card.SwitchWindow(second, views.begin()->second.get());
    UntilArrived();
    auto& dialog = engine::CreateNode("Dialog").Add<SampleDialog>();
    const auto back = [&] {
        engine::Input::Key(engine::InputKey::Back);
        UntilArrived();
    };
    back();
    EXPECT_FALSE(dialog.open);
    EXPECT_EQ(card.GetCurrentActiveWindow(), page.get());
    back();
    EXPECT_EQ(card.GetCurrentActiveWindow(), views.begin()->second.get());
    EXPECT_EQ(Loaded(), Names{"CardScene"});

    // The block stops the key alone. DoBack, called directly, still goes back.
    BackKeyManager::Instance()->BlockBackKey = true;
    back();
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    BackKeyManager::Instance()->DoBack();
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
}

TEST_F(Screens, TheBackKeyWorksAgainWhenTheLastWhoLockedItIsGone) {
    BackKeyManager::Instance();
    Go("HomeScene");
    Go("CardScene");
    // Two locks are held at once, and optional lets each be released at a chosen moment. The loop
    // presses Back with both held, then with one; the key must work after the second is gone, and
    // the earlier presses must not be made up for.
    std::optional<N7::Utils::BackKeyLock> show(std::in_place), story(std::in_place);
    for (auto* lock : {&show, &story}) {
        engine::Input::Key(engine::InputKey::Back);
        UntilArrived();
        EXPECT_EQ(Loaded(), Names{"CardScene"});
        lock->reset();
    }
    engine::Input::Key(engine::InputKey::Back);
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
}

TEST_F(Screens, TwoLoadsAtOnceBothArriveAndTheBackKeyWaits) {
    BackKeyManager::Instance();
    Go("HomeScene");
    SceneTransfer::LoadSceneAdditive("CardScene");
    SceneTransfer::LoadSceneAdditive("StoryScene", {}, {}, false, true);
    // No frame has run since the two loads began, so the key falls into the transfer and has to be
    // ignored. StoryScene, loaded as an addition, gets no history entry of its own; a later Back
    // leaves both scenes together.
    engine::Input::Key(engine::InputKey::Back);
    UntilArrived();
    EXPECT_EQ(Loaded(), (Names{"CardScene", "StoryScene"}));
    EXPECT_EQ(History(), (Names{"HomeScene", "CardScene"}));
    EXPECT_NE(engine::EventSystem::Current(), nullptr);
    EXPECT_FALSE(SceneTransfer::DoingTransition());
    engine::Input::Key(engine::InputKey::Back);
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
}

TEST_F(Screens, ThatStartTogetherShareOneHeader) {
    const std::string nav = R"(<scene><node name="Root"><SampleNavScreen rootCanvas="/Canvas"/></node>
        <node name="Canvas"><Canvas/></node></scene>)";
    Write("HomeScene", nav);
    Write("Item/ItemListScene", nav);
    // The camera lies below the header's node because SampleHeader looks for it among its
    // children.
    Write("Common/Header", R"(<scene><node name="Header"><SampleHeader/>
        <node name="Camera"><Camera/></node></node></scene>)");
    Write("Common/Footer", "<scene/>");
    SampleHeader::made = 0;
    SceneTransfer::LoadSceneSingle("HomeScene");
    SceneTransfer::LoadSceneAdditive("ItemListScene", {}, {}, false, true);
    UntilArrived();
    EXPECT_EQ(SampleHeader::made, 1);
    EXPECT_EQ(Scenes::Active()->name, "Header");
    for (const char* name : {"HomeScene", "ItemListScene"}) {
        const auto* root = SceneTransfer::GetSceneRootController<SampleNavScreen>(Scenes::Find(name));
        // There is one header for both screens, yet each must be told of it once and have its
        // canvas on the header's camera.
        EXPECT_EQ(root->headers, 1) << name;
        EXPECT_EQ(root->rootCanvas->camera, Neighbours::Instance().header->MainCamera()) << name;
    }
}

TEST_F(Screens, JoinThePagesOfAdditionalScenes) {
    auto& cover = engine::CreateNode("Cover").Add<SampleCover>();
    // The first Go is a single load, and cover is read after it, so its node has to outlast the
    // change of scenes.
    Scenes::Keep(cover.node);
    BackKeyManager::Instance();
    std::string card = screen, deck = screen;
    // Replacing 0 characters inserts the attribute before rootCanvas. The names are joined to the
    // scene's own: "Deck" leads to CardScene_Deck.
    card.replace(card.find("rootCanvas"), 0, "additionalSceneLoad=\"Deck Accessory\" ");
    // The attribute is 19 characters long and stands on page A alone, so the deck scene brings no
    // initial page of its own to compete with CardScene's.
    deck.erase(deck.find("isIntialView=\"true\""), 19);
    Write("Card/CardScene", card);
    Write("Card/CardScene_Deck", deck);
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});  // there is no scene for accessories
    Go("CardScene");
    engine::SetLogSink({});
    EXPECT_EQ(Loaded(), (Names{"CardScene", "CardScene_Deck"}));
    // One Show covers the screen and its additional scenes together, even though one of them
    // cannot be loaded.
    EXPECT_EQ(cover.shown, 1);
    EXPECT_FALSE(cover.isShown);
    EXPECT_FALSE(SceneTransfer::SceneIsTransferring());

    auto* root = SceneTransfer::GetSceneRootController(Scenes::Find("CardScene"));
    auto* other = SceneTransfer::GetSceneRootController(Scenes::Find("CardScene_Deck"));
    const auto& [first, own] = *root->PageViewList()->begin();
    const auto& [there, page] = *other->PageViewList()->begin();
    // The opened page lives in the other scene, but root keeps the account: it reports that page
    // as its current one, and Back takes it away again.
    root->SwitchWindowAcrossScene(there, own.get());
    UntilArrived();
    EXPECT_FALSE(own->node->IsActive());
    EXPECT_EQ(root->GetCurrentActiveWindow(), page.get());
    engine::Input::Key(engine::InputKey::Back);
    UntilArrived();
    EXPECT_EQ(root->GetCurrentActiveWindow(), own.get());
    EXPECT_FALSE(page->node->IsActive());

    // A screen that leaves before its additional scenes have begun to load takes their loads along.
    SceneTransfer::LoadSceneSingle(
        "CardScene", [](engine::Scene*) { SceneTransfer::LoadSceneSingle("HomeScene"); }, {}, false);
    UntilArrived();
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
    EXPECT_FALSE(SceneTransfer::SceneIsTransferring());
}

// Random commands fall into running transfers, and after each round the screens must come to rest
// and still be usable. This looks for states that the orderly tests above do not reach.
TEST_F(Screens, AnswerAfterAnyCommandsAtAnyMoment) {
    Write("Common/Header", R"(<scene><node name="Header"><SampleHeader autoDisableEventSystem="false"/>
        <node name="Camera"><Camera/></node></node><node name="Input"><EventSystem/></node></scene>)");
    Write("Common/Footer", "<scene/>");
    std::string nav = screen, more = screen;
    nav.replace(nav.find("SampleScreen"), 12, "SampleNavScreen");
    more.replace(more.find("rootCanvas"), 0, "additionalSceneLoad=\"Deck Accessory\" ");
    Write("Item/ItemListScene", nav);
    Write("Menu/MenuScene", more);
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    BackKeyManager::Instance();
    const std::string names[] = {"HomeScene", "CardScene",         "StoryScene", "ItemListScene",
                                 "MenuScene", ScenePathList::Card, "Nowhere"};
    // Has to give 0 to n - 1, as the results are used as indexes. Drawing from the engine's
    // generator lets the seed fix the whole sequence.
    const auto chance = [](int n) { return engine::Random::Range(0, n); };
    std::vector<Guid> loads;
    const auto act = [&] {
        const std::string& name = names[chance(7)];
        auto* const screen =
            SceneTransfer::GetUnloadTargets().empty() ? nullptr : SceneTransfer::GetUnloadTargets().back();
        // Of nine draws, one is a single load, three are additive loads, one kills a load, one
        // presses Back, one leads to KillAll in a tenth of its cases, and two switch pages.
        switch (chance(9)) {
            case 0:
                return loads.push_back(SceneTransfer::LoadSceneSingle(name));
            case 1:
            case 2:
            case 3:
                return loads.push_back(SceneTransfer::LoadSceneAdditive(name));
            case 4:
                // The list grows over all rounds, so the id is often that of a load long finished,
                // and killing it must do no harm. The check avoids drawing from an empty range.
                if (!loads.empty())
                    SceneTransfer::Kill(loads[chance(static_cast<int>(loads.size()))]);
                return;
            case 5:
                return engine::Input::Key(engine::InputKey::Back);
            case 6:
                if (chance(10) == 0)
                    SceneTransfer::KillAll();
                return;
            default:
                // Screens without pages are skipped. Where there are pages there must be at least
                // three, since up to two steps are taken from the first.
                if (screen && screen->PageViewList() && !screen->PageViewList()->empty())
                    screen->SwitchWindow(std::next(screen->PageViewList()->begin(), chance(3))->first,
                                         screen->GetCurrentActiveWindow());
        }
    };
    for (int seed = 0; seed < 20; ++seed) {
        engine::Random::Seed(seed);
        for (int i = 0; i < 30; ++i) {
            act();
            // Runs 0 to 3 frames, so some commands follow each other directly and others meet a
            // transfer half way.
            for (int frames = chance(4); frames > 0; --frames)
                world.Frame(0.02);
        }
        UntilArrived();
        ASSERT_FALSE(SceneTransfer::SceneIsTransferring()) << seed;
        ASSERT_FALSE(SceneTransfer::DoingTransition()) << seed;
        for (auto* screen : SceneTransfer::GetUnloadTargets())
            ASSERT_NE(screen->GetCurrentActiveWindow(), nullptr) << seed;
        // From whatever state the round has left, an ordinary load of Home must work, with a page
        // and an event system. World and loads carry on into the next seed, so the rounds build on
        // each other.
        SceneTransfer::ClearHistory();
        SceneTransfer::LoadSceneSingle("HomeScene");
        UntilArrived();
        ASSERT_EQ(Loaded().back(), "HomeScene") << seed;
        ASSERT_NE(Top()->GetCurrentActiveWindow(), nullptr) << seed;
        ASSERT_NE(engine::EventSystem::Current(), nullptr) << seed;
    }
    engine::SetLogSink({});
}

TEST_F(Screens, PagesRememberTheirWay) {
    Go("HomeScene");
    BackKeyManager::Instance();
    SampleScreen& root = *Top();
    engine::Node* slide = root.rootCanvas->node->Child("Slide");
    // The scene text puts the pages straight under Slide; here they are looked up one level
    // deeper, under a node such as "[parent]+A". Slide is captured by reference, so the function
    // follows when it is set anew below.
    const auto page = [&](const std::string& name) {
        return slide->Child("[parent]+" + name + "/" + name)->Get<SamplePage>();
    };
    const auto shown = [&] { return root.GetCurrentActiveWindow()->baseView->node->name; };
    const auto open = [&](const std::string& from, const std::string& to) {
        root.SwitchWindow(page(to)->windowId.Id, page(from)->pageView.get(), "for " + to);
    };
    EXPECT_EQ(shown(), "A");
    // The initial page has appeared, but without data: "" and not "never".
    EXPECT_EQ(page("A")->shownWith, "");
    open("A", "B");
    EXPECT_EQ(shown(), "B");
    open("B", "C");
    // Asked for while the switch to C is still running, this one is dropped, and C stays the page
    // that arrives.
    open("B", "A");  // C still comes in
    UntilArrived();
    EXPECT_EQ(shown(), "C");
    // Emptied so that the check after Back proves the page was handed its old data again, and did
    // not just keep it.
    page("B")->shownWith = "";
    engine::Input::Key(engine::InputKey::Back);
    UntilArrived();
    EXPECT_EQ(shown(), "B");
    EXPECT_EQ(page("B")->shownWith, "for B");

    // OnRestore of the next HomeScene reads this. It is reset after the return, as other screens
    // would otherwise restore these pages too.
    SampleScreen::pages = root.GetPageStacksAndHistory();
    Go("CardScene");
    SceneTransfer::Back();
    UntilArrived();
    SampleScreen::pages.reset();
    // Home is a new instance now. The old slide and root belong to the one that was left, hence
    // the new lookup and the use of Top() from here on.
    slide = Top()->rootCanvas->node->Child("Slide");
    EXPECT_EQ(Top()->GetCurrentActiveWindow()->baseView->node->name, "B");
    EXPECT_EQ(page("B")->shownWith, "for B");
    Top()->PopWindow();
    UntilArrived();
    // The stack came back along with the page: A still lies beneath B.
    EXPECT_EQ(Top()->GetCurrentActiveWindow()->baseView->node->name, "A");
}

TEST_F(Screens, APageThatComesBackToAnEmptyScreenTakesTouches) {
    Go("HomeScene");
    const auto& [firstId, first] = *Top()->PageViewList()->begin();
    const auto& [secondId, second] = *std::next(Top()->PageViewList()->begin());
    Top()->SwitchWindow(secondId, first.get());
    // No frame runs between the switch and the pop, so the second page is put out while it is
    // still arriving. The first must then be current, open to touches, and alone.
    second->node->SetActive(false);
    Top()->PopWindow();
    EXPECT_EQ(Top()->GetCurrentActiveWindow(), first.get());
    EXPECT_TRUE(first->baseCanvasGroup->interactable);
    EXPECT_TRUE(Top()->IsStackEmpty());
}

TEST_F(Screens, PagesComeAsTheirLayoutSays) {
    Go("HomeScene");
    // Three steps from the beginning is page D, whose PageFade lasts one second.
    const auto& [id, page] = *std::next(Top()->PageViewList()->begin(), 3);
    Top()->SwitchWindow(id, nullptr, {});
    // After 0.3 of 1 second the fade must be under way but not done. The wide bounds leave room
    // for its curve and the length of frames; touches are taken only once it has ended.
    Wait(0.3);  // part of its fade
    EXPECT_GT(page->baseCanvasGroup->alpha, 0);
    EXPECT_LT(page->baseCanvasGroup->alpha, 0.9);
    EXPECT_FALSE(page->baseCanvasGroup->interactable);
    UntilArrived();
    EXPECT_EQ(page->baseCanvasGroup->alpha, 1);
    EXPECT_TRUE(page->baseCanvasGroup->interactable);
}

TEST_F(Screens, CanOpenOnAPageWithTheInitialOneBehindIt) {
    Go("HomeScene");
    const auto shown = [] { return Top()->GetCurrentActiveWindow()->baseView->node->name; };
    const auto& views = *Top()->PageViewList();
    // The id is copied before the load, because views belongs to the screen that is about to go.
    // The same id finds page B in the new instance.
    SampleScreen::openWith = std::next(views.begin())->first;
    SceneTransfer::LoadSceneSingle("HomeScene", {}, {}, false);
    UntilArrived();
    SampleScreen::openWith.clear();
    EXPECT_EQ(shown(), "B");
    EXPECT_EQ(dynamic_cast<SamplePage*>(Top()->GetCurrentActiveWindow()->baseView.get())->shownWith,
              "at once");
    Top()->PopWindow();
    UntilArrived();
    EXPECT_EQ(shown(), "A");

    // An id without a page must not leave the screen empty: it opens on its initial page with
    // nothing stacked behind it.
    SampleScreen::openWith = "of no page";
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    SceneTransfer::LoadSceneSingle("HomeScene", {}, {}, false);
    UntilArrived();
    engine::SetLogSink({});
    SampleScreen::openWith.clear();
    EXPECT_EQ(shown(), "A");
    EXPECT_TRUE(Top()->IsStackEmpty());
}

TEST(Handed, GivesWhatTheScreenTakesAndTellsOfAnythingElse) {
    const auto told = [](const std::any& data) {
        // The listed types are those the screen accepts, and the first is the one it wants a
        // pointer to. A null pointer is turned into 0 here.
        const int64_t* const id = Handed<int64_t, float>(data);
        const auto errors = engine::TakeLoggedErrors();
        return std::pair(id ? *id : 0, errors.empty() ? "" : errors.front());
    };
    using Told = std::pair<int64_t, std::string>;
    EXPECT_EQ(told(int64_t{7}), Told(7, ""));
    EXPECT_EQ(told(N7::Tutorial::TutorialSendData{"Card", int64_t{7}}), Told(7, ""));
    // None of these holds an int64_t, but none counts as a mistake: no data, the float that is
    // also listed, an empty string, and tutorial data without content. They give 0 and log
    // nothing.
    for (const std::any& welcome :
         {std::any(), std::any(1.5f), std::any(std::string()), std::any(N7::Tutorial::TutorialSendData{})})
        EXPECT_EQ(told(welcome), Told(0, ""));
    // Text is not converted, so "7" gives 0 and an error. The message names the caller, here the
    // class GoogleTest makes of this test's name; "takes long" fits platforms where int64_t is
    // long, such as 64-bit Linux.
    const auto [id, error] = told(std::string("7"));
    EXPECT_EQ(id, 0);
    for (const char* part : {"Handed_GivesWhat", "takes long", "not std::"})
        EXPECT_NE(error.find(part), error.npos) << error;
}

TEST(ScenePathList, ResolvesTheServersKeys) {
    engine::World world;
    // A key with its own scene, such as "card/enhancement", gives no parameter. Otherwise the part
    // after the first slash becomes the parameter and what follows is dropped: "card/a/b" gives
    // "a". Unknown and empty keys give an empty path.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"card/enhancement", "CardEnhancementScene", ""},
        {"card/deck", "CardScene", "deck"},
        {"card/a/b", "CardScene", "a"},
        {"friend", "MenuScene", ""},
        {"topics", "", ""},
        {"", "", ""},
    };
    for (const auto& [kind, scene, parameter] : cases) {
        const auto info = ScenePathList::GetSceneInfo(kind);
        EXPECT_EQ(info.scenePath, scene) << kind;
        EXPECT_EQ(info.sceneParam, parameter) << kind;
    }
    // Without an argument the display name comes from the history, so an entry is pushed without
    // loading a scene.
    SceneTransfer::PushHistory(ScenePathList::Story_Sub, engine::LoadMode::Single);
    EXPECT_EQ(ScenePathList::GetDisplayName(),
              ScenePathList::GetDisplayName(ScenePathList::ShortCuts::Story_Addon));
}

TEST(GameDay, ChangesAtFourInTheMorning) {
    engine::World world;
    auto& screen = engine::CreateNode("Screen").Add<GlobalNavSceneRootController>();
    // The cases stand on both sides of four o'clock: two minutes apart on one date are two game
    // days, while 04:01 to 03:59 the next morning is one. The last has the same day of the month
    // in different months, which comparing day numbers alone would miss.
    const std::tuple<DateTime, DateTime, bool> cases[] = {
        {DateTime::Of(2026, 5, 10, 3, 59), DateTime::Of(2026, 5, 10, 4, 1), false},
        {DateTime::Of(2026, 5, 10, 4, 1), DateTime::Of(2026, 5, 11, 3, 59), true},
        {DateTime::Of(2026, 5, 31, 23), DateTime::Of(2026, 6, 1, 5), false},
        {DateTime::Of(2026, 4, 10, 12), DateTime::Of(2026, 5, 10, 12), false},
    };
    int told = 0;
    auto& services = N7::Utils::ScreenServices::Current();
    // Puts a counter in place of the dialog and keeps the old function. It has to be put back at
    // the end, since the counter refers to a local variable.
    const auto showDialog = std::exchange(services.showDialog, [&](const auto&) { ++told; });
    for (const auto& [last, now, same] : cases) {
        UserManager::IData().UpdateTimeStamp = last;
        // The time since 1970 in UTC, with ticks of 100 ns divided by 10,000 to give milliseconds:
        // one second is 10,000,000 ticks and becomes 1,000.
        engine::Time::SetVirtualWall((now.ToUtc().ticks - DateTime::Of(1970, 1, 1).ticks) / 10'000);
        EXPECT_EQ(screen.CheckUpdateDate(), same) << last.ToString("MM/dd HH:mm");
        // The first call has taken over the new date, so asking again at the same moment finds no
        // change.
        EXPECT_TRUE(screen.CheckUpdateDate());
    }
    // Three of the four cases change the day, with one dialog each; the repeated calls add none.
    EXPECT_EQ(told, 3);
    services.showDialog = showDialog;
    engine::Time::SetVirtualWall(0);
}
