/*
 * Plays the story screens against a simulated server: the chapter list, the map with its stages,
 * the notices after a victory and the way into the next sortie. Battles are not fought. Progress
 * is written straight into the server's player, and Win tells SortieRecord of a victory before the
 * map is loaded again. Such changes come before the map opens, except where the client is meant to
 * hold older data. The selected chapter, the cached position and the master tables are shared
 * state that tests also set by hand.
 */
#include <gmock/gmock.h>

#include "app/device/Platform.h"
#include "app/text/Format.h"
#include "data/api/Ask.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/QuestTransactionBattleInfo.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryProgress.h"
#include "features/quests/brave/BraveButton.h"
#include "features/quests/dialogs/StageDetailDialog.h"
#include "features/quests/event/RewardListView.h"
#include "features/quests/map/StageMap.h"
#include "features/quests/result/CombinedCards.h"
#include "features/quests/sortie/Departure.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "server/Items.h"
#include "server/quests/Advance.h"
#include "server/quests/Progress.h"
#include "tests/play/Ear.h"
#include "tests/play/Home.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using Battle::BattleResult::OwnedFormOf;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using play::FindVisible;
using play::Sees;
using testing::Contains;
using testing::EndsWith;

namespace {

constexpr int64_t RewardCard = 100040;  // for the first clear of 20203
constexpr const char* Combining = "覚醒値アップ";

class Map : public testing::Test {
protected:
    Map() { play.OpenHome(); }

    void Change(const std::function<void(server::Call&)>& change) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            change(call);
        });
    }
    // Reach fills in the stages before the given one with three stars each, and the stars passed
    // along are written afterwards so that they prevail. Reach(10103, {{10102, 2}}) leaves 3 + 2 =
    // 5 stars.
    void Reach(int64_t stage, const std::map<int64_t, int32_t>& stars = {}) {
        Change([&](server::Call& call) {
            auto& progress = call.player->Part<server::Progress>();
            progress.Reach(stage);
            for (const auto& [id, count] : stars)
                progress.stars[id] = count;
        });
    }
    // Makes the stage next wait for the given stage. The row in the loaded master tables is
    // changed itself, so whatever reads it afterwards sees the new condition.
    static void LetOpen(int64_t stage, int64_t next) {
        const auto road = MasterDataStore::GetStageReleaseData(next, false);
        const_cast<AbstractQuestReleaseMasterData&>(*road).finish_stage_id = stage;
    }
    // The first road is mastered but for its stage without a battle, which then ends it.
    void ReachAllButTheStory() {
        // Reaching the harder road fills in the whole first one, and the story's stage is then
        // taken out again.
        Reach(10111);
        Change([](server::Call& call) { call.player->Part<server::Progress>().stars.erase(10104); });
        // Stages of the same road that waited for 10104 are made to wait for 10103. Otherwise they
        // would lie behind the unread story, and it would not be the last.
        for (const auto& later : MasterDataStore::FindNextStages(10104, false))
            if (later->episode_id == 101 && later->difficulty == 0)
                LetOpen(10103, later->id);
    }
    void OpenChapters() {
        play.Tap("Doors/Story");
        play.Scene("StoryScene");
        play.Until("Chapter1");
    }
    // The chapter is chosen through the session instead of a tap, so that a chapter can be opened
    // whatever the list shows. The map is laid over the list, which is why going back leads there.
    void OpenMap(int64_t chapter, const std::string& stage) {
        OpenChapters();
        QuestSession::SelectedChapterId() = chapter;
        SceneTransfer::LoadSceneAdditive(ScenePathList::Story_Sub);
        AwaitMap(stage);
    }
    void AwaitMap(const std::string& stage) {
        play.UntilReachable(stage);
        play.UntilCalm();
    }
    // Comes back to the map as after a battle with so many stars.
    void Win(int64_t stageId, int32_t stars) {
        WinAndGoElsewhere(stageId, stars);
        ComeBack();
    }
    void WinAndGoElsewhere(int64_t stageId, int32_t stars) {
        const auto stage = DataStore::StoryData().FindStage(stageId);
        const auto row = stage->Data.MasterData();
        // Episodes are numbered from one and pages from zero, so episode 2 lies on page 1.
        const int page = MasterDataStore::GetEpisodeData(row->episode_id, true)->number - 1;
        const SelectQuestCache position{page, stageId, row->difficulty};
        QuestSession::Get().parentCache = position;
        // Records the stage as a departure would, with the position to come back to. This has to
        // precede Report, which adds the result to it.
        SortieRecord::Choose(stage->Data, {}, {}, position);
        Report(stageId, stars);
    }
    void Report(int64_t stageId, int32_t stars) {
        const auto row = MasterDataStore::GetStageData(stageId, true);
        Change([&](server::Call& call) {
            // The stars are stored before the chapter, episode and stage are described, so that
            // the reported result already contains them.
            call.player->Part<server::Progress>().stars[stageId] = stars;
            SortieRecord::Win({DescribeChapter(call, row->chapter_id), DescribeEpisode(call, row->episode_id),
                               DescribeStage(call, stageId)});
        });
    }
    static void ComeBack() { SceneTransfer::LoadSceneSingle(ScenePathList::Story_Sub, {}, {}, false); }
    // The client knows the card as it was; the server has given the duplicate. Tells the earlier potential.
    int OpenMapWithCardAtStake() {
        Reach(20203, {{20201, 1}});
        OpenMap(2, "Stage20203");
        Change([](server::Call& call) { Advance(call, 20203, 1); });
        return OwnedFormOf(RewardCard)->potential;
    }
    // Goes as far as the choice of a supporter. The sortie itself is left to the test, since what
    // stands in its way differs.
    void PrepareSortie(const std::string& stage) {
        play.Tap(stage);
        play.Press("準備する");
        play.Run("tap Supporter1");
    }
    void Refuse(const std::string& call) {
        ExpectErrors("");
        play.server.Break(call, {.status = 400, .code = "A0120", .message = "できません", .times = 1});
    }
    std::string PriceOnBoardOf(const std::string& stage) {
        play.Tap(stage);
        play.Until("StageDetailBoard");
        // The price is copied before the board is cancelled, because the text belongs to the
        // board.
        const std::string price = FindVisible("StageDetailBoard")->Get<StageDetailDialog>()->staminaUse->text;
        Answer("目標タイム", "キャンセル");
        return price;
    }
    void Answer(const std::string& words, const std::string& button = "OK") {
        play.See(words);
        play.Press(button);
        play.UntilCalm();
    }
    void ReadStory() {
        play.Scene("ScenarioViewScene");
        // A question about an unfinished battle may come before the story. Whichever appears first
        // decides whether OK has to be pressed, and the story is then skipped through its menu.
        play.Until([&] { return FindVisible("OpenMenu") || play::ControlThatReads("OK"); });
        if (!FindVisible("OpenMenu"))
            play.Press("OK");
        play.UntilReachable("OpenMenu");
        play.Tap("OpenMenu");
        play.Run("tap Menu/Skip");
        play.Scene("StoryScene_Sub");
    }
    // Of the three goals on the board, in their order: which are marked as reached.
    std::string GoalsOnBoardOf(const std::string& stage) {
        play.Tap(stage);
        play.Until("StageDetailBoard");
        std::string marks;
        // A goal shows one of two pictures, and index 1 is the reached one. The marks are joined
        // from first to last, so *-* means that the middle goal is still missing.
        for (const auto& goal : FindVisible("StageDetailBoard")->Get<StageDetailDialog>()->goals)
            marks += goal->GetIndex() == 1 ? '*' : '-';
        Answer("目標タイム", "キャンセル");
        return marks;
    }
    // What the signboard of that road reads.
    static std::string StarsOfFirstRoad(int earned) {
        // Stages of kind 0 have no battle and no stars, so they are left out of the total. Each
        // remaining stage counts three, and both numbers have at least two digits, as in 05 for 5.
        const auto hasStars = [](const auto& stage) {
            return stage->episode_id == 101 && stage->difficulty == 0 && stage->kind != 0;
        };
        const auto stages = std::ranges::count_if(MasterDataStore::GetAllStages(), hasStars);
        return Format("{0:00}/{1:00}", earned, 3 * stages);
    }
    static bool IsOpen(const std::string& button) {
        return FindVisible(button)->Get<engine::Button>()->interactable;
    }
    static std::string PictureOf(const std::string& node) {
        return FindVisible(node)->Get<engine::Image>()->sprite->name;
    }
    // Compares positions, so the walker has to have arrived. AwaitMap lets the map come to rest
    // first.
    static bool StandsOn(const std::string& stage) {
        return FindVisible("Walker")->At() == FindVisible(stage)->Get<QuestComponent>()->Position();
    }

    SettledPlay play;
};

}  // namespace

