#pragma once

#include "features/missions/MissionBoxView.h"
#include "screens/BaseView.h"
#include "ui/lists/PageScroll.h"

namespace N7::Mission {

// The boxes of missions side by side, with a tab for each, in the order in which they were first asked for.
class MissionPageView : public View::BaseView {
public:
    engine::Ref<PageScroll> MissionPageScroll;
    engine::Ref<engine::Node> guide;  // to the missions that come after those of beginners
    MEMBERS(MissionPageView, BaseView, required(MissionPageScroll, guide))

    // A box is not made for an empty list; one that is there loses its rows.
    void SetData(const DailyMissionListEntity& daily);
    void SetData(const MissionListEntity& normal);
    engine::Stream<std::tuple<MissionCategory, MissionData>> Selected() const { return selected; }

    void OnCreate() override;

private:
    struct Box {
        engine::Ref<MissionBoxView> view;
        bool hasReport = false;
    };

    MissionBoxView* Draw(MissionCategory category, const Missions& missions, const ArchivementData& reached);
    MissionBoxView& CreateView(MissionCategory category);
    void UpdateToggleBadge();

    engine::OrderedMap<MissionCategory, Box> missionBoxes;
    engine::Subject<std::tuple<MissionCategory, MissionData>> selected;
};

}  // namespace N7::Mission
