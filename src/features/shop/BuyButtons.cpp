/*
 * Turns a product or package record into a filled shop tile. SetData stores the record, resets the
 * parts that not every category uses, draws the category's own parts from master data, and ends
 * with the price and whether it can be bought. What the player owns is looked up in the DataStore
 * lists at each request and is not kept in the tile, so filling the tile again picks up new
 * counts. The lookups read ShopItem, so SetData has to come before them. A tap on the buy button
 * is passed on through onSelect.
 */
#include "features/shop/BuyButtons.h"

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/ResourceUtil.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"

namespace N7::Shop {

using Data::DataStore;
using Data::ItemCategory;
using Data::MasterDataStore;
using Utils::ResourceUtil;
using Utils::TextData;
using IDs = TextData::IDs;

COMPONENT(BuyButtonNode)
COMPONENT(BuyPackageItemButton)

namespace {

// Nothing, too, while the list is not cached.
template <class List, class Test>
auto FirstOf(const List& owned, Test fits) -> decltype(owned->begin()->second) {
    // The list handle and the records in it may be null, and these checks let `fits` take a plain
    // reference. The first match in the map's order wins.
    if (owned)
        for (const auto& [id, record] : *owned)
            if (record && fits(*record))
                return record;
    return {};
}

// Compares the record's master_id and ignores the map's key, so it walks the list instead of using
// a keyed lookup.
template <class List>
auto Owned(const List& owned, int64_t masterId) {
    return FirstOf(owned, [&](const auto& record) { return record.master_id == masterId; });
}

// A currency without a background of its own gets `otherwise`. SetPrice passes the sprite already
// shown, which leaves such a tile as it is.
engine::Sprite BackgroundOf(Data::ConsumptionResourceId currency, const engine::Sprite& otherwise) {
    using enum Data::ConsumptionResourceId;
    switch (currency) {
        case BillingPoint:
            return ResourceUtil::GetBillingShopItemBg();
        case GameCoinPoint:
            return ResourceUtil::GetGameCoinShopItemBg();
        case BraveCoinPoint:
            return ResourceUtil::GetBraveCoinShopItemBg();
        case HyakkaSeed:
            return ResourceUtil::GetHyakkaSeedBg();
        default:
            return otherwise;
    }
}

// The graphics stop being touch targets, so that a tap on the picture isn't caught by the
// thumbnail itself.
void Fit(engine::Node& thumbnail) {
    FitThumbnail(thumbnail);
    for (engine::Graphic* picture : thumbnail.GetAllInChildren<engine::Graphic>(true))
        picture->touchTarget = false;
}

}  // namespace

// The two always change in opposite directions: the sold-out mark appears whenever buying is
// locked, which includes a category that the tile can't show.
void BaseBuyItemButton::SetAvailable(bool available) {
    btnBuy->interactable = available;
    soldOutMark->SetActive(!available);
}

// The callback is read at the moment of the tap, so it may be assigned or replaced after this has
// run. While it is empty, a tap does nothing.
void BaseBuyItemButton::OnStart() {
    btnBuy->Clicked().Subscribe(this, [this] {
        if (onSelect)
            onSelect();
    });
}

// Names the list that UpdateQuantity checks before it shows a count. Enhancement items have no
// case of their own and fall under the default.
Data::PlayerList BuyButtonNode::OwnList() const {
    using enum Data::PlayerList;
    switch (ShopItem->item_category_id) {
        case ItemCategory::Card:
            return Cards;
        case ItemCategory::Accessory:
            return Accessories;
        case ItemCategory::EvolutionItem:
            return EvolutionItems;
        case ItemCategory::StaminaItem:
            return StaminaItems;
        default:
            return EnhancementItems;
    }
}

// Compares base_card_id on both sides, not the master ids. If product 103 and an owned card 102
// both have base 101, the owned card is found.
engine::Shared<Data::CardData> BuyButtonNode::ExistCardData() const {
    if (ShopItem->item_category_id != ItemCategory::Card)
        return {};
    const int64_t line = MasterDataStore::GetCardData(ShopItem->item_master_id)->base_card_id;
    return FirstOf(DataStore::CardData(),
                   [&](const Data::CardData& card) { return card.MasterData()->base_card_id == line; });
}

engine::Shared<Data::AccessoryData> BuyButtonNode::ExistAccessoryData() const {
    if (ShopItem->item_category_id != ItemCategory::Accessory)
        return {};
    return Owned(DataStore::AccessoryData(), ShopItem->item_master_id);
}

// Cards and charms give null here, and so does an item that the player lacks. UpdateQuantity then
// falls back on GetHadCount.
engine::Shared<Data::BaseItemData> BuyButtonNode::ExistItemData() const {
    if (ShopItem->item_category_id == ItemCategory::EvolutionItem)
        return Owned(DataStore::EvolutionItemData(), ShopItem->item_master_id);
    if (ShopItem->item_category_id == ItemCategory::EnhancementItem)
        return Owned(DataStore::EnhancementItemData(), ShopItem->item_master_id);
    return {};
}

// The tile is reused, so the old thumbnail is destroyed and the optional parts are hidden first.
// The category's method then switches on just what it needs; without the reset, a card's rarity
// icon would stay on an item's tile.
void BuyButtonNode::SetData(const Product& product) {
    ShopItem = product;
    DestroyChildren(*thumbContainer);
    for (engine::Node* part : {txtNumber->node, nicknameTxt->node, imgRare->node, itemThumb.get()})
        part->SetActive(false);
    switch (product->item_category_id) {
        case ItemCategory::Card:
            SetCardData();
            break;
        case ItemCategory::Accessory:
            SetAccessoryData();
            break;
        case ItemCategory::EnhancementItem:
        case ItemCategory::EvolutionItem:
            SetItemData();
            break;
        default:
            // Leaves before SetPrice, which would set the availability again from the purchase
            // counts and could unlock the button.
            return SetAvailable(false);
    }
    SetPrice();
}

void BuyButtonNode::SetCardData() {
    const auto master = MasterDataStore::GetCardData(ShopItem->item_master_id);
    imgRare->sprite = ResourceUtil::GetCardRarityIcon(master->IndexRarity());
    imgRare->node->SetActive(true);
    txtName->text = master->name.value_or("");
    nicknameTxt->text = master->nickname.value_or("");
    nicknameTxt->node->SetActive(!nicknameTxt->text.empty());
    CreateCardThumb(*thumbContainer);
    UpdateQuantity();
}

// Doesn't call UpdateQuantity, so the count that SetData has hidden stays hidden for a charm.
void BuyButtonNode::SetAccessoryData() {
    const auto master = MasterDataStore::GetAccessoryData(ShopItem->item_master_id);
    imgRare->sprite = ResourceUtil::GetRarityIcon(master->rarity);
    imgRare->node->SetActive(true);
    txtName->text = ResourceUtil::GetItemName(master.get());
    CreateAccessoryThumb(*thumbContainer).SetDisplayMode(AccessoryThumbnail::DisplayMode::Shop);
}

// SetData sends just the two item categories here, so whatever isn't an evolution item is an
// enhancement item.
void BuyButtonNode::SetItemData() {
    const auto show = [this](const Data::MasterItemData& master) {
        imgItemIcon->sprite = ResourceUtil::GetItemSprite(master.image_id);
        txtName->text = ResourceUtil::GetItemName(&master);
    };
    if (ShopItem->item_category_id == ItemCategory::EvolutionItem)
        show(*ShopItem->GetEvolutionItemData());
    else
        show(*ShopItem->GetEnhancementItemData());
    itemThumb->SetActive(true);
    UpdateQuantity();
}

void BuyButtonNode::SetPrice() {
    if (bgImg)
        bgImg->sprite = BackgroundOf(ShopItem->consumption_resource_id, bgImg->sprite);
    currencyIcon->sprite = IconOf(ShopItem->consumption_resource_id);
    txtPrice->text = Amount(ShopItem->CurrentPrice());
    // The limit itself is already too many: with a limit of 5, four purchases leave the tile open
    // and the fifth locks it. A limit of 0 locks it from the start.
    SetAvailable(ShopItem->purchased_quantity < ShopItem->purchase_limit_quantity);
}

// An uncached list finds nothing, just like a list without the item, and both would read as zero
// owned. The text is therefore shown only once the list is known.
void BuyButtonNode::UpdateQuantity() {
    txtNumber->node->SetActive(Data::IsKnown(OwnList()));
    const auto item = ExistItemData();
    txtNumber->text = TextData::Format(IDs::Have_1, item ? item->GetDisplayQuantity() : GetHadCount());
}

int BuyButtonNode::GetHadCount() const {
    switch (ShopItem->item_category_id) {
        case ItemCategory::Card: {
            const auto card = ExistCardData();
            // The first copy isn't part of the potential: a card with potential 0 counts as 1 and
            // one with potential 3 as 4, while 0 means that there is no card of the line.
            return card ? card->potential + 1 : 0;
        }
        case ItemCategory::Accessory: {
            const auto charm = ExistAccessoryData();
            return charm ? charm->quantity : 0;
        }
        case ItemCategory::EnhancementItem:
        case ItemCategory::EvolutionItem: {
            const auto item = ExistItemData();
            return item ? item->quantity : 0;
        }
        default:
            return -1;
    }
}

// Without an owned card, a temporary record made from the product's master id feeds the thumbnail,
// so it has data to draw either way. An owned card of the same line is drawn as it is, even if its
// master id differs from the product's.
CardThumbnail& BuyButtonNode::CreateCardThumb(engine::Node& parent) const {
    CardThumbnail& thumb = CardThumbnail::Create(&parent);
    const auto owned = ExistCardData();
    thumb.SetData(owned ? owned : engine::MakeShared<Data::CardData>(ShopItem->item_master_id));
    thumb.SetDisplayMode(CardThumbnail::DisplayMode::Shop);
    Fit(*thumb.node);
    return thumb;
}

// The display mode is left to the caller. SetAccessoryData sets it to Shop on the reference
// returned here.
AccessoryThumbnail& BuyButtonNode::CreateAccessoryThumb(engine::Node& parent) const {
    AccessoryThumbnail& thumb = AccessoryThumbnail::Create(&parent);
    const auto owned = ExistAccessoryData();
    thumb.SetData(owned ? owned : engine::MakeShared<Data::AccessoryData>(ShopItem->item_master_id));
    Fit(*thumb.node);
    return thumb;
}

void BuyPackageItemButton::SetData(const Package& product) {
    BillingShopItem = product;
    const auto master = MasterDataStore::GetPackageItemData(product->item_master_id);
    txtName->text = ResourceUtil::GetItemName(master.get());
    imgItemIcon->sprite = ResourceUtil::GetItemSprite(master->image_id);
    txtPrice->text = Amount(product->point_amount);
    description->text = product->description;
    SetTimeLimit();
    remainText->text = ToText(product->purchase_limit_quantity - product->purchased_quantity);
    // A limit of 0 hides the remainder, so the value computed above, such as 0 - 3 = -3, isn't
    // seen.
    remainObj->SetActive(product->purchase_limit_quantity > 0);
    // Index 0 is the background for any points and 1 the one for paid points, so bgImages needs
    // two entries; `at` throws on a shorter list.
    bgImg->sprite = bgImages.at(IsPaidOnly(product) ? 1 : 0);
    paidObj->SetActive(IsPaidOnly(product));
    SetAvailable(!IsSoldOut(product));
}

// The remaining time is shown unless the flag is "1". With the flag set, a package bounded by rank
// at both ends names its upper bound instead: levels 5 to 20 give "Rank 20まで".
void BuyPackageItemButton::SetTimeLimit() {
    const auto& product = *BillingShopItem;
    if (product.no_display_end_at != "1")
        timelimit->text = TextData::Get(IDs::Rest).text + " " +
                          Utils::TimeUtil::ConvertFuzzyRemainingTime(product.end_at, true, false);
    else if (product.min_user_level != 0 && product.max_user_level != 0)
        timelimit->text = Format("Rank {0}まで", product.max_user_level);
}

// Static, so that a caller can look up the owned ticket from a package alone, without a tile. The
// result is null when the player has none.
engine::Shared<Data::AutoClearTicketData> BuyPackageItemButton::GetExistAutoClearTicket(
    const Package& product) {
    return Owned(DataStore::AutoClearTicketData(), product->item_master_id);
}

// The base method must run too, as it wires the buy button. The sold-out mark needs a Button of
// its own: it opens the same page as the info mark, so the details of a sold-out package can still
// be read. ThrottleFirst drops the quick repeats of a tap.
void BuyPackageItemButton::OnStart() {
    BaseBuyItemButton::OnStart();
    for (engine::Button* mark : {infoMark.get(), soldOutMark->Get<engine::Button>()})
        mark->Clicked().ThrottleFirst(1).Subscribe(this, [this] { ShowInfoPage(BillingShopItem); });
}

}  // namespace N7::Shop
