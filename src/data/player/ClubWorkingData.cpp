/*
 * Answers questions about errand tickets and about the places where two cards work: which master
 * row applies, whether a time has passed, and which characters are at work. A card id leads
 * through DataStore to the card and its master row for the character, and times are compared as
 * Unix time. A place's characters are looked up once and then kept.
 */
#include "data/player/ClubWorkingData.h"

#include "app/text/Format.h"
#include "app/time/TimeUtil.h"
#include "app/time/UnixTime.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/master/DateTimeText.h"
#include "data/master/MasterDataStore.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"

namespace N7::Data {
namespace {

// A remembered character wins over the card id, so `card` is looked up only while `known` is
// empty. A card that isn't found gives 0 and leaves `known` empty, so a later call tries again.
int64_t CharacterOf(std::optional<int64_t> card, std::optional<int64_t>& known) {
    if (!known)
        if (const auto owned = DataStore::GetCardData(card))
            known = owned->MasterData()->character_id;
    return known.value_or(0);
}

std::string TextOf(std::optional<int64_t> number) {
    return number ? std::to_string(*number) : "";
}

}  // namespace

Row<MasterClubWorkingOrderData> ClubWorkingOrderData::MasterData() const {
    return MasterDataStore::GetClubWorkingOrder(master_id);
}

std::optional<DateTime> ClubWorkingOrderData::ExpiredAt() const {
    const auto master = MasterData();
    const std::string& text = OrEmpty(master->expired_at);
    if (text.empty())
        return {};
    DateTime moment;
    if (!engine::ReadText(moment, text))
        throw engine::DataError("an errand expires at \"" + text + "\"");
    // The ticks stay as read and only the kind is set, so a text of 12:00 means 12:00 in local
    // time.
    return DateTime{moment.ticks, DateTimeKind::Local};
}

bool ClubWorkingOrderData::IsAvailable() const {
    const auto end = ExpiredAt();
    return !end ||
           !Utils::TimeUtil::IsPastFromUnixtime(static_cast<double>(Utils::UnixTime::FromDateTime(*end)));
}

std::string ClubWorkingOrderData::ToString() const {
    return Format("[ClubWorkingOrderData: id={0}]", id);
}

void ClubWorkingSlotData::SetOrderData(const engine::Shared<ClubWorkingOrderData>& data) {
    order = data;
    // Kept beside the order because GetOrderMasterData reads this id alone. `data` must not be
    // null.
    club_order_master_id = data->master_id;
}

Row<MasterClubWorkingOrderData> ClubWorkingSlotData::GetOrderMasterData() const {
    // Throws std::bad_optional_access in a place without an order id.
    return MasterDataStore::GetClubWorkingOrder(club_order_master_id.value());
}

void ClubWorkingSlotData::SetCardPair(const CardData& primary, const CardData& secondery) {
    primary_user_card_id = primary.id;
    secondary_user_card_id = secondery.id;
    // Both characters are overwritten here, or the getters would go on returning those of the
    // former pair.
    primary_chara_id = primary.CharacterData()->id;
    secondary_chara_id = secondery.CharacterData()->id;
}

int64_t ClubWorkingSlotData::GetPrimaryCharaId() {
    return CharacterOf(primary_user_card_id, primary_chara_id);
}

int64_t ClubWorkingSlotData::GetSecondaryCharaId() {
    return CharacterOf(secondary_user_card_id, secondary_chara_id);
}

bool ClubWorkingSlotData::IsCompleted() const {
    return finishment_time && Utils::TimeUtil::IsPastFromUnixtime(static_cast<double>(*finishment_time));
}

std::string ClubWorkingSlotData::ToString() const {
    return Format(
        "[ClubWorkingSlotData: id={0}, club_working_id={1}, club_order_master_id={2}, finishment_time={3}, "
        "primary_user_card_id={4}, secondary_user_card_id={5}, available={6}, IsCompleted={7}]",
        id, TextOf(club_working_id), TextOf(club_order_master_id), TextOf(finishment_time),
        TextOf(primary_user_card_id), TextOf(secondary_user_card_id), available, IsCompleted());
}

}  // namespace N7::Data
