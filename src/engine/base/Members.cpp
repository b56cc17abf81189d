/*
 * Converts single values between memory and text, and completes the member tables through which
 * such values are found by name. ReadText and WriteText switch on the kind in a type description;
 * lists and optionals call back into them for their elements, while whole numbers and enumerations
 * pass through ReadInt and WriteInt, which pick the integer width from the type's size. Text that
 * does not fit makes the readers return false, whereas WriteInt throws DataError. Finish must run
 * before Class::Find, because it builds the index that the lookup uses.
 */
#include "engine/base/Members.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/base/Strings.h"

namespace engine {
namespace {

bool SameLetters(std::string_view a, std::string_view b) {
    // Folds ASCII letters only; other bytes have to match exactly.
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [&](char x, char y) { return lower(x) == lower(y); });
}

template <class T>
bool ReadNumber(std::string_view text, T& number) {
    text = Trimmed(text);
    // std::from_chars accepts neither leading blanks nor a plus sign, so both are taken off first.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12px" parses as 12 but stops early, so it is refused.
    return error == std::errc() && end == text.data() + text.size();
}

template <class T>
void Store(void* value, int64_t number) {
    // For uint8_t, -1 and 256 both throw here instead of wrapping. The upper check is left out for
    // eight-byte types, whose maximum might not survive the cast to int64_t.
    if (number < static_cast<int64_t>(std::numeric_limits<T>::min()) ||
        (sizeof(T) < 8 && number > static_cast<int64_t>(std::numeric_limits<T>::max())))
        throw DataError("the number " + std::to_string(number) + " does not fit");
    const T narrow = static_cast<T>(number);
    std::memcpy(value, &narrow, sizeof narrow);
}

template <class T>
int64_t Load(const void* value) {
    T number;
    // Copies bytes because the object behind the pointer may be an enumeration or another type
    // that merely shares T's size.
    std::memcpy(&number, value, sizeof number);
    return static_cast<int64_t>(number);
}

bool ReadTruth(bool& value, std::string_view text) {
    const auto word = Trimmed(text);
    const bool on = SameLetters(word, "true") || word == "1";
    // The value stays untouched unless the word is one of the four accepted ones.
    if (!on && !SameLetters(word, "false") && word != "0")
        return false;
    value = on;
    return true;
}

bool ReadName(const Type& type, void* value, std::string_view text) {
    const auto number = type.names ? type.names->Value(Trimmed(text)) : std::nullopt;
    if (number)
        WriteInt(type, value, *number);
    return number.has_value();
}

bool ReadWhole(const Type& type, void* value, std::string_view text) {
    int64_t number = 0;
    if (!ReadNumber(text, number))
        return false;
    // Turns the range error of WriteInt into the plain false that ReadText promises, so "300" for
    // a uint8_t is simply a text that does not fit.
    try {
        WriteInt(type, value, number);
    } catch (const DataError&) {
        return false;
    }
    return true;
}

bool ReadList(const Type& type, void* value, std::string_view text) {
    const auto& element = type.element();
    // Emptied before anything is parsed, so a read that fails midway leaves the elements handled
    // so far, not the former content. A text without elements gives an empty list, or an array of
    // default values.
    type.clear(value);
    size_t place = 0;
    // Elements that can hold blanks are parted by commas, if there are any: "0 0, 12 8" are two points.
    const bool holdsBlanks = element.kind == Kind::Custom || element.kind == Kind::Text;
    const bool byCommas = holdsBlanks && text.find(',') != std::string_view::npos;
    // With commas in charge, a blank no longer ends an element. Lists of other kinds take either
    // separator, so "1, 2 3" gives three numbers.
    const char* const between = byCommas ? "," : " \t\r\n,";
    while (true) {
        // Skips runs of separators, so doubled or trailing commas add no empty elements.
        const size_t from = text.find_first_not_of(" \t\r\n,");
        if (from == std::string_view::npos)
            return true;
        text.remove_prefix(from);
        const size_t to = std::min(text.find_first_of(between), text.size());
        // Without `append` the size is fixed: one element too many fails, while too few leave the
        // rest as cleared.
        if (!type.append && place >= type.count(value))
            return false;
        void* entry = type.append ? type.append(value) : type.at(value, place);
        // Drops blanks before the comma, as in "0 0 , 12 8". A match is certain, since the text
        // now starts with a character that is no separator.
        const size_t last = text.substr(0, to).find_last_not_of(" \t\r\n");
        if (!ReadText(element, entry, text.substr(0, last + 1)))
            return false;
        ++place;
        text.remove_prefix(to);
    }
}

// In the form that ReadList takes apart again: with a comma as soon as an element holds a blank.
std::string WriteList(const Type& type, const void* value) {
    std::vector<std::string> parts;
    bool blanks = false;
    for (size_t i = 0; i < type.count(value); ++i) {
        parts.push_back(WriteText(type.element(), type.at(const_cast<void*>(value), i)));
        blanks |= parts.back().find(' ') != std::string::npos;
    }
    const char* const between = blanks ? ", " : " ";
    std::string text;
    for (size_t i = 0; i < parts.size(); ++i)
        text += (i == 0 ? "" : between) + parts[i];
    // A lone element with a blank gets a closing comma: "a b" is written as "a b,", as ReadList
    // would otherwise split it in two.
    return blanks && text.find(',') == std::string::npos ? text + "," : text;
}

}  // namespace

