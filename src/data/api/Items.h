/*
 * Gives each kind of item a list of its own: enhancement items and tickets come as arrays,
 * evolution, stamina and event items as maps keyed by number. Items are held through shared
 * pointers, so an entry can be null. A TransactionId joins the two steps: the reply to the create
 * call fills it, and the Request of the update call takes its id. Only the stamina list and the
 * stamina update check their content in OnReceived.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/ItemData.h"

// The player's items: the lists, eating snacks, selling food. What uses something up takes two calls: the
// first opens a transaction, the second carries it out and tells the new state.

namespace N7::Entities {

struct EnhancementItemsEntity : BaseEntity<EnhancementItemsEntity> {
    std::vector<engine::Shared<Data::EnhancementItemData>> enhancement_items;
    RECORD(EnhancementItemsEntity, enhancement_items)
};

struct EvolutionItemsEntity : BaseEntity<EvolutionItemsEntity> {
    engine::OrderedMap<int64_t, engine::Shared<Data::EvolutionItemData>> evolution_items;
    RECORD(EvolutionItemsEntity, evolution_items)
};

struct StaminaItemsEntity : BaseEntity<StaminaItemsEntity> {
    engine::OrderedMap<int64_t, engine::Shared<Data::StaminaItemData>> stamina_items;
    RECORD(StaminaItemsEntity, stamina_items)

    void OnReceived() const {
        // Throws at the first bad snack, so one of them refuses the whole list. A quantity of 0
        // passes, a negative one does not. The pointer is tested before the quantity is read
        // through it.
        for (const auto& [id, snack] : stamina_items)
            if (!snack || snack->quantity < 0)
                throw engine::DataError("snack " + std::to_string(id) + " has a number that can't be");
    }
};

struct EventItemsEntity : BaseEntity<EventItemsEntity> {
    engine::OrderedMap<int64_t, engine::Shared<Data::EventItemData>> event_items;
    RECORD(EventItemsEntity, event_items)
};

struct AutoClearTicketEntity : BaseEntity<AutoClearTicketEntity> {
    std::vector<engine::Shared<Data::AutoClearTicketData>> tickets;
    RECORD(AutoClearTicketEntity, tickets)
};

struct TransactionId {
    // Stays 0 when the reply does not fill it.
    int64_t id = 0;
    RECORD(TransactionId, id)
};

struct StaminaData {
    int32_t current = 0, max = 0;
    int64_t full_recover_at = 0;
    RECORD(StaminaData, current, max, full_recover_at)

    void RefuseEmpty() const;  // that of an empty reply would take the place of the player's
};

struct StaminaTransactionCreateEntity : BaseEntity<StaminaTransactionCreateEntity> {
    struct Request {
        int64_t item_id = 0;
        int32_t quantity = 0;
        RECORD(Request, item_id, quantity)
    };
    TransactionId transaction;
    RECORD(StaminaTransactionCreateEntity, transaction)
};

struct StaminaTransactionUpdateEntity : BaseEntity<StaminaTransactionUpdateEntity> {
    struct Request {
        // The item and the quantity are sent again beside the transaction's id, unlike in the
        // disposal update.
        int64_t transaction_id = 0, item_id = 0;
        int32_t quantity = 0;
        RECORD(Request, transaction_id, item_id, quantity)
    };
    StaminaData stamina;
    RECORD(StaminaTransactionUpdateEntity, stamina)

    void OnReceived() const { stamina.RefuseEmpty(); }
};

struct EnhancementItemDisposalTransactionCreateEntity
    : BaseEntity<EnhancementItemDisposalTransactionCreateEntity> {
    // Also the Request of EnhancementItemDisposalEntity, so a field changed here changes both
    // calls. The quantity lies inside enhancement_item, while the item's id stands beside it.
    struct Request {
        struct Item {
            int32_t quantity = 0;
            RECORD(Item, quantity)
        };
        Item enhancement_item;
        int64_t id = 0;
        RECORD(Request, enhancement_item, id)
    };
    TransactionId transaction;
    RECORD(EnhancementItemDisposalTransactionCreateEntity, transaction)
};

// The same in one call.
struct EnhancementItemDisposalEntity : BaseEntity<EnhancementItemDisposalEntity> {
    using Request = EnhancementItemDisposalTransactionCreateEntity::Request;
    engine::Shared<Data::EnhancementItemData> enhancement_item;
    RECORD(EnhancementItemDisposalEntity, enhancement_item)
};

struct EnhancementItemDisposalTransactionUpdateEntity
    : BaseEntity<EnhancementItemDisposalTransactionUpdateEntity> {
    struct Request {
        // No quantity here: it was given when the transaction was opened. id is the item's,
        // transaction_id the one from the create reply.
        int64_t id = 0, transaction_id = 0;
        RECORD(Request, id, transaction_id)
    };
    // Can be null, as no OnReceived refuses that here, so test it before use.
    engine::Shared<Data::EnhancementItemData> enhancement_item;
    RECORD(EnhancementItemDisposalTransactionUpdateEntity, enhancement_item)
};

}  // namespace N7::Entities
