/*
 * Keeps the buttons' states and costs by index. Points decide between Idle and Ready only; the two
 * waiting states are set and left by explicit calls.
 */
#include "battle/views/plain/PlainHudView.h"

#include "engine/scene/World.h"

namespace Battle {

COMPONENT(PlainHudView)

void PlainSAButtonsView::UpdateButtonState(float points) {
    for (auto& [index, button] : buttons)
        if (button.state == State::Idle || button.state == State::Ready)
            button.state = points >= button.cost ? State::Ready : State::Idle;
}

void PlainSAButtonsView::Setup(int index, engine::Sprite, int64_t, BattleMain::AttributeType, float saAmount,
                               int) {
    // An index that is already there keeps its old cost and state.
    buttons.try_emplace(index, Button{.cost = saAmount});
}

void PlainSAButtonsView::UpdateCoolTimeInfo(int index, float time, float total) {
    Change(index, State::CoolDown, time, total);
}

void PlainSAButtonsView::UpdateRespawnInfo(int index, float time, float total) {
    Change(index, State::WaitRespawn, time, total);
}

engine::Vec2 PlainSAButtonsView::GetButtonPosition(int index) const {
    if (!buttons.contains(index))
        return {};
    // Index 2 lies at x = 1.6 + 3.6 = 5.2.
    return {1.6f + 1.8f * index, -4.3f};
}

void PlainSAButtonsView::Change(int index, State state, float time, float total) {
    // Unknown indices are ignored. The cost is carried over, as the whole Button is replaced.
    if (const auto button = buttons.find(index); button != buttons.end())
        button->second = {state, button->second.cost, time, total};
}

// Updates the buttons as well, then gives the filled pieces: 30 of 60 points make 5. maxPoint must
// be above 0.
float PlainHudView::UpdateSAGauge(float currentPoint, float maxPoint) {
    constexpr float Pieces = 10;
    saButtons.UpdateButtonState(currentPoint);
    return std::max(0.0f, currentPoint / maxPoint * Pieces);
}

void PlainHudView::ShowTutorial(int state, std::function<void()> closed, int delayMilliseconds) {
    tutorialSteps.push_back(state);
    // 500 milliseconds become 0.5 seconds.
    engine::AfterReal(delayMilliseconds / 1000.0, this, std::move(closed));
}

}  // namespace Battle
