#pragma once

#include "features/growth/evolution/EvolutionSelectCardPage.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Card::Evolution {

// The screen on which cards evolve and break their limit. With an EvolutionAnimationData it opens on the
// result.
class CardEvolutionSceneRootController : public GlobalNavSceneRootController {
public:
    using OwnedCard = engine::Shared<Data::CardData>;
    using Evolved = std::function<void(const OwnedCard&)>;

    engine::Ref<EvolutionSelectCardPage> selectCardPage;
    MEMBERS(CardEvolutionSceneRootController, GlobalNavSceneRootController, required(selectCardPage))

    // In the tutorial it does nothing, and calls nobody.
    void ProcessEvolutionItemsEntity(std::function<void()> onSuccess);
    // `onSuccess` gets the new record, which the cache holds by then; `card` stays as it was.
    void ProcessEvolution(const OwnedCard& card, Evolved onSuccess);
    void TutorialEvolutionConfirm(engine::Ref<engine::Node> button);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override;

private:
    engine::Routine LoadItems(std::function<void()> onSuccess);
    engine::Routine Evolve(OwnedCard card, Evolved onSuccess);
    engine::Routine ReadAgain();
    engine::Routine SetupTutorial();
    void TutorialEvolutionResult();
};

}  // namespace N7::Card::Evolution
