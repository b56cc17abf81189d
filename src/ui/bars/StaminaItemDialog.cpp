/*
 * Lists the snacks that the player holds and lets them be eaten. Show draws a row for each entry
 * of Held and ties its buttons to ProcessUseStaminaItem, which refuses when stamina is full and
 * otherwise starts Use. Use asks the player, runs a two-step transaction with the server, and only
 * then changes the cached count and the stamina. Success and an unknown outcome both close the
 * dialog, because its rows are drawn only once.
 */
#include "ui/bars/StaminaItemDialog.h"

#include <cmath>

#include "app/text/TextIds.h"
#include "data/api/Ask.h"
#include "data/api/Items.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "ui/dialogs/Dialog.h"

COMPONENT(StaminaItemDialog)

using N7::Data::DataStore;
using N7::Data::StaminaItemData;
using N7::Utils::TextData;
using IDs = TextData::IDs;

namespace {

constexpr int mostAtOnce = 10;

// The parameters are taken by value because the routine runs on after its caller has returned.
engine::Routine Use(StaminaItems::Item item, int quantity, StaminaItems::Action success,
                    StaminaItems::Action unsure) {
    using Create = N7::Entities::StaminaTransactionCreateEntity;
    using Update = N7::Entities::StaminaTransactionUpdateEntity;
    const std::string name = item->MasterData()->name.value_or("");
    if (!co_await Confirm("Confirm", quantity > 1
                                         ? TextData::Format(IDs::It_UI_UseConfirm_Multi, name, quantity)
                                         : TextData::Format(IDs::It_UI_UseConfirm, name)))
        co_return;
    // The id from the first reply ties the second request to the same transaction.
    const auto second = [&](const Create& begun) {
        return Update::Request{begun.transaction.id, item->id, quantity};
    };
    // The cached counts may be wrong now, so the whole list goes; until it is filled again, Held
    // returns nothing.
    const auto forget = [&] {
        DataStore::SetStaminaItemData(nullptr);
        if (unsure)
            unsure();
    };
    const auto reply =
        co_await Transact<Create, Update>(Create::Request{item->id, quantity}, second).IfUnsure(forget);
    // `item` is shared with the cache, so its count must drop before listeners hear of the change.
    item->quantity -= quantity;
    DataStore::TellChange(N7::Data::PlayerList::StaminaItems);
    UserManager::Instance()->UpdateStamina(reply.stamina.current, reply.stamina.max,
                                           reply.stamina.full_recover_at);
    success();
}

}  // namespace

std::vector<StaminaItems::Item> StaminaItems::Held() {
    std::vector<StaminaItems::Item> held;
    // Entries without master data are left out, since the sort below and the rows read it
    // unchecked.
    if (const auto all = DataStore::StaminaItemData())
        for (const auto& [id, item] : *all)
            if (item->quantity > 0 && item->MasterData())
                held.push_back(item);
    std::ranges::stable_sort(held, {}, [](const auto& item) { return item->MasterData()->priority; });
    return held;
}

// With 25 points missing and 10 per snack, ceil(2.5) gives 3, or 2 if only 2 are held. At full
// stamina the result is 0 and above the maximum it can be negative, so callers must test it before
// offering it.
int StaminaItems::MultiUseQuantity(const StaminaItemData& item) {
    const auto& user = UserManager::IData();
    const int gain = item.MasterData()->Recovery(user.MaxStamina);
    if (gain <= 0)
        return 0;
    const float missing = static_cast<float>(*user.MaxStamina - *user.CurrentStamina);
    return std::min(
        {static_cast<int>(std::ceil(missing / static_cast<float>(gain))), mostAtOnce, item.quantity});
}

void StaminaItems::ProcessUseStaminaItem(const Item& item, const Action& success, int quantity,
                                         const Action& unsure) {
    const auto& user = UserManager::IData();
    if (*user.CurrentStamina >= *user.MaxStamina)
        Notice("Confirm", "Shop_StaminaMax");
    else
        RunOn(Use(item, quantity, success, unsure));
}

bool StaminaItemDialog::HasItems() {
    return !StaminaItems::Held().empty();
}

void StaminaItemDialog::Open(const std::function<void()>& onClose) {
    const Modal dialog = Dialog<StaminaItemDialog>("Layouts/Prefabs/Modal/StaminaItemDialog",
                                                   [](StaminaItemDialog& own) { own.Show(); });
    dialog->OnClose(onClose)->playSuccessCloseSE = false;
}

void StaminaItemDialog::Show() {
    // The server may answer after the dialog has gone, so the call is bound to the component's
    // life.
    const auto close = engine::WhenAlive(this, [this] { CloseDialog(*this, true); });
    const auto& user = UserManager::IData();
    Combine(user.CurrentStamina, user.MaxStamina).Subscribe(this, [this](int32_t current, int32_t most) {
        staminaBar->Show(current, most);
    });
    for (const auto& item : StaminaItems::Held()) {
        auto* const shown = Instantiate(row, row->node->Parent());
        shown->node->SetActive(true);
        shown->SetData({.staminaItemData = item});
        const auto offer = [&](engine::Button& use, int quantity) {
            use.Clicked().Subscribe(
                shown, [=] { StaminaItems::ProcessUseStaminaItem(item, close, quantity, close); });
        };
        offer(*shown->button, 1);
        // SetData must have run before this, as it works out the number. Label and click then
        // agree even if stamina has changed since.
        offer(*shown->multiUseButton, shown->MultiUseQuantity());
    }
}
