/*
 * Runs the exchange screen: loads the booths, hands them to the view, carries out exchanges and
 * opens the detail dialogs. OnLoaded connects the back key and the view's onChosen, then starts
 * InitItem, which gathers the booths in tab order. A chosen offer goes through Exchange, which
 * asks for a count, places the order, shows the result at once from the reply and finally loads
 * the booths again through ReloadItem. The bonus lists are asked for when first needed and then
 * kept.
 */
#include "features/exchange/ExchangeRootController.h"

#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/api/DataUtil.h"
#include "data/api/Home.h"
#include "data/api/Items.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/common/PlayerCards.h"
#include "features/exchange/ExchangeBoothDialog.h"
#include "features/home/HomeSceneRootController.h"
#include "features/quests/map/ChapterPanels.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::ExchangeBooth {

COMPONENT(ExchangeRootController)

using Data::DataStore;
using Data::ItemCategory;
using Data::PlayerList;
using Templates = ModalCreatorTemplatesName;

namespace {

template <class Owned>
int32_t QuantityOf(const Owned& items, int64_t masterId) {
    // Takes the first entry with this master id, without adding up further ones. An item the
    // player does not own counts as 0.
    for (const auto& [id, item] : items)
        if (item->master_id == masterId)
            return item->quantity;
    return 0;
}

engine::Routine LoadPointBooth(ExchangeBooth& booth) {
    const auto reply = co_await Ask<ExchangeItemListEntity>();
    // The header has to be fetched and stored before ExchangePoint is read, or the booth would
    // show the balance from before the last exchange.
    const auto header = co_await Ask<Entities::HeaderEntity>();
    UserManager::Instance()->UpdateData(header);
    // The balance is 64 bits wide but an ExchangeItem gets 32, so a larger one is shown as
    // INT32_MAX instead of wrapping into a negative number.
    const auto points =
        static_cast<int32_t>(std::min<int64_t>(*UserManager::IData().ExchangePoint, INT32_MAX));
    booth = {reply.exchange, TabType::EXCHANGE_BOOTH, {{POINT_ID, 0, points}}};
}

engine::Routine LoadSeedBooth(ExchangeBooth& booth) {
    const auto reply = co_await Ask<TradeBoothsEntity>();
    // Brings the item list up to date first, because the seed balance is worked out from the
    // quantity in it.
    co_await Renew(PlayerList::EvolutionItems);
    const int64_t seeds = UserManager::UserData::GetDisplayHyakkaSeedPoint(
        QuantityOf(*DataStore::EvolutionItemData(), SeedItemId));
    // Stored with the player's data as well, so that it agrees with the balance in the booth.
    UserManager::IData().SeedPoint = seeds;
    booth = {reply.exchange, TabType::HYAKKA_SEED, {{SEED_ID, SeedItemId, static_cast<int32_t>(seeds)}}};
}

// Adds all that are running, without their tabs.
engine::Routine LoadEventBooths(std::vector<ExchangeBooth>& booths) {
    const auto reply = co_await Ask<EventItemBoothsEntity>();
    const auto owned = co_await Ask<Entities::EventItemsEntity>();
    for (const auto& exchange : reply.exchange) {
        ExchangeBooth& booth = booths.emplace_back(ExchangeBooth{exchange});
        // A content the event does not use has no item and is left out, so havePoint can hold
        // fewer than three currencies. One that exists but is not owned is added with 0.
        for (const int32_t content : {EVENT_ITEM_A_ID, EVENT_ITEM_B_ID, EVENT_ITEM_C_ID})
            if (const auto item = EventItemOf(exchange.special_chapter_id, content))
                booth.havePoint.push_back({content, item->id, QuantityOf(owned.event_items, item->id)});
    }
}

// What other screens read from the cache.
engine::Routine RefreshCache(ItemCategory received) {
    // This list is only dropped here, while the others below are loaded again.
    if (received == ItemCategory::StaminaItem)
        DataStore::SetStaminaItemData(nullptr);
    if (received == ItemCategory::Card || received == ItemCategory::Accessory)
        co_await Card::PlayerCards::Load();
    if (received == ItemCategory::EnhancementItem)
        co_await Renew(PlayerList::EnhancementItems);
    if (received == ItemCategory::AutoClearTicket)
        co_await Renew(PlayerList::AutoClearTickets);
    if (received == ItemCategory::ClubWoirkingOrder)
        co_await Renew(PlayerList::ClubWorkingOrders);
}

// Stock and balance as they are after an exchange, should the booth fail to load again.
void Deduct(ExchangeBooth& booth, const ExchangeItemUpdateEntity::Product& traded, int count) {
    // Works on the caller's copy, so the view changes only once SetData is called with it.
    for (auto& [key, product] : booth.exchange.products) {
        if (product.id != traded.id)
            continue;
        // The count of purchases comes from the reply and replaces the old one, but the balance is
        // worked out here: a price of 50 traded 3 times takes 150, so 400 becomes 250.
        product.purchased_quantity = traded.purchased_quantity;
        for (ExchangeItem& currency : booth.havePoint)
            if (currency.from_content_id == product.from_content_id)
                currency.point -= product.point * count;
    }
}

template <class Cards>
std::vector<CardBonus> RowsOf(const Cards& cards) {
    std::vector<CardBonus> rows;
    for (const auto& card : cards)
        rows.push_back(CardBonus::Of(card));
    return rows;
}

}  // namespace

