#pragma once

#include <vector>

#include "server/Hooks.h"
#include "server/Item.h"

// The one way in which possessions, stamina and experience come and go:
//
//     Pay(call, product.price);  // refuses the call when he has too little
//     const Given given = Give(call, product.item);

namespace server {

// What became of a card that arrived. A duplicate goes into the card of its line and raises its potential.
struct CardArrival {
    N7::Data::CardData before, after;  // `before` of a new one is the card as it came
    bool isNew = false;
};

struct Given {
    std::vector<Item> kept;          // plain, with packages and bundles opened
    std::vector<Item> presents;      // what went to the present box instead
    std::vector<CardArrival> cards;  // one for each card, in order
    bool lackedRoom = false;         // some of the presents wait until there is room for them
};

// Never refuses: what is beyond a limit waits in the present box. Titles, stories, backgrounds and lessons
// are held once. Packages (content/server/items/packages.csv) and bundles are opened, instant snacks eaten.
// All that is no card, accessory, coin or point is counted in `player.items`. Throws for what the tables
// lack.
Given Give(Call& call, const Item& item);
Given Give(Call& call, const std::vector<Item>& items);

// A price of the tables, like stamina, is refused when they have changed since the player's game read them.
enum class PriceKind { OfTables, Fixed };

// Refuses the call when the player has too little, which undoes all else that it did. Free billing points go
// before bought ones. Of an accessory, the spare copies pay; cards never do.
void Pay(Call& call, const Item& price, PriceKind kind = PriceKind::OfTables);
void Pay(Call& call, const std::vector<Item>& prices);
// Only the refusal, for the first step of a transaction.
void Require(const Call& call, const Item& price, PriceKind kind = PriceKind::OfTables);

// How many he has; the item's own quantity is not looked at.
int64_t Held(const Player& player, const Item& item);
// How many more he can take.
int64_t RoomFor(const Player& player, const Item& item);

// For a feature to act on what has just been kept: start a buff, mark a title as new.
using OnGiven = Hook<Given, const Item&>;

// Both refuse the call when he has too little. What comes within the next moments is there already: a device
// shows it by its own clock, which may be a little ahead.
void PayStamina(Call& call, int32_t points);
void PayWeekdayStamina(Call& call, int32_t points);
int32_t StaminaInSight(const Call& call);
int32_t WeekdayStaminaInSight(const Call& call);
// May go beyond the maximum.
void GiveStamina(Call& call, int64_t points);
// Each level that it brings adds that level's whole stamina.
void GiveExperience(Call& call, int64_t exp);

}  // namespace server
