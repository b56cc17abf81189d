#include <gtest/gtest.h>

#include <fstream>

#include "data/api/ScreenServices.h"
#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/EventSystem.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "screens/BackKeyManager.h"
#include "screens/BaseView.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"
#include "tests/TempFolder.h"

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
        if (const auto* text = std::any_cast<std::string>(&data))
            given = *text;
        if (!openWith.empty())
            AddPageOverride({openWith, std::string("at once")});
    }
    static inline std::string openWith;  // the id of a page
    CacheObject Cache() override { return {{}, "as " + given, ""}; }
    void OnRestore(const CacheObject& cache) override {
        restored = std::any_cast<std::string>(cache.value);
        if (pages)
            LoadPageStacksAndHistory(*pages);
    }
    static inline std::optional<N7::View::StringCollectionDictionary> pages;
};
COMPONENT(SampleScreen)

class SamplePage : public BaseView, public N7::View::IPageViewOnAppear {
public:
    MEMBERS(SamplePage, BaseView)
    std::string shownWith = "never";
    void OnAppearWindow(const std::any& data) override {
        const auto* text = std::any_cast<std::string>(&data);
        shownWith = text ? *text : "";
    }
};
COMPONENT(SamplePage)

const char* const screen = R"(<scene>
  <node name="Input"><EventSystem/></node>
  <node name="Root"><SampleScreen rootCanvas="/Canvas" autoDisableEventSystem="false"/></node>
  <node name="Canvas"><Canvas/>
    <node name="Slide" size="100 100"><SceneTransitionRoot/>
      <node name="A" size="10 10"><SamplePage windowId="" pagingEnable="true" isIntialView="true"/></node>
      <node name="B" size="10 10"><SamplePage pagingEnable="true"/></node>
      <node name="C" size="10 10"><SamplePage pagingEnable="true" transitionType="Center"/></node>
    </node>
  </node>
</scene>)";

class Screens : public testing::Test {
protected:
    Screens() {
        for (const std::string name :
             {"HomeScene", "Card/CardScene", "Card/CardScene_Deck", "Story/StoryScene"})
            Write(name, screen);
        engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
    }
    ~Screens() override { engine::Content::SetRoots({"content"}); }

    void Write(const std::string& scene, std::string text) {
        const auto path = folder.path / "scenes" / (scene + ".xml");
        std::filesystem::create_directories(path.parent_path());
        // The empty attribute above is no record: views get their ids from their names.
        if (const size_t at = text.find(" windowId=\"\""); at != std::string::npos)
            text.erase(at, 12);
        std::ofstream(path) << text;
    }
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02)
            world.Frame(0.02);
    }
    void Go(const std::string& scene, std::any data = {}) {
        if (History().empty())
            SceneTransfer::LoadSceneSingle(scene, {}, std::move(data));
        else
            SceneTransfer::LoadSceneAdditive(scene, {}, std::move(data));
        Run(0.5);
    }
    static SampleScreen* Top() {
        return dynamic_cast<SampleScreen*>(SceneTransfer::GetSceneRootController(Scenes::Loaded().back()));
    }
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
    engine::World world;
};

}  // namespace

TEST_F(Screens, SlideInTheDirectionOfTheirOrder) {
    SceneTransfer::LoadSceneSingle("HomeScene");
    EXPECT_EQ(History(), Names{"HomeScene"});
    Run(0.1);
    int settled = 0;
    SceneTransfer::LoadSceneAdditive("CardScene", [&](engine::Scene*) {
        Top()->AsTweenInComplete().Subscribe(nullptr, [&] { ++settled; });
    });
    world.Frame(0.02);
    EXPECT_GT(engine::FindNode("/Canvas/Slide")->Position().x, -2100);  // Home leaves to the left
    EXPECT_GT(Top()->rootCanvas->node->Child("Slide")->Position().x, 1000);
    EXPECT_EQ(Loaded(), (Names{"HomeScene", "CardScene"}));
    Run(0.4);
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    EXPECT_EQ(Top()->rootCanvas->node->Child("Slide")->Position().x, 0);
    EXPECT_EQ(settled, 1);
    // By the full path: there at once.
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story);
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
    Go("CardScene_Deck");
    EXPECT_EQ(History(), (Names{"HomeScene", "CardScene", "CardScene_Deck"}));
    BackKeyManager::Instance();
    EXPECT_NE(SceneTransfer::Back(), 0u);
    Run(0.5);
    EXPECT_EQ(Loaded(), Names{"CardScene"});
    engine::Input::Key(engine::InputKey::Back);
    Run(0.5);
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
    EXPECT_EQ(Top()->restored, "as h");
    EXPECT_EQ(SceneTransfer::Back(), 0u);
}

