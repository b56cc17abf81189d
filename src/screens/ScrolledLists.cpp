/*
 * Records how far the lists of a screen are scrolled and later brings them back there.
 * ScrolledListsOf yields pairs of path and distance; ScrollAgain finds each list by its path,
 * frame by frame, and drops it from the work once HasScrolledTo reports it there. The player's own
 * input ends the routine, whatever is left undone.
 */
#include "screens/ScrolledLists.h"

#include <algorithm>

#include "engine/controls/Input.h"
#include "engine/controls/ScrollView.h"
#include "engine/scene/World.h"
#include "screens/Neighbours.h"

namespace N7::Scene {
namespace {

// As far as its items reach by now.
bool HasScrolledTo(engine::ScrollView& list, engine::Vec2 wanted) {
    const auto away = [&] { return list.Scrolled() - wanted; };
    const auto isThere = [&] { return away().Length() < 1; };
    if (isThere())
        return true;
    const engine::Vec2 before = list.Scrolled();
    // The axes have opposite signs: from 0 to a wanted y of 500, away is -500 and the content's y
    // rises by 500.
    list.content->SetAt(list.content->At() + away() * engine::Vec2{1, -1});
    const engine::Vec2 part = list.Position();
    // A list that is still too short stops at its end: wanted 500 with only 300 to scroll gives
    // 300 and false, and the next frame tries again.
    list.SetPosition({std::clamp(part.x, 0.0f, 1.0f), std::clamp(part.y, 0.0f, 1.0f)});
    // Without this test a list waiting at its end would tell every frame.
    if ((list.Scrolled() - before).Length() >= 1)
        list.Tell();
    return isThere();
}

// From now on he scrolls himself.
bool HasPlayerTakenOver() {
    using engine::Input;
    const auto isWheel = [](const auto& event) { return event.kind == engine::InputEvent::Scroll; };
    return (Input::WentDown() || std::ranges::any_of(Input::Events(), isWheel)) &&
           !Neighbours::Instance().IsBusy();
}

}  // namespace

ScrolledLists ScrolledListsOf(const engine::Scene* screen) {
    ScrolledLists lists;
    for (const auto* list : engine::FindAll<engine::ScrollView>()) {
        const bool isTurnedByPages = list->wheel == 0;
        if (const engine::Vec2 scrolled = list->Scrolled();
            list->node->GetScene() == screen && !isTurnedByPages && scrolled.Length() >= 1)
            lists.emplace_back(list->node->Path(), scrolled);
    }
    return lists;
}

engine::Routine ScrollAgain(ScrolledLists lists) {
    const auto isDone = [](const auto& wanted) {
        const engine::Node* node = engine::FindNode(wanted.first);
        auto* const list = node && node->IsActiveInTree() ? node->Get<engine::ScrollView>() : nullptr;
        return list && list->content && HasScrolledTo(*list, wanted.second);
    };
    while (!lists.empty()) {
        co_await engine::NextFrame();  // the screen's pages have their size then
        if (HasPlayerTakenOver())
            co_return;
        std::erase_if(lists, isDone);
    }
}

}  // namespace N7::Scene
