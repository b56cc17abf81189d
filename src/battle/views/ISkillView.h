#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace engine {
class Node;
}

namespace Battle {

class BattleObject;
class PlayerChara;
struct ActiveSkillInfo;
struct FieldSkillInfo;
struct PassiveSkillInfo;

// The cut-in that a part of a skill asks for.
struct SkillCutin {
    std::string skillName;
    int iconType = 0;    // 1 attack, 2 healing, 3 recovery; 0 for no icon
    int64_t cardId = 0;  // whose picture and voice
    int cutsceneId = 0;  // below 1 for none
};

// What skills show, for all units of a battle: a component of the root of the template
// "Prefabs/Battle/BattleMain/SkillView". Only the cut-in of a part is waited for.
struct ISkillView {
    // Made below the battle's controller when it is first needed.
    static ISkillView& Instance();

    virtual ~ISkillView() = default;

    // `templateName` at the user, `templateMoveX` columns toward its front, for `deleteDuration` seconds.
    virtual void ShowEffect(BattleObject& user, const ActiveSkillInfo& skill) = 0;
    // `templateName`, which is not empty, on the unit, for `deleteDuration` seconds.
    virtual void ShowEffect(BattleObject& user, const PassiveSkillInfo& skill) = 0;
    // What a zone or area is made of, all over the picture of `ground` and as its child. Null for none.
    virtual engine::Node* Cover(engine::Node& ground, const FieldSkillInfo& skill) = 0;
    // The small one over a character, with the picture of the supporter, the accessory or its own.
    virtual void ShowCutin(PlayerChara& user, const PassiveSkillInfo& skill) = 0;
    // The large one, of a character or an enemy. The battle stands still until `end` runs, exactly once.
    virtual void PlayCutin(BattleObject& user, const SkillCutin& cutin, std::function<void()> end) = 0;

    // A special attack has felled so many, whose experience is multiplied by `expFactor`.
    virtual void ShowKillingBonus(int killCount, float expFactor) = 0;
    // And brings the next boss nearer by so many kills.
    virtual void ShowBossBonus(int downCount) = 0;
};

}  // namespace Battle
