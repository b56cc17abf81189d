/*
 * Runs the screen on which the cards of a select draw are chosen. OnLoaded hands the offer to the
 * page and listens for the confirmed picks; these are posted with the gacha_id, and after the
 * answer the screen returns to the draws. Unloading also rewrites the history, so that going back
 * leads there too.
 */
#include "features/gacha/select/SelectGachaRootController.h"

#include "data/api/Ask.h"
#include "engine/draw/Canvas.h"
#include "features/gacha/GachaScreens.h"
#include "features/gacha/select/SelectCardPage.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/ModalController.h"

namespace N7::Gacha {

COMPONENT(SelectGachaRootController)

std::string SelectGachaRootController::OwnScene() const {
    return Scene::ScenePathList::SelectGacha;
}

void SelectGachaRootController::OnLoaded(const std::any& data) {
    const auto hideFooter = [] {
        if (auto* footer = FooterManager::Instance())
            footer->SetActive(false);
    };
    // Set before the base's OnLoaded, so that the hook is there should the base call it during
    // loading.
    onLoadedHeader = hideFooter;
    GlobalNavSceneRootController::OnLoaded(data);
    hideFooter();
    // Back leaves the screen only while no dialog is open. It is registered before the offer is
    // checked, so it is there without one too.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { ReturnToTop(); });
    const auto* offer = Scene::Handed<SelectGachaCardsEntity::content>(data);
    if (!offer)
        return;
    gacha_id = offer->gacha_id;
    selectCardPage->InitSelectCardPage(*offer);
    selectCardPage->Confirmed().Subscribe(
        this, [this](const std::vector<int64_t>& ids) { Start(UpdateUserSelectAPi(ids)); });
}

void SelectGachaRootController::OnUnload(TRANSITION_TYPE transType) {
    GlobalNavSceneRootController::OnUnload(transType);
    LeadBackThroughGachaTop();
}

// The picks come by value, because the routine can outlive the reference that the stream hands
// out.
engine::Routine SelectGachaRootController::UpdateUserSelectAPi(std::vector<int64_t> selectCards) {
    const UpdateUserSelectEntity::Request choice{gacha_id, std::move(selectCards)};
    co_await AskPost<UpdateUserSelectEntity>(choice);
    ReturnToTop();
}

void SelectGachaRootController::ReturnToTop() const {
    Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::Gacha, {}, gacha_id);
}

}  // namespace N7::Gacha
