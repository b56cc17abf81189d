#pragma once

#include "battle/flow/BattleLoadList.h"
#include "engine/scene/Routine.h"

namespace Battle {

// Loads the pictures and sounds of a battle, one in each frame. With plain views nothing is loaded, but the
// frames pass all the same: the battle's clock runs meanwhile, and its course must not depend on its views.
struct BattleResources {
    static void UnloadMenus();
    static void AddCueSheets();

    // What the first picture needs. Throws engine::DataError when a bundle is missing.
    static engine::Routine LoadBundles(std::vector<std::string> bundles);
    static void VoiceSetting(const std::vector<std::string>& sheets);
    static engine::Routine PreloadAssets(std::vector<BattleLoadList::Picture> sprites);
    // What is needed later, while the battle runs already. What is missing is only logged.
    static engine::Routine PreloadHeavyAssets(N7::Data::BattleDeck deck, BattleLoadList list);
};

}  // namespace Battle
