#pragma once

#include "battle/kernel/BattleObjectStateMachine.h"
#include "battle/pairs/PlayerCharaStatus.h"
#include "battle/skills/PassiveSkill.h"
#include "battle/status/MultistageAttacker.h"

namespace Battle {

class AbilityZoneController;
class Enemy;
class PlayerCharaSearchAreaController;
class PlayerPair;
class SkillSearchAreaController;
struct IPlayerCharaView;
struct ZoneSkillInfo;

// One card on the field, at the front or the back of a pair. It picks its targets, strikes, takes blows for
// the pair and decides when its passive skills fire.
class PlayerChara : public PlayerCharaStatus, public MultistageAttacker {
public:
    void Setup();    // once it has its values and its view
    void Destroy();  // leaves the registry and the scene

    // --- Values with the pair's buffs
    int CalMaxHP() const;
    int CalAttack() const;
    int CalDefense() const;  // both characters defend with the sum of theirs
    float CalAttackPace() const;
    float CalCritical() const;
    float CalMoovSpeed() const;
    float CalFooting() const;
    float GetExpAbilityCheck() const;       // what is taken off the factor of experience
    float GetExpBoostAbilityCheck() const;  // the share of experience that is added

    int battleLevel() const;
    AttributeType attributeType() const;
    bool isShortAttack() const { return attackType == AttackType::SHORT; }
    bool isMiddleAttack() const { return attackType == AttackType::MIDLE; }
    bool isLongAttack() const { return attackType == AttackType::LONG; }
    bool isFront() const;
    bool IsDead() const;
    bool EnableActiveSkill() const;  // it has one, may use it now, and the gauge covers it

    void LevelUp(bool isVoice);
    std::string Voice(std::string_view kind) const;  // its cue: "attack" gives "attack_07"

    // --- Targets. The searches drop ids of enemies that are gone.
    void ChangeSercheArea();
    void ShowAttackArea();
    void HideAttackArea();
    Enemy* SearchMoveTargetEnemy();    // in sight but out of reach
    Enemy* SearchAttackTargetEnemy();  // who has got past it, else who is ahead, else who is beside it
    std::vector<engine::Ref<Enemy>> SearchAttackTargetEnemies();

    // --- Striking: decides now, swings a moment later; the enemy computes the damage when the hit lands.
    void Attack(Enemy& target);
    void AttackAnime(Enemy* target);

    // --- Being struck
    void WasCountered(Enemy* enemy);
    void WasAttackedActiveSkill(Enemy* enemy, int damage, AttackCompatibitityType compati);
    int CalcDamage(int enemyAttack, AttackCompatibitityType compati) const;  // at least 1
    CHECK_LINE CheckPosToLine(const Enemy& enemy) const;                     // where its blow pushes the pair
    void Heal(int amount);

    // --- Passive skills
    // Fires those of this trigger whose condition and chance pass; with an id above 0 only that one.
    void AbilityCheck(PassiveTrigerType triggerType, float checkValue = 0, int id = 0);
    void InitHpParSet();          // begins to watch the pair's HP
    void AbilityBattleTimeSet();  // begins to watch the clock
    void AbilityHpPerDisable();   // takes back what holds only above or below a share of HP

    // --- Areas of its skills
    void InitSkillSearcheArea();
    SkillTargets GetSkillPartTarget(int64_t partId);
    void SetZoneSkill(const engine::Shared<ZoneSkillInfo>& zone);      // follows the character
    void SetAreaZoneSkill(const engine::Shared<ZoneSkillInfo>& zone);  // stays on the field
    void ShowAreaRender();
    void HideAreaRender();

    engine::Ref<PlayerPair> Pair;
    engine::Ref<IPlayerCharaView> view;
    BattleObjectStateMachine<PlayerChara> Fsm{*this};
    engine::Ref<Enemy> AttackTarget;  // whom its pair's normal attacks struck last; the enemy writes it
    std::vector<int> AttackTargetEnemys, MoveTargetEnemys;  // ids; its search areas fill them
    float LastAttackedTime = 0;
    float ActiveSkillCoolEndTime = -1;
    bool AbilityChecking = false;  // the pair does not fall meanwhile

    engine::Ref<engine::Node> CharaSpriteRenderRoot;  // its figure and attack effects go below this
    engine::Ref<PlayerCharaSearchAreaController> playerSercheAreaCtr;
    engine::Ref<SkillSearchAreaController> skillSearchAreaCtr;
    engine::Ref<AbilityZoneController> zoneCtr;
    MEMBERS(PlayerChara, Component, CharaSpriteRenderRoot, playerSercheAreaCtr, skillSearchAreaCtr, zoneCtr)

    void GameUpdate() override;
    bool HandleMessage(const BattleObjectTelegram& telegram) override;

private:
    float Buffed(float base, BuffStatus status, int ownerId) const;
    void Swing(Enemy& target, float delay);
    void Pierce(Enemy* target);

    void WasCounteredCallback(Enemy& enemy);
    bool Evades(const Enemy& enemy);
    int JoinCount(const Enemy& enemy) const;
    bool IsCriticalBlow(const Enemy& enemy) const;
    int DamageOfBlow(const Enemy& enemy, bool isCritical) const;
    void SufferBlow(Enemy& enemy, int damage);
    void ShowBlow(const Enemy& enemy, int damage, bool isCritical);

    std::vector<engine::Shared<PassiveSkill>> PassivesOf(PassiveTrigerType triggerType) const;
    void FirePassives(PassiveTrigerType triggerType, float checkValue, int id);
    void AnswerSkillHit();
    bool ConditionHolds(const PassiveSkillInfo& skill, float checkValue) const;
    void AbilityHpPerCheck();
    void AllAbilityHpPerCheckDownOnece(PassiveSkillHpParSet& checkSet);
    void AbilityHpDisablePair(PassiveSkillHpParSet& checkSet);
    void AbilityBattleTimeCheck();
    void FireDue(std::vector<engine::Shared<PassiveSkill>>& waiting, float seconds);

    std::vector<int> passiveSkillAlwaysTargets;  // the pairs that its lasting skills have reached
    std::vector<PassiveSkillHpParSet> hpParActiveSkills;
    std::vector<engine::Shared<PassiveSkill>> battleTimeSkills, entryTimeSkills;  // not yet due
    float entryTime = 0;
};

}  // namespace Battle
