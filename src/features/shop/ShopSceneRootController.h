/*
 * Holds the state of the shop screen and declares the steps that load it, switch its tabs and
 * carry out purchases. The replies in data and billingData feed the lists, of which the open tab
 * decides the one in use. The purchase routines belong to the same class because they change those
 * lists and can trigger a new load.
 */
#pragma once

#include "engine/controls/Toggle.h"
#include "features/shop/ItemListViews.h"
#include "screens/Handed.h"
#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::Shop {

// The shop, which lies over the screen that opened it. Its scene data may name a page (ScenePathList).
class ShopSceneRootController : public Scene::SceneRootController, public Scene::ICacheable {
public:
    // The values are matched against the index of each entry in buttons and travel as plain ints
    // through Place and Cache, so they are not free to be renumbered.
    enum ShopSceneNumber { NONE = -1, CARD = 0, ITEM = 1, PACKAGE = 3, ACCOUNTINGITEM = 5 };
    struct ButtonItem {
        int index = NONE;
        engine::Ref<engine::Toggle> button;
        RECORD(ButtonItem, index, button)
    };

    engine::Ref<engine::Button> closeButton, nextButton, prevButton;
    // Must not be empty: the first entry is the fallback tab, and its height is where ShowTabs
    // starts stacking.
    std::vector<ButtonItem> buttons;  // from the top
    engine::Template buyListViewTemplate, buyPackageItemListTemplate;
    // layerBlockInput is active while a confirm popup is open.
    engine::Ref<engine::Node> popupListObj, popupContainerObj, layerBlockInput;
    engine::Ref<engine::Text> billingPtTxt, gameCoinPtTxt, braveCoinPtTxt;
    MEMBERS(ShopSceneRootController, SceneRootController,
            required(closeButton, nextButton, prevButton, buttons, buyListViewTemplate,
                     buyPackageItemListTemplate),
            required(popupListObj, popupContainerObj, layerBlockInput, billingPtTxt, gameCoinPtTxt,
                     braveCoinPtTxt))
    ACTIONS(Close)

    std::string OwnScene() const override;
    void OnStart() override;
    void OnLoaded(const std::any& sceneData) override;
    void OnUnload(TRANSITION_TYPE transType) override;
    void OnDestroy() override;
    void ApiErrorCallback(const ErrorInfo& error) override;
    // Read back by OnLoaded as an int, so the type has to stay the same on both sides.
    std::any Place() override { return selectedIndex; }
    bool LiesOverOthers() const override { return true; }
    Scene::CacheObject Cache() override { return {.value = selectedIndex}; }
    // Leaves the tab as it is if the cached value is not an int.
    void OnRestore(const Scene::CacheObject& cache) override {
        if (const int* tab = Scene::Handed<int>(cache.value))
            selectedIndex = *tab;
    }
    void Close();

private:
    // Positions in data.shops, not tab numbers: items is 2 here, while the ITEM tab is 1.
    enum CategorizeByButton { cards, accessories, items };

    void CloseTopmost();
    int ReadEntry(const std::any& sceneData);  // gives the first tab
    void ShowBattleSceneMode();
    void FollowBalances();
    // `afresh`: also the possessions that are cached already.
    engine::Routine Load(int first, bool afresh);
    void InitLoadItems(bool afresh);
    void FollowPossessions();
    engine::Routine Reopen(std::string reason);
    void ShowTabs(int first);
    void ShowTab(int index);
    void DestroyAllList();
    void ShowProducts(std::initializer_list<CategorizeByButton> kinds);
    engine::Routine ShowPackageItemScene();
    void ShowAccountingItemScene();
    void UnloadSubSceneLoad();
    void Connect(ItemListView& view);
    Entities::ShopEntity::ShopData GetShopData(
        CategorizeByButton kind) const;  // an empty one when it is missing

    // Purchases
    engine::Routine BuyShopItem(engine::Ref<BuyButtonNode> button, int quantity);
    // The tile is passed as a reference object by value, so the coroutine keeps its own copy and
    // can test it after a wait.
    engine::Routine BuyPackage(engine::Ref<BuyPackageItemButton> button, int quantity);
    engine::Routine OnBuyCardComplete(engine::Ref<BuyButtonNode> button, int quantity);
    engine::Routine OnBuyAccessoryComplete(engine::Ref<BuyButtonNode> button, int quantity);
    engine::Routine OnBuyItemComplete(engine::Ref<BuyButtonNode> button, int quantity);
    // Redraws the tile and, if one is open, the confirm popup.
    void ShowPurchase(BuyButtonNode& button, int hadCount);
    // What the player has of its kind, anew from the server.
    static engine::Routine ReadOwned(engine::Ref<BuyButtonNode> button);

    // Replaced as a whole by each Load.
    Entities::ShopEntity data;
    // Its package_items may be missing, which hides the PACKAGE tab.
    Entities::BillingPointShopEntity billingData;
    engine::Ref<BuyListView> buyList;
    engine::Ref<BuyPackageItemListView> buyPackageItemList;
    // The services scene, set once it has loaded and only if its tab is still open.
    engine::Ref<engine::Scene> subScene;
    engine::Ref<engine::Component> webView;  // of the screen below, hidden meanwhile
    // NONE until a tab is shown or restored, and again from OnUnload on.
    int selectedIndex = NONE;
    // Command for the services scene, used up by the first load of it.
    std::string accountSceneParam;
    bool isBattle = false;
};

}  // namespace N7::Shop
