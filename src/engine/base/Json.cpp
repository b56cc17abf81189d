/*
 * Turns JSON text into values and values into JSON text, with no code of its own for each class: a
 * Type describes the target, and the functions here follow it. FromJson parses with a borrowed
 * parser, and Fill then walks the parsed tree and the Type side by side, calling itself through
 * lists, maps, records and optionals. ToJson goes the other way with Put, which appends to a
 * single string. What does not fit raises DataError in the middle of the walk, so the target may
 * be partly filled by then. The rest are the accessors of Json, whose copies share a list or map
 * until one is written to.
 */
#include "engine/base/Json.h"

#include <simdjson.h>

#include <array>
#include <charconv>
#include <cmath>
#include <mutex>
#include <unordered_map>

namespace engine {
namespace {

using simdjson::dom::element;
using simdjson::dom::element_type;

// The const subscripts return references, so a missing entry needs an object that outlives the
// call. It is null itself, hence json["a"]["b"] is null too when "a" is missing.
const Json nothing;

// A parser keeps the buffers of its longest text, so there are only as many as have worked at one time.
class LentParser {
public:
    // Takes the parser that was returned last. With an empty shelf the new one stays and joins the
    // shelf later. The lock covers only this exchange, never the parsing.
    LentParser() {
        const std::lock_guard guard(Spare().lock);
        if (auto& spare = Spare().parsers; !spare.empty()) {
            parser = std::move(spare.back());
            spare.pop_back();
        }
    }
    // Parsed elements point into the parser's buffers, and the next borrower overwrites these. No
    // element may be used after this.
    ~LentParser() {
        const std::lock_guard guard(Spare().lock);
        Spare().parsers.push_back(std::move(parser));
    }

