/*
 * Checks that AES encryption through three entry points, one static and two taking a key and an
 * IV, gives back what went in. The tests also separate two kinds of failure: data that cannot be
 * decrypted yields an empty result, while a key, IV or IV text of the wrong form throws
 * std::invalid_argument.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "app/storage/AES.h"

namespace pemmit::Data::Crypt {
namespace {

constexpr std::string_view LongKey = "0123456789abcdef0123456789abcdef", ShortKey = "0123456789abcdef",
                           IV = "1234567890123456";

TEST(AES, StaticFormFramesNothing) {
    EXPECT_EQ(AES::EncryptAes({}).size(), 16u);
    for (size_t size : {0, 15, 16, 4096, 100000}) {
        gk::Bytes data(size, 7);
        gk::Bytes secret = AES::EncryptAes(data);
        // Padding adds 1 to 16 bytes, so a full last block gains a whole further one: 15 bytes
        // become 16, but 16 become 32.
        EXPECT_EQ(secret.size(), size / 16 * 16 + 16);
        EXPECT_EQ(AES::DecryptAes(secret), data);
    }
}

TEST(AES, DamagedDataOrAnotherKeyReadsAsNothing) {
    gk::Bytes secret = AES::EncryptAes256Cbc(gk::AsBytes("name"), LongKey, IV);
    EXPECT_FALSE(AES::DecryptAes256Cbc(gk::ByteView(secret).first(15), LongKey, IV));
    EXPECT_FALSE(AES::DecryptAes256Cbc({}, LongKey, IV));
    // Key, IV and text are fixed, so the padding check, which a wrong key could pass by chance,
    // comes out alike in every run.
    EXPECT_FALSE(AES::DecryptAes256Cbc(secret, "1123456789abcdef0123456789abcdef", IV));
    EXPECT_THROW(AES::DecryptAes256Cbc(secret, ShortKey, IV), std::invalid_argument);
    EXPECT_THROW(AES::EncryptAes256Cbc(secret, LongKey, "short"), std::invalid_argument);
}

TEST(AES, ShortFormHasAFreshIVForEachText) {
    gk::Bytes data(40, 1);
    std::string first, second;
    gk::Bytes secret = AES::EncryptAes128Cbc(data, ShortKey, first);
    EXPECT_NE(AES::EncryptAes128Cbc(data, ShortKey, second), secret);
    EXPECT_NE(first, second);
    EXPECT_EQ(AES::DecryptAes128Cbc(secret, ShortKey, first), data);
    // In CBC the IV only touches the first block. The padding at the end of the 48 bytes stays
    // intact, so this yields data, but with a wrong beginning.
    EXPECT_NE(AES::DecryptAes128Cbc(secret, ShortKey, second), data);
    EXPECT_THROW(AES::DecryptAes128Cbc(secret, ShortKey, "no Base64"), std::invalid_argument);
}

}  // namespace
}  // namespace pemmit::Data::Crypt
