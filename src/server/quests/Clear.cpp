#include "server/quests/Clear.h"

#include "data/api/AutoPlay.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/Rounding.h"
#include "server/Items.h"
#include "server/decks/Decks.h"
#include "server/exchange/PointBonus.h"
#include "server/familiarity/Familiarities.h"
#include "server/gacha/Products.h"
#include "server/growth/Experience.h"
#include "server/home/Buffs.h"
#include "server/quests/Advance.h"
#include "server/quests/Progress.h"
#include "server/sortie/EventBonus.h"
#include "server/sortie/Lessons.h"
#include "server/sortie/Supporters.h"

using namespace N7::Data;
using N7::Entities::QuestResult;

namespace server {
namespace {

// Nothing for a card that the player does not have.
std::optional<BattleResultSupport> Train(Player& player, int64_t cardId, int32_t exp) {
    const auto found = player.cards.find(cardId);
    if (found == player.cards.end())
        return {};
    CardData& card = found->second;
    const CardData before = card;
    GainExperience(card, exp);
    return BattleResultSupport{cardId, card.master_id, card.exp, card.level, before.exp, before.level};
}

// The level that a pair has reached in the battle multiplies its experience. Who clears a stage with a ticket
// has no report, and learns as much as from a usual battle.
int32_t RankOf(const Pair& pair, const BattleResultData& report) {
    constexpr int32_t HighestRank = 10;
    if (report.deck_cards.empty())
        return N7::AutoPlay::AutoPlayClearTransactionCreateEntity::RankOfPairs;
    for (const BattleResultCardData& card : report.deck_cards)
        if (card.id == pair.id)
            return std::clamp(card.rank, 1, HighestRank);
    return 1;
}

bool IsGrown(const Player& player, int64_t cardId) {
    const auto card = player.cards.find(cardId);
    return card != player.cards.end() && card->second.level >= card->second.MasterData()->max_level;
}

// Whoever is at the highest level teaches the other one.
BattleResultDeck Train(Player& player, const Deck& deck, int32_t wages, const BattleResultData& report) {
    BattleResultDeck result{.id = static_cast<int32_t>(deck.id)};
    for (const Pair& pair : deck.pairs) {
        const bool isTaught = IsGrown(player, pair.card) || IsGrown(player, pair.supporter);
        const int32_t exp = wages * RankOf(pair, report) * (isTaught ? 3 : 2) / 2;
        if (const auto main = Train(player, pair.card, exp))
            result.cards.push_back({pair.id, main->user_card_id, main->master_id, main->exp, main->level,
                                    main->before_exp, main->before_level,
                                    Train(player, pair.supporter, exp)});
    }
    return result;
}

// Two who have fought back to back.
BattleResultFamiliar Befriend(Call& call, const MasterCardData& front, const MasterCardData& back,
                              int32_t points) {
    const auto [before, known] = GrowCloser(call, front.character_id, back.character_id, points);
    return {Familiarities::GroupOf(front.character_id, back.character_id), known.familiarity, known.rank,
            before.familiarity, before.rank};
}

// Two may stand in two pairs, with other cards of theirs. The result shows only one report: it tells of both.
void Add(std::vector<BattleResultFamiliar>& pairs, const BattleResultFamiliar& grown) {
    const auto told = std::ranges::find(pairs, grown.character_group, &BattleResultFamiliar::character_group);
    if (told == pairs.end())
        return pairs.push_back(grown);
    told->familiarity = grown.familiarity;
    told->rank = grown.rank;
}

// A card at its highest level learns nothing more, and counts double; two of them count fourfold.
std::vector<BattleResultFamiliar> Befriend(Call& call, const BattleResultDeck& deck) {
    constexpr int32_t PointsOfAWin = 20;
    std::vector<BattleResultFamiliar> pairs;
    for (const BattleResultCard& card : deck.cards) {
        if (!card.support)
            continue;
        const auto front = MasterDataStore::GetCardData(card.master_id);
        const auto back = MasterDataStore::GetCardData(card.support->master_id);
        int32_t points = PointsOfAWin;
        if (card.before_level >= front->max_level)
            points *= 2;
        if (card.support->before_level >= back->max_level)
            points *= 2;
        if (front->character_id != back->character_id)
            Add(pairs, Befriend(call, *front, *back, points));
    }
    return pairs;
}

int32_t Buffed(Call& call, BuffKind kind, int64_t amount) {
    return ToInt(static_cast<double>(amount) * BuffRate(call, kind));
}

// Lessons and buffs raise the wages and the coins in boxes alike.
Item Coins(Call& call, int64_t amount) {
    return Item::Coins(Buffed(call, BuffKind::GameCoinPoint, CoinsWithLessons(*call.player, amount)));
}

BattleResultDropRewards Told(DropBoxType box, const Item& item) {
    return {.item_category = item.category,
            .item_master_id = item.id,
            .drop_box_type = box,
            .quantity = static_cast<int32_t>(item.quantity)};
}

// What they hold was drawn when the battle began, perhaps from older tables.
void OpenBoxes(Call& call, const Victory& victory, QuestTransactionBattleInfo& info) {
    for (const auto& [box, item] : victory.drops) {
        if (!item.Name())
            continue;
        const Item found = item.category == ItemCategory::GameCoinPoint
                               ? Coins(call, item.quantity)
                               : WithEventBonus(call, victory.sortie, item);
        Give(call, found);
        info.base_drop_rewards.push_back(Told(box, item));
        info.drop_rewards.push_back(Told(box, found));
    }
}

int32_t Shown(int64_t amount) {
    return ToInt(static_cast<double>(amount));
}

BattleResultUser UserOf(const Player& player) {
    return {.exp = Shown(player.exp),
            .level = player.Level().level,
            .money = Shown(player.money),
            .friend_point = Shown(player.friendPoint),
            .t_point = Shown(player.exchangePoint)};
}

BattleResultUser Compare(const BattleResultUser& before, BattleResultUser after) {
    after.before_exp = before.exp;
    after.before_level = before.level;
    after.before_money = before.money;
    after.before_friend_point = before.friend_point;
    after.before_t_point = before.t_point;
    return after;
}

}  // namespace

QuestResult Clear(Call& call, const Victory& victory) {
    Player& player = *call.player;
    const SetUp& setUp = victory.sortie.encounter.setUp;
    const Wages wages = Stages::WagesOf(setUp.stage.master_id);
    const BattleResultUser before = UserOf(player);
    const Deck& deck = *victory.sortie.Fighters(player);

    QuestTransactionBattleInfo info;
    OpenBoxes(call, victory, info);
    info.supporters = ThankSupporter(call, victory.sortie);
    Give(call, Coins(call, wages.coins));
    GiveExperience(call, Buffed(call, BuffKind::UserExp, wages.exp));
    const bool hasFriend = !info.supporters.empty() && info.supporters.front().fellow;
    const int32_t points = ExchangePointsFor(call, setUp.stage.master_id) * (hasFriend ? 2 : 1);
    Give(call, Item{ItemCategory::ExchangePoint, 0, Buffed(call, BuffKind::ExchangePoint, points)});
    if (points > 0)
        Give(call, PointBonusOf(player, deck));
    info.got_free_rare_gacha_right =
        gacha::EarnsDraw(setUp.stage.master_id) && !player.Part<Progress>().HasCleared(setUp.stage.master_id);
    info.score_rewards =
        Advance(call, setUp.stage.master_id, StarsFor(call, setUp.stage.master_id, victory.report));
    info.deck = Train(player, deck, Buffed(call, BuffKind::CardExp, wages.cardExp), victory.report);
    info.familiarities = Befriend(call, *info.deck);
    if (victory.defeated > 0)
        Did(call, Deed::DefeatEnemy, victory.defeated);
    info.user = Compare(before, UserOf(player));
    Did(call, Deed::ClearStage, 1, setUp.stage.master_id);
    if (victory.sortie.isEvent)
        Did(call, Deed::ClearEventStage, 1, setUp.stage.master_id);
    return ResultOn(call, setUp.stage.master_id, std::move(info));
}

QuestResult ClearWithoutBattle(Call& call, int64_t stageId) {
    const BattleResultUser before = UserOf(*call.player);
    const bool isFirst = !call.player->Part<Progress>().HasCleared(stageId);
    Advance(call, stageId, 0);
    if (isFirst)  // reading it again costs nothing
        Did(call, Deed::ClearStage, 1, stageId);
    return ResultOn(call, stageId, {.user = Compare(before, UserOf(*call.player))});
}

}  // namespace server
