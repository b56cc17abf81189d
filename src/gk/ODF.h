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
    // The container says how it was made.
    Bytes Decode(ByteView data) const;

private:
    Vantorik vantorik;
};

}  // namespace gk
