/*
 * Goes through the rows of the skill tables and checks that they do something, agree with their
 * texts and keep the rules that the game relies on. Tests that need a battle build an arena of
 * their own for it; the others set up an Arena for its tables and just read. Crowd is the battle
 * for skills of any kind: Try() shapes the second pair to fit the parts, begins, activates the
 * skill and compares pictures of the battle. A changed row can therefore fail here although no
 * code was touched.
 */
#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "battle/field/FieldUnits.h"
#include "battle/kernel/GameTime.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/skills/SkillBuffs.h"
#include "battle/skills/SkillPart.h"
#include "tests/battle/skills/SkillArena.h"

using N7::Data::MasterDataStore;

namespace Battle {
namespace {

// Two hurt and weakened pairs face three enemies in the same state, so that every skill has something to do.
struct Crowd : SkillArena {
    Crowd() {
        AddCard(100020).base_info.attack_type = AttackType::LONG;
        AddSupporter(0, 100040, AttackType::MIDLE);
        AddEntry(999, 1);
    }

    void Begin() {
        SkillArena::Begin();
        // Set by Cast(), which is why Cast() has to run before Begin(). The pair must have arrived
        // before the enemies come and the skill looks for its targets.
        if (needsScout) {
            BattleGridManager::Instance()->ReSerche(1, 5, 0);
            WaitForArrival(Pair(1));
        }
        enemy = &Dummy(7, 1);
        BattleGridManager::Instance()->SetPositionSetEnemyExist(enemy->EnemyID(), 7, 1);
        Dummy(7, 2);
        Dummy(4, 2);
        // Parts that aim at the attack target reach nobody while it is null, so user and opponent
        // are pointed at each other.
        enemy->AttackTarget = &Chara();
        Chara().AttackTarget = enemy;
        State().LostBossData = quest.multiple_bosses[0];
        Controller().SetSkillPoint(50);
        for (const auto& pair : PlayerManager::Instance()->AllPairs()) {
            pair->SetCurrentHp(500);
            pair->StatusMgr->AddBuffPart(Lowering(BuffStatus::Footing).Made());
        }
        for (const auto& other : Enemies())
            other->currentHp = DummyHp / 2;
        enemy->StatusMgr->AddBuffPart(Ailment(AilmentType::STAN).Made());
    }

    // Makes the second pair one that the part reaches.
    void Cast(const SkillPartInfo& part) {
        auto& card = Deck(1).base_info;
        if (const auto area = MasterDataStore::GetAreaSkillData(part.areaSkillId))
            needsScout = area->area_type == static_cast<int>(AreaSkillInfo::AreaType::LEFT);
        if (part.targetAreaType == SkillAreaType::RECTANGLE_RIGHT && part.targetSameSide)
            Deck(1).order = 4;  // behind the leader
        // Each pause or cut-in of the skill makes Try() wait 2 seconds longer, so that what comes
        // after it is also over when the battle is checked.
        if (part.type == SkillPartType::SKILL_PARTS_WAIT || part.type == SkillPartType::PLAY_CUTIN)
            seconds += 2;
        if (part.type == SkillPartType::BUFF && part.attributeType != AttributeType::NONE)
            card.element = part.attributeType;
        for (int chara = 1; part.targetCharacterType != 0 && chara < 100; ++chara)
            if (part.IsForCharacter(PlayerCharaType{chara}))
                card.character_type = PlayerCharaType{chara};
    }

    // What counts as a change: HP, levels, positions, interception, gauge, limit of enemies, and
    // how many buffs there are. Buffs are counted, not named, so one that takes the place of
    // another goes unnoticed. A skill that works on something else needs an entry here.
    static std::string Picture() {
        std::ostringstream text;
        for (const auto& pair : PlayerManager::Instance()->AllPairs())
            text << pair->CurrentHp() << ' ' << pair->BattleLevel << ' '
                 << pair->StatusMgr->GetOverLimitCheckList().size() << ';';
        for (const auto& other : Enemies())
            text << other->currentHp << ' ' << other->currentGameX << ' ' << bool(other->InterceptSkill())
                 << ' ' << other->StatusMgr->GetOverLimitCheckList().size() << ';';
        text << Controller().SkillPoint() << ' ' << Controller().EnemyLimit() << ' '
             << static_cast<int>(State().rebournStop);
        return text.str();
    }

