#pragma once

#include <cstdint>
#include <random>
#include <stdexcept>
#include <string_view>

namespace server {

// All of the server's luck, as `call.game.dice`. Not for secrets.
//
//     const Odds& drawn = dice.Pick(odds, &Odds::weight);
class Dice {
public:
    Dice();  // different each time
    void Seed(uint64_t seed, std::string_view purpose = "", uint32_t round = 0);

    // Both ends included.
    int64_t Between(int64_t lowest, int64_t highest);
    // True with this probability, from 0 to 1.
    bool Chance(double probability);

    // One of the rows, each as likely as its whole-numbered weight. Throws when none has any.
    template <class Rows, class Row, class Weight>
    const Row& Pick(const Rows& rows, Weight Row::*weight) {
        int64_t total = 0;
        for (const Row& row : rows)
            total += row.*weight;
        int64_t rest = Between(1, total);
        for (const Row& row : rows)
            if ((rest -= row.*weight) <= 0)
                return row;
        throw std::logic_error("a weight is negative");
    }

private:
    std::mt19937_64 bits;
};

}  // namespace server
