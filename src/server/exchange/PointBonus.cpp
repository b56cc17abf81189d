/*
 * Looks up which cards give extra exchange points, lists them for the client and applies them to
 * single cards and to whole decks. All of this reads one table, bonusCards, which is keyed by the
 * first card of a line. Both lookups therefore go by base_card_id, so a later card of the line
 * gives the same bonus as the first. A card without a row gives nothing.
 */
#include "server/exchange/PointBonus.h"

#include "data/api/Exchange.h"
#include "data/master/CardTables.h"
#include "server/Calls.h"
#include "server/Table.h"

namespace server {
namespace {

struct BonusCard {
    int64_t id = 0;  // the first card of its line
    int32_t points = 0;
    bool is_new = false;
    RECORD(BonusCard, id, points, is_new)

    void Check() const {
        if (points < 1 || points == 4 || points > 5)
            throw engine::DataError("players filter their cards by a bonus of 1, 2, 3 or 5");
    }
};
const Table<BonusCard> bonusCards{"exchange/bonus_cards"};

Reply GetBonusCards(Call&) {
    N7::ExchangeBooth::HavingPointBonusEntity reply;
    for (const BonusCard& card : bonusCards)
        reply.point_bonus_cards.push_back({card.id, static_cast<float>(card.points), card.is_new});
    return reply;
}

const Calls bonuses{{"GET /cards/having_point_bonus", GetBonusCards}};

}  // namespace

N7::Data::CardData WithPointBonus(N7::Data::CardData card) {
    const BonusCard* bonus = bonusCards.Find(card.MasterData()->base_card_id);
    card.exchange_point_rate = bonus ? static_cast<float>(bonus->points) : 0;
    return card;
}

// Counts card by card: bonuses of 5 and 2 beside a card without a row make 7. Ids that the player
// does not hold are skipped.
Item PointBonusOf(const Player& player, const Deck& deck) {
    Item points{ItemCategory::ExchangePoint, 0, 0};
    for (const Pair& pair : deck.pairs)
        for (const int64_t id : pair.Cards())
            if (const auto card = player.cards.find(id); card != player.cards.end())
                if (const BonusCard* bonus = bonusCards.Find(card->second.MasterData()->base_card_id))
                    points.quantity += bonus->points;
    return points;
}

}  // namespace server
