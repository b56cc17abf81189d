/*
 * Turns replies and requests into short lines of text. The badge reply is written field by field,
 * while the battle requests share IdText and differ only in which id they hand it.
 */
#include "data/api/EntityText.h"

#include "app/text/Format.h"

namespace N7::Entities {
namespace {

// Gives "id:42" for 42. The text doesn't say what the id belongs to, so a stage and a transaction
// look alike.
std::string IdText(int64_t id) {
    return Format("id:{0}", id);
}

}  // namespace

std::string ToString(const BadgeEntity& reply) {
    const BadgeEntity::BadgeData& badge = reply.badge;
    // Placeholders 0 to 10 take the arguments by position, so both lists have to be changed
    // together.
    return Format(
        "[BadgeEntity] has_complete_mission:{0}, has_complete_daily_mission:{1}, has_present:{2}, "
        "has_fellow_request:{3}, has_complete_club_working:{4}, end_at_exchange:{5}, "
        "has_exchangeable_bingo:{6}, end_at_event:{7}, new_title:{8}, end_at_playback_event:{9}, "
        "end_at_collab_event:{10}",
        badge.has_complete_mission, badge.has_complete_daily_mission, badge.has_present,
        badge.has_fellow_request, badge.has_complete_club_working, badge.end_at_exchange,
        badge.has_exchangeable_bingo, badge.end_at_event, badge.new_title, badge.end_at_playback_event,
        badge.end_at_collab_event);
}

std::string ToString(const QuestTransactionCreateEntity::Request& request) {
    return IdText(request.stage_id);
}

std::string ToString(const EventTransactionCreateEntity::Request& request) {
    return IdText(request.quest_id);
}

std::string ToString(const QuestTransactionRequest& request) {
    return IdText(request.quest_id);
}

std::string ToString(const QuestResult::Request& request) {
    return IdText(request.quest_id);
}

std::string ToString(const BattleContinueRequest& request) {
    return IdText(request.stage_transaction_id);
}

// The parameter only picks the overload; its content isn't read, so the text is the same for each
// request.
std::string ToString(const ExchangeBooth::GetEventBonusEffectsEntity::Request&) {
    return "GetEventBonusEffectsEntity";
}

}  // namespace N7::Entities
