#pragma once

#include <vector>

#include "scenario/script/Token.h"

namespace Tolvar {

struct Operator;

// An operator or function with its operands.
class Node : public Token {
public:
    // Throws ScriptError when operands are missing or expressions are nested without end.
    Node(std::string name, std::vector<TokenPtr> operands);

    // The words that begin a form of their own: "(", the double quote and the functions.
    static bool IsAcceptableMethod(std::string_view name);

    std::string ToString() const override;
    float Value(Heap& heap) const override;
    TokenPtr Solve(Heap& heap) const override;
    TokenPtr Assignment(Heap& heap, const Token& token) const override;
    const char* ClassName() const override { return "Tolvar.Node"; }

    const std::vector<TokenPtr> args;

private:
    const Operator* rule;
    int height = 1;
};

}  // namespace Tolvar
