/*
 * Runs short scripts through an interpreter with three extra words and compares what they said,
 * the errors they raised and the results they ended with. Run turns one line of text into script
 * lines, loads and starts them; Pass then plays frames of 0.05 seconds so that waiting processes
 * go on. Errors and results arrive through the interpreter's events, and Fresh swaps the
 * interpreter between scripts so that nothing carries over.
 */
#include <gmock/gmock.h>

#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "scenario/script/Interpreter.h"
#include "scenario/script/ScriptText.h"
#include "scenario/script/TypeFactory.h"

using namespace Tolvar;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// "loop 2; say a" stands for two lines whose fields are separated by TAB.
std::string Lines(std::string text) {
    for (size_t at = 0; (at = text.find("; ", at)) != text.npos;)
        text.replace(at, 2, "\n");
    // Comes after the separators are replaced, since "; " could not be found once its space had
    // become a TAB.
    std::ranges::replace(text, ' ', '\t');
    return text;
}

// The core words, and two of its own: "say" notes its first field, "rest" waits for a second.
class InterpreterExtTest : public Interpreter {
public:
    void InitExt() override {
        AddCommand("say", [this](Process&, const ArgsStack& args) { said += args.String(0) + " "; });
        // The command returns at once; it is the routine left in the process that holds back the
        // next line until it has ended.
        AddCommand("rest", [this](Process& process, const ArgsStack&) { process.waitRoutine = Rest(this); });
        AddCommand("fail", [](Process&, const ArgsStack&) { throw std::runtime_error("broken"); });
    }

    std::string said;

private:
    static engine::Routine Rest(InterpreterExtTest* own) {
        own->said += "( ";
        co_await engine::Seconds(1);
        own->said += ") ";
    }
};

struct Script : testing::Test {
    engine::World world;
    InterpreterExtTest* ip = nullptr;
    std::vector<std::string> errors;
    std::vector<std::string> results;

    Script() {
        engine::Scenes::CreateEmpty("Script");
        Fresh();
    }
    // The first call finds no interpreter to destroy. Init runs before the handlers are added, so
    // only what happens afterwards is collected, and both lists are emptied to drop what the old
    // interpreter left in them.
    void Fresh() {
        if (ip)
            engine::Destroy(ip->node);
        ip = &engine::CreateNode("Interpreter").Add<InterpreterExtTest>();
        ip->Init();
        ip->onError.Add([this](const std::string& text) { errors.push_back(text); });
        ip->onFinish.Add([this](const std::string& text) { results.push_back(text); });
        errors.clear();
        results.clear();
    }
    const std::string& Run(const std::string& script) {
        ip->LoadText(Lines(script));
        ip->Run();
        return ip->said;
    }
    void Pass(double seconds) {
        for (int frames = static_cast<int>(seconds * 20 + 0.5); frames > 0; --frames)
            world.Frame(0.05);
    }
};

}  // namespace

// Some rows fix less obvious rules. 0.5 counts as false and -1 as true. A name without a value
// stands for itself when said and is false in a condition. The parameter :n takes its field as
// text, so f x x says x and 7, while :x+1 in the call has it computed and gives 8. In the last row
// the nested call says the two rounds left over and e, after which the outer loop runs three more.
TEST_F(Script, Blocks) {
    const std::pair<const char*, const char*> cases[] = {
        {"loop 3; say a; endloop; loop 0; say b; endloop; say c", "a a a c "},
        {"loop 2; loop 2; say a; endloop; say b; endloop", "a a b a a b "},
        {"loop 1; set x=__loopstack__0__; say x; endloop", "0 "},
        {"set i=0; while i<3; say i; set i=i+1; endwhile; say c", "0 1 2 c "},
        {"if 0.5; say a; else; say b; endif; if -1; say c; endif; if no; say d; endif", "b c "},
        {"if 0; if 1; say a; else; say b; endif; else; say c; endif; say d", "c d "},
        {"if 1; say a; if 0; else; say b; endif; else; say c; endif", "a b "},
        {"set v=b; switch v; case a; say 1; case b; say 2; case c; say 3; endswitch; say d", "2 d "},
        {"switch z; case a; say 1; switch z; case z; say 2; endswitch; endswitch; say d", "d "},
        {"goto over; say a; over:; say b", "b "},
        {"set over=b; goto over; over:; say a; b:; say b", "b "},
        {"goto nowhere; say a", "a "},
        {"function f :n v; say n; say v; endfunction; set x=7; f x x; sub f :x+1 1+1; say n", "x 7 8 2 n "},
        {"function f; set a=1; global b=2; set c=3; endfunction; set a=0; f; say a; say b; say c", "1 2 c "},
        {"function f; function g; endfunction; say a", "a "},
        // A nested call counts down its caller's loop, which then begins anew.
        {"set n=0; function f; loop 3; say x; if n==0; set n=1; f; endif; endloop; say e; endfunction; f",
         "x x x e x x x e "},
    };
    for (const auto& [script, said] : cases) {
        Fresh();
        EXPECT_EQ(Run(script), said) << script;
        EXPECT_THAT(errors, IsEmpty()) << script;
    }
}

