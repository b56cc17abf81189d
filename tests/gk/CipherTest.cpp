/*
 * Tests the gk ciphers from the bottom up: first Vantorik, which encrypts raw bytes, then ODF and
 * LHB, which wrap a payload in a checksummed header and undo that again. Noise supplies repeatable
 * input and KeyWithIV a ready key, while FailureOf turns a gk::Error into its name so that a test
 * can compare it. The later tests damage, cut, overfill or re-sign encoded data and expect an
 * error of the library's own kind.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <random>

#include "gk/Frame.h"
#include "gk/LHB.h"
#include "gk/ODF.h"

namespace gk {
namespace {

constexpr std::string_view KeyText = "0123456789abcdef";
// Differs from KeyText in the last character only, so even the smallest change of key has to be
// noticed.
constexpr std::string_view OtherKey = "0123456789abcdee";

// The same size and seed give the same bytes on each call. Tests rely on this: two calls of
// KeyWithIV yield the same IV, and a different seed is how a test gets another one.
Bytes Noise(size_t size, uint32_t seed = 1) {
    std::mt19937 random(seed);
    Bytes bytes(size);
    std::ranges::generate(bytes, [&] { return static_cast<uint8_t>(random()); });
    return bytes;
}

Vantorik KeyWithIV(std::string_view text = KeyText) {
    Vantorik key(text);
    key.SetIV(Noise(16));
    return key;
}

// The name of the error that the call ends with, "" for none.
template <class Call>
std::string FailureOf(Call call) {
    // Only gk::Error becomes text. Any other exception passes through and fails the test that made
    // the call.
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}

// The fuzzer below picks from this list with random() % 6, so a cipher added here is not fuzzed
// until that number grows too.
constexpr ENCODE AllCiphers[] = {ENCODE::BRENHAL,      ENCODE::BRENHAL_CBC, ENCODE::VANTORIK,
                                 ENCODE::VANTORIK_CBC, ENCODE::QUESSEL,     ENCODE::QUESSEL_CBC};

TEST(Vantorik, EveryCipherKeepsTheLengthAndComesBack) {
    Vantorik key = KeyWithIV();
    std::vector<Bytes> seen;
    for (ENCODE encode : AllCiphers)
        for (size_t size : {16, 17, 31, 32, 5000}) {
            Bytes plain = Noise(size);
            Bytes secret = key.Encrypt(plain, encode);
            EXPECT_EQ(secret.size(), size);
            EXPECT_EQ(key.Decrypt(secret, encode), plain);
            // At equal length, two ciphers that gave the same bytes would mean that one ENCODE
            // value is mapped to another's algorithm or mode.
            EXPECT_THAT(seen, testing::Not(testing::Contains(secret)));
            seen.push_back(secret);
        }
}

TEST(Vantorik, OnlyChainedModesNeedAndUseTheIV) {
    Vantorik key(KeyText);
    Bytes plain = Noise(16);
    // Made before an IV is set and compared again after SetIV: the unchained mode must give the
    // same bytes with and without one.
    Bytes name = key.Encrypt(plain, ENCODE::QUESSEL);
    EXPECT_EQ(FailureOf([&] { key.Encrypt(plain, ENCODE::QUESSEL_CBC); }), "IV_NOT_SET");
    EXPECT_FALSE(HasFlag(key.Caps(), CAPS::HAVE_IV));
    key.SetIV(Noise(16, 2));
    EXPECT_TRUE(HasFlag(key.Caps(), CAPS::HAVE_IV));
    EXPECT_EQ(key.Encrypt(plain, ENCODE::QUESSEL), name);
    Bytes first = key.Encrypt(plain, ENCODE::QUESSEL_CBC);
    key.SetIV(Noise(16, 3));
    EXPECT_NE(key.Encrypt(plain, ENCODE::QUESSEL_CBC), first);
}

TEST(Vantorik, RefusesWhatItCannotWorkWith) {
    EXPECT_EQ(FailureOf([] { Vantorik(""); }), "INVALID_KEY");
    EXPECT_EQ(FailureOf([] { Vantorik("short"); }), "INVALID_KEY_LENGTH");
    EXPECT_EQ(FailureOf([] { Vantorik(std::string(65, 'a')); }), "INVALID_KEY_LENGTH");

    // This key is prepared for one cipher in one direction. Another cipher, and even decryption
    // with the same one, therefore ends in INVALID_KEY.
    Vantorik key(KeyText, KEY_REQUEST::BRENHAL_ENC);
    EXPECT_EQ(FailureOf([&] { key.SetIV(Noise(15)); }), "INVALID_IV");
    EXPECT_EQ(FailureOf([&] { key.Encrypt(Noise(15), ENCODE::BRENHAL); }), "INVALID_DATA_LENGTH");
    EXPECT_EQ(FailureOf([&] { key.Encrypt(Noise(16), ENCODE::INVALID); }), "INVALID_ENCODE");
    EXPECT_EQ(FailureOf([&] { key.Encrypt(Noise(16), ENCODE::VANTORIK); }), "INVALID_KEY");
    EXPECT_EQ(FailureOf([&] { key.Decrypt(Noise(16), ENCODE::BRENHAL); }), "INVALID_KEY");
}

TEST(Vantorik, LibraryHasTheVersionThatFilesAndServersExpect) {
    EXPECT_EQ(Vantorik::GkLibraryVersion(), 0x00010006u);
    EXPECT_TRUE(Vantorik::WakeUpEx().starts_with("gk 1.0.6"));
    try {
        Vantorik::WakeUp(0x00010005);
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "Version Mismatch Native:00010006 != Managed:00010005");
    }
}

TEST(Codecs, TheStreamFormUsesItsBuffersAgain) {
    LHB lhb(KeyWithIV());
    // EncodeEx returns a view into a buffer that lhb owns, and the next EncodeEx overwrites it.
    // The 5000 bytes go first so that both buffers are large enough for all sizes in the loop and
    // need not move.
    const ByteView first = lhb.EncodeEx(Noise(5000), ENCODE::BRENHAL_CBC);
    const uint8_t *encoded = first.data(), *decoded = lhb.DecodeEx(first).data();
    for (size_t size : {300, 0, 5000}) {
        const Bytes data = Noise(size, 2);
        // The encoded view is still read after DecodeEx has run, so the two directions must not
        // share one buffer.
        const ByteView stream = lhb.EncodeEx(data, ENCODE::BRENHAL_CBC), back = lhb.DecodeEx(stream);
        EXPECT_TRUE(std::ranges::equal(stream, lhb.Encode(data, ENCODE::BRENHAL_CBC)));
        EXPECT_TRUE(std::ranges::equal(back, data));
        EXPECT_EQ(stream.data(), encoded);
        EXPECT_EQ(back.data(), decoded);
    }
    Bytes damaged = lhb.Encode(Noise(64), ENCODE::BRENHAL_CBC);
    // The last byte belongs to the payload, not the header. With the check on, the flip is
    // reported; with it off, all 64 bytes come back, damaged.
    damaged.back() ^= 1;
    EXPECT_EQ(FailureOf([&] { lhb.DecodeEx(damaged); }), "CHECKSUM_INCORRECT");
    EXPECT_EQ(lhb.DecodeEx(damaged, false).size(), 64u);
}

TEST(Codecs, BothFormsGiveBackWhatTheyWereGiven) {
    Vantorik key = KeyWithIV();
    ODF odf(key);
    LHB lhb(key);
    for (ENCODE encode : AllCiphers)
        for (size_t size : {0, 1, 15, 16, 17, 70000}) {
            Bytes data = Noise(size);
            EXPECT_EQ(odf.Decode(odf.Encode(data, encode)), data);
            EXPECT_EQ(lhb.Decode(lhb.Encode(data, encode), true), data);
            EXPECT_EQ(lhb.Decode(lhb.Encode(data, encode), false), data);
        }
}

TEST(Codecs, ContainerPacksWhatRepeats) {
    ODF odf{Vantorik(KeyText)};
    Bytes rows(100000);
    // The literal has 23 characters and a terminating zero, so i % 24 stays in range and the
    // pattern repeats every 24 bytes, zero included.
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i] = "{\"id\": 1, \"name\": \"\"}, "[i % 24];
    Bytes container = odf.Encode(rows, ENCODE::VANTORIK);
    // 100000 / 50 allows at most 1999 bytes, which only a packed payload can meet.
    EXPECT_LT(container.size(), rows.size() / 50);
    EXPECT_EQ(odf.Decode(container), rows);
    // The second argument is the largest size the reader accepts, and it is inclusive: exactly
    // 100000 passes, 99999 throws.
    EXPECT_EQ(odf.Decode(container, rows.size()), rows);
    EXPECT_THROW(odf.Decode(container, rows.size() - 1), Error) << "more than the reader would take";
}

TEST(Codecs, APackedStreamCannotFillTheMemory) {
    const Vantorik key = KeyWithIV();
    const Frame form{"LHB\x1a", [](Frame::Damage) {}};
    LHB lhb(key);
    // Sealed through Frame directly. The payload is 67108865 zero bytes, one more than 64 MiB, and
    // packs down to little. Both readers must refuse it even though they are told not to check the
    // payload.
    const Bytes packed = form.Seal(key, Bytes((64 << 20) + 1), ENCODE::BRENHAL_CBC, true);
    EXPECT_EQ(FailureOf([&] { lhb.Decode(packed, false); }), "INVALID_STREAM_LENGTH");
    EXPECT_EQ(FailureOf([&] { lhb.DecodeEx(packed, false); }), "INVALID_STREAM_LENGTH");
}

TEST(Codecs, AnotherKeyIsAnErrorAndNeverGarbage) {
    Bytes data = Noise(100);
    Bytes container = ODF(KeyWithIV()).Encode(data, ENCODE::VANTORIK);
    Bytes stream = LHB(KeyWithIV()).Encode(data, ENCODE::BRENHAL_CBC);
    // Both sides have the same IV and differ only in the key, so it is the key that the header
    // checksum catches. It is checked even where the caller turns the payload check off.
    ODF odf(KeyWithIV(OtherKey));
    LHB lhb(KeyWithIV(OtherKey));
    EXPECT_EQ(FailureOf([&] { odf.Decode(container); }), "HEADER_CHECKSUM_INCORRECT");
    EXPECT_EQ(FailureOf([&] { lhb.Decode(stream); }), "HEADER_CHECKSUM_INCORRECT");
    EXPECT_EQ(FailureOf([&] { lhb.Decode(stream, false); }), "HEADER_CHECKSUM_INCORRECT");

    Vantorik otherIV(KeyText);
    otherIV.SetIV(Noise(16, 9));
    // With the right key and a wrong IV the header is accepted, and only the payload checksum
    // reveals the mistake.
    EXPECT_EQ(FailureOf([&] { LHB(otherIV).Decode(stream); }), "CHECKSUM_INCORRECT");
}

TEST(Codecs, EveryFlippedBitIsNoticed) {
    Vantorik key = KeyWithIV();
    ODF odf(key);
    LHB lhb(key);
    Bytes data = Noise(40);
    Bytes container = odf.Encode(data, ENCODE::VANTORIK);
    Bytes stream = lhb.Encode(data, ENCODE::BRENHAL_CBC);
    for (size_t bit = 0; bit < container.size() * 8; ++bit) {
        // Bit 13, for example, is byte 1 with mask 1 << 5 = 32. The same XOR after the check
        // restores the byte, so exactly one bit is wrong at a time.
        container[bit / 8] ^= 1 << bit % 8;
        EXPECT_NE(FailureOf([&] { odf.Decode(container); }), "") << "bit " << bit;
        container[bit / 8] ^= 1 << bit % 8;
    }
    for (size_t bit = 0; bit < stream.size() * 8; ++bit) {
        stream[bit / 8] ^= 1 << bit % 8;
        EXPECT_NE(FailureOf([&] { lhb.Decode(stream); }), "") << "bit " << bit;
        stream[bit / 8] ^= 1 << bit % 8;
    }
    // Every truncation counts, from the empty file to one that lacks only its last byte.
    for (size_t size = 0; size < container.size(); ++size)
        EXPECT_NE(FailureOf([&] { odf.Decode(ByteView(container).first(size)); }), "") << size << " bytes";
}

// Keys that ship with a program are no secret, so damaged files may well be signed: the fuzzer signs its
// headers.
TEST(Codecs, SignedNonsenseNeitherCrashesNorAllocatesWithoutBound) {
    // The checksum covers bytes 0 to 39 and is stored in the eight after them, 40 to 47. These
    // numbers must follow the header layout, or the rounds below would be turned away at the
    // header and test nothing behind it.
    constexpr size_t HeaderChecksumAt = 40, HeaderSize = 48;
    Vantorik key = KeyWithIV();
    ODF odf(key);
    LHB lhb(key);
    std::mt19937 random(20240607);
    for (int round = 0; round < 20000; ++round) {
        Bytes data(random() % 400, static_cast<uint8_t>(random()));
        bool container = random() % 2;
        Bytes file = container ? odf.Encode(data, AllCiphers[random() % 6])
                               : lhb.Encode(data, AllCiphers[random() % 6]);
        for (int changes = random() % 4; changes > 0; --changes) {
            // About half of the changes are aimed at the signed header fields, where sizes and
            // flags do the most harm; the others fall anywhere in the file.
            size_t at = random() % (random() % 2 ? HeaderChecksumAt : file.size());
            file[at] = static_cast<uint8_t>(random());
        }
        if (random() % 8 == 0)
            file.resize(random() % (file.size() + 20));
        // A file cut below 48 bytes has no room for a signature and is tried as it is.
        if (file.size() >= HeaderSize) {
            if (random() % 4 == 0)
                file[6] = 3;  // says that the payload is packed
            Vantorik::Block checksum = key.Sign({{file.data(), HeaderChecksumAt}});
            std::copy_n(checksum.begin(), HeaderSize - HeaderChecksumAt, file.begin() + HeaderChecksumAt);
        }
        try {
            Bytes result = container ? odf.Decode(file) : lhb.Decode(file, random() % 2);
            // Either outcome is fine, a result or a gk::Error, but a result may hold no more than
            // 255 bytes for each byte of the file.
            EXPECT_LE(result.size(), file.size() * 255);
        } catch (const Error&) {
        }
    }
}

}  // namespace
}  // namespace gk
