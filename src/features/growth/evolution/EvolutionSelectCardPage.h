#pragma once

#include "features/growth/SelectCardPage.h"
#include "features/growth/evolution/EvolutionAnimationData.h"
#include "ui/dialogs/ModalObject.h"

namespace N7::Card::Evolution {

struct Bill;
class CardEvolutionSceneRootController;

// The cards that can still evolve. A tap leads through two dialogs to the cut-scene.
class EvolutionSelectCardPage : public Enhancement::SelectCardPage {
public:
    MEMBERS(EvolutionSelectCardPage, SelectCardPage)

    void ShowConfirmEvolutionResult(const EvolutionAnimationData& data, std::function<void()> onCallBack);

    void OnAppearWindow(const std::any& data) override;

private:
    CardEvolutionSceneRootController& Controller() const;
    void OnTap(const TapObject& tap) override;
    engine::Routine ShowConfirmEvolutionItem(engine::Shared<Data::CardData> card, Bill bill);

    Modal popup;  // with the card before and after
};

}  // namespace N7::Card::Evolution
