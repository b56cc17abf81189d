#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/BattleLog.h"
#include "data/player/BattleSetUp.h"
#include "data/player/FriendData.h"
#include "data/player/QuestTransactionBattleInfo.h"
#include "data/player/StoryData.h"

// A battle on the server. Creating a transaction takes the stamina, updating it brings all that the battle
// needs, and it ends as a result, a retirement or a defeat. Events have the same calls at their own
// addresses.

namespace N7::Entities {

// Names a stage by its own id and its transaction.
struct QuestTransactionRequest {
    int64_t quest_id = 0, transaction_id = 0;
    RECORD(QuestTransactionRequest, quest_id, transaction_id)
};

// What a battle begins with.
struct ITransactionUpdate {
    Data::ChapterData chapter;
    Data::EpisodeData episode;
    Data::StageData stage;
    Data::BattleInfo battle_info;
    std::vector<Data::BraveSystemInfo> brave_systems;
    Data::BattleDeck deck;
    engine::Shared<Data::EnemyBossData> boss;
    std::vector<engine::Shared<Data::EnemyBossData>> multiple_bosses;
    std::vector<engine::Shared<Data::EnemyData>> enemies;
    std::vector<Data::WaveTimelinesData> wave_timelines;
    std::optional<Data::GameModeRule> game_mode_rule;
    int32_t tree_hp = 0;
    RECORD(ITransactionUpdate, chapter, episode, stage, battle_info, brave_systems, deck, boss,
           multiple_bosses, enemies, wave_timelines, game_mode_rule, tree_hp)
};

// How a battle that was won ends.
struct QuestResult {
    struct Request {
        int64_t quest_id = 0, transaction_id = 0;
        Data::BattleResultData battle_result;
        std::optional<Data::BattleLog> battle_log;
        RECORD(Request, quest_id, transaction_id, battle_result, battle_log)
    };
    Data::ChapterData chapter;
    Data::EpisodeData episode;
    Data::StageData stage;
    engine::Shared<Data::QuestTransactionBattleInfo> battle_result;
    RECORD(QuestResult, chapter, episode, stage, battle_result)
};

struct QuestTransactionCreateEntity : BaseEntity<QuestTransactionCreateEntity> {
    struct Request {
        int64_t stage_id = 0;
        Data::QuestTransactionData transaction;
        // Without a deck or a supporter the server chooses.
        std::string RequestJson() const;
        RECORD(Request, stage_id, transaction)
    };
    Data::QuestTransactionData transaction;
    RECORD(QuestTransactionCreateEntity, transaction)
};
struct QuestTransactionUpdateEntity : BaseEntity<QuestTransactionUpdateEntity>, ITransactionUpdate {
    using Request = QuestTransactionRequest;
    MEMBERS(QuestTransactionUpdateEntity, ITransactionUpdate)
};
struct QuestTransactionResultEntity : BaseEntity<QuestTransactionResultEntity>, QuestResult {
    MEMBERS(QuestTransactionResultEntity, QuestResult)
};
struct QuestTransactionRetireEntity : BaseEntity<QuestTransactionRetireEntity> {
    using Request = QuestTransactionRequest;
    RECORD(QuestTransactionRetireEntity)
};
struct QuestTransactionDefeatEntity : BaseEntity<QuestTransactionDefeatEntity> {
    using Request = QuestTransactionRequest;
    RECORD(QuestTransactionDefeatEntity)
};

struct EventTransactionCreateEntity : BaseEntity<EventTransactionCreateEntity> {
    struct Request {
        int64_t quest_id = 0;
        Data::QuestTransactionData transaction;
        // Without a deck the server chooses.
        std::string RequestJson() const;
        RECORD(Request, quest_id, transaction)
    };
    Data::QuestTransactionData transaction;
    RECORD(EventTransactionCreateEntity, transaction)
};
struct EventTransactionUpdateEntity : BaseEntity<EventTransactionUpdateEntity>, ITransactionUpdate {
    using Request = QuestTransactionRequest;
    MEMBERS(EventTransactionUpdateEntity, ITransactionUpdate)
};
struct EventTransactionResultEntity : BaseEntity<EventTransactionResultEntity>, QuestResult {
    MEMBERS(EventTransactionResultEntity, QuestResult)
};
struct EventTransactionRetireEntity : BaseEntity<EventTransactionRetireEntity> {
    using Request = QuestTransactionRequest;
    RECORD(EventTransactionRetireEntity)
};
struct EventTransactionDefeatEntity : BaseEntity<EventTransactionDefeatEntity> {
    using Request = QuestTransactionRequest;
    RECORD(EventTransactionDefeatEntity)
};

// The calls of each kind of quest. SortieRecord::WithCalls tells which of them the chosen stage needs.
struct StoryCalls {
    using Create = QuestTransactionCreateEntity;
    using Update = QuestTransactionUpdateEntity;
    using Result = QuestTransactionResultEntity;
    using Retire = QuestTransactionRetireEntity;
    using Defeat = QuestTransactionDefeatEntity;
};
struct EventCalls {
    using Create = EventTransactionCreateEntity;
    using Update = EventTransactionUpdateEntity;
    using Result = EventTransactionResultEntity;
    using Retire = EventTransactionRetireEntity;
    using Defeat = EventTransactionDefeatEntity;
};

// --- Going on after an interruption

struct BattleContinueRequest {
    std::string type;  // "special" for an event, or "story"
    int64_t stage_transaction_id = 0;
    RECORD(BattleContinueRequest, type, stage_transaction_id)
};
struct BattleContinueConfirmEntity : BaseEntity<BattleContinueConfirmEntity> {
    using Request = BattleContinueRequest;
    bool validate = false;
    RECORD(BattleContinueConfirmEntity, validate)
};
struct BattleContinueEntity : BaseEntity<BattleContinueEntity> {
    using Request = BattleContinueRequest;
    struct Transaction {
        int64_t id = 0;
        RECORD(Transaction, id)
    };
    Transaction transaction;
    RECORD(BattleContinueEntity, transaction)
};
// GET tells, PUT goes on.
struct BattleContinueInfoEntity : BaseEntity<BattleContinueInfoEntity> {
    struct Request {
        int64_t id = 0;  // of the transaction that BattleContinueEntity opened
        RECORD(Request, id)
    };
    bool battle_continue = false;
    RECORD(BattleContinueInfoEntity, battle_continue)
};

// --- Getting ready

// Who may come along.
struct GuestEntity : BaseEntity<GuestEntity> {
    using People = engine::OrderedMap<std::string, engine::Shared<Data::FriendPropertyData>>;
    People friends, guest, supporters;
    RECORD(GuestEntity, friends, guest, supporters)
};

struct CheckBattleTokensEntity : BaseEntity<CheckBattleTokensEntity> {
    bool is_token = false;      // a battle was begun and never ended
    int64_t paid_stage_id = 0;  // its stage, which may be begun anew without stamina
    RECORD(CheckBattleTokensEntity, is_token, paid_stage_id)
};

// Developers win a battle without fighting it.
struct SkippedBattleRequest {
    int64_t quest_id = 0;
    RECORD(SkippedBattleRequest, quest_id)
};
struct BattlePrepareEntity : BaseEntity<BattlePrepareEntity> {
    using Request = SkippedBattleRequest;
    RECORD(BattlePrepareEntity)
};
struct BattleResultEntity : BaseEntity<BattleResultEntity> {
    using Request = SkippedBattleRequest;
    RECORD(BattleResultEntity)
};

}  // namespace N7::Entities

namespace N7::ExchangeBooth {

// How much more each deck earns in an event.
struct GetEventBonusEffectsEntity : Entities::BaseEntity<GetEventBonusEffectsEntity> {
    struct Request {
        std::optional<int64_t> special_chapter_id;
        RECORD(Request, special_chapter_id)
    };
    struct items {
        int32_t item_id = 0;
        float effect_rate = 0;
        RECORD(items, item_id, effect_rate)
    };
    struct Deck {
        int32_t deck_id = 0;
        std::vector<GetEventBonusEffectsEntity::items> items;
        RECORD(Deck, deck_id, items)
    };
    std::vector<Deck> event_bonus_effects;
    RECORD(GetEventBonusEffectsEntity, event_bonus_effects)
};

}  // namespace N7::ExchangeBooth
