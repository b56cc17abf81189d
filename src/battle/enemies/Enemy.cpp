/*
 * Builds an enemy from its spawn data, gives a boss the values of his next phase, and answers what
 * the stats come to with buffs. OnCreate sets up the state machine and finds the status manager;
 * OnInstantiate then reads the record, makes the view and only after that starts the abilities.
 * BossChangeStatus sends a later phase through the same Take methods, so a new field read there
 * serves both. In battle, GameUpdate drives the state machine, while OnAreaStay keeps the cell
 * that GameUpdate looks up.
 */
#include "battle/enemies/Enemy.h"

#include <limits>

#include "battle/enemies/EnemyCreator.h"
#include "battle/enemies/EnemyStates.h"
#include "battle/field/AbilityZoneController.h"
#include "battle/field/BattleAbilityAreaController.h"
#include "battle/field/EnemySearchAreaController.h"
#include "battle/field/SkillSearchAreaController.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/PlainViews.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/plain/PlainEnemyView.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(Enemy)

using namespace Surroundings;
using engine::Vec2;
using N7::Data::EnemyData;

namespace {

constexpr float WaitBeforeTree = 10;

// A missing template ends in the same plain view as the switch for plain views, so an enemy can be
// shown without its art.
IEnemyUnitView* MakeView(engine::Node& parent) {
    if (const engine::Node* real = UsePlainViews() ? nullptr : engine::FindTemplate(IEnemyUnitView::Template))
        return engine::Instantiate(*real, &parent).Get<IEnemyUnitView>();
    return &engine::CreateNode("View", &parent).Add<PlainEnemyView>();
}

float FactorOr(float factor, float otherwise) {
    return factor > 0 ? factor : otherwise;
}

}  // namespace

// --- Life

void Enemy::OnCreate() {
    Fsm.GlobalState = std::make_shared<EnemyGlobalState>();
    StatusMgr = node->Get<StatusManager>();
}

void Enemy::OnInstantiate(const EnemySpawn& spawn) {
    const EnemyData& info = spawn.info;
    enemyId = Id();
    Enemies().Add(*this);

    EnemyCharaMasterId = info.master_id;
    timelineDataId = spawn.timelineDataId;
    targetGameY = currentGameY = spawn.gameY;
    isBoss = spawn.isBoss;
    bossList = spawn.bossStatuses;
    dropBoxType = spawn.dropBoxType;
    characterType = info.character_type;
    // A voice type below 1 means that the record names none, and the character type stands in.
    characterVoiceType = info.character_voice_type >= 1 ? info.character_voice_type : info.character_type;
    summonSizeType = static_cast<EnemySizeType>(info.summon_size_type);
    hitEffectHeigh = info.hit_effect_height;
    kikiAttack = info.kiki_attack;
    isActiveSerial = info.active_skill_in_order;
    TakeStats(info, spawn.scaling);
    TakeHabits(info);
    TakeActiveSkills(info);
    TakePassiveSkills(info);

    // Heal and the damage methods draw through view, so it has to be there before the first
    // ability is checked.
    view = MakeView(*ViewRoot);
    EnemySpriteRenderRoot = &view->SetUp(*this, info.image_scale);

    ChangeSercheArea();
    InitSkillSearcheArea();
    StartLastingAbilities();
    AbilityBattleTimeSet();
    InitHpParSet();
    AbilityCheck(PassiveTrigerType::HP_PAR);
}

// HP, attack and EXP are multiplied by their levels, whereas defence, footing and speed only get
// something added. With an hp_level of 1.5, 5000 HP become 7500. A missing HP or attack level
// counts as a hundredth, a missing EXP level as 1.
void Enemy::TakeStats(const EnemyData& info, const N7::Data::EnemyScaling& scaling) {
    battleLevel = scaling.battle_level;
    attributeType = scaling.element;
    AttrResistData = scaling.attr_resistances;

    const float hp = FactorOr(scaling.hp_level, 0.01f) * info.hp;
    baseStatus.maxHp = hp < 0 ? 1 : std::trunc(hp);
    // Filled to the base just read, without buffs, so a new phase doesn't inherit the HP that the
    // last one ended with.
    currentHp = maxHp();
    baseStatus.attack = std::trunc(FactorOr(scaling.atk_level, 0.01f) * info.attack);
    baseStatus.defense = info.defense + std::floor(scaling.def_add);
    baseStatus.footing = info.footing_point + scaling.footing_add;
    baseStatus.moveSpeed = info.move_speed + scaling.speed_add;
    baseStatus.attackRadius = info.attack_radius;
    baseStatus.radius = info.radius;
    baseStatus.hitRate = info.hit_rate;
    baseStatus.criticalRate = info.critical_point;
    baseStatus.kikiDamageStopRate = WaitBeforeTree;
    exp = ToInt(std::floor(FactorOr(scaling.exp_level, 1) * info.exp));
    expPerAttack = info.exp_per_attack;
}