    // Whether it has changed anything. The battle must run on afterwards, with no telegram stuck.
    bool Try(const SkillParts& parts, bool byEnemy, const std::function<void(BattleObject*)>& activate) {
        for (const auto& part : parts)
            Cast(*part);
        Begin();
        BattleObject& user = byEnemy ? static_cast<BattleObject&>(*enemy) : Chara();
        // Search areas belong to units, which are there only after Begin(), while Cast() above had
        // to change the cards before it.
        Teach(user, parts);
        // Parts with the area NONE or COPY are left out, as they name no place of their own in
        // which to look for targets.
        for (const auto& part : parts)
            if (part->targetAreaType != SkillAreaType::NONE && part->targetAreaType != SkillAreaType::COPY)
                EXPECT_FALSE(SkillPart::GetTargets(&user, *part, {}).empty())
                    << part->name << " reaches nobody";

        const std::string before = Picture();
        activate(&user);
        // Ends at the first change, or after a second without any. The wait that follows lets the
        // whole skill run out before clock and queue are checked.
        const bool changed = Until([&] { return Picture() != before; }, 1);
        Wait(seconds);
        EXPECT_FALSE(GameTime::IsStopped());
        // A telegram that should have gone out more than a tenth of a second ago would be stuck.
        for (const auto& telegram : MessageDispatcher::Que())
            EXPECT_GT(telegram.dispatchTime, GameTime::BattleTime() - 0.1)
                << static_cast<int>(telegram.msgType);
        return changed;
    }

