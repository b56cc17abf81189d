/*
 * Reads a running statement's fields by index, evaluating them in the heap it was given. It only
 * refers to the command word and the arguments, so both must outlive it.
 */
#include "scenario/script/ArgsStack.h"

#include "scenario/script/Heap.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {

ArgsStack::ArgsStack(std::string_view command, const std::vector<Argument>& args, std::shared_ptr<Heap> heap)
    : _command(command), _args(args), _heap(std::move(heap)) {}

const Argument& ArgsStack::operator[](int index) const {
    // Scripts count fields from 1: a missing index 0 is reported as field 1.
    if (index < 0 || index >= Count())
        throw ScriptError("field " + std::to_string(index + 1) + " is missing");
    return _args[index];
}

std::string ArgsStack::String(int index, std::string_view fallback) const {
    // Only an absent field takes the fallback; an empty one is read as it is.
    return index < Count() ? String(index) : std::string(fallback);
}

std::string ArgsStack::RawString(int index, std::string_view fallback, bool withoutSplit) const {
    return index < Count() ? RawString(index, withoutSplit) : std::string(fallback);
}

}  // namespace Tolvar