    simdjson::dom::parser parser;

private:
    struct Shelf {
        std::mutex lock;
        std::vector<simdjson::dom::parser> parsers;
    };
    // Never taken apart: a worker may outlast the program's end.
    static Shelf& Spare() {
        static Shelf& shelf = *new Shelf;
        return shelf;
    }
};

// Copies, since a loop over a temporary result would outlive it.
simdjson::dom::object ObjectIn(const element& from) {
    // Unchecked: callers must have compared the type with OBJECT first. The same goes for ArrayIn
    // and ARRAY.
    return from.get_object().value_unsafe();
}
simdjson::dom::array ArrayIn(const element& from) {
    return from.get_array().value_unsafe();
}

[[noreturn]] void Misfit(const char* what) {
    throw DataError(std::string("the JSON value does not fit ") + what);
}

// Takes only what the parser typed as a signed integer. So 3.0, a double, is refused although it
// is whole, and so is anything above 9223372036854775807, which comes as UINT64.
int64_t IntOf(const element& from, const char* what) {
    if (from.type() == element_type::INT64)
        return from.get_int64().value_unsafe();
    Misfit(what);
}

// Builds the value by the text's own kinds, with no Type to guide it. Strings are copied, so the
// result does not depend on the parser.
Json AnyOf(const element& from) {
    switch (from.type()) {
        case element_type::ARRAY: {
            Json::List list;
            for (const auto& item : ArrayIn(from))
                list.push_back(AnyOf(item));
            return list;
        }
        case element_type::OBJECT: {
            Json::Map map;
            for (const auto& [key, value] : ObjectIn(from))
                map[std::string(key)] = AnyOf(value);
            return map;
        }
        case element_type::INT64:
            return from.get_int64().value_unsafe();
        // Only integers too large for int64_t arrive with this type. Json has no unsigned kind, so
        // they become reals and may lose their last digits.
        case element_type::UINT64:
            return static_cast<double>(from.get_uint64().value_unsafe());
        case element_type::DOUBLE:
            return from.get_double().value_unsafe();
        case element_type::STRING:
            return from.get_string().value_unsafe();
        case element_type::BOOL:
            return from.get_bool().value_unsafe();
        // Null is the kind that remains.
        default:
            return {};
    }
}

void Fill(const element& from, const Type& type, void* value);

// Most of a reply are whole numbers of two sizes: these are spared the way through all kinds.
bool FillNumber(const element& from, const Type& type, void* value) {
    int64_t number;
    // get returns an error code, so a true result means failure. False from this function is no
    // verdict: the caller then goes to Fill, which decides and reports.
    if (type.kind != Kind::Int || !type.isSigned || from.get(number))
        return false;
    if (type.size == 8) {
        *static_cast<int64_t*>(value) = number;
        return true;
    }
    // Narrowing and comparing finds what 32 bits can't hold: 3000000000 becomes -1294967296,
    // differs, and is left to Fill.
    const auto narrow = static_cast<int32_t>(number);
    if (type.size != 4 || narrow != number)
        return false;
    *static_cast<int32_t*>(value) = narrow;
    return true;
}

// What stood at a place in the last record of a class. The records of a list name their keys in one order.
struct KnownKey {
    // Points to the member's own name, not into the parsed text, since it is kept after the parser
    // has gone to another text. For a key the class lacks it stays empty.
    std::string_view name;
    const Type* type = nullptr;  // null: it is skipped
    ptrdiff_t offset = 0;
};

KnownKey LookUp(const Class& info, std::string_view key) {
    const Member* const member = info.Find(key);
    if (!member)
        return {};
    // Such members are not read, but their name is remembered, so the next record skips them
    // without a search.
    const bool isRead = !(member->flags & (Member::Hidden | Member::Alias | Member::Computed));
    return {member->name, isRead ? &member->type() : nullptr, member->offset};
}

// Fills the members that the text names and leaves the others alone. A key that comes twice fills
// its member twice. For each class it remembers which member stood at which place, so that records
// with the same order of keys need one comparison a key instead of a search.
void FillRecord(const element& from, const Class& info, void* object) {
    if (from.type() != element_type::OBJECT)
        Misfit("a record");
    constexpr size_t mostPlaces = 64;
    // One for each thread, so no lock is needed. A nested record may add its class during the loop
    // below; references to the entries of an unordered_map survive that.
    thread_local std::unordered_map<const Class*, std::array<KnownKey, mostPlaces>> orders;
    auto& order = orders[&info];
    size_t place = 0;
    for (const auto& [key, value] : ObjectIn(from)) {
        // Place 64 shares the slot of place 0. In longer records such keys push each other out,
        // which costs searches but not correctness, as the name is compared each time.
        KnownKey& known = order[place++ % mostPlaces];
        if (known.name != key)
            known = LookUp(info, key);
        if (!known.type)
            continue;
        // Worked out before Fill is called: a nested record of the same class uses the same slots
        // and may overwrite this one.
        void* const target = static_cast<char*>(object) + known.offset;
        try {
            if (!FillNumber(value, *known.type, target))
                Fill(value, *known.type, target);
        } catch (const DataError& error) {
            // Each level puts its key in front, so the message ends up as a path, such as "window:
            // width: the JSON value does not fit an integer". Lists add no index.
            throw DataError(std::string(key) + ": " + error.what());
        }
    }
}

// Serves lists that grow and arrays of fixed length. The latter have no append: their items are
// filled in place, and when the text has fewer, the rest stays as clear left it.
void FillList(const element& from, const Type& type, void* list) {
    if (from.type() != element_type::ARRAY)
        Misfit("a list");
    type.clear(list);
    if (type.reserve)
        type.reserve(list, ArrayIn(from).size());
    const auto& inner = type.element();
    size_t place = 0;
    for (const auto& item : ArrayIn(from)) {
        // With a count of 3, the item at place 3, the fourth, is one too many.
        if (!type.append && place >= type.count(list))
            Misfit("an array of that length");
        // The new item is filled before the next append, so its address need not last longer than
        // one turn of the loop.
        Fill(item, inner, type.append ? type.append(list) : type.at(list, place));
        ++place;
    }
}

void FillMap(const element& from, const Type& type, void* map) {
    if (from.type() != element_type::OBJECT)
        Misfit("a map");
    type.clear(map);
    if (type.reserve)
        type.reserve(map, ObjectIn(from).size());
    const auto& inner = type.element();
    for (const auto& [key, item] : ObjectIn(from)) {
        // The count before tells a new key from one that was there already. A repeated key is
        // therefore an error here, while a record accepts it.
        const size_t before = type.count(map);
        void* value = type.insert(map, key);
        if (!value || type.count(map) == before)  // "7" and "07" are one key
            Misfit("the map's keys");
        Fill(item, inner, value);
    }
}

// The centre of reading: checks that the element suits the kind, then writes it or hands it on.
// Null empties texts, optionals, lists and maps, leaves a record as it is and becomes a null Json;
// the other kinds refuse it.
void Fill(const element& from, const Type& type, void* value) {
    const bool isNull = from.type() == element_type::NULL_VALUE;
    switch (type.kind) {
        case Kind::Bool:
            if (from.type() != element_type::BOOL)
                Misfit("a truth value");
            *static_cast<bool*>(value) = from.get_bool().value_unsafe();
            return;
        case Kind::Int:
            // Numbers above the int64_t range have a type of their own in the parser. Only an
            // unsigned member of 8 bytes can take them; IntOf refuses them for all others.
            if (from.type() == element_type::UINT64 && !type.isSigned && type.size == 8) {
                *static_cast<uint64_t*>(value) = from.get_uint64().value_unsafe();
                return;
            }
            return WriteInt(type, value, IntOf(from, "an integer"));
        case Kind::Enum:
            return WriteInt(type, value, IntOf(from, "an enumeration"));
        case Kind::Real: {
            double number = 0;
            // Integers are converted as well, so a real member accepts both 3 and 3.0.
            if (from.get_double().get(number))
                Misfit("a number");
            return WriteReal(type, value, number);
        }
        case Kind::Text:
            if (isNull)
                return static_cast<std::string*>(value)->clear();
            if (from.type() != element_type::STRING)
                Misfit("a text");
            *static_cast<std::string*>(value) = from.get_string().value_unsafe();
            return;
        case Kind::Custom:
            // The type is tested first because value_unsafe may only be called on a string.
            if (from.type() != element_type::STRING || !type.read(value, from.get_string().value_unsafe()))
                Misfit("the value's text form");
            return;
        case Kind::Optional:
            if (isNull)
                return type.clear(value);
            // make provides the place for the inner value, which is then filled by its own type.
            return Fill(from, type.element(), type.make(value));
        case Kind::List:
            return isNull ? type.clear(value) : FillList(from, type, value);
        case Kind::Map:
            return isNull ? type.clear(value) : FillMap(from, type, value);
        case Kind::Record:
            return isNull ? void() : FillRecord(from, type.record(), value);
        case Kind::Any:
            *static_cast<Json*>(value) = AnyOf(from);
            return;
        case Kind::Reference:
            Misfit("a reference");
    }
}

void PutUnit(std::string& out, uint32_t unit) {
    out += "\\u";
    for (int shift = 12; shift >= 0; shift -= 4)
        out += "0123456789ABCDEF"[unit >> shift & 15];
}

void PutAscii(std::string& out, char letter) {
    // The two strings run in parallel: the newline at place 2 of the first is written as the n at
    // place 2 of the second. A new pair must go to the same place in both.
    constexpr std::string_view escaped = "\"\\\n\r\t\f\b", shortForms = "\"\\nrtfb";
    const bool isControl = letter < 0x20 || letter == 0x7F;
    if (!isControl && letter != '"' && letter != '\\')
        out += letter;
    else if (const size_t place = escaped.find(letter); place != escaped.npos)
        out += {'\\', shortForms[place]};
    else
        PutUnit(out, letter);
}

// Takes the character of several bytes that the text begins with; a broken one is U+FFFD.
uint32_t TakeWide(std::string_view& text) {
    const auto first = static_cast<unsigned char>(text[0]);
    // The first byte tells the length, and the mask below keeps its payload: 5 bits of two bytes,
    // 4 of three, 3 of four. E2 82 AC gives 2, then 0x82, then 0x20AC, the euro sign.
    const size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    uint32_t point = first & (0xFF >> (length + 1));
    size_t got = 1;
    // Stops before a byte that does not continue the character, so what follows a cut one is still
    // read. At least one byte is taken in any case, which lets the loop in PutText end.
    while (got < length && got < text.size() && (text[got] & 0xC0) == 0x80)
        point = point << 6 | (text[got++] & 0x3F);
    text.remove_prefix(got);
    // A first byte below 0xC2 is either a continuation without a beginning or a needlessly long
    // form of an ASCII character.
    return got < length || first < 0xC2 || point > 0x10FFFF ? 0xFFFD : point;
}

void PutWide(std::string& out, uint32_t point) {
    if (point <= 0xFFFF)
        return PutUnit(out, point);
    // Beyond 16 bits JSON needs two units, a surrogate pair. U+1F600 less 0x10000 is 0xF600: its
    // upper bits, 0x3D, give D83D and its lower ten, 0x200, give DE00.
    PutUnit(out, 0xD800 + ((point - 0x10000) >> 10));
    PutUnit(out, 0xDC00 + ((point - 0x10000) & 0x3FF));
}

void PutText(std::string& out, std::string_view text) {
    out += '"';
    while (!text.empty()) {
        // char may be signed, and then bytes from 0x80 on would compare as negative.
        if (static_cast<unsigned char>(text.front()) >= 0x80) {
            PutWide(out, TakeWide(text));
        } else {
            PutAscii(out, text.front());
            text.remove_prefix(1);
        }
    }
    out += '"';
}

// Writes the shortest digits that read back as the same number. The size is that of the type in
// bytes: 4 for float, otherwise double.
void PutReal(std::string& out, double number, int size) {
    if (!std::isfinite(number))
        throw DataError("JSON has no form for a number that is not finite");
    char text[40];
    // Plain digits as far as the type has that many, an exponent beyond.
    const double magnitude = std::abs(number);
    // The lower bound is a little under 1e-4 because the float nearest to 0.0001 is slightly
    // smaller, and it should still be written plainly.
    const bool isPlain = magnitude == 0 || (magnitude > 0.99999e-4 && magnitude < (size == 4 ? 1e7 : 1e15));
    const auto form = isPlain ? std::chars_format::fixed : std::chars_format::scientific;
    // Without the cast a float of 0.1 would show the digits of its double, 0.10000000149011612.
    char* end = size == 4 ? std::to_chars(text, text + 40, static_cast<float>(number), form).ptr
                          : std::to_chars(text, text + 40, number, form).ptr;
    const size_t from = out.size();
    out.append(text, end);
    bool marked = false;
    for (size_t i = from; i < out.size(); ++i) {
        if (out[i] == 'e')
            out[i] = 'E';
        marked |= out[i] == '.' || out[i] == 'E';
    }
    // A whole number such as 5 becomes 5.0. Otherwise a Json would read it back as an integer.
    if (!marked)
        out += ".0";
}

void Put(std::string& out, const Type& type, const void* value);

void PutAny(std::string& out, const Json& json) {
    if (json.IsNull())
        out += "null";
    else if (json.IsBool())
        out += json.Bool() ? "true" : "false";
    else if (json.IsInt())
        out += std::to_string(json.Int());
    else if (json.IsReal())
        PutReal(out, json.Real(), 8);
    else if (json.IsText())
        PutText(out, json.Text());
    else if (json.IsList()) {
        out += '[';
        for (size_t i = 0; i < json.Items().size(); ++i) {
            if (i)
                out += ',';
            PutAny(out, json.Items()[i]);
        }
        out += ']';
    } else {
        out += '{';
        bool first = true;
        for (const auto& [key, entry] : json.Entries()) {
            if (!std::exchange(first, false))
                out += ',';
            PutText(out, key);
            out += ':';
            PutAny(out, entry);
        }
        out += '}';
    }
}

void PutRecord(std::string& out, const Class& info, const void* object) {
    out += '{';
    bool first = true;
    for (const auto& member : info.members) {
        // Computed members are written although reading skips them, so they don't survive a round
        // trip by themselves.
        if (member.flags & (Member::Hidden | Member::Alias))
            continue;
        if (!std::exchange(first, false))
            out += ',';
        ((out += '"') += member.name) += "\":";
        // A computed value has no place in the object to point to. compute passes its type and
        // address to the callback, which writes it at once.
        if (member.compute)
            member.compute(member.In(object),
                           [&](const Type& type, const void* value) { Put(out, type, value); });
        else
            Put(out, member.type(), member.In(object));
    }
    out += '}';
}

void PutList(std::string& out, const Type& type, const void* value) {
    out += '[';
    for (size_t i = 0; i < type.count(value); ++i) {
        if (i)
            out += ',';
        // at also serves FillList, which writes, and so takes a pointer that is not const. Here
        // the item is only read.
        Put(out, type.element(), type.at(const_cast<void*>(value), i));
    }
    out += ']';
}

void PutMap(std::string& out, const Type& type, const void* value) {
    out += '{';
    bool first = true;
    // Keys arrive as text whatever their type in the map, as JSON allows no others.
    type.each(value, [&](const std::string& key, const void* entry) {
        if (!std::exchange(first, false))
            out += ',';
        PutText(out, key);
        out += ':';
        Put(out, type.element(), entry);
    });
    out += '}';
}

// The counterpart of Fill: each kind is written in the form that Fill accepts for it, enumerations
// as numbers and custom types as a string of their text form. A reference is written as null.
void Put(std::string& out, const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Bool:
            out += *static_cast<const bool*>(value) ? "true" : "false";
            return;
        case Kind::Int:
        case Kind::Enum:
            // The counterpart of the unsigned case in Fill: the upper half of the range must not
            // pass through a signed number.
            if (type.size == 8 && !type.isSigned)
                out += std::to_string(*static_cast<const uint64_t*>(value));
            else
                out += std::to_string(ReadInt(type, value));
            return;
        case Kind::Real:
            return PutReal(out, ReadReal(type, value), type.size);
        case Kind::Text:
            return PutText(out, *static_cast<const std::string*>(value));
        case Kind::Custom:
            return PutText(out, type.write(value));
        case Kind::Optional: {
            const void* inner = type.get(value);
            if (inner)
                Put(out, type.element(), inner);
            else
                out += "null";
            return;
        }
        case Kind::List:
            return PutList(out, type, value);
        case Kind::Map:
            return PutMap(out, type, value);
        case Kind::Record:
            return PutRecord(out, type.record(), value);
        case Kind::Any:
            return PutAny(out, *static_cast<const Json*>(value));
        case Kind::Reference:
            out += "null";
            return;
    }
}

}  // namespace

