/*
 * Runs the club scene: it asks the server for slots and orders, keeps both for the pages, and
 * carries out starting, collecting and paid finishing of errands. Pages call the load methods with
 * a callback and get stored data or a fresh reply. Both ways of finishing an errand meet in
 * Receive, which updates slots, notices, badge and player data before the result page opens. When
 * the outcome of a call is in doubt, the stored data is marked so that the next load asks the
 * server again.
 */
#include "features/club/RootController.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/api/Ask.h"
#include "data/api/ClubWorking.h"
#include "data/api/DataUtil.h"
#include "data/api/PlayerLists.h"
#include "data/master/ClubTables.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/DataStore.h"
#include "data/player/FamiliarData.h"
#include "data/player/UserManager.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "features/club/QuickFinishConfirmDialog.h"
#include "features/club/SlotPage.h"
#include "features/common/Destination.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::ClubWorking {

using Data::DataStore;
using Data::ItemCategory;
using Scene::ScenePathList;

namespace {

ClubWorkingStartEntity::Request RequestFor(const Data::ClubWorkingSlotData& slot) {
    // Both cards must have been chosen: value() throws if one is absent.
    return {{.primary_user_card_id = slot.primary_user_card_id.value(),
             .secondary_user_card_id = slot.secondary_user_card_id.value(),
             .user_club_order_before_quantity = slot.GetOrderQuantity(),
             .user_club_order_id = slot.GetOrderId(),
             .user_club_working_slot_id = slot.id}};
}

}  // namespace

COMPONENT(RootController)

std::string RootController::OwnScene() const {
    return ScenePathList::ClubWorking;
}

void RootController::OnStart() {
    GlobalNavSceneRootController::OnStart();
    ClubWorkingNotices::PrepareDevice();
    // The first function decides whether the key is ours, the second acts on it. Each looks the
    // page up afresh, since the active window changes; the second relies on the first having found
    // one.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [this] { return PageThatTakesBackKey() != nullptr; },
        [this] { PageThatTakesBackKey()->OnBackKey(); });
    // The header opens it too, over any page.
    Scene::Destination::AfterEachShopVisit(*this, [this] {
        // Dropped before the signal, because the order page answers it with a load that accepts
        // stored orders.
        Orders.reset();
        onShopClosed.Send();
    });
}

BaseClubPage* RootController::PageThatTakesBackKey() {
    const View::PageView* window = GetCurrentActiveWindow();
    auto* page = window ? dynamic_cast<BaseClubPage*>(window->baseView.get()) : nullptr;
    // A null result leaves the key to others. That covers having no window, a page of another
    // type, one that doesn't want the key, and an open dialog.
    return page && page->TakesBackKey() && !Scene::Neighbours::Instance().HasDialog() ? page : nullptr;
}

void RootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    Sound::SoundUtil::AddDlSystemVoiceCueSheet();
    Sound::SoundUtil::AddCueSheet("battle_se");  // for the gauge of familiarity
    // Runs only when the earlier place had slots and its pages could be reopened. The old slots
    // serve pages that need Slots right away, while isUnsure makes the first LoadSlot replace
    // them.
    if (const auto* left = PlaceBefore<Left>(); left && left->slots && ReturnTo(left->pages)) {
        Slots = left->slots;
        isUnsure = true;
    }
    // Reads the flag and sets it in one step: the help appears on the first visit only, and the
    // cache is then saved to remember that.
    if (std::exchange(UserManager::Cache().AlreadyShowClubWorking, true))
        return;
    ShowInfo();
    UserManager::SaveCache();
}

void RootController::OnDestroy() {
    GameResourceManager::Instance()->CleanSDImages();
    GlobalNavSceneRootController::OnDestroy();
}

void RootController::OnRestore(const Scene::CacheObject& saved) {
    if (!saved.value.has_value())
        return;
    // The saved result takes the place of the usual first page: the slot page gives up that role,
    // and the override hands the result page its data.
    slotPage->isIntialView = false;
    resultPage->isIntialView = true;
    AddPageOverride({resultPage->windowId.Id, saved.value});
    loading->SetLoading(false);
}

void RootController::ShowInfo() {
    DialogInTurn<ModalComponent>(ModalCreatorTemplatesName::ClubWorkingHelpDialog);
}

// --- Slots and orders

