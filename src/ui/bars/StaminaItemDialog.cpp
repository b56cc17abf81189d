#include "ui/bars/StaminaItemDialog.h"

#include <cmath>

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/api/APICallBack.h"
#include "data/api/Items.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"

COMPONENT(StaminaItemRow)
COMPONENT(StaminaItemDialog)

using N7::Data::DataStore;
using N7::Data::StaminaItemData;
using N7::Utils::APICallBack;
using N7::Utils::TextData;
using IDs = TextData::IDs;
using Names = ModalCreatorTemplatesName;

namespace {

constexpr int mostAtOnce = 10;

void Use(const StaminaItems::Item& item, int quantity, const std::function<void()>& success) {
    using Create = N7::Entities::StaminaTransactionCreateEntity;
    using Update = N7::Entities::StaminaTransactionUpdateEntity;
    Create::Post(
        Create::Request{item->id, quantity},
        [=](const Create& begun) {
            Update::Put(
                Update::Request{begun.transaction.id, item->id, quantity},
                [=](const Update& reply) {
                    item->quantity -= quantity;
                    const auto& stamina = reply.stamina;
                    UserManager::Instance()->UpdateStamina(stamina.current, stamina.max,
                                                           stamina.full_recover_at);
                    success();
                },
                &APICallBack::Error, &APICallBack::Timeout);
        },
        &APICallBack::Error, &APICallBack::Timeout);
}

std::vector<StaminaItems::Item> HeldItems() {
    std::vector<StaminaItems::Item> held;
    if (const auto all = DataStore::StaminaItemData())
        for (const auto& [id, item] : *all)
            if (item->quantity > 0 && item->MasterData())
                held.push_back(item);
    std::ranges::stable_sort(held, {}, [](const auto& item) { return item->MasterData()->priority; });
    return held;
}

}  // namespace

int StaminaItems::MultiUseQuantity(const StaminaItemData& item) {
    const auto& user = UserManager::IData();
    const int gain = item.MasterData()->Recovery(user.MaxStamina);
    if (gain <= 0)
        return 0;
    const float missing = static_cast<float>(*user.MaxStamina - *user.CurrentStamina);
    return std::min(
        {static_cast<int>(std::ceil(missing / static_cast<float>(gain))), mostAtOnce, item.quantity});
}

void StaminaItems::ProcessUseStaminaItem(const Item& item, const std::function<void()>& success,
                                         int quantity) {
    const auto& user = UserManager::IData();
    if (*user.CurrentStamina >= *user.MaxStamina) {
        ModalObject::Popup(Names::GenericMsgBoxOk, "Confirm", "Shop_StaminaMax");
        return;
    }
    const std::string name = item->MasterData()->name.value_or("");
    ModalObject::Popup(Names::GenericMsgBoxOkCancel, "Confirm",
                       quantity > 1 ? TextData::Format(IDs::It_UI_UseConfirm_Multi, name, quantity)
                                    : TextData::Format(IDs::It_UI_UseConfirm, name),
                       "", "", [=] { Use(item, quantity, success); });
}

void StaminaItemRow::SetData(const StaminaItems::Item& item, const std::function<void()>& onUsed) {
    const auto master = item->MasterData();
    title->text = master->name.value_or("");
    descTxt->text = master->description.value_or("");
    countTxt->text = Format("×{0}", item->GetDisplayQuantity());
    iconImg->sprite = N7::GameResourceManager::Instance()->GetItemImage(master->image_id);
    const auto offer = [&](engine::Button& use, int quantity) {
        use.node->GetInChildren<engine::Text>(true)->text =
            TextData::Format(IDs::It_UI_Use_Stamina, quantity);
        use.Clicked().Subscribe(this, [=] { StaminaItems::ProcessUseStaminaItem(item, onUsed, quantity); });
    };
    const int several = StaminaItems::MultiUseQuantity(*item);
    offer(*button, 1);
    offer(*multiUseButton, several);
    multiUseButton->node->SetActive(several > 1 && item->MultiUse());
}

bool StaminaItemDialog::HasItems() {
    return !HeldItems().empty();
}

void StaminaItemDialog::Open(const std::function<void()>& onClose) {
    ModalObject::CreateModal("Layouts/Prefabs/Modal/StaminaItemDialog")
        ->OnInit([](ModalComponents& parts, const auto& onSuccess, const auto&) {
            parts["base"]->FetchComponent<StaminaItemDialog>()->Show(onSuccess);
        })
        ->OnClose(onClose)
        ->PushPopup();
}

void StaminaItemDialog::Show(const std::function<void()>& onUsed) {
    const auto& user = UserManager::IData();
    Combine(user.CurrentStamina, user.MaxStamina).Subscribe(this, [this](int32_t current, int32_t most) {
        staminaBar->Show(current, most);
    });
    for (const auto& item : HeldItems()) {
        StaminaItemRow* const shown = Instantiate(row, row->node->Parent());
        shown->node->SetActive(true);
        shown->SetData(item, onUsed);
    }
}
