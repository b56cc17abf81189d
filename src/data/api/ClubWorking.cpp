/*
 * Writes a start request as one line of text; placeholders take the arguments by position, so a
 * new field needs both a placeholder and an argument in the matching place.
 */
#include "data/api/ClubWorking.h"

#include "app/text/Format.h"

namespace N7::ClubWorking {

std::string ClubWorkingStartEntity::Request::ToString() const {
    return ::Format(
        "[Request] primary_user_card_id: {0}, secondary_user_card_id: {1}, user_club_order_id: {2}, "
        "user_club_working_slot_id: {3}, user_club_order_before_quantity: {4}",
        club_working.primary_user_card_id, club_working.secondary_user_card_id,
        club_working.user_club_order_id, club_working.user_club_working_slot_id,
        club_working.user_club_order_before_quantity);
}

}  // namespace N7::ClubWorking
