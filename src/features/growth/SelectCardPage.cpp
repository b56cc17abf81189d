#include "features/growth/SelectCardPage.h"

#include "data/player/DataStore.h"
#include "engine/controls/Button.h"
#include "features/common/ModalUtil.h"
#include "features/common/PlayerCards.h"
#include "features/growth/GrowthTutorial.h"
#include "screens/BackKeyManager.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/TutorialConst.h"

namespace N7::Card::Enhancement {

using Data::DataStore;
using Scene::SceneTransfer;
using DisplayMode = CardThumbnail::DisplayMode;

COMPONENT(SelectCardPage)

void SelectCardPage::OnCreate() {
    if (closeButton)
        closeButton->Clicked().Subscribe(this, [] { Utils::BackKeyManager::Instance()->DoBack(); });
}

void SelectCardPage::OnAppearWindow(const std::any& data) {
    const auto* wish = std::any_cast<std::string>(&data);
    if ((wish && *wish == NO_REFLESH) || GrowthTutorial::Running())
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
    if (initialized)
        return cardList->Refresh();
    Fill();
    cardList->AsLongHoldObserver().Subscribe(this, [this](const TapObject& hold) {
        if (!SceneTransfer::SceneIsTransferring())
            OpenDetail(hold.data);
    });
}

void SelectCardPage::SetTutorial() {
    cardList->TutorialSelectId = Tutorial::TutorialConst::CardId;
    cardDisplayMode = DisplayMode::Tutorial;
    Fill();
    cardList->View().SetTutorial();
}

void SelectCardPage::Fill() {
    initialized = true;
    CardThumbListController::Cards owned;
    for (const auto& [id, card] : *DataStore::CardData())
        owned.push_back(card);
    cardList->DisplayMode = cardDisplayMode;
    cardList->SetData(std::move(owned), nullptr);
    cardList->AsTapThumbnailObservable().Subscribe(this, [this](const TapObject& tap) {
        const bool isBarred = cardDisplayMode == DisplayMode::Tutorial &&
                              tap.data->master_id != Tutorial::TutorialConst::CardId;
        if (!isBarred && !SceneTransfer::SceneIsTransferring())
            OnTap(tap);
    });
}

void SelectCardPage::OnTap(const TapObject& tap) {
    if (cardDisplayMode == DisplayMode::Enhancement || cardDisplayMode == DisplayMode::Tutorial)
        GotoNextPage(tap.data->id);
    else if (cardDisplayMode == DisplayMode::List)
        OpenDetail(tap.data);
}

void SelectCardPage::OpenDetail(const engine::Shared<Data::CardData>& card) const {
    Utils::ModalUtil::CardOpne(card, cardList->SortedData());
}

}  // namespace N7::Card::Enhancement
