/*
 * Shows a sparkle where a finger comes down and a trail while it moves, and plays a control's
 * linked sound on release. OnUpdate reads the input and calls Begin, Move or End. Begin picks the
 * sound that End may play; Move creates the trail that EndTrail lets run out. Initialize has to
 * load the templates before anything is drawn, but sounds do not depend on it.
 */
#include "app/touch/TouchEffect.h"

#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/controls/Control.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Layout.h"

namespace N7 {
namespace {

constexpr int AboveEverything = 30000;
constexpr double EffectSeconds = 1.5;  // of real time, until the last sparkle is out

engine::Node* Selected() {
    const engine::EventSystem* events = engine::EventSystem::Current();
    return events ? events->Selected() : nullptr;
}

bool LiesAt(const engine::Node* control, engine::Vec2 point) {
    // Only the first graphic hit counts; finding the control further down the list is not enough.
    const auto hit = engine::GraphicsAt(point);
    return control && !hit.empty() && hit.front()->node->IsBelow(control);
}

std::string WithoutCopyMarks(std::string name) {
    constexpr std::string_view mark = "(Clone)";
    // A copy of a copy carries the mark more than once, and the table is searched by the bare
    // name: "Buy(Clone)(Clone)" becomes "Buy".
    for (size_t at; (at = name.find(mark)) != std::string::npos;)
        name.erase(at, mark.size());
    return name;
}

void DestroyLater(engine::Node& effect) {
    engine::AfterReal(EffectSeconds, &effect, [&effect] { engine::Destroy(&effect); });
}

}  // namespace

const Utils::SoundLink& Utils::SoundLink::Instance() {
    // The file is read on first use and the table is kept from then on.
    static const auto instance =
        engine::FromJson<SoundLink>(engine::Content::Read("resources/SoundLink.json"));
    return instance;
}

void TouchEffect::OnCreate() {
    auto& canvas = node->GetOrAdd<engine::Canvas>();
    canvas.sortingLayer = engine::SortingLayer::UIFront;
    canvas.order = AboveEverything;
    canvas.Fit();
}

void TouchEffect::Initialize() {
    if (!touchEffect)
        touchEffect = &engine::LoadTemplate("Effects/Prefabs/Edit_Home_Common_001");
    if (!dragEffectOrigin)
        dragEffectOrigin = &engine::LoadTemplate("Effects/Prefabs/Edit_Home_Common_002");
}

void TouchEffect::OnUpdate() {
    // Switched off under a moving finger, it would never hear the finger leave.
    if (!isActive || !engine::Camera::Main())
        return EndTrail();
    // Begin comes first, so that a tap within one frame has its sound picked before End. When a
    // finger lifts and another press starts in the same frame, End is passed over and Begin clears
    // what the old press left.
    const bool isNew = engine::Input::WentDown();
    if (isNew)
        Begin();
    // A quick tap may come and go within one frame.
    if (engine::Input::WentUp() && !engine::Input::IsDown())
        End();
    else if (engine::Input::IsDown() && !isNew)
        Move();
}

engine::Node& TouchEffect::Show(const engine::Node& effect) {
    engine::Node& copy = engine::Instantiate(effect, node);
    PutUnderFinger(copy);
    return copy;
}

void TouchEffect::PutUnderFinger(engine::Node& effect) {
    // Effects are children of this node, so the screen position is turned into its local space.
    effect.SetPosition(engine::ScreenToLocal(*node, engine::Input::Position()));
}

void TouchEffect::Begin() {
    EndTrail();
    if (touchEffect)
        DestroyLater(Show(*touchEffect));
    // Kept from the press, as End compares the place of release with this control and the
    // selection may have changed by then.
    last = Selected();
    // Cleared before the early return, or a press on nothing would play the sound of an earlier
    // control.
    seToPlay.clear();
    const auto* control = last ? last->Get<engine::Control>() : nullptr;
    if (!control || !control->CanInteract())
        return;
    const auto& links = Utils::SoundLink::Instance().nameToSoundLink;
    if (const auto link = links.find(WithoutCopyMarks(last->name)); link != links.end())
        seToPlay = link->second;
}

void TouchEffect::Move() {
    // A finger that rests where it came down gets no trail; the first movement creates it.
    if (dragEffect)
        PutUnderFinger(*dragEffect);
    else if (dragEffectOrigin && engine::Input::Position() != engine::Input::PressPosition())
        dragEffect = &Show(*dragEffectOrigin);
}

void TouchEffect::EndTrail() {
    if (!dragEffect)
        return;
    // The particles are stopped first and the node goes later, so that sparkles already out can
    // fade.
    for (auto* particles : dragEffect->GetAllInChildren<engine::Particles>())
        particles->Stop();
    DestroyLater(*dragEffect);
    // With the reference empty, the next drag makes a new trail, and calling EndTrail again does
    // nothing.
    dragEffect = nullptr;
}

void TouchEffect::End() {
    EndTrail();
    // Only when the finger leaves the control on which it came down, or has hardly moved.
    constexpr float slip = 20;
    const engine::Vec2 from = engine::Input::PressPosition(), to = engine::Input::Position();
    // Measured in this node's units, not in screen pixels. A release 15 units away, just off the
    // control, still plays the sound if the press point lies on it; at 25 units the release itself
    // must lie on it.
    const engine::Vec2 way = engine::ScreenToLocal(*node, to) - engine::ScreenToLocal(*node, from);
    if (!seToPlay.empty() && PlaySE &&
        (LiesAt(last.get(), to) || (way.Length() < slip && LiesAt(last.get(), from))))
        PlaySE(seToPlay);
    seToPlay.clear();
}

}  // namespace N7
