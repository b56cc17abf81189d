#pragma once

#include <charconv>
#include <string_view>

#include "engine/base/Members.h"

namespace N7::Utils {

// Enumerations with a list of names (ENUM_NAMES).
struct EnumUtil {
    // Any number, declared or not.
    template <class T>
    static T GetTypeFormInt(int64_t index) {
        return static_cast<T>(index);
    }
    template <class T>
    static int GetLength() {
        return static_cast<int>(NamesOf(T{}).entries.size());
    }
};

// A name in any letter case, or a number as text; the default for everything else.
template <class T>
requires std::is_enum_v<T> T ToEnum(std::string_view val, T defaultValue = T{}) {
    if (const auto value = NamesOf(T{}).Value(val))
        return static_cast<T>(*value);
    int64_t number = 0;
    const auto [end, error] = std::from_chars(val.data(), val.data() + val.size(), number);
    return !val.empty() && error == std::errc() && end == val.data() + val.size() ? static_cast<T>(number)
                                                                                  : defaultValue;
}

// The default for a number that T does not declare.
template <class T, class Number>
requires(std::is_enum_v<T>&& std::is_integral_v<Number>) T ToEnum(Number val, T defaultValue = T{}) {
    return NamesOf(T{}).Name(val).empty() ? defaultValue : static_cast<T>(val);
}

}  // namespace N7::Utils
