#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "scenario/stage/Callback.h"

namespace pemmit::Scenario::Entity {

// Something that a script has put on the stage. Places are units of the 1920 x 1080 stage, from its middle.
//
// Every callback comes exactly once: when the change is over, or when it is stopped or the entity deleted
// before that (then from inside Delete). A callback may delete the entity. New changes don't stop old ones.
class BaseEntity : public engine::Component {
public:
    MEMBERS(BaseEntity, Component)

    std::string Name;          // of its resource
    std::string InstanceName;  // what the script calls it
    int shown = 0;             // how often; one that was shown again while it faded away stays

    // The `Kind` of its own class, under which the pane files it.
    virtual std::string_view Type() const = 0;
    virtual void Setup(const std::string& name) = 0;
    // For the pane's container; others call ScenarioPane::DeleteEntity.
    void Delete();
    // What a copy needs beside its resource.
    virtual void CopyContent(const BaseEntity&) {}

    // --- At once
    void SetParent(engine::Node* parent);
    engine::Node* GetParent() const;
    virtual void SetPosition(engine::Vec3 pos);
    virtual engine::Vec3 GetPosition() const;
    virtual void SetScale(float scale);
    virtual float GetScale() const;
    void SetPivot(float x, float y);  // the picture stays where it is
    virtual void SetOrder(int order);
    int GetOrder() const { return order; }
    virtual void SetShow(bool flg, float duration, Callback onFinish);  // only actors take their time
    bool IsShow() const;

    // --- Over time
    void SetPosition(engine::Vec2 pos, float scale, float duration, std::string_view ease, Callback onFinish);
    void MovePosition(engine::Vec2 by, float scale, float duration, std::string_view ease, Callback onFinish);
    void SetScale(float scaleX, float scaleY, float duration, std::string_view ease, Callback onFinish);
    void SetRotate(float by, float duration, std::string_view ease, Callback onFinish);

    // --- Again and again: loop + 1 times, without end below 0. However they end, the entity then goes back
    // to where it began.
    void MovePositionAnimation(engine::Vec2 by, float duration, std::string_view ease, bool rebound, int loop,
                               Callback onFinish);
    void SetScaleAnimation(float scaleX, float scaleY, float duration, std::string_view ease, bool rebound,
                           int loop, Callback onFinish);
    void SetRotateAnimation(float by, float duration, std::string_view ease, bool rebound, int loop,
                            Callback onFinish);
    void StopMoveAnimation() { StopAnimations(moveAnimations); }
    void StopScaleAnimation() { StopAnimations(scaleAnimations); }
    void StopRotateAnimation() { StopAnimations(rotateAnimations); }

    // --- Colour. Actors and templates change nothing over time here, and call back at once.
    virtual void DoFade(float startValue, float endValue, float duration, Callback onFinish);
    virtual void DoCrossFade(BaseEntity* after, float duration, Callback onFinish);
    virtual float GetAlpha() const { return 1; }
    virtual engine::Color GetColor() const { return {}; }
    virtual void SetColor(float, float, float, float) {}
    virtual void SetColor(float r, float g, float b, float a, float duration, std::string_view ease,
                          Callback onFinish);

    // --- Only actors have faces and motions.
    virtual void SetFace(const std::string&) {}
    virtual void SetAnimation(const std::string&, bool) {}
    void SetAnimation(const std::string&, bool, const Callback& finishCallback) { Call(finishCallback); }

protected:
    // What timed moves write; the depth stays.
    virtual void Place(engine::Vec2 pos);
    virtual engine::Vec3 ScaleWhileMoving(float scale) const { return {scale, scale, scale}; }

    // Calls back when the tween has ended, or the entity.
    void CallAfter(const engine::Tween& tween, Callback onFinish);

private:
    struct Repeat {
        std::string_view ease;
        bool rebound;
        int loop;
    };
    using Leg = std::function<engine::Tween()>;

    engine::Tween Slide(engine::Vec2 to, float duration);
    void Loop(std::vector<engine::Tween>& list, const engine::Tween& there, Leg back, Repeat repeat,
              Callback onFinish);
    static void StopAnimations(std::vector<engine::Tween>& list);

    int order = 0;
    std::vector<engine::Tween> moveAnimations, scaleAnimations, rotateAnimations;
    OwedCallbacks owed;
};

// Base of the kinds that fade and take a tint. A new fade ends the one before it.
class TintedEntity : public BaseEntity {
public:
    MEMBERS(TintedEntity, BaseEntity)

    void DoFade(float startValue, float endValue, float duration, Callback onFinish) override;
    void DoCrossFade(BaseEntity* after, float duration, Callback onFinish) override;
    using BaseEntity::SetColor;
    void SetColor(float r, float g, float b, float a, float duration, std::string_view ease,
                  Callback onFinish) override;

protected:
    virtual void SetAlpha(float alpha) = 0;

private:
    engine::Tween fade;
};

}  // namespace pemmit::Scenario::Entity
