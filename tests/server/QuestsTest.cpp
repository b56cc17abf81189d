/*
 * Fights battles through the requests of a client and checks what they open, pay and count. A
 * battle is begun with a POST, confirmed with a PUT and ended with a report of its goals; Win does
 * all of this after giving stamina. Where playing would take too long, Change sets the player's
 * Progress directly inside the server, and the next replies show what the server makes of it. Some
 * tests also alter the loaded tables or the clock, to play an update or a later day.
 */
#include "data/api/Quests.h"
#include "data/master/AdventureTables.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "data/master/QuestTables.h"
#include "engine/base/Time.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"
#include "tests/server/Served.h"

using N7::Data::ItemCategory;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using testing::UnorderedElementsAreArray;

namespace {

struct Quests : Served {
    Quests() { Enter(); }

    // Works on the first player of the server's map. Once a test has entered a second one, this
    // needn't be the one who sends the requests, so such tests look him up by his uuid.
    void Change(const std::function<void(server::Call&)>& change) {
        game->Change([&](server::Game& world) {
            auto call = server::Call::For(world, world.players.begin()->second);
            change(call);
        });
    }
    // The address of the battle; empty when it was refused.
    std::string Begin(int64_t stage) {
        // Stages of events have ids above a million and a path of their own: 9020101 leads to
        // /special/stages/9020101/transactions, 10101 to /stages/10101/transactions.
        const std::string path =
            (stage > 1'000'000 ? "/special/stages/" : "/stages/") + std::to_string(stage) + "/transactions";
        const Json begun = Ask("POST " + path);
        if (begun.IsNull())
            return "";
        const std::string battle = path + "/" + std::to_string(begun["transaction"]["id"].Int());
        Ask("PUT " + battle);
        return battle;
    }
    Json Report(const std::string& battle, bool isInTime, bool isUnhurt) {
        const Json goals =
            Object({{"finished_score_speed", isInTime}, {"finished_score_no_injury", isUnhurt}});
        return Ask("PUT " + battle + "/result", Object({{"battle_result", goals}}));
    }
    // The first star is for the victory itself, so 1 reports no goal, 2 only the time, and 3 both.
    Json Report(const std::string& battle, int stars) { return Report(battle, stars > 1, stars > 2); }
    Json Win(int64_t stage, bool isInTime, bool isUnhurt) {
        // Refilled before each battle, so that long rows of victories don't fail for want of
        // stamina.
        Change([](server::Call& call) { server::GiveStamina(call, 20); });
        return Report(Begin(stage), isInTime, isUnhurt);
    }
    Json Win(int64_t stage, int stars) { return Win(stage, stars > 1, stars > 2); }
    bool IsLocked(const std::string& stage) {
        return Ask("GET /my/chapters/1/episodes/101/stages")["stages"][stage]["locked"].Bool();
    }
    bool HasChapterTwo() { return !Ask("GET /my/chapters")["chapters"]["2"].IsNull(); }
    int64_t Has(const std::string& key) { return Ask("GET /my/header")["header"][key].Int(); }
};

// Reads the reply through the client's own type, so it also has to fit that. The reply must hold a
// battle result, which is used without a check.
std::vector<int> NewStars(const Json& reply) {
    std::vector<int> stars;
    const auto result = engine::FromJson<N7::Entities::QuestResult>(engine::ToJson(reply));
    for (const auto& reward : result.battle_result->score_rewards)
        stars.push_back(reward.score_number);
    return stars;
}

}  // namespace

