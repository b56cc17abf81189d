/*
 * Runs the present box: opens the dialog, fills its two tabs, receives presents singly or in bulk
 * and tells what came and what was held back. Init leads to SetUp, which starts LoadFirst; later
 * changes of the list stop this component's routines and start a new one. Receipts run in the
 * dialog's routines and meet in AfterReceipt, which stores the presents, shows them and moves them
 * from giftsCache to historyCache before the redraw. notReceiveList is shared by single and bulk
 * receipts, and ReloadPresent refills it.
 */
#include "features/presents/PresentBoxDialogController.h"

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "app/time/UnixTime.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/api/PlayerLists.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "engine/controls/Toggle.h"
#include "engine/scene/World.h"
#include "features/common/ScrollBack.h"
#include "features/home/HomeSceneRootController.h"
#include "features/presents/PresentBoxNodeView.h"
#include "features/presents/PresentWords.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/widgets/ExText.h"

namespace N7::Present {

COMPONENT(PresentBoxDialogController)

using Data::DataStore;
using Data::ItemCategory;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

void PlayButtonSE() {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
}

bool IsCard(const PresentData& present) {
    return present.item_category_id == ItemCategory::Card;
}

// Tells whether the present would lift an evolution item above its limit. With 95 owned and a
// limit of 99, a present of 4 passes and one of 5 does not. A limit of 0 means none, and an item
// that is not among those owned passes. The sum is made in 64 bits so that large counts do not
// overflow.
bool CheckNumberLimitMax(const PresentData& present) {
    const auto owned = DataStore::EvolutionItemData();
    if (present.item_category_id != ItemCategory::EvolutionItem || !owned)
        return false;
    for (const auto& [id, item] : *owned)
        if (item->master_id == present.item_id) {
            const int32_t limit = item->MasterData()->quantity_limit;
            return limit != 0 && int64_t{item->quantity} + present.quantity > limit;
        }
    return false;
}

// Enhancement items share one capacity, so the sum of them all counts, not the stock of this one.
// With 480 held and room for 500, a present of 20 still fits and one of 21 does not.
bool ExceedsCapacity(const PresentData& present) {
    return present.item_category_id == ItemCategory::EnhancementItem &&
           int64_t{DataStore::SumEnhancementItem()} + present.quantity > *UserManager::IData().BoxCapacity;
}

bool IsTooMuch(const PresentData& present) {
    return ExceedsCapacity(present) || CheckNumberLimitMax(present);
}

// A deadline of 0 means there is none, and one that equals the current time has not passed yet.
bool HasEnded(const PresentData& present) {
    return present.receivable_at != 0 && present.receivable_at < Utils::UnixTime::Now();
}

// The button may have gone with its row by the time an error arrives.
void Enable(const engine::Ref<engine::Button>& button) {
    if (button)
        button->interactable = true;
}

// Of many kinds the first: the words below name them all.
void ShowPictures(engine::Node& row, const Presents& presents) {
    constexpr size_t most = 7;
    for (const PresentData& present : OneOfEach(presents)) {
        if (row.Children().size() == most)
            break;
        engine::Node& place = engine::CreateNode("Picture", &row);
        place.SetSize({row.Size().y, row.Size().y});
        // A kind without a picture gives its place back, so it leaves no gap in the row.
        if (!ShowPicture(present, place))
            engine::Destroy(&place);
    }
}

// Names the presents, and shows them where the layout has a row for that.
Modal CreateResult(const char* layout, IDs title, const Presents& presents, const std::string& why = "") {
    // Captured by value: the handler may run when the caller's list is gone.
    return ModalObject::CreateModal(layout)->OnInit([=](ModalComponents& parts, const auto&, const auto&) {
        parts["title"]->SetText(title);
        parts["label"]->SetText(why + Summary(presents));
        if (const auto row = parts.find("Pictures"); row != parts.end())
            ShowPictures(*row->second->node, presents);
    });
}

void ShowUnreceived(const Presents& heldBack) {
    if (!heldBack.empty())
        CreateResult("Dialogs/Receipt", IDs::Present_Unreceived_Title, heldBack,
                     TextData::Get(IDs::Present_Unreceived_Description).text)
            ->PushPopup();
}

}  // namespace

