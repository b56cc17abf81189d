/*
 * Fills in the small battle notices and ends them: two kinds destroy their node through an action,
 * the announcement only switches its node off, and enabling it again resets its flag.
 */
#include "battle/hud/cutins/InlineCutIns.h"

#include <algorithm>
#include <cmath>

#include "app/text/Format.h"
#include "battle/hud/ByAttribute.h"
#include "engine/draw/Particles.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(BattleInlineCutInController)
COMPONENT(BattleInlineExtBonusCutInController)
COMPONENT(AnnounceCutInController)

void InlineCutIn::OnDestroyAnimation() {
    engine::Destroy(node);
}

void BattleInlineCutInController::Initialize(engine::Sprite picture, const std::string& name, int level) {
    ShowOrHide(*charaImage, std::move(picture));
    skillName->text = name;
    levelNumber->text = std::to_string(level);
    levelContainer->SetActive(level >= 1);
}

void BattleInlineExtBonusCutInController::Initialize(int kills, float factor) {
    killNumber->text = std::to_string(kills);
    // Rounds to two decimals: 1.256 becomes 125.6, then 126, and shows as 1.26.
    expFactor->text = ToText(std::round(factor * 100) / 100);
}

void AnnounceCutInController::OnLateUpdate() {
    // End only sets the flag, so the particles are asked again every frame until none is left.
    if (hasEnded &&
        std::ranges::none_of(node->GetAllInChildren<engine::Particles>(), &engine::Particles::IsAnyLeft))
        node->SetActive(false);
}

}  // namespace Battle
