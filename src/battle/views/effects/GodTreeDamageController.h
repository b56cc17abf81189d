#pragma once

#include "engine/scene/Component.h"

namespace Battle {

// The blossoms and lanterns that fall when a stray reaches the tree, in three strengths.
class GodTreeDamageController : public engine::Component {
public:
    MEMBERS(GodTreeDamageController, Component)

    void OnDamageL() { Trigger("damageL"); }
    void OnDamageM() { Trigger("damageM"); }
    void OnDamageS() { Trigger("damageS"); }

private:
    void Trigger(const char* name);
};

}  // namespace Battle
