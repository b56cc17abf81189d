#include <gmock/gmock.h>

#include <set>

#include "app/device/Platform.h"
#include "app/device/PushNotification.h"
#include "data/api/APICallBack.h"
#include "data/api/Account.h"
#include "data/api/CallOrder.h"
#include "data/api/ClubWorking.h"
#include "data/api/DataUtil.h"
#include "data/api/Decks.h"
#include "data/api/Endpoints.h"
#include "data/api/EntityText.h"
#include "data/api/Gacha.h"
#include "data/api/Home.h"
#include "data/api/Missions.h"
#include "data/api/Presents.h"
#include "data/api/PushToken.h"
#include "data/api/Quests.h"
#include "data/api/Shop.h"
#include "data/api/StoryDataAPI.h"
#include "data/api/Title.h"
#include "data/master/QuestTables.h"
#include "data/player/AccessoryData.h"
#include "data/player/DataStore.h"
#include "data/player/UserGameData.h"
#include "engine/base/Time.h"
#include "network/N7GK.h"
#include "tests/data/GameServer.h"
#include "tests/data/Master.h"

using namespace N7::Entities;
using N7::Utils::APICallBack;
using N7::Utils::ErrorDialog;
using N7::Utils::ScreenServices;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using ErrorInfo = APIClient::ErrorInfo;
using Reply = GameServer::Reply;

constexpr const char* SessionKey = "0123456789abcdef0123456789abcdef";

std::string Session() {
    return engine::ToJson(
        SessionsEntity{.code = "AB", .unixtime = engine::Time::WallSeconds(), .gk_key = SessionKey});
}

// The screens above, as far as server calls know them.
struct Api : Online {
    Api() {
        client().ReconnectSession = APICallBack::ReconnectSession;
        ScreenServices& screens = ScreenServices::Current();
        before = screens;
        screens.showDialog = [this](const ErrorDialog& dialog) { dialogs.push_back(dialog); };
        screens.openScene = [this](const std::string& scene) { opened.push_back(scene); };
        screens.replaceScene = screens.openScene;
        screens.forgetScenes = [this] { opened.push_back("forget"); };
        screens.isTutee = [this] { return tutee; };
        screens.enableHeaderInput = [this] { ++headerInputs; };
    }
    ~Api() override { ScreenServices::Current() = before; }

    // Counts how calls end.
    auto Good() {
        return [this](auto&) { ++good; };
    }
    auto Bad() {
        return [this](const ErrorInfo& error) { failures.push_back(error); };
    }

    ScreenServices before;
    std::vector<ErrorDialog> dialogs;
    std::vector<std::string> opened;
    std::vector<ErrorInfo> failures;
    int good = 0;
    int headerInputs = 0;
    bool tutee = false;
};

}  // namespace

TEST_F(Api, SpeaksTheProtocol) {
    server.On("PUT /my/profile", {{.body = R"({"profile":{"nickname":"Mio"}})",
                                   .headers = {{"SET-COOKIE", "game=1; path=/"}, {"SET-TOKEN", "t1"}}}});
    server.On("GET /my/tutorial_progress", {{.body = R"({"progress":421,"tutee":true,"new":null})"}});
    server.On("POST /my/inherited_password", {{.body = "{}"}});

    std::string nickname;
    ProfileEntity::Put(ProfileEntity::Request{{"木", "a\"b"}},
                       [&](ProfileEntity& reply) { nickname = reply.profile.nickname; });
    Until([&] { return nickname == "Mio"; });
    int32_t progress = 0;
    TutorialProgressEntity::Get([&](TutorialProgressEntity& reply) { progress = reply.progress; });
    Until([&] { return progress == 421; });
    MenuUserTransferEntity::Post({}, Good());
    Until([&] { return good == 1; });

    const auto put = server.All("PUT /my/profile").at(0);
    EXPECT_EQ(put.body, R"({"profile":{"nickname":"\u6728","comment":"a\"b"}})");
    EXPECT_EQ(put.Header("Content-Type"), "application/x-gk-json");
    EXPECT_EQ(put.Header("Cookie"), "game=Brindleway;");
    EXPECT_EQ(put.Header("X-CSRF-Token"), "(none)");
    EXPECT_EQ(put.Header("Authorization"), "Basic dm9ybGFkZXY6azN2cThtMXp0dzVyYTlwZA==");
    EXPECT_EQ(put.Header("X-APP-VERSION"), "2.15.0");
    EXPECT_EQ(put.Header("X-APP-CODE"), "n7");
    EXPECT_EQ(put.Header("X-APP-PLATFORM"), "Other 0.0.0");
    const auto get = server.All("GET /my/tutorial_progress").at(0);
    EXPECT_EQ(get.body, "");
    EXPECT_EQ(get.Header("Cookie"), "game=1; path=/");
    EXPECT_EQ(get.Header("X-CSRF-Token"), "t1");
    EXPECT_EQ(server.All("POST /my/inherited_password").at(0).body, "{}");
}

