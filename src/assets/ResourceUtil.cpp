/*
 * Answers two questions for the screens: which picture stands for a thing, and which record lies
 * behind a reward. Pictures come from the store read out of JSON, from the item images by number,
 * or from a path built with a number. ConvertToMasterData picks the table by category and makes up
 * an item where there is no table to ask, so that GetItemName and the screens can treat both
 * alike. The store is shared, is read at the first request and goes away with UnloadAll.
 */
#include "assets/ResourceUtil.h"

#include "app/text/EnumUtil.h"
#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "data/master/AdventureTables.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/master/GachaTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace N7::Utils {

using namespace Data;
using engine::Sprite;
using IDs = TextData::IDs;

namespace {

// Null until the first use and again after Unload.
engine::Global<std::unique_ptr<const ResourceUtilStore>> instance;

const ResourceUtilStore& Store() {
    return ResourceUtilStore::Instance();
}

// Builds an item that is in no table. Only the picture and the name differ between such items: the
// id is 1 for all of them, so it can't tell them apart.
Row<BaseMasterData> MadeUp(int64_t image, std::optional<std::string> name) {
    auto item = engine::MakeShared<MasterItemData>();
    item->id = 1;
    item->image_id = image;
    item->name = std::move(name);
    return item;
}

// Takes the name from the text data at the time of the call.
Row<BaseMasterData> MadeUp(int64_t image, IDs name) {
    return MadeUp(image, TextData::Get(name).text);
}

}  // namespace

const ResourceUtilStore& ResourceUtilStore::Instance() {
    // Creates the store once; later calls only hand out the reference.
    if (!*instance)
        *instance = std::make_unique<const ResourceUtilStore>(
            engine::FromJson<ResourceUtilStore>(engine::Content::Read("resources/ResourceUtilStore.json")));
    return **instance;
}

// References from Instance() end here, so none may be held across this call. The getters return
// sprites by value for that reason among others.
void ResourceUtilStore::Unload() {
    instance->reset();
}

// --- Pictures

Sprite ResourceUtil::GetItemSprite(int64_t id) {
    return GameResourceManager::Instance()->GetItemImage(id);
}

// The four pictures have neighbouring numbers: R is 10202, SR 10203 and SSR 10204, while any other
// rarity gets 10201.
Sprite ResourceUtil::GetClubWorkingOrderIcon(ItemRarity rarity) {
    switch (rarity) {
        case ItemRarity::R:
            return GetItemSprite(10202);
        case ItemRarity::SR:
            return GetItemSprite(10203);
        case ItemRarity::SSR:
            return GetItemSprite(10204);
        default:
            return GetItemSprite(10201);
    }
}

// The number isn't checked, as one that names no rarity ends in the default picture.
Sprite ResourceUtil::GetClubWorkingOrderIcon(int rarity) {
    return GetClubWorkingOrderIcon(static_cast<ItemRarity>(rarity));
}

Sprite ResourceUtil::GetBillingPointIcon() {
    return Store().billingIcon;
}

Sprite ResourceUtil::GetGameCoinPointIcon() {
    return Store().gameCoinIcon;
}

Sprite ResourceUtil::GetStaminaIcon() {
    return Store().staminaIcon;
}

Sprite ResourceUtil::GetNotFoundTexture() {
    return Store().notFondTexture;
}

Sprite ResourceUtil::GetBillingShopItemBg() {
    return Store().billingShopItemBg;
}

Sprite ResourceUtil::GetGameCoinShopItemBg() {
    return Store().gameCoinShopItemBg;
}

Sprite ResourceUtil::GetBraveCoinShopItemBg() {
    return Store().braveCoinShopItemBg;
}

Sprite ResourceUtil::GetHyakkaSeedBg() {
    return Store().hyakkaSeedShopItemBg;
}

Sprite ResourceUtil::GetCardRarityIcon(int index) {
    return Store().rarityIcons.at(index);
}

Sprite ResourceUtil::GetAccessoryRarityIcon(int index) {
    return Store().accessoryRarityIcons.at(index);
}

// The enum's value is not the position in the list, so Rarity2Index has to translate it first. The
// same goes for accessories, which have their own list.
Sprite ResourceUtil::GetRarityIcon(CardRarity rarity) {
    return GetCardRarityIcon(ConstsSettings::Rarity2Index(rarity));
}

Sprite ResourceUtil::GetRarityIcon(AccessoryRarity rarity) {
    return GetAccessoryRarityIcon(ConstsSettings::Rarity2Index(rarity));
}

Sprite ResourceUtil::GetElementIcon(int index, Size size) {
    switch (size) {
        case Size::S:
            return Store().element_S_Icons.at(index);
        case Size::M:
            return Store().element_M_Icons.at(index);
        case Size::CS:
            return Store().element_CS_Icons.at(index);
        // None and L share the icons without a size in their name.
        default:
            return Store().elementIcons.at(index);
    }
}

Sprite ResourceUtil::GetElementIcon(Element element, Size size) {
    // Elements count from 1 and the lists from 0, so element 3 takes index 2. An element of value
    // 0 becomes -1, which at() turns into a huge index and answers with std::out_of_range.
    return GetElementIcon(static_cast<int>(element) - 1, size);
}

ResourceUtil::OnOffImage ResourceUtil::GetCharacterOnOffIcon(PlayerCharaType type) {
    // Character 1 is at index 0. A type of 0 becomes -1, which the other overload answers with an
    // empty pair.
    return GetCharacterOnOffIcon(static_cast<int>(type) - 1);
}

