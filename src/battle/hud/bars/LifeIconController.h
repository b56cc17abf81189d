#pragma once

#include "data/rules/BattleTypes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace Battle {

// One spare life of a boss, as the sign of its attribute.
class LifeIcon : public engine::Component {
public:
    void ChangeIcon(BattleMain::AttributeType attType);

    std::vector<engine::Sprite> icons;  // red to purple
    MEMBERS(LifeIcon, Component, icons)
};

// The row of them; the last one is the next life.
class LifeIconController : public engine::Component {
public:
    void AddIcon(BattleMain::AttributeType attType);
    void RemoveIcon();

    engine::Ref<LifeIcon> iconTemplate;  // inactive in the layout
    MEMBERS(LifeIconController, Component, iconTemplate)

private:
    std::vector<engine::Ref<LifeIcon>> icons;
};

}  // namespace Battle