TEST_F(Map, ALockedChapterSaysWhatOpensItAndBannersGoRound) {
    OpenChapters();
    play.Tap("Chapter2");
    play.See("「消えたランタン」クリアで解放");
    // Tapping the locked chapter must not select it, or the map would open on it later.
    EXPECT_EQ(QuestSession::SelectedChapterId(), 0);

    // Nobody touches the banners. The second page has to come round by itself within the time
    // given.
    play.Until([] { return *FindVisible("Banners")->Get<PageScroll>()->CurrentPage() == 1; }, 6);
    play.UntilCalm();
    play.Tap("Banners");
    play.Until("Stage9020101");
    EXPECT_FALSE(FindVisible("Difficulties"));
}

TEST_F(Map, ShowsTheStarsAndWhatIsOpen) {
    Reach(10103, {{10102, 2}});
    OpenMap(1, "Stage10103");
    play.Expect("Signboard/Stars", StarsOfFirstRoad(5));
    const StageMap& map = *engine::Find<StageMap>();
    EXPECT_EQ(map.lineRenderer->stretches.size() + 1, map.node->GetAllInChildren<QuestComponent>().size())
        << "one road through all pages, each stretch once";
    EXPECT_TRUE(StandsOn("Stage10103"));
    EXPECT_FALSE(IsOpen("Stage10104"));
    EXPECT_FALSE(IsOpen("Difficulties/Hard"));

    play.Tap("Stage10102");
    play.See("星を3つ集めると");
    play.Expect("StageDetailBoard/Time", "00:01:30");
    // Two stars were earned here, so the reward for the second is marked as received and the one
    // for the third is not.
    EXPECT_TRUE(FindVisible("Rewards/2/Received"));
    EXPECT_FALSE(FindVisible("Rewards/3/Received"));
    EXPECT_FALSE(FindVisible("autoClear"));
    play.Press("キャンセル");
    play.UntilGone("StageDetailBoard");
    // Refers to the battle data itself. Cancelling the board leaves it at 0, and only the stage
    // chosen afterwards is written into it.
    const StageData& chosen = DataStore::TheBattleData().quest;
    EXPECT_EQ(chosen.master_id, 0);

    AwaitMap("Stage10101");
    play.Tap("Stage10101");
    play.Press("委任状を使う");
    play.Until([&] { return chosen.master_id == 10101; });
    EXPECT_EQ(DataStore::TheBattleData().stage.master_id, 1);
}

TEST_F(Map, TheBoardMarksTheGoalsThatWereReached) {
    Reach(10104, {{10102, 2}, {10103, 2}});
    Change([](server::Call& call) { call.player->Part<server::Progress>().goals[10102].unhurt = true; });
    OpenMap(1, "Stage10103");
    // Three stars mean that each goal was met. For 10102 the remembered goal explains the second
    // star, and for 10103 nothing is remembered, so only the first goal is marked.
    EXPECT_EQ(GoalsOnBoardOf("Stage10101"), "***") << "all stars are all goals, whoever remembers them";
    EXPECT_EQ(GoalsOnBoardOf("Stage10102"), "*-*");
    EXPECT_EQ(GoalsOnBoardOf("Stage10103"), "*--") << "nobody knows what the second star was for";
}

TEST_F(Map, ADifficultyThatIsNotOpenSaysWhatOpensIt) {
    OpenMap(1, "Stage10101");
    play.Run("tap Difficulties/VeryHard");
    play.See("前の難易度の星をすべて集めると");
    // The refused difficulty is not switched to: the signboard still belongs to the first road,
    // here without a star.
    play.Expect("Signboard/Stars", StarsOfFirstRoad(0));
}

