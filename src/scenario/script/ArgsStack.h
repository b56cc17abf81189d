#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "scenario/script/Argument.h"

namespace Tolvar {

// The fields of the statement that runs, read in the scope in which it runs. It stands for as long as the
// command's call; what must outlive it is read first.
//
// A reading without a default throws ScriptError when the statement lacks the field.
class ArgsStack {
public:
    ArgsStack(std::string_view command, const std::vector<Argument>& args, std::shared_ptr<Heap> heap);

    int Count() const { return static_cast<int>(_args.size()); }
    const Argument& operator[](int index) const;
    std::string_view command() const { return _command; }

    bool Bool(int index) const { return (*this)[index].BoolValue(*_heap); }
    int32_t Int(int index) const { return (*this)[index].IntValue(*_heap); }
    float Float(int index) const { return (*this)[index].FloatValue(*_heap); }
    std::string String(int index) const { return (*this)[index].StringValue(*_heap); }
    std::string RawString(int index) const { return (*this)[index].RawStringValue(*_heap); }
    std::string RawString(int index, std::same_as<bool> auto withoutSplit) const {
        return (*this)[index].RawStringValue(*_heap, withoutSplit);
    }

    bool Bool(int index, bool fallback) const { return index < Count() ? Bool(index) : fallback; }
    int32_t Int(int index, int32_t fallback) const { return index < Count() ? Int(index) : fallback; }
    float Float(int index, float fallback) const { return index < Count() ? Float(index) : fallback; }
    std::string String(int index, std::string_view fallback) const;
    std::string RawString(int index, std::string_view fallback, bool withoutSplit = false) const;

    void Calc(int index) const { (*this)[index].Calc(*_heap); }
    void Calc(int index, Heap& heap) const { (*this)[index].Calc(heap); }
    std::string ToString(int index) const { return (*this)[index].ToString(*_heap); }

private:
    std::string_view _command;
    const std::vector<Argument>& _args;
    std::shared_ptr<Heap> _heap;
};

}  // namespace Tolvar
