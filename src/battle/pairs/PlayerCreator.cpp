/*
 * Builds the player's pairs from the cards of the battle's deck. Each card is turned into a list
 * with its front character and, if it has a supporter, a back one; the pair is then instantiated
 * and set up from that list. During its set-up the pair calls back into CreatePlayerChara for each
 * of its characters, so the two files depend on each other's order of steps. Saved levels are
 * restored after the pair stands complete.
 */
#include "battle/pairs/PlayerCreator.h"

#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldManager.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/views/PlayerViews.h"
#include "data/master/CardTables.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"

namespace Battle {

using N7::Data::BattleCardData;

namespace {

constexpr int GuestOrder = 4;
constexpr int PlayerOwnerId = 1;
constexpr engine::Vec2 EntranceOffset{7.2000003f, 0};
// The index is the pair's id, and the card for it has the order index + 1: the card of order 1
// becomes pair 0 and starts at column 8, row 1.
constexpr struct { int x, y; } StartCells[] = {{8, 1}, {8, 2}, {8, 0}, {9, 1}};

PlayerCharaInfo FrontOf(const BattleCardData& card) {
    PlayerCharaInfo info{.base_info = card.base_info,
                         .active_skill = card.active_skill.value_or(N7::Data::ActiveSkill{}),
                         .hp = card.hp,
                         .order = card.order,
                         .leader = card.leader,
                         .passive_skills = card.passive_skills,
                         .accessories = card.accessories,
                         .friend_type = card.friend_type};
    // The second supporter never becomes a character; it only lends its passive skills to the
    // front one, and not at the guest's place. A supporter without base_info counts as none, here
    // and below.
    if (card.supporter_2 && card.supporter_2->base_info && card.order != GuestOrder)
        std::ranges::copy(card.supporter_2->passive_skills, std::back_inserter(info.passive_skills));
    if (card.assist && card.assist->base_info)
        info.assist = card.assist;
    return info;
}

PlayerCharaInfos InfosOf(const BattleCardData& card) {
    PlayerCharaInfos infos{FrontOf(card)};
    // The back character is given the same hp as the front one. Its order stays 0 and it is no
    // leader, whatever the card says.
    if (card.supporter && card.supporter->base_info)
        infos.push_back({.base_info = *card.supporter->base_info,
                         .hp = card.hp,
                         .passive_skills = card.supporter->passive_skills,
                         .friend_type = card.friend_type});
    return infos;
}

const BattleCardData* CardAt(int order) {
    // Places in the deck may be empty. Of two cards with the same order the first is taken.
    for (const auto& card : BattlePrepareController::quest()->deck.cards)
        if (card && card->order == order)
            return card.get();
    return nullptr;
}

void RestoreSavedLevel(PlayerPair& pair) {
    const auto& saved = BattlePrepareController::continueData();
    if (!saved)
        return;
    // The first entry with the pair's id decides; a pair without an entry keeps the level that it
    // was created with.
    for (const auto& entry : saved->continue_player_data)
        if (entry.pair_id == pair.PairId)
            return pair.RestoreLevel(entry.level, entry.exp);
}

void CopyStats(const PlayerCharaInfo& info, BattleObjectStatus& stats) {
    const auto& card = info.base_info;
    // An hp of 0 on a card whose own value is 1200 gives 1200, an hp of 900 gives 900.
    stats.maxHp = static_cast<float>(info.hp < 1 ? card.hp : info.hp);
    stats.attack = static_cast<float>(card.attack);
    stats.defense = static_cast<float>(card.defense);
    stats.attackPace = card.attack_pace;
    stats.attackRadius = card.attack_radius;
    stats.criticalRate = card.critical_point;
    stats.footing = card.footing_point;
    stats.avoidRate = card.avoid_rate;
    stats.hitRate = card.hit_rate;
    stats.radius = card.radius;
    stats.moveSpeed = card.move_speed;
}

void CopyIdentity(const PlayerCharaInfo& info, PlayerChara& chara) {
    const auto& card = info.base_info;
    chara.cardId = card.master_id;
    chara.isLeader = info.leader;
    chara.deckOrder = info.order;
    chara.differentLineAttack = card.different_line_attack;
    chara.attackType = card.attack_type;
    chara.charaType = card.character_type;
    // Without a voice type of its own, the character uses the number of its character type.
    chara.charaVoiceType =
        card.character_voice_type >= 1 ? card.character_voice_type : static_cast<int>(card.character_type);
    // Without a master record the rarity stays 0.
    if (const auto master = BattleUtil::FindCard(card.master_id))
        chara.rarity = master->rarity;
}

// A card without a special attack of its own gets that of its place in the deck.
engine::Shared<ActiveSkill> ActiveSkillOf(const PlayerCharaInfo& info) {
    // The orders 0 to 2 give the skills 1 to 3, any other gives 8. A card at place 1 without an
    // attack gets skill 2, one at place 4 gets skill 8, both at level 1.
    const int defaultId = info.order >= 0 && info.order <= 2 ? info.order + 1 : 8;
    auto skill = info.active_skill.id >= 1
                     ? ActiveSkillInfo::Create(info.active_skill.id, info.active_skill.level)
                     : ActiveSkillInfo::Create(defaultId, 1);
    // Null when the skill has no record; the pair then leaves its button without a set-up.
    return skill ? engine::MakeShared<ActiveSkill>(std::move(skill)) : nullptr;
}

void CreateMarkers(PlayerPair& pair) {
    IMoveTargetView& marker = PlayerViews::MakeMoveTarget(pair);
    marker.Init(pair, pair.AttributeType);
    ICharaFocusView& focus = PlayerViews::MakeFocus(marker);
    focus.Initialize(pair.AttributeType);
    pair.SetMoveMagicCircle(marker, focus);
}

}  // namespace

void PlayerCreator::CreatePlayers() {
    engine::LogDebug("CreatePlayers");
    for (int pairId = 0; pairId < std::ssize(StartCells); ++pairId) {
        const BattleCardData* card = CardAt(pairId + 1);
        if (!card)
            continue;
        const auto [x, y] = StartCells[pairId];
        // Each pair takes two sort orders, the even one for the front and the next for the back:
        // pair 1 has 2 and 3. InfosOf holds at least the front character, so the result is not
        // null.
        PlayerPair* pair = CreatePlayerPair(InfosOf(*card), x, y, 2 * pairId, pairId, PlayerOwnerId, false);
        pair->id = card->id;
        // The saved entry is found by PairId, which the pair has only after its set-up.
        RestoreSavedLevel(*pair);
    }
}

PlayerPair* PlayerCreator::CreatePlayerPair(const PlayerCharaInfos& info, int gameX, int gameY, int sortOrder,
                                            int pairId, int ownerId, bool isRespawn) {
    if (info.empty())
        return nullptr;
    engine::Node& node = engine::Instantiate(engine::LoadTemplate(BattleResource::TEMPLATE_PLAYER_PAIR),
                                             FieldManager::Instance()->battleObjectsParent.get());
    PlayerPair& pair = *node.Get<PlayerPair>();
    // Only the node is shifted; the set-up below takes the unshifted cell as the pair's home
    // position.
    pair.SetPosition(BattleGridManager::Instance()->GetPosition(gameX, gameY) + EntranceOffset);
    pair.OnInstantiate({.gameX = gameX,
                        .gameY = gameY,
                        .pairId = pairId,
                        .ownerId = ownerId,
                        .sortOrder = sortOrder,
                        .infos = info,
                        .isRespawn = isRespawn});
    // Must follow OnInstantiate, which gives the pair the AttributeType that the markers are made
    // with.
    CreateMarkers(pair);
    return &pair;
}

PlayerChara& PlayerCreator::CreatePlayerChara(const PlayerCharaInfo& info, int sortOrder, bool isFront) {
    engine::Node& node = engine::Instantiate(engine::LoadTemplate(BattleResource::TEMPLATE_PLAYER_CHARA));
    PlayerChara& chara = *node.Get<PlayerChara>();
    PlayerManager::Instance()->AddChara(chara);
    CopyStats(info, chara.baseStatus);
    CopyIdentity(info, chara);
    if (isFront)
        chara.activeSkill = ActiveSkillOf(info);
    for (const auto& skill : info.passive_skills)
        chara.AddPassiveSkill(skill.id, skill.level);
    chara.view = &PlayerViews::MakeChara(chara);
    // Leaves a gap of 100 between characters: sort order 0 becomes 100, and 3 becomes 400.
    chara.view->SetUp(chara, sortOrder * 100 + 100);
    // Comes after the values, skills and view are in place. The character's Pair is not set yet,
    // as the pair does that when it adopts the returned character.
    chara.Setup();
    return chara;
}

}  // namespace Battle
