/*
 * Builds one page of missions from a template. SetCategory must come before CreateMissions, since
 * the rows are given the category that it stored. A click on a row's button is sent on through
 * selected, with the mission it belongs to.
 */
#include "features/missions/MissionBoxView.h"

#include "app/text/TextIds.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7::Mission {

COMPONENT(MissionBoxView)

MissionBoxView& MissionBoxView::Create(engine::Node& parent) {
    return *engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Mission/MissionBox"), &parent)
                .Get<MissionBoxView>();
}

void MissionBoxView::SetCategory(MissionCategory wanted) {
    using Utils::TextData;
    category = wanted;
    const bool isDaily = category == MissionCategory::Daily;
    node->name = isDaily ? "Daily" : "Normal";
    titleText->text = TextData::Get(isDaily ? TextData::IDs::Mission_Daily : TextData::IDs::Mission).text;
    // Other pages get their picture from IsBeginnerComplete.
    if (isDaily)
        titleImage->sprite = dailyMissionImage;
}

void MissionBoxView::CreateMissions(const Missions& missions) {
    // Only the copies made earlier are destroyed; the original row has the same parent and must
    // survive.
    for (const auto& old : std::exchange(nodes, {}))
        engine::Destroy(old->node);
    std::vector<MissionData> ordered;
    for (const auto& [key, mission] : missions)
        ordered.push_back(mission);
    // False sorts before true: completed and unreported is (false, false), open is (false, true),
    // reported is (true, ...).
    std::ranges::stable_sort(
        ordered, {}, [](const MissionData& one) { return std::pair(one.reported, !one.Completed()); });
    for (const MissionData& mission : ordered) {
        MissionNodeView* const made = Instantiate(row, row->node->Parent());
        made->node->SetActive(true);
        made->SetData(mission, category);
        // The mission is captured by value, as the sorted list ends with this method.
        made->ReceiveBtn().Clicked().Subscribe(made, [this, mission] { selected.Send(mission); });
        nodes.emplace_back(made);
    }
}

void MissionBoxView::UpdateArchivement(const ArchivementData& reached) {
    constexpr float barWidth = 1000;
    numArchivement->text = std::to_string(reached.achievement_count);
    const auto least = static_cast<float>(reached.min_progress),
               most = static_cast<float>(reached.max_progress);
    progressBar->SetValue(0);
    // An empty range would divide by zero below. The bar stays at 0 and the marks are left alone.
    if (least == most)
        return;
    progressBar->Progress(least, most, static_cast<float>(reached.achievement_count), 0.5f);
    while (!archivementPoints->Children().empty())
        engine::Destroy(archivementPoints->Children().front());
    for (const int32_t count : reached.target_achievement_counts) {
        engine::Node& made = engine::Instantiate(*marker, archivementPoints.get());
        made.SetActive(true);
        made.GetInChildren<engine::Text>()->text = std::to_string(count);
        // From 10 to 60, a milestone at 35 stands at 1000 / 50 * 25 = 500, the middle of the bar.
        made.SetPosition({barWidth / (most - least) * (static_cast<float>(count) - least), 0, 0});
    }
}

}  // namespace N7::Mission
