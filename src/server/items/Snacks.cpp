/*
 * Turns snacks into stamina in two requests: the POST begins a transaction for a meal, and the PUT
 * finishes it by way of Eat. BeginMeal only checks that the player has the snacks; Eat takes them
 * and gives the stamina. Both go through SnacksOf, so what is required first is what is paid
 * later.
 */
#include "data/api/Items.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Items.h"
#include "server/Transaction.h"

// Snacks bring stamina back.

using namespace N7::Entities;
using N7::Data::MasterDataStore;

namespace server {
namespace {

using Meal = StaminaTransactionCreateEntity::Request;
using Meals = Transaction<Meal, "StaminaTransactionCreateEntity::Request">;

Item SnacksOf(const Meal& meal) {
    return {ItemCategory::StaminaItem, meal.item_id, meal.quantity};
}

Reply BeginMeal(Call& call) {
    const auto meal = call.Read<Meal>();
    // Keeps the product in Eat above zero, so that a meal cannot bring a negative amount.
    if (meal.quantity < 1)
        throw engine::DataError("no meal");
    Require(call, SnacksOf(meal));
    return StaminaTransactionCreateEntity{.transaction = {Meals::Begin(call, meal)}};
}

Reply Eat(Call& call, const Meal& meal) {
    const Player& player = *call.player;
    Pay(call, SnacksOf(meal));
    // Recovery is for one snack and depends on the player's maximum: at 30 each, 3 snacks bring
    // 90.
    const int64_t each = MasterDataStore::GetStaminaItemData(meal.item_id)->Recovery(player.MaxStamina());
    GiveStamina(call, each * meal.quantity);
    Did(call, Deed::EatSnack, meal.quantity, meal.item_id);
    return StaminaTransactionUpdateEntity{.stamina = {.current = player.StaminaAt(call.now),
                                                      .max = player.MaxStamina(),
                                                      .full_recover_at = player.StaminaFullAt()}};
}

const Calls snacks{{"POST /my/stamina_items/{id}/transactions", BeginMeal},
                   {"PUT /my/stamina_items/{id}/transactions/{id}", Meals::Finish<Eat>}};

}  // namespace
}  // namespace server
