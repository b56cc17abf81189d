/*
 * Gathers the numbered reward columns of master rows into sets of three, so that callers need not
 * know the column names. Score and finish rewards stand on the stage row itself, while the rewards
 * for all stars come from a separate row looked up for the stage's episode and difficulty. The
 * three rewards keep the order of their columns, and none is dropped, whatever its quantity.
 */
#include "data/rules/StageRewards.h"

#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"

namespace N7::Data {
namespace {

// The category is cast without a check, so a number that has no enumerator is passed on as it is.
StageReward RewardOf(int64_t contentId, int32_t category, int32_t quantity) {
    return {contentId, static_cast<ItemCategory>(category), quantity};
}

}  // namespace

StageRewards ScoreRewardsOf(const AbstractMasterStageData& stage) {
    return {RewardOf(stage.score_reward_1_content_id, stage.score_reward_1_item_category_id,
                     stage.score_reward_1_quantity),
            RewardOf(stage.score_reward_2_content_id, stage.score_reward_2_item_category_id,
                     stage.score_reward_2_quantity),
            RewardOf(stage.score_reward_3_content_id, stage.score_reward_3_item_category_id,
                     stage.score_reward_3_quantity)};
}

StageRewards FinishedRewardsOf(const AbstractMasterStageData& stage) {
    return {RewardOf(stage.finished_reward_1_content_id, stage.finished_reward_1_item_category_id,
                     stage.finished_reward_1_quantity),
            RewardOf(stage.finished_reward_2_content_id, stage.finished_reward_2_item_category_id,
                     stage.finished_reward_2_quantity),
            RewardOf(stage.finished_reward_3_content_id, stage.finished_reward_3_item_category_id,
                     stage.finished_reward_3_quantity)};
}

// The lookup uses the episode, the difficulty and whether the stage is in the event tree, so
// stages that agree in all three share these rewards.
StageRewards AllStarsRewardsOf(const AbstractMasterStageData& stage) {
    const auto row =
        MasterDataStore::GetChapterDifficult(stage.episode_id, stage.difficulty, stage.InEventTree());
    // Without a row the caller gets a default set, not an error.
    if (!row)
        return {};
    return {RewardOf(row->score_completed_reward_1_content_id, row->score_completed_reward_1_item_category_id,
                     row->score_completed_reward_1_quantity),
            RewardOf(row->score_completed_reward_2_content_id, row->score_completed_reward_2_item_category_id,
                     row->score_completed_reward_2_quantity),
            RewardOf(row->score_completed_reward_3_content_id, row->score_completed_reward_3_item_category_id,
                     row->score_completed_reward_3_quantity)};
}

}  // namespace N7::Data
