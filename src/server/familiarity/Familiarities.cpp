/*
 * Keeps how close two characters are, with one record for each pair under a key that is the same
 * in either order. GrowCloser gets or creates the record through Between, adds the points and
 * raises the rank, while SupportBonus only reads and leaves an unknown pair unrecorded. The
 * listing therefore shows just the pairs that have a record.
 */
#include "server/familiarity/Familiarities.h"

#include "data/api/Decks.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Hooks.h"

using namespace N7::Data;

namespace server {
namespace {

Reply GetFamiliarities(Call& call) {
    N7::Deck::CharacterFamiliarityEntity reply;
    for (const auto& [group, known] : call.player->Part<Familiarities>().groups)
        reply.character_familiarities[group] = {group, known.rank, known.familiarity, known.assist_level};
    return reply;
}

const Calls familiarities{{"GET /my/character_familiarities", GetFamiliarities}};

}  // namespace

// The ids are compared as numbers, not as text: 10 and 9 give "9-10".
std::string Familiarities::GroupOf(int64_t first, int64_t second) {
    return std::to_string(std::min(first, second)) + "-" + std::to_string(std::max(first, second));
}

FamiliarData& Familiarities::Between(int64_t first, int64_t second) {
    return groups.try_emplace(GroupOf(first, second), FamiliarData{.rank = 1}).first->second;
}

int32_t Familiarities::SupportBonus(int64_t first, int64_t second) const {
    const auto known = groups.find(GroupOf(first, second));
    if (known == groups.end())
        return 0;
    return MasterDataStore::GetFamiliarityLevelData(known->second.rank)->support_point_bonus;
}

Closeness GrowCloser(Call& call, int64_t first, int64_t second, int32_t points) {
    FamiliarData& known = call.player->Part<Familiarities>().Between(first, second);
    const FamiliarData before = known;
    const auto top = [&] { return MasterDataStore::GetFamiliarityLevelData(known.rank)->max_exp; };
    known.familiarity += points;
    // Points are a running total that a new rank does not reset. With limits of 100 and 250, 90
    // points plus 200 make 290, which passes both. If rank 2 is the last, the loop stops there and
    // the total is cut to 250.
    while (known.familiarity >= top() && MasterDataStore::GetFamiliarityLevelData(known.rank + 1))
        ++known.rank;
    known.familiarity = static_cast<int32_t>(std::min<int64_t>(known.familiarity, top()));
    Did(call, Deed::RaiseFamiliarity, known.rank - before.rank);
    return {before, known};
}

}  // namespace server
