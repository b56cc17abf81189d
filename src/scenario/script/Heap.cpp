/*
 * Keeps the registers of a script in a chain of scopes, each a sorted map that holds its parent by
 * shared pointer. Reading, setting and removing a name all walk outwards, so the innermost scope
 * that has the name decides. Push hands out an inner scope, and Pop empties a scope and gives back
 * the outer one.
 */
#include "scenario/script/Heap.h"

#include "scenario/script/RegisterLiteral.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {

// Each scope is a running call or fork, and forks run inside each other on the program's own stack.
constexpr int deepestScope = 400;

std::shared_ptr<Heap> Heap::Push() {
    // The root has depth 0, so scopes of depth 1 to 400 can be made and the next Push throws.
    if (depth >= deepestScope)
        throw ScriptError("functions and forks are nested too deeply");
    auto inner = std::make_shared<Heap>();
    inner->parent = shared_from_this();
    inner->depth = depth + 1;
    return inner;
}

std::shared_ptr<Heap> Heap::Pop() {
    Clear();
    return parent;
}

TokenPtr* Heap::Find(std::string_view key) {
    for (Heap* scope = this; scope; scope = scope->parent.get())
        if (const auto entry = scope->heap.find(key); entry != scope->heap.end())
            return &entry->second;
    return nullptr;
}

TokenPtr Heap::Get(std::string_view key) {
    const auto* token = Find(key);
    return token ? *token : nullptr;
}

// A name that an outer scope holds is overwritten there; only an unknown name is created in this
// scope.
void Heap::Set(std::string_view key, TokenPtr token) {
    if (auto* place = Find(key))
        *place = std::move(token);
    else
        heap.emplace(key, std::move(token));
}

void Heap::Unset(std::string_view key) {
    for (Heap* scope = this; scope; scope = scope->parent.get())
        if (const auto entry = scope->heap.find(key); entry != scope->heap.end()) {
            scope->heap.erase(entry);
            return;
        }
}

// From the root, Set sees no inner scope, so an inner register of the same name stays as it is.
void Heap::RootSet(std::string_view key, TokenPtr token) {
    Heap* scope = this;
    while (scope->parent)
        scope = scope->parent.get();
    scope->Set(key, std::move(token));
}

void Heap::AddWithType(std::string_view key, const HostObject& object) {
    Set(key, std::make_shared<RegisterLiteral>(*this, object));
}

std::string Heap::Dump() const {
    std::string text;
    for (const auto& [name, token] : heap) {
        text += name + " : ";
        if (!token)
            text += "null \n";
        else if (token->obj.empty())
            text += "\n";
        else
            text += token->obj + "(" + token->ClassName() + ")\n";
    }
    return parent ? text + "-child/parent-------\n" + parent->Dump() : text;
}

}  // namespace Tolvar
