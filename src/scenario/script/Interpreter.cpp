/*
 * Runs a script as cooperative processes that share one program and one root heap. Run records
 * functions and labels, fills the root scope and starts `main`. Each process is a coroutine that
 * takes its statements through Solve, Dispatch and Call, and gives up the frame when it waits, is
 * held or has used its share of steps. Init must come before Run, because it fills the command
 * table. Solve and Awaited report what a statement throws, so the process goes on with the next
 * one.
 */
#include "scenario/script/Interpreter.h"

#include "scenario/script/CoreCommands.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {
namespace {

constexpr int mostProcesses = 1000;

// Far more lines than a story runs in one frame, few enough for loops without a wait to leave the game
// playable. The living processes share them.
constexpr int mostStepsInAFrame = 20000;

std::string_view WithoutColons(std::string_view word) {
    while (word.ends_with(':'))
        word.remove_suffix(1);
    return word;
}

}  // namespace

std::string FunctionKey(std::string_view name, int parameters) {
    return std::string(name) + "__" + std::to_string(parameters) + "__";
}

// The tables are emptied before words are registered, since AddCommand refuses a word that is
// there already. Commands and default registers given before this call are lost.
void Interpreter::Init() {
    SetMode(MODE::RUN);
    _routineDict.clear();
    _functionPtrDict.clear();
    _labelPtrDict.clear();
    _commandDict.clear();
    _defaultRegisterDict.clear();
    _rootHeap = Heap::Root();
    AddCoreCommands(*this, std::make_shared<InterpreterAccessor>(*this));
    InitExt();
}

void Interpreter::SetDefaultRegister(const std::string& key, int32_t value) {
    SetDefaultRegister(key, std::make_shared<NumberLiteral>(value));
}

void Interpreter::SetDefaultRegister(const std::string& key, float value) {
    SetDefaultRegister(key, std::make_shared<NumberLiteral>(value));
}

void Interpreter::SetDefaultRegister(const std::string& key, const std::string& value) {
    SetDefaultRegister(key, std::make_shared<StringLiteral>(value));
}

void Interpreter::SetDefaultRegister(const std::string& key, TokenPtr value) {
    _defaultRegisterDict[key] = std::move(value);
}

std::optional<float> Interpreter::HeapValue(std::string_view key) {
    const auto token = _rootHeap->Get(key);
    return token ? std::optional(token->Value(*_rootHeap)) : std::nullopt;
}

void Interpreter::AddCommand(const std::string& key, std::unique_ptr<Command::BaseCommand> command) {
    if (!_commandDict.try_emplace(key, std::move(command)).second)
        throw std::invalid_argument("the command word " + key + " exists already");
}

void Interpreter::AddCommand(const std::string& key, Command::BaseCommand::Method::Handler handler) {
    AddCommand(key, std::make_unique<Command::BaseCommand>(std::move(handler)));
}

Command::BaseCommand* Interpreter::GetCommand(std::string_view key) const {
    const auto entry = _commandDict.find(key);
    return entry == _commandDict.end() ? nullptr : entry->second.get();
}

// The first argument is the name: a head of Length 3 named `add` gets the key `add__2__`, which
// Dispatch builds again from a call of Length 2. Functions may share a name if their parameter
// counts differ.
void Interpreter::AddFunction(const Statement& head, int ptr) {
    if (head.args.empty())
        throw ScriptError("a function without a name");
    const auto key = FunctionKey(Trim(head.args[0].arg), head.Length() - 1);
    if (!_functionPtrDict.try_emplace(key, ptr).second)
        throw ScriptError("the function " + key + " exists already");
}

// `skip:` is tested before the labels because it ends with a colon too and must not become one.
// Labels are kept without their colons, so `a:` and `a::` are the same label.
void Interpreter::Preserve(const SequenceSource& src) {
    for (int ptr = 0; ptr < src.Length(); ++ptr) {
        const auto word = src[ptr].Command();
        if (word == "function")
            AddFunction(src[ptr], ptr);
        else if (word == "skip:")
            skipTo = ptr;
        else if (word.ends_with(':') &&
                 !_labelPtrDict.try_emplace(std::string(WithoutColons(word)), ptr).second)
            throw ScriptError("the label " + std::string(word) + " exists already");
    }
}

// Positions go on from the old length: after 10 statements, 3 new ones get 10 to 12, and positions
// already in the tables stay valid. Unlike in Run, a bad statement is reported and the rest is
// still read.
void Interpreter::AppendPreserve(const SequenceSource& src) {
    const int offset = _source.Length();
    _source.Append(src);
    for (int ptr = offset; ptr < _source.Length(); ++ptr) {
        const auto& statement = _source[ptr];
        const auto word = statement.Command();
        try {
            if (word == "function")
                AddFunction(statement, ptr);
            else if (word == "set" || word == "global")
                ArgsStack(word, statement.args, _rootHeap).Calc(0);
        } catch (const ScriptError& error) {
            Error(std::string("Interpreter :: ") + error.what() + " : " + statement.ToString());
        }
    }
}

