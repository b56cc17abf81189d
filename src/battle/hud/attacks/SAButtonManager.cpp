/*
 * Runs one special-attack button, from its look and state to the swipe that fires it. State
 * changes go through Enter, which starts the matching animation once. A swipe begins in
 * OnBeginDrag, moves the knob in OnDrag, and passes in OnEndDrag to InertiaAnim, which lets the
 * knob fly on, and then to DragEndAnim, which brings it down. FireWhenHigh sends the attack at
 * most once per swipe. The routine held in afterRelease is stopped before another starts, so that
 * two never move the knob together.
 */
#include "battle/hud/attacks/SAButtonManager.h"

#include <algorithm>

#include "app/text/Format.h"
#include "battle/flow/Surroundings.h"
#include "battle/hud/ByAttribute.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"

using namespace engine;

namespace Battle {

using namespace Surroundings;

COMPONENT(SAButtonManager)

namespace {

constexpr float HighestKnob = 200;
// Friction takes 1000 off the speed per second, so a flight that starts at 500 lasts about half a
// second.
constexpr float Friction = 1000, LeastSpeed = 10;
constexpr float LeastStepBack = 5;

// While this holds, no swipe can begin, and one under way is cancelled.
bool IsBattleHeld() {
    return GameTime::IsStopped() || Controller().IsCleared();
}

float Share(float left, float total) {
    return total > 0 ? left / total : 0;
}

}  // namespace

void SAButtonManager::Initialize(Sprite charaSprite, N7::Data::CardRarity rarity,
                                 BattleMain::AttributeType attributeType, float SAAmount, int slot) {
    charaImage->sprite = std::move(charaSprite);
    // A rarity that isn't in the list leaves the background as the layout has it.
    if (const auto found = std::ranges::find(bgTextures, rarity, &BgTexture::rarity);
        found != bgTextures.end())
        background->sprite = found->texture;
    ShowOrHide(*frameImage, ByAttribute(frameSprites, attributeType));
    ShowOrHide(*elementImage, ByAttribute(elementSprites, attributeType));
    // Limited first, then cut to a whole number: 2.5 pieces count as 2, so just the second mark is
    // switched on.
    const int pieces = static_cast<int>(std::clamp<float>(SAAmount, minSAAmount, maxSAAmount));
    for (int mark = 0; mark < std::ssize(SAConsumedPieces); ++mark)
        SAConsumedPieces[mark]->SetActive(mark == pieces - 1);
    defaultPos = dragObj->Position();
    buttonNo = slot;
    initialized = true;
}

// --- States

void SAButtonManager::Enter(State next, const char* trigger) {
    // Stores the new state and compares the old one in one step. Cool time and respawn report
    // again and again, and without this return their animation would restart each time.
    if (std::exchange(state, next) == next)
        return;
    Animator& anim = *node->Get<Animator>();
    // A trigger that is still waiting could otherwise play after the new one.
    for (const char* earlier : {"idles", "isReady", "coolsDown", "died"})
        anim.ClearTrigger(earlier);
    if (trigger)
        anim.SetTrigger(trigger);
}

void SAButtonManager::OnReady() {
    if (!initialized || state == State::Ready || Controller().IsWaitStartEffect)
        return;
    // Once the result is reached, the state still changes, but without animation or sound.
    if (Controller().IsResult())
        return Enter(State::Ready, nullptr);
    Enter(State::Ready, "isReady");
    BattleUtil::PlaySoundRx("battle_se_034");
}

void SAButtonManager::OnIdle() {
    if (initialized)
        Enter(State::Idle, "idles");
}

void SAButtonManager::OnCoolDown(float coolTimeLeft, float coolTime) {
    if (!initialized)
        return;
    Enter(State::CoolDown, "coolsDown");
    // The sweep grows as the wait ends: with 3 of 10 seconds left it is 0.7 * 254 / 360, about
    // 0.49.
    coolTimeImage->fill = (1 - Share(coolTimeLeft, coolTime)) * normalizationFactor;
}

void SAButtonManager::OnWaitRespawn(float respawnTimeLeft, float respawnTime) {
    if (!initialized)
        return;
    Enter(State::WaitRespawn, "died");
    // With 3.25 seconds left, the texts read 03 and .25. Unlike the cool time's sweep, this one
    // shrinks.
    const float left = std::max(respawnTimeLeft, 0.0f), seconds = std::floor(left);
    respawnTimeImage->fill = Share(left, respawnTime) * normalizationFactor;
    integerRespawnTime->text = Format("{0:00}", seconds);
    decimalRespawnTime->text = Format(".{0:00}", std::floor((left - seconds) * 100));
}

bool SAButtonManager::IsForbidden() const {
    const PlayerPair* pair = Players().FindPair(buttonNo);
    // A pair that can't be found doesn't count as forbidden.
    return pair && (pair->Has(AilmentType::FORBID_ACTIVE_SKILL) || pair->Has(AilmentType::STOP_ACTIVE_SKILL));
}

void SAButtonManager::DisableCheck() {
    const bool isForbidden = IsForbidden();
    disable->SetActive(isForbidden);
    for (const auto& invitation : {arrows, halo})
        invitation->SetEnabled(!isForbidden);
}

// --- The swipe

void SAButtonManager::OnBeginDrag(const PointerEvent& event) {
    if (state != State::Ready || IsForbidden() || IsBattleHeld())
        return;
    // A knob still flying or returning from the last swipe would otherwise pull against the
    // finger.
    Stop(afterRelease);
    PlaceKnob(0);
    isSkill = false;
    isDrag = true;
    if (const PlayerPair* pair = Players().FindPair(buttonNo); pair && pair->charaFront)
        MessageDispatcher::SendMessage(pair->charaFront, &Controller(),
                                       TelegramType::GameControllerSkillReady);
    // All three start at the point of the press, so the knob's height counts from there and not
    // from the knob's middle.
    dragStartPosY = dragPosY = prevDragPosY = HeightOf(event.pressed);
}

void SAButtonManager::OnDrag(const PointerEvent& event) {
    // After a cancelled swipe, further moves of the same finger end here.
    if (!isDrag)
        return;
    if (IsBattleHeld())
        return Return();
    dragPosY = HeightOf(event.position);
    // A finger pressed at 12 and now at 50 lifts the knob by 38. PlaceKnob holds it between 0 and
    // HighestKnob.
    PlaceKnob(dragPosY - dragStartPosY);
}

void SAButtonManager::OnEndDrag(const PointerEvent& event) {
    if (!isDrag || IsBattleHeld() || IsForbidden())
        return Return();
    const float y = HeightOf(event.position);
    PlaceKnob(y - dragStartPosY);
    // The height reached by hand may already be enough. If not, InertiaAnim checks again during
    // the flight.
    FireWhenHigh();
    // A flick in either direction throws the knob upward.
    const float speed = Time::delta > 0 ? std::abs((y - prevDragPosY) / Time::delta * 0.1f) : 0;
    Stop(afterRelease);
    // A finger that moved 20 units in a frame of 0.02 seconds gives a speed of 100.
    afterRelease = Start(InertiaAnim(speed));
}

float SAButtonManager::HeightOf(Vec2 screenPoint) const {
    // To a hundredth, so that the way through the camera can't turn 50 into 49.9999.
    return std::round(ScreenToLocal(*node, screenPoint).y * 100) / 100;
}

float SAButtonManager::KnobHeight() const {
    return dragObj->Position().y - defaultPos.y;
}

void SAButtonManager::PlaceKnob(float height) {
    dragObj->SetPosition(defaultPos + Vec3{0, std::clamp(height, 0.0f, HighestKnob)});
}

void SAButtonManager::FireWhenHigh() {
    // The exchange runs just when the knob is high enough, so the first hit marks the swipe as
    // fired and later frames send nothing.
    if (dragObj->Position().y >= skillActivatePos && !std::exchange(isSkill, true))
        MessageDispatcher::SendMessage({}, &Controller(), TelegramType::GameControllerSkillUse);
}

void SAButtonManager::Return() {
    isDrag = false;
    Stop(afterRelease);
    afterRelease = Start(DragEndAnim());
}

Routine SAButtonManager::InertiaAnim(float inertiaVal) {
    // A speed of 1 or less skips the flight, and the knob goes straight to its return.
    while (inertiaVal > 1) {
        PlaceKnob(KnobHeight() + inertiaVal * Time::delta);
        FireWhenHigh();
        inertiaVal -= Friction * Time::delta;
        // Setting the speed to 0 ends the loop after one more frame.
        if (inertiaVal <= LeastSpeed)
            inertiaVal = 0;
        co_await NextFrame{};
    }
    isDrag = false;
    co_await DragEndAnim();
}

Routine SAButtonManager::DragEndAnim() {
    co_await Seconds(0.2);
    while (KnobHeight() >= LeastStepBack) {
        // Each step takes a tenth of the height but at least 5: 20 from a height of 200, 5 from
        // 40. The last bit below 5 goes in one move after the loop.
        PlaceKnob(KnobHeight() - std::max(KnobHeight() / 10, LeastStepBack));
        co_await Seconds(0.025);
    }
    PlaceKnob(0);
}

}  // namespace Battle
