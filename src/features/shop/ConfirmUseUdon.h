#pragma once

#include <functional>

#include "features/shop/ShopWidgets.h"

namespace N7::Shop {

// Asks before premium points are spent on a service, and cheers afterwards.
class ConfirmUseUdon : public engine::Component {
public:
    engine::Ref<engine::Node> charaTarget, infoUseObj, successUseObj;
    engine::Ref<engine::Node> shortage;  // stands in place of the button
    engine::Ref<engine::Button> btnCancel, btnRecoverStamina, btnOK;
    engine::Ref<engine::Text> txtContent, txtUdonNumBefore, txtUdonNumAfter, txtUdonNumFinal;
    engine::Ref<engine::Text> txtNumberBefore, txtNumberAfter, txtNumberFinal;
    MEMBERS(ConfirmUseUdon, Component,
            required(charaTarget, infoUseObj, successUseObj, shortage, btnCancel, btnRecoverStamina, btnOK,
                     txtContent),
            required(txtUdonNumBefore, txtUdonNumAfter, txtUdonNumFinal, txtNumberBefore, txtNumberAfter,
                     txtNumberFinal))

    std::function<void()> onSubmit;

    // After the purchase, with the stamina or capacity that it has brought about.
    void UpdateInfo(int number);
    void SetOkButtonActive(bool visible) { btnOK->node->SetActive(visible); }
    void Hide();
    void OnStart() override;

protected:
    void ShowPrice(int useNum);
    void ShowChange(int before, int after);
};

class ConfirmUseUdonRecoverStaminaView : public ConfirmUseUdon {
public:
    engine::Ref<engine::Text> txtExplain;
    MEMBERS(ConfirmUseUdonRecoverStaminaView, ConfirmUseUdon, txtExplain)

    void ShowInfo(int useNum);
};

class ConfirmUseUdonIncreaseBoxView : public ConfirmUseUdon {
public:
    MEMBERS(ConfirmUseUdonIncreaseBoxView, ConfirmUseUdon)

    void ShowInfo(int useNum, int addCapacity, int maxCapacity);
};

}  // namespace N7::Shop