void Enemy::TakeHabits(const EnemyData& info) {
    enemyType = info.enemy_type;
    enemyName = info.name;
    sizeType = static_cast<EnemySizeType>(info.size_type);
    // Needs sizeType, which is why it comes after the line above.
    ShapeBody();
    hpGaugeType = static_cast<EnemyHpGaugeType>(info.hp_gauge_type);
    notice = info.notice;
    vertex = info.vertex;
    attackEffectSize = info.attack_effect_size;
    battleItemId = info.battle_item_id;
    battleItemDropRate = info.battle_item_drop_rate;

    moveType = static_cast<EnemyMoveType>(info.move_type);
    waitTime = info.wait_time;
    moveTime = info.move_time;
    lineChangeMoveType = static_cast<EnemyLineChangeMoveType>(info.lc_move_type);
    lineChangeTriggerType = static_cast<EnemyLineChangeTriggerType>(info.lc_trigger_type);
    lineChangeMaxCount = info.lc_max_count;
    lineChangeInterval = info.lc_interval;

    attackInterval = info.attack_pace;
    // Attack counts its interval from here, so the first strike after a spawn or a change of phase
    // comes one full interval later.
    lastAttackTime = Now();
}

// Down through all lines that it covers, leaning as they do: whatever reaches into one finds it there.
void Enemy::ShapeBody() {
    auto& body = *node->Get<engine::Area>();
    const float half = body.radius;
    const float linesBelow = static_cast<float>(sizeType);
    // The middle of the lowest line covered. With a size value of 2 it lies two line heights down
    // and two lean widths to the left.
    const Vec2 foot{-linesBelow * BattleGridManager::lineBufW, -linesBelow * BattleGridManager::LineH};
    body.shape = sizeType == EnemySizeType::SMALL ? engine::AreaShape::Circle : engine::AreaShape::Polygon;
    // The corners run around the outline: top left, top right, bottom right, bottom left. In
    // another order the edges would cross.
    body.points = {{-half, half}, {half, half}, foot + Vec2{half, -half}, foot - Vec2{half, half}};
}

// Replaces the list instead of adding to it, as it runs again for a boss's next phase. Entries
// with an id below 1 or without a record are left out, so the list may be shorter than the
// record's.
void Enemy::TakeActiveSkills(const EnemyData& info) {
    firstActiveSkillInterval = info.as_first_interval;
    activeSkillInterval = -1;
    lastActiveSkillTime = Now();
    activeSkills.clear();
    for (const auto& entry : info.active_skills) {
        const auto record = entry.id > 0 ? ActiveSkillInfo::Create(entry.id, entry.level) : nullptr;
        if (!record)
            continue;
        const auto& skill = activeSkills.emplace_back(engine::MakeShared<ActiveSkill>(record));
        skill->Weight = entry.weight;
        skill->Interval = entry.interval;
    }
}

void Enemy::TakePassiveSkills(const EnemyData& info) {
    PassiveSkills.clear();
    for (const auto& entry : info.passive_skills)
        if (const auto record = entry.id > 0 ? PassiveSkillInfo::Create(entry.id, entry.level) : nullptr)
            PassiveSkills.push_back(engine::MakeShared<PassiveSkill>(record));
}

// These are checked at spawn and again in a new phase, once DropPassiveEffects has cleared away
// what the old phase's abilities had set up.
void Enemy::StartLastingAbilities() {
    using enum PassiveTrigerType;
    for (const PassiveTrigerType trigger : {ALWAYS, ZONE, BATTLE_AREA, BATTLE_AREA_SET})
        AbilityCheck(trigger);
}

// Reads the parts to remove from PassiveSkills, so it must run before TakePassiveSkills clears
// that list; afterwards the old buffs could no longer be found. A part is taken out of the area,
// plain and zone buffs alike.
void Enemy::DropPassiveEffects() {
    zoneCtr->RemoveAll();
    BattleAbilityAreaController::Instance()->RemoveArea(false, enemyId);
    for (const auto& skill : PassiveSkills) {
        for (const auto& part : skill->info->parts) {
            StatusMgr->RemoveAreaBuffPart(part);
            StatusMgr->RemoveBuffPart(part);
            StatusMgr->RemoveZoneBuffPart(part);
        }
    }
}

// The index moves first. From its initial 0, a boss with two entries gets entry 1 on the first
// call; the second call reaches 2, logs and returns false with his stats untouched.
bool Enemy::BossChangeStatus() {
    ++bossIndex;
    if (bossIndex < 0 || bossIndex >= GetBossListCount() || !bossList[bossIndex].enemy) {
        engine::LogError("Error Status List:" + std::to_string(GetBossListCount()) +
                         " index=" + std::to_string(bossIndex));
        return false;
    }
    const auto& phase = bossList[bossIndex];
    const EnemyData& info = *phase.enemy;
    TakeStats(info, phase);
    TakeHabits(info);
    // Forced, because the unforced kind works only on a stunned or forbidden enemy. The skill
    // under way belongs to the old phase and goes before the list is replaced.
    ActiveSkillCancell(true);
    // Otherwise the skill that ended the last phase would still be on record when this one ends.
    LastActiveSkillActivator = nullptr;
    LastActiveSkillIsCritical = false;
    TakeActiveSkills(info);
    DropPassiveEffects();
    TakePassiveSkills(info);

    ChangeSercheArea();
    ResetSkillSearcheArea();
    InitSkillSearcheArea();
    StartLastingAbilities();
    InitHpParSet();
    view->ChangePhase(info.image_scale);
    AbilityCheck(PassiveTrigerType::HP_PAR);
    Controller().PassiveSkillBossChangeStatusAllCheck();
    return true;
}

