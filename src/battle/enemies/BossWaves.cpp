/*
 * Keeps a queue of bosses, each of whom enters once his countdown, in seconds or by a counter, has
 * run out and few enough others are alive. Enter fills the queue and, for a resumed battle, lets
 * Restore bring back those who stood. From then on ExecuteEnemyBossWave arms or spawns the head of
 * the queue, ShowCountdown runs the seconds down, and Announce presents each boss when he comes
 * into sight. Countdowns and bosses lie in the shared Tally. Summons by enemies bypass the queue
 * and take effect at once.
 */
#include "battle/enemies/BossWaves.h"

#include "assets/SEList.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyCreator.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleObjectTelegram.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/EnemyCharaInfoAdapter.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/views/IHudView.h"
#include "data/master/QuestTables.h"
#include "data/player/ContinueData.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"

namespace Battle {

using namespace Surroundings;
using engine::Vec2;
using N7::Data::ContinueBossData;
using N7::Data::ContinueData;
using N7::Data::EnemyBossData;
using N7::Sound::SEList;

namespace {

constexpr int BesideOthers = 1;  // pop_cond_type; any other wants the field to itself

// Filters a copy. The Tally keeps its dead, whom AreAllDown has to count.
std::vector<engine::Ref<Enemy>> LivingBosses() {
    auto bosses = Tally().bossEnemys;
    std::erase_if(bosses, [](const auto& boss) { return !boss || boss->IsDead(); });
    return bosses;
}

// Columns grow in the direction in which enemies walk, so a boss is in sight from SightColumn on.
std::vector<engine::Ref<Enemy>> BossesInSight() {
    auto bosses = LivingBosses();
    std::erase_if(bosses, [](const auto& boss) { return boss->currentGameX < SightColumn; });
    return bosses;
}

bool HasRunOut(int popType) {
    // Every type other than BySeconds goes by the counter.
    return popType == BossWaves::BySeconds ? Tally().BossSpawnTime <= 0 : Tally().BossSpawnCount <= 0;
}

// The record of a boss that stood when the battle was frozen.
const ContinueBossData* StandingRecord(const ContinueData& saved, int orderNo) {
    for (const auto& record : saved.continue_boss_data)
        if (record.order_no == orderNo)
            return record.hp >= 1 ? &record : nullptr;
    return nullptr;
}

// Cuts from the front: of 5 phases with a count of 2, the first 3 go. The data is changed in
// place, for everyone who points to it. A count as large as the list changes nothing.
void KeepLastPhases(EnemyBossData& boss, int count) {
    if (count < std::ssize(boss.statuses))
        boss.statuses.erase(boss.statuses.begin(), boss.statuses.end() - count);
}

void RestoreWounds(Enemy& boss, const ContinueBossData& record) {
    // The cap leaves at least one phase. With a list count of 3 and 5 saved changes, phase is 2,
    // bossIndex becomes 1 and one phase is kept.
    if (const int phase = std::min(record.change_status_count, boss.GetBossListCount() - 1); phase > 0) {
        boss.bossIndex = phase - 1;
        KeepLastPhases(*boss.BossData, boss.GetBossListCount() - phase);
        boss.BossChangeStatus();
    }
    // Set last, so that the saved hp holds whatever the change of phase did to it.
    boss.currentHp = record.hp;
}

// The centre of a cell above, below or behind the sender that `fits`, drawn by lot. Nobody is called to where
// a pair stands, since he would walk on behind it.
template <class Fits>
std::optional<Vec2> PlaceBeside(const BattleObjectTelegram& telegram, Fits fits) {
    // A sender that is gone, is no Enemy or has no cell on the grid yields no place.
    const auto* summoner = dynamic_cast<const Enemy*>(telegram.sender.get());
    const auto* own = summoner ? Grid().GetEnemyPositionSet(summoner->EnemyID()) : nullptr;
    if (!own)
        return {};
    std::vector<Vec2> places;
    for (int y = own->PosY - 1; y <= own->PosY + 1; ++y) {
        for (int x = own->PosX - 1; x <= own->PosX; ++x) {
            const bool onField =
                y >= 0 && y < BattleGridManager::LineCount && x >= FirstColumn && x <= LastColumn;
            // The test for the field comes first, so that the grid is never asked for a cell
            // outside it.
            if (onField && (x != own->PosX || y != own->PosY) &&
                Grid().GetPositionSet(x, y)->ExistPairId < 0 && fits(x, y))
                places.push_back(BattleGridManager::GetPosition(x, y));
        }
    }
    if (places.empty())
        return {};
    return places[engine::Random::Range(0, static_cast<int>(places.size()))];
}

}  // namespace

// --- The queue

void BossWaves::Enter(const std::vector<Boss>& bossWave, const ContinueData* saved) {
    BossWave = bossWave;
    // The order number is the place in the whole wave, not in the queue: with 0 and 1 destroyed
    // out of four, the queue starts at 2. Saved records name a boss by this number.
    for (int orderNo = 0; orderNo < std::ssize(BossWave); ++orderNo) {
        const Boss& boss = BossWave[orderNo];
        if (!saved || std::ranges::count(saved->destroy_boss, orderNo) == 0)
            BossWaveCheck.push_back({orderNo, boss});
        if (saved && !Tally().LostBossData && saved->lost_boss_id == boss->id)
            Tally().LostBossData = boss;
    }
    if (!BossWaveCheck.empty())
        StartCountdown(BossWaveCheck.front());
    // Comes after the first countdown is armed, because Restore puts the saved counters in place
    // of the fresh ones.
    if (saved)
        Restore(*saved);
}

void BossWaves::Restore(const ContinueData& saved) {
    // A number is enough, since the loop below takes that many from the front: bosses enter in
    // order, so those who stood are ahead of those still to come.
    const auto standing = std::count_if(BossWaveCheck.begin(), BossWaveCheck.end(), [&](const auto& queued) {
        return StandingRecord(saved, queued.orderNo) != nullptr;
    });
    for (int i = 0; i < standing; ++i) {
        // Each had come already, so none waits for a countdown again.
        BossWaveCheck.front().isSpawnWait = true;
        // Both are cleared, because which of them the spawn test reads depends on bossSpawnType.
        Tally().BossSpawnTime = 0;
        Tally().BossSpawnCount = 0;
        ExecuteEnemyBossWave();
    }
    for (const auto& boss : LivingBosses())
        if (const auto* record = StandingRecord(saved, boss->OrderNo); record && record->active_skill_id > 0)
            boss->ActiveSkillIntercept(record->active_skill_id, record->active_skill_level,
                                       record->active_skill_interval);

    // Only now, as the loop above has set both to 0.
    Tally().BossSpawnTime = saved.pop_time;
    Tally().BossSpawnCount = saved.pop_value;
    // Bosses who fell before the battle was frozen are not in bossEnemys. AreAllDown adds them
    // through oldBossDestroyCount.
    Tally().DestroyedBossCount = oldBossDestroyCount = static_cast<int>(saved.destroy_boss.size());
    ResumeCountdown();
}

// A countdown that still runs is that of the next boss, who would else come at once.
void BossWaves::ResumeCountdown() {
    // With the saved countdown at 0 there is nothing to resume, and ExecuteEnemyBossWave deals
    // with the head as usual.
    if (BossWaveCheck.empty() || HasRunOut(BossWaveCheck.front().bossData->pop_type))
        return;
    BossWaveCheck.front().isSpawnWait = true;
    // The spawn test reads this type and not the head's own, so the two must agree.
    bossSpawnType = BossWaveCheck.front().bossData->pop_type;
}

void BossWaves::ExecuteEnemyBossWave() {
    if (BossWaveCheck.empty())
        return;
    BossWaveCheckData& head = BossWaveCheck.front();
    const EnemyBossData& boss = *head.bossData;
    const int alive = static_cast<int>(LivingBosses().size());
    const bool besideOthers = boss.pop_cond_type == BesideOthers;

    // The countdown may run already while one boss too many is alive.
    const bool mayArm = besideOthers ? alive <= boss.pop_cond_value : alive == 0;
    // A head that is armed already is passed over, or its countdown would start anew with each
    // call. Arming ends the call, so even a pop_value of 0 spawns no earlier than the next one.
    if (!head.isSpawnWait && mayArm && HasRunOut(boss.pop_type))
        return StartCountdown(head);

    // With a pop_cond_value of 2 the countdown may start while 2 bosses live, but the spawn waits
    // until 1 is left. A boss who wants the field to himself needs it empty for both.
    const bool maySpawn = besideOthers ? alive < boss.pop_cond_value : alive == 0;
    if (!maySpawn || !HasRunOut(bossSpawnType))
        return;
    if (!Spawn(head))
        return;
    // Done only after a successful spawn, so a boss who couldn't be created stays at the front.
    // `head` refers into the queue and must not be used from here on.
    BossWaveCheck.pop_front();
    // `alive` was counted before the spawn: the warning is for a boss who enters a field without
    // others.
    if (alive > 0)
        return;
    isWarning = true;
    // CreateBoss appends to this list, so the last entry is the newcomer.
    approaching = Tally().bossEnemys.back();
    Controller().battleUI->ShowBossWarning();
}

void BossWaves::StartCountdown(BossWaveCheckData& head) {
    const EnemyBossData& boss = *head.bossData;
    head.isSpawnWait = true;
    bossSpawnType = boss.pop_type;
    // A pop_value of 7.5 stays 7.5 as seconds but becomes 7 as a count.
    if (boss.pop_type == BySeconds)
        Tally().BossSpawnTime = boss.pop_value;
    else
        Tally().BossSpawnCount = ToInt(std::floor(boss.pop_value));
}

bool BossWaves::Spawn(const BossWaveCheckData& head) {
    Enemy* boss = CreateBoss(head.bossData, Grid().GetEnemyStartPos(head.bossData->line_num), head.orderNo);
    if (!boss)
        return false;
    boss->Think();
    // In a resumed battle a boss with a record takes over its phase and hp. One without keeps what
    // he was created with.
    if (const auto& saved = BattlePrepareController::continueData())
        for (const auto& record : saved->continue_boss_data)
            if (record.order_no == boss->OrderNo)
                RestoreWounds(*boss, record);
    return true;
}

Enemy* BossWaves::CreateBoss(const Boss& boss, Vec2 pos, int orderNo) {
    // The first status supplies both the enemy's data and the scaling, so nothing can be made
    // without it.
    if (boss->statuses.empty() || !boss->statuses[0].enemy) {
        engine::LogError("BossID Target Error: id=" + boss->enemy_id);
        return nullptr;
    }
    // The start position takes line_num as it is, while gameY is held within the lines of the
    // grid. A boss who was destroyed before gets drop box 0, the same as one for whom none is set.
    Enemy& enemy = EnemyCreator::Create(
        {.info = *boss->statuses[0].enemy,
         .pos = pos,
         .gameY = std::clamp(boss->line_num, 0, BattleGridManager::LineCount - 1),
         .scaling = boss->statuses[0],
         .isBoss = true,
         .timelineDataId = boss->id,
         .dropBoxType = Tally().WasDestroyed(boss->id) ? 0 : boss->drop_box_type.value_or(0),
         .bossStatuses = boss->statuses});
    enemy.BossData = boss;
    enemy.OrderNo = orderNo;
    ++Tally().PopBossCount;
    Tally().bossEnemys.emplace_back(&enemy);
    return &enemy;
}

// Both conditions are needed, since the field may be empty while bosses are still to come. With a
// ClearBossCount of 3 and one destroyed before the freeze, two entries must be there. An entry
// whose enemy is gone counts as down.
bool BossWaves::AreAllDown() const {
    const auto& bosses = Tally().bossEnemys;
    return std::ssize(bosses) + oldBossDestroyCount == Tally().ClearBossCount &&
           std::none_of(bosses.begin(), bosses.end(),
                        [](const auto& boss) { return boss && boss->currentHp > 0; });
}

// --- What the player is told

void BossWaves::Announce() {
    for (const auto& boss : BossesInSight()) {
        // The id is remembered, so the calls that follow don't repeat the cut-in and the music.
        if (std::ranges::count(bossHPGageCheck, boss->EnemyID()) > 0)
            continue;
        bossHPGageCheck.push_back(boss->EnemyID());
        AnnounceBoss(*boss);
        SetUpGauge(*boss);
    }
    // The warning ends when its boss has been announced, has died or is gone. The loop above runs
    // first, so it ends in the very call that announces him.
    const bool isComing = approaching && !approaching->IsDead() &&
                          std::ranges::count(bossHPGageCheck, approaching->EnemyID()) == 0;
    if (isWarning && !isComing) {
        isWarning = false;
        Controller().battleUI->HideBossWarning();
    }
}

void BossWaves::AnnounceBoss(const Enemy& boss) {
    constexpr int CrossFade = 500;
    BattleMainSceneController& controller = Controller();
    const auto& stage = *controller.masterQuestData;
    // Without boss music the present track goes on.
    if (stage.battle_bgm_boss)
        BattleUtil::PlayBgm(*stage.battle_bgm_boss, CrossFade);
    if (const auto& cutIn =
            boss.vertex ? controller.AnnounceCutInBossVertexBattle : controller.AnnounceCutInBossBattle)
        cutIn->SetActive(true);
    controller.PassiveSkillBossEntryAllCheck();
    if (stage.kind == 1 || stage.kind == 2)
        BattleUtil::PlaySound(stage.kind == 1 ? SEList::battle_se_081 : SEList::battle_se_082);
}

// Some of his lives may be lost already.
void BossWaves::SetUpGauge(Enemy& boss) {
    // Listed from the last phase backwards: with a list count of 4 and a bossIndex of 1, the last
    // three are taken.
    std::vector<AttributeType> lives;
    for (const auto& phase : boss.BossData->statuses | std::views::reverse |
                                 std::views::take(boss.GetBossListCount() - boss.bossIndex))
        lives.push_back(phase.element);
    Controller().battleUI->BossHpInit(boss, lives);
}

void BossWaves::ShowCountdown() {
    int shown = 0;
    if (bossSpawnType == BySeconds) {
        // The clock itself runs here, so a second call in the same frame would make it run twice
        // as fast.
        Tally().BossSpawnTime = std::max(0.0f, Tally().BossSpawnTime - engine::Time::delta);
        // Rounded up, so that 0.2 seconds still show as 1 and 0 appears only when time is up.
        shown = ToInt(std::ceil(Tally().BossSpawnTime));
    } else if (LivingBosses().empty()) {
        // While a boss lives, 0 is shown instead of the count.
        shown = std::max(0, Tally().BossSpawnCount);
    }
    Controller().battleUI->UpdateBossNoticeCount(shown, bossSpawnType == BySeconds);
}

// --- Summons

void BossWaves::OnEnemySummon(const BattleObjectTelegram& telegram,
                              const std::vector<N7::Data::WaveTimelinesData>& wave,
                              std::optional<int> pendingLine) {
    const ExtraMessage& order = telegram.extraMsg;
    // HitCount is an index into the wave here, hence the check at both ends.
    if (order.HitCount < 0 || order.HitCount >= std::ssize(wave) || !pendingLine)
        return;
    const auto place =
        PlaceBeside(telegram, [](int x, int y) { return Grid().CheckPositionEnemyExist(x, y); });
    if (!place)
        return;
    // At the limit the summon is dropped, not put off.
    if (std::ssize(Enemies().Enemys) >= Controller().EnemyLimit())
        return engine::LogWarning("Enemy Summon Limit Over");

    // A copy, so that the element of the order applies to this one enemy and the wave keeps its
    // own.
    N7::Data::WaveTimelinesData entry = wave[order.HitCount];
    if (order.enemyAttributeType != AttributeType::NONE)
        entry.element = order.enemyAttributeType;
    const auto record = EnemyCharaInfoAdapter::Find(entry.enemy_id);
    const int line = Grid().CheckGetEnemyStartPos(*pendingLine);
    if (!record || line == -1)
        return;
    Enemy& enemy = EnemyCreator::Create({.info = *record, .pos = *place, .gameY = line, .scaling = entry});
    enemy.hpGuageStop = true;
    enemy.Summon();
}

void BossWaves::OnEnemyLastBossSummon(const BattleObjectTelegram& telegram) {
    const Boss boss = Tally().LostBossData;
    if (!boss)
        return;
    const ExtraMessage& order = telegram.extraMsg;
    // HitCount is the number of last phases he returns with, and AddValue the share of his full
    // hp, 0.5 being half. Where they are 0 he gets all phases and full hp.
    if (const auto place = PlaceBeside(telegram, [](int, int) { return true; }))
        EnemyBossSummon(boss, *place,
                        order.HitCount > 0 ? order.HitCount : static_cast<int>(boss->statuses.size()),
                        order.AddValue > 0 ? order.AddValue : 1);
}

void BossWaves::EnemyBossSummon(const Boss& boss, Vec2 pos, int statusLimit, float hpPer) {
    // Must precede CreateBoss, which reads the first status: he starts in the first phase that is
    // left. The cut lasts, so a later summon finds no more phases than these.
    KeepLastPhases(*boss, statusLimit);
    // For a boss who is not in the wave this gives its size, one past the last order number.
    const int orderNo =
        static_cast<int>(std::find(BossWave.begin(), BossWave.end(), boss) - BossWave.begin());
    Enemy* enemy = CreateBoss(boss, pos, orderNo);
    if (!enemy)
        return;
    // Rounded down: half of 999 is 499.
    enemy->currentHp = ToInt(std::floor(enemy->CalHpMax() * hpPer));
    // He no longer counts as destroyed, neither here nor in the saved data. Otherwise Enter would
    // leave him out of the queue when the battle is resumed.
    --Tally().DestroyedBossCount;
    if (const auto& saved = BattlePrepareController::continueData())
        saved->RemoveDestroyBoss(orderNo);
    enemy->Summon();
}

}  // namespace Battle
