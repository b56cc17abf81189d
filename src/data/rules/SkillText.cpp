/*
 * Replaces bracketed placeholders in skill texts with numbers. The text is scanned from left to
 * right; each placeholder's chain is evaluated word by word against the parameters, and the result
 * is written with few decimals. A chain that yields no number is copied back with its brackets.
 */
#include "data/rules/SkillText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace N7::Data {
namespace {

// The position of a name here is its index into the caller's parameters, so the order must match
// theirs: cost is at 10 and cool_time at 11.
constexpr std::string_view Parameters[] = {"part_1_value", "part_2_value",  "part_3_value", "part_4_value",
                                           "part_5_value", "part_6_value",  "part_7_value", "part_8_value",
                                           "part_9_value", "part_10_value", "cost",         "cool_time"};

struct Change {
    std::string_view word;
    float (*apply)(float);
};
// Words are compared whole, so "minus" and "minus1" cannot be confused. "inv" gives 1 for zero and
// negative numbers, which avoids dividing by zero.
constexpr Change Changes[] = {
    {"minus1", [](float v) { return v - 1; }},
    {"minus", [](float v) { return -v; }},
    {"plus1", [](float v) { return v + 1; }},
    {"div10", [](float v) { return v / 10; }},
    {"div100", [](float v) { return v / 100; }},
    {"mul10", [](float v) { return v * 10; }},
    {"mul100", [](float v) { return v * 100; }},
    {"inv", [](float v) { return v > 0 ? 1 / v : 1; }},
    {"round", [](float v) { return std::nearbyint(v); }},
    {"ceil", [](float v) { return std::ceil(v); }},
    {"floor", [](float v) { return std::floor(v); }},
    {"percent", [](float v) { return v * 100; }},
    {"abs", [](float v) { return std::abs(v); }},
};

std::optional<float> Evaluate(std::string_view chain, std::span<const float> parameters) {
    // A chain that begins with a change works on 1, so "mul100" alone gives 100.
    float value = 1;
    // Set by any known word. Unknown words are skipped, and only a chain made up of nothing else
    // gives no value.
    bool changed = false;
    while (true) {
        const size_t end = std::min(chain.find('|'), chain.size());
        const std::string_view word = chain.substr(0, end);
        const auto* parameter = std::ranges::find(Parameters, word);
        const auto* change = std::ranges::find(Changes, word, &Change::word);
        if (parameter != std::end(Parameters)) {
            const size_t index = parameter - Parameters;
            // A known name beyond the end of the parameters gives up the whole chain, whatever was
            // reached before.
            if (index >= parameters.size())
                return {};
            value = parameters[index];
            changed = true;
        } else if (change != std::end(Changes)) {
            value = change->apply(value);
            changed = true;
        }
        if (end == chain.size())
            break;
        chain.remove_prefix(end + 1);
    }
    return changed ? std::optional(value) : std::nullopt;
}

// The larger the number, the fewer decimals: 123, 12.3, 1.23.
std::string Write(float value) {
    const float size = std::abs(value);
    // Whole numbers have no decimals at any size. Otherwise 12.34 is scaled by 10 and becomes
    // 12.3, and 0.256 is scaled by 100 and becomes 0.26.
    const double scale = size >= 100 || size == std::floor(size) ? 1 : size < 10 ? 100 : 10;
    const double rounded = std::nearbyint(value * scale) / scale + 0.0;  // no minus before a zero
    char text[64];
    return {text, std::to_chars(text, std::end(text), rounded, std::chars_format::fixed).ptr};
}

}  // namespace

// With 0.25 as the first parameter, "Up [part_1_value|percent]%" becomes "Up 25%".
std::string ReplaceParamedPlacement(std::string_view source, std::span<const float> parameters) {
    std::string result;
    while (!source.empty()) {
        const size_t begin = source.find('[');
        if (begin == source.npos)
            break;
        // The first character inside may be a bracket, but no line break.
        const size_t end = std::min(source.find(']', begin + 2), source.find('\n', begin));
        // Neither a closing bracket nor a line break follows, so the rest is appended as it
        // stands.
        if (end == source.npos)
            break;
        const std::string_view chain = source.substr(begin + 1, end - begin - 1);
        // If the line break came first, the bracket was not closed on its line; the text is copied
        // up to and including the break, and the search goes on after it.
        const auto value = source[end] == ']' ? Evaluate(chain, parameters) : std::nullopt;
        result += source.substr(0, begin);
        result += value ? Write(*value) : std::string(source.substr(begin, end + 1 - begin));
        source.remove_prefix(end + 1);
    }
    return result += source;
}

}  // namespace N7::Data
