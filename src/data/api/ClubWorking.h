/*
 * Holds the requests and replies for the club's slots and orders, for starting an errand, and for
 * two ways to its result: asked for directly, or through a transaction that is created and then
 * updated. Both ways end in the same ClubWorkingRewardResult and pass it through RefuseEmpty, so
 * an empty result throws in either case.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/api/Items.h"
#include "data/player/ClubWorkingData.h"

// Errands of the club. Paths name an errand by its `club_working_id`, never by its slot. `Canned` names a
// sample of the reply, for FromJson.
namespace N7::ClubWorking {

struct ClubWorkingSlotEntity : Entities::BaseEntity<ClubWorkingSlotEntity> {
    static constexpr auto Canned = "Json/ClubWorking/Slot";
    std::vector<engine::Shared<Data::ClubWorkingSlotData>> club_working_slots;
    RECORD(ClubWorkingSlotEntity, club_working_slots)
};

struct ClubWorkingOrderEntity : Entities::BaseEntity<ClubWorkingOrderEntity> {
    static constexpr auto Canned = "Json/ClubWorking/Order";
    std::vector<engine::Shared<Data::ClubWorkingOrderData>> club_orders;
    RECORD(ClubWorkingOrderEntity, club_orders)
};

struct ClubWorkingStartEntity : Entities::BaseEntity<ClubWorkingStartEntity> {
    static constexpr auto Canned = "Json/ClubWorking/Start";
    struct Working {
        int64_t primary_user_card_id = 0, secondary_user_card_id = 0;
        int32_t user_club_order_before_quantity = 0;
        int64_t user_club_order_id = 0, user_club_working_slot_id = 0;
        RECORD(Working, primary_user_card_id, secondary_user_card_id, user_club_order_before_quantity,
               user_club_order_id, user_club_working_slot_id)

        bool operator==(const Working&) const = default;
    };
    struct Request {
        Working club_working;
        RECORD(Request, club_working)

        std::string ToString() const;
    };
    engine::Shared<Data::ClubWorkingSlotData> club_working_slot;
    RECORD(ClubWorkingStartEntity, club_working_slot)

    void OnReceived() const {
        // The slot is a pointer that may be null after parsing; throwing here spares later code
        // that case.
        if (!club_working_slot)
            throw engine::DataError("no errand has begun");
    }
};

// Whoever comes home brings something, or is at least closer to the other one.
inline void RefuseEmpty(const Data::ClubWorkingRewardResult& result) {
    // Only both together count as empty: no items with a familiarity of 12 passes, and so do two
    // items with a familiarity of 0.
    if (result.reward_items.empty() && result.character_familiarity.familiarity == 0)
        throw engine::DataError("the errand has no result");
}

struct ClubWorkingRewardEntity : Entities::BaseEntity<ClubWorkingRewardEntity> {
    static constexpr auto Canned = "Json/ClubWorking/Reward";
    struct Request {
        // Has to match the placeholder {slot_working_id} in the paths of Endpoints.cpp, so it
        // can't be renamed here alone.
        int64_t slot_working_id = 0;
        RECORD(Request, slot_working_id)
    };
    Data::ClubWorkingRewardResult club_working_result;
    RECORD(ClubWorkingRewardEntity, club_working_result)

    void OnReceived() const { RefuseEmpty(club_working_result); }
};

// Opens a transaction for an errand, which is named by the same request as for a direct result.
// The reply brings no reward yet, so there is nothing for RefuseEmpty to check.
struct ClubWorkingForceCompleteTransactionCreateEntity
    : Entities::BaseEntity<ClubWorkingForceCompleteTransactionCreateEntity> {
    static constexpr auto Canned = "Json/ClubWorking/complete_transaction_create";
    using Request = ClubWorkingRewardEntity::Request;
    Entities::TransactionId transaction;
    RECORD(ClubWorkingForceCompleteTransactionCreateEntity, transaction)
};

struct ClubWorkingForceCompleteTransactionUpdateEntity
    : Entities::BaseEntity<ClubWorkingForceCompleteTransactionUpdateEntity> {
    static constexpr auto Canned = "Json/ClubWorking/complete_transaction_update";
    struct Request {
        // The path of the update has a placeholder for each of these two, so it needs the errand
        // as well as the transaction.
        int64_t slot_working_id = 0, transaction_id = 0;
        RECORD(Request, slot_working_id, transaction_id)
    };
    Data::ClubWorkingRewardResult club_working_result;
    RECORD(ClubWorkingForceCompleteTransactionUpdateEntity, club_working_result)

    void OnReceived() const { RefuseEmpty(club_working_result); }
};

}  // namespace N7::ClubWorking
