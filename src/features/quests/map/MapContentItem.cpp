/*
 * Builds one page of the map from an episode's progress. Setup first works out which difficulties
 * are open, then walks the stage line of the chosen one and has Place create an item for each
 * stage, adding up its stars. The line of text appears only when no stage was placed. The star
 * totals and the list grow with each placed stage and are not reset here, so a page is set up
 * once.
 */
#include "features/quests/map/MapContentItem.h"

#include "app/text/TextIds.h"

using namespace N7::Data;
using namespace N7::Story;
using N7::Utils::TextData;

COMPONENT(MapContentItem)

namespace {

constexpr float GridCell = 37.5f;
constexpr engine::Vec2 StageComponentOffsetForLine{100, -100};

// The server opens the first stage of a difficulty with all stars of the one before, and keeps it open.
std::array<bool, MapContentItem::Difficulties> OpenDifficulties(const EpisodeNode& episode) {
    // Only the first difficulty starts as open; another one opens as soon as any of its stages is
    // unlocked.
    std::array<bool, MapContentItem::Difficulties> open{true};
    for (const auto& [id, node] : episode.Stages) {
        // Stages without a master row, or with a difficulty beyond the array, are passed over
        // before the index is used.
        const auto master = node->Data.MasterData();
        if (master && master->difficulty < MapContentItem::Difficulties)
            open[master->difficulty] |= !node->Data.locked;
    }
    return open;
}

}  // namespace

std::string MapContentItem::WhatOpens(const AbstractMasterEpisodeData& episode, int difficulty) {
    return TextData::Get(LineOf(episode, difficulty).empty() ? TextData::IDs::Stage_Episord_NoRelease
                                                             : TextData::IDs::Stage_Episord_Unlock)
        .text;
}

void MapContentItem::Setup(const EpisodeNode& episode, int difficulty, int64_t layoutId, const Tap& tap) {
    difficultyButtonFlag = OpenDifficulties(episode);
    for (const StageRow& stage : LineOf(*episode.Data.MasterData(), difficulty)) {
        // Stops at the first stage without progress, so the page shows an unbroken beginning of
        // the line.
        if (!difficultyButtonFlag.at(difficulty) || !episode.Stages.contains(stage->id))
            break;
        Place(episode.Stages.at(stage->id)->Data, layoutId, tap);
    }
    text->text = WhatOpens(*episode.Data.MasterData(), difficulty);
    text->node->Parent()->SetActive(stages.empty());
}

void MapContentItem::Place(const StageData& stage, int64_t layoutId, const Tap& tap) {
    const StageRow master = stage.MasterData();
    currentStar += stage.StarCount();
    totalStar += PossibleStars(*master);

    QuestComponent& item = QuestComponent::CreateItem(*node);
    const StageRow next =
        FindNextQuestInLinkFirstOrDefault(*master, {{}, master->difficulty, master->chapter_id});
    item.SetupWithData(stage, next ? next->id : 0, layoutId, false);
    const engine::Vec2 cell = master->Position();
    // Cells count downwards while the node's y grows upwards: cell (2, 1) lands at (175, -137.5)
    // from the grid's origin.
    item.node->SetAt(gridItem->At() + engine::Vec2{cell.x, -cell.y} * GridCell + StageComponentOffsetForLine);
    // The handler keeps its own copies of the callback and the stage, since both references end
    // with this call.
    item.background->Clicked().ThrottleFirst(1).Subscribe(&item, [tap, stage] { tap(stage); });
    stages.emplace_back(&item);
}
