#pragma once

#include "battle/kernel/BattleObject.h"
#include "engine/scene/Areas.h"

namespace Battle {

class PlayerPair;

// What a beaten enemy has left on the field for the pair that walks over it.
class BattleItem : public BattleObject {
public:
    enum class Kind { SmallHeal = 1, LargeHeal, SmallSp, LargeSp, SmallExp, LargeExp, Cure };

    void OnInstantiate(int itemId);
    void UseFor(PlayerPair& pair);  // the item is gone then, unless the pair is dead
    void Destroy();

    bool HandleMessage(const BattleObjectTelegram&) override { return false; }

    int battleItemId = 0;

private:
    void Apply(PlayerPair& pair);
    static void Heal(PlayerPair& pair, float par);
    void GetSP(PlayerPair& pair, float point);
    void GetEXP(PlayerPair& pair, float exp);
    static void RecoverStatus(PlayerPair& pair);
};

// On a child of the item: notices a pair's "ItemHitCollider".
class BattleItemColliderController : public engine::Component, public engine::IAreaContact {
public:
    static constexpr float WAIT_TIME = 0.3f;  // so that it is seen before it is taken

    void OnCreate() override;
    void OnAreaEnter(engine::Node& other) override;
    void OnAreaStay(engine::Node& other) override { OnAreaEnter(other); }

    engine::Ref<BattleItem> bi;
    MEMBERS(BattleItemColliderController, Component, bi)

private:
    float initTimer = 0;
};

}  // namespace Battle
