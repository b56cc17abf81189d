/*
 * Reads and writes UTF-8 one code point at a time. Counting and cutting both go through
 * TakeCharacter, so they agree on how broken bytes count.
 */
#include "engine/base/Utf8.h"

namespace engine {

// The text must not be empty, as front() is read unasked.
char32_t TakeCharacter(std::string_view& text) {
    constexpr char32_t broken = 0xFFFD;
    const auto first = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (first < 0x80)
        return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // Stray continuation bytes, leads of overlong pairs and leads beyond U+10FFFF.
    if (first < 0xC2 || first > 0xF4)
        return broken;
    // Keeps the lead's payload: 0x1F, 0x0F or 0x07. E2 82 AC gives 2, then 0x82, then 0x20AC.
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The unfit byte stays in the text and starts the next character.
        if (text.empty() || (text.front() & 0xC0) != 0x80)
            return broken;
        character = character << 6 | (text.front() & 0x3F);
        text.remove_prefix(1);
    }
    constexpr char32_t least[] = {0x80, 0x800, 0x10000};
    // Refuses overlong forms, too large values and surrogates: 0xD800 to 0xDFFF shifted by 11 are
    // 0x1B.
    const bool valid = character >= least[more - 1] && character <= 0x10FFFF && (character >> 11) != 0x1B;
    return valid ? character : broken;
}

void AppendCharacter(std::string& text, char32_t character) {
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80)
        return add(character);
    if (character < 0x800) {
        add(0xC0 | character >> 6);
    } else {
        if (character < 0x10000) {
            add(0xE0 | character >> 12);
        } else {
            add(0xF0 | character >> 18);
            add(0x80 | (character >> 12 & 0x3F));
        }
        add(0x80 | (character >> 6 & 0x3F));
    }
    add(0x80 | (character & 0x3F));
}

size_t CountCharacters(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); ++count)
        TakeCharacter(text);
    return count;
}

std::string_view CutCharacters(std::string_view text, size_t count) {
    std::string_view rest = text;
    for (; count > 0 && !rest.empty(); --count)
        TakeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}

}  // namespace engine