    Enemy* enemy = nullptr;
    bool needsScout = false;  // a pair in the left part of the field
    double seconds = 0.3;     // until the skill is over
};

bool IsForEnemies(int64_t skillId) {
    return skillId > 100 && skillId < 200;
}

template <class Rows>
std::vector<int> Ids(Rows (*table)()) {
    // The arena is there for its tables and ends with this function. Plain numbers are handed
    // back, so that each test can look up the skill again in an arena of its own.
    const Arena tables;
    std::vector<int> ids;
    for (const auto& row : table())
        ids.push_back(static_cast<int>(row->id));
    return ids;
}

TEST(SkillRows, EverySpecialAttackReachesSomebodyAndChangesSomething) {
    // The control: if the crowd changed without a skill, the checks below would pass whatever the
    // skills do.
    EXPECT_FALSE(Crowd().Try({}, false, [](BattleObject*) {})) << "the crowd does not stand still";
    for (int id : Ids<N7::Data::Rows<N7::Data::MasterActiveSkillData>>(MasterDataStore::GetActiveSkillData)) {
        SCOPED_TRACE("active skill " + std::to_string(id));
        Crowd crowd;
        // Must come after the crowd, whose arena provides the tables from which the skill is read.
        const ActiveSkill skill(ActiveSkillInfo::Create(id, SKILL_MAX_LEVEL));
        EXPECT_TRUE(crowd.Try(skill.info->parts, IsForEnemies(id),
                              [&](BattleObject* user) { skill.Activate(user); }));
    }
}

TEST(SkillRows, EveryAbilityReachesSomebodyAndChangesSomething) {
    for (int id :
         Ids<N7::Data::Rows<N7::Data::MasterPassiveSkillData>>(MasterDataStore::GetPassiveSkillData)) {
        SCOPED_TRACE("passive skill " + std::to_string(id));
        Crowd crowd;
        // Taken at level 1, where an ability is weakest, and activated directly: its trigger plays
        // no part here.
        const auto skill = engine::MakeShared<PassiveSkill>(PassiveSkillInfo::Create(id, 1));
        EXPECT_TRUE(crowd.Try(skill->info->parts, IsForEnemies(id),
                              [&](BattleObject* user) { skill->Activate(user); }));
    }
}

// From the lower of its two lines.
TEST(SkillRows, EverySpecialAttackThatStrikesReachesATallEnemyOnBothOfItsLines) {
    for (int id : Ids<N7::Data::Rows<N7::Data::MasterActiveSkillData>>(MasterDataStore::GetActiveSkillData)) {
        SCOPED_TRACE("active skill " + std::to_string(id));
        SkillArena arena;
        const ActiveSkill skill(ActiveSkillInfo::Create(id, 1));
        // Skills of strays are passed over, and so are those without a part of the kind ATTACK,
        // which have no blow to land.
        if (IsForEnemies(id) || std::ranges::none_of(skill.info->parts, [](const auto& part) {
                return part->type == SkillPartType::ATTACK;
            }))
            continue;
        arena.Begin();
        auto tall = Stray();
        tall.size_type = static_cast<int>(EnemySizeType::MEDIUM);
        tall.hp = SkillArena::DummyHp;
        tall.move_speed = 0;
        Enemy& enemy = Arena::Spawn(tall, 7, 2);
        arena.Wait(0.1);
        arena.Teach(arena.Chara(), skill.info->parts);
        skill.Activate(&arena.Chara());
        EXPECT_TRUE(arena.Until([&] { return enemy.currentHp < SkillArena::DummyHp; }, 2));
    }
}

// Whoever aims, or is threatened, sees only where the first part works.
TEST(SkillRows, ASpecialAttackBeginsWithWhatStrikesOnlySomeOpponents) {
    using enum SkillAreaType;
    // These areas do not depend on where the user stands or aims, so they tell a player nothing
    // about a place.
    const std::set everywhere{NONE, SELF_PAIR, SELF_CHARA, ALL, ALL_WITHOUT_SELF_PAIR, COPY, ALL_LEFT};
    const Arena tables;
    for (const auto& row : MasterDataStore::GetActiveSkillData()) {
        const auto parts = ActiveSkillInfo::Create(static_cast<int>(row->id), 1)->parts;
        const auto aimed = std::ranges::find_if(parts, [&](const auto& part) {
            return !part->targetSameSide && !everywhere.contains(part->targetAreaType);
        });
        // Either the first part is the one with a limited area, or no part has one. A skill that
        // heals everybody first and strikes a row second would fail, as its row would stay unseen.
        EXPECT_TRUE(aimed == parts.begin() || aimed == parts.end()) << row->id;
        // A zone is drawn only once it is there.
        EXPECT_NE(parts.front()->type, SkillPartType::ZONE) << row->id;
    }
}

// Not every ailment wakes an ability that cures them all: what came after the last that does would stay.
TEST(SkillRows, WhatAStrayInflictsLastWakesACure) {
    const Arena tables;
    engine::Scenes::CreateEmpty("Status");
    // A bare node in an empty scene is enough to hold buffs, with no battle around it.
    StatusManager& status = engine::CreateNode("Unit").Add<StatusManager>();
    for (const auto& row : MasterDataStore::GetActiveSkillData()) {
        if (!IsForEnemies(row->id))
            continue;
        const auto parts = ActiveSkillInfo::Create(static_cast<int>(row->id), 1)->parts;
        // Holds the last harmful part for the opponent once the loop is done. It stays null for a
        // skill that inflicts nothing, and such a skill passes.
        engine::Shared<SkillPartInfo> last;
        for (const auto& part : parts) {
            if (part->type != SkillPartType::BUFF || part->targetSameSide)
                continue;
            last = part;
            status.AddBuffPart(part);
            // Exactly 1: the part must stand on one of the two lists from which cures choose, and
            // not on both. It is taken off again below, so the next part starts from empty lists.
            EXPECT_EQ(status.GetDeBuffStatusList().size() + status.GetDownStatusList().size(), 1)
                << part->name << " can't be cured";
            status.RemoveBuffPart(part);
            EXPECT_NE(KindOf(*part), PartKind::Neither) << part->name << " has no colour in an area";
        }
        EXPECT_TRUE(!last || SkillBuffs::IsDebuffSkillPart(*last)) << row->id;
    }
}

TEST(SkillRows, WhoResistsEverythingKeepsNothingOfAStraysAttack) {
    // The resistances are taken by their row ids, one after another. One that gets an id outside
    // this range has to be added here, or the ailment it stops will seem to break through.
    constexpr int firstResistance = 461, lastResistance = 480;
    for (int id : Ids<N7::Data::Rows<N7::Data::MasterActiveSkillData>>(MasterDataStore::GetActiveSkillData)) {
        if (!IsForEnemies(id))
            continue;
        SCOPED_TRACE("active skill " + std::to_string(id));
        SkillArena arena;
        arena.Begin();
        Enemy& enemy = arena.Dummy(7, 1);
        StatusManager& status = *arena.Pair().StatusMgr;
        for (int part = firstResistance; part <= lastResistance; ++part)
            status.AddBuffPart(SkillPartInfo::CreateSkillPartInfo(part, 1, 1));
        const ActiveSkill skill(ActiveSkillInfo::Create(id, 1));
        arena.Teach(enemy, skill.info->parts);
        skill.Activate(&enemy);
        arena.Wait(0.3);
        // The resistances themselves are on this list as well. They are meant for their bearer's
        // own side, which is what lets them pass.
        for (const auto& part : status.GetOverLimitCheckList())
            EXPECT_TRUE(part->targetSameSide) << part->name;
    }
}

TEST(SkillRows, AButtonCanShowWhatItsSpecialAttackCosts) {
    constexpr int piece = 10;
    const Arena tables;
    // Costs have to be whole tens: 30 gives 3 * 10 and passes, while 25 gives 2 * 10 and fails.
    for (const auto& skill : MasterDataStore::GetActiveSkillData())
        EXPECT_EQ(skill->cost, std::trunc(skill->cost / piece) * piece) << skill->id;
}

// Noodles pay for each of them, or copies of the charm.
TEST(SkillRows, EveryLevelOfACardOrCharmPromisesMoreThanTheOneBefore) {
    const Arena tables;
    // Neighbouring levels are compared as the player reads them, with the numbers filled in. A
    // rise that the text does not show counts as none.
    const auto check = [](const auto& skill, int last) {
        for (int level = 2; level <= last; ++level)
            EXPECT_NE(skill->ReplaceInfo(skill->detail, level), skill->ReplaceInfo(skill->detail, level - 1))
                << *skill->name << " at level " << level;
    };
    for (const auto& card : MasterDataStore::AllCards()) {
        // A card may be without a special attack; then there is no row and nothing to check. The
        // support skill is checked for the highest rarity alone, and its row must exist.
        if (const auto skill = MasterDataStore::GetActiveSkillData(card->active_skill_id))
            check(skill, SKILL_MAX_LEVEL);
        if (card->rarity == static_cast<int>(N7::Data::CardRarity::SSR))
            check(MasterDataStore::GetPassiveSkillData(card->support_skill_id), SKILL_MAX_LEVEL);
    }
    // A charm has a highest level of its own, unlike the skills of cards.
    for (const auto& charm : MasterDataStore::AllAccessories())
        check(MasterDataStore::GetPassiveSkillData(charm->skill_id), charm->max_level);
}

// How long the effects of a skill last, in whole seconds.
std::set<int> Lengths(const std::vector<N7::Data::SkillPartSet>& slots) {
    constexpr int wholeBattle = 999999;
    using enum SkillPartType;
    std::set<int> seconds;
    for (const auto& slot : slots) {
        const auto part = MasterDataStore::GetSkillPartData(slot.part);
        // Only these kinds use the effect time as a length that a text would tell. An attack, for
        // one, keeps its number of further hits in the same column.
        if (std::set{BUFF, MULTISTAGE_ATTACK, AREA_ZONE, CHANGE_ENEMY_LIMIT}.contains(
                SkillPartType{part->part_type}))
            seconds.insert(static_cast<int>(part->effect_time));
        // A zone hands on a part of its own, whose length is told in the text as well, so it is
        // looked up in the same way.
        if (const auto zone = MasterDataStore::GetZoneSkillData(part->zoon_id))
            seconds.merge(Lengths({zone->partId()}));
    }
    // Parts without a length and those that last the whole battle are dropped, since no text gives
    // seconds for them.
    seconds.erase(0);
    seconds.erase(wholeBattle);
    return seconds;
}

TEST(SkillRows, TextsTellHowLongEffectsLast) {
    // Catches lengths such as 5秒間 or 5秒で戻る, but not 3秒ごとに, which tells how often something
    // happens.
    const std::regex length("([0-9]+)秒(間|のあいだ|で戻る)");
    const Arena tables;
    const auto check = [&](const auto& skills) {
        for (const auto& skill : skills) {
            std::set<int> told;
            for (std::sregex_iterator match(skill->detail->begin(), skill->detail->end(), length), end;
                 match != end; ++match)
                told.insert(std::stoi((*match)[1]));
            // Compared as sets, so a length told twice or shared by several parts counts once. The
            // test fails both for a length that the text leaves out and for one that no part has.
            EXPECT_EQ(told, Lengths(skill->partIds())) << skill->id << ' ' << *skill->detail;
        }
    };
    check(MasterDataStore::GetActiveSkillData());
    check(MasterDataStore::GetPassiveSkillData());
}

// Set off by the battle itself, and getting in each other's way.
TEST(SkillRows, ABattleInWhichEverybodyHasEveryAbilityComesToItsEnd) {
    const auto abilities =
        Ids<N7::Data::Rows<N7::Data::MasterPassiveSkillData>>(MasterDataStore::GetPassiveSkillData);
    const auto attacks =
        Ids<N7::Data::Rows<N7::Data::MasterActiveSkillData>>(MasterDataStore::GetActiveSkillData);
    Arena arena;
    arena.AddCard(100020).base_info.attack_type = AttackType::LONG;
    arena.AddCard(100040).base_info.attack_type = AttackType::MIDLE;
    auto& stray = *arena.quest.enemies[0];
    auto& boss = *arena.Boss().statuses[0].enemy;
    stray.hp = 2000;
    boss.hp = 10000;
    for (int id : abilities) {
        if (IsForEnemies(id))
            stray.passive_skills.push_back({id, 1});
        else
            arena.Deck(id % 3).passive_skills.push_back({id, 1});
    }
    // Equal weights and intervals, so that no attack of the boss is preferred to another.
    for (int id : attacks)
        if (IsForEnemies(id))
            boss.active_skills.push_back({.id = id, .level = 1, .weight = 1, .interval = 1});
    // Copied once the stray has its full list. The second boss below is a copy of the first, so it
    // must be added after this line to have the same skills.
    boss.passive_skills = stray.passive_skills;
    arena.Boss().statuses.push_back(arena.Boss().statuses[0]);
    // Strays come at 0, 4, 8, 12, 16 and 20, on the three lines in turn, so some of them arrive
    // after the boss has come at 15.
    for (int entry = 0; entry < 6; ++entry)
        arena.AddEntry(4.0f * entry, entry % 3);
    arena.BossComesAfter(15);

    arena.Begin();
    // Who wins is of no interest; the battle must get through without throwing.
    EXPECT_NO_THROW(arena.Fight(300));
}

// What occurs in the skills, with the parts of their zones and areas.
struct Census {
    // Follows zones and areas into their own parts by calling itself. It comes to an end because
    // such a part does not lead back to its own zone or area; rows that did so would keep it going
    // forever.
    void Count(const std::vector<N7::Data::SkillPartSet>& slots) {
        for (const auto& slot : slots) {
            const auto part = MasterDataStore::GetSkillPartData(slot.part);
            kinds.insert(part->part_type);
            shapes.insert(part->area_type);
            // For other kinds of part the column buff_status has no meaning, so its number would
            // only blur the count.
            if (part->part_type == static_cast<int>(SkillPartType::BUFF))
                buffs.insert(part->buff_status);
            if (const auto zone = MasterDataStore::GetZoneSkillData(part->zoon_id)) {
                zones.insert(zone->area_type);
                Count({zone->partId()});
            }
            if (const auto area = MasterDataStore::GetAreaSkillData(part->area_id)) {
                areas.insert(area->area_type);
                Count({area->partId()});
            }
        }
    }

