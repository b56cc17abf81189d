/*
 * Follows a player from the choice of a supporter and a party to the start of a battle, and in the
 * last test to its reward. The screens are tapped as a player would, while the server's state is
 * set or asked beside them. Several tests watch what must outlast a change of screen, such as the
 * party in sight or the choice about stories. Others let calls fail or leave battles unfinished,
 * and check that there is a way on and that stamina is not taken twice.
 */
#include "app/device/Platform.h"
#include "app/time/TimeUtil.h"
#include "data/player/UserManager.h"
#include "features/quests/sortie/DeckSelectPreparePage.h"
#include "features/quests/sortie/Departure.h"
#include "features/quests/sortie/FriendCell.h"
#include "play/Sight.h"
#include "scenario/player/StoriesForLater.h"
#include "screens/ScenePathList.h"
#include "server/battle/Party.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"
#include "server/friends/People.h"
#include "server/quests/Advance.h"
#include "server/quests/Clear.h"
#include "server/sortie/Entry.h"
#include "tests/play/sortie/Fixture.h"
#include "ui/bars/FooterButton.h"
#include "ui/bars/HeaderManager.h"

using namespace N7::Data;

TEST_F(SortieScreens, TheChosenGuestAndPartyFight) {
    Select(FirstStage);
    OpenSupporters();
    Tap("Supporter2");
    play.UntilReachable("Formation");
    // Noted before the battle begins, to be compared with the fighter that arrives in it.
    const int64_t lent = DataStore::TheBattleData().supporter->leader_card->master_id;
    Tap("Decks/Next");
    play.See("パーティ2");
    Tap("Board/Story");
    Tap("Sheet/Attack");
    // Calling it off must leave the button working, so the same way is gone once more.
    play.Press("キャンセル");
    Tap("Sheet/Attack");
    play.Press("出撃する");
    play.Scene("BattleMainScene");

    const auto& fighters = Battle::BattlePrepareController::quest()->deck.cards;
    // The guest joins behind the party's own cards, so he is the last of the four.
    ASSERT_EQ(fighters.size(), 4u);
    EXPECT_EQ(fighters.back()->base_info.master_id, lent);
    EXPECT_EQ(fighters.back()->friend_type, Battle::BattleMain::FriendType::GUEST);
    // Decks/Next moved on by one from party 1. The server has to be told the party that was in
    // sight.
    EXPECT_EQ(play.server.Body("POST /stages/10101/transactions")["transaction"]["using_deck_id"], 2);
}

TEST_F(SortieScreens, TheScreenStaysAwakeInABattleWhoseStoryWasPutOff) {
    Select(FirstStage);
    OpenSupporters();
    Tap("Supporter1");
    Tap("Sheet/Attack");
    play.Press("出撃する");
    play.Press("あとで観る");
    play.Scene("BattleMainScene");
    // The notes pile up over the whole run and other screens may have let the device sleep. Only
    // the latest of these two notes tells what holds now, so the search begins at the end.
    auto newestFirst = Platform::Current().Record() | std::views::reverse;
    EXPECT_EQ(*std::ranges::find_if(
                  newestFirst, [](const auto& note) { return note == "stay awake" || note == "may sleep"; }),
              "stay awake");
}

TEST_F(SortieScreens, ThePartyInSightStaysWhileTheSupporterOrTheFormationChanges) {
    const auto showsStories = [] { return play::FindVisible("Board/Story")->Get<engine::Toggle>()->IsOn(); };
    Select(FirstStage);
    OpenSupporters();
    // A visit to the editor before any supporter is chosen must come back to the list with the
    // stage still selected.
    Tap("Doors/Deck");
    play.UntilReachable("Sheet/Auto");
    play.Back();
    play.UntilReachable("Supporter2");
    play.UntilCalm();
    play.Expect("Row/Title", "ストーリー");
    Tap("Supporter2");
    play.UntilReachable("Formation");
    EXPECT_TRUE(showsStories());
    // Turned off here and not touched again. The last look at it, after the supporter and the
    // editor, shows that the choice was kept.
    Tap("Board/Story");
    Tap("Decks/Next");
    play.See("パーティ2");
    Tap("Sheet/Supporter/Main");
    Tap("Supporter1");
    play.UntilReachable("Formation");
    play.UntilCalm();
    EXPECT_TRUE(play::Sees("パーティ2"));
    Tap("Formation");
    play.UntilReachable("Sheet/Auto");
    play.UntilCalm();
    EXPECT_TRUE(play::Sees("パーティ2"));
    Tap("Decks/Next");
    play.See("パーティ3");
    play.Back();
    play.UntilReachable("Formation");
    play.UntilCalm();
    // The editor moved on to party 3, and the sortie takes over the party that was last in sight
    // there.
    EXPECT_EQ(DataStore::TheBattleData().deckId, 3);
    EXPECT_FALSE(showsStories());
    EXPECT_TRUE(play::FindVisible("Doors/Story")->Get<FooterButton>()->IsCurrent());
    Tap("Party3/Middle/Assist");
    play.UntilReachable("Sheet/Auto");
}

