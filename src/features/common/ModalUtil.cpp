/*
 * Opens the dialogs for cards, accessories, item messages and item sales, and lets the player leaf
 * between cards or accessories. The handlers of a detail dialog share one Page: a click or flick
 * reaches Step, which slides the view out, then GiveWay picks the neighbour, closes the dialog and
 * has OpenNext call CardOpne or AccessoryOpen with the same list. One global State holds the init
 * streams and the enhancement flag for all dialogs. A sale is carried out by the routine Sell,
 * which updates purse and cache before it calls back.
 */
#include "features/common/ModalUtil.h"

#include "app/touch/FlickTrigger.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/Items.h"
#include "data/api/PlayerLists.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/controls/Input.h"
#include "features/common/AccessoryDetailView.h"
#include "features/common/CardDetailView.h"
#include "features/common/ItemWidgets.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Utils {

using Data::DataStore;
using N7::Card::CardDetailView;
using Templates = ModalCreatorTemplatesName;

namespace {

constexpr float slideSeconds = 0.3f;

struct State {
    engine::Subject<ModalComponents*> onCardInit, onItemInit;
    engine::Subject<ModalUtil::AccessoryInit> onAccessoryInit;
    bool nowEnhancement = false;
};
engine::Global<State> state;

// The variant always holds one of its pointers, but that pointer may be null; this asks either
// kind in the same way.
bool IsEmpty(const ModalUtil::Entry& entry) {
    return std::visit([](const auto& record) { return !record; }, entry);
}

// Twice the canvas width: on a canvas 1000 wide, a view is moved 2000 away.
float OutOfSight() {
    return ModalController::Instance()->CanvasSize().x * 2;
}

// One dialog of a list: what it shows, and how those after it are to be opened.
struct Page {
    ModalUtil::Entry shown;
    // The next dialog gets this same list, so an entry erased or refreshed here is so there too.
    // Null when there is nothing to leaf through.
    engine::Shared<ModalUtil::Entries> list;
    bool familiarity = true, isResult = false;
    ModalUtil::DisplayMode mode = ModalUtil::DisplayMode::List;
    ModalObject::Action close = {};
    bool leaving = false;
    int steps = 0;  // from here to the next one: a swipe over a dialog that goes leads one further
    engine::Tween arrival = {};

    bool ShowsCard() const { return std::holds_alternative<ModalUtil::Card>(shown); }
    // Gives the list's size when the record is not in it; CanStep refuses that case before it
    // looks at the step.
    std::ptrdiff_t Index() const { return std::ranges::find(*list, shown) - list->begin(); }
    // In a list of 3 with index 2, step 1 leads to 3 and is refused, while step -1 leads to 1 and
    // is allowed.
    bool CanStep(int step) const {
        return list && Index() < std::ssize(*list) && Index() + step >= 0 &&
               Index() + step < std::ssize(*list);
    }
};

void OpenNext(const Page& from, const ModalUtil::Entry& next, int step) {
    // Nothing to open: no step was possible, or the cache no longer has the accessory. The old
    // dialog is closed by then.
    if (IsEmpty(next))
        return;
    // The step becomes the flickType, so the next dialog comes in from the side the player is
    // heading for.
    if (const auto* card = std::get_if<ModalUtil::Card>(&next))
        ModalUtil::CardOpne(*card, from.list, step, from.familiarity);
    else
        ModalUtil::AccessoryOpen(std::get<ModalUtil::Accessory>(next), from.isResult, from.mode, from.list,
                                 step);
}

// While it slides, a finger finds it anywhere on the screen.
engine::Tween Slide(engine::Node& view, float to) {
    // A transparent child, 6000 by 2000 on a canvas 1000 wide, that moves with the view and is
    // destroyed when the slide ends.
    const engine::Ref<engine::Node> reach = &engine::CreateNode("Reach", &view);
    reach->SetSize({3 * OutOfSight(), OutOfSight()});
    reach->SetSiblingIndex(0);
    reach->Add<engine::Image>().color = {1, 1, 1, 0};
    return engine::SlideXTo(&view, to, slideSeconds).InRealTime().OnEnd([reach] { engine::Destroy(reach); });
}

void GiveWay(engine::Node& view, const std::shared_ptr<Page>& page, int step) {
    // Asks again every 0.01 seconds until the finger is up. The target is worked out only after
    // that, so a late flick can still change page->steps.
    if (engine::Input::IsDown())  // the swipe that is under way counts too
        return engine::AfterReal(0.01, &view, [&view, page, step] { GiveWay(view, page, step); });
    ModalUtil::Entry next;
    // A flick forward and one back leave steps at 0, and the same record is opened again.
    if (page->CanStep(page->steps)) {
        const auto index = static_cast<size_t>(page->Index() + page->steps);
        // An accessory is refreshed within the list itself, so the next dialog finds the record it
        // shows there.
        next = page->ShowsCard() ? (*page->list)[index]
                                 : ModalUtil::GetAndUpdateAccessory(*page->list, index, page->mode);
    }
    if (page->ShowsCard())
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_swipe);
    // The close has to come first: CardOpne and AccessoryOpen return null while a dialog of their
    // kind is still there.
    page->close();
    OpenNext(*page, next, step);
}

