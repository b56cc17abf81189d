/*
 * Derives four 32-byte keys from one key with HMAC-SHA256, three for ciphers and one for
 * signatures, and uses them through OpenSSL. Every way to encrypt or decrypt ends in Run, which
 * checks mode, request and length before it touches the cipher. The IV comes from the context
 * through IVFor or directly from the caller. The OpenSSL algorithms are fetched once into statics
 * that all contexts share.
 */
#include "gk/Vantorik.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/params.h>

#include <algorithm>
#include <climits>
#include <cstdio>
#include <memory>

namespace gk {
namespace {

constexpr size_t ShortestKey = 16;
constexpr size_t LongestKey = 64;

// Fetched once: a fetch costs more than enciphering a short text.
const EVP_CIPHER* Fetch(const char* name) {
    EVP_CIPHER* cipher = EVP_CIPHER_fetch(nullptr, name, nullptr);
    if (!cipher)
        throw Error(CryptoResult::FAILED);
    return cipher;
}

// CBC with ciphertext stealing keeps the length.
const EVP_CIPHER* CipherOf(KEY_REQUEST family) {
    // The first call fetches all three, whatever the family, so a missing cipher shows at once. A
    // throw leaves its static unset, and the next call tries again.
    static const EVP_CIPHER* brenhal = Fetch("AES-256-CBC-CTS");
    static const EVP_CIPHER* vantorik = Fetch("AES-128-CBC-CTS");
    static const EVP_CIPHER* quessel = Fetch("CAMELLIA-256-CBC-CTS");
    // Both directions of BRENHAL, and ALL, end in the last branch.
    return family == KEY_REQUEST::VANTORIK ? vantorik : family == KEY_REQUEST::QUESSEL ? quessel : brenhal;
}

EVP_MAC* HmacAlgorithm() {
    static EVP_MAC* mac = EVP_MAC_fetch(nullptr, "HMAC", nullptr);
    return mac;
}

struct Free {
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
    void operator()(EVP_MAC_CTX* context) const { EVP_MAC_CTX_free(context); }
};

std::array<uint8_t, 32> Hmac(ByteView key, std::initializer_list<ByteView> parts) {
    std::unique_ptr<EVP_MAC_CTX, Free> context(EVP_MAC_CTX_new(HmacAlgorithm()));
    char digest[] = "SHA256";
    // The length leaves out the terminator: 6 of the array's 7 bytes.
    const OSSL_PARAM parameters[] = {OSSL_PARAM_utf8_string("digest", digest, sizeof digest - 1),
                                     OSSL_PARAM_END};
    std::array<uint8_t, 32> result;
    bool done = context && EVP_MAC_init(context.get(), key.data(), key.size(), parameters);
    // The parts count as one run of bytes. After a failure `done` stays false and the remaining
    // updates are skipped.
    for (ByteView part : parts)
        done = done && EVP_MAC_update(context.get(), part.data(), part.size());
    if (!done || !EVP_MAC_final(context.get(), result.data(), nullptr, result.size()))
        throw Error(CryptoResult::FAILED);
    return result;
}

bool UsesIV(ENCODE encode) {
    // BRENHAL_CBC, 0x81000000, has the bit and BRENHAL, 0x01000000, hasn't.
    return static_cast<uint32_t>(encode) & 0x80000000;
}

// The direction matters only to BRENHAL, which has a request bit for each.
KEY_REQUEST NeededFor(ENCODE encode, bool encrypt) {
    switch (encode) {
        case ENCODE::BRENHAL:
        case ENCODE::BRENHAL_CBC:
            return encrypt ? KEY_REQUEST::BRENHAL_ENC : KEY_REQUEST::BRENHAL_DEC;
        case ENCODE::VANTORIK:
        case ENCODE::VANTORIK_CBC:
            return KEY_REQUEST::VANTORIK;
        case ENCODE::QUESSEL:
        case ENCODE::QUESSEL_CBC:
            return KEY_REQUEST::QUESSEL;
        default:
            throw Error(CryptoResult::INVALID_ENCODE);
    }
}

}  // namespace

Vantorik::Vantorik(std::string_view key, KEY_REQUEST request) : Vantorik(AsBytes(key), request) {}

// All four keys are derived whatever the request says; the request is enforced later, in Run. No
// bytes at all give INVALID_KEY, 15 or 65 bytes INVALID_KEY_LENGTH.
Vantorik::Vantorik(ByteView key, KEY_REQUEST request) : request(request) {
    if (key.empty())
        throw Error(CryptoResult::INVALID_KEY);
    if (key.size() < ShortestKey || key.size() > LongestKey)
        throw Error(CryptoResult::INVALID_KEY_LENGTH);
    // Each cipher has a key of its own, so that what one of them gives away says nothing about the others.
    brenhal = Hmac(key, {AsBytes("brenhal")});
    vantorik = Hmac(key, {AsBytes("vantorik")});
    quessel = Hmac(key, {AsBytes("quessel")});
    signing = Hmac(key, {AsBytes("signing")});
}

Vantorik::~Vantorik() {
    // The compiler may drop a plain fill of memory that is about to die, but not this call. Each
    // copy wipes its own keys.
    for (Key* key : {&brenhal, &vantorik, &quessel, &signing})
        OPENSSL_cleanse(key->data(), key->size());
}

void Vantorik::SetIV(ByteView bytes) {
    if (bytes.size() != BlockSize)
        throw Error(CryptoResult::INVALID_IV);
    // The length was checked first, so a refused IV leaves the former one in place.
    std::copy(bytes.begin(), bytes.end(), iv.emplace().begin());
}

const Vantorik::Block& Vantorik::IV() const {
    if (!iv)
        throw Error(CryptoResult::IV_NOT_SET);
    return *iv;
}

CAPS Vantorik::Caps() const {
    uint32_t caps = static_cast<uint32_t>(request);
    return static_cast<CAPS>(iv ? caps | static_cast<uint32_t>(CAPS::HAVE_IV) : caps);
}

Vantorik::Block Vantorik::IVFor(ENCODE encode) const {
    // Run uses the same CBC ciphers for the modes without the bit, which then start from the zero
    // block. Only the CBC modes throw when no IV was set.
    return UsesIV(encode) ? IV() : Block{};
}

Bytes Vantorik::Encrypt(ByteView input, ENCODE encode) const {
    Bytes output(input.size());
    Encrypt(input, encode, IVFor(encode), output.data());
    return output;
}

Bytes Vantorik::Decrypt(ByteView input, ENCODE encode) const {
    Bytes output(input.size());
    Decrypt(input, encode, IVFor(encode), output.data());
    return output;
}

void Vantorik::Encrypt(ByteView input, ENCODE encode, const Block& iv, uint8_t* output) const {
    Run(input, encode, iv, output, true);
}

void Vantorik::Decrypt(ByteView input, ENCODE encode, const Block& iv, uint8_t* output) const {
    Run(input, encode, iv, output, false);
}

void Vantorik::Run(ByteView input, ENCODE encode, const Block& iv, uint8_t* output, bool encrypt) const {
    KEY_REQUEST needed = NeededFor(encode, encrypt);
    // A context made with BRENHAL_DEC alone lacks the bit 0x80000000 and so can't encrypt with
    // BRENHAL.
    if (!HasFlag(request, needed))
        throw Error(CryptoResult::INVALID_KEY);
    // Ciphertext stealing needs at least one full block, so 15 bytes are refused and 17 are fine.
    // OpenSSL takes the length as an int, hence the upper bound.
    if (input.size() < BlockSize || input.size() > INT_MAX)
        throw Error(CryptoResult::INVALID_DATA_LENGTH);
    const Key& key = needed == KEY_REQUEST::VANTORIK  ? vantorik
                     : needed == KEY_REQUEST::QUESSEL ? quessel
                                                      : brenhal;
    std::unique_ptr<EVP_CIPHER_CTX, Free> context(EVP_CIPHER_CTX_new());
    int length = 0;
    // The whole input goes into one update, and stealing leaves no padding for a final step to
    // write. The 128-bit cipher reads only the first 16 bytes of its 32-byte key.
    if (!context ||
        !EVP_CipherInit_ex2(context.get(), CipherOf(needed), key.data(), iv.data(), encrypt, nullptr) ||
        !EVP_CipherUpdate(context.get(), output, &length, input.data(), static_cast<int>(input.size())))
        throw Error(CryptoResult::FAILED);
}

Vantorik::Block Vantorik::Sign(std::initializer_list<ByteView> parts) const {
    Key full = Hmac(signing, parts);
    Block half;
    // Keeps the first 16 of the digest's 32 bytes, the size of a Block.
    std::copy_n(full.begin(), half.size(), half.begin());
    return half;
}

uint32_t Vantorik::GkLibraryVersion() {
    return GkVersion::VERSION;
}

bool Vantorik::CheckGkLibraryVersion(uint32_t builtAgainst) {
    return GkLibraryVersion() == builtAgainst;
}

void Vantorik::WakeUp(uint32_t builtAgainst) {
    if (!CheckGkLibraryVersion(builtAgainst)) {
        char text[80];
        std::snprintf(text, sizeof text, "Version Mismatch Native:%08x != Managed:%08x", GkLibraryVersion(),
                      builtAgainst);
        throw std::runtime_error(text);
    }
    // Called for its effect on the statics: the ciphers are fetched here, and not during the first
    // encryption.
    CipherOf(KEY_REQUEST::ALL);
}

std::string Vantorik::WakeUpEx() {
    WakeUp();
    return std::string("gk 1.0.6 on ") + OpenSSL_version(OPENSSL_VERSION);
}

}  // namespace gk
