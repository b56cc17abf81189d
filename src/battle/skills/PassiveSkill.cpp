/*
 * Builds abilities from their master rows and runs them on call. Activate puts the call into a
 * queue that one routine works off: it checks the activation limit, counts, shows cut-in and
 * effect and passes the parts to RunInBatches. An Activation then picks targets part by part,
 * leaving out the ignored ids. PassiveSkillHpParSet stands before this for abilities tied to HP
 * and remembers whether one is in force.
 */
#include "battle/skills/PassiveSkill.h"

#include <algorithm>

#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerGlobalState.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/skills/SkillBatches.h"
#include "battle/skills/SkillPart.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/skills/SkillUnits.h"
#include "battle/views/ISkillView.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

using namespace engine;
using N7::Data::MasterDataStore;
using N7::Data::OrEmpty;

namespace Battle {
namespace {

constexpr float UsualEffectSeconds = 1.5f;
constexpr int InlineCutin = 1;

// One list serves both kinds: a pair is compared by PairId, an enemy by EnemyID. Targets of
// another kind are not ignored.
bool IsIgnored(const Ref<BattleObject>& target, const std::vector<int>& ids) {
    const auto* pair = As<PlayerPair>(target);
    const auto* enemy = As<Enemy>(target);
    return (pair || enemy) && std::ranges::find(ids, pair ? pair->PairId : enemy->EnemyID()) != ids.end();
}

// Each enemy that an ability fells brings the next boss one kill nearer.
void BossCountCheck(const SkillPartInfo& part, const SkillTargets& targets) {
    if (part.type != SkillPartType::ATTACK)
        return;
    // The id has to match too, so a dead enemy that was last marked by another skill is not
    // counted.
    for (const auto& target : targets)
        if (const auto* enemy = As<Enemy>(target);
            enemy && enemy->IsDead() && enemy->LastActiveSkillId == part.id)
            --BattleMainSceneController::GameController()->GlobalState->BossSpawnCount;
}

// One activation, from batch to batch.
struct Activation {
    BattleObject& pc;  // the activation ends with it
    int skillLevel;
    // A copy, since the queue entry is dropped while later batches still wait.
    std::vector<int> ignoreTargetIds;
    SkillTargets lastTargets = {};

