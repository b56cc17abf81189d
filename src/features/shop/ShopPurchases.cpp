/*
 * Each purchase is a coroutine: Transact sends a create request, builds the update request from
 * its reply, and only then are purse, purchase count, tile and popup changed locally. Shop items
 * go on to a routine for their kind, which shows the new count and brings the player's possessions
 * up to date. If the outcome is unsure, the shop is loaded again instead of being guessed at.
 * Products are shared records, so a count raised here is seen by the tile as well.
 */
#include "app/text/TextIds.h"
#include "assets/SoundUtil.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/shop/ShopSceneRootController.h"
#include "ui/dialogs/Dialog.h"

// The shop's purchases: the two calls, and what the client mirrors once the second has been answered.

namespace N7::Shop {

using namespace Entities;
using Data::DataStore;
using Data::ItemCategory;
using Data::MasterDataStore;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

// The dialog is returned so that a caller can wait for it to close; only the card purchase does
// so.
Modal ShowBuyCompleteDialog(IDs words, const std::string& name, int quantity) {
    Sound::SoundUtil::PlayShopThanksRandom();
    return ModalObject::Popup("Shop/Thanks", "Shop_Buy_Comp_Title", TextData::Format(words, name, quantity));
}

// Prices go by the running number of the purchase. With 2 bought before and 3 bought now, AllPrice
// covers numbers 3 to 5. A currency without a purse is left alone.
void UpdateUserCoin(const Product& product, int quantity) {
    const int bought = product->purchased_quantity;
    if (auto* purse = PurseOf(product->consumption_resource_id))
        *purse = **purse - static_cast<int32_t>(product->AllPrice(bought + 1, bought + quantity));
}

}  // namespace

engine::Routine ShopSceneRootController::BuyShopItem(engine::Ref<BuyButtonNode> button, int quantity) {
    using Create = ShopProductTransactionCreateEntity;
    using Update = ShopProductTransactionUpdateEntity;
    // The shared record is held here because the tile may be destroyed while the server is being
    // asked.
    const Product product = button->ShopItem;
    // Anything that is neither a card nor an accessory is sold by the items shop.
    const CategorizeByButton kind = product->item_category_id == ItemCategory::Card        ? cards
                                    : product->item_category_id == ItemCategory::Accessory ? accessories
                                                                                           : items;
    const std::string shopId = GetShopData(kind).id;
    const Create::Request order{shopId, product->id, {quantity}};
    // Capturing by reference works across the wait, since shopId lives in the coroutine's frame.
    // When unsure, the open tab is loaded again together with the possessions, which the purchase
    // may have changed.
    co_await Transact<Create, Update>(order, [&](const Create& begun) {
        return Update::Request{shopId, begun.transaction.shop_product_id, begun.transaction.id};
    }).IfUnsure([this] { Start(Load(selectedIndex, true)); });

    // Has to come before the count is raised, as the price range starts from the old count.
    UpdateUserCoin(product, quantity);
    product->purchased_quantity += quantity;
    if (kind == cards)
        co_await OnBuyCardComplete(button, quantity);
    else if (kind == accessories)
        co_await OnBuyAccessoryComplete(button, quantity);
    else
        co_await OnBuyItemComplete(button, quantity);
}

// The caller passes the owned count because the cached possessions may not contain the purchase
// yet.
void ShopSceneRootController::ShowPurchase(BuyButtonNode& button, int hadCount) {
    button.SetData(button.ShopItem);
    if (buyList->ConfirmPopup)
        buyList->ConfirmPopup->SetData(button, hadCount);
}

engine::Routine ShopSceneRootController::ReadOwned(engine::Ref<BuyButtonNode> button) {
    // Held until the list has arrived, as it lives to the end of the coroutine.
    const Busy busy;
    co_await Renew(button->OwnList());
}

