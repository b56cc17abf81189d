/*
 * Shows what finishing an errand at once would cost and how long it would otherwise take,
 * refreshing both each second until the errand is complete.
 */
#include "features/club/QuickFinishConfirmDialog.h"

#include "app/time/TimeUtil.h"
#include "data/master/ClubTables.h"
#include "data/player/UserManager.h"
#include "data/rules/LogicUtil.h"

namespace N7::ClubWorking {

namespace {

int CostOf(const Data::ClubWorkingSlotData& slot) {
    // The price follows from the finishing time alone; value() throws for a slot that has none.
    return Utils::LogicUtil::CalcForceCompleteClubWorkingBillingPoint(slot.finishment_time.value());
}

}  // namespace

COMPONENT(QuickFinishConfirmDialog)

bool QuickFinishConfirmDialog::CanPay(const Data::ClubWorkingSlotData& slot) {
    return *UserManager::IData().BillingPoint >= CostOf(slot);
}

void QuickFinishConfirmDialog::SetupData(const Slot& slot) {
    title->text = Data::OrEmpty(slot->GetOrderMasterData()->title);
    UpdateTime(*slot);
    notice->SetActive(!CanPay(*slot));
    // The first tick comes a second later, hence the direct UpdateTime above. The capture shares
    // the slot, so it outlives the caller's reference.
    timer = engine::RealInterval(1).Subscribe(this, [this, slot] {
        UpdateTime(*slot);
        if (slot->IsCompleted())
            timer.End();
    });
}

void QuickFinishConfirmDialog::UpdateTime(const Data::ClubWorkingSlotData& slot) {
    // Held at now once the end has passed, so the remaining time doesn't go below zero.
    const int64_t end = std::max(*slot.finishment_time, Utils::TimeUtil::UtcNow());
    numItemTxt->text = std::to_string(CostOf(slot));
    time->text = "完了まであと" + Utils::TimeUtil::ConvertFuzzyRemainingTime(end, true, true);
}

}  // namespace N7::ClubWorking
