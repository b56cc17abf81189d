#pragma once

#include <vector>

#include "battle/kernel/BattleObject.h"
#include "engine/draw/SpriteRenderer.h"

namespace engine {
class Area;
}

namespace Battle {

class Enemy;
class PlayerPair;
enum class SkillAreaType : int32_t;

// Where one part of a skill works, and the picture of it. Its Areas stay switched off and are only asked when
// targets are wanted, so a skill that waits costs nothing.
class SkillSearchAreaBase : public engine::Component {
public:
    enum class SkillType { ACTIVE, PASSIVE };
    enum class SpriteType { PlayerActive, EnemyActive, Buff, Debuff };

    // Width and height in cells, the angle in degrees, moveX in units of the world. The base only picks the
    // picture.
    virtual void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType);
    void SetColor(engine::Color color);
    void SetDrawn(bool drawn);

    // The pairs or the enemies that it selects now, in the order of their registry.
    std::vector<engine::Ref<BattleObject>> GetTargetPairs() const;
    std::vector<engine::Ref<BattleObject>> GetTargetEnemys() const;
    // These types go by who a unit is; all others by where it stands.
    static bool SelectsSelf(SkillAreaType type);
    static bool SelectsAll(SkillAreaType type);

    void OnCreate() override;

    SkillAreaType areaType{};
    SkillType skillType = SkillType::ACTIVE;
    int ownerId = 0;       // of a pair or an enemy
    bool isEnemy = false;  // the owner
    bool isSame = false;   // it aims at the owner's side

    engine::Sprite activeSprite, enemyActiveSprite, buffSprite, debuffSprite;
    float activeAlpha = 0.8f, enemyActiveAlpha = 1, buffAlpha = 0.6f, debuffAlpha = 0.6f;
    MEMBERS(SkillSearchAreaBase, Component, activeSprite, enemyActiveSprite, buffSprite, debuffSprite,
            activeAlpha, enemyActiveAlpha, buffAlpha, debuffAlpha)

protected:
    void TurnAndShift(float angle, float moveX);

private:
    bool Touches(const BattleObject& unit) const;
    bool Selects(const PlayerPair& pair) const;
    bool Selects(const Enemy& enemy) const;
    bool LeavesOwnerOut() const;

    std::vector<engine::Ref<engine::SpriteRenderer>> renders;
    std::vector<engine::Ref<engine::Area>> shapes;
};

}  // namespace Battle
