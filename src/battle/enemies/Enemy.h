#pragma once

#include <deque>
#include <functional>
#include <map>
#include <optional>

#include "battle/enemies/EnemyStatus.h"
#include "battle/kernel/BattleEnums.h"
#include "battle/kernel/BattleObjectStateMachine.h"
#include "battle/skills/PassiveSkill.h"
#include "battle/status/MultistageAttacker.h"
#include "data/player/BattleSetUp.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Areas.h"

namespace Battle {

class AbilityZoneController;
class EnemySearchAreaController;
class PlayerChara;
class PlayerPair;
class SkillSearchAreaController;
class StatusManager;
struct EnemySpawn;
struct IEnemyUnitView;
struct ZoneSkillInfo;

// One stray or boss on the field. EnemyCreator makes it, its states (EnemyStates.h) steer it. Its sources
// are split as this header is: Enemy.cpp, EnemyCombat.cpp, EnemyMovement.cpp, EnemySkills.cpp,
// EnemyDeath.cpp.
class Enemy : public EnemyStatus, public MultistageAttacker, public engine::IAreaContact {
public:
    static constexpr engine::Vec2 CHAIN_DIFF_ONE{0.2f, 0.3f};
    static constexpr int ENEMY_KNOCKBACK_RATE = 1;
    static constexpr float ENEMY_KNOCKBACK_DURATION = 0.2f;
    static constexpr float EXP_GET_DELAY = 0.5f;
    static constexpr float ENEMY_COUNTER_DEFAULT_DELAY = 0.8f;
    static constexpr float ENEMY_COUNTER_ADDITIONAL_DELAY = 0.8f;
    static constexpr float ENEMY_ACTIVE_SKILL_REMINE_TIME = 3;

    // --- Life
    void OnInstantiate(const EnemySpawn& spawn);
    void Think();   // begins, or goes back to choosing a step
    void Summon();  // begins with the entrance of a summoned enemy
    void Die();     // for good, and without a reward for anybody
    bool IsDead() const;
    int EnemyID() const { return enemyId; }
    int GetBossListCount() const { return static_cast<int>(bossList.size()); }
    // Goes on to the next phase, at its full HP; false when there is none.
    bool BossChangeStatus();

    void OnCreate() override;
    void GameUpdate() override;
    bool HandleMessage(const BattleObjectTelegram& telegram) override;
    void OnAreaStay(engine::Node& other) override;

    // --- Stats with buffs
    int CalHpMax();         // lowers currentHp when that is above it
    int PeekHpMax() const;  // changes nothing: for views
    int CalAttack() const;
    float CalAttackPace() const;
    int CalDefense() const;
    float CalCritical() const;
    float CalMoovSpeed() const;
    float CalFooting() const;
    float HpFraction();
    bool IsStunned() const;
    bool IsHateType() const;

    // --- Areas and marks
    void ChangeSercheArea();
    void InitSkillSearcheArea();
    void ResetSkillSearcheArea();
    std::vector<engine::Ref<BattleObject>> GetSkillPartTarget(int64_t partId);
    void ShowTargetIcon(bool shown);
    void TargetDecided();
    void ShowAreaRender();
    void HideAreaRender();
    void HideActiveSkillNotice();

    // --- Taking blows
    void WasAttacked(PlayerChara* playerChara, std::optional<float> multipleDamage = {});
    void WasAttackedCallback(PlayerChara& playerChara, std::optional<float> multipleDamage);
    int CalcDamage(int playerAttack, AttackCompatibitityType compati, float plusPar);
    void WasAttackedActiveSkill(PlayerChara* playerChara, int damage, AttackCompatibitityType compati,
                                int skillId);
    // Past the defence. A minHp above 0 is left standing.
    void SkillDirectDamage(int damage, int minHp, bool abilityCheck, bool isUserSame);
    // Poison. With isAlive it leaves 1 HP, unless it is deadly.
    void DirectDamage(int damage, bool isAlive, bool abilityCheck, bool isDeadlyPoison);
    void Heal(int heal);
    void AttackHpDrainCheck(PlayerChara* playerChara, int damage, bool isSkill);
    void DamageHpDrainCheck(PlayerChara* playerChara, int damage, bool isSkill);
    void AddHate(int pairId, int damage);
    int GetHatePairId();  // -1: nobody
    void AddSkillPoint(float diff, int pairId);

