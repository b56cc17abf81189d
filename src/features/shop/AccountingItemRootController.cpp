/*
 * Sells stamina and box capacity for points and shows the balance of paid and free ones. Load
 * fetches the offers first, since the prices on the page and in the popups come from them, and
 * then obeys a command with which another screen may have opened the shop. A popup gets its
 * onSubmit just when the points suffice; that starts a transaction, whose reply updates the
 * player's data and the open popup. The member references to the popups keep a second one from
 * opening.
 */
#include "features/shop/AccountingItemRootController.h"

#include "data/api/Ask.h"
#include "data/api/BillingPoints.h"
#include "data/player/UserManager.h"
#include "data/rules/LogicUtil.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"

namespace N7::Shop {

using namespace Entities;

COMPONENT(AccountingItemRootController)

std::string AccountingItemRootController::OwnScene() const {
    return Scene::ScenePathList::AccountingItem;
}

void AccountingItemRootController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    // Null when no string was handed over; the shop then opens without a popup.
    const auto* command = Scene::Handed<std::string>(data);
    Start(Load(command ? *command : ""));
}

engine::Routine AccountingItemRootController::Load(std::string command) {
    offers = (co_await Ask<BillingPointShopEntity>()).billing_point_shop;
    staminaPrice->text = Amount(offers.stamina_recovery.point_amount);
    boxPrice->text = Amount(offers.enhancement_item_capacity.point_amount);
    paidServiceMenu->SetActive(true);
    // Must wait for the offers, because both popups read their price from them. Other commands
    // just leave the shop open.
    if (command == Stamina)
        RecoverStamina();
    else if (command == BuyBoxCapacity)
        ShowPopupBuyBoxCapacity();
}

void AccountingItemRootController::ShowBalance() {
    Start(ShowIABItemStatus());
}

engine::Routine AccountingItemRootController::ShowIABItemStatus() {
    const auto balance = co_await Ask<IABItemStatsEntity>();
    // Tested after the wait, not before: two quick presses send two requests, and the second reply
    // finds the popup of the first.
    if (popupStatsView)
        co_return;
    popupStatsView = engine::Instantiate(*popupStatsObj, popupContainer.get()).Get<IABItemStatsPopupView>();
    // Widened before adding, so the sum is made in 64 bits. 1200 paid and 300 free points show
    // 1500.
    popupStatsView->SetContent(int64_t{balance.paid_point} + balance.free_point, balance.paid_point,
                               balance.free_point);
}

void AccountingItemRootController::RecoverStamina() {
    // Both purchases share this reference, so neither confirmation opens while the other is there.
    if (popupConfirmUseUdon)
        return;
    const int price = offers.stamina_recovery.point_amount;
    auto* popup = engine::Instantiate(*confirmRecoverStaminaPopupObj, popupContainer.get())
                      .Get<ConfirmUseUdonRecoverStaminaView>();
    // It comes back by itself meanwhile.
    UserManager::IData().CurrentStamina.Subscribe(popup, [popup, price](int32_t) { popup->ShowInfo(price); });
    // A balance equal to the price suffices. Otherwise onSubmit stays unset and the popup can
    // start no purchase.
    if (*UserManager::IData().BillingPoint >= price)
        popup->onSubmit = [this, price] { Start(RecoverStaminaByGoldCoin(price)); };
    popupConfirmUseUdon = popup;
}

void AccountingItemRootController::ShowPopupBuyBoxCapacity() {
    if (popupConfirmUseUdon)
        return;
    const auto& offer = offers.enhancement_item_capacity;
    // The offer's limit counts on top of what the rank gives: with 100 by rank and a max_capacity
    // of 50 the popup shows 150 as the limit.
    const int byRank = Utils::LogicUtil::GetDefaultEnhancementItemCapacity(*UserManager::IData().PlayerLevel);
    auto* popup = engine::Instantiate(*confirmIncreaseBoxPopupObj, popupContainer.get())
                      .Get<ConfirmUseUdonIncreaseBoxView>();
    popup->ShowInfo(offer.point_amount, offer.added_capacity, byRank + offer.max_capacity);
    if (*UserManager::IData().BillingPoint >= offer.point_amount)
        popup->onSubmit = [this, price = offer.point_amount] { Start(IncreaseBoxByGoldCoin(price)); };
    popupConfirmUseUdon = popup;
}

// Closes one popup per call, the balance before the confirmation. False means that there was
// nothing to close, so the caller may treat the key as its own.
bool AccountingItemRootController::ClosePopup() {
    if (popupStatsView)
        popupStatsView->Hide();
    else if (popupConfirmUseUdon)
        popupConfirmUseUdon->Hide();
    else
        return false;
    return true;
}

engine::Routine AccountingItemRootController::RecoverStaminaByGoldCoin(int price) {
    using Create = StaminaRecoveryTransactionCreateEntity;
    using Update = StaminaRecoveryTransactionUpdateEntity;
    // The first request opens the transaction and the second completes it by its id. An unsure
    // outcome closes the confirmation and leaves the stored numbers as they are.
    const auto bought = co_await Transact<Create, Update>({}, [](const Create& begun) {
                            return Update::Request{begun.transaction.id};
                        }).IfUnsure([this] { CloseConfirmation(); });
    // The server's numbers are taken over as they come, not reckoned from the old stamina.
    UserManager::Instance()->UpdateStamina(bought.stamina.current, bought.stamina.max,
                                           bought.stamina.full_recover_at);
    Complete(price, bought.stamina.current);
}

engine::Routine AccountingItemRootController::IncreaseBoxByGoldCoin(int price) {
    using Create = BoxCapacityTransactionCreateEntity;
    using Update = BoxCapacityTransactionUpdateEntity;
    const auto bought = co_await Transact<Create, Update>({}, [](const Create& begun) {
                            return Update::Request{begun.transaction.id};
                        }).IfUnsure([this] { CloseConfirmation(); });
    // The reply holds the new total, not the amount added, so it replaces the old capacity.
    UserManager::IData().BoxCapacity = bought.enhancement_item_capacity;
    Complete(price, bought.enhancement_item_capacity);
}

// Takes the price off the stored balance, as the replies are not read for one: 500 points less 100
// leave 400. The number is the new stamina or the new capacity, whichever was bought. The popup
// may have been closed during the request, hence the test.
void AccountingItemRootController::Complete(int price, int number) {
    auto& purse = UserManager::IData().BillingPoint;
    purse = *purse - price;
    if (popupConfirmUseUdon)
        popupConfirmUseUdon->UpdateInfo(number);
}

// The purchase may have counted: its numbers are stale, and another press would buy again.
void AccountingItemRootController::CloseConfirmation() {
    if (popupConfirmUseUdon)
        popupConfirmUseUdon->Hide();
}

}  // namespace N7::Shop