TEST_F(Api, OtherServersGetNeitherSessionNorCredentials) {
    server.On("GET /list", {{.body = "plain", .type = "text/plain", .headers = {{"SET-COOKIE", "other=1"}}}});
    server.On("GET /articles", {{}});
    std::string text;
    client().Get(server.Url("/list"), [&](const std::string& body) { text = body; });
    Until([&] { return text == "plain"; });
    const auto seen = server.All("GET /list").at(0);
    EXPECT_EQ(seen.Header("Authorization"), "(none)");
    EXPECT_EQ(seen.Header("Cookie"), "(none)");
    EXPECT_EQ(seen.Header("Content-Type"), "application/json; charset=UTF-8");
    ArticleEntity::Get(Good());
    Until([&] { return good == 1; });
    EXPECT_EQ(server.All("GET /articles").at(0).Header("Cookie"), "game=Brindleway;");
}

TEST_F(Api, AnIdOfDotsIsNotSent) {
    server.On("POST /entry", {{}});
    int refused = 0;
    for (const char* id : {".", ".."})
        CampaignEntity::Post(CampaignEntity::Request{id}, Good(), [&](const ErrorInfo&) { ++refused; });
    Until([&] { return refused == 2; });
    EXPECT_THAT(server.All("POST /entry"), IsEmpty());
}

TEST_F(Api, JoinsTheEndPointWithOneSlash) {
    server.On("GET /api/v1/articles", {{}});
    for (const char* base : {"/api/v1", "/api/v1/"}) {
        client().EndPoint = server.Url(base);
        ArticleEntity::Get(Good());
    }
    Until([&] { return good == 2; });
}

TEST_F(Api, ASilentServerIsAskedThreeTimes) {
    server.On("GET /articles", {{.silent = true}});
    APIClient::Retry retry;
    double gaveUp = 0;
    ArticleEntity::Get(Good(), Bad(), [&](const APIClient::Retry& again) {
        retry = again;
        gaveUp = engine::Time::real;
    });
    Until([&] { return !!retry; }, 1);
    EXPECT_NEAR(gaveUp, 60, 2);
    Until([&] { return server.All("GET /articles").size() == 3; });
    server.On("GET /articles", {{}});
    retry();
    Until([&] { return good == 1; });
    EXPECT_THAT(failures, IsEmpty());

    // Without a handler for it, a time-out is a failure like any other.
    server.On("GET /articles", {{.silent = true}});
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return failures.size() == 1; }, 1);
    EXPECT_EQ(failures[0].responseCode, 0);
}

TEST_F(Api, ABusyServerIsAskedTwiceMore) {
    server.On("GET /articles", {{408}, {408}, {}});
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return good == 1; });
    server.On("GET /articles", {{408}});
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return failures.size() == 1; });
    EXPECT_EQ(failures[0].responseCode, 408);
    EXPECT_EQ(server.All("GET /articles").size(), 6);
}

TEST_F(Api, AnOutdatedAnswerIsAskedForAgain) {
    constexpr const char* read = "GET /my/tutorial_progress";
    server.On("PUT /my/profile", {{400}});
    server.On("POST /my/push_token", {{}});
    std::vector<int32_t> seen;
    const auto ask = [&] {
        TutorialProgressEntity::Get([&](TutorialProgressEntity& reply) { seen.push_back(reply.progress); });
    };
    // The answer to the first one is old when it comes.
    const auto askSlowly = [&] {
        server.On(read, {{.body = R"({"progress":1})", .silent = true}, {.body = R"({"progress":2})"}});
        seen.clear();
        const size_t before = server.All(read).size();
        ask();
        Until([&] { return server.All(read).size() > before; });
    };

    // A change was answered meanwhile. One that has failed may have counted, too.
    askSlowly();
    ProfileEntity::Put(ProfileEntity::Request{}, Good(), Bad());
    Until([&] { return failures.size() == 1; });
    server.Speak();
    Until([&] { return !seen.empty(); });
    EXPECT_THAT(seen, ElementsAre(2));

    // The push token changes nothing that the player has.
    askSlowly();
    PushTokenEnity::Post(PushTokenEnity::Request{}, Good(), Bad());
    Until([&] { return good == 1; });
    server.Speak();
    Until([&] { return !seen.empty(); });
    EXPECT_THAT(seen, ElementsAre(1));

    // Of two reads, the later one was first.
    askSlowly();
    ask();
    Until([&] { return seen.size() == 1; });
    server.Speak();
    Until([&] { return seen.size() == 2; });
    EXPECT_THAT(seen, ElementsAre(2, 2));
}

