/*
 * Checks how records turn into JSON and back, and how single values are read from text. Mood,
 * Coin, Purse, Token and Empty list their members through macros, and FromJson and ToJson work
 * from these lists. The tests go through a full round trip, missing and extra keys, renamed
 * members and input that has to be refused.
 */
#include <gtest/gtest.h>

#include "engine/base/Json.h"

using engine::FromJson;
using engine::ToJson;

namespace {

enum class Mood { Calm = 1, Wild = 5 };
ENUM_NAMES(Mood, Calm, Wild)

struct Coin {
    int64_t id = 7;
    RECORD(Coin, id)
};

// Holds one member of each kind that the tests need. The defaults differ from the test data, so a
// member left alone can be told from one that was read.
struct Purse : Coin {
    std::string name = "none";
    std::optional<std::string> note;
    std::optional<int64_t> limit;
    std::vector<Coin> coins;
    engine::OrderedMap<std::string, Coin> byName;
    std::map<int32_t, double> rates;
    Mood mood = Mood::Calm;
    float weight = 0;
    int32_t secret = 3;
    int32_t stage_id = 4;
    engine::Json extra;

    int32_t Doubled() const { return stage_id * 2; }
    // `secret` is neither written nor read, and Doubled is written but ignored on reading. In JSON
    // the key "stage" leaves stage_id as it was.
    MEMBERS(Purse, Coin, name, note, limit, coins, byName, rates, mood, weight, hidden(secret),
            alias(stage, stage_id), stage_id, computed(Doubled), extra)
};

// The same value under another name in data; the inherited name still reads it.
struct Token : Coin {
    MEMBERS(Token, Coin, called(token_id, id), alias(id, id))
};

struct Empty {
    RECORD(Empty)
};

}  // namespace

TEST(Json, MapsARecordAndBack) {
    // The text must come back letter for letter. That pins inherited members coming first, null
    // for an empty optional, "z" staying before "a", number keys as strings, an enum as its
    // number, and letters outside ASCII as escapes. The id needs more than 32 bits, and Doubled is
    // 4 * 2.
    const std::string text =
        R"({"id":9000000000,"name":"\u6728 \"a\"\n","note":null,"limit":5,"coins":[{"id":1},{"id":2}],)"
        R"("byName":{"z":{"id":3},"a":{"id":4}},"rates":{"-2":2.0},"mood":5,"weight":0.5,"stage_id":4,)"
        R"("Doubled":8,"extra":{"k":[1,2.5,"x",null,true]}})";
    const auto purse = FromJson<Purse>(text);
    EXPECT_EQ(purse.id, 9000000000);
    EXPECT_EQ(purse.name, "木 \"a\"\n");
    EXPECT_EQ(purse.coins[1].id, 2);
    EXPECT_EQ(purse.byName.begin()->first, "z");
    EXPECT_EQ(purse.mood, Mood::Wild);
    EXPECT_EQ(ToJson(purse), text);
    EXPECT_EQ(ToJson(Empty()), "{}");
}

TEST(Json, LeavesMissingMembersAloneAndSkipsUnknownAndMarkedKeys) {
    const auto purse = FromJson<Purse>(R"({"other":[1],"secret":9,"stage":9,"Doubled":1,"weight":3})");
    EXPECT_EQ(purse.name, "none");
    EXPECT_EQ(purse.id, 7);
    EXPECT_EQ(purse.secret, 3);
    EXPECT_EQ(purse.stage_id, 4);
    EXPECT_EQ(purse.weight, 3);
    EXPECT_FALSE(purse.note);
}

TEST(Json, LetsADerivedClassRenameAnInheritedMember) {
    const auto token = FromJson<Token>(R"({"id":3,"token_id":4})");
    EXPECT_EQ(token.id, 4);
    // The value is written under its new name alone.
    EXPECT_EQ(ToJson(token), R"({"token_id":4})");
}

TEST(Json, RefusesWhatDoesNotFit) {
    // A null or a fraction does not fit a whole number, nor a string a number, and the mood is
    // beyond 32 bits.
    for (const char* text :
         {"", "{", "[]", R"({"id":null})", R"({"id":1.5})", R"({"id":"1"})", R"({"coins":{}})",
          R"({"mood":9000000000})", R"({"rates":{"x":1}})", R"({"name":1})"})
        EXPECT_THROW(FromJson<Purse>(text), engine::DataError) << text;
}

TEST(Members, ReadTheirTextForms) {
    Mood mood = Mood::Calm;
    // Names are matched whatever their case.
    EXPECT_TRUE(engine::ReadText(mood, "wILD"));
    EXPECT_EQ(mood, Mood::Wild);
    EXPECT_FALSE(engine::ReadText(mood, "none"));
    std::vector<float> numbers;
    EXPECT_TRUE(engine::ReadText(numbers, "1, 2.5  -3"));
    EXPECT_EQ(numbers, (std::vector<float>{1, 2.5f, -3}));
    std::vector<std::string> words;
    EXPECT_TRUE(engine::ReadText(words, "by level, by name"));
    EXPECT_EQ(words, (std::vector<std::string>{"by level", "by name"}));
    EXPECT_EQ(engine::WriteText(words), "by level, by name");
    // Without a comma, spaces part the words; with one, as above, they belong to them.
    EXPECT_TRUE(engine::ReadText(words, "level name"));
    EXPECT_EQ(words.size(), 2u);
    std::array<int32_t, 2> pair;
    EXPECT_TRUE(engine::ReadText(pair, "4 5"));
    EXPECT_EQ(pair[1], 5);
    // An array takes exactly as many values as it has places.
    EXPECT_FALSE(engine::ReadText(pair, "4 5 6"));
    uint8_t small = 0;
    // One more than a byte holds is refused instead of wrapping to 0.
    EXPECT_FALSE(engine::ReadText(small, "256"));
}
