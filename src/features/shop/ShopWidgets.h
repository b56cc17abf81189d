#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Shop {

// The time until a shop is restocked.
class CountdownShopTimer : public engine::Component {
public:
    engine::Ref<engine::Text> txtTitleTimeItem, txtTimeRefresh;
    MEMBERS(CountdownShopTimer, Component, required(txtTitleTimeItem, txtTimeRefresh))

    void SetTimeLeftData(int64_t end, const std::string& titleCountdown);
    void OnFixedUpdate() override;

private:
    static constexpr int TicksToWait = 60;

    void Refresh();

    int64_t endAt = 0;
    int interval = TicksToWait;
};

// A button that names what it costs.
class SubmitButton : public engine::Component {
public:
    engine::Ref<engine::Text> title, price;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> icon, grayOut;
    MEMBERS(SubmitButton, Component, required(title, price, button, icon, grayOut))

    void SetButtonEnabled(bool flag);
};

// The parts of a product's display, for its owner to fill. On no screen yet.
class ProductView : public engine::Component {
public:
    engine::Ref<engine::Text> name1Txt, nicknameTxt, desc1Txt, desc2Txt, priceTxt;
    engine::Ref<engine::Image> icon, bg;
    bool isSoldOut = false;
    MEMBERS(ProductView, Component, name1Txt, nicknameTxt, desc1Txt, desc2Txt, priceTxt, icon, bg, isSoldOut)
};

// A title and words, until they are closed.
class TradeInformationPopupView : public engine::Component {
public:
    engine::Ref<engine::Button> btnClose;
    engine::Ref<engine::Text> txtTitle, txtContent;
    MEMBERS(TradeInformationPopupView, Component, required(btnClose, txtTitle, txtContent))

    void SetPopupView(const std::string& title, const std::string& content);
    void Hide();
    void OnStart() override;
};

// The balance of premium points, in its two parts.
class IABItemStatsPopupView : public engine::Component {
public:
    engine::Ref<engine::Text> txtTotalCoin, txtCompensationCoin, txtUserChargeCoin;
    MEMBERS(IABItemStatsPopupView, Component, required(txtTotalCoin, txtCompensationCoin, txtUserChargeCoin))
    ACTIONS(Hide)

    void SetContent(int64_t totalCoin, int64_t compensationCoin, int64_t userChargeCoin);
    void Hide();
};

std::string Amount(int64_t number);  // 12,300
void DestroyChildren(const engine::Node& parent);

}  // namespace N7::Shop
