/*
 * Carries out one part of a skill by its type, in two steps: GetTargets chooses the targets and
 * PartActivateNew applies the part to them. One group of types goes through PartActivate, which
 * searches again for itself and hands the work to SkillHits or SkillBuffs through Touch. The
 * others use the targets they were given, or none, and act on zones, the gauge, the battle's
 * settings or the views. The list that comes back can serve as `lastTargets` for the next part,
 * which is how a COPY part reaches the same targets. CheckEscape stands apart from this path and
 * uses up counters on the holder's statuses.
 */
#include "battle/skills/SkillPart.h"

#include <algorithm>
#include <cmath>

#include "battle/field/BattleAbilityAreaController.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerGlobalState.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/GameTime.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/skills/PartCutin.h"
#include "battle/skills/SkillBuffs.h"
#include "battle/skills/SkillHits.h"
#include "battle/skills/SkillUnits.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IPlayerCharaView.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

using namespace engine;
using N7::Data::ToInt;

namespace Battle {
namespace {

using Kind = SkillPartType;

constexpr int MusicFadeMilliseconds = 500;

// --- Targets

SkillTargets InSearchArea(BattleObject* user, const SkillPartInfo& part) {
    // The search belongs to the user and is looked up by the part's id. A user that is neither a
    // character nor an enemy finds nobody.
    if (auto* chara = As<PlayerChara>(user))
        return chara->GetSkillPartTarget(part.id);
    auto* enemy = As<Enemy>(user);
    return enemy ? enemy->GetSkillPartTarget(part.id) : SkillTargets{};
}

// A pair has no opponent of its own here; its front character's is taken. The result is null when
// there is nobody to ask.
Ref<BattleObject> OpponentOf(BattleObject* user) {
    if (const auto* enemy = As<Enemy>(user))
        return enemy->AttackTarget;
    const auto* pair = As<PlayerPair>(user);
    const PlayerChara* chara = pair ? pair->charaFront.get() : As<PlayerChara>(user);
    return chara ? chara->AttackTarget.get() : nullptr;
}

// --- Parts that take whoever is in their own search area

void Touch(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    // Both numbers are added before rounding, so fractions can add up to a whole cell. Only the
    // two knockbacks use the result.
    const int cells = ToInt(part.attack + part.skillPlusAttack);
    switch (part.type) {
        case Kind::ATTACK:
            return SkillHits::Attack(user, part, targets);
        case Kind::HEAL:
        case Kind::HEAL_PAR:
            return SkillHits::Heal(user, part, targets);
        case Kind::KNOCKBACK:
            return SkillHits::Knockback(user, targets, cells);
        case Kind::RELATIVE_KNOCKBACK:
            return SkillHits::RelativeKnockback(user, targets, cells);
        case Kind::STAN:
            return SkillHits::Stan(user, part, targets);
        case Kind::LEVELUP:
            return SkillHits::LevelUp(user, part, targets);
        case Kind::STATUS_RECOVER:
        case Kind::SELECT_STATUS_RECOVER:
        case Kind::DOWN_STATUS_RECOVER:
            return SkillBuffs::Recover(part, targets);
        // SPUP comes this way too and ends here: its targets are found and returned, but nothing
        // is done to them.
        default:
            return;
    }
}

SkillTargets PartActivate(BattleObject& user, const SkillPartInfo& part) {
    const SkillTargets targets = InSearchArea(&user, part);
    // Leaving before the background effect means that a part which finds nobody shows nothing. The
    // empty list it returns also leaves a following COPY part without targets, if the caller
    // passes it on.
    if (targets.empty())
        return {};
    if (part.bgEffectId != 0)
        BattleUtil::ShowBGEffect(part.bgEffectId);
    Touch(user, part, targets);
    return targets;
}

// --- Parts that leave something on the field

Shared<ZoneSkillInfo> ZoneOf(const Shared<SkillPartInfo>& part, int skillLevel) {
    // Gives null for an id below 1, for a zone that could not be created and for one without a
    // part. Zone and AreaZone accept that null and do nothing.
    if (part->zoneSkillId < 1) {
        LogWarning("Error select Zone Skill Id:" + std::to_string(part->zoneSkillId));
        return {};
    }
    const auto zone = ZoneSkillInfo::Create(part, part->zoneSkillId, skillLevel);
    return zone && zone->part ? zone : nullptr;
}

void Zone(BattleObject& user, const Shared<ZoneSkillInfo>& zone) {
    if (auto* chara = As<PlayerChara>(&user); chara && zone)
        chara->SetZoneSkill(zone);
    if (auto* enemy = As<Enemy>(&user); enemy && zone)
        enemy->SetZoneSkill(zone);
}

void AreaZone(BattleObject& user, const Shared<ZoneSkillInfo>& zone) {
    if (auto* chara = As<PlayerChara>(&user); chara && zone)
        chara->SetAreaZoneSkill(zone);
    if (auto* enemy = As<Enemy>(&user); enemy && zone)
        enemy->SetAreaZoneSkill(zone);
}

// Only a character can set an area. For an enemy the area is still created, but then dropped
// without a word.
void Area(BattleObject& user, const SkillPartInfo& part, int skillLevel) {
    if (part.areaSkillId < 1)
        return LogWarning("Error select Area Skill Id:" + std::to_string(part.areaSkillId));
    const auto area = AreaSkillInfo::Create(part.areaSkillId, skillLevel);
    const auto* chara = As<PlayerChara>(&user);
    // The area is registered under the pair's id and the character's position, front or back, so
    // both are read from the user at this moment.
    if (chara && area && area->part && area->areaType != AreaSkillInfo::AreaType::NONE)
        BattleAbilityAreaController::Instance()->SetAreaSkill(true, chara->Pair->PairId, chara->isFront(),
                                                              area);
}

// --- Parts that change the battle

void ChargeGauge(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    // A character charges its own pair whether or not there are targets. Any other user needs at
    // least one target and names no pair.
    if (const auto* chara = As<PlayerChara>(&user))
        chara->Pair->AddSkillPoint(part.attack);
    else if (!targets.empty())
        BattleUtil::AddSkillPoint(nullptr, part.attack);
}

void ChangeEnemyLimit(const SkillPartInfo& part) {
    auto& battle = *BattleMainSceneController::GameController();
    // The limit is rounded down, so 7.9 counts as 7. The end is a point in battle time, not a
    // duration: 20 seconds cast at 30 end at 50. A later part overwrites both values, even if the
    // earlier one would have lasted longer.
    battle.OverEnemyLimit = ToInt(std::floor(part.attack));
    battle.OverEnemyLimitEndTime = GameTime::BattleTime() + part.effectTime;
}

void ChangeGameOverMode(const SkillPartInfo& part) {
    // The part's value is used as the number of a mode. Anything but the two known modes switches
    // back to NONE, so a part can also be used to end the effect.
    const RebornStopType mode{ToInt(part.attack)};
    const bool isKnown = mode == RebornStopType::ALL_STOP || mode == RebornStopType::KIKI_STOP;
    BattleMainSceneController::GameController()->GlobalState->rebournStop =
        isKnown ? mode : RebornStopType::NONE;
}

// The telegram has no fields of its own for this: HitCount carries the part's rounded value, so
// the receiver has to read it in that sense.
void Summon(BattleObject& user, const SkillPartInfo& part) {
    MessageDispatcher::SendMessage(
        &user, BattleMainSceneController::GameController(), TelegramType::EnemySummon,
        {.HitCount = ToInt(part.attack), .enemyAttributeType = part.attributeType});
}

// The boss returns with all of its phases.
void SummonLastBoss(BattleObject& user, const SkillPartInfo& part) {
    // HealAmount carries the part's hitMin here, and the value is held between 0 and 1, so 1.5 is
    // sent as 1. Users other than enemies are ignored.
    if (As<Enemy>(&user))
        MessageDispatcher::SendMessage(
            &user, BattleMainSceneController::GameController(), TelegramType::EnemyLastBossSummon,
            {.HealAmount = part.hitMin, .AddValue = std::clamp(part.attack, 0.0f, 1.0f)});
}

void Intercept(BattleObject& user, const SkillPartInfo& part) {
    if (auto* enemy = As<Enemy>(&user))
        enemy->ActiveSkillIntercept(part.hitMin, part.hitMax, part.effectTime);
}

// A pair wears it on its front character.
void Aura(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    const auto* caster = As<PlayerChara>(&user);
    if (!caster)
        return;
    // The caster wears the aura even if there are no targets. The loop leaves it out, so that it
    // does not get a second one when its own pair is among them.
    caster->view->ShowBattleCommonUnit(part.effectTime, BattleResource::TEMPLATE_EFFECT_AURA_SKILL);
    for (const auto& target : targets) {
        const auto* pair = As<PlayerPair>(target);
        const PlayerChara* chara = pair ? pair->charaFront.get() : As<PlayerChara>(target);
        if (chara && chara != caster)
            chara->view->ShowBattleCommonUnit(part.effectTime, BattleResource::TEMPLATE_EFFECT_AURA_SKILL);
    }
}

}  // namespace

SkillTargets SkillPart::GetTargets(BattleObject* skillUser, const SkillPartInfo& part,
                                   const SkillTargets& lastTargets) {
    // COPY is decided first and needs no search. ATTACK_TARGET follows whomever the user is
    // attacking now, and gives an empty list once that opponent has fallen; all other area types
    // use the part's search area.
    if (part.targetAreaType == SkillAreaType::COPY)
        return lastTargets;
    if (part.targetAreaType != SkillAreaType::ATTACK_TARGET)
        return InSearchArea(skillUser, part);
    const Ref<BattleObject> opponent = OpponentOf(skillUser);
    return HasFallen(opponent) ? SkillTargets{} : SkillTargets{opponent};
}

SkillTargets SkillPart::PartActivateNew(BattleObject* skillUser, const Shared<SkillPartInfo>& part,
                                        const SkillTargets& targets, int skillLevel) {
    // The user and the part are used without a check, so neither may be null. The skill level
    // matters only to zones and areas.
    BattleObject& user = *skillUser;
    switch (part->type) {
        case Kind::ATTACK:
        case Kind::HEAL:
        case Kind::HEAL_PAR:
        case Kind::KNOCKBACK:
        case Kind::RELATIVE_KNOCKBACK:
        case Kind::SPUP:
        case Kind::STAN:
        case Kind::LEVELUP:
        case Kind::STATUS_RECOVER:
        case Kind::SELECT_STATUS_RECOVER:
        case Kind::DOWN_STATUS_RECOVER:
            // The one branch that returns its own finds instead of `targets`.
            return PartActivate(user, *part);

        case Kind::BUFF:
            SkillBuffs::Buff(user, part, targets);
            break;
        case Kind::MULTISTAGE_ATTACK:
            SkillBuffs::MultistageAtttack(*part, targets);
            break;
        case Kind::HP_COST:
            SkillHits::HpCost(user, *part, targets);
            break;
        case Kind::ZONE:
            // ZoneOf passes on the shared part itself, not a copy, to the creation of the zone.
            Zone(user, ZoneOf(part, skillLevel));
            break;
        case Kind::AREA_ZONE:
            AreaZone(user, ZoneOf(part, skillLevel));
            break;
        case Kind::AREA:
            Area(user, *part, skillLevel);
            break;
        case Kind::SP_CHARGE:
            ChargeGauge(user, *part, targets);
            break;
        case Kind::CHANGE_BGM:
            // The part's name doubles as the name of the music.
            BattleUtil::PlayBgm(part->name, MusicFadeMilliseconds);
            break;
        case Kind::CHANGE_ENEMY_LIMIT:
            ChangeEnemyLimit(*part);
            break;
        case Kind::CHANGE_GAMEOVER_MODE:
            ChangeGameOverMode(*part);
            break;
        case Kind::ENEMY_SUMMON:
            Summon(user, *part);
            break;
        case Kind::ENEMY_LAST_BOSS_SUMMON:
            SummonLastBoss(user, *part);
            break;
        case Kind::ENEMY_ACTIVE_SKILL_INTERCEPT:
            Intercept(user, *part);
            break;
        case Kind::PLAY_CUTIN:
            PartCutin::PlayCutin(user, *part);
            break;
        case Kind::AURA:
            Aura(user, *part, targets);
            break;
        // An unknown type has no effect, but the targets are still returned, so a COPY part after
        // it works as usual.
        default:
            break;
    }
    return targets;
}

// Each call that returns true changes a counter, so ask once per hit. An escape with a value of
// 2.5 allows two dodges from a counter of 0: at 2 it has reached the rounded-down value and the
// next escape is tried. Without a status manager there is no dodge.
bool SkillPart::CheckEscape(StatusManager* statusMgr) {
    if (!statusMgr)
        return false;
    for (const auto& escape : statusMgr->GetAilmentStatusSkillPartInfo(AilmentType::ESCAPE)) {
        if (!escape->CheckOverCounterFloor()) {
            ++escape->counter;
            return true;
        }
    }
    return false;
}

}  // namespace Battle
