/*
 * Turns the script's orders for a layered actor into the parameters of its model. Setup loads the
 * files and builds the figure; after that the setters and their tweens mostly store wishes, and
 * OnLateUpdate applies them once a frame. Each frame starts from a reset model and goes through
 * motions, lids, pose, turning and mouth, so their order decides who has the last word. modelData
 * is also the mark of a usable model: without it, acting and drawing are skipped.
 */
#include "scenario/stage/Layered2DActorEntity.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "scenario/player/ScenarioConfig.h"

namespace pemmit::Scenario::Entity {

using namespace engine;
using Common::ActorMotionName;

COMPONENT(Layered2DActorEntity)

void Layered2DActorEntity::Setup(const std::string& name) {
    Name = name;
    positionScale = figure->unit = ScenarioConfig::Instance()->CanvasScale;
    modelData = Common::Layered2DModelData::Load(name);
    // A model that fails to assemble is dropped again, so that the tests of modelData elsewhere
    // cover this case too.
    if (!modelData || !Assemble()) {
        modelData.reset();
        return LogError("Not found Layered2D model: " + name);
    }
    figure->textures = modelData->textureFiles;
    // Points into the map of modelData, and is null for a model without an idle motion;
    // PlayMotions then starts none of its own accord.
    idleMotion = modelData->GetMotion(ActorMotionName::Idle);
    // Milliseconds to seconds: a draw of 4500 gives 4.5. Each actor draws its own, so that a group
    // does not blink in step.
    eyeBlink.interval = static_cast<float>(Random::Range(4000, 6000)) / 1000;
}

bool Layered2DActorEntity::Assemble() {
    try {
        if (modelData->poseData)
            pose = FromJson<LayeredPose>(*modelData->poseData);
        figure->model = LayeredModel(FromJson<LayeredRig>(modelData->mocData));
        return true;
    } catch (const DataError& error) {
        LogError(Name + ": " + error.what());
        return false;
    }
}

// --- Place and look

void Layered2DActorEntity::SetPosition(Vec3 pos) {
    // With a CanvasScale of 0.01, x = 200 is stored as 2, and GetPosition makes it 200 again.
    node->SetPosition(pos * positionScale);
}

Vec3 Layered2DActorEntity::GetPosition() const {
    return node->Position() * (1 / positionScale);
}

// Leaves z alone, since that holds the depth from SetOrder.
void Layered2DActorEntity::Place(Vec2 pos) {
    node->SetPosition({pos * positionScale, node->Position().z});
}

void Layered2DActorEntity::SetScale(float scale) {
    node->SetScale(defaultScale * scale);
}

void Layered2DActorEntity::SetOrder(int order) {
    // Order 5 gives z = -0.5. SetPosition with a Vec3 overwrites this depth, so an order has to be
    // set after such a call.
    node->SetPosition({node->Position().XY(), static_cast<float>(order) / -10});
    ActorEntity::SetOrder(order);
}

void Layered2DActorEntity::SetColor(float r, float g, float b, float) {
    if (modelData)
        figure->color = {r, g, b, 1};
}

void Layered2DActorEntity::SetShow(bool flg, float duration, Callback onFinish) {
    // Noted even without a model, so that IsLeaving is right there too.
    leaving = !flg;
    if (!modelData)
        return Call(onFinish);
    // The number of this call. A later SetShow raises lastShow, and the older fade then neither
    // writes alpha nor switches the node off.
    const int mine = ++lastShow;
    const float goal = flg ? 1 : 0;
    if (duration <= 0)
        sheet->alpha = goal;
    const Tween fade = Animate(this, sheet->alpha, goal, duration, [this, mine](float now) {
        if (lastShow == mine)
            sheet->alpha = now;
    });
    if (flg)
        node->SetActive(true);
    CallAfter(fade, std::move(onFinish));
    fade.OnEnd([this, mine] {
        // onFinish may have deleted the actor, as the pane's does after a hide, so IsAlive is
        // asked before the node is touched.
        if (IsAlive() && leaving && lastShow == mine)
            node->SetActive(false);
    });
}

// --- Acting

void Layered2DActorEntity::SetAnimation(const std::string& motion, bool loop) {
    if (!modelData)
        return;
    auto* const found = modelData->GetMotion(motion);
    if (!found)
        return LogError("Not Found Motion: " + motion);
    found->loop = loop;
    // Only noted here; the next OnLateUpdate starts it. A second call before that replaces the
    // first.
    nextMotion = found;
}

void Layered2DActorEntity::SetFace(const std::string& motion) {
    // Faces run in a queue of their own, beside the motion of the body. An unknown name is passed
    // over silently.
    if (const auto* found = modelData ? modelData->GetMotion(motion) : nullptr)
        faceMotionMgr.Start(found->data, false);
}

void Layered2DActorEntity::SetEye(const std::string& motion) {
    // Any name but the two fixed ones gives the lids back to the blinking.
    useEyeBlink = motion != ActorMotionName::EyeClose && motion != ActorMotionName::EyeOpen;
    manualEyeOpen = motion != ActorMotionName::EyeClose;
}

// The tween keeps a reference to value, so it must be a member of this actor and not a local. With
// duration 0, onFinish comes before this returns.
void Layered2DActorEntity::Glide(float& value, float to, float duration, Callback onFinish) {
    if (duration == 0) {
        value = to;
        return Call(onFinish);
    }
    CallAfter(Animate(this, value, to, duration, [&value](float now) { value = now; }), std::move(onFinish));
}

void Layered2DActorEntity::SetAngle(float angleX, float angleY, float duration, Callback onFinish) {
    Glide(addAngleX, angleX, duration, nullptr);
    // Both glides last equally long, so the callback of the second serves for the pair.
    Glide(addAngleY, angleY, duration, std::move(onFinish));
}

void Layered2DActorEntity::SetBodyAngle(float targetX, float duration, Callback onFinish) {
    Glide(addBodyAngleX, targetX, duration, std::move(onFinish));
}

void Layered2DActorEntity::SetEyeAngle(float addAngle, float absoluteAngle, float duration,
                                       Callback onFinish) {
    absoluteEyeX = absoluteAngle;
    // Going back to 0 is done at once, whatever the duration, and so is its callback.
    Glide(addEyeX, addAngle, addAngle == 0 ? 0 : duration, std::move(onFinish));
}

// After the script's statements and the tweens of this frame, so that it shows them.
void Layered2DActorEntity::OnLateUpdate() {
    if (!modelData)
        return;
    LayeredModel& model = figure->model;
    model.Reset();
    PlayMotions();
    MoveLids();
    pose.Apply(model);
    Turn();
    if (const std::optional<float> volume = FollowVoices())
        model.Set("PARAM_MOUTH_OPEN_Y", *volume);
    model.Update();
}

void Layered2DActorEntity::PlayMotions() {
    // Taking the wish out of nextMotion starts it once only. It cuts in on a running motion, while
    // idling waits until the queue is finished.
    if (const auto* next = std::exchange(nextMotion, nullptr))
        motionMgr.Start(next->data, next->loop);
    else if (motionMgr.IsFinished() && idleMotion)
        motionMgr.Start(idleMotion->data, true);
    motionMgr.Apply(figure->model, Time::delta);
    faceMotionMgr.Apply(figure->model, Time::delta);
}

void Layered2DActorEntity::MoveLids() {
    // The blink's clock advances only while blinking is on, so it stands still while the script
    // holds the lids.
    const float open = useEyeBlink ? eyeBlink.Advance(Time::delta) : manualEyeOpen ? 1 : 0;
    figure->model.Set("PARAM_EYE_L_OPEN", open);
    figure->model.Set("PARAM_EYE_R_OPEN", open);
}

void Layered2DActorEntity::Turn() {
    constexpr float Quickness = 4, Head = 26, Body = 5;
    const bool isTurned = addAngleX != 0 || addBodyAngleX != 0 || addEyeX != 0;
    // The gaze moves by at most 4 a second: at 0.02 s a frame the step is 0.08, and from 0 to 1
    // takes a quarter of a second. An angle from the script makes 0 the goal, so the glance fades
    // out instead of jumping.
    const float way = (isTurned ? 0 : attention) - gaze, step = Quickness * Time::delta;
    gaze += std::clamp(way, -step, step);

    LayeredModel& model = figure->model;
    // Added to what the motions have set. A full gaze of 1 turns the head by 26, the body by 5 and
    // the eyes by 1.
    model.Add("PARAM_ANGLE_X", addAngleX + gaze * Head);
    model.Add("PARAM_ANGLE_Y", addAngleY);
    model.Add("PARAM_BODY_ANGLE_X", addBodyAngleX + gaze * Body);
    model.Add("PARAM_EYE_BALL_X", addEyeX + gaze);
    if (absoluteEyeX != 0)
        model.Set("PARAM_EYE_BALL_X", absoluteEyeX);
}

}  // namespace pemmit::Scenario::Entity
