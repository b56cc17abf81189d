/*
 * Fills the panel that describes a special attack, and scrolls its comment once if that is wider
 * than the space for it. The texts are written before the scroller restarts, since it measures the
 * comment. Clearing the panel also stops the scroller.
 */
#include "battle/hud/attacks/SAInfoManager.h"

#include <algorithm>

#include "battle/hud/ByAttribute.h"
#include "engine/base/Time.h"

using namespace engine;

namespace Battle {

COMPONENT(SATextScroller)
COMPONENT(SAInfoManager)

void SATextScroller::Initialize() {
    // Otherwise a former run would go on moving the same content beside the new one.
    Terminate();
    scrolling = Start(Scroll());
}

void SATextScroller::Terminate() {
    Stop(scrolling);
}

Routine SATextScroller::Scroll() {
    Place(defaultPosX);
    co_await NextFrame{};
    const float room = node->Size().x, length = content->Size().x;
    if (length <= room)
        co_return;
    // At the defaults, a length of 300 rests for 2 s and then takes 3 s to leave on the left.
    co_await Slide(defaultPosX, -length, slideOutStartDelay, slideOutSpeed);
    co_await Slide(room, defaultPosX, slideInStartDelay, slideInSpeed);
}

Routine SATextScroller::Slide(float from, float to, float delay, float speed) {
    Place(from);
    co_await Seconds(delay);
    // Works leftwards only; max() keeps the last step from passing the goal.
    while (content->At().x > to) {
        Place(std::max(to, content->At().x - speed * Time::delta));
        co_await NextFrame{};
    }
}

void SATextScroller::Place(float x) {
    content->SetAt({x, content->At().y});
}

void SAInfoManager::Initialize() {
    ShowOrHide(*icon, {});
    SAName->text.clear();
    SAComment->text.clear();
    commentScroller->Terminate();
}

void SAInfoManager::Initialize(SAType type, const std::string& name, int SALv, const std::string& comment) {
    ShowOrHide(*icon, SpriteOf(type));
    SAName->text = name + "<size=40>Lv.</size>" + std::to_string(SALv);
    SAComment->text = comment;
    commentScroller->Initialize();
}

Sprite SAInfoManager::SpriteOf(SAType type) const {
    switch (type) {
        case SAType::Attack:
            return attackSprite;
        case SAType::Healing:
            return healingSprite;
        case SAType::Recovery:
            return recoverySprite;
    }
    return {};
}

}  // namespace Battle