// --- Opening and closing

HomeSceneRootController& PresentBoxDialogController::Home() const {
    return *node->GetInParents<HomeSceneRootController>();
}

void PresentBoxDialogController::Init() {
    // While presentModal is set the box is open, and a second call does nothing.
    if (presentModal)
        return;
    // Serves both ways in which the dialog can go, closed or dropped. If presentModal stayed set,
    // the box could not be opened again; StopAll ends the list routines, which would otherwise go
    // on to use the dialog's parts.
    const auto onGone = engine::WhenAlive(this, [this] {
        presentModal = nullptr;
        StopAll();
    });
    presentModal = ModalObject::CreateModal(ModalCreatorTemplatesName::DoubleTabDialog);
    presentModal->onDroppedFunc = onGone;
    presentModal->OnClose(onGone)
        ->OnInit([self = engine::Ref<PresentBoxDialogController>(this)](ModalComponents& parts, const auto&,
                                                                        const auto&) {
            if (self)
                self->SetUp(parts);
        })
        ->ShowPopup();
}

void PresentBoxDialogController::SetUp(ModalComponents& parts) {
    doubleTabDialog = parts["base"]->FetchComponent<UI::DoubleTabDialog>();
    UI::DoubleTabDialog& dialog = *doubleTabDialog;
    dialog.title->SetTextDataId(IDs::Present);
    parts["ok"]->SetText(IDs::Present_All_Receive);
    // Pressing the button must not dismiss the dialog, as the receipt runs in its routines.
    parts["ok"]->componentDismiss = ModalComponent::ComponentDissmissEnum::None;
    // Stays off until ReloadPresent has found something to receive in bulk.
    dialog.okButton->interactable = false;
    dialog.okButton->Clicked().Subscribe(this, [this] { doubleTabDialog->Start(ReceiveAll()); });

    // Comes before the toggles are subscribed, so that shownTab is already right when they report:
    // OnTab then ignores a change to the tab on show.
    SetLabels(PresentType::Normal);
    dialog.leftButton->Changed().Subscribe(this, [this](bool isOn) {
        if (isOn)
            OnTab(PresentType::Normal);
    });
    dialog.rightButton->Changed().Subscribe(this, [this](bool isOn) {
        if (isOn)
            OnTab(PresentType::History);
    });
    UI::RecycleScrollView& list = *dialog.recScroll;
    dialog.SetUp(TextData::Get(IDs::Present_List).text, TextData::Get(IDs::Present_History).text, *list.node);
    list.SetLayout(1, 10, 2, {{-754, 104}, {1508, 208}}, list.spacing, {.left = 25, .right = 25});
    giftsCache.reset();
    Start(LoadFirst());
}

void PresentBoxDialogController::Close() {
    // Holds a handle of its own, because dismissing can run onGone, which clears presentModal
    // during the call.
    if (const Modal open = presentModal)
        open->DismissPopup(true);
}

void PresentBoxDialogController::ApiErrorCallback(const ErrorInfo& error) {
    Close();
    Home().ApiErrorCallback(error);
}

void PresentBoxDialogController::ApiTimeoutCallback(const std::function<void()>& retry) {
    Close();
    Home().ApiTimeoutCallback(retry);
}

// --- The lists

engine::Routine PresentBoxDialogController::LoadFirst() {
    co_await engine::NextFrame();  // the dialog is still hidden
    co_await LoadHistory();
    co_await ReloadPresent(false);
}

