/*
 * Ordinary and special stages share these handlers, and the path tells them apart. Create checks
 * the stage and the party and stores a Sortie in a transaction; Begin takes the stamina and makes
 * that transaction the latest; End finishes it with Win or Leave. Whether a battle is running
 * follows from Battles.latest together with the transaction still being open. A continuation is a
 * transaction of its own, which names the battle and is checked against it at each step.
 */
#include <limits>

#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "server/Items.h"
#include "server/battle/Party.h"
#include "server/battle/Sortie.h"
#include "server/decks/Decks.h"
#include "server/quests/Clear.h"
#include "server/quests/Progress.h"

// A battle is noted, then paid and begun, perhaps continued for premium points, and ends once: won, lost or
// given up. A player has one at a time: beginning the next ends the last.

using namespace N7::Data;
using namespace N7::Entities;
using engine::Json;

namespace server {
namespace {

// Asked for when a continuation is opened, and taken only when it is finished.
constexpr Item ContinuePrice{ItemCategory::BillingPoint, 0, 50};

struct Battles {
    static constexpr auto key = "battles";
    int64_t latest = 0;        // the transaction that was begun last
    int64_t paidContinue = 0;  // the last one of that battle
    RECORD(Battles, latest, paidContinue)
};

Battles& BattlesOf(Call& call) {
    return call.player->Part<Battles>();
}

// An event's stages may have left the tables during the battle.
bool HasStage(const Sortie& sortie) {
    return MasterDataStore::GetStageData(*sortie.choice.stage_id, sortie.isEvent) != nullptr;
}

bool IsEvent(const Call& call) {
    // The blank before the slash ties the match to the start of the path, right after the method.
    return call.name.find(" /special/") != std::string::npos;
}

Refusal Ended(const Call& call) {
    return {400, IsEvent(call) ? "A1324" : "A1224", "このバトルはすでに終了しています。"};
}

// Nothing when no battle has begun, or the last one has ended. It also ends with its stage.
std::optional<Sortie> Running(Call& call) {
    const auto sortie = Sorties::FindOpen(call, BattlesOf(call).latest);
    return sortie && HasStage(*sortie) ? sortie : std::nullopt;
}

bool IsRunning(Call& call, int64_t id) {
    return id == BattlesOf(call).latest && Running(call);
}

// Keeps a transaction from being used under another stage's path, or under the other kind of
// stage.
bool FitsPath(const Call& call, const Sortie& sortie) {
    return sortie.isEvent == IsEvent(call) && sortie.choice.stage_id == call.Id(0);
}

// --- The beginning

// A game that never got its set-up, or was closed during the battle, begins the same stage anew. The first
// payment counts for it, and so do the boxes that were drawn then.
std::optional<Sortie> BegunBefore(Call& call) {
    const auto running = Running(call);
    return running && FitsPath(call, *running) ? running : std::nullopt;
}

// Must be asked before `latest` changes. Once the new sortie is the latest, it would itself be
// found as begun before, and would cost nothing.
int32_t StaminaDue(Call& call, const Sortie& sortie) {
    return BegunBefore(call) ? 0 : sortie.stamina;
}

// An unfinished battle on the same stage hands on its luck. Plan seeds its dice with that number,
// so with the same tables the draw comes out the same.
int64_t LuckOf(Call& call) {
    const auto before = BegunBefore(call);
    return before ? before->luck : call.game.dice.Between(1, std::numeric_limits<int64_t>::max());
}

Sortie Plan(Call& call) {
    const auto stage = MasterDataStore::GetStageData(call.Id(), IsEvent(call));
    const bool isOnlyRead = stage && stage->QuestType() == StoryConstants::StoryType::Daily;
    if (!stage || stage->InEventTree() != IsEvent(call) || !(isOnlyRead || Stages::HasBattle(stage->id)))
        throw Refusal(400, "A0120", "このステージには出撃できません。");
    if (!IsOpen(call, *stage))
        throw Refusal(400, "A0120", "このステージはまだ解放されていません。");
    // A stage that is only read needs no party, luck or drawn encounter, so the request's body is
    // not even read.
    if (isOnlyRead)
        return {.isEvent = IsEvent(call), .choice = {.stage_id = stage->id}};
    // Dice of its own, so that the encounter depends on the luck alone and not on what else the
    // game has rolled.
    Dice dice;
    const int64_t luck = LuckOf(call);
    dice.Seed(luck);
    Sortie sortie{.isEvent = IsEvent(call),
                  .choice = call.Read<QuestTransactionCreateEntity::Request>().transaction,
                  .stamina = stage->stamina_usage,
                  .luck = luck,
                  .encounter = Stages::Draw(stage->id, dice)};
    // The choice comes from the request's body. The stage in the path, which was checked above,
    // replaces whatever that names.
    sortie.choice.stage_id = stage->id;

    Decks& decks = Decks::Of(*call.player);
    // Deck 0 stands for the one that was last taken into a battle.
    if (sortie.choice.using_deck_id == 0)
        sortie.choice.using_deck_id = decks.lastFought;
    // An unknown deck fills no party here, and a deck without main cards gives an empty one.
    if (const Deck* deck = decks.Find(sortie.choice.using_deck_id)) {
        sortie.deck = *deck;
        sortie.encounter.setUp.deck = PartyOf(Describe(*call.player, *deck));
    }
    if (sortie.encounter.setUp.deck.cards.empty())
        throw Refusal(400, "A0120", "このパーティでは出撃できません。");
    return sortie;
}

bool CanPay(Call& call, const Sortie& sortie) {
    // Compares the due amount with the kind of stamina that this stage uses. Begin chooses how to
    // pay by the same test, so the two must stay alike.
    return StaminaDue(call, sortie) <=
           (UsesWeekdayStamina(call.Id()) ? WeekdayStaminaInSight : StaminaInSight)(call);
}

Reply Create(Call& call) {
    Sortie sortie = Plan(call);
    // Listeners hear of the sortie before anything is stored. Nothing is paid in this call: the
    // stamina is only checked, and Begin takes it.
    if (Stages::HasBattle(call.Id()))
        OnSortie::Run(call, sortie);
    if (!CanPay(call, sortie))
        throw Refusal(400, "A0120", "スタミナが足りません。");
    QuestTransactionCreateEntity reply{.transaction = sortie.choice};
    reply.transaction.id = Sorties::Begin(call, sortie);
    return reply;
}

Reply Begin(Call& call) {
    const int64_t id = call.Id(1);
    const auto sortie = Sorties::FindOpen(call, id);
    if (!sortie || !FitsPath(call, *sortie) || id < BattlesOf(call).latest)
        throw Ended(call);
    // A repeated call for the latest battle gets its set-up again without paying. If 12 is the
    // latest, 11 is refused, 12 is only answered, and 13 is paid for and takes its place. Ids must
    // therefore grow from one transaction to the next.
    if (id != BattlesOf(call).latest) {
        const auto pay = UsesWeekdayStamina(call.Id()) ? PayWeekdayStamina : PayStamina;
        pay(call, StaminaDue(call, *sortie));
        // This also sets paidContinue back to 0, as it belonged to the battle before.
        BattlesOf(call) = {.latest = id};
        if (Stages::HasBattle(call.Id()))
            Decks::Of(*call.player).lastFought = sortie->choice.using_deck_id;
    }
    return sortie->encounter.setUp;
}

// A stage without a battle leaves nothing that its next reading would cost.
Reply CheckTokens(Call& call) {
    const auto sortie = Running(call);
    if (!sortie || !Stages::HasBattle(*sortie->choice.stage_id))
        return CheckBattleTokensEntity{};
    return CheckBattleTokensEntity{.is_token = true, .paid_stage_id = *sortie->choice.stage_id};
}

// --- The end

Reply Win(Call& call, const Sortie& sortie) {
    if (!HasStage(sortie))
        throw Ended(call);
    if (!Stages::HasBattle(call.Id()))
        return ClearWithoutBattle(call, call.Id());
    Victory victory{.sortie = sortie, .report = call.Read<QuestResult::Request>().battle_result};
    // Each enemy counts once, and only if the encounter had it: erase gives 0 for an unknown id or
    // one already taken out. With a, b and c standing, a report of a, a, x makes one defeat. Drops
    // follow the same rule.
    auto standing = sortie.encounter.EnemyIds();
    for (const std::string& id : victory.report.destroyed_wave_timeline_ids) {
        if (!standing.erase(id))
            continue;
        ++victory.defeated;
        if (const auto drop = sortie.encounter.drops.find(id); drop != sortie.encounter.drops.end())
            victory.drops.push_back(drop->second);
    }
    return Clear(call, victory);
}

// Retreat and defeat both end here, with no reward and no stamina given back.
Reply Leave(Call&, const Sortie&) {
    return Json::Object({});
}

// The call that has ended a battle may come again, and gets the same answer.
template <Reply (*Outcome)(Call&, const Sortie&)>
Reply End(Call& call) {
    // An open transaction must be the latest battle and fit the path, and refusals from the
    // outcome itself pass through unchanged. One that is no longer open goes to Finish for its
    // earlier answer.
    if (const auto sortie = Sorties::FindOpen(call, call.Id(1))) {
        if (call.Id(1) != BattlesOf(call).latest || !FitsPath(call, *sortie))
            throw Ended(call);
        return Sorties::Finish<Outcome>(call);
    }
    // Finish has no answer to repeat here if it refuses, so the game is told that the battle is
    // over.
    try {
        return Sorties::Finish<Outcome>(call);
    } catch (const Refusal&) {
        throw Ended(call);
    }
}

// --- Going on after a defeat

using Continuation = BattleContinueRequest;
using Continuations = Transaction<Continuation, "BattleContinueRequest">;

bool CanGoOn(Call& call, const Continuation& order) {
    // IsRunning comes first because it makes sure that there is a sortie to look into. The order's
    // type must also agree with the kind of stage.
    return IsRunning(call, order.stage_transaction_id) && Running(call)->isEvent == (order.type == "special");
}

Reply Validate(Call& call) {
    return BattleContinueConfirmEntity{.validate = CanGoOn(call, call.Read<Continuation>())};
}

Reply OpenContinue(Call& call) {
    const auto order = call.Read<Continuation>();
    if (!CanGoOn(call, order))
        throw Ended(call);
    Require(call, ContinuePrice, PriceKind::Fixed);
    return BattleContinueEntity{.transaction = {Continuations::Begin(call, order)}};
}

Reply ConfirmContinue(Call& call) {
    // Asked before FindOpen, since a finished payment is no longer open and would look like one
    // that never was.
    if (call.Id() == BattlesOf(call).paidContinue && Running(call))
        throw Refusal(400, "A2704", "このコンティニューは完了しています。");
    const auto order = Continuations::FindOpen(call, call.Id());
    return BattleContinueInfoEntity{.battle_continue = order && CanGoOn(call, *order)};
}

Reply PayContinue(Call& call, const Continuation& order) {
    // The battle may have ended between the opening of the order and its payment, so this is
    // checked again before points are taken.
    if (!CanGoOn(call, order))
        throw Ended(call);
    Pay(call, ContinuePrice, PriceKind::Fixed);
    BattlesOf(call).paidContinue = call.Id();
    return BattleContinueInfoEntity{.battle_continue = true};
}

// Finish<PayContinue> runs the payment inside the transaction, and ConfirmContinue lets the game
// ask how it went.
const Calls battles{{"POST /stages/{id}/transactions", Create},
                    {"PUT /stages/{id}/transactions/{id}", Begin},
                    {"PUT /stages/{id}/transactions/{id}/result", End<Win>},
                    {"PUT /stages/{id}/transactions/{id}/retire", End<Leave>},
                    {"PUT /stages/{id}/transactions/{id}/defeat", End<Leave>},
                    {"POST /special/stages/{id}/transactions", Create},
                    {"PUT /special/stages/{id}/transactions/{id}", Begin},
                    {"PUT /special/stages/{id}/transactions/{id}/result", End<Win>},
                    {"PUT /special/stages/{id}/transactions/{id}/retire", End<Leave>},
                    {"PUT /special/stages/{id}/transactions/{id}/defeat", End<Leave>},
                    {"GET /check_battle_tokens", CheckTokens},
                    {"POST /battle/transaction/validate", Validate},
                    {"POST /battle/continue/transactions", OpenContinue},
                    {"GET /battle/continue/transactions/{id}", ConfirmContinue},
                    {"PUT /battle/continue/transactions/{id}", Continuations::Finish<PayContinue>}};

}  // namespace
}  // namespace server
