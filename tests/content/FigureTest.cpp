/*
 * Draws the game's people from the art folder and checks their poses, their fingerprints and the
 * SVG text that comes out. A Wardrobe is opened on an art folder, and Portraits turns it, with a
 * list of cards, into named pictures whose text is made when asked for. Tests that need other art
 * call Copy first and change the files in scratch, then open that folder, so the game's own files
 * stay untouched.
 */
#include <gtest/gtest.h>

#include <set>

#include "content/Build.h"
#include "content/figures/Portraits.h"
#include "content/figures/Skeleton.h"

namespace content {

class FigureTest : public testing::Test {
protected:
    static std::shared_ptr<Wardrobe> Open(const std::filesystem::path& art) {
        return std::make_shared<Wardrobe>(art, Palette::Read(ReadFile(art / "palette.xml")));
    }
    // Opens the folder anew on each call, so a change to its files since the last call shows in
    // the numbers. No picture's text is asked for here.
    static std::map<std::string, uint64_t> Fingerprints(const std::filesystem::path& art) {
        std::map<std::string, uint64_t> all;
        for (const auto& picture : Portraits(Open(art), {}).pictures)
            all[picture.name] = picture.fingerprint;
        return all;
    }
    // A copy of the game's people that a test may change.
    std::filesystem::path Copy() const {
        std::filesystem::create_directories(scratch);
        for (const char* name : {"figure", "characters.xml", "cards.xml", "palette.xml"})
            std::filesystem::copy(art / name, scratch / name, std::filesystem::copy_options::recursive);
        return scratch;
    }
    void TearDown() override { std::filesystem::remove_all(scratch); }

