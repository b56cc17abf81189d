/*
 * Makes battle units out of a deck. Each main card becomes one unit, which takes its supporters,
 * assist and accessories with it, and some of their values are added to its own. PartyOf settles
 * who is in and who leads before it numbers the units, as leadership is read from the number.
 * AddSupporter puts a further card behind a party that is already built.
 */
#include "server/battle/Party.h"

#include <algorithm>

#include "data/master/CardTables.h"

using namespace N7::Data;
using namespace Battle::BattleMain;
using engine::MakeShared;
using engine::Shared;

namespace server {
namespace {

// An agility of 36 becomes a speed of 2.
constexpr float AgilityPerSpeed = 18;

struct Reach {
    float radius, pace;  // seconds between two blows
};

Reach ReachOf(AttackType type) {
    switch (type) {
        case AttackType::MIDLE:
            return {5.2f, 1.7f};
        case AttackType::LONG:
            return {7.6f, 1.6f};
        // Takes in SHORT and also numbers that the enum does not know, since FighterOf casts the
        // master's value unchecked.
        default:
            return {2.7f, 1.1f};
    }
}

CardBaseInfo FighterOf(const CardData& card) {
    // The card's master row must exist, as it is read without a test.
    const auto master = card.MasterData();
    const auto type = static_cast<AttackType>(master->attack_type);
    return {.element = static_cast<AttributeType>(master->element),
            .character_type = static_cast<PlayerCharaType>(master->character_id),
            .radius = 0.5f,
            .attack = card.attack,
            .hp = card.hit_point,
            .attack_radius = ReachOf(type).radius,
            .attack_pace = ReachOf(type).pace,
            .move_speed = static_cast<float>(card.agility) / AgilityPerSpeed,
            .hit_rate = 1,
            .critical_point = static_cast<float>(card.critical),
            .footing_point = static_cast<float>(card.footing_point),
            .different_line_attack = type != AttackType::SHORT,
            .master_id = card.master_id,
            .attack_type = type};
}

// Support skills work only from behind a main card.
Shared<SupporterCardData> HelperOf(const Shared<CardDataWithSupport>& card) {
    // A slot counts as empty when it has no pair, or a pair without a main card.
    if (!card || !card->user_card_id)
        return {};
    const auto helper = MakeShared<SupporterCardData>(SupporterCardData{.base_info = FighterOf(*card)});
    // A card keeps the skill of older tables until its owner logs in, and others may borrow it before.
    if (const int64_t skill = card->MasterData()->support_skill_id; skill != 0)
        helper->passive_skills.push_back({static_cast<int32_t>(skill), card->support_skill_level});
    return helper;
}

void Wear(BattleCardData& unit, const AccessoryData& accessory) {
    // The sum goes to the unit's hp, while base_info.hp stays that of the card alone. Attack has
    // no such second place and grows in base_info.
    unit.hp += accessory.hit_point;
    unit.base_info.attack += accessory.attack;
    Accessorie& worn = unit.accessories.emplace_back(Accessorie{.master_id = accessory.master_id});
    if (const int32_t skill = accessory.MasterData()->skill_id; skill != 0)
        worn.passive_skill = {skill, accessory.support_skill_level};
}

Shared<BattleCardData> UnitOf(const CardDataWithSupport& pair, int32_t order, FriendType type) {
    BattleCardData unit{
        .base_info = FighterOf(pair),
        .supporter = HelperOf(pair.support),
        .supporter_2 = HelperOf(pair.support_2),
        .order = order,
        .active_skill = {{static_cast<int32_t>(pair.active_skill_id), pair.active_skill_level}},
        .hp = pair.hit_point,
        .id = pair.id,
        .leader = order == static_cast<int32_t>(BattleCardData::DeckPosition::Leader),
        .friend_type = type,
        .assist = HelperOf(pair.assist)};
    // The first supporter adds only hp, the second adds nothing, and the assist adds hp and
    // attack. A card with 1000 hp and 200 attack, a supporter with 300 hp, an assist with 100 and
    // 50, and an accessory with 20 and 5 make 1420 hp and 255 attack.
    if (unit.supporter)
        unit.hp += unit.supporter->base_info->hp;
    if (unit.assist) {
        unit.hp += unit.assist->base_info->hp;
        unit.base_info.attack += unit.assist->base_info->attack;
    }
    for (const auto& accessory : pair.accessories)
        Wear(unit, *accessory);
    return MakeShared<BattleCardData>(std::move(unit));
}

std::optional<LeaderSkillInfo> LeaderSkillOf(const CardData& card) {
    // An id of 0 means that the card has no leader skill.
    if (card.leader_skill_id == 0)
        return {};
    return LeaderSkillInfo{static_cast<int32_t>(card.leader_skill_id)};
}

}  // namespace

BattleDeck PartyOf(const DeckData& deck) {
    auto pairs = deck.cards;
    // Pairs without a main card go before the numbering, so the orders have no gaps.
    std::erase_if(pairs, [](const auto& pair) { return !pair->user_card_id; });
    // The leader moves to the front and the others keep their order: 7, 8, 9 with leader 8 become
    // 8, 7, 9. If the leader is not among them, the first pair leads.
    std::stable_partition(pairs.begin(), pairs.end(),
                          [&](const auto& pair) { return pair->id == deck.leader_deck_card_id; });
    BattleDeck party;
    for (const auto& pair : pairs)
        party.cards.push_back(UnitOf(*pair, static_cast<int32_t>(party.cards.size()) + 1, FriendType::OWNER));
    if (!pairs.empty())
        party.leader_skill = LeaderSkillOf(*pairs.front());
    return party;
}

void AddSupporter(BattleDeck& party, const CardDataWithSupport& pair, FriendType type) {
    // The guest's order is fixed and does not depend on the size of the party. Only a friend's
    // card brings its leader skill along.
    party.cards.push_back(UnitOf(pair, static_cast<int32_t>(BattleCardData::DeckPosition::Guest), type));
    if (type == FriendType::FRIEND)
        party.friend_leader_skill = LeaderSkillOf(pair);
}

}  // namespace server