void RootController::LoadSlot(std::function<void(const std::vector<Slot>&)> onSuccess, bool useCache) {
    // The doubt is used up by one load. It overrides useCache, so even a caller content with
    // stored slots gets a fresh answer.
    if (std::exchange(isUnsure, false))
        Slots.reset();
    // With stored slots the callback runs before this method returns, otherwise after the reply;
    // callers must cope with both.
    if (useCache && Slots)
        onSuccess(*Slots);
    else
        Start(CheckCardData(std::move(onSuccess)));
}

// Slots know their characters through the player's cards.
engine::Routine RootController::CheckCardData(std::function<void(const std::vector<Slot>&)> onSuccess) {
    // Used on each way out, so the loading sign doesn't stay on when the cards are absent or the
    // request fails.
    const auto stopLoading = [this] { loading->SetLoading(false); };
    loading->SetLoading(true);
    co_await Start(Have(Data::PlayerList::Cards));
    // Without cards the routine ends quietly and onSuccess isn't called.
    if (!DataStore::CardData())
        co_return stopLoading();
    const auto reply = co_await Ask<ClubWorkingSlotEntity>().Quietly().AfterError(stopLoading);
    stopLoading();
    // Stored before the rest, because the badge reads the member and the callback gets a reference
    // to it.
    Slots = reply.club_working_slots;
    ClubWorkingNotices::Follow(*Slots);
    UpdateBadge();
    onSuccess(*Slots);
}

void RootController::LoadOrder(std::function<void(const std::vector<Order>&)> onSuccess, bool useCache) {
    // As with slots, a stored list is answered at once. It is dropped after a shop visit, a
    // started errand, a reward that contains orders, or a doubtful call.
    if (useCache && Orders)
        onSuccess(*Orders);
    else
        Start(AskOrders(std::move(onSuccess)));
}

engine::Routine RootController::AskOrders(std::function<void(const std::vector<Order>&)> onSuccess) {
    const auto reply = co_await Ask<ClubWorkingOrderEntity>();
    DataStore::UpdateClubWorkingOrderData(reply);
    Orders = reply.club_orders;
    onSuccess(*Orders);
}

void RootController::Doubt() {
    // For calls that may have taken effect on the server although no good reply came. Slots are
    // only marked, not dropped, because UpdateSlotData still needs a list; orders can go at once.
    isUnsure = true;
    Orders.reset();
}

void RootController::UpdateSlotData(const Slot& slot) {
    // Slots must be loaded, or value() throws. An id that isn't in the list changes nothing.
    const auto known = std::ranges::find(Slots.value(), slot->id, &Data::ClubWorkingSlotData::id);
    if (known != Slots->end())
        *known = slot;
}

void RootController::UpdateBadge() {
    // The footer may be absent. The badge stands for an errand that is complete but not yet
    // collected: collecting sets available, which takes the slot out of the count.
    if (FooterManager* footer = FooterManager::Instance())
        footer->HasCompleteClubWorking = std::ranges::any_of(
            *Slots, [](const Slot& slot) { return !slot->available && slot->IsCompleted(); });
}

// --- Setting out

void RootController::StartSlot(const Slot& slot, std::function<void(const Slot&)> onSuccess) {
    Start(SetOut(slot, std::move(onSuccess)));
}

engine::Routine RootController::SetOut(Slot slot, std::function<void(const Slot&)> onSuccess) {
    // The slot is a parameter by value here and in the routines below, since they go on after the
    // caller's reference may have ended.
    const auto request = RequestFor(*slot);
    engine::LogDebug(request.ToString());
    const auto reply = co_await AskPost<ClubWorkingStartEntity>(request).AfterError([this] { Doubt(); });
    // They may have been read since the order was used: this can be the answer to a repeated call.
    Orders.reset();
    RenewKnown(Data::PlayerList::ClubWorkingOrders);
    // The server's slot replaces ours before the notices are derived from the list, and the page
    // is told last, when both agree.
    UpdateSlotData(reply.club_working_slot);
    ClubWorkingNotices::Follow(*Slots);
    onSuccess(reply.club_working_slot);
}

void RootController::GotoProgressPage(const Slot& slot) {
    SwitchWindow(progressPage->windowId.Id, GetCurrentActiveWindow(), slot);
}

// --- Coming home

void RootController::GetReward(const Slot& slot) {
    Start(LoadReward(slot));
}

