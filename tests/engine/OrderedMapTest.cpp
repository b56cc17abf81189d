/*
 * Runs an ordered map through thousands of random changes beside a standard map, which knows the
 * right values, and a vector, which knows the right order. After each step the key just used and
 * the size are compared, and at the end the whole order.
 */
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "engine/base/OrderedMap.h"

// Against a plain map and a list of its keys, under any mix of changes.
TEST(OrderedMap, FindsWhatItHoldsInTheOrderInWhichItCame) {
    engine::OrderedMap<int64_t, int> map;
    std::map<int64_t, int> values;
    std::vector<int64_t> order;
    std::mt19937 random(7);
    for (int step = 0; step < 20000; ++step) {
        // Just 300 different keys, so that many steps meet one that is already there. All are
        // multiples of 1000, which leaves 1 as a key that is never held.
        const int64_t key = static_cast<int64_t>(random() % 300) * 1000;
        // About one step in a thousand clears everything. Of the others a third erase and two
        // thirds write.
        switch (random() % 1000 ? random() % 3 : 3) {
            case 0:
                EXPECT_EQ(map.erase(key), values.erase(key) == 1);
                std::erase(order, key);
                break;
            case 1:
            case 2:
                // Overwriting leaves a key in its place, whereas one that was erased and comes
                // back goes to the end.
                if (!map.contains(key))
                    order.push_back(key);
                map[key] = values[key] = step;
                break;
            case 3:
                map.clear();
                values.clear();
                order.clear();
                map.reserve(random() % 100);
        }
        const auto found = map.find(key);
        ASSERT_EQ(found != map.end(), values.contains(key));
        if (found != map.end()) {
            ASSERT_EQ(found->second, values[key]);
        }
        ASSERT_EQ(map.size(), order.size());
    }
    // Makes sure that a late clear has not left too little for the comparison of the order.
    ASSERT_GT(order.size(), 50);
    for (size_t i = 0; i < order.size(); ++i)
        EXPECT_EQ((map.begin() + i)->first, order[i]);
    EXPECT_THROW(map.at(1), std::out_of_range);
}