TEST_F(Quests, ClearingOpensTheNextStageAndChapterAndAllStarsTheNextDifficulty) {
    EXPECT_EQ(Begin(10102), "");
    EXPECT_EQ(Begin(20101), "");
    EXPECT_TRUE(Ask("GET /my/chapters/2/episodes").IsNull());
    Win(10101, 2);
    EXPECT_FALSE(IsLocked("10102"));
    EXPECT_TRUE(IsLocked("10103"));

    std::vector<int64_t> others;
    Change([&](server::Call&) {
        for (const auto& stage : server::StagesOf(101))
            if (stage->difficulty == 0 && stage->id != 10101)
                others.push_back(stage->id);
    });
    Json last;
    // Chapter 2 has to stay closed before each of these victories, so it is the last one that
    // opens it.
    for (const int64_t stage : others) {
        EXPECT_FALSE(HasChapterTwo());
        last = Win(stage, 3);
    }
    EXPECT_TRUE(last["episode"]["finish"].Bool());
    EXPECT_TRUE(HasChapterTwo());
    // The next difficulty is still refused, because 10101 has only two of its three stars.
    EXPECT_EQ(Begin(10111), "");

    const int64_t drops = Has("billing_point");
    Win(10101, 3);
    EXPECT_FALSE(IsLocked("10111"));
    // A second perfect victory adds nothing: the sum below holds the rewards for the stars just
    // once.
    Win(10101, 3);
    EXPECT_EQ(Has("billing_point"), drops + 5 + 10);  // the third star, and all stars
}

TEST_F(Quests, AnUpdateClosesNothingThatWasClearedBegunOrOpen) {
    using server::Progress;
    const std::string uuid = Enter().uuid;
    // Changes the row of the loaded table in place, as an update of the content would. With 0 for
    // `before` the stage needs no other.
    const auto putAfter = [](int64_t stage, int64_t before) {
        const auto row = N7::Data::MasterDataStore::GetStageReleaseData(stage, false);
        const_cast<N7::Data::AbstractQuestReleaseMasterData&>(*row).finish_stage_id = before;
    };
    const auto open = [&] {
        std::vector<int64_t> stages;
        for (const char* episode : {"1/episodes/101", "2/episodes/201", "2/episodes/202"}) {
            const Json reply = Ask(std::string("GET /my/chapters/") + episode + "/stages")["stages"];
            for (const auto& [id, stage] : reply.Entries())
                if (const int64_t number = stage["id"].Int();
                    !stage["locked"].Bool() && (number <= 10104 || number >= 10111))  // others came later
                    stages.push_back(number);
        }
        return stages;
    };
    Change([&](server::Call&) {
        // Each road gets a new first stage, the very first one two.
        putAfter(10103, 0);
        putAfter(10102, 10103);
        putAfter(10101, 10102);
        // Turns the first two stages of each road round: 10112 now follows 10104, and 10111
        // follows 10112.
        for (const auto& [first, before] :
             {std::pair{10111, 10104}, {20101, 0}, {20111, 20103}, {20201, 20103}}) {
            putAfter(first + 1, before);
            putAfter(first, first + 1);
        }
        // A new episode comes before chapter 2.
        for (const auto& release : N7::Data::MasterDataStore::GetAllEpisodeReleaseCondition(false))
            const_cast<N7::Data::AbstractEpisodeReleaseMasterData&>(*release).finish_episode_id = 202;
    });
    // The first version has noted nothing but stars.
    const std::pair<std::map<int64_t, int32_t>, std::vector<int64_t>> cases[] = {
        {{}, {10101, 10103}},
        {{{10101, 1}}, {10101, 10102, 10103}},
        {{{10101, 3}, {10102, 3}, {10103, 3}}, {10101, 10102, 10103, 10104}},
        {{{10101, 3}, {10102, 2}, {10103, 3}, {10104, 0}}, {10101, 10102, 10103, 10104, 20101, 20102}},
        {{{10101, 3}, {10102, 3}, {10103, 3}, {10104, 0}},
         {10101, 10102, 10103, 10104, 10111, 10112, 20101, 20102}},
        {{{10101, 1}, {10102, 1}, {10103, 1}, {10104, 0}, {20101, 3}, {20102, 3}, {20103, 3}},
         {10101, 10102, 10103, 10104, 20101, 20102, 20103, 20111, 20112, 20201, 20202}},
    };
    // Each case names the stars and the stages that must be open. With 10101 cleared, 10102 stays
    // open by the old order, though the new one asks for 10103 first. An entry with 0 stars counts
    // as cleared, so 10104 opens chapter 2. In the fourth case the 2 stars of 10102 keep 10111
    // closed; in the fifth all have 3 and it opens.
    for (const auto& [stars, expected] : cases) {
        // Replaces the whole Progress, so nothing noted in the case before can help this one.
        game->Change(
            [&](server::Game& world) { world.FindByUuid(uuid)->Part<Progress>() = {.stars = stars}; });
        // The second login must find the same stages open as the first, neither losing nor adding
        // one.
        for (int login = 0; login < 2; ++login) {
            ASSERT_TRUE(Login(uuid));
            EXPECT_THAT(open(), UnorderedElementsAreArray(expected)) << stars.size() << " cleared";
        }
    }
    EXPECT_TRUE(HasChapterTwo());
    EXPECT_NE(Begin(20101), "");
    Enter();
    // Only the new order applies to a player without a past, and it begins with 10103.
    EXPECT_THAT(open(), ElementsAre(10103)) << "he is new";
}

