/*
 * Evaluates the operators and functions of an expression tree. Building a Node looks its name up
 * in a static table and checks operand count and height; solving it then only calls the function
 * from the table, which solves the operands it needs with the same heap. Operands may be nodes
 * themselves, so solving recurses through the tree. An operand may also solve to a register, whose
 * content is one step further, and so equality, `+` and the search for a target look past the
 * first result.
 */
#include "scenario/script/Node.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "scenario/script/RegisterLiteral.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {

// How one operator reads its operands.
struct Operator {
    std::string_view name;
    size_t operands;
    TokenPtr (*solve)(const Node& node, Heap& heap);
};

namespace {

constexpr int highestTree = 200;
constexpr size_t longestText = 1 << 16;

TokenPtr Number(double number) {
    return std::make_shared<NumberLiteral>(static_cast<float>(number));
}

TokenPtr Truth(bool truth) {
    static const TokenPtr yes = std::make_shared<NumberLiteral>(1), no = std::make_shared<NumberLiteral>(0);
    return truth ? yes : no;
}

// A refused assignment yields nothing, which counts as an empty word.
TokenPtr Solved(const Token& token, Heap& heap) {
    auto result = token.Solve(heap);
    return result ? result : std::make_shared<Token>();
}

TokenPtr Operand(const Node& node, size_t place, Heap& heap) {
    return Solved(*node.args[place], heap);
}

float Value(const Node& node, size_t place, Heap& heap) {
    return Operand(node, place, heap)->Value(heap);
}

// Only values above zero are true here, so 0 and NaN are false as well as -1.
bool IsTrue(const Node& node, size_t place, Heap& heap) {
    const float value = Value(node, place, heap);
    if (value < 0)
        NoteOnce("a negative number is false for && and ||, though true for if");
    return value > 0;
}

bool IsString(const TokenPtr& token) {
    return dynamic_cast<const StringLiteral*>(token.get());
}

// Texts are compared only if both contents are strings; otherwise both sides are compared as
// floats. `wanted` turns the result for `!=`: with "a" and "b" the texts differ, false == false
// holds, and the answer is 1.
TokenPtr Equal(const Node& node, Heap& heap, bool wanted) {
    const auto left = Operand(node, 0, heap), right = Operand(node, 1, heap);
    const auto leftContent = Solved(*left, heap), rightContent = Solved(*right, heap);
    if (IsString(leftContent) && IsString(rightContent))
        return Truth((leftContent->obj == rightContent->obj) == wanted);
    return Truth((left->Value(heap) == right->Value(heap)) == wanted);
}

TokenPtr Plus(const Node& node, Heap& heap) {
    const auto left = Operand(node, 0, heap), right = Operand(node, 1, heap);
    const auto leftContent = Solved(*left, heap), rightContent = Solved(*right, heap);
    if (!IsString(leftContent) && !IsString(rightContent))
        return Number(left->Value(heap) + right->Value(heap));
    // The limit is 1 << 16 = 65536 bytes, checked before the joined text is built.
    if (leftContent->obj.size() + rightContent->obj.size() > longestText)
        throw ScriptError("the text grows without end");
    return std::make_shared<StringLiteral>(leftContent->obj + rightContent->obj);
}

// The register that the left side of "=" or "[]" stands for: the last one on the way to its content.
TokenPtr Target(const Node& node, Heap& heap) {
    TokenPtr from = node.args[0];
    TokenPtr to = Solved(*from, heap);
    // Follows two tokens at a time, `from` and what it solves to. If the left side solves to
    // register r and r to a number, the first round moves on and the second returns r. The limit
    // ends the search when registers lead to each other in a circle.
    for (int steps = 0; steps < 100; ++steps) {
        const bool toRegister = dynamic_cast<const RegisterLiteral*>(to.get());
        if (!toRegister && dynamic_cast<const RegisterLiteral*>(from.get()))
            return from;
        const auto next = Solved(*to, heap);
        // Content that solves to its own class leads to no further register, so there is nothing
        // to assign to.
        if (!toRegister && std::string_view(next->ClassName()) == to->ClassName()) {
            engine::LogDebug(std::string("dame- : ") + to->ClassName() + "," + next->ClassName());
            return nullptr;
        }
        from = to;
        to = next;
    }
    return nullptr;
}

// `||` and `&&` solve the right operand only if the left one has not decided, so an assignment in
// it may not run. The arithmetic entries read the left value into a local first, because C++ does
// not fix the order in which operands are evaluated and an operand may contain an assignment.
const Operator operators[] = {
    {"||", 2, [](const Node& n, Heap& heap) { return Truth(IsTrue(n, 0, heap) || IsTrue(n, 1, heap)); }},
    {"&&", 2, [](const Node& n, Heap& heap) { return Truth(IsTrue(n, 0, heap) && IsTrue(n, 1, heap)); }},
    {"<", 2,
     [](const Node& n, Heap& heap) {
         const float left = Value(n, 0, heap);
         return Truth(left < Value(n, 1, heap));
     }},
    {">", 2,
     [](const Node& n, Heap& heap) {
         const float left = Value(n, 0, heap);
         return Truth(left > Value(n, 1, heap));
     }},
    {"==", 2, [](const Node& n, Heap& heap) { return Equal(n, heap, true); }},
    {"!=", 2, [](const Node& n, Heap& heap) { return Equal(n, heap, false); }},
    {"+", 2, Plus},
    {"-", 2,
     [](const Node& n, Heap& heap) {
         const float left = Value(n, 0, heap);
         return Number(left - Value(n, 1, heap));
     }},
    {"*", 2,
     [](const Node& n, Heap& heap) {
         const float left = Value(n, 0, heap);
         return Number(left * Value(n, 1, heap));
     }},
    {"/", 2,
     [](const Node& n, Heap& heap) {
         // A zero divisor throws nothing; the float result is infinity or NaN.
         const float left = Value(n, 0, heap);
         return Number(left / Value(n, 1, heap));
     }},
    {"%", 2,
     [](const Node& n, Heap& heap) {
         // The sign follows the left value: -7 % 3 is -1.
         const float left = Value(n, 0, heap);
         return Number(std::fmod(left, Value(n, 1, heap)));
     }},
    {"u+", 1, [](const Node& n, Heap& heap) { return Number(Value(n, 0, heap)); }},
    {"u-", 1, [](const Node& n, Heap& heap) { return Number(-Value(n, 0, heap)); }},
    {"max", 2,
     [](const Node& n, Heap& heap) {
         const float first = Value(n, 0, heap);
         return Number(std::max(first, Value(n, 1, heap)));
     }},
    {"min", 2,
     [](const Node& n, Heap& heap) {
         const float first = Value(n, 0, heap);
         return Number(std::min(first, Value(n, 1, heap)));
     }},
    {"sqrt", 1, [](const Node& n, Heap& heap) { return Number(std::sqrt(Value(n, 0, heap))); }},
    {"sin", 1, [](const Node& n, Heap& heap) { return Number(std::sin(double{Value(n, 0, heap)})); }},
    {"cos", 1, [](const Node& n, Heap& heap) { return Number(std::cos(double{Value(n, 0, heap)})); }},
    {"log", 2,
     [](const Node& n, Heap& heap) {
         // The second operand is the base: log(8, 2) is ln 8 / ln 2, which is 3 up to rounding.
         const double number = Value(n, 0, heap);
         return Number(std::log(number) / std::log(double{Value(n, 1, heap)}));
     }},
    {"int", 1,
     [](const Node& n, Heap& heap) -> TokenPtr {
         // Negative numbers go towards zero: ceil(-2.1) is -2.
         const float value = Value(n, 0, heap);
         if (value != std::ceil(value))
             NoteOnce("int() rounds up: int(2.1) is 3");
         return std::make_shared<NumberLiteral>(ToInt(std::ceil(value)));
     }},
    {"abs", 1, [](const Node& n, Heap& heap) { return Number(std::abs(Value(n, 0, heap))); }},
    {"pow", 2,
     [](const Node& n, Heap& heap) {
         const double number = Value(n, 0, heap);
         return Number(std::pow(number, double{Value(n, 1, heap)}));
     }},
    {"\"\"", 1, [](const Node& n, Heap&) { return n.args[0]; }},
    {".", 2,
     [](const Node& n, Heap& heap) {
         const auto object = Operand(n, 0, heap);
         return object->Property(heap, *Operand(n, 1, heap));
     }},
    {"[]", 2,
     [](const Node& n, Heap& heap) {
         const auto target = Target(n, heap);
         return target ? target->Index(heap, *Operand(n, 1, heap)) : nullptr;
     }},
    {"=", 2,
     [](const Node& n, Heap& heap) {
         // The target is found before the right operand is solved. Without a target the right side
         // is not solved at all, and the null result counts as an empty word.
         const auto target = Target(n, heap);
         return target ? target->Assignment(heap, *Operand(n, 1, heap)) : nullptr;
     }},
    {":", 1, [](const Node& n, Heap& heap) { return n.args[0]->Solve(heap); }},
};

// Each function listed here needs an entry in `operators`, or building its Node throws. `(` and
// the double quote have none, because the parser handles them itself.
constexpr std::string_view acceptableMethodNames[] = {"(",   "\"",  "max", "min", "sqrt", "sin",
                                                      "cos", "log", "int", "abs", "pow"};

const Operator* FindOperator(std::string_view name) {
    const auto* found = std::find_if(std::begin(operators), std::end(operators),
                                     [&](const Operator& entry) { return entry.name == name; });
    return found == std::end(operators) ? throw ScriptError("no operator " + std::string(name)) : found;
}

}  // namespace