TEST_F(Map, AHarderRoadStaysOpenWhenAnUpdateBringsNewStarsBeforeIt) {
    Change([](server::Call& call) {
        // 10102 is missing between stages with stars, as if it had been added later. The star on
        // 10111 shows that the harder road was already begun, so 10112 stays open although the
        // first road is no longer complete.
        call.player->Part<server::Progress>().stars = {{10101, 3}, {10103, 3}, {10104, 0}, {10111, 1}};
    });
    OpenMap(1, "Stage10101");
    play.Tap("Difficulties/Hard");
    AwaitMap("Stage10112");
    EXPECT_TRUE(IsOpen("Stage10112"));
}

TEST_F(Map, AStageWithoutABattleIsReadAndEndsItsEpisode) {
    ReachAllButTheStory();
    OpenMap(1, "Stage10104");
    EXPECT_FALSE(IsOpen("Difficulties/Hard")) << "its stages open with the story";
    play.Tap("Stage10104");
    ReadStory();
    // The notices come one after another, and each has to be closed before the next appears. The
    // harder road is named only after the notice about the full number of stars.
    Answer("ミオリの地図");
    Answer("だれのものでもない切符 (ノーマル)");  // once, though chapter and episode both name this one
    Answer("星をすべて集めました");
    Answer("消えたランタン (ハード)");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage10104");
    EXPECT_TRUE(StandsOn("Stage10104"));
    // The reading is reported to the server once, however many notices it brought.
    EXPECT_EQ(play.server.Count("PUT /stages/10104/transactions/1/result"), 1);

    play.Tap("Difficulties/Hard");
    AwaitMap("Stage10111");
    EXPECT_TRUE(StandsOn("Stage10111"));
    play.Back();
    play.UntilReachable("Chapter2");
    // Finishing the story also opened the next chapter, which the list shows after going back.
    EXPECT_FALSE(FindVisible("Chapter2/Locked"));
}

TEST_F(Map, ComesAllTheSameWhenTheReadingCannotBeReported) {
    ExpectErrors("");
    Reach(10104);
    OpenMap(1, "Stage10104");
    // Either the server refuses the report or its reply cannot be read. In both cases the player
    // is told and comes back to the stage he had read.
    const std::pair<server::Fault, std::string> cases[] = {
        {{.status = 400, .code = "A0120", .message = "できません"}, "できません"},
        {{.reply = "{}"}, "応答を読み取れませんでした"}};
    for (const auto& [fault, told] : cases) {
        // Takes away the fault of the round before, which has no limit of its own and would strike
        // again.
        play.server.Mend();
        play.server.Break("PUT /stages/{id}/transactions/{id}/result", fault);
        play.Tap("Stage10104");
        ReadStory();
        Answer(told);
        AwaitMap("Stage10104");
    }

    play.Tap("Stage10104");
    ReadStory();  // without a question: no battle was left
}

TEST_F(Map, TheNextEpisodeIsAnnouncedAndGetsItsPage) {
    Reach(20102);
    OpenMap(2, "Stage20102");
    // Drags to the left, which turns to the page of the next episode. It is still closed and names
    // what opens it.
    play.Drag(1300, 700, 500, 700, 0.4);
    play.See("だれのものでもない切符\nクリアで解放");
    EXPECT_EQ(PictureOf("Strays/Many/First"), "ui/element_blue");
    EXPECT_EQ(PictureOf("Strays/Many/Third"), "ui/element_violet");

    // 20102 is not the last of its episode, so this victory brings no notice and only opens the
    // next stage. Winning 20103 ends the episode.
    Win(20102, 1);
    play.UntilCalm();
    AwaitMap("Stage20103");
    EXPECT_TRUE(IsOpen("Stage20103"));

    Win(20103, 1);
    Answer("エピソードクリア");
    Answer("川をくだって (ノーマル)");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage20103");
    // The walker stays on the stage that was won. The new page is there, but the player has to
    // turn to it.
    EXPECT_TRUE(StandsOn("Stage20103"));
    play.Tap("Map/Next");
    AwaitMap("Stage20201");
    play.See("第2章　橋の上の町　川をくだって");
}

TEST_F(Map, EachNoticeAfterAnEpisodeIsHeardHoweverFastThePlayerIs) {
    // The earlier stages have three stars, so three more on 20103 complete the road as well. That
    // makes four notices before the question about the memory.
    Reach(20103, {{20101, 3}, {20102, 3}});
    OpenMap(2, "Stage20103");
    // Has to exist before the victory, since it collects the sounds that the notices play.
    const Ear ear;
    Win(20103, 3);
    for (int notice = 0; notice < 4; ++notice)
        play.Press("OK");
    play.Press("あとで");
    AwaitMap("Stage20103");
    EXPECT_THAT(ear.heard, Not(Contains(EndsWith("refused"))));
    EXPECT_EQ(std::ranges::count(ear.heard, "SE/system_se_005/start"), 4);
}

TEST_F(Map, OpensWhereThePlayerSetOutLastUnlessThatPlaceIsGone) {
    Reach(20202);
    // The position is chapter 2, difficulty 1, episode 201 and stage 20111, which is not the
    // furthest stage reached.
    UserManager::Cache().UpdatePosition(2, 1, 201, 20111);
    OpenMap(2, "Stage20111");
    EXPECT_TRUE(StandsOn("Stage20111"));

    // No stage has the number 777, so the map falls back to the furthest open stage, 20202.
    UserManager::Cache().UpdatePosition(2, 1, 201, 777);
    play.Back();
    play.Until("Chapter2");
    play.UntilCalm();
    play.Tap("Chapter2");
    AwaitMap("Stage20202");
    EXPECT_TRUE(StandsOn("Stage20202"));
}

TEST_F(Map, IsAsItWasLeftAfterAVisitToTheAlbum) {
    Reach(20202);
    OpenMap(2, "Stage20202");
    play.Tap("Map/Prev");
    AwaitMap("Stage20101");
    play.Tap("Difficulties/Hard");
    AwaitMap("Stage20111");
    play.Press("日々の思い出");
    play.Scene("StoryAlbumScene");
    play.UntilCalm();
    // The first key leads from the album and the second has to leave the player on the map, on the
    // harder road that he had chosen and not at his furthest stage.
    for (int screen = 0; screen < 2; ++screen) {
        play.Back();
        play.UntilCalm();
    }
    AwaitMap("Stage20111");
}

