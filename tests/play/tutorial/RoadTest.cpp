/*
 * Sends a simulated player down the tutorial, either from a stored step or as a newcomer, and
 * checks where he ends up on screen and on the server. A test usually builds a Tutee, lays faults
 * on its server, logs in and follows the pointers until a condition holds. Then it compares the
 * presses, logins and call counts with the progress, cards and money that the server has stored. A
 * login count of 1 means that trouble was overcome on the spot, and a higher one that he had to
 * start again. Later tests change the server's tutorial setting midway, so that he is let off
 * while on the road.
 */
#include <gmock/gmock.h>

#include <random>

#include "assets/Conductor.h"
#include "data/player/UserManager.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Text.h"
#include "network/APIClient.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "server/Items.h"
#include "server/decks/Decks.h"
#include "server/presents/Presents.h"
#include "tests/Errors.h"
#include "tests/play/tutorial/Tutee.h"
#include "ui/tutorial/TutorialData.h"

using N7::Tutorial::TutorialData;
using pemmit::Network::APIClient;
using testing::ElementsAre;
using Root = Tutee::Root;
using State = Tutee::State;

namespace {

constexpr const char* Report = "PUT /my/tutorial_progress";

// One row of the table below: the stored step he starts with, the scene that must follow his
// login, and the first pointer that he must press there.
struct Stop {
    int step;
    const char* scene;
    const char* firstPointer;
};

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of Stop.
// Without it a failing case would be shown as raw bytes. The step alone is enough, as no two rows
// share one.
void PrintTo(const Stop& stop, std::ostream* out) {
    *out << stop.step;
}

class Resumed : public testing::TestWithParam<Stop> {};

TEST_P(Resumed, HeGoesOnFromTheScreenOfHisStepToTheEnd) {
    Tutee tutee(GetParam().step);
    tutee.LogIn();
    tutee.Scene(GetParam().scene);
    tutee.FollowToTheEnd();
    // at() throws if he pressed nothing at all, which fails the case instead of reading past the
    // end.
    EXPECT_EQ(tutee.pressed.at(0), GetParam().firstPointer);
    EXPECT_EQ(tutee.logins, 1);
    EXPECT_EQ(tutee.Stored().tutorial, 1000);
}

// Neighbouring steps may lead to the same place: 800 and 810 both open GachaScene with
// PlayButton(Clone) as the first press, so someone who left between them meets the same pointer
// again.
INSTANTIATE_TEST_SUITE_P(Tutorial, Resumed,
                         testing::ValuesIn(std::vector<Stop>{{200, "ScenarioViewScene", "Card"},
                                                             {400, "BattleMainScene", "Card"},
                                                             {421, "BattleTerminatorScene", "Card"},
                                                             {422, "HomeScene", "Card"},
                                                             {500, "HomeScene", "Card"},
                                                             {600, "CardScene", "Enhancement"},
                                                             {610, "CardScene", "Enhancement"},
                                                             {700, "CardScene", "Evolution"},
                                                             {710, "CardScene", "Evolution"},
                                                             {800, "GachaScene", "PlayButton(Clone)"},
                                                             {810, "GachaScene", "PlayButton(Clone)"},
                                                             {900, "CardScene", "Deck"},
                                                             {910, "CardScene", "Deck"},
                                                             {911, "StoryScene", "Chapter1"}}));

TEST(Tutorial, HeGetsToTheEndThoughEachCallFailsOnce) {
    ExpectErrors("500");
    Tutee tutee(422);
    tutee.LogIn();
    // The list has to match what the client really asks for on the way from step 422. An entry
    // that it no longer calls fails the count at the end.
    const char* calls[] = {"GET /my/badge",
                           "GET /banners",
                           "GET /my/accessories",
                           "GET /my/club_working/orders",
                           "GET /my/cards",
                           "GET /cards/event_bonus_cards",
                           "GET /cards/event_bonus_character_cards",
                           "GET /my/billing_point",
                           "GET /gachas",
                           "GET /select_gachas/select_gacha_cards",
                           "POST /click_counts/update_click_counts",
                           "GET /my/character_familiarities",
                           "GET /my/chapters",
                           "GET /special/chapters",
                           "GET /my/chapters/1/episodes",
                           "GET /my/chapters/1/episodes/101/stages",
                           "GET /billing_point_shop",
                           "GET /my/decks",
                           "GET /my/evolution_items",
                           "GET /my/stamina_items/",
                           "GET /my/enhancement_items"};
    // Laid only after the first login, so that the single failure of each call is met on the road
    // from StartScene and not used up before it.
    for (const char* call : calls)
        tutee.server.Break(call, {.status = 500, .times = 1});
    tutee.Open("StartScene");
    tutee.FollowToTheEnd();
    // Without this, a fault that was never met would let the test pass without having tried
    // anything.
    for (const char* call : calls)
        EXPECT_GE(tutee.server.Count(call), 1) << call;
    // A lower bound, since several of the 21 failures may fall together before he logs in again.
    EXPECT_GT(tutee.logins, 10);
}

// A kind of trouble that is laid on every call in the test's list; the name only labels the case
// in the output.
struct Mishap {
    const char* name;
    server::Fault fault;
};

void PrintTo(const Mishap& mishap, std::ostream* out) {
    *out << mishap.name;
}

class Newcomer : public testing::TestWithParam<Mishap> {};

// The Tutee gets no step here, so he begins as someone unknown to the server and has to register,
// agree to the terms and choose a name first.
TEST_P(Newcomer, GetsThroughTermsNameAndDownloadToTheBattleThoughEachCallFailsOnce) {
    ExpectErrors("500");
    Tutee tutee;
    // Must stay below the delay of 3 in the "late" case. With a timeout of 3 or more those replies
    // could still arrive in time and nothing would fail.
    APIClient::Instance()->timeoutSec = 2;
    const char* calls[] = {"POST /sessions",
                           "GET /my/tutorial_progress",
                           "GET /my/regulation_version",
                           "PUT /my/regulation_version",
                           Report,
                           "PUT /my/profile",
                           "GET /resource_versions/game",
                           "GET /resource_versions/scenario_common",
                           "GET /resource_versions/scenario/ss001_m001_a"};
    for (const char* call : calls)
        tutee.server.Break(call, GetParam().fault);
    // The download screen asks for the versions again, once the title has had them.
    tutee.server.Break("GET /resource_versions/game", {.times = 2});
    // Faults on one call are used up in the order they were laid. With a fault for one time, the
    // first request fails, the next two pass, the fourth fails and the fifth passes.
    tutee.server.Break("GET /resource_versions/game", GetParam().fault);

    // Followed in two legs, so that the test fails if he reaches the battle without having come
    // through the download screen.
    tutee.FollowUntil([] { return engine::Scenes::Find("FirstResourceDownloadScene") != nullptr; });
    tutee.FollowUntil([] { return play::Sees("しるべの樹を守ろう"); });
    for (const char* call : calls)
        EXPECT_GE(tutee.server.Count(call), 1) << call;
    // One failure, two passes, another failure and the pass after it make five. The late case may
    // need more, as its timeouts are retried, hence no exact number.
    EXPECT_GE(tutee.server.Count("GET /resource_versions/game"), 5);
    EXPECT_EQ(tutee.logins, 8) << "the report fails unseen, and the downloads are tried again where he is";
    // However often he had to log in again, he must still be the player registered at first. The
    // exact number of cards would also show a gift handed out twice by a repeated call.
    EXPECT_EQ(tutee.server.Count("POST /registrations"), 1);
    EXPECT_EQ(tutee.Stored().nickname, "はるか");
    EXPECT_EQ(tutee.Stored().tutorial, 400);
    EXPECT_EQ(tutee.Stored().cards.size(), 4u);
}

// "refused" fails before the server acts, while "reply lost" fails after it has acted, so the
// repeated call meets work already done. "late" lasts for the first try and all its timeout
// retries; with one time fewer the last retry would succeed and the call as a whole would not
// fail.
INSTANTIATE_TEST_SUITE_P(
    Tutorial, Newcomer,
    testing::Values(Mishap{"refused", {.status = 500, .times = 1}},
                    Mishap{"reply lost", {.status = 500, .times = 1, .afterwards = true}},
                    Mishap{"late", {.delay = 3, .times = 1 + APIClient::DEFAULT_TIMEOUT_RETRY_LIMIT}}));

// Failed files are fetched again from the notice itself, so unlike failed calls they must not cost
// him a login.
TEST(Tutorial, ANewcomerGetsToTheBattleThoughAFileOfEachKindFailsOnce) {
    Tutee tutee;
    // The faults cover an error status, a file cut short and a file with the wrong content. Each
    // is used once, so every entry must bring up exactly one notice; the loop and the expected
    // list below both depend on their number.
    const std::pair<std::string, server::Fault> mishaps[] = {
        {"master/cards.db.compress", {.status = 503, .times = 1}},
        {"banks/battle_se.acb", {.times = 1, .cut = true}},
        {"bundles/ui/navi_001", {.times = 1, .reply = "damaged"}},
        {"banks/adv_bgm.acb", {.status = 404, .times = 1}},
        {"banks/ss001_m001_a.acb", {.times = 1, .reply = "damaged"}},
        {"bundles/scenario/ss001_m001_a", {.times = 1, .cut = true}}};
    for (const auto& [file, fault] : mishaps)
        tutee.server.Break("GET /resources/" + file, fault);

    const auto isCutOff = [] { return play::Sees("通信が切断されました"); };
    std::vector<bool> wasInStory;
    for (size_t i = 0; i < std::size(mishaps); ++i) {
        tutee.FollowUntil(isCutOff);
        wasInStory.push_back(engine::Scenes::Find("ScenarioViewScene") != nullptr);
        tutee.Press("再試行");
        // Waits for the notice to go away. Otherwise the next round would find the same one still
        // open and count it twice.
        tutee.Until([&] { return !isCutOff(); });
    }
    tutee.FollowUntil([] { return play::Sees("しるべの樹を守ろう"); });
    // One entry for each notice in the order they appeared: four before the story has opened and
    // two within ScenarioViewScene.
    EXPECT_THAT(wasInStory, ElementsAre(false, false, false, false, true, true));
    EXPECT_EQ(tutee.logins, 1);
    EXPECT_EQ(tutee.Stored().tutorial, 400);
}

TEST(Tutorial, TheHeaderNamesTheScreenThatHeIsOn) {
    Tutee tutee(600);
    std::vector<std::string> names;
    // Set before the login, so that the first screen is caught too.
    tutee.atEachGlance = [&] {
        // A title counts only while a pointer is visible, which leaves out those that pass by
        // between steps. Only repeats in a row are dropped: 道守 is listed again when he returns to
        // it from 強化.
        const engine::Node* label =
            play::FindVisible("Pointed") ? play::FindVisible("Row/Title/Name") : nullptr;
        if (label && (names.empty() || names.back() != label->Get<engine::Text>()->text))
            names.push_back(label->Get<engine::Text>()->text);
    };
    tutee.LogIn();
    tutee.FollowUntil([] { return Root::CurrentState() == State::GachaResult; });
    EXPECT_THAT(names, ElementsAre("道守", "強化", "道守", "進化", "ガチャ"));
}

TEST(Tutorial, ACardThatIsInUseSaysNothingElseInTheChoiceOfTheSupporter) {
    Tutee tutee(900);
    tutee.LogIn();
    // The absence checked next means something only at a moment when the mark for a card in use is
    // on the screen.
    tutee.FollowUntil([] { return play::Sees("使用中"); });
    EXPECT_FALSE(play::Sees("あとで"));
}

TEST(Tutorial, FailedReportsAreNotNoticedAndAfterTheLastOneHeResumesAtTheStepThatTheServerKnows) {
    ExpectErrors("500");
    Tutee tutee(710);
    // With no number of times the fault stays until Mend(), so no report gets through and the
    // stored step remains 710 while he walks on to the stage.
    tutee.server.Break(Report, {.status = 500});
    tutee.LogIn();
    tutee.FollowUntil([] { return Root::CurrentState() == State::Stage; });
    EXPECT_EQ(tutee.logins, 1);
    EXPECT_EQ(tutee.Stored().tutorial, 710);

    // The stones are needed a second time, and so is the supporter's place.
    const auto supporter = [] {
        // Read afresh at each call, because resuming has to replace the deck: the supporter is
        // card 2 before it and must not be afterwards.
        return N7::Tutorial::TutorialData::DeckData()->at(1)->cards.at(0)->support->user_card_id;
    };
    EXPECT_EQ(supporter(), 2);
    // The server stays broken for a moment longer. If it were mended at once, a report still on
    // its way could be accepted and he would have no reason to go back.
    tutee.Linger(1);
    tutee.server.Mend();
    tutee.FollowUntil([] { return engine::Scenes::Find("CardScene") != nullptr; });
    EXPECT_NE(supporter(), 2);
    EXPECT_TRUE(N7::Sound::Conductor::HasCueSheet("common_bgm"));
    tutee.FollowToTheEnd();
    // Once before he was sent back and once after, since step 710 begins with that pointer again.
    EXPECT_EQ(std::ranges::count(tutee.pressed, "Evolution"), 2);
}

TEST(Tutorial, ACallThatIsLateIsSentAgainWhereHeIs) {
    Tutee tutee(800);
    // No answer comes at all, so it is the client's own timeout that has to bring up the notice.
    tutee.server.Break("GET /gachas", {.silent = true});
    tutee.LogIn();
    tutee.Run("see タイムアウト 120");
    // Has to come before the tap on ok, which sends the call again and needs a server that
    // answers.
    tutee.server.Mend();
    tutee.Run("tap AutoTextModal/ok");
    tutee.FollowUntil([] { return Root::CurrentState() == State::GachaResult; });
    EXPECT_EQ(tutee.logins, 1);
}

TEST(Tutorial, ANewDayIsNothingToHim) {
    Tutee tutee(900);
    tutee.LogIn();
    tutee.FollowUntil([] { return Root::CurrentState() == State::Deck; });
    // 86400 seconds are one day. The date changes twice, once while he arranges the deck and once
    // at the map, and neither may bring up a message or a new login.
    tutee.Later(86400);
    tutee.FollowUntil([] { return play::FindVisible("Pointed/Chapter1") != nullptr; });
    tutee.Later(86400);
    tutee.atEachGlance = [] { EXPECT_FALSE(play::FindVisible("GenericMsgBoxOk")); };
    tutee.FollowToTheEnd();
    EXPECT_EQ(tutee.logins, 1);
}

TEST(Tutorial, WhoHasLeftAfterTheDrawCanPayForItAgain) {
    Tutee tutee(810);
    tutee.LogIn();
    tutee.FollowUntil([] { return play::FindVisible("Pointed/PlayButton(Clone)") != nullptr; });
    // He stored step 810, yet the pointer is on the draw again, so the points for it must be there
    // before he presses.
    EXPECT_EQ(*UserManager::IData().FriendPoint, 200);
}

TEST(Tutorial, TouchesBesideThePointerAndTheBackKeyChangeNothing) {
    Tutee tutee(422);
    // A fixed seed, and plain remainders instead of a distribution, give the same touches on every
    // run and platform, so a failure can be repeated.
    std::mt19937 chance(7);
    const auto anywhere = [&] {
        return engine::Vec2{static_cast<float>(chance() % 1600), static_cast<float>(chance() % 1080)};
    };
    // Touches and GraphicsAt count y from opposite edges of a screen 1080 high: a touch at y = 80
    // is looked up at 1000. Only the frontmost graphic matters, as it is the one that would take
    // the touch.
    const auto isOnPointed = [](engine::Vec2 point) {
        const auto there = engine::GraphicsAt({point.x, 1080 - point.y});
        return !there.empty() && there.front()->node->Path().find("/Pointed/") != std::string::npos;
    };
    // Also in the moments between two steps; only shows and pages may be tapped away.
    tutee.atEachGlance = [&] {
        const std::string before = tutee.Controls();
        const bool isPointing = before.find("/Pointed/") != std::string::npos;
        // The first touch is a drag and the other two are taps. A pair with either end on the
        // pointed control is skipped, since that touch would rightly move him on.
        for (int touch = 0; touch < 3; ++touch)
            if (const engine::Vec2 from = anywhere(), to = anywhere(); !isOnPointed(from) && !isOnPointed(to))
                touch == 0 ? tutee.Drag(from.x, from.y, to.x, to.y, 0.1) : tutee.Tap(from.x, from.y);
        N7::Utils::BackKeyManager::Instance()->BlockBackKey = false;  // as any screen may leave it
        tutee.Back();
        // Compared only if a pointer was up before the touches; between steps a show or page may
        // go away under them.
        if (isPointing)
            EXPECT_EQ(tutee.Controls(), before);
    };
    tutee.LogIn();
    tutee.FollowUntil([] { return Root::CurrentState() == State::Stage; });
    EXPECT_EQ(tutee.logins, 1);
    // An exact number, so that a stray touch which did a step's work, or made him repeat one,
    // would be noticed.
    EXPECT_EQ(tutee.pressed.size(), 22u);
}

TEST(Tutorial, AfterwardsHeOwnsWhatHeWasShownAndIsFree) {
    Tutee tutee(600);
    tutee.LogIn();
    tutee.FollowUntil([] { return play::FindVisible("ConfirmEnhancement") != nullptr; });
    tutee.See("4,000");  // all ten bowls
    tutee.FollowUntil([] { return Root::CurrentState() == State::Deck; });
    // Taken at the deck step, when enhancement, evolution and the draw are behind him, to be held
    // against what the server gives him at the end.
    const auto shown = TutorialData::CardData();
    const int coins = *UserManager::IData().GameCoinPoint, points = TutorialData::FriendPoint();
    tutee.FollowToTheEnd();

    server::Player owner = tutee.Stored();
    // Equal sizes come first: the loop looks up only the cards that were shown, so it would miss
    // one that the server added.
    ASSERT_EQ(owner.cards.size(), shown->size());
    for (const auto& [id, card] : *shown) {
        EXPECT_EQ(owner.cards.at(id).master_id, card->master_id);
        EXPECT_EQ(owner.cards.at(id).level, card->level);
    }
    const auto party = Describe(owner, server::Decks::Of(owner).all.front());
    for (size_t place = 0; const auto& pair : TutorialData::DeckData()->at(1)->cards) {
        EXPECT_EQ(party.cards.at(place)->user_card_id, pair->user_card_id);
        // The place moves on only in this last check, so that both checks of a round look at the
        // same pair.
        EXPECT_EQ(party.cards.at(place++)->support->user_card_id, pair->support->user_card_id);
    }
    EXPECT_EQ(owner.money, coins);
    EXPECT_EQ(owner.friendPoint, points);
    EXPECT_EQ(owner.accessories.size(), 1u);  // the evolution's
    EXPECT_EQ(owner.items[server::ItemCategory::AdventureBook].size(), 1u)
        << "the prologue, to be seen again";

    tutee.LogIn();
    tutee.Scene("HomeScene");
    tutee.Server("GET /my/buffs");
    // Closing one notice may open the next, so the screen has to settle before each look for
    // another button.
    for (tutee.UntilCalm(); play::ControlThatReads("閉じる"); tutee.UntilCalm())
        tutee.Press("閉じる");  // notices and news
    tutee.Press("プレゼント");
    tutee.See("クリア記念");
    EXPECT_GT(tutee.server.Count("GET /my/header"), 0);
}

TEST(Tutorial, WhomTheServerLetsOffAfterTheStoryGetsHomeWithOpenDoors) {
    Tutee player(200);
    player.LogIn();
    // Changed only after the login, so that he sets out as a tutee and is let off on the way.
    player.server.Change([](server::Game& game) { game.settings.tutorial = false; });
    player.FollowToTheEnd();
    player.GoHome();
    player.Press("メニュー");
    player.Scene("MenuScene");
}

// The server lets him off in its answer to the report of that step.
void ReleaseAt(Tutee& player, State step) {
    // Keeps the report open long enough to be noticed by the wait below and for the setting to
    // change before its answer.
    player.server.Break(Report, {.delay = 1.5});
    player.LogIn();
    // Both conditions are needed: the step alone could be seen before its report is sent or after
    // it was answered, and then a later report would bring the release.
    player.FollowUntil([&] { return Root::CurrentState() == step && Root::IsReporting(); });
    player.server.Change([](server::Game& game) { game.settings.tutorial = false; });
}

class Released : public testing::TestWithParam<int> {};

// The parameter is the stored step and, cast to State, also the step at whose report he is
// released.
TEST_P(Released, HeFindsOpenDoorsWhereHeIs) {
    const auto step = static_cast<State>(GetParam());
    Tutee player(GetParam());
    ReleaseAt(player, step);
    player.FollowUntil([] { return !Root::Tutee(); });
    player.Linger(2);
    // An open dialog covers the doors, and the map has none, so in both cases he has to go back
    // first.
    if (play::FindVisible("Dialogs/Shade") || step == State::Story)
        player.Back();
    if (step == State::Story)  // the map has no doors
        return player.Scene("HomeScene");
    player.UntilReachable("Doors/Menu");
    player.Run("tap Doors/Menu");
    player.Scene("MenuScene");
}

INSTANTIATE_TEST_SUITE_P(Tutorial, Released, testing::Values(500, 600, 700, 800, 810, 900, 910, 911));

TEST(Tutorial, WhoIsReleasedAmongTheTutorialsCardsSeesHisOwn) {
    Tutee player(700);
    ReleaseAt(player, State::Evolution);
    player.See("4/4");  // the tutorial shows three there
}

TEST(Tutorial, WhoIsReleasedDuringAShowSeesItsResultAndGoesOn) {
    // At these two steps a show is playing when the release arrives. It must still end in its
    // result, whose closing button differs between the two.
    for (const auto& [step, result, close] : {std::tuple(State::EnhancementResult, "強化成功", "閉じる"),
                                              std::tuple(State::EvolutionResult, "進化成功", "OK")}) {
        // Both rounds share one test body, so this tells which of them a failure belongs to.
        SCOPED_TRACE(result);
        Tutee player(static_cast<int>(step));
        ReleaseAt(player, step);
        // The release has to be in force before the result is looked for, or the test would only
        // show the ordinary course of the tutorial.
        player.Until([] { return !Root::Tutee(); });
        player.FollowUntil([&] { return play::Sees(result); });
        player.Press(close);
        player.UntilReachable("Doors/Menu");
    }
}

TEST(Tutorial, AQuickPlayerOnASlowLineGoesTheRoadOnce) {
    Tutee tutee;
    tutee.server.Break(Report, {.times = 12});
    // Twelve reports pass, and the thirteenth is carried out but never answered. He must get to
    // the end without that answer and without a second login.
    tutee.server.Break(Report, {.silent = true, .times = 1, .afterwards = true});
    tutee.server.Break("", {.delay = 4, .afterwards = true});
    tutee.FollowToTheEnd();
    EXPECT_EQ(tutee.logins, 1);
    EXPECT_EQ(tutee.Stored().tutorial, 1000);
    tutee.LogIn();
    tutee.Scene("HomeScene", 60);
    EXPECT_FALSE(Root::Tutee());
}

TEST(Tutorial, OnlyTheAnswerToTheLatestReportCounts) {
    Tutee tutee(911);
    // The server stores this report at once but holds back its answer for 10 seconds, until he has
    // finished and logged in again.
    tutee.server.Break(Report, {.delay = 10, .times = 1, .afterwards = true});
    tutee.LogIn();
    tutee.FollowToTheEnd();
    tutee.LogIn();
    tutee.Scene("HomeScene");
    // Longer than the delay of 10, so that the old answer has come in by the time of the check. It
    // must not turn him back into a tutee.
    tutee.Linger(12);
    EXPECT_FALSE(Root::Tutee());
}

TEST(Tutorial, WhoIsBeyondTheLastStepGoesHome) {
    Tutee player(1000);
    // The reply contradicts itself, calling him a tutee at the final step 1000. The step has to
    // win, as no screen of the tutorial is left for him.
    player.server.Break("GET /my/tutorial_progress", {.reply = R"({"progress":1000,"tutee":true})"});
    player.LogIn();
    player.Scene("HomeScene");
    EXPECT_FALSE(Root::Tutee());
}

TEST(Tutorial, WhoRegisteredWithoutItIsNotSentThroughItLater) {
    // Step 200 would open the story for a tutee, as in the table at the top; registered without
    // the tutorial, he must go straight home in spite of it.
    Tutee player(200, false);
    player.LogIn();
    player.Scene("HomeScene");
    EXPECT_FALSE(Root::Tutee());
}

}  // namespace
