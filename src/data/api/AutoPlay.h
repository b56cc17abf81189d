/*
 * Records for clearing a stage by tickets as a two-step transaction. The first reply carries a
 * transaction with its id, and the second request has a place for that id beside the stage. The
 * second reply brings the quest's result and is refused when it holds no battle result.
 */
#pragma once

#include "data/api/Quests.h"

// Tickets clear a stage without a battle, once for each.

namespace N7::AutoPlay {

struct AutoPlayClearTransactionCreateEntity : Entities::BaseEntity<AutoPlayClearTransactionCreateEntity> {
    struct Order {
        int64_t using_deck_id = 0, ticket_master_id = 0;
        int32_t ticket_quantity = 0;
        RECORD(Order, using_deck_id, ticket_master_id, ticket_quantity)
    };
    struct Request {
        Order transaction;
        int64_t stage_id = 0;
        RECORD(Request, transaction, stage_id)
    };
    struct Transaction {
        int64_t id = 0, stage_id = 0;
        RECORD(Transaction, id, stage_id)
    };
    static constexpr int32_t MostTickets = 10;
    static constexpr int32_t RankOfPairs = 3;  // each learns as much as in a usual battle

    Transaction transaction;
    RECORD(AutoPlayClearTransactionCreateEntity, transaction)
};

struct AutoPlayClearTransactionResultEntity : Entities::BaseEntity<AutoPlayClearTransactionResultEntity>,
                                              Entities::QuestResult {
    struct Request {
        int64_t transaction_id = 0, stage_id = 0;
        RECORD(Request, transaction_id, stage_id)
    };
    MEMBERS(AutoPlayClearTransactionResultEntity, QuestResult)

    void OnReceived() const {
        // The throw reaches detail::Send, which reports a failure with code 200 in place of
        // handing the reply over. Handlers of a success can therefore count on battle_result.
        if (!battle_result)
            throw engine::DataError("no ticket has cleared a stage");
    }
};

}  // namespace N7::AutoPlay