TEST_F(Api, TheTitleEndsTheReadsThatAreUnderWay) {
    for (const Reply& reply :
         {Reply{.silent = true}, Reply{.status = 500, .silent = true},
          Reply{.status = 401, .headers = {{"SET-COOKIE", "game=old"}}, .silent = true}}) {
        server.On("GET /articles", {reply});
        const size_t before = server.All("GET /articles").size();
        ArticleEntity::Get(Good(), Bad());
        Until([&] { return server.All("GET /articles").size() > before; });
        CallOrder::Forget();
        server.Speak();
        Until([] { return engine::Http::InFlight() == 0; });
        const double answered = engine::Time::real;
        Until([&] { return engine::Time::real > answered + 3; });
        EXPECT_EQ(server.All("GET /articles").size(), before + 1);
    }
    EXPECT_EQ(good, 0);
    EXPECT_THAT(failures, IsEmpty());
    server.On("GET /articles", {{}});
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return good == 1; });
    EXPECT_EQ(server.All("GET /articles").back().Header("Cookie"), "game=Brindleway;");
}

TEST_F(Api, AReadThatWasRefusedBeforeTheTitleOpensNoSessionThere) {
    server.On("GET /articles", {{401}});
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return !server.All("GET /articles").empty() && engine::Http::InFlight() == 0; });
    CallOrder::Forget();
    Wait(3);
    EXPECT_THAT(server.All("POST /sessions"), IsEmpty());
}

TEST_F(Api, FailuresArriveOnceWithWhatTheServerSaid) {
    const std::string error = R"({"error":{"code":"A0120","message":"no","status":400}})";
    const std::string html = "<html></html>";
    const struct {
        Reply reply;
        int status;
        bool isHtml;
        std::string code, body;
    } cases[] = {
        {{400, error}, 400, false, "A0120", error},
        {{400, error, "application/json"}, 400, false, "A0120", error},
        {{500, html, "text/html; charset=utf-8"}, 500, true, "", html},
        {{503, "", "application/json"}, 503, false, "", ""},
        // Replies that can't be deciphered or don't fit their class have failed too.
        {{200, "{}", "application/json; charset=utf-8"}, 200, false, "A029", ""},
        {{200, "", "application/json"}, 200, false, "", ""},
        {{200, R"({"articles":[{"kind":null}]})"}, 200, false, "", R"({"articles":[{"kind":null}]})"},
    };
    for (const auto& test : cases) {
        failures.clear();
        server.On("GET /articles", {test.reply});
        ArticleEntity::Get(Good(), Bad());
        Until([&] { return !failures.empty(); });
        EXPECT_EQ(failures.size(), 1);
        EXPECT_EQ(failures[0].responseCode, test.status);
        EXPECT_EQ(failures[0].hasHtmlText, test.isHtml);
        EXPECT_EQ(failures[0].errorCode, test.code);
        if (test.code == "A029")
            EXPECT_EQ(engine::FromJson<engine::Json>(failures[0].bodyText)["error"]["status"].Int(), 2929);
        else
            EXPECT_EQ(failures[0].bodyText, test.body);
    }
    EXPECT_EQ(good, 0);

    client().EndPoint = "http://127.0.0.1:1";
    failures.clear();
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return !failures.empty(); });
    EXPECT_EQ(failures[0].responseCode, 0);
}

TEST_F(Api, NothingGoesOutInTheClear) {
    client().SetGk(nullptr);
    MenuUserTransferEntity::Post({}, Good(), Bad());
    EXPECT_THAT(failures, IsEmpty());  // never inside the call
    Until([&] { return failures.size() == 1; });
    EXPECT_THAT(server.All("POST /my/inherited_password"), IsEmpty());
}

TEST_F(Api, AnExpiredSessionHealsItselfForAllWhoWait) {
    N7::LocalData::UserGameData::Instance().UUID = "me";
    server.On("GET /articles", {{401}, {}});
    server.On("POST /my/inherited_password", {{401}, {}});
    server.On("POST /sessions", {{.body = Session()}});
    ArticleEntity::Get(Good(), Bad());
    MenuUserTransferEntity::Post({}, Good(), Bad());
    Until([&] { return good == 2; });
    EXPECT_EQ(server.All("POST /sessions").size(), 1);
    EXPECT_EQ(server.All("POST /sessions")[0].body, R"({"uuid":"me"})");
    EXPECT_THAT(dialogs, IsEmpty());
}

