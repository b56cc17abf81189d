/*
 * Lets the player pick a card from a grid of owned cards. The first appearance goes through
 * InitThumb to Fill, loading the cards beforehand if the store lacks them; later ones only
 * exchange the grid's contents. The tutorial fills the grid through SetTutorial instead, and
 * `initialized` tells whether a fill has taken place.
 */
#include "features/growth/SelectCardPage.h"

#include "data/player/DataStore.h"
#include "engine/controls/Button.h"
#include "features/common/ModalUtil.h"
#include "features/common/PlayerCards.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialConst.h"

namespace N7::Card::Enhancement {

using Data::DataStore;
using Scene::SceneTransfer;
using DisplayMode = CardThumbnail::DisplayMode;

COMPONENT(SelectCardPage)

void SelectCardPage::OnCreate() {
    if (closeButton)
        closeButton->Clicked().Subscribe(this, [] { Utils::BackKeyManager::Instance()->DoBack(); });
    // The shop may lie over the grid: it sells cards, and the stones that let them evolve.
    DataStore::Changes(Data::PlayerList::Cards, Data::PlayerList::EvolutionItems)
        .AtEndOfFrame()
        .Subscribe(this, [this] {
            // Before the first fill there is nothing to exchange, and a hidden page catches up in
            // OnAppearWindow.
            if (initialized && node->IsActiveInTree() && !Tutorial::TutorialRootController::Tutee())
                cardList->Exchange(CardThumbListController::OwnedCards());
        });
}

void SelectCardPage::OnAppearWindow(const std::any& data) {
    const auto* wish = Scene::Handed<std::string>(data);
    // The sender can ask to leave the grid as it is; a tutee's grid is filled by SetTutorial.
    if ((wish && *wish == NO_REFLESH) || Tutorial::TutorialRootController::Tutee())
        return;
    if (DataStore::CardData())
        InitThumb();
    else
        Start(LoadCards());
}

engine::Routine SelectCardPage::LoadCards() {
    co_await PlayerCards::Load();
    InitThumb();
}

void SelectCardPage::InitThumb() {
    // Returning early also keeps the subscriptions below and in Fill from being added again at
    // each appearance.
    if (initialized)
        return cardList->Exchange(CardThumbListController::OwnedCards());
    Fill();
    cardList->AsLongHoldObserver().Subscribe(this, [this](const TapObject& hold) {
        if (!SceneTransfer::SceneIsTransferring())
            OpenDetail(hold.data);
    });
}

void SelectCardPage::SetTutorial() {
    // Card and mode are set before Fill, which passes the mode to the grid and then gives it the
    // cards.
    cardList->TutorialSelectId = Tutorial::TutorialConst::CardId;
    cardDisplayMode = DisplayMode::Tutorial;
    Fill();
    cardList->View().SetTutorial();
}

void SelectCardPage::PointAtCard(engine::Node& screen) {
    const auto point = [this, &screen](const CardThumbListController::Thumbs& cells) {
        const auto& cards = cardList->SortedData();
        for (const auto& cell : cells)
            if (const auto index = static_cast<size_t>(cell->DataIndex());
                index < cards.size() && cards[index]->master_id == Tutorial::TutorialConst::CardId)
                return Tutorial::PointAt(screen, *cell->node);
    };
    // Covers the cells that exist now; the subscription after it covers those that the grid makes
    // later.
    cardList->GetThumblist(point);
    cardList->AsNewThumbnailObserver().Subscribe(&screen, point);
}

void SelectCardPage::Fill() {
    initialized = true;
    cardList->DisplayMode = cardDisplayMode;
    cardList->SetData(CardThumbListController::OwnedCards(), nullptr);
    cardList->ReturnTo(placeBefore);
    cardList->AsTapThumbnailObservable().Subscribe(this, [this](const TapObject& tap) {
        // In the tutorial only the tutorial's card reacts. A tap during a change of scene is
        // ignored, so that it cannot start a second one.
        const bool isBarred = cardDisplayMode == DisplayMode::Tutorial &&
                              tap.data->master_id != Tutorial::TutorialConst::CardId;
        if (!isBarred && !SceneTransfer::SceneIsTransferring())
            OnTap(tap);
    });
}

void SelectCardPage::OnTap(const TapObject& tap) {
    // Tutorial mode goes on to the next page just as enhancement does. In a mode not named here a
    // tap does nothing.
    if (cardDisplayMode == DisplayMode::Enhancement || cardDisplayMode == DisplayMode::Tutorial)
        GotoNextPage(tap.data->id);
    else if (cardDisplayMode == DisplayMode::List)
        OpenDetail(tap.data);
}

void SelectCardPage::OpenDetail(const engine::Shared<Data::CardData>& card) const {
    Utils::ModalUtil::CardOpne(card, cardList->SortedData());
}

}  // namespace N7::Card::Enhancement
