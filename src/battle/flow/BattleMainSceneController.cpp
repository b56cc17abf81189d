/*
 * Runs one battle from the creation of its scene to its end. OnCreate resets what battles share
 * and finds the stage and the managers; OnStart makes the controller reachable, creates the HUD
 * and enters the first state, and from then on GameUpdate drives the state machine.
 * RoundStartEffect starts the opening routine, and IsWaitStartEffect stays raised until that
 * routine has fired the first passive skills. In a tutorial, lessons stop the clock one at a time
 * between the frames of the fight.
 */
#include "battle/flow/BattleMainSceneController.h"

#include <algorithm>

#include "assets/GameResourceManager.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleAbilityAreaController.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldAbilityZoneController.h"
#include "battle/field/FieldManager.h"
#include "battle/flow/BattleResources.h"
#include "battle/flow/GameControllerClearState.h"
#include "battle/flow/GameControllerInitializeState.h"
#include "battle/flow/GameControllerLoseState.h"
#include "battle/flow/GameControllerOnWaveState.h"
#include "battle/flow/GameControllerResultState.h"
#include "battle/items/BattleItemManager.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerCharaStates.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattleLogController.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/touch/InputManager.h"
#include "battle/touch/SelectPairTouchListener.h"
#include "battle/views/plain/PlainHudView.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/BattleData.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"
#include "screens/Neighbours.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/tutorial/TutorialRootController.h"

using engine::Node;
using N7::Data::DataStore;
using N7::Data::MasterDataStore;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;