std::string ExchangeRootController::OwnScene() const {
    return Scene::ScenePathList::ExchangeBooth;
}

void ExchangeRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    // The back key acts only while no modal is open and no scene change is running, so one press
    // does not close a dialog and the screen together.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node,
        [] { return ModalController::Instance()->IsEmpty() && !Scene::SceneTransfer::DoingTransition(); },
        [this] { CloseTopmost(); });
    // Rows exist only after the view's Init, so CurrentBooth is not null here. Exchange takes
    // offer and booth by value, because it goes on after this call returns and the view may
    // replace its booth meanwhile.
    exchangeBoothView->onChosen = [this](const Offer& offer) {
        Start(Exchange(offer, *exchangeBoothView->CurrentBooth()));
    };
    const auto* event = Scene::Handed<BoothOfEvent>(data);
    // When the screen was opened for one event, the footer is put away, if there is one.
    if (FooterManager* footer = FooterManager::Instance(); footer && event)
        footer->SetActive(false);
    // A remembered place wins over the event that was handed in. With neither, the chapter is 0,
    // which InitItem reads as no particular event.
    const auto* before = PlaceBefore<Sight>();
    Start(InitItem(before ? *before : Sight{.special_chapter_id = event ? event->special_chapter_id : 0}));
}

void ExchangeRootController::CloseTopmost() {
    auto& filter = *exchangeBoothView->exchangeBoothSortDialog;
    // An open filter panel takes the back step for itself, and only the next one leaves the
    // screen.
    filter.node->IsActive() ? filter.OnCloseButton() : Unload();
}

void ExchangeRootController::Unload() {
    if (isLeaving)
        return;
    // Event items may have been spent here, so an open map is told to read them again before this
    // scene goes.
    if (auto* map = engine::Find<ChapterPanels>())
        map->ReadEventItemsAgain();
    Utils::BackKeyManager::Instance()->PlayBackSound();
    Scene::SceneTransfer::UnloadScene(node->GetScene());
}

auto ExchangeRootController::BoothInSight() const -> Sight {
    const ExchangeBooth* booth = exchangeBoothView->CurrentBooth();
    // An event is remembered by its chapter as well, because its tab depends on which events are
    // running and can differ on return. Other booths get 0, and InitItem then goes by the tab.
    return booth ? Sight{booth->tabType, booth->IsEvent() ? booth->exchange.special_chapter_id : 0} : Sight();
}

