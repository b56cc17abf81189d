/*
 * Round-trips a record through engine::ToXml and engine::FromXml, then feeds FromXml hand-written
 * documents. Save gathers the kinds of member the format must carry: text, flag, enum, optionals,
 * a nested record, a vector and a map, plus one member marked hidden.
 */
#include <gtest/gtest.h>

#include "engine/base/Xml.h"

namespace {

enum class Mood { CALM, ANGRY };
ENUM_NAMES(Mood, CALM, ANGRY)

struct Place {
    int64_t id = 0;
    float x = 0;
    RECORD(Place, id, x)
};

struct Save {
    std::string name;
    bool fresh = false;
    Mood mood = Mood::CALM;
    std::optional<int64_t> favourite;
    std::optional<Place> home;
    std::vector<Place> places;
    engine::OrderedMap<int64_t, Place> last;
    std::string secret;
    RECORD(Save, name, fresh, mood, favourite, home, places, last, hidden(secret))
};

TEST(Xml, BringsEveryKindOfMemberBack) {
    // Each name strains the text handling differently: markup, quotes, line breaks and a control
    // character; blanks alone; nothing at all; and a character outside the basic Unicode plane.
    for (std::string name : {"<b>&\"'\r\n\t\x01", "  ", "", "花 \U0001F338"}) {
        Save save{name,
                  true,
                  Mood::ANGRY,
                  1LL << 60,
                  Place{1, 0.1f},
                  {{2, -3}, {3, 1e-30f}},
                  {{9, {4, 5}}, {7, {}}},
                  "s"};
        Save loaded;
        // Reading must replace a list, not add to it: five places stand here beforehand and
        // exactly two are left afterwards.
        loaded.places.resize(5);
        engine::FromXml(engine::ToXml(save), loaded);
        EXPECT_EQ(loaded.name, name);
        EXPECT_TRUE(loaded.fresh);
        EXPECT_EQ(loaded.mood, Mood::ANGRY);
        EXPECT_EQ(loaded.favourite, save.favourite);
        ASSERT_TRUE(loaded.home);
        EXPECT_EQ(loaded.home->x, 0.1f);
        ASSERT_EQ(loaded.places.size(), 2u);
        EXPECT_EQ(loaded.places[1].x, 1e-30f);
        ASSERT_EQ(loaded.last.size(), 2u);
        // Key 9 was inserted before 7, so the map has to come back in insertion order, not sorted
        // by key.
        EXPECT_EQ(loaded.last.begin()->first, 9);
        EXPECT_EQ(loaded.last.at(9).id, 4);
        // A hidden member does not survive the round trip, so "s" is lost and the default stays.
        EXPECT_EQ(loaded.secret, "");
    }
}

TEST(Xml, SkipsWhatItDoesNotKnowAndRefusesWhatDoesNotFit) {
    Save save{"kept", true};
    engine::FromXml("<Save><newer>1</newer><mood>angry</mood></Save>", save);
    // Members that the document leaves out keep the value they had before the call.
    EXPECT_EQ(save.name, "kept");
    EXPECT_EQ(save.mood, Mood::ANGRY);
    EXPECT_FALSE(save.favourite);
    for (const char* bad : {"", "plain", "<Save><name></Save>", "<Other/>",
                            "<Save><fresh>maybe</fresh></Save>", "<Save><last><item key='x'/></last></Save>"})
        EXPECT_THROW(engine::FromXml(bad, save), engine::DataError) << bad;
}

}  // namespace
