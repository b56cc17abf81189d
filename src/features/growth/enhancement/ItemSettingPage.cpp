/*
 * Runs the step in which the player sets a count, sees its effect and price, and orders.
 * OnAppearWindow takes the handed model and fills the page; each update from the selector then
 * goes through OnUpdateItemNum, which limits the count before level and cost are shown. Submit
 * starts AskAndOrder, which can end at a notice or a refused dialog. StartProcess sends the order,
 * and its answer replaces the card in the model and opens the result dialog, which leads on to
 * another round, the items, the cards or the friendship list.
 */
#include "features/growth/enhancement/ItemSettingPage.h"

#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "data/rules/CharacterUtil.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "features/common/PairInfo.h"
#include "features/common/cutscenes/CardPowerUpController.h"
#include "features/growth/enhancement/CardEnhancementSceneRootController.h"
#include "features/growth/enhancement/ConfirmEnchanceItem.h"
#include "features/growth/enhancement/EnhancementRules.h"
#include "features/growth/enhancement/ResultPage.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/tutorial/Guide.h"

namespace N7::Card::Enhancement {

using namespace Data;
using Scene::ScenePathList;
using Tutorial::TutorialRootController;
using Utils::LogicUtil;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

// Guests of other tales have no page in the list of friendships.
bool CollaboCharaCheck(const ResultModel& result) {
    const auto isGuest = [](int64_t id) {
        return Utils::CharacterUtil::CheckOfCollaborationCharacter(
            static_cast<Battle::BattleMain::PlayerCharaType>(id));
    };
    return isGuest(result.oldCard.MasterData()->character_id) ||
           isGuest(result.result.card_enhancement.cooking_character_master_id);
}

}  // namespace

COMPONENT(ItemSettingPage)

CardEnhancementSceneRootController& ItemSettingPage::Controller() const {
    return *GetSceneRootController<CardEnhancementSceneRootController>();
}

void ItemSettingPage::OnCreate() {
    // Ten is only the first upper end: ValidUseItem replaces Max with each update of the selector.
    itemSelector->Initialize(1, Rules::MostAtOnce);
    itemSelector->onUpdateNum().Subscribe(this, [this] { OnUpdateItemNum(); });
    // The shop may lie over this page: it sells noodles and cards, for coins.
    const auto isShown = [this] {
        // Before a model has been handed over, itemData is null and there is nothing to redraw.
        return model.itemData && node->IsActiveInTree() && !TutorialRootController::Tutee();
    };
    DataStore::Changes(PlayerList::EnhancementItems, PlayerList::Cards)
        .AtEndOfFrame()
        .Subscribe(this, [this, isShown] {
            if (isShown())
                Renew();
        });
    // A change of coins touches only the price; the chosen count and the forecast stay as they
    // are.
    UserManager::IData().GameCoinPoint.Subscribe(this, [this, isShown](int32_t) {
        if (isShown())
            paymentInfo->SetData(Cost());
    });
}

void ItemSettingPage::OnAppearWindow(const std::any& data) {
    // Data of another type, or none, leaves the page with the model it had.
    const auto* chosen = Scene::Handed<Model>(data);
    if (!chosen)
        return;
    model = *chosen;
    TakeCurrentRecords();
    // The card comes before the item. ShowItem makes the selector send an update, which puts the
    // forecast into cardInfo, and ShowCard would overwrite that with the card's plain figures.
    ShowCard();
    ShowItem();
    // The meal is read, and its pictures are decoded, while the player still chooses.
    engine::After(0.5, this, [] { engine::LoadTemplate(CardPowerUpController::Path); });
}

// The player may have been to a shop since.
void ItemSettingPage::TakeCurrentRecords() {
    if (TutorialRootController::Tutee())
        return;
    // A card or item that the store doesn't have keeps its record in the model, so the page can
    // still draw it.
    if (const auto now = DataStore::GetCardData(model.cardData->id))
        model.cardData = now;
    if (const auto items = DataStore::EnhancementItemData(); items && items->contains(model.itemData->id))
        model.itemData = items->at(model.itemData->id);
}

// The chosen count stays.
void ItemSettingPage::Renew() {
    TakeCurrentRecords();
    // ShowItem sets the count back to 1, so the old one is noted first and the difference is added
    // afterwards: with 7 chosen, 6 is added. Add also clamps, so the count can come out lower if
    // the limit has fallen.
    const int chosen = itemSelector->NumUse();
    ShowCard();
    ShowItem();
    itemSelector->Add(chosen - itemSelector->NumUse());
}

void ItemSettingPage::ShowItem() {
    // The item is told the eater's character before the selector asks it for a name to show.
    model.itemData->SetChangeAvailableId(model.cardData->MasterData()->character_id);
    itemSelector->SetData(*model.itemData);
}

void ItemSettingPage::ShowCard() {
    card->SetData(model.cardData);
    card->SetDisplayMode(CardThumbnail::DisplayMode::Enhancement);
    cardName->SetData(*model.cardData, false);
    cardInfo->SetData(*model.cardData);
}

int ItemSettingPage::Cost() const {
    return LogicUtil::CalcRequiredEnhacementMoney(itemSelector->NumUse(), *model.cardData, *model.itemData);
}

void ItemSettingPage::OnUpdateItemNum() {
    // This has to run first, because it may lower the count that the forecast, the price and the
    // button read below.
    const auto reached = ValidUseItem();
    cardInfo->SetData(*model.cardData, *model.itemData, *reached, itemSelector->NumUse());
    paymentInfo->SetData(Cost());
    submit->interactable = itemSelector->NumUse() > canUseNum;
}

