#pragma once

#include <string>

#include "scenario/script/Token.h"

namespace Tolvar {

// One field of a statement. It is parsed when it is first read and evaluated on every reading.
class Argument {
public:
    explicit Argument(std::string text) : arg(std::move(text)) {}

    std::string StringValue(Heap& heap) const;
    // The text as it stands, unless it begins with ":", which asks for its value.
    std::string RawStringValue(Heap& heap, bool withoutSplit = false) const;
    int32_t IntValue(Heap& heap) const;
    float FloatValue(Heap& heap) const;
    // True for "true" in any letter case, for nothing else.
    bool BoolValue(Heap& heap) const;
    void Calc(Heap& heap) const;
    void Assignment(Heap& heap, const Argument& opr) const;

    // For logs: the value, and the expression itself.
    std::string ToString(Heap& heap) const;
    std::string ToString() const;

    std::string arg;
    mutable TokenPtr token;

private:
    const Token& Tree() const;
    TokenPtr Solved(Heap& heap) const;

    mutable bool surprisesNoted = false;
};

}  // namespace Tolvar
