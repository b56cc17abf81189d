#include "scenario/script/Process.h"

#include "scenario/script/Heap.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {

Process::Process(int ptr, std::string name) : ptr(ptr), name(std::move(name)), heap(Heap::Root()) {}

Process::Process(int ptr, std::string name, Heap& heap)
    : ptr(ptr), name(std::move(name)), heap(heap.Push()) {}

int Process::PopPtr() {
    if (ptrStack.empty())
        throw ScriptError("the end of a block that was not entered");
    const int position = ptrStack.back();
    ptrStack.pop_back();
    return position;
}

}  // namespace Tolvar
