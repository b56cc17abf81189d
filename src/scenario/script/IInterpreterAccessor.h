/*
 * Gives commands one narrow way into the interpreter: the program and its tables to look things
 * up, and calls that run, report, finish, or start and stop processes. InterpreterAccessor
 * implements it by passing the calls on to its Interpreter.
 */
#pragma once

#include <map>
#include <memory>
#include <string>

namespace Tolvar {

class ArgsStack;
class Heap;
class Interpreter;
class Process;
class SequenceSource;

// Decides whether a command is called through Execute, Fast or Skip.
enum class MODE { RUN, FAST, SKIP };

// Positions in the program by name.
using PtrDict = std::map<std::string, int, std::less<>>;

// What commands may do to the interpreter.
class IInterpreterAccessor {
public:
    virtual ~IInterpreterAccessor() = default;

    virtual Interpreter& interpreter() = 0;
    virtual const SequenceSource& source() = 0;
    virtual const PtrDict& functionPtrDict() = 0;
    virtual const PtrDict& labelPtrDict() = 0;
    virtual Heap& rootHeap() = 0;
    virtual void Solve(Process& process) = 0;
    virtual void Error(const std::string& message) = 0;
    virtual void Trigger(Process& process, const ArgsStack& args) = 0;
    virtual void Finish(const std::string& message) = 0;
    virtual void SetMode(MODE mode) = 0;
    virtual void AddProcess(std::shared_ptr<Process> proc) = 0;
    virtual void RemoveProcess(const std::string& procces_name) = 0;
};

}  // namespace Tolvar
