/*
 * Runs a battle on canned data in which the leader's skill can be swapped and fired at will.
 * OnCreate sets the stage and the quest before the base class builds the battle. GameUpdate fills
 * the skill list once and then drives the state machine, leaving out the wave state. OnChangeSkill
 * relies on the list having the same order as the skill table, and OnSkillUse goes through the
 * messages of the battle's own controller.
 */
#include "debug/battle/BattleSimuratorController.h"

#include "battle/field/SkillSearchAreaController.h"
#include "battle/flow/GameControllerOnWaveState.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/testdata/ExternalDataLoader.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "debug/DeveloperMenu.h"
#include "debug/StageSheet.h"
#include "engine/base/Log.h"

using N7::Data::MasterDataStore;

namespace Battle::BattleMain {

COMPONENT(BattleSimuratorController)

void BattleSimuratorController::OnCreate() {
    DebugMakeBattleData();
    const auto quest =
        engine::MakeShared<BattlePrepareController::SetUp>(ExternalDataLoader::GetDummyBattlePrepareEntity());
    StageSheet::Choose(quest->stage.master_id, false);
    BattlePrepareController::quest() = quest;
    // Comes last, so that the base class starts with the stage and the quest already set.
    BattleMainSceneController::OnCreate();
}

void BattleSimuratorController::GameUpdate() {
    // The exchange returns the old value, so the list is filled in the first update only.
    if (!std::exchange(init, true))
        ListSkills();
    // While the time is stopped the states are not executed here and the gauge is not refilled.
    if (GameTime::IsStopped())
        Fsm.UpdateState();
    else
        RunStates();
}

void BattleSimuratorController::ListSkills() {
    MasterDataStore::Init(false);
    std::vector<std::string> labels;
    // Rows without a prefab name still get an empty label. Skipping them would shift the later
    // entries, and OnChangeSkill would pick the wrong row.
    for (const auto& skill : MasterDataStore::GetActiveSkillData())
        labels.push_back(skill->prefab_name.value_or(""));
    activeSkillList->SetOptions(std::move(labels));
}

void BattleSimuratorController::RunStates() {
    if (const auto state = Fsm.CurrentState()) {
        // Leaving this one state unexecuted keeps the waves away; any other current state runs as
        // usual.
        if (!Fsm.IsIn<GameControllerOnWaveState>())
            state->Execute(*this);
        // Repeated in each running frame, so a gauge spent on a skill fills up again.
        if (playerManager->GetLeaderPair())
            DebugButtonSPMax();
    }
    // Runs even when there is no current state.
    if (const auto state = Fsm.GlobalState)
        state->Execute(*this);
}

void BattleSimuratorController::OnChangeSkill() {
    PlayerPair* const leader = playerManager->GetLeaderPair();
    if (!leader)
        return;
    engine::LogError("OnChangeSkill 使われてた？");
    const auto row = MasterDataStore::GetActiveSkillData().at(activeSkillList->Chosen());
    PlayerChara& front = *leader->charaFront;
    front.activeSkill = engine::MakeShared<ActiveSkill>(ActiveSkillInfo::Create(row->id, 1));
    // A part without its area would find nobody.
    front.skillSearchAreaCtr->RemoveAll();
    // Follows both the new skill and the removal of the old areas, so the areas are built for the
    // skill just assigned.
    front.InitSkillSearcheArea();
    ShowSkillInfo(front);
}

void BattleSimuratorController::OnSkillUse() {
    const PlayerPair* const leader = playerManager->GetLeaderPair();
    if (!leader)
        return;
    // The front character reports the skill as ready first; only then does the controller tell
    // itself to use it.
    MessageDispatcher::SendMessage(leader->charaFront, GameController(),
                                   TelegramType::GameControllerSkillReady);
    MessageDispatcher::SendMessage(this, this, TelegramType::GameControllerSkillUse);
}

void BattleSimuratorController::GiveUp() {
    DeveloperMenu::Return();
}

}  // namespace Battle::BattleMain
