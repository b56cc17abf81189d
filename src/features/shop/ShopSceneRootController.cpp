/*
 * Runs the shop screen: it picks the first tab, loads the wares, and builds the contents of
 * whichever tab is chosen. OnLoaded leads to Load, which asks for both shop replies and hands over
 * to ShowTabs, and from there ShowTab clears the old contents and makes a list or loads the
 * services scene. selectedIndex is shared by all of this: it stops a tab from being built twice
 * and lets a scene that arrives late be turned away. Possessions load alongside, and the open
 * product list counts again when they change.
 */
#include "features/shop/ShopSceneRootController.h"

#include <algorithm>

#include "data/api/Ask.h"
#include "data/api/BillingPoints.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "features/shop/AccountingItemRootController.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/WebView.h"

namespace N7::Shop {

using namespace Entities;
using Data::DataStore;
using Data::ItemCategory;
using Scene::ScenePathList;
using Scene::SceneTransfer;

COMPONENT(ShopSceneRootController)

namespace {

// Step from one visible tab down to the next.
constexpr float TabDistance = 128;

// Pages are named with the ending of the scene's file, or without.
std::string PageName(std::string path) {
    constexpr std::string_view ending = ".scene";
    // "Shop.scene" becomes "Shop" and "Shop" stays as it is, so both spellings compare equal.
    if (const size_t at = path.find(ending); at != std::string::npos)
        path.erase(at, ending.size());
    return path;
}

}  // namespace

std::string ShopSceneRootController::OwnScene() const {
    return ScenePathList::Shop;
}

void ShopSceneRootController::OnStart() {
    SceneRootController::OnStart();
    // The web view is remembered so that OnDestroy can show it again; without one the reference
    // stays empty.
    if (auto* below = engine::Find<View::WebView>()) {
        below->SetShow(false);
        webView = below;
    }
    // The back key is taken only while no modal is open, so that a dialog over the shop goes
    // first.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { CloseTopmost(); });
}

// Popups of the shop are no dialogs.
void ShopSceneRootController::CloseTopmost() {
    // Tried from the top down: a popup of the services scene, then a confirm popup, then the shop
    // itself. Pressing the close button, rather than closing directly, takes the same path as a
    // tap.
    auto* services = SceneTransfer::GetSceneRootController<AccountingItemRootController>(subScene.get());
    if (services && services->ClosePopup())
        return;
    const auto* popup = popupContainerObj->GetInChildren<BaseConfirmBuyPopup>();
    (popup ? popup->closeBtn : closeButton)->Press();
}

void ShopSceneRootController::OnDestroy() {
    SceneRootController::OnDestroy();
    if (webView)
        static_cast<View::WebView&>(*webView).SetShow(true);
}

void ShopSceneRootController::OnLoaded(const std::any& sceneData) {
    SceneRootController::OnLoaded(sceneData);
    for (const ButtonItem& tab : buttons) {
        // Tabs stay hidden until ShowTabs knows which of them have something to offer.
        tab.button->node->SetActive(false);
        tab.button->Changed().Subscribe(this, [this, index = tab.index](bool on) {
            // Ignores a toggle going off, and the one that ShowTabs sets on after it has already
            // built that tab.
            if (on && index != selectedIndex)
                ShowTab(index);
        });
    }
    // Both subscriptions are made before loading starts, so that no change arriving meanwhile is
    // missed.
    FollowBalances();
    FollowPossessions();
    int first = ReadEntry(sceneData);
    // A remembered tab wins over the entry page. ReadEntry has run all the same, since it also
    // switches to battle mode. NONE is what OnUnload leaves behind and does not count as a tab.
    if (const auto* before = PlaceBefore<int>(); before && *before != NONE) {
        first = *before;
        accountSceneParam.clear();  // a service that was asked for then is not offered again
    }
    Start(Load(first, false));
}

// Besides giving the tab, it stores the command for the services scene and may switch to battle
// mode. BuyBoxCapacityOnly, for example, gives ACCOUNTINGITEM with the BuyBoxCapacity command in
// battle mode. No page, or an unknown one, opens CARD.
int ShopSceneRootController::ReadEntry(const std::any& sceneData) {
    using Services = AccountingItemRootController;
    static constexpr struct {
        const char* page;
        int tab;
        const char* command;
        bool isBattle;
    } entries[] = {{ScenePathList::AccountingItem, ACCOUNTINGITEM, Services::Stamina, false},
                   {ScenePathList::AccountingItemOnly, ACCOUNTINGITEM, Services::Stamina, true},
                   {ScenePathList::BuyBoxCapacity, ACCOUNTINGITEM, Services::BuyBoxCapacity, false},
                   {ScenePathList::BuyBoxCapacityOnly, ACCOUNTINGITEM, Services::BuyBoxCapacity, true},
                   {ScenePathList::PackageShop, PACKAGE, "", false}};
    const auto* page = Scene::Handed<std::string>(sceneData);
    for (const auto& entry : entries)
        if (page && PageName(*page) == PageName(entry.page)) {
            accountSceneParam = entry.command;
            if (entry.isBattle)
                ShowBattleSceneMode();
            return entry.tab;
        }
    return CARD;
}

// Leaves only the services tab usable and greys the others. The sorting layer set here is given to
// the services scene too when it is adopted.
void ShopSceneRootController::ShowBattleSceneMode() {
    isBattle = true;
    rootCanvas->sortingLayer = engine::SortingLayer::UIFront;
    for (const ButtonItem& tab : buttons)
        if (tab.index != ACCOUNTINGITEM) {
            tab.button->interactable = false;
            for (engine::Image* image : tab.button->node->GetAllInChildren<engine::Image>(true))
                image->color = {0.5f, 0.5f, 0.5f, 1};
        }
}

void ShopSceneRootController::FollowBalances() {
    auto& user = UserManager::IData();
    // Whichever purse changes, all three texts are written again.
    for (auto* purse : {&user.BillingPoint, &user.GameCoinPoint, &user.BraveCoinPoint})
        purse->Subscribe(this, [this, &user] {
            billingPtTxt->text = Amount(user.GetDisplayBillingPoint());
            gameCoinPtTxt->text = Amount(user.GetDisplayGameCoinPoint());
            braveCoinPtTxt->text = Amount(user.GetDisplayBraveCoinPoint());
        });
}

// Old lists go first, since their tiles hold records of the earlier reply. The possessions are
// only started, not awaited, while both shop replies must be there before ShowTabs reads them.
engine::Routine ShopSceneRootController::Load(int first, bool afresh) {
    DestroyAllList();
    InitLoadItems(afresh);
    data = co_await Ask<ShopEntity>();
    billingData = co_await Ask<BillingPointShopEntity>();
    ShowTabs(first);
}

// Beside the wares: the tiles count again when a list comes.
void ShopSceneRootController::InitLoadItems(bool afresh) {
    using enum Data::PlayerList;
    for (const auto list : {EvolutionItems, EnhancementItems, StaminaItems, Accessories, Cards})
        if (afresh || !IsKnown(list))
            Start(TryToRenew(list));
    // Missions, presents and login bonuses give tickets without touching their cache.
    Start(TryToRenew(AutoClearTickets));
}

void ShopSceneRootController::FollowPossessions() {
    using enum Data::PlayerList;
    // Waiting for the end of the frame gathers lists that change together into one recount. On a
    // tab without a product list there is nothing to count.
    DataStore::Changes(EvolutionItems, EnhancementItems, StaminaItems, Accessories, Cards)
        .AtEndOfFrame()
        .Subscribe(this, [this] {
            if (buyList)
                buyList->Recount();
        });
}

// Closes the gaps between visible tabs. From a first tab at y 300 the next visible ones stand at
// 172 and 44, and a hidden one takes no room. If the wanted tab is hidden or unknown, the first
// one is opened.
void ShopSceneRootController::ShowTabs(int first) {
    const ButtonItem* chosen = &buttons.front();
    float y = chosen->button->node->At().y;
    for (const ButtonItem& tab : buttons) {
        engine::Node& toggle = *tab.button->node;
        toggle.SetActive(tab.index != PACKAGE || billingData.billing_point_shop.package_items);
        if (!toggle.IsActive())
            continue;
        toggle.SetAt({toggle.At().x, y});
        y -= TabDistance;
        if (tab.index == first)
            chosen = &tab;
    }
    // Also when it is the tab that was open before: its list is gone.
    ShowTab(chosen->index);
    // Comes after ShowTab, which has set selectedIndex, so the change handler does not build the
    // contents again.
    chosen->button->SetOn(true);
}

void ShopSceneRootController::ShowTab(int index) {
    // Set before anything is loaded, because a scene still on its way compares itself with it on
    // arrival.
    selectedIndex = index;
    UnloadSubSceneLoad();
    DestroyAllList();
    if (index == CARD)
        ShowProducts({cards, accessories});
    else if (index == ITEM)
        ShowProducts({items});
    else if (index == PACKAGE)
        Start(ShowPackageItemScene());
    else
        ShowAccountingItemScene();
}

void ShopSceneRootController::DestroyAllList() {
    DestroyChildren(*popupListObj);
    DestroyChildren(*popupContainerObj);
    // The cover goes down along with the popups it belongs to; the arrows come back when Connect
    // finds enough tiles.
    for (engine::Node* part : {layerBlockInput.get(), nextButton->node, prevButton->node})
        part->SetActive(false);
}

// The kind is the position in the reply. An end of -1 stands for no end, so a missing shop yields
// no products and no countdown.
ShopEntity::ShopData ShopSceneRootController::GetShopData(CategorizeByButton kind) const {
    return static_cast<size_t>(kind) < data.shops.size() ? data.shops[kind]
                                                         : ShopEntity::ShopData{.end_at = -1};
}

void ShopSceneRootController::ShowProducts(std::initializer_list<CategorizeByButton> kinds) {
    std::vector<Product> products;
    // The shop is returned by value, so the inner loop keeps it in a variable of its own while
    // walking its products.
    for (const CategorizeByButton kind : kinds)
        for (const auto shop = GetShopData(kind); const auto& [id, product] : shop.products)
            products.push_back(product);
    // Sorts by category, then by order within it. Being stable, it keeps equal products as they
    // were collected.
    std::ranges::stable_sort(products, {}, [](const Product& product) {
        return std::pair(product->item_category_id, product->order);
    });
    buyList = engine::Instantiate(*buyListViewTemplate, popupListObj.get()).Get<BuyListView>();
    buyList->SetData(products);
    // With several kinds on one tab, the countdown follows the first: on the CARD tab, that of the
    // cards.
    if (const int64_t end = GetShopData(*kinds.begin()).end_at; end != -1)
        buyList->SetEndTime(end);
    buyList->buyAction = [this](BuyButtonNode& button, int quantity) {
        Start(BuyShopItem(&button, quantity));
    };
    // Comes after SetData, as the arrows depend on the number of tiles.
    Connect(*buyList);
}

// Relies on package_items being present, which holds because ShowTabs hides the tab otherwise. The
// balance is asked for each time the tab is opened.
engine::Routine ShopSceneRootController::ShowPackageItemScene() {
    const auto balance = co_await Ask<IABItemStatsEntity>();
    std::vector<Package> packages;
    for (const auto& [id, package] : billingData.billing_point_shop.package_items->products)
        packages.push_back(package);
    std::ranges::stable_sort(packages, {}, [](const Package& package) { return package->order; });
    buyPackageItemList =
        engine::Instantiate(*buyPackageItemListTemplate, popupListObj.get()).Get<BuyPackageItemListView>();
    buyPackageItemList->SetIABPointData(balance.free_point, balance.paid_point);
    buyPackageItemList->SetData(packages);
    buyPackageItemList->billingBuyAction = [this](BuyPackageItemButton& button, int quantity) {
        Start(BuyPackage(&button, quantity));
    };
    Connect(*buyPackageItemList);
}

// The callbacks hold the cover itself and not the controller, so they do not depend on the
// controller's lifetime.
void ShopSceneRootController::Connect(ItemListView& view) {
    view.popupContainer = popupContainerObj;
    view.onOpenPopup = [cover = layerBlockInput] { cover->SetActive(true); };
    view.onClosePopup = [cover = layerBlockInput] { cover->SetActive(false); };
    view.SetScrollButton(*nextButton, *prevButton);
}

void ShopSceneRootController::ShowAccountingItemScene() {
    // The reference lets the callback notice that the shop has gone while the scene was loading. A
    // scene is also turned away if another has been adopted already, so there is at most one.
    const auto adopt = [shop = engine::Ref<ShopSceneRootController>(this)](engine::Scene* scene) {
        if (!scene)
            return;
        // The player may have gone on while it was loading.
        if (!shop || shop->selectedIndex != ACCOUNTINGITEM || shop->subScene) {
            engine::Scenes::Unload(scene);
            return;
        }
        shop->subScene = scene;
        if (shop->isBattle)
            SceneTransfer::GetSceneRootController(scene)->rootCanvas->sortingLayer =
                engine::SortingLayer::UIFront;
    };
    // The command is taken out as it is passed on, so opening the tab again does not repeat it.
    SceneTransfer::LoadSceneAdditive(ScenePathList::AccountingItem, adopt,
                                     std::exchange(accountSceneParam, {}), false, true);
}

void ShopSceneRootController::UnloadSubSceneLoad() {
    // Emptied before unloading, so a second call finds nothing to do.
    if (const auto scene = std::exchange(subScene, nullptr))
        engine::Scenes::Unload(scene.get());
}

void ShopSceneRootController::OnUnload(TRANSITION_TYPE transType) {
    // Set first, so that a services scene still loading is refused when it arrives.
    selectedIndex = NONE;
    UnloadSubSceneLoad();
    SceneRootController::OnUnload(transType);
}

void ShopSceneRootController::Close() {
    SceneTransfer::UnloadScene(node->GetScene());
}

// One error code means that the wares on display are out of date: the shop explains and loads
// again. Any other goes to the base class. The loading display is removed here because the base
// handler is skipped.
void ShopSceneRootController::ApiErrorCallback(const ErrorInfo& error) {
    constexpr std::string_view saleIsOver = "A2306";
    if (error.errorCode != saleIsOver)
        return SceneRootController::ApiErrorCallback(error);
    HideLoding();
    Start(Reopen(error.errorMessage));
}

// Takes the text by value, as the coroutine outlives the error it came from. The reload waits for
// the notice and then starts on CARD.
engine::Routine ShopSceneRootController::Reopen(std::string reason) {
    co_await Notice("通信エラー", reason)->SetUnasked();
    co_await Load(CARD, false);
}

}  // namespace N7::Shop
