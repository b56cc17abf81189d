/*
 * Takes a tapped card through two dialogs to its evolution, and shows the result afterwards. OnTap
 * opens the first dialog with a new Bill, and its submit button starts ShowConfirmEvolutionItem,
 * which asks again with the same Bill. On a yes the controller processes the evolution, and its
 * callback settles the Bill in the cache before it loads the animation scene.
 * ShowConfirmEvolutionResult is called separately, with the finished data.
 */
#include "features/growth/evolution/EvolutionSelectCardPage.h"

#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "features/growth/evolution/CardEvolutionSceneRootController.h"
#include "features/growth/evolution/EvolutionDialogs.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/tutorial/Guide.h"

namespace N7::Card::Evolution {

using Scene::ScenePathList;
using Tutorial::TutorialRootController;
using Templates = ModalCreatorTemplatesName;

COMPONENT(EvolutionSelectCardPage)

CardEvolutionSceneRootController& EvolutionSelectCardPage::Controller() const {
    return *GetSceneRootController<CardEvolutionSceneRootController>();
}

void EvolutionSelectCardPage::OnAppearWindow(const std::any& data) {
    // The base page appears only in the callback, after the controller has dealt with the
    // evolution items. The data is captured by value, as the callback may run after this call has
    // returned.
    Controller().ProcessEvolutionItemsEntity(
        engine::WhenAlive(this, [this, data] { SelectCardPage::OnAppearWindow(data); }));
}

void EvolutionSelectCardPage::OnTap(const TapObject& tap) {
    const auto card = Data::DataStore::GetCardData(tap.data->id);
    // Both ids are needed further on: Bill reads the recipe, and EvolutionConfirmPage reads the
    // next card, neither with a check for null.
    if (!card || card->MasterData()->evolution_card_id == 0 || card->MasterData()->evolution_recipe_id == 0)
        return;
    const auto fill = [this, card](EvolutionConfirmPage& page, ModalComponents&) {
        // Built when the dialog is filled and not at the tap, so it counts what the player has at
        // that moment.
        const Bill bill(*card->MasterData());
        page.SetData(*card, bill);
        page.submit->Clicked().Subscribe(this,
                                         [this, card, bill] { Start(ShowConfirmEvolutionItem(card, bill)); });
        if (TutorialRootController::Tutee()) {
            page.cancel->interactable = false;
            Controller().TutorialEvolutionConfirm(page.submit->node);
        }
    };
    popup =
        DialogInTurn<EvolutionConfirmPage>(Templates::ConfirmEvolutionStatus, engine::WhenAlive(this, fill))
            ->SetDontDissmissOnTap(true);
}

engine::Routine EvolutionSelectCardPage::ShowConfirmEvolutionItem(engine::Shared<Data::CardData> card,
                                                                  Bill bill) {
    // May capture by reference: card and bill are parameters by value, so they live in the
    // routine's frame while it waits for the dialog.
    const auto fill = [&](ConfirmEvolutionContent& content, ModalComponents& parts) {
        content.SetData(bill);
        if (TutorialRootController::Tutee()) {
            parts[ModalConstant::Cancel]->FetchComponent<engine::Button>()->interactable = false;
            Tutorial::PointAt(*Controller().node, *parts[ModalConstant::Ok]->node);
        }
    };
    // A no ends only this routine; the first dialog stays open beneath.
    if (!co_await Dialog<ConfirmEvolutionContent>(Templates::ConfirmEvolutionItem, fill))
        co_return;
    popup->playSuccessCloseSE = false;  // the answer has had its sound
    popup->DismissPopup(true);
    // Here card is still the old one and evolved the new one. The page's id is copied instead of
    // capturing this, so the callback does not touch the page.
    Controller().ProcessEvolution(card, [bill, card, page = windowId.Id](const auto& evolved) {
        bill.ConsumeResource();
        const EvolutionAnimationData data{evolved, card, page};
        Scene::SceneTransfer::LoadSceneSingle(data.IsLimitBreak() ? ScenePathList::CardLimitBreakAnimation
                                                                  : ScenePathList::CardEvolutionAnimation,
                                              {}, data, false);
    });
}

void EvolutionSelectCardPage::ShowConfirmEvolutionResult(const EvolutionAnimationData& data,
                                                         std::function<void()> onCallBack) {
    engine::LogDebug(data.ToString());
    Sound::SoundUtil::PlayHomeBGM();
    Dialog<EvolutionResultPage>(
        Templates::ConfirmEvolutionResult, [data](EvolutionResultPage& page) { page.SetData(data); },
        [onCallBack](EvolutionResultPage&) { onCallBack(); });
}

}  // namespace N7::Card::Evolution
