/*
 * Gives access to the registered tutorial guide and makes it point at the tutorial's card in a
 * card grid.
 */
#include "features/growth/GrowthTutorial.h"

#include "features/cards/CardThumbListController.h"
#include "ui/tutorial/TutorialConst.h"

namespace N7::Card {

using Tutorial::TutorialRootController;

std::optional<GrowthTutorial> GrowthTutorial::guide;

const GrowthTutorial* GrowthTutorial::Running() {
    return guide && TutorialRootController::Tutee() ? &*guide : nullptr;
}

void GrowthTutorial::Reach(State state) {
    TutorialRootController::Instance()->ProcessUpdateState(state);
}

void GrowthTutorial::PointAtCard(engine::Node& screen, CardThumbListController& grid) const {
    // Copies the function, so the subscription does not depend on this guide staying registered,
    // but holds screen and grid by reference. A negative index becomes huge as size_t and fails
    // the range check.
    grid.AsNewThumbnailObserver().Subscribe(
        &screen, [pointAt = pointAt, &screen, &grid](const CardThumbListController::Thumbs& cells) {
            const auto& cards = grid.SortedData();
            for (const auto& cell : cells)
                if (const auto index = static_cast<size_t>(cell->DataIndex());
                    index < cards.size() && cards[index]->master_id == Tutorial::TutorialConst::CardId)
                    return pointAt(screen, *cell->node, {});
        });
}

}  // namespace N7::Card
