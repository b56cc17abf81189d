/*
 * Carries a sortie from the choice on the map to the telling of its result, by static steps that
 * change one global record. Choose starts a fresh battle, so party and supporter come after it;
 * Begin or Resume ties it to the server's transaction. Win stores the result, End drops the battle
 * unless a result is waiting, and Tell hands that result over once.
 */
#include "data/player/SortieRecord.h"

#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "engine/scene/World.h"

namespace N7::Data {
namespace {

engine::Global<SortieRecord> record;

// The server doesn't know from which tree a result is; the chosen stage does.
void UpdateResetClientFlag(StoryResultData& result, const BattleData& battle) {
    // The fields of BattleData sit one level off: its stage is a chapter, its chapter an episode
    // and its quest a stage.
    result.chapter.clientEventFlag = battle.stage.clientEventFlag;
    result.episode.clientEventFlag = battle.chapter.clientEventFlag;
    if (result.stage)
        result.stage->clientEventFlag = battle.quest.clientEventFlag;
}

std::set<int64_t> OpenStages() {
    std::set<int64_t> open;
    for (const auto& [id, chapter] : DataStore::StoryData().Chapters) {
        // The start stage comes from the master tables, so a chapter without any episodes in the
        // player's tree still adds one. An episode without a start stage adds 0.
        if (const auto first = MasterDataStore::GetEpisodeDataByChapter(id, chapter->Data.clientEventFlag))
            open.insert(first->start_stage_id.value_or(0));
        for (const auto& [episodeId, episode] : chapter->Episodes)
            for (const auto& [stageId, stage] : episode->Stages)
                if (!stage->Data.locked)
                    open.insert(stageId);
    }
    return open;
}

}  // namespace

SortieRecord& SortieRecord::Own() {
    return *record;
}

const SortieRecord& SortieRecord::Get() {
    return Own();
}

int64_t& SortieRecord::SelectedChapterId() {
    return Own().selectedChapterId;
}

void SortieRecord::Choose(StageData stage, EpisodeData episode, ChapterData chapter,
                          std::optional<SelectQuestCache> position) {
    SortieRecord& own = Own();
    // Replaces the whole battle, so the deck, supporter and transaction of the sortie before fall
    // back to their defaults.
    own.battle = {.stage = std::move(chapter), .chapter = std::move(episode), .quest = std::move(stage)};
    own.open = OpenStages();
    own.position = position;
    own.showsStories.reset();
    own.isRematch = false;
}

void SortieRecord::ChooseParty(int64_t deckId) {
    Own().battle.deckId = deckId;
}

void SortieRecord::ChooseSupporter(engine::Shared<FriendPropertyData> supporter) {
    BattleData& battle = Own().battle;
    // Read before the move below empties the pointer; 0 when nobody comes along or the supporter
    // has no leader card.
    battle.supporterId = supporter && supporter->leader_card ? supporter->leader_card->id : 0;
    battle.supporter = std::move(supporter);
}

void SortieRecord::ChooseStories(bool areShown) {
    Own().showsStories = areShown;
}

void SortieRecord::SetOut(bool skipsStories) {
    SortieRecord& own = Own();
    own.skipsStories = skipsStories;
    own.selectedChapterId = own.battle.stage.master_id;
    own.isMapOutdated = true;
}

void SortieRecord::SetOutAgain() {
    Own().isRematch = true;
}

void SortieRecord::Begin(int64_t transactionId, const StageData& stage) {
    SortieRecord& own = Own();
    own.battle.transactionId = transactionId;
    // Worked out once here: StaminaUsage asks the clock, so a later call could give another
    // number.
    own.battle.stamina_usage = stage.StaminaUsage();
    own.isMapOutdated = true;
}

void SortieRecord::Resume(const ContinueData& saved, const Entities::ITransactionUpdate& setUp) {
    SortieRecord& own = Own();
    BattleData& battle = own.battle;
    // Otherwise the game has not been left, and knows the stage as it was before, and the friend.
    if (battle.transactionId != saved.transactionId) {
        battle.quest = setUp.stage;
        battle.supporter = saved.supporter;
        own.position.reset();
    }
    battle.stage = setUp.chapter;
    battle.chapter = setUp.episode;
    battle.deckId = saved.deckId;
    battle.supporterId = saved.supporterId;
    own.skipsStories = saved.showScenario;
    own.selectedChapterId = saved.chapter_id;
    // Must come after the comparison above, since it overwrites the transaction id that tells
    // whether this battle is still in memory.
    Begin(saved.transactionId, setUp.stage);
}

void SortieRecord::Win(StoryResultData result) {
    SortieRecord& own = Own();
    UpdateResetClientFlag(result, own.battle);
    if (own.result)  // of the victory that this was a rematch of
        result.got_free_rare_gacha_right |= own.result->got_free_rare_gacha_right;
    own.result = engine::MakeShared<StoryResultData>(std::move(result));
    ++own.unseenVictories;
}

// Win has to come before End: without a result the battle is emptied, and the stage that was won
// would be lost to the map.
void SortieRecord::End() {
    if (!Own().result)
        Own().battle = {};
}

engine::Shared<StoryResultData> SortieRecord::Tell() {
    return std::exchange(Own().result, {});
}

void SortieRecord::TellMapIsBuilt() {
    Own().unseenVictories = 0;
    Own().isMapOutdated = false;
}

void SortieRecord::Forget() {
    Own() = {};
}

}  // namespace N7::Data
