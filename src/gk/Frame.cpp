/*
 * Seals data into a signed, encrypted frame and opens it again. Seal packs the data if that makes
 * it smaller, writes the header, signs first the content and then the header, and encrypts the
 * payload last. Open goes the other way and checks the header before it believes any length in it.
 * Both derive the start of the cipher from the stored checksum and the key's IV, so the header has
 * to be complete and unchanged for the payload to be read.
 */
#include "gk/Frame.h"

#include <lz4.h>
#include <openssl/crypto.h>

#include <algorithm>
#include <climits>

namespace gk {
namespace {

// Places in the header; all numbers are little-endian.
constexpr size_t VersionAt = 4, MethodAt = 6, EncodeAt = 8, ExtraFlagsAt = 12, LengthAt = 16,
                 PayloadLengthAt = 20, ChecksumAt = 24, HeaderChecksumAt = 40, HeaderSize = 48;
// 48 - 40 = 8: only the first eight bytes of the header's signature are stored and compared.
constexpr size_t HeaderChecksumSize = HeaderSize - HeaderChecksumAt;

constexpr uint32_t Version = 1;
constexpr uint32_t Encrypted = 1, Compressed = 2;
// No LZ4 block unpacks to more than this many times its size.
constexpr uint64_t BestCompression = 255;

// The lowest byte goes first: 0x0102 with size 2 is written as 02 01. Get reads it back the same
// way.
void Put(uint8_t* at, uint32_t value, int size = 4) {
    for (int i = 0; i < size; ++i)
        at[i] = static_cast<uint8_t>(value >> 8 * i);
}

uint32_t Get(const uint8_t* at, int size = 4) {
    uint32_t value = 0;
    for (int i = 0; i < size; ++i)
        value |= static_cast<uint32_t>(at[i]) << 8 * i;
    return value;
}

// Empty when packing does not pay.
Bytes Pack(ByteView data) {
    Bytes packed(LZ4_compressBound(static_cast<int>(data.size())));
    // LZ4 returns 0 when it fails, which the test below treats like packing that doesn't pay. The
    // casts to int hold because Seal has already refused anything above LZ4_MAX_INPUT_SIZE.
    int size = LZ4_compress_default(reinterpret_cast<const char*>(data.data()),
                                    reinterpret_cast<char*>(packed.data()), static_cast<int>(data.size()),
                                    static_cast<int>(packed.size()));
    // A result shorter than one block is turned down as well, since the payload has to fill at
    // least a block.
    bool pays = size >= static_cast<int>(Vantorik::BlockSize) && size < static_cast<int>(data.size());
    packed.resize(pays ? size : 0);
    return packed;
}

// The checksum of the plain payload is also the start of its enciphering: equal data gives equal files, and a
// change anywhere changes everything.
Vantorik::Block Mix(Vantorik::Block checksum, const Vantorik::Block& iv) {
    for (size_t i = 0; i < iv.size(); ++i)
        checksum[i] ^= iv[i];
    return checksum;
}

// The size is tested first, as everything after it reads from the header. The checks count on fail
// not returning. The signature covers the first 40 bytes, the payload's checksum among them.
void CheckSignedHeader(const Frame& frame, const Vantorik& key, ByteView sealed) {
    using Damage = Frame::Damage;
    if (sealed.size() < HeaderSize)
        frame.fail(Damage::NoHeader);
    const uint8_t* header = sealed.data();
    if (!std::equal(frame.magic.begin(), frame.magic.end(), header))
        frame.fail(Damage::Magic);
    if (Get(header + VersionAt, 2) != Version)
        frame.fail(Damage::Version);
    Vantorik::Block headerChecksum = key.Sign({{header, HeaderChecksumAt}});
    if (CRYPTO_memcmp(headerChecksum.data(), header + HeaderChecksumAt, HeaderChecksumSize) != 0)
        frame.fail(Damage::HeaderChecksum);
}

// False unless it unpacks to exactly the size of `unpacked`.
bool Unpack(ByteView packed, Bytes& unpacked) {
    const int size = static_cast<int>(unpacked.size());
    // LZ4 gives a negative number for broken input and the real size for a shorter result; neither
    // equals `size`.
    return LZ4_decompress_safe(reinterpret_cast<const char*>(packed.data()),
                               reinterpret_cast<char*>(unpacked.data()), static_cast<int>(packed.size()),
                               size) == size;
}

}  // namespace

Bytes Frame::Seal(const Vantorik& key, ByteView data, ENCODE encode, bool compress, Bytes spare) const {
    if (data.size() > LZ4_MAX_INPUT_SIZE)
        throw Error(CryptoResult::INVALID_DATA_LENGTH);
    Bytes changed = compress ? Pack(data) : Bytes();
    bool packed = !changed.empty();
    // Short data is filled up with zeros to a whole block. Nothing packed is lost by this: Pack
    // returns only results of at least a block that are smaller than the data, so here it was
    // empty.
    if (data.size() < Vantorik::BlockSize) {
        changed.assign(data.begin(), data.end());
        changed.resize(Vantorik::BlockSize);
    }
    ByteView payload = changed.empty() ? data : ByteView(changed);

    Bytes sealed = std::move(spare);
    sealed.resize(HeaderSize + payload.size());
    // The reused memory may hold old bytes. Clearing them also leaves the extra flags at 0, which
    // Open insists on.
    std::fill_n(sealed.begin(), HeaderSize, 0);
    uint8_t* header = sealed.data();
    std::copy(magic.begin(), magic.end(), header);
    Put(header + VersionAt, Version, 2);
    Put(header + MethodAt, packed ? Encrypted | Compressed : Encrypted, 2);
    Put(header + EncodeAt, static_cast<uint32_t>(encode));
    // The length before packing or filling up, by which Open finds the end of the real data.
    Put(header + LengthAt, static_cast<uint32_t>(data.size()));
    Put(header + PayloadLengthAt, static_cast<uint32_t>(payload.size()));

    Vantorik::Block iv = key.IVFor(encode);
    // The order is fixed: this signature covers the header fields written above, and the header's
    // signature covers this one.
    Vantorik::Block checksum = key.Sign({{header, ChecksumAt}, iv, payload});
    std::copy(checksum.begin(), checksum.end(), header + ChecksumAt);
    Vantorik::Block headerChecksum = key.Sign({{header, HeaderChecksumAt}});
    std::copy_n(headerChecksum.begin(), HeaderChecksumSize, header + HeaderChecksumAt);

    key.Encrypt(payload, encode, Mix(checksum, iv), header + HeaderSize);
    return sealed;
}

Bytes Frame::Open(const Vantorik& key, ByteView sealed, bool validate, Bytes spare, size_t most) const {
    CheckSignedHeader(*this, key, sealed);
    const uint8_t* header = sealed.data();
    uint32_t method = Get(header + MethodAt, 2);
    if (method != Encrypted && method != (Encrypted | Compressed))
        fail(Damage::Method);
    if (Get(header + ExtraFlagsAt) != 0)
        fail(Damage::ExtraFlag);
    bool packed = method & Compressed;
    ENCODE encode{Get(header + EncodeAt)};
    uint64_t length = Get(header + LengthAt);
    ByteView payload = sealed.subspan(HeaderSize);
    // A packed payload of 100 bytes may claim at most 25,500, so a false length can't cause a huge
    // allocation. Unpacked, a length of 100 needs a payload of exactly 100, and one below
    // BlockSize needs exactly a block.
    bool fits = packed ? length <= payload.size() * BestCompression && length <= LZ4_MAX_INPUT_SIZE
                       : std::max<uint64_t>(length, Vantorik::BlockSize) == payload.size();
    if (payload.size() != Get(header + PayloadLengthAt) || !fits || length > most)
        fail(Damage::Length);

    Vantorik::Block checksum;
    std::copy_n(header + ChecksumAt, checksum.size(), checksum.begin());
    Vantorik::Block iv = key.IVFor(encode);
    Bytes data = std::move(spare);
    data.resize(payload.size());
    key.Decrypt(payload, encode, Mix(checksum, iv), data.data());
    // The checksum is taken over the decrypted but still packed payload, just as Seal signed it.
    // Without `validate` a damaged payload goes unnoticed here, unless it fails to unpack.
    if (validate) {
        Vantorik::Block expected = key.Sign({{header, ChecksumAt}, iv, data});
        if (CRYPTO_memcmp(expected.data(), checksum.data(), checksum.size()) != 0)
            fail(Damage::Checksum);
    }
    if (!packed) {
        // Cuts off the zeros that Seal added to short data.
        data.resize(length);
        return data;
    }
    Bytes unpacked(length);
    if (!Unpack(data, unpacked))
        fail(Damage::Length);
    return unpacked;
}

}  // namespace gk