TEST_F(Api, ALateRefusalUsesTheSessionThatIsThereByThen) {
    server.On("GET /articles", {{.status = 401, .headers = {{"SET-COOKIE", "game=2"}}}, {}});
    server.On("POST /my/inherited_password", {{.status = 401, .silent = true}, {}});
    server.On("POST /sessions", {{.body = Session()}});
    ArticleEntity::Get(Good(), Bad());
    MenuUserTransferEntity::Post({}, Good(), Bad());
    Until([&] { return good == 1; });
    server.Speak();
    Until([&] { return good == 2; });
    EXPECT_EQ(server.All("POST /sessions").size(), 1);
}

TEST_F(Api, EachReplyIsReadWithTheKeyOfItsRequest) {
    server.On("POST /my/inherited_password", {{.body = R"({"inherited_password":"x"})"}});
    MenuUserTransferEntity::Post({}, Good(), Bad());
    N7GK::Instance()->SetKey(SessionKey, true);
    Until([&] { return good == 1; });
}

TEST_F(Api, ACallDoesNotAskForSessionsForever) {
    server.On("GET /articles", {{401}});
    server.On("POST /sessions", {{.body = Session()}});
    ArticleEntity::Get(Good(), Bad());
    Until([&] { return failures.size() == 1; });
    EXPECT_EQ(failures[0].responseCode, 401);
    EXPECT_EQ(server.All("POST /sessions").size(), 2);
}

TEST_F(Api, ARefusedSessionIsTheOneThingThePlayerHearsOf) {
    const struct {
        Reply session;
        bool tutee;
        std::string dialog, scene;
    } cases[] = {
        {{401}, false, "通信エラー", "Assets/App/Scenes/SplashScene.scene"},
        {{500}, false, "セッションエラー", "Assets/App/Scenes/StartScene.scene"},
        {{.body = R"({"gk_key":"short"})"}, false, "セッションエラー", "Assets/App/Scenes/StartScene.scene"},
        {{500}, true, "", "Assets/App/Scenes/StartScene.scene"},
    };
    for (const auto& test : cases) {
        server.On("GET /articles", {{401}});
        server.On("POST /sessions", {test.session});
        dialogs.clear();
        opened.clear();
        tutee = test.tutee;
        ArticleEntity::Get(Good(), Bad());
        Until([&] { return !dialogs.empty() || !opened.empty(); });
        if (!test.dialog.empty()) {
            const auto& dialog = dialogs.back();  // after the one about the clock
            EXPECT_EQ(dialog.title, test.dialog);
            EXPECT_THAT(opened, IsEmpty());
            dialog.onCancel();
        }
        EXPECT_THAT(opened, ElementsAre("forget", test.scene));
    }
    EXPECT_THAT(failures, IsEmpty());
}

TEST_F(Api, TryingAgainAfterALostSessionBringsAllCallsBack) {
    server.On("GET /articles", {{401}});
    server.On("POST /my/inherited_password", {{401}});
    server.On("POST /sessions", {{.status = 500, .silent = true}});
    ArticleEntity::Get(Good(), Bad());
    MenuUserTransferEntity::Post({}, Good(), Bad());
    Until([&] { return !server.All("POST /sessions").empty() && engine::Http::InFlight() == 1; });
    Wait(1);  // both ask for the session
    server.Speak();
    Until([&] { return !dialogs.empty(); });
    server.On("GET /articles", {{}});
    server.On("POST /my/inherited_password", {{}});
    dialogs[0].onOk();
    Until([&] { return good == 2; });
    EXPECT_THAT(opened, IsEmpty());
    EXPECT_EQ(dialogs.size(), 1);
}

TEST_F(Api, TryingAgainHelpsHoweverOftenASessionFailedToOpen) {
    server.On("GET /articles", {{401}, {401}, {401}, {401}, {}});
    server.On("POST /sessions", {{500}, {500}, {500}, {.body = Session()}});
    ArticleEntity::Get(Good(), Bad());
    for (size_t tries = 1; tries < 4; ++tries) {
        Until([&] { return dialogs.size() == tries; });
        dialogs.back().onOk();
    }
    Until([&] { return good == 1; });
    EXPECT_THAT(failures, IsEmpty());
}

