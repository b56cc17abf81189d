#include "features/gacha/show/GachaAnimationParameter.h"

#include <algorithm>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"

namespace N7::Gacha {

using namespace Data;

namespace {

int IndexOf(int cardRarity) {
    return ConstsSettings::Rarity2Index(static_cast<CardRarity>(cardRarity)) + 1;
}

GachaAnimationParameter::Item Describe(const AnimationItemData& drawn) {
    GachaAnimationParameter::Item item{drawn};
    item.initialRarity = drawn.initial_rarity_kind == 349 ? 2 : IndexOf(drawn.initial_rarity_kind);
    if (drawn.IsCard()) {
        const auto card = MasterDataStore::GetCardData(drawn.master_id);
        item.rarity = IndexOf(card->rarity);
        item.imageId = card->image_id;
        item.characterId = card->character_id;
        item.name = card->nickname.value_or("");
    } else {
        const auto charm = MasterDataStore::GetAccessoryData(drawn.master_id);
        item.rarity = ConstsSettings::Rarity2Index(charm->rarity) + 1;
        item.imageId = charm->unique_id;
        item.name = charm->name.value_or("");
    }
    return item;
}

}  // namespace

GachaAnimationParameter::GachaAnimationParameter(const GachaResultData& result)
    : EffectGodTreeEffect(std::clamp(result.animation.back_effect, 1, 3)),
      EffectGodTreeColorEffect(std::clamp(result.animation.color_before, 1, 4)),
      colorAfterIndex(std::clamp(result.animation.color_after, 1, 4)) {
    for (const AnimationItemData& drawn : result.items)
        if (drawn.IsCard() || drawn.IsAccessory())
            items.push_back(Describe(drawn));
}

}  // namespace N7::Gacha
