/*
 * Runs a colour phase from 0 to 2 and back to 0, faster while warned, and keeps to one warning
 * sound at a time.
 */
#include "battle/views/effects/DangerZoneController.h"

#include "assets/SEList.h"
#include "battle/kernel/BattleUtil.h"
#include "engine/base/Time.h"

namespace Battle {

COMPONENT(DangerZoneController)

void DangerZoneController::OnEnemyEnter() {
    warns = true;
    if (warningSound)
        return;
    // The sound can outlast this component, so the callback checks its Ref first.
    const auto ended = [self = engine::Ref<DangerZoneController>(this)](const std::string&) {
        if (self)
            self->warningSound = false;
    };
    warningSound = BattleUtil::PlayLoopSound(N7::Sound::SEList::battle_se_074, false, ended) >= 0;
}

void DangerZoneController::OnUpdate() {
    if (const float duration = warns ? warningDuration : standardDuration; duration > 0)
        blinkValue = std::fmod(blinkValue + engine::Time::delta / duration, 2.0f);
    // Phases 0.5 and 1.5 both blend halfway; 1 is the full targetColor.
    node->Get<engine::Graphic>()->color = Lerp(startColor, targetColor, 1 - std::abs(1 - blinkValue));
}

}  // namespace Battle
