#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Tolvar {

// A statement that can't be run as it is written. The interpreter reports it and goes on with the next one.
class ScriptError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Without the white space at both ends; the full-width blank that writers type counts too.
std::string_view Trim(std::string_view text);
std::string_view TrimEnd(std::string_view text);
std::string_view TrimStart(std::string_view text);

std::optional<float> ParseNumber(std::string_view text);

// The form in which the language keeps numbers between two operations: at most 7 significant digits.
std::string NumberText(float number);

int32_t ToInt(float number);

// Tells writers about a rule of the language that rarely is what they meant: each text once.
void NoteOnce(const std::string& text);

}  // namespace Tolvar
