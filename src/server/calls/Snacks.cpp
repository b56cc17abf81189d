/*
 * Lists the player's snacks and has them eaten in two calls: the first notes a meal and hands out
 * its number, the second eats it and answers with the stamina. A player has one meal at a time, so
 * a new first call replaces the one before.
 */
#include "data/api/Items.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Calls.h"

// Snacks bring stamina back.

using namespace N7::Entities;
using N7::Data::MasterDataStore;

namespace server {
namespace {

Reply GetSnacks(Call& call) {
    StaminaItemsEntity reply;
    for (const auto& [id, quantity] : call.player->snacks) {
        auto item = engine::MakeShared<N7::Data::StaminaItemData>();
        item->id = item->master_id = id;
        item->quantity = quantity;
        reply.stamina_items[id] = item;
    }
    return reply;
}

Reply BeginMeal(Call& call) {
    const auto wanted = call.Read<StaminaTransactionCreateEntity::Request>();
    const auto held = call.player->snacks.find(wanted.item_id);
    if (held == call.player->snacks.end() || wanted.quantity < 1 || wanted.quantity > held->second)
        throw Refusal(400, "A0120", "おやつが足りません。");
    Meal& meal = call.player->meal;
    // Nothing leaves the stock yet. The number goes up and eaten falls back to its default: after
    // meal 4 comes meal 5, and a call for 4 is refused from then on.
    meal = {.id = meal.id + 1, .item = wanted.item_id, .quantity = wanted.quantity};
    return StaminaTransactionCreateEntity{.transaction = {meal.id}};
}

// A request whose reply got lost comes again: nothing is eaten twice.
Reply Eat(Call& call) {
    Player& player = *call.player;
    Meal& meal = player.meal;
    const auto snack = MasterDataStore::GetStaminaItemData(meal.item);
    // The path names the snack first and the meal second, and both must match the noted meal.
    if (!snack || std::to_string(meal.id) != call.ids[1] || std::to_string(meal.item) != call.ids[0])
        throw Refusal(400, "A0120", "おやつを食べられませんでした。");
    const int32_t most = player.Level().max_stamina;
    // exchange marks the meal as eaten and returns the old mark, so a repeated call skips the
    // block and only reads the stamina as it is now.
    if (!std::exchange(meal.eaten, true)) {
        player.snacks[meal.item] -= meal.quantity;
        player.stamina.Add(snack->Recovery(most) * meal.quantity, most, Player::secondsPerStamina, call.now);
    }
    return StaminaTransactionUpdateEntity{
        .stamina = {
            .current = player.stamina.Points(most, Player::secondsPerStamina, call.now),
            .max = most,
            .full_recover_at = static_cast<int32_t>(player.stamina.FullAt(most, Player::secondsPerStamina))}};
}

const Calls snacks{{"GET /my/stamina_items/", GetSnacks},
                   {"POST /my/stamina_items/{id}/transactions", BeginMeal},
                   {"PUT /my/stamina_items/{id}/transactions/{id}", Eat}};

}  // namespace
}  // namespace server
