#pragma once

#include <memory>

#include "scenario/script/ArgsStack.h"
#include "scenario/script/Event.h"

namespace Tolvar {

class IInterpreterAccessor;
class Process;
class SequenceSource;

namespace Command {

// What one command word does. One object serves every statement and every process that use the word: it keeps
// nothing of an execution.
class BaseCommand {
public:
    using Method = Event<Process&, const ArgsStack&>;

    BaseCommand() = default;
    explicit BaseCommand(Method::Handler handler) { method.Add(std::move(handler)); }
    virtual ~BaseCommand() = default;

    // Before its first call, to the interpreter whose word it is. A handler needs none.
    void Bind(std::shared_ptr<IInterpreterAccessor> accessor) { _intep = std::move(accessor); }

    virtual void Execute(Process& process, const ArgsStack& args) { method(process, args); }
    virtual void Fast(Process& process, const ArgsStack& args) { Execute(process, args); }
    virtual void Skip(Process& process, const ArgsStack& args) { Execute(process, args); }
    virtual void Undo(Process& process, const ArgsStack& args) { Execute(process, args); }

    Method method;

protected:
    const SequenceSource& src() const;

    std::shared_ptr<IInterpreterAccessor> _intep;
};

}  // namespace Command
}  // namespace Tolvar