void Interpreter::Run() {
    if (_source.Length() == 0)
        return;
    // Preserve refuses names that are in the tables, so without this a second Run would fail on
    // its own functions.
    _functionPtrDict.clear();
    _labelPtrDict.clear();
    try {
        Preserve(_source);
    } catch (const ScriptError& error) {
        return Error(std::string("Interpreter :: ") + error.what());
    }
    if (skipTo > 0)
        SetMode(MODE::SKIP);
    // `main` works directly in the root scope. The default registers must be there before
    // AddProcess, which runs the first statements at once.
    const auto main = std::make_shared<Process>(0, "main");
    main->heap = _rootHeap;
    for (const auto& [name, token] : _defaultRegisterDict)
        _rootHeap->Set(name, token);
    AddProcess(main);
}

void Interpreter::AddProcess(std::shared_ptr<Process> proc) {
    if (LivingProcesses() >= mostProcesses)
        throw ScriptError("too many processes");
    // Entered before the start, so that a process can be removed by name during its first run. Its
    // routine is not stored yet at that time, so RemoveProcess leaves `removed` set and the stop
    // follows below. An older process of the same name loses its entry but runs on.
    _routineDict[proc->name] = proc;
    proc->routine = Start(Processing(proc));
    if (proc->removed)
        Stop(proc->routine);
}

void Interpreter::RemoveProcess(const std::string& procces_name) {
    const auto entry = _routineDict.find(procces_name);
    if (entry == _routineDict.end())
        return;
    const auto process = entry->second;
    _routineDict.erase(entry);
    process->removed = true;
    Stop(process->routine);
}

// The loop raises ptr after each statement, so a command that sets ptr to 10 makes the process go
// on at 11.
engine::Routine Interpreter::Processing(std::shared_ptr<Process> process) {
    // Counts this process as living while the coroutine exists, which also keeps the divisor below
    // above zero. With 4 living processes the limit for each is 20000 / 4 = 5000 steps.
    const auto share = alive;
    // `end` may have taken the interpreter out of its scene.
    for (; process->ptr < _source.Length() && !process->kill && IsAlive(); ++process->ptr) {
        while (!process->enable || pause || process->HasRun(mostStepsInAFrame / LivingProcesses()))
            co_await engine::NextFrame();
        // Names are searched in all scopes, so deep ones make statements dear.
        process->steps += 1 + process->heap->Depth() / 16;

        onProcess(process->ptr);
        Solve(*process);
        // The exchange empties the optional; a mere move would leave it engaged, and the next
        // round would wait on it again.
        if (process->waitRoutine)
            co_await Awaited(std::exchange(process->waitRoutine, {}));
    }
    while (!process->enable && !process->kill)
        co_await engine::NextFrame();
    // A newer process may have taken the name, and its entry must stay.
    const auto entry = _routineDict.find(process->name);
    if (entry != _routineDict.end() && entry->second == process)
        _routineDict.erase(entry);
}

engine::Routine Interpreter::Awaited(std::optional<engine::Routine> routine) {
    try {
        co_await std::move(*routine);
    } catch (const std::exception& error) {
        Error(std::string("Interpreter :: ") + error.what());
    }
}

void Interpreter::Solve(Process& process) {
    const auto& statement = _source[process.ptr];
    try {
        Dispatch(process, statement);
    } catch (const std::exception& error) {
        Error(std::string("Interpreter :: ") + error.what() + " : " + statement.ToString());
    }
}

// Command words win over labels, and labels over functions. The key holds the argument count, so a
// call with the wrong number of arguments ends as an invalid command. Functions run through the
// command `sub`, which must be registered.
void Interpreter::Dispatch(Process& process, const Statement& statement) {
    const auto word = statement.Command();
    if (word.empty() && statement.args.empty())
        return;  // a line that held only its end
    if (auto* command = GetCommand(word))
        return Call(*command, process, ArgsStack(word, statement.args, process.heap));
    if (_labelPtrDict.contains(WithoutColons(word)))
        return;
    const auto key = FunctionKey(word, statement.Length());
    if (_functionPtrDict.contains(key))
        Call(*GetCommand("sub"), process, ArgsStack(word, statement.CallArgs(), process.heap));
    else
        Error("Interpreter :: invalid command : " + key);
}

void Interpreter::Call(Command::BaseCommand& command, Process& process, const ArgsStack& args) {
    switch (_mode) {
        case MODE::RUN:
            return command.Execute(process, args);
        case MODE::FAST:
            return command.Fast(process, args);
        case MODE::SKIP:
            return command.Skip(process, args);
    }
}

}  // namespace Tolvar
