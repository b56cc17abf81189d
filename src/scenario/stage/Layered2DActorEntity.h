#pragma once

#include "engine/draw/Sheet.h"
#include "engine/layered/LayeredFigure.h"
#include "scenario/stage/ActorEntity.h"
#include "scenario/stage/Layered2DModelData.h"

namespace pemmit::Scenario::Entity {

// An actor drawn from layered parts, who breathes, blinks and speaks. Without its model it shows nothing, and
// every callback still comes.
class Layered2DActorEntity : public ActorEntity {
public:
    static constexpr std::string_view Kind = "Layered2DActorEntity";

    engine::Ref<engine::LayeredFigure> figure;
    engine::Ref<engine::Sheet> sheet;  // fades the parts as one picture
    engine::Vec3 defaultScale{1, 1, 1};
    MEMBERS(Layered2DActorEntity, ActorEntity, figure, sheet, defaultScale)

    std::string_view Type() const override { return Kind; }
    void Setup(const std::string& name) override;

    using ActorEntity::SetAnimation;
    using ActorEntity::SetColor;
    using ActorEntity::SetPosition;
    using ActorEntity::SetScale;
    void SetPosition(engine::Vec3 pos) override;
    engine::Vec3 GetPosition() const override;
    void SetScale(float scale) override;
    void SetOrder(int order) override;  // higher ones stand in front
    // Fades from where it is. One that is overtaken by the next calls back in its time, but does no more.
    void SetShow(bool flg, float duration, Callback onFinish) override;
    bool IsLeaving() const { return leaving; }  // the last SetShow was a hide

    float GetAlpha() const override { return sheet->alpha; }
    engine::Color GetColor() const override { return figure->color; }
    void SetColor(float r, float g, float b, float a) override;  // without its alpha

    void SetFace(const std::string& motion) override;
    // After one that does not loop the actor idles again.
    void SetAnimation(const std::string& motion, bool loop) override;
    void SetEye(const std::string& motion) override;
    void SetAngle(float angleX, float angleY, float duration, Callback onFinish) override;
    void SetBodyAngle(float targetX, float duration, Callback onFinish) override;
    // -1 to 1, to the right. An absolute angle other than 0 holds over everything else.
    void SetEyeAngle(float addAngle, float absoluteAngle, float duration, Callback onFinish);
    // -1 to 1, to the right: towards somebody else, as long as the script asks for no angle.
    void LookAside(float side) { attention = side; }

    void OnLateUpdate() override;

protected:
    void Place(engine::Vec2 pos) override;
    engine::Vec3 ScaleWhileMoving(float scale) const override { return defaultScale * scale; }

private:
    bool Assemble();
    void Glide(float& value, float to, float duration, Callback onFinish);
    void PlayMotions();
    void MoveLids();
    void Turn();

    std::optional<Common::Layered2DModelData> modelData;
    const Common::Layered2DModelData::MotionData* idleMotion = nullptr;
    const Common::Layered2DModelData::MotionData* nextMotion = nullptr;
    engine::MotionQueue motionMgr, faceMotionMgr;
    engine::LayeredPose pose;
    engine::EyeBlink eyeBlink;
    bool useEyeBlink = true;
    bool manualEyeOpen = true;
    bool leaving = false;
    int lastShow = 0;
    float positionScale = 1;
    float addAngleX = 0, addAngleY = 0;
    float addBodyAngleX = 0;
    float addEyeX = 0;
    float absoluteEyeX = 0;
    float attention = 0, gaze = 0;  // where he looks in the end, and now
};

}  // namespace pemmit::Scenario::Entity