TEST_F(Map, WhatCouldNotBeReadIsOfferedAgain) {
    // Lets one request fail, opens the screen by the given action and checks that a button for
    // loading again is offered.
    const auto reload = [&](const char* call, const std::function<void()>& open) {
        Refuse(call);
        open();
        Answer("できません");
        play.UntilReachable("Reload");
    };
    const auto again = [&] { play.Press("もう一度読み込む"); };
    // The failing calls follow the order of loading. Each new attempt gets past the call that
    // failed before and is stopped by a later one, so each step of the loading is shown to be
    // repeatable.
    reload("GET /my/chapters", [&] { play.Tap("Doors/Story"); });
    reload("GET /special/chapters", again);
    again();
    reload("GET /my/chapters/1/episodes", [&] { play.Run("tap Chapter1"); });
    reload("GET /billing_point_shop", again);
    reload("GET /my/chapters/1/episodes/101/stages", again);
    again();
    AwaitMap("Stage10101");
    EXPECT_FALSE(FindVisible("Reload"));

    // Chapter 903 is read through the special calls, so the same has to hold for these.
    QuestSession::SelectedChapterId() = 903;
    reload("GET /special/chapters/903/episodes", [&] { ComeBack(); });
    reload("GET /special/chapters/903/episodes/90301/stages", again);
    again();
    AwaitMap("Stage9030101");
}

TEST_F(Map, ListsThatFailBehindThePlayersBackDoNotHoldHimUp) {
    // Empties what the client holds, so that the lists have to be fetched again.
    DataStore::Purge();
    for (const char* call : {"GET /my/cards", "GET /my/accessories", "GET /my/decks"})
        Refuse(call);
    OpenChapters();

    Refuse("GET /my/enhancement_items");
    Refuse("GET /my/event_items");
    play.Run("tap Chapter1");
    // The first three failures went by without a word. These two are told, one dialog each, and
    // the map opens all the same.
    Answer("できません");
    Answer("できません");
    AwaitMap("Stage10101");
}

TEST_F(Map, AnEpisodeThatOpenedIsFoundAfterAFailedRefresh) {
    Reach(20103);
    OpenMap(2, "Stage20103");
    // Only the refresh after the victory fails. The notices are still shown, and loading again
    // afterwards has to find the newly opened episode.
    Refuse("GET /my/chapters");
    Win(20103, 1);
    Answer("エピソードクリア");
    Answer("川をくだって (ノーマル)");
    Answer("新しい思い出", "あとで");
    Answer("できません");
    play.Press("もう一度読み込む");
    AwaitMap("Stage20201");
}

TEST_F(Map, TheLastStarTellsOfTheHarderRoadWhereverItWasWon) {
    ReachAllButTheStory();
    OpenMap(1, "Stage10104");
    // The harder road opens with 10103 here, thus before the last stage is won. Its notice has to
    // come with the completed road nevertheless.
    LetOpen(10103, 10111);
    // A stage without a battle is finished with no stars, which completes the road all the same.
    Win(10104, 0);
    Answer("ミオリの地図");
    Answer("だれのものでもない切符 (ノーマル)");
    Answer("星をすべて集めました");
    Answer("消えたランタン (ハード)");
}

TEST_F(Map, ARoadIsToldWhenItOpensAndNotToWhoeverHasIt) {
    // As if an update had put 10102 before all that was open to him.
    const auto comeWith = [&](const std::vector<int64_t>& waiting) {
        // Takes 10102 back out of the finished stages and sets by hand which stages are open, so
        // that the same victory can be played from two starting points.
        Change([&](server::Call& call) {
            auto& progress = call.player->Part<server::Progress>();
            progress.stars.erase(10102);
            progress.waiting = waiting;
        });
        OpenMap(1, "Stage10102");
    };
    ReachAllButTheStory();
    comeWith({10102, 10104});
    Win(10104, 0);
    // No notice follows, because 10102 is still unfinished. The road is complete only once that
    // one is won too.
    play.UntilCalm();
    AwaitMap("Stage10102");
    Win(10102, 3);
    Answer("ミオリの地図");
    Answer("だれのものでもない切符 (ノーマル)");
    Answer("星をすべて集めました");
    Answer("消えたランタン (ハード)");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage10102");

    play.OpenHome();
    // Here 10111 and 20101 are open already, so the victory tells neither the harder road nor the
    // next episode.
    comeWith({10102, 10111, 20101});
    Win(10102, 3);
    Answer("傘屋の古いランタン");
    Answer("星をすべて集めました");
    Answer("雨やどりの思い出", "あとで");
    AwaitMap("Stage10102");
}

TEST_F(Map, ANewMemoryIsReadAtOnce) {
    ReachAllButTheStory();
    Change([](server::Call& call) { server::Give(call, {ItemCategory::BundleAdventureBook, 1, 1}); });
    OpenMap(1, "Stage10104");
    Win(10104, 0);
    Answer("ミオリの地図");
    Answer("だれのものでもない切符 (ノーマル)");
    Answer("星をすべて集めました");
    Answer("消えたランタン (ハード)");
    // The list of books arrives four seconds late, so the answer to the question has to wait for
    // it and then go on to the story.
    play.server.Break("GET /my/adventure_books", {.delay = 4, .times = 1});
    play.Run("tap NewMemoryDialog/ok");
    ReadStory();
    AwaitMap("Stage10104");
    // Reading the memory is reported to the server as well, once and under its own number.
    play.Until([&] { return play.server.Count("PUT /my/adventure_books/301") == 1; });
}

TEST_F(Map, MemoriesThatTheStagesHaveToldOpenTheAlbumAndTheKeyLeadsBack) {
    Reach(20103);
    // An earlier visit leaves the album on the list of characters. The notice later has to open
    // the main list instead of that one.
    play.Tap("Doors/Card");
    play.Tap("Entries/Album");
    play.Tap("Lists/Chara");
    play.Until("Page/Stories");
    play.Tap("Doors/Home");
    OpenMap(2, "Stage20103");
    Win(20103, 1);
    Answer("エピソードクリア");
    Answer("川をくだって (ノーマル)");
    play.Run("tap NewMemoryDialog/ok");
    play.Scene("StoryAlbumScene");
    play.UntilCalm();
    play.Until("Lists/Main");  // not the list that he saw on an earlier visit
    play.Back();
    AwaitMap("Stage20201");
}

