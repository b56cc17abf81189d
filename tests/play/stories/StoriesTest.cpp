/*
 * Plays each story found in the content folder to its end, and checks that master data, album and
 * documentation agree with what is there. The names of the story folders drive it: they become the
 * parameters of EveryStory, the set that the album is compared with, and the paths from which
 * scripts are read. Those paths are relative, so the tests count on a working directory that holds
 * content and docs.
 */
#include <gmock/gmock.h>

#include <set>

#include "assets/Conductor.h"
#include "assets/GameResourceVersion.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Files.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/words/Vocabulary.h"
#include "scenario/words/WordText.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/play/Home.h"

using namespace pemmit::Scenario;
using N7::Scene::ScenePathList;
using N7::Sound::Conductor;
using testing::Contains;

namespace {

const std::string Opening = "ss001_m001_a", AllWords = "dv001_m001_a";

std::set<std::string> Stories() {
    std::set<std::string> ids;
    for (const auto& folder : std::filesystem::directory_iterator("content/stories"))
        ids.insert(folder.path().filename());
    return ids;
}

Tolvar::SequenceSource ScriptOf(const std::string& id) {
    Tolvar::SequenceSource script;
    script.Load(engine::Files::Read("content/stories/" + id + "/" + id + "_script.txt"));
    return script;
}

// The stage passes over a sound that its sheet lacks without an error.
void ExpectAllItsSoundsToExist(const std::string& id) {
    for (const auto& line : ScriptOf(id).data) {
        SCOPED_TRACE(line->ToString());
        const std::string_view word = line->Command();
        const std::string first = WrittenField(*line, 0), second = WrittenField(*line, 1);
        if (word == "bgm")
            EXPECT_THAT(Conductor::CuesOf("adv_bgm"), Contains(first));
        else if (word == "se" || word == "se_loop")
            EXPECT_THAT(Conductor::CuesOf("adv_se"), Contains(first));
        else if (word == "mes" && !second.empty())
            EXPECT_THAT(Conductor::CuesOf(id), Contains(second));
    }
}

struct EveryStory : testing::TestWithParam<std::string> {
    void Open() {
        N7::Scene::SceneTransfer::LoadSceneSingle(ScenePathList::ScenarioDownload, {},
                                                  DownloadSetting{.ScenarioID = GetParam()}, false);
    }

    // Calls `read` ten times a second, until the story is over. Gives its last statement.
    std::string Read(const std::function<void(ScenarioController&)>& read) {
        // The download scene comes first, so the interpreter has to be waited for.
        play.Until([] { return engine::Find<ScenarioInterpreter>(); });
        const engine::Ref<ScenarioInterpreter> story = engine::Find<ScenarioInterpreter>();
        const engine::Ref<ScenarioController> view = engine::Find<ScenarioController>();
        std::string last;
        // Each statement overwrites the one before, so what remains is the statement at which the
        // story stopped.
        const int follower = story->onProcess.Add([&](int ptr) { last = story->ToString(ptr); });
        // The view goes away with its scene, which ends the loop; 4000 frames of 0.1 seconds are a
        // limit of 400 seconds for a story that hangs.
        for (int frame = 0; view && frame < 4000; ++frame) {
            read(*view);
            play.Frame(0.1);
        }
        // The interpreter may have gone with its scene. If it is still there, the follower must be
        // taken off, since it writes to a local variable.
        if (story)
            story->onProcess.Remove(follower);
        return last;
    }

    SettledPlay play;
};

}  // namespace

TEST_P(EveryStory, PlaysToItsEndByItselfAndByTaps) {
    play.GoHome();
    Open();
    play.Press("OK");
    play.UntilReachable("OpenMenu");
    ExpectAllItsSoundsToExist(GetParam());
    engine::Find<ScenarioController>()->OnAutoModeStart();
    ASSERT_THAT(Read([](ScenarioController&) {}), testing::StartsWith("end ,"));
    play.Scene("HomeScene");

    Open();
    ASSERT_THAT(Read([](ScenarioController& view) { view.OnNextAction(); }), testing::StartsWith("end ,"));
    play.Scene("HomeScene");
}

INSTANTIATE_TEST_SUITE_P(Stories, EveryStory, testing::ValuesIn(Stories()),
                         [](const auto& story) { return story.param; });

TEST(Stories, StagesNameOnlyStoriesThatExistAndTheAlbumHoldsThemAll) {
    const auto tables = N7::Data::LoadMasterData(std::filesystem::path(BUILT_CONTENT) / "master");
    // The album doesn't list the story of all words, so it is added by hand before the two sets
    // must be equal.
    std::set<std::string> books{AllWords};
    for (const auto& book : tables->adventures.All())
        books.insert(book->file_id.value_or(""));
    EXPECT_EQ(books, Stories());
    EXPECT_THAT(books, Contains(Opening));

    const auto check = [&](const auto& table) {
        for (const auto& stage : table.All()) {
            // A stage of kind 0 must have a first story; other kinds may have none.
            EXPECT_TRUE(stage->kind != 0 || stage->scenario_id_a) << stage->id << " has nothing to play";
            for (const auto& id : {stage->scenario_id_a, stage->scenario_id_b})
                EXPECT_TRUE(!id || books.contains(*id)) << stage->id;
        }
    };
    check(tables->stages);
    check(tables->event_stages);
}

TEST(Stories, TheDevelopersStoryUsesEveryWordAndTheWritersPageTellsIt) {
    Play play;
    auto& interpreter = engine::CreateNode("Story").Add<ScenarioInterpreter>();
    interpreter.Init();
    std::set<std::string> used;
    for (const auto& line : ScriptOf(AllWords).data)
        if (interpreter.GetCommand(line->Command()))
            used.emplace(line->Command());

    // A new command makes this sum grow, so the test fails until the story uses the command; the
    // loop below then asks for it on the page.
    constexpr size_t ofTheLanguage = 28;
    EXPECT_EQ(used.size(), ofTheLanguage + Command::AllWords().size());
    const std::string page = engine::Files::Read("docs/story-language.md");
    // The closing mark or a blank has to follow the word, so that se isn't taken as told where the
    // page has only se_loop.
    for (const std::string& word : used)
        EXPECT_TRUE(page.find("`" + word + "`") != page.npos || page.find("`" + word + " ") != page.npos)
            << word;
}