bool Json::Bool(bool fallback) const {
    const bool* value = std::get_if<bool>(&data);
    return value ? *value : fallback;
}

int64_t Json::Int(int64_t fallback) const {
    const int64_t* value = std::get_if<int64_t>(&data);
    return value ? *value : fallback;
}

// Takes integers too, whereas Int gives its fallback for any real, even 3.0.
double Json::Real(double fallback) const {
    if (const int64_t* value = std::get_if<int64_t>(&data))
        return static_cast<double>(*value);
    const double* value = std::get_if<double>(&data);
    return value ? *value : fallback;
}

const std::string& Json::Text() const {
    // Returned by reference for values of other kinds, so it must outlive the call. Items and
    // Entries do the same, which lets callers loop over any value without asking its kind.
    static const std::string empty;
    const std::string* value = std::get_if<std::string>(&data);
    return value ? *value : empty;
}

const Json::List& Json::Items() const {
    static const List empty;
    const auto* list = std::get_if<std::shared_ptr<List>>(&data);
    return list ? **list : empty;
}

const Json::Map& Json::Entries() const {
    static const Map empty;
    const auto* map = std::get_if<std::shared_ptr<Map>>(&data);
    return map ? **map : empty;
}

const Json& Json::operator[](std::string_view key) const {
    const auto& map = Entries();
    const auto entry = map.find(std::string(key));
    return entry == map.end() ? nothing : entry->second;
}

