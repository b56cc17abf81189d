/*
 * Evolves a card in one call. EvolveCard compares the level that the call names with the card's
 * own and hands over to Evolve only for the next step. Evolve checks the card, takes the price,
 * rewrites the card in place, and then gives the rewards and records the deed.
 */
#include "data/api/Growth.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "server/Items.h"
#include "server/growth/OwnedCard.h"

// Stones of the road and coins turn a card at its last level into the next one of its line.

using namespace N7::Data;
using N7::Card::EvolutionCardResultEntitiy;
using N7::Utils::LogicUtil;

namespace server {
namespace {

// Reaching level 5 still counts as an evolution; reaching 6 is recorded as BreakLimit.
constexpr int32_t LastEvolutionLevel = 5;  // beyond it the limit breaks

void PayFor(Call& call, const MasterEvolutionRecipe& recipe) {
    Pay(call, Item::Coins(recipe.cost));
    // A recipe may use fewer than three resources; an id of 0 marks an empty place.
    for (const auto& [id, amount] : {std::pair{recipe.resource_1_id, recipe.resource_1_amount},
                                     {recipe.resource_2_id, recipe.resource_2_amount},
                                     {recipe.resource_3_id, recipe.resource_3_amount}})
        if (id != 0)
            Pay(call, Item{ItemCategory::EvolutionItem, id, amount});
}

void Become(CardData& card, const MasterCardData& next) {
    // The new status is worked out from the card while it still has its old master_id. It replaces
    // the whole card, so the fields taken from the next row must be set after it.
    card = LogicUtil::GetStatusAfterEvolution(card, next);
    card.master_id = next.id;
    card.cost = next.cost;
    card.leader_skill_id = next.leader_skill_id;
    card.active_skill_id = next.active_skill_id;
    card.support_skill_id = next.support_skill_id;
}

// Gives the bells that it has brought.
int32_t Evolve(Call& call, CardData& card) {
    // This stays the row from before the evolution, even after Become has changed master_id. The
    // bells below are reckoned from it, the charm and the deed from the next row.
    const auto master = card.MasterData();
    // Without a next card or a recipe the line ends here. This and the level are checked before
    // anything is paid.
    if (master->evolution_card_id == 0 || master->evolution_recipe_id == 0)
        throw Refusal(400, "A0120", "このカードは、これ以上進化できません。");
    if (card.level < master->max_level)
        throw Refusal(400, "A0120", "レベルが最大になると進化できます。");
    PayFor(call, *MasterDataStore::GetEvolutionRecipe(master->evolution_recipe_id));
    const auto next = MasterDataStore::GetCardData(master->evolution_card_id);
    Become(card, *next);

    // A charm that the master data lacks is skipped, and the evolution still goes through. The
    // count is taken from the card as it is after Become.
    if (const int64_t charm = next->GetEvolutionRewardAccessoryId();
        charm > 0 && !MasterDataStore::Lacks(ItemCategory::Accessory, charm))
        Give(call, Item{ItemCategory::Accessory, charm, LogicUtil::GetAccessoryCountByEvolution(card)});
    const int32_t bells = LogicUtil::GetBraveCoinAfterEvolution(*master);
    Give(call, Item{ItemCategory::BraveCoin, 0, bells});
    Did(call, next->evolution_level > LastEvolutionLevel ? Deed::BreakLimit : Deed::EvolveCard, 1, next->id);
    return bells;
}

// The call names the level to reach: one that comes again finds it reached, and changes nothing.
Reply EvolveCard(Call& call) {
    const int32_t wanted = call.Read<EvolutionCardResultEntitiy::Request>().card.evolution_level;
    CardData& card = OwnedCard(call, call.Id());
    int32_t bells = 0;
    // With a card at level 2, a call for 3 evolves it, a call for 2 answers with the card and no
    // bells, and 1 or 4 is refused. Asking for 1 at level 1 is refused as well.
    if (wanted == card.evolution_level + 1)
        bells = Evolve(call, card);
    else if (wanted != card.evolution_level || wanted == 1)
        throw Refusal(400, "A0120", "カードの状態が変わっています。\n画面を開きなおしてください。");
    return EvolutionCardResultEntitiy{.brave_coin = bells, .card = engine::MakeShared<CardData>(card)};
}

const Calls evolution{{"PUT /my/cards/{id}/evolution", EvolveCard}};

}  // namespace
}  // namespace server