TEST_F(Quests, WhoeverHasEnteredAChapterGoesOnThoughAnUpdateBringsStagesBeforeIt) {
    Change([](server::Call& call) {
        // 10102 and 20101 came later.
        call.player->Part<server::Progress>() = {.stars = {{10101, 3}, {10103, 3}, {10104, 0}, {20102, 3}},
                                                 .waiting = {20103}};
    });
    // 20103 can be won because it was waiting, but 20101 is still not cleared, so episode 202
    // stays away.
    Win(20103, 3);
    EXPECT_TRUE(Ask("GET /my/chapters/2/episodes")["episodes"]["202"].IsNull());
    Win(20101, 3);
    EXPECT_NE(Begin(20201), "");
    // All of 20101 to 20103 have three stars by now, which opens the next difficulty as well.
    EXPECT_NE(Begin(20111), "");
}

TEST_F(Quests, AStageThatIsOnlyReadCountsForTheMissionsOnce) {
    // Puts the stage within reach without clearing those before it.
    Change([](server::Call& call) { call.player->Part<server::Progress>().Reach(10104); });
    Win(10104, 1);
    Win(10104, 1);
    EXPECT_EQ(Ask("GET /my/daily_missions")["missions"]["103"]["progress"].Int(), 1);
}

TEST_F(Quests, TheFirstClearAndEachStarAreRewardedOnce) {
    const int64_t coins = Has("money");
    const std::string battle = Begin(10101);
    EXPECT_THAT(NewStars(Report(battle, 2)), ElementsAre(1, 2));
    // The battle is already over, so a better report gets the old answer and star 3 isn't given.
    EXPECT_THAT(NewStars(Report(battle, 3)), ElementsAre(1, 2));  // the same answer again
    EXPECT_EQ(Has("money"), coins + 200 + 500);
    EXPECT_EQ(Has("exchange_point"), 5);

    const Json worse = Win(10101, 1);
    EXPECT_THAT(NewStars(worse), ElementsAre());
    EXPECT_EQ(worse["stage"]["score_finished_count"].Int(), 2);
    EXPECT_FALSE(worse["stage"]["play_auto_clear"].Bool());
    // Each victory pays 200, but the 500 came only with the first: two victories make 400 + 500.
    EXPECT_EQ(Has("money"), coins + 400 + 500);

    const Json best = Win(10101, 3);
    EXPECT_THAT(NewStars(best), ElementsAre(3));
    EXPECT_TRUE(best["stage"]["play_auto_clear"].Bool());
}

TEST_F(Quests, TheStarsOfAStageMayComeFromDifferentBattles) {
    const auto stars = [](const Json& reply) { return reply["stage"]["score_finished_count"].Int(); };
    // Goals are kept one by one. This battle is in time, the third is unhurt, and together they
    // make three stars though no single battle had them all.
    EXPECT_THAT(NewStars(Win(10101, true, false)), ElementsAre(1, 2));
    EXPECT_THAT(NewStars(Win(10101, true, false)), ElementsAre());
    const Json reached = Ask("GET /my/chapters/1/episodes/101/stages")["stages"]["10101"];
    EXPECT_TRUE(reached["finished_score_speed"].Bool());
    EXPECT_FALSE(reached["finished_score_no_injury"].Bool());
    const Json last = Win(10101, false, true);
    EXPECT_THAT(NewStars(last), ElementsAre(3));
    EXPECT_EQ(stars(last), 3);

    // Earlier versions knew only their number.
    Change([](server::Call& call) { call.player->Part<server::Progress>().stars[10102] = 2; });
    // The 2 doesn't tell which goal was reached. An unhurt victory might repeat the same one, so
    // the number stays at 2; only when the time is reached, too, are both goals known and the
    // third star is certain.
    EXPECT_EQ(stars(Win(10102, false, false)), 2);
    EXPECT_EQ(stars(Win(10102, false, true)), 2);
    EXPECT_EQ(stars(Win(10102, true, false)), 3);
}

