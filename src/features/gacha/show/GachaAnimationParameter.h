#pragma once

#include "data/api/Gacha.h"

namespace N7::Gacha {

enum class GachaCardRarity { N = 1, R, SR, MR, SSR, UR };

// What the show needs to know of a draw.
struct GachaAnimationParameter {
    struct Item {
        AnimationItemData drawn;
        int initialRarity = 1, rarity = 1;  // as in GachaCardRarity; an accessory's SSR is 4
        int64_t imageId = 0, characterId = 0;
        std::string name;  // a card's nickname

        bool Is(GachaCardRarity wanted) const { return rarity == static_cast<int>(wanted); }
    };

    GachaAnimationParameter() = default;
    // What is neither card nor accessory is left out.
    explicit GachaAnimationParameter(const GachaResultData& result);

    // 1 to 5: MR and SSR look alike.
    static int DisplayLevel(int rarity) { return std::min(rarity <= 4 ? rarity : rarity - 1, 5); }

    std::vector<Item> items;
    int EffectGodTreeEffect = 1;                            // 1 to 3
    int EffectGodTreeColorEffect = 1, colorAfterIndex = 1;  // 1 to 4
};

}  // namespace N7::Gacha
