#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/Node.h"
#include "engine/scene/Streams.h"
#include "features/missions/MissionNodeView.h"
#include "ui/widgets/BaseProgressBar.h"

namespace N7::Mission {

// The page of one kind of missions: their rows below the bar of how many were reported.
class MissionBoxView : public engine::Component {
public:
    engine::Ref<MissionNodeView> row;  // the original
    engine::Ref<View::BaseProgressBar> progressBar;
    engine::Ref<engine::Text> numArchivement, titleText;
    engine::Ref<engine::Node> marker;  // the original of a milestone
    engine::Ref<engine::Node> archivementPoints;
    engine::Ref<engine::Image> titleImage;
    engine::Sprite beginnerImage, advanceImage, dailyMissionImage;
    MEMBERS(MissionBoxView, Component,
            required(row, progressBar, numArchivement, titleText, marker, archivementPoints, titleImage),
            beginnerImage, advanceImage, dailyMissionImage)

    static MissionBoxView& Create(engine::Node& parent);

    void SetCategory(MissionCategory wanted);
    void IsBeginnerComplete(bool complete) { titleImage->sprite = complete ? advanceImage : beginnerImage; }
    // Those to report first, then the open ones, then the reported.
    void CreateMissions(const Missions& missions);
    void UpdateArchivement(const ArchivementData& reached);
    engine::Stream<MissionData> Selected() const { return selected; }

private:
    MissionCategory category = MissionCategory::Normal;
    std::vector<engine::Ref<MissionNodeView>> nodes;
    engine::Subject<MissionData> selected;
};

}  // namespace N7::Mission
