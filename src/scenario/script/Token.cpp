/*
 * Defines how values behave by default: an operation that a token doesn't support is logged and
 * yields the token itself or 0. Literal::Solve gives a bare word its meaning, trying type, number
 * and register in that order.
 */
#include "scenario/script/Token.h"

#include "engine/base/Log.h"
#include "scenario/script/RegisterLiteral.h"
#include "scenario/script/ScriptText.h"
#include "scenario/script/TypeFactory.h"

namespace Tolvar {
namespace {

TokenPtr RefuseAccess(const Token& self, const char* what, const char* sign, const Token& other,
                      const char* end) {
    engine::LogDebug(std::string("bad access ") + what + "() : " + self.ToString() + ":" + self.ClassName() +
                     sign + other.ToString() + ":" + other.ClassName() + end);
    // Works only for tokens owned by a shared_ptr; otherwise shared_from_this throws.
    return self.shared_from_this();
}

}  // namespace

std::string Token::ToString() const {
    return "[Token] " + obj;
}

float Token::Value(Heap&) const {
    engine::LogDebug("bad access Value() : " + ToString());
    return 0;
}

TokenPtr Token::Solve(Heap&) const {
    engine::LogDebug("bad access Solve() : " + ToString());
    return shared_from_this();
}

TokenPtr Token::Property(Heap&, const Token& token) const {
    return RefuseAccess(*this, "Property", " . ", token, "");
}

TokenPtr Token::Index(Heap&, const Token& token) const {
    return RefuseAccess(*this, "Index", " [ ", token, " ] ");
}

TokenPtr Token::Assignment(Heap&, const Token& token) const {
    return RefuseAccess(*this, "Assignment", " = ", token, "");
}

TokenPtr Literal::Solve(Heap& heap) const {
    // A type name makes a new object at each call. Only a number is kept for later calls, since it
    // depends on nothing but the unchanging text.
    if (TypeFactory::Defined(obj))
        return std::make_shared<RegisterLiteral>(heap, TypeFactory::Get(obj)());
    if (number)
        return number;
    if (const auto value = ParseNumber(obj))
        return number = std::make_shared<NumberLiteral>(*value);
    return std::make_shared<RegisterLiteral>(heap, obj);
}

// The number survives only as text, so 1.2345678 becomes "1.234568" and Value returns that rounded
// number.
NumberLiteral::NumberLiteral(float number) : Literal(NumberText(number)) {}

float NumberLiteral::Value(Heap&) const {
    if (const auto value = ParseNumber(obj))
        return *value;
    engine::LogDebug("cannot parse " + obj + " to float");
    return 0;
}

}  // namespace Tolvar
