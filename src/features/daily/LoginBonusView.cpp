/*
 * Lays out a stamp card from the bonus data and then lets its character speak. SetupData makes the
 * slots first, at markers or in a grid, because the special instructions read them through
 * Slots(). When the character's first voice ends, NextProcess highlights the slot after today's.
 * The root controller's stream silences the card when the scene moves on.
 */
#include "features/daily/LoginBonusView.h"

#include "assets/GameResourceManager.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/scene/World.h"
#include "features/daily/LoginBonusRootController.h"

COMPONENT(LoginBonusView)
COMPONENT(StartDashLoginBonusView)

namespace {

constexpr int usualBackground = 1001;
constexpr size_t manyDays = 16, daysInUpperRow = 5;

}  // namespace

void LoginBonusView::OnCreate() {
    // A card that stands in a scene without the controller simply has nothing to stop it.
    if (const auto* scene = engine::Find<LoginBonusRootController>())
        scene->AsNextItemObservable().Subscribe(this, [this] {
            nextTimer.Kill();
            characterItem->Stop();
        });
}

void LoginBonusView::SetupData(const N7::Data::LoginBonusData& logindata, LoginBonusSlot& original) {
    if (slotPlacement.empty())
        PlaceInGrid(logindata.items, original);
    else
        PlaceAtMarkers(logindata.items, original);
    for (const auto& instruction : specializeInstructionList)
        instruction->SetupInstruction(*this);
    if (title && !logindata.name.empty())
        title->text = logindata.name;
    if (background)
        background->sprite = N7::GameResourceManager::Instance()->GetStoryBackgroundImage(
            logindata.background_id < 1 ? usualBackground : logindata.background_id);
    // Comes last, since the callback needs slotItems and nextItemId as AddSlot has left them.
    characterItem->SetupData(logindata, [this] { NextProcess(); });
}

void LoginBonusView::PlaceInGrid(const Items& items, LoginBonusSlot& original) {
    // From 16 days on the grid shrinks to 80 % and takes six columns; a card of 15 keeps the
    // layout's own settings.
    if (items.size() >= manyDays) {
        slotContainer->SetScale({0.8f, 0.8f, 1});
        slotContainer->Get<engine::Grid>()->columns = 6;
    }
    for (int day = 1; day <= std::ssize(items); ++day)
        AddSlot(items, day, original, *slotContainer);
}

void LoginBonusView::PlaceAtMarkers(const Items& items, LoginBonusSlot& original) {
    for (size_t i = 0; i < slotPlacement.size(); ++i) {
        engine::Node& marker = *slotPlacement[i]->node;
        const int day = slotPlacement[i]->DataIndex;
        // The marker's place in the list and its DataIndex are checked separately. With 7 items
        // the eighth marker is hidden whatever day it names, and so is an earlier one that names
        // day 9.
        if (i >= items.size() || day < 1 || day > std::ssize(items)) {
            marker.SetActive(false);
            continue;
        }
        // The slot becomes a sibling of its marker and takes over its position, so the marker can
        // go.
        AddSlot(items, day, original, *marker.Parent()).node->SetAt(marker.At());
        engine::Destroy(&marker);
    }
}

LoginBonusSlot& LoginBonusView::AddSlot(const Items& items, int day, LoginBonusSlot& original,
                                        engine::Node& parent) {
    LoginBonusSlot& slot = *engine::Instantiate(*original.node, &parent).Get<LoginBonusSlot>();
    slot.SlotIndex = day;
    slot.SetupData(items[day - 1]);
    slotItems.emplace_back(&slot);
    if (items[day - 1].aquired_status == LoginBonusSlot::ReceivedNow)
        nextItemId = slotItems.size();
    return slot;
}

void LoginBonusView::NextProcess() {
    if (nextItemId < slotItems.size())
        nextTimer = engine::Sequence(this).Interval(1).Append(
            [this] { slotItems[nextItemId]->EnableNextItemAnim(); });
}

void StartDashLoginBonusView::SetupData(const N7::Data::LoginBonusData& logindata, LoginBonusSlot& original) {
    // Five items fit the upper row, so the lower one appears from the sixth on.
    lowerLayout->SetActive(logindata.items.size() > daysInUpperRow);
    LoginBonusView::SetupData(logindata, original);
}
