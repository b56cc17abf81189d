/*
 * Declares a scene controller with public actions for refilling stamina, enlarging the box and
 * showing the balance. The first two are paired with private routines that take a price, and the
 * three popup templates are filled in from the scene. What was offered and which popups are open
 * is kept in the private fields, which the actions and routines share.
 */
#pragma once

#include "data/api/Shop.h"
#include "engine/scene/Layout.h"
#include "features/shop/ConfirmUseUdon.h"
#include "screens/SceneRootController.h"

namespace N7::Shop {

// The shop's page of services for premium points. Its scene data may name one, which is offered at once.
class AccountingItemRootController : public Scene::SceneRootController {
public:
    static constexpr const char* Stamina = "RecoverStamina";
    static constexpr const char* BuyBoxCapacity = "BuyBoxCapacity";

    engine::Template confirmRecoverStaminaPopupObj, confirmIncreaseBoxPopupObj, popupStatsObj;
    engine::Ref<engine::Node> popupContainer, paidServiceMenu;
    engine::Ref<engine::Text> staminaPrice, boxPrice;
    MEMBERS(AccountingItemRootController, SceneRootController,
            required(confirmRecoverStaminaPopupObj, confirmIncreaseBoxPopupObj, popupStatsObj, popupContainer,
                     paidServiceMenu, staminaPrice, boxPrice))
    ACTIONS(RecoverStamina, ShowPopupBuyBoxCapacity, ShowBalance)

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;

    void RecoverStamina();
    void ShowPopupBuyBoxCapacity();
    void ShowBalance();
    bool ClosePopup();  // false when none is open

private:
    engine::Routine Load(std::string command);
    engine::Routine ShowIABItemStatus();
    engine::Routine RecoverStaminaByGoldCoin(int price);
    engine::Routine IncreaseBoxByGoldCoin(int price);
    void Complete(int price, int number);
    void CloseConfirmation();

    Entities::BillingPointShopEntity::Body offers;
    // Typed as the base class, so this one field can hold either the stamina or the box
    // confirmation.
    engine::Ref<ConfirmUseUdon> popupConfirmUseUdon;
    engine::Ref<IABItemStatsPopupView> popupStatsView;
};

}  // namespace N7::Shop
