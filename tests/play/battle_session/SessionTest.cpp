/*
 * Plays a sortie from its preparation to a victory, a retirement or a defeat that is continued,
 * and checks what the client sends and what it leaves on the disk. A test scripts the server's
 * answers and alters the set-up first, then calls Begin, which hands over the set-up as it stands
 * at that moment. Win and Lose force the outcome. For a continued battle LoseAndSave stores it,
 * TryToContinue pays for it, and a further Prepare, or a restart through StartGame and the check
 * at home, takes it up again.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/Format.h"
#include "battle/enemies/Enemy.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/session/BattleVictory.h"
#include "battle/views/plain/PlainHudView.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserGameData.h"
#include "engine/base/Content.h"
#include "engine/base/Time.h"
#include "flow/title/NewIdentity.h"
#include "screens/SceneTransfer.h"
#include "tests/FullDisk.h"
#include "tests/battle/SetUp.h"
#include "tests/data/GameServer.h"
#include "tests/play/Play.h"
#include "ui/dialogs/ModalController.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace Battle;
using engine::Json;
using N7::Data::DataStore;
using N7::Data::SortieRecord;
using Continue = BattleContinueController;
using Step = Continue::CONTINUE_STATE;

namespace {

// The 77 here and the 5 below are the ids that the fixture's server gives out, so a call reaches
// these addresses only if the client uses the id it was told.
const std::string Create = "POST /stages/10101/transactions", Update = "PUT /stages/10101/transactions/77";
const std::string Result = Update + "/result", Retire = Update + "/retire", Defeat = Update + "/defeat";
const std::string Validate = "POST /battle/transaction/validate", Open = "POST /battle/continue/transactions";
const std::string Confirm = "GET /battle/continue/transactions/5",
                  Pay = "PUT /battle/continue/transactions/5";

GameServer::Reply Ok(std::string body) {
    return {.body = std::move(body)};
}
// The code decides how the client goes on, and the message is what a dialog may show to the
// player.
GameServer::Reply Refusal(const std::string& code) {
    return {.status = 400, .body = R"({"error":{"code":")" + code + R"(","message":"だめです"}})"};
}
const GameServer::Reply Won = Ok(R"({"stage":{"master_id":10101,"finish":true},"battle_result":{}})");

// The client from the sortie to the screens after a battle, which are empty here, against a server that
// answers what the test tells it.
struct Session : testing::Test, BattleSetUp {
    // Scripts a server that agrees to everything, so that a test names only the answers that
    // differ. Several answers to one call are given in turn, and the last one is repeated. The
    // scenes must be written before the game starts, as this folder is among its content roots.
    Session() {
        for (const char* scene : {"BattleResultWinScene", "BattleResultLoseScene", "BattleTerminatorScene"})
            engine::Files::Write(folder.path / "scenes/Battle" / (scene + std::string(".xml")),
                                 "<scene name=\"" + std::string(scene) + "\"><node name=\"Empty\"/></scene>");
        server.On(Create, {Ok(R"({"transaction":{"id":77}})")});
        server.On(Validate, {Ok(R"({"validate":true})")});
        server.On(Open, {Ok(R"({"transaction":{"id":5}})")});
        server.On(Confirm, {Ok(R"({"battle_continue":true})")});
        server.On(Pay, {Ok(R"({"battle_continue":true})")});
        server.On(Defeat, {Ok("{}")});
        for (const char* story : {"GET /my/chapters", "GET /special/chapters"})
            server.On(story, {Ok("{}")});
        StartGame();
        SortieRecord::Choose(quest.stage);
        SortieRecord::ChooseParty(3);
        N7::Data::FriendPropertyData fellow;
        fellow.leader_card = engine::MakeShared<N7::Data::CardDataWithSupport>();
        fellow.leader_card->id = 4;
        SortieRecord::ChooseSupporter(engine::MakeShared<N7::Data::FriendPropertyData>(fellow));
        DataStore::StoryData().Chapters[1] = engine::MakeShared<N7::Data::ChapterNode>();
    }

    // Anew, with the files that the last run left.
    void StartGame() {
        // The old client has to be gone before the new one is built. Assigning alone would build
        // the second while the first still lives.
        play.reset();
        play = std::make_unique<Play>(folder.path / "device");
        // All of this is set anew for each client, the address of the server included.
        engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
        N7::Data::MasterDataStore::Init(false);
        pemmit::Network::APIClient::Instance()->EndPoint = server.Url();
        SetUsePlainViews(true);
    }
    // Returns when the scene has changed, not when a battle stands. Tests of failing preparations
    // stop here and look for the dialog.
    void Prepare() {
        N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene", {}, {}, false);
        play->Until([] { return !N7::Scene::SceneTransfer::SceneIsTransferring(); });
    }
    // There may be no controller yet, or still that of the battle just lost, which isLose keeps
    // from passing for the new one.
    void AwaitBattle() {
        play->Until([] {
            const auto& battle = BattleMainSceneController::GameController();
            return battle && !battle->IsWaitStartEffect && !battle->isLose;
        });
    }
    // The set-up is turned into an answer here, so later changes to quest do not reach this
    // battle.
    void Begin() {
        server.On(Update, {Ok(engine::ToJson(quest))});
        Prepare();
        AwaitBattle();
    }
    // One that the tables lack, and so its chapter.
    void BeginUnknownStage() {
        ExpectErrors("Find Error MasterQuestdata");
        quest.stage.master_id = 777;
        // The fixture has already chosen stage 10101, so the changed stage must be chosen again.
        SortieRecord::Choose(quest.stage);
        server.On("POST /stages/777/transactions", {Ok(R"({"transaction":{"id":77}})")});
        server.On("PUT /stages/777/transactions/77", {Ok(engine::ToJson(quest))});
        Prepare();
        AwaitBattle();
    }
    static BattleMainSceneController& Controller() { return *BattleMainSceneController::GameController(); }
    static void Win() {
        MessageDispatcher::SendMessage(nullptr, &Controller(), TelegramType::GameControllerSetWaveClear);
    }
    // Only empties the tree. The battle finds out as it runs on, so a caller has to wait for what
    // follows.
    static void Lose() { Controller().GlobalState->KikiHp = 0; }
    // Up to the screen that offers to go on, which saves the battle.
    void LoseAndSave() {
        Lose();
        play->Scene("BattleResultLoseScene");
        Continue::SaveContinueData(Step::NONE);
    }
    // Tells whether the battle may start.
    bool TryToContinue() {
        // Stays empty until one of the callbacks has come, which tells "no answer yet" from
        // "refused".
        std::optional<bool> paid;
        Continue::ContinueTransactionStart([&](const auto&) { paid = false; }, {}, [&] { paid = true; });
        play->Until([&] { return paid.has_value(); });
        return *paid;
    }
    void RetireByTouch() {
        play->Back();
        play->Press("リタイア");
        play->See("本当にリタイア");
        play->Run("tap GenericMsgBoxOkCancel/ok");
    }
    // Levels and boxes are won, a boss is wounded, a pair has fallen, and most of the time is used.
    void LetMuchHappen() {
        auto& battle = *Controller().GlobalState;
        play->Until([&] { return !battle.bossEnemys.empty(); });
        // The boss changes its life first and is wounded after, so that the 321 belongs to the new
        // life.
        battle.bossEnemys.at(0)->BossChangeStatus();
        battle.bossEnemys.at(0)->currentHp = 321;
        for (const auto& [box, id] : {std::pair{1, "w0"}, {2, "w1"}}) {
            battle.DestroyedEnemyIds.push_back(id);
            Controller().AddBox(box);
        }
        for (const auto& [pairId, level] : {std::pair{0, 4}, {2, 3}}) {
            PlayerPair& pair = *Controller().playerManager->FindPair(pairId);
            while (pair.BattleLevel < level)
                pair.LevelUp(false, true);
            // Pair 0 ends at level 4 with 40, pair 2 at level 3 with 30.
            pair.Exp = 10 * level;
        }
        auto& log = BattlePrepareController::battleLog().pairLog[0];
        log.skillCount = 2;
        log.maxSkillDamage = 900;
        Controller().playerManager->FindPair(2)->SetCurrentHp(0);
        GameTime::SetBattleWaveTime(70);
        // The fallen pair is no longer found once it waits to be reborn, and Standing then reads
        // it from there.
        play->Until([] { return !Controller().playerManager->FindPair(2); });
    }
    // Puts waiting and standing pairs into one map by their id, so the text does not depend on the
    // order of either list. Pair 0 reads " level 4 and 40" after LetMuchHappen.
    static std::string Standing() {
        const auto& battle = *Controller().GlobalState;
        const Enemy& boss = *battle.bossEnemys.at(0);
        std::map<int, std::string> pairs;
        for (const auto& waiting : battle.rebornPairs)
            pairs[waiting.pairId] = Format(" level {0} and {1}", waiting.battleLevel, waiting.exp);
        for (const auto& pair : Controller().playerManager->AllPairs())
            pairs[pair->PairId] = Format(" level {0} and {1}", pair->BattleLevel, pair->Exp);
        return Format("boss {0} in life {1}, boxes {2} {3},", boss.currentHp, boss.bossIndex,
                      Controller().GetSilverBoxCount, Controller().GetGoldBoxCount) +
               pairs[0] + pairs[1] + pairs[2];
    }
    // Reads the first such call; later ones need All.
    Json Sent(const std::string& call) { return engine::FromJson<Json>(server.All(call).at(0).body); }
    // True while either file is left, so its negation means that both are gone.
    static bool HasFiles() {
        return std::filesystem::exists(Continue::GetContinueDataPath()) ||
               std::filesystem::exists(Continue::GetQuestDataPath());
    }

    TempFolder folder;
    GameServer server;
    // Declared last and so destroyed first, while the folder and the server that the client uses
    // still exist.
    std::unique_ptr<Play> play;
};

}  // namespace

TEST_F(Session, AVictoryIsReportedUntilTheServerTakesIt) {
    AddCard(100020).friend_type = FriendType::FRIEND;
    AddCard(100040);
    // Three ways to fail before the success: a refusal, an answer without a result, and an error
    // of the server.
    server.On(Result, {Refusal("A9999"), Ok("{}"), {.status = 500, .body = R"({"trace":1})"}, Won});
    SortieRecord::SetOutAgain();
    Begin();
    EXPECT_TRUE(Sent(Create)["transaction"]["no_friend"].Bool());
    // Card 12 belongs to the friend's pair. Though its 99 is the highest, the report leaves it out
    // and names card 13, with 6, as the best. In the victory the friend's character comes last.
    Controller().GlobalState->GetExpCounts = {{11, 5}, {12, 99}, {13, 6}};
    // The report must name each enemy once, in the order of the first kills: b, a, b becomes b, a.
    Controller().GlobalState->DestroyedEnemyIds = {"b", "a", "b"};
    // The pair falls at level 3, and the report must still give rank 3 for it, taken from those
    // that wait to be reborn.
    Controller().playerManager->FindPair(2)->RestoreLevel(3, 0);
    Controller().playerManager->FindPair(2)->SetCurrentHp(0);
    play->Until([] { return !Controller().GlobalState->rebornPairs.empty(); });

    Win();
    play->See("A9999");
    play->Press("再試行");
    for (const size_t sent : {2, 3}) {
        // Waits for the report of this round, so that the message seen next is its own and not the
        // one before.
        play->Until([&] { return server.All(Result).size() == sent; });
        play->See("エラーが発生しました。");
        play->Wait(0.6);
        play->Tap(980, 640);  // whoever taps on is heard
    }
    play->Scene("BattleResultWinScene");

    const auto reports = server.All(Result);
    ASSERT_EQ(reports.size(), 4);
    // A repeated report is the same to the letter, even though time has passed since the first.
    EXPECT_EQ(reports[0].body, reports[3].body);
    EXPECT_EQ(engine::ToJson(Sent(Result)["battle_result"]),
              R"({"destroyed_wave_timeline_ids":["b","a"],"finished_score_scenario":true,)"
              R"("finished_score_speed":true,"finished_score_no_injury":false,"mvp_deck_card_id":13,)"
              R"("deck_cards":[{"id":13,"rank":3},{"id":11,"rank":1}]})");
    const BattleVictory& victory = *BattlePrepareController::victory();
    EXPECT_EQ(
        std::tuple(victory.mvpCharaId, victory.secondCharaId, victory.thirdCharaId, victory.fourthCharaId),
        std::tuple(4, 1, 0, 2));
    EXPECT_TRUE(DataStore::StoryResultData()->stage->finish);
}

TEST_F(Session, AnEventIsFoughtAtItsOwnAddressesAndAPreparationWithoutAnswerIsTriedAgain) {
    const std::string create = "POST /special/stages/10101/transactions";
    const std::string update = "PUT /special/stages/10101/transactions/77";
    server.On(create, {Ok(R"({"transaction":{"id":77}})")});
    server.On(update, {Ok(engine::ToJson(quest))});
    server.On(update + "/result", {Won});
    quest.stage.clientEventFlag = quest.stage.no_friend = true;
    // Chosen again because the flags were set after the fixture's choice.
    SortieRecord::Choose(quest.stage);
    SortieRecord::ChooseParty(3);
    // Nothing listens here, so the preparation fails without an answer. The real server must be
    // back before the retry is pressed.
    pemmit::Network::APIClient::Instance()->EndPoint = "http://127.0.0.1:1";
    Prepare();
    play->See("電波状況");
    pemmit::Network::APIClient::Instance()->EndPoint = server.Url();
    play->Press("再試行");
    AwaitBattle();
    EXPECT_TRUE(Sent(create)["transaction"]["no_friend"].Bool());

    Win();
    play->Scene("BattleResultWinScene");
    // The server's answer carries no such flag, so the client has to take it over from the stage
    // that was chosen.
    EXPECT_TRUE(DataStore::StoryResultData()->stage->clientEventFlag);
}

TEST_F(Session, APreparationThatIsRefusedLeadsBack) {
    // Begin is not used here, as it would wait for a battle that never starts.
    server.On(Create, {Refusal("A1201")});
    Prepare();
    play->Press("OK");
    play->Press("マップへ戻る");
    play->Scene("BattleTerminatorScene");
}

TEST_F(Session, APauseHoldsTheBattleAndGivesItsSpeedBack) {
    Begin();
    Controller().ToggleGameSpeed();
    // The first round goes on by the button, the second by the back key.
    for (const bool byKey : {false, true}) {
        play->Back();
        const float before = GameTime::BattleTime();
        play->Linger(2);
        EXPECT_EQ(GameTime::BattleTime(), before);
        byKey ? play->Back() : play->Press("再開");
        play->Until([] { return !GameTime::IsStopped(); }, 2);
        // The speed chosen before the pause, not the plain 1.
        EXPECT_EQ(engine::Time::scale, 1.5f);
        // Keeps the Back of the next round from being taken together with this one.
        play->OutwaitDoubleTap();
    }
}

TEST_F(Session, RetiringLeavesAlsoWhenTheServerHasEndedTheBattleAlready) {
    server.On(Retire, {Refusal("A1224")});
    Begin();
    RetireByTouch();
    // A second request while the first is under way; the count below allows only one to be sent.
    Controller().GiveUp();
    play->Scene("BattleTerminatorScene");
    EXPECT_EQ(server.All(Retire).size(), 1);
    // Nothing may be left that could be continued after a retirement.
    EXPECT_FALSE(BattlePrepareController::continueData());
    EXPECT_EQ(engine::Time::scale, 1);
}

TEST_F(Session, AfterAFailedRetirementAVictoryThatCameMeanwhileCounts) {
    server.On(Retire, {Refusal("A9999")});
    server.On(Result, {Won});
    Begin();
    Controller().GiveUp();
    // The victory arrives while the retirement is still unanswered. It is held back until the
    // refusal has been read and the pause is left, and then it counts.
    Win();
    EXPECT_FALSE(Controller().IsCleared());
    play->See("だめです");
    EXPECT_TRUE(GameTime::IsStopped());
    play->Press("OK");
    play->Press("再開");
    play->Scene("BattleResultWinScene");
}

TEST_F(Session, APauseWhoseChapterIsUnknownStillLeadsOnAndOut) {
    BeginUnknownStage();
    server.On("PUT /stages/777/transactions/77/retire", {Ok("{}")});
    // Without a known chapter the pause goes straight to the question about retiring. Its cancel
    // must let the battle run on, and its ok must lead out.
    play->Back();
    play->See("本当にリタイア");
    play->Run("tap GenericMsgBoxOkCancel/cancel");
    // Both are checked, because a battle that is no longer stopped would still stand at a time
    // scale of 0.
    play->Until([] { return !GameTime::IsStopped() && engine::Time::scale > 0; }, 2);
    play->OutwaitDoubleTap();
    play->Back();
    play->Run("tap GenericMsgBoxOkCancel/ok");
    play->Scene("BattleTerminatorScene");
}

TEST_F(Session, APreparationWithoutASetUpLeadsBackAndAnUnknownStageIsFoughtAndContinued) {
    // The transaction is created, but the answer that should hold the battle is empty.
    server.On(Update, {Ok("{}")});
    Prepare();
    play->Press("OK");
    play->Press("マップへ戻る");
    play->Scene("BattleTerminatorScene");

    BeginUnknownStage();
    LoseAndSave();
    ASSERT_TRUE(TryToContinue());
    Prepare();
    AwaitBattle();
}

TEST_F(Session, ADefeatThatCouldNotBeValidatedMayStillBeContinued) {
    server.On(Validate, {Refusal("A9999"), {.status = 500}, Ok(R"({"validate":true})")});
    Begin();
    Lose();
    // Each press waits for its own attempt, the first refused and the second failing on the
    // server. The third is accepted.
    for (const size_t sent : {1, 2}) {
        play->Until([&] { return server.All(Validate).size() == sent; });
        play->Press("再試行");
    }
    play->Scene("BattleResultLoseScene");
    EXPECT_EQ(server.All(Validate).at(2).body, R"({"type":"story","stage_transaction_id":77})");
    // A defeat must not be sent while the battle can still be continued.
    EXPECT_TRUE(server.All(Defeat).empty()) << "which would end the battle";
    Continue::SaveContinueData(Step::NONE);
    EXPECT_TRUE(TryToContinue());
}

TEST_F(Session, ADefeatInABattleThatHasEndedIsSentAndLeadsOutOfIt) {
    server.On(Validate, {Refusal("A2803"), Ok(R"({"validate":false})")});
    server.On(Defeat, {Refusal("A9999")});
    for (int battle = 0; battle < 2; ++battle) {
        // Both battles run in one client, so the second starts with no history and with its stage
        // chosen anew.
        N7::Scene::SceneTransfer::ClearHistory();
        SortieRecord::Choose(quest.stage);
        Begin();
        Lose();
        play->See("すでに終了");
        // The count runs over both battles: the refusal in the first sends a defeat, and the
        // second, whose validation says false, must not have added one.
        EXPECT_EQ(server.All(Defeat).size(), 1);
        play->Press("OK");
        play->Scene("BattleTerminatorScene");
    }
}

TEST_F(Session, ABattleThatWasLostPaidForAndKilledGoesOnAndIsReportedLikeAnyOther) {
    AddCard(100020);
    AddCard(100040);
    BossComesAfter(0);
    Boss().statuses[0].enemy->move_speed = 0;
    // A second life for the boss, which BossChangeStatus in LetMuchHappen moves on to. It is
    // copied after the speed is set to 0.
    Boss().statuses.push_back(Boss().statuses[0]);
    for (const int64_t box : {1, 2, 2})
        AddEntry(999, 0).drop_box_type = box;
    server.On(Result, {Won});

    std::vector<std::string> reports;
    // The same battle twice, first lost, paid for and resumed after a restart, then without
    // interruption. The two reports must be equal.
    for (const bool isInterrupted : {true, false}) {
        Begin();
        LetMuchHappen();
        const std::string before = Standing();
        if (isInterrupted) {
            LoseAndSave();
            ASSERT_TRUE(TryToContinue());
            StartGame();
            play->Open("Debug/Controls");
            // After the restart the confirmation is refused with this code, which the client must
            // take as paid: it resumes the battle and does not pay again.
            server.On(Confirm, {Refusal("A2704")});
            Continue::HomeContinueCheck(
                {}, {}, [] { N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene"); });
            play->Press("はい");
            AwaitBattle();
            // The battle goes on under its old transaction, so no second one is created.
            EXPECT_EQ(server.All(Create).size(), 1);
            EXPECT_EQ(server.All(Pay).size(), 1);
            EXPECT_EQ(DataStore::TheBattleData().transactionId, 77);
            EXPECT_EQ(Controller().SkillPoint(), 100);
            EXPECT_EQ(Standing(), before);
        }

        // In both runs the fallen pair has to be back before the victory, or the reports would
        // differ by chance.
        play->Until([] { return Controller().GlobalState->rebornPairs.empty(); });
        // LetMuchHappen set 70, so the clock is past 130 and the goal for speed is missed. A
        // resumed battle that had started its clock anew would stand at about 60.
        GameTime::SetBattleWaveTime(GameTime::BattleWaveTime() + 60);
        Controller().GlobalState->GetExpCounts = {{11, 5}, {12, 9}, {13, 6}};
        Controller().GlobalState->DestroyedEnemyIds.push_back("w2");
        Win();
        play->Scene("BattleResultWinScene");
        EXPECT_FALSE(HasFiles());
        // The report of the first run is still in the server's list, so the newest is taken.
        const Json report = engine::FromJson<Json>(server.All(Result).back().body);
        reports.push_back(engine::ToJson(report["battle_result"]) +
                          engine::ToJson(report["battle_log"]["pairLog"]));
    }
    EXPECT_EQ(reports[0], reports[1]);
    EXPECT_THAT(reports[1],
                testing::HasSubstr(R"("finished_score_speed":false,"finished_score_no_injury":false)"));
}

TEST_F(Session, AnEventThatWasContinuedComesBackAsAnEvent) {
    const std::string update = "PUT /special/stages/10101/transactions/77";
    server.On("POST /special/stages/10101/transactions", {Ok(R"({"transaction":{"id":77}})")});
    server.On(update, {Ok(engine::ToJson(quest))});
    server.On(update + "/result", {Won});
    // All three flags are set, as stage, episode and chapter must each come back with their own.
    quest.stage.clientEventFlag = quest.episode.clientEventFlag = quest.chapter.clientEventFlag = true;
    SortieRecord::Choose(quest.stage, quest.episode, quest.chapter);
    Prepare();
    AwaitBattle();
    LoseAndSave();
    ASSERT_TRUE(TryToContinue());
    Prepare();
    AwaitBattle();

    Win();
    play->Scene("BattleResultWinScene");
    // The answer to the report carries no flags, so these come from what was stored with the
    // battle.
    const auto result = DataStore::StoryResultData();
    EXPECT_TRUE(result->stage->clientEventFlag);
    EXPECT_TRUE(result->episode.clientEventFlag);
    EXPECT_TRUE(result->chapter.clientEventFlag) << "or the map can't find the chapter's row";
}

TEST_F(Session, ABattleThatHasEndedElsewhereIsForgottenWithoutAWord) {
    // Restarts the client with the stored battle and expects it to be dropped. The linger gives a
    // late dialog time to appear before the check that there is none.
    const auto comeHome = [&] {
        StartGame();
        play->Open("Debug/Controls");
        Continue::HomeContinueCheck({}, {}, [] { ADD_FAILURE() << "there is nothing to resume"; });
        play->Until([] { return !HasFiles(); });
        play->Linger(1);
        EXPECT_TRUE(ModalController::Instance()->IsEmpty());
        EXPECT_FALSE(Continue::IsContinueData());
    };
    Begin();
    LoseAndSave();
    ASSERT_TRUE(TryToContinue());
    // The payment went through, yet at home the server says that this battle can't be continued.
    server.On(Confirm, {Ok(R"({"battle_continue":false})")});
    comeHome();

    // It has ended before its payment was opened.
    SortieRecord::Choose(quest.stage);
    Begin();
    LoseAndSave();
    // The error answers the attempt below, and the refusal answers the one that the client makes
    // at home. The step saved in between says that the payment was being opened.
    server.On(Open, {{.status = 500}, Refusal("A1224")});
    EXPECT_FALSE(TryToContinue());
    Continue::SaveContinueData(Step::TRANSACTION_SEND);
    comeHome();
}

TEST_F(Session, AnotherAccountBeginsTheStageThatItChooses) {
    ExpectErrors("Check2");
    Begin();
    LoseAndSave();
    ASSERT_TRUE(TryToContinue());
    Prepare();
    AwaitBattle();
    // Makes sure that a resumed battle is in memory as well, before the account changes.
    ASSERT_TRUE(Continue::Resumed());
    TakeIdentity(std::string(64, 'c'), "another");
    SortieRecord::Choose(quest.stage);
    Prepare();
    AwaitBattle();
    // One transaction for the first account and one for the second; the resumed battle needed
    // none.
    EXPECT_EQ(server.All(Create).size(), 2);
    EXPECT_FALSE(Continue::Resumed());
    EXPECT_FALSE(HasFiles());
}

TEST_F(Session, APaymentThatFailedIsFinishedNotOpenedAgain) {
    // The first attempt fails at the confirmation and the second at the payment, which answers
    // false. The third passes both, and the transaction opened by the first serves all three.
    server.On(Confirm, {Refusal("A9999"), Ok(R"({"battle_continue":true})")});
    server.On(Pay, {Ok(R"({"battle_continue":false})"), Ok(R"({"battle_continue":true})")});
    Begin();
    LoseAndSave();
    EXPECT_FALSE(TryToContinue());
    EXPECT_FALSE(TryToContinue());
    EXPECT_TRUE(TryToContinue());
    EXPECT_EQ(server.All(Open).size(), 1);

    Prepare();
    AwaitBattle();
    LoseAndSave();
    EXPECT_TRUE(TryToContinue());
    // A battle that is lost again is a new payment, so here a second one is opened.
    EXPECT_EQ(server.All(Open).size(), 2);
}

TEST_F(Session, ABattleForWhichTheDiskHasNoRoomIsPaidOnceThereIsSome) {
    ExpectErrors("暗号化失敗");
    Begin();
    {
        // The disk is full only within these braces.
        const FullDisk disk;
        LoseAndSave();
        EXPECT_FALSE(TryToContinue());
    }
    // Nothing may be opened, let alone paid, while the battle can't be stored. The next attempt
    // succeeds without another defeat, so the battle is stored from memory.
    EXPECT_TRUE(server.All(Open).empty());
    ASSERT_TRUE(TryToContinue());
    EXPECT_EQ(server.All(Pay).size(), 1);
    Prepare();
    AwaitBattle();
    EXPECT_TRUE(Continue::Resumed());
    EXPECT_EQ(server.All(Create).size(), 1);
}

TEST_F(Session, ASortieDoesNotResumeABattleWhosePaymentWasNeverOpened) {
    server.On(Open, {Refusal("A9999")});
    Begin();
    LoseAndSave();
    EXPECT_FALSE(TryToContinue());

    Prepare();
    AwaitBattle();
    // The sortie begins a new transaction and clears away the stored battle, for which nothing was
    // paid.
    EXPECT_EQ(server.All(Create).size(), 2);
    EXPECT_FALSE(Continue::Resumed());
    EXPECT_FALSE(HasFiles());
}

TEST_F(Session, ASortieResumesABattleWhosePaymentFailedOnlyIfItHasGoneThrough) {
    server.On(Pay, {{.status = 500}});
    // The first answer to the confirmation serves the attempt to pay, which then fails. The
    // second, given by the caller, is what the following sortie is told.
    const auto fail = [&](GameServer::Reply answer) {
        Begin();
        LoseAndSave();
        server.On(Confirm, {Ok(R"({"battle_continue":true})"), std::move(answer)});
        EXPECT_FALSE(TryToContinue());
    };
    fail(Ok(R"({"battle_continue":true})"));
    Prepare();
    AwaitBattle();
    // The server still offers the payment, so it has not gone through and the sortie starts
    // afresh.
    EXPECT_EQ(server.All(Create).size(), 2);
    EXPECT_FALSE(Continue::Resumed());

    // Now the server can't say whether the payment went through. The client must neither resume
    // nor begin anew, but lead back and keep the stored battle for the next try.
    fail({.status = 500});
    Prepare();
    play->Press("OK");
    play->Press("マップへ戻る");
    play->Scene("BattleTerminatorScene");
    server.On(Confirm, {Refusal("A2704")});
    Prepare();
    AwaitBattle();
    // One for each of the two battles begun by the lambda and one for the fresh sortie between
    // them. The last sortie resumes and adds none.
    EXPECT_EQ(server.All(Create).size(), 3);
    EXPECT_TRUE(Continue::Resumed());
}

TEST_F(Session, ASnapshotThatIsUnpaidForeignOrDamagedIsDeleted) {
    for (const char* words : {"Check1", "Check2", "can't be read"})
        ExpectErrors(words);
    Begin();
    LoseAndSave();
    // A copy, from which each round restores the record and the set-up before it spoils them.
    const auto record = *BattlePrepareController::continueData();
    const std::string setUp = BattlePrepareController::questStr();
    // In turn: a battle not marked as paid, a file that can't be read, a file with the wrong
    // content, and a battle of another user. The last is not undone and so must stay last, or
    // later rounds would run under the other user.
    const std::function<void()> spoilers[]{
        [] { Continue::SaveContinueData(Step::NONE); },
        [] { engine::Files::Write(Continue::GetContinueDataPath(), "nonsense"); },
        [] {
            engine::Files::Write(Continue::GetQuestDataPath(),
                                 engine::Files::Read(Continue::GetContinueDataPath()));
        },
        [] { N7::LocalData::UserGameData::Instance().UserCode = "another"; }};

    for (const auto& spoil : spoilers) {
        BattlePrepareController::continueData() = engine::MakeShared<N7::Data::ContinueData>(record);
        BattlePrepareController::questStr() = setUp;
        Continue::SaveContinueData(Step::NONE);
        Continue::SaveContinueData(Step::CONTINUE_OK, 5);
        // Without files at this point the wait for their removal would prove nothing.
        ASSERT_TRUE(HasFiles());
        spoil();
        Continue::HomeContinueCheck({}, {}, {});
        play->Until([] { return !HasFiles(); });
    }
}

TEST_F(Session, ATuteeIsTaughtAndReportsNothing) {
    server.On("GET /my/tutorial_progress", {Ok(R"({"tutee":true,"progress":400})")});
    auto& tutorial = *N7::Tutorial::TutorialRootController::Instance();
    tutorial.ProcessGetState([](const auto&) {}, {}, {});
    // The preparation must not start before the client knows that it has a tutee.
    play->Until([&] { return tutorial.Tutee(); });
    Prepare();
    AwaitBattle();
    Controller().GlobalState->BossSpawnCount = 0;

    // Works because the fixture uses plain views; with another HUD the cast would throw.
    const auto& hud = dynamic_cast<PlainHudView&>(*Controller().battleUI);
    play->Until([&] { return hud.tutorialSteps.size() == 3; });
    // Begins at the progress that the server gave, and by the third step the battle stands still
    // with its menu locked.
    EXPECT_THAT(hud.tutorialSteps, testing::ElementsAre(400, 410, 420));
    EXPECT_TRUE(GameTime::IsStopped());
    EXPECT_TRUE(hud.menuLocked);
    Win();
    play->Scene("BattleTerminatorScene");
    EXPECT_EQ(tutorial.CurrentState(), N7::Tutorial::TutorialState::Battle1_Result);
    // Neither the start nor the victory of a lesson reaches the server.
    EXPECT_TRUE(server.All(Create).empty() && server.All(Result).empty());
}

TEST_F(Session, AMissingBundleIsTold) {
    ExpectErrors("unknown assetBundle");
    quest.enemies[0]->enemy_type = 9999;
    // Set here instead of by Begin, which would wait for a battle that can't start. Plain views
    // are turned off, as this test is about the assets of the real ones.
    server.On(Update, {Ok(engine::ToJson(quest))});
    SetUsePlainViews(false);
    Prepare();
    play->See("読み込めませんでした");
}
