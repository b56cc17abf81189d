/*
 * Shared pieces of the shop's screens: a countdown, a button that can be greyed out, two popups
 * and two helpers. The countdown is given an end time once and then rewrites its own text from the
 * clock. Whoever opens a popup fills in its texts, and closing it destroys its whole node, so it
 * cannot be shown again afterwards.
 */
#include "features/shop/ShopWidgets.h"

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "engine/scene/World.h"

namespace N7::Shop {

using Utils::TextData;
using Utils::TimeUtil;
using IDs = TextData::IDs;

COMPONENT(CountdownShopTimer)
COMPONENT(SubmitButton)
COMPONENT(ProductView)
COMPONENT(TradeInformationPopupView)
COMPONENT(IABItemStatsPopupView)

std::string Amount(int64_t number) {
    return Format("{0:N0}", number);
}

void DestroyChildren(const engine::Node& parent) {
    // The children are copied first, because destroying one may change the list that is being
    // walked.
    for (engine::Node* child : std::vector(parent.Children().begin(), parent.Children().end()))
        engine::Destroy(child);
}

void CountdownShopTimer::SetTimeLeftData(int64_t end, const std::string& titleCountdown) {
    endAt = end;
    txtTitleTimeItem->text = titleCountdown;
    Refresh();
}

void CountdownShopTimer::OnFixedUpdate() {
    // From 60 the counter lets sixty calls pass, and the next one refreshes the text and starts
    // over.
    if (interval-- > 0)
        return;
    interval = TicksToWait;
    Refresh();
}

void CountdownShopTimer::Refresh() {
    // Held at zero once the end has passed. With 3,725 seconds left the text gets 1 hour and 2
    // minutes, with 125 it gets 2 minutes and 5 seconds.
    const auto left = std::max<int64_t>(static_cast<int64_t>(TimeUtil::GetDiffTime(endAt).TotalSeconds()), 0);
    const int64_t hours = left / TimeUtil::Hour;
    const int64_t minutes = left % TimeUtil::Hour / TimeUtil::Minute;
    txtTimeRefresh->text =
        hours > 0
            ? TextData::Format(IDs::Shop_RemainTimeRefreshItemWithHour, hours, minutes)
            : TextData::Format(IDs::Shop_RemainTimeRefreshItemWithoutHour, minutes, left % TimeUtil::Minute);
}

void SubmitButton::SetButtonEnabled(bool flag) {
    grayOut->node->SetActive(!flag);
    button->interactable = flag;
}

void TradeInformationPopupView::SetPopupView(const std::string& title, const std::string& content) {
    txtTitle->text = title;
    txtContent->text = content;
}

void TradeInformationPopupView::Hide() {
    engine::Destroy(node);
}

void TradeInformationPopupView::OnStart() {
    btnClose->Clicked().Subscribe(this, [this] { Hide(); });
}

void IABItemStatsPopupView::SetContent(int64_t totalCoin, int64_t compensationCoin, int64_t userChargeCoin) {
    const std::string& unit = TextData::Get(IDs::Shop_UnitCoinBuyItemStats).text;
    txtTotalCoin->text = Amount(totalCoin) + unit;
    txtCompensationCoin->text = Amount(compensationCoin) + unit;
    txtUserChargeCoin->text = Amount(userChargeCoin) + unit;
}

void IABItemStatsPopupView::Hide() {
    engine::Destroy(node);
}

}  // namespace N7::Shop
