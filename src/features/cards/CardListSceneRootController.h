/*
 * Declares the screen that fills a card grid on load, at once or after fetching the cards, and can
 * tell how the player left it.
 */
#pragma once

#include "features/cards/CardThumbListController.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Card::Evolution {

// All cards of the player, to look at.
class CardListSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<CardThumbListController> cards;
    MEMBERS(CardListSceneRootController, GlobalNavSceneRootController, cards)

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    // Holds nothing as long as the grid has not been filled.
    std::any Place() override { return cards->Place(); }

private:
    engine::Routine LoadAndFill();
    void Fill();
};

}  // namespace N7::Card::Evolution
