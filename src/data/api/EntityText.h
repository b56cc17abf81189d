#pragma once

#include <string>

#include "data/api/BaseEntity.h"
#include "engine/base/Json.h"

namespace N7::Entities {

// A reply with the name of its class, for a developer to look at. Not for the log: some hold keys and
// passwords.
template <class T>
std::string ToString(const BaseEntity<T>& reply) {
    return "[" + std::string(engine::FullNameOf<T>()) + "] => " +
           engine::ToJson(static_cast<const T&>(reply)) + " ";
}

}  // namespace N7::Entities
