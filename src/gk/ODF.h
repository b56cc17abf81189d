#pragma once

#include "gk/Vantorik.h"

namespace gk {

// The container form: packed when that pays, enciphered, and always checked. For bodies that travel and small
// files.
class ODF {
public:
    explicit ODF(const Vantorik& key) : vantorik(key) {}

    void SetKey(const Vantorik& key) { vantorik = key; }

    Bytes Encode(ByteView data, ENCODE encode) const;
    // The container says how it was made. One that holds more than so many bytes is refused before it is
    // unpacked.
    Bytes Decode(ByteView data, size_t most = SIZE_MAX) const;

private:
    Vantorik vantorik;
};

}  // namespace gk
