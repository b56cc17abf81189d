/*
 * Defines the result codes of the cipher context, the stream form and the container form, and the
 * one exception that carries any of them. A catcher gets the number from `code` and the name from
 * what().
 */
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace gk {

enum class CryptoResult : uint32_t {
    OK = 0,
    FAILED = 0x80000000,
    ALLOC_FAILED = 0x80000001,
    INVALID_KEY = 0x80000002,
    INVALID_KEY_LENGTH = 0x80000004,
    INVALID_DATA_LENGTH = 0x80000008,
    INVALID_ENCODE = 0x80000010,
    INVALID_IV = 0x80000020,
    IV_NOT_SET = 0x80000040,
};

enum class LHB_RESULT : uint32_t {
    OK = 0,
    FAILED = 0x80000000,
    ALLOC_FAILED = 0x80000001,
    CRYPTO_FAILED = 0x80000002,
    INVALID_STREAM_HEADER = 0x80000004,
    CHECKSUM_INCORRECT = 0x80000008,
    INVALID_BUFFER_SIZE = 0x80000010,
    INVALID_STREAM_LENGTH = 0x80000020,
    HEADER_CHECKSUM_INCORRECT = 0x80000040,
    INVALID_VERSION = 0x80000080,
};

// The codes from INVALID_DATA_LENGTH on contain the bits of DECODE_FAILED: CHECKSUM_INCORRECT is
// 0xA0000000 | 0x20.
enum class ODF_RESULT : uint32_t {
    OK = 0,
    FAILED = 0x80000000,
    ALLOC_FAILED = 0x80000001,
    INVALID_ENCODING = 0x80000002,
    ENCODE_FAILED = 0xC0000000,
    DECODE_FAILED = 0xA0000000,
    INVALID_DATA_LENGTH = 0xA0000004,
    INVALID_STREAM_LENGTH = 0xA0000008,
    INVALID_HEADER_LENGTH = 0xA0000010,
    CHECKSUM_INCORRECT = 0xA0000020,
    VERSION_INVALID = 0xA0000040,
    INVALID_HEADER = 0xA0000080,
    INVALID_MAGIC = 0xA0000100,
    INVALID_METHOD = 0xA0000200,
    INVALID_FLAG = 0xA0000400,
    INVALID_EXTRA_FLAG = 0xA0000800,
    HEADER_CHECKSUM_INCORRECT = 0xA0001000,
};

// Every failure of the library. Its text is the result's name, as in "INVALID_KEY_LENGTH", or its number when
// it has none.
class Error : public std::runtime_error {
public:
    explicit Error(CryptoResult result);
    explicit Error(LHB_RESULT result);
    explicit Error(ODF_RESULT result);

    // The number alone doesn't tell its enumeration: 0x80000008 is INVALID_DATA_LENGTH in
    // CryptoResult but CHECKSUM_INCORRECT in LHB_RESULT. Being const, it lets an Error be copied
    // but not assigned.
    const uint32_t code;
};

}  // namespace gk
