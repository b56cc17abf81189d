/*
 * Shows the stamina of the day's quests and sells a refill of it. The values live in the user data
 * as observable fields; the bar and the dialog subscribe to them and redraw on a change, so
 * RefillWeekdayStamina only has to write the bought values back. The routine loads the price
 * first, asks through the dialog, then buys and updates stamina and points.
 */
#include "features/quests/dialogs/WeekdayStamina.h"

#include "app/text/Format.h"
#include "data/api/Ask.h"
#include "data/api/Shop.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/controls/Button.h"
#include "features/quests/StoryProgress.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using namespace N7::Entities;
using N7::Data::DataStore;

COMPONENT(SpecialStaminaBar)
COMPONENT(StaminaRecoveryDialog)

namespace {

WeekdayStamina& Stamina() {
    return UserManager::IData().WeekdayStamina;
}

// Stamina can lie above its maximum, which counts as full too.
bool IsFull() {
    return *Stamina().CurrentWeekdayStamina >= *Stamina().MaxWeekdayStamina;
}

// Prepares the dialog before the player answers. The OK button is judged anew on a change of
// stamina: it needs a gauge that is not full and points for at least the price.
void Offer(StaminaRecoveryDialog& dialog, ModalComponents& parts) {
    dialog.Setup();
    const engine::Ref ok = parts[ModalConstant::Ok]->FetchComponent<engine::Button>();
    Stamina().CurrentWeekdayStamina.Subscribe(&dialog, [ok] {
        ok->interactable =
            !IsFull() && *UserManager::IData().BillingPoint >= DataStore::WeekdayStaminaRecoveryPoint();
    });
}

}  // namespace

void SpecialStaminaBar::OnCreate() {
    WeekdayStamina& stamina = Stamina();
    // Number, gauge and timer depend on several of these values, so a change in one of them
    // redraws the whole bar.
    for (auto* value : {&stamina.WeekdayStaminaFullRecoverySecond, &stamina.MaxWeekdayStamina,
                        &stamina.ExceededWeekdayStamina, &stamina.CurrentWeekdayStamina})
        value->Subscribe(this, [this] { UpdateStamina(); });
}

void SpecialStaminaBar::UpdateStamina() {
    const int32_t current = *Stamina().CurrentWeekdayStamina, most = *Stamina().MaxWeekdayStamina;
    const std::string timeLeft = Stamina().TimeLeft();
    timer->text = timeLeft.empty() ? "--:--" : timeLeft;
    // Both number labels are optional in the layout, unlike the timer and the gauge.
    if (gaugeNumber)
        gaugeNumber->text = ToText(current);
    if (gaugeNumberFull)
        gaugeNumberFull->text = Format("{0}/{1}", current, most);
    // The casts avoid integer division: 3 of 5 fills 0.6. Stamina above the maximum, such as 7 of
    // 5, stays at 1, and a maximum of 0 gives an empty gauge instead of a division by zero.
    gaugeImg->fill = most > 0 ? std::min(static_cast<float>(current) / static_cast<float>(most), 1.0f) : 0;
}

void StaminaRecoveryDialog::Setup() {
    Stamina().CurrentWeekdayStamina.Subscribe(this, [this](int32_t current) {  // it comes back by itself
        staminaBefore->text = ToText(current);
        // A refill adds a whole maximum to what is left: 3 with a maximum of 5 becomes 8. At a
        // full gauge nothing can be bought, so both labels show the same number.
        staminaAfter->text = ToText(IsFull() ? current : current + *Stamina().MaxWeekdayStamina);
    });
    itemNumber->text = Format("{0:N0}個", UserManager::IData().GetDisplayBillingPoint());
    // The label is its own format string and loses the place for the price here, so Setup should
    // run once for a dialog.
    cashShopText->text = Format(cashShopText->text, DataStore::WeekdayStaminaRecoveryPoint());
}

int32_t StaminaAtHand(bool isDailyDungeon) {
    return isDailyDungeon ? *Stamina().CurrentWeekdayStamina : *UserManager::IData().CurrentStamina;
}

engine::Routine RefillWeekdayStamina() {
    using Create = WeekdayStaminaRecoveryTransactionCreate;
    using Update = WeekdayStaminaRecoveryTransactionUpdate;
    // The price must be there before the dialog opens, because Offer prints it and compares it
    // with the player's points.
    co_await N7::Story::StoryProgress::LoadWeekdayPrice();
    if (!co_await Dialog<StaminaRecoveryDialog>(ModalCreatorTemplatesName::QuestStaminaRecoveryPopup, Offer))
        co_return;
    // Buying takes two requests: the first opens a transaction, and its id goes into the second,
    // whose answer holds the new stamina.
    const auto bought = co_await Transact<Create, Update>(
        {}, [](const Create& begun) { return Update::Request{begun.transaction.id}; });
    Stamina().CurrentWeekdayStamina = bought.weekday_stamina.current;
    Stamina().MaxWeekdayStamina = bought.weekday_stamina.max;
    Stamina().UpdateRecoveryTime(bought.weekday_stamina.full_recover_at);
    auto& purse = UserManager::IData().BillingPoint;
    // The points are reduced here by the loaded price, while the stamina above comes from the
    // answer.
    purse = *purse - DataStore::WeekdayStaminaRecoveryPoint();
}
