/*
 * Lists the rewards of an event and slides to the last one reached. SetUp turns the rewards into
 * rows, gives them to the recycling scroll view with `rewardNode` as the pattern, and then moves
 * the content; the view fills its rows through SetData. The rewards must come in ascending order
 * of their points.
 */
#include "features/quests/event/RewardListView.h"

#include "app/text/Format.h"
#include "assets/ResourceUtil.h"
#include "data/rules/GameConstants.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "features/common/CreateThumbnail.h"

namespace N7::Event {

COMPONENT(RewardNodeView)
COMPONENT(RewardListView)

namespace {

// A limit for the label alone; rows are compared with the full points.
constexpr int64_t MostPointsShown = 99'999'999;
constexpr float RowHeight = 137, Lead = 155;  // the rows begin below a hint

}  // namespace

void RewardNodeView::SetData(const RewardRow& row) {
    const RewardData& reward = row.reward;
    // Rows are reused for other rewards, so the old thumbnail has to go first or pictures would
    // pile up.
    if (thumbnail)
        Destroy(thumbnail);
    const Thumbnail shown =
        CreateThumbnail(reward.ContentTypeToItemCategory(), reward.content_id, thumbBase.get());
    thumbnail = shown.node;
    rewardName->text = Utils::ResourceUtil::GetItemName(shown.record.get());
    needPoint->text = ToText(reward.need_point, "N0");
    quantity->text = ToText(reward.quantity, "N0");
    receivedStamp->SetActive(row.isReceived);
    // The other branch restores the colour, as a reused row may still be orange.
    itemCommonBoard->beltImage->color = nameLine->color =
        reward.pick_up > 0 ? Data::ColorPreset::Orange : initializeColor;
}

void RewardListView::SetUp(int64_t points, const std::vector<RewardData>& rewards) {
    stackPointLabel->text = ToText(std::min(points, MostPointsShown), "N0");
    std::vector<RewardRow> rows;
    for (const RewardData& reward : rewards)
        rows.push_back({reward, points >= reward.need_point});
    scrollview->Setup(std::move(rows), *rewardNode);
    // Comes after Setup, because the slide depends on the height of the content.
    MoveContent(GetRewardIndex(points, rewards));
}

int RewardListView::GetRewardIndex(int64_t points, const std::vector<RewardData>& rewards) {
    // Covers the case where the search below would find no higher goal.
    if (!rewards.empty() && points >= rewards.back().need_point)
        return static_cast<int>(rewards.size()) - 1;
    const auto next =
        std::ranges::find_if(rewards, [&](const auto& reward) { return reward.need_point > points; });
    // Steps back from the first goal still ahead: with goals at 100, 300 and 500, 350 points find
    // index 2 and give 1. No goal reached, or an empty list, gives 0.
    return std::max(static_cast<int>(next - rewards.begin()) - 1, 0);
}

// That row comes to stand at the top, and the next goals below it.
void RewardListView::MoveContent(int index) {
    if (index == 0)
        return;
    const auto& content = scrollview->scrollRect->content;
    const float row = static_cast<float>(index);
    // How far the content can scroll; 0 when it is shorter than the view.
    const float room = std::max(std::trunc(content->Size().y - scrollview->node->Size().y), 0.0f);
    // Row 3 lies at 3 * 137 + 155 = 566, unless the content ends sooner, and takes 0.83 seconds.
    // Farther rows take slightly longer.
    SlideYTo(content, std::min(row * RowHeight + Lead, room), row * 0.01f + 0.8f)
        .With(engine::Ease::InOutQuart);
}

}  // namespace N7::Event
