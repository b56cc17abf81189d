/*
 * Clears a stage several times over without a battle being fought. Begin checks the order and
 * opens a transaction. When that is finished, Entrust checks the order again, takes the tickets
 * and stamina for all runs at once, and hands Clear one victory per ticket. Include folds each
 * result into the next, so that the reply reads like a single long battle.
 */
#include "data/api/AutoPlay.h"
#include "data/master/MasterDataStore.h"
#include "server/Items.h"
#include "server/Transaction.h"
#include "server/quests/Clear.h"
#include "server/quests/Progress.h"
#include "server/sortie/Entry.h"

// Each ticket is a victory in which every enemy has fallen, and costs the stage's stamina.

using namespace N7::Data;
using Create = N7::AutoPlay::AutoPlayClearTransactionCreateEntity;

namespace server {
namespace {

using Runs = Create::Request;
using RunOrders = Transaction<Runs, "AutoPlayClearTransactionCreateEntity::Request">;

Item TicketsOf(const Runs& runs) {
    return {ItemCategory::AutoClearTicket, runs.transaction.ticket_master_id,
            runs.transaction.ticket_quantity};
}

// Runs at the beginning and again at the finish, because in between the stage may close or the
// tickets may be spent on something else.
Row<AbstractMasterStageData> Check(Call& call, const Runs& runs) {
    const auto stage = MasterDataStore::GetStageData(runs.stage_id, true);
    if (!stage || !Stages::HasBattle(stage->id) || !IsOpen(call, *stage) ||
        !DescribeStage(call, stage->id).play_auto_clear)
        throw Refusal(400, "A0120", "このステージでは委任状を使えません。");
    // Entrust relies on these bounds: it multiplies the stamina by the quantity and loops over it,
    // so with less than 1 there would be no result to return.
    const Item tickets = TicketsOf(runs);
    if (tickets.quantity < 1 || tickets.quantity > Create::MostTickets || !tickets.Name())
        throw Refusal(400, "A0120", "委任状の枚数が正しくありません。");
    Require(call, tickets);
    RequireEntry(call, *stage, runs.transaction.using_deck_id);
    return stage;
}

Victory Run(Call& call, const AbstractMasterStageData& stage, int64_t deckId) {
    Victory victory{.sortie = {.isEvent = stage.InEventTree(),
                               .choice = {.stage_id = stage.id, .using_deck_id = deckId},
                               .encounter = Stages::Draw(stage.id, call.game.dice)}};
    // Every drop of the encounter is won, since every enemy in it counts as defeated.
    for (const auto& [enemy, drop] : victory.sortie.encounter.drops)
        victory.drops.push_back(drop);
    victory.defeated = std::ssize(victory.sortie.encounter.EnemyIds());
    return victory;
}

// Serves the user, the cards and their supporters alike, as all have these two fields.
void CountFrom(const auto& earlier, auto& later) {
    later.before_exp = earlier.before_exp;
    later.before_level = earlier.before_level;
}

// Makes a result tell of the runs before it as well.
void Include(const QuestTransactionBattleInfo& earlier, QuestTransactionBattleInfo& later) {
    // Put in front, so that drops stay in the order of the runs: the second result holds those of
    // runs 1 and 2, and the third puts both before its own.
    const auto prepend = [](const auto& from, auto& to) { to.insert(to.begin(), from.begin(), from.end()); };
    prepend(earlier.drop_rewards, later.drop_rewards);
    prepend(earlier.base_drop_rewards, later.base_drop_rewards);
    CountFrom(*earlier.user, *later.user);
    later.user->before_money = earlier.user->before_money;
    later.user->before_friend_point = earlier.user->before_friend_point;
    later.user->before_t_point = earlier.user->before_t_point;
    // Cards are matched by position, which works because all runs use the same deck. Should the
    // results differ in shape, at() and value() throw.
    for (size_t i = 0; i < later.deck->cards.size(); ++i) {
        const BattleResultCard& first = earlier.deck->cards.at(i);
        CountFrom(first, later.deck->cards[i]);
        if (first.support)
            CountFrom(*first.support, later.deck->cards[i].support.value());
    }
    // Pairs are matched by their group instead. One that is missing from the earlier result keeps
    // its own values.
    for (const BattleResultFamiliar& first : earlier.familiarities)
        for (BattleResultFamiliar& pair : later.familiarities)
            if (pair.character_group == first.character_group) {
                pair.before_familiarity = first.before_familiarity;
                pair.before_rank = first.before_rank;
            }
}

Reply Begin(Call& call) {
    Runs runs = call.Read<Runs>();
    // The stage in the path replaces whatever the body names.
    runs.stage_id = call.Id();
    Check(call, runs);
    return Create{.transaction = {RunOrders::Begin(call, runs), runs.stage_id}};
}

Reply Entrust(Call& call, const Runs& runs) {
    const auto stage = Check(call, runs);
    const int32_t count = runs.transaction.ticket_quantity;
    Pay(call, TicketsOf(runs));
    (UsesWeekdayStamina(stage->id) ? PayWeekdayStamina : PayStamina)(call, stage->stamina_usage * count);
    N7::Entities::QuestResult result;
    for (int32_t run = 0; run < count; ++run) {
        // Kept because the next line replaces the result, and empty in the first run. As it
        // already includes the runs before it, a card that goes from level 10 to 11 and then from
        // 11 to 13 is told as 10 to 13.
        const auto earlier = result.battle_result;
        result = Clear(call, Run(call, *stage, runs.transaction.using_deck_id));
        if (earlier)
            Include(*earlier, *result.battle_result);
    }
    Did(call, Deed::UseTicket, count, stage->id);
    return result;
}

const Calls tickets{{"POST /special/stages/{id}/auto_clear_transactions", Begin},
                    {"PUT /special/stages/{id}/auto_clear_transactions/{id}", RunOrders::Finish<Entrust>}};

}  // namespace
}  // namespace server
