#pragma once

#include "gk/Vantorik.h"

namespace gk {

// The layout that the container form and the stream form share (docs/ciphers.md): a signed header, then the
// enciphered payload.
struct Frame {
    enum class Damage { NoHeader, Magic, Version, HeaderChecksum, Method, ExtraFlag, Length, Checksum };
    // Throws the form's own name for the damage.
    using Fail = void (*)(Damage);

    std::string_view magic;  // 4 characters
    Fail fail;

    // Both make their result in the memory of `spare`, which must not hold their input.
    Bytes Seal(const Vantorik& key, ByteView data, ENCODE encode, bool compress, Bytes spare = {}) const;
    // Without validation, damage to the payload comes out as damaged data.
    Bytes Open(const Vantorik& key, ByteView sealed, bool validate, Bytes spare = {},
               size_t most = SIZE_MAX) const;
};

}  // namespace gk
