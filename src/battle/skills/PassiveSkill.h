#pragma once

#include <deque>
#include <memory>
#include <string>

#include "battle/skills/SkillTypes.h"

namespace engine {
class Routine;
}

namespace Battle {

// An ability at its level: parts that run by themselves when their trigger comes.
struct PassiveSkillInfo {
    using PassiveTrigerType = Battle::PassiveTrigerType;

    // Empty, and reported, when the table has no such row. `mId` is the accessory and `aId` the supporting
    // card that it comes from.
    static engine::Shared<PassiveSkillInfo> Create(int passiveSkillId, int skillLevel, bool isLeader = false,
                                                   int64_t mId = 0, int64_t aId = 0);

    // Draws against `triggerPar`; a sure skill draws nothing.
    bool ChancePasses() const;

    PassiveTrigerType triggerType = PassiveTrigerType::NONE;
    float triggerPar = 0;
    float triggerValue = 0;  // by trigger: a share of HP, a level, seconds, a count or a column
    int triggerCount = 0;    // most activations; 0 for no limit

    int passiveSkillId = 0, skillLevel = 0;
    bool isLeaderSkill = false;
    std::string name;
    SkillParts parts;

    std::string templateName;
    float templateSize = 0;  // 0 means 1
    float deleteDuration = 0;
    int cutinType = 0;  // 1: a character shows a small cut-in
    int64_t masterId = 0, assistCharaId = 0;
    bool isAreaRender = true;
};

// An ability of a character or an enemy. Make it with MakeShared: waiting activations keep it alive.
class PassiveSkill : public std::enable_shared_from_this<PassiveSkill> {
public:
    explicit PassiveSkill(engine::Shared<PassiveSkillInfo> info) : info(std::move(info)) {}

    // For the unit to call once trigger and chance have held; `triggerCount` is minded here. The first
    // activation runs inside the call, further ones a frame apart. The ids are of pairs and enemies to leave
    // out.
    void Activate(BattleObject* pc, std::vector<int> ignoreTargetIds = {});

    engine::Shared<PassiveSkillInfo> info;
    int activeCount = 0;

private:
    struct PassiveStack {
        engine::Ref<BattleObject> pc;
        std::vector<int> ignoreTargetIds;
    };

    static engine::Routine ActiveCheck(std::shared_ptr<PassiveSkill> skill);
    bool CountActivation(BattleObject& pc);
    void Fire(const PassiveStack& stack) const;

    std::deque<PassiveStack> passiveStacks;  // the one that runs stays first until the next frame
};

// An ability that watches its owner's HP.
struct PassiveSkillHpParSet {
    engine::Shared<PassiveSkill> skill;
    PassiveTrigerType perType = PassiveTrigerType::NONE;
    bool Enable = false;  // HP_PAR and HP_PAR_UP: it is in force

    // For HP_PAR, HP_PAR_UP and their ONECE forms: activates the skill on `pc` when `ratio` of its HP calls
    // for it. True when the skill was in force and now no longer is: the caller takes its buffs off.
    [[nodiscard]] bool Check(BattleObject* pc, float ratio);
};

}  // namespace Battle
