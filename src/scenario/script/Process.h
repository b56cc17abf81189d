#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Routine.h"

namespace Tolvar {

class Heap;

class IProcess {
public:
    virtual ~IProcess() = default;
    virtual void Play() = 0;
    virtual void Stop() = 0;
};

// One run through the program. A command that waits for something either sets `waitRoutine`, or stops the
// process and plays it when that something has ended:
//
//     process.Stop();
//     effect.Start([own = process.shared_from_this()] { own->Play(); });
class Process : public IProcess, public std::enable_shared_from_this<Process> {
public:
    // In a root scope of its own.
    Process(int ptr, std::string name);
    // In a new scope inside the given one.
    Process(int ptr, std::string name, Heap& heap);

    void Play() override { enable = true; }
    void Stop() override { enable = false; }

    // Whether it ran so many lines in this frame and has to leave the rest for the next one.
    bool HasRun(int lines);

    // The innermost return position or head of a loop. Throws ScriptError when there is none.
    int PopPtr();

    int ptr;  // the statement that runs; the next one is the one behind it
    const std::string name;
    std::optional<engine::Routine> waitRoutine;
    std::shared_ptr<Heap> heap;
    std::vector<int> ptrStack;
    bool enable = true;
    bool kill = false;  // set by the process's own statements: no further one runs
    int steps = 0;      // lines run and searched in this frame, by its forks' first steps too

private:
    friend class Interpreter;

    int64_t frame;
    engine::RoutineRef routine;
    bool removed = false;
};

}  // namespace Tolvar