    // --- Striking back
    // Strikes when its time has come; without a character, whoever stands in the way. Tells the time that
    // was left.
    float Attack(PlayerChara* chara = nullptr);
    void CounterAttack(PlayerChara& target);
    void SendCounterTo(PlayerChara& target, float delay);
    void AttackWait(PlayerChara& target);

    // --- Walking
    void GoAheadPerFrame(engine::Vec2 dest);
    void GoToChainPosition();
    int chainNumber() const;  // how many walk before it; -1 when the chain is too long
    Enemy* rootParent();
    Enemy* lastChild();
    int chainCount();
    PlayerPair* SearchPlayer() const;
    bool IsSearchArea(const PlayerPair& pair) const;
    bool IsSearchAttackArea(const PlayerPair& pair) const;
    bool isInSameLine(const PlayerPair& pair) const;
    // Whether it reaches into this line when it walks on that one.
    bool Covers(int line, int ownLine) const;
    bool LineChange();

    // --- Being pushed
    CHECK_LINE CheckPosToLine(const PlayerChara& playerChara) const;
    void Knockback(CHECK_LINE checkLine, int rate, float duration, PlayerChara& playerChara, bool plusDown,
                   float plusDownTime);
    void MoveKnockback(CHECK_LINE line, int rate, float duration, PlayerChara* playerChara, bool plusDown,
                       float plusDownTime);
    int ActiveKnockback(int rate);  // tells how many columns it went
    void StanStop(float downTime);

    // --- Active skills
    bool ActiveSkillStep();          // once a frame; true while it warns of its skill
    void HoldActiveSkill();          // instead, in a frame in which it is held up
    bool EnableActiveSkill() const;  // not forbidden
    bool StopActiveSkill() const;    // its charge is frozen
    void EnableActiveSkillCheck();
    void ActiveSkillEnd();
    void ActiveSkillCancell(bool isForced);  // unforced: only while stunned or forbidden
    void ActiveSkillSearcheAreaClear();
    void ActiveSkillIntercept(int skillId, int level, float interval);
    const engine::Shared<ActiveSkill>& InterceptSkill() const { return interceptSkill; }

    // --- Abilities
    // An id of 1 or more picks one ability.
    void AbilityCheck(PassiveTrigerType triggerType, int id = 0, float checkValue = 0);
    void AbilityBattleTimeSet();
    void AbilityBattleTimeCheck();
    void InitHpParSet();
    void AbilityHpPerCheck();
    void SetZoneSkill(const engine::Shared<ZoneSkillInfo>& zone);
    void SetAreaZoneSkill(const engine::Shared<ZoneSkillInfo>& zone);

    // --- Death
    void DeadCheck(PlayerChara* playerChara, bool isCritical);
    // animeEndFunc runs when the last orb has reached the attacker; the enemy may be gone by then.
    void DeadSet(PlayerChara* playerChara, std::function<void()> animeEndFunc);
    void AddDestroyedEnemyCount(const PlayerChara& playerChara);
    void Destroy();

    // From the template
    engine::Ref<engine::Node> ViewRoot;
    engine::Ref<EnemySearchAreaController> enemySercheAreaCtr;
    engine::Ref<SkillSearchAreaController> skillSearchAreaCtr;
    engine::Ref<AbilityZoneController> zoneCtr;
    MEMBERS(Enemy, Component, ViewRoot, enemySercheAreaCtr, skillSearchAreaCtr, zoneCtr)

    engine::Ref<IEnemyUnitView> view;
    engine::Ref<engine::Node> EnemySpriteRenderRoot;  // what is drawn of it
    engine::Ref<StatusManager> StatusMgr;
    BattleObjectStateMachine<Enemy> Fsm{*this};

