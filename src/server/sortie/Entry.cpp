/*
 * Checks that a deck may enter a stage, and raises the player's own units by familiarity before a
 * battle. Enter runs as a sortie hook: it lets RequireEntry refuse first, and changes the units of
 * the encounter only after that. The gains come from a Bond for each pair of characters, one for
 * the supporter and one for the assist.
 */
#include "server/sortie/Entry.h"

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/DeckConstants.h"
#include "data/rules/LogicUtil.h"
#include "server/battle/Sortie.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"

// Who may enter a stage, and what knowing each other adds to those who do.

using namespace N7::Data;
using N7::Utils::LogicUtil;

namespace server {
namespace {

// What a partner makes of the main card's side of a pair, as the party's screen shows it.
class Bond {
public:
    Bond(const Player& player, const CardBaseInfo& main, const CardBaseInfo& partner) {
        const auto& groups = player.Part<Familiarities>().groups;
        const auto known = groups.find(Familiarities::GroupOf(static_cast<int64_t>(main.character_type),
                                                              static_cast<int64_t>(partner.character_type)));
        // Characters without a shared record keep the defaults declared below: factors of 1 and no
        // extra points.
        if (known == groups.end())
            return;
        const auto rank = MasterDataStore::GetFamiliarityLevelData(known->second.rank);
        hpFactor = rank->hit_point_coefficient;
        attackFactor = rank->attack_coefficient;
        std::tie(moreHp, moreAttack) = LogicUtil::CalcAssistBonus(known->second.assist_level);
    }

    int32_t HpAddedTo(int32_t hp) const { return Added(hp, moreHp, hpFactor); }
    int32_t AttackAddedTo(int32_t attack) const { return Added(attack, moreAttack, attackFactor); }

private:
    // Gives the gain alone, because the callers add it to totals that hold the value already. If
    // 1000 is raised to 1100, this returns 100.
    static int32_t Added(int32_t value, int32_t more, double factor) {
        const auto raised = LogicUtil::CalcAddedFamiliarityAndAssist(static_cast<float>(value),
                                                                     static_cast<float>(more), factor);
        return raised - value;
    }

    double hpFactor = 1, attackFactor = 1;
    int32_t moreHp = 0, moreAttack = 0;
};

void AddFamiliarity(const Player& player, BattleCardData& unit) {
    const CardBaseInfo assist = unit.assist ? *unit.assist->base_info : CardBaseInfo();
    if (unit.supporter) {
        CardBaseInfo& supporter = *unit.supporter->base_info;
        const Bond bond(player, unit.base_info, supporter);
        // The unit's hp includes the assist's, which is taken off here because it is raised by its
        // own bond further down. Both gains start from unraised values, so neither feeds the
        // other.
        unit.hp += bond.HpAddedTo(unit.hp - assist.hp);
        // Attack differs from hp in that the supporter's own attack counts towards the gain. With
        // 500 for the unit, 100 of it from the assist, and 200 for the supporter, the bond works
        // on 500 - 100 + 200 = 600.
        unit.base_info.attack += bond.AttackAddedTo(unit.base_info.attack - assist.attack + supporter.attack);
    }
    if (unit.assist) {
        const Bond bond(player, unit.base_info, assist);
        unit.hp += bond.HpAddedTo(assist.hp);
        unit.base_info.attack += bond.AttackAddedTo(assist.attack);
    }
}

void Enter(Call& call, Sortie& sortie) {
    RequireEntry(call, *MasterDataStore::GetStageData(*sortie.choice.stage_id, sortie.isEvent),
                 sortie.choice.using_deck_id);
    // Units of any other friend type, such as a lent one, stay as they are.
    for (const auto& unit : sortie.encounter.setUp.deck.cards)
        if (unit->friend_type == Battle::BattleMain::FriendType::OWNER)
            AddFamiliarity(*call.player, *unit);
}

const OnSortie entering{Enter};

}  // namespace

void RequireEntry(Call& call, const AbstractMasterStageData& stage, int64_t deckId) {
    const Deck* deck = Decks::Of(*call.player).Find(deckId);
    // A card of 0 marks an empty place. The test also holds for a deck without any pairs, so that
    // is refused too.
    if (!deck || std::ranges::all_of(deck->pairs, [](const Pair& pair) { return pair.card == 0; }))
        throw Refusal(400, "A0120", "このパーティでは出撃できません。");
    // Where no limit is found for the stage, any deck that has somebody in it may enter.
    const auto limit = MasterDataStore::GetLimitID(stage.battle_limit_table_id);
    if (limit && !N7::Deck::DeckConstants::KeepsLimit(Describe(*call.player, *deck), *limit))
        throw Refusal(400, "A0120", "出撃制限の条件を満たしていません。");
}

}  // namespace server
