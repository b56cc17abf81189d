#pragma once

#include <vector>

#include "data/player/AccessoryData.h"
#include "data/player/CardData.h"

// A player's cards and charms for the tests of decks, with costs and strengths of their own.
namespace collection {

enum Card : int64_t {
    Red = 1,   // character 1, with a supporter's slot and two for charms
    Yellow,    // character 3, the same
    Violet,    // character 8, with a supporter's slot
    Green,     // character 4
    Blue,      // character 6; costs one more than Red can carry
    OtherRed,  // character 1 again, nearly as strong as Red
    Scarlet,   // character 5; costs just what Red can carry
    Ultra,     // character 2, UR, with all slots
    Younger,   // character 2 again
    Assist,
    OtherAssist,
};
enum Charm : int64_t { RedBell = 1, RedShell, YellowGlass, BlueDoll };

inline std::vector<N7::Data::CardData> Cards() {
    struct Row {
        int64_t id, masterId;
        int strength, cost;
    };
    std::vector<N7::Data::CardData> cards;
    for (const Row& row : {Row{Red, 300013, 1000, 9},
                           {Yellow, 200033, 900, 8},
                           {Violet, 300081, 800, 7},
                           {Green, 100040, 700, 4},
                           {Blue, 200060, 600, 11},
                           {OtherRed, 100012, 990, 9},
                           {Scarlet, 100050, 500, 10},
                           {Ultra, 400024, 100, 12},
                           {Younger, 100020, 50, 12},
                           {Assist, 100180, 40, 5},
                           {OtherAssist, 100181, 10, 5}}) {
        auto& card = cards.emplace_back(row.id, row.masterId, 1);
        card.hit_point = row.strength;
        card.attack = row.strength / 10;
        card.cost = row.cost;
        card.support_point = 10;
    }
    return cards;
}

inline std::vector<N7::Data::AccessoryData> Charms() {
    std::vector<N7::Data::AccessoryData> charms{{RedBell, 1}, {RedShell, 5}, {YellowGlass, 4}, {BlueDoll, 2}};
    for (auto& charm : charms) {
        charm.hit_point = 10 * static_cast<int>(charm.id);
        charm.attack = 0;
        charm.cost = 1;
    }
    return charms;
}

}  // namespace collection
