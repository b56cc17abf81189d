#pragma once

#include "features/familiarity/FamiliarityCharaListPage.h"
#include "features/familiarity/FamiliarityDetailPage.h"
#include "features/familiarity/FamiliaritySelectPairPage.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Familiarity {

// The screen of how close the characters are: all of them, the pairs of one, one pair. With a PairInfo as its
// data it opens on the second or third page, and closing that one leaves the screen.
class FamiliarityListSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<FamiliarityCharaListPage> listPage;
    engine::Ref<FamiliaritySelectPairPage> selectPage;
    engine::Ref<FamiliarityDetailPage> detailPage;
    engine::Ref<Utils::UILoading> loadingIcon;
    MEMBERS(FamiliarityListSceneRootController, GlobalNavSceneRootController,
            required(listPage, selectPage, detailPage, loadingIcon))
    ACTIONS(ShowInfo)

    // For a page that has just been shown. The server is asked once for each visit.
    void UpdateData(std::function<void()> onSuccess);
    // Closes the page that is shown.
    void AutoBack(std::any data);
    void ShowInfo();

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override;
    void OnUnload(TRANSITION_TYPE kind) override;

private:
    void LandOn(Card::BasePage& page, std::any data);
    bool IsOnLandingPage() const { return landingPage && landingPage->node->IsActiveInTree(); }
    engine::Routine Load(std::function<void()> onSuccess);

    engine::Ref<Card::BasePage> landingPage;
    bool hasChace = false;
    std::string directAccessScene;  // whose result has led to a pair
};

}  // namespace N7::Familiarity
