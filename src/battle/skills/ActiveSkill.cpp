/*
 * Builds a special attack from its master row and plays it out batch by batch. Activate wraps one
 * use in a function object that RunInBatches calls for the parts between two waits. That object
 * lives through the run, so the bonus drawn at its start and the last part's targets carry over,
 * while the opponents reached are gathered anew per batch. After a batch its sounds and effect
 * start, and for a player's character a routine on the game controller counts the kills and hands
 * out experience.
 */
#include "battle/skills/ActiveSkill.h"

#include <algorithm>

#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerGlobalState.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/GameTime.h"
#include "battle/skills/SkillBatches.h"
#include "battle/skills/SkillHits.h"
#include "battle/skills/SkillPart.h"
#include "battle/skills/SkillUnits.h"
#include "battle/status/StatusManager.h"
#include "battle/views/ISkillView.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Streams.h"

using namespace engine;
using N7::Data::MasterDataStore;
using N7::Data::OrEmpty;

namespace Battle {
namespace {

constexpr float BonusStunSeconds = 3;

// What the user's ailments add to one use of the skill; 0 where the draw has failed.
struct Bonus {
    int cells = 0;
    float stunSeconds = 0;
    bool stuns = false;
};

// How many of the ailment the holder has, if their values together win a draw.
int Draw(const StatusManager& status, AilmentType ailment) {
    // The count comes back, not the value: three ailments with a joint value of 0.4 give 3 in four
    // draws of ten, else 0. The strict comparison lets a value of 0 lose even against a draw of 0.
    const int count = status.GetAilmentStatusCount(ailment);
    return count > 0 && Random::Range(0.0f, 1.0f) < status.GetAilmentStatus(ailment) ? count : 0;
}

Bonus DrawBonus(const StatusManager& status) {
    Bonus bonus{.cells = Draw(status, AilmentType::ACTIVE_SKILL_PLUS_KNOCKBACK)};
    if (const int stuns = Draw(status, AilmentType::ACTIVE_SKILL_PLUS_STAN)) {
        bonus.stuns = true;
        // Two such ailments and a DOWN_TIME_UP of 1.5 make 3 * 2 + 1.5 = 7.5 seconds.
        bonus.stunSeconds =
            BonusStunSeconds * static_cast<float>(stuns) + status.GetAilmentStatus(AilmentType::DOWN_TIME_UP);
    }
    return bonus;
}

Routine KillingBonusUIShow(int killCount, int downCount, float upExpPer) {
    co_await Seconds(0.5);
    BattleUtil::PlaySoundRx("battle_se_089");
    // The view gets the whole factor: a bonus of 0.6 is shown as 1.6.
    ISkillView::Instance().ShowKillingBonus(killCount, upExpPer + 1);
    if (downCount < 1)
        co_return;
    co_await Seconds(0.2);
    BattleUtil::PlaySoundRx("battle_se_034");
    ISkillView::Instance().ShowBossBonus(downCount);
    BattleMainSceneController::GameController()->GlobalState->BossSpawnCount -= downCount;
}

// The dearer the skill and the more it has felled, the more experience each of them gives. Those that fell
// while stunned bring the next boss nearer.
void GiveKillingBonus(PlayerChara& chara, float cost, const SkillTargets& opponents) {
    std::vector<const Enemy*> killed;
    for (const auto& opponent : opponents)
        if (const auto* enemy = As<Enemy>(opponent);
            enemy && enemy->IsDead() && enemy->LastActiveSkillActivator == &chara)
            killed.push_back(enemy);
    if (killed.empty())
        return;
    const int killCount = static_cast<int>(killed.size());
    const int downCount =
        static_cast<int>(std::ranges::count(killed, true, &Enemy::LastActiveSkillIsCritical));
    // A cost of 50 gives 50 / 10 - 2 = 3; with two kills that makes (3 + 2) * 0.2 = 1.0 per enemy.
    // Costs up to 20 add nothing, costs from 120 on add 10, and the total stops at 3.0.
    const float forCost = std::clamp(cost / 10 - 2, 0.0f, 10.0f);
    const float upExpPer = std::min((forCost + static_cast<float>(killCount)) * 0.2f, 3.0f);
    BattleMainSceneController::GameController()->Start(KillingBonusUIShow(killCount, downCount, upExpPer));
    // An enemy that is already entered keeps its first value.
    for (const Enemy* enemy : killed)
        chara.Pair->ActiveSkillKillingDic.try_emplace(enemy->EnemyID(), upExpPer);
}

// Waits for the last blow: the experience of those who fell before it is still on its way.
Routine KillingBonus(Ref<PlayerChara> chara, float cost, SkillTargets opponents, float lastBlow) {
    if (lastBlow > 0)
        co_await Until([due = GameTime::BattleTime() + lastBlow] { return GameTime::BattleTime() > due; });
    // The character may be gone after the wait; then there is no bonus.
    if (chara)
        GiveKillingBonus(*chara, cost, opponents);
}

// One use of a skill, from batch to batch.
class Use {
public:
    // The draw happens here, once per use and before a part has run, so buffs that the skill
    // itself puts on come too late for it. The user must have a status manager.
    Use(BattleObject& user, Shared<ActiveSkillInfo> info)
        : user(user), info(std::move(info)), bonus(DrawBonus(*StatusOf(&user))) {}

