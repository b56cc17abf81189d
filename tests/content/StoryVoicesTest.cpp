#include <gmock/gmock.h>

#include "content/Build.h"
#include "content/Steps.h"
#include "tests/TempFolder.h"

namespace {

std::vector<std::string> CuesOf(const std::string& script) {
    const TempFolder folder;
    const auto source = folder.path / "content";
    std::filesystem::create_directories(source / "stories/aa001_a001_a");
    std::filesystem::create_directory_symlink(std::filesystem::absolute("content/sounds"), source / "sounds");
    std::filesystem::create_directory_symlink(std::filesystem::absolute("src"), folder.path / "src");
    content::WriteFile(source / "stories/aa001_a001_a/aa001_a001_a_script.txt", script);
    content::Build build(source, folder.path / "built");
    content::PlanStoryVoices(build);
    return build.Beginning("sounds/");
}

}  // namespace

TEST(StoryVoices, EveryLineThatNamesAVoiceGetsIt) {
    EXPECT_THAT(CuesOf("mes\tmi:ミオリ\tvo_01_001\t@b{いくよ}\\n！\r\n"
                       "mes\t\t\tかぜが ふいた。\n"
                       "# mes\tmi\tvo_01_009\tけした\n"
                       "voice\tso\tvo_02_002\n"
                       "mes\tmi\tnull\t……\n"
                       "\tmes_auto\tso:ソラネ\t\tまって\n"),
                testing::ElementsAre("sounds/scenario/aa001_a001_a/vo_01_001.ogg",
                                     "sounds/scenario/aa001_a001_a/vo_02_002.ogg"));
    EXPECT_THROW(CuesOf("mes\tmi\tvo_01_001\tはい\nmes\tmi\tvo_01_001\tいいえ\n"), std::runtime_error);
}
