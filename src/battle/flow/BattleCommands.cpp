/*
 * Carries out what the player can order during battle: special attacks, game speed and automatic
 * battle, along with the gauge that pays for the attacks. The gauge is held in skillPoint and
 * changes sound and display in SetSkillPoint. Speed and automatic battle are held in the user's
 * cache; a toggle writes and saves the setting there first, then calls the matching Change method,
 * which reads it back and applies it.
 */
#include <algorithm>

#include "battle/flow/AutoBattle.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/views/IPlayerCharaView.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {
namespace {

// Who has the special attack of this character's pair; null, and reported, when nobody has one.
PlayerChara* SkillOwner(PlayerChara* chara) {
    // A character without a special attack stands in for its pair, whose front character is tried
    // instead. That one is checked as well, so a result always has an activeSkill.
    if (chara && !chara->activeSkill) {
        const PlayerPair* pair =
            chara->Pair ? PlayerManager::Instance()->FindPair(chara->Pair->PairId) : nullptr;
        chara = pair ? pair->charaFront.get() : nullptr;
    }
    if (chara && chara->activeSkill)
        return chara;
    engine::LogWarning("Active Skill is Nul");
    return nullptr;
}

}  // namespace

// --- The gauge

void BattleMainSceneController::SetSkillPoint(float value) {
    // Has to be read before skillPoint is overwritten, as the sounds depend on what the gauge was.
    const bool wasFull = skillPoint >= MAX_SKILL_POINT;
    skillPoint = value > 0 ? std::min(value, MAX_SKILL_POINT) : 0;
    // Stores the newly shown number and hands back the old one, so the sound follows what the
    // player sees and not the raw points.
    const float shownBefore =
        std::exchange(currentGaugeNum, battleUI->UpdateSAGauge(skillPoint, MAX_SKILL_POINT));
    // From a full gauge nothing is played, neither when more is added nor when the points are
    // spent; the display has been updated by then.
    if (wasFull)
        return;
    if (skillPoint < MAX_SKILL_POINT)
        return BattleUtil::PlaySoundRx(currentGaugeNum > shownBefore ? "battle_se_087" : "battle_se_083");
    // Reached only in the step from not full to full, so the leader's voice doesn't repeat while
    // the gauge stays full.
    BattleUtil::PlaySoundRx("battle_se_002");
    if (const PlayerPair* leader = playerManager->GetLeaderPair())
        BattleUtil::PlayVoice(leader->charaFront->Voice("gauge_max"));
}

void BattleMainSceneController::DebugButtonSPMax() {
    BattleUtil::AddSkillPoint(playerManager->GetLeaderPair(), MAX_SKILL_POINT - skillPoint);
}

// --- Special attacks

void BattleMainSceneController::SkillReady(PlayerChara* skillUser) {
    PlayerChara* const owner = SkillOwner(skillUser);
    if (!owner)
        return;
    ShowSkillInfo(*owner);
    ShowSkillAreaView(*owner);
}

void BattleMainSceneController::SkillReadyCancel(PlayerChara* skillUser) {
    if (const PlayerChara* owner = SkillOwner(skillUser))
        owner->view->HideActiveSkillNotice();
}

void BattleMainSceneController::ShowSkillInfo(PlayerChara& skillUser) {
    // The button is selected before the check, so it is marked even if the character has no attack
    // to describe.
    battleUI->SAButtonCtr().SelectButton(skillUser.Pair->PairId);
    if (!skillUser.activeSkill)
        return;
    const ActiveSkillInfo& info = *skillUser.activeSkill->info;
    battleUI->SetSAInfo(info.skillType, info.name, info.skillLevel, info.detail);
}

void BattleMainSceneController::ShowSkillAreaView(PlayerChara& skillUser) {
    if (skillUser.IsDead())
        skillUser.view->HideActiveSkillNotice();
    else
        skillUser.view->ShowActiveSkillNotice();
}

void BattleMainSceneController::SkillUse() {
    // While the tutorial holds the battle, the order is dropped and not kept for later.
    if (!tutorialStop)
        MessageDispatcher::SendMessage(this, this, TelegramType::GameControllerSkillUse);
}

int BattleMainSceneController::GetActiveSkillCount(int pairId) const {
    // Looks up with find, since indexing would add an entry, which a const method can't do.
    const auto count = activeSkillCount.find(pairId);
    return count == activeSkillCount.end() ? 0 : count->second;
}

int BattleMainSceneController::TotalActiveSkillCount() const {
    int total = 0;
    for (const auto& [pairId, count] : activeSkillCount)
        total += count;
    return total;
}

// --- Speed and automatic battle

int BattleMainSceneController::SpeedSetting() {
    // The saved number may lie outside the table. With three speeds, a saved 7 counts as 2, and
    // the next toggle leads on to 0.
    return std::clamp<int>(UserManager::Cache().BattleSpeed, 0, GAME_SPEED.size() - 1);
}

void BattleMainSceneController::ToggleGameSpeed() {
    if (IsWaitStartEffect || IsCleared())
        return;
    UserManager::Cache().BattleSpeed = (SpeedSetting() + 1) % GAME_SPEED.size();
    UserManager::SaveCache();
    ChangeTimeScale();
}

void BattleMainSceneController::ChangeTimeScale() {
    engine::Time::scale = CurrentTimeSpeed = GAME_SPEED[SpeedSetting()];
    battleUI->ShowSpeed(SpeedSetting());
}

void BattleMainSceneController::ToggleAutoBattle() {
    if (IsWaitStartEffect || IsCleared())
        return;
    UserManager::Cache().AutoBattle = !UserManager::Cache().AutoBattle;
    UserManager::SaveCache();
    ChangeAutoBattle();
}

void BattleMainSceneController::ChangeAutoBattle() {
    const bool on = UserManager::Cache().AutoBattle;
    battleUI->ShowAutoBattle(on);
    // The old routine is stopped in either case, so that two never give orders side by side.
    // Switching on starts with a pass at once.
    Stop(autoMove);
    if (on)
        autoMove = Start(AutoBattle::Run());
}

}  // namespace Battle
