#pragma once

#include "features/cards/AccessoryThumbnailListController.h"
#include "features/common/AccessoryDetailView.h"
#include "screens/GlobalNavSceneRootController.h"

// The player's charms. A tap opens one, and there its spare copies and some coins bring the next level.
class AccessorySceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<DeckAccessoryThumbnailListController> thumbListCtr;
    engine::Ref<engine::Node> nothingYet;  // shown while he has none
    MEMBERS(AccessorySceneRootController, GlobalNavSceneRootController, required(thumbListCtr, nothingYet))

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override { return thumbListCtr->Place(); }

private:
    using Accessory = engine::Shared<N7::Data::AccessoryData>;

    engine::Routine Load();
    void ShowGridOrNotice();
    void ShowEnchanceDialog(const Accessory& accessory);
    void Offer(const Accessory& accessory);  // the button works while he can pay
    engine::Routine ProcessEnhancement(Accessory target);
    engine::Routine ShowEffect();

    engine::Ref<AccessoryDetailView> detail;
    Accessory offered;
    engine::Subscription accessoryInit;
};
