#pragma once

#include <map>

#include "battle/kernel/BattleObjectStateMachine.h"
#include "battle/pairs/PlayerPairStatus.h"
#include "battle/skills/SkillTypes.h"
#include "engine/scene/Areas.h"

namespace Battle {

class Enemy;
class PlayerChara;
class PlayerPairMoveSearchArea;
class StatusManager;
struct ICharaFocusView;
struct IMoveTargetView;
struct IPlayerPairView;

// One place of the deck on the field: a front character and perhaps a back one, who walk together and share
// their HP, level, attribute and buffs. It decides where to go; the characters fight by themselves.
class PlayerPair : public PlayerPairStatus, public engine::IAreaContact {
public:
    static constexpr int MaxLevel = 10;

    struct SetUp {
        int levelUpCost = 100;
        int gameX = 0, gameY = 0;
        int pairId = 0, ownerId = 0;
        int sortOrder = 0;
        PlayerCharaInfos infos;
        bool isRespawn = false;
    };
    // Takes its cell, registers, makes its characters and begins to walk in.
    void OnInstantiate(const SetUp& setUp);
    void SetMoveMagicCircle(IMoveTargetView& marker, ICharaFocusView& focus);
    // Leaves the registry, the grid and the scene.
    void Destroy();

    std::vector<engine::Ref<PlayerChara>> Charas() const;  // front, then back if there is one
    bool IsOwner() const { return friendType == FriendType::OWNER; }
    bool IsDead() const;  // also at 0 HP before it has fallen
    float MoveSpeed() const;
    float Footing() const;
    void ShowTeamSwitchIcon(bool shown);
    void TellCharas(TelegramType type, const ExtraMessage& extra = {});
    bool Has(AilmentType ailment) const;
    // The parts of this ailment that hold against enemies of this attribute.
    SkillParts PartsAgainst(AilmentType ailment, BattleMain::AttributeType attribute) const;

    // --- HP. In the tutorial no damage takes the last one. Poison and healing pass over a fallen pair.
    int MaxHp() const;
    float HpRatio() const;
    void SetCurrentHp(int hp);         // at most MaxHp
    void AddHp(int64_t change);        // the same, by a difference of any size
    int SpareTutee(int damage) const;  // what may be taken of this damage
    // From poison. With `isAlive`, only deadly poison takes the last HP.
    void PairDamage(int damage, bool isBothAnime, bool isAlive, bool abilityCheck, bool isDeadlyPoison);
    // Leaves `minHP` if that is above 0. What the pair does to itself (`isUserSame`) cannot be escaped.
    void SkillDirectDamage(int damage, int minHP, bool abilityCheck, bool isUserSame);
    void PairHeal(int amount);
    void PairAttackHpDrainCheck(const Enemy& enemy, int damage, bool isSkill);  // after it has hit
    void PairDamageHpDrainCheck(const Enemy& enemy, int damage, bool isSkill);  // after it was hit

    // --- Skills
    void PairAbilityCheck(PassiveTrigerType trigger, float checkValue = 0);
    void PairAbilityHpDisable();
    void AddSkillPoint(float diff);
    void AddSkillPointAndAnime(float diff);  // once its sparks have reached the gauge
    void ShowSkillReadiness();               // the button is ready if the gauge covers the cost, else idle

    // --- Levels
    // Pays for at most one level, which comes half a second later if `sendMessage` is set.
    void LevelUpCheck(bool sendMessage);
    void LevelUp(bool showEffect, bool checkLevelUpSkill);
    // With what it has paid for levels that are still on their way: if it falls now, they don't come.
    int ExpToKeep() const;
    // Silently gives a new pair what it had before a death or an interruption.
    void RestoreLevel(int level, int exp);

