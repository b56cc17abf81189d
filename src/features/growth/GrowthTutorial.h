#pragma once

#include <functional>
#include <optional>

#include "data/api/Growth.h"
#include "ui/tutorial/TutorialRootController.h"

class CardThumbListController;

namespace N7::Card {

// How the tutorial leads through enhancement and evolution. It registers all of this in `guide`, and its
// cards and items in DataStore::tutorial; the screens then send nothing. `screen` is a screen's root node.
struct GrowthTutorial {
    using State = Tutorial::TutorialState;
    using Action = std::function<void()>;

    // `done` may be empty; it runs once, when the player has tapped there.
    std::function<void(engine::Node& screen, engine::Node& control, Action done)> pointAt;
    std::function<void(engine::Node& screen, State state, Action done)> pointAtFooter;
    std::function<void(engine::Node& screen, engine::Node& button)> pointInDialog;
    std::function<void(engine::Node& screen, State state, int delayMilliseconds, Action read)> explain;
    // In place of the server's answers.
    std::function<EnhancementResultTransactionUpdateEntity()> enhancementResult;
    std::function<EvolutionCardResultEntitiy()> evolutionResult;

    static std::optional<GrowthTutorial> guide;

    // Null unless the player is a tutee and somebody guides him.
    static const GrowthTutorial* Running();
    static void Reach(State state);

    // After each fill of the grid.
    void PointAtCard(engine::Node& screen, CardThumbListController& grid) const;
};

}  // namespace N7::Card
