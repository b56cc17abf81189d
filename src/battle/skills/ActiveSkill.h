#pragma once

#include <limits>
#include <string>

#include "battle/skills/SkillTypes.h"

namespace Battle {

// A special attack at its level.
struct ActiveSkillInfo {
    struct Sound {
        std::string se_name;
        float se_delay = 0;
    };

    // Empty, and reported, when the table has no such row.
    static engine::Shared<ActiveSkillInfo> Create(int skillId, int skillLevel);

    int skillId = 0, skillLevel = 0;
    std::string name, detail;  // with the numbers of the level
    float cost = std::numeric_limits<float>::max();
    float coolTime = 0;
    SkillParts parts;

    std::string templateName, urCutsceneTemplateName;
    int attackEffectSize = 0;  // how hard the field shakes after the cut-in of a UR card
    float deleteDuration = 0;  // seconds that the effect lives
    float templateMoveX = 0;   // columns from the user toward its front
    int cutinType = 0;
    int skillType = 0;  // 1 attack, 2 healing, 3 recovery
    std::vector<Sound> skillSe;
    bool isAreaRender = true;

    float remineTime = 0;          // seconds of warning before an enemy uses it; 0 means 3
    float enemyFirstInterval = 0;  // seconds before an enemy's first use, when positive
    int enemyStopCount = 0;        // most uses by one enemy; 0 for no limit
};

// A special attack in the hands of a character or an enemy.
class ActiveSkill {
public:
    explicit ActiveSkill(engine::Shared<ActiveSkillInfo> info) : info(std::move(info)) {}

    // Runs the parts up to the first wait at once, and the rest on `user` for as long as it lives. The run
    // does not need this object. Cost and cool time are the caller's business.
    void Activate(BattleObject* user) const;

    engine::Shared<ActiveSkillInfo> info;

    // For enemies
    float Weight = 0;
    float Interval = 0;  // seconds between two uses
    int ActiveCount = 0;
};

}  // namespace Battle
