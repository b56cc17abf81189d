/*
 * Puts one button above the veil and keeps it and its arrow where the button belongs on the
 * screen. GetButton either moves the button and leaves a blank in its place, or makes a copy; in
 * both cases `original` is the node left behind, whose place is read again on each late update. A
 * button that was moved sits in activeButtonArea, so PutBack has to run before the veil is
 * destroyed.
 */
#include "ui/tutorial/TutorialCommonUI.h"

#include "engine/controls/Button.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"

namespace N7::Tutorial {

using engine::Node;
using engine::Vec2;

COMPONENT(TutorialCommonUI)

namespace {

constexpr float ArrowAside = 0.7f;  // of its width
constexpr float RightEdge = 650;    // beyond it the arrow comes from the left

}  // namespace

Node* TutorialCommonUI::GetButton(Node* button, bool isClone, bool isModal) {
    if (!button)
        return nullptr;
    isCopy = isClone || isModal;
    placed = isCopy ? &Copy(*button, isModal) : &TakeOut(*button);
    FollowOriginal();
    return placed.get();
}

Node& TutorialCommonUI::TakeOut(Node& button) {
    const Vec2 size = button.Size();
    Node& blank = engine::CreateNode("Lifted", button.Parent());
    blank.SetAnchoring(button.GetAnchoring());
    blank.SetScale(button.Scale());
    // The blank takes the button's own slot, so its neighbours keep their order; PutBack reads the
    // slot from it again.
    blank.SetSiblingIndex(button.SiblingIndex());
    blank.Add<engine::LayoutElement>().size = size;
    original = &blank;
    button.SetParent(activeButtonArea.get(), false);
    return button;
}

Node& TutorialCommonUI::Copy(Node& button, bool pressesOriginal) {
    original = &button;
    Node& copy = engine::Instantiate(button, activeButtonArea.get());
    copy.name = button.name;
    if (auto* press = copy.Get<engine::Button>(); press && pressesOriginal) {
        // The copy must do nothing of its own, or a press would act here and again on the
        // original.
        press->click = {};
        press->sound.clear();
        // Bound to the original's life, because the handler holds a reference to it.
        press->Clicked().Subscribe(&button, [&button] { button.Get<engine::Button>()->Press(); });
    }
    return copy;
}

void TutorialCommonUI::PutBack() {
    if (isCopy || !placed || !original)
        return;
    placed->SetParent(original->Parent(), false);
    placed->SetAnchoring(original->GetAnchoring());
    placed->SetScale(original->Scale());
    placed->SetSiblingIndex(original->SiblingIndex());
    engine::Destroy(original);
}

// The screen may still be sliding in, and the window may change its size.
void TutorialCommonUI::OnLateUpdate() {
    if (placed && original)
        FollowOriginal();
}

void TutorialCommonUI::FollowOriginal() {
    const auto here = [this](const Node& node, Vec2 there) {
        return engine::ScreenToLocal(*activeButtonArea, engine::LocalToScreen(node, there));
    };
    // Maps the original's origin and its point (100, 100) into the area; the distance divided by
    // 100 is the scale. If they land at (40, 20) and (90, 70), the scale is 0.5 both ways.
    const Vec2 pivot = here(*original, {}), scale = (here(*original, {100, 100}) - pivot) / 100;
    const engine::Anchoring place{
        .pivot = original->GetAnchoring().pivot, .at = pivot, .size = original->Size()};
    // Without this the bounce would start anew in each frame and the arrow would hardly move.
    if (bounce.IsActive() && place == placed->GetAnchoring())
        return;
    placed->SetAnchoring(place);
    placed->SetScale({scale.x, scale.y, 1});
    // Measured after the button has been placed, since a part of a lifted button moves with it.
    const Node& aim = part ? *part : *original;
    const Vec2 middle = here(aim, aim.LocalRect().Center());
    PlayArrowMotion({middle.x, middle.y, 0});
}

void TutorialCommonUI::PlayArrowMotion(engine::Vec3 position) {
    Node* const hand = arrow->node;
    const float aside = ArrowAside * hand->Size().x;
    // With an arrow 100 wide, `aside` is 70. At x = 600 the sum 670 is beyond the edge, so the
    // arrow is mirrored and stands at 530.
    const float side = position.x + aside > RightEdge ? -1 : 1;
    hand->SetActive(true);
    hand->SetScale({side, 1, 1});
    hand->SetPosition({position.x + side * aside, position.y, position.z});
    // Two running tweens would both move the arrow's height.
    bounce.Kill();
    bounce = MoveYTo(hand, position.y + MoveY, MoveTime)
                 .With(engine::Ease::InOutQuad)
                 .Looped(-1, engine::Loop::PingPong)
                 .InRealTime();
}

}  // namespace N7::Tutorial