TEST_F(SortieScreens, ThePartyOfTheEditorStaysAlsoWhenThePartiesCannotBeReadAfterwards) {
    ExpectErrors("500");
    Select(FirstStage);
    OpenParties();
    Tap("Formation");
    play.UntilReachable("Sheet/Auto");
    play.UntilCalm();
    Tap("Decks/Next");
    play.See("パーティ2");
    // The parties are read again on leaving the editor, and this time that fails. Party 2 has to
    // be remembered apart from the reply, even across the visit to the menu.
    play.server.Break("GET /my/decks", {.status = 500, .times = 1});
    play.Back();
    Tap("Shade/ok");
    Tap("Doors/Menu");
    play.Scene("MenuScene");
    play.Back();
    play.UntilReachable("Formation");
    play.UntilCalm();
    EXPECT_TRUE(play::Sees("パーティ2"));
}

TEST_F(SortieScreens, OnlyABattleOrAnEditedPartyChangesWhichOneSetsOutNext) {
    // The party of the last battle is where the screen begins. What follows only turns pages, here
    // and in the editor, without a battle or an edit, so party 2 has to come back each time.
    UserManager::Cache().LastBattleDeck = 2;
    Select(FirstStage);
    const auto look = [this](bool withTickets, const std::string& party) {
        OpenParties({.AutoPlay = withTickets});
        play.See(party);
        play.Back();
        play.UntilGone("Formation");
        play.UntilCalm();
    };
    look(true, "パーティ2");
    // The way with tickets and the way without share the same memory, so both are looked at.
    look(false, "パーティ2");
    OpenParties();
    Tap("Decks/Next");
    play.See("パーティ3");
    play.Back();
    play.UntilGone("Formation");
    play.UntilCalm();
    look(false, "パーティ2");
    Tap("Doors/Deck");
    play.UntilReachable("Sheet/Auto");
    play.UntilCalm();
    Tap("Decks/Next");
    play.See("パーティ3");
    play.Back();
    play.UntilGone("Sheet/Auto");
    play.UntilCalm();
    look(true, "パーティ2");
}

TEST_F(SortieScreens, FriendsComeFirstAndTheListCanBeSortedAndNarrowed) {
    AtServer([](server::Call& call) { call.player->Part<server::Friends>().codes = {"010000012"}; });
    Select(FirstStage);
    OpenSupporters();
    play.Expect("Supporter1/Friend", "夜ふかし堂");
    // The rows' parent is kept, not a row, as sorting and narrowing may change what the rows show.
    const engine::Node& list = *play::FindVisible("Supporter1")->Parent();
    const auto levels = [&] {
        std::vector<int> shown;
        for (const FriendCell* row : list.GetAllInChildren<FriendCell>(false))
            shown.push_back(row->GetLevel());
        return shown;
    };
    const auto choose = [&](const char* element, const char* answer) {
        Tap("Sheet/Sort");
        play.Press(element);
        play.Press(answer);
        play.UntilCalm();
    };
    Tap("Sheet/Order");
    play.UntilCalm();
    // Highest level first; equal levels may stand side by side.
    EXPECT_TRUE(std::ranges::is_sorted(levels(), std::greater()));
    // A choice that is cancelled must not narrow the list: the next change of order still shows
    // all seven rows.
    choose("青", "キャンセル");
    Tap("Sheet/Order");
    play.UntilCalm();
    EXPECT_EQ(levels().size(), 7u);
    choose("青", "OK");
    // Without this an empty list would pass, as the loop below would have nothing to check.
    ASSERT_FALSE(levels().empty());
    for (const FriendCell* row : list.GetAllInChildren<FriendCell>(false))
        EXPECT_EQ(row->GetElement(), Element::Blue);
}

