/*
 * Fills the row of one order and the previews of its reward boxes. OrderView keeps the order it
 * was given, shows either its details or the closing notice, and passes its previews to
 * RewardItemPreview::ShowBoxes. The reward dialog uses the same function, so both places present
 * boxes alike. Each preview is reset before it is filled, as rows and previews can be given new
 * data.
 */
#include "features/club/OrderView.h"

#include "app/MotionUtil.h"
#include "app/text/Format.h"
#include "app/time/TimeUtil.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/MasterDataStore.h"
#include "features/common/CreateThumbnail.h"
#include "ui/dialogs/Dialog.h"

namespace N7::ClubWorking {

using Data::ItemCategory;
using Data::MasterDataStore;
using Data::OrEmpty;
using Utils::ResourceUtil;

namespace {
// Marks below the widest are narrower: the name moves up to them.
constexpr int WidestRarity = 3;
constexpr float MarginPerRarity = -11;
}  // namespace

COMPONENT(RewardItemPreview)
COMPONENT(PreviewOrderRewardDialog)
COMPONENT(OrderView)

void RewardItemPreview::ShowBoxes(const Previews& previews, const Data::MasterClubWorkingOrderData& order) {
    // Runs over the previews, not the boxes: an order with more boxes than previews shows only the
    // first ones.
    for (int place = 0; place < std::ssize(previews); ++place) {
        const auto box = order.GetRewardBox(place);
        previews[place]->node->SetActive(box != nullptr);
        if (box)
            previews[place]->SetData(*box);
    }
}

// Back to the plain background, so nothing of the previous box remains. SetData then switches on
// only what the new category needs.
void RewardItemPreview::Reset() {
    bg->SetActive(true);
    thumb->node->SetActive(false);
    itemContainer->SetActive(false);
    // Counts on Destroy taking the child out of Children() at once; otherwise the loop would not
    // end.
    while (!itemContainer->Children().empty())
        engine::Destroy(itemContainer->Children().back());
}

void RewardItemPreview::SetData(const Data::MasterClubWorkingOrderRewardBoxData& box) {
    Reset();
    questionMask->SetActive(box.has_question == 1);
    switch (const auto category = static_cast<ItemCategory>(box.item_category)) {
        case ItemCategory::None:
            // Nothing more to show: the background from Reset stays.
            break;
        case ItemCategory::Card:
        case ItemCategory::Accessory:
        case ItemCategory::BuffItem:
        case ItemCategory::InstantStaminaItem:
            // These categories get a thumbnail of their own, built inside itemContainer, which
            // takes the place of the background. The default case reuses the fixed thumb instead.
            bg->SetActive(false);
            itemContainer->SetActive(true);
            CreateThumbnail(category, box.item_master_id, itemContainer.get());
            break;
        default:
            thumb->node->SetActive(true);
            thumb->SetData(
                Data::IfKnown([&] { return ResourceUtil::ConvertToMasterData(category, box.item_master_id); }));
    }
    // A preview with itemName also needs rarityIcon, since ShowName uses the icon without testing
    // it.
    if (itemName)
        ShowName(box);
}

void RewardItemPreview::ShowName(const Data::MasterClubWorkingOrderRewardBoxData& box) {
    const auto category = static_cast<ItemCategory>(box.item_category);
    // Off first, because only cards and accessories turn it on again; a box of another kind would
    // otherwise keep the last mark.
    rarityIcon->node->SetActive(false);
    if (category == ItemCategory::Card) {
        const auto card = MasterDataStore::GetCardData(box.item_master_id);
        ShowRarity(ResourceUtil::GetCardRarityIcon(card->IndexRarity()), card->IndexRarity());
        itemName->text = OrEmpty(card->name);
    } else if (category == ItemCategory::Accessory) {
        const auto charm = MasterDataStore::GetAccessoryData(box.item_master_id);
        ShowRarity(ResourceUtil::GetAccessoryRarityIcon(charm->IndexRarity()), charm->IndexRarity());
        itemName->text = OrEmpty(charm->name);
    } else {
        // Other kinds take their words from the box itself, not from the master data of the item.
        itemName->text = OrEmpty(box.title);
    }
}

void RewardItemPreview::ShowRarity(engine::Sprite mark, int index) {
    rarityIcon->node->SetActive(true);
    rarityIcon->sprite = std::move(mark);
    Utils::MotionUtil::SetNameSpacing(rarityIcon.get(), index, MarginPerRarity, WidestRarity);
}

void OrderView::SetData(const Order& order) {
    // Stored even when null, so Shown() matches what the row presents.
    shown = order;
    root->SetActive(order != nullptr);
    notice->SetActive(order == nullptr);
    // Has to come before the lines below, which read through the order.
    if (!order)
        return;
    SetupView(order->MasterData(), order->quantity);
    const auto end = order->ExpiredAt();
    // An order without an end hides the whole time limit block, so the old text in it doesn't
    // matter.
    timeLimitRoot->SetActive(end.has_value());
    if (end)
        timeLimit->text = end->ToString("yyyy/MM/dd HH:mm");
}

void OrderView::SetupView(const Data::Row<Data::MasterClubWorkingOrderData>& master, int quantity) {
    title->text = OrEmpty(master->title);
    descTxt->text = OrEmpty(master->description);
    countTxt->text = Format("x{0}", quantity);
    needTime->text = Utils::TimeUtil::ConvertFuzzyTime(master->duration, "", "", "", true, true);
    orderIcon->SetData(master);
    RewardItemPreview::ShowBoxes(rewards, *master);
}

void OrderView::OpenRwardInfo() {
    Dialog<PreviewOrderRewardDialog>(
        "Layouts/Prefabs/ClubWorking/PreviewOrderReward",
        [master = shown->MasterData()](PreviewOrderRewardDialog& dialog) { dialog.Setup(*master); });
}

}  // namespace N7::ClubWorking
