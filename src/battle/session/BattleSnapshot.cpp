/*
 * Freezes a lost battle into a record and the server's set-up text, keeps both as encoded files,
 * and later rebuilds the session from them. CreateContinueData has to fill the record before
 * SaveContinueData writes it; LoadContinueData goes the other way, through IsContinueData, which
 * reads and checks the files. That answer is remembered until a save or a reset makes it unknown
 * again. Text that could not be written stays in memory and stands in for its file.
 */
#include <algorithm>
#include <filesystem>
#include <map>

#include "app/storage/PathUtil.h"
#include "battle/enemies/Enemy.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/skills/ActiveSkill.h"
#include "data/api/ApplicationInitialize.h"
#include "data/api/StoryDataAPI.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserGameData.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/scene/World.h"
#include "network/N7GK.h"

using namespace N7::Data;
using N7::Utils::PathUtil;

namespace Battle {
namespace {

using Session = BattlePrepareController;

// --- Files

std::string PathOf(std::string_view ending) {
    const std::string player = ApplicationInitialize::ServerConnectSetting::user_data_dir;
    return PathUtil::ToPersistentDataPathDirectoryPath(player + std::string(ending));
}

// Files for which the disk has no room, as long as the game runs.
engine::Global<std::map<std::string, std::string>> unwritten;

bool Exists(const std::string& path) {
    return unwritten->contains(path) || std::filesystem::exists(path);
}

// Kept text comes first and is returned as it is, since it was never encoded; only what is read
// from disk is decoded.
std::string ReadFile(const std::string& path) {
    if (const auto kept = unwritten->find(path); kept != unwritten->end())
        return kept->second;
    const std::string stored = engine::Files::Read(path);
    return std::string(gk::AsText(N7GK::Instance()->GetBinaryCrypter()->Decode(gk::AsBytes(stored))));
}

// Whether encoding or writing throws a standard exception, the plain text is kept under its path.
// Older kept text is dropped first, so a success leaves no stale copy that ReadFile would prefer.
void WriteFile(const std::string& path, const std::string& text) {
    try {
        unwritten->erase(path);
        engine::Files::Write(path,
                             gk::AsText(N7GK::Instance()->GetBinaryCrypter()->Encode(gk::AsBytes(text))));
    } catch (const std::exception& error) {
        engine::LogError(std::string("暗号化失敗:") + error.what());
        (*unwritten)[path] = text;
    }
}

// A missing file is no error here. The kept text has to go as well, or IsOnDisk would write the
// removed file back.
void RemoveFile(const std::string& path) {
    std::error_code missing;
    std::filesystem::remove(path, missing);
    unwritten->erase(path);
}

std::string Md5Sum(const std::string& text) {
    return engine::Lowered(PathUtil::ToMD5Hash(text));
}

// The hash is taken of the plain text and ties the record to this set-up, so the record has to be
// written after this call.
void SaveContinueDataQuest(ContinueData& record) {
    WriteFile(BattleContinueController::GetQuestDataPath(), Session::questStr());
    record.questStrHash = Md5Sum(Session::questStr());
}

void SaveContinueDataContinue(const ContinueData& record) {
    WriteFile(BattleContinueController::GetContinueDataPath(), engine::ToJson(record));
}

struct Snapshot {
    ContinueData record;
    std::string questStr;
};

// Nothing when the files are missing, unreadable, another player's, or not of one battle.
std::optional<Snapshot> ReadSnapshot() {
    const std::string recordPath = BattleContinueController::GetContinueDataPath();
    const std::string questPath = BattleContinueController::GetQuestDataPath();
    try {
        if (!Exists(recordPath) || !Exists(questPath))
            return {};
        Snapshot found{engine::FromJson<ContinueData>(ReadFile(recordPath)), ReadFile(questPath)};
        if (found.record.user_id != N7::LocalData::UserGameData::Instance().UserCode)
            engine::LogError("Check2");
        else if (found.record.questStrHash != Md5Sum(found.questStr))
            engine::LogError("Check1");
        else
            return found;
    } catch (const std::exception& error) {
        engine::LogError(std::string("the saved battle can't be read: ") + error.what());
    }
    return {};
}

// --- Freezing

ContinueBossData Freeze(const Enemy& boss) {
    ContinueBossData saved{
        .order_no = boss.OrderNo, .change_status_count = boss.bossIndex, .hp = boss.currentHp};
    // An intercept skill takes precedence over the active one; with neither, the skill fields keep
    // their defaults.
    if (const auto& skill = boss.InterceptSkill() ? boss.InterceptSkill() : boss.activeSkill) {
        saved.active_skill_id = skill->info->skillId;
        saved.active_skill_level = skill->info->skillLevel;
        saved.active_skill_interval = skill->Interval;
    }
    return saved;
}

// A pair on the field gives its current level, one waiting for its return the level kept with it.
// A pair that is neither gets id -1, so the list still has MAX_PAIR_COUNT entries and each index
// stays the pair id.
ContinuePlayerData FreezePair(int pairId, const BattleMainSceneController& controller) {
    if (const PlayerPair* pair = controller.playerManager->FindPair(pairId))
        return {.pair_id = pairId, .level = pair->BattleLevel, .exp = pair->ExpToKeep()};
    for (const RebornPlayerPair& waiting : controller.GlobalState->rebornPairs)
        if (waiting.pairId == pairId)
            return {.pair_id = pairId, .level = waiting.battleLevel, .exp = waiting.exp};
    return {.pair_id = -1};
}

void FreezeField(ContinueData& record, const BattleMainSceneController& controller) {
    const GameControllerGlobalState& battle = *controller.GlobalState;
    record.pop_value = battle.BossSpawnCount;
    record.pop_time = battle.BossSpawnTime;
    record.score_speed_expedition_second = std::max(controller.battleUI->GetLastTimeTimer(), 0.0f);
    record.lost_boss_id = battle.LostBossData ? battle.LostBossData->id : "";
    record.destroyed_enemy_ids = battle.DestroyedEnemyIds;
    record.noInjury = battle.NoInjury;

    // Bosses from an earlier freeze stay when the list of bosses is empty now. With one living and
    // one dead boss in it, the old entries go and only the living one is stored.
    if (!battle.bossEnemys.empty())
        record.continue_boss_data.clear();
    for (const auto& boss : battle.bossEnemys)
        if (boss && !boss->IsDead())
            record.continue_boss_data.push_back(Freeze(*boss));
    record.continue_player_data.clear();
    for (int pairId = 0; pairId < BattleConstants::MAX_PAIR_COUNT; ++pairId)
        record.continue_player_data.push_back(FreezePair(pairId, controller));
}

void FreezeSession(ContinueData& record) {
    const BattleData& chosen = DataStore::TheBattleData();
    record.clientStageEventFlg = chosen.quest.clientEventFlag;
    record.clientEpisodeEventFlg = chosen.chapter.clientEventFlag;
    record.transactionId = chosen.transactionId;
    // A new freeze starts without a payment: an id left from the last one would make IsReadyToPay
    // go straight to TRANSACTION_OK.
    record.continueTransactionId = 0;
    record.chapter_id = SortieRecord::SelectedChapterId();
    record.master_id = chosen.quest.master_id;
    record.supporterId = chosen.supporterId;
    record.deckId = chosen.deckId;
    record.supporter = chosen.supporter;
    record.user_id = N7::LocalData::UserGameData::Instance().UserCode;
    record.state = static_cast<int32_t>(BattleContinueController::CONTINUE_STATE::NONE);
    record.showScenario = SortieRecord::Get().skipsStories;
    record.battleLog = Session::battleLog();
}

// --- Thawing

void RestoreSession(const ContinueData& record) {
    Session::quest() =
        engine::MakeShared<Session::SetUp>(engine::FromJson<Session::SetUp>(Session::questStr()));
    Session::SetUp& setUp = *Session::quest();
    setUp.stage.clientEventFlag = record.clientStageEventFlg;
    setUp.episode.clientEventFlag = record.clientEpisodeEventFlg;
    setUp.chapter.clientEventFlag = record.clientEpisodeEventFlg;  // it stands in the tree of its episode
    Session::battleLog() = record.battleLog;
    SortieRecord::Resume(record, setUp);
}

}  // namespace

std::string BattleContinueController::GetQuestDataPath() {
    return PathOf("_quest");
}

std::string BattleContinueController::GetContinueDataPath() {
    return PathOf("_continue");
}

// Reads the files only while the answer is unknown. A failed read removes them and leaves NG, so
// later calls answer false without reading. A good one replaces the session's record, so a pointer
// from Resumed must not be kept across it.
bool BattleContinueController::IsContinueData() {
    CONTINUE_CHECK& check = Instance()->isContinueDataCheckOk;
    if (check != CONTINUE_CHECK::NOCHECK)
        return check == CONTINUE_CHECK::OK;
    std::optional<Snapshot> found = ReadSnapshot();
    if (!found) {
        RemoveContinueData();
        return false;
    }
    Session::continueData() = engine::MakeShared<ContinueData>(std::move(found->record));
    Session::questStr() = std::move(found->questStr);
    check = CONTINUE_CHECK::OK;
    return true;
}

// After SaveContinueData this gives null until the files have been read again, even though the
// record is still in memory.
const ContinueData* BattleContinueController::Resumed() {
    return Instance()->isContinueDataCheckOk == CONTINUE_CHECK::OK ? Session::continueData().get() : nullptr;
}

BattleContinueController::CONTINUE_STATE BattleContinueController::GetState() {
    const auto& record = Session::continueData();
    return record ? static_cast<CONTINUE_STATE>(record->state) : CONTINUE_STATE::NONE;
}

void BattleContinueController::CreateContinueData() {
    ContinueData& record = *Session::continueData();
    FreezeField(record, *BattleMainSceneController::GameController());
    FreezeSession(record);
}

void BattleContinueController::SaveContinueData(CONTINUE_STATE state, int64_t continueTransactionId) {
    if (!Session::continueData())
        return;
    ContinueData& record = *Session::continueData();
    // Only NONE writes the set-up file. The later steps of a payment leave it alone and rewrite
    // just the record.
    if (state == CONTINUE_STATE::NONE)
        SaveContinueDataQuest(record);
    if (continueTransactionId != 0)
        record.continueTransactionId = continueTransactionId;
    record.state = static_cast<int32_t>(state);
    SaveContinueDataContinue(record);
    Instance()->isContinueDataCheckOk = CONTINUE_CHECK::NOCHECK;
}

bool BattleContinueController::IsOnDisk() {
    // Goes over a copy, because WriteFile erases entries from the map and may put them back.
    for (const auto& [path, text] : std::map(*unwritten))
        WriteFile(path, text);
    // The map must be empty first: ReadSnapshot prefers kept text and would otherwise accept a
    // snapshot that isn't on disk.
    return unwritten->empty() && ReadSnapshot();
}

// A payment that was opened may have gone through: it is finished, never opened again. That also holds for
// whoever wanted to give up in between.
bool BattleContinueController::IsReadyToPay() {
    const bool isNew = GetState() == CONTINUE_STATE::NONE;
    if (isNew) {
        SaveContinueData(CONTINUE_STATE::NONE);  // anew: at the defeat there may have been no room
        // The id outlives a fall back to NONE, since saving with 0 keeps the stored one. With 57
        // stored the state becomes TRANSACTION_OK, with 0 it becomes TRANSACTION_SEND.
        const bool isOpened = Session::continueData()->continueTransactionId != 0;
        SaveContinueData(isOpened ? CONTINUE_STATE::TRANSACTION_OK : CONTINUE_STATE::TRANSACTION_SEND);
    }
    if (IsOnDisk())
        return true;
    // Takes the new state back, so the next attempt starts from the beginning; a payment that was
    // already under way keeps its state.
    if (isNew)
        SaveContinueData(CONTINUE_STATE::NONE);
    return false;
}

void BattleContinueController::LoadContinueData(Action callback) {
    Instance()->isContinueDataCheckOk = CONTINUE_CHECK::NOCHECK;  // the record in memory may have moved on
    if (!IsContinueData())
        return;
    RestoreSession(*Session::continueData());
    // For the pause. The map reads its progress again anyway.
    StoryDataAPI::RefreshQuietly(SortieRecord::SelectedChapterId(), std::move(callback));
}

void BattleContinueController::RemoveContinueSaveData() {
    RemoveFile(GetQuestDataPath());
    RemoveFile(GetContinueDataPath());
    Instance()->isContinueDataCheckOk = CONTINUE_CHECK::NOCHECK;
}

void BattleContinueController::ForgetWhatWasRead() {
    Session::continueData() = nullptr;
    Session::questStr().clear();
    // underWay is a weak pointer: calls that still hold the payment keep it alive, but the
    // controller no longer finds it.
    Instance()->underWay.reset();
    Instance()->isContinueDataCheckOk = CONTINUE_CHECK::NOCHECK;
}

void BattleContinueController::RemoveContinueData() {
    RemoveContinueSaveData();
    ForgetWhatWasRead();
    // Has to come last, as both calls above set NOCHECK. IsContinueData then answers false without
    // reading until something resets the check.
    Instance()->isContinueDataCheckOk = CONTINUE_CHECK::NG;
}

}  // namespace Battle
