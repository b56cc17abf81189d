/*
 * Fills the thumbnails for rows that mostly are not cards. ItemThumbnail takes any row and sorts
 * it by its dynamic type, while the other widgets take one kind of row each and expect it to be
 * present. PictureOf chooses the sprite for ItemThumbnail and ClubWorkingOrderThumbnail, so an
 * order looks up its icon the same way in both. Each Create makes the widget from its own prefab,
 * and SetData fills it afterwards.
 */
#include "features/common/ItemThumbnails.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/AdventureTables.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/player/ItemData.h"
#include "engine/base/Log.h"
#include "features/common/ThumbnailParts.h"

using namespace N7;
using namespace N7::Data;
using N7::Utils::ResourceUtil;
using ThumbnailParts::Make;

COMPONENT(ItemThumbnail)
COMPONENT(EnhancementItemThumbnail)
COMPONENT(BuffItemThumbnail)
COMPONENT(InstantStaminaItemThumbnail)
COMPONENT(ClubWorkingOrderThumbnail)

namespace {

// Record titles share this one picture; their own image_id is not used.
constexpr int64_t recordTitleImage = 90002;

// Gives null if the row is of another type, so callers can test and use the result in one step.
template <class T>
const T* As(const BaseMasterData& record) {
    return dynamic_cast<const T*>(&record);
}

// Special kinds are tested first, and the rest fall through to image_id. Adventures are looked up
// by their own id and orders by rarity, so for these image_id has no effect.
engine::Sprite PictureOf(const MasterItemData& item) {
    if (As<MasterBraveSystemComponentData>(item))
        return ResourceUtil::GetBraveIcon(item.image_id);
    if (As<MasterAdventureData>(item) || As<MasterBundleAdventureData>(item))
        return ResourceUtil::GetAdventureIcon(item.id);
    if (const auto* order = As<MasterClubWorkingOrderData>(item))
        return ResourceUtil::GetClubWorkingOrderIcon(static_cast<ItemRarity>(order->rarity));
    return ResourceUtil::GetItemSprite(As<MasterRecordTitleData>(item) ? recordTitleImage : item.image_id);
}

// An id of 0 or less means no character and hides the icon. The sprite is replaced in either case,
// because ChangeVisibleCharaIcon later goes by the sprite and not by the id.
void ShowCharacter(engine::Image& icon, int64_t characterId) {
    icon.node->SetActive(characterId > 0);
    icon.sprite =
        ResourceUtil::GetCharacterOnOffIcon(static_cast<ResourceUtil::PlayerCharaType>(characterId)).On;
}

}  // namespace

// --- Any row

ItemThumbnail& ItemThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    return Make<ItemThumbnail>("Layouts/Prefabs/Item/ItemThumbnail", parent, worldPositionStays);
}

// Cards and accessories are handled here, and everything that derives from MasterItemData goes on
// to SetItem.
void ItemThumbnail::SetData(const Row<BaseMasterData>& record) {
    if (!record) {
        engine::LogWarning("no data!!");
        SetImage(ResourceUtil::GetNotFoundTexture());
    } else if (const auto* card = As<MasterCardData>(*record)) {
        SetWords(OrEmpty(card->name), OrEmpty(card->description));
        SetImage(GameResourceManager::Instance()->GetCardIcon(card->image_id));
    } else if (const auto* accessory = As<MasterAccessoryData>(*record)) {
        SetWords(OrEmpty(accessory->name));
        // Removes the last picture and disables the image before the accessory's own is put below
        // the same node. Called afterwards, it would clear away what had just been added.
        SetImage({});
        GameResourceManager::Instance()->GetAccessoryIcon(accessory->unique_id, mainImage->node);
    } else if (const auto* item = As<MasterItemData>(*record)) {
        SetItem(*item);
    }
}

// Orders and auto-clear tickets bring their own description, and an order's title serves as its
// name. For other items the description becomes empty, so none remains from an earlier fill.
void ItemThumbnail::SetItem(const MasterItemData& item) {
    if (const auto* order = As<MasterClubWorkingOrderData>(item))
        SetWords(OrEmpty(order->title), OrEmpty(order->description));
    else if (const auto* ticket = As<MasterAutoClearTicketData>(item))
        SetWords(OrEmpty(ticket->name), OrEmpty(ticket->description));
    else
        SetWords(OrEmpty(item.name));
    SetImage(PictureOf(item));
}

void ItemThumbnail::SetWords(const std::string& name, const std::string& description) {
    titleText->text = itemName = name;
    itemDesc = description;
}

