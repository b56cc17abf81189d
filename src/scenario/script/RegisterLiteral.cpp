/*
 * Evaluates names against the heap and fields against the memory of host objects. Constructing a
 * register gives its name an entry in the heap unless the name is already known there or belongs
 * to a type. Property on a register leads to a field of the object that its content holds, and
 * Property on that field goes on into nested ones. Most failures are logged and yield an empty
 * token, the token itself or 0, so a script keeps running.
 */
#include "scenario/script/RegisterLiteral.h"

#include "engine/base/Log.h"
#include "scenario/script/Heap.h"
#include "scenario/script/ScriptText.h"
#include "scenario/script/TypeFactory.h"

namespace Tolvar {
namespace {

constexpr size_t longestName = 1000;

void Introduce(Heap& heap, const std::string& name) {
    // The entry is a plain Literal, not a register that would lead back to itself. An unassigned
    // register therefore counts as 0, because Literal inherits Value from Token.
    if (!TypeFactory::Defined(name) && !heap.Defined(name))
        heap.Set(name, std::make_shared<Literal>(name));
}

TokenPtr UnknownRegister(const std::string& name) {
    engine::LogDebug("register key invalid : " + name);
    return std::make_shared<Token>();
}

}  // namespace

RegisterLiteral::RegisterLiteral(Heap& heap, std::string name) : Literal(std::move(name)) {
    Introduce(heap, obj);
}

// The base is initialised before host, so the class name is read before the object is moved away.
RegisterLiteral::RegisterLiteral(Heap& heap, HostObject object)
    : Literal(object.ClassName()), host(std::move(object)) {
    Introduce(heap, obj);
}

float RegisterLiteral::Value(Heap& heap) const {
    // Registers that hold objects can lead to each other in a circle.
    TokenPtr content = Solve(heap);
    // Follows registers that hold registers. If a holds b and b holds a, the walk gives up after
    // 100 steps, logs and returns 0.
    for (int steps = 0; dynamic_cast<const RegisterLiteral*>(content.get()); ++steps) {
        if (steps == 100)
            return Token::Value(heap);
        content = content->Solve(heap);
    }
    return content->Value(heap);
}

TokenPtr RegisterLiteral::Solve(Heap& heap) const {
    const auto content = heap.Get(obj);
    return content ? content : UnknownRegister(obj);
}

TokenPtr RegisterLiteral::Property(Heap& heap, const Token& token) const {
    const auto content = heap.Get(obj);
    if (!content)
        return UnknownRegister(obj);
    const auto* holder = dynamic_cast<const RegisterLiteral*>(content.get());
    return std::make_shared<FieldLiteral>(token.obj, holder ? holder->host : HostObject{});
}

TokenPtr RegisterLiteral::Index(Heap& heap, const Token& token) const {
    // Solving first gives equal numbers one spelling: the words 1 and 1.0 both solve to "1", so
    // either one as index of a names the register a_1.
    const auto element = token.Solve(heap);
    if (obj.size() + element->obj.size() > longestName)
        throw ScriptError("the name of a register grows without end");
    return std::make_shared<RegisterLiteral>(heap, obj + "_" + element->obj);
}

TokenPtr RegisterLiteral::Assignment(Heap& heap, const Token& token) const {
    // A type name creates a new object at each assignment. Other tokens are solved by one step
    // only, so a bare word that names a register stores that register, and Value follows it later.
    heap.Set(obj, TypeFactory::Defined(token.obj)
                      ? std::make_shared<RegisterLiteral>(heap, TypeFactory::Get(token.obj)())
                      : token.Solve(heap));
    return heap.Get(obj);
}

// The order matters: Find needs both obj from the base and parent, which is declared ahead of
// typeinfo.
FieldLiteral::FieldLiteral(std::string key, HostObject object)
    : Literal(std::move(key)), parent(std::move(object)), typeinfo(parent.Find(obj)) {
    if (!typeinfo)
        engine::LogDebug("null type : " + parent.ClassName() + "." + obj);
}

// Needs a typeinfo that isn't null; the callers check it first.
void* FieldLiteral::Place() const {
    return typeinfo->In(parent.value.get());
}

float FieldLiteral::Value(Heap& heap) const {
    const auto content = Solve(heap);
    // Solve returns this very token when it can't read the field. Its text is then the field's
    // name, which must not be parsed as a number.
    if (content.get() == this)
        return Token::Value(heap);
    engine::LogDebug(content->obj);
    const auto number = ParseNumber(content->obj);
    return number ? *number : Token::Value(heap);
}

TokenPtr FieldLiteral::Solve(Heap&) const {
    if (!typeinfo)
        return shared_from_this();
    const auto& type = typeinfo->type();
    if (type.kind == engine::Kind::Text)
        return std::make_shared<StringLiteral>(*static_cast<const std::string*>(Place()));
    if (type.kind == engine::Kind::Int && type.size == 4)
        return std::make_shared<NumberLiteral>(static_cast<int32_t>(engine::ReadInt(type, Place())));
    if (type.kind == engine::Kind::Real && type.size == 4)
        return std::make_shared<NumberLiteral>(*static_cast<const float*>(Place()));
    return shared_from_this();
}

TokenPtr FieldLiteral::Property(Heap&, const Token& token) const {
    if (typeinfo)
        return std::make_shared<FieldLiteral>(
            token.obj, HostObject{std::shared_ptr<void>(parent.value, Place()), &typeinfo->type()});
    engine::LogDebug("null property : " + parent.ClassName() + "." + obj);
    return std::make_shared<Token>();
}

TokenPtr FieldLiteral::Index(Heap&, const Token&) const {
    engine::LogDebug("index of field literal is not implemented : " + parent.ClassName() + "." + obj);
    return nullptr;
}

TokenPtr FieldLiteral::Assignment(Heap& heap, const Token& token) const {
    if (!typeinfo) {
        engine::LogDebug("null type : " + parent.ClassName() + "." + obj);
        return std::make_shared<Token>();
    }
    const auto value = token.Solve(heap);
    const auto kind = typeinfo->type().kind;
    const bool fits = kind == engine::Kind::Text || kind == engine::Kind::Int || kind == engine::Kind::Real;
    if (value && fits && engine::ReadText(typeinfo->type(), Place(), value->obj))
        return std::make_shared<FieldLiteral>(obj, parent);
    engine::LogDebug("implicit type : " + obj + "(" +
                     HostObject{parent.value, &typeinfo->type()}.ClassName() + ") <- " +
                     (value ? value->obj : "") + "(" + (value ? value->ClassName() : "null") + ")");
    return std::make_shared<Token>();
}

}  // namespace Tolvar
