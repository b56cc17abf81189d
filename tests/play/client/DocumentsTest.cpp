#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Layout.h"
#include "scenario/files/N7DataLoader.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/ScenarioLoader.h"
#include "screens/GlobalNavSceneRootController.h"
#include "tests/play/Play.h"

// The examples of the documents load as they stand there.

using namespace pemmit::Scenario;
using engine::Ref;

// --- The classes that they make up. Outside all namespaces, they come before the real ones of those names.

struct MyScreen : engine::Component {
    Ref<engine::Image> news;
    void OpenNews() {}
    void Accept() {}
    MEMBERS(MyScreen, Component, news)
    ACTIONS(OpenNews, Accept)
};
COMPONENT(MyScreen)

struct MyStars : engine::Component {
    struct Slot {
        Ref<engine::Image> image;
        int cost = 0;
        RECORD(Slot, image, cost)
    };
    std::vector<engine::Sprite> sprites;
    std::map<std::string, Ref<engine::Text>> labels;
    std::vector<Slot> slots;
    MEMBERS(MyStars, Component, sprites, labels, slots)
};
COMPONENT(MyStars)

struct MyDialog : engine::Component {
    Ref<engine::Text> have;
    MEMBERS(MyDialog, Component, have)
};
COMPONENT(MyDialog)

struct WeatherScreen : GlobalNavSceneRootController {
    Ref<engine::Text> words;
    std::string OwnScene() const override { return ""; }
    MEMBERS(WeatherScreen, GlobalNavSceneRootController, required(words))
};
COMPONENT(WeatherScreen)

// --- Their examples

namespace {

struct Example {
    std::string page, language, text;  // the text begins with empty lines, so that errors name the page's own
};

std::vector<Example> Examples() {
    std::vector<Example> examples;
    for (const auto& page : std::filesystem::directory_iterator("docs")) {
        std::ifstream file(page.path());
        std::string linesBefore;
        bool isInside = false;
        for (std::string line; std::getline(file, line); linesBefore += '\n')
            if (const size_t fence = line.find("```"); fence != line.npos) {
                if (isInside = !isInside; isInside)
                    examples.push_back({page.path(), line.substr(fence + 3), linesBefore + '\n'});
            } else if (isInside) {
                examples.back().text += line + '\n';
            }
    }
    return examples;
}

// A template, or a piece of a layout, stands among the nodes that such pieces name.
std::string InScene(const std::string& layout) {
    if (layout.find("<scene ") != layout.npos)
        return layout;
    return R"(<scene><node name="Home"><MyScreen/></node><node name="Canvas"><Canvas/>)"
           R"(<node name="Gold"><Text/></node><node name="Here"><node name="Slot1"><Image/></node>)"
           R"(<node name="Slot2"><Image/></node>)" +
           std::regex_replace(layout, std::regex("</?template>"), "") + "</node></node></scene>";
}

void Load(const Example& example) {
    if (example.text.find("<animator>") != example.text.npos) {
        engine::AnimationSet::Read(example.text, example.page);
        return;
    }
    for (const auto& node : engine::Layout::ReadScene(InScene(example.text), example.page))
        for (auto* words : node->GetAllInChildren<engine::Text>(true))
            words->OnCreate();  // looks up its id
}

}  // namespace

TEST(Documents, EveryLayoutAndAnimationLoads) {
    Play play;
    int count = 0;
    for (const Example& example : Examples()) {
        // Three dots stand for what was left out, and the content tool has forms of its own.
        if (example.language != "xml" || example.text.find("...") != example.text.npos ||
            example.page == "docs/content.md" || example.page == "docs/figures.md")
            continue;
        ++count;
        EXPECT_NO_THROW(Load(example)) << example.page;
    }
    EXPECT_GT(count, 5);
}

TEST(Documents, EveryStoryPlaysToItsEnd) {
    ExpectErrors("No loaded bundle: scenario/");  // they have no folder of their own
    for (const Example& example : Examples()) {
        if (example.page != "docs/story-language.md")
            continue;
        Play play;
        engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Story"));
        bool hasEnded = false;
        ScenarioLoader::ShowScenario(
            std::regex_replace(example.text, std::regex("  +"), "\t"), nullptr, {},
            [&](const std::string&) { hasEnded = true; }, nullptr,
            std::make_shared<N7::Scenario::N7DataLoader>());
        play.UntilCalm();
        engine::Find<ScenarioController>()->OnAutoModeStart();
        play.Until([&] { return hasEnded; }, 120);
    }
}
