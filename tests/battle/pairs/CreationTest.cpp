/*
 * Checks how pairs are made from the cards of a deck and how they return after a death. Both
 * groups use the same Party fixture under two names. A test first fills the deck, the quest or the
 * tables, then calls Start(), which brings the pairs onto the field from that data; later changes
 * go to the living pairs. Pairs are addressed by their place in the deck, counted from 0, and not
 * by their id. Revival tests set HP to 0 and then let battle time run until the pair leaves the
 * field and returns.
 */
#include "battle/flow/GameControllerResourceLoadState.h"
#include "battle/pairs/EnemyCharaInfoAdapter.h"
#include "battle/pairs/PlayerCreator.h"
#include "battle/skills/ActiveSkill.h"
#include "tests/battle/pairs/Party.h"

namespace Battle {
namespace {

using Creation = Party;
using Revival = Party;

// Keeps the order in which the character holds its skills, so the tests can compare the order of
// the sources too.
std::vector<int> PassiveIds(const PlayerChara& chara) {
    std::vector<int> ids;
    for (const auto& skill : chara.PassiveSkills)
        ids.push_back(skill->info->passiveSkillId);
    return ids;
}

// Orders count from 1 and pairs from 0, so orders 3 and 4 fill places 2 and 3 while place 1 stays
// empty. The id follows the card instead: the second card has 12 though it stands in the third
// place.
TEST_F(Creation, CardsTakeTheCellsOfTheirPlacesInTheDeck) {
    AddCard(100010).order = 3;
    AddCard(100010).order = 4;
    Start();
    EXPECT_EQ(CellOf(0), Cell(8, 1));
    EXPECT_FALSE(IsOnField(1));
    EXPECT_EQ(CellOf(2), Cell(8, 0));
    EXPECT_EQ(CellOf(3), Cell(9, 1));
    EXPECT_EQ(Pair(2).id, 12);

    // A tap counts up to somewhere between 0.7 and 0.9 above the button's middle; beyond that no
    // character is found.
    const engine::Vec2 button = Hud().saButtons.GetButtonPosition(2);
    EXPECT_EQ(PlayerManager::Instance()->GetSkillButtonForTap(button + engine::Vec2{0, 0.7f}), &Front(2));
    EXPECT_EQ(PlayerManager::Instance()->GetSkillButtonForTap(button + engine::Vec2{0, 0.9f}), nullptr);
}

// Defence is 30 + 20 = 50 for the front and the back character alike, and footing is 10 + 8 / 2 =
// 14. HP stays at the card's 1500.
TEST_F(Creation, ASupporterAddsDefenceAndHalfItsFootingButNoHp) {
    Deck(0).hp = 1500;
    Deck(0).base_info.defense = 30;
    Deck(0).base_info.footing_point = 10;
    auto& supporter = AddSupporter();
    supporter.defense = 20;
    supporter.footing_point = 8;
    Start();
    EXPECT_EQ(Pair().CurrentHp(), 1500);
    EXPECT_EQ(Front().CalDefense(), 50);
    EXPECT_EQ(Pair().charaBack->CalDefense(), 50);
    EXPECT_FLOAT_EQ(Pair().Footing(), 14);
    EXPECT_FALSE(Pair().charaBack->activeSkill);
}

// Each source of skills gets an id of its own, so the resulting list shows which sources reached a
// character and in which order.
TEST_F(Creation, PartySkillsGoToTheLeaderAndTheFriendsSkillToTheFriend) {
    // The ids need rows in the skill table, or there would be nothing to build the skills from.
    for (int id = 9001; id <= 9008; ++id) {
        N7::Data::MasterPassiveSkillData row;
        row.id = id;
        AddRow(&Tables::passiveSkills, row);
    }
    const auto helper = [](int skillId) {
        return engine::MakeShared<N7::Data::SupporterCardData>(
            N7::Data::SupporterCardData{Fighter(), {{skillId, 1}}});
    };
    auto& friendCard = AddCard(100010);
    friendCard.order = 4;
    friendCard.friend_type = FriendType::FRIEND;
    for (const auto& card : quest.deck.cards) {
        // The entry with id 0 stands for no skill and must not show up in the lists.
        card->passive_skills = {{9001, 1}, {0, 1}};
        card->supporter_2 = helper(9002);
        card->assist = helper(9006);
        card->accessories = {{1, N7::Data::PassiveSkill{9007, 1}}};
    }
    quest.brave_systems = {{9003, 1}};
    quest.deck.leader_skill = {9004};
    quest.deck.stage_leader_skills = {{9005, 1}};
    quest.deck.friend_leader_skill = {9008};
    Start();
    EXPECT_EQ(PassiveIds(Front(0)), (std::vector{9001, 9002, 9003, 9004, 9005, 9006, 9007}));
    // The friend keeps its own skill and its charm and gets the friend's leader skill. Supporter,
    // assist and party skills are left out, though its card carries the first two.
    EXPECT_EQ(PassiveIds(Front(3)), (std::vector{9001, 9008, 9007}));
}

TEST_F(Creation, TheFriendsLeaderSkillAddsToTheSameOneOfTheLeader) {
    constexpr int fifteenPercentForAll = 9;
    auto& friendCard = AddCard(100010);
    friendCard.order = 4;
    friendCard.friend_type = FriendType::FRIEND;
    quest.deck.leader_skill = quest.deck.friend_leader_skill = {fifteenPercentForAll};
    Start();
    EXPECT_EQ(Front().attack(), 100);
    // The two rates are added before they are applied: 100 * (1 + 0.15 + 0.15) = 130. Applied one
    // after the other they would give 132.
    EXPECT_EQ(Front().CalAttack(), 130);
}

// Levels 1 and 20 of the same charm are worn together. Experience gives 0.05 + 0.15, while the
// resistance stays at the 0.2 of the better charm.
TEST_F(Creation, CharmsOfOneKindAddUpAndOfResistancesTheBetterCounts) {
    constexpr int experience = 34, againstPoison = 48;
    for (const int skill : {experience, againstPoison})
        for (const int level : {1, 20})
            Deck(0).accessories.push_back({1, N7::Data::PassiveSkill{skill, level}});
    Start();
    EXPECT_FLOAT_EQ(Pair().StatusMgr->GetAilmentStatus(AilmentType::EXP_BOOST), 0.05f + 0.15f);
    EXPECT_FLOAT_EQ(Pair().StatusMgr->GetAilmentStatus(AilmentType::RESISTANCE_POISON), 0.2f);
}

TEST_F(Creation, AContinuedBattleGivesEachPairItsSavedLevel) {
    Start(2);
    // Clears the field so that CreatePlayers can build the pairs a second time, now with the saved
    // data in place.
    for (const auto& pair : PlayerManager::Instance()->AllPairs())
        pair->Destroy();
    // An entry for pair -1 fits nobody, so pair 0 starts at level 1 and must not pick up level 9.
    BattlePrepareController::continueData()->continue_player_data = {{-1, 9, 0}, {1, 3, 40}};
    PlayerCreator::CreatePlayers();
    EXPECT_EQ(Pair(0).BattleLevel, 1);
    EXPECT_EQ(std::tuple(Pair(1).BattleLevel, Pair(1).Exp, Pair(1).LevelUpCost), std::tuple(3, 40, 225));
}

// The pairs start at their saved levels without climbing to them, so abilities that wait for a
// level have to take effect all the same. Levels 6 and 4 satisfy both conditions: level five for
// pair 0, and level four for all.
TEST_F(Creation, AContinuedBattleGivesWhatTheLevelsHadGiven) {
    constexpr int attackFromLevelFive = 225, hasteOnceAllHaveLevelFour = 238;
    Deck(0).passive_skills = {{attackFromLevelFive, 20}, {hasteOnceAllHaveLevelFour, 20}};
    AddCard(100010);
    Load();
    ASSERT_TRUE(Until([] { return Controller().Fsm.IsIn<GameControllerResourceLoadState>(); }));
    // The levels have to be saved before the pairs are made, so the test steps in while resources
    // are loading.
    BattlePrepareController::continueData()->continue_player_data = {{0, 6, 0}, {1, 4, 0}};
    ASSERT_TRUE(Until([] { return !Controller().IsWaitStartEffect; }));
    EXPECT_FLOAT_EQ(Pair(0).StatusMgr->GetCoefAddStatus(BuffStatus::Attack), 0.3f);
    for (const int pairId : {0, 1})
        EXPECT_FLOAT_EQ(Pair(pairId).StatusMgr->GetCoefAddStatus(BuffStatus::AttackPace), 0.5f) << pairId;
}

TEST_F(Creation, OfEnemiesWithOneIdTheFirstCounts) {
    quest.enemies.push_back(engine::MakeShared<N7::Data::EnemyData>(Stray()));
    quest.enemies.back()->hp = 1;
    Start();
    EXPECT_EQ(EnemyCharaInfoAdapter::Find("stray")->hp, Stray().hp);
    EXPECT_FALSE(EnemyCharaInfoAdapter::Find("nobody"));
}

// Waits of 20, 30 and 40 s count from the moment of death. The pair leaves the field about 2.5 s
// after it, so the button then shows 17.5 s for the first death.
TEST_F(Revival, EachDeathOfACardTakesTenSecondsLonger) {
    Start();
    for (const float wait : {20, 30, 40}) {
        Pair().SetCurrentHp(0);
        const float died = GameTime::BattleTime();
        ASSERT_TRUE(Until([] { return !IsOnField(0); }, 2.7));
        EXPECT_TRUE(PlayerManager::Instance()->Charas.empty());
        // The cell is free again as soon as the pair is gone.
        EXPECT_FALSE(Grid().CheckPairStay(0));
        EXPECT_EQ(Button().state, PlainSAButtonsView::State::WaitRespawn);
        EXPECT_NEAR(Button().time, wait - 2.5f, 0.1f);
        ASSERT_TRUE(Until([] { return IsOnField(0); }, 60));
        EXPECT_NEAR(GameTime::BattleTime() - died, wait, 0.06f);
        Settle();
    }
    EXPECT_FALSE(State().NoInjury);
}

TEST_F(Revival, APairComesBackOnItsLineWithItsLevel) {
    Start();
    Place(0, 5, 2);
    Pair().RestoreLevel(4, 37);
    Pair().SetCurrentHp(0);
    ASSERT_TRUE(Until([] { return !IsOnField(0); }));
    // A fallen pair still counts with the level it had.
    EXPECT_TRUE(PlayerManager::Instance()->IsAllOverBattleLv(4));
    EXPECT_FALSE(PlayerManager::Instance()->IsAllOverBattleLv(5));
    ASSERT_TRUE(Until([] { return IsOnField(0); }));
    EXPECT_FLOAT_EQ(Controller().SkillPoint(), 4 * 3);

    EXPECT_EQ(Pair().id, 11);
    EXPECT_EQ(Pair().BattleLevel, 4);
    EXPECT_EQ(Pair().Exp, 37);
    // The cost starts at 100 and grows by half with each level: 100 * 1.5^3 = 337.5, cut to 337.
    // HP and attack grow by a tenth: 1000 * 1.1^3 = 1331 and 100 * 1.1^3 = 133.1, cut to 133.
    EXPECT_EQ(Pair().LevelUpCost, 337);
    EXPECT_EQ(Pair().CurrentHp(), 1331);
    EXPECT_EQ(Front().CalAttack(), 133);
    // The line, 2, is the one it fell on, but the column is 9 and not the 5 where it stood.
    EXPECT_EQ(Pair().HomePosition, Grid().GetPosition(9, 2));
    Settle();
    EXPECT_NE(CellOf(0), Cell(-1, -1));
}

// At level 2 the next level costs 150, so 160 leaves 10 at once while the level itself comes
// later. Death gets in between: the pair returns at level 2 with the whole 160.
TEST_F(Revival, ALevelThatAPairDidNotLiveToReachIsPaidBack) {
    Start();
    Pair().RestoreLevel(2, 0);
    Tell(Pair(), TelegramType::PlayerPairExpGet, {.AddValue = 160});
    EXPECT_EQ(Pair().Exp, 160 - 150);
    Pair().SetCurrentHp(0);
    ASSERT_TRUE(Until([] { return !IsOnField(0); }));
    ASSERT_TRUE(Until([] { return IsOnField(0); }));
    EXPECT_EQ(std::tuple(Pair().BattleLevel, Pair().Exp), std::tuple(2, 160));
}

// However it got it, and though the leader is away when it comes back. Nobody's ability fires again for it.
TEST_F(Revival, APairComesBackWithAllThatItHad) {
    constexpr int fillsTheGauge = 331, ownCritical = 243, attackFromLevelFive = 225;
    N7::Data::MasterPassiveSkillData atTheBeginning;
    atTheBeginning.id = 9001;
    atTheBeginning.triger_type = static_cast<int>(PassiveTrigerType::ALWAYS);
    atTheBeginning.triger_par = 1;
    atTheBeginning.part_1 = fillsTheGauge;
    atTheBeginning.part_1_min = atTheBeginning.part_1_max = 10;
    AddRow(&Tables::passiveSkills, atTheBeginning);
    quest.brave_systems = {{901, 10}, {902, 10}};  // 20% more attack and HP for all
    quest.deck.leader_skill.emplace().id = 9;      // and 15%
    AddCard(100010).passive_skills = {{9001, 1}, {ownCritical, 1}, {attackFromLevelFive, 1}};
    Deck(1).base_info.critical_point = 100;
    Start(3);
    // Four steps from level 1 to 5, the last of which wakes the attack ability.
    for (int level = 2; level <= 5; ++level)
        Pair(1).LevelUp(false, true);
    const auto strength = [](int pairId) {
        return std::tuple(Pair(pairId).MaxHp(), Front(pairId).CalAttack(), Front(pairId).CalCritical());
    };
    const std::tuple before(strength(0), strength(1), strength(2));
    // All of it comes from the ability that fires at the beginning; the levels given here add
    // nothing to the gauge.
    EXPECT_EQ(Controller().SkillPoint(), 10);

    // Pair 1 falls 5 s before the leader and so returns before it.
    for (const int fallen : {1, 0}) {
        Pair(fallen).SetCurrentHp(0);
        Wait(5);
    }
    // Taken after both deaths, so a later rise could come only from the returns. An ability firing
    // again would add its 10.
    const float gauge = Controller().SkillPoint();
    ASSERT_TRUE(Until([] { return IsOnField(1); }));
    Wait(0.1);
    EXPECT_FALSE(IsOnField(0));
    EXPECT_EQ(strength(1), std::get<1>(before));
    EXPECT_EQ(Pair(1).CurrentHp(), Pair(1).MaxHp());
    ASSERT_TRUE(Until([] { return IsOnField(0); }));
    Wait(0.1);
    EXPECT_EQ(std::tuple(strength(0), strength(1), strength(2)), before);
    EXPECT_EQ(Controller().SkillPoint(), gauge);
}

// As when a friend brings the same supporter. A weaker one must not take the place of the stronger either.
TEST_F(Revival, AnAbilityForOthersCountsTwiceWhenTwoPairsHaveItAlsoAfterAFall) {
    constexpr int attackOnTheLeft = 214, attackInTheColumn = 212, bothAtFirst = 236;
    for (const int level : {1, 20})
        AddCard(100010).passive_skills = {
            {attackOnTheLeft, level}, {attackInTheColumn, level}, {bothAtFirst, level}};
    Deck(0).base_info.critical_point = 100;
    Start(3);
    // The same ability at level 1 and at level 20 gives 30 and 60, and both count.
    EXPECT_FLOAT_EQ(Front(0).CalCritical(), 100 + 30 + 60);
    for (const int pairId : {0, 1, 2})
        Place(pairId, 5, pairId);
    Wait(1);
    // The shares come in twos, one from each owner's level: 10 and 25, 8 and 18, 10 and 25. With
    // the base of 100 that makes 196.
    EXPECT_EQ(Front(0).CalAttack(), 100 + 10 + 25 + 8 + 18 + 10 + 25);
    Pair(1).SetCurrentHp(0);
    ASSERT_TRUE(Until([] { return !IsOnField(1); }));
    ASSERT_TRUE(Until([] { return IsOnField(1); }));
    Settle();
    // Back to the cell it held before, since these abilities depend on where the pairs stand.
    Place(1, 5, 1);
    Wait(1);
    // The same sum again: the fall must neither lose the shares of pair 1 nor leave old ones to be
    // counted beside the new.
    EXPECT_EQ(Front(0).CalAttack(), 100 + 10 + 25 + 8 + 18 + 10 + 25);
}

TEST_F(Revival, TwoWhoFellTogetherComeBackAFrameApartAndAStopDelaysThem) {
    Start(3);
    Pair(0).SetCurrentHp(0);
    Pair(1).SetCurrentHp(0);
    const float died = GameTime::BattleTime();
    Wait(3);
    State().rebournStop = RebornStopType::ALL_STOP;
    Wait(15);
    // While the stop lasts the button shows 99 instead of the time left.
    EXPECT_EQ(Button().time, 99);
    State().rebournStop = RebornStopType::NONE;
    ASSERT_TRUE(Until([] { return IsOnField(0); }));
    // The 15 s of the stop are added to the usual 20.
    EXPECT_NEAR(GameTime::BattleTime() - died, 35, 0.06f);
    EXPECT_FALSE(IsOnField(1));
    Frame();
    EXPECT_TRUE(IsOnField(1));
}

// Each death costs the tree 1 HP. The first leaves 1 and its pair may return; the second brings it
// to 0, so that pair is queued but held.
TEST_F(Revival, WhenDeathsCostTheTreeTheOneThatTakesItsLastHpIsHeld) {
    quest.tree_hp = 2;
    Start(2);
    State().rebournStop = RebornStopType::KIKI_STOP;
    Pair(0).SetCurrentHp(0);
    Pair(1).SetCurrentHp(0);
    Frame();
    EXPECT_EQ(State().KikiHp, 0);
    ASSERT_EQ(State().rebornPairs.size(), 2u);
    EXPECT_FALSE(State().rebornPairs[0].rebornStop);
    EXPECT_TRUE(State().rebornPairs[1].rebornStop);
}

}  // namespace
}  // namespace Battle
