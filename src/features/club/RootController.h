#pragma once

#include "data/player/ClubWorkingData.h"
#include "features/club/SlotPage.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"
#include "ui/overlays/UILoading.h"

namespace N7::ClubWorking {

// The screen of the club's errands. It keeps slots and orders, makes all calls, and leads to the pages of an
// errand that has begun.
class RootController : public GlobalNavSceneRootController, public Scene::ICacheable {
public:
    using RewardModel = BaseClubPage::RewardModel;

    engine::Ref<SlotPage> slotPage;
    engine::Ref<BaseClubPage> progressPage, compPage, resultPage;
    engine::Ref<Utils::UILoading> loading;
    MEMBERS(RootController, GlobalNavSceneRootController,
            required(slotPage, progressPage, compPage, resultPage, loading))
    ACTIONS(ShowInfo)

    // Nothing until they are loaded, and when they are out of date.
    std::optional<std::vector<Slot>> Slots;
    std::optional<std::vector<Order>> Orders;

    void LoadSlot(std::function<void(const std::vector<Slot>&)> onSuccess, bool useCache);
    void LoadOrder(std::function<void(const std::vector<Order>&)> onSuccess, bool useCache);
    // With its order and cards chosen.
    void StartSlot(const Slot& slot, std::function<void(const Slot&)> onSuccess);
    void GetReward(const Slot& slot);
    void GotoProgressPage(const Slot& slot);
    // Offers to finish the errand at once.
    void ShowConfirmDialog(const Slot& slot);
    void ShowInfo();
    // The shop has closed over the screen: `Orders` are gone, since it sells some.
    engine::Stream<> OnShopClosed() const { return onShopClosed; }
    // The result to show again after a visit to another screen.
    void SetCache(const RewardModel& model) { cache.value = model; }

    std::string OwnScene() const override;
    void OnStart() override;
    void OnLoaded(const std::any& data) override;
    void OnDestroy() override;
    std::any Place() override { return Left{GetPageStacksAndHistory(), Slots}; }
    Scene::CacheObject Cache() override { return cache; }
    void OnRestore(const Scene::CacheObject& saved) override;

private:
    struct Left {
        View::StringCollectionDictionary pages;
        std::optional<std::vector<Slot>> slots;
    };

    engine::Routine CheckCardData(std::function<void(const std::vector<Slot>&)> onSuccess);
    engine::Routine AskOrders(std::function<void(const std::vector<Order>&)> onSuccess);
    engine::Routine SetOut(Slot slot, std::function<void(const Slot&)> onSuccess);
    engine::Routine LoadReward(Slot slot);
    engine::Routine OnFinishConfirm(Slot slot);
    engine::Routine ForceCompleteSlot(Slot slot);
    engine::Routine OfferShop();

    void LoadShop();
    // After a failed call, which may have counted.
    void Doubt();
    void Receive(const Slot& slot, const Data::ClubWorkingRewardResult& result, bool wasPaid);
    void GotoCompPage(const Slot& slot, const Data::ClubWorkingRewardResult& result);
    void UpdateSlotData(const Slot& slot);
    void UpdateBadge();
    void UpdateUserData(const std::vector<Data::ClubWorkingRewardItemData>& rewards,
                        bool forceUpdateBillPoint);
    BaseClubPage* PageThatTakesBackKey();

    Scene::CacheObject cache;
    engine::Subject<> onShopClosed;
    bool isUnsure = false;  // of `Slots`, which the pages of an errand still need
};

}  // namespace N7::ClubWorking
