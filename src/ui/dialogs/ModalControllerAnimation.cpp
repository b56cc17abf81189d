/*
 * Fades a dialog's node in or out, as the appear and disappear routines of a ModalObject. Fading
 * in starts tweens and returns after one frame; fading out waits the whole 0.3 seconds, so whoever
 * awaits it can remove the node afterwards.
 */
#include "ui/dialogs/ModalControllerAnimation.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

using N7::Sound::Conductor;
using N7::Sound::SEList;

namespace {

constexpr float FadeSeconds = 0.3f;

void FadeIn(engine::Node* item, const char* sound) {
    auto& group = item->GetOrAdd<engine::CanvasGroup>();
    // The alpha and scale that the node has now are where the tweens end: a node at scale 1 starts
    // at 0.92 and grows back.
    const float shown = std::exchange(group.alpha, 0.0f);
    const engine::Vec3 scale = item->Scale();
    item->SetScale(scale * 0.92f);
    engine::ScaleTo(item, scale, FadeSeconds).With(engine::Ease::OutBack).InRealTime();
    // The sound comes when the fade ends. Only the pointer is kept until then, so the text must
    // outlive it.
    engine::FadeTo(&group, shown, FadeSeconds).InRealTime().OnComplete([sound] {
        Conductor::PlaySignal(sound);
    });
}

}  // namespace

engine::Routine ModalControllerAnimation::ModalAnimFadeIn(engine::Node* item) {
    FadeIn(item, SEList::system_se_001);
    co_await engine::NextFrame{};
}

engine::Routine ModalControllerAnimation::ModalAnimFadeInUnlock(engine::Node* item) {
    FadeIn(item, SEList::system_se_042);
    co_await engine::NextFrame{};
}

engine::Routine ModalControllerAnimation::ModalAnimFadeOut(engine::Node* item) {
    for (auto* animator : item->GetAllInChildren<engine::Animator>())
        animator->SetEnabled(false);
    engine::FadeTo(&item->GetOrAdd<engine::CanvasGroup>(), 0, FadeSeconds).InRealTime();
    co_await engine::RealSeconds(FadeSeconds);
}
