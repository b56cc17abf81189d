#include <gmock/gmock.h>

#include "content/Build.h"
#include "content/NameCheck.h"
#include "content/Steps.h"
#include "tests/TempFolder.h"

using content::WriteFile;

TEST(Names, AllThatTheGameNamesExists) {
    content::Build build("content", {});
    for (const content::Step& step : content::Steps())
        step.plan(build);
    for (const std::string& fault : content::MissingNames(build))
        ADD_FAILURE() << fault;
}

TEST(Names, WhatIsMissingIsReportedWithItsPlace) {
    const TempFolder folder;
    const auto source = folder.path / "content";
    WriteFile(source / "names.xml", R"(<names rooms="ui"><word name="ui/word"/>
        <picture table="gachaTickets" name="item/item_{image_id:00000}"/>
        <bundle rows="server/strays" name="battle/stray_{picture:0000}"/></names>)");
    WriteFile(source / "server/strays.csv", "# Strays\nid,picture\n1,1\n2,3\n");
    std::filesystem::copy("content/master", source / "master");
    WriteFile(source / "master/gacha_tickets.csv", "id,image_id\n1,7\n2,8\n");
    WriteFile(source / "templates/Cards/Tile.xml", R"x(<Particles sprites="ui/star ui/moon"/>
        <Button sound="system_se_001"/><use template="Cards/Tile"/><call do="PlaySound(system_se_002)"/>
        <SceneButton sceneName="Home"/><SceneButton sceneName="Hmoe"/>
        <Text size="30"
              id="Close"/><Text id="Clsoe"/><Row id="Own"/>)x");
    WriteFile(source / "scenes/Doors/Home.xml", "<scene/>");
    WriteFile(folder.path / "src/scenario/Words.cpp", R"x(
        {"se", Make<Sound>}, 
        {"bgm", Make<Sound>},
        {"bg", Make<Picture>},
        {"sprite", Make<Picture>},
        {"function", Make<Function>},
        {"endfunction", Make<Function>},
        {"actor", Make<Actor>},
        {"bg_effect_prefab", Make<Effect>},
        {"alias_text", Make<Names>},)x");
    WriteFile(source / "story_common/common.txt", "function\t飾り\t:what\n\tbg\t:what\nendfunction\n");
    WriteFile(source / "stories/first/names.txt", "home\tlodge\n");
    WriteFile(source / "stories/first/first_script.txt",
              "# note\nalias_text\tnames\nse\tsystem_se_001\nbgm\tsilence\nbg\thome:here\nbg\tloge\n"
              "sprite\tcup\nsprite\tumbrella:it\n飾り\tlodge\n錺り\tlodge\nend:\n"
              "actor\tchara01:ミオリ\nactor\tchara10:ソラネ\nbg_effect_prefab\tCards/Tail:tail\n");
    WriteFile(folder.path / "src/ui/Tile.cpp", R"x(#include "ui/Tile.h"
        constexpr auto Unused = "Cards/Planned";
        constexpr auto Used = "Cards/Lost";
        Show(Used, "ui/star", "ui/word", "text/html", "item/item_{0:00000}");  // "ui/example"
        Play("system_se_003", "ui/sun_{0}");
        if (co_await Confirm("Confirm", Format("確認 ({0})", "Stage"),
                             "Okay", "Cancel")) return;)x");
    content::Build build(source, {});
    for (const char* file : {"art/ui/star.png", "actors/chara01/model.rig", "art/item/item_00007.png",
                             "sounds/se/system_se_001.ogg", "art/story/bg/lodge.png",
                             "art/strays/portraits/umbrella.png", "bundles/battle/stray_0001"})
        build.Add(file, 0, {});

    EXPECT_THAT(content::MissingNames(build),
                testing::ElementsAre("content/templates/Cards/Tile.xml:1: no picture ui/moon",
                                     "content/templates/Cards/Tile.xml:2: no cue system_se_002",
                                     "content/templates/Cards/Tile.xml:3: no scene Hmoe",
                                     "content/templates/Cards/Tile.xml:5: no text Clsoe",
                                     "content/stories/first/first_script.txt:4: no cue silence",
                                     "content/stories/first/first_script.txt:6: no picture story/bg/loge",
                                     "content/stories/first/first_script.txt:7: no picture story/sprite/cup",
                                     "content/stories/first/first_script.txt:10: no word of stories 錺り",
                                     "content/stories/first/first_script.txt:13: no actor chara10",
                                     "content/stories/first/first_script.txt:14: no template Cards/Tail",
                                     "src/ui/Tile.cpp:3: no picture, template or bundle Cards/Lost",
                                     "src/ui/Tile.cpp:5: no cue system_se_003",
                                     "src/ui/Tile.cpp:5: no picture, template or bundle ui/sun_{0}",
                                     "src/ui/Tile.cpp:7: no text Okay",
                                     "content/master/gacha_tickets.csv:3: no picture item/item_00008",
                                     "content/server/strays.csv:4: no bundle battle/stray_0003"));
}