// Shows the count as well, even if HideTextItem has hidden it before. Hiding it later leaves
// GetStack unchanged.
void ItemThumbnail::SetStack(int count) {
    itemStack = count;
    stackText->text = ToText(count);
    stackText->node->SetActive(true);
}

// The loop relies on Destroy taking the child out of Children() at once; otherwise it would not
// end. An empty sprite disables the image rather than leaving a blank one.
void ItemThumbnail::SetImage(const engine::Sprite& sprite) {
    while (!mainImage->node->Children().empty())  // the picture of a charm
        engine::Destroy(mainImage->node->Children().front());
    mainImage->sprite = sprite;
    mainImage->SetEnabled(static_cast<bool>(sprite));
}

// --- Food

EnhancementItemThumbnail& EnhancementItemThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    return Make<EnhancementItemThumbnail>("Layouts/Prefabs/Item/EnhancementItemThumbnail", parent,
                                          worldPositionStays);
}

// Needs a row: `data` is dereferenced unchecked. Frame and background share one index, so they
// change together.
void EnhancementItemThumbnail::SetData(const Row<MasterEnhancementItemData>& data) {
    icon->sprite = ResourceUtil::GetItemSprite(data->image_id);
    frame->SetIndex(data->GetFrameIndex());
    bg->SetIndex(data->GetFrameIndex());
    activeSkillIcon->node->SetActive(data->IsActiveSkillItem());
    SetCharacters(data->available_character_id_1, data->available_character_id_2);
}

// Fills everything from the master row first, then sets the characters again from the item, whose
// order may differ from the table's. The calls can't be swapped, or the table's order would win.
void EnhancementItemThumbnail::SetData(const EnhancementItemData& item) {
    SetData(item.MasterData());
    SetCharacters(item.PrimaryAvailableId(), item.SecondaryAvailableId());
}

void EnhancementItemThumbnail::SetCharacters(int64_t left, int64_t right) {
    ShowCharacter(*leftCharaIcon, left);
    ShowCharacter(*rightCharaIcon, right);
}

// Showing the icons again brings back only those that have a sprite, so a place without a face
// stays hidden.
void EnhancementItemThumbnail::ChangeVisibleCharaIcon(bool visible) {
    for (const auto& character : {leftCharaIcon, rightCharaIcon})
        character->node->SetActive(visible && character->sprite);
}

// --- Buffs, stamina and orders

BuffItemThumbnail& BuffItemThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    return Make<BuffItemThumbnail>("Layouts/Prefabs/Item/BuffItemThumbnail", parent, worldPositionStays);
}

// A kind without an icon hides the node, and a later kind that has one shows it again.
void BuffItemThumbnail::SetData(BuffKind kind) {
    icon->sprite = IconOf(kind);
    icon->node->SetActive(static_cast<bool>(icon->sprite));
}

// The two kinds of experience use sprites held by this widget; the points use shared ones from
// ResourceUtil. A new BuffKind shows nothing until it has a case here.
engine::Sprite BuffItemThumbnail::IconOf(BuffKind kind) const {
    switch (kind) {
        case BuffKind::GameCoinPoint:
            return ResourceUtil::GetGameCoinPointIcon();
        case BuffKind::UserExp:
            return userExp;
        case BuffKind::CardExp:
            return exp;
        case BuffKind::ExchangePoint:
            return ResourceUtil::GetQuorinPointIcon();
        default:
            return {};
    }
}

InstantStaminaItemThumbnail& InstantStaminaItemThumbnail::Create(engine::Node* parent,
                                                                 bool worldPositionStays) {
    return Make<InstantStaminaItemThumbnail>("Layouts/Prefabs/Item/InstantStaminaItemThumbnail", parent,
                                             worldPositionStays);
}

// A row with 30 stamina reads "+30".
void InstantStaminaItemThumbnail::SetData(const Row<MasterInstantStaminaItemData>& data) {
    quantity->text = Format("+{0}", data->stamina);
}

ClubWorkingOrderThumbnail& ClubWorkingOrderThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    return Make<ClubWorkingOrderThumbnail>("Layouts/Prefabs/Item/ClubWorkingOrderThumbnail", parent,
                                           worldPositionStays);
}

// The icon comes from the order's rarity through PictureOf, and frame and background from
// GetFrameIndex. The row must not be empty.
void ClubWorkingOrderThumbnail::SetData(const Row<MasterClubWorkingOrderData>& master) {
    icon->sprite = PictureOf(*master);
    frame->SetIndex(master->GetFrameIndex());
    bg->SetIndex(master->GetFrameIndex());
}
