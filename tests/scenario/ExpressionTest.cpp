/*
 * Pins down how fields of a script are evaluated, including rules that differ from what a reader
 * would expect. An Argument is made from the text of a field and evaluated against a Heap, which
 * holds the registers. The fixture's helpers read a field as text or number or just run it, all on
 * the same heap, so a register set by one line of a test is there for the next.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "scenario/script/ArgsStack.h"
#include "scenario/script/Heap.h"
#include "scenario/script/ScriptText.h"
#include "scenario/script/TypeFactory.h"

using namespace Tolvar;

namespace {

struct Expression : testing::Test {
    std::shared_ptr<Heap> heap = Heap::Root();

    std::string Text(const std::string& field) { return Argument(field).StringValue(*heap); }
    float Number(const std::string& field) { return Argument(field).FloatValue(*heap); }
    void Run(const std::string& field) { Argument(field).Calc(*heap); }

    // The types are registered per class name outside the fixture, so they are added before each
    // test and cleared after it.
    void SetUp() override { TypeFactory::AddTypes<testclass>("testclass"); }
    void TearDown() override { TypeFactory::ClearTypes(); }
};

}  // namespace

// Some rows fix unusual results. int rounds up, so 2.1 gives 3 and -2.9 gives -2. A negative
// number counts as false, hence -1&&1 is 0. Comparing comes before testing for equality: 2<3==1 is
// 1==1. Text and number are not equal even if they look alike. Division by zero gives Infinity and
// no error, an unclosed bracket or quote is accepted, and reading stops at a comma that belongs to
// no call.
TEST_F(Expression, ReadsAsText) {
    const std::pair<const char*, const char*> cases[] = {
        {"1+2*3", "7"},
        {"(1+2)*3", "9"},
        {"7%3-10/4", "-1.5"},
        {"-7%3", "-1"},
        {"1/3", "0.3333333"},
        {"pow(10,10)", "1E+10"},
        {"10000000", "1E+07"},
        {"0.00001", "1E-05"},
        {"1/0", "Infinity"},
        {"1/0-1", "Infinity"},
        {"0*-1", "0"},
        {"int(2.1)", "3"},
        {"int(-2.9)", "-2"},
        {"max(3,4)+min(3,4)", "7"},
        {"sqrt(16)+abs(-2)", "6"},
        {"log(8,2)", "3"},
        {"sin(0)+cos(0)", "1"},
        {"-1&&1", "0"},
        {"0||1&&1", "1"},
        {"2<3==1", "1"},
        {"\"ab\"+1", "ab1"},
        {"1+\"ab\"", "1ab"},
        {"\"x\"==\"x\"", "1"},
        {"\"x\"!=\"X\"", "1"},
        {"\"2\"==2", "0"},
        {"\" a b \"", "a b"},
        {"\"say \\\"hi\\\"\"", "say \\\"hi\\\""},
        {"\"a+b", "a+b"},
        {"one\\ntwo", "one\ntwo"},
        {"hello", "hello"},
        {"Hello, world!", "Hello"},
        {"(1+2", "3"},
        {":1+1", "2"},
        {"", ""},
        {"\u3000全角\u3000", "全角"},
    };
    for (const auto& [field, text] : cases)
        EXPECT_EQ(Text(field), text) << field;
}

TEST_F(Expression, AssignsRegisters) {
    Run("a=5");
    EXPECT_EQ(Text("a+1"), "6");
    EXPECT_EQ(Text("a"), "5");
    EXPECT_EQ(Text("a + 1"), "1");  // the register "a " is another one
    // An index becomes part of the register's name: a[2] writes a_2, and a[i] reaches the same one
    // while i is 2.
    Run("a[2]=7");
    Run("i=2");
    EXPECT_EQ(Text("a_2"), "7");
    EXPECT_EQ(Text("a[i]"), "7");
    Run("b=1");
    // The second "=" doesn't assign: a gets 1, the value that b already has, and b doesn't become
    // 3.
    Run("a=b=3");
    EXPECT_EQ(Text("a"), "1");
    EXPECT_EQ(Text("b"), "1");
    Run("text=\"x\"");
    EXPECT_EQ(Text("text+a+\"!\""), "x1!");
    // With a at 1 a true "less or equal" would give 1; the 0 shows the other reading.
    EXPECT_EQ(Number("a<=2"), 0);  // a<0
}

TEST_F(Expression, SaysWhatIsNotAssignable) {
    std::string log;
    engine::EnableDebugLog(true);
    engine::SetLogSink([&](engine::LogLevel, std::string_view line) { log += line; });
    EXPECT_EQ(Number("5=3"), 0);
    // The sink writes to a local string, so it is taken out before that string goes away, and the
    // next test starts without it.
    engine::SetLogSink({});
    engine::EnableDebugLog(false);
    EXPECT_EQ(log, "dame- : Tolvar.NumberLiteral,Tolvar.NumberLiteral");
}

// Nine runs may leave two notes: one each for the space after the name and for "<=", none for the
// plain name, and no more for the repetitions.
TEST_F(Expression, NotesASurprisingRuleOnce) {
    int notes = 0;
    engine::SetLogSink([&](engine::LogLevel, std::string_view) { ++notes; });
    for (const char* field : {"gold + 1", "gold<=100", "gold"})
        for (int i = 0; i < 3; ++i)
            Run(field);
    engine::SetLogSink({});
    EXPECT_EQ(notes, 2);
}

TEST_F(Expression, ReportsMissingOperands) {
    for (const char* field : {"1+", "max(3)", "max", "a=", "-", "(", "a[", ":"})
        EXPECT_THROW(Run(field), ScriptError) << field;
    // Deep nesting and very long chains must end in a ScriptError that can be caught, not in an
    // exhausted stack.
    EXPECT_THROW(Run(std::string(100000, '(')), ScriptError);
    EXPECT_THROW(Run(std::string(100000, '-')), ScriptError);
    std::string sum = "1";
    for (int i = 0; i < 100000; ++i)
        sum += "+1";
    EXPECT_THROW(Run(sum), ScriptError);
}

TEST_F(Expression, ReachesFieldsOfHostObjects) {
    Run("obj=testclass");
    EXPECT_EQ(Text("obj.hage"), "hagemasen");
    EXPECT_EQ(Number("obj.hoge+1"), 1);
    // A field that the object doesn't have reads as its own name, while a field of a number reads
    // as 0.
    EXPECT_EQ(Text("obj.nothing"), "nothing");
    EXPECT_EQ(Number("obj.hoge.x"), 0);
    Run("obj.hoge=5");
    EXPECT_EQ(Number("obj.hoge"), 0);  // "=" reaches registers only
    Argument("obj.hoge").Assignment(*heap, Argument("5"));
    // A word can't be stored in the numeric field, so the 5 from the line before stays and is read
    // through the second register below.
    Argument("obj.hoge").Assignment(*heap, Argument("word"));
    Run("same=obj");
    EXPECT_EQ(Number("same.hoge"), 5);
    // An object's register leads to the register of its class name: reading it must end.
    Run("testclass=same");
    Run("obj=same");
    EXPECT_EQ(Number("obj"), 0);
}

TEST_F(Expression, ReadingsOfFields) {
    Run("hello=5");
    const std::vector<Argument> fields = {Argument(" a:b "), Argument(":1+1"),  Argument("1+1"),
                                          Argument("-2.9"),  Argument("TRUE"),  Argument("1"),
                                          Argument(""),      Argument("hello"), Argument("\"5\"")};
    // Nine fields have the indexes 0 to 8, so 9 is the one that is missing. RawString evaluates a
    // field if it starts with a colon, and passing true keeps even that as written. A default
    // applies to a missing field, not to an empty one; without a default the missing field throws.
    // Quoted digits stay text, so Float gives 0.
    const ArgsStack args("word", fields, heap);
    EXPECT_EQ(args.RawString(0), "a:b");
    EXPECT_EQ(args.RawString(1), "2");
    EXPECT_EQ(args.RawString(1, true), ":1+1");
    EXPECT_EQ(args.RawString(2), "1+1");
    EXPECT_EQ(args.String(2), "2");
    EXPECT_EQ(args.Int(3), -2);
    EXPECT_TRUE(args.Bool(4));
    EXPECT_FALSE(args.Bool(5));
    EXPECT_FALSE(args.Bool(6, true));  // there, though empty
    EXPECT_TRUE(args.Bool(9, true));
    EXPECT_EQ(args.RawString(9, "none"), "none");
    EXPECT_EQ(args.String(7), "5");
    EXPECT_EQ(args.Float(8), 0);
    EXPECT_THROW(args.String(9), ScriptError);
}

// Assigning in the inner scope changes a register that the outer one already has, and otherwise
// creates it inside: a becomes 2 for both, b stays within. The dump lists the inner scope first.
// Pop returns the parent and empties the inner scope, even for someone who still holds it.
TEST_F(Expression, ScopesFindAndLeaveRegisters) {
    const auto inner = heap->Push();
    Run("a=1");
    Argument("a=2").Calc(*inner);
    Argument("b=3").Calc(*inner);
    EXPECT_EQ(Text("a"), "2");
    EXPECT_FALSE(heap->Defined("b"));
    EXPECT_EQ(inner->Dump(),
              "b : 3(Tolvar.NumberLiteral)\n-child/parent-------\na : 2(Tolvar.NumberLiteral)\n");
    EXPECT_EQ(inner->Pop(), heap);
    EXPECT_FALSE(inner->Defined("b"));
}