TEST_F(Api, CallsRefusedWhileThePlayerIsAskedWaitForTheAnswer) {
    const struct {
        int session;
        bool answered;
    } cases[] = {{500, true}, {500, false}, {401, false}};
    for (const auto& test : cases) {
        server.On("GET /articles", {{401}, {}});
        server.On("POST /my/inherited_password", {{401}, {}});
        server.On("POST /sessions", {{test.session}, {.body = Session()}});
        const size_t sessions = server.All("POST /sessions").size();
        good = 0;
        ArticleEntity::Get(Good(), Bad());
        Until([&] { return !dialogs.empty(); });
        MenuUserTransferEntity::Post({}, Good(), Bad());
        const double refused = engine::Time::real;
        Until([&] { return engine::Time::real > refused + 5; });
        EXPECT_EQ(dialogs.size(), 1);
        EXPECT_EQ(server.All("POST /sessions").size(), sessions + 1);
        if (test.answered) {
            dialogs[0].onOk();
        } else {  // a dialog that is gone holds nobody up
            server.On("GET /articles", {{401}, {}});
            dialogs.clear();
            ArticleEntity::Get(Good(), Bad());
        }
        Until([&] { return good == (test.answered ? 2 : 3); });
        dialogs.clear();
        EXPECT_THAT(failures, IsEmpty());
    }
}

TEST_F(Api, AWrongClockIsMentionedAndNoObstacle) {
    engine::Time::SetVirtualWall(1'600'000'000'000);
    server.On("GET /articles", {{401}, {}});
    for (const int off : {85, 95}) {
        auto session = engine::FromJson<SessionsEntity>(Session());
        session.unixtime += off;
        server.On("POST /sessions", {{.body = engine::ToJson(session)}});
        server.On("GET /articles", {{401}, {.type = "application/json"}});
        const int before = good;
        ArticleEntity::Get(Good(), Bad());
        Until([&] { return good == before + 1; }, 0.01);
        EXPECT_EQ(dialogs.size(), off > 90) << off;
    }
    EXPECT_EQ(dialogs.at(0).title, "端末時間がずれています");
    engine::Time::SetVirtualWall(0);
}

TEST_F(Api, AnEmptyAnswerBringsNothingAndIsAFailure) {
    const auto buy = [this]<class Entity>(std::type_identity<Entity>, const std::string& path) {
        server.On("PUT " + path, {{.body = "{}"}});
        Entity::Put(typename Entity::Request{}, Good(), Bad());
    };
    const std::string shop = "/billing_point_shop/";
    buy(std::type_identity<StaminaTransactionUpdateEntity>(), "/my/stamina_items/0/transactions/0");
    buy(std::type_identity<StaminaRecoveryTransactionUpdateEntity>(),
        shop + "stamina_recovery/transactions/0");
    buy(std::type_identity<WeekdayStaminaRecoveryTransactionUpdate>(),
        shop + "weekday_stamina_recovery/transactions/0");
    buy(std::type_identity<BoxCapacityTransactionUpdateEntity>(),
        shop + "enhancement_item_capacity/transactions/0");
    buy(std::type_identity<N7::Gacha::GachaTransactionUpdateEntity>(), "/gachas/0/lineups/0/transactions/0");
    buy(std::type_identity<N7::Present::UpdatePresentEntity>(), "/my/gifts/0");
    buy(std::type_identity<N7::Deck::DeckUpdateEntity>(), "/my/decks/0");
    buy(std::type_identity<N7::Deck::DeckEntity>(), "/my/decks/0");
    buy(std::type_identity<N7::Mission::MissionUpdateEntity>(), "/my/missions/0");
    buy(std::type_identity<N7::Mission::DailyMissionUpdateEntity>(), "/my/daily_missions/0");
    buy(std::type_identity<N7::ClubWorking::ClubWorkingForceCompleteTransactionUpdateEntity>(),
        "/my/club_working/workings/0/transactions/0");
    Until([&] { return failures.size() + good == 11; });
    EXPECT_EQ(good, 0);
}

TEST_F(Api, ThePolicyChoosesByCodeThenStatusThenScreen) {
    const auto error = [](int64_t status, const char* code, bool isHtml = false) {
        ErrorInfo info;
        info.responseCode = status;
        info.errorCode = code;
        info.errorMessage = "m";
        info.hasHtmlText = isHtml;
        return info;
    };
    const struct {
        ErrorInfo error;
        std::string elsewhere, onTitle;  // template | title | label
    } cases[] = {
        {error(400, "S1000"), "AppVersionUpDialog||", "AppVersionUpDialog||"},
        {error(503, "S2000"), "MaintenanceDialog||m", "MaintenanceDialog||m"},
        {error(400, "A1321"), "GenericMsgBoxOk|通信エラー|エラーコード:A1321\nm",
         "GenericMsgBoxOk|通信エラー|エラーコード:A1321\nm"},
        {error(400, "A0120"), "GenericMsgBoxOk|入力エラー|m", "GenericMsgBoxOk|入力エラー|m"},
        {error(0, "X"),
         "GenericMsgBoxCancel|通信エラー|通信エラーが発生しました。\n電波状況の良好な場所でお試しください。",
         "AutoTextModal|通信エラー|通信エラーが発生しました。\n電波状況の良好な場所でお試しください。"},
        {error(500, "", true), "AutoTextModal|通信エラー|エラーが発生しました。",
         "AutoTextModal|通信エラー|エラーが発生しました。"},
        {error(500, " "), "AutoTextModal|通信エラー|エラーコード: \nm",
         "AutoTextModal|通信エラー|エラーコード: \nm"},
    };
    engine::Scene& scene = engine::Scenes::CreateEmpty("HomeScene");
    engine::Scenes::SetActive(&scene);
    for (const bool onTitle : {false, true}) {
        if (onTitle)
            scene.path = "Assets/App/Scenes/StartScene.scene";
        for (const auto& test : cases) {
            APICallBack::Error(test.error);
            const ErrorDialog& dialog = dialogs.back();
            EXPECT_EQ(
                dialog.layout.substr(dialog.layout.rfind('/') + 1) + "|" + dialog.title + "|" + dialog.label,
                onTitle ? test.onTitle : test.elsewhere);
        }
        EXPECT_THAT(opened, IsEmpty());
        dialogs.back().onCancel();
        EXPECT_THAT(opened, ElementsAre("forget", onTitle ? "Assets/App/Scenes/SplashScene.scene"
                                                          : "Assets/App/Scenes/StartScene.scene"));
        opened.clear();
    }
    EXPECT_EQ(dialogs.size(), 2 * std::size(cases));
}

