/*
 * Leads through three small pages of a scene written for the test and checks which page is shown
 * and what data it was given. The sample page notes the data of its last appearance, and the test
 * moves forward, by a button, to the top and back. The steps build on each other, since the way
 * back depends on the pages visited before.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Content.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "screens/SceneTransfer.h"
#include "tests/TempFolder.h"
#include "ui/widgets/BasePage.h"

using N7::Card::BasePage;
using N7::Scene::SceneRootController;
using N7::Scene::SceneTransfer;

namespace {

struct PagesScreen : SceneRootController {
    MEMBERS(PagesScreen, SceneRootController)
};
COMPONENT(PagesScreen)

struct SamplePage : BasePage {
    MEMBERS(SamplePage, BasePage)
    std::string shownWith = "never";
    void OnAppearWindow(const std::any& data) override {
        // Given a pointer, any_cast returns null for empty data or another type instead of
        // throwing, and that is noted as "nothing".
        const auto* text = std::any_cast<std::string>(&data);
        shownWith = text ? *text : "nothing";
    }
};
COMPONENT(SamplePage)

}  // namespace

TEST(BasePage, LeadsOnBackAndToTheTop) {
    const TempFolder folder;
    std::filesystem::create_directories(folder.path / "scenes");
    // The stream is a temporary, so the file is closed and complete before the scene is loaded.
    // Only Third has no next page, and its button names Second.
    std::ofstream(folder.path / "scenes/Pages.xml") << R"(<scene>
      <node name="Root"><PagesScreen/></node>
      <node name="Canvas"><Canvas/>
        <node name="First" size="9 9"><SamplePage pagingEnable="true" isIntialView="true" nextPage="../Second"><windowId Id="Top"/></SamplePage></node>
        <node name="Second" size="9 9"><SamplePage pagingEnable="true" nextPage="../Third"/></node>
        <node name="Third" size="9 9"><SamplePage pagingEnable="true"/><Button/><PageButton page="../Second"/></node>
      </node></scene>)";
    engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
    engine::World world;
    const auto run = [&] {
        // 60 frames of 0.02 make 1.2 seconds, time for a change of pages to end.
        for (int i = 0; i < 60; ++i)
            world.Frame(0.02);
    };
    SceneTransfer::LoadSceneSingle("Pages");
    run();
    std::vector<SamplePage*> pages = engine::FindAll<SamplePage>(true);
    // The indices below stand for First, Second and Third, so the test stops here if a page is
    // missing.
    ASSERT_EQ(pages.size(), 3u);
    const auto& screen = *pages[0]->GetSceneRootController<PagesScreen>();
    // Lets the change run out before it reads which window is current.
    const auto shown = [&] {
        run();
        return const_cast<PagesScreen&>(screen).GetCurrentActiveWindow()->baseView->node->name;
    };
    using Data = std::string;

    pages[0]->GotoNextPage(Data("a"));
    EXPECT_EQ(shown(), "Second");
    EXPECT_EQ(pages[1]->shownWith, "a");
    pages[1]->GotoNextPage();
    EXPECT_EQ(shown(), "Third");
    // Without a next page the call leaves Third where it is.
    pages[2]->GotoNextPage();
    EXPECT_EQ(shown(), "Third");
    pages[2]->node->Get<engine::Button>()->Press();
    EXPECT_EQ(shown(), "Second");
    // The button passes no data, so the "a" of the first visit must not remain.
    EXPECT_EQ(pages[1]->shownWith, "nothing");
    pages[1]->GotoTopPage(Data("b"));
    EXPECT_EQ(shown(), "First");
    EXPECT_EQ(pages[0]->shownWith, "b");
    // The jump to the top is a step of the trail as well: back from First leads to Second, the
    // page it was made from.
    pages[0]->GotoBackPage(Data("c"));
    EXPECT_EQ(shown(), "Second");
    EXPECT_EQ(pages[1]->shownWith, "c");
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
}
