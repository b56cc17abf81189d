/*
 * Implements the words that steer a script: conditions, loops, functions, forks, random branches
 * and waits. The objects keep no state of their own and work on the Process they are handed: ptr
 * says where it goes on, ptrStack where an end word returns to, heap which scope is read. Words
 * that open a block search ahead for its end with Find, while the end words of loops and functions
 * pop the line that the opening word or the call has pushed. AddCoreCommands creates them all,
 * bound to one interpreter.
 */
#include "scenario/script/CoreCommands.h"

#include <algorithm>
#include <limits>

#include "engine/base/Time.h"
#include "scenario/script/Interpreter.h"
#include "scenario/script/ScriptText.h"

// To jump to a line means to set the process's position to it: the process goes on behind it.
namespace Tolvar::Command {
namespace {

class CoreCommand : public BaseCommand {
protected:
    // Walks on from the running line to the end of the block that it stands in or begins, or to the first
    // line of the block's own level at which `stops` says so.
    template <class Stops>
    int Find(Process& process, std::string_view open, std::string_view close, Stops stops) const {
        int depth = 1;
        for (int ptr = process.ptr + 1; ptr < src().Length(); ++ptr) {
            // Lines that are merely looked at count as steps too, so searching a long block is not
            // free for the process.
            ++process.steps;
            const auto word = src()[ptr].Command();
            if (depth == 1 && stops(word, ptr))
                return ptr;
            // Tested before `open`, because Function passes the same word for both: the first one
            // found must close the block, not deepen it.
            if (word == close && --depth == 0)
                return ptr;
            if (word == open)
                ++depth;
        }
        throw ScriptError("no " + std::string(close) + " follows");
    }
    int FindEnd(Process& process, std::string_view open, std::string_view close) const {
        return Find(process, open, close, [](std::string_view, int) { return false; });
    }
};

struct Global : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        // Evaluates in the enclosing scope, so that what a function sets there outlasts its own
        // scope. At the top level there is no parent and the current heap serves.
        args.Calc(0, process.heap->parent ? *process.heap->parent : *process.heap);
    }
};

struct Set : CoreCommand {
    void Execute(Process&, const ArgsStack& args) override { args.Calc(0); }
};

struct End : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        // Set before the field is read, so a result that cannot be evaluated still ends the
        // process, and Finish gets an empty one.
        process.kill = true;
        std::string result;
        try {
            result = args.String(0, "");
        } catch (const ScriptError& error) {
            _intep->Error(std::string("Interpreter :: ") + error.what());  // the story ends all the same
        }
        _intep->Finish(result);
    }
};

struct If : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        if (args.Int(0) == 0)
            process.ptr =
                Find(process, "if", "endif", [](std::string_view word, int) { return word == "else"; });
    }
};

// Runs when the first branch has come to its end. A failed If lands on this line and goes on
// behind it, so it never executes the else.
struct Else : CoreCommand {
    void Execute(Process& process, const ArgsStack&) override {
        process.ptr = FindEnd(process, "if", "endif");
    }
};

struct EndIf : CoreCommand {};

struct While : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        // Only a pass that enters the body pushes the line; the failing test leaves nothing on the
        // stack for the code behind the loop.
        if (args.Int(0) != 0)
            process.ptrStack.push_back(process.ptr);
        else
            process.ptr = FindEnd(process, "while", "endwhile");
    }
};

struct EndWhile : CoreCommand {
    void Execute(Process& process, const ArgsStack&) override { process.ptr = process.PopPtr() - 1; }
};

struct Function : CoreCommand {
    void Execute(Process& process, const ArgsStack&) override {
        // Functions do not nest: the first end is theirs.
        process.ptr = FindEnd(process, "endfunction", "endfunction");
    }
};

struct EndFunction : CoreCommand {
    void Execute(Process& process, const ArgsStack&) override {
        // Unlike in EndWhile, nothing is subtracted: the stored line is the sub itself, and the
        // process must go on behind it.
        process.ptr = process.PopPtr();
        if (process.heap->parent)
            process.heap = process.heap->Pop();
    }
};

