/*
 * Shows the state of a select draw and stands between the play button and the draw. Init stores
 * the offer that the other methods read, so it must run before SetSelectGachaTapAction, which
 * decides from it whether a guard is needed. The dialogs run as routines and act only on the
 * player's answer.
 */
#include "features/gacha/top/SelectGachaView.h"

#include "app/text/TextIds.h"
#include "engine/base/Log.h"
#include "features/gacha/GachaScreens.h"
#include "features/gacha/select/SelectGachaDialog.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Gacha::Top {

using Utils::TextData;

COMPONENT(SelectGachaView)

void SelectGachaView::Init(const SelectGachaCardsEntity::content& offer) {
    content = offer;
    // Chosen cards take precedence over open choice; an offer with neither kind of cards shows no
    // button and is logged as an error.
    const bool isChosen = !content.selected_cards.empty();
    const bool isOpen = !isChosen && !content.cards.empty();
    greenButton->SetActive(isOpen);
    charaImage->SetActive(isOpen);
    whiteButton->SetActive(isChosen);
    buttonText->text = TextData::Get(IsFixed() ? TextData::IDs::Gh_Select_Gacha_Button_03
                                               : TextData::IDs::Gh_Select_Gacha_Button_02)
                           .text;
    if (isOpen)
        Float(*charaImage);
    else if (!isChosen)
        engine::LogError("Select Gacha Status is Error");
}

void SelectGachaView::SetSelectGachaTapAction(GachaPlayButtonView& gachaButton) {
    // A fixed selection leaves nothing to choose, so its button gets no guard from here.
    if (!IsFixed())
        gachaButton.guard = [this](std::function<void()> proceed) {
            Start(ConfirmChoice(std::move(proceed)));
        };
}

void SelectGachaView::OpenPicker() {
    Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::SelectGacha, {}, content);
}

void SelectGachaView::ShowChosen() {
    Start(OfferChange());
}

engine::Routine SelectGachaView::OfferChange() {
    const auto purpose = IsFixed() ? SelectGachaDialog::Purpose::Look : SelectGachaDialog::Purpose::Change;
    const auto answer =
        co_await SelectGachaDialog::Open(SelectGachaDialog::ChosenOf(content), purpose, false);
    if (answer && !IsFixed())
        OpenPicker();
}

engine::Routine SelectGachaView::ConfirmChoice(std::function<void()> proceed) {
    const auto chosen = SelectGachaDialog::ChosenOf(content);
    // The number must match exactly: with select_count 3 and two cards chosen, the notice appears
    // and `proceed` is not run.
    if (chosen.empty() || std::ssize(chosen) != content.select_count)
        Notice("確認", "先にカードを選んでください。");
    else if (co_await SelectGachaDialog::Open(chosen, SelectGachaDialog::Purpose::Confirm,
                                              !content.special_select))
        proceed();
}

}  // namespace N7::Gacha::Top
