#pragma once

#include <vector>

#include "battle/kernel/BattleObject.h"
#include "engine/draw/SpriteRenderer.h"

namespace engine {
class Area;
}

namespace Battle {

enum class SkillAreaType : int32_t;

// Where one part of a skill works, and the picture of it. Its Areas stay switched off and are only asked when
// targets are wanted, so a skill that waits costs nothing.
class SkillSearchAreaBase : public engine::Component {
public:
    enum class SkillType { ACTIVE, PASSIVE };
    enum class SpriteType { PlayerActive, EnemyActive, Buff, Debuff };

    // Width and height in cells, the angle in degrees, moveX in units of the world.
    virtual void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType);
    void SetColor(engine::Color color);
    void SetDrawn(bool drawn);

    // The pairs or the enemies that it selects now, in the order of their registry.
    std::vector<engine::Ref<BattleObject>> GetTargetPairs() const;
    std::vector<engine::Ref<BattleObject>> GetTargetEnemys() const;
    bool SelectsSelf() const;
    bool SelectsAll() const;

    void OnCreate() override;

    SkillAreaType areaType{};
    SkillType skillType = SkillType::ACTIVE;
    int ownerId = 0;       // of a pair or an enemy
    bool isEnemy = false;  // the owner
    bool isSame = false;   // it aims at the owner's side

    engine::Ref<engine::SpriteRenderer> render;
    engine::Sprite activeSprite, enemyActiveSprite, buffSprite, debuffSprite;
    float activeAlpha = 0.8f, enemyActiveAlpha = 1, buffAlpha = 0.6f, debuffAlpha = 0.6f;
    MEMBERS(SkillSearchAreaBase, Component, render, activeSprite, enemyActiveSprite, buffSprite, debuffSprite,
            activeAlpha, enemyActiveAlpha, buffAlpha, debuffAlpha)

protected:
    float AlphaOf(SpriteType spriteType) const;
    void TurnAndShift(float angle, float moveX);

private:
    bool Touches(const BattleObject& unit) const;
    bool LeavesOut(int id, bool ofEnemy) const;

    std::vector<engine::Ref<engine::SpriteRenderer>> renders;
    std::vector<engine::Ref<engine::Area>> shapes;
};

}  // namespace Battle
