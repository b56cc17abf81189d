/*
 * Fills placeholders such as {0:D2} in a format and turns single numbers into text under a
 * specifier. FormatList scans the format once and hands each placeholder's argument to
 * FormatArgument::ToString, which writes a number as its shortest digits. With a specifier these
 * go on to FormatNumber, which splits them into a Decimal. Rounding, grouping and padding then
 * work on characters, so binary fractions cannot shift a result. Hexadecimal integers take a path
 * of their own.
 */
#include "app/text/Format.h"

#include <charconv>
#include <cmath>

namespace {

// A decimal number taken apart: digits before and behind the point.
struct Decimal {
    bool negative = false;
    std::string whole, fraction;

    // The first digit cut off decides: 0.125 to two places sees the last 5 and becomes 0.13. A
    // shorter fraction is filled with zeros, so afterwards it has exactly this many places.
    void Round(size_t places) {
        if (fraction.size() <= places) {
            fraction.append(places - fraction.size(), '0');
        } else {
            const bool up = fraction[places] >= '5';
            fraction.resize(places);
            if (up)
                Increase();
        }
        // Tested after the rounding, because -0.04 to one place turns into zero only there and
        // must read 0.0, not -0.0.
        if ((whole + fraction).find_first_not_of('0') == std::string::npos)
            negative = false;
    }

    // Adds one at the last digit kept and carries leftwards from the fraction into the whole part.
    // 9.99 cut to 9.9 becomes 10.0: both nines turn to 0, the loops run out, and a new 1 goes in
    // front.
    void Increase() {
        for (std::string* part : {&fraction, &whole})
            for (auto digit = part->rbegin(); digit != part->rend(); ++digit) {
                if (*digit != '9') {
                    ++*digit;
                    return;
                }
                *digit = '0';
            }
        whole.insert(0, 1, '1');
    }

    // The caller passes the whole part already padded or grouped, and the sign is put before it:
    // -7 under D2 is -07, not 0-7.
    std::string Join(std::string_view wholeText) const {
        std::string text = negative ? "-" : "";
        text += wholeText;
        if (!fraction.empty())
            text += '.' + fraction;
        return text;
    }
};

// Expects plain notation: an optional minus, digits and at most one point, without an exponent.
Decimal TakeApart(std::string_view text) {
    Decimal number;
    if (text.starts_with('-')) {
        number.negative = true;
        text.remove_prefix(1);
    }
    const size_t point = text.find('.');
    number.whole = text.substr(0, point);
    if (point != std::string_view::npos)
        number.fraction = text.substr(point + 1);
    return number;
}

// The shortest digits that mean this number.
template <class Real>
std::string Digits(Real value) {
    // Fixed notation of a double needs up to about 330 characters, for the tiniest and for the
    // largest values alike. The error code is not looked at, so the buffer must hold them all.
    char buffer[400];
    const auto end = std::to_chars(buffer, buffer + sizeof(buffer), value, std::chars_format::fixed).ptr;
    return {buffer, end};
}

std::string Group(const std::string& digits) {
    std::string text;
    for (size_t i = 0; i < digits.size(); ++i) {
        // A comma goes in where the digits still to come are a multiple of three: 1234567 gets one
        // with six left and one with three left. The test of i keeps 123 from starting with a
        // comma.
        if (i > 0 && (digits.size() - i) % 3 == 0)
            text += ',';
        text += digits[i];
    }
    return text;
}

std::string Pad(const std::string& digits, size_t width) {
    return digits.size() < width ? std::string(width - digits.size(), '0') + digits : digits;
}

// "0000", "#,0", "0.0", "#": a zero always shows a digit, # only where there is one.
std::string ByPattern(Decimal number, std::string_view pattern) {
    // Everything before the first and behind the last 0 or # is copied as it stands. A pattern
    // with neither symbol is returned unchanged, without the number.
    const size_t first = pattern.find_first_of("0#");
    if (first == std::string_view::npos)
        return std::string(pattern);
    const size_t last = pattern.find_last_of("0#");
    const std::string_view digits = pattern.substr(first, last - first + 1);
    const size_t point = digits.find('.');
    const std::string_view wholePattern = digits.substr(0, point);
    const std::string_view fractionPattern =
        point == std::string_view::npos ? std::string_view() : digits.substr(point + 1);

    number.Round(fractionPattern.size());
    // Places up to the last 0 stay, those behind it only while they are not trailing zeros: under
    // 0.0#, 1.5 stays 1.5 and 1.25 stays 1.25. Without a 0, npos + 1 wraps to 0 and no place is
    // required.
    const size_t needed = std::min(fractionPattern.rfind('0') + 1, fractionPattern.size());
    while (number.fraction.size() > needed && number.fraction.back() == '0')
        number.fraction.pop_back();

    // The least number of whole digits counts each symbol from the first 0 on, except commas: 1
    // for #,0 and 4 for 0,000.
    const size_t from = wholePattern.find('0');
    size_t width = 0;
    for (const char symbol : from == std::string_view::npos ? std::string_view() : wholePattern.substr(from))
        width += symbol != ',';
    // A whole part of zero is emptied, so that # shows nothing for it, while the padding brings
    // the digit back where the pattern has a 0.
    std::string whole = number.whole == "0" ? "" : number.whole;
    whole = Pad(whole, width);
    // Grouping comes after padding, so the added zeros are grouped too: 12 under 0,000 is 0,012.
    if (wholePattern.find(',') != std::string_view::npos)
        whole = Group(whole);
    std::string text = number.negative ? "-" : "";
    text += pattern.substr(0, first);
    // The sign already stands before the copied beginning of the pattern; left set, Join would
    // write a second one.
    number.negative = false;
    return text + number.Join(whole) + std::string(pattern.substr(last + 1));
}

std::string FormatNumber(std::string_view digits, std::string_view specifier) {
    Decimal number = TakeApart(digits);
    const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(specifier[0])));
    unsigned places = 0;
    const auto [end, error] =
        std::from_chars(specifier.data() + 1, specifier.data() + specifier.size(), places);
    // One letter, alone or followed by nothing but a number, is a standard format; everything else
    // is a pattern. The specifier must not be empty here, which ToString sees to.
    const bool isStandard =
        std::isalpha(static_cast<unsigned char>(kind)) &&
        (specifier.size() == 1 || (error == std::errc() && end == specifier.data() + specifier.size()));
    if (!isStandard)
        return ByPattern(number, specifier);
    if (places > 99)
        throw FormatError("more places than numbers have: " + std::string(specifier));
    switch (kind) {
        case 'D':
            return number.Join(Pad(number.whole, places));
        case 'N':
            // N and F without a number mean two places: 1234.5 under N is 1,234.50.
            number.Round(specifier.size() == 1 ? 2 : places);
            return number.Join(Group(number.whole));
        case 'F':
            number.Round(specifier.size() == 1 ? 2 : places);
            return number.Join(number.whole);
        case 'G':
            return std::string(digits);
        default:
            throw FormatError("unknown number format " + std::string(specifier));
    }
}

