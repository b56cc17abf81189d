// Draws (docs/protocol/gacha.md).
#include <algorithm>
#include <set>

#include "data/master/MasterDataStore.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/Transaction.h"
#include "server/gacha/Products.h"
#include "server/quests/Progress.h"

using namespace N7::Gacha;

namespace server::gacha {
namespace {

constexpr int TermDays = 28;
// Higher is rarer, and the code below compares these with >=, so their order matters.
constexpr int SR = 300, SSR = 400, UR = 500;
constexpr int64_t MostTicketsListed = 9999;

// A player's history with one product.
struct Standing {
    // Kept when a new term begins, so progress towards the sure card is not lost. It moves only
    // for products with a sure_at.
    int32_t misses = 0;                    // cards since the last of the sure rarity
    std::map<int64_t, int32_t> last_days;  // of the daily line-ups
    int32_t term = 0;                      // of which the rest tells
    int32_t cards = 0, bonus_draws = 0;
    std::vector<int64_t> chosen;
    RECORD(Standing, misses, last_days, term, cards, bonus_draws, chosen)
};

struct Draws {
    static constexpr auto key = "gacha";
    std::map<int64_t, Standing> products;
    // How many earned draws have been used, not which stages gave them. It belongs to no term and
    // is not reset.
    std::map<int64_t, int32_t> earned_taken;  // by line-up
    RECORD(Draws, products, earned_taken)
};

// All that is kept between BeginDraw and Draw. Price, limits and odds are read again from the
// tables when the draw is made.
struct Order {
    int64_t way = 0;
    RECORD(Order, way)
};
using Orders = Transaction<Order, "Order">;

int32_t TermOf(const Call& call) {
    // Whole division gives all players the same terms: days 0 to 27 are term 0, and day 28 begins
    // term 1.
    return GameDay(call.now) / TermDays;
}

int64_t StartOfTerm(int32_t term) {
    return StartOfGameDay(term * TermDays);
}

Standing& StandingWith(Call& call, const Product& product) {
    Standing& standing = call.player->Part<Draws>().products[product.id];
    // A new term is noticed on the first access, not at a set time, so standings must be reached
    // through here. Card count, bonus draws and choice start afresh; misses and last_days are
    // carried over.
    if (standing.term != TermOf(call))
        standing = {.misses = standing.misses, .last_days = standing.last_days, .term = TermOf(call)};
    // Drops chosen cards that the master data no longer has. The choice is then too short, which
    // opens it again in IsFixed and stops drawing in RequireRight until it is complete.
    std::erase_if(standing.chosen, N7::Data::MasterDataStore::LacksCard);
    return standing;
}

bool HasEarnedDraw(const Call& call, const Way& way) {
    const Progress& progress = call.player->Part<Progress>();
    // Each cleared stage of the way is worth one draw: with three cleared and two taken, one is
    // left. Testing for more than zero first keeps the lookup from adding an empty entry for ways
    // that earn nothing.
    const auto earned =
        std::ranges::count_if(way.earned_by, [&](int64_t stage) { return progress.HasCleared(stage); });
    return earned > 0 && earned > call.player->Part<Draws>().earned_taken[way.id];
}

bool IsWithinLimits(Call& call, const Way& way) {
    const Product& product = products.At(way.gacha_id);
    Standing& standing = StandingWith(call, product);
    // A daily way is closed only when it was used today and no earned draw is left.
    if (way.IsDaily() && standing.last_days[way.id] == GameDay(call.now) && !HasEarnedDraw(call, way))
        return false;
    // The whole lot must fit: with a limit of 100 and 95 cards drawn, a lot of 10 is refused. A
    // limit of 0 means none.
    return !product.term_limit || standing.cards + way.lot_count <= product.term_limit;
}

// --- What is on offer

Lineup Describe(Call& call, const Way& way) {
    // A way within its limits that the player cannot pay for is not consumable, but a daily one
    // still has the right to be drawn.
    const bool allowed = IsWithinLimits(call, way);
    const bool affordable = way.IsFree() || Held(*call.player, way.Price()) >= way.amount;
    Lineup lineup{.id = way.id,
                  .consumable = allowed && affordable,
                  .has_right = allowed && (affordable || way.IsDaily()),
                  .consumption_resource_id = static_cast<ConsumptionResourceId>(way.resource),
                  .consumption_amount = way.amount,
                  .lot_count = way.lot_count};
    if (!way.bonus.empty()) {
        lineup.played_count = StandingWith(call, products.At(way.gacha_id)).bonus_draws;
        lineup.has_bonus = allowed;
        lineup.bonus_description = way.bonus;
    }
    return lineup;
}

std::string Flag(bool set) {
    return set ? "1" : "0";
}

GachaProductData Describe(Call& call, const Product& product, int32_t order) {
    // The times come from the term, so term 2 runs from the start of day 56 to the start of day
    // 84. The end is hidden for products with neither a limit nor a choice, where a new term
    // changes little.
    const Standing standing = StandingWith(call, product);
    GachaProductData data{.id = product.id,
                          .name = product.name,
                          .description = product.description,
                          .start_at = StartOfTerm(standing.term),
                          .end_at = StartOfTerm(standing.term + 1),
                          .order = order,
                          .skip_type = product.skip_type,
                          .banner_id = product.id,
                          .kind = product.kind,
                          .detail_url = call.server + "/pages/gacha/" + std::to_string(product.id),
                          .caution_url = call.server + "/pages/gacha_notes",
                          .special_get_count = product.sure_at,
                          .user_get_count = standing.misses,
                          .get_down_count = std::max(0, product.term_limit - standing.cards),
                          .select_count = product.select_count,
                          .count_down_gacha = Flag(product.term_limit),
                          .select_gacha = Flag(product.select_count),
                          .no_display_end_at = Flag(!product.term_limit && !product.select_count)};
    if (product.shown_accessory)
        data.pickup_content = {ItemCategory::Accessory, product.shown_accessory};
    for (const Way& way : ways.Where(&Way::gacha_id, product.id))
        data.lineups.push_back(Describe(call, way));
    return data;
}

Reply GetProducts(Call& call) {
    GachaEntity reply;
    for (const Product& product : products)
        reply.gachas.push_back(Describe(call, product, static_cast<int32_t>(reply.gachas.size())));
    // The place in the reply is also the order of each product, counted from 0.
    return reply;
}

Reply GetTickets(Call& call) {
    GachaTicketEntity reply;
    for (const Way& way : ways) {
        // The client gets one entry for each ticket, not a count, so the cap keeps the reply
        // bounded for each way. Ways that share a ticket each list it, and the ids only number the
        // entries of this reply.
        const int64_t held = way.ticket ? std::min(Held(*call.player, way.Price()), MostTicketsListed) : 0;
        for (int64_t i = 0; i < held; ++i)
            reply.gacha_tickets.push_back(
                {.id = static_cast<int32_t>(reply.gacha_tickets.size() + 1),
                 .master_id = static_cast<int32_t>(way.ticket),
                 .consumption_resource_id = static_cast<ConsumptionResourceId>(way.resource),
                 .gacha_id = way.gacha_id});
    }
    return reply;
}

// --- The choice of a select draw. It is fixed by the term's first draw, unless the tables have lost a card
// of it.

bool IsFixed(const Standing& standing, const Product& product) {
    // Both parts are needed: before the first draw a full choice may still be changed, and after
    // it a choice that has lost a card may be made again.
    return standing.cards > 0 && std::ssize(standing.chosen) == product.select_count;
}

Reply GetOffers(Call& call) {
    SelectGachaCardsEntity reply;
    for (const Product& product : products) {
        if (!product.select_count)
            continue;
        const Standing& standing = StandingWith(call, product);
        auto& offer = reply.contents.emplace_back();
        offer.gacha_id = static_cast<int32_t>(product.id);
        offer.select_count = product.select_count;
        for (const int64_t card : standing.chosen)
            offer.selected_cards.push_back({static_cast<int32_t>(card)});
        // A fixed choice is sent without the cards to choose from.
        if (!IsFixed(standing, product))
            for (const int64_t card : Offered(product))
                offer.cards.push_back({static_cast<int32_t>(card), static_cast<int32_t>(card)});
    }
    return reply;
}

bool IsChoice(const std::vector<int64_t>& ids, const Product& product) {
    // Counts the offered cards that were named, then compares with both numbers. For a choice of
    // three, A, A, B gives two and fails; A, B, C and a card not on offer gives three of four and
    // fails as well.
    const auto taken = std::ranges::count_if(Offered(product),
                                             [&](int64_t card) { return std::ranges::count(ids, card) > 0; });
    return taken == product.select_count && taken == std::ssize(ids);
}

Reply Choose(Call& call) {
    const auto choice = call.Read<UpdateUserSelectEntity::Request>();
    const Product* product = products.Find(choice.gacha_id);
    if (!product || !IsChoice(choice.select_ids, *product))
        throw Refusal(400, "A0120", "このカードは選べません。");
    Standing& standing = StandingWith(call, *product);
    if (IsFixed(standing, *product))
        throw Refusal(400, "A0120", "ガチャをひいたあとは、カードを変更できません。");
    standing.chosen = choice.select_ids;
    return UpdateUserSelectEntity{};
}

// --- Drawing

void RequireRight(Call& call, const Way& way) {
    const Product& product = products.At(way.gacha_id);
    if (!IsWithinLimits(call, way))
        throw Refusal(400, "A0120", "ひける回数の上限に達しています。");
    // Products without a choice pass here, as zero chosen cards match a select_count of 0.
    if (std::ssize(StandingWith(call, product).chosen) != product.select_count)
        throw Refusal(400, "A0120", "先にカードを選んでください。");
}

Reply BeginDraw(Call& call) {
    const Way* way = ways.Find(call.Id(1));
    const auto request = call.Read<GachaTransactionCreateEntity::Request>();
    // The way must belong to the product in the path, and its lot size must be the one the client
    // asked for, so an order cannot mix two offers.
    if (!way || way->gacha_id != call.Id(0) || way->lot_count != request.transaction.lot_count)
        throw Refusal(400, "A0120", "このガチャは見つかりませんでした。");
    RequireRight(call, *way);
    Require(call, way->Price());
    // Only the order is stored here. The price is taken in Draw, so an order that is begun and
    // left costs nothing.
    return GachaTransactionCreateEntity{.transaction = {Orders::Begin(call, {way->id}), way->gacha_id}};
}

Prize DrawOne(Call& call, const Way& way, bool isLast) {
    const Product& product = products.At(way.gacha_id);
    Standing& standing = StandingWith(call, product);
    // The last card of a lot may have better odds of its own. The sure card is tested after this
    // and overrides them.
    std::string odds = isLast && !way.last_odds.empty() ? way.last_odds : product.odds;
    // With sure_at 10 and 9 misses, this card is the tenth and uses the sure odds. As the test is
    // >=, a count already beyond the limit is also honoured.
    if (product.sure_at && standing.misses + 1 >= product.sure_at)
        odds = product.sure_odds;
    const Prize prize = Pool(product, odds, standing.chosen).Draw(call.game.dice);
    ++standing.cards;
    // A lucky card of the sure rarity or above sets the count back just as the sure one does.
    if (product.sure_at)
        standing.misses = prize.rarity >= SureRarity(product) ? 0 : standing.misses + 1;
    return prize;
}

int64_t IdOfAccessory(const Player& player, int64_t masterId) {
    for (const auto& [id, charm] : player.accessories)
        if (charm.master_id == masterId)
            return id;
    return 0;
}

AnimationItemData HandOver(Call& call, const Item& item, std::vector<N7::Data::CardData>& changed) {
    AnimationItemData shown;
    if (item.category == ItemCategory::Accessory) {
        // Whether it is new must be asked before Give, because afterwards the player has it. The
        // id is looked up again below, since a new accessory has one only then.
        shown.SetParams(item.id, item.category, IdOfAccessory(*call.player, item.id) == 0);
        Give(call, item);
        shown.id = IdOfAccessory(*call.player, item.id);
        return shown;
    }
    // Any prize that is not an accessory must arrive as a card; at throws if none did.
    const CardArrival card = Give(call, item).cards.at(0);
    shown.SetParams(item.id, item.category, card.isNew);
    shown.id = card.after.id;
    // A card drawn twice in one lot stays in the list once, in its latest state.
    std::erase_if(changed, [&](const auto& earlier) { return earlier.id == shown.id; });
    changed.push_back(card.after);
    return shown;
}

// The show may promise less than it gives, never more.
void Stage(Dice& dice, AnimationItemData& shown, int rarity) {
    const bool isRare = rarity >= SSR;
    // Three in ten of the cards from SSR up first appear as SR; the others show their own rarity.
    shown.initial_rarity_kind = isRare && dice.Chance(0.3) ? SR : rarity;
    shown.curtain_color = isRare ? 2 : 1;
    shown.visible_message_effect = isRare && shown.IsCard();
}

AnimationEffectData StageTree(Dice& dice, int best) {
    // The best card sets the final colour, from 1 below SR to 4 at UR. An SSR gives 3, so with a
    // hint the show starts at 2, and without one at 1.
    const int color = 1 + (best >= SR) + (best >= SSR) + (best >= UR);
    const bool hints = dice.Chance(0.5);
    return {.back_effect = hints ? std::max(1, color - 1) : 1,
            .chara_appear = 1,
            .color_before = hints ? std::max(1, color - 1) : 1,
            .color_after = color};
}

Reply Draw(Call& call, const Order& order) {
    const Way& way = ways.At(order.way);
    // Checked again because the term, the limits or the choice may have changed since BeginDraw,
    // and before Pay so that a refused draw costs nothing.
    RequireRight(call, way);
    Pay(call, way.Price());
    GachaTransactionUpdateEntity::Results results;
    int best = 0;
    for (int lot = 1; lot <= way.lot_count; ++lot) {
        // Cards are drawn one by one, since each changes the misses that decide the odds of the
        // next.
        const Prize prize = DrawOne(call, way, lot == way.lot_count);
        results.items.push_back(HandOver(call, prize.item, results.update_cards));
        Stage(call.game.dice, results.items.back(), prize.rarity);
        best = std::max(best, prize.rarity);
    }
    results.animation = StageTree(call.game.dice, best);
    Standing& standing = StandingWith(call, products.At(way.gacha_id));
    // Counts whole draws, not cards. For a daily way, the exchange below stores today and gives
    // back the day before it: an older day means that the day's own draw was used, today means
    // that an earned one was.
    standing.bonus_draws += !way.bonus.empty();
    // The day's own draw goes first: an earned one keeps.
    if (way.IsDaily() && std::exchange(standing.last_days[way.id], GameDay(call.now)) == GameDay(call.now))
        ++call.player->Part<Draws>().earned_taken[way.id];
    Did(call, Deed::Draw, way.lot_count, way.gacha_id);
    return GachaTransactionUpdateEntity{.gacha_results = results};
}

const Calls draws{{"GET /gachas", GetProducts},
                  {"GET /my/gacha_tickets", GetTickets},
                  {"GET /select_gachas/select_gacha_cards", GetOffers},
                  {"POST /select_gachas/update_user_select", Choose},
                  {"POST /gachas/{id}/lineups/{id}/transactions", BeginDraw},
                  {"PUT /gachas/{id}/lineups/{id}/transactions/{id}", Orders::Finish<Draw>}};

}  // namespace
}  // namespace server::gacha