struct Sub : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const auto name = args.RawString(0);
        // The number of values is part of the key, less one for the name: "sub" with a name and
        // two values finds only a function of two parameters.
        const auto function = _intep->functionPtrDict().find(FunctionKey(name, args.Count() - 1));
        if (function == _intep->functionPtrDict().end())
            return _intep->Error(name + " 関数は定義されていないか、引数の数が異なります");

        const auto& parameters = src()[function->second].args;
        const auto scope = process.heap->Push();
        // Field 0 is the name on both lines, so value i belongs to parameter i. The values are
        // still read in the caller's scope, since process.heap changes only below; an error on the
        // way therefore leaves the process where it was.
        for (int i = 1; i < args.Count(); ++i) {
            std::string parameter = parameters[i].arg;
            // A leading colon belongs to the declaration, not to the name: ":x" declares x and
            // asks for the value's raw text.
            const bool raw = parameter.starts_with(':');
            parameter.erase(0, parameter.find_first_not_of(':'));
            const auto value = raw ? args.RawString(i) : args.String(i);
            if (!scope->heap.try_emplace(parameter, Stored(value)).second)
                throw ScriptError("the function has the parameter " + parameter + " twice");
        }
        process.ptrStack.push_back(process.ptr);
        process.heap = scope;
        process.ptr = function->second;
    }

private:
    // Text that reads as a number is stored as one, so "12" arrives in the function as the number
    // 12.
    static TokenPtr Stored(const std::string& value) {
        if (const auto number = ParseNumber(value))
            return std::make_shared<NumberLiteral>(*number);
        return std::make_shared<StringLiteral>(value);
    }
};

struct Loop : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        auto& heap = *process.heap;
        const auto counter = "__loopstack__" + std::to_string(process.ptr) + "__";
        if (!heap.Defined(counter))
            heap.Set(counter, std::make_shared<NumberLiteral>(args.Int(0)));
        else if (!heap.heap.contains(counter))
            NoteOnce("a function that calls itself inside a loop goes on with the same counter");

        // The count is evaluated on entry only. With 2, the passes find 2 and 1 and run the body,
        // and the third finds 0 and leaves.
        const int32_t left = ToInt(heap.Get(counter)->Value(heap));
        if (left == 0) {
            // Without this, the next entry into the same loop would find the old 0 and skip the
            // body.
            heap.Unset(counter);
            process.ptr = FindEnd(process, "loop", "endloop");
            return;
        }
        // A negative count never reaches 0.
        const int32_t next = std::max(left, std::numeric_limits<int32_t>::min() + 1) - 1;
        // At the lowest int32_t the max above keeps the value where it is; a plain subtraction
        // would overflow.
        heap.Set(counter, std::make_shared<NumberLiteral>(next));
        process.ptrStack.push_back(process.ptr);
    }
};

struct EndLoop : EndWhile {};

struct Fork : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const int first = process.ptr + 1;
        // The parent goes on behind the block. A missing endfork throws here, before a child
        // exists, and the steps of this search are already in the count that the child takes over.
        process.ptr = FindEnd(process, "fork", "endfork");
        const auto child = std::make_shared<Process>(first, args.String(0), *process.heap);
        // Its first steps run inside this one and count as its parent's, or forks that fork would never give
        // way.
        child->steps = process.steps;
        _intep->AddProcess(child);
        process.steps = child->steps;
    }
};

struct EndFork : CoreCommand {
    // The parent has jumped over this line, so it is the child that ends here.
    void Execute(Process& process, const ArgsStack&) override { process.kill = true; }
};

struct KillFork : CoreCommand {
    void Execute(Process&, const ArgsStack& args) override { _intep->RemoveProcess(args.String(0)); }
};

struct Switch : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const auto value = args.String(0);
        // The first case of equal text wins, and the cases of an inner switch are passed over.
        // Without a match the process lands on endswitch.
        process.ptr = Find(process, "switch", "endswitch", [&](std::string_view word, int ptr) {
            return word == "case" && ArgsStack(word, src()[ptr].args, process.heap).String(0) == value;
        });
    }
};

// Reached when the branch before it has run out: branches do not fall through into the next.
struct Case : CoreCommand {
    void Execute(Process& process, const ArgsStack&) override {
        process.ptr = FindEnd(process, "switch", "endswitch");
    }
};

struct EndSwitch : CoreCommand {};

