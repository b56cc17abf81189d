/*
 * Trims script texts, converts between texts and numbers, and logs notes without repeating them.
 * NumberText and ParseNumber belong together: what the first writes, infinities and NaN included,
 * the second reads back. The trimming functions return views into the caller's text, which has to
 * outlive them.
 */
#include "scenario/script/ScriptText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <unordered_set>

#include "engine/base/Log.h"

namespace Tolvar {
namespace {

constexpr std::string_view wideBlanks[] = {
    "\u3000", "\u00A0", "\u0085", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004", "\u2005",
    "\u2006", "\u2007", "\u2008", "\u2009", "\u200A", "\u2028", "\u2029", "\u202F", "\u205F"};

bool IsPlainBlank(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}

size_t BlankAtStart(std::string_view text) {
    // A byte below 128 is a character of its own and gets the quick test, which yields a length of
    // 0 or 1. Other bytes may begin a longer blank, so the table is searched.
    if (text.empty() || static_cast<signed char>(text.front()) >= 0)
        return !text.empty() && IsPlainBlank(text.front());
    for (const auto blank : wideBlanks)
        if (text.starts_with(blank))
            return blank.size();
    return 0;
}

size_t BlankAtEnd(std::string_view text) {
    if (text.empty() || static_cast<signed char>(text.back()) >= 0)
        return !text.empty() && IsPlainBlank(text.back());
    for (const auto blank : wideBlanks)
        if (text.ends_with(blank))
            return blank.size();
    return 0;
}

}  // namespace

std::string_view TrimStart(std::string_view text) {
    while (const size_t blank = BlankAtStart(text))
        text.remove_prefix(blank);
    return text;
}

std::string_view TrimEnd(std::string_view text) {
    while (const size_t blank = BlankAtEnd(text))
        text.remove_suffix(blank);
    return text;
}

std::string_view Trim(std::string_view text) {
    return TrimEnd(TrimStart(text));
}

std::optional<float> ParseNumber(std::string_view text) {
    text = Trim(text);
    // What a division by zero leaves behind reads back as itself.
    if (text == "Infinity" || text == "-Infinity")
        return text.front() == '-' ? -std::numeric_limits<float>::infinity()
                                   : std::numeric_limits<float>::infinity();
    if (text == "NaN")
        return std::numeric_limits<float>::quiet_NaN();
    // from_chars takes no plus sign, so "+5" loses it here. "+-5" keeps it and is refused below.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    // The first character behind a minus must be a digit or a point, since from_chars would also
    // accept words such as "inf". Empty text and a lone "-" end here too.
    const size_t first = text.starts_with('-');
    if (first >= text.size() || !(text[first] == '.' || (text[first] >= '0' && text[first] <= '9')))
        return {};
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Text left over, as in "12px", or a number out of range, as in "1e99", makes the whole text
    // no number.
    if (error != std::errc() || end != text.data() + text.size())
        return {};
    return number;
}

std::string NumberText(float number) {
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number > 0 ? "Infinity" : "-Infinity";
    char text[32];
    // The limit is tested first, which also keeps the cast in range. 2500000 stays "2500000",
    // while 12345678 goes on to become "1.234568E+07".
    if (std::abs(number) < 1e7f && number == static_cast<float>(static_cast<int32_t>(number)))
        return {text, std::to_chars(text, std::end(text), static_cast<int32_t>(number)).ptr};
    char* const end = std::to_chars(text, std::end(text), number, std::chars_format::general, 7).ptr;
    std::replace(text, end, 'e', 'E');
    return {text, end};
}

int32_t ToInt(float number) {
    if (std::isnan(number))
        return 0;
    // Casting a float outside the range of the integer is undefined, so such values are clamped
    // first.
    if (number >= 2147483648.f)
        return std::numeric_limits<int32_t>::max();
    if (number <= -2147483648.f)
        return std::numeric_limits<int32_t>::min();
    return static_cast<int32_t>(number);
}

void NoteOnce(const std::string& text) {
    static std::unordered_set<std::string> told;
    // The set stops growing at 1000 texts; after that, new ones are dropped silently.
    if (told.size() < 1000 && told.insert(text).second)
        engine::LogWarning("Script: " + text);
}

}  // namespace Tolvar
