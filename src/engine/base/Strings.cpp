/*
 * Trims, lowers, replaces and splits text byte by byte, without regard to encoding.
 */
#include "engine/base/Strings.h"

#include <algorithm>

namespace engine {

std::string_view Trimmed(std::string_view text) {
    const size_t from = text.find_first_not_of(" \t\r\n");
    // For " ab " from is 1 and the last index is 2, so the length is 2 - 1 + 1 = 2.
    return from == std::string_view::npos ? std::string_view()
                                          : text.substr(from, text.find_last_not_of(" \t\r\n") - from + 1);
}

std::string Lowered(std::string text) {
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return text;
}

std::string Replaced(std::string text, std::string_view word, std::string_view by) {
    if (word.empty())
        return text;
    // Stepping over what was put in lets "a" by "aa" come to an end.
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; at += by.size())
        text.replace(at, word.size(), by);
    return text;
}

std::vector<std::string> SplitAt(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    // The rest behind the last separator: "a," gives "a" and "", an empty text one empty part.
    parts.emplace_back(text);
    return parts;
}

std::vector<std::string_view> FieldsOf(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        if (const auto part = Trimmed(text.substr(0, end)); !part.empty())
            parts.push_back(part);
        // Behind the last part end + 1 would pass the end, which remove_prefix does not allow.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

}  // namespace engine