TEST_F(Map, AWinWhoseResultIsGoneStillOpensTheNextEpisode) {
    Reach(20103);
    OpenMap(2, "Stage20103");
    Win(20103, 1);
    // Takes the result out before any map has shown it. The notices are lost, but the next episode
    // still has to open from the server's progress.
    SortieRecord::Tell();  // to a map that was left at once
    play.UntilCalm();
    AwaitMap("Stage20103");
    play.Tap("Map/Next");
    AwaitMap("Stage20201");
}

TEST_F(Map, WhatAVictoryBroughtIsToldOnWhicheverMapComesFirst) {
    Reach(20103);
    OpenMap(2, "Stage20103");
    // The victory is recorded without going back to the map, so its notices are still waiting when
    // the player opens another chapter.
    WinAndGoElsewhere(20103, 1);
    play.Later(240);  // so the list reads its progress anew
    play.Back();
    play.UntilReachable("Chapter1");
    play.Tap("Chapter1");
    Answer("エピソードクリア");
    Answer("川をくだって (ノーマル)");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage10101");
    play.Back();
    play.UntilReachable("Chapter2");
    play.Tap("Chapter2");
    AwaitMap("Stage20201");
}

TEST_F(Map, WhatAVictoryBroughtIsToldAlsoAfterTheTitle) {
    Reach(20103);
    OpenMap(2, "Stage20103");
    WinAndGoElsewhere(20103, 1);
    // Home is opened afresh in between, and the untold result has to outlive that.
    play.OpenHome();
    OpenChapters();
    play.Tap("Chapter2");
    Answer("エピソードクリア");
    Answer("川をくだって (ノーマル)");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage20103");
}

TEST_F(Map, AVictoryLeadsBackToItsMapThoughThePlayerLookedAtAnotherBeforeTheSortie) {
    Reach(20103);
    OpenChapters();
    play.Tap("Chapter2");
    AwaitMap("Stage20103");
    // The sortie is prepared for 20103, and then the map of chapter 1 is visited and left again.
    // Setting out has to use the stage of the preparation and not the map seen last.
    play.Tap("Stage20103");
    play.Press("準備する");
    play.UntilReachable("Supporter1");
    play.Tap("Doors/Story");
    play.UntilReachable("Chapter1");
    play.Tap("Chapter1");
    AwaitMap("Stage10101");
    play.Back();
    play.UntilReachable("Chapter1");
    play.Back();
    play.Run("tap Supporter1");
    play.Run("tap Sheet/Attack");
    play.Press("出撃する");
    play.Scene("ScenarioViewScene");

    // Report is used instead of Win, since the real departure has already recorded the stage.
    // Choosing it again here would hide a wrong one.
    Report(20103, 1);
    ComeBack();
    Answer("エピソードクリア");
    Answer("川をくだって (ノーマル)");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage20103");
}

TEST_F(Map, ARematchKeepsWhatTheVictoryBroughtTheCards) {
    const int64_t fighter = DataStore::CardData()->begin()->first;
    const auto won = engine::MakeShared<QuestTransactionBattleInfo>();
    // The finished battle carries a card of the player at level 7. Changing to the next battle has
    // to write this level into the client's cards.
    won->deck.emplace().cards = {{.user_card_id = fighter, .level = 7}};
    DataStore::AddStack(won);
    N7::Sortie::Departure::ChangeToBattle();
    EXPECT_EQ(DataStore::GetCardData(fighter)->level, 7);
}

TEST_F(Map, AStoryThatCannotBeginMayBeChosenAgain) {
    Reach(10104);
    OpenMap(1, "Stage10104");
    // These three requests start a story in turn, and each is refused once. After the last refusal
    // the server has already opened the battle.
    for (const char* call : {"GET /check_battle_tokens", "POST /stages/10104/transactions",
                             "PUT /stages/10104/transactions/1"}) {
        Refuse(call);
        play.Tap("Stage10104");
        Answer("できません");
        AwaitMap("Stage10104");
    }
    play.Tap("Stage10104");
    // The try before may have left an unfinished battle, so either the question or the story comes
    // first.
    play.Until([] { return Sees("途中で終わったバトル") || engine::Scenes::Find("ScenarioViewScene"); });
    if (Sees("途中で終わったバトル"))
        play.Press("出撃する");
    ReadStory();
}

TEST_F(Map, ACardThatThePlayerHasIsCombinedBetweenTheDialogs) {
    // A device with a store is needed for the question about a rating, which has to wait until the
    // card has been combined.
    struct Phone : Platform {
        bool HasStore() const override { return true; }
    };
    Platform::Install(std::make_unique<Phone>());
    const int potential = OpenMapWithCardAtStake();
    // The cards arrive three seconds late, after the first notice has been closed. The combining
    // still has to come before the notices that remain.
    play.server.Break("GET /my/cards", {.delay = 3, .times = 1});  // later than his OK
    Win(20203, 1);
    Answer("エピソードクリア");
    play.See(Combining);
    play.Linger(3);
    // The key must not break off the combining, and neither the next dialog nor the map may show
    // through meanwhile.
    play.Back();
    play.Linger(1);
    EXPECT_TRUE(Sees(Combining));
    EXPECT_FALSE(FindVisible("RatingDialog"));
    EXPECT_FALSE(FindVisible("Stage20203"));
    EXPECT_EQ(OwnedFormOf(RewardCard)->potential, potential + 1);

    play.TapUntil(
        800, 540, [&] { return !Sees(Combining); }, 15);
    Answer("旅はいかがですか", "あとで");
    Answer("新しい思い出", "あとで");
    AwaitMap("Stage20203");
    Platform::Install(nullptr);
}

TEST_F(Map, TheDialogsGoOnWithoutCombiningWhenTheCardsCannotBeRead) {
    OpenMapWithCardAtStake();
    // Without the refreshed cards there is nothing to combine, so the player is told of the error
    // and the notices follow directly.
    Refuse("GET /my/cards");
    Refuse("GET /my/evolution_items");
    Win(20203, 1);
    Answer("できません");
    Answer("エピソードクリア");
    Answer("新しい思い出", "あとで");  // without a store nobody is asked for a rating
    AwaitMap("Stage20203");
}

TEST_F(Map, ALessonThatWasWonLightsItsButton) {
    Reach(10113);
    OpenMap(1, "Stage10101");
    // The badge is off before the victory and on after it, so it is this stage that lights the
    // button.
    EXPECT_FALSE(BraveButton::availableBadge());
    Win(10113, 1);
    Answer("エピソードクリア");
    AwaitMap("Stage10113");
    EXPECT_TRUE(BraveButton::availableBadge());
}