void PresentBoxDialogController::OnTab(PresentType tab) {
    if (tab == shownTab)
        return;
    PlayButtonSE();
    SetLabels(tab);
    // A list still loading for the old tab would otherwise land under the new one. A stopped
    // routine does not reach its own SetLoading(false), so the next line does it instead.
    StopAll();
    doubleTabDialog->loading->SetLoading(false);
    doubleTabDialog->recScroll->RemoveAllItems();
    Start(tab == PresentType::Normal ? ReloadPresent(true) : ReloadHistory());
}

void PresentBoxDialogController::SetLabels(PresentType tab) {
    shownTab = tab;
    const bool waiting = tab == PresentType::Normal;
    UI::DoubleTabDialog& dialog = *doubleTabDialog;
    dialog.emptyCautionLabel->SetTextDataId(waiting ? IDs::Present_List_Message_Nothing
                                                    : IDs::Present_History_Message_Nothing);
    // Hidden until SetPresentNode knows whether the list is empty.
    dialog.emptyCautionLabel->node->SetActive(false);
    dialog.cautionLabel->SetTextDataId(waiting ? IDs::Present_List_Message : IDs::Present_History_Message);
    dialog.okButton->node->SetActive(waiting);
}

// Draws the waiting presents, from the cache if that is allowed and filled and otherwise from the
// server, and then decides whether the bulk button has anything to do.
engine::Routine PresentBoxDialogController::ReloadPresent(bool useCache) {
    // Read before the rows are removed and used once the new ones stand, so the player keeps their
    // place.
    const float scrolled = doubleTabDialog->recScroll->scrollRect->Scrolled().y;
    doubleTabDialog->recScroll->RemoveAllItems();
    doubleTabDialog->okButton->interactable = false;
    if (!useCache || !giftsCache) {
        doubleTabDialog->loading->SetLoading(true);
        auto reply = co_await Ask<PresentsEntity>();
        doubleTabDialog->loading->SetLoading(false);
        giftsCache = std::move(reply.gifts);
        // Changes on a fetch only. After a reply with 20 presents the next receipt asks the server
        // again; after one with 19 the cache will do.
        isLimit = giftsCache->size() >= LimitCount;
    }
    SetPresentNode(*giftsCache);
    View::ScrollBackTo(*doubleTabDialog->recScroll, scrolled);

    const Busy busy;
    // IsTooMuch measures against the stored items, so both kinds have to be there before the
    // button is judged.
    co_await Renew(Data::PlayerList::EvolutionItems);
    co_await Have(Data::PlayerList::EnhancementItems);
    Presents inBulk = *giftsCache;
    // Cards do not count for the button: if nothing but cards is waiting, it stays off.
    std::erase_if(inBulk, IsCard);
    // The call serves twice: what it returns settles the button, and what it puts into
    // notReceiveList is told to the player after a bulk receipt.
    doubleTabDialog->okButton->interactable = !RemoveMaxItem(std::move(inBulk)).empty();
}

// Splits the list in two. Of A, B and C, with too much of A and C, it returns B and leaves C, A in
// notReceiveList. The copy has to precede the erase, which drops the same presents.
Presents PresentBoxDialogController::RemoveMaxItem(Presents presents) {
    notReceiveList.clear();
    std::copy_if(presents.rbegin(), presents.rend(), std::back_inserter(notReceiveList), IsTooMuch);
    std::erase_if(presents, IsTooMuch);
    return presents;
}

engine::Routine PresentBoxDialogController::ReloadHistory() {
    doubleTabDialog->recScroll->RemoveAllItems();
    co_await LoadHistory();
    SetPresentNode(*historyCache);
}

engine::Routine PresentBoxDialogController::LoadHistory() {
    if (historyCache)
        co_return;
    doubleTabDialog->loading->SetLoading(true);
    auto reply = co_await Ask<PresentsHistoryEntity>();
    doubleTabDialog->loading->SetLoading(false);
    // The rows choose their texts by this type, so fetched history has to be marked before it is
    // drawn.
    for (PresentData& gift : reply.gifts)
        gift.type = PresentType::History;
    historyCache = std::move(reply.gifts);
}

