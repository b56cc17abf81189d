/*
 * Runs the screen with its three pages and loads the familiarity data they share. OnLoaded chooses
 * where to start from the data handed over or the place kept from an earlier visit. Pages then
 * call UpdateData as they appear and fill themselves in its callback, and AutoBack closes them.
 * The page landed on directly counts as the bottom one, so closing it leaves the scene.
 */
#include "features/familiarity/FamiliarityListSceneRootController.h"

#include "data/api/Ask.h"
#include "data/api/Decks.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Familiarity {

using engine::Scenes;
using Scene::SceneCacheStore;
using Scene::ScenePathList;
using Scene::SceneTransfer;

COMPONENT(FamiliarityListSceneRootController)

std::string FamiliarityListSceneRootController::OwnScene() const {
    return ScenePathList::FamiliarityList;
}

void FamiliarityListSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    const auto* pair = Scene::Handed<PairInfo>(data);
    const auto* pages = PlaceBefore<View::StringCollectionDictionary>();
    // The order matters: a pair handed over wins over a kept place, and the help opens by itself
    // only if there is neither. Landing on a pair therefore doesn't use up the one automatic
    // showing of the help.
    if (pair && pair->pairCharaId) {
        directAccessScene = SceneTransfer::PreviousScenePath();
        // A pair opened directly is shown alone, without arrows or swipes. Its empty list makes
        // the page build one after loading.
        detailPage->EnableScroll(false);
        LandOn(*detailPage, FamiliarityDetailPage::ViewModel{*pair, {}});
    } else if (pair) {
        LandOn(*selectPage, pair->mainCharaId);
    } else if (pages) {
        ReturnTo(*pages);
    } else if (!std::exchange(UserManager::Cache().AlreadyShowFamiliarity, true)) {
        ShowInfo();
        UserManager::SaveCache();
    }
}

// Writes the pair on view into the last history entry, which would otherwise still name the pair
// the page was opened with.
std::any FamiliarityListSceneRootController::Place() {
    auto pages = GetPageStacksAndHistory();
    // Its arrows lead from pair to pair without a step of the way back.
    if (detailPage->node->IsActiveInTree() && !pages.history.front().empty())
        if (auto& opened = pages.history.front().back().stack)
            opened->data = detailPage->InSight();
    return pages;
}

void FamiliarityListSceneRootController::LandOn(Card::BasePage& page, std::any data) {
    // The list page is the usual start, so it has to give up that role to the page landed on.
    listPage->isIntialView = false;
    page.isIntialView = true;
    landingPage = &page;
    AddPageOverride({page.windowId.Id, std::move(data)});
    // And on to the pair that he was looking at when he left.
    if (const auto* pages = PlaceBefore<View::StringCollectionDictionary>();
        pages && !pages->history.front().empty())
        if (const auto& opened = pages->history.front().back().stack)
            AddPageOverride({opened->target, opened->data});
}

// A result that was left for a pair shows again only to a player who goes straight back to it.
void FamiliarityListSceneRootController::OnUnload(TRANSITION_TYPE kind) {
    GlobalNavSceneRootController::OnUnload(kind);
    // Example: a player who came from CardEnhancement and goes back there keeps its cached state;
    // one who goes elsewhere has it deleted. Without a known origin nothing is deleted.
    const int origin = Scenes::IndexOf(directAccessScene);
    if (origin < 0 || origin == Scenes::IndexOf(SceneTransfer::LatestScenePath()))
        return;
    for (const auto screen :
         {ScenePathList::ShortCuts::CardEnhancement, ScenePathList::ShortCuts::ClubWorking})
        if (const std::string name = ScenePathList::GetScenePath(screen); Scenes::IndexOf(name) == origin)
            SceneCacheStore::Delete({.key = name});
}

// With the data at hand the callback runs before this returns, otherwise after the reply, so
// callers must not count on either.
void FamiliarityListSceneRootController::UpdateData(std::function<void()> onSuccess) {
    if (IsOnLandingPage())
        ClearHistory();  // so that the back key leaves the screen too
    if (hasChace)
        onSuccess();
    else
        Start(Load(std::move(onSuccess)));
}

engine::Routine FamiliarityListSceneRootController::Load(std::function<void()> onSuccess) {
    // Used twice, so that the loading icon also stops when the request fails.
    const auto stopLoading = [this] { loadingIcon->SetLoading(false); };
    loadingIcon->SetLoading(true);
    const auto reply = co_await Ask<Deck::CharacterFamiliarityEntity>().Quietly().AfterError(stopLoading);
    stopLoading();
    // The store is updated before the callback runs, so that the page fills itself from the new
    // data.
    Data::DataStore::UpdateFamiliarData(reply);
    hasChace = true;
    onSuccess();
}

// On the landing page the data is dropped, as there is no page beneath to take it; otherwise it
// goes along with the pop.
void FamiliarityListSceneRootController::AutoBack(std::any data) {
    if (IsOnLandingPage())
        SceneTransfer::Back();
    else
        PopWindow(std::move(data));
}

void FamiliarityListSceneRootController::ShowInfo() {
    DialogInTurn<ModalComponent>(ModalCreatorTemplatesName::FamiliarityHelpDialog);
}

}  // namespace N7::Familiarity
