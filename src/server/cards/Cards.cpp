/*
 * Answers with copies of the player's cards and charms by id; a card's point bonus goes into its
 * copy only, and the player's own card stays as it was.
 */
#include "data/api/Cards.h"

#include "server/Calls.h"
#include "server/exchange/PointBonus.h"

// What the player has collected.

using namespace N7::Data;
using namespace N7::Entities;

namespace server {
namespace {

Reply GetCards(Call& call) {
    CardsEntity reply;
    for (const auto& [id, card] : call.player->cards)
        reply.cards[id] = engine::MakeShared<CardData>(WithPointBonus(card));
    return reply;
}

Reply GetAccessories(Call& call) {
    AccessoryListEntity reply;
    // Charms go out just as they are stored, without a bonus.
    for (const auto& [id, accessory] : call.player->accessories)
        reply.accessories[id] = engine::MakeShared<AccessoryData>(accessory);
    return reply;
}

const Calls cards{{"GET /my/cards", GetCards},

                  {"GET /my/accessories", GetAccessories}};

}  // namespace
}  // namespace server