Node::Node(std::string name, std::vector<TokenPtr> operands)
    : Token(std::move(name)), args(std::move(operands)), rule(FindOperator(obj)) {
    // The functions in the table index args without a check and rely on this one. Surplus operands
    // are kept but not solved: max(1, 2, 3) is 2.
    if (args.size() < rule->operands)
        throw ScriptError("\"" + obj + "\" lacks an operand");
    // Chains grow from the left, so each further term adds a level: 201 summed terms give height
    // 200 and pass, 202 throw. Solve, Value and ToString recurse that deep, so the height must be
    // bounded.
    for (const auto& operand : args)
        if (const auto* node = dynamic_cast<const Node*>(operand.get()))
            height = std::max(height, node->height + 1);
    if (height > highestTree)
        throw ScriptError("the expression is too long");
}

bool Node::IsAcceptableMethod(std::string_view name) {
    return std::ranges::find(acceptableMethodNames, name) != std::end(acceptableMethodNames);
}

std::string Node::ToString() const {
    std::string text = " { " + obj;
    for (const auto& operand : args)
        text += " , " + operand->ToString();
    return text + " }";
}

float Node::Value(Heap& heap) const {
    return Solved(*this, heap)->Value(heap);
}

TokenPtr Node::Solve(Heap& heap) const {
    return rule->solve(*this, heap);
}

// Solves the value first, then this node down to the token that takes the assignment.
TokenPtr Node::Assignment(Heap& heap, const Token& token) const {
    const auto value = Solved(token, heap);
    return Solved(*this, heap)->Assignment(heap, *value);
}

}  // namespace Tolvar