std::string Hexadecimal(int64_t value, std::string_view specifier) {
    char buffer[20];
    // The cast shows a negative number in 64-bit two's complement, so -1 has sixteen digits F
    // whatever integer type it came from.
    const char* end = std::to_chars(buffer, buffer + sizeof(buffer), static_cast<uint64_t>(value), 16).ptr;
    std::string text(static_cast<const char*>(buffer), end);
    if (specifier[0] == 'X')
        for (char& letter : text)
            letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    size_t width = 0;
    std::from_chars(specifier.data() + 1, specifier.data() + specifier.size(), width);
    return Pad(text, std::min<size_t>(width, 99));
}

}  // namespace

std::string FormatArgument::ToString(std::string_view specifier) const {
    if (const auto* text = std::get_if<std::string>(&value))
        return *text;
    std::string digits;
    if (const auto* whole = std::get_if<int64_t>(&value)) {
        if (specifier.starts_with('X') || specifier.starts_with('x'))
            return Hexadecimal(*whole, specifier);
        digits = std::to_string(*whole);
    } else {
        // A float is written from its own type: 0.1f gives 0.1, where the widened double would
        // give 0.10000000149011612.
        const auto* single = std::get_if<float>(&value);
        const double real = single ? *single : std::get<double>(value);
        if (std::isnan(real))
            return "NaN";
        if (std::isinf(real))
            return real > 0 ? "∞" : "-∞";
        // Negative zero equals zero too, and would otherwise be written as -0.
        if (real == 0)
            digits = "0";
        else
            digits = single ? Digits(*single) : Digits(real);
    }
    return specifier.empty() ? digits : FormatNumber(digits, specifier);
}

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments) {
    std::string text;
    for (size_t i = 0; i < format.size(); ++i) {
        const char symbol = format[i];
        if (symbol != '{' && symbol != '}') {
            text += symbol;
            continue;
        }
        if (i + 1 < format.size() && format[i + 1] == symbol) {
            text += symbol;
            ++i;
            continue;
        }
        const size_t close = format.find('}', i);
        size_t index = 0;
        const auto [end, error] =
            std::from_chars(format.data() + i + 1, format.data() + format.size(), index);
        // The place where the index ends, which is a colon or the closing brace itself. In {0:D2}
        // it is 2 and close is 5, so the specifier is the two characters from 3 on.
        const size_t colon = end - format.data();
        // The order matters: format[colon] is read only once a closing brace is known to exist,
        // behind which the index cannot end.
        if (symbol == '}' || close == std::string_view::npos || error != std::errc() ||
            (colon != close && format[colon] != ':'))
            throw FormatError("a lone brace in \"" + std::string(format) + "\"");
        if (index >= arguments.size())
            throw FormatError("nothing for {" + std::to_string(index) + "} in \"" + std::string(format) +
                              "\"");
        text += arguments[index].ToString(colon == close ? "" : format.substr(colon + 1, close - colon - 1));
        i = close;
    }
    return text;
}
