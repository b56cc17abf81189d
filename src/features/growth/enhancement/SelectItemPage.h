/*
 * Declares a page that pairs one card with a recycled list of the items it can be fed. A window's
 * data arrives through OnAppearWindow, and lastCardId outlives a single appearance so that the
 * page can be opened again without an id. The card record and the item rows are kept as members,
 * which lets the private steps work from the same state without passing it around.
 */
#pragma once

#include "features/common/CardDetailParts.h"
#include "features/common/CardThumbnail.h"
#include "features/common/EnhancementItemView.h"
#include "features/growth/enhancement/CardInfoView.h"
#include "ui/widgets/BasePage.h"

namespace N7::Card {
// A forward declaration is enough, since Controller() only returns a reference.
class CardEnhancementSceneRootController;
}

namespace N7::Card::Enhancement {

using Itemlist::EnhancementItemView;

// The noodles that the chosen card can eat. Its data is the card's id; without any it shows the last card.
class SelectItemPage : public BasePage {
public:
    engine::Ref<CardThumbnail> card;
    engine::Ref<CardNameDisplay> cardName;
    engine::Ref<CardInfoView> cardInfo;
    engine::Ref<UI::RecycleScrollView> scrollRect;
    engine::Ref<EnhancementItemView> enhanceItmTemplate;
    engine::Ref<engine::Node> emptyNotice;
    engine::Ref<engine::Text> itemCounter;
    engine::Ref<engine::Button> payButton;
    MEMBERS(SelectItemPage, BasePage,
            required(card, cardName, cardInfo, scrollRect, enhanceItmTemplate, emptyNotice, itemCounter,
                     payButton))
    ACTIONS(ShowShopPopup)

    int64_t lastCardId = 0;

    void ShowShopPopup();

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    CardEnhancementSceneRootController& Controller() const;
    void ShowCard();
    void ShowCounter();
    void ShowItems();
    void SetButtonEvent(EnhancementItemView& row);
    void Choose(const EnhancementItemView::Item& item);
    void SetTutorial(const UI::RecycleScrollView::Items<EnhancementItemView::Item>& rows);

    engine::Shared<Data::CardData> cardData;
    std::vector<EnhancementItemView::Item> items;
    // Starts false, so a newly made page counts as not yet explained.
    bool is_opened = false;  // the tutorial has explained the page
};

}  // namespace N7::Card::Enhancement