std::optional<int64_t> EnumTable::Value(std::string_view name) const {
    for (const auto& [own, value] : entries)
        if (SameLetters(own, name))
            return value;
    return {};
}

std::string_view EnumTable::Name(int64_t value) const {
    for (const auto& [name, own] : entries)
        if (own == value)
            return name;
    return {};
}

const Member* Class::Find(std::string_view name) const {
    const auto place = index.find(name);
    // The index holds positions in `members`, so the two must change together.
    return place == index.end() ? nullptr : &members[place->second];
}

const ActionEntry* Class::FindAction(std::string_view name) const {
    for (const auto& action : actions)
        if (action.name == name)
            return &action;
    return nullptr;
}

int64_t ReadInt(const Type& type, const void* value) {
    switch (type.size) {
        case 1:
            return type.isSigned ? Load<int8_t>(value) : Load<uint8_t>(value);
        case 2:
            return type.isSigned ? Load<int16_t>(value) : Load<uint16_t>(value);
        case 4:
            return type.isSigned ? Load<int32_t>(value) : Load<uint32_t>(value);
        default:
            return Load<int64_t>(value);
    }
}

void WriteInt(const Type& type, void* value, int64_t number) {
    switch (type.size) {
        case 1:
            return type.isSigned ? Store<int8_t>(value, number) : Store<uint8_t>(value, number);
        case 2:
            return type.isSigned ? Store<int16_t>(value, number) : Store<uint16_t>(value, number);
        case 4:
            return type.isSigned ? Store<int32_t>(value, number) : Store<uint32_t>(value, number);
        default:
            return Store<int64_t>(value, number);
    }
}

double ReadReal(const Type& type, const void* value) {
    return type.size == 4 ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

void WriteReal(const Type& type, void* value, double number) {
    if (type.size == 4)
        *static_cast<float*>(value) = static_cast<float>(number);
    else
        *static_cast<double*>(value) = number;
}

bool ReadText(const Type& type, void* value, std::string_view text) {
    switch (type.kind) {
        case Kind::Bool:
            return ReadTruth(*static_cast<bool*>(value), text);
        case Kind::Enum:
            // Names go first, then plain numbers, which need not belong to a listed name. This
            // takes back the number that WriteText puts out for a nameless value.
            return ReadName(type, value, text) || ReadWhole(type, value, text);
        case Kind::Int:
            return ReadWhole(type, value, text);
        case Kind::Real: {
            double number = 0;
            if (!ReadNumber(text, number))
                return false;
            WriteReal(type, value, number);
            return true;
        }
        case Kind::Text:
            *static_cast<std::string*>(value) = text;
            return true;
        case Kind::Custom:
            return type.read(value, text);
        case Kind::Optional:
            // The fresh value is made before parsing, so it remains in place even when the text is
            // refused.
            return ReadText(type.element(), type.make(value), text);
        case Kind::List:
            return ReadList(type, value, text);
        default:
            return false;
    }
}

std::string WriteText(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case Kind::Enum:
            // A value without a name falls through and is written as its number.
            if (type.names)
                if (const auto name = type.names->Name(ReadInt(type, value)); !name.empty())
                    return std::string(name);
            [[fallthrough]];
        case Kind::Int:
            return std::to_string(ReadInt(type, value));
        case Kind::Real: {
            char text[40];
            // A float is formatted as a float to get its shortest form: 0.1f gives "0.1", while
            // widened to double it would show the digits of its rounding error.
            const auto end = type.size == 4
                                 ? std::to_chars(text, text + 40, *static_cast<const float*>(value)).ptr
                                 : std::to_chars(text, text + 40, ReadReal(type, value)).ptr;
            return {text, end};
        }
        case Kind::Text:
            return *static_cast<const std::string*>(value);
        case Kind::Custom:
            return type.write(value);
        case Kind::Optional: {
            const void* inner = type.get(value);
            return inner ? WriteText(type.element(), inner) : "";
        }
        case Kind::List:
            return WriteList(type, value);
        default:
            throw DataError("this kind of value has no text form");
    }
}

// Merges the inherited entries with the class's own and fills the index. The base has to be
// finished already, since its list is taken over as it stands.
void detail::Finish(Class& info, const Class* base, ptrdiff_t baseOffset) {
    info.base = base;
    std::vector<Member> members;
    const auto add = [&](Member member) {
        // The size before the push is the position a new name will get. A known name keeps its old
        // position and only its entry is replaced, so a redeclared member stays where the base
        // listed it.
        const auto [place, isNew] = info.index.try_emplace(member.name, members.size());
        if (isNew)
            members.push_back(std::move(member));
        else
            members[place->second] = std::move(member);
    };
    if (base) {
        for (Member member : base->members) {
            // Base offsets count from the start of the base part: a member at 8 in a base that
            // lies at 16 ends up at 24. The loop works on copies, leaving the base's own table
            // unchanged.
            member.offset += baseOffset;
            add(std::move(member));
        }
        // Inherited actions go behind the class's own, so FindAction, which returns the first
        // match, prefers the derived one.
        info.actions.insert(info.actions.end(), base->actions.begin(), base->actions.end());
    }
    for (auto& member : info.members)
        add(std::move(member));
    info.members = std::move(members);
}

}  // namespace engine
