/*
 * Gives the shared frame this form's magic and error names, and seals and opens streams with the
 * key context. Sealing never asks for compression, while opening passes a limit on the size of the
 * result.
 */
#include "gk/LHB.h"

#include <algorithm>

#include "gk/Frame.h"

namespace gk {
namespace {

// The kinds of damage that have no name of their own here, such as a wrong magic or method, count
// as a bad header.
LHB_RESULT NameOf(Frame::Damage damage) {
    switch (damage) {
        case Frame::Damage::Version:
            return LHB_RESULT::INVALID_VERSION;
        case Frame::Damage::HeaderChecksum:
            return LHB_RESULT::HEADER_CHECKSUM_INCORRECT;
        case Frame::Damage::Length:
            return LHB_RESULT::INVALID_STREAM_LENGTH;
        case Frame::Damage::Checksum:
            return LHB_RESULT::CHECKSUM_INCORRECT;
        default:
            return LHB_RESULT::INVALID_STREAM_HEADER;
    }
}

constexpr Frame Form{"LHB\x1a", [](Frame::Damage damage) { throw Error(NameOf(damage)); }};

// Streams are not packed here, but one of a few megabytes that somebody else has packed could hold a
// gigabyte.
constexpr size_t LongestUnpacked = 64 << 20;

// A stream of 1 MiB may open to 64 MiB, one of 100 MiB to its own 100 MiB.
size_t Most(ByteView stream) {
    return std::max(stream.size(), LongestUnpacked);
}

}  // namespace

Bytes LHB::Encode(ByteView data, ENCODE encode) const {
    return Form.Seal(vantorik, data, encode, false);
}

Bytes LHB::Decode(ByteView data, bool validate) const {
    return Form.Open(vantorik, data, validate, {}, Most(data));
}

ByteView LHB::EncodeEx(ByteView data, ENCODE encode) {
    // The old buffer is moved out before the work starts, so the earlier view ends even when this
    // call throws.
    return encodeBuffer = Form.Seal(vantorik, data, encode, false, std::move(encodeBuffer));
}

ByteView LHB::DecodeEx(ByteView data, bool validate) {
    return decodeBuffer = Form.Open(vantorik, data, validate, std::move(decodeBuffer), Most(data));
}

}  // namespace gk
