#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Members.h"

struct msgpack_packer;

namespace N7::Data {

// MessagePack by member lists. A record is a map whose keys are the names of its members: the class's own
// first, then those of its base, and last the members that are no columns.
std::vector<const engine::Member*> MessagePackKeys(const engine::Class& record);
// A number, a truth, a text or a moment, which may be optional.
void WriteValue(msgpack_packer& packer, const engine::Type& type, const void* value);

// Reads by hand what the library would first unfold into a tree, because a refused value must name its byte.
// Everything that does not fit throws DataError.
class MessagePackReader {
public:
    explicit MessagePackReader(std::span<const uint8_t> bytes) : rest(bytes) {}

    // Without a value it reads one of this type and drops it.
    void Read(const engine::Type& type, void* value);
    void Skip(int depth = 0);
    engine::Kind NextKind() const;  // Bool, Real or Text; Int for all else

    // Each takes what its name says, and False or the end of a header's words when something else is there.
    bool TakeNil();
    size_t TakeMapHeader();
    std::string_view TakeKey();  // empty for nil
    int64_t TakeInt64();
    // The content of an extension of this type that begins here, without its header; empty for anything else.
    std::span<const uint8_t> FindExtension(int8_t type) const;
    std::span<const uint8_t> Rest() const { return rest; }

private:
    [[noreturn]] void Refuse() const;
    uint8_t First() const;
    std::span<const uint8_t> Take(size_t count);
    uint64_t TakeNumber(size_t size);
    int64_t TakeInt32();
    double TakeReal(size_t size);
    std::string_view TakeText();
    void TakeTime(void* value);

    std::span<const uint8_t> rest;
};

}  // namespace N7::Data