    // --- Moving
    bool IsMove() const { return HasTargetCell() || isTargetEnemy; }  // it has a command
    bool HasTargetCell() const { return targetGameX != -1 || targetGameY != -1; }
    // Calls it back from the enemy that it was sent at: without another order it takes the nearest free cell.
    void EndChase();
    std::pair<int, int> BookedCell() const;  // where it is, when the grid books none
    bool IsKnockedBack() const;
    // Sent ahead within its own line, it can't pass an enemy.
    bool IsHeldUpBy(const Enemy& enemy) const;
    Enemy* FindHolder() const;  // who holds it up, or null
    // One frame's step, no longer than `oneMoveLimit` unless that is 0. Arriving clears the target cell.
    MoveResultType GoAheadPerFrame(engine::Vec2 targetPos, float oneMoveLimit = 0);
    // A critical hit pushes this pair and those lined up behind it.
    void Knockback(CHECK_LINE checkLine, int rate, const Enemy& enemy);
    // This pair alone. One that is on its way (`isMoveing`) keeps its command and its cell.
    void MoveKnockback(CHECK_LINE line, int rate, float duration, bool isMoveing);
    // A skill pushes it towards the tree, and others out of its way; tells by how many columns.
    int ActiveKnockback(int rate);
    void ViewKnockback(bool isLeft);

    // --- Enemies around it, by distance alone; of equals the first.
    Enemy* SearchAttackTargetEnemy(float attackRadius, bool differentLineAttack) const;  // the most advanced
    std::vector<engine::Ref<Enemy>> SearchAttackTargetEnemies(float attackRadius,
                                                              bool differentLineAttack) const;
    Enemy* SearchMoveTargetEnemy(float searchRadius) const;  // the nearest to home in its line
    Enemy* SearchDangerEnemy() const;                        // the one that has got farthest past it

    int64_t id = 0;  // of the deck card
    int PairId = 0;  // the place in the deck, from 0 to 3
    int OwnerId = 0;
    FriendType friendType = FriendType::OWNER;
    engine::Ref<PlayerChara> charaFront, charaBack;
    BattleObjectStateMachine<PlayerPair> Fsm{*this};

    // Cells; -1 stands for none.
    int currentGameX = -1, currentGameY = -1;          // where it is
    int touchTargetGameX = -1, touchTargetGameY = -1;  // under the finger that drags it
    int targetGameX = -1, targetGameY = -1;            // where it was sent
    int oldGameX = -1, oldGameY = -1;                  // where it stood then
    bool isTouching = false;
    bool isRespawnMove = false;        // walks in after a revival: nothing holds it up
    bool isSercheTargetEnemy = false;  // the finger points at an enemy
    int sercheTargetEnemyId = 0;
    bool isTargetEnemy = false;  // it was sent at an enemy
    int targetEnemyId = 0;
    float KnockbackEndTime = 0;
    std::map<int, float> ActiveSkillKillingDic;  // by enemy id: the share of experience added for its kill

    engine::Ref<IPlayerPairView> view;
    engine::Ref<IMoveTargetView> targetMagicCircle;
    engine::Ref<ICharaFocusView> FocusMsg;

    engine::Ref<StatusManager> StatusMgr;
    engine::Ref<PlayerPairMoveSearchArea> MoveSearcheArea;       // enemies that stand against it
    engine::Ref<PlayerPairMoveSearchArea> MoveSearcheAreaFront;  // enemies in its way
    MEMBERS(PlayerPair, Component, StatusMgr, MoveSearcheArea, MoveSearcheAreaFront)

    void GameUpdate() override;
    bool HandleMessage(const BattleObjectTelegram& telegram) override;
    void OnCreate() override;
    void OnAreaEnter(engine::Node& other) override;
    void OnAreaStay(engine::Node& other) override;

private:
    void CreateCharas(int sortOrder);
    void Adopt(PlayerChara& chara, engine::Vec2 place);
    void SetSkillButton();
    void UpdateActiveSkillCoolTime();
    void CheckDeath();
    void ShowPinch();
    void Drain(AilmentType kind, const Enemy& enemy, int damage, bool isSkill);
    void Grow();
    void ShowCrush(const Enemy& enemy);

    float lastGameTime = 0;
};

}  // namespace Battle
