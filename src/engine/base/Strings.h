#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Of ASCII, whatever the locale.
constexpr bool IsLetterOrDigit(char32_t letter) {
    const bool isLetter = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
    return isLetter || (letter >= '0' && letter <= '9');
}

// Without blanks, tabs and line ends at both sides.
std::string_view Trimmed(std::string_view text);
// Only A to Z change.
std::string Lowered(std::string text);
// What is put in is not searched again. An empty `word` is found nowhere.
std::string Replaced(std::string text, std::string_view word, std::string_view by);

// All parts, the empty ones too: never none.
std::vector<std::string> SplitAt(std::string_view text, char separator);
// The parts that hold something, trimmed: " a, ,b" has two. They point into `text`.
std::vector<std::string_view> FieldsOf(std::string_view text, char separator);

}  // namespace engine