TEST_F(Map, ThePositionInOneChapterIsNotTakenIntoAnother) {
    QuestSession::SelectedChapterId() = 902;
    OpenChapters();
    // The remembered position names a stage of chapter 1, while chapter 902 is selected. The map
    // has to ignore it and open at the first stage of 902.
    QuestSession::Get().parentCache = {0, 10111, 1};
    ComeBack();
    AwaitMap("Stage9020101");
}

TEST_F(Map, BeginnersAreToldThatNormalStagesAreFree) {
    Reach(10111);
    // Switches on the beginners' period on the client's side. Stages on the normal road then cost
    // 0, while the harder road keeps its price of 8.
    UserManager::IData().IsLevelEffect = 1;
    OpenChapters();
    EXPECT_TRUE(FindVisible("Beginners"));
    play.Run("tap EventTab");
    play.UntilGone("Beginners");
    play.Run("tap StoryTab");
    play.Run("tap Chapter1");
    AwaitMap("Stage10101");
    EXPECT_EQ(PriceOnBoardOf("Stage10101"), "0");
    play.Tap("Difficulties/Hard");
    AwaitMap("Stage10111");
    EXPECT_EQ(PriceOnBoardOf("Stage10111"), "8");
}

TEST_F(Map, TheListOfEventsIsWhereItWasLeftForAMap) {
    OpenChapters();
    play.Tap("Tabs/EventTab");
    play.UntilReachable("Chapter901");
    play.Drag(1200, 900, 1200, 200, 0.4);
    play.Drag(1200, 900, 1200, 200, 0.4);
    play.UntilCalm();
    const float left = FindVisible("View/Tiles")->At().y;
    // Makes sure that the drags have moved the list at all, since the comparison after the return
    // would otherwise prove nothing.
    ASSERT_GT(left, 500);
    play.Tap("Chapter905");
    AwaitMap("Stage9050101");
    play.Back();
    play.UntilReachable("Chapter905");
    play.UntilCalm();
    EXPECT_NEAR(FindVisible("View/Tiles")->At().y, left, 1);
    play.Tap("Tabs/StoryTab");
    play.UntilReachable("Chapter1");
    // The place is kept for the way back from a map only. Changing to the other list starts it at
    // the top.
    EXPECT_EQ(FindVisible("View/Tiles")->At().y, 0);
}

TEST_F(Map, WhoeverIsSentBackToTheStoryHasHomeBehindHim) {
    OpenChapters();
    play.Back();
    play.Scene("HomeScene");
    play.UntilCalm();
    // With this code the story is left and opened anew. After that the key has to lead from the
    // list to home, as if nothing had happened.
    play.server.Break("GET /special/chapters",
                      {.status = 400, .code = "A1321", .message = "終わりました", .times = 1});
    play.Tap("Doors/Story");
    Answer("終わりました");
    play.UntilReachable("Chapter1");
    play.Tap("Chapter1");
    AwaitMap("Stage10101");
    play.Tap("Header/Title/Back");
    play.UntilReachable("Chapter1");
    play.UntilCalm();
    play.Back();
    play.Scene("HomeScene");
}

TEST_F(Map, AChapterIsAskedForByTheNumberOfItsRecord) {
    OpenChapters();
    // The record's own number is made to differ from its key in the list, so that the request
    // shows which of the two was used.
    DataStore::StoryData().Chapters.at(1)->Data.id = 5001;
    Refuse("GET /my/chapters/5001/episodes");
    play.Tap("Chapter1");
    Answer("できません");
}

TEST_F(Map, ANewDayLeadsBackToTheList) {
    OpenChapters();
    play.Later(86400);
    // Moves the game's day along with the clock. Without this the client would go back to the
    // title instead of reloading the story.
    UserManager::IData().UpdateTimeStamp = DateTime::Now();  // the game's own day is another matter
    play.UntilReachable("Chapter1");
    play.Tap("Chapter1");
    Answer("ストーリーを読み込みなおします");
    play.UntilReachable("Chapter1");
}

TEST_F(Map, ABattleTakenUpAgainLeadsBackToTheListThatItsMapStandsIn) {
    // Marks the event's help as already shown, so that it does not open over the map.
    UserManager::Cache().AlreadyShowScenarioEventHelp = true;
    OpenMap(901, "Stage9010101");
    // The session claims the ordinary kind of chapter, though 901 is an event. Going back has to
    // reach the list in which 901 stands.
    QuestSession::Get().CurrentChapterType = ChapterType::Scenario;  // as the start of home leaves it
    ComeBack();
    AwaitMap("Stage9010101");
    play.Back();
    play.UntilReachable("Chapter901");
}

TEST_F(Map, ANewDayLeavesTheWayHomeToWhoeverCameByABanner) {
    UserManager::Cache().AlreadyShowScenarioEventHelp = true;
    play.Tap("Banners/Pages/View/Content/Banner(Clone)");
    AwaitMap("Stage9010101");
    play.Tap("Stage9010101");
    play.Press("準備する");
    play.UntilReachable("Supporter1");
    // Twelve hours and a minute: enough for the date to change, but less than a full day since the
    // last update.
    play.Later(43260);  // past midnight: the game's own day lasts on
    play.Press("閉じる");
    Answer("ストーリーを読み込みなおします");
    play.UntilReachable("Chapter901");
    play.Tap("Doors/Home");
    play.Scene("HomeScene");
}

TEST_F(Map, ANewDayOfTheGameIsToldOnce) {
    OpenChapters();
    play.Later(86400);
    play.UntilReachable("Chapter1");
    play.Tap("Chapter1");
    play.See("タイトル画面へ戻ります");
    play.UntilCalm();
    // Both conditions are met here, the game's new day and the story's. Only the way to the title
    // may be told, and no shade may be left behind it.
    EXPECT_FALSE(Sees("ストーリーを読み込みなおします"));
    play.Press("OK");
    play.Scene("StartScene");
    play.UntilCalm();
    EXPECT_FALSE(FindVisible("Dialogs/Shade"));
}