engine::Routine ExchangeRootController::InitItem(Sight wanted) {
    // The loaders write into the first two places by reference, so the vector must not grow until
    // both are done.
    std::vector<ExchangeBooth> booths(2), events;
    co_await LoadPointBooth(booths[0]);
    co_await LoadSeedBooth(booths[1]);
    co_await LoadEventBooths(events);
    // Chapter 0 means the tab itself is wanted. Otherwise this is a fallback, the first event tab
    // or the point booth if no event runs, and it stands unless the loop below finds the chapter.
    TabType first = wanted.special_chapter_id == 0 ? wanted.tab
                    : events.empty()               ? TabType::EXCHANGE_BOOTH
                                                   : TabType::SCENARIO_EVENT;
    // Events beyond MostEvents get no tab. Each booth is added behind the two fixed ones, with the
    // tab of its position, so that place and tabType agree as the view requires. If the wanted
    // event is the second one, first becomes EventTab(1).
    for (int position = 0; position < MostEvents && position < std::ssize(events); ++position) {
        ExchangeBooth& booth = booths.emplace_back(events[static_cast<size_t>(position)]);
        booth.tabType = EventTab(position);
        if (booth.exchange.special_chapter_id == wanted.special_chapter_id)
            first = booth.tabType;
    }
    exchangeBoothView->Init(std::move(booths), first);
}

// The point and seed booths come along: the others trade seeds, and coins show in the header.
engine::Routine ExchangeRootController::ReloadItem(ExchangeBooth booth) {
    ExchangeBooth points, seeds;
    co_await LoadPointBooth(points);
    co_await LoadSeedBooth(seeds);
    if (booth.IsEvent()) {
        std::vector<ExchangeBooth> events;
        co_await LoadEventBooths(events);
        // Emptied before the search, so that an event no longer among the running ones leaves a
        // booth with nothing to buy instead of its old products.
        booth.exchange.products = {};  // when its event has ended
        for (const ExchangeBooth& running : events)
            if (running.exchange.special_chapter_id == booth.exchange.special_chapter_id)
                booth = {running.exchange, booth.tabType, running.havePoint};
        exchangeBoothView->SetData(booth);
    }
    // SetData redraws only the booth in sight and stores the others, so neither call moves the
    // player to another tab.
    exchangeBoothView->SetData(points);
    exchangeBoothView->SetData(seeds);
}

// Parameters are copies on purpose: the routine waits for the player and for several replies, and
// references into the view's list would not last that long.
engine::Routine ExchangeRootController::Exchange(Offer offer, ExchangeBooth booth) {
    int count = 0;
    const DialogAnswer wanted = co_await Dialog<ExchangeBoothDialog>(
        Templates::ExchangeBoothDialog, [&](ExchangeBoothDialog& dialog) { dialog.SetData(offer); },
        [&](ExchangeBoothDialog& dialog) { count = dialog.GetValue(); });
    if (!wanted)
        co_return;
    const ExchangeItemCreateEntity::Request ware{booth.exchange.exchange_id, offer.product.id};
    // Holds its own copy of booth, since it may be called after an error has ended this routine.
    // It starts a routine of its own to load the booths.
    const std::function<void()> readAgain = [this, booth] { Start(ReloadItem(booth)); };
    // Asks for the item's state just before ordering, because the order has to carry the
    // before_count of this reply and not a figure from when the list was loaded.
    const auto current = co_await Ask<ExchangeItemCreateEntity>(ware).AfterError(readAgain);
    const ExchangeItemUpdateEntity::Request order{ware.exchange_booth_id, ware.exchange_booth_item_id, count,
                                                  current.exchange.product.before_count};
    if (offer.product.item_category == ItemCategory::Card)
        event_bonus_cards.reset();  // a further copy brings home more
    const auto done = co_await AskPost<ExchangeItemUpdateEntity>(order).AfterError([readAgain] {
        Utils::DataUtil::UpdatePossessions();  // it may have counted
        readAgain();
    });
    // Shows the new stock and balance behind the receipt without waiting for another load;
    // ReloadItem at the end replaces these figures with loaded ones.
    Deduct(booth, done.exchange.product, count);
    exchangeBoothView->SetData(booth);
    if (auto* home = engine::Find<HomeSceneRootController>())
        home->ProcessBadge();
    // Not awaited, so the receipt need not wait for the lists to be renewed.
    RunOn(RefreshCache(offer.product.item_category));
    co_await Dialog<ReceiveItemDialog>(Templates::ReceiveItemDialog, [&](ReceiveItemDialog& receipt) {
        receipt.SetData(offer, count, done.exchange.product.lacked_room);
    });
    // Waits until the receipt is closed, as the redraw would otherwise take place behind it.
    co_await ReloadItem(booth);
}