    int enemyId = 0;
    int64_t EnemyCharaMasterId = 0;
    std::string timelineDataId;

    int currentGameX = 0, currentGameY = 0;
    int oldGameX = 0, oldGameY = 0;
    int targetGameX = 0, targetGameY = 0;
    int GroupNo = 0;  // its place among those of its cell: 0 leads; -1 when the cell doesn't list it
    float lastStopTime = 0;
    int moveStepTotal = 0, moveStep = 0;
    int attackedCountTotal = 0, attackedCount = 0;
    bool Knockbacking = false;
    engine::Ref<Enemy> chainParent, chainChild;
    std::vector<int> TargetAttackPlayerPairs, TargetMovePlayerPairs;  // kept by its search areas

    engine::OrderedMap<int, int64_t> playerHate;
    engine::Ref<PlayerChara> AttackTarget;
    engine::Ref<PlayerChara> LastAttackChara;  // who felled it
    engine::Ref<PlayerChara> LastActiveSkillActivator;
    int LastActiveSkillId = 0;
    bool LastActiveSkillIsCritical = false;

    engine::Shared<N7::Data::EnemyBossData> BossData;
    int OrderNo = 0;
    int bossIndex = 0;

private:
    struct Blow;

    void TakeStats(const N7::Data::EnemyData& info, const N7::Data::EnemyScaling& scaling);
    void TakeHabits(const N7::Data::EnemyData& info);
    void ShapeBody();
    void TakeActiveSkills(const N7::Data::EnemyData& info);
    void TakePassiveSkills(const N7::Data::EnemyData& info);
    void DropPassiveEffects();
    void StartLastingAbilities();

    bool Dodges(PlayerChara& attacker);
    bool IsCriticalHit(const Blow& blow) const;
    int DamageOf(const Blow& blow, std::optional<float> multipleDamage);
    void Suffer(const Blow& blow);
    void RewardCritical(const Blow& blow);
    bool FallByCritical(const Blow& blow);
    void RewardKill(const Blow& blow);
    void Counter(PlayerPair& pair);
    void SufferSkill(PlayerChara& attacker, int damage, AttackCompatibitityType compati);
    void LoseHp(int damage);

    PlayerPair* FindBlocker() const;  // who keeps it from walking on, or null
    void CrashAtEdge(const std::vector<engine::Ref<Enemy>>& crowd, PlayerChara& attacker);
    int Pushed(int rate) const;  // 0 when it resists
    void Slide(int columns, int lines, CHECK_LINE direction, float duration);
    static int PushLeaders(int column, int line, int rate);
    int RoomBehind(int column, int line, int rate);

    bool IsFirstSkillDue();
    bool ChooseActiveSkill();
    void Choose(const engine::Shared<ActiveSkill>& skill);
    void FireActiveSkill();
    void PutSkillAway();
    void AddSkillAreas(const ActiveSkill& skill);
    void TintSkillArea(const ActiveSkill& skill, engine::Color color);

    std::function<void()> ExpHandOver(PlayerChara* attacker, EnemySendAliveStatus alive, float delay);
    void NextPhase();
    void DropExp(const PlayerChara& attacker, std::function<void()> arrived);

    std::vector<N7::Data::EnemyBossStatusData> bossList;
    bool bossStatusChanging = false;
    float LastKnockback = 0;

    engine::Shared<ActiveSkill> interceptSkill;
    std::map<std::pair<int, int>, engine::Shared<ActiveSkill>> interceptSkills;  // by id and level
    ClockStop cutIn;
    bool hasWarned = false;  // of the chosen skill
    bool isLate = false;     // its time has passed while the enemy was held up
    float activeSerial = 0;
    bool isActiveSerial = false;
    std::deque<PassiveSkillHpParSet> hpParActiveSkills;  // may grow while one of them is checked
    std::vector<engine::Shared<PassiveSkill>> battleTimeSkills, entryTimeSkills;
    float entryTime = 0;
};

}  // namespace Battle
