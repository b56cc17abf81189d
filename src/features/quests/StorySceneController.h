#pragma once

#include "engine/draw/Sprite.h"
#include "features/quests/QuestSession.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"

// The screen of the chapters. Its statics are the steps on the road of a quest; what they remember is in the
// QuestSession. The routines keep the screen Busy; after a failure the player is told, and the routine that
// awaits one ends.
class StorySceneController : public GlobalNavSceneRootController, public N7::Scene::ICacheable {
public:
    using Action = std::function<void()>;

    // --- The player's progress, into the DataStore
    // The chapters. What was read some minutes ago is dropped first.
    static engine::Routine LoadStages();
    // The episodes of a chapter that has none yet, and the price of weekday stamina.
    static engine::Routine LoadChapters(int64_t Id);
    static engine::Routine LoadWeekdayPrice();
    static engine::Routine LoadStagesOf(engine::Shared<N7::Data::ChapterNode> chapter);
    // With any `currentEpisodeID`, the episodes of all chapters too.
    static engine::Routine RefreshStagesAndChapters(std::optional<int64_t> currentEpisodeID,
                                                    bool refreshChapter);

    // Behind the player's back.

    // --- Into a battle
    // The last question; after a yes the chosen stage begins, with its story unless that is skipped.
    static void OnReadyToAttack(bool scenarioSkip, Action cancel);
    // Whether a battle that was never ended may be given up.
    static void OnReadyToOverwrite(Action sucess, Action cancel);
    static void ChangeToBattle();
    static void OnReturnFromBattle();

    // --- Into a story, and on to `prevNextScene`
    static void LoadADVScene(const std::string& scenarioID, const std::string& prevNextScene);
    static void LoadSceneSingle(const std::string& scenePath, std::any param = {}, bool addHistory = false,
                                bool isAppendScene = false);
    // The chosen stage, which has no battle: up to its story, and after it up to the result.
    static engine::Routine DailyQuestStart();
    static engine::Routine DailyEndQuest();

    static engine::Sprite GetSprite(int64_t spriteId, bool isEvent);

    MEMBERS(StorySceneController, GlobalNavSceneRootController)
    ACTIONS(SkipBattleDebug)

    // Developers win a stage without fighting.
    void SkipBattleDebug(int id) { Start(SkipBattle(id)); }

    std::string OwnScene() const override;
    // `data`: the name of a ChapterType, as a std::string.
    void OnLoaded(const std::any& data) override;
    void OnStart() override;
    N7::Scene::CacheObject Cache() override;
    void OnRestore(const N7::Scene::CacheObject& cache) override;
    // What the screen was last restored from; none when it began afresh.
    const std::optional<N7::Scene::CacheObject>& PrevCache() const { return prevCache; }

private:
    static engine::Routine AskToAttack(bool scenarioSkip, Action cancel);
    static engine::Routine BattleTransition();
    engine::Routine SkipBattle(int64_t id);

    std::optional<N7::Scene::CacheObject> prevCache;
};
