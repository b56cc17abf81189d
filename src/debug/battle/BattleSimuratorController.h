#pragma once

#include "battle/flow/BattleMainSceneController.h"
#include "engine/controls/Dropdown.h"

namespace Battle::BattleMain {

// A battle for trying special attacks: the canned party stands on a field to which no wave comes, the gauge
// stays full, and the leader can be given any skill of the table.
class BattleSimuratorController : public BattleMainSceneController {
public:
    engine::Ref<engine::Dropdown> activeSkillList;
    MEMBERS(BattleSimuratorController, BattleMainSceneController, required(activeSkillList))
    ACTIONS(OnChangeSkill, OnSkillUse)

    // Both do nothing while the leader pair is not on the field.
    void OnChangeSkill();
    void OnSkillUse();
    // Leads to the developers' menu: the server knows nothing of this battle.
    void GiveUp() override;

    void OnCreate() override;
    void GameUpdate() override;

private:
    void ListSkills();
    void RunStates();

    bool init = false;
};

}  // namespace Battle::BattleMain
