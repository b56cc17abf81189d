#pragma once

#include <string>

#include "network/ICrypt.h"

namespace pemmit::Data::Crypt {

// The plain AES form of a crypter, for whoever needs one: it has neither byte keys nor streams.
class AESCrypt : public ICrypt {
public:
    static constexpr int KEY_SIZE_128 = 128;
    static constexpr int KEY_SIZE_256 = 256;

    AESCrypt(std::string_view key, gk::ByteView iv);

    std::shared_ptr<ICrypt> Clone() const override { return std::make_shared<AESCrypt>(*this); }
    void SetKey(std::string_view key, gk::ByteView iv = {}) override;
    void SetKey(gk::ByteView key, gk::ByteView iv = {}) override;
    // With 128 bits, each text gets a fresh IV, which `optionalIV` then holds as Base64.
    gk::Bytes Encode(gk::ByteView target) override;
    gk::Bytes Decode(gk::ByteView target) override;
    gk::Bytes ToLHB(gk::ByteView target) override;
    gk::Bytes FromLFB(gk::ByteView target) override;

    std::string optionalKey;
    std::string optionalIV;
    int optionalKeySize = KEY_SIZE_256;
};

}  // namespace pemmit::Data::Crypt
