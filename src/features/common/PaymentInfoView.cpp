/*
 * Draws a price against the player's coins, with a red result when they fall short.
 */
#include "features/common/PaymentInfoView.h"

#include "app/text/Format.h"
#include "data/player/UserManager.h"

namespace N7::Card::Enhancement {

COMPONENT(PaymentInfoView)

void PaymentInfoView::SetData(int64_t requireValue) {
    const auto& player = UserManager::IData();
    // With 100 held and 250 required, -150 is passed on; the sign of what comes back decides
    // colour and background.
    const int64_t after = player.GetDisplayGameCoinPoint(*player.GameCoinPoint - requireValue);
    currentCashLabel->text = ToText(player.GetDisplayGameCoinPoint(), "#,0");
    requiredCashLabel->text = ToText(requireValue, "#,0");
    resultCashLabel->text = ToText(after, "#,0");
    resultCashLabel->color = after < 0 ? engine::Color(1, 0, 0, 1) : currentCashLabel->color;
    moneyShortBg->node->SetActive(after < 0);
}

}  // namespace N7::Card::Enhancement
