/*
 * Enciphers and deciphers with AES in CBC mode, taking key, IV and key size from the public
 * members at each call. A change to them therefore works from the next call on. Byte keys and the
 * two stream conversions throw.
 */
#include "network/AESCrypt.h"

#include <stdexcept>

#include "app/storage/AES.h"

namespace pemmit::Data::Crypt {
namespace {

[[noreturn]] void NotImplemented() {
    throw std::logic_error("到達想定外コード");
}

}  // namespace

AESCrypt::AESCrypt(std::string_view key, gk::ByteView iv) {
    SetKey(key, iv);
}

void AESCrypt::SetKey(std::string_view key, gk::ByteView iv) {
    optionalKey = key;
    // A new key without an IV keeps the one set before.
    if (!iv.empty())
        optionalIV = gk::AsText(iv);
}

void AESCrypt::SetKey(gk::ByteView, gk::ByteView) {
    NotImplemented();
}

gk::Bytes AESCrypt::Encode(gk::ByteView target) {
    // Every size other than 256 is treated as 128, here and in Decode.
    if (optionalKeySize == KEY_SIZE_256)
        return AES::EncryptAes256Cbc(target, optionalKey, optionalIV);
    return AES::EncryptAes128Cbc(target, optionalKey, optionalIV);
}

gk::Bytes AESCrypt::Decode(gk::ByteView target) {
    auto plain = optionalKeySize == KEY_SIZE_256 ? AES::DecryptAes256Cbc(target, optionalKey, optionalIV)
                                                 : AES::DecryptAes128Cbc(target, optionalKey, optionalIV);
    // An empty result doesn't tell damage from a wrong key, so the message names both.
    if (!plain)
        throw std::runtime_error("damaged, or made with another key");
    return std::move(*plain);
}

gk::Bytes AESCrypt::ToLHB(gk::ByteView) {
    NotImplemented();
}

gk::Bytes AESCrypt::FromLFB(gk::ByteView) {
    NotImplemented();
}

}  // namespace pemmit::Data::Crypt
