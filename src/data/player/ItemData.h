#pragma once

#include <algorithm>
#include <limits>

#include "data/master/BaseMasterData.h"

namespace N7::Data {

struct MasterAutoClearTicketData;
struct MasterBingoOpenItemData;
struct MasterBuffItemData;
struct MasterEnhancementItemData;
struct MasterEventItemData;
struct MasterEvolutionItemData;
struct MasterMiscItemData;
struct MasterRecordTitleData;
struct MasterRoomItemData;
struct MasterStaminaItemData;

// Something the player has a number of. Screens show large numbers as `displayMaxquantity`.
struct BaseItemData {
    int64_t id = 0, master_id = 0;
    int32_t quantity = 0;
    int32_t displayMaxquantity = std::numeric_limits<int32_t>::max();

    int64_t ID() const { return id; }
    int GetDisplayQuantity() const { return GetDisplayQuantity(quantity); }
    int GetDisplayQuantity(int q) const { return std::min(displayMaxquantity, q); }

    RECORD(BaseItemData, id, master_id, quantity)

    BaseItemData() = default;

protected:
    explicit BaseItemData(int32_t displayMaxquantity) : displayMaxquantity(displayMaxquantity) {}
};

// Food for cards. A pair item is for two characters: the screens name the chosen one first.
struct EnhancementItemData : BaseItemData {
    EnhancementItemData() : BaseItemData(999) {}

    bool changeAvailableId = false;  // the second character comes first
    int32_t active_skill_level_potential = 0;

    Row<MasterEnhancementItemData> MasterData() const;
    bool PairItem() const;
    bool Available(int64_t character_id) const;
    int64_t PrimaryAvailableId() const;
    int64_t SecondaryAvailableId() const;
    void SetChangeAvailableId(int64_t chara_id);
    // Both names; empty for an item that is not for a pair.
    std::string GetCharacterNameByAvailableId() const;
    static std::string GetCharacterName(int64_t chara_id);

    MEMBERS(EnhancementItemData, BaseItemData, active_skill_level_potential, hidden(changeAvailableId))
};

struct EvolutionItemData : BaseItemData {
    static constexpr int64_t StoryStartID = 20110;  // from here on they belong to stories, not to cards

    EvolutionItemData() : BaseItemData(9999) {}

    Row<MasterEvolutionItemData> MasterData() const;
    std::string CategoryName() const;
    std::string ToString() const;
    MEMBERS(EvolutionItemData, BaseItemData)
};

struct StaminaItemData : BaseItemData {
    StaminaItemData() : BaseItemData(9999) {}

    Row<MasterStaminaItemData> MasterData() const;
    bool MultiUse() const;
    MEMBERS(StaminaItemData, BaseItemData)
};

struct EventItemData : BaseItemData {
    EventItemData() : BaseItemData(9999) {}

    Row<MasterEventItemData> MasterData() const;
    std::string ToString() const;
    MEMBERS(EventItemData, BaseItemData)
};

struct BuffItemData : BaseItemData {
    BuffItemData() : BaseItemData(999) {}

    int32_t active_skill_level_potential = 0;

    Row<MasterBuffItemData> MasterData() const;
    MEMBERS(BuffItemData, BaseItemData, active_skill_level_potential)
};

// `master_id` is the kind of ticket: AutoClearTicketKind.
struct AutoClearTicketData : BaseItemData {
    AutoClearTicketData() : BaseItemData(999) {}

    Row<MasterAutoClearTicketData> MasterData() const;
    MEMBERS(AutoClearTicketData, BaseItemData)
};

struct BingoOpenItemData : BaseItemData {
    BingoOpenItemData() : BaseItemData(999) {}

    Row<MasterBingoOpenItemData> MasterData() const;
    MEMBERS(BingoOpenItemData, BaseItemData)
};

struct RecordTitleData : BaseItemData {
    int32_t verified = 0;

    Row<MasterRecordTitleData> MasterData() const;
    MEMBERS(RecordTitleData, BaseItemData, verified)
};

// Coins and points.
struct ItemData : BaseItemData {
    Row<MasterItemData> MasterData() const;
    MEMBERS(ItemData, BaseItemData)
};

// No table holds these two kinds.
struct RoomItemData : BaseItemData {
    Row<MasterRoomItemData> MasterData() const;
    MEMBERS(RoomItemData, BaseItemData)
};
struct MiscItemData : BaseItemData {
    Row<MasterMiscItemData> MasterData() const { return {}; }
    MEMBERS(MiscItemData, BaseItemData)
};

}  // namespace N7::Data