TEST_F(Map, ProgressIsKeptWhileTheMinuteOfTheHourIsNear) {
    // Starts from ten past twelve on the next day, so that the minutes added below cross an hour
    // but not a day.
    const DateTime tenPastNoon = DateTime::Today().AddDays(1).AddSeconds(12 * 3600 + 600);
    play.Later((tenPastNoon - DateTime::Now()).TotalSeconds());
    UserManager::IData().UpdateTimeStamp = tenPastNoon;
    OpenMap(1, "Stage10101");
    // The clock reads 12:12, 13:13 and 13:16. The minutes are 2, 3 and 6 away from the ten at
    // which the map was loaded, and the hour is not compared. So progress 63 minutes old is kept,
    // and only the last step drops it.
    for (const auto& [minutes, isKept] : {std::pair{2, true}, {61, true}, {3, false}}) {
        play.Later(minutes * 60);
        const auto loading = RunOn(N7::Story::StoryProgress::LoadStages());
        play.Until([&] { return !loading.IsRunning(); });
        EXPECT_EQ(bool(DataStore::StoryData().FindStage(10101)), isKept) << minutes;
    }
}

TEST_F(Map, TheLastQuestionHandsTheStageOverToItsStory) {
    OpenMap(1, "Stage10101");
    const auto chapter = DataStore::StoryData().Chapters.at(1);
    SortieRecord::Choose(DataStore::StoryData().FindStage(10101)->Data, chapter->Episodes.at(101)->Data,
                         chapter->Data);
    bool isCancelled = false;
    // Cancelling calls back and leaves the map as it is. Only the confirmed departure marks the
    // map as outdated and stores the position, which reads difficulty 0, episode 101, stage 10101.
    N7::Sortie::Departure::OnReadyToAttack(false, [&] { isCancelled = true; });
    Answer("出撃確認", "キャンセル");
    EXPECT_TRUE(isCancelled);
    EXPECT_FALSE(SortieRecord::Get().isMapOutdated);

    N7::Sortie::Departure::OnReadyToAttack(false, {});
    play.Press("出撃する");
    play.Scene("ScenarioViewScene");
    EXPECT_TRUE(SortieRecord::Get().isMapOutdated);
    EXPECT_EQ(UserManager::Cache().GetLastPosition(1), (StorySaveData{0, 101, 10101}));
}

TEST_F(Map, TheTutorialLeadsToTheFirstChapterAndEndsOnItsMap) {
    using N7::Tutorial::TutorialRootController;
    play.server.Change([](server::Game& game) {
        game.settings.tutorial = true;
        game.players.begin()->second.tutorial = 910;
    });
    // Starts the tutorial in the client from the state that was set on the server. The story may
    // only be loaded once there is a tutee.
    TutorialRootController::Instance()->ProcessGetState([](const auto&) {}, {}, {});
    play.Until([] { return TutorialRootController::Tutee(); });
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story);
    play.Until("Pointed/Chapter1");
    EXPECT_FALSE(FindVisible("Banners"));
    EXPECT_FALSE(FindVisible("Brave"));

    play.UntilReachable("Pointed/Chapter1");
    play.Tap("Pointed/Chapter1");
    play.Press("閉じる");
    // The first closing only goes on to the next page of the explanation. The second ends the
    // tutorial and leads to the start screen.
    EXPECT_FALSE(FindVisible("Stage10101"));
    play.Press("閉じる");
    play.Scene("StartScene");
    play.Until([] { return !TutorialRootController::Tutee(); });
}

TEST_F(Map, AChapterThatIsNotKnownLeadsBackToTheList) {
    QuestSession::SelectedChapterId() = 1;
    // The map is opened without the list, so the chapters were not loaded before. It cannot show
    // the chapter and gives way to the list.
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story_Sub);
    play.UntilReachable("Chapter1");
}

TEST_F(Map, AFullBoxIsWarnedOfAndTheBoardStays) {
    Change([](server::Call& call) {
        // Gives as many noodles as the whole capacity, which fills the box whatever it held
        // before.
        Give(call, server::Item{ItemCategory::EnhancementItem, 1, call.player->Capacity()});
    });
    OpenMap(1, "Stage10101");
    play.Tap("Stage10101");
    Answer("旅めんがいっぱいです", "このまま進む");
    play.UntilReachable("StageDetailBoard/ok");
    play.Press("キャンセル");

    for (const auto& [way, scene] : {std::pair{"extra1", "ShopScene"}, {"extra0", "CardEnhancementScene"}}) {
        AwaitMap("Stage10101");
        play.Tap("Stage10101");
        play.Run(std::string("tap ") + way);
        play.Scene(scene);
        play.Linger(2);
        EXPECT_FALSE(FindVisible("StageDetailBoard"));
        // The two scenes take a different number of steps to leave, so the key is pressed until
        // the scene is gone, at most three times.
        for (int keys = 0; keys < 3 && engine::Scenes::Find(scene); ++keys) {
            play.Back();
            play.UntilCalm();
        }
    }
    AwaitMap("Stage10101");
}

TEST_F(Map, ARestrictedStageSaysWhoMayEnter) {
    UserManager::Cache().AlreadyShowScenarioEventHelp = true;
    Reach(9010123);
    Change([](server::Call& call) { Give(call, server::Item{ItemCategory::EventItem, 902, 1234}); });
    OpenMap(901, "Stage9010101");
    play.Expect("Items/B", "1,234");
    play.Tap("Difficulties/VeryHard");
    AwaitMap("Stage9010123");
    play.Tap("Stage9010123");
    play.Press("出撃制限");
    play.Until("Faces");
    std::vector<std::string> allowed;
    // Only faces that are shown and carry the mark for yes count as allowed. The hidden ones are
    // skipped.
    for (const engine::Node* face : FindVisible("Faces")->Children())
        if (face->IsActive() && face->Child("Yes")->IsActive())
            allowed.push_back(face->Child("Name")->Get<engine::Text>()->text);
    EXPECT_THAT(allowed, testing::AllOf(testing::SizeIs(6), testing::Contains("藤棚ノノメ")));
}

TEST_F(Map, AnEventsItemsAreCountedAnewAfterAVisitToItsBooth) {
    UserManager::Cache().AlreadyShowScenarioEventHelp = true;
    OpenMap(901, "Stage9010101");
    play.Tap("Doors/Booth");
    play.Scene("ExchangeBoothScene");
    // The items are given while the player is in the booth, so the map held an older number and
    // has to fetch it again.
    Change([](server::Call& call) { Give(call, server::Item{ItemCategory::EventItem, 902, 1234}); });
    play.UntilCalm();
    play.Back();
    play.UntilReads("Items/B", "1,234");
}

