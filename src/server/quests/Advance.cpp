/*
 * Works out what a victory earns and records how far the player has come. StarsFor turns the
 * battle report into a number of stars, and Advance stores it and gives the rewards that the stage
 * had not yet paid, by comparing the progress before and after. Event points take a path of their
 * own: a hook on given items pays the rewards whose threshold was just crossed. ResultOn gathers
 * the descriptions for the reply, so it belongs after Advance if they are to show the new state.
 */
#include "server/quests/Advance.h"

#include "data/master/EventTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/StageRewards.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"

using namespace N7::Data;

namespace server {
namespace {

// Coins and points have an id in the tables only so that they are shown. A reward that the tables lack is
// none: it must not cost the victory.
Item ItemOf(const StageReward& reward) {
    const Item item{reward.category, reward.contentId, reward.quantity};
    return reward.IsEmpty() || !item.Name() ? Item{} : item;
}

void GiveAll(Call& call, const StageRewards& rewards) {
    for (const StageReward& reward : rewards)
        Give(call, ItemOf(reward));
}

std::vector<BattleResultScoreRewards> GiveForStars(Call& call, const AbstractMasterStageData& stage,
                                                   int32_t from, int32_t to) {
    std::vector<BattleResultScoreRewards> told;
    // Stars count from 1 and the rewards from 0. Going from 1 star to 3 pays stars 2 and 3, at
    // places 1 and 2; with no new star the loop does nothing.
    for (int32_t star = from + 1; star <= to; ++star) {
        const StageReward reward = ScoreRewardsOf(stage)[star - 1];
        const Item item = ItemOf(reward);
        if (item == Item{})
            continue;
        Give(call, item);
        told.push_back({{.item_category = reward.category,
                         .item_master_id = reward.contentId,
                         .quantity = reward.quantity},
                        star});
    }
    // Missions read earned stars from Progress, so Advance must have stored them before this is
    // told.
    Did(call, Deed::EarnStar, to - from, stage.id);
    return told;
}

// Nothing on the way tells of them; for a card or a charm, the badge of the presents does.
void GiveForPoints(Call& call, const Item& reward) {
    if (!reward.Name())
        return;
    if (reward.category == ItemCategory::Card || reward.category == ItemCategory::Accessory)
        SendPresent(call, reward, "イベントポイントの達成報酬です。");
    else
        Give(call, reward);
}

// Event points are held under the id of their chapter, however they came. They and their rewards begin anew
// with each season.
void GiveForEventPoints(Call& call, const Item& item) {
    if (item.category != ItemCategory::StackEventPoint)
        return;
    // No valid points before this gift means that a new count begins: what is held is replaced by
    // the gift alone, so that leftovers do not count towards the rewards.
    if (EventPointsOf(call, item.id) == 0)
        call.player->items[item.category][item.id] = static_cast<int32_t>(item.quantity);
    call.player->Part<Progress>().pointsEnd[item.id] = DescribeChapter(call, item.id).end_at;
    // The gift is already part of what is held, so the count before it is found by subtraction.
    // With 120 held after a gift of 30, thresholds above 90 and up to 120 pay; one at exactly 90
    // was paid earlier.
    const int64_t now = Held(*call.player, item), before = now - item.quantity;
    for (const auto& reward : MasterDataStore::GetStackPointEventRewards())
        if (reward->stack_point_event_id == item.id && before < reward->need_point &&
            reward->need_point <= now)
            GiveForPoints(call, Item{reward->item_category(), reward->content_id, reward->quantity});
}
const OnGiven eventPoints{GiveForEventPoints};

}  // namespace

std::vector<BattleResultScoreRewards> Advance(Call& call, int64_t stageId, int32_t stars) {
    const auto stage = MasterDataStore::GetStageData(stageId, true);
    Progress& progress = call.player->Part<Progress>();
    // Must be a copy taken before the change: through the reference, the first clear and the last
    // missing star could no longer be told from a repeat.
    const Progress before = progress;
    // A poorer victory never lowers the stars already held.
    progress.stars[stageId] = std::max(stars, before.StarsOf(stageId));

    if (!before.HasCleared(stageId))
        GiveAll(call, FinishedRewardsOf(*stage));
    const auto mastered = [&](const Progress& state) {
        return state.HasMastered(stage->episode_id, stage->difficulty);
    };
    // Pays only at the step from not mastered to mastered, so playing the stage again later brings
    // nothing here.
    if (!mastered(before) && mastered(progress))
        GiveAll(call, AllStarsRewardsOf(*stage));
    NoteWhatIsOpen(call);
    return GiveForStars(call, *stage, before.StarsOf(stageId), stars);
}

// Goes through the stages with noted stars and skips those that the tables no longer have. Only
// the story categories are given again; the other rewards of a first clear are not repeated.
void CatchUpStories(Call& call) {
    for (const auto& [id, stars] : call.player->Part<Progress>().stars)
        if (const auto stage = MasterDataStore::GetStageData(id, true))
            for (const StageReward& reward : FinishedRewardsOf(*stage))
                if (reward.category == ItemCategory::AdventureBook ||
                    reward.category == ItemCategory::BundleAdventureBook)
                    Give(call, ItemOf(reward));
}

// Goals add up over several victories and are never unset, so the result runs from 1 to 3 and does
// not fall. A victory in time but with injuries gives 2; a later slow one without injuries gives
// 3.
int32_t StarsFor(Call& call, int64_t stageId, const BattleResultData& report) {
    Goals& goals = call.player->Part<Progress>().goals[stageId];
    goals.inTime |= report.finished_score_speed;
    goals.unhurt |= report.finished_score_no_injury;
    return 1 + goals.inTime + goals.unhurt;
}

// Stages that use weekday stamina bring none, whatever their description says.
int32_t ExchangePointsFor(const Call& call, int64_t stageId) {
    return UsesWeekdayStamina(stageId) ? 0 : DescribeStage(call, stageId).ExchangePoint();
}

N7::Entities::QuestResult ResultOn(const Call& call, int64_t stageId, QuestTransactionBattleInfo info) {
    const auto stage = MasterDataStore::GetStageData(stageId, true);
    return {DescribeChapter(call, stage->chapter_id), DescribeEpisode(call, stage->episode_id),
            DescribeStage(call, stageId), engine::MakeShared<QuestTransactionBattleInfo>(std::move(info))};
}

}  // namespace server
