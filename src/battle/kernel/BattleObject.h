#pragma once

#include "battle/kernel/BattleEnums.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Battle {

struct BattleObjectTelegram;

// An actor of the battle: it works once in each frame and takes telegrams. Actors work in no promised order.
class BattleObject : public engine::Component {
public:
    virtual void GameUpdate() {}
    // False refuses the telegram, which is then offered again in each frame.
    virtual bool HandleMessage(const BattleObjectTelegram& msg) = 0;

    // In the world.
    virtual engine::Vec2 Position() const;
    virtual void SetPosition(engine::Vec2 position);

    void OnUpdate() final { GameUpdate(); }
};

}  // namespace Battle
