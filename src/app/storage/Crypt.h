#pragma once

#include "app/storage/AES.h"

namespace N7::Utils {

// The static cipher under the game's own key: version lists use it.
struct Crypt {
    static gk::Bytes Encrypt(gk::ByteView target) { return pemmit::Data::Crypt::AES::EncryptAes(target); }
    static std::optional<gk::Bytes> Decrypt(gk::ByteView target) {
        return pemmit::Data::Crypt::AES::DecryptAes(target);
    }
};

}  // namespace N7::Utils
