#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/base/Members.h"

// A number or text that is put into a format.
class FormatArgument {
public:
    FormatArgument(bool value) : value(std::string(value ? "True" : "False")) {}
    FormatArgument(float value) : value(value) {}
    FormatArgument(double value) : value(value) {}
    FormatArgument(const char* value) : value(std::string(value)) {}
    FormatArgument(std::string_view value) : value(std::string(value)) {}
    FormatArgument(std::string value) : value(std::move(value)) {}
    template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>) FormatArgument(T number)
        : value(static_cast<int64_t>(number)) {
        if constexpr (engine::detail::HasNames<T>)
            if (const auto name = NamesOf(number).Name(static_cast<int64_t>(number)); !name.empty())
                value = std::string(name);
    }

    // The text under a specifier: N0 1,234 · D2 07 · F1 0.5 · X 1F · patterns such as 0000, #,0 and 0.0.
    // Texts ignore it. Halves are rounded away from zero.
    std::string ToString(std::string_view specifier = {}) const;

private:
    std::variant<int64_t, float, double, std::string> value;
};

class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// "{0:D2}:{1:D2}" with its arguments; {{ and }} stand for braces. The same in every language of the machine.
// Throws FormatError for a placeholder without its argument.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
    return FormatList(format, std::initializer_list<FormatArgument>{FormatArgument(arguments)...});
}

// One number or text under a specifier: ToText(1234, "N0") is "1,234".
template <class T>
std::string ToText(const T& value, std::string_view specifier = {}) {
    return FormatArgument(value).ToString(specifier);
}
