#pragma once

#include <string>
#include <string_view>

namespace engine {

// Takes the first character off a text; bytes that are no UTF-8 become U+FFFD.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);
size_t CountCharacters(std::string_view text);
// So many characters from the first on.
std::string_view CutCharacters(std::string_view text, size_t count);

}  // namespace engine