namespace Battle {

COMPONENT(BattleMainSceneController)

namespace {

constexpr const char* Curtain = "Effects/Prefabs/Edit_Screen_Transition_002";
constexpr const char* LoadingCover = "Effects/Prefabs/LoadingSample";
constexpr int KillsBeforeBossLesson = 10;
constexpr int LessonDelay = 1000;

// Filled in OnStart and emptied in OnDestroy, so code that runs during OnCreate finds no
// controller here yet.
engine::Global<engine::Ref<BattleMainSceneController>> present;

// What one battle must not hand down to the next.
void ResetSharedState() {
    // Called at both ends of a battle, because these values are shared and outlive the controller.
    // A stop or a changed scale left behind would hold over into whatever runs next.
    engine::Time::scale = 1;
    GameTime::ReleaseAllStops();
    MessageDispatcher::Clear();
    BattleUtil::SetSoundPlay(true);
}

void FireOnEverybody(PassiveTrigerType trigger) {
    // Pairs are asked before enemies, and the dead on either side are passed over.
    for (const auto& pair : PlayerManager::Instance()->AllPairs())
        if (pair && !pair->IsDead())
            pair->PairAbilityCheck(trigger);
    for (const auto& enemy : EnemyManager::Instance()->All())
        if (enemy && !enemy->IsDead())
            enemy->AbilityCheck(trigger);
}

void StartPassiveSkills(PlayerPair& pair) {
    using enum PassiveTrigerType;
    // The order counts: each character's standing skills come first, then its time and HP values
    // are set up, and the check on HP for the pair as a whole comes last, when both steps are done
    // for every character in it.
    for (const auto& chara : pair.Charas()) {
        for (const PassiveTrigerType trigger : {ALWAYS, ZONE, BATTLE_AREA, BATTLE_AREA_SET})
            chara->AbilityCheck(trigger);
        chara->AbilityBattleTimeSet();
        chara->InitHpParSet();
    }
    pair.PairAbilityCheck(HP_PAR);
}

// A continued battle begins with the levels that the pairs had, and with what these have given.
void FireLevelSkills(const PlayerPair& pair) {
    for (const auto& chara : pair.Charas()) {
        // Levels are made up one by one, since a skill may wait for a level in between: a pair at
        // level 4 fires for 2, 3 and 4. A pair at level 1 skips the loop and makes only the check
        // below.
        for (int level = 2; level <= pair.BattleLevel; ++level)
            chara->AbilityCheck(PassiveTrigerType::REACH_TARGET_LEVEL, static_cast<float>(level));
        chara->AbilityCheck(PassiveTrigerType::ALL_LV_OVER);
    }
}

bool IsSpecialAttackPlaying() {
    return std::ranges::any_of(PlayerManager::Instance()->AllPairs(),
                               [](const engine::Ref<PlayerPair>& pair) {
                                   return pair->charaFront->Fsm.IsIn<PlayerCharaUseActiveSkillState>();
                               });
}

// A tutee fights where the tutorial leads him.
bool HasChosen(const auto& record) {
    // A master_id of 0 marks a record that nobody has chosen; the callers then fall back on the
    // set-up's stage or episode.
    return record.master_id != 0 && !TutorialRootController::Tutee();
}

bool HasNotPassed(TutorialState step) {
    // Steps are compared by their order, and the step asked about still counts as not passed while
    // it is the current one.
    return TutorialRootController::CurrentState() <= step;
}

}  // namespace

const engine::Ref<BattleMainSceneController>& BattleMainSceneController::GameController() {
    return *present;
}

N7::GameResourceManager& BattleMainSceneController::ResourceManager() {
    return *N7::GameResourceManager::Instance();
}

void BattleMainSceneController::DebugMakeBattleData() {
    MasterDataStore::Init(false);
}

// --- Life

void BattleMainSceneController::OnCreate() {
    ResetSharedState();
    // A continued battle takes up its saved record; any other one begins a new record.
    if (BattleContinueController::IsContinueData())
        BattleContinueController::LoadContinueData();
    else
        BattleLogController::InitLogData();
    TakeStage();

    playerManager = node->GetInChildren<PlayerManager>(true);
    fieldManager = node->GetInChildren<FieldManager>(true);
    enemyManager = node->GetInChildren<EnemyManager>(true);
    fieldAbillyeyZoneCtr = node->GetInChildren<FieldAbilityZoneController>(true);
    gridManager = node->GetInChildren<BattleGridManager>(true);
    // This is only the first half of the grid's set-up. Initialize follows in InitializeManagers,
    // with that of the other managers.
    gridManager->Init();
    // Holds for as long as the battle lasts; OnDestroy puts the normal mode back.
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Battle;
}

void BattleMainSceneController::TakeStage() {
    battleInfo = BattlePrepareController::quest()->battle_info;
    masterQuestData = questData().MasterData();
    if (masterQuestData)
        return;
    engine::LogError("Find Error MasterQuestdata. id=" + std::to_string(questData().master_id));
    // A default row stands in for the missing one, so that readers such as OnStart may use
    // masterQuestData without testing it.
    masterQuestData = engine::MakeShared<const N7::Data::MasterStageData>();
}

const N7::Data::StageData& BattleMainSceneController::questData() const {
    const auto& chosen = DataStore::TheBattleData().quest;
    return HasChosen(chosen) ? chosen : BattlePrepareController::quest()->stage;
}

const N7::Data::EpisodeData& BattleMainSceneController::chapterData() const {
    const auto& chosen = DataStore::TheBattleData().chapter;
    return HasChosen(chosen) ? chosen : BattlePrepareController::quest()->episode;
}

void BattleMainSceneController::OnStart() {
    if (auto* input = node->GetInChildren<engine::EventSystem>(true))
        input->SetEnabled(true);
    *present = this;
    // Has to come before the first state and before the menu is locked below, as both may reach
    // for battleUI.
    CreateHud();
    if (masterQuestData->battle_background && !UsePlainViews())
        fieldManager->ChangeBackgroundImage(*masterQuestData->battle_background);
    BattleResources::AddCueSheets();

    // GameUpdate does nothing while this is empty, so it is set before the state machine gets its
    // first state.
    GlobalState = engine::MakeShared<GameControllerGlobalState>();
    Fsm.GlobalState = GlobalState;
    Fsm.ChangeState(std::make_shared<GameControllerInitializeState>());

    if (TutorialRootController::Tutee()) {
        // These settings go into the saved cache, so they remain after the lesson battle is over.
        UserManager::Cache().AutoBattle = false;
        UserManager::Cache().BattleSpeed = 0;
        UserManager::SaveCache();
        battleUI->LockMenu();
    }
}

void BattleMainSceneController::CreateHud() {
    Node* const canvas = fieldManager->uiCanvas.get();
    // Either branch appends the HUD as the newest child of the canvas. The last line of the method
    // relies on that to find it and move it to the front of the list.
    if (hud && !UsePlainViews())
        battleUI = engine::Instantiate(*hud, canvas).Get<IHudView>();
    else
        battleUI = &engine::CreateNode("Hud", canvas).Add<PlainHudView>();
    canvas->Children().back()->SetSiblingIndex(0);  // below the announcements
}

void BattleMainSceneController::InitializeManagers() {
    node->GetInChildren<BattleAbilityAreaController>(true)->Initialize();
    playerManager->Initialize();
    fieldManager->Initialize(BattleConstants::LINE_COUNT);
    enemyManager->Initialize();
    node->GetInChildren<BattleItemManager>(true)->Initialize();
    gridManager->Initialize();
    node->GetInChildren<InputManager>(true)->Initialize();
    // Registered last, when the input manager has been initialized.
    InputManager::Instance()->RegisterGesture(std::make_shared<SelectPairTouchListener>());
}

void BattleMainSceneController::GameUpdate() {
    if (!GlobalState)
        return;
    if (TutorialRootController::Tutee())
        FollowTutorial();
    // Any value from 0 up is a limit set by a skill, so 0 is a real limit and -1 means none. Once
    // its time is reached, EnemyLimit answers with the stage's own again.
    if (OverEnemyLimit >= 0 && GameTime::BattleTime() >= OverEnemyLimitEndTime)
        OverEnemyLimit = -1;
    // The time must have moved on since the last check, so many changes of HP in one instant cost
    // a single round. With the last check at 12.0, a debt made at 12.0 waits for the first frame
    // with a later time; while battle time stands still, it is kept.
    if (OwesAllHpCheck && GameTime::BattleTime() > LastAllHpCheckTime)
        CheckAllHp();
    // Runs last, so that the current state sees a limit that has just run out and the outcome of
    // the HP check.
    Fsm.UpdateState();
}

void BattleMainSceneController::CheckAllHp() {
    // Cleared and dated before the skills run: if one of them changes HP and raises the debt
    // again, that debt survives and is paid in a later instant.
    OwesAllHpCheck = false;
    LastAllHpCheckTime = GameTime::BattleTime();
    for (const auto& chara : playerManager->AllCharas())
        chara->AbilityCheck(PassiveTrigerType::ALL_HP_PAR_ONECE);
}

void BattleMainSceneController::OnDestroy() {
    *present = nullptr;
    ResetSharedState();
    // At the end of a scene the dialogs may be gone already. The cast then gives null, and a
    // warning is logged instead of a call on nothing.
    if (auto* dialogs = dynamic_cast<ModalController*>(N7::Scene::Neighbours::Instance().dialogs.get()))
        dialogs->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
    else
        engine::LogWarning("ModalController.Instance is null");
}

bool BattleMainSceneController::IsCleared() const {
    // The flags are asked first because they can be raised while the wave state is still running.
    // Without them the wave answers for itself, and outside a wave only the closing states count,
    // so a battle that is still being set up is not cleared.
    if (isDestroyBoss || isLose)
        return true;
    if (const auto* wave = Fsm.CurrentAs<GameControllerOnWaveState>())
        return wave->IsClearedWave();
    return IsResult();
}

bool BattleMainSceneController::IsResult() const {
    return Fsm.IsIn<GameControllerClearState>() || Fsm.IsIn<GameControllerResultState>() ||
           Fsm.IsIn<GameControllerLoseState>();
}

// --- The opening

void BattleMainSceneController::OnBeginBattleStartTransition() {
    if (UsePlainViews())
        return;
    startTransition = &engine::Instantiate(engine::LoadTemplate(Curtain));
    engine::Visit(*startTransition, true, [](Node& part) {
        part.layer = "UI";
        return false;
    });
}

void BattleMainSceneController::OnEndBattleStartTransition() {
    // Plain views have no curtain to open, but the header must take input again in either case.
    if (startTransition)
        startTransition->GetInChildren<engine::Animator>()->SetBool("out", true);
    if (auto* header = HeaderManager::Instance())
        header->EnableEventSystem(true);
}

void BattleMainSceneController::RoundStartEffect() {
    // Without a leader pair only the voice is left out; the sound and the opening go on.
    if (const PlayerPair* leader = playerManager->GetLeaderPair())
        BattleUtil::PlayVoice(leader->charaFront->Voice("start"));
    BattleUtil::PlaySound("battle_se_062");
    Start(Open());
}

engine::Routine BattleMainSceneController::Open() {
    co_await engine::Seconds(1);
    ShowAssistCard();
    AnnounceCutInBattleStart->SetActive(true);
    BattleUtil::PlaySound("battle_se_061");
    // The node switches itself off at the end of its animation. Were it to stay active, the
    // routine would wait here and the passive skills would not start.
    co_await engine::Until([this] { return !AnnounceCutInBattleStart->IsActive(); });

    if (BattleContinueController::Resumed())
        BattleUtil::AddSkillPoint(nullptr, MAX_SKILL_POINT);  // called out after the words of the start
    for (const auto& pair : playerManager->AllPairs())
        if (pair)
            StartPassiveSkills(*pair);
    // A second loop on purpose: level skills fire only after every pair has its standing skills
    // and HP values in place.
    for (const auto& pair : playerManager->AllPairs())
        FireLevelSkills(*pair);
    // Lowered before the next call, which does nothing while the flag is up. That call also makes
    // good the boss changes that were passed over during the opening.
    IsWaitStartEffect = false;
    PassiveSkillBossChangeStatusAllCheck();
    for (const auto& pair : playerManager->AllPairs())
        pair->ShowSkillReadiness();
    // A tutee leaves here, so the speed and auto-battle settings are not applied to him and the
    // lock on the back key is not released by this routine.
    if (TutorialRootController::Tutee())
        co_return;
    ChangeTimeScale();
    ChangeAutoBattle();
    backKeyLock.reset();
}

void BattleMainSceneController::ShowAssistCard() {
    const auto& cards = BattlePrepareController::quest()->deck.cards;
    const auto leader = std::ranges::find_if(cards, [](const auto& card) { return card->leader; });
    // Only the leader's assist is shown. A deck without a leader, or a leader whose assist is
    // missing or has no base info, shows nothing.
    if (leader == cards.end() || !(*leader)->assist || !(*leader)->assist->base_info)
        return;
    if (const auto card = BattleUtil::FindCard((*leader)->assist->base_info->master_id))
        battleUI->ShowAssistCard(card->image_id);
}

// --- Bosses

bool BattleMainSceneController::IsBossAnnounced() const {
    return AnnounceCutInBossBattle->IsActive() || AnnounceCutInBossVertexBattle->IsActive();
}

void BattleMainSceneController::PassiveSkillBossEntryAllCheck() {
    Start(FireBossEntry());
}

engine::Routine BattleMainSceneController::FireBossEntry() {
    // Skills on a boss's entry wait until neither announcement is on the screen; with none showing
    // there is nothing to wait for.
    co_await engine::Until([this] { return !IsBossAnnounced(); });
    FireOnEverybody(PassiveTrigerType::BOSS_ENTRY);
}

void BattleMainSceneController::PassiveSkillBossChangeStatusAllCheck() {
    if (!IsWaitStartEffect)
        FireOnEverybody(PassiveTrigerType::CHANGE_BOSS_STATUS);
}

void BattleMainSceneController::AddBox(int64_t dropBoxType) {
    // Types other than silver and gold are ignored, among them the 0 that RecountBoxes passes for
    // an entry without a box. The count goes up first, so the HUD gets the new total.
    if (dropBoxType == static_cast<int64_t>(N7::Data::DropBoxType::Silver))
        battleUI->UpdateTreasureBoxSilver(++GetSilverBoxCount);
    else if (dropBoxType == static_cast<int64_t>(N7::Data::DropBoxType::Gold))
        battleUI->UpdateTreasureBoxGold(++GetGoldBoxCount);
}

void BattleMainSceneController::RecountBoxes() {
    // Counted from zero, not added to what the fight has shown: with 2 silver boxes seen and 3
    // destroyed entries that carry silver, the result is 3, not 5.
    GetSilverBoxCount = GetGoldBoxCount = 0;
    const auto& quest = *BattlePrepareController::quest();
    for (const auto& boss : quest.multiple_bosses)
        if (GlobalState->WasDestroyed(boss->id))
            AddBox(boss->drop_box_type.value_or(0));
    for (const auto& entry : quest.wave_timelines)
        if (GlobalState->WasDestroyed(entry.id))
            AddBox(entry.drop_box_type.value_or(0));
}

// --- The tutorial

void BattleMainSceneController::FollowTutorial() {
    // One lesson at a time.
    if (tutorialStop || IsSpecialAttackPlaying())
        return;
    // Remembers that an announcement has been seen, since its lesson is due only after it has left
    // the screen, when IsBossAnnounced no longer tells of it.
    bossAnnounceTutoFlg |= IsBossAnnounced();

    // The chain lets one lesson through in a frame, and each waits for the flag of the one before
    // it. The first also waits for the end of the opening.
    if (!battleStartTutoFlg) {
        battleStartTutoFlg = !IsWaitStartEffect && HasNotPassed(TutorialState::Battle);
        if (battleStartTutoFlg)
            ShowTutorialStep(static_cast<int>(TutorialState::Battle));
    } else if (!bossCountTutoFlg) {
        // With a BossSpawnCount of 11 the lesson still waits; at 10 or less it is shown.
        bossCountTutoFlg =
            GlobalState->BossSpawnCount <= KillsBeforeBossLesson && HasNotPassed(TutorialState::Battle1_1);
        if (bossCountTutoFlg)
            ShowTutorialStep(static_cast<int>(TutorialState::Battle1_1));
    } else if (bossAnnounceTutoFlg && !IsBossAnnounced() && HasNotPassed(TutorialState::Battle1_2)) {
        // Taken back before the lesson, or it would return as soon as the clock runs again. A
        // later announcement can raise it once more, as long as the tutorial has not moved past
        // this step.
        bossAnnounceTutoFlg = false;
        ShowTutorialStep(static_cast<int>(TutorialState::Battle1_2));
    }
}

void BattleMainSceneController::ShowTutorialStep(int state) {
    // While this stop is held, FollowTutorial returns early, so no second lesson can open over the
    // first. The callback releases it; WhenAlive ties that callback to the controller, whose
    // member it touches.
    tutorialStop = GameTime::Stop();
    battleUI->ShowTutorial(state, WhenAlive(this, [this] { tutorialStop.Release(); }), LessonDelay);
}

// --- Waiting for the server

void BattleMainSceneController::ShowLoading() {
    // An earlier cover is removed first, so repeated calls do not pile covers up and one
    // HideLoading is enough.
    HideLoading();
    loading = &engine::Instantiate(engine::LoadTemplate(LoadingCover), fieldManager->uiCanvas.get());
}

void BattleMainSceneController::HideLoading() {
    if (loading)
        engine::Destroy(loading);
}

}  // namespace Battle
