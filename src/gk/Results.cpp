/*
 * Builds the library's exception from a result code of any of the three enumerations. The
 * constructors differ only in the type they take, which selects the name list through NamesOf.
 */
#include "gk/Results.h"

#include "engine/base/Members.h"

namespace gk {

ENUM_NAMES(CryptoResult, OK, FAILED, ALLOC_FAILED, INVALID_KEY, INVALID_KEY_LENGTH, INVALID_DATA_LENGTH,
           INVALID_ENCODE, INVALID_IV, IV_NOT_SET)
ENUM_NAMES(LHB_RESULT, OK, FAILED, ALLOC_FAILED, CRYPTO_FAILED, INVALID_STREAM_HEADER, CHECKSUM_INCORRECT,
           INVALID_BUFFER_SIZE, INVALID_STREAM_LENGTH, HEADER_CHECKSUM_INCORRECT, INVALID_VERSION)
ENUM_NAMES(ODF_RESULT, OK, FAILED, ALLOC_FAILED, INVALID_ENCODING, ENCODE_FAILED, DECODE_FAILED,
           INVALID_DATA_LENGTH, INVALID_STREAM_LENGTH, INVALID_HEADER_LENGTH, CHECKSUM_INCORRECT,
           VERSION_INVALID, INVALID_HEADER, INVALID_MAGIC, INVALID_METHOD, INVALID_FLAG, INVALID_EXTRA_FLAG,
           HEADER_CHECKSUM_INCORRECT)

namespace {

template <class Result>
std::string Describe(Result result) {
    // The name tables work with signed 64-bit numbers; from an unsigned 32-bit code the conversion
    // keeps the value, so 0x80000000 stays positive.
    std::string_view name = NamesOf(result).Name(static_cast<int64_t>(result));
    // A code without a name becomes decimal text: 0x80000003 reads "2147483651".
    return name.empty() ? std::to_string(static_cast<uint32_t>(result)) : std::string(name);
}

}  // namespace

Error::Error(CryptoResult result) : runtime_error(Describe(result)), code(static_cast<uint32_t>(result)) {}
Error::Error(LHB_RESULT result) : runtime_error(Describe(result)), code(static_cast<uint32_t>(result)) {}
Error::Error(ODF_RESULT result) : runtime_error(Describe(result)), code(static_cast<uint32_t>(result)) {}

}  // namespace gk