TEST_F(Quests, StoriesThatCameWithOtherStagesAreCaughtUpAtTheNextLogin) {
    const std::string uuid = Enter().uuid;
    game->Change([&](server::Game& world) {
        // Stars without the stories of their stage: the player has cleared 10103, but nothing was
        // put into his album.
        world.FindByUuid(uuid)->Part<server::Progress>().stars = {{10103, 3}};
    });
    const int64_t coins = Has("money"), drops = Has("billing_point");
    // The stories come without any reward, and the second login must not pay for them either.
    for (int login = 0; login < 2; ++login) {
        ASSERT_TRUE(Login(uuid));
        const Json books = Ask("GET /my/adventure_books")["adventure_books"];
        EXPECT_FALSE(books["7"].IsNull());
        EXPECT_FALSE(books["301"].IsNull());
        EXPECT_TRUE(books["11"].IsNull()) << "of a stage that he has not cleared";
        EXPECT_EQ(Has("money"), coins);
        EXPECT_EQ(Has("billing_point"), drops);
    }
}

TEST_F(Quests, AChaptersBossGivesOneFreeDrawThatKeepsUntilItIsTaken) {
    const auto earns = [&](int64_t stage) {
        return Win(stage, 1)["battle_result"]["got_free_rare_gacha_right"].Bool();
    };
    // Draws until the server refuses and returns how often it went well. The limit of 5 ends the
    // loop if it never refuses.
    const auto drawAll = [&] {
        const std::string path = "/gachas/1/lineups/16/transactions";
        int draws = 0;
        for (; draws < 5; ++draws) {
            const Json begun = Ask("POST " + path, Object({{"transaction", Object({{"lot_count", 1}})}}));
            if (begun.IsNull())
                break;
            Ask("PUT " + path + "/" + std::to_string(begun["transaction"]["id"].Int()));
        }
        return draws;
    };
    EXPECT_FALSE(earns(10101));
    EXPECT_FALSE(earns(10102));
    EXPECT_TRUE(earns(10103));
    // A second victory over the same boss gives no further draw.
    EXPECT_FALSE(earns(10103));
    const auto drawAfter = [&](int64_t days) {
        // The days are 64 bits wide because 30 * 86'400'000 is 2'592'000'000, more than an int of
        // 32 bits holds.
        game->SetClock(engine::Time::WallMilliseconds() + days * 86'400'000);
        return drawAll();
    };
    // One of these two draws is there again after 60 days, the other is the boss's, still kept
    // after 30 days and gone once taken.
    EXPECT_EQ(drawAfter(30), 2);
    EXPECT_EQ(drawAfter(60), 1);
}

TEST_F(Quests, TheDaysQuestsCostTheirOwnStamina) {
    const int64_t stamina = Has("stamina");
    // Uses Begin and not Win, which would give stamina and spoil the comparison. Five battles use
    // up the day's own stamina, so the sixth is refused.
    for (int i = 0; i < 5; ++i)
        Ask("PUT " + Begin(9020101) + "/retire");
    EXPECT_EQ(Has("weekday_stamina"), 0);
    EXPECT_EQ(Has("stamina"), stamina);
    EXPECT_EQ(Begin(9020101), "");
}

TEST_F(Quests, EventPointsBringEachRewardWhenItIsReached) {
    const int64_t coins = Has("money"), drops = Has("billing_point");
    const auto gather = [&](int64_t points) {
        Change([&](server::Call& call) {
            Give(call, server::Item{ItemCategory::StackEventPoint, 905, points});
        });
    };
    // 399 points are still short of the first reward.
    gather(399);
    EXPECT_EQ(Has("money"), coins);
    gather(1);
    // One gift may pass several rewards at once; each of them is paid, and the earlier ones aren't
    // paid again.
    gather(4000);
    EXPECT_EQ(Has("money"), coins + 1000);
    EXPECT_EQ(Has("billing_point"), drops + 50);
    EXPECT_EQ(Ask("GET /special/chapters")["chapters"]["905"]["stack_point"].Int(), 4400);

    gather(7600);
    Change([](server::Call& call) {
        const auto& presents = call.player->Part<server::Presents>().waiting;
        // 4400 + 7600 makes 12000 points, and the accessory is the newest present then.
        EXPECT_EQ(presents.back().Contents(), (server::Item{ItemCategory::Accessory, 9, 1}));
    });
}

