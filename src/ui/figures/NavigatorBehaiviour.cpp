/*
 * Shows a navigator picture chosen by category or drawn from given ids, with an optional speech
 * bubble that is switched along with it.
 */
#include "ui/figures/NavigatorBehaiviour.h"

#include "app/MotionUtil.h"
#include "engine/scene/Node.h"

COMPONENT(NavigatorBehaiviour)

using N7::Utils::NavigatorTextureContainer;

void NavigatorBehaiviour::OnCreate() {
    imageView->sprite = NavigatorTextureContainer::GetNaviCharacterImage(category);
    SetMessageShow(messageShow);
}

int64_t NavigatorBehaiviour::SetChara(std::span<const int64_t> ids) {
    int64_t chosen = 0;
    imageView->sprite = NavigatorTextureContainer::GetRandomNavi(ids, &chosen);
    return chosen;
}

void NavigatorBehaiviour::SetActive(bool active) {
    imageView->node->SetActive(active);
    if (messageUI)
        messageUI->SetActive(active);
}

// The wish is stored even when there is no bubble, and OnCreate passes the preset value through
// here so that the bubble matches it from the start.
void NavigatorBehaiviour::SetMessageShow(bool enable) {
    messageShow = enable;
    if (messageUI)
        messageUI->SetActive(enable);
}

void NavigatorBehaiviour::SetMessageText(std::string_view text) {
    N7::Utils::MotionUtil::DeleteAndInputText(message.get(), text, 0.3f, 0.5f);
}
