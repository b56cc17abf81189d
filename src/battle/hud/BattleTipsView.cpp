/*
 * Takes the remainder of a random number by the row count as the index, so the battle_tips table
 * needs at least one row, and shows that row's first column.
 */
#include "battle/hud/BattleTipsView.h"

#include <random>

#include "app/text/TextRows.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "ui/tutorial/TutorialRootController.h"

namespace Battle {

COMPONENT(BattleTipsView)

void BattleTipsView::OnCreate() {
    std::mt19937_64 lots(engine::Time::WallMilliseconds());  // the battle's own chance is left alone
    const auto tips = N7::Utils::ReadTextRows("battle_tips");
    tipsMessage->text = tips.at(lots() % tips.size())[0];
    if (N7::Tutorial::TutorialRootController::Tutee())
        node->SetActive(false);
}

}  // namespace Battle
