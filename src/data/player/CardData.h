#pragma once

#include "data/player/AccessoryData.h"

namespace N7::Data {

struct MasterCardData;
struct MasterCharacterData;

enum class EvolutionState : int32_t {
    AvailableAttention = 1,  // now
    Available,               // later: the level or the items are still short
    Unavailable,
};

// A card that the player owns, or one made here for a preview. Its stats follow from its master row, its
// level and its potential; copy a card before you change it for show.
struct CardData {
    static constexpr int DEFAULT_POTENTIAL = 0;

    CardData() = default;
    // New ones, as the tables describe them. A negative level is the lowest one.
    explicit CardData(int64_t masterId) : CardData(-1, masterId, -1) {}
    CardData(int64_t id, int64_t masterId, int lv);

    int64_t id = -1;
    bool is_leader = false;
    int64_t master_id = 0;
    int32_t level = 0, exp = 0, potential = DEFAULT_POTENTIAL;
    int32_t hit_point = 0, attack = 0, agility = 0, evasion = 0, critical = 0;
    int32_t footing_point = 0;  // the weight
    int64_t leader_skill_id = 0, active_skill_id = 0;
    int32_t active_skill_level = 0, evolution_level = 0, support_point = 0, cost = 0;
    int64_t support_skill_id = 0;
    int32_t support_skill_level = 0;
    float exchange_point_rate = 0, effect_rate = 0;  // what the card adds in exchange and in events

    // What the partner in a pair adds, once ApplyFriendshipBonus has looked.
    double additional_hit_point = 1, additional_attack = 1;
    int32_t additional_support_point = 0, bonus_hit_point = 0, bonus_attack = 0;
    double CurrentFamiliarityPercentage = 0;  // from 0 to 1 within the rank
    int32_t FamiliarRank = 0;

    int64_t ID() const { return id; }
    Row<MasterCardData> MasterData() const;
    Row<MasterCharacterData> CharacterData() const;

    // Everything that the master row decides, as for a new card of this level and potential.
    void Setparams();
    // The stats alone, after a change of level or potential.
    void UpdateParams();
    // The partner is a card of the player's; without one there is no bonus.
    CardData& ApplyFriendshipBonus(std::optional<int64_t> supportCardId);

    bool IsAssist() const;
    EvolutionState GetEvolutionState() const;
    std::string PotentialDisplayName() const;
    // Letters in place of numbers.
    std::string AgilityDisplayName() const;
    std::string WeightDisplayName() const;
    std::string CriticalDisplayName() const;

    // For developers.
    std::string ToString() const;
    std::string ToStringN() const;  // a line for each value
    std::string ToStringEvoDebug() const;
    std::string GetParamInfo() const;

    RECORD(CardData, id, is_leader, master_id, level, exp, potential, hit_point, attack, agility, evasion,
           critical, footing_point, called(weight, footing_point), leader_skill_id, active_skill_id,
           active_skill_level, evolution_level, support_point, cost, support_skill_id, support_skill_level,
           exchange_point_rate, effect_rate,
           hidden(additional_hit_point, additional_attack, additional_support_point, bonus_hit_point,
                  bonus_attack, CurrentFamiliarityPercentage, FamiliarRank))
};

// A place in a deck: its main card, and what is attached to it. `id` is the place's own.
struct CardDataWithSupport : CardData {
    using CardData::CardData;

    std::optional<int64_t> user_card_id;  // nothing in an empty place
    engine::Shared<CardDataWithSupport> support;
    std::vector<engine::Shared<AccessoryData>> accessories;
    engine::Shared<CardDataWithSupport> assist;
    engine::Shared<CardDataWithSupport> support_2;

    MEMBERS(CardDataWithSupport, CardData, user_card_id, support, accessories, assist, support_2)
};

}  // namespace N7::Data
