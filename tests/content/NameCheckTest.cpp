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
        <picture table="gachaTickets" name="item/item_{image_id:00000}"/></names>)");
    std::filesystem::copy("content/master", source / "master");
    WriteFile(source / "master/gacha_tickets.csv", "id,image_id\n1,7\n2,8\n");
    WriteFile(source / "templates/Cards/Tile.xml", R"x(<Particles sprites="ui/star ui/moon"/>
        <Button sound="system_se_001"/><use template="Cards/Tile"/><call do="PlaySound(system_se_002)"/>)x");
    WriteFile(source / "stories/first/first_script.txt", "se\tsystem_se_001\nbgm\tsilence\n");
    WriteFile(folder.path / "src/ui/Tile.cpp", R"x(#include "ui/Tile.h"
        constexpr auto Unused = "Cards/Planned";
        constexpr auto Used = "Cards/Lost";
        Show(Used, "ui/star", "ui/word", "text/html", "item/item_{0:00000}");  // "ui/example"
        Play("system_se_003", "ui/sun_{0}");
        if (co_await Confirm("Confirm", Format("確認 ({0})", "Stage"),
                             "Okay", "Cancel")) return;)x");
    content::Build build(source, {});
    for (const char* file : {"art/ui/star.png", "art/item/item_00007.png", "sounds/se/system_se_001.ogg"})
        build.Add(file, 0, {});

    EXPECT_THAT(content::MissingNames(build),
                testing::ElementsAre("content/templates/Cards/Tile.xml:1: no picture ui/moon",
                                     "content/templates/Cards/Tile.xml:2: no cue system_se_002",
                                     "content/stories/first/first_script.txt:2: no cue silence",
                                     "src/ui/Tile.cpp:3: no picture, template or bundle Cards/Lost",
                                     "src/ui/Tile.cpp:5: no cue system_se_003",
                                     "src/ui/Tile.cpp:5: no picture, template or bundle ui/sun_{0}",
                                     "src/ui/Tile.cpp:7: no text Okay",
                                     "the table gachaTickets: no picture item/item_00008"));
}
