/*
 * Works out the names of the bundles, voice sheets, pictures, effects and cut-ins that a battle
 * will ask for; nothing is loaded here. The constructor does all the work: it walks the tutorial
 * images, the deck, the enemies and then the bosses, and the methods below append to the public
 * lists. Figures give bundles and pictures, while skills are looked up by id in the master tables
 * and give effects and cut-ins. Names go through one helper that drops repeats and keeps the first
 * place, so the order of the calls is the order of the lists.
 */
#include "battle/flow/BattleLoadList.h"

#include <algorithm>

#include "app/text/Format.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/skills/PartCutin.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "engine/base/Strings.h"

using namespace N7::Data;

namespace Battle {
namespace {

// The entry's type is kept out of deduction, so T comes from the list alone and a literal or a
// braced value converts to it.
template <class T>
void Add(std::vector<T>& list, std::type_identity_t<T> entry) {
    if (std::ranges::find(list, entry) == list.end())
        list.push_back(std::move(entry));
}

std::string VoiceSheet(int characterType) {
    return Format("chara_{0:00}", characterType);
}

int TypeOf(const CardBaseInfo& fighter) {
    return static_cast<int>(fighter.character_type);
}

// Gives one entry for each part that plays a cut-in. Parts without a row or of another type are
// skipped, so the result may be shorter than the input, or empty. Both ids are read out of the
// part's name.
std::vector<BattleLoadList::CutIn> CutInsOf(const std::vector<SkillPartSet>& parts) {
    std::vector<BattleLoadList::CutIn> cutIns;
    for (const SkillPartSet& set : parts) {
        const auto part = MasterDataStore::GetSkillPartData(set.part);
        if (!part || part->part_type != static_cast<int>(SkillPartType::PLAY_CUTIN))
            continue;
        const SkillCutin named = PartCutin::Read(part->name.value_or(""));
        cutIns.push_back({named.cardId, named.cutsceneId});
    }
    return cutIns;
}

}  // namespace

BattleLoadList::BattleLoadList(const N7::Entities::ITransactionUpdate& quest,
                               const std::vector<std::string>& tutorialImages) {
    for (const std::string& image : tutorialImages)
        Add(bundles, "tutorial/" + image);
    for (const char* common :
         {"battle/character_common", "battle/model_common", "accessory/accessory_common"})
        Add(bundles, common);
    // Without cards nothing tells which figures will fight, so the whole range of types is taken
    // instead.
    if (quest.deck.cards.empty())
        AddEverybody();
    else
        AddDeck(quest.deck);
    Add(voiceSheets, VoiceSheet(99));
    Add(bundles, "character/sd");
    Add(bundles, "battle/enemy_common");

    for (const auto& enemy : quest.enemies) {
        // Only a character type below 1 leads to a drawing named by enemy type. The skills are
        // taken for either kind.
        if (enemy->character_type < 1)
            VertexLoadSet(enemy->enemy_type);
        AddSkillsOf(*enemy);
    }
    if (quest.boss)
        AddBoss(*quest.boss);
    for (const auto& boss : quest.multiple_bosses)
        AddBoss(*boss);
}

// --- Figures

void BattleLoadList::AddDeck(const BattleDeck& deck) {
    Add(bundles, "battle/character_01");
    for (const auto& card : deck.cards)
        AddCard(*card);
    AddSkillsOf(deck);
}

void BattleLoadList::AddEverybody() {
    // Of 26 numbers two are left out, which gives 24 voice sheets. Types 18, 19 and 26 have their
    // voice listed but no figure, which leaves 21 figure bundles.
    for (int type = 1; type <= 26; ++type) {
        if (type == 15 || type == 20)
            continue;
        Add(voiceSheets, VoiceSheet(type));
        if (type != 18 && type != 19 && type != 26)
            CharaLoadSet(type);
    }
}

void BattleLoadList::AddCard(const BattleCardData& card) {
    const bool isPaired = card.supporter && card.supporter->base_info;
    AddFighter(card.base_info);
    if (isPaired)
        AddFighter(*card.supporter->base_info);
    AddCardImage(card.base_info.master_id);
    LoadPassiveCutinCardImage(card.passive_skills);
    // The supporter decides the model when there is one: a card of type 3 with a supporter of type
    // 7 adds "battle/model_07", and alone it adds "battle/model_03".
    Add(bundles,
        Format("battle/model_{0:00}", TypeOf(isPaired ? *card.supporter->base_info : card.base_info)));
    for (const Accessorie& accessory : card.accessories)
        AddAccessory(accessory);
}

void BattleLoadList::AddFighter(const CardBaseInfo& fighter) {
    const int type = TypeOf(fighter);
    // Pictures are not checked for repeats: two fighters of one type give two equal entries here,
    // though their bundle is listed once.
    sprites.push_back({CharaLoadSet(type), Format("BattleCharacterAtlas_{0:00}_01", type)});
    Add(voiceSheets, VoiceSheet(type));
}

void BattleLoadList::AddAccessory(const Accessorie& accessory) {
    const auto charm = IfKnown([&] { return MasterDataStore::GetAccessoryData(accessory.master_id); });
    if (!charm)
        return;
    // The file names follow the row's unique_id, not the master_id it was found by: 12 gives
    // "accessory/0012" and the picture "accessory_battle_0012".
    const auto id = charm->unique_id;
    const std::string bundle = Format("accessory/{0:0000}", id);
    Add(bundles, bundle);
    sprites.push_back({bundle, Format("accessory_battle_{0:0000}", id)});
}

// The bundle is numbered by the row's image_id, so cards that share an image share one bundle. An
// id that finds no card adds nothing.
void BattleLoadList::AddCardImage(int64_t cardId) {
    if (const auto card = BattleUtil::FindCard(cardId))
        Add(bundles, Format("card/image_{0:000000}", card->image_id));
}

void BattleLoadList::LoadPassiveCutinCardImage(const PassiveSkills& skills) {
    for (const N7::Data::PassiveSkill& skill : skills) {
        const auto row = MasterDataStore::GetPassiveSkillData(skill.id);
        if (!row)
            continue;
        // A cardId of 0 means the user's own card, whose image AddCard has listed just before. The
        // cut-ins themselves are collected later, by AddSkillsOf.
        for (const CutIn& cutIn : CutInsOf(row->partIds()))
            if (cutIn.cardId >= 1)
                AddCardImage(cutIn.cardId);
    }
}

void BattleLoadList::AddBoss(const EnemyBossData& boss) {
    // Each phase can bring a different figure, so all of them are listed at the start. A phase
    // without an enemy is skipped.
    for (const EnemyBossStatusData& phase : boss.statuses) {
        if (!phase.enemy)
            continue;
        if (phase.enemy->character_type < 1)
            VertexLoadSet(phase.enemy->enemy_type);
        else
            CharaLoadSet(phase.enemy->character_type);
        if (!phase.enemy->active_skills.empty())
            AddSkillsOf(*phase.enemy);
    }
}

// Tells the bundle's name.
std::string BattleLoadList::CharaLoadSet(int characterType) {
    const std::string bundle =
        Format("battle/character_{0:00}", characterType) + BattleConstants::ResourceSuffix();
    Add(bundles, bundle);
    return bundle;
}

void BattleLoadList::VertexLoadSet(int enemyType) {
    const std::string name = Format("enemy_{0:0000}", enemyType);
    const std::string bundle = "battle/" + name + BattleConstants::ResourceSuffix();
    // This test has to come before Add: afterwards the bundle would always be found, and no stray
    // would be recorded.
    if (std::ranges::find(bundles, bundle) == bundles.end())
        strays.push_back({bundle, name});
    Add(bundles, bundle);
}

// --- Effects

void BattleLoadList::AddSkillsOf(const BattleDeck& deck) {
    // Active skills come first, then the leader skills, then the passive skills of each card with
    // those of its accessories and helpers.
    for (const auto& card : deck.cards)
        if (card->active_skill)
            AddActiveSkill(card->active_skill->id);
    for (const auto& leaderSkill : {deck.friend_leader_skill, deck.leader_skill})
        if (leaderSkill)
            AddPassiveSkill(leaderSkill->id);
    AddPassiveSkills(deck.stage_leader_skills);
    for (const auto& card : deck.cards) {
        AddPassiveSkills(card->passive_skills);
        for (const Accessorie& accessory : card->accessories)
            if (accessory.passive_skill)
                AddPassiveSkill(accessory.passive_skill->id);
        // Helpers lend their passive skills only; their active ones are not listed.
        for (const auto& helper : {card->supporter, card->supporter_2, card->assist})
            if (helper)
                AddPassiveSkills(helper->passive_skills);
    }
}

void BattleLoadList::AddSkillsOf(const EnemyData& enemy) {
    // A skill part may leave its cardId at 0 for its user's own, so an enemy with active skills
    // has its own card listed too.
    if (enemy.master_id > 0 && !enemy.active_skills.empty())
        Add(cutIns, {.cardId = enemy.master_id});
    for (const N7::Data::ActiveSkill& skill : enemy.active_skills)
        AddActiveSkill(skill.id);
    AddPassiveSkills(enemy.passive_skills);
}

void BattleLoadList::AddActiveSkill(int64_t skillId) {
    // A skill without a row is passed over, with its effect and its cut-ins.
    if (const auto row = MasterDataStore::GetActiveSkillData(skillId)) {
        AddEffect(row->prefab_name);
        AddCutInsOf(row->partIds());
    }
}

void BattleLoadList::AddPassiveSkill(int64_t skillId) {
    if (const auto row = MasterDataStore::GetPassiveSkillData(skillId)) {
        AddEffect(row->prefab_name);
        AddCutInsOf(row->partIds());
    }
}

void BattleLoadList::AddPassiveSkills(const PassiveSkills& skills) {
    for (const N7::Data::PassiveSkill& skill : skills)
        AddPassiveSkill(skill.id);
}

void BattleLoadList::AddCutInsOf(const std::vector<SkillPartSet>& parts) {
    for (const CutIn& cutIn : CutInsOf(parts))
        Add(cutIns, cutIn);
}

void BattleLoadList::AddEffect(const std::optional<std::string>& name) {
    // Lowered before the search for repeats, so that names differing only in case become one
    // entry. A skill without a prefab adds none.
    std::string effect = engine::Lowered(name.value_or(""));
    if (!effect.empty())
        Add(effects, std::move(effect));
}

}  // namespace Battle