void Enemy::Think() {
    Fsm.ChangeState(std::make_shared<EnemyThinkState>());
}

void Enemy::Summon() {
    Fsm.ChangeState(std::make_shared<EnemySummonState>());
}

void Enemy::Die() {
    Fsm.ChangeState(std::make_shared<EnemyDeadState>(), true);
}

// The state alone isn't enough: the machine must also be locked against further changes.
bool Enemy::IsDead() const {
    return Fsm.IsChangeLock() && Fsm.IsIn<EnemyDeadState>();
}

void Enemy::GameUpdate() {
    // Renewed before the state runs, since CounterAttack lets only the leader of a cell give the
    // order to strike.
    GroupNo = Grid().GetStackIndex(enemyId, currentGameX, currentGameY);
    // Catches HP that ran out without a death check, before the state can act once more.
    if (currentHp < 1 && !IsDead())
        DeadCheck(LastAttackChara.get(), false);
    Fsm.UpdateState();
    // The state's update may have ended its life, so this is asked afterwards.
    if (IsAlive())
        AbilityBattleTimeCheck();
}

bool Enemy::HandleMessage(const BattleObjectTelegram& telegram) {
    return Fsm.HandleMessage(telegram);
}

void Enemy::OnAreaStay(engine::Node& other) {
    const auto cell = BattleGridManager::CellOf(other);
    if (!cell)
        return;
    // A large one touches the lines below its own, too.
    const float height = Position().y - BattleGridManager::GetPosition(cell->X, cell->Y).y;
    // Only a cell within half a line of its own height counts. Without this, a large enemy would
    // take its place from a lower line that its body merely reaches into.
    if (std::abs(height) > BattleGridManager::LineH / 2)
        return;
    currentGameX = cell->X;
    currentGameY = cell->Y;
}

// --- Stats with buffs

int Enemy::PeekHpMax() const {
    // At least 1, so that HpFraction can divide by it.
    return std::max(1, ToInt(StatusMgr->Apply(maxHp(), BuffStatus::MaxHp)));
}

// When a buff ends and the maximum drops from 1000 to 800, 900 HP become 800. They don't come back
// if the maximum rises again.
int Enemy::CalHpMax() {
    const int most = PeekHpMax();
    currentHp = std::min(currentHp, most);
    return most;
}

int Enemy::CalAttack() const {
    return std::max(0, ToInt(StatusMgr->Apply(attack(), BuffStatus::Attack)));
}

// The pace is a time between attacks, so a higher coefficient shortens it: 3 seconds become 1.5 at
// +1 and 6 at -0.5. At -1 or below the divisor would be zero or negative, and the longest possible
// time is given instead.
float Enemy::CalAttackPace() const {
    constexpr float Never = std::numeric_limits<float>::max();
    const float coef = StatusMgr->GetCoefAddStatus(BuffStatus::AttackPace);
    return coef > -1 ? std::clamp(attackPace() / (coef + 1), 0.0f, Never) : Never;
}

int Enemy::CalDefense() const {
    return std::max(BattleConstants::MIN_DEFENCE, ToInt(StatusMgr->Apply(defense(), BuffStatus::Defense)));
}

float Enemy::CalCritical() const {
    return std::max(0.0f, StatusMgr->Apply(criticalRate(), BuffStatus::Critical));
}

float Enemy::CalMoovSpeed() const {
    return std::max(0.0f, StatusMgr->Apply(moveSpeed(), BuffStatus::MoveSpeed));
}

float Enemy::CalFooting() const {
    return std::max(0.0f, StatusMgr->Apply(footing(), BuffStatus::Footing));
}

// Not const, as CalHpMax may lower currentHp. That also keeps the result from exceeding 1.
float Enemy::HpFraction() {
    const int most = CalHpMax();
    return static_cast<float>(currentHp) / most;
}

bool Enemy::IsStunned() const {
    return StatusMgr->IsAilStatusExist(AilmentType::STAN);
}

// A range over the enum's order: a type placed between these two counts as a hate type, and one
// placed outside doesn't.
bool Enemy::IsHateType() const {
    return moveType >= EnemyMoveType::HATE && moveType <= EnemyMoveType::HATE_ACTIVESTOP_AND_WAITMOVE;
}

// --- Areas and marks

void Enemy::ChangeSercheArea() {
    enemySercheAreaCtr->Init(0, *this);
}

void Enemy::ShowTargetIcon(bool shown) {
    view->ShowTargetIcon(shown);
}

void Enemy::TargetDecided() {
    view->TargetDecided();
}

}  // namespace Battle
