/*
 * Checks how text becomes statements, read with TABs by Load and with commas by LoadCSV; the
 * helpers flatten each statement into one line so that whole lists can be compared.
 */
#include <gmock/gmock.h>

#include "scenario/script/ScriptText.h"
#include "scenario/script/SequenceSource.h"

using namespace Tolvar;
using testing::ElementsAre;

namespace {

// Each statement's fields joined by "|".
std::vector<std::string> Lines(const SequenceSource& source) {
    std::vector<std::string> lines;
    for (const auto& statement : source.data) {
        std::string line = statement->command;
        for (const auto& field : statement->args)
            line += "|" + field.arg;
        lines.push_back(line);
    }
    return lines;
}

std::vector<std::string> Load(std::string_view text) {
    SequenceSource source;
    source.Load(text);
    return Lines(source);
}

std::vector<std::string> LoadCSV(std::string_view text) {
    SequenceSource source;
    source.LoadCSV(text);
    return Lines(source);
}

}  // namespace

TEST(SequenceSource, OnlyTabsSeparateFields) {
    // Blank and comment lines vanish, but # behind a word is text and a carriage return stays,
    // alone or at the end of a word.
    EXPECT_THAT(Load("mes\t\thello\n  # note\n\t// note\n \t set\ta = 1\t\na # b\n\n\r\nend\r"),
                ElementsAre("mes||hello", "set|a = 1|", "a # b", "\r", "end\r"));
}

TEST(SequenceSource, AStringBehindAColonJoinsItsNeighbours) {
    // Blanks before a colon that leads to a quote and right after that quote are dropped, while a
    // TAB further inside the string still separates.
    EXPECT_THAT(Load("mes\t:(\"a\tb\"\t1\nx\ty :+\" \tz :: :\"\t:"),
                ElementsAre("mes:(\"a|b\"|1", "x|y:+\"z :: :\"|:"));
}

TEST(SequenceSource, ReadsTheCommaSeparatedForm) {
    EXPECT_THAT(LoadCSV("set,a=1\n\n\"a,\"\"b\"\"\n\",c\nend\n"),
                ElementsAre("set|a=1", "", "a,\"b\"\n|c", "end|"));
    EXPECT_THAT(LoadCSV("a,"), ElementsAre("a|"));
    SequenceSource source;
    EXPECT_THROW(source.LoadCSV("a\n\"b\"c"), ScriptError);
    EXPECT_THROW(source.LoadCSV("\"b"), ScriptError);
    // The row before the fault stays loaded, and the second failure neither clears nor adds to it.
    EXPECT_THAT(Lines(source), ElementsAre("a"));
}

TEST(SequenceSource, ShowsStatementsUnevaluated) {
    SequenceSource source;
    source.Load("set\ta=\"x\"+1\tb\nend\nbad\t1+");
    source.Insert(1, "mid\t2");
    EXPECT_EQ(source.ToString(),
              "set , { = , a ,  { + ,  { \"\" , str:x } , 1 } } , b\nmid , 2\nend , \nbad , 1+\n");
}