void Step(engine::Node& view, const std::shared_ptr<Page>& page, int step) {
    // A card's dialog closes without a sound from the first try on, also one that leads nowhere.
    if (const Modal dialog = ModalController::Instance()->Around(view); dialog && page->ShowsCard())
        dialog->playFailCloseSE = false;
    // A flick that is neither left nor right arrives as 0 and ends here. The steps already
    // gathered count: from index 0 of 3, two flicks forward pass and a third is refused.
    if (step == 0 || !page->CanStep(page->steps + step) || (!page->ShowsCard() && state->nowEnhancement))
        return;
    page->steps += step;
    // Only the first step starts the slide; later ones just add to steps, which GiveWay reads at
    // the end.
    if (std::exchange(page->leaving, true))
        return;
    for (auto* button : view.GetAllInChildren<engine::Button>())  // nothing begins in a dialog that goes
        button->SetEnabled(false);
    // Otherwise the slide in would still pull the view towards 0 while the slide out moves it
    // away.
    page->arrival.Kill();
    Slide(view, -step * OutOfSight()).OnComplete([&view, page, step] { GiveWay(view, page, step); });
}

void LetPage(engine::Node& view, engine::Button& left, engine::Button& right, Page shown, int flickType) {
    const auto page = std::make_shared<Page>(std::move(shown));
    // Has to come before the arrows are set, as CanStep counts entries and must not count empty
    // ones. The list is shared, so its other holders see it shrink.
    if (page->list)
        std::erase_if(*page->list, IsEmpty);
    for (const auto& [arrow, step] : {std::pair(&left, -1), {&right, 1}}) {
        // Without a list CanStep is false both ways, and both arrows are hidden.
        arrow->node->SetActive(page->CanStep(step));
        arrow->node->Get<PageScrollButton>()->SetInteractable(true);
        arrow->Clicked().Subscribe(&view, [&view, page, step = step] { Step(view, page, step); });
    }
    // A flick to the left brings the next entry, one to the right the previous. Other directions
    // are passed on as 0 for the sound setting in Step.
    OnFlickAsObservable(&view).Subscribe(&view, [&view, page](FlickType way) {
        if (ObservableFlickTrigger::ContainsFlick(way, FlickType::LEFT))
            Step(view, page, 1);
        else if (ObservableFlickTrigger::ContainsFlick(way, FlickType::RIGHT))
            Step(view, page, -1);
        else
            Step(view, page, 0);
    });
    if (flickType == 0)
        return;
    // Step 1 sends the old view out to the left, and the new one starts on the right, so both move
    // the same way.
    view.SetAt({(flickType > 0 ? 1 : -1) * OutOfSight(), view.At().y});
    page->arrival = Slide(view, 0);
}

// Item and callback are taken by value, because the routine goes on after its caller has returned.
engine::Routine Sell(engine::Shared<Data::EnhancementItemData> item, int32_t count,
                     std::function<void()> onSold) {
    using Create = Entities::EnhancementItemDisposalTransactionCreateEntity;
    using Update = Entities::EnhancementItemDisposalTransactionUpdateEntity;
    // The second request needs the transaction id from the answer to the first, so it can only be
    // built here.
    const auto finish = [id = item->id](const Create& begun) {
        return Update::Request{id, begun.transaction.id};
    };
    const auto sold =
        co_await Transact<Create, Update>(Create::Request{{count}, item->id}, finish).IfUnsure([] {
            RunOn(Renew(Data::PlayerList::EnhancementItems));
        });
    auto& player = UserManager::IData();
    // Multiplied in 64 bits. The purse is worked out from the local count and price, not read from
    // the answer.
    const int64_t gain = int64_t{count} * item->MasterData()->disposal_price;
    player.GameCoinPoint = static_cast<int32_t>(player.GetDisplayGameCoinPoint(*player.GameCoinPoint + gain));
    // A known record is overwritten in place, so whoever shares it sees the new quantity; an empty
    // slot takes the record from the answer.
    if (const auto items = DataStore::EnhancementItemData(); items && sold.enhancement_item) {
        auto& known = (*items)[sold.enhancement_item->id];
        if (known)
            *known = *sold.enhancement_item;
        else
            known = sold.enhancement_item;
        DataStore::TellChange(Data::PlayerList::EnhancementItems);
    }
    // Last, so the callback finds purse and cache up to date.
    if (onSold)
        onSold();
}

}  // namespace

// --- Cards

Modal ModalUtil::CardOpne(int64_t masterId) {
    return CardOpne(engine::MakeShared<Data::CardData>(masterId));
}

