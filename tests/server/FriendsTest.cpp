/*
 * Checks friendship between players, the guests who come along, and the titles worn. Requests go
 * out as the player who entered or logged in last, so a test that enters a second player speaks
 * for that one until it logs in as the first again. Friend requests are numbered from 1 across
 * both players, which is why either side can name them by number. Where a state is hard to reach
 * by requests, the tests write it into the game directly.
 */
#include "engine/base/Time.h"
#include "server/Items.h"
#include "server/friends/People.h"
#include "tests/server/Served.h"

using namespace server;

namespace {

struct Fellows : Served {
    // Status 1 accepts a request and 2 refuses it. The reply is null if the answer is not allowed.
    Json Answer(int id, int status) {
        return Ask("PUT /my/fellow_requests/" + std::to_string(id),
                   Object({{"id", id}, {"fellow_request", Object({{"status", status}})}}));
    }
    bool AskFor(const std::string& code) { return !Ask("POST /users/" + code + "/fellow_requests").IsNull(); }
    bool IsFriend(const std::string& code) {
        return !Ask("GET /my/fellowships")["fellowships"][code].IsNull();
    }
    // Takes Json rather than a number, so that null can be sent to take the title off.
    Json Wear(const Json& id) { return Ask("POST /my/title_items", Object({{"title_item_id", id}})); }

    const Account me = Enter();
};

}  // namespace

TEST_F(Fellows, TwoPlayersBecomeFriendsOnceAndPartOnBothSides) {
    const Account other = Enter();
    // The player who entered last is speaking here, so this is a request to himself.
    EXPECT_FALSE(AskFor(other.code));
    EXPECT_FALSE(AskFor("999"));
    EXPECT_EQ(error.errorCode, "A0201");
    EXPECT_TRUE(AskFor(me.code));
    // Asking twice succeeds but leaves a single request, as the missing number 2 shows further
    // down.
    EXPECT_TRUE(AskFor(me.code));
    EXPECT_TRUE(Answer(1, 1).IsNull()) << "only the one who is asked may answer";

    ASSERT_TRUE(Login(me.uuid));
    EXPECT_TRUE(Ask("GET /my/fellow_requests")["fellow_requests"]["2"].IsNull());
    // Accepting again is answered like the first time and must not count the friend twice.
    // Refusing after accepting is not allowed.
    for (int repeat = 0; repeat < 2; ++repeat)
        EXPECT_EQ(Answer(1, 1)["fellow_request"]["from_user"]["fellowship_count"].Int(), 1);
    EXPECT_TRUE(Answer(1, 2).IsNull());
    EXPECT_TRUE(IsFriend(other.code));
    EXPECT_FALSE(AskFor(other.code));

    ASSERT_TRUE(Login(other.uuid));
    EXPECT_TRUE(IsFriend(me.code));
    Ask("POST /my/fellowships/" + me.code + "/removal");
    // After parting, the old request no longer stands in the way, and the new one gets number 2.
    EXPECT_TRUE(AskFor(me.code));
    ASSERT_TRUE(Login(me.uuid));
    EXPECT_FALSE(IsFriend(other.code));
    EXPECT_FALSE(Answer(2, 2).IsNull());
    EXPECT_TRUE(Answer(2, 1).IsNull()) << "it was refused";
}

TEST_F(Fellows, AFullListOnEitherSideKeepsARequestWaiting) {
    const Account other = Enter();
    ASSERT_TRUE(AskFor(me.code));
    // Fills the list with copies of one code up to the limit less room. Only the length matters,
    // and whatever friends were in it are replaced.
    const auto leaveRoom = [&](const Account& whose, int room) {
        game->Change([&](Game& all) {
            Player& player = *all.Find(whose.code);
            player.Part<Friends>().codes.assign(player.Level().max_fellow - room, "010000001");
        });
    };
    ASSERT_TRUE(Login(me.uuid));
    // Each side is full in turn while the other has room. Asking and accepting fail both times,
    // yet request 1 must survive, since it is accepted after the loop.
    for (const Account& full : {me, other}) {
        leaveRoom(full, 0);
        EXPECT_FALSE(AskFor(other.code));
        EXPECT_TRUE(Answer(1, 1).IsNull());
        leaveRoom(full, 1);
    }
    Answer(1, 1);
    EXPECT_TRUE(IsFriend(other.code));
}

TEST_F(Fellows, OnlyWhoHasANameComesAlongAsAGuest) {
    const Account other = Enter();
    ASSERT_TRUE(Login(me.uuid));
    // Guests are drawn, so a single look that misses him proves nothing; hence up to twenty.
    const auto isOffered = [&] {
        for (int draw = 0; draw < 20; ++draw)
            if (!Ask("GET /my/supporters")["guest"][other.code].IsNull())
                return true;
        return false;
    };
    EXPECT_FALSE(isOffered());
    game->Change([&](Game& all) { all.Find(other.code)->nickname = "ソラネ"; });
    EXPECT_TRUE(isOffered());
}

TEST_F(Fellows, AGuestWhoHasAcceptedComesAlongAsAFriendAtOnce) {
    const std::string resident = People::Residents().front();
    ASSERT_TRUE(AskFor(resident));
    // Two minutes later the resident is a friend without anyone having sent an answer.
    game->SetClock(engine::Time::WallMilliseconds() + 120'000);
    EXPECT_FALSE(Ask("GET /my/supporters")["friends"][resident].IsNull());
}

TEST_F(Fellows, OnlyAnOwnTitleIsWornAndItIsNewUntilListed) {
    EXPECT_TRUE(Wear(2).IsNull());
    Act([](Call& call) { Give(call, Item{ItemCategory::RecordTitle, 2, 1}); });
    EXPECT_EQ(Ask("GET /my/badge")["badge"]["new_title"].Int(), 1);
    // The listing itself still shows the title as not verified, and only afterwards is it no
    // longer new. The badge therefore has to be asked before and after.
    EXPECT_EQ(Ask("GET /my/title_items")["title_items"]["2"]["verified"].Int(), 0);
    EXPECT_EQ(Ask("GET /my/badge")["badge"]["new_title"].Int(), 0);
    Wear(2);
    EXPECT_EQ(Ask("GET /users/" + me.code)["user"]["title_item_id"].Int(), 2);
    Wear(nullptr);
    EXPECT_EQ(Ask("GET /users/" + me.code)["user"]["title_item_id"].Int(), 0);
}
