/*
 * Enciphers and deciphers whole buffers through OpenSSL. Both directions and both key lengths pass
 * through Run, which checks the key and IV and then initialises, feeds and finishes one cipher
 * context. A failure in OpenSSL becomes an exception when enciphering and an empty optional when
 * deciphering. The 256-bit functions take the IV as raw bytes, the 128-bit ones as Base64.
 */
#include "app/storage/AES.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <climits>
#include <stdexcept>

#include "app/Deployment.h"

namespace pemmit::Data::Crypt {
namespace {

using gk::Bytes;
using gk::ByteView;

constexpr size_t BlockSize = 16;

std::optional<Bytes> Run(const EVP_CIPHER* cipher, bool encrypt, ByteView data, ByteView key, ByteView iv) {
    // OpenSSL gets bare pointers and reads as many bytes as the cipher needs, so a short key or IV
    // would be read past its end.
    if (key.size() != static_cast<size_t>(EVP_CIPHER_get_key_length(cipher)) || iv.size() != BlockSize)
        throw std::invalid_argument("AES key or IV of the wrong length");
    // OpenSSL counts in int, and the padded result must fit as well.
    if (data.size() > INT_MAX - BlockSize)
        throw std::length_error("too much data for AES");
    // Padding adds 1 to 16 bytes: 16 bytes of data become 32, and 20 become 32 too.
    Bytes result(data.size() + BlockSize);
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                            &EVP_CIPHER_CTX_free);
    int size = 0, last = 0;
    if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, key.data(), iv.data(), encrypt) ||
        !EVP_CipherUpdate(context.get(), result.data(), &size, data.data(), static_cast<int>(data.size())) ||
        !EVP_CipherFinal_ex(context.get(), result.data() + size, &last))
        return {};
    // The buffer was made for the largest case; the counts of both steps give the real length.
    result.resize(size + last);
    return result;
}

Bytes Encrypt(const EVP_CIPHER* cipher, ByteView data, ByteView key, ByteView iv) {
    std::optional<Bytes> result = Run(cipher, true, data, key, iv);
    if (!result)
        throw std::runtime_error("AES failed");
    return std::move(*result);
}

// Empty when the text is no Base64 of a block.
Bytes BlockFromBase64(std::string_view text) {
    // Base64 writes 16 bytes as 24 characters, the last two of them "=". EVP_DecodeBlock counts
    // those as data and writes 18 bytes, hence the longer buffer that is cut afterwards.
    constexpr size_t padding = 2, length = (BlockSize + padding) / 3 * 4;
    Bytes block(BlockSize + padding);
    if (text.size() != length || EVP_DecodeBlock(block.data(), gk::AsBytes(text).data(), length) < 0)
        return {};
    block.resize(BlockSize);
    return block;
}

}  // namespace

Bytes AES::EncryptAes(ByteView data) {
    // The deployment's key has to be 32 bytes long and its IV 16, or Run throws.
    return EncryptAes256Cbc(data, Deployment::Current().staticKey, Deployment::Current().staticIV);
}

std::optional<Bytes> AES::DecryptAes(ByteView data) {
    return DecryptAes256Cbc(data, Deployment::Current().staticKey, Deployment::Current().staticIV);
}

Bytes AES::EncryptAes256Cbc(ByteView data, std::string_view key, std::string_view iv) {
    return Encrypt(EVP_aes_256_cbc(), data, gk::AsBytes(key), gk::AsBytes(iv));
}

std::optional<Bytes> AES::DecryptAes256Cbc(ByteView data, std::string_view key, std::string_view iv) {
    return Run(EVP_aes_256_cbc(), false, data, gk::AsBytes(key), gk::AsBytes(iv));
}

Bytes AES::EncryptAes128Cbc(ByteView data, std::string_view key, std::string& generatedIV) {
    uint8_t iv[BlockSize];
    if (RAND_bytes(iv, BlockSize) != 1)
        throw std::runtime_error("no random numbers");
    // The 24 characters and the closing zero that EVP_EncodeBlock adds fit into 32 bytes; the
    // returned length leaves the zero out.
    uint8_t text[BlockSize * 2];
    int length = EVP_EncodeBlock(text, iv, BlockSize);
    generatedIV = gk::AsText({text, static_cast<size_t>(length)});
    return Encrypt(EVP_aes_128_cbc(), data, gk::AsBytes(key), iv);
}

std::optional<Bytes> AES::DecryptAes128Cbc(ByteView data, std::string_view key, std::string_view iv) {
    // A malformed IV arrives in Run as an empty one, so it throws instead of giving nothing.
    return Run(EVP_aes_128_cbc(), false, data, gk::AsBytes(key), BlockFromBase64(iv));
}

}  // namespace pemmit::Data::Crypt
