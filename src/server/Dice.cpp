/*
 * Draws random numbers from one generator, which starts from the system's randomness or, after
 * Seed, from given values. Every draw moves it on, so equal results need the same seed and the
 * same draws in the same order.
 */
#include "server/Dice.h"

#include <array>
#include <bit>
#include <vector>

namespace server {

Dice::Dice() {
    std::random_device source;
    bits.seed(uint64_t{source()} << 32 | source());
}

void Dice::Seed(uint64_t seed, std::string_view purpose, uint32_t round) {
    std::vector<uint32_t> numbers{static_cast<uint32_t>(seed), static_cast<uint32_t>(seed >> 32), round};
    numbers.insert(numbers.end(), purpose.begin(), purpose.end());
    std::array<uint32_t, 2> mixed;
    std::seed_seq(numbers.begin(), numbers.end()).generate(mixed.begin(), mixed.end());
    bits.seed(std::bit_cast<uint64_t>(mixed));
}

int64_t Dice::Between(int64_t lowest, int64_t highest) {
    // Pick relies on this throw: rows whose weights add up to 0 ask for Between(1, 0).
    if (lowest > highest)
        throw std::logic_error("there is nothing to choose from");
    return std::uniform_int_distribution(lowest, highest)(bits);
}

bool Dice::Chance(double probability) {
    // The draw lies below 1, so a probability of 0 is never true and 1 always is.
    return std::uniform_real_distribution(0.0, 1.0)(bits) < probability;
}

}  // namespace server
