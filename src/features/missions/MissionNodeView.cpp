/*
 * Fills the row of a mission and the line of a reward in the report dialog. Both use Show, which
 * puts the picture in place and returns the text to go with it.
 */
#include "features/missions/MissionNodeView.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "data/master/IfKnown.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/scene/Node.h"
#include "features/common/CreateThumbnail.h"

namespace N7::Mission {

COMPONENT(MissionNodeView)
COMPONENT(MissionRewardReport)

namespace {

using Data::ItemCategory;
using Utils::TextData;

std::string TitleName(int64_t id) {
    return Data::IfKnown([&] { return Data::OrEmpty(Data::MasterDataStore::GetRecordTitleData(id)->name); });
}

// Puts its picture there, and gives its name and number.
std::string Show(const MissionReward& reward, engine::Node& place) {
    std::string name = CreateThumbnail(reward.item_category, reward.item_master_id, &place).name;
    // For a title, its own name from the tables is added to the thumbnail's.
    if (reward.item_category == ItemCategory::RecordTitle)
        name += " " + TitleName(reward.item_master_id);
    return Format("{0}x{1}", name, reward.quantity);
}

}  // namespace

void MissionNodeView::SetData(const MissionData& mission, MissionCategory category) {
    missionData = mission;
    lblDesc->text = mission.title;
    lblCount->text = std::to_string(mission.rank);
    lblCountBase->SetActive(category == MissionCategory::Normal);
    barGauge->SetMaxValue(mission.max_progress);
    barGauge->SetValue(mission.progress);

    const bool isDone = mission.Completed() && mission.reported;
    stamp->SetActive(isDone);
    // The claim button stays after the report, but greyed out and with another text. The try
    // button takes its place while the mission is open, and only if there is a screen to go to.
    // ReceiveBtn picks between the two by the same test.
    claimButton->node->SetActive(mission.Completed());
    claimButton->interactable = !isDone;
    claimButton->node->GetInChildren<engine::Text>(true)->text =
        TextData::Get(isDone ? TextData::IDs::Mission_Reported : TextData::IDs::Mission_Report).text;
    tryButton->node->SetActive(!mission.Completed() && !mission.transition_screen_kind.empty());

    // Without rewards the text and icon keep what the template gave them.
    if (mission.rewards.empty())
        return;
    const MissionReward& first = mission.rewards.front();
    lblReward->text = Show(first, *icon);
    // The shift starts from the present position, so a second call would move the icon by another
    // 10.
    if (first.item_category == ItemCategory::Card || first.item_category == ItemCategory::Accessory)
        icon->SetAt(icon->At() - engine::Vec2{0, 10});
}

void MissionRewardReport::SetItemData(const MissionReward& reward) {
    txtReward->text = Show(reward, *iconReward);
}

}  // namespace N7::Mission
