#pragma once

#include <string_view>
#include <vector>

#include "data/master/BaseMasterData.h"
#include "data/rules/BattleTypes.h"
#include "engine/draw/Sprite.h"

namespace N7::Utils {

// What all screens show alike: signs of elements, rarities, currencies and characters, and the record behind
// a reward.
struct ResourceUtil {
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;

    enum class Size : int32_t { None, S, M, L, CS };
    struct OnOffImage {
        engine::Sprite On, Off;
        RECORD(OnOffImage, On, Off)
    };

    static engine::Sprite GetItemSprite(int64_t id);
    static engine::Sprite GetBraveCoinPointIcon() { return GetItemSprite(10003); }
    static engine::Sprite GetAdventureIcon(int64_t /*adventureId*/) { return GetItemSprite(10006); }
    static engine::Sprite GetCardBackGroundIcon() { return GetItemSprite(10007); }
    static engine::Sprite GetQuorinPointIcon() { return GetItemSprite(10008); }
    static engine::Sprite GetHyakkaSeedIcon() { return GetItemSprite(90001); }
    static engine::Sprite GetClubWorkingOrderIcon(Data::ItemRarity rarity);
    static engine::Sprite GetClubWorkingOrderIcon(int rarity);

    static engine::Sprite GetBillingPointIcon();
    static engine::Sprite GetGameCoinPointIcon();
    static engine::Sprite GetStaminaIcon();
    static engine::Sprite GetNotFoundTexture();
    static engine::Sprite GetBillingShopItemBg();
    static engine::Sprite GetGameCoinShopItemBg();
    static engine::Sprite GetBraveCoinShopItemBg();
    static engine::Sprite GetHyakkaSeedBg();

    // These throw std::out_of_range for an index without a picture.
    static engine::Sprite GetCardRarityIcon(int index);
    static engine::Sprite GetAccessoryRarityIcon(int index);
    static engine::Sprite GetRarityIcon(Data::CardRarity rarity);
    static engine::Sprite GetRarityIcon(Data::AccessoryRarity rarity);
    static engine::Sprite GetElementIcon(int index, Size size);
    static engine::Sprite GetElementIcon(Data::Element element, Size size);

    // Two empty ones for who has none.
    static OnOffImage GetCharacterOnOffIcon(PlayerCharaType type);
    static OnOffImage GetCharacterOnOffIcon(int index);
    static engine::Sprite GetBraveIcon(int64_t imageId);      // or the one of number 0
    static engine::Sprite GetCharacterNameImage(int64_t id);  // may be empty
    static void UnloadAll();

    // What a reward is: a row of its table, or one made up for currencies. A missing row is as in
    // MasterDataStore.
    static Data::Row<Data::BaseMasterData> ConvertToMasterData(Data::ItemCategory contentType,
                                                               int64_t masterId);
    static Data::Row<Data::BaseMasterData> ConvertToMasterData(std::string_view contentType,
                                                               int64_t masterId);
    static Data::Row<Data::BaseMasterData> ConvertToMasterData(int contentType, int64_t masterId);
    static std::string GetItemName(const Data::BaseMasterData* data);
};

ENUM_NAMES(ResourceUtil::Size, None, S, M, L, CS)

// The pictures behind ResourceUtil, as content/resources/ResourceUtilStore.json lists them.
struct ResourceUtilStore {
    engine::Sprite billingIcon, gameCoinIcon, notFondTexture, staminaIcon;
    engine::Sprite billingShopItemBg, gameCoinShopItemBg, braveCoinShopItemBg, hyakkaSeedShopItemBg;
    std::vector<engine::Sprite> cardDetailBg;  // R, SR, MR
    std::vector<engine::Sprite> rarityIcons, accessoryRarityIcons, itemRarityIcons;
    std::vector<engine::Sprite> elementIcons, element_M_Icons, element_S_Icons, element_CS_Icons;
    std::vector<ResourceUtil::OnOffImage> characterOnOffIcons;  // the first is character 1
    std::vector<engine::Sprite> exchangePointBonusIcons;
    ResourceUtil::OnOffImage productSealIcons;
    RECORD(ResourceUtilStore, billingIcon, gameCoinIcon, notFondTexture, staminaIcon, billingShopItemBg,
           gameCoinShopItemBg, braveCoinShopItemBg, hyakkaSeedShopItemBg, cardDetailBg, rarityIcons,
           accessoryRarityIcons, itemRarityIcons, elementIcons, element_M_Icons, element_S_Icons,
           element_CS_Icons, characterOnOffIcons, exchangePointBonusIcons, productSealIcons)

    // Read on first use, and again after Unload().
    static const ResourceUtilStore& Instance();
    static void Unload();
};

}  // namespace N7::Utils
