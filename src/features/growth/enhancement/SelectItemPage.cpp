/*
 * Lists the items that a card can eat and leads on to the choice of a count. OnAppearWindow finds
 * the card and asks the controller for the items; its callback runs ShowItems, which rebuilds the
 * rows and binds them through SetButtonEvent. A press goes to Choose, which hands card and item to
 * the next page. Rows find their item by index in items, so the list and the rows have to be
 * renewed together.
 */
#include "features/growth/enhancement/SelectItemPage.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/common/ScrollBack.h"
#include "features/growth/enhancement/CardEnhancementSceneRootController.h"
#include "features/growth/enhancement/EnhancementRules.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Card::Enhancement {

using Data::DataStore;
using Rules::Item;

COMPONENT(SelectItemPage)

CardEnhancementSceneRootController& SelectItemPage::Controller() const {
    return *GetSceneRootController<CardEnhancementSceneRootController>();
}

void SelectItemPage::OnCreate() {
    UserManager::IData().BoxCapacity.Subscribe(this, [this](int32_t) { ShowCounter(); });
    scrollRect->Outgrown().Subscribe(this, [this] { ShowItems(); });
    // The shop may lie over this page: it sells noodles and cards.
    const auto isShown = [this] {
        return cardData && node->IsActiveInTree() && !Tutorial::TutorialRootController::Tutee();
    };
    DataStore::Changes(Data::PlayerList::EnhancementItems).AtEndOfFrame().Subscribe(this, [this, isShown] {
        if (isShown())
            ShowItems();
    });
    // Not the rows: the menu's refresh comes here too, when a finger may already be on one.
    DataStore::Changes(Data::PlayerList::Cards).AtEndOfFrame().Subscribe(this, [this, isShown] {
        // A card that the store no longer has keeps its last record on show.
        const auto now = isShown() ? DataStore::GetCardData(cardData->id) : nullptr;
        if (!now)
            return;
        cardData = now;
        ShowCard();
    });
}

void SelectItemPage::OnAppearWindow(const std::any& data) {
    // Without an id, as on a way back, the last card is used again. Either way its record is
    // fetched anew, since it may have changed.
    if (const auto* id = Scene::Handed<int64_t>(data))
        lastCardId = *id;
    cardData = DataStore::GetCardData(lastCardId);
    // The old rows go before the items are requested, so none can be pressed for the wrong card
    // during the wait.
    scrollRect->RemoveAllItems();
    emptyNotice->SetActive(false);
    if (!cardData)
        return Controller().GotoSelectCard();
    ShowCard();
    const auto show = [this] {
        ShowItems();
        // This needs the items that ShowItems has just set. A pair's item holds the notice back
        // even for a fully grown card.
        const bool offersPairItem =
            std::ranges::any_of(items, [](const Item& item) { return item->PairItem(); });
        if (Rules::IsFullyGrown(*cardData) && !offersPairItem)
            Notice("Card_Enh_Warning", "Card_Enh_lvmax_msg", "Ok");
    };
    Controller().UpdateEnhancementItems(engine::WhenAlive(this, show), true);
}

void SelectItemPage::ShowCard() {
    card->SetData(cardData);
    card->SetDisplayMode(CardThumbnail::DisplayMode::Enhancement);
    cardName->SetData(*cardData, false);
    cardInfo->SetData(*cardData);
}

void SelectItemPage::ShowCounter() {
    itemCounter->text =
        ::Format("{0}/{1}", DataStore::DisplaySumEnhancementItem(), *UserManager::IData().BoxCapacity);
}

void SelectItemPage::ShowItems() {
    ShowCounter();
    cardInfo->SetData(*cardData);
    items = Rules::ItemsFor(*cardData);
    emptyNotice->SetActive(items.empty());
    // The position is read before the rows are removed and restored once the new ones stand, so a
    // redraw doesn't throw the player back to the top.
    const float scrolled = scrollRect->scrollRect->Scrolled().y;
    scrollRect->RemoveAllItems();
    const auto rows = scrollRect->Setup(items, *enhanceItmTemplate);
    for (const auto& row : rows)
        SetButtonEvent(static_cast<EnhancementItemView&>(*row));
    View::ScrollBackTo(*scrollRect, scrolled);
    if (Tutorial::TutorialRootController::Tutee())
        SetTutorial(rows);
}

void SelectItemPage::SetButtonEvent(EnhancementItemView& row) {
    const auto dress = [this, &row](const Item& item) {
        row.SetPairEnhanceItemDescription(*item);
        row.button->interactable = Rules::CanProfit(*cardData, *item);
    };
    // Rows are recycled while scrolling, so text and button are set again whenever a row takes on
    // another item.
    row.OnSetData().Subscribe(this, dress);
    // The row may have received its data before the subscription, so its current item is dressed
    // by hand. A negative index turns into a huge size_t and fails the check.
    if (const auto index = static_cast<size_t>(row.DataIndex()); index < items.size())
        dress(items[index]);
    // The index is read at the press, not at binding, because the row may show another item by
    // then.
    row.button->Clicked().Subscribe(this,
                                    [this, &row] { Choose(items.at(static_cast<size_t>(row.DataIndex()))); });
}

void SelectItemPage::Choose(const Item& item) {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
    GotoNextPage(SettingModel{cardData, item});
}

void SelectItemPage::ShowShopPopup() {
    HeaderManager::ShowShop(Scene::ScenePathList::BuyBoxCapacity);
}

void SelectItemPage::SetTutorial(const UI::RecycleScrollView::Items<Item>& rows) {
    payButton->node->SetActive(false);
    // ShowItems can run again during the tutorial; the flag keeps the prompt from being opened
    // twice.
    if (std::exchange(is_opened, true))
        return;
    // The prompt points at the first row with the tutorial's item; if no row holds it, none is
    // opened.
    for (const auto& row : rows)
        if (const auto index = static_cast<size_t>(row->DataIndex());
            index < items.size() &&
            items[index]->master_id == Tutorial::TutorialConst::NormalEnhancementItemId)
            return Controller().ItemPageDialog(row->node);
}

}  // namespace N7::Card::Enhancement
