#pragma once

#include "battle/views/IDropView.h"
#include "engine/draw/Particles.h"

namespace Battle {

// Sizes the orb of experience. Sizes count from 1; those beyond the list take its ends.
class DanExpDropController : public engine::Component {
public:
    engine::Ref<engine::Particles> ball;
    std::vector<float> sizeFactors;
    MEMBERS(DanExpDropController, Component, ball, sizeFactors)

    void Initialize(int size);
};

// The same for the sparks that fill the gauge, which have a look for each size.
class SkillExpDropController : public engine::Component {
public:
    std::vector<engine::Ref<engine::Node>> roots;
    MEMBERS(SkillExpDropController, Component, roots)

    void Initialize(int size);
};

// The look of an item on the road.
class BattleItemController : public engine::Component {
public:
    MEMBERS(BattleItemController, Component)
    ACTIONS(Destroy)

    void OnDisappear();  // it has been taken: its last clip ends it
    void Destroy();
};

// Orbs, sparks, boxes and items on their way to the player.
class DropView : public engine::Component, public IDropView {
public:
    MEMBERS(DropView, Component)

    void ShowExp(engine::Node& orb, int size) override;
    void ExpArrives(engine::Node& orb) override;
    void ShowSp(engine::Vec2 from, int size, float seconds) override;
    void ShowBox(engine::Vec2 from, bool gold) override;
    void ShowItem(engine::Node& item, const char* effectTemplate) override;
    void ShowItemTaken(engine::Node& item, engine::Node& pair) override;
};

}  // namespace Battle
