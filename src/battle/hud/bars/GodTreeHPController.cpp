/*
 * Shows the tree's HP as figures and as three gauges that share one gliding value. Setters write
 * CurrentHP, and OnUpdate moves nowHP towards it until both are equal. Colour and triggers follow
 * CurrentHP, so they run ahead of the gauges.
 */
#include "battle/hud/bars/GodTreeHPController.h"

#include <algorithm>
#include <utility>

#include "engine/base/Time.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(GodTreeHPController)

void GodTreeHPController::Initialize(int most) {
    SetMaxHP(most);
    SetCurrentHP(most);
    nowHP = static_cast<float>(most);
}

void GodTreeHPController::SetMaxHP(int most) {
    maxHP = most;
    maxHPText->text = std::to_string(most);
}

void GodTreeHPController::SetCurrentHP(int currentHP) {
    CurrentHP = currentHP;
    UpdateCurrentHP();
}

GodTreeHPController::State GodTreeHPController::GetCurrentState() const {
    // Danger is tested first. With maxHP 100 and the default limits, 51 is Fine, 50 is Caution and
    // 1 is Danger.
    if (CurrentHP <= dangerHP)
        return State::Danger;
    return CurrentHP <= CautionHP() ? State::Caution : State::Fine;
}

void GodTreeHPController::OnUpdate() {
    if (maxHP <= 0 || nowHP == CurrentHP)
        return;
    const State mood = GetCurrentState();
    // The states are ordered by gravity, so only a turn for the worse fires a trigger. Recoveries
    // are recorded too, so a later fall fires again.
    if (mood > std::exchange(prevState, mood))
        node->Get<engine::Animator>()->SetTrigger(mood == State::Danger ? "isDangerous" : "isCautious");
    Glide(static_cast<float>(CurrentHP));
    fineGauge->fill = cautionGauge->fill = dangerGauge->fill = nowHP / maxHP;
    UpdateCurrentHP();
}

void GodTreeHPController::UpdateCurrentHP() {
    const engine::Color moods[] = {fineColor, cautionColor, dangerColor};
    currentHPText->text = std::to_string(std::max(CurrentHP, 0));
    currentHPText->color = moods[static_cast<int>(GetCurrentState())];
}

// One frame of a critically damped spring, whose pull is limited so that it stays below maxSpeed.
void GodTreeHPController::Glide(float target) {
    const float time = engine::Time::delta, stiffness = 2 / std::max(smoothTime, 0.0001f);
    // At the defaults 20 * 0.1 = 2: a gap of 50 HP pulls no harder than one of 2.
    const float longestPull = maxSpeed * smoothTime;
    const float away = std::clamp(nowHP - target, -longestPull, longestPull);
    const float drift = (velocity + stiffness * away) * time, decay = std::exp(-stiffness * time);
    const float next = nowHP - away + (away + drift) * decay;
    velocity = (velocity - stiffness * drift) * decay;
    // A step past the goal and a tiny remainder both snap to it, since OnUpdate rests only on an
    // exact match.
    const bool arrives = (next - target) * away <= 0 || std::abs(next - target) < 0.001f;
    nowHP = std::max(arrives ? target : next, 0.0f);
    if (arrives)
        velocity = 0;
}

}  // namespace Battle
