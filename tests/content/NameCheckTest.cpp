#include <gmock/gmock.h>

#include <regex>

#include "content/Build.h"
#include "content/MasterText.h"
#include "content/NameCheck.h"
#include "content/Steps.h"
#include "engine/base/CsvReader.h"
#include "engine/base/Strings.h"
#include "tests/TempFolder.h"

using content::ReadFile;
using content::WriteFile;
using engine::CsvReader;

namespace {

// What is called so names a row or a picture elsewhere, in the tables of the game and of its server,
const std::regex Naming(".*_id(_[12])?|.*\\.(after|card|cook|guest|ticket|shown_accessory)");
// but for these.
const std::set<std::string> Others = {
    "accessories.unique_id",  // the bundles' step misses its picture
    "cards.image_id",         // each is drawn
    "chapters.layout_id",     // without signs of its own, a map has the usual ones
    "special_chapters.layout_id",
    "gacha_tickets.consumption_resource_id",
    "title_items.image_id",  // all have one picture
    // The server's tables are asked by Check().
    "first_cards.master_id",
    "sample_cards.master_id",
    "products.booth_id",
    "residents.card",
    "lineups.gacha_id",
};

// The table with another number in each cell that names something. `numbers` tells which column has which.
std::string Broken(const std::filesystem::path& file, const std::string& text,
                   std::map<std::string, std::string>& numbers) {
    CsvReader reader(text);
    const auto columns = reader.Next();
    std::string broken;
    for (auto row = columns; !row.empty(); row = reader.Next()) {
        for (size_t i = 0; i < row.size(); ++i) {
            const std::string column = file.stem().string() + '.' + *columns[i];
            if (std::atoi(row[i].value_or("").c_str()) < 1 || !std::regex_match(column, Naming) ||
                Others.contains(column))
                ;
            else if (column.ends_with("category_id"))
                row[i] = "1";  // a card, or a book of the story
            else
                row[i] = numbers.try_emplace(column, std::to_string(98000 + numbers.size())).first->second;
            broken += (i ? "," : "") + (row[i] ? '"' + engine::Replaced(*row[i], "\n", "\\n") + '"' : "");
        }
        broken += '\n';
    }
    return broken;
}

}  // namespace

TEST(Names, AllThatTheGameNamesExists) {
    content::Build build("content", {});
    for (const content::Step& step : content::Steps())
        step.plan(build);
    for (const std::string& fault : content::MissingNames(build))
        ADD_FAILURE() << fault;
}

TEST(Names, EachColumnThatNamesSomethingIsTold) {
    const TempFolder folder;
    std::map<std::string, std::string> numbers;
    for (const std::filesystem::path part : {"content/master", "content/server"})
        for (const auto& file : content::FilesBelow(part, ".csv"))
            WriteFile(folder.path / part / file, Broken(part / file, ReadFile(part / file), numbers));
    std::filesystem::copy("content/names.xml", folder.path / "content/names.xml");

    content::Build whole("content", {}), build(folder.path / "content", {});
    for (const content::Step& step : content::Steps())
        step.plan(whole);
    for (const std::string& file : whole.Beginning(""))
        build.Add(file, 0, {});
    content::MasterText master(build.source / "master");
    content::CheckMaster(master);
    std::string told;
    for (const auto& faults : {master.errors, content::MissingNames(build)})
        for (const std::string& fault : faults)
            told += fault + '\n';
    for (const auto& [column, number] : numbers)
        EXPECT_NE(told.find(number), told.npos) << column;
}

TEST(Names, WhatIsMissingIsReportedWithItsPlace) {
    const TempFolder folder;
    const auto source = folder.path / "content";
    WriteFile(source / "names.xml", R"(<names rooms="ui"><word name="ui/word"/>
        <picture table="gachaTickets" name="item/item_{image_id:00000}"/>
        <row table="gachaTickets" except="{id} 2" name="server/strays/picture/{image_id}"/>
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
        {"actor_face", Make<Face>},
        {"bg_effect_prefab", Make<Effect>},
        {"alias_text", Make<Names>},)x");
    WriteFile(source / "story_common/common.txt", "function\t飾り\t:what\n\tbg\t:what\nendfunction\n");
    WriteFile(source / "stories/first/names.txt", "home\tlodge\n");
    WriteFile(source / "stories/first/first_script.txt",
              "# note\nalias_text\tnames\nse\tsystem_se_001\nbgm\tsilence\nbg\thome:here\nbg\tloge\n"
              "sprite\tcup\nsprite\tumbrella:it\n飾り\tlodge\n錺り\tlodge\nend:\n"
              "actor\tchara01:ミオリ\nactor\tchara10:ソラネ\nbg_effect_prefab\tCards/Tail:tail\n"
              "actor_face\tミオリ\tface_hapy\nactor_face\tミオリ\tmood_happy\n");
    WriteFile(folder.path / "src/ui/Tile.cpp", R"x(#include "ui/Tile.h"
        constexpr auto Unused = "Cards/Planned";
        constexpr auto Used = "Cards/Lost";
        Show(Used, "ui/star", "ui/word", "text/html", "item/item_{0:00000}");  // "ui/example"
        Play("system_se_003", "ui/sun_{0}");
        if (co_await Confirm("Confirm", Format("確認 ({0})", "Stage"),
                             "Okay", "Cancel")) return;)x");
    content::Build build(source, {});
    for (const char* file :
         {"art/ui/star.png", "actors/chara01/model.rig", "actors/all/motion/face_sad.json",
          "actors/all/motion/mood_happy.json", "art/item/item_00007.png", "sounds/se/system_se_001.ogg",
          "art/story/bg/lodge.png", "art/strays/portraits/umbrella.png", "bundles/battle/stray_0001"})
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
                                     "content/stories/first/first_script.txt:15: "
                                     "no face face_hapy, only face_sad mood_happy",
                                     "src/ui/Tile.cpp:3: no picture, template or bundle Cards/Lost",
                                     "src/ui/Tile.cpp:5: no cue system_se_003",
                                     "src/ui/Tile.cpp:5: no picture, template or bundle ui/sun_{0}",
                                     "src/ui/Tile.cpp:7: no text Okay",
                                     "content/master/gacha_tickets.csv:3: no picture item/item_00008",
                                     "content/master/gacha_tickets.csv:2: no row server/strays/picture/7",
                                     "content/server/strays.csv:4: no bundle battle/stray_0003"));
}