Modal ModalUtil::CardOpne(const Card& card, const List& list, int flickType, bool familiarity) {
    if (ModalController::Instance()->Contains(Templates::CardDetailDialog)) {
        engine::LogInfo("CardOpne多重起動防止処理");
        return {};
    }
    const Modal dialog = ModalObject::CreateModal(Templates::CardDetailDialog);
    // Only a dialog opened in its place makes the opening sound; when leafing, GiveWay has already
    // played the swipe.
    dialog->playOpenSE = flickType == 0;
    dialog->playSuccessCloseSE = false;
    // Card and list are captured by value and stay alive until the dialog is built.
    return dialog
        ->OnInit([=](ModalComponents& parts, const ModalObject::Action& close, const auto&) {
            auto& view = *parts["base"]->FetchComponent<CardDetailView>();
            parts["FamButton"]->node->SetActive(familiarity);
            view.SetData(*card);
            // Sent after SetData, so subscribers find the parts filled and their changes are not
            // overwritten by it.
            state->onCardInit.Send(&parts);
            LetPage(*view.node, *view.leftButton, *view.rightButton,
                    {.shown = card, .list = list.entries, .familiarity = familiarity, .close = close},
                    flickType);
        })
        ->OnClose([] { Sound::Conductor::StopAllVOICE(); })
        ->PushPopup();
}

// --- Charms

Modal ModalUtil::AccessoryOpen(int64_t masterId) {
    return AccessoryOpen(engine::MakeShared<Data::AccessoryData>(masterId));
}

Modal ModalUtil::AccessoryOpen(const Accessory& accessory, DisplayMode mode) {
    return AccessoryOpen(accessory, false, mode);
}

Modal ModalUtil::AccessoryOpen(const Accessory& accessory, bool isResult, DisplayMode mode, const List& list,
                               int flickType) {
    // Checked before anything else: CanEnhancement is called on the record further down, and null
    // throws even while another such dialog is open.
    if (!accessory)
        throw std::invalid_argument("[AccessoryOpen] -- AccessoryDataがNullになってます");
    if (ModalController::Instance()->Contains(Templates::AccessoryDetailDialog)) {
        engine::LogInfo("AccessoryOpen多重起動防止処理");
        return {};
    }
    const Modal dialog = ModalObject::CreateModal(Templates::AccessoryDetailDialog);
    dialog->playSuccessCloseSE = false;
    return dialog->SetDontDissmissOnTap(accessory->CanEnhancement())
        ->OnInit([=](ModalComponents& parts, const ModalObject::Action& close, const auto&) {
            auto& view = *parts["base"]->FetchComponent<AccessoryDetailView>();
            view.SetData(*accessory, isResult, nullptr);
            view.SetDisplayMode(mode);
            state->onAccessoryInit.Send({&parts, accessory});
            LetPage(*view.node, *view.leftButton, *view.rightButton,
                    {.shown = accessory,
                     .list = list.entries,
                     .isResult = isResult,
                     .mode = mode,
                     .close = close},
                    flickType);
        })
        ->PushPopup();
}

// The flag is global and outlasts any dialog, so whoever sets it must also clear it.
void ModalUtil::NowEnhancement(bool running) {
    state->nowEnhancement = running;
}

// Throws std::out_of_range for an index past the end. A record with id -1 is not owned and stays
// as it is, as does any record in Gacha mode or while there is no cache.
ModalUtil::Entry ModalUtil::GetAndUpdateAccessory(Entries& list, size_t index, DisplayMode mode) {
    auto* accessory = std::get_if<Accessory>(&list.at(index));
    const bool isOwned = accessory && *accessory && (*accessory)->id != -1;
    if (isOwned && mode != DisplayMode::Gacha && DataStore::AccessoryData())
        *accessory = DataStore::GetAccessoryData((*accessory)->id);
    return list[index];
}

// --- Items

Modal ModalUtil::ItemOpen(const std::string& title, const std::string& label) {
    return ModalObject::CreateModal(Templates::GenericMsgBoxCancel)
        ->OnInit([=](ModalComponents& parts, const auto&, const auto&) {
            parts["title"]->SetText(title);
            parts["label"]->SetText(label);
            state->onItemInit.Send(&parts);
        })
        ->ShowPopup();
}

void ModalUtil::DisposeEnhacementItem(const engine::Shared<Data::EnhancementItemData>& item,
                                      std::function<void()> onSold) {
    Dialog<ItemSaleDialogView>(
        Templates::ItemSaleDialog, [item](ItemSaleDialogView& view) { view.SetData(*item); },
        [item, onSold](ItemSaleDialogView& view) {
            // The count is read from the slider when this runs. The sale goes on by itself, and
            // only onSold tells of its end.
            RunOn(Sell(item, static_cast<int32_t>(view.GetValue()), onSold));
        });
}

engine::Stream<ModalComponents*> ModalUtil::AsCardInitObservable() {
    return state->onCardInit;
}

engine::Stream<ModalComponents*> ModalUtil::AsItemInitObservable() {
    return state->onItemInit;
}

engine::Stream<ModalUtil::AccessoryInit> ModalUtil::AsAccessoryInitObservable() {
    return state->onAccessoryInit;
}

}  // namespace N7::Utils