void PresentBoxDialogController::SetPresentNode(const Presents& gifts) {
    doubleTabDialog->emptyCautionLabel->node->SetActive(gifts.empty());
    if (gifts.empty())
        return;
    // The rows and their handlers share this copy, so it stays whole when a receipt changes or
    // drops giftsCache.
    const auto shown = engine::MakeShared<Presents>(gifts);
    for (const auto& item : doubleTabDialog->recScroll->Setup<PresentData>(shown, *presentBoxNode)) {
        auto* row = static_cast<PresentBoxNodeView*>(item.get());
        row->receiveBtn->Clicked().Subscribe(this, [this, row, shown] {
            // Stops a second press during the request. Only a failed request turns the button on
            // again; otherwise the list is redrawn.
            row->receiveBtn->interactable = false;
            // The index is asked for at the press, because a row is recycled for other presents as
            // the list scrolls.
            doubleTabDialog->Start(ProcessRequest(shown->at(row->DataIndex()), row->receiveBtn));
        });
    }
}

// --- Receiving

engine::Routine PresentBoxDialogController::ProcessRequest(PresentData present,
                                                           engine::Ref<engine::Button> pressed) {
    // The deadline can pass while the list is on show, so it is checked at the press and no
    // request is sent.
    if (HasEnded(present)) {
        co_await TellOfEnd();
        co_return;
    }
    Presents received;
    // Drops what ReloadPresent gathered for the bulk receipt, so that only the pressed present can
    // be told of as held back.
    notReceiveList.clear();
    if (IsTooMuch(present)) {
        notReceiveList.push_back(present);
        co_await engine::NextFrame();  // the redraw takes away the button that is being pressed
    } else {
        const auto reply = co_await AskPut<UpdatePresentEntity>(UpdatePresentEntity::Request{present.id})
                               .AfterError([pressed] { Enable(pressed); });
        received.push_back(reply.gift);
    }
    // Reached for a present held back too: received is then empty, and the player is only told
    // why.
    AfterReceipt(received);
}

engine::Routine PresentBoxDialogController::TellOfEnd() {
    co_await Notice("Confirm", "受取期限が過ぎました。");
    Home().ProcessBadge();
    // Ends the routines of this component alone. The one running here belongs to the dialog and
    // goes on to start the reload.
    StopAll();
    // Fetched anew, as the cache still holds the presents that have ended.
    Start(ReloadPresent(false));
}

engine::Routine PresentBoxDialogController::ReceiveAll() {
    PlayButtonSE();
    doubleTabDialog->okButton->interactable = false;
    const auto isLeft = [](const PresentData& present) {
        return IsCard(present) || IsTooMuch(present) || HasEnded(present);
    };
    // The notice needs one ended present and nothing left to receive in bulk. A card and an ended
    // item lead to it; with one more item that has room, the request is sent.
    if (std::ranges::any_of(*giftsCache, HasEnded) && std::ranges::all_of(*giftsCache, isLeft)) {
        co_await TellOfEnd();
        co_return;
    }
    const Busy busy;
    const auto reply =
        co_await AskPost<PresentBulkEntity>().AfterError([all = doubleTabDialog->okButton] { Enable(all); });
    co_await engine::NextFrame();
    if (reply.gifts.empty())
        ReadAllAgain();
    AfterReceipt(reply.gifts);
}

// A receipt that was sent again after a lost reply names nothing, though the first one gave all.
void PresentBoxDialogController::ReadAllAgain() {
    std::erase_if(*giftsCache, IsCard);
    StoreData(*giftsCache);
    historyCache.reset();
    giftsCache.reset();
}

