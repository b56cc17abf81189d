/*
 * Raises the call's player to the top by way of the server's own functions for giving and
 * advancing. GiveEverything goes through experience, stages, cards, charms and boxes in that
 * order. Cards and charms are first handed out and then raised in the player's record, so those
 * owned before are raised too. The boxes come last, so that the room for evolution items is
 * measured after all other steps.
 */
#include "play/Riches.h"

#include <set>

#include "data/master/AdventureTables.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"
#include "server/Items.h"
#include "server/account/Beginning.h"
#include "server/battle/Stages.h"
#include "server/quests/Advance.h"
#include "server/quests/Progress.h"

using namespace N7::Data;
using server::Item;

namespace play {
namespace {

constexpr int64_t Plenty = 999'999'999, Fortune = 900'000'000;

// Battle stages are won with the most stars. The second loop leaves them out, so that none is
// advanced again with 0 stars.
void MasterAllStages(server::Call& call) {
    for (const int64_t stage : server::Stages::All())
        server::Advance(call, stage, server::Progress::MostStars);
    for (const auto& stage : MasterDataStore::GetAllStages())
        if (!server::Stages::HasBattle(stage->id))
            server::Advance(call, stage->id, 0);
}

void GrowAllCards(server::Call& call) {
    std::map<int64_t, int64_t> lastForms;  // by line
    for (const auto& master : MasterDataStore::AllCards()) {
        // Forms of one line share a base_card_id, and the one with the highest id counts as the
        // last: 101, 102 and 103 on one base give 103.
        int64_t& last = lastForms[master->base_card_id];
        last = std::max(last, master->id);
        if (server::Held(*call.player, {ItemCategory::Card, master->id}) == 0)
            server::Give(call, Item{ItemCategory::Card, master->id});
    }
    // Each card is built anew under its own id, so whatever refers to that id still finds it.
    // Potential is carried over by hand, and the skill levels are set afterwards, because the
    // assignment replaces the whole card. A card whose line is not in the master data makes at()
    // throw.
    for (auto& [id, card] : call.player->cards) {
        const auto last = MasterDataStore::GetCardData(lastForms.at(card.MasterData()->base_card_id));
        card = server::MakeCard(id, last->id, last->max_level, card.potential);
        card.active_skill_level = ConstsSettings::MaxSkillLevel;
        card.support_skill_level = ConstsSettings::MaxSupportSkillLevel;
    }
}

void GrowAllCharms(server::Call& call) {
    constexpr int spareCopies = 20;
    for (const auto& master : MasterDataStore::AllAccessories())
        server::Give(call, Item{ItemCategory::Accessory, master->id, spareCopies});
    // The calculation's result replaces the whole charm, so the fields set by hand must follow it.
    for (auto& [id, charm] : call.player->accessories) {
        const int32_t last = charm.MasterData()->max_level;
        charm = N7::Utils::LogicUtil::CalcAccessoryParamByLevel(last, charm);
        charm.level = charm.support_skill_level = last;
        charm.next_quantity = charm.money = 0;
    }
}

// What has no room left waits in the present box, which is full as well then.
void FillBoxes(server::Call& call) {
    using enum ItemCategory;
    constexpr int64_t ofEach = 999;
    // Both ends count: 101 to 102 gives two items, 999 of each, and 201 to 201 gives one. The ids
    // are written out, so an item outside these ranges is not given here.
    constexpr struct {
        ItemCategory kind;
        int64_t first, last;
    } shelves[] = {{StaminaItem, 1, 3},       {GachaTicket, 1, 2},   {AutoClearTicket, 1, 2},
                   {ClubWoirkingOrder, 1, 8}, {RecordTitle, 1, 3},   {BraveSystem, 101, 102},
                   {BraveSystem, 201, 201},   {EventItem, 901, 903}, {EnhancementItem, 1, 4}};
    for (const auto& [kind, first, last] : shelves)
        for (int64_t id = first; id <= last; ++id)
            server::Give(call, Item{kind, id, ofEach});
    // Asks for the room that is left, up to Fortune: with room for 5,000 it gives 5,000.
    for (const auto& master : MasterDataStore::GetEvolutionItemData())
        server::Give(call,
                     Item{EvolutionItem, master->id,
                          std::min(server::RoomFor(*call.player, {EvolutionItem, master->id}), Fortune)});
    for (const auto& master : MasterDataStore::GetAdventureData())
        server::Give(call, Item{AdventureBook, master->id});
    for (const ItemCategory purse : {GameCoinPoint, BillingPoint, FriendPoint, BraveCoin, ExchangePoint})
        server::Give(call, Item{purse, 0, Fortune});
}

}  // namespace

void GiveEverything(server::Call& call) {
    server::GiveExperience(call, Plenty);
    MasterAllStages(call);
    GrowAllCards(call);
    GrowAllCharms(call);
    FillBoxes(call);
}

}  // namespace play
