/*
 * Fills the dialogs that confirm a stamina refill or a larger box. A view's ShowInfo writes the
 * balance and the stamina or capacity before and after, and locks the button when there is nothing
 * to gain. Submitting calls onSubmit and leaves the dialog open; UpdateInfo later swaps the
 * question for the result.
 */
#include "features/shop/ConfirmUseUdon.h"

#include "app/text/TextIds.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "ui/figures/EffectCreator.h"
#include "ui/figures/SDCharacter.h"

namespace N7::Shop {

using Utils::TextData;
using IDs = TextData::IDs;

COMPONENT(ConfirmUseUdon)
COMPONENT(ConfirmUseUdonRecoverStaminaView)
COMPONENT(ConfirmUseUdonIncreaseBoxView)

namespace {

// Reads the balance at the time of the call, so a `spent` of 0 gives the present one.
std::string BalanceAfter(int spent) {
    const int64_t left = *UserManager::IData().BillingPoint - spent;
    return TextData::Format(IDs::Shop_Num, Amount(UserManager::UserData::GetDisplayBillingPoint(left)));
}

}  // namespace

void ConfirmUseUdon::OnStart() {
    btnCancel->Clicked().Subscribe(this, [this] { Hide(); });
    btnOK->Clicked().Subscribe(this, [this] { Hide(); });
    btnRecoverStamina->Clicked().Subscribe(this, [this] {
        if (onSubmit)
            onSubmit();
    });
}

void ConfirmUseUdon::ShowPrice(int useNum) {
    const bool isAffordable = *UserManager::IData().BillingPoint >= useNum;
    txtUdonNumBefore->text = Amount(UserManager::IData().GetDisplayBillingPoint());
    // When the points don't suffice, nothing is deducted: 100 points against a price of 300 show
    // 100 afterwards, not -200.
    txtUdonNumAfter->text = BalanceAfter(isAffordable ? useNum : 0);
    shortage->SetActive(!isAffordable);
    btnRecoverStamina->node->SetActive(isAffordable);
}

void ConfirmUseUdon::ShowChange(int before, int after) {
    txtNumberBefore->text = ToText(before);
    txtNumberAfter->text = ToText(after);
}

void ConfirmUseUdon::UpdateInfo(int number) {
    infoUseObj->SetActive(false);
    successUseObj->SetActive(true);
    if (auto* figure = EffectCreator::CreateSDCharacter(charaTarget.get()))
        figure->SetHappy();
    // Takes the balance from the user data, so the purchase must have been applied there before
    // UpdateInfo is called.
    txtUdonNumFinal->text = BalanceAfter(0);
    txtNumberFinal->text = ToText(number);
}

void ConfirmUseUdon::Hide() {
    engine::Destroy(node);
}

void ConfirmUseUdonRecoverStaminaView::ShowInfo(int useNum) {
    const int current = *UserManager::IData().CurrentStamina, most = *UserManager::IData().MaxStamina;
    const bool isFull = current >= most;
    // Full stamina is priced at 0, which any balance of 0 or more covers, so the shortage notice
    // doesn't replace the locked button.
    ShowPrice(isFull ? 0 : useNum);
    // A refill adds the whole maximum on top of what is left: 30 of 100 becomes 130.
    ShowChange(isFull ? most : current, isFull ? most : current + most);
    txtExplain->text = isFull ? "" : TextData::Get(IDs::Shop_RecoverStamina_Notice).text;
    txtContent->text =
        TextData::Format(isFull ? IDs::Shop_StaminaMax : IDs::Shop_ContentUseUdonForRecoverStamina, useNum);
    btnRecoverStamina->interactable = !isFull;
}

void ConfirmUseUdonIncreaseBoxView::ShowInfo(int useNum, int addCapacity, int maxCapacity) {
    const int current = *UserManager::IData().BoxCapacity;
    const bool isLargest = current >= maxCapacity;
    ShowPrice(useNum);
    // The gain stops at the maximum: 95 plus 10 with a maximum of 100 shows 100. A capacity
    // already at or above it is shown unchanged.
    ShowChange(current, isLargest ? current : std::min(current + addCapacity, maxCapacity));
    txtContent->text =
        TextData::Format(isLargest ? IDs::Shop_BoxMax : IDs::Shop_BoxUpgrade_Disc, useNum, addCapacity);
    btnRecoverStamina->interactable = !isLargest;
}

}  // namespace N7::Shop
