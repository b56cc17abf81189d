/*
 * Turns a field's text into a value of the type the caller asks for. Tree parses the text once and
 * keeps the result; Solved evaluates that tree anew for each reading, so changes in the heap are
 * seen.
 */
#include "scenario/script/Argument.h"

#include <algorithm>
#include <utility>

#include "scenario/script/Heap.h"
#include "scenario/script/Parser.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {

const Token& Argument::Tree() const {
    if (!token)
        token = Parser::Parse(arg);
    return *token;
}

TokenPtr Argument::Solved(Heap& heap) const {
    const auto& tree = Tree();
    if (!std::exchange(surprisesNoted, true))
        Parser::NoteSurprises(arg);
    return tree.Solve(heap);
}

std::string Argument::StringValue(Heap& heap) const {
    // Solved twice: the first pass may yield a place such as a variable, the second its content.
    // Null at either pass reads as empty text.
    const auto place = Solved(heap);
    const auto content = place ? place->Solve(heap) : nullptr;
    return content ? std::string(Trim(content->obj)) : "";
}

std::string Argument::RawStringValue(Heap& heap, bool withoutSplit) const {
    // The colon must be the very first character, as the test comes before Trim.
    return withoutSplit || !arg.starts_with(':') ? std::string(Trim(arg)) : StringValue(heap);
}

int32_t Argument::IntValue(Heap& heap) const {
    // Goes through float, so whole numbers are exact only up to 16777216.
    return ToInt(FloatValue(heap));
}

float Argument::FloatValue(Heap& heap) const {
    const auto result = Solved(heap);
    return result ? result->Value(heap) : 0;
}

bool Argument::BoolValue(Heap& heap) const {
    const std::string text = StringValue(heap);
    if (text == "1" || text == "yes" || text == "on")
        NoteOnce("the flag " + text + " is false: only true is true");
    return text.size() == 4 &&
           std::ranges::equal(text, std::string_view("true"), [](char a, char b) { return (a | 0x20) == b; });
}

void Argument::Calc(Heap& heap) const {
    Solved(heap);
}

void Argument::Assignment(Heap& heap, const Argument& opr) const {
    // The right side is handed over unsolved; the place on the left decides how to evaluate it.
    const auto value = Parser::Parse(opr.arg);
    if (const auto place = Solved(heap))
        place->Assignment(heap, *value);
}

std::string Argument::ToString(Heap& heap) const {
    const auto result = Solved(heap);
    return result ? std::string(Trim(result->ToString())) : "";
}

std::string Argument::ToString() const {
    try {
        return std::string(Trim(Tree().ToString()));
    } catch (const ScriptError&) {
        // Text that does not parse is logged as written, so logging a broken field does not throw
        // in turn.
        return std::string(Trim(arg));
    }
}

}  // namespace Tolvar
