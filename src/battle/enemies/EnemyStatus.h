#pragma once

#include <string>
#include <vector>

#include "battle/enemies/EnemyTypes.h"
#include "battle/kernel/BattleObject.h"
#include "battle/status/BattleObjectStatus.h"
#include "data/rules/BattleAttrResistData.h"

namespace Battle {

class ActiveSkill;
class PassiveSkill;

// What an enemy's record says about it, and the timers that its skills and attacks keep.
class EnemyStatus : public BattleObject, public UnitStatus {
public:
    float kikiDamageStopRate() const;  // seconds that it waits before the tree's line

    int battleLevel = 0;
    int currentHp = 0;
    int kikiAttack = 0;  // what it costs the tree
    BattleMain::AttributeType attributeType{};
    int exp = 0, expPerAttack = 0;
    bool isBoss = false;
    EnemySizeType sizeType{}, summonSizeType{};
    int enemyType = 0;      // its art
    int characterType = 0;  // above 0: it looks like this character instead
    int characterVoiceType = 0;
    int64_t dropBoxType = 0;
    float battleItemDropRate = 0;
    int battleItemId = 0;
    bool notice = false;  // the HUD marks its line when it comes into view
    std::string enemyName;
    bool vertex = false;
    int attackEffectSize = 0;  // of its blow at the tree: 2 medium, 3 large, else small
    std::vector<engine::Shared<PassiveSkill>> PassiveSkills;
    N7::Data::BattleAttrResistData AttrResistData;
    float hitEffectHeigh = 0;

    EnemyMoveType moveType{};
    float waitTime = 0;
    float moveTime = 0;  // steps between two waits
    EnemyLineChangeMoveType lineChangeMoveType{};
    EnemyLineChangeTriggerType lineChangeTriggerType{};
    int lineChangeMaxCount = 0;    // 0: no limit
    float lineChangeInterval = 0;  // steps or hits
    int lineChangeCount = 0;

    engine::Shared<ActiveSkill> activeSkill;  // the one that charges now
    std::vector<engine::Shared<ActiveSkill>> activeSkills;
    float firstActiveSkillInterval = 0, firstActiveSkillTime = 0;
    float activeSkillInterval = -1;  // 0 or less: no charge has begun
    float lastInterval = 0;          // the charge that was left when skills were stopped
    float lastActiveSkillTime = 0;
    float attackInterval = 0, lastAttackTime = 0;

    EnemyHpGaugeType hpGaugeType{};
    bool hpGuageStop = false;  // hides the HP bar
};

}  // namespace Battle
