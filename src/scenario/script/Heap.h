#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "scenario/script/Token.h"

namespace Tolvar {

struct HostObject;

// One scope of registers. Names are searched from the innermost scope outwards.
class Heap : public std::enable_shared_from_this<Heap> {
public:
    static std::shared_ptr<Heap> Root() { return std::make_shared<Heap>(); }

    // A new scope inside this one. Throws ScriptError when scopes nest without end.
    std::shared_ptr<Heap> Push();
    // Leaves this scope: it is emptied, even while a forked process still stands in it.
    std::shared_ptr<Heap> Pop();

    bool Defined(std::string_view key) { return Find(key) != nullptr; }
    TokenPtr Get(std::string_view key);
    TokenPtr operator[](std::string_view key) { return Get(key); }
    void Set(std::string_view key, TokenPtr token);
    void Unset(std::string_view key);
    void RootSet(std::string_view key, TokenPtr token);
    void AddWithType(std::string_view key, const HostObject& object);
    void Clear() { heap.clear(); }
    std::string Dump() const;
    int Depth() const { return depth; }

    std::map<std::string, TokenPtr, std::less<>> heap;
    std::shared_ptr<Heap> parent;

private:
    TokenPtr* Find(std::string_view key);

    int depth = 0;
};

}  // namespace Tolvar
