/*
 * Keeps the umbrella floating up and down, and makes it duck when a slot reports that its stamp
 * has landed. A second component changes the face by shifting which part of a picture strip is
 * shown.
 */
#include "features/daily/Ombrel.h"

#include "assets/GameResourceManager.h"
#include "engine/scene/World.h"

COMPONENT(OmbrelSpecializeInstruction)
COMPONENT(OmbrelController)

using engine::Ease;
using engine::Loop;

void OmbrelSpecializeInstruction::OnStart() {
    N7::GameResourceManager::Instance()->GetAccessoryImage(OmbrelMasterID, node).SetSiblingIndex(0);
    SlideYTo(node, node->At().y + 50, 1).With(Ease::Linear).Looped(-1, Loop::PingPong);
}

void OmbrelSpecializeInstruction::SetupInstruction(LoginBonusView& baseItem) {
    // Each slot is given the callback, but only one that plays its stamp will call it. A slot
    // holds a single callback, so this replaces an earlier one.
    for (const auto& slot : baseItem.Slots())
        slot->OnFinishAnimationDelegate(engine::WhenAlive(this, [this] { OnCompleteAnimation(); }));
}

void OmbrelSpecializeInstruction::OnCompleteAnimation() {
    const engine::Vec3 usual = node->Scale();
    // The height drops at once, say from 1 to 0.9, and the tween leads back to the scale found on
    // entry.
    node->SetScale(usual - engine::Vec3{0, 0.1f, 0});
    ScaleTo(node, usual, 0.2f).With(Ease::OutSine).Looped(3, Loop::PingPong);
}

void OmbrelController::OmbrelEyeSet(int closed) {
    // Other values leave the eyes as they are.
    if (closed == 0 || closed == 1)
        OmbrelEyeUvSetter(closed ? 0.26f : 0, 0);
}

void OmbrelController::OmbrelMouthSet(int open) {
    if (open == 0 || open == 1)
        OmbrelMouthUvSetter(open ? 0.3f : 0, 0);
}
