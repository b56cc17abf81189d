/*
 * Gives the shared frame the container's magic and error names. Sealing asks for compression,
 * opening always validates, and each result gets memory of its own, so the object keeps nothing
 * between calls but its key context.
 */
#include "gk/ODF.h"

#include "gk/Frame.h"

namespace gk {
namespace {

ODF_RESULT NameOf(Frame::Damage damage) {
    switch (damage) {
        case Frame::Damage::NoHeader:
            return ODF_RESULT::INVALID_HEADER_LENGTH;
        case Frame::Damage::Magic:
            return ODF_RESULT::INVALID_MAGIC;
        case Frame::Damage::Version:
            return ODF_RESULT::VERSION_INVALID;
        case Frame::Damage::HeaderChecksum:
            return ODF_RESULT::HEADER_CHECKSUM_INCORRECT;
        case Frame::Damage::Method:
            return ODF_RESULT::INVALID_METHOD;
        case Frame::Damage::ExtraFlag:
            return ODF_RESULT::INVALID_EXTRA_FLAG;
        case Frame::Damage::Length:
            return ODF_RESULT::INVALID_STREAM_LENGTH;
        case Frame::Damage::Checksum:
            return ODF_RESULT::CHECKSUM_INCORRECT;
    }
    // Each kind of damage has its case above, so only a value outside the enumeration gets here.
    return ODF_RESULT::FAILED;
}

// The handler leaves by throwing, so the frame never gets control back after it reports damage.
constexpr Frame Form{"ODF\x1a", [](Frame::Damage damage) { throw Error(NameOf(damage)); }};

}  // namespace

Bytes ODF::Encode(ByteView data, ENCODE encode) const {
    return Form.Seal(vantorik, data, encode, true);
}

Bytes ODF::Decode(ByteView data, size_t most) const {
    return Form.Open(vantorik, data, true, {}, most);
}

}  // namespace gk
