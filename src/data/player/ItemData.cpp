/*
 * Links the player's items to their master rows and answers what depends on those rows. The
 * MasterData lookups go by master_id, each in the table of its own kind. For pair items the order
 * of ids and names follows changeAvailableId, so SetChangeAvailableId has to run before they are
 * read if a certain character should stand first.
 */
#include "data/player/ItemData.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/CharacterUtil.h"

namespace N7::Data {

Row<MasterEnhancementItemData> EnhancementItemData::MasterData() const {
    return MasterDataStore::GetEnhancementItemData(master_id);
}

// Both ids must be above 0; an item with only the first set is no pair.
bool EnhancementItemData::PairItem() const {
    const auto master = MasterData();
    return master->available_character_id_1 > 0 && master->available_character_id_2 > 0;
}

// A first id of 0 or below opens the item to everyone, whatever the second says. With 3 and 5,
// characters 3 and 5 pass and 4 doesn't.
bool EnhancementItemData::Available(int64_t character_id) const {
    const auto master = MasterData();
    return master->available_character_id_1 <= 0 || master->available_character_id_1 == character_id ||
           master->available_character_id_2 == character_id;
}

int64_t EnhancementItemData::PrimaryAvailableId() const {
    const auto master = MasterData();
    return changeAvailableId ? master->available_character_id_2 : master->available_character_id_1;
}

int64_t EnhancementItemData::SecondaryAvailableId() const {
    const auto master = MasterData();
    return changeAvailableId ? master->available_character_id_1 : master->available_character_id_2;
}

// For the pair 3 and 5, passing 5 sets the flag, so the primary id is 5 and the secondary 3;
// passing 3 clears it. Any id but the first sets it. Items that aren't pairs keep their flag.
void EnhancementItemData::SetChangeAvailableId(int64_t chara_id) {
    if (PairItem())
        changeAvailableId = chara_id != MasterData()->available_character_id_1;
}

std::string EnhancementItemData::GetCharacterNameByAvailableId() const {
    if (!PairItem())
        return "";
    return GetCharacterName(PrimaryAvailableId()) + " & " + GetCharacterName(SecondaryAvailableId());
}

std::string EnhancementItemData::GetCharacterName(int64_t chara_id) {
    // Character ids share their numbers with PlayerCharaType, so a cast is enough.
    return Utils::CharacterUtil::DisplayName(static_cast<Battle::BattleMain::PlayerCharaType>(chara_id));
}

Row<MasterEvolutionItemData> EvolutionItemData::MasterData() const {
    return MasterDataStore::GetEvolutionItemData(master_id);
}

std::string EvolutionItemData::CategoryName() const {
    const auto master = MasterData();
    // The brackets stay even when the category is empty.
    return Format("{0}[{1}]", OrEmpty(master->type_name), OrEmpty(master->category));
}

std::string EvolutionItemData::ToString() const {
    return Format("[EvolutionItemData]{0},{1}", id, master_id);
}

Row<MasterStaminaItemData> StaminaItemData::MasterData() const {
    return MasterDataStore::GetStaminaItemData(master_id);
}

bool StaminaItemData::MultiUse() const {
    return MasterData()->multi_use == 1;
}

Row<MasterEventItemData> EventItemData::MasterData() const {
    return MasterDataStore::GetEventItemData(master_id);
}

std::string EventItemData::ToString() const {
    return Format("[EventItemData]{0},{1}", id, master_id);
}

Row<MasterBuffItemData> BuffItemData::MasterData() const {
    return MasterDataStore::GetBuffItemData(master_id);
}

Row<MasterAutoClearTicketData> AutoClearTicketData::MasterData() const {
    return MasterDataStore::GetAutoClearTicketData(master_id);
}

Row<MasterBingoOpenItemData> BingoOpenItemData::MasterData() const {
    return MasterDataStore::GetBingoOpenItemData(master_id);
}

Row<MasterRecordTitleData> RecordTitleData::MasterData() const {
    return MasterDataStore::GetRecordTitleData(master_id);
}

Row<MasterItemData> ItemData::MasterData() const {
    return MasterDataStore::GetItemData(master_id);
}

Row<MasterRoomItemData> RoomItemData::MasterData() const {
    return MasterDataStore::GetRoomItemData(master_id);
}

}  // namespace N7::Data
