#pragma once

#include "engine/base/Members.h"

namespace N7::Utils {

// Gives the copy its own version of everything that it still shares with the original.
void SeparateFrom(const engine::Type& type, const void* original, void* copy);

// A copy of the whole graph: what two members shared in the original, they share in the copy.
template <class T>
T DeepClone(const T& original) {
    T copy = original;
    SeparateFrom(engine::TypeOf<T>(), &original, &copy);
    return copy;
}

}  // namespace N7::Utils
