/*
 * Moves a small creature about the screen and lets it eat. Each frame either walks it towards the
 * last touched point or goes on with a meal, and the flag ate decides which. Touching a snack's
 * area starts a meal, and its last bite ends it through Stop. Snacks are counted when a meal
 * begins, and enough of them raise the level, which slows the walk and widens the body.
 */
#include "flow/download/DownloadOmbrelController.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/World.h"
#include "flow/download/Jerky.h"

using engine::Vec2;
using engine::Vec3;

COMPONENT(DownloadOmbrelController)

namespace {

constexpr float thin = 0.6f;
constexpr int firstOverDose = 3;

void AddScale(engine::Node& part, float x, float y) {
    part.SetScale(part.Scale() + Vec3(x, y, 0));
}

}  // namespace

void DownloadOmbrelController::OnStart() {
    ombrelAnicon = node->Get<engine::Animator>();
    Initialize();
}

void DownloadOmbrelController::Initialize() {
    cheakObj_L->SetScale({thin, thin, 1});
    cheakObj_R->SetScale({thin, thin, 1});
    stomachObj->SetScale({1, thin, 1});
    ExpandValueReload();
    Stop();
    overDoseCount = firstOverDose;
    eatCount = 0;
    level = 1;
}

void DownloadOmbrelController::ExpandValueReload() {
    // With 3 this is about 0.13, so some three growths lead from the thin 0.6 to the full size of
    // 1.
    expandValue = 0.4f / static_cast<float>(overDoseCount);
}

float DownloadOmbrelController::CalcSpeed() const {
    // Level 1 walks at 2, level 2 at 1.25 and level 3 at 1; it never falls to 0.5. The level
    // starts at 1, so the division holds.
    return 1.5f / static_cast<float>(level) + 0.5f;
}

void DownloadOmbrelController::Stop() {
    // With its own position as the target, the next frames do not move it.
    targetPos = node->WorldPosition().XY();
    ombrelAnicon->SetBool("move", false);
    ate = false;
}

void DownloadOmbrelController::OnUpdate() {
    if (ate)
        Eat();
    else
        Move();
}

void DownloadOmbrelController::Move() {
    const auto* camera = engine::Camera::Main();
    if (camera && engine::Input::IsDown()) {
        targetPos = camera->ScreenToWorld(engine::Input::Position()).XY();
        Face(targetPos.x);
    }
    WalkToTarget(CalcSpeed());
    ombrelAnicon->SetBool("move", (targetPos - node->WorldPosition().XY()).Length() > 0);
}

// It walks along the snack while it chews.
void DownloadOmbrelController::Eat() {
    WalkToTarget(1.5f);
    ombrelAnicon->SetBool("move", true);
    timeElapsed += engine::Time::delta;
    if (timeElapsed <= 0.5f)
        return;
    timeElapsed = 0;
    OmbrelEatAction();
    // Reach has already counted the first bite, so two more follow, each after a little over half
    // a second.
    if (++chewingCount >= CHEWING_LIMIT)
        Stop();
}

void DownloadOmbrelController::WalkToTarget(float speed) {
    const Vec3 here = node->WorldPosition();
    const Vec2 way = targetPos - here.XY();
    const float step = speed * engine::Time::delta;
    // The last step lands on the target itself instead of passing it. This also keeps a distance
    // of zero out of the division.
    const Vec2 next = way.Length() <= step ? targetPos : here.XY() + way * (step / way.Length());
    node->SetWorldPosition({next.x, next.y, here.z});
}

// Its picture looks to the left.
void DownloadOmbrelController::Face(float x) {
    const Vec3 scale = node->Scale();
    const float size = std::abs(scale.x);
    // A negative width mirrors the picture. Taking the absolute value first keeps repeated turns
    // from flipping it back.
    node->SetScale({x > node->WorldPosition().x ? -size : size, scale.y, scale.z});
}

void DownloadOmbrelController::OmbrelEatAction() {
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_056);
    ombrelAnicon->SetTrigger("eat");
}

void DownloadOmbrelController::Reach(engine::Node& other) {
    auto* const jerky = other.Get<Jerky>();
    // Contact is reported again while it lasts, so a running meal must not be started anew, nor a
    // snack be eaten twice.
    if (ate || !jerky || jerky->IsBeingEaten())
        return;
    ate = true;
    chewingCount = 1;
    timeElapsed = 0;
    const Vec3 here = node->WorldPosition();
    // The snack's width in world units, with the scale of its parents included. The walk during
    // the meal covers this distance.
    const float length = other.WorldMap().x.Length() * other.Size().x;
    targetPos.x = here.x + (other.WorldPosition().x > here.x ? length : -length);
    Face(targetPos.x);
    OmbrelEatAction();
    jerky->BeEatenBy(*node);
    if (++eatCount >= overDoseCount)
        LevelUp();
}

void DownloadOmbrelController::LevelUp() {
    eatCount = 0;
    ++level;
    // With a step of 3 the levels rise after 3, then 6, then 9 further snacks.
    overDoseCount += levelupStep;
    ExpandOmbrel();
    // Placed beside the creature in the tree, not under it, so the effect does not take on its
    // scale or its mirroring.
    engine::Node& effect = engine::Instantiate(*levelupEffect, node->Parent());
    effect.SetWorldPosition(node->WorldPosition());
    effect.SetActive(true);
    engine::Destroy(&effect, 2);
}

void DownloadOmbrelController::ExpandOmbrel() {
    if (cheakObj_L->Scale().y < 1) {
        AddScale(*cheakObj_L, expandValue, expandValue);
        AddScale(*cheakObj_R, expandValue, expandValue);
        AddScale(*stomachObj, 0, expandValue);
    }
    // Adding fractions may miss 1 slightly, so the parts are set to it exactly. After that, levels
    // no longer change the shape.
    if (cheakObj_L->Scale().y >= 1)
        for (const auto& part : {cheakObj_L, cheakObj_R, stomachObj})
            part->SetScale({1, 1, 1});
}