TEST_F(Map, WeekdayStaminaIsBoughtOnlyWhileItIsNotFull) {
    Change([](server::Call& call) { server::PayWeekdayStamina(call, 2); });
    // The server has paid two, and the client is set to the 3 that remain of 5, since it was
    // already loaded when the server changed.
    UserManager::IData().WeekdayStamina.CurrentWeekdayStamina = 3;
    const int drops = *UserManager::IData().BillingPoint;
    OpenMap(902, "Stage9020101");
    const std::string refills = " /billing_point_shop/weekday_stamina_recovery/transactions";
    // The purchase takes two requests, and either may be refused. In both cases the stamina stays
    // at 3, and the next attempt starts from the beginning.
    for (const std::string& call : {"POST" + refills, "PUT" + refills + "/1"}) {
        Refuse(call);
        play.Run("tap Panels/Weekday");
        Answer("灯のしずくを10個使って", "回復する");
        Answer("できません");
        play.See("3/5");
    }
    play.Run("tap Panels/Weekday");
    Answer("灯のしずくを10個使って", "回復する");
    // A refill adds five to what is left, so 3 becomes 8 and goes past the maximum of 5. Above it
    // the button for buying is shut.
    play.See("8/5");
    EXPECT_EQ(*UserManager::IData().BillingPoint, drops - 10);

    play.UntilReachable("Panels/Weekday");
    play.Tap("Panels/Weekday");
    play.Until("QuestStaminaRecoveryPopup");
    EXPECT_FALSE(IsOpen("QuestStaminaRecoveryPopup/ok"));
}

TEST_F(Map, TooLittleStaminaOffersARefillInPlaceOfTheSortie) {
    Change([](server::Call& call) { server::PayWeekdayStamina(call, 5); });
    UserManager::IData().WeekdayStamina.CurrentWeekdayStamina = 0;
    OpenMap(902, "Stage9020101");
    play.Tap("Stage9020101");
    play.Press("準備する");
    play.Press("出撃");
    Answer("灯のしずくを10個使って", "回復する");
    // After the refill the sortie has to be started again by the player. It does not go on by
    // itself.
    play.Press("出撃");
    play.See("出撃確認");
}

TEST_F(Map, WithoutStaminaSnacksAreOffered) {
    Change([](server::Call& call) { server::PayStamina(call, 28); });
    UserManager::IData().CurrentStamina = 2;
    OpenMap(1, "Stage10101");
    PrepareSortie("Stage10101");
    play.Press("出撃");
    play.See("スタミナ回復");
    // The sortie was broken off by the offer, so the flag must not stay set.
    EXPECT_FALSE(QuestSession::Get().AttackingFlag);
}

TEST_F(Map, AnEventsSortieGetsPastAnUnfinishedBattleAndAFailedBonusList) {
    UserManager::Cache().AlreadyShowScenarioEventHelp = true;
    // The reply says each time that a battle is unfinished, so the question comes back with each
    // attempt.
    play.server.Break("GET /check_battle_tokens", {.reply = R"({"is_token":true})"});
    OpenMap(901, "Stage9010101");
    PrepareSortie("Stage9010101");
    Refuse("POST /event_bonus_effects/get_event_bonus_effects");
    // The first round cancels at the question. The second goes on and fails at the bonus list, so
    // the third attempt below has to ask once more before the bonuses are shown.
    for (const char* answer : {"キャンセル", "出撃する"}) {
        play.Press("出撃");
        Answer("途中で終わったバトル", answer);
    }
    Answer("できません");
    play.Press("出撃");
    Answer("途中で終わったバトル", "出撃する");
    play.Until("GetEventBonusEffectsDialog");
    play.Press("出撃する");
    play.Scene("ScenarioViewScene");
}

TEST_F(Map, TheBoardShowsACampaignsPrice) {
    // The reply is replaced by one that lists only this stage, with half its stamina and a
    // campaign whose end is the largest 32-bit number.
    play.server.Break("GET /my/chapters/1/episodes/101/stages",
                      {.reply = R"({"stages":{"10101":{"id":10101,"master_id":10101,
                          "campaign_stamina_rate":0.5,"end_at_stamina_campaign":2147483647}}})"});
    OpenMap(1, "Stage10101");
    EXPECT_EQ(PriceOnBoardOf("Stage10101"), "3");
}

TEST_F(Map, EventPointsLeadToTheirRewards) {
    Change([](server::Call& call) { Give(call, server::Item{ItemCategory::StackEventPoint, 905, 4800}); });
    OpenMap(905, "Stage9050101");
    play.Expect("Panels/Points", "4,800");
    EXPECT_FALSE(FindVisible("Difficulties"));  // it has but one
    play.Tap("Panels/Points");
    play.See("集めたポイント");
    play.UntilCalm();
    const engine::Node& list = *FindVisible("Rewarding/List");
    for (const auto* row : list.GetAllInChildren<N7::Event::RewardNodeView>()) {
        // With 4800 points the first four rewards, rows 0 to 3, carry the stamp.
        EXPECT_EQ(row->receivedStamp->IsActive(), row->DataIndex() < 4) << row->needPoint->text;
        const float fromMiddle = std::abs(play::MiddleOf(*row->node).y - play::MiddleOf(list).y);
        if (row->DataIndex() == 3)
            EXPECT_LT(fromMiddle, list.Size().y / 2) << "the last reward that he has got is out of sight";
    }
    play.Back();
    play.UntilReachable("Stage9050101");
}

TEST(EventRewards, TheListMovesToTheLastOneReached) {
    const std::vector<N7::Event::RewardData> rewards{
        {.need_point = 100}, {.need_point = 200}, {.need_point = 300}};
    // Gives the index of the last reward whose points are reached: 250 passes 100 and 200 and
    // gives 1, and exactly 300 gives 2. Below the first reward, and with no rewards at all, it
    // gives 0.
    for (const auto& [points, index] : {std::pair{50, 0}, {199, 0}, {250, 1}, {300, 2}, {9999, 2}})
        EXPECT_EQ(N7::Event::RewardListView::GetRewardIndex(points, rewards), index) << points;
    EXPECT_EQ(N7::Event::RewardListView::GetRewardIndex(50, {}), 0);
}
