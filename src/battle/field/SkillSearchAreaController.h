#pragma once

#include "battle/field/SkillSearchAreaBase.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Layout.h"

namespace Battle {

struct SkillPartInfo;

// The areas of all skill parts of one character or enemy.
class SkillSearchAreaController : public engine::Component {
public:
    using SkillType = SkillSearchAreaBase::SkillType;
    static constexpr engine::Color Clear{0, 0, 0, 0};

    // ownerId is a pair's or an enemy's. The colour Clear hides the area for good; any other changes nothing.
    // A part that has its area already keeps it.
    void Add(SkillType skillType, const SkillPartInfo& part, int ownerId, engine::Color color, bool enemy);
    void RemoveAll();

    // Pairs or enemies; none for a part without an area.
    std::vector<engine::Ref<BattleObject>> GetTarget(int64_t partId) const;

    void ShowRender(SkillType skillType);  // except areas that reach everybody
    void HideRender(SkillType skillType);
    void AreaColorChange(int64_t skillPartId, engine::Color color);

    engine::Template circle, line, lineLeft, lineRight, col, cross, all, same;
    MEMBERS(SkillSearchAreaController, Component, circle, line, lineLeft, lineRight, col, cross, all, same)

private:
    const engine::Template* ShapeOf(SkillAreaType type) const;
    SkillSearchAreaBase* AreaOf(int64_t partId) const;

    engine::OrderedMap<int64_t, engine::Ref<SkillSearchAreaBase>> skillPartAreas;
};

}  // namespace Battle
