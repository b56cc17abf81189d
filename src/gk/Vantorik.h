#pragma once

#include <array>
#include <initializer_list>
#include <optional>
#include <string>

#include "gk/Bytes.h"
#include "gk/Results.h"

namespace gk {

// Which ciphers a new context prepares keys for.
enum class KEY_REQUEST : uint32_t {
    BRENHAL_ENC = 0x80000000,
    BRENHAL_DEC = 0x40000000,
    BRENHAL = 0xC0000000,
    VANTORIK = 0x20000000,
    QUESSEL = 0x10000000,
    ALL = 0xF0000000,
};

// Cipher and mode of one operation. The highest bit says that the mode uses the context's IV.
enum class ENCODE : uint32_t {
    INVALID = 0x00000001,
    BRENHAL = 0x01000000,
    BRENHAL_CBC = 0x81000000,
    VANTORIK = 0x02000000,
    VANTORIK_CBC = 0x82000000,
    QUESSEL = 0x40000000,
    QUESSEL_CBC = 0xC0000000,
};

// What a context holds: the keys of its request and an IV.
enum class CAPS : uint32_t {
    BRENHAL_ENC = 0x80000000,
    BRENHAL_DEC = 0x40000000,
    VANTORIK = 0x20000000,
    QUESSEL = 0x10000000,
    HAVE_IV = 0x00000004,
};

template <class Flags>
constexpr bool HasFlag(Flags value, Flags flag) {
    return (static_cast<uint32_t>(value) & static_cast<uint32_t>(flag)) == static_cast<uint32_t>(flag);
}

struct GkVersion {
    static constexpr uint32_t VERSION = 0x00010006;
};

// A cipher context: the keys made from one key text or key bytes, and perhaps an IV. A copy is independent of
// its source, and using one from several threads is safe as long as nobody sets its IV.
class Vantorik {
public:
    static constexpr size_t BlockSize = 16;
    using Block = std::array<uint8_t, BlockSize>;

    // A key has 16 to 64 bytes.
    explicit Vantorik(std::string_view key, KEY_REQUEST request = KEY_REQUEST::ALL);
    explicit Vantorik(ByteView key, KEY_REQUEST request = KEY_REQUEST::ALL);
    Vantorik(const Vantorik&) = default;
    Vantorik& operator=(const Vantorik&) = default;
    ~Vantorik();

    void SetIV(ByteView bytes);
    const Block& IV() const;
    CAPS Caps() const;

    // The output is as long as the input, which has at least 16 bytes.
    Bytes Encrypt(ByteView input, ENCODE encode) const;
    Bytes Decrypt(ByteView input, ENCODE encode) const;

    // For the codecs: the same with an IV of their own, into a buffer as long as the input and apart from it.
    void Encrypt(ByteView input, ENCODE encode, const Block& iv, uint8_t* output) const;
    void Decrypt(ByteView input, ENCODE encode, const Block& iv, uint8_t* output) const;
    // The IV of the mode: all zero when it uses none.
    Block IVFor(ENCODE encode) const;
    // A checksum that only holders of the key can make.
    Block Sign(std::initializer_list<ByteView> parts) const;

    static uint32_t GkLibraryVersion();
    static bool CheckGkLibraryVersion(uint32_t builtAgainst = GkVersion::VERSION);
    // Comes before the first context. Throws when the program was built against another version of the
    // library or a cipher is missing.
    static void WakeUp(uint32_t builtAgainst = GkVersion::VERSION);
    static std::string WakeUpEx();  // the same, and gives a line about the library

private:
    using Key = std::array<uint8_t, 32>;

    void Run(ByteView input, ENCODE encode, const Block& iv, uint8_t* output, bool encrypt) const;

    KEY_REQUEST request;
    Key brenhal{};
    Key vantorik{};
    Key quessel{};
    Key signing{};
    std::optional<Block> iv;
};

}  // namespace gk