struct RandSwitch : CoreCommand {
    struct RandomSwitchStruct {
        float rate;
        int ptr;
    };
    void Execute(Process& process, const ArgsStack&) override {
        std::vector<RandomSwitchStruct> branches;
        float sum = 0;
        // The callback never stops the search, so it gathers all rates of this level and leaves
        // ptr at the end of the block.
        process.ptr = Find(process, "randswitch", "endrandswitch", [&](std::string_view word, int ptr) {
            if (word == "rate") {
                branches.push_back({ArgsStack(word, src()[ptr].args, process.heap).Float(0), ptr});
                sum += branches.back().rate;
            }
            return false;
        });
        // Rates are weights and need no fixed total. With 1 and 3, a draw of 2.5 drops to 1.5 and
        // then to -1.5, which picks the second. A rate of 0 is never picked, and if nothing falls
        // below 0 the process stays at the end.
        float drawn = engine::Random::Range(0.f, sum);
        for (const auto& branch : branches)
            if ((drawn -= branch.rate) < 0) {
                process.ptr = branch.ptr;
                return;
            }
    }
};

struct Rate : CoreCommand {
    void Execute(Process& process, const ArgsStack&) override {
        process.ptr = FindEnd(process, "randswitch", "endrandswitch");
    }
};

struct EndRandSwitch : CoreCommand {};

struct EndSkip : CoreCommand {
    // The mode belongs to the interpreter, not to this process. The base class's Skip and Fast
    // lead to Execute, so the word works in those modes too.
    void Execute(Process&, const ArgsStack&) override { _intep->SetMode(MODE::RUN); }
};

struct Goto : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const auto& labels = _intep->labelPtrDict();
        // An unknown label is passed over, and the process goes on with the next line. A jump
        // changes ptr alone, not ptrStack or the heap.
        if (const auto label = labels.find(args.String(0)); label != labels.end())
            process.ptr = label->second;
    }
};

struct Wait : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override {
        const float seconds = args.Float(0);
        // The seconds are read before the routine is made, because args does not outlive this
        // call. A negative time counts as 0.
        process.waitRoutine = Pass(seconds > 0 ? seconds : 0);
    }
    // No routine is set, and the field is not even evaluated.
    void Skip(Process&, const ArgsStack&) override {}

private:
    static engine::Routine Pass(float seconds) { co_await engine::Seconds(seconds); }
};

struct Trigger : CoreCommand {
    void Execute(Process& process, const ArgsStack& args) override { _intep->Trigger(process, args); }
};

struct Console : CoreCommand {
    // The interpreter's error channel serves as the output here; the text is the field's value,
    // not its expression.
    void Execute(Process&, const ArgsStack& args) override { _intep->Error(args.ToString(0)); }
};

struct Dump : CoreCommand {};

template <class T>
std::unique_ptr<BaseCommand> Make(const std::shared_ptr<IInterpreterAccessor>& accessor) {
    // Bound before it is handed out, since many commands use _intep as soon as they execute.
    auto command = std::make_unique<T>();
    command->Bind(accessor);
    return command;
}

using Maker = std::unique_ptr<BaseCommand> (*)(const std::shared_ptr<IInterpreterAccessor>&);

// The block words are spelled again in the Find and FindEnd calls above. Renaming one here alone
// would make those searches miss it.
constexpr std::pair<const char*, Maker> words[] = {
    {"global", Make<Global>},
    {"set", Make<Set>},
    {"end", Make<End>},
    {"if", Make<If>},
    {"else", Make<Else>},
    {"endif", Make<EndIf>},
    {"while", Make<While>},
    {"endwhile", Make<EndWhile>},
    {"function", Make<Function>},
    {"endfunction", Make<EndFunction>},
    {"sub", Make<Sub>},
    {"loop", Make<Loop>},
    {"endloop", Make<EndLoop>},
    {"fork", Make<Fork>},
    {"endfork", Make<EndFork>},
    {"killfork", Make<KillFork>},
    {"switch", Make<Switch>},
    {"case", Make<Case>},
    {"endswitch", Make<EndSwitch>},
    {"randswitch", Make<RandSwitch>},
    {"rate", Make<Rate>},
    {"endrandswitch", Make<EndRandSwitch>},
    {"skip:", Make<EndSkip>},
    {"goto", Make<Goto>},
    {"wait", Make<Wait>},
    {"trigger", Make<Trigger>},
    {"console", Make<Console>},
    {"dump", Make<Dump>},
};

}  // namespace
}  // namespace Tolvar::Command

namespace Tolvar {

// New objects are made on each call, so interpreters do not share a command that is bound to only
// one of them.
void AddCoreCommands(Interpreter& interpreter, const std::shared_ptr<IInterpreterAccessor>& accessor) {
    for (const auto& [word, make] : Command::words)
        interpreter.AddCommand(word, make(accessor));
}

}  // namespace Tolvar
