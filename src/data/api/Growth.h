/*
 * Feeding takes two calls: the first names the card, the item and its quantity and gets a
 * transaction id, the second sends that id with the card and gets the result. Evolving takes a
 * single call that names the level to reach. Both results carry the card through a shared pointer,
 * and their OnReceived throws when it is null.
 */
#pragma once

#include "data/api/Items.h"
#include "data/player/CardData.h"

// Cards are fed, and evolve.

namespace N7::Card {

struct EnhancementResultTransactionCreateEntity
    : Entities::BaseEntity<EnhancementResultTransactionCreateEntity> {
    struct Request {
        struct Item {
            int64_t id = 0;
            int32_t quantity = 0;
            RECORD(Item, id, quantity)
        };
        int64_t card_id = 0;
        // This id is the item's, while card_id beside it names the card that is fed.
        Item enhancement_item;
        RECORD(Request, card_id, enhancement_item)
    };
    Entities::TransactionId transaction;
    RECORD(EnhancementResultTransactionCreateEntity, transaction)
};

// Between the cook and her guest.
struct EnhancementResultFamiliarity {
    int32_t familiarity = 0, rank = 0, assist_level = 0;
    // The state before the feeding comes along, so that a rise can be shown without keeping the
    // old one: a rank of 3 with a before_rank of 2 is one rank gained.
    int32_t before_familiarity = 0, before_rank = 0, before_assist_level = 0;
    RECORD(EnhancementResultFamiliarity, familiarity, rank, assist_level, before_familiarity, before_rank,
           before_assist_level)
};

struct EnhancementResultTransactionUpdateEntity
    : Entities::BaseEntity<EnhancementResultTransactionUpdateEntity> {
    struct Request {
        int64_t card_id = 0, transaction_id = 0;
        RECORD(Request, card_id, transaction_id)
    };
    struct ResponceBody {
        engine::Shared<Data::CardData> card;
        int64_t cooking_character_master_id = 0, target_character_master_id = 0;
        bool big_hit = false;
        int64_t noodle_master_id = 0;
        EnhancementResultFamiliarity character_familiarity;
        std::string cooking_message, cooking_message_voice_id, target_message, target_message_voice_id;
        int32_t room_item_number = 0;
        RECORD(ResponceBody, card, cooking_character_master_id, target_character_master_id, big_hit,
               noodle_master_id, character_familiarity, cooking_message, cooking_message_voice_id,
               target_message, target_message_voice_id, room_item_number)

        std::string ToString() const;
    };
    ResponceBody card_enhancement;
    RECORD(EnhancementResultTransactionUpdateEntity, card_enhancement)

    void OnReceived() const {
        // A null card is the one thing refused; empty messages pass.
        if (!card_enhancement.card)
            throw engine::DataError("no card was enhanced");
    }
};

struct EvolutionCardResultEntitiy : Entities::BaseEntity<EvolutionCardResultEntitiy> {
    struct Request {
        struct Body {
            int32_t evolution_level = 0;  // to reach
            RECORD(Body, evolution_level)
        };
        Body card;
        int64_t id = 0;
        RECORD(Request, card, id)

        static Request NextLevelOf(const Data::CardData& card) {
            // The braces follow the order of declaration, card before id: a card with id 7 at
            // level 2 gives {{3}, 7}. No upper limit is applied to the level here.
            return {{card.evolution_level + 1}, card.id};
        }
        std::string ToString() const;
    };
    int32_t brave_coin = 0;
    engine::Shared<Data::CardData> card;
    RECORD(EvolutionCardResultEntitiy, brave_coin, card)

    void OnReceived() const {
        if (!card)
            throw engine::DataError("no card has evolved");
    }
};

}  // namespace N7::Card
