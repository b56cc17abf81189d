/*
 * Fills one box of missions for each category and keeps the tabs in step with them. Each SetData
 * goes through Draw, which makes the box on first need, refills its rows and notes whether a
 * completed mission is still unreported; UpdateToggleBadge then passes titles and badges on to the
 * tabs. Tabs and boxes are matched by position alone. A tap on a mission leaves through the
 * selected stream, together with its category.
 */
#include "features/missions/MissionPageView.h"

#include "ui/widgets/N7Toggle.h"

namespace N7::Mission {

COMPONENT(MissionPageView)

void MissionPageView::OnCreate() {
    MissionPageScroll->CalculateAsObservable().Subscribe(this, [this] { UpdateToggleBadge(); });
}

void MissionPageView::SetData(const DailyMissionListEntity& daily) {
    Draw(MissionCategory::Daily, daily.missions, daily.achievement_count_reward);
}

void MissionPageView::SetData(const MissionListEntity& normal) {
    guide->SetActive(!normal.beginner_complete);
    if (auto* box = Draw(MissionCategory::Normal, normal.missions, normal.achievement_count_reward))
        box->IsBeginnerComplete(normal.beginner_complete);
}

MissionBoxView* MissionPageView::Draw(MissionCategory category, const Missions& missions,
                                      const ArchivementData& reached) {
    if (missions.empty() && !missionBoxes.contains(category))
        return nullptr;
    Box& box = missionBoxes[category];
    if (!box.view)
        box.view = &CreateView(category);
    box.view->CreateMissions(missions);
    box.view->UpdateArchivement(reached);
    // A mission that was reported already no longer lights the badge.
    box.hasReport = std::ranges::any_of(
        missions, [](const auto& entry) { return entry.second.Completed() && !entry.second.reported; });
    UpdateToggleBadge();
    return box.view.get();
}

MissionBoxView& MissionPageView::CreateView(MissionCategory category) {
    MissionBoxView& view =
        MissionBoxView::Create(*MissionPageScroll->node->Get<engine::ScrollView>()->content);
    view.SetCategory(category);
    view.Selected().Subscribe(this, [this, category](const MissionData& mission) {
        selected.Send({category, mission});
    });
    return view;
}

void MissionPageView::UpdateToggleBadge() {
    auto box = missionBoxes.begin();
    // With three tabs and two boxes, the first two tabs take the titles of the boxes in turn and
    // the third is hidden.
    for (N7Toggle* tab : MissionPageScroll->node->GetAllInChildren<N7Toggle>(true)) {
        tab->node->SetActive(box != missionBoxes.end());  // the first one is there before any missions
        if (box == missionBoxes.end())
            continue;
        const auto& [view, hasReport] = box++->second;
        tab->SetLabelText(view->titleText->text);
        tab->badge->SetActive(hasReport);
    }
}

}  // namespace N7::Mission