ResourceUtil::OnOffImage ResourceUtil::GetCharacterOnOffIcon(int index) {
    const auto& icons = Store().characterOnOffIcons;
    // Checks the range itself instead of using at(), because a character without icons is an
    // ordinary case. std::ssize is signed, which keeps the comparison with an int right.
    return index >= 0 && index < std::ssize(icons) ? icons[index] : OnOffImage();
}

Sprite ResourceUtil::GetBraveIcon(int64_t imageId) {
    // Four digits: 12 gives brave_system_0012, and the fallback is brave_system_0000.
    constexpr auto location = "Textures/Bravesystem/brave_system_{0:0000}";
    const Sprite own = Sprite::Find(Format(location, imageId));
    return own ? own : Sprite::Find(Format(location, 0));
}

Sprite ResourceUtil::GetCharacterNameImage(int64_t id) {
    // Two digits here: 7 gives charaName_07. There is no fallback, so callers must allow for an
    // empty sprite.
    return Sprite::Find(Format("Textures/GachaCharacterName/Tex_gachaMaterial_charaName_{0:00}", id));
}

void ResourceUtil::UnloadAll() {
    ResourceUtilStore::Unload();
}

// --- Records

Row<BaseMasterData> ResourceUtil::ConvertToMasterData(ItemCategory contentType, int64_t masterId) {
    using Tables = MasterDataStore;
    // Most categories are looked up by masterId in their own table. The currencies, points and
    // small, middle and big evolution items ignore it or use it only to choose a picture.
    switch (contentType) {
        case ItemCategory::Card:
            return Tables::GetCardData(masterId);
        case ItemCategory::Accessory:
            return Tables::GetAccessoryData(masterId);
        case ItemCategory::EnhancementItem:
            return Tables::GetEnhancementItemData(masterId);
        case ItemCategory::EvolutionItem:
            return Tables::GetEvolutionItemData(masterId);
        case ItemCategory::StaminaItem:
            return Tables::GetStaminaItemData(masterId);
        case ItemCategory::RoomItem:
            return Tables::GetRoomItemData(masterId);
        case ItemCategory::GameCoinPoint:
        case ItemCategory::FriendPoint:
        case ItemCategory::BillingPoint:
        case ItemCategory::BraveCoin:
            // The category alone decides which currency it is; masterId plays no part.
            return MasterItemData::Currency(contentType);
        case ItemCategory::GachaTicket:
            // A ticket missing from its table becomes an item with picture 0 and an empty name, so
            // this case doesn't pass the missing row on.
            if (auto ticket = Tables::GetGachaTicketData(masterId))
                return ticket;
            return MadeUp(0, "");
        case ItemCategory::AdventureBook:
            return Tables::GetAdventureData(masterId);
        case ItemCategory::StackEventPoint:
            // Points 101 to 103 have pictures of their own, 11001 to 11003: 10900 + 102 is 11002.
            // All others share 11000.
            return MadeUp(masterId >= 101 && masterId <= 103 ? 10900 + masterId : 11000, IDs::EventPt);
        case ItemCategory::BraveSystem:
            return Tables::GetBraveSystemComponent(masterId);
        case ItemCategory::BundleAdventureBook:
            return Tables::GetBundleAdventureData(masterId);
        case ItemCategory::ExchangePoint:
            // The same picture number that GetQuorinPointIcon uses.
            return MadeUp(10008, IDs::Exchange_Point);
        case ItemCategory::EvolutionItemSmall:
            // These three carry a picture but no name at all, so whoever reads the name directly
            // must expect an empty optional.
            return MadeUp(20061, std::nullopt);
        case ItemCategory::EvolutionItemMiddle:
            return MadeUp(20062, std::nullopt);
        case ItemCategory::EvolutionItemBig:
            return MadeUp(20063, std::nullopt);
        case ItemCategory::ClubWoirkingOrder:
            return Tables::GetClubWorkingOrder(masterId);
        case ItemCategory::AutoClearTicket:
            return Tables::GetAutoClearTicketData(masterId);
        case ItemCategory::BuffItem:
            return Tables::GetBuffItemData(masterId);
        case ItemCategory::InstantStaminaItem:
            return Tables::GetInstantStaminaItemData(masterId);
        case ItemCategory::BingoOpenItem:
            return Tables::GetBingoOpenItemData(masterId);
        case ItemCategory::EventItem:
            return Tables::GetEventItemData(masterId);
        case ItemCategory::RecordTitle:
            return MadeUp(90002, IDs::Menu_RecordTitle);
        default:
            // An unknown category is logged and still yields an item, so one odd reward doesn't
            // leave the caller without a record.
            engine::LogError(Format("Invalid ItemCategory![{0}]", contentType));
            return MadeUp(0, IDs::BillingItem);
    }
}

// Both this and the overload for numbers turn their argument into the enum and leave the choice to
// the first one.
Row<BaseMasterData> ResourceUtil::ConvertToMasterData(std::string_view contentType, int64_t masterId) {
    return ConvertToMasterData(ToEnum<ItemCategory>(contentType), masterId);
}

Row<BaseMasterData> ResourceUtil::ConvertToMasterData(int contentType, int64_t masterId) {
    return ConvertToMasterData(ToEnum<ItemCategory>(contentType), masterId);
}

// Tries the record types that have a name here, one after the other. Made-up items are
// MasterItemData and are caught by the third test. Null fails every cast and, like a record of any
// other type, gives an empty text.
std::string ResourceUtil::GetItemName(const BaseMasterData* data) {
    if (const auto* card = dynamic_cast<const MasterCardData*>(data))
        return OrEmpty(card->name);
    if (const auto* accessory = dynamic_cast<const MasterAccessoryData*>(data))
        return OrEmpty(accessory->name);
    if (const auto* item = dynamic_cast<const MasterItemData*>(data))
        return OrEmpty(item->name);
    return "";
}

}  // namespace N7::Utils