void ExchangeRootController::OpenDetail() {
    const ExchangeBooth* booth = exchangeBoothView->CurrentBooth();
    if (!booth)
        return;
    // The order of checks matters little to the first two, but the last branch takes all that is
    // left, which is the seed booth with its plain help dialog.
    if (booth->IsEvent())
        Start(ShowEventBonus(*booth));
    else if (booth->tabType == TabType::EXCHANGE_BOOTH)
        Start(ShowPointBonus());
    else
        DialogInTurn<ModalComponent>(Templates::ExchangeHelpDialog);
}

engine::Routine ExchangeRootController::ShowPointBonus() {
    // Asked for once and kept by the controller. A failed request leaves it empty, so the next
    // opening tries again.
    if (!point_bonus_cards) {
        const auto reply = co_await Ask<HavingPointBonusEntity>();
        point_bonus_cards = reply.point_bonus_cards;
    }
    co_await DialogInTurn<ExchangePointDetailDialog>(
        Templates::ExchangePointDetailDialog,
        [this](ExchangePointDetailDialog& dialog) { dialog.SetData(RowsOf(*point_bonus_cards)); });
}

engine::Routine ExchangeRootController::ShowEventBonus(ExchangeBooth booth) {
    if (!event_bonus_cards) {
        const auto byCard = co_await Ask<Data::EventBonusCardsEntity>();
        const auto byCharacter = co_await Ask<Data::EventBonusCharacterCardsEntity>();
        // Created only after both replies are in, so an error in either cannot leave a half-filled
        // list that would pass for a complete one.
        auto& all = event_bonus_cards.emplace();
        for (const auto& entry : byCard.event_bonus_cards)
            if (entry)
                all.push_back(*entry);
        // One entry covers several cards at the same rate. It is spread out into one row for each,
        // so an entry with 3 cards adds 3 rows, in the same form as the list above.
        for (const auto& entry : byCharacter.event_bonus_cards)
            for (const int32_t card : entry->card)
                all.push_back({card, entry->special_chapter_id, entry->content_type, entry->content_id,
                               entry->effect_rate});
    }
    // A copy, because the kept list covers all events; erasing from it directly would leave
    // nothing to show for the next event opened.
    auto cards = *event_bonus_cards;
    std::erase_if(cards, [&](const auto& card) {
        return card.special_chapter_id != booth.exchange.special_chapter_id;
    });
    // Refers to cards and booth in this routine, which stay alive because the dialog is awaited
    // below.
    const auto fill = [&](EventBonusCardsDetailDialog& dialog) {
        if (booth.Kind() == ExchangeBooth::EventKind::Playback)
            dialog.SetPlayback();
        if (booth.Kind() == ExchangeBooth::EventKind::Collab)
            dialog.SetCollab();
        dialog.SetData(RowsOf(cards));
    };
    co_await DialogInTurn<EventBonusCardsDetailDialog>(Templates::EventBonusCardsDetailDialog, fill);
}

}  // namespace N7::ExchangeBooth