TEST_F(Api, StreamsGiveOneValueOrNone) {
    const auto ask = [&](APIClient::Failed failed = {}, APIClient::Timeout timeout = {}) {
        return ArticleEntity::ProcessAPIRx({}, APIType::GET, std::move(failed), std::move(timeout));
    };
    int values = 0, ends = 0;
    const auto count = [&](const auto& stream) {
        stream.Subscribe(
            nullptr, [&](const auto& value) { values += value.result != nullptr; }, [&] { ++ends; });
    };
    count(ArticleEntity::Return());
    EXPECT_EQ(values, 0);
    EXPECT_EQ(ends, 1);

    server.On("GET /articles", {{}, {500}});
    count(ask());
    Until([&] { return ends == 2; });
    EXPECT_EQ(values, 1);
    count(ask(Bad()));
    Until([&] { return ends == 3; });
    EXPECT_EQ(failures.size(), 1);

    tutee = true;
    count(ask());
    Until([&] { return dialogs.size() == 1; });
    EXPECT_EQ(headerInputs, 1);

    // A time-out leaves the stream open for the retry.
    server.On("GET /articles", {{.silent = true}});
    count(ask());
    Until([&] { return dialogs.size() == 2; }, 1);
    server.On("GET /articles", {{}});
    dialogs[1].onClose();
    Until([&] { return ends == 4; });
    EXPECT_EQ(values, 2);
}

TEST_F(Api, ArticlesAreOneListForAllScreens) {
    EXPECT_EQ(ArticleEntity::GetURL("topics"), "");
    server.On("GET /articles", {{.body = R"({"articles":[{"label":"topics","kind":1,"url":"a"},)"
                                         R"({"label":"terms","kind":2,"url":"b"}]})"},
                                {.body = R"({"articles":[{"label":"terms","kind":3,"url":"c"}]})"}});
    ArticleEntity::Get(Good());
    Until([&] { return good == 1; });
    EXPECT_EQ(ArticleEntity::GetURL("topics"), "a");
    EXPECT_EQ(ArticleEntity::GetURL(2), "b");
    ArticleEntity::Get(Good());
    Until([&] { return good == 2; });
    EXPECT_EQ(ArticleEntity::GetURL("topics"), "");
    EXPECT_EQ(ArticleEntity::GetURL(ArticleEntity::ArticleInfo::Terms), "c");
}

TEST_F(Api, AMissionsScenarioIsMarkedAsWatched) {
    using N7::Mission::MissionADVUpdateEntity;
    server.On("PUT /my/mission_adventures/7", {{.body = R"({"mission_adventure":{"id":7,"watched":true}})"}});
    std::optional<MissionADVUpdateEntity> reply;
    MissionADVUpdateEntity::Put(MissionADVUpdateEntity::Request{7},
                                [&](MissionADVUpdateEntity& received) { reply = received; });
    Until([&] { return reply.has_value(); });
    EXPECT_EQ(reply.value().mission_adventure.id, 7);
    EXPECT_TRUE(reply.value().mission_adventure.watched);
}