TEST_F(Script, RatesChooseByWeight) {
    engine::Random::Seed(1);
    Run("set a=0; set b=0; loop 2000; randswitch; rate 1; set a=a+1; rate 3; set b=b+1; endrandswitch; "
        "endloop");
    Pass(0.1);
    EXPECT_EQ(*ip->HeapValue("a") + *ip->HeapValue("b"), 2000);
    // Weights of 1 and 3 give b three quarters of 2000 rounds. The standard deviation is about 19,
    // so 80 leaves room for more than four of them.
    EXPECT_NEAR(*ip->HeapValue("b"), 1500, 80);
    Fresh();
    EXPECT_EQ(Run("randswitch; rate 0; say a; endrandswitch; randswitch; endrandswitch; say b"), "b ");
}

TEST_F(Script, ForksRunBesideTheirParent) {
    // The fork runs up to its first wait before the parent goes on, hence 1 before 2. The checks
    // at 1.2 and 2.2 seconds leave a few frames to spare.
    Run("fork a; say 1; wait 1; say 3; endfork; say 2; wait 2; say 4; end done");
    EXPECT_EQ(ip->said, "1 2 ");
    Pass(1.2);
    EXPECT_EQ(ip->said, "1 2 3 ");
    Pass(1);
    EXPECT_EQ(ip->said, "1 2 3 4 ");
    EXPECT_THAT(results, ElementsAre("done"));
}

TEST_F(Script, AProcessEndsItselfAndNotItsNamesake) {
    Run("fork a; wait 1; say 1; endfork; fork a; wait 2; say 2; endfork; wait 3; say 3");
    Pass(4);
    EXPECT_EQ(ip->said, "1 2 3 ");
    Fresh();
    Run("fork a; wait 1; say 1; endfork; fork a; wait 1; say 2; endfork; killfork a; killfork b; wait 2; say "
        "3");
    Pass(3);
    EXPECT_EQ(ip->said, "1 3 ");  // only the newer one can be stopped by name
    Fresh();
    // A process that stops itself still runs on to its next wait: a says 1 and b says 3, but
    // neither comes to the line after that wait.
    Run("fork a; killfork a; say 1; wait 1; say 2; endfork; fork b; wait 1; killfork b; say 3; wait 1; say "
        "4; endfork");
    Pass(3);
    EXPECT_EQ(ip->said, "1 3 ");
    EXPECT_THAT(results, IsEmpty());
}

TEST_F(Script, ThePrologueDoesNotWait) {
    // The wait before the label is passed without a pause, the one behind it holds. Where a script
    // has no label, as in the fork tests, its waits hold from the start.
    EXPECT_EQ(Run("say 1; wait 2; say 2; skip:; say 3; wait 2; say 4"), "1 2 3 ");
    Pass(2.1);
    EXPECT_EQ(ip->said, "1 2 3 4 ");
}

TEST_F(Script, AHeldProgramFinishesItsWaitOnly) {
    Run("rest; say 1");
    // Pausing does not cut off the routine under way, it only keeps the next line from running
    // until ResumeProcess.
    ip->PauseProcess();
    Pass(2);
    EXPECT_EQ(ip->said, "( ) ");
    ip->ResumeProcess();
    Pass(0.1);
    EXPECT_EQ(ip->said, "( ) 1 ");
}

TEST_F(Script, TheHostHoldsAProcessInATrigger) {
    std::shared_ptr<IProcess> held;
    const int handler = ip->onTrigger.Add([&](const ArgsStack& args, std::shared_ptr<IProcess> process) {
        ip->said += args.String(0) + "! ";
        process->Stop();
        held = process;
    });
    Run("trigger go; say 1; trigger again; say 2");
    Pass(1);
    EXPECT_EQ(ip->said, "go! ");
    ip->onTrigger.Remove(handler);
    held->Play();
    Pass(0.1);
    EXPECT_EQ(ip->said, "go! 1 2 ");
}

TEST_F(Script, AWrongLineIsReportedAndSkipped) {
    // An unknown word is reported with its number of fields, so walk 1 2 becomes walk__2__ and a
    // function walk with one parameter does not answer it. The console rows are no mistakes:
    // console shows its field through the same event.
    const std::pair<const char*, const char*> cases[] = {
        {"walk 1 2", "Interpreter :: invalid command : walk__2__"},
        {"function walk a; endfunction; walk 1 2", "Interpreter :: invalid command : walk__2__"},
        {"sub walk 1", "walk 関数は定義されていないか、引数の数が異なります"},
        {"function f a a; endfunction; f 1 2", "the function has the parameter a twice"},
        {"set a=1+", "an operand is missing at the end : set , a=1+"},
        {"set", "field 1 is missing"},
        {"if 0", "no endif follows"},
        {"loop 0", "no endloop follows"},
        {"fork a", "no endfork follows"},
        {"switch a; case", "field 1 is missing"},
        {"endwhile", "the end of a block that was not entered"},
        {"endfunction", "the end of a block that was not entered"},
        {"fail", "broken"},
        {"console 1+2", "num:3"},
        {"console x", "reg:x"},
    };
    for (const auto& [script, error] : cases) {
        Fresh();
        EXPECT_THAT(Run(script + std::string("; say on")), HasSubstr("on ")) << script;
        ASSERT_FALSE(errors.empty()) << script;
        EXPECT_THAT(errors[0], HasSubstr(error));
    }
}

