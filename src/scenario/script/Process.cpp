/*
 * Keeps the state that lets one run through the program pause at a line limit and pick up its
 * stacked positions later.
 */
#include "scenario/script/Process.h"

#include <utility>

#include "engine/base/Time.h"
#include "scenario/script/Heap.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {

Process::Process(int ptr, std::string name)
    : ptr(ptr), name(std::move(name)), heap(Heap::Root()), frame(engine::Time::frame) {}

Process::Process(int ptr, std::string name, Heap& heap)
    : ptr(ptr), name(std::move(name)), heap(heap.Push()), frame(engine::Time::frame) {}

bool Process::HasRun(int lines) {
    // A new frame number starts the count again. With a limit of 100, a process at 99 steps goes
    // on and one at 100 has to wait.
    if (std::exchange(frame, engine::Time::frame) != engine::Time::frame)
        steps = 0;
    if (steps < lines)
        return false;
    NoteOnce("a loop without a wait goes on in the next frame");
    return true;
}

int Process::PopPtr() {
    if (ptrStack.empty())
        throw ScriptError("the end of a block that was not entered");
    const int position = ptrStack.back();
    ptrStack.pop_back();
    return position;
}

}  // namespace Tolvar
