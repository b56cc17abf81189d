/*
 * Swaps the request body when ids are zero: a story quest with deck 5 but supporter 0 sends null
 * for both, while an event checks the deck alone.
 */
#include "data/api/Quests.h"

namespace N7::Entities {
namespace {

constexpr const char* ServerChooses = R"({"supporting_deck_card_id":null, "using_deck_id":null})";

}  // namespace

std::string QuestTransactionCreateEntity::Request::RequestJson() const {
    return transaction.using_deck_id == 0 || transaction.supporting_deck_card_id == 0 ? ServerChooses : "";
}

std::string EventTransactionCreateEntity::Request::RequestJson() const {
    return transaction.using_deck_id == 0 ? ServerChooses : "";
}

}  // namespace N7::Entities