engine::Routine ShopSceneRootController::OnBuyCardComplete(engine::Ref<BuyButtonNode> button, int quantity) {
    // A copy and not the cached record, so that the state before the purchase is still there for
    // comparison after the list has been renewed.
    engine::Shared<Data::CardData> before;
    if (const auto owned = button->ExistCardData())
        before = engine::MakeShared<Data::CardData>(*owned);
    // The card list has not been read again at this point, so the bought quantity is added by
    // hand.
    ShowPurchase(*button, button->GetHadCount() + quantity);
    const auto master = MasterDataStore::GetCardData(button->ShopItem->item_master_id);
    const std::string name =
        Format("{0} {1}", static_cast<Data::CardRarity>(master->rarity), master->GetDetailName(true));
    // For a first card there is nothing to compare, so the dialog shows while the list is being
    // read.
    if (!before) {
        ShowBuyCompleteDialog(IDs::Shop_Buy_Card_Comp, name, quantity);
        co_await ReadOwned(button);
        co_return;
    }
    co_await ReadOwned(button);
    RenewKnown(Data::PlayerList::Accessories);  // an evolved card's duplicate brings its charm
    // Looked up by the old card's id after the renewal. If it is no longer found, the combine
    // scene is left out; otherwise that scene waits until the thanks dialog is closed.
    const auto after = DataStore::GetCardData(before->id);
    co_await ShowBuyCompleteDialog(IDs::Shop_Buy_Card_Comp, name, quantity);
    if (after) {
        CardAutoCombineController::SetData({{after->id, {before, after}}});
        CardAutoCombineController::Appear();
    }
}

// A first charm exists only as a local stand-by for display until ReadOwned fetches the real one.
// Buying 3 as the first gives 2 copies; buying 3 more on top of 2 copies gives 5. A charm already
// owned is raised in place, and TellChange then informs the followers without another request.
engine::Routine ShopSceneRootController::OnBuyAccessoryComplete(engine::Ref<BuyButtonNode> button,
                                                                int quantity) {
    const int64_t masterId = button->ShopItem->item_master_id;
    const auto owned = button->ExistAccessoryData();
    const bool isFirst = !owned;
    const auto charm = isFirst ? engine::MakeShared<Data::AccessoryData>(masterId) : owned;
    // The first one is the charm itself; only the others are copies.
    charm->quantity = isFirst ? quantity - 1 : charm->quantity + quantity;
    ShowPurchase(*button, charm->quantity);
    if (buyList->ConfirmPopup)
        buyList->ConfirmPopup->SetPotential(charm->quantity, charm->next_quantity);
    const std::string name = Format("{0} {1}", charm->MasterData()->rarity, button->txtName->text);
    ShowBuyCompleteDialog(IDs::Shop_Buy_Card_Comp, name, quantity);
    if (isFirst)
        co_await ReadOwned(button);
    else
        DataStore::TellChange(button->OwnList());
}

// An item already owned is raised first, so that GetHadCount includes the purchase. For a new one
// there is no record to raise, so the quantity itself is shown until the list has been read.
engine::Routine ShopSceneRootController::OnBuyItemComplete(engine::Ref<BuyButtonNode> button, int quantity) {
    const auto owned = button->ExistItemData();
    const bool isFirst = !owned;
    if (!isFirst)
        owned->quantity += quantity;
    ShowPurchase(*button, isFirst ? quantity : button->GetHadCount());
    ShowBuyCompleteDialog(IDs::Shop_BuyComplete, button->txtName->text, quantity);
    if (!isFirst)
        co_return DataStore::TellChange(button->OwnList());
    co_await ReadOwned(button);
    // The tile may have gone during the wait, for instance through a change of tab.
    if (button)
        ShowPurchase(*button, button->GetHadCount());  // the room in the box is known only now
}

// Unlike BuyShopItem, an unsure outcome reloads the shop without renewing possessions that are
// already known. The final reply carries the new free and paid balances.
engine::Routine ShopSceneRootController::BuyPackage(engine::Ref<BuyPackageItemButton> button, int quantity) {
    using Create = PackageItemTransactionCreateEntity;
    using Update = PackageItemTransactionUpdateEntity;
    const Package product = button->BillingShopItem;
    const auto balance =
        co_await Transact<Create, Update>(Create::Request{{product->id}}, [](const Create& begun) {
            return Update::Request{begun.transaction.id};
        }).IfUnsure([this] { Start(Load(selectedIndex, false)); });

    product->purchased_quantity += quantity;
    auto& purse = UserManager::IData().BillingPoint;
    // The price is taken off once, whatever the quantity.
    purse = *purse - product->point_amount;
    // The purse is common to all packages, so every tile is drawn again and not just the bought
    // one.
    for (auto* tile : buyPackageItemList->node->GetAllInChildren<BuyPackageItemButton>())
        tile->SetData(tile->BillingShopItem);
    buyPackageItemList->SetIABPointData(balance.free_point, balance.paid_point);
    if (const auto& popup = buyPackageItemList->ConfirmPopup) {
        // The list passes its paid balance to a popup only on opening, so an open one has to be
        // told separately.
        popup->SetIABItemData(balance.paid_point);
        popup->SetData(button->txtName->text, product, quantity);
    }
    ShowBuyCompleteDialog(IDs::Shop_BuyCompleteToBox, button->txtName->text, quantity);
}

}  // namespace N7::Shop
