#pragma once

#include "gk/Vantorik.h"

namespace gk {

// The stream form: for files as they are, as fast as the cipher. The checksum can be skipped.
class LHB {
public:
    explicit LHB(const Vantorik& key) : vantorik(key) {}

    void SetKey(const Vantorik& key) { vantorik = key; }

    Bytes Encode(ByteView data, ENCODE encode) const;
    Bytes Decode(ByteView data, bool validate = true) const;
    // The same into buffers that it uses again. A result holds until the next call of the same function, and
    // can't be that call's input.
    ByteView EncodeEx(ByteView data, ENCODE encode);
    ByteView DecodeEx(ByteView data, bool validate = true);

private:
    Vantorik vantorik;
    Bytes encodeBuffer, decodeBuffer;
};

}  // namespace gk
