#pragma once

#include <map>
#include <set>

#include "data/api/Quests.h"
#include "server/Dice.h"
#include "server/Item.h"

// What awaits a party on each stage: the rows of content/server/battle.

namespace server {

using SetUp = N7::Entities::ITransactionUpdate;

// A box that an enemy leaves.
struct Drop {
    N7::Data::DropBoxType box{};
    Item item;
    RECORD(Drop, box, item)
};

// What every victory on a stage brings, besides the boxes.
struct Wages {
    int32_t coins = 0, exp = 0, cardExp = 0;
};

// One battle on a stage, with its luck drawn.
struct Encounter {
    SetUp setUp;                        // without a deck
    std::map<std::string, Drop> drops;  // by the id of the timeline's entry or the boss
    RECORD(Encounter, setUp, drops)

    std::set<std::string> EnemyIds() const;  // of all who come, bosses too
};

// Ids are those of master stages, of the story and of events.
struct Stages {
    static std::vector<int64_t> All();  // that have a battle
    static bool HasBattle(int64_t stageId);
    // These two throw for a stage without a battle.
    static Encounter Draw(int64_t stageId, Dice& dice);
    static Wages WagesOf(int64_t stageId);
};

}  // namespace server
