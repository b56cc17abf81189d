#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Areas.h"
#include "engine/scene/Component.h"

// The little stray that keeps the player company during a download: it walks to where a finger touches, eats
// the snacks on its way, and grows rounder and slower with every few of them.
class DownloadOmbrelController : public engine::Component, public engine::IAreaContact {
public:
    static constexpr int CHEWING_LIMIT = 3;

    int overDoseCount = 3;  // snacks until it grows
    int levelupStep = 3;    // so many more each time
    engine::Ref<engine::Node> cheakObj_L, cheakObj_R, stomachObj;
    engine::Ref<engine::Node> levelupEffect;  // the original, inactive in the layout
    MEMBERS(DownloadOmbrelController, Component, overDoseCount, levelupStep, cheakObj_L, cheakObj_R,
            stomachObj, levelupEffect)

    void Initialize();  // thin, quick and standing still
    void Stop();        // also ends a meal
    bool IsEating() const { return ate; }
    int Level() const { return level; }

    void OnStart() override;
    void OnUpdate() override;
    void OnAreaEnter(engine::Node& other) override { Reach(other); }
    void OnAreaStay(engine::Node& other) override { Reach(other); }  // what it met during a meal comes next

private:
    void ExpandValueReload();
    float CalcSpeed() const;
    void Reach(engine::Node& other);
    void Move();
    void Eat();
    void WalkToTarget(float speed);
    void Face(float x);
    void OmbrelEatAction();
    void LevelUp();
    void ExpandOmbrel();

    engine::Ref<engine::Animator> ombrelAnicon;
    engine::Vec2 targetPos;  // in the world
    float expandValue = 0;
    int eatCount = 0;
    int level = 1;
    bool ate = false;
    int chewingCount = 0;
    float timeElapsed = 0;
};