const Json& Json::operator[](size_t index) const {
    return index < Items().size() ? Items()[index] : nothing;
}

// Adds the key with a null value when it is missing, unlike the const form.
Json& Json::operator[](std::string_view key) {
    if (IsNull())
        data = std::make_shared<Map>();
    auto* map = std::get_if<std::shared_ptr<Map>>(&data);
    if (!map)
        throw DataError("only a JSON object has keys");
    // Other copies still hold this map and must not see the change. Only this level is copied:
    // lists and maps inside stay shared until they are written to themselves.
    if (map->use_count() > 1)
        *map = std::make_shared<Map>(**map);
    return (**map)[std::string(key)];
}

void Json::Append(Json value) {
    if (IsNull())
        data = std::make_shared<List>();
    auto* list = std::get_if<std::shared_ptr<List>>(&data);
    if (!list)
        throw DataError("only a JSON array can be appended to");
    // This also covers a list that is appended to itself: the argument shares it, the count is 2,
    // and the copy made here keeps the list from containing itself.
    if (list->use_count() > 1)
        *list = std::make_shared<List>(**list);
    (*list)->push_back(std::move(value));
}

// True for a key whose value is null as well, which the subscript can't tell from a missing one.
bool Json::Has(std::string_view key) const {
    return Entries().contains(std::string(key));
}

// Zero for everything that is neither map nor list, texts included.
size_t Json::size() const {
    return IsMap() ? Entries().size() : Items().size();
}

// The variant would compare shared lists and maps by address, so their contents are compared
// first. Other kinds must match exactly: the integer 1 is not equal to the real 1.0.
bool Json::operator==(const Json& other) const {
    if (IsList() && other.IsList())
        return Items() == other.Items();
    if (IsMap() && other.IsMap())
        return Entries() == other.Entries();
    return data == other.data;
}

void FromJson(std::string_view text, const Type& type, void* value) {
    // Must live until Fill is done, since root points into the parser.
    LentParser lent;
    element root;
    // The parser makes a padded copy of the text when it needs one, so callers can pass any view.
    if (const auto error = lent.parser.parse(text.data(), text.size()).get(root))
        throw DataError(std::string("no JSON: ") + simdjson::error_message(error));
    Fill(root, type, value);
}

std::string ToJson(const Type& type, const void* value) {
    std::string out;
    Put(out, type, value);
    return out;
}

}  // namespace engine