TEST_F(Api, PushTokensFollowTheSetting) {
    server.On("POST /my/push_token", {{}});
    server.On("POST /my/push_token/removal", {{}});
    PushTokenEnity::SendToken();
    PushNotification::OnTokenReceived("t");
    Until([] { return !PushNotification::GetToken().empty(); });
    EXPECT_THAT(server.All("POST /my/push_token"), IsEmpty());
    PushTokenEnity::SendToken();
    PushTokenEnity::DeleteToken();
    Until([&] { return engine::Http::InFlight() == 0; });
    EXPECT_EQ(server.All("POST /my/push_token").at(0).body, R"({"token":"t"})");
    EXPECT_EQ(server.All("POST /my/push_token/removal").at(0).body, "{}");
    EXPECT_EQ(Platform::Current().Record().back(), "no topic PUSH_MEMBER");
}

namespace {

struct Shopping {
    std::string shop = "a/b 1";
    int64_t product = -5;
    int32_t count = 2;
    RECORD(Shopping, hidden(shop), hidden(product), count)
};

}  // namespace

TEST(EntityRequest, PutsItsMembersInTheirPlaces) {
    const EntityRequest request(Shopping{});
    EXPECT_EQ(request.ApiFullURL("/shops/{shop}/products/{product}"), "/shops/a%2Fb%201/products/-5");
    EXPECT_EQ(request.RequestJson(), R"({"count":2})");
    EXPECT_THROW(request.ApiFullURL("/{other}"), std::logic_error);
    EXPECT_EQ(EntityRequest(RegulationEntity::ReglationAgreeRequest{3}).RequestJson(),
              R"({ "regulation_version" : { "current_version" : 3 } })");
    EXPECT_EQ(EntityRequest(CooperationRequest("i", "p")).RequestJson(),
              R"({"coop_id":"i","password":"p","coop_type":"SP_VELK","uuid":""})");
}

TEST(Entities, TellTheirClassAndContent) {
    MenuUserTransferEntity reply;
    reply.inherited_password = "x";
    EXPECT_EQ(ToString(reply), R"([N7::Entities::MenuUserTransferEntity] => {"inherited_password":"x"} )");

    BadgeEntity badges;
    badges.badge.end_at_collab_event = 9;
    EXPECT_THAT(ToString(badges), testing::EndsWith("end_at_collab_event:9"));
    EXPECT_EQ(ToString(QuestTransactionRetireEntity::Request{3, 4}), "id:3");
}

TEST(Endpoints, NameEachClassOnce) {
    std::set<std::string_view> names;
    for (const Endpoint& endpoint : Endpoint::All())
        EXPECT_TRUE(names.insert(endpoint.entity).second) << endpoint.entity;
    EXPECT_EQ(Endpoint::Of("StaminaItemsEntity").path, "/my/stamina_items/");
    EXPECT_THROW(Endpoint::Of("ExceptionEntity"), std::out_of_range);
}

TEST_F(Api, RewardsBringTheListsThatChanged) {
    using enum N7::Data::ItemCategory;
    using N7::Data::DataStore;
    server.On("GET /my/accessories", {{.body = R"({"accessories":{"4":{"id":4,"master_id":1}}})"}});
    server.On("GET /my/stamina_items/", {{.status = 500}});
    const N7::Data::ItemCategory rewards[] = {Card, Accessory, GameCoinPoint, Card, Accessory, StaminaItem};
    N7::Utils::DataUtil::UpdateDataByItemCategory(rewards, false, false, Bad(), {});
    Until([&] { return DataStore::AccessoryData() && failures.size() == 1; });
    EXPECT_EQ(DataStore::GetAccessoryData(4)->master_id, 1);
    EXPECT_THAT(server.All("GET /my/accessories"), testing::SizeIs(1));
    EXPECT_THAT(server.All("GET /my/cards"), IsEmpty());
    EXPECT_THAT(server.All("GET /my/header"), IsEmpty());
}

