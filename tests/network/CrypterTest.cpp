/*
 * Tests the crypters that the network layer uses, GK and AESCrypt, and the N7GK service that holds
 * the current one. The service tests follow its key from the built-in one through session keys and
 * back, judging by the encrypted bytes which key is in force. Each of them needs a World of its
 * own for the service to live in.
 */
#include <gtest/gtest.h>

#include "gk/Results.h"
#include "network/AESCrypt.h"
#include "network/GK.h"
#include "network/N7GK.h"

namespace {

using pemmit::Data::Crypt::AESCrypt;
using pemmit::Data::Crypt::CryptFactory;
using pemmit::Data::Crypt::GK;

constexpr std::string_view BuiltIn = "75e68b17f0e7ddcb", First = "1111111111111111",
                           Second = "2222222222222222";
const gk::Bytes data(50, 3);

// Whether the API crypter now works with that key.
bool Uses(N7GK& service, std::string_view key) {
    // Comparing the bytes works because encoding the same data twice with one key gives the same
    // result.
    return service.EncodeODF(data) == CryptFactory::Create(key)->Encode(data);
}

TEST(GK, StreamsAreReadableWhateverTheKey) {
    GK one(First), other(Second, gk::AsBytes("1234567890123456"));
    // The two differ in key and IV. The stream form must not depend on either, while Encode does.
    EXPECT_EQ(other.FromLFB(one.ToLHB(data)), data);
    EXPECT_THROW(other.Decode(one.Encode(data)), gk::Error);
}

TEST(GK, ASmallReplyNeverUnpacksToAGigabyte) {
    GK one(First);
    // 65 MiB of zeros shrink to less than 1 MiB, so the size of a reply says nothing about what it
    // unpacks to.
    const gk::Bytes sealed = one.Encode(gk::Bytes(65 << 20));
    EXPECT_LT(sealed.size(), 1u << 20);
    EXPECT_THROW(one.Decode(sealed), gk::Error);
}

TEST(N7GK, OnlyAResetEndsASessionKey) {
    engine::World world;
    N7GK& service = *N7GK::Instance();
    // Before Initialize the service has no crypter and passes data through unchanged.
    EXPECT_EQ(service.EncodeODF(data), data);
    service.Initialize();
    auto crypter = service.GetApiCrypter();
    EXPECT_TRUE(Uses(service, BuiltIn));

    service.SetKey(First, true);
    // A key set with true is replaced only by another such key or after ResetKey. Neither a key
    // set with false nor a second Initialize displaces it, and the crypter object stays the same.
    service.SetKey(Second, false);
    service.Initialize();
    EXPECT_EQ(service.GetApiCrypter(), crypter);
    EXPECT_TRUE(Uses(service, First));
    service.SetKey(Second, true);
    EXPECT_TRUE(Uses(service, Second));

    service.ResetKey();
    EXPECT_TRUE(Uses(service, BuiltIn));
    service.SetKey(First, false);
    EXPECT_TRUE(Uses(service, First));
}

TEST(N7GK, ABadSessionKeyLeavesTheOldOneInForce) {
    engine::World world;
    N7GK& service = *N7GK::Instance();
    service.Initialize();
    EXPECT_THROW(service.SetKey("", true), gk::Error);
    EXPECT_THROW(service.SetKey("abc", true), gk::Error);
    EXPECT_TRUE(Uses(service, BuiltIn));
    // Would have no effect if one of the failed calls had already marked a session key as set.
    service.SetKey(First, false);
    EXPECT_TRUE(Uses(service, First));
}

TEST(AESCrypt, KnowsBothKeySizesButNoStreams) {
    AESCrypt crypter("0123456789abcdef0123456789abcdef", gk::AsBytes("1234567890123456"));
    EXPECT_EQ(crypter.Decode(crypter.Encode(data)), data);
    crypter.SetKey(First);
    // First has 16 characters, which is 128 bits, so the size has to be changed together with the
    // key before anything is encoded.
    crypter.optionalKeySize = AESCrypt::KEY_SIZE_128;
    EXPECT_EQ(crypter.Decode(crypter.Encode(data)), data);
    EXPECT_THROW(crypter.Decode(data), std::runtime_error);
    EXPECT_THROW(crypter.ToLHB(data), std::logic_error);
}

}  // namespace
