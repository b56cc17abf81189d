#pragma once

#include <vector>

#include "data/player/CardData.h"
#include "data/player/ItemData.h"

namespace N7::Data {
struct MasterCardLevelData;
}

// Which noodles a card can eat, and how many.
namespace N7::Card::Enhancement::Rules {

using Item = engine::Shared<Data::EnhancementItemData>;

constexpr int MostAtOnce = 10;

// Of what the player has, in the order of the list. A pair's item names the card's character first.
std::vector<Item> ItemsFor(const Data::CardData& card);
// False when the level that the item raises is at its top.
bool CanProfit(const Data::CardData& card, const Data::EnhancementItemData& item);
// Level and both skills are at their top.
bool IsFullyGrown(const Data::CardData& card);
// What a card can still take.
int ExpToLastLevel(const Data::CardData& card);
// The highest count to offer while `count` is chosen: no more than reach the last level, or make a skill's
// rise certain.
int CountLimit(const Data::CardData& card, const Data::EnhancementItemData& item, int count);
// That a skill rises, for an item that trains one; 1 or more is certain.
float SkillChance(const Data::CardData& card, const Data::EnhancementItemData& item, int count);
// The value of an experience bar: the level, and how far it is towards the next. A complete level stays just
// below the next one, whose bar would be empty.
constexpr float FullBar = 0.999f;
float BarValue(const Data::CardData& card);

}  // namespace N7::Card::Enhancement::Rules