engine::Routine RootController::LoadReward(Slot slot) {
    // Needs a slot with an errand under way; value() throws otherwise.
    const ClubWorkingRewardEntity::Request errand{slot->club_working_id.value()};
    const auto reply = co_await AskPost<ClubWorkingRewardEntity>(errand).AfterError([this] { Doubt(); });
    Receive(slot, reply.club_working_result, false);
}

void RootController::ShowConfirmDialog(const Slot& slot) {
    Start(OnFinishConfirm(slot));
}

engine::Routine RootController::OnFinishConfirm(Slot slot) {
    // Declining ends here, with nothing sent.
    if (!co_await Dialog<QuickFinishConfirmDialog>(
            "Layouts/Prefabs/ClubWorking/QuickFinishConfirm",
            [&](QuickFinishConfirmDialog& dialog) { dialog.SetupData(slot); }))
        co_return;
    // Judged again after the confirmation, because the price depends on the time left and may have
    // changed while the dialog was open.
    if (QuickFinishConfirmDialog::CanPay(*slot))
        co_await ForceCompleteSlot(slot);
    else
        co_await OfferShop();
}

engine::Routine RootController::ForceCompleteSlot(Slot slot) {
    using Create = ClubWorkingForceCompleteTransactionCreateEntity;
    using Update = ClubWorkingForceCompleteTransactionUpdateEntity;
    const int64_t errand = slot->club_working_id.value();
    // The second step needs the transaction id from the reply to the first, so its request can
    // only be built in between.
    const auto finish = [errand](const Create& begun) {
        return Update::Request{errand, begun.transaction.id};
    };
    // If it stays unclear whether the payment went through, Doubt makes the next load fetch the
    // real state.
    const auto reply =
        co_await Transact<Create, Update>(Create::Request{errand}, finish).IfUnsure([this] { Doubt(); });
    Receive(slot, reply.club_working_result, true);
}

engine::Routine RootController::OfferShop() {
    engine::LogDebug("Point Check Ng");
    const Modal offer = Confirm("確認", "灯のしずくが足りません。", "ショップで購入", "やめとく");
    // A tap beside the dialog doesn't close it, so the answer comes from its buttons.
    if (co_await offer->SetDontDissmissOnTap(true))
        LoadShop();
}

void RootController::LoadShop() {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_014);
    Scene::SceneTransfer::LoadSceneAdditive(ScenePathList::Shop, {}, {}, false, true);
}

void RootController::Receive(const Slot& slot, const Data::ClubWorkingRewardResult& result, bool wasPaid) {
    // Set first: the notices and the badge below must see the slot as free, or the collected
    // errand would still count as waiting.
    slot->available = true;
    UpdateSlotData(slot);
    ClubWorkingNotices::Follow(*Slots);
    UpdateBadge();
    // Only after the three calls above, which all read the list. The next LoadSlot then asks the
    // server.
    Slots.reset();
    UpdateUserData(result.reward_items, wasPaid);
    const auto& known = result.character_familiarity;
    // Taken from the result itself, so no further request is needed for this pair.
    DataStore::SetFamiliarData(slot->GetPrimaryCharaId(), slot->GetSecondaryCharaId(),
                               engine::MakeShared<Data::FamiliarData>(
                                   Data::FamiliarData{known.familiarity, known.rank, known.assist_level}));
    GotoCompPage(slot, result);
}

// Not the cards: the result page compares them with the new ones.
void RootController::UpdateUserData(const std::vector<Data::ClubWorkingRewardItemData>& rewards,
                                    bool forceUpdateBillPoint) {
    std::vector<ItemCategory> kinds;
    for (const auto& reward : rewards)
        kinds.push_back(reward.item_category);
    // A paid finish changes the points although they aren't among the rewards. A paid errand that
    // brings a buff item and an order gives three kinds here, and the order also drops the stored
    // list.
    if (forceUpdateBillPoint)
        kinds.push_back(ItemCategory::BillingPoint);
    if (std::ranges::count(kinds, ItemCategory::ClubWoirkingOrder))
        Orders.reset();
    Utils::DataUtil::UpdateDataByItemCategory(
        kinds, true, false,
        engine::WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); }),
        engine::WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); }));
}

void RootController::GotoCompPage(const Slot& slot, const Data::ClubWorkingRewardResult& result) {
    slotPage->ClearSlot(*slot);
    // The result page reads this RewardModel back out of the window data; anything else would make
    // it return early.
    SwitchWindow(compPage->windowId.Id, GetCurrentActiveWindow(), RewardModel{slot, result});
}

}  // namespace N7::ClubWorking
