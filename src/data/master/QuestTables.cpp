/*
 * Answers the questions of a story row that need other rows. Each lookup in MasterDataStore passes
 * the row's own tree flag, so the same code serves the story and the events. Release rows link a
 * stage back to the one that opens it, and GetHeader follows these links to the start of an
 * episode.
 */
#include "data/master/QuestTables.h"

#include <set>

#include "app/text/ConvertUtil.h"
#include "data/master/MasterDataStore.h"

namespace N7::Data {

std::optional<int64_t> MasterChapterData::finish_episode_id() const {
    const auto release = MasterDataStore::GetChapterReleaseCondition(id, InEventTree());
    return release ? release->finish_episode_id : std::nullopt;
}

bool MasterChapterData::chapter_hide() const {
    const auto release = MasterDataStore::GetChapterReleaseCondition(id, InEventTree());
    return release && release->chapter_hide;
}

Row<AbstractMasterStageData> AbstractMasterEpisodeData::Header() const {
    if (!start_stage_id)
        return {};
    const auto start = MasterDataStore::FindHeader(id, *start_stage_id, InEventTree());
    const auto header = start ? start->GetHeader(id) : nullptr;
    // A header that belongs to the other tree counts as none.
    return header && header->InEventTree() == InEventTree() ? header : nullptr;
}

engine::Vec2 AbstractMasterStageData::Position() const {
    const std::string& place = OrEmpty(position);
    return place.empty() ? engine::Vec2() : Utils::ConvertUtil::ToVector2(place);
}

int64_t AbstractMasterStageData::FinishStageId() const {
    const auto release = MasterDataStore::GetStageReleaseData(id, InEventTree());
    return release ? release->finish_stage_id : 0;
}

Row<AbstractMasterStageData> AbstractMasterStageData::PrevQuest() const {
    return MasterDataStore::GetStageData(FinishStageId(), InEventTree());
}

Rows<AbstractMasterStageData> AbstractMasterStageData::NextQuest() const {
    return MasterDataStore::FindNextStages(id, InEventTree());
}

Row<AbstractMasterStageData> AbstractMasterStageData::GetHeader(int64_t episodeId) const {
    auto header = MasterDataStore::GetStageData(id, InEventTree());
    std::set<int64_t> visited = {id};  // a chain may close into a ring by mistake
    while (header) {
        const auto previous = header->PrevQuest();
        // With stages 1, 2 and 3 of one episode in a chain, stage 3 steps to 2 and then 1, and
        // stops there because 1 has no predecessor or one in another episode.
        if (!previous || previous->episode_id != episodeId || !visited.insert(previous->id).second)
            break;
        header = previous;
    }
    return header;
}

std::optional<std::vector<int32_t>> MasterBattleLimitEntries::GetEnableId() const {
    // Absent and empty text both give no list, while text that cannot be read throws.
    if (OrEmpty(enable_id).empty())
        return {};
    std::vector<int32_t> ids;
    if (!engine::ReadText(ids, *enable_id))
        throw engine::DataError("\"" + *enable_id + "\" is no list of characters");
    return ids;
}

}  // namespace N7::Data