TEST_F(Screens, ALoadThatFailsOrIsKilledLeavesThePlayerWhereHeWas) {
    Write("Broken", "<scene><node name=\"A\"><Nothing/></node></scene>");
    Go("HomeScene");
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    Go("Broken");
    Go("Nowhere");
    SceneTransfer::LoadSceneSingle("Broken");
    Run(0.1);
    engine::SetLogSink({});
    EXPECT_EQ(Loaded(), Names{"HomeScene"});
    EXPECT_EQ(History(), Names{"HomeScene"});
    EXPECT_FALSE(SceneTransfer::SceneIsTransferring());

    const Guid load = SceneTransfer::LoadSceneAdditive("CardScene");
    EXPECT_EQ(engine::EventSystem::Current(), nullptr);
    EXPECT_TRUE(SceneTransfer::DoingTransition());
    SceneTransfer::Kill(load);
    EXPECT_NE(engine::EventSystem::Current(), nullptr);
    EXPECT_FALSE(SceneTransfer::DoingTransition());
}

TEST_F(Screens, PagesRememberTheirWay) {
    Go("HomeScene");
    BackKeyManager::Instance();
    SampleScreen& root = *Top();
    engine::Node* slide = root.rootCanvas->node->Child("Slide");
    const auto page = [&](const std::string& name) {
        return slide->Child("[parent]+" + name + "/" + name)->Get<SamplePage>();
    };
    const auto shown = [&] { return root.GetCurrentActiveWindow()->baseView->node->name; };
    const auto open = [&](const std::string& from, const std::string& to) {
        root.SwitchWindow(page(to)->windowId.Id, page(from)->pageView.get(), "for " + to);
    };
    EXPECT_EQ(shown(), "A");
    EXPECT_EQ(page("A")->shownWith, "");
    open("A", "B");
    EXPECT_EQ(shown(), "B");
    open("B", "C");
    open("B", "A");  // C still comes in
    Run(0.1);
    EXPECT_EQ(shown(), "C");
    page("B")->shownWith = "";
    engine::Input::Key(engine::InputKey::Back);
    Run(0.1);
    EXPECT_EQ(shown(), "B");
    EXPECT_EQ(page("B")->shownWith, "for B");

    SampleScreen::pages = root.GetPageStacksAndHistory();
    Go("CardScene");
    SceneTransfer::Back();
    Run(0.5);
    SampleScreen::pages.reset();
    slide = Top()->rootCanvas->node->Child("Slide");
    EXPECT_EQ(Top()->GetCurrentActiveWindow()->baseView->node->name, "B");
    EXPECT_EQ(page("B")->shownWith, "for B");
    Top()->PopWindow();
    Run(0.1);
    EXPECT_EQ(Top()->GetCurrentActiveWindow()->baseView->node->name, "A");
}

TEST_F(Screens, CanOpenOnAPageWithTheInitialOneBehindIt) {
    Go("HomeScene");
    const auto shown = [] { return Top()->GetCurrentActiveWindow()->baseView->node->name; };
    const auto& views = *Top()->PageViewList();
    SampleScreen::openWith = std::next(views.begin())->first;
    SceneTransfer::LoadSceneSingle("HomeScene", {}, {}, false);
    Run(0.2);
    SampleScreen::openWith.clear();
    EXPECT_EQ(shown(), "B");
    EXPECT_EQ(dynamic_cast<SamplePage*>(Top()->GetCurrentActiveWindow()->baseView.get())->shownWith,
              "at once");
    Top()->PopWindow();
    Run(0.1);
    EXPECT_EQ(shown(), "A");
}

TEST(ScenePathList, ResolvesTheServersKeys) {
    engine::World world;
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
    SceneTransfer::PushHistory(ScenePathList::Story_Sub, engine::LoadMode::Single);
    EXPECT_EQ(ScenePathList::GetDisplayName(),
              ScenePathList::GetDisplayName(ScenePathList::ShortCuts::Story_Addon));
}

TEST(GameDay, ChangesAtFourInTheMorning) {
    engine::World world;
    auto& screen = engine::CreateNode("Screen").Add<GlobalNavSceneRootController>();
    const std::tuple<DateTime, DateTime, bool> cases[] = {
        {DateTime::Of(2026, 5, 10, 3, 59), DateTime::Of(2026, 5, 10, 4, 1), false},
        {DateTime::Of(2026, 5, 10, 4, 1), DateTime::Of(2026, 5, 11, 3, 59), true},
        {DateTime::Of(2026, 5, 31, 23), DateTime::Of(2026, 6, 1, 5), false},
        {DateTime::Of(2026, 4, 10, 12), DateTime::Of(2026, 5, 10, 12), false},
    };
    int told = 0;
    auto& services = N7::Utils::ScreenServices::Current();
    const auto showDialog = std::exchange(services.showDialog, [&](const auto&) { ++told; });
    for (const auto& [last, now, same] : cases) {
        screen.UpdateTimeStamp() = last;
        engine::Time::SetVirtualWall((now.ToUtc().ticks - DateTime::Of(1970, 1, 1).ticks) / 10'000);
        EXPECT_EQ(screen.CheckUpdateDate(), same) << last.ToString("MM/dd HH:mm");
        EXPECT_TRUE(screen.CheckUpdateDate());
    }
    EXPECT_EQ(told, 3);
    services.showDialog = showDialog;
    engine::Time::SetVirtualWall(0);
}
