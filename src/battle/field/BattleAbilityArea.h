#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Areas.h"

namespace Battle {

class Enemy;
class PlayerPair;
struct AreaSkillInfo;

// One of the field's fixed areas: whoever stands in it carries the parts that skills have left there.
class BattleAbilityArea : public engine::Component, public engine::IAreaContact {
public:
    enum class ZONE_GET_TYPE { NONE, PLAYER, ENEMY };

    // Those who stand here already get the part at once.
    void SetAreaSkillPart(bool isPlayer, int ownerId, bool isFront,
                          const engine::Shared<AreaSkillInfo>& area);
    void Remove(bool isPlayer, int ownerId);
    std::vector<int> GetTargetIds(ZONE_GET_TYPE getType) const;  // who stands here

    void Show(bool isPlayer, int ownerId);
    void Hide();

    void OnAreaEnter(engine::Node& other) override;
    void OnAreaStay(engine::Node& other) override { OnAreaEnter(other); }
    void OnAreaExit(engine::Node& other) override;

    engine::Ref<engine::SpriteRenderer> buffSprite, debuffSprite;
    MEMBERS(BattleAbilityArea, Component, buffSprite, debuffSprite)

private:
    struct Owner {
        bool IsPlayer;
        int OwnerId;
        bool operator==(const Owner&) const = default;
    };
    // What one character or enemy has left here.
    struct SkillPartSet {
        Owner owner;
        bool IsFront;
        std::vector<engine::Shared<AreaSkillInfo>> AreaInfos;
    };

    template <class Unit>
    void Enter(Unit& unit, std::vector<engine::Ref<Unit>>& present);
    template <class Unit>
    void Exit(Unit& unit, std::vector<engine::Ref<Unit>>& present);
    void Cover();
    void Light();

    std::vector<SkillPartSet> haveSkills;
    // Not ids: a revived pair comes under its old id and has to enter anew.
    std::vector<engine::Ref<Enemy>> enemys;
    std::vector<engine::Ref<PlayerPair>> playerPairs;
    std::optional<Owner> tapped;  // whose parts are shown
    std::map<std::string, engine::Ref<engine::Node>> covers;
};

}  // namespace Battle
