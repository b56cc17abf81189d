#pragma once

#include <memory>
#include <string>

#include "engine/base/Members.h"

namespace Tolvar {

// An object of the program that a script holds, or a field of one.
struct HostObject {
    std::shared_ptr<void> value;
    const engine::Type* type = nullptr;

    template <class T>
    static HostObject Make() {
        return {std::make_shared<T>(), &engine::TypeOf<T>()};
    }
    std::string ClassName() const;
    // The field of that name, or null.
    const engine::Member* Find(std::string_view name) const;
};

}  // namespace Tolvar
