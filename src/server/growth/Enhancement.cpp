/*
 * Enhances a card in two calls. TakeOrder checks the order and begins a transaction with it; Serve
 * gets that order back, checks it again, takes the price and does the rest. The Meal gathers the
 * outcome on its way: the cook, the big hit and the noodles are settled first, since the talk, the
 * experience and the familiarity depend on them.
 */
#include "app/text/Format.h"
#include "data/api/Growth.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/Transaction.h"
#include "server/familiarity/Familiarities.h"
#include "server/growth/Experience.h"
#include "server/growth/OwnedCard.h"

// One waykeeper cooks noodles for another: the card grows, and so does their friendship.

using namespace N7::Card;
using namespace N7::Data;
using N7::Utils::LogicUtil;

namespace server {
namespace {

using Order = EnhancementResultTransactionCreateEntity::Request;
using Orders = Transaction<Order, "EnhancementResultTransactionCreateEntity::Request">;
using Meal = EnhancementResultTransactionUpdateEntity::ResponceBody;

constexpr int32_t MostAtOnce = 10;
constexpr int32_t FamiliarityPerItem = 10;  // twice that for a big hit
constexpr int32_t RoomObjects = 2;

// What a character says.
struct TableTalk {
    int64_t id = 0;
    std::string cooking, tasty, delighted;
    RECORD(TableTalk, id, cooking, tasty, delighted)
};
const Table<TableTalk> tableTalk{"growth/table_talk"};

// Builds an item from the order alone, not from the player's stock. The potential has to be copied
// from the master row, because the skill chances are worked out from this object.
EnhancementItemData FoodOf(const Order& order) {
    EnhancementItemData food;
    food.id = food.master_id = order.enhancement_item.id;
    food.quantity = order.enhancement_item.quantity;
    food.active_skill_level_potential = food.MasterData()->active_skill_level_potential;
    return food;
}

// Tells whether the card would gain from the food, so that nobody pays for nothing. The order of
// the tests matters: a character who can't eat it is ruled out first, and a pair's noodles then
// pass even at the highest level, because they still raise the assist level in ShareMeal.
bool DoesGood(const EnhancementItemData& food, const CardData& card) {
    const auto kind = food.MasterData();
    const auto master = card.MasterData();
    if (!food.Available(master->character_id))
        return false;
    if (food.PairItem())
        return true;
    // A skill item is judged by its skill alone; it is accepted for a card at its last level.
    if (kind->IsActiveSkillItem())
        return !card.IsAssist() && card.active_skill_level < ConstsSettings::MaxSkillLevel;
    if (kind->IsSupportSkillItem())
        return master->rarity == static_cast<int32_t>(CardRarity::SSR) &&
               card.support_skill_level < ConstsSettings::MaxSupportSkillLevel;
    return card.level < master->max_level;
}

// Refuses an order that can't be served.
std::vector<Item> PriceOf(Call& call, const Order& order) {
    const CardData& card = OwnedCard(call, order.card_id);
    const auto& [id, count] = order.enhancement_item;
    // Comes before the count is used for the item and the coins, so neither is worked out from
    // zero or a negative number.
    if (count < 1 || count > MostAtOnce)
        throw Refusal(400, "A0120", "旅めんの数が正しくありません。");
    const Item noodles{ItemCategory::EnhancementItem, id, count};
    Require(call, noodles);
    const EnhancementItemData food = FoodOf(order);
    if (!DoesGood(food, card))
        throw Refusal(400, "A0120", "このカードには、その旅めんを使えません。");
    const Item coins = Item::Coins(LogicUtil::CalcRequiredEnhacementMoney(count, card, food));
    Require(call, coins);
    // Serve pays this list; TakeOrder drops it and wants only the refusals.
    return {noodles, coins};
}

// Drops the others, unless nobody would be left.
template <class Wish>
void Prefer(std::vector<Row<MasterNoodleCookingData>>& cooks, Wish wish) {
    // The test comes first so that a wish never empties a list that had somebody in it.
    if (std::ranges::any_of(cooks, wish))
        std::erase_if(cooks, std::not_fn(wish));
}

// The partner cooks a pair's noodles; all others are cooked by somebody whom the player has met.
Row<MasterNoodleCookingData> PickCook(Call& call, EnhancementItemData food, int64_t guest) {
    // Each wish narrows what the earlier ones left, so their order is their priority. If three
    // cooks have a row for these noodles and the player owns none of them, all three stay,
    // although he may own others.
    std::vector<Row<MasterNoodleCookingData>> cooks;
    for (const auto& cook : MasterDataStore::NoodleCookingData())
        if (cook->character_id != guest)
            cooks.push_back(cook);
    // Must precede the questions about the pair, which are asked from the guest's side. The food
    // is a copy, so the caller's item doesn't change.
    food.SetChangeAvailableId(guest);
    if (food.PairItem())
        Prefer(cooks, [&](const auto& cook) { return cook->character_id == food.SecondaryAvailableId(); });
    Prefer(cooks, [&](const auto& cook) { return cook->enhancement_item_id == food.master_id; });
    Prefer(cooks, [&](const auto& cook) {
        return std::ranges::any_of(call.player->cards, [&](const auto& owned) {
            return owned.second.MasterData()->character_id == cook->character_id;
        });
    });
    return cooks.at(static_cast<size_t>(call.game.dice.Between(0, std::ssize(cooks) - 1)));
}

void TrainSkills(Dice& dice, CardData& card, const EnhancementItemData& food) {
    // One order raises a skill by one level at most, however many noodles it has; the quantity
    // only goes into the chance, which is capped at 1. At the highest level the dice aren't
    // thrown.
    const auto train = [&](int32_t& level, int most, float chance) {
        if (level < most && dice.Chance(std::min(chance, 1.0f)))
            ++level;
    };
    if (food.MasterData()->IsActiveSkillItem())
        train(card.active_skill_level, ConstsSettings::MaxSkillLevel,
              LogicUtil::CalcEnchancementSkillLevelUpChance(food, card.active_skill_id,
                                                            card.active_skill_level, food.quantity));
    if (food.MasterData()->IsSupportSkillItem())
        train(card.support_skill_level, ConstsSettings::MaxSupportSkillLevel,
              LogicUtil::CalcEnchancementSupportSkillLevelUpChance(food, card.support_skill_level,
                                                                   food.quantity));
}

EnhancementResultFamiliarity ShareMeal(Call& call, const Meal& meal, const EnhancementItemData& food) {
    const int64_t eater = meal.target_character_master_id, cook = meal.cooking_character_master_id;
    // Three noodles give 30 points, or 60 with a big hit.
    const int32_t points = FamiliarityPerItem * food.quantity * (meal.big_hit ? 2 : 1);
    // Kept by value, because the reply needs the old standing beside the new one that is read
    // through the reference below.
    const FamiliarData before = GrowCloser(call, eater, cook, points).before;
    FamiliarData& known = call.player->Part<Familiarities>().Between(eater, cook);
    if (food.PairItem())
        known.assist_level = LogicUtil::CalcAssitLvByUsingNum(known.assist_level, food.quantity);
    return {known.familiarity,  known.rank,  known.assist_level,
            before.familiarity, before.rank, before.assist_level};
}

void AddTalk(Meal& meal) {
    const int64_t cook = meal.cooking_character_master_id, guest = meal.target_character_master_id;
    // A character without a row says nothing, but the voice ids below are set all the same.
    if (const TableTalk* talk = tableTalk.Find(cook))
        meal.cooking_message = talk->cooking;
    if (const TableTalk* talk = tableTalk.Find(guest))
        meal.target_message = meal.big_hit ? talk->delighted : talk->tasty;
    // The number is padded to two digits: 7 gives cooking_07.
    meal.cooking_message_voice_id = Format("cooking_{0:00}", cook);
    meal.target_message_voice_id =
        Format(meal.big_hit ? "powerup_special{0:00}" : "powerup_normal_{0:00}", guest);
}

Reply TakeOrder(Call& call) {
    Order order = call.Read<Order>();
    // The card in the path replaces the one in the body, so the checks and the stored order mean
    // the same card.
    order.card_id = call.Id();
    PriceOf(call, order);
    return EnhancementResultTransactionCreateEntity{.transaction = {Orders::Begin(call, order)}};
}

Reply Serve(Call& call, const Order& order) {
    // The path must name the card for which the transaction was begun.
    if (call.Id() != order.card_id)
        throw Ledger::Unknown();
    // The price is worked out anew, as the card and the purse may have changed since the order was
    // taken. It has to be done before the card grows, because the coins depend on the card's
    // state.
    Pay(call, PriceOf(call, order));
    CardData& card = OwnedCard(call, order.card_id);
    const EnhancementItemData food = FoodOf(order);
    Dice& dice = call.game.dice;

    Meal meal;
    meal.target_character_master_id = card.MasterData()->character_id;
    const auto cook = PickCook(call, food, meal.target_character_master_id);
    meal.cooking_character_master_id = cook->character_id;
    // The row holds whole percents: 15 becomes a chance of 0.15.
    meal.big_hit = dice.Chance(cook->special_hit_percent / 100.0);
    meal.noodle_master_id = meal.big_hit ? cook->special_noodle_id : cook->noodle_id;
    meal.room_item_number = static_cast<int32_t>(dice.Between(1, RoomObjects));
    AddTalk(meal);

    // A big hit counts here through its own noodles and their coefficient. Multiplying before
    // dividing loses less to whole numbers: 25 experience, 3 noodles and 150 percent make 11250 /
    // 100, so 112.
    const int32_t percent = MasterDataStore::GetNoodleData(meal.noodle_master_id)->exp_coefficient;
    GainExperience(card, food.MasterData()->exp * food.quantity * percent / 100);
    TrainSkills(dice, card, food);
    // A copy made after levels and skills have grown, so the reply shows the card as it is now.
    meal.card = engine::MakeShared<CardData>(card);
    // Reads both characters and big_hit from the meal, so these must be set by now.
    meal.character_familiarity = ShareMeal(call, meal, food);
    Did(call, Deed::EnhanceCard, 1, meal.card->master_id);
    return EnhancementResultTransactionUpdateEntity{.card_enhancement = meal};
}

const Calls enhancement{{"POST /my/cards/{id}/enhancement/transactions", TakeOrder},
                        {"PUT /my/cards/{id}/enhancement/transactions/{id}", Orders::Finish<Serve>}};

}  // namespace
}  // namespace server
