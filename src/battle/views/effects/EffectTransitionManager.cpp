/*
 * OnStart turns the three kinds of effect into one queue, and OnUpdate plays its head. An effect
 * whose time is over moves to a second list, where it is asked in each frame until it is hidden.
 * The node ends when both lists are empty.
 */
#include "battle/views/effects/EffectTransitionManager.h"

#include "battle/views/effects/Effects.h"
#include "engine/base/Time.h"
#include "engine/draw/Particles.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(EffectTransitionManager)

void EffectTransitionManager::OnStart() {
    // With the default times, 3 - (1 + 1) leaves 1 second for the loops, so a durationRate of 0.5
    // lasts half a second.
    const float loopTotal = std::max(0.0f, totalDuration - (startEffect.duration + stopEffect.exitTime));
    Enqueue(startEffect, startEffect.duration);
    for (const LoopEffect& loop : loopEffects)
        Enqueue(loop, loop.durationRate * loopTotal);
    Enqueue(stopEffect, stopEffect.duration);
}

void EffectTransitionManager::OnUpdate() {
    if (!playlistQueue.empty())
        Play();
    std::erase_if(inactiveListSet, Quiet);
    if (playlistQueue.empty() && inactiveListSet.empty())
        engine::Destroy(node);
}

void EffectTransitionManager::Enqueue(const Effect& effect, float duration) {
    // A root can wait in the queue only once; the first entry wins.
    const auto isSame = [&](const Turn& turn) { return turn.effect.root == effect.root; };
    if (!effect.root || std::ranges::any_of(playlistQueue, isSame))
        return;
    effect.root->SetActive(false);
    playlistQueue.push_back({effect, duration});
}

void EffectTransitionManager::Play() {
    Turn& head = playlistQueue.front();
    // The frame that shows the root adds no time.
    if (head.effect.root->IsActive())
        head.time += engine::Time::delta;
    else
        head.effect.root->SetActive(true);
    if (head.time < head.duration)
        return;
    inactiveListSet.push_back(head.effect);
    playlistQueue.pop_front();
}

bool EffectTransitionManager::Quiet(const Effect& effect) {
    const auto all = effect.root->GetAllInChildren<engine::Particles>();
    // Without particles none_of is true, so such a root is hidden at once.
    if (effect.forceInactive || std::ranges::none_of(all, &engine::Particles::IsAnyLeft)) {
        effect.root->SetActive(false);
        return true;
    }
    Effects::StopParticles(*effect.root);
    return false;
}

}  // namespace Battle
