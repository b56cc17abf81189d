#include "server/home/Buffs.h"

#include "data/api/Home.h"
#include "data/master/MasterDataStore.h"
#include "server/Calendar.h"
#include "server/Items.h"

using N7::Data::MasterDataStore;

// A buff runs from the moment at which it is given, for a day; more of the same make it longer.

namespace server {
namespace {

struct Buffs {
    static constexpr auto key = "buffs";
    std::map<int64_t, int64_t> ends;  // by master id
    RECORD(Buffs, ends)
};

void StartBuff(Call& call, const Item& item) {
    if (item.category != ItemCategory::BuffItem)
        return;
    int64_t& end = call.player->Part<Buffs>().ends[item.id];
    end = std::max(end, call.now) + item.quantity * Day;
}

Reply GetBuffs(Call& call) {
    N7::Entities::BuffEntity reply;
    for (const auto& [id, end] : call.player->Part<Buffs>().ends)
        if (end > call.now)
            reply.buffs.push_back({id, end});
    return reply;
}

const Calls buffs{{"GET /my/buffs", GetBuffs}};
const OnGiven starting{StartBuff};

}  // namespace

double BuffRate(Call& call, N7::Data::BuffKind kind) {
    double rate = 1;
    for (const auto& [id, end] : call.player->Part<Buffs>().ends)
        if (end > call.now && !MasterDataStore::Lacks(ItemCategory::BuffItem, id))
            if (const auto buff = MasterDataStore::GetBuffItemData(id); buff->kind == kind)
                rate = std::max<double>(rate, buff->rate);
    return rate;
}

}  // namespace server