TEST_F(SortieScreens, ARestrictedStageRefusesAPartyWithAStranger) {
    AtServer([](server::Call& call) {
        // Puts a newly given card into the third pair of party 1, one that the stage does not
        // admit. Party 2 is left alone and stays fit to enter, so the server's rule is seen both
        // to refuse and to allow.
        server::Decks::Of(*call.player).all[0].pairs[2].card =
            server::Give(call, server::Item{ItemCategory::Card, 300080}).cards.at(0).after.id;
        const auto stage = MasterDataStore::GetStageData(RestrictedStage, true);
        EXPECT_THROW(server::RequireEntry(call, *stage, 1), server::Refusal);
        EXPECT_NO_THROW(server::RequireEntry(call, *stage, 2));
    });
    Select(RestrictedStage);
    OpenParties();
    Tap("Refused");
    play.See("出撃制限の条件を満たしていません");
    play.Press("とじる");
    Tap("Sheet/Restriction");
    Tap("Shade/cancel");
    // The screen has to judge each party by itself: the next one gets its Attack button back.
    Tap("Decks/Next");
    Tap("Sheet/Attack");
    play.See("+0");
    play.UntilCalm();
}

TEST_F(SortieScreens, AFailedCallLeavesAWayOn) {
    ExpectErrors("");
    Select(FirstStage);
    // Fails while the screen is loading, which has to end in an offer to load again and not in an
    // empty page.
    play.server.Break("GET /my/accessories", {.status = 500, .times = 1});
    N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::Story_Deck);
    Tap("Shade/ok");
    Tap("Reload");
    // Fails after Attack is tapped. The button has to work again afterwards, or the player would
    // be stuck on this screen.
    play.server.Break("GET /check_battle_tokens", {.status = 500, .times = 1});
    Tap("Sheet/Attack");
    Tap("Shade/ok");
    Tap("Sheet/Attack");
    play.See("このパーティで出撃しますか？");
}

TEST_F(SortieScreens, TheEndOfACampaignTakesTheQuestionBack) {
    Select(FirstStage,
           [](StageData& stage) { stage.stage_by_level_end_at = N7::Utils::TimeUtil::UtcNow() + 1000; });
    UserManager::IData().IsLevelEffect = 1;
    OpenParties();
    // A reference to the label's own text, so the comparisons further down see what it says at
    // that moment.
    const auto& price = engine::Find<DeckSelectPreparePage>()->staminaReduceLabel->text;
    EXPECT_EQ(price, "0");
    Tap("Sheet/Attack");
    play.See("このパーティで出撃しますか？");
    // The campaign ends while the question is open. It was asked at a price of 0, so it has to
    // vanish when the price becomes 5; otherwise the player would agree to one price and pay
    // another.
    play.Later(1000);
    play.Until([&] { return price == "5" && !play::Sees("このパーティで出撃しますか？"); });
    Tap("Sheet/Attack");
    play.See("このパーティで出撃しますか？");
}

TEST_F(SortieScreens, AnUnfinishedBattleIsAskedAboutAndMissingStaminaCanBeBought) {
    AtServer([](server::Call& call) {
        // Takes all the stamina there is, and the items that would refill it, so that points are
        // the only way left. The header is read again below because the client knows nothing of
        // either.
        server::PayStamina(call, call.player->StaminaAt(call.now));
        call.player->items.erase(ItemCategory::StaminaItem);
    });
    HeaderManager::Instance()->LoadData();
    // Holds for two checks, one for each answer in the loop. Later checks reach the server itself,
    // which knows of no unfinished battle.
    play.server.Break("GET /check_battle_tokens", {.times = 2, .reply = R"({"is_token":true})"});
    Select(FirstStage);
    OpenParties();
    for (const char* answer : {"キャンセル", "出撃する"}) {
        Tap("Sheet/Attack");
        play.See("途中で終わったバトル");
        play.Press(answer);
    }
    play.Press("回復する");
    play.Press("OK");
    Tap("CloseShop");
    Tap("Sheet/Attack");
    play.See("このパーティで出撃しますか？");
}

