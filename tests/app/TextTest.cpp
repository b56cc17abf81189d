/*
 * Checks the way of a text from the table to the screen: filling placeholders, cutting to a
 * length, reading the table, arranging its names as a tree, and putting texts into layouts. Some
 * tests use small made-up inputs; others go through the game's real table and layouts, so a
 * mistake in the content fails here too.
 */
#include <gtest/gtest.h>

#include <pugixml.hpp>

#include "app/LinkedDictionaryNode.h"
#include "app/text/StringUtil.h"
#include "app/text/TextIds.h"
#include "engine/base/Content.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using N7::Utils::StringUtil;
using N7::Utils::TextData;
using IDs = TextData::IDs;

TEST(Format, FillsPlaceholders) {
    // Doubled braces stand for single ones, so {1:D2}{{{0}}} gives 07, then x in braces. Halves
    // are rounded away from zero, 0.25 to 0.3 and 2.5 to 3, where printf would give 0.2 and 2. A
    // float is shown with its own short digits, not those of the double it converts to.
    const std::pair<std::string, std::string> cases[] = {
        {Format("{0}-{1}", 3, "a"), "3-a"},
        {Format("{1:D2}{{{0}}}", std::string("x"), 7), "07{x}"},
        {Format("{0:N0} {1:N0}", 1234567, -999), "1,234,567 -999"},
        {Format("{0:0000}|{1:#,0}|{1:#0}", 12, 0), "0012|0|0"},
        {Format("{0:#,0}", int64_t{-1234567}), "-1,234,567"},
        {Format("{0:F1} {1:F0} {2:0.0}", 0.25, 2.5, 9.96f), "0.3 3 10.0"},
        {Format("{0} {1}", 0.1f, 1.0), "0.1 1"},
        {Format("{0:0.##} {1:0.##}", 1.5, 2), "1.5 2"},
        {Format("{0:X} {0:x4} {1:D3}", 255, -5), "FF 00ff -005"},
    };
    for (const auto& [shown, expected] : cases)
        EXPECT_EQ(shown, expected);
    // There is only the argument 0, so {1} asks for one too many. The others are an open brace, a
    // lone closing one, a name instead of a number and an unknown format.
    for (const auto* broken : {"{1}", "{0", "}", "{x}", "{0:Q9}"})
        EXPECT_THROW(Format(broken, 1), FormatError) << broken;
}

TEST(Strings, AreCutByCharacters) {
    EXPECT_EQ(StringUtil::LimitString("しるべの樹と五色の道", 10), "しるべの樹と五色の道");
    // The limit counts characters, not the three bytes that each of these takes in UTF-8, and
    // includes the ellipsis: four characters and the dots make 5. A limit of 0 means none.
    EXPECT_EQ(StringUtil::LimitString("しるべの樹と五色の道", 5), "しるべの…");
    EXPECT_EQ(StringUtil::LimitString("しるべ", 0), "しるべ");
}

TEST(Texts, AreCompleteAndWellFormed) {
    // A missing argument throws and a surplus one does not, so four serve for every text that uses
    // no placeholder beyond {3}.
    const std::vector<std::string> arguments(4, "1");
    for (const auto& [name, id] : NamesOf(IDs{}).entries) {
        ASSERT_TRUE(TextData::Instance().paramDictionary.contains(static_cast<IDs>(id))) << name;
        EXPECT_NO_THROW(TextData::Format(static_cast<IDs>(id), arguments)) << name;
    }
}

TEST(Texts, PutOtherTextsAndNumbersIn) {
    const std::string enhancement = TextData::Get(IDs::EnhanceMaterial).text;
    // An id given as an argument is replaced by its text, not by its number.
    EXPECT_EQ(TextData::Format(IDs::PleaseSelect_1, IDs::EnhanceMaterial),
              enhancement + "を選択してください");
    EXPECT_EQ(TextData::Format(IDs::PleaseSelect_1, std::vector{IDs::EnhanceMaterial}),
              TextData::Format(IDs::PleaseSelect_1, IDs::EnhanceMaterial));
    EXPECT_EQ(TextData::Format(IDs::Lv, 12), "Lv.12");
}

TEST(Texts, FilesWithMistakesAreRefused) {
    // A line is a name, a tab and the text. Further tabs belong to the text, a written \n becomes
    // a line break, both kinds of line ends are accepted, and a name without a text is no mistake.
    EXPECT_EQ(TextData::Read("# note\r\nYes\ta\\nb\tc\r\n\nEmpty").paramDictionary.at(IDs::Yes).text,
              "a\nb\tc");
    // An unknown name and a name given twice are both refused, so a slip in the table cannot pass
    // unnoticed.
    EXPECT_THROW(TextData::Read("Yse\tはい"), engine::DataError);
    EXPECT_THROW(TextData::Read("Yes\tはい\nYes\tうん"), engine::DataError);
}

TEST(Texts, FormATreeForPickingOne) {
    LinkedDictionaryNode root = TextData::GetCategoryDictionary();
    const std::vector<int> places = root.FindKey("Menu_Profile_Edit");
    // The name is split at its underscores, and each number is the place to choose on one level:
    // Menu, Profile, Edit.
    ASSERT_EQ(places.size(), 3u);
    // Refers into root, which must therefore outlive it.
    LinkedDictionaryNode& profile = root.GetNode(places[0]).GetNode(places[1]);
    EXPECT_FALSE(profile.IsNode(places[2]));
    EXPECT_EQ(profile.GetData(places[2]).first, IDs::Menu_Profile_Edit);
    // The first entry on a level is a prompt and not a choice.
    EXPECT_EQ(profile.GetStrings()[0], "Please select");
    EXPECT_TRUE(root.collection.contains("Yes"));
    EXPECT_THROW(root.FindKey("Nothing_Like_That"), std::out_of_range);
}

TEST(Texts, ReachTheLayouts) {
    engine::World world;
    engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Scene"));
    const auto made = engine::Layout::ReadTemplate(
        "<template><node name='A' size='9'><Text id='Close'/></node></template>", "A");
    // The id has been exchanged for the table's words by the time the template is instantiated.
    EXPECT_EQ(engine::Instantiate(*made).Get<engine::Text>()->text, "閉じる");
}

// Every text that a scene or template asks for is in the table.
TEST(Texts, AreThereForAllLayouts) {
    for (const auto* folder : {"scenes", "templates"})
        for (const std::string& name : engine::Content::List(folder, ".xml")) {
            pugi::xml_document layout;
            ASSERT_TRUE(layout.load_string(engine::Content::Read(name).c_str())) << name;
            // Only ids that are not empty are looked up. EXPECT goes on after a failure, so one
            // run lists all the missing texts.
            for (const auto& text : layout.select_nodes("//Text/@id[. != '']"))
                EXPECT_TRUE(NamesOf(IDs{}).Value(text.attribute().value()))
                    << name << " asks for the text " << text.attribute().value();
        }
}
