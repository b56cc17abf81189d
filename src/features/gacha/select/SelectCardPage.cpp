/*
 * Lets the player pick a fixed number of cards from an offer and sends the picks once a dialog has
 * confirmed them. InitSelectCardPage takes the offer, empties the picks and fills the grid; taps
 * then change selectCards, from which the marks on the cells, the count and the OK button are
 * derived. The grid speaks in master ids while the picks are select ids, so SelectIdOf links the
 * two. Decide leads through the dialog to the Confirmed stream.
 */
#include "features/gacha/select/SelectCardPage.h"

#include <algorithm>

#include "data/master/CardTables.h"
#include "features/common/ModalUtil.h"
#include "features/gacha/select/SelectGachaDialog.h"
#include "screens/SceneTransfer.h"

namespace N7::Gacha {

using Offered = SelectGachaCardsEntity::card;
using Scene::SceneTransfer;

COMPONENT(SelectCardPage)

void SelectCardPage::InitSelectCardPage(const SelectGachaCardsEntity::content& content) {
    offer = content;
    selectCards.clear();
    ShowCount();
    Grid::Cards cards;
    for (const Offered& card : offer.cards)
        cards.push_back(engine::MakeShared<Data::CardData>(card.content_id));
    InitThumbnail(std::move(cards));
}

// The listeners are attached before SetData, so that events raised while the grid fills are not
// missed.
void SelectCardPage::InitThumbnail(Grid::Cards cards) {
    cardThumb->AsTapThumbnailObservable().Subscribe(this, [this](const Grid::TapObject& tap) { OnTap(tap); });
    cardThumb->AsLongHoldObserver().Subscribe(this, [this](const Grid::TapObject& held) {
        if (!SceneTransfer::SceneIsTransferring())
            Utils::ModalUtil::CardOpne(held.data, cardThumb->SortedData(), 0, false);
    });
    cardThumb->AsNewThumbnailObserver().Subscribe(
        this, [this](const Grid::Thumbs& thumbs) { RefreshCardThumbnail(thumbs); });
    cardThumb->AsSetupSettingViewObserver().Subscribe(
        this, [this](const engine::Ref<View::Thumb::SettingView>& panel) { SetCharaFilter(*panel); });
    cardThumb->SetData(std::move(cards), nullptr);
}

// The first offered card with this content id decides; -1 means that the offer has none.
int64_t SelectCardPage::SelectIdOf(int64_t masterId) const {
    const auto card = std::ranges::find(offer.cards, masterId, &Offered::content_id);
    return card == offer.cards.end() ? -1 : card->select_id;
}

void SelectCardPage::OnTap(const Grid::TapObject& tap) {
    if (SceneTransfer::SceneIsTransferring())
        return;
    const int64_t id = SelectIdOf(tap.data->master_id);
    // A tap on a picked card takes it out, and only otherwise is room checked. With a select_count
    // of 3 and picks 7 and 9, a tap on 9 leaves 7, while a tap on 4 gives 7, 9, 4, after which a
    // fourth card is ignored.
    if (!std::erase(selectCards, id) && std::ssize(selectCards) < offer.select_count)
        selectCards.push_back(id);
    Mark(static_cast<CardThumbnail&>(*tap.thumb));
    ShowCount();
}

void SelectCardPage::RefreshCardThumbnail(const Grid::Thumbs& thumbs) {
    for (const auto& thumb : thumbs) {
        auto* cell = static_cast<CardThumbnail*>(thumb.get());
        Mark(*cell);
        // A cell can be given another card later, and its mark must then follow that card.
        cell->OnSetData().Subscribe(this, [this, cell](const CardThumbnail::Card&) { Mark(*cell); });
    }
}

void SelectCardPage::Mark(CardThumbnail& thumbnail) const {
    const bool isPicked = std::ranges::count(selectCards, SelectIdOf(thumbnail.MasterCardId)) > 0;
    thumbnail.node->Child("Picked")->SetActive(isPicked);
    if (isPicked)
        thumbnail.SetCurrentyInUsed(true, CardThumbnail::DisplayMode::Gacha);
    else
        thumbnail.SetCurrentyInUsed(false);
}

void SelectCardPage::SetCharaFilter(View::Thumb::SettingView& settingView) const {
    std::vector characters{Grid::PlayerCharaType::All};
    std::vector<std::string> rarities{"All"};
    // Only characters and rarities found in the offer become choices, once each and in order of
    // first appearance after All.
    for (const Offered& card : offer.cards) {
        const auto master = Data::CardData(card.content_id).MasterData();
        const auto character = static_cast<Grid::PlayerCharaType>(master->character_id);
        const std::string rarity = engine::WriteText(static_cast<Data::CardRarity>(master->rarity));
        if (!std::ranges::count(characters, character))
            characters.push_back(character);
        if (!std::ranges::count(rarities, rarity))
            rarities.push_back(rarity);
    }
    settingView.SetSelectGachaFilter(characters, rarities);
}

void SelectCardPage::ShowCount() {
    // A select_count of 5 with 2 picks shows 3; OK can be pressed at 0.
    const int selectCount = offer.select_count - static_cast<int>(selectCards.size());
    countText->text = Format(
        "<color=white><size=36>選択 あと </size></color><size=50>{0}</size><color=white><size=36> "
        "人</size></color>",
        selectCount);
    OKButton->interactable = selectCount < 1;
}

void SelectCardPage::Decide() {
    Start(AskToKeep());
}

engine::Routine SelectCardPage::AskToKeep() {
    SelectGachaDialog::Cards cards;
    for (const int64_t id : selectCards)
        cards.push_back(engine::MakeShared<Data::CardData>(
            std::ranges::find(offer.cards, id, &Offered::select_id)->content_id));
    // A refusal sends nothing and leaves the picks as they are.
    if (co_await SelectGachaDialog::Open(cards, SelectGachaDialog::Purpose::Confirm, !offer.special_select))
        confirmed.Send(selectCards);
}

}  // namespace N7::Gacha