    const std::filesystem::path art = "content/art";
    const std::filesystem::path scratch = testing::TempDir() + "content_figures" + std::to_string(getpid());
};

TEST_F(FigureTest, EveryBuildStandsOnTheGroundInEveryStance) {
    const auto wardrobe = Open(art);
    for (const auto& build : wardrobe->All("build"))
        for (const char* stance : {"easy", "firm", "neat", "skip"}) {
            const Skeleton skeleton(*wardrobe, Facts(build), wardrobe->Pose(stance));
            // Here y grows downwards and the ground is at 0, so the larger of the two soles is the
            // foot that stands, while the other may be lifted. For the same reason the head must
            // have the smaller y than the hips.
            EXPECT_NEAR(std::max(skeleton["sole_l"].at.y, skeleton["sole_r"].at.y), 0, 0.01) << stance;
            EXPECT_LT(skeleton["head"].at.y, skeleton["hips"].at.y) << stance;
        }
}

TEST_F(FigureTest, CardsOfOneCharacterDifferByRarityAndEvolution) {
    std::vector<CardSubject> cards;
    // Four rarities with two evolutions each give 8 cards; rarity 200 with evolution 2, for
    // example, has the image 200102.
    for (const int rarity : {200, 300, 400, 500})
        for (const int evolution : {0, 2})
            cards.push_back({rarity * 1000 + 100 + evolution, 10, rarity});
    cards.push_back(cards.front());  // the next card of the same line
    // A multiset counts equal icons separately. The 9 subjects must give 8 icons, as the repeated
    // one adds none, and the set made of them must still hold 8, so no two look alike.
    std::multiset<std::string> icons;
    for (const auto& picture : Portraits(Open(art), cards).pictures)
        if (picture.name.starts_with("card/") && picture.name.ends_with("/icon"))
            icons.insert(picture.text());
    EXPECT_EQ(icons.size(), 8u);
    EXPECT_EQ(std::set(icons.begin(), icons.end()).size(), 8u);
}

TEST_F(FigureTest, ARowHoldsForItsLineAndAnEvolutionsOwnRowOverThat) {
    // Three rows meet on card 100062. The rarity row gives the place, whose {town} is filled in
    // for the person, the row of 100060 gives the pose "firm" over "easy", and the card's own row
    // gives the mood "happy" over "shy" and "normal".
    WriteFile(Copy() / "cards.xml", R"(<cards><rarity from="0" mood="normal" place="{town}" pose="easy"/>
        <card image="100060" mood="shy" pose="firm"/><card image="100062" mood="happy"/></cards>)");
    const Facts person = PersonOnCard(*Open(scratch), {100062, 6, 200});
    EXPECT_EQ(person.Fill("{mood} {pose} {place}"), "happy firm tollen");
    EXPECT_THROW(PersonOnCard(*Open(scratch), {100260, 26, 200}), std::runtime_error);
}

TEST_F(FigureTest, AChangeRedrawsOnlyThoseWhomItConcerns) {
    const auto before = Fingerprints(Copy());
    // Replaces the first match in one file of the copy, collects the names whose fingerprint is no
    // longer that in before, and then puts the game's file back, so that changes don't add up from
    // call to call.
    const auto redrawn = [&](const char* file, const std::string& from, const std::string& to) {
        std::string text = ReadFile(art / file);
        EXPECT_NE(text.find(from), text.npos) << from;
        WriteFile(scratch / file, text.replace(text.find(from), from.size(), to));
        std::set<std::string> names;
        for (const auto& [name, fingerprint] : Fingerprints(scratch))
            if (fingerprint != before.at(name))
                names.insert(name);
        WriteFile(scratch / file, ReadFile(art / file));
        return names;
    };
    const auto moss = redrawn("figure/head/mosshat.svg", "@trim", "@cloak");
    for (const char* name : {"chara/19/stand", "chara/19/small", "chara/19/actor"})
        EXPECT_TRUE(moss.contains(name)) << name;
    EXPECT_FALSE(moss.contains("chara/01/stand"));
    // The file is shared, but only one thing in it changes, so only those who carry that thing may
    // be redrawn.
    const auto gears = redrawn("figure/shared/things.svg", "26 -7!, 37 -6!", "27 -7!, 37 -6!");
    EXPECT_TRUE(gears.contains("chara/20/stand"));
    EXPECT_FALSE(gears.contains("chara/01/stand"));
    // Both pictures show the same person, so this asks for more: a fingerprint must depend on the
    // pose that its picture uses, not on the whole file of poses.
    const auto leaps = redrawn("figure/poses.xml", "shift=\"0 -70\"", "shift=\"0 -71\"");
    EXPECT_TRUE(leaps.contains("chara/01/small_happy"));
    EXPECT_FALSE(leaps.contains("chara/01/stand"));
}

TEST_F(FigureTest, AGroupFadesAndBlursAsAWhole) {
    // The two patches lie only 4 apart with an r of 9 and so overlap. Fading each by itself would
    // let the overlap show, which is why the opacity has to stand on the group.
    WriteFile(Copy() / "figure/place/plain.svg", R"(<svg><g layer="scene"><g opacity="0.5" blur="3">
        <patch fill="#ffffff" r="9" at="0 0, 4 0"/></g></g></svg>)");
    const std::string icon = Portraits(Open(scratch), {}).Named("chara/01/icon").text();
    const size_t group = icon.find(" opacity='0.5'"), end = icon.find("</g>", group);
    // A missing group or end gives npos, which fails here and keeps the searches below from
    // starting at a useless place.
    ASSERT_LT(end, icon.size());
    EXPECT_EQ(icon.find(" opacity='0.5'", end), icon.npos);
    EXPECT_NE(icon.find("stdDeviation='3'"), icon.npos);
    // Searches backwards from the group's end for a patch that is itself opaque; finding none
    // gives npos, which is not less than end.
    EXPECT_LT(icon.rfind("fill='#ffffff' fill-opacity='1'", end), end);
}

TEST_F(FigureTest, SomebodyInADrawingReachesOutOfHerPlace) {
    pugi::xml_document view;
    view.load_string(R"(<view size="480 600" beyond="48 40 28 0"/>)");
    const Portraits::File bust{"chara/01/bust_happy", 0, [] { return "<svg/>"; }, view.first_child()};
    // A width of 240 for a view of 480 is a scale of 0.5. The drawing reaches beyond by 48, 40, 28
    // and 0 on the left, top, right and bottom: x is 100 - 24 = 76, y is 50 - 20 = 30, the width
    // (480 + 48 + 28) / 2 = 278 and the height (600 + 40) / 2 = 320.
    EXPECT_TRUE(
        Embedded(bust, {100, 50}, 240).starts_with(R"(<image x="76" y="30" width="278" height="320")"));
}

TEST_F(FigureTest, TellsWhatIsWornButNotThere) {
    std::filesystem::remove(Copy() / "figure/head/mosshat.svg");
    try {
        Fingerprints(scratch);
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "chara/19/: somebody wears figure/head/mosshat.svg, which is not there");
    }
}

}  // namespace content
