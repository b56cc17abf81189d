/*
 * Measures enciphering, deciphering and the encoding and decoding of streams against direct calls
 * to OpenSSL. Each benchmark prepares its data, key and output buffer before the loop and hands
 * two functions to Compare, which runs them one after the other in every turn. Only the first
 * one's time is reported as the benchmark's own; the second shows up in the ratio.
 */
#include <benchmark/benchmark.h>
#include <openssl/evp.h>

#include <chrono>

#include "gk/LHB.h"

// Each benchmark does its work and OpenSSL's bare part of it in turns, and reports "ofFloor": the floor's
// time as a share of ours. The goal is 0.8 or more.
namespace {

using Clock = std::chrono::steady_clock;

gk::Vantorik Key() {
    gk::Vantorik key("0123456789abcdef");
    key.SetIV(gk::AsBytes("fedcba9876543210"));
    return key;
}

// Writes exactly as many bytes as it reads, so the target must be as long as the source.
void Cipher(const EVP_CIPHER* cipher, bool encrypt, const gk::Bytes& from, gk::Bytes& to) {
    static const uint8_t key[32] = {};
    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    int size = 0;
    // The 32 bytes serve as the key, and the first 16 of them as the initial vector.
    EVP_CipherInit_ex(context, cipher, nullptr, key, key, encrypt);
    // Without padding the input has to be a multiple of 16 bytes. The update then puts out every
    // block, and no final call is needed.
    EVP_CIPHER_CTX_set_padding(context, 0);
    EVP_CipherUpdate(context, to.data(), &size, from.data(), static_cast<int>(from.size()));
    EVP_CIPHER_CTX_free(context);
}

void Sign(const gk::Bytes& from) {
    static const uint8_t key[32] = {};
    uint8_t result[32];
    size_t size = sizeof result;
    EVP_Q_mac(nullptr, "HMAC", nullptr, "SHA256", nullptr, key, sizeof key, from.data(), from.size(), result,
              size, &size);
}

template <class Work, class Floor>
void Compare(benchmark::State& state, Work work, Floor floor) {
    Clock::duration ours{}, bare{};
    for (auto _ : state) {
        auto start = Clock::now();
        work();
        auto middle = Clock::now();
        floor();
        auto end = Clock::now();
        ours += middle - start;
        bare += end - middle;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.SetBytesProcessed(state.iterations() * state.range(0));
    // The floor stands on top here, so higher is better: 8 ms of OpenSSL beside 10 ms of ours
    // gives 0.8.
    state.counters["ofFloor"] = static_cast<double>(bare.count()) / static_cast<double>(ours.count());
}

void Encrypt(benchmark::State& state) {
    gk::Bytes data(state.range(0), 7), out(data.size());
    gk::Vantorik key = Key();
    Compare(
        state, [&] { benchmark::DoNotOptimize(key.Encrypt(data, gk::ENCODE::BRENHAL_CBC)); },
        [&] { Cipher(EVP_aes_256_cbc(), true, data, out); });
}

void Decrypt(benchmark::State& state) {
    gk::Bytes data(state.range(0), 7), out(data.size());
    gk::Vantorik key = Key();
    Compare(
        state, [&] { benchmark::DoNotOptimize(key.Decrypt(data, gk::ENCODE::BRENHAL_CBC)); },
        [&] { Cipher(EVP_aes_256_cbc(), false, data, out); });
}

// The stream is encoded once before the loop. The floor only deciphers and does not sign, to match
// a decoding told not to check.
void DecodeStreamUnchecked(benchmark::State& state) {
    gk::Bytes data(state.range(0), 7), out(data.size());
    gk::LHB lhb(Key());
    gk::Bytes stream = lhb.Encode(data, gk::ENCODE::BRENHAL_CBC);
    Compare(
        state, [&] { benchmark::DoNotOptimize(lhb.Decode(stream, false)); },
        [&] { Cipher(EVP_aes_256_cbc(), false, data, out); });
}

void EncodeStream(benchmark::State& state) {
    gk::Bytes data(state.range(0), 7), out(data.size());
    gk::LHB lhb(Key());
    Compare(
        state, [&] { benchmark::DoNotOptimize(lhb.Encode(data, gk::ENCODE::BRENHAL_CBC)); },
        [&] {
            // Encoding is set against both parts, a signature over the plain data and its
            // encryption.
            Sign(data);
            Cipher(EVP_aes_256_cbc(), true, data, out);
        });
}

// The small size brings out the fixed cost of a call, the large one the speed per byte. All sizes
// are multiples of 16, as Cipher needs.
BENCHMARK(Encrypt)->Arg(4096)->Arg(1 << 20)->UseManualTime();
BENCHMARK(Decrypt)->Arg(4096)->Arg(1 << 20)->UseManualTime();
BENCHMARK(EncodeStream)->Arg(1 << 16)->Arg(1 << 20)->UseManualTime();
BENCHMARK(DecodeStreamUnchecked)->Arg(1 << 16)->Arg(1 << 20)->UseManualTime();

}  // namespace