Row<MasterCardLevelData> ItemSettingPage::ValidUseItem() {
    const auto& [eater, item] = model;
    // The limit depends on the chosen count, so it is worked out anew on each update. SetNumUse
    // then clamps to it and refreshes the buttons; Add would send another update and lead straight
    // back here.
    itemSelector->Max = Rules::CountLimit(*eater, *item, itemSelector->NumUse());
    itemSelector->SetNumUse(itemSelector->NumUse());
    // The level is looked up by total experience: a card with 500 that eats three items of 200 is
    // looked up at 1100.
    return LogicUtil::GetLevelFromExp(eater->MasterData()->level_category,
                                      eater->exp + item->MasterData()->exp * itemSelector->NumUse());
}

// --- Ordering

engine::Routine ItemSettingPage::AskAndOrder() {
    // The count is taken once, because the dialogs below wait for the player while Renew may
    // change the selector. What is confirmed is what is ordered.
    const int quantity = itemSelector->NumUse();
    if (quantity < 1) {
        Notice("Rm_Enhancement", TextData::Format(IDs::PleaseSelect_1, IDs::EnhanceMaterial), "Confirm");
        co_return;
    }
    // Coins equal to the cost are enough. The check comes before the dialogs, so the player isn't
    // asked to confirm what can't be paid.
    if (*UserManager::IData().GameCoinPoint < Cost()) {
        Notice("Card_Enh_Warning", TextData::Format(IDs::Short_1, IDs::Coin), "Ok");
        co_return;
    }
    // Capturing by reference works because the routine is suspended, with its locals alive, while
    // the dialog is awaited.
    const auto fill = [&](ConfirmEnchanceItem& body, ModalComponents& parts) {
        body.SetupData(*model.cardData, *model.itemData, quantity);
        if (TutorialRootController::Tutee())
            Tutorial::PointAt(*Controller().node, *parts[ModalConstant::Ok]->node);
    };
    if (!co_await DialogInTurn<ConfirmEnchanceItem>(confirmTemplate.path, fill))
        co_return;
    // A rare item needs a second consent; refusing either dialog ends the routine before anything
    // is sent.
    if (ConstsSettings::IsHighRareItem(*model.itemData->MasterData()))
        if (!co_await ModalObject::Popup(ModalCreatorTemplatesName::GenericlBlackAutoText, "Confirm",
                                         "Confirm_HighRare", "Ok", "Cancel"))
            co_return;
    StartProcess(quantity);
}

void ItemSettingPage::StartProcess(int quantity) {
    engine::LogDebug(cardInfo->ToString());
    // The old card is copied by value, since the answer replaces model.cardData and the result
    // dialog compares the levels before and after.
    const auto served = [this, oldCard = *model.cardData, item = model.itemData,
                         quantity](const EnhancementResultTransactionUpdateEntity& answer) {
        model.cardData = answer.card_enhancement.card;
        ShowCard();
        ShowResult({answer, oldCard, item, quantity});
    };
    Controller().ProcessEnhancement(model.cardData->id, *model.itemData, quantity,
                                    engine::WhenAlive(this, served));
}

// --- Afterwards

void ItemSettingPage::ShowResult(const ResultModel& result) {
    // The result is captured by value, as the closures can run after the caller's own result is
    // gone.
    const auto fill = [this, result](ResultPage& page, ModalComponents&) { SetupResult(page, result); };
    const auto goOn = [this](ResultPage& page, ModalComponents&) {
        Controller().BlockBackKey(false);
        // Going on reuses the model, whose card is already the one from the answer; OnAppearWindow
        // then fetches the current record of the item.
        if (page.EnableContinueEnhance())
            OnAppearWindow(model);
        else
            Controller().GotoSelectItem();
    };
    const auto leave = [this] {
        Controller().BlockBackKey(false);
        Controller().GotoSelectCard();
    };
    // The dialog is kept in a member so that the tutorial's callback in SetupResult can dismiss
    // it.
    resultDialog = DialogInTurn<ResultPage>(resultModal.path, engine::WhenAlive(this, fill),
                                            engine::WhenAlive(this, goOn))
                       ->OnCancel(engine::WhenAlive(this, leave))
                       ->OnClose([] { GameResourceManager::Instance()->CleanSDImages(); });
}

void ItemSettingPage::SetupResult(ResultPage& page, const ResultModel& result) {
    page.Setup(result);
    // The tutorial takes over here: the detail button gets no click handler, and the controller's
    // callback closes the dialog.
    if (TutorialRootController::Tutee())
        return Controller().TutorialEnhancementResult(
            engine::WhenAlive(this, [this] { resultDialog->DismissPopup(true); }));
    page.familiarityDetailButton->node->SetActive(!CollaboCharaCheck(result));
    page.familiarityDetailButton->Clicked().Subscribe(this, [this, result] { TransFamilityDetail(result); });
}

void ItemSettingPage::TransFamilityDetail(const ResultModel& result) {
    const auto& meal = result.result.card_enhancement;
    // The model and the result go to the controller before the friendship list is loaded and the
    // dialog is torn down. The pair is passed with the target first and the cook second.
    Controller().SetCache(model, result);
    Controller().BlockBackKey(false);
    Scene::SceneTransfer::LoadSceneAdditive(
        ScenePathList::FamiliarityList, {},
        Familiarity::PairInfo(meal.target_character_master_id, meal.cooking_character_master_id));
    ModalController::Instance()->OnCompleteDestroy();
}

void ItemSettingPage::SetTutorial() {
    // The pointer to the order button is the continuation of the one to the maximum button, so the
    // player fills the count before ordering.
    Controller().NextUI(*itemSelector->maxButton->node,
                        engine::WhenAlive(this, [this] { Controller().NextUI(*submit->node, {}); }));
}

}  // namespace N7::Card::Enhancement
