/*
 * Turns the server's reply about a won battle into what the result panels show: pairs, items, rank
 * steps and the guest. ParseResaltParam takes the reply by value, and its steps sort that copy,
 * mark relations as used and remove the base drops they have matched. MakeItemInfo has to run
 * before MakeRankupInfo, which starts from the rank stored there. Rows missing from the tables
 * give fallback values or leave out the part concerned.
 */
#include "features/quests/result/BattleResultParameter.h"

#include <algorithm>

#include "app/text/Format.h"
#include "battle/kernel/BattleUtil.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/UserManager.h"
#include "features/quests/result/ExpGaugeData.h"

using namespace N7::Data;

namespace Battle::BattleResult {
namespace {

using ItemInfo = BattleResultItemPanelParameter::ItemInfo;

constexpr int64_t AnyLevels = 1;  // for a card that the tables lack

// Serves both cards of a pair. Without a row in the tables the character is 0 and the card's own
// level is also its highest, so it looks fully raised.
template <class Card>
BattleResultCharaParameter CharaOf(const Card& card) {
    const auto master = BattleUtil::FindCard(card.master_id);
    if (!master)
        return {card.master_id, 0,          card.before_level,
                card.level,     card.level, card.exp - card.before_exp,
                card.exp,       AnyLevels};
    return {card.master_id,    master->character_id,       card.before_level, card.level,
            master->max_level, card.exp - card.before_exp, card.exp,          master->level_category};
}

int32_t GetOrderInTeam(const BattleDeck& deck, int64_t id) {
    const auto card = std::ranges::find_if(deck.cards, [id](const auto& each) { return each->id == id; });
    return card == deck.cards.end() ? 0 : (*card)->order;
}

void TakeRelation(BattleResultTeamPanelParameter& pair, BattleResultFamiliar* known) {
    // An entry serves one pair, so a second pair that finds the same entry gets no relation.
    if (!known || known->isUsed)
        return;
    // If the table has no row for the new rank, the old rank's row gives the maximum; with
    // neither, the relation stays disabled and the entry unused.
    auto level = MasterDataStore::GetFamiliarityLevelData(known->rank);
    if (!level)
        level = MasterDataStore::GetFamiliarityLevelData(known->before_rank);
    if (!level)
        return;
    known->isUsed = true;
    pair.relationDisable = false;
    pair.relationPrevLevel = known->before_rank;
    pair.relationLevel = known->rank;
    pair.relationExpTotal = level->max_exp;
    pair.relationCurrentExp = known->familiarity;
    pair.relationAddExp = known->familiarity - known->before_familiarity;
}

ItemInfo ItemOf(const BattleResultDropRewards& drop) {
    return {.itemId = drop.item_master_id,
            .itemCategory = drop.item_category,
            .dropBoxType = drop.drop_box_type,
            .quantity = drop.quantity};
}

void SortByBox(std::vector<BattleResultDropRewards>& drops) {
    // Higher box types come first; the stable sort keeps the reply's order within a type.
    std::stable_sort(drops.begin(), drops.end(),
                     [](const auto& a, const auto& b) { return a.drop_box_type > b.drop_box_type; });
}

// What an event's bonus has added stands by itself. Each entry of `base` serves once.
void AddDrop(std::vector<ItemInfo>& items, const BattleResultDropRewards& drop,
             std::vector<BattleResultDropRewards>& base) {
    items.push_back(ItemOf(drop));
    const auto plain = std::ranges::find_if(base, [&](const auto& each) {
        return each.item_category == drop.item_category && each.item_master_id == drop.item_master_id;
    });
    if (drop.item_category != ItemCategory::EventItem || plain == base.end())
        return;
    // Of 5 found with 3 in the base, 3 stand as plain and 2 as bonus. If the base has as many or
    // more, the single entry stays whole.
    if (plain->quantity < drop.quantity) {
        items.back().quantity = plain->quantity;
        items.push_back(ItemOf(drop));
        items.back().quantity -= plain->quantity;
        items.back().isEventBonus = true;
    }
    // Used up even when there was no bonus, so that a second drop of the same item meets the next
    // entry.
    base.erase(plain);
}

// What lessons and purchases have added to the player's limits: stamina, and room for noodles.
std::pair<int32_t, int32_t> BeyondRank() {
    const UserManager::UserData& player = UserManager::IData();
    const auto rank = MasterDataStore::GetUserLevel(*player.PlayerLevel);
    if (!rank)
        return {};
    // A player with 110 stamina at a rank that gives 100 has 10 beyond it; MakeRankupInfo adds
    // these 10 to both sides of each step.
    return {*player.MaxStamina - rank->max_stamina, *player.BoxCapacity - rank->enhancement_item_capacity};
}

BattleResultFriendPanelParameter::FriendInfo FriendCardOf(const CardData& card) {
    const auto master = BattleUtil::FindCard(card.master_id);
    return {card.id,
            card.master_id,
            card.level,
            card.potential,
            master ? static_cast<int32_t>(master->rarity) : 0,
            card.evolution_level,
            master ? master->character_id : 0};
}

}  // namespace

std::string ItemInfo::ToString() const {
    return Format(
        "[ItemInfo: itemId={0}, itemCategory={1}, quantity={2}, dropBoxType={3}, itemRare={4}, "
        "clearItem={5}, isEventBonus={6}]",
        itemId, itemCategory, quantity, dropBoxType, itemRare, clearItem, isEventBonus);
}

void BattleResultParameter::ParseResaltParam(Info battleResult, const BattleDeck& battleDeck) {
    MakeTeamInfo(battleResult, battleDeck);
    MakeItemInfo(battleResult);
    MakeRankupInfo(battleResult);
    MakeFriendPanelParam(battleResult);
}

int32_t BattleResultParameter::NextLevelExp(int64_t category, int32_t beforeLevel, int32_t nextLevel) {
    // The table gives running totals, so with 100 at one level and 250 at the next the step is
    // 150. A level that it lacks counts as 0.
    const UI::LevelTable top = UI::CardLevels(category);
    return static_cast<int32_t>(top(nextLevel).value_or(0) - top(beforeLevel).value_or(0));
}

void BattleResultParameter::MakeTeamInfo(Info& res, const BattleDeck& battleDeck) {
    if (!res.deck)
        return;
    for (const BattleResultCard& card : res.deck->cards) {
        // Pairs are appended and teamInfo isn't emptied first, so an object should parse one reply
        // only.
        auto& pair = teamInfo.emplace_back();
        pair.main = CharaOf(card);
        pair.isMVP = card.master_id == mvpMasterCardId;
        pair.battleRank = battleRankInfo.contains(card.id) ? battleRankInfo.at(card.id) : 1;
        pair.order = GetOrderInTeam(battleDeck, card.id);
        // A support with a row id of 0 or less counts as an empty slot; such a pair has no sub,
        // and its relation stays disabled.
        if (!card.support || card.support->master_id <= 0)
            continue;
        pair.sub = CharaOf(*card.support);
        TakeRelation(pair, res.FindFamiliar(pair.main->charaId, pair.sub->charaId));
    }
}

void BattleResultParameter::MakeItemInfo(Info& res) {
    // A reply without a user gives default numbers here, and MakeRankupInfo then adds no steps.
    const BattleResultUser user = res.user.value_or(BattleResultUser{});
    const UI::LevelTable top = UI::RankLevels();
    itemInfo = {
        .scenarioBonus = bonus_score_scenario,
        .speedBonus = bonus_score_speed,
        .nodeadBonus = bonus_score_no_injury,
        .prevUserRank = user.before_level,
        .nextUserRank = user.level,
        .addExp = user.exp - user.before_exp,
        .currentExp = user.exp,
        .totalExp = static_cast<int32_t>(top(user.level).value_or(0) - top(user.level - 1).value_or(0)),
        .addMoney = user.money - user.before_money,
        .currentMoney = user.money};
    // A negative balance means none, and both fields keep their -1.
    if (user.t_point >= 0) {
        itemInfo.addTPoint = user.t_point - user.before_t_point;
        itemInfo.currentTPoint = user.t_point;
    }

    // Rewards for goals come before the drops, in the order of their goals.
    std::stable_sort(res.score_rewards.begin(), res.score_rewards.end(),
                     [](const auto& a, const auto& b) { return a.score_number < b.score_number; });
    for (const auto& reward : res.score_rewards) {
        if (reward.discarded)
            continue;
        ItemInfo& item = itemInfo.items.emplace_back(ItemOf(reward));
        item.clearItem = true;
        item.itemRare = reward.score_number;
    }
    // Both lists get the same order, so that of several drops of one item, the one from the higher
    // box is matched first, with the base entry from the higher box.
    SortByBox(res.drop_rewards);
    SortByBox(res.base_drop_rewards);
    for (const auto& drop : res.drop_rewards)
        if (!drop.discarded)
            AddDrop(itemInfo.items, drop, res.base_drop_rewards);
}

void BattleResultParameter::MakeRankupInfo(const Info& res) {
    const auto [stamina, room] = BeyondRank();
    // From rank 4 to 6 come two steps, stored under 4 and 5. A rank missing from the table ends
    // the loop, and the steps before it stay.
    for (int32_t rank = itemInfo.prevUserRank; res.user && rank < res.user->level; ++rank) {
        const auto from = MasterDataStore::GetUserLevel(rank), to = MasterDataStore::GetUserLevel(rank + 1);
        if (!from || !to)
            return;
        rankupInfo[rank] = {rank,
                            rank + 1,
                            from->max_stamina + stamina,
                            to->max_stamina + stamina,
                            from->max_fellow,
                            to->max_fellow,
                            from->enhancement_item_capacity + room,
                            to->enhancement_item_capacity + room};
    }
}

void BattleResultParameter::MakeFriendPanelParam(const Info& res) {
    if (res.supporters.empty())
        return;
    const BattleResultSuppoter& guest = res.supporters.front();
    // The id must be all digits: 0123 passes, while 12a or an empty one leaves friendInfo unset,
    // as does a guest without a leader card.
    if (!guest.leader_card || guest.user_id.empty() ||
        guest.user_id.find_first_not_of("0123456789") != std::string::npos)
        return;
    const auto skill = MasterDataStore::GetPassiveSkillData(guest.leader_card->leader_skill_id);
    friendInfo = {.userId = guest.user_id,
                  .userName = guest.nickname,
                  .leaderSkillName = skill ? skill->name.value_or("") : "",
                  .userRank = guest.level,
                  .isFriend = guest.fellow,
                  .requestable = guest.requestable,
                  .titleItemId = guest.title_item_id,
                  .main = FriendCardOf(*guest.leader_card)};
    // As in the team, a row id of 0 or less means that there is no second card.
    if (const auto& support = guest.leader_card->support; support && support->master_id > 0)
        friendInfo->sub = FriendCardOf(*support);
}

}  // namespace Battle::BattleResult
