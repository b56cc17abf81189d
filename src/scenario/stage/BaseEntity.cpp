/*
 * Moves, scales, turns and tints a node, at once or through tweens. A timed change hands its tween
 * to CallAfter, which ties the callback both to the tween's end and to the list that Delete
 * settles, so it comes once whichever happens first. Repeating changes go through Loop, which also
 * files the tween in the list that the matching stop method kills. The base answers fades and
 * tints with an immediate callback, while TintedEntity carries them out through SetAlpha and
 * SetColor.
 */
#include "scenario/stage/BaseEntity.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "scenario/stage/TweenUtil.h"

namespace pemmit::Scenario::Entity {

using namespace engine;
using Common::TweenUtil;

void BaseEntity::Delete() {
    Destroy(node);
    owed.CallAll();
}

void BaseEntity::CallAfter(const Tween& tween, Callback onFinish) {
    tween.OnEnd(owed.Owe(std::move(onFinish)));
}

// --- At once

void BaseEntity::SetParent(Node* parent) {
    if (parent != node->Parent())
        node->SetParent(parent);
}

Node* BaseEntity::GetParent() const {
    return node->Parent();
}

void BaseEntity::SetPosition(Vec3 pos) {
    node->SetPosition(pos);
    // Place comes last and so has the final say on x and y; the line before it is what sets the
    // depth.
    Place(pos.XY());
}

Vec3 BaseEntity::GetPosition() const {
    return {node->At(), node->Position().z};
}

void BaseEntity::Place(Vec2 pos) {
    node->SetAt(pos);
}

void BaseEntity::SetScale(float scale) {
    node->SetScale({scale, scale, scale});
}

float BaseEntity::GetScale() const {
    return node->Scale().x;
}

void BaseEntity::SetPivot(float x, float y) {
    if (!node->HasRect())
        return;
    Anchoring anchoring = node->GetAnchoring();
    // The pivot's shift in the node's own units, then turned and scaled like the node, is added to
    // its place. With a size of 200 x 100, a scale of 2 and no rotation, going from pivot (0.5,
    // 0.5) to (0, 0) gives (-100, -50) and moves the place by (-200, -100).
    const Vec2 way = node->Size() * (Vec2(x, y) - anchoring.pivot);
    anchoring.at += Affine::Of({}, node->Rotation(), node->Scale()).Direction(way).XY();
    anchoring.pivot = {x, y};
    node->SetAnchoring(anchoring);
}

void BaseEntity::SetOrder(int newOrder) {
    order = newOrder;
}

void BaseEntity::SetShow(bool flg, float, Callback onFinish) {
    node->SetActive(flg);
    Call(onFinish);
}

bool BaseEntity::IsShow() const {
    return node->IsActive();
}

// --- Over time

// From where it is when its turn comes.
Tween BaseEntity::Slide(Vec2 to, float duration) {
    return Animate(this, duration, [this, to, from = std::optional<Vec2>()](float part) mutable {
        // The start is read at the first step, not when the tween is built, so a leg that waits in
        // a sequence begins where the one before it ended.
        if (!from)
            from = GetPosition().XY();
        // The last step takes the target itself, which leaves no rounding error from Lerp.
        Place(part == 1 ? to : Lerp(*from, to, part));
    });
}

void BaseEntity::SetPosition(Vec2 pos, float scale, float duration, std::string_view ease,
                             Callback onFinish) {
    const Ease curve = TweenUtil::GetEase(ease);
    CallAfter(Sequence(this)
                  .Append(Slide(pos, duration).With(curve))
                  .Join(ScaleTo(node, ScaleWhileMoving(scale), duration).With(curve)),
              std::move(onFinish));
}

void BaseEntity::MovePosition(Vec2 by, float scale, float duration, std::string_view ease,
                              Callback onFinish) {
    // The target is fixed now, from wherever a running move has got to: at x = 100 on the way to
    // 300, a step of 50 aims at 150.
    SetPosition(GetPosition().XY() + by, scale, duration, ease, std::move(onFinish));
}

void BaseEntity::SetScale(float scaleX, float scaleY, float duration, std::string_view ease,
                          Callback onFinish) {
    CallAfter(ScaleTo(node, {scaleX, scaleY, 1}, duration).With(TweenUtil::GetEase(ease)),
              std::move(onFinish));
}

void BaseEntity::SetRotate(float by, float duration, std::string_view ease, Callback onFinish) {
    CallAfter(RotateBy(node, {0, 0, by}, duration).With(TweenUtil::GetEase(ease)), std::move(onFinish));
}

// --- Again and again

void BaseEntity::MovePositionAnimation(Vec2 by, float duration, std::string_view ease, bool rebound, int loop,
                                       Callback onFinish) {
    const Vec2 start = GetPosition().XY();
    const Leg back = [=, this] { return Slide(start, duration); };
    Loop(moveAnimations, Slide(start + by, duration), back, {ease, rebound, loop}, std::move(onFinish));
}

void BaseEntity::SetScaleAnimation(float scaleX, float scaleY, float duration, std::string_view ease,
                                   bool rebound, int loop, Callback onFinish) {
    // The start is taken before the first loop changes it. Its depth is set to 1, as in the leg
    // there.
    const Leg back = [=, this, start = Vec3(node->Scale().XY(), 1)] {
        return ScaleTo(node, start, duration);
    };
    Loop(scaleAnimations, ScaleTo(node, {scaleX, scaleY, 1}, duration), back, {ease, rebound, loop},
         std::move(onFinish));
}

void BaseEntity::SetRotateAnimation(float by, float duration, std::string_view ease, bool rebound, int loop,
                                    Callback onFinish) {
    const Leg back = [=, this, start = node->Rotation()] { return RotateTo(node, start, duration); };
    Loop(rotateAnimations, RotateBy(node, {0, 0, by}, duration), back, {ease, rebound, loop},
         std::move(onFinish));
}

void BaseEntity::Loop(std::vector<Tween>& list, const Tween& there, Leg back, Repeat repeat,
                      Callback onFinish) {
    // Keeps the + 1 below from overflowing when a script passes the largest int.
    constexpr int mostLoops = 1 << 30;
    Sequence sequence(this);
    sequence.Append(there.With(Ease::Linear));
    if (repeat.rebound)
        sequence.Append(back().With(Ease::Linear));
    // The legs are linear because this ease bends the whole round, there and back. A loop of 0
    // plays once, 2 plays three times, and any negative number gives -1, without end.
    sequence.With(TweenUtil::GetEase(repeat.ease))
        .Looped(repeat.loop < 0 ? -1 : std::min(repeat.loop, mostLoops) + 1);

    // One that has come home by itself must not hold the entity there against the script's next move.
    const auto home = std::make_shared<bool>(false);
    // A killed tween ends without completing, so home stays false and the way back is played. This
    // needs OnComplete to run before OnEnd.
    sequence.OnComplete([home, rebound = repeat.rebound] { *home = rebound; }).OnEnd([home, back] {
        if (!*home)
            back();
    });
    // The callback waits for the loops only, not for a way back that starts after them.
    CallAfter(sequence, std::move(onFinish));
    // Drops the tweens that are over, so the list doesn't grow with every call.
    std::erase_if(list, [](const Tween& tween) { return !tween.IsActive(); });
    list.push_back(sequence);
}

void BaseEntity::StopAnimations(std::vector<Tween>& list) {
    // The list is emptied first, because killing a tween runs its callback, which may start a new
    // animation and add to the same list.
    for (const Tween& tween : std::exchange(list, {}))
        tween.Kill();
}

// --- Colour

void BaseEntity::DoFade(float, float, float, Callback onFinish) {
    Call(onFinish);
}

void BaseEntity::DoCrossFade(BaseEntity*, float, Callback onFinish) {
    Call(onFinish);
}

void BaseEntity::SetColor(float, float, float, float, float, std::string_view, Callback onFinish) {
    Call(onFinish);
}

void TintedEntity::DoFade(float startValue, float endValue, float duration, Callback onFinish) {
    // The earlier fade's callback comes here, before the new fade sets anything.
    std::exchange(fade, {}).Kill();
    // Shows the start value at once instead of waiting for the tween's first step.
    SetAlpha(startValue);
    fade = Animate(this, startValue, endValue, duration, [this](float now) { SetAlpha(now); });
    CallAfter(fade.With(Ease::Linear), std::move(onFinish));
}

void TintedEntity::DoCrossFade(BaseEntity* after, float duration, Callback onFinish) {
    if (!after || !dynamic_cast<TintedEntity*>(after)) {
        LogError("CrossFade after object missmatch. [name: " + node->name + "]");
        return Call(onFinish);
    }
    // Only this entity's own fade carries the callback; it starts from the present alpha, so a
    // half-faded picture doesn't jump.
    after->DoFade(0, 1, duration, nullptr);
    DoFade(GetAlpha(), 0, duration, std::move(onFinish));
}

void TintedEntity::SetColor(float r, float g, float b, float a, float duration, std::string_view ease,
                            Callback onFinish) {
    const Tween tint = Animate(this, GetColor(), Color{r, g, b, a}, duration,
                               [this](Color now) { SetColor(now.r, now.g, now.b, now.a); });
    CallAfter(tint.With(TweenUtil::GetEase(ease)), std::move(onFinish));
}

}  // namespace pemmit::Scenario::Entity
