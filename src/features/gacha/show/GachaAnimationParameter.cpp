/*
 * Turns the raw result of a draw into what the show reads: bounded tree effects and a list of
 * items with rarity, picture, character and name. The constructor clamps the effects and keeps
 * cards and accessories in their drawn order. Describe looks each one up in the master tables and
 * falls back to a dummy row if none is found.
 */
#include "features/gacha/show/GachaAnimationParameter.h"

#include <algorithm>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Log.h"

namespace N7::Gacha {

using namespace Data;

namespace {

// One is added so that the result counts from 1, as GachaCardRarity does.
int IndexOf(int cardRarity) {
    return ConstsSettings::Rarity2Index(static_cast<CardRarity>(cardRarity)) + 1;
}

// These stand in while the master tables are not loaded.
Row<MasterCardData> GetDummyMasterCardData() {
    const auto card = engine::MakeShared<MasterCardData>();
    card->character_id = 14;
    card->rarity = static_cast<int>(CardRarity::SR);
    return card;
}

Row<MasterAccessoryData> GetDummyMasterAccessoryData() {
    const auto charm = engine::MakeShared<MasterAccessoryData>();
    charm->rarity = static_cast<decltype(charm->rarity)>(100);
    return charm;
}

GachaAnimationParameter::Item Describe(const AnimationItemData& drawn) {
    GachaAnimationParameter::Item item{drawn};
    // This is the rarity the lantern shows first; the real one comes from the master row below, so
    // the two can differ.
    item.initialRarity = drawn.initial_rarity_kind == 349 ? 2 : IndexOf(drawn.initial_rarity_kind);
    if (drawn.IsCard()) {
        const auto row = MasterDataStore::GetCardData(drawn.master_id);
        const auto card = row ? row : GetDummyMasterCardData();
        item.rarity = IndexOf(card->rarity);
        item.imageId = card->image_id;
        item.characterId = card->character_id;
        item.name = card->nickname.value_or("");
    } else {
        const auto row = MasterDataStore::GetAccessoryData(drawn.master_id);
        const auto charm = row ? row : GetDummyMasterAccessoryData();
        item.rarity = ConstsSettings::Rarity2Index(charm->rarity) + 1;
        item.imageId = charm->unique_id;
        item.name = charm->name.value_or("");
    }
    return item;
}

}  // namespace

// The show builds indexes and picture names from these, so they are held in range: a back_effect
// of 0 becomes 1, and 7 becomes 3.
GachaAnimationParameter::GachaAnimationParameter(const GachaResultData& result)
    : EffectGodTreeEffect(std::clamp(result.animation.back_effect, 1, 3)),
      EffectGodTreeColorEffect(std::clamp(result.animation.color_before, 1, 4)),
      colorAfterIndex(std::clamp(result.animation.color_after, 1, 4)) {
    // The list can end up shorter than the result, or empty.
    for (const AnimationItemData& drawn : result.items)
        if (drawn.IsCard() || drawn.IsAccessory())
            items.push_back(Describe(drawn));
        else
            engine::LogWarning("Left out of the show: " + drawn.ToString());
}

}  // namespace N7::Gacha