TEST_F(Api, TheStoryGrowsLevelByLevel) {
    using N7::Data::DataStore;
    using N7::Data::StoryDataAPI;
    Master master;
    auto event = With<N7::Data::MasterEventChapterData>([](auto& row) {
        row.id = 901;
        row.is_event = true;
    });
    master.Set(&N7::Data::MasterDataContainer::event_chapters, {event});
    server.On("GET /my/chapters", {{.body = R"({"chapters":{"a":{"id":7,"master_id":1}}})"}});
    server.On("GET /special/chapters", {{.body = R"({"chapters":{"b":{"id":8,"master_id":901}}})"}});
    server.On("GET /special/chapters/8/episodes",
              {{.body = R"({"episodes":{"c":{"id":5,"master_id":91}}})"}});
    server.On("GET /special/chapters/8/episodes/5/stages",
              {{.body = R"({"stages":{"d":{"id":6,"master_id":911,"locked":true}}})"}});

    EXPECT_TRUE(StoryDataAPI::CheckIfNextDay());
    const auto done = [this] { ++good; };
    StoryDataAPI::RefreshChapters(done);
    Until([&] { return good == 1; });
    EXPECT_FALSE(StoryDataAPI::CheckIfNextDay());
    const auto chapter = DataStore::StoryData().Chapters.at(901);
    EXPECT_TRUE(chapter->Data.clientEventFlag);

    StoryDataAPI::RefreshEpisodes(done, 8, false, false);
    Until([&] { return good == 2; });
    StoryDataAPI::RefreshEpisodes(done, 8, false, false);
    EXPECT_EQ(good, 3) << "they are there already";
    StoryDataAPI::RefreshStage(done, chapter, {}, false);
    Until([&] { return good == 4; });
    StoryDataAPI::RefreshChapters(done);
    Until([&] { return good == 5; });
    EXPECT_TRUE(DataStore::StoryData().FindStage(911)->Data.locked);

    // Both calls find that the story has moved on: the player hears of it once.
    const Reply movedOn{.status = 400, .body = R"({"error":{"code":"A1321","message":"?"}})"};
    server.On("GET /my/chapters", {movedOn});
    server.On("GET /special/chapters", {movedOn});
    StoryDataAPI::RefreshChapters(done);
    Until([&] { return !opened.empty(); });
    EXPECT_EQ(dialogs.size(), 1);
    EXPECT_THAT(opened, ElementsAre("Assets/App/Scenes/Story/StoryScene.scene"));
    EXPECT_TRUE(DataStore::StoryData().Empty());
    EXPECT_EQ(good, 5);
}

TEST(Requests, QuestsWithoutADeckLeaveTheChoiceToTheServer) {
    const auto body = [](const auto& request) { return EntityRequest(request).RequestJson(); };
    const std::string none = R"({"supporting_deck_card_id":null, "using_deck_id":null})";
    N7::Data::QuestTransactionData alone{.using_deck_id = 3};
    EXPECT_EQ(body(QuestTransactionCreateEntity::Request{1, alone}), none);
    EXPECT_EQ(body(EventTransactionCreateEntity::Request{1, {}}), none);
    EXPECT_EQ(body(EventTransactionCreateEntity::Request{1, alone}),
              R"({"quest_id":1,"transaction":{"id":0,"stage_id":null,"using_deck_id":3,)"
              R"("supporting_deck_card_id":0,"no_friend":false}})");
    const ShopProductTransactionUpdateEntity::Request purchase{"s 1", 2, 3};
    EXPECT_EQ(body(purchase), "{}");
    EXPECT_EQ(EntityRequest(purchase).ApiFullURL(Endpoint::Of("ShopProductTransactionUpdateEntity").path),
              "/shops/s%201/products/2/transactions/3");
}

TEST(Requests, ABattleComesWithItsEnemies) {
    const auto battle = engine::FromJson<QuestTransactionUpdateEntity>(
        R"({"stage":{"id":4},"tree_hp":900,"boss":null,"game_mode_rule":null,
            "deck":{"leader_skill":{"id":3},"cards":[{"order":1,"supporter":null,"base_info":{"element":2}}]},
            "multiple_bosses":[{"id":"b","statuses":[{"element":1,"enemy":{"hp":70}}]}],
            "wave_timelines":[{"id":"w","drop_box_type":null,"pop_time":2,
                               "attr_resistances":{"type_long":50}}]})");
    EXPECT_EQ(battle.tree_hp, 900);
    EXPECT_EQ(battle.deck.cards[0]->base_info.element, Battle::BattleMain::AttributeType::BLUE);
    EXPECT_EQ(battle.multiple_bosses[0]->statuses[0].enemy->hp, 70);
    EXPECT_EQ(battle.wave_timelines[0].attr_resistances.type_long, 50);
    EXPECT_EQ(battle.wave_timelines[0].pop_time, 2);
}

TEST(Shop, EachUnitMayCostMore) {
    const ShopEntity::ShopItem item{.purchased_quantity = 1,
                                    .purchase_limit_quantity = 3,
                                    .min_price = 100,
                                    .max_price = 300,
                                    .growth_kind = 3};
    EXPECT_EQ(item.CurrentPrice(), 200);
    EXPECT_EQ(item.AllPrice(), 500);
    EXPECT_EQ(item.AllPrice(3, 2), 0);
}

TEST(Requests, ASupporterWithoutValuesAndACharmWithoutASkillHaveNone) {
    const auto card = engine::FromJson<N7::Data::BattleCardData>(
        R"({"supporter":{"passive_skills":[]},"assist":{"base_info":{"hp":5}},"accessories":[{"master_id":1}]})");
    EXPECT_FALSE(card.supporter->base_info);
    EXPECT_EQ(card.assist->base_info.value().hp, 5);
    EXPECT_FALSE(card.accessories.at(0).passive_skill);
}
