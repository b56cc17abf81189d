#pragma once

#include "engine/scene/Component.h"

namespace Battle {

// Mist, ink or flowers in a zone. Its particles are written for one square unit; it spreads them over the
// picture of its parent, and keeps their shape however that is stretched.
class GroundCover : public engine::Component {
public:
    static constexpr const char* Folder = "Battle/Grounds/";

    void OnStart() override;
    MEMBERS(GroundCover, Component)
};

}  // namespace Battle
