#include "data/master/MessagePack.h"

#include <msgpack.h>

#include <bit>

#include "app/time/UnixTime.h"
#include "data/master/DateTimeText.h"

namespace N7::Data {
namespace {

using engine::DataError;
using engine::Kind;
using engine::Member;
using engine::Type;

constexpr int DeepestNesting = 64;
constexpr int8_t TimestampType = -1;
constexpr int64_t EpochTicks = Utils::UnixTime::UNIX_EPOCH.ticks;

bool IsTime(const Type& type) {
    return &type == &engine::TypeOf<DateTime>();
}

void WriteText(msgpack_packer& packer, std::string_view text) {
    msgpack_pack_str_with_body(&packer, text.data(), text.size());
}

void WriteTime(msgpack_packer& packer, const DateTime& time) {
    const int64_t ticks = time.ToUtc().ticks - EpochTicks;
    const int64_t part = (ticks % TimeSpan::PerSecond + TimeSpan::PerSecond) % TimeSpan::PerSecond;
    const msgpack_timestamp stamp{(ticks - part) / TimeSpan::PerSecond, static_cast<uint32_t>(part * 100)};
    msgpack_pack_timestamp(&packer, &stamp);
}

std::string_view FormatName(uint8_t code) {
    constexpr std::string_view names[] = {
        "nil",       "(never used)", "false",    "true",     "bin 8",    "bin 16",   "bin 32",   "ext 8",
        "ext 16",    "ext 32",       "float 32", "float 64", "uint 8",   "uint 16",  "uint 32",  "uint 64",
        "int 8",     "int 16",       "int 32",   "int 64",   "fixext 1", "fixext 2", "fixext 4", "fixext 8",
        "fixext 16", "str 8",        "str 16",   "str 32",   "array 16", "array 32", "map 16",   "map 32"};
    if (code < 0x80)
        return "positive fixint";
    if (code < 0x90)
        return "fixmap";
    if (code < 0xa0)
        return "fixarray";
    if (code < 0xc0)
        return "fixstr";
    return code < 0xe0 ? names[code - 0xc0] : "negative fixint";
}

// What follows the first byte of a value: perhaps a length, some bytes in any case, and as many bytes or
// values as the length or the first byte itself says.
struct Extent {
    size_t lengthSize = 0;
    size_t fixed = 0;
    size_t count = 0;
    size_t valuesPerCount = 0;
};

Extent ExtentOf(uint8_t code) {
    if (code < 0x80 || code >= 0xe0)
        return {};
    if (code < 0xc0)
        return {0, 0, code & (code < 0xa0 ? 15u : 31u), code < 0x90 ? 2u : code < 0xa0 ? 1u : 0u};
    constexpr Extent extents[] = {
        {},      {},     {},     {},     {1},          {2},          {4},          {1, 1},
        {2, 1},  {4, 1}, {0, 4}, {0, 8}, {0, 1},       {0, 2},       {0, 4},       {0, 8},
        {0, 1},  {0, 2}, {0, 4}, {0, 8}, {0, 2},       {0, 3},       {0, 5},       {0, 9},
        {0, 17}, {1},    {2},    {4},    {2, 0, 0, 1}, {4, 0, 0, 1}, {2, 0, 0, 2}, {4, 0, 0, 2}};
    return extents[code - 0xc0];
}

}  // namespace

std::vector<const Member*> MessagePackKeys(const engine::Class& record) {
    std::vector<const Member*> keys, last;
    for (const auto* owner = &record; owner; owner = owner->base)
        for (size_t i = owner->base ? owner->base->members.size() : 0; i < owner->members.size(); ++i) {
            const Member& member = record.members[i];
            (member.flags == Member::NoColumn ? last : keys).push_back(&member);
        }
    keys.insert(keys.end(), last.begin(), last.end());
    return keys;
}

void WriteValue(msgpack_packer& packer, const Type& type, const void* value) {
    if (IsTime(type))
        return WriteTime(packer, *static_cast<const DateTime*>(value));
    switch (type.kind) {
        case Kind::Bool:
            *static_cast<const bool*>(value) ? msgpack_pack_true(&packer) : msgpack_pack_false(&packer);
            return;
        case Kind::Int:
        case Kind::Enum:
            msgpack_pack_int64(&packer, engine::ReadInt(type, value));
            return;
        case Kind::Real:
            if (type.size == 4)
                msgpack_pack_float(&packer, *static_cast<const float*>(value));
            else
                msgpack_pack_double(&packer, *static_cast<const double*>(value));
            return;
        case Kind::Text:
            return WriteText(packer, *static_cast<const std::string*>(value));
        case Kind::Optional:
            if (const void* inner = type.get(value))
                return WriteValue(packer, type.element(), inner);
            msgpack_pack_nil(&packer);
            return;
        default:
            throw DataError("a record of this form has no member of this kind");
    }
}

Kind MessagePackReader::NextKind() const {
    const uint8_t code = First();
    if (code == 0xc2 || code == 0xc3)
        return Kind::Bool;
    if (code == 0xca || code == 0xcb)
        return Kind::Real;
    return (code >= 0xa0 && code < 0xc0) || (code >= 0xd9 && code <= 0xdb) ? Kind::Text : Kind::Int;
}

void MessagePackReader::Read(const Type& type, void* value) {
    if (IsTime(type))
        return TakeTime(value);
    switch (type.kind) {
        case Kind::Bool:
            if (First() != 0xc2 && First() != 0xc3)
                Refuse();
            if (const bool on = Take(1)[0] == 0xc3; value)
                *static_cast<bool*>(value) = on;
            return;
        case Kind::Int:
        case Kind::Enum:
            if (const int64_t number = type.size == 8 ? TakeInt64() : TakeInt32(); value)
                engine::WriteInt(type, value, number);
            return;
        case Kind::Real:
            if (const double number = TakeReal(type.size); value)
                engine::WriteReal(type, value, number);
            return;
        case Kind::Text:
            if (const auto text = TakeText(); value)
                *static_cast<std::string*>(value) = text;
            return;
        case Kind::Optional:
            if (!TakeNil())
                Read(type.element(), value ? type.make(value) : nullptr);
            else if (value)
                type.clear(value);
            return;
        default:
            throw DataError("a record of this form has no member of this kind");
    }
}

void MessagePackReader::Skip(int depth) {
    if (depth > DeepestNesting)
        throw DataError("the data are nested too deeply");
    const uint8_t code = First();
    const Extent extent = ExtentOf(code);
    Take(1);
    const size_t count = extent.lengthSize ? TakeNumber(extent.lengthSize) : extent.count;
    Take(extent.fixed + (extent.valuesPerCount ? 0 : count));
    size_t values = count * extent.valuesPerCount;
    for (; values > 0; --values)
        Skip(depth + 1);
}

bool MessagePackReader::TakeNil() {
    const bool nil = First() == 0xc0;
    if (nil)
        Take(1);
    return nil;
}

size_t MessagePackReader::TakeMapHeader() {
    const uint8_t code = First();
    if (code >= 0x80 && code < 0x90)
        return Take(1)[0] & 15u;
    if (code != 0xde && code != 0xdf)
        Refuse();
    Take(1);
    return TakeNumber(code == 0xde ? 2 : 4);
}

std::string_view MessagePackReader::TakeKey() {
    return TakeNil() ? std::string_view() : TakeText();
}

int64_t MessagePackReader::TakeInt64() {
    const uint8_t code = First();
    if (code < 0x80 || code >= 0xe0)
        return static_cast<int8_t>(Take(1)[0]);
    if (code < 0xcc || code > 0xd3)
        Refuse();
    Take(1);
    const size_t size = size_t{1} << ((code - 0xcc) & 3);
    const uint64_t number = TakeNumber(size);
    if (code <= 0xcf)
        return static_cast<int64_t>(number);
    const int unused = static_cast<int>(64 - size * 8);
    return static_cast<int64_t>(number << unused) >> unused;
}

std::span<const uint8_t> MessagePackReader::FindExtension(int8_t type) const {
    MessagePackReader value(rest);
    const uint8_t code = value.First();
    const bool hasLength = code >= 0xc7 && code <= 0xc9;
    if (!hasLength && (code < 0xd4 || code > 0xd8))
        return {};
    value.Take(1);
    value.TakeNumber(ExtentOf(code).lengthSize);
    return static_cast<int8_t>(value.Take(1)[0]) == type ? value.rest : std::span<const uint8_t>();
}

void MessagePackReader::Refuse() const {
    const uint8_t code = First();
    throw DataError("code is invalid. code:" + std::to_string(code) +
                    " format:" + std::string(FormatName(code)));
}

uint8_t MessagePackReader::First() const {
    if (rest.empty())
        throw DataError("the data end too early");
    return rest[0];
}

std::span<const uint8_t> MessagePackReader::Take(size_t count) {
    if (count > rest.size())
        throw DataError("the data end too early");
    const auto taken = rest.first(count);
    rest = rest.subspan(count);
    return taken;
}

uint64_t MessagePackReader::TakeNumber(size_t size) {
    uint64_t number = 0;
    for (const uint8_t byte : Take(size))
        number = number << 8 | byte;
    return number;
}

int64_t MessagePackReader::TakeInt32() {
    const uint8_t code = First();
    if (code == 0xcf || code == 0xd3)
        Refuse();
    const int64_t number = TakeInt64();
    if (number > INT32_MAX)
        throw DataError("the number " + std::to_string(number) + " does not fit");
    return number;
}

double MessagePackReader::TakeReal(size_t size) {
    const uint8_t code = First();
    if (code == 0xca) {
        Take(1);
        return std::bit_cast<float>(static_cast<uint32_t>(TakeNumber(4)));
    }
    if (code == 0xcb && size == 8) {
        Take(1);
        return std::bit_cast<double>(TakeNumber(8));
    }
    return static_cast<double>(TakeInt64());
}

std::string_view MessagePackReader::TakeText() {
    const uint8_t code = First();
    const bool isShort = code >= 0xa0 && code < 0xc0;
    if (!isShort && (code < 0xd9 || code > 0xdb))
        Refuse();
    Take(1);
    const auto text = Take(isShort ? code & 31u : TakeNumber(ExtentOf(code).lengthSize));
    return {reinterpret_cast<const char*>(text.data()), text.size()};
}

void MessagePackReader::TakeTime(void* value) {
    const uint8_t code = First();
    if (code != 0xd6 && code != 0xd7 && code != 0xc7)
        Refuse();
    Take(1);
    if (code == 0xc7 && TakeNumber(1) != 12)
        throw DataError("a moment in time has 4, 8 or 12 bytes");
    const auto type = static_cast<int8_t>(TakeNumber(1));
    if (type != TimestampType)
        throw DataError("typeCode is invalid. typeCode:" + std::to_string(type));
    uint64_t nanoseconds = code == 0xc7 ? TakeNumber(4) : 0;
    uint64_t seconds = TakeNumber(code == 0xd6 ? 4 : 8);
    if (code == 0xd7) {
        nanoseconds = seconds >> 34;
        seconds &= (uint64_t{1} << 34) - 1;
    }
    constexpr int64_t furthest = INT64_MAX / TimeSpan::PerSecond / 2;
    const auto moment = static_cast<int64_t>(seconds);
    if (moment < -furthest || moment > furthest)
        throw DataError("a moment lies too far away");
    if (value)
        *static_cast<DateTime*>(value) = {
            EpochTicks + moment * TimeSpan::PerSecond + static_cast<int64_t>(nanoseconds / 100),
            DateTimeKind::Utc};
}

}  // namespace N7::Data
