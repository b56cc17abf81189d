/*
 * Turns two lists of stage ids into buttons. A press posts the skipped-battle request for the
 * stage, refreshes the story's stages and chapters, and then passes through Choose to the next
 * scene. Choose is the step shared with other screens: it fills the sortie record and the quest
 * session, so it has to run before a scene that reads them is loaded. Fight takes the same way
 * without the request or the refresh.
 */
#include "debug/StageSheet.h"

#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryProgress.h"
#include "screens/SceneTransfer.h"

using namespace N7::Data;

COMPONENT(StageSheet)

void StageSheet::Choose(int64_t stageId, bool isEvent) {
    const StageData stage{.id = stageId, .master_id = stageId, .clientEventFlag = isEvent};
    const auto row = stage.MasterData();
    // Returns before the session is touched, so the selected chapter and its type keep what an
    // earlier choice left there.
    if (!row)
        return SortieRecord::Choose(stage);
    SortieRecord::Choose(stage, {.master_id = row->episode_id, .clientEventFlag = isEvent},
                         {.master_id = row->chapter_id, .clientEventFlag = isEvent});
    auto& chapter = DataStore::StoryData().Chapters[row->chapter_id];
    // A chapter already in the map is kept. A new one is built from the battle data's stage field,
    // which holds the chapter, so the sortie must be recorded first.
    if (!chapter)
        chapter = engine::MakeShared<ChapterNode>(DataStore::TheBattleData().stage);
    QuestSession::SelectedChapterId() = row->chapter_id;
    QuestSession::Get().CurrentChapterType = isEvent ? ChapterType::Event : ChapterType::Scenario;
}

void StageSheet::Fight(int64_t stageId, bool isEvent) {
    Choose(stageId, isEvent);
    N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene");
}

engine::Routine StageSheet::OpenAndGo(int64_t stageId, bool isEvent) {
    const N7::Entities::SkippedBattleRequest stage{stageId};
    // Each wait ends before the next step begins, so the stage is chosen only after the reply and
    // the refresh.
    co_await AskPost<N7::Entities::BattlePrepareEntity>(stage);
    co_await N7::Story::StoryProgress::RefreshStagesAndChapters({}, true);  // for the map afterwards
    Choose(stageId, isEvent);
    N7::Scene::SceneTransfer::LoadSceneSingle(nextScene);
}

void StageSheet::OnStart() {
    for (const int64_t stage : stages)
        Offer(stage, false);
    for (const int64_t stage : eventStages)
        Offer(stage, true);
}

void StageSheet::Offer(int64_t stageId, bool isEvent) {
    engine::Button& offer = *engine::Instantiate(button, button->node->Parent());
    offer.node->SetActive(true);
    offer.node->GetInChildren<engine::Text>()->text = std::to_string(stageId);
    // Copies the id and the flag, because the press comes long after Offer has returned.
    offer.Clicked().Subscribe(this, [=, this] { Start(OpenAndGo(stageId, isEvent)); });
}
