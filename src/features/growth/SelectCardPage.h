#pragma once

#include "features/cards/CardThumbListController.h"
#include "ui/widgets/BasePage.h"

namespace N7::Card::Enhancement {

// The player's cards, of which he picks the one that is to grow. The next page gets its id.
class SelectCardPage : public BasePage {
public:
    using TapObject = CardThumbListController::TapObject;
    static constexpr const char* NO_REFLESH = "noreflesh";  // page data: leave the grid as it is

    engine::Ref<CardThumbListController> cardList;
    engine::Ref<engine::Button> closeButton;  // may be missing: the header leads back
    CardThumbnail::DisplayMode cardDisplayMode = CardThumbnail::DisplayMode::List;
    MEMBERS(SelectCardPage, BasePage, required(cardList), closeButton, cardDisplayMode)

    CardThumbListController& CardList() const { return *cardList; }
    // For a screen that the player comes back to: what CardList().Place() was.
    void ReturnTo(std::any place) { placeBefore = std::move(place); }
    // Fills the grid; later times keep its order and filters.
    void InitThumb();
    void OpenDetail(const engine::Shared<Data::CardData>& card) const;
    // Only the tutorial's card can be picked.
    void SetTutorial();
    // At that card, now and after each fill of the grid.
    void PointAtCard(engine::Node& screen);

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

protected:
    virtual void OnTap(const TapObject& tap);

private:
    engine::Routine LoadCards();
    void Fill();

    bool initialized = false;
    std::any placeBefore;
};

}  // namespace N7::Card::Enhancement
