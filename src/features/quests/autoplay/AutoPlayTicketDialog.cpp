/*
 * Fills the ticket dialog and keeps its figures in step with the slider. MostTickets gives the
 * limit, from which Initialize derives the slider's range and whether the OK button works. Changes
 * of the slider reach OnUpdateItemNum, which reads the choice back through NumUse.
 */
#include "features/quests/autoplay/AutoPlayTicketDialog.h"

#include "app/text/Format.h"
#include "data/api/AutoPlay.h"
#include "features/common/CreateThumbnail.h"

namespace N7::AutoPlay {

COMPONENT(AutoPlayTicketDialog)

int AutoPlayTicketDialog::Param::MostTickets() const {
    const int held = std::min(AutoPlayClearTransactionCreateEntity::MostTickets, TicketData->quantity);
    // With 10 tickets, 45 stamina and a cost of 20, min(10, 2) gives 2. At a cost of 0 only the
    // tickets limit, and the division is avoided.
    return StageStamina > 0 ? std::min(held, UserStamina / StageStamina) : held;
}

void AutoPlayTicketDialog::Initialize(const Param& param, int64_t deckId, const Effects* getBonusEffects) {
    viewParam = param;
    ticketName->text =
        CreateThumbnail(Data::ItemCategory::AutoClearTicket, TicketMasterId(), thumbnail.get()).name;
    heldCount->text = Format("所持 {0}枚", param.TicketData->GetDisplayQuantity());
    if (param.IsWeekdayStamina)
        staminaIcon->sprite = weekdayStaminaSprite;
    staminaBeforeCount->text = ToText(param.UserStamina);
    staminaUseCount->text = Format("1回につき {0}", param.StageStamina);
    // A limit of 5 gives the range 1 to 5; a limit of 0 or 1 gives 0 to 1, with the slider locked.
    itemSelector->least = param.MostTickets() > 1 ? 1 : 0;  // a slider needs a length
    itemSelector->most = static_cast<float>(std::max(param.MostTickets(), 1));
    itemSelector->interactable = param.MostTickets() > 1;
    itemSelector->SetValue(1);
    itemSelector->Changed().Subscribe(this, [this](float) { OnUpdateItemNum(); });
    okButton->interactable = param.MostTickets() > 0;

    eventBonusObj->node->SetActive(getBonusEffects != nullptr);
    if (getBonusEffects)
        eventBonusObj->SetData(*getBonusEffects, deckId);
    else
        node->SetSize({node->Size().x, node->Size().y - eventBonusObj->node->Size().y});
}

int AutoPlayTicketDialog::NumUse() const {
    // The upper limit is applied last, so a limit of 0 yields 0 despite the minimum of 1.
    return std::min(std::max(static_cast<int>(itemSelector->Get()), 1), viewParam.MostTickets());
}

void AutoPlayTicketDialog::OnUpdateItemNum() {
    useCount->text = Format("{0} / {1}", NumUse(), viewParam.MostTickets());
    staminaAfterCount->text = ToText(viewParam.UserStamina - viewParam.StageStamina * NumUse());
}

}  // namespace N7::AutoPlay
