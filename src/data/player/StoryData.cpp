/*
 * Links the player's chapters, episodes and stages to their master rows and works out what a stage
 * costs and yields under campaigns. clientEventFlag goes into each master lookup, so it must be
 * set before a row is asked for. The Find methods search the tree by master id, chapter after
 * chapter.
 */
#include "data/player/StoryData.h"

#include <cmath>

#include "app/time/UnixTime.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/rules/Rounding.h"

namespace N7::Data {

Row<MasterChapterData> ChapterData::MasterData() const {
    return MasterDataStore::GetChapterData(master_id, clientEventFlag);
}

bool ChapterData::isPlayback() const {
    if (!clientEventFlag)
        return false;
    const auto master = MasterData();
    // An event with master id 7 and layout_id 3 is a playback; with layout_id 7 or none it isn't.
    return master && master->layout_id && *master->layout_id != master_id;
}

Row<AbstractMasterEpisodeData> EpisodeData::MasterData() const {
    return MasterDataStore::GetEpisodeData(master_id, clientEventFlag);
}

Row<AbstractMasterStageData> StageData::MasterData() const {
    return MasterDataStore::GetStageData(master_id, clientEventFlag);
}

int StageData::ExchangePoint() const {
    const auto master = MasterData();
    const float points = master->exchange_point_rate * static_cast<float>(master->stamina_usage);
    // A campaign rate below 1 counts as 1. Campaign rate 1.5, point rate 0.5 and stamina 15 give
    // 1.5 * 7.5 = 11.25, so 12.
    return ToInt(std::ceil(std::max(campaign_exchange_point_rate, 1.0f) * points));
}

bool StageData::CampaignStamina() const {
    // The second of the end itself is already outside the campaign.
    return end_at_stamina_campaign >= 1 && Utils::UnixTime::Now() < end_at_stamina_campaign;
}

int StageData::StaminaUsage() const {
    const auto master = MasterData();
    const int usual = master ? master->stamina_usage : 0;  // the server may know stages that the tables lack
    if (campaign_stamina_rate <= 0 || !CampaignStamina())
        return usual;
    // A rate above 1 can't raise the cost. Half of 15 is 7.5, so 8.
    return ToInt(std::ceil(std::min(campaign_stamina_rate, 1.0f) * static_cast<float>(usual)));
}

engine::Shared<EpisodeNode> StoryData::FindEpisode(int64_t episodeId) const {
    for (const auto& [id, chapter] : Chapters)
        if (const auto found = chapter->Episodes.find(episodeId); found != chapter->Episodes.end())
            return found->second;
    return {};
}

engine::Shared<StageNode> StoryData::FindStage(int64_t stageId) const {
    for (const auto& [id, chapter] : Chapters)
        for (const auto& [episodeId, episode] : chapter->Episodes)
            if (const auto found = episode->Stages.find(stageId); found != episode->Stages.end())
                return found->second;
    return {};
}

}  // namespace N7::Data
