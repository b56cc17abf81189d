/*
 * Passes skill parts and display orders on to the left, centre and right area. SetAreaSkill picks
 * one area by the record's type, while removing, showing and hiding go to all three. It keeps no
 * account of who has left what where; the areas do that themselves.
 */
#include "battle/field/BattleAbilityAreaController.h"

#include "battle/skills/FieldSkillInfo.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(BattleAbilityAreaController)

namespace {

engine::Global<engine::Ref<BattleAbilityAreaController>> instance;

}  // namespace

const engine::Ref<BattleAbilityAreaController>& BattleAbilityAreaController::Instance() {
    return *instance;
}

// Has to run before others use Instance, which until then holds no controller.
void BattleAbilityAreaController::Initialize() {
    *instance = this;
}

std::array<BattleAbilityArea*, 3> BattleAbilityAreaController::Areas() const {
    return {&*leftArea, &*centerArea, &*rightArea};
}

void BattleAbilityAreaController::SetAreaSkill(bool isPlayer, int ownerId, bool isFront,
                                               const engine::Shared<AreaSkillInfo>& area) {
    // The areas use the part without asking whether there is one, so such records have to stop
    // here.
    if (!area || !area->part)
        return;
    switch (area->areaType) {
        case AreaSkillInfo::AreaType::LEFT:
            return leftArea->SetAreaSkillPart(isPlayer, ownerId, isFront, area);
        case AreaSkillInfo::AreaType::CENTER:
            return centerArea->SetAreaSkillPart(isPlayer, ownerId, isFront, area);
        case AreaSkillInfo::AreaType::RIGHT:
            return rightArea->SetAreaSkillPart(isPlayer, ownerId, isFront, area);
        default:
            return;
    }
}

void BattleAbilityAreaController::RemoveArea(bool isPlayer, int ownerId) {
    // Which areas hold something of this owner is not known here, so each is asked; one without
    // such a set just has nothing to take back.
    for (BattleAbilityArea* area : Areas())
        area->Remove(isPlayer, ownerId);
}

void BattleAbilityAreaController::ShowBattleArea(bool isPlayer, int pairId) {
    for (BattleAbilityArea* area : Areas())
        area->Show(isPlayer, pairId);
}

void BattleAbilityAreaController::HideBattleArea() {
    for (BattleAbilityArea* area : Areas())
        area->Hide();
}

}  // namespace Battle
