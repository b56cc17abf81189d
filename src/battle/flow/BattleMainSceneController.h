#pragma once

#include <array>
#include <map>

#include "battle/flow/GameControllerGlobalState.h"
#include "battle/kernel/BattleObject.h"
#include "battle/kernel/BattleObjectStateMachine.h"
#include "battle/views/IHudView.h"
#include "data/api/Busy.h"
#include "data/master/QuestTables.h"
#include "data/player/StoryData.h"
#include "engine/scene/Layout.h"
#include "screens/BackKeyLock.h"

class ModalObject;
namespace N7 {
class GameResourceManager;
}

namespace Battle {

class BattleGridManager;
class EnemyManager;
class FieldAbilityZoneController;
class FieldManager;
class PlayerChara;
class PlayerManager;
class PlayerPair;

// The root of the battle scene. It owns the battle's course (the GameController…State classes), the values
// that all actors share, and the commands of the player. Its sources: BattleMainSceneController.cpp,
// BattleCommands.cpp (gauge, special attacks, speed) and BattlePause.cpp.
class BattleMainSceneController : public BattleObject {
public:
    static constexpr float MAX_SKILL_POINT = 100;
    static constexpr std::array<float, 3> GAME_SPEED{1, 1.5f, 3};

    // From the controller's first frame to its end; empty outside a battle.
    static const engine::Ref<BattleMainSceneController>& GameController();
    static N7::GameResourceManager& ResourceManager();
    static void DebugMakeBattleData();  // loads the tables, for a battle that no title has led to

    // --- The course
    bool IsCleared() const;  // the battle is decided, either way
    bool IsResult() const;   // and its wave is over
    bool IsGiveUp() const { return giveUpClick.has_value(); }

    // The stage and its episode as the player knows them; the set-up's own when he has chosen none.
    const N7::Data::StageData& questData() const;
    const N7::Data::EpisodeData& chapterData() const;

    void InitializeManagers();
    void OnBeginBattleStartTransition();
    void OnEndBattleStartTransition();
    void BackKeySet();
    void RoundStartEffect();
    void PassiveSkillBossEntryAllCheck();  // once the boss's announcement is over
    void PassiveSkillBossChangeStatusAllCheck();
    void ShowLoading();
    void HideLoading();
    // Leaves for the story map, without a result.
    static void FinalizeBattleScene();
    // The server's code for a battle that it has closed already.
    static bool IsAlreadyEnded(const std::string& errorCode);

    // --- Special attacks. All pairs share one gauge.
    float SkillPoint() const { return skillPoint; }
    void SetSkillPoint(float value);
    void SkillReady(PlayerChara* skillUser);
    void SkillReadyCancel(PlayerChara* skillUser);
    void ShowSkillInfo(PlayerChara& skillUser);
    void ShowSkillAreaView(PlayerChara& skillUser);
    void SkillUse();
    void AddActiveSkillCount(int pairId) { ++activeSkillCount[pairId]; }
    int GetActiveSkillCount(int pairId) const;
    int TotalActiveSkillCount() const;
    void DebugButtonSPMax();

    // --- Enemies and what they leave
    int EnemyLimit() const { return OverEnemyLimit >= 0 ? OverEnemyLimit : battleInfo.enemy_limit; }
    void AddBox(int64_t dropBoxType);  // counts and shows it: 1 silver, 2 gold
    // Also those of strays who fell at the tree or by poison: nobody saw them, but a victory brings them.
    void RecountBoxes();

    // --- The menu
    static int SpeedSetting();  // the player's, as a place in GAME_SPEED
    void ToggleGameSpeed();
    void ToggleAutoBattle();
    void ButtonPause();
    void ButtonEsc();
    void NotGiveUp();  // goes on after a pause
    void GiveUpConfirm();
    virtual void GiveUp();
    ACTIONS(SkillUse, DebugButtonSPMax, ToggleGameSpeed, ToggleAutoBattle, ButtonPause)

    void OnCreate() override;
    void OnStart() override;
    void GameUpdate() override;
    bool HandleMessage(const BattleObjectTelegram& msg) override { return Fsm.HandleMessage(msg); }
    void OnPause(bool paused) override;
    void OnDestroy() override;

    // From the scene
    engine::Template hud;  // made below the field's uiCanvas; without one the plain twin stands in
    // Each switches itself off when it has played.
    engine::Ref<engine::Node> AnnounceCutInBattleStart, AnnounceCutInBossBattle,
        AnnounceCutInBossVertexBattle;
    bool IsPlayerInvincible = false, IsEnemyInvincible = false;
    MEMBERS(BattleMainSceneController, Component, hud, AnnounceCutInBattleStart, AnnounceCutInBossBattle,
            AnnounceCutInBossVertexBattle, IsPlayerInvincible, IsEnemyInvincible)

    BattleObjectStateMachine<BattleMainSceneController> Fsm{*this};
    engine::Shared<GameControllerGlobalState> GlobalState;
    engine::Ref<IHudView> battleUI;
    // The managers stand on the controller's node or below it.
    engine::Ref<PlayerManager> playerManager;
    engine::Ref<FieldManager> fieldManager;
    engine::Ref<EnemyManager> enemyManager;
    engine::Ref<BattleGridManager> gridManager;
    engine::Ref<FieldAbilityZoneController> fieldAbillyeyZoneCtr;

    N7::Data::Row<N7::Data::AbstractMasterStageData> masterQuestData;  // never empty
    N7::Data::BattleInfo battleInfo;

    bool IsWaitStartEffect = true;                      // the opening runs
    std::optional<N7::Utils::BackKeyLock> backKeyLock;  // before and after the fight
    bool isDestroyBoss = false, isLose = false;
    float CurrentTimeSpeed = 1;
    float LastAllHpCheckTime = 0;
    bool OwesAllHpCheck = false;  // pairs have lost or gained HP since, in the same instant
    int OverEnemyLimit = -1;      // set by a skill for a while; -1: the stage's own holds
    float OverEnemyLimitEndTime = 0;
    int GetSilverBoxCount = 0, GetGoldBoxCount = 0;

private:
    void TakeStage();
    void CreateHud();
    engine::Routine Open();
    void ShowAssistCard();
    void CheckAllHp();
    engine::Routine FireBossEntry();
    bool IsBossAnnounced() const;
    void FollowTutorial();
    void ShowTutorialStep(int state);

    void ChangeTimeScale();
    void ChangeAutoBattle();

    void ShowPauseDialog();
    void OnRetired();
    void OnRetireFailed();
    engine::Routine PauseAgain();

    engine::Ref<engine::Node> startTransition, loading;
    float skillPoint = 0, currentGaugeNum = 0;
    std::map<int, int> activeSkillCount;
    engine::RoutineRef autoMove;
    bool battleStartTutoFlg = false, bossCountTutoFlg = false, bossAnnounceTutoFlg = false;
    ClockStop pauseStop, tutorialStop;
    engine::Shared<ModalObject> PauseModal;
    std::optional<Busy> giveUpClick;  // since the player has retired, unless the server refuses
};

}  // namespace Battle
