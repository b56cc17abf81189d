/*
 * Adds a menu to a recycled grid: a scroll bar of its own, a button that turns the order around
 * and one that opens the settings panel. Sorting is left to whoever listens: a tap flips
 * `orderType` and sends it, GetSortResult compares by it, and SetThumbnail fills the list again at
 * the place that PlaceToKeep gives.
 */
#include "ui/lists/ThumbnailListView.h"

#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "ui/lists/EmptyScrollPlaceholder.h"

namespace N7::View::Thumb {

COMPONENT(ThumbnailListView)

void ThumbnailListView::OnCreate() {
    RecycleScrollView::OnCreate();
    if (!scrollbarTemplate)
        return;
    // Held until the end, because the new bar takes its parent and anchoring from the old one
    // before that is destroyed.
    const engine::Ref<engine::ScrollBar> old = scrollRect->verticalBar;
    engine::Node& bar = engine::Instantiate(*scrollbarTemplate, old ? old->node->Parent() : scrollRect->node);
    scrollRect->verticalBar = bar.Get<engine::ScrollBar>();
    if (!old)
        return;
    bar.SetAnchoring(old->node->GetAnchoring());
    engine::Destroy(old->node);
}

void ThumbnailListView::SetMenu(OrderType type) {
    orderType = type;
    chgOrderButton->node->Parent()->SetActive(true);  // its buttons have no words before
    chgOrderButton->SetClick(this, [this] { TapchgOrderButton(); });
    // Filters may leave nothing.
    Utils::EmptyScrollPlaceholderExtension::SetupPlaceHolder(*scrollRect);
    SetMenuButton();
}

void ThumbnailListView::SetMenuButton() {
    SetOpenChgOrderButtonText(orderType);
    openSettingViewButton->SetClick(this, [this] { OpenSetting(); });
}

void ThumbnailListView::OpenSetting() {
    // Checked here as well, so that a button locked by SetTutorial also stops calls that do not
    // come from a tap.
    if (settingView && openSettingViewButton->Own().interactable)
        settingView->PushPopup();
}

void ThumbnailListView::SetOpenChgOrderButtonText(OrderType type) {
    chgOrderButton->SetTextDataId(type == OrderType::Descending ? IDs::Descending : IDs::Ascending);
}

void ThumbnailListView::SetChangeParameter(std::function<void()> changeFunc) {
    if (!changeParameterButton)
        return;
    changeParameterButton->node->SetActive(changeFunc != nullptr);
    changeParameterButton->SetClick(this, std::move(changeFunc));
}

void ThumbnailListView::TapchgOrderButton() {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
    orderType = orderType == OrderType::Ascending ? OrderType::Descending : OrderType::Ascending;
    SetOpenChgOrderButtonText(orderType);
    // Sent last, so that listeners who sort at once already get the new order from GetSortResult.
    onChangeOrder.Send(orderType);
}

void ThumbnailListView::SetTutorial() {
    chgOrderButton->Own().interactable = false;
    openSettingViewButton->Own().interactable = false;
    scrollRect->SetEnabled(false);
}

// Must be asked before the items are removed, since an empty list gives 1. A place of 0.4 is kept,
// while 0 becomes 1.
float ThumbnailListView::PlaceToKeep() const {
    const float place = scrollRect->Position().y;
    return scrollRect->content->Children().empty() || place == 0 ? 1 : place;
}

}  // namespace N7::View::Thumb
