/*
 * Fills the result dialog and lets one tap end its animations. Setup passes the data to the card
 * and item views, then picks one bar to wait for. SetFullScreenTap catches taps until the first
 * tap or that bar's end, and UnSetFullScreenTap undoes it. Whether the player may go on is kept in
 * the continue button's state, where EnableContinueEnhance reads it.
 */
#include "features/growth/enhancement/ResultPage.h"

#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "engine/draw/Canvas.h"
#include "features/common/CardThumbnail.h"
#include "features/growth/enhancement/EnhancementRules.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::Card::Enhancement {

using UI::FullScreenTap;
using Utils::TextData;

COMPONENT(ResultPage)

void ResultPage::Setup(const Model& data) {
    const auto& meal = data.result.card_enhancement;
    SetTitle(meal.big_hit);
    if (data.oldCard.level < meal.card->level)
        Sound::Conductor::PlaySE(Sound::SEList::system_se_017);
    auto& card = CardThumbnail::Create(cardTarget.get());
    card.SetData(meal.card);
    card.SetDisplayMode(CardThumbnail::DisplayMode::Enhancement);
    cardResult->SetData(*meal.card, data.oldCard, *data.sourceItem->MasterData());
    itemResult->SetData(data);
    // The experience bar comes first if it runs, otherwise the assist bar. If neither runs there
    // is nothing to skip, and no tap is caught.
    if (!cardResult->WasAtLastLevel())
        SetFullScreenTap(*cardResult->expFill);
    else if (itemResult->assistContainer->IsActive())
        SetFullScreenTap(*itemResult->assistFill);

    // The source item only tells which one was used; whether some is left is asked of the store.
    const auto items = Data::DataStore::EnhancementItemData();
    const bool isLeft = items && items->contains(data.sourceItem->id);
    continueButton->interactable = isLeft && Rules::CanProfit(*meal.card, *data.sourceItem);
}

void ResultPage::SetTitle(bool bigHit) {
    using enum TextData::IDs;
    titleTxt->text = TextData::Get(bigHit ? Card_Enh_Result2_title : Card_Enh_Result1_title).text;
    bighitIcon->SetActive(bigHit);
    if (bigHit)
        engine::ScaleTo(titleTxt->node, 1.2f, 0.4f);
}

void ResultPage::SetFullScreenTap(const View::BaseProgressBar& bar) {
    FullScreenTap::ON({0, 0, 0, 0}, true);
    FullScreenTap::Canvas()->sortingLayer = engine::SortingLayer::UIFront;  // this page is a dialog
    fullscreenTap = FullScreenTap::OnTapObservable().Subscribe(this, [this] {
        cardResult->TapScreen();
        itemResult->assistFill->StopAnimation();
        UnSetFullScreenTap();
    });
    bar.OnFinishFillBarAsObservable().Subscribe(this, [this, &bar](const std::tuple<int, int>& step) {
        // Indexes begin at 0, so of three parts only index 2 gets past this.
        if (std::get<0>(step) + 1 < std::get<1>(step))
            return;
        if (&bar != itemResult->assistFill.get())
            itemResult->assistFill->StopAnimation();
        UnSetFullScreenTap();
    });
}

void ResultPage::UnSetFullScreenTap() {
    // The field is emptied before the subscription ends, so a second call, as from OnDestroy after
    // a tap, does nothing and leaves the shared FullScreenTap alone.
    if (auto taps = std::exchange(fullscreenTap, std::nullopt)) {
        taps->End();
        FullScreenTap::OFF();
    }
}

}  // namespace N7::Card::Enhancement