    void operator()(SkillBatch batch) {
        for (const auto& part : batch) {
            SkillTargets targets = SkillPart::GetTargets(&pc, *part, lastTargets);
            std::erase_if(targets, [&](const auto& target) { return IsIgnored(target, ignoreTargetIds); });
            // Without ignored ids a part runs even with no targets. Clearing the list keeps the
            // next part from being handed the targets of an earlier one.
            if (targets.empty() && !ignoreTargetIds.empty()) {  // a repeat, and all have had it
                lastTargets.clear();
                continue;
            }
            lastTargets = SkillPart::PartActivateNew(&pc, part, targets, skillLevel);
            BossCountCheck(*part, targets);
        }
    }
};

}  // namespace

Shared<PassiveSkillInfo> PassiveSkillInfo::Create(int passiveSkillId, int skillLevel, bool isLeader,
                                                  int64_t mId, int64_t aId) {
    const auto row = MasterDataStore::GetPassiveSkillData(passiveSkillId);
    if (!row) {
        LogWarning("Get Master PassiveSkill Error. SkillId:" + std::to_string(passiveSkillId));
        return {};
    }
    auto info = MakeShared<PassiveSkillInfo>();
    info->triggerType = PassiveTrigerType{row->triger_type};
    info->triggerPar = row->triger_par;
    info->triggerValue = row->triger_value;
    info->triggerCount = row->triger_count;
    info->passiveSkillId = passiveSkillId;
    info->skillLevel = skillLevel;
    info->isLeaderSkill = isLeader;
    info->name = row->ReplaceInfo(row->name, skillLevel);
    info->parts = SkillPartInfo::CreateAll(row->partIds(), skillLevel);
    info->templateName = OrEmpty(row->prefab_name);
    info->templateSize = row->prefab_size;
    info->deleteDuration = row->delete_duration > 0 ? row->delete_duration : UsualEffectSeconds;
    info->cutinType = row->cutin_type;
    info->masterId = mId;
    info->assistCharaId = aId;
    info->isAreaRender = row->area_render_hide == 0;
    return info;
}

bool PassiveSkillInfo::ChancePasses() const {
    return triggerPar >= 1 || Random::Range(0.0f, 1.0f) <= triggerPar;
}

void PassiveSkill::Activate(BattleObject* pc, std::vector<int> ignoreTargetIds) {
    passiveStacks.push_back({pc, std::move(ignoreTargetIds)});
    // The entry at work stays in the queue, so a size of 1 means that a routine has to be started.
    // A call made from inside Fire only adds an entry, and push_back on a deque leaves the
    // reference that Fire holds valid.
    if (passiveStacks.size() == 1)
        pc->Start(ActiveCheck(shared_from_this()));
}

Routine PassiveSkill::ActiveCheck(std::shared_ptr<PassiveSkill> skill) {
    for (auto& stacks = skill->passiveStacks; !stacks.empty(); stacks.pop_front()) {
        // An owner that is gone or a used-up limit takes no frame: `continue` drops the entry and
        // goes on to the next at once.
        if (!stacks.front().pc || !skill->CountActivation(*stacks.front().pc))
            continue;
        skill->Fire(stacks.front());
        co_await NextFrame();
    }
}

// A character's count is its pair's, and outlives it.
bool PassiveSkill::CountActivation(BattleObject& pc) {
    const PlayerPair* pair = PairOf(&pc);
    PlayerManager* players = PlayerManager::Instance();
    const int count = pair ? players->GetPassiveActiveCount(pair->PairId, info->passiveSkillId) : activeCount;
    // With a triggerCount of 2, counts of 0 and 1 pass and the third call is refused.
    if (info->triggerCount > 0 && count >= info->triggerCount)
        return false;
    if (pair)
        players->AddPassiveActiveCount(pair->PairId, info->passiveSkillId);
    // Raised for characters too, but asked above only for units without a pair.
    ++activeCount;
    return true;
}

void PassiveSkill::Fire(const PassiveStack& stack) const {
    BattleObject& pc = *stack.pc;
    LogDebug("Passive Play:passiveSkillId=" + std::to_string(info->passiveSkillId) + "cutinType" +
             std::to_string(info->cutinType));
    if (auto* chara = As<PlayerChara>(&pc); chara && info->cutinType == InlineCutin) {
        BattleUtil::PlaySoundRx("battle_se_089");
        ISkillView::Instance().ShowCutin(*chara, *info);
    }
    if (!info->templateName.empty())
        ISkillView::Instance().ShowEffect(pc, *info);
    RunInBatches(pc, info->parts, Activation{pc, info->skillLevel, stack.ignoreTargetIds});
}

bool PassiveSkillHpParSet::Check(BattleObject* pc, float ratio) {
    using enum PassiveTrigerType;
    // Take HP_PAR with a triggerValue of 0.3 and a sure chance: at 0.25 the skill activates and
    // Enable goes up, at 0.2 nothing happens, at 0.5 Enable drops and the result is true.
    const bool watchesLow = perType == HP_PAR || perType == HP_PAR_ONECE;
    const bool holds = watchesLow ? ratio <= skill->info->triggerValue : ratio >= skill->info->triggerValue;
    if (!holds)
        return std::exchange(Enable, false);
    // A failed chance leaves Enable down, so the next call draws again. The ONECE forms leave it
    // down even after success; there only the chance and triggerCount hold back a repeat.
    if (Enable || !skill->info->ChancePasses())
        return false;
    // Before it runs: a part that changes HP leads back here.
    Enable = perType == HP_PAR || perType == HP_PAR_UP;
    skill->Activate(pc);
    return false;
}

}  // namespace Battle