    std::set<int> kinds, shapes, buffs, zones, areas, triggers;
};

// Both ends belong to the range: with 1 and 3 found, the range from 1 to 4 gives 2 and 4.
std::vector<int> Missing(const std::set<int>& found, int first, int last) {
    std::vector<int> missing;
    for (int number = first; number <= last; ++number)
        if (!found.contains(number))
            missing.push_back(number);
    return missing;
}

TEST(SkillRows, AllThatTheRulesKnowOccursInSomeSkill) {
    const Arena tables;
    Census census;
    for (const auto& skill : MasterDataStore::GetActiveSkillData())
        census.Count(skill->partIds());
    for (const auto& skill : MasterDataStore::GetPassiveSkillData()) {
        census.Count(skill->partIds());
        census.triggers.insert(skill->triger_type);
    }
    // The lists are compared exactly. A skill that begins to use one of these numbers fails the
    // test just as a number that drops out does, and the list has to be brought up to date.
    const std::vector<int> none, kindsWithoutAName = {24, 25, 26, 29};
    const std::vector<int> lostWhileItsBearerIsAway = {static_cast<int>(PassiveTrigerType::BATTLE_TIME)};
    EXPECT_EQ(Missing(census.kinds, 1, 32), kindsWithoutAName);
    EXPECT_EQ(Missing(census.shapes, 0, 18), none);
    // Stats and ailments share one column but not their numbers: stats are 1 to 7, ailments 101 to
    // 157. When the rules learn a new one, the end of its range has to grow here, or it goes
    // unchecked.
    EXPECT_EQ(Missing(census.buffs, 1, 7), none);
    EXPECT_EQ(Missing(census.buffs, 101, 157), none);
    EXPECT_EQ(Missing(census.zones, 1, 7), none);
    EXPECT_EQ(Missing(census.areas, 1, 3), none);
    EXPECT_EQ(Missing(census.triggers, 1, 36), lostWhileItsBearerIsAway);
}

// As when a friend brings the same card.
TEST(SkillRows, HealingThatTwoPairsKeepUpAddsUp) {
    constexpr int healers = 24, sunnyPlace = 27;
    constexpr int share = 40;  // of 1000 HP, every two seconds
    for (const int id : {healers, sunnyPlace}) {
        SCOPED_TRACE("active skill " + std::to_string(id));
        Crowd crowd;
        crowd.Begin();
        for (const int user : {0, 1}) {
            const ActiveSkill skill(ActiveSkillInfo::Create(id, SKILL_MAX_LEVEL));
            crowd.Teach(crowd.Chara(user), skill.info->parts);
            skill.Activate(&crowd.Chara(user));
        }
        // The first healing may fall in this time, so HP are set only afterwards. Any two seconds
        // from then on hold one tick of each pair: 100 + 2 * 40 = 180. If the second skill merely
        // replaced the first, it would be 140.
        crowd.Wait(0.3);
        crowd.Pair().SetCurrentHp(100);
        crowd.Wait(2);
        EXPECT_EQ(crowd.Pair().CurrentHp(), 100 + 2 * share);
    }
}

TEST(SkillRows, TheDrumCheersWhoeverStandsBehindIt) {
    constexpr int drum = 26;
    SkillArena arena;
    arena.AddCard(100020);
    arena.AddCard(100040);
    arena.Begin();
    // Column and line of each pair. The higher column lies further back, so the second pair stands
    // behind the drummer, though on another line, and the third stands level with him.
    const std::pair<int, int> drummer{4, 0}, behind{9, 2}, beside{4, 2};
    for (int pairId = 0; const auto& [column, line] : {drummer, behind, beside})
        BattleGridManager::Instance()->ReSerche(pairId++, column, line);
    // All have to be in place before the skill starts, as its area is laid from where the drummer
    // stands.
    for (const auto& pair : PlayerManager::Instance()->AllPairs())
        arena.WaitForArrival(*pair);
    arena.Wait(0.1);
    const ActiveSkill skill(ActiveSkillInfo::Create(drum, 1));
    arena.Teach(arena.Chara(), skill.info->parts);
    skill.Activate(&arena.Chara());
    // The pair behind gets 15 on its 100 attack, and the pair level with the drummer gets nothing.
    EXPECT_EQ(arena.Chara(1).CalAttack(), 115);
    EXPECT_EQ(arena.Chara(2).CalAttack(), 100);
}

// Of each part only `overlap_limit` count: of two skills that share one, the later would do nothing. What
// helps or hinders others comes twice when a friend brings the same card.
TEST(SkillRows, SkillsOfOnePartyDoNotTakeEachOthersPlace) {
    const Arena tables;
    // Counts for each part how many slots of the pairs' skills name it. Skills of strays are left
    // out, since they do not compete with those of the party.
    std::map<int64_t, int> users;
    const auto count = [&](const auto& skills) {
        for (const auto& skill : skills)
            if (!IsForEnemies(skill->id))
                for (const auto& slot : skill->partIds())
                    ++users[slot.part];
    };
    count(MasterDataStore::GetActiveSkillData());
    count(MasterDataStore::GetPassiveSkillData());
    for (const auto& [id, skills] : users) {
        const auto part = MasterDataStore::GetSkillPartData(id);
        // A part for the user's own pair is not laid on others, so a friend's copy of the card
        // does not take up its place and it needs no doubling.
        const bool isForSelf = part->area_type == static_cast<int>(SkillAreaType::SELF_PAIR);
        // A part shared by two skills needs a limit of at least 4 if it reaches others, and of 2
        // if it stays with its user. Parts with a limit of 0, or used in a single slot, are not
        // checked.
        if (skills > 1 && part->overlap_limit > 0)
            EXPECT_GE(part->overlap_limit, skills * (isForSelf ? 1 : 2)) << part->name.value_or("");
    }
}

}  // namespace
}  // namespace Battle