// The order matters. StoreData fills combiData before the dialog whose closing reads it;
// AppearRecieves copies notReceiveList before ReloadPresent refills it; and UpdateCache removes
// the received presents before the list is drawn from the cache.
void PresentBoxDialogController::AfterReceipt(const Presents& received) {
    StoreData(received);
    AppearRecieves(received);
    Home().ProcessBadge();
    UpdateCache(received);
    StopAll();
    Start(ReloadPresent(!isLimit));
}

void PresentBoxDialogController::StoreData(const Presents& received) {
    std::vector<ItemCategory> categories;
    for (const PresentData& gift : received) {
        categories.push_back(gift.item_category_id);
        if (IsCard(gift) && !gift.update_cards.empty()) {
            StoreCard(gift.update_cards.front());
            categories.push_back(ItemCategory::Accessory);  // an evolved card brings its charm
        }
    }
    // Errors go straight to home and not through ApiErrorCallback, which would close the box
    // although the receipt itself went well.
    Utils::DataUtil::UpdateDataByItemCategory(
        categories, true, false,
        engine::WhenAlive(this, [this](const ErrorInfo& error) { Home().ApiErrorCallback(error); }),
        engine::WhenAlive(this,
                          [this](const std::function<void()>& retry) { Home().ApiTimeoutCallback(retry); }));
}

void PresentBoxDialogController::StoreCard(const engine::Shared<Data::CardData>& card) {
    if (!card || !DataStore::CardData())
        return;
    auto before = DataStore::GetCardData(card->id);
    // A card not yet in store gets an earlier state made from its ids, so the comparison and the
    // scene have both halves.
    if (!before)
        before = engine::MakeShared<Data::CardData>(card->id, card->master_id, -1);
    // Only a rise counts: from 1 to 2 the pair is kept for the scene, from 2 to 2 it is not.
    if (card->potential > before->potential)
        combiData[card->id] = {before, card};
    // Comes last, since the comparison needs the stored card as it was before.
    DataStore::KeepCard(card);
}

void PresentBoxDialogController::UpdateCache(const Presents& received) {
    // Works on a copy, which is turned into its history form and then moved.
    for (PresentData gift : received) {
        std::erase_if(*giftsCache, [&](const PresentData& other) { return other.id == gift.id; });
        gift.received_at = Utils::TimeUtil::UtcNow();
        gift.type = PresentType::History;
        // With no history loaded there is nothing to add to; LoadHistory will fetch it when
        // needed.
        if (historyCache)
            historyCache->insert(historyCache->begin(), std::move(gift));
    }
    // Newest first. Each gift was put at the front, so of A and B received together B comes first,
    // and the stable sort keeps it so even when their times are equal.
    if (historyCache)
        std::ranges::stable_sort(*historyCache, std::greater(), &PresentData::received_at);
}

void PresentBoxDialogController::AppearRecieves(const Presents& received) {
    // With nothing received there is no first dialog to wait for, so the held back presents are
    // shown at once.
    if (received.empty())
        return ShowUnreceived(notReceiveList);
    // The handler carries its own copy of the held back presents, because the redraw changes
    // notReceiveList while this dialog is still open.
    CreateResult("Dialogs/Gifts", IDs::Present_Received_Title, received)
        ->OnClose(engine::WhenAlive(this,
                                    [this, heldBack = notReceiveList] {
                                        ShowUnreceived(heldBack);
                                        ShowCombination();
                                    }))
        ->PushPopup();
}

void PresentBoxDialogController::ShowCombination() {
    if (combiData.empty())
        return;
    // The exchange hands the pairs over and leaves the member empty, so the next receipt does not
    // show them again.
    CardAutoCombineController::SetData(std::exchange(combiData, {}));
    // The box makes way for the scene and is opened anew after it. It has to close first, as Init
    // does nothing while presentModal is set.
    Close();
    CardAutoCombineController::Appear(engine::WhenAlive(this, [this] { Init(); }));
}

}  // namespace N7::Present