TEST_F(Quests, MissionsCountTheStagesOfStoryAndEventsAlike) {
    Win(10101, 3);
    Win(9010101, 1);
    EXPECT_EQ(Ask("GET /my/daily_missions")["missions"]["103"]["progress"].Int(), 2);
    const auto stars = [&] { return Ask("GET /my/missions")["missions"]["10"]["progress"].Int(); };
    // Three stars from the story and one from the event.
    EXPECT_EQ(stars(), 4);
    // Written past the mission, without any deed: it has to find these three by itself, 4 + 3 = 7.
    Change([](server::Call& call) { call.player->Part<server::Progress>().stars[10102] = 3; });
    EXPECT_EQ(stars(), 7) << "those that are older than the mission";
    Win(10101, 3);
    Win(9010101, 2);
    // Repeating 10101 brings no new star, and the second star of the event's stage makes 7 + 1 =
    // 8.
    EXPECT_EQ(stars(), 8);
    Change([](server::Call& call) { call.player->Part<server::Progress>().stars.clear(); });
    EXPECT_EQ(stars(), 8) << "kept by the mission, which may ask for something else one day";
}

TEST_F(Quests, EventPointsAndTheirRewardsBeginAnewWithEachSeason) {
    const auto points = [&] { return Ask("GET /special/chapters")["chapters"]["905"]["stack_point"].Int(); };
    const int64_t coins = Has("money");
    for (const int season : {1, 2, 3}) {
        Change([](server::Call& call) {
            // 300 and 150 are given apart, so the reward depends on the sum of the season, 450.
            Give(call, server::Item{ItemCategory::StackEventPoint, 905, 300});
            Give(call, server::Item{ItemCategory::StackEventPoint, 905, 150});
        });
        EXPECT_EQ(points(), 450);
        EXPECT_EQ(Has("money"), coins + season * 1000);
        const int64_t end = Ask("GET /special/chapters")["chapters"]["905"]["end_at"].Int();
        // The reply counts seconds and the clock milliseconds. The very moment of the end already
        // belongs to the next season, where the points are 0 and the same reward can be earned
        // again.
        game->SetClock(end * 1000);
        EXPECT_EQ(points(), 0);
    }
}

// The game promises so to whoever puts a story off.
TEST_F(Quests, EachFirstVictoryBringsTheStoriesOfItsStage) {
    const auto tables = N7::Data::LoadMasterData(BUILT_CONTENT "/master");
    // Stages name a story by its file, while the album goes by the ids of books, so any book with
    // that file will do.
    const auto isInAlbum = [&](const std::string& story) {
        const Json album = Ask("GET /my/adventure_books")["adventure_books"];
        return std::ranges::any_of(tables->adventures.All(), [&](const auto& book) {
            return book->file_id == story && !album[std::to_string(book->id)].IsNull();
        });
    };
    // Takes either table, as stages of the story and of events are rows of different types.
    const auto win = [&](const auto& stages) {
        for (const auto& stage : stages.All()) {
            if (!stage->scenario_id_a && !stage->scenario_id_b)
                continue;
            // Lets each stage be fought by itself, whether or not those before it have been
            // cleared.
            Change([&](server::Call& call) { call.player->Part<server::Progress>().Reach(stage->id); });
            Win(stage->id, 3);
            // A stage may have one story or two. The message reads the story only on failure,
            // which can't happen without one.
            for (const auto& story : {stage->scenario_id_a, stage->scenario_id_b})
                EXPECT_TRUE(!story || isInAlbum(*story)) << stage->id << ": " << *story;
        }
    };
    win(tables->stages);
    win(tables->event_stages);
}