TEST_F(SortieScreens, WhoPaidForABattleThatNeverBeganSetsOutAgainWithoutStamina) {
    constexpr int64_t DailyStage = 9020101;
    for (const int64_t stage : {FirstStage, DailyStage}) {
        Select(stage);
        AtServer([&](server::Call& call) {
            // Leaves just the price of one start, so the second one below can only succeed if it
            // is free. The daily stage has a stamina of its own, counted as what has been used of
            // a limit: using the limit less the price leaves the same.
            const int32_t price = MasterDataStore::GetStageData(stage, true)->stamina_usage;
            if (stage == DailyStage)
                server::PayWeekdayStamina(call, server::Player::weekdayStaminaLimit - price);
            else
                server::PayStamina(call, call.player->StaminaAt(call.now) - price);
        });
        HeaderManager::Instance()->LoadData();
        SortieRecord::ChooseStories(false);
        OpenParties();
        const std::string tree = stage == DailyStage ? "/special" : "";
        // The server takes the stamina and counts the battle as begun, but the client gets an
        // error and never comes to the fight.
        play.server.Break("PUT " + tree + "/stages/{id}/transactions/{id}",
                          {.status = 500, .code = "X1", .times = 1, .afterwards = true});
        Tap("Sheet/Attack");
        if (stage == DailyStage) {
            // The battle that the first round left open is still known to the server, and a new
            // start would end it.
            play.See("前のバトルはリタイアになります");
            play.Press("出撃する");
        }
        play.See("このパーティで出撃しますか？");
        play.Press("出撃する");
        play.Press("OK");
        play.Press("マップへ戻る");
        play.Scene(stage == DailyStage ? "StoryScene_Sub" : "StoryScene");  // first, no map has been read
        play.UntilCalm();

        Select(stage);
        SortieRecord::ChooseStories(false);
        OpenParties();
        Tap("Sheet/Attack");
        play.See("スタミナを使わずに、最初から挑戦できます");
        play.See("このパーティで出撃しますか？");
        // The price was paid at the failed start, so this one costs nothing.
        play.Expect("Price/Value", "0");
        play.Press("出撃する");
        play.Scene("BattleMainScene");
        // Leaves without finishing, which is what the next round of the loop is asked about.
        N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home);
        play.Scene("HomeScene");
        play.UntilCalm();
    }
}

TEST_F(SortieScreens, StoriesThatNobodyHasSeenAreNewInTheAlbum) {
    const std::string opening = "ss001_m002_a", closing = "ss001_m002_b";
    Select(FirstStage);
    OpenParties();
    // Turns the stories off. They are skipped on the way to the battle and both are put aside for
    // later, the closing one too.
    Tap("Board/Story");
    Tap("Sheet/Attack");
    play.Press("出撃する");
    play.Scene("BattleMainScene");
    EXPECT_TRUE(StoriesForLater::Has(opening));
    EXPECT_TRUE(StoriesForLater::Has(closing));

    StoriesForLater::Remove(opening);  // seen before a defeat
    // Setting out again with the same stage must not bring back a story that has been seen since.
    N7::Sortie::Departure::SetOut(true);
    EXPECT_FALSE(StoriesForLater::Has(opening));
    // What has been seen is kept for each player, so under another code the same story counts as
    // unseen.
    N7::LocalData::UserGameData::Instance().UserCode = "another player";
    N7::Sortie::Departure::SetOut(true);
    EXPECT_TRUE(StoriesForLater::Has(opening));
}

TEST_F(SortieScreens, AFriendBringsHisSkillAndHisPointsAndFamiliarityStrengthens) {
    AtServer([](server::Call& call) { call.player->Part<server::Friends>().codes = {"010000012"}; });
    Select(FirstStage);
    OpenSupporters();
    Tap("Supporter1");
    play.UntilReachable("Formation");
    AtServer([](server::Call& call) {
        server::Deck& deck = server::Decks::Of(*call.player).all[0];
        deck.pairs[0].supporter = 4;  // character 5 behind character 1
        call.player->Part<server::Familiarities>().Between(1, 5).rank = 5;
        server::Sortie sortie{.choice = {.stage_id = FirstStage,
                                         .using_deck_id = 1,
                                         .supporting_deck_card_id = DataStore::TheBattleData().supporterId},
                              .encounter = server::Stages::Draw(FirstStage, call.game.dice)};
        // A reference into the sortie, not a copy: what OnSortie::Run does to the party can be
        // read here afterwards. The strength before it has to be noted first.
        BattleDeck& party = sortie.encounter.setUp.deck = server::PartyOf(Describe(*call.player, deck));
        const int32_t hp = party.cards[0]->hp;
        server::OnSortie::Run(call, sortie);
        // Rank 5 adds three percent, so 1,000 would become 1,030. The tolerance of 1 leaves room
        // for rounding to whole points.
        EXPECT_NEAR(party.cards[0]->hp, hp * 1.03, 1);
        EXPECT_TRUE(party.friend_leader_skill);
        EXPECT_EQ(sortie.encounter.setUp.brave_systems.size(), 2u);

        const auto told = server::Clear(call, {.sortie = sortie}).battle_result;
        EXPECT_EQ(told->user->friend_point - told->user->before_friend_point, 20);
        EXPECT_EQ(told->user->t_point - told->user->before_t_point,
                  2 * server::ExchangePointsFor(call, FirstStage));
        // He is a friend already, so he cannot be asked again.
        EXPECT_FALSE(told->supporters.at(0).requestable);
    });
}