TEST_F(Script, AnEndWithABrokenResultStillEnds) {
    EXPECT_EQ(Run("end 1+; say on"), "");
    EXPECT_EQ(errors.size(), 1u);
    EXPECT_EQ(results, std::vector<std::string>{""});
}

TEST_F(Script, NamesThatExistTwiceKeepTheScriptFromRunning) {
    // Each script starts with or contains nothing that may run: the empty result shows that names
    // are checked before the first line.
    for (const char* script : {"say 1; a:; a:", "say 1; function f a; endfunction; function f b; endfunction",
                               "say 1; function; endfunction"}) {
        Fresh();
        EXPECT_EQ(Run(script), "");
        EXPECT_EQ(errors.size(), 1u) << script;
    }
}

TEST_F(Script, IncludedTextAddsFunctionsAndRegisters) {
    ip->SetDefaultRegister("money", 5);
    ip->SetDefaultRegister("name", "Ann");
    // Of the included text the register price and the first f are taken over; say never does not
    // run, and the second f does not replace the first.
    ip->AddCommand("include", [this](Process&, const ArgsStack&) {
        SequenceSource added;
        added.Load(
            Lines("set price=3; say never; function f; say price; endfunction; function f; endfunction"));
        ip->AppendPreserve(added);
    });
    EXPECT_EQ(Run("include; say price+money; f; say name; end"), "8 3 Ann ");
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(Script, ALoopWithoutAWaitLeavesTheGameRunning) {
    Run("fork a; loop -1; endloop; endfork; again:; set n=1; goto again");
    Pass(0.1);
    Fresh();
    Run("function f; fork a; f; endfork; fork b; f; endfork; endfunction; f");
    Pass(0.1);
    Fresh();
    Run("set i=0; loop 60000; set i=i+1; endloop; say i");
    Pass(0.5);
    EXPECT_EQ(ip->said, "60000 ");
    Fresh();
    // The endless calls of f and forks of g are cut short, and the lines after them still run.
    // Wait 99 outlasts the 15 seconds played, so the 1100 forks pile up instead of ending.
    Run("function f; f; endfunction; f; say 1; function g; fork a; g; endfork; endfunction; g; say 2; "
        "loop 1100; fork b; wait 99; endfork; endloop; say 3");
    Pass(15);
    EXPECT_EQ(ip->said, "1 2 3 ");
    EXPECT_THAT(errors, testing::Contains(HasSubstr("nested too deeply")));
    EXPECT_THAT(errors, testing::Contains(HasSubstr("too many processes")));
}

TEST_F(Script, RandomTextsNeitherCrashNorHang) {
    TypeFactory::AddTypes<testclass>("testclass");
    const char* const words[] = {
        "global",   "set",    "end",         "if",        "else",       "endif", "while",
        "endwhile", "sub",    "f",           "loop",      "endloop",    "fork",  "endfork",
        "killfork", "switch", "case",        "endswitch", "randswitch", "rate",  "endrandswitch",
        "goto",     "wait",   "endfunction", "set",       "set",        "set",   "set",
    };
    const char* const fields[] = {
        "a=1", "b=a+1", "a=a+b",  "a=\"x\"+a", "a=b[a]",      "a<3",         "1",   "2",  "-1", "a", "b",
        "f",   "0",     "a.hoge", "int(a/2)",  "a=testclass", "testclass=a", "b=a", ":a", "",   "(",
    };
    const auto any = [](const auto& list) { return list[engine::Random::Range(0, int(std::size(list)))]; };
    engine::Random::Seed(7);
    for (int round = 0; round < 100; ++round) {
        Fresh();
        std::string text = "set\ta=1\n";
        for (int line = 0; line < 200; ++line) {
            // Gives goto a, f and sub f something to find; where the function ends depends on the
            // random lines.
            if (line == 60)
                text += "a:\nfunction\tf\ta\n";
            text += std::string(any(words)) + "\t" + any(fields) + "\n";
        }
        // Every third round keeps the length but fills it with random bytes, so the reader itself
        // meets text that is no script.
        if (round % 3 == 0)
            for (char& c : text)
                c = static_cast<char>(engine::Random::Bits());
        ip->LoadText(text);
        ip->Run();
        Pass(0.1);
    }
    TypeFactory::ClearTypes();
}
