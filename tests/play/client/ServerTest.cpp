/*
 * Plays the game's network calls against the local server that comes with the play, and checks
 * identities, sessions, error dialogs and the timing of replies. Tests that need a session go
 * through EnterGame first, which registers when no identity is loaded and then opens one. Faults
 * are set with Break before the request they are meant for, and the server's counts tell how many
 * requests really arrived. The last test starts bare clients instead and looks at the saved
 * identities alone.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

#include "app/Deployment.h"
#include "data/api/APICallBack.h"
#include "data/api/Account.h"
#include "data/api/Title.h"
#include "data/player/UserGameData.h"
#include "engine/base/Time.h"
#include "engine/io/Http.h"
#include "network/N7GK.h"
#include "server/Secrets.h"
#include "tests/TempFolder.h"
#include "tests/play/Play.h"

using namespace N7::Entities;
using N7::LocalData::UserGameData;

namespace {

// What the title does with a tap.
void EnterGame(Play& play) {
    // Set before the first request, so that the client has a way to open a lost session again.
    APIClient::Instance()->ReconnectSession = N7::Utils::APICallBack::ReconnectSession;
    auto& identity = UserGameData::Instance();
    bool isOpen = false;
    const auto open = [&] {
        SessionsEntity::Post(SessionsEntity::Reqeust{identity.UUID}, [&](SessionsEntity& reply) {
            N7GK::Instance()->SetKey(reply.gk_key, true);
            isOpen = true;
        });
    };
    if (identity.IsLoaded()) {
        open();
    } else {
        const std::string uuid = server::Secrets::Make(64);
        // The uuid is copied because it belongs to this branch, which may be over when the reply
        // comes. The other captures are references to locals of EnterGame, which waits for isOpen
        // before it returns.
        RegistrationsEntity::Post(RegistrationsEntity::Request{uuid}, [&, uuid](auto& reply) {
            identity.UUID = uuid;
            identity.UserCode = reply.code;
            identity.Save();
            // The session is asked for with identity.UUID, so this has to come after the identity
            // is filled in.
            open();
        });
    }
    play.Run("server \"POST /sessions\"");
    play.Until([&] { return isOpen; });
}

}  // namespace

TEST(LocalServer, KnowsThePlayerAtTheNextStart) {
    const TempFolder folder;
    std::string code;
    // The first start finds an empty folder and registers once; the second loads what the first
    // saved there and must not register.
    for (const int registrations : {1, 0}) {
        Play play(folder.path);
        EnterGame(play);
        EXPECT_EQ(play.server.Count("POST /registrations"), registrations);
        if (code.empty())
            code = UserGameData::Instance().UserCode;
        EXPECT_EQ(UserGameData::Instance().UserCode, code);
        bool isLetIn = false;
        // A call that needs the session shows that it was accepted, not merely opened.
        TutorialProgressEntity::Get([&](auto&) { isLetIn = true; });
        play.Until([&] { return isLetIn; });
        EXPECT_EQ(play.server.Count("POST /sessions"), 1);
    }
}

TEST(LocalServer, ALostSessionIsOpenedAgainForAllCallsThatNeedIt) {
    Play play;
    EnterGame(play);
    play.server.LoseSessions();
    int answers = 0;
    TutorialProgressEntity::Get([&](auto&) { ++answers; });
    MenuUserTransferEntity::Post({}, [&](auto&) { ++answers; });
    play.Until([&] { return answers == 2; });
    // One from EnterGame and one more that both calls share; a reopening for each call would make
    // it 3.
    EXPECT_EQ(play.server.Count("POST /sessions"), 2);
    EXPECT_EQ(play.server.Body("POST /sessions")["uuid"].Text(), UserGameData::Instance().UUID);
}

TEST(LocalServer, FailuresEndInDialogsThatAPlayerUnderstands) {
    // The texts are found in different ways: 503 shows the server's message, 400 shows a text
    // other than the message, and 500 puts the code on a line above the message.
    const struct {
        server::Fault fault;
        std::string dialog, text;
    } cases[] = {
        {{.status = 503, .code = "S2000", .message = "街道の点検中です"},
         "MaintenanceDialog",
         "街道の点検中です"},
        {{.status = 400, .code = "A0120", .message = "その名前は使えません"},
         "GenericMsgBoxOk",
         "入力エラー"},
        {{.status = 500, .code = "A0500", .message = "困りました"},
         "AutoTextModal",
         "エラーコード:A0500\n困りました"},
    };
    for (const auto& test : cases) {
        // A fresh play for each case, so that no dialog or fault is left over from the one before.
        Play play;
        play.Open("Debug/Controls");
        play.server.Break("GET /articles", test.fault);
        ArticleEntity::Get({}, N7::Utils::APICallBack::Error);
        const std::string dialog = "Shade/" + test.dialog;
        play.Until(dialog);
        play.Expect(dialog, test.text);
    }
}

// The server's clock is the game's, however fast that runs.
TEST(LocalServer, SlownessCountsInGameTime) {
    Play play;
    play.server.Break("GET /articles", {.delay = 15});
    const double start = engine::Time::real;
    bool isAnswered = false;
    ArticleEntity::Get([&](auto&) { isAnswered = true; });
    std::this_thread::sleep_for(std::chrono::milliseconds(100));  // it arrives before the next frame
    play.Until([&] { return isAnswered; });
    EXPECT_NEAR(engine::Time::real - start, 15, 1);
    // The long wait must not have led to a second request.
    EXPECT_EQ(play.server.Count("GET /articles"), 1);
}

TEST(LocalServer, AFrameWaitsForEachReplyThatIsNotHeld) {
    Play play;
    // The first three requests get no answer until Mend; the fourth finds the fault used up and is
    // answered normally.
    play.server.Break("GET /articles", {.silent = true, .times = 3});
    const auto send = [&] {
        const auto& address = Deployment::Current();
        const auto credentials =
            httplib::make_basic_authentication_header(address.basicAuthId, address.basicAuthPassword);
        const auto call =
            engine::Http::Send({.url = play.server.EndPoint() + "/articles", .headers = {credentials}});
        // Sends and runs exactly one frame, so the state of the returned call shows what that
        // frame waited for.
        play.Frame();
        return call;
    };
    auto givenUp = send(), first = send(), second = send();
    // A held request that was given up must not upset the waiting for the others.
    givenUp.Abort();

    play.server.Watch([](const server::Moment& moment) {
        if (moment.stage == server::Moment::Arrived)
            std::this_thread::sleep_for(std::chrono::milliseconds(400));  // as on a busy machine
    });
    // The frame inside send has to sit out the 400 ms that the server now spends on an arrival; a
    // frame that didn't wait would leave this call unfinished.
    EXPECT_TRUE(send().IsDone());
    EXPECT_FALSE(first.IsDone() || second.IsDone());
    // Lets the held replies go, and a single frame is then enough to take in both.
    play.server.Mend();
    play.Frame();
    EXPECT_TRUE(first.IsDone() && second.IsDone());
}

TEST(Servers, KnowTheDeviceByIdentitiesOfTheirOwn) {
    const TempFolder folder;
    const char* const servers[] = {"", "http://192.168.1.11/api/v1", "http://192.168.11.1/api/v1"};
    // In the first round no server may find an identity, although the others have already saved
    // theirs in the same folder. In the second each must find its own.
    for (const bool isKnown : {false, true})
        for (const std::string server : servers) {
            // The client ends with each pass, so the next one has to read the identity from the
            // folder.
            const play::Client client({.hidden = true,
                                       .content = {BUILT_CONTENT, "content"},
                                       .folder = folder.path,
                                       .apiServer = server});
            auto& identity = UserGameData::Instance();
            ASSERT_EQ(identity.Load(true), isKnown) << server;
            if (isKnown)
                EXPECT_EQ(identity.UserCode, "at " + server);
            // The UUID is the same for all servers; the code is what tells a mixed-up identity
            // apart.
            identity.UUID = std::string(64, 'a');
            identity.UserCode = "at " + server;
            identity.Save();
        }
}
