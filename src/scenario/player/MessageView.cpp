/*
 * Changes the look of the message window: tint, panel picture, name label and visibility. Its
 * parts are optional, and one that isn't set is passed over.
 */
#include "scenario/player/MessageView.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace pemmit::Scenario::UI {

void MessageView::ChangePanelColor(float r, float g, float b, float a, float duration,
                                   std::function<void()> onFinish) {
    engine::Sequence change(this);
    // The interval gives the sequence its length even if there is nothing to tint, so onFinish
    // still waits for the duration. The tweens inserted at 0 run side by side.
    change.Interval(duration);
    for (const auto& image : {bgImage, nameBgImage})
        if (image)
            change.Insert(0, engine::ColorTo(image, {r, g, b, 1}, duration));
    if (const engine::Ref<engine::CanvasGroup> group = node->Get<engine::CanvasGroup>())
        change.Insert(0, engine::FadeTo(group, a, duration));
    if (onFinish)
        change.Append(std::move(onFinish));
}

void MessageView::ChangePanel(int index) {
    if (bgList.empty() || !bgImage)
        return;
    // With three panels, 3 and -1 both give panel 0.
    bgImage->sprite = bgList[index >= 0 && index < std::ssize(bgList) ? index : 0];
    bgImage->SetNativeSize();
}

void MessageView::ShowNameLabel(bool flg) {
    if (nameLabel)
        nameLabel->SetActive(flg);
}

void MessageView::Show(bool flg) {
    const float scale = flg ? 1 : 0;
    node->SetScale({scale, scale, scale});
    isShow = flg;
}

}  // namespace pemmit::Scenario::UI

COMPONENT(pemmit::Scenario::UI::MessageView)
