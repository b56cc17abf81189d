/*
 * Shows one reward as a closed box that opens to reveal the item. SetData prepares both sides and
 * closes the box; Play opens it after a short animation, and Skip opens it at once.
 */
#include "features/club/RewardItemView.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "engine/scene/Streams.h"
#include "features/common/CreateThumbnail.h"

namespace N7::ClubWorking {

using Data::ItemCategory;

namespace {
constexpr double SecondsToOpen = 0.5;
constexpr auto OpeningCue = "system_se_027";
}  // namespace

COMPONENT(RewardItemView)

void RewardItemView::SetData(const Data::ClubWorkingRewardItemData& item) {
    const ItemCategory kind = item.item_category;
    // These two kinds show no number. For the others the pattern groups digits: 1234 becomes
    // 1,234.
    const bool isCounted = kind != ItemCategory::BuffItem && kind != ItemCategory::InstantStaminaItem;
    stackText->text = isCounted ? Format("{0:#,0}", item.quantity) : "";
    CreateThumbnail(kind, item.item_master_id, itemContainer.get());
    if (kind == ItemCategory::Card || kind == ItemCategory::Accessory)
        itemContainer->SetPosition({0, -16, 0});
    blackBox->SetActive(item.IsBlackTreatureBox());
    silverBox->SetActive(item.IsSliverTreatureBox());
    goldBox->SetActive(item.IsGoldTreatureBox());
    SetOpen(false);
}

void RewardItemView::Play() {
    dropOpenAnime->SetActive(true);
    Sound::Conductor::PlaySE(OpeningCue);
    // The swap waits until the animation has run for half a second. If Skip comes in between, the
    // timer merely opens an open box again.
    engine::RealTimer(SecondsToOpen).Subscribe(this, [this] { SetOpen(true); });
}

void RewardItemView::Skip() {
    dropOpenAnime->SetActive(false);
    SetOpen(true);
}

void RewardItemView::SetOpen(bool open) {
    // Content and box exclude each other, so one flag drives all three nodes.
    stackText->node->SetActive(open);
    itemContainer->SetActive(open);
    treasureRoot->SetActive(!open);
}

}  // namespace N7::ClubWorking