    void operator()(SkillBatch batch) {
        opponents.clear();
        hasPushed = hasStunned = false;
        for (const auto& part : batch)
            RunPart(part);
        // Needs the complete list of opponents and both flags, so it has to follow the last part.
        GiveUnusedBonus();
        Show();
        // The routine takes its own copy of the opponents, since the next batch clears the list.
        if (auto* chara = As<PlayerChara>(&user))
            BattleMainSceneController::GameController()->Start(
                KillingBonus(chara, info->cost, opponents, SkillHits::LastBlowOf(batch)));
    }

private:
    void RunPart(const Shared<SkillPartInfo>& part) {
        // The parts belong to the shared info and serve later uses too, so the bonus is set for
        // this one call and taken back after it.
        part->skillPlusAttack = TakeBonus(part->type);
        const SkillTargets targets = SkillPart::GetTargets(&user, *part, lastTargets);
        lastTargets = SkillPart::PartActivateNew(&user, part, targets, info->skillLevel);
        part->skillPlusAttack = 0;
        // Friends that a part reached are left out, and an opponent hit by several parts is
        // entered once, so that the leftover bonus does not push it twice.
        for (const auto& target : lastTargets)
            if (IsOpponent(target) && std::ranges::find(opponents, target) == opponents.end())
                opponents.push_back(target);
    }

    // It goes to the batch's first push and to its first stun.
    float TakeBonus(SkillPartType type) {
        // The flag goes up before targets are sought: a push that meets nobody still uses up the
        // batch's bonus. With 2 cells, two pushes get 2 and 0.
        if (type == SkillPartType::KNOCKBACK || type == SkillPartType::RELATIVE_KNOCKBACK)
            return std::exchange(hasPushed, true) ? 0 : static_cast<float>(bonus.cells);
        if (type == SkillPartType::STAN)
            return std::exchange(hasStunned, true) ? 0 : bonus.stunSeconds;
        return 0;
    }

    // A batch without such a part gives it to all opponents that it has reached.
    void GiveUnusedBonus() {
        if (bonus.cells > 0 && !hasPushed)
            SkillHits::Knockback(user, opponents, bonus.cells);
        if (bonus.stuns && !hasStunned)
            for (const auto& opponent : opponents)
                if (auto* enemy = As<Enemy>(opponent))
                    enemy->StanStop(bonus.stunSeconds);
    }

    bool IsOpponent(const Ref<BattleObject>& target) const {
        return As<Enemy>(&user) ? As<PlayerPair>(target) != nullptr : As<Enemy>(target) != nullptr;
    }

    void Show() const {
        // The timers hang on the controller and carry their own copy of the cue name, so a sound
        // can still come after the use has ended.
        for (const auto& sound : info->skillSe)
            Timer(sound.se_delay)
                .Subscribe(BattleMainSceneController::GameController().get(),
                           [cue = sound.se_name] { BattleUtil::PlaySoundRx(cue); });
        ISkillView::Instance().ShowEffect(user, *info);
    }

    BattleObject& user;  // the use ends with it
    Shared<ActiveSkillInfo> info;
    Bonus bonus;
    SkillTargets lastTargets;

    // Of the running batch
    SkillTargets opponents;
    bool hasPushed = false, hasStunned = false;
};

}  // namespace

Shared<ActiveSkillInfo> ActiveSkillInfo::Create(int skillId, int skillLevel) {
    const auto row = MasterDataStore::GetActiveSkillData(skillId);
    if (!row) {
        LogError("Get Master Active Skill is null:" + std::to_string(skillId));
        return {};
    }
    auto info = MakeShared<ActiveSkillInfo>();
    info->skillId = skillId;
    info->skillLevel = skillLevel;
    info->name = row->ReplaceInfo(row->name, skillLevel);
    info->detail = row->ReplaceInfo(row->detail, skillLevel);
    info->cost = row->cost;
    info->coolTime = row->cool_time;
    info->parts = SkillPartInfo::CreateAll(row->partIds(), skillLevel);
    info->templateName = OrEmpty(row->prefab_name);
    info->urCutsceneTemplateName = OrEmpty(row->ur_cutscene_prefab);
    info->attackEffectSize = row->attack_effect_size;
    info->deleteDuration = row->delete_duration;
    info->templateMoveX = row->prefab_move_x;
    info->cutinType = row->cutin_type;
    info->skillType = row->skill_type;
    for (const auto& sound : row->skillSe())
        info->skillSe.push_back({OrEmpty(sound.se_name), sound.se_delay});
    info->isAreaRender = row->area_render_hide == 0;
    info->remineTime = row->remine_time;
    info->enemyFirstInterval = row->enemy_first_interval;
    info->enemyStopCount = row->enemy_stop_count;
    return info;
}

// Neither `user` nor `info` may be empty: both are dereferenced at once.
void ActiveSkill::Activate(BattleObject* user) const {
    RunInBatches(*user, info->parts, Use(*user, info));
}

}  // namespace Battle
