/*
 * Shows the player's cards in a grid and opens the one that is tapped or held. Cards already at
 * hand fill it at once; otherwise they are loaded first, provided CheckUpdateDate() agrees. From
 * then on the grid follows changes to the player's card list.
 */
#include "features/cards/CardListSceneRootController.h"

#include "data/player/DataStore.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "features/common/ModalUtil.h"
#include "features/common/PlayerCards.h"
#include "screens/ScenePathList.h"

namespace N7::Card::Evolution {

using Data::DataStore;
using Scene::ScenePathList;

COMPONENT(CardListSceneRootController)

std::string CardListSceneRootController::OwnScene() const {
    return ScenePathList::CardList;
}

void CardListSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    if (DataStore::CardData())
        Fill();
    else if (CheckUpdateDate())
        Start(LoadAndFill());
}

engine::Routine CardListSceneRootController::LoadAndFill() {
    co_await PlayerCards::Load();
    Fill();
}

void CardListSceneRootController::Fill() {
    const auto show = [this](const CardThumbListController::TapObject& tap) {
        // SortedData() is read at the moment of the tap, so the modal gets the order that the grid
        // has then.
        Utils::ModalUtil::CardOpne(tap.data, cards->SortedData());
    };
    cards->AsTapThumbnailObservable().Subscribe(this, show);
    cards->AsLongHoldObserver().Subscribe(this, show);
    cards->SetData(CardThumbListController::OwnedCards(), nullptr);
    // Comes after SetData, which would put the order back to rarity.
    cards->ReturnTo(placeBefore);
    // The shop may lie over this screen, and the menu's refresh may still be on its way.
    DataStore::Changes(Data::PlayerList::Cards).AtEndOfFrame().Subscribe(this, [this] {
        // Unlike SetData, this keeps the chosen order and the scroll position.
        cards->Exchange(CardThumbListController::OwnedCards());
    });
}

}  // namespace N7::Card::Evolution
