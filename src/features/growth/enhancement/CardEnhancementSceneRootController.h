#pragma once

#include "features/growth/SelectCardPage.h"
#include "features/growth/enhancement/ItemSettingPage.h"
#include "features/growth/enhancement/SelectItemPage.h"
#include "screens/BackKeyLock.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::Card {

// The screen on which cards eat noodles: a page each for the card, the item and the count. It does what they
// share: the calls, the cut-scene, the ways between them.
class CardEnhancementSceneRootController : public GlobalNavSceneRootController, public Scene::ICacheable {
public:
    using Action = std::function<void()>;
    using Answer = EnhancementResultTransactionUpdateEntity;
    using Served = std::function<void(const Answer&)>;

    engine::Ref<Enhancement::SelectCardPage> selectCardPage;
    engine::Ref<Enhancement::SelectItemPage> selectItemPage;
    engine::Ref<Enhancement::ItemSettingPage> itemSettingPage;
    MEMBERS(CardEnhancementSceneRootController, GlobalNavSceneRootController,
            required(selectCardPage, selectItemPage, itemSettingPage))

    // With `useCache` the server is asked once for each visit.
    void UpdateEnhancementItems(Action onSuccess, bool useCache);
    // `onSuccess` runs when the cut-scene has ended. From the answer on the back key is blocked.
    void ProcessEnhancement(int64_t cardId, const Data::EnhancementItemData& item, int itemQuantity,
                            Served onSuccess);
    // Lifts only a block of this screen.
    void BlockBackKey(bool block);

    void GotoSelectItem();
    void GotoSelectCard();
    // What to show again after a visit to another screen.
    void SetCache(Enhancement::SettingModel item, Enhancement::ResultModel result);

    // Steps of the tutorial.
    void ItemPageDialog(engine::Ref<engine::Node> button);
    void NextUI(engine::Node& button, Action callBack);
    void TutorialEnhancementResult(Action onCallback);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    void OnDestroy() override;
    std::any Place() override { return Left{GetPageStacksAndHistory(), selectCardPage->CardList().Place()}; }
    Scene::CacheObject Cache() override { return cache; }
    void OnRestore(const Scene::CacheObject& saved) override;

private:
    struct Left {
        View::StringCollectionDictionary pages;
        std::any grid;
    };
    struct CacheData {
        Enhancement::SettingModel item;
        Enhancement::ResultModel result;
    };

    engine::Routine LoadFamiliarity();
    engine::Routine LoadItems(Action onSuccess);
    engine::Routine Enhance(int64_t cardId, Data::EnhancementItemData item, int quantity, Served onSuccess);
    engine::Routine ReadAgain();
    engine::Routine ShowEffect(Answer::ResponceBody meal, int64_t sourceImageId);
    engine::Routine StartOver();
    void SetupTutorial();

    bool hasItemCache = false;
    std::optional<Utils::BackKeyLock> backKeyLock;
    Scene::CacheObject cache;
};

}  // namespace N7::Card
