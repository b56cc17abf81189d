#include "debug/StageSheet.h"

#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/BattleData.h"
#include "data/player/DataStore.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"
#include "screens/SceneTransfer.h"

using namespace N7::Data;

COMPONENT(StageSheet)

void StageSheet::Fight(int64_t stageId, bool isEvent) {
    const int64_t chapterId = MasterDataStore::GetStageData(stageId, isEvent)->chapter_id;
    auto& chapter = DataStore::StoryData().Chapters[chapterId];
    if (!chapter)
        chapter =
            engine::MakeShared<ChapterNode>(ChapterData{.master_id = chapterId, .clientEventFlag = isEvent});
    DataStore::TheBattleData() = {.quest = {.master_id = stageId, .clientEventFlag = isEvent}};
    N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene");
}

engine::Routine StageSheet::OpenAndFight(int64_t stageId, bool isEvent) {
    const N7::Entities::SkippedBattleRequest stage{stageId};
    co_await AskPost<N7::Entities::BattlePrepareEntity>(stage);
    Fight(stageId, isEvent);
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
    offer.Clicked().Subscribe(this, [=, this] { Start(OpenAndFight(stageId, isEvent)); });
}
