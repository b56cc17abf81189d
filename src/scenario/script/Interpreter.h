#pragma once

#include <optional>
#include <unordered_map>

#include "engine/scene/Component.h"
#include "scenario/script/BaseCommand.h"
#include "scenario/script/Heap.h"
#include "scenario/script/IInterpreterAccessor.h"
#include "scenario/script/Process.h"
#include "scenario/script/SequenceSource.h"

namespace Tolvar {

// Runs a program: Init, LoadText, handlers, Run. A wrong line is reported through onError and skipped.
//
// Derived interpreters register words of their own in InitExt.
class Interpreter : public engine::Component {
public:
    using MODE = Tolvar::MODE;

    void Init();
    void LoadText(std::string_view src) { _source.Load(src); }
    void LoadCSV(std::string_view src) { _source.LoadCSV(src); }
    // A register that the root scope has from the start.
    void SetDefaultRegister(const std::string& key, int32_t value);
    void SetDefaultRegister(const std::string& key, float value);
    void SetDefaultRegister(const std::string& key, const std::string& value);
    void SetDefaultRegister(const std::string& key, TokenPtr value);

    virtual std::string ToString() const { return _source.ToString(); }
    virtual void InitExt() {}
    // Begins the process "main". A function or label that exists twice is an error, and nothing runs.
    virtual void Run();

    // Whether any process lives.
    bool IsRunning() const { return LivingProcesses() > 0; }
    // Processes finish what they wait for and hold before their next statement.
    void PauseProcess() { pause = true; }
    void ResumeProcess() { pause = false; }
    void SetMode(MODE mode) { _mode = mode; }
    std::optional<float> HeapValue(std::string_view key);

    // Throws std::invalid_argument when the word exists already.
    void AddCommand(const std::string& key, std::unique_ptr<Command::BaseCommand> command);
    void AddCommand(const std::string& key, Command::BaseCommand::Method::Handler handler);
    Command::BaseCommand* GetCommand(std::string_view key) const;

    void Error(const std::string& str) { onError(str); }
    void Finish(const std::string& arg) { onFinish(arg); }
    void Trigger(Process& process, const ArgsStack& args) { onTrigger(args, process.shared_from_this()); }

    // Runs the process up to its first wait before it returns.
    void AddProcess(std::shared_ptr<Process> proc);
    // Stops the newest process of that name where it waits.
    void RemoveProcess(const std::string& procces_name);

    void Preserve(const SequenceSource& src);
    // Adds functions and root registers of another text to the running program.
    void AppendPreserve(const SequenceSource& src);
    // Runs one statement.
    void Solve(Process& process);
    engine::Routine Processing(std::shared_ptr<Process> process);
    std::string ToString(int ptr) const { return _source[ptr].ToString(); }

    Event<const std::string&> onFinish;
    Event<const std::string&> onError;
    Event<int> onProcess;  // the position of the statement that runs next
    Event<const ArgsStack&, std::shared_ptr<IProcess>> onTrigger;

protected:
    class InterpreterAccessor;

    MODE _mode = MODE::RUN;
    SequenceSource _source;
    std::shared_ptr<Heap> _rootHeap = Heap::Root();
    int skipTo = 0;
    bool pause = false;

private:
    struct WordHash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    // An error in what a command waits for is reported like one in the command.
    engine::Routine Awaited(std::optional<engine::Routine> routine);
    int LivingProcesses() const { return static_cast<int>(alive.use_count()) - 1; }
    void AddFunction(const Statement& head, int ptr);
    void Dispatch(Process& process, const Statement& statement);
    void Call(Command::BaseCommand& command, Process& process, const ArgsStack& args);

    std::map<std::string, std::shared_ptr<Process>> _routineDict;
    PtrDict _functionPtrDict;
    PtrDict _labelPtrDict;
    std::unordered_map<std::string, std::unique_ptr<Command::BaseCommand>, WordHash, std::equal_to<>>
        _commandDict;
    std::map<std::string, TokenPtr> _defaultRegisterDict;
    std::shared_ptr<int> alive = std::make_shared<int>();  // each living process holds a share
};

// The accessor that commands get; derived interpreters derive theirs from it.
class Interpreter::InterpreterAccessor : public virtual IInterpreterAccessor {
public:
    explicit InterpreterAccessor(Interpreter& interpreter) : _p(interpreter) {}

    Interpreter& interpreter() override { return _p; }
    const SequenceSource& source() override { return _p._source; }
    const PtrDict& functionPtrDict() override { return _p._functionPtrDict; }
    const PtrDict& labelPtrDict() override { return _p._labelPtrDict; }
    Heap& rootHeap() override { return *_p._rootHeap; }
    void Solve(Process& process) override { _p.Solve(process); }
    void Error(const std::string& message) override { _p.Error(message); }
    void Trigger(Process& process, const ArgsStack& args) override { _p.Trigger(process, args); }
    void Finish(const std::string& message) override { _p.Finish(message); }
    void SetMode(MODE mode) override { _p.SetMode(mode); }
    void AddProcess(std::shared_ptr<Process> proc) override { _p.AddProcess(std::move(proc)); }
    void RemoveProcess(const std::string& procces_name) override { _p.RemoveProcess(procces_name); }

protected:
    Interpreter& _p;
};

// The key of a function in the table: its name and the number of its parameters.
std::string FunctionKey(std::string_view name, int parameters);

}  // namespace Tolvar
