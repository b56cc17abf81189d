/*
 * Walks a value and its copy side by side, guided by the description of their type, and gives the
 * copy its own version of what both still point to. Separate calls itself for members, elements
 * and entries; sharing is found and ended in the Optional case. One Done map serves the whole
 * walk, so that a thing met twice is duplicated once.
 */
#include "app/Clone.h"

#include <unordered_map>

namespace N7::Utils {
namespace {

using engine::Kind;
using engine::Type;

// Shared things met so far, and the member of the copy that holds the new version.
using Done = std::unordered_map<const void*, const void*>;

std::vector<const void*> Entries(const Type& type, const void* map) {
    std::vector<const void*> entries;
    type.each(map, [&](const std::string&, const void* entry) { entries.push_back(entry); });
    return entries;
}

void Separate(const Type& type, const void* original, void* copy, Done& done) {
    switch (type.kind) {
        case Kind::Record:
            for (const auto& member : type.record().members)
                if (!member.Is(engine::Member::Alias) && !member.Is(engine::Member::Computed))
                    Separate(member.type(), member.In(original), member.In(copy), done);
            return;
        case Kind::List:
            // The copy's count bounds the walk, so the original must have at least as many
            // elements, in the same order.
            for (size_t i = 0; i < type.count(copy); ++i)
                Separate(type.element(), type.at(const_cast<void*>(original), i), type.at(copy, i), done);
            return;
        case Kind::Map: {
            // Entries are paired by position, not by key, which relies on both maps listing theirs
            // in the same order.
            const auto from = Entries(type, original), to = Entries(type, copy);
            for (size_t i = 0; i < to.size(); ++i)
                Separate(type.element(), from[i], const_cast<void*>(to[i]), done);
            return;
        }
        case Kind::Optional: {
            const void* inner = type.get(original);
            if (!inner)
                return;
            // Different addresses mean that copying has already made a separate value; only what
            // lies inside it may still be shared.
            if (type.get(copy) != inner)
                return Separate(type.element(), inner, const_cast<void*>(type.get(copy)), done);
            // Noted before the walk goes deeper, so that a cycle back to this value finds the
            // entry and ends. A later holder of the same value copies from the holder noted here.
            if (const auto [known, isNew] = done.try_emplace(inner, copy); !isNew)
                return type.copy(copy, known->second);
            if (!type.element().copy)
                return;
            void* own = type.make(copy);
            type.element().copy(own, inner);
            return Separate(type.element(), inner, own, done);
        }
        default:
            return;
    }
}

}  // namespace

void SeparateFrom(const Type& type, const void* original, void* copy) {
    Done done;
    Separate(type, original, copy, done);
}

}  // namespace N7::Utils
