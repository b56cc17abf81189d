/*
 * Walks through the title scene as a player would, against a test server whose accounts the tests
 * arrange: registration, login, changed terms, failed calls, transfers and links of accounts,
 * menus, news and the cache. Register, OfferAccount and OfferLink put accounts on the server,
 * while Open, Answer, AskForTransfer and AskForLink act on the screen. What the device remembers
 * lies in `folder`, so a new Play on the same folder is a restart. The tests compare the identity
 * in UserGameData, the calls the server has counted and the files on disk.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/storage/PathUtil.h"
#include "data/api/ApplicationInitialize.h"
#include "data/api/Ask.h"
#include "data/api/Items.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/DataStore.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "features/decks/PlayerDecks.h"
#include "flow/title/NewIdentity.h"
#include "flow/title/StartSceneController.h"
#include "flow/title/TitleDialogs.h"
#include "network/APIClient.h"
#include "play/Sight.h"
#include "server/Secrets.h"
#include "tests/FullDisk.h"
#include "tests/TempFolder.h"
#include "tests/play/Play.h"

using N7::LocalData::UserGameData;
using play::FindVisible;

namespace {

// Names of the dialogs' nodes, by which they and their buttons are found.
constexpr const char* Terms = "RegulationAgreePopup";
constexpr const char* Name = "InputNamePopup";
constexpr const char* Question = "GenericMsgBoxOkCancel";
constexpr const char* Notice = "GenericMsgBoxOk";
constexpr const char* Alert = "AutoTextModal";

class Title : public testing::Test {
protected:
    // A player who has an account already.
    void Register() {
        // An identity has 64 characters. In these tests the letter a stands for the device's own
        // account and b for another player's.
        const std::string uuid(64, 'a');
        play->server.Change([&](server::Game& game) {
            server::Player& player = game.Register(uuid, engine::Time::WallSeconds());
            player.nickname = "はるか";
            player.tutorial = 200;
            // Agreed to the current terms, so the login does not stop at their dialog.
            player.terms = game.settings.terms;
            UserGameData::Instance().UserCode = player.code;
        });
        // The code was set above. Both are saved and read back, so a later start on this folder
        // finds them as well.
        UserGameData::Instance().UUID = uuid;
        UserGameData::Instance().Save();
        UserGameData::Instance().Load(true);
    }
    void Open() {
        play->Open("StartScene");
        play->Until("TapToStart");
    }
    // Waits until the dialog is gone, so that the next tap cannot land on it and a second dialog
    // of the same name is not mistaken for it.
    void Answer(const std::string& dialog, const char* button = "ok") {
        play->UntilReachable(dialog + "/Buttons/" + button);
        play->Tap(dialog + "/Buttons/" + button);
        play->UntilGone(dialog);
    }
    void EnterName(const char* name) {
        play->UntilReachable(std::string(Name) + "/input");  // which has the focus by itself
        play->Type(name);
        // Ends the typing; the dialog itself stays open for the tap on ok.
        play->Back();
        play->Tap(std::string(Name) + "/Buttons/ok");
        Answer(Question);
    }
    // Another player's, whose password is "secret". Gives its code.
    std::string OfferAccount() {
        std::string code;
        play->server.Change([&](server::Game& game) {
            server::Player& player = game.Register(std::string(64, 'b'), engine::Time::WallSeconds());
            player.nickname = "むかしの名";
            player.tutorial = 1000;
            player.terms = game.settings.terms;
            // The server keeps a digest of the password, not the password, and with it a time 1000
            // seconds ahead.
            player.transfer = {server::Secrets::Digest("secret"), engine::Time::WallSeconds() + 1000};
            code = player.code;
        });
        return code;
    }
    // Stops after the confirmation; what the server makes of it is for the test to check.
    void AskForTransfer(const std::string& code) {
        Open();
        play->Press("データ引き継ぎ");
        play->Run("tap InheritedMenu/Id");
        play->Type(code);
        play->Tap("InheritedMenu/Password");
        // The first letter is a full-width capital although the password is a plain "secret", so
        // the transfer succeeds only if the spelling is evened out on the way.
        play->Type("Ｓecret");  // as keyboards begin, and Japanese ones write
        play->Back();
        play->Tap("InheritedMenu/Execute");
        Answer(Alert);
    }
    // Another player's, with the link id 77 and the password "secret". Gives its code.
    std::string OfferLink() {
        const std::string code = OfferAccount();
        play->server.Change([&](server::Game& game) {
            server::Player& player = game.players.at(code);
            player.linkId = "77";
            // Moves the password and its term from the transfer to the link, so the account can no
            // longer be had by a transfer.
            player.link = std::exchange(player.transfer, {});
        });
        return code;
    }
    // To the account with the link id 77, as far as the question whether it is the right one.
    void AskForLink() {
        Open();
        play->Tap("Buttons/Cooperation");
        play->Run("tap CooperationMenu/Confirm");
        play->Run("tap CooperationModal/id_input");
        play->Type("77");
        // The id alone is not enough to go on.
        EXPECT_FALSE(FindVisible("CooperationModal/ok")->Get<engine::Button>()->interactable);
        play->Tap("CooperationModal/pass_input");
        play->Type("secret");
        play->Back();
        Answer("CooperationModal");
    }
    // Of the account that the device has.
    std::string Nickname() const {
        std::string name;
        const std::string code = UserGameData::Instance().UserCode;
        // Asks the server, so the name is one that has really arrived there. A code the server
        // does not know would throw here.
        play->server.Change([&](server::Game& game) { name = game.players.at(code).nickname; });
        return name;
    }
    // Counts the calls to the server of the current Play; after a restart the count begins at
    // zero.
    int Calls(const char* call) const { return play->server.Count(call); }

    // Declared before `play`, so the folder is there first and outlasts it.
    const TempFolder folder;
    std::unique_ptr<Play> play = std::make_unique<Play>(folder.path);
};

}  // namespace

TEST_F(Title, TheFirstTapMakesAnAccountAndTheNextStartFindsIt) {
    Open();
    play->Tap("TapArea");
    // A second tap while the first is being handled must not make a second account, which the
    // counts below would show.
    play->Tap("TapArea");
    Answer(Terms);
    EnterName("はるか");
    play->Scene("HomeScene");
    EXPECT_EQ(Nickname(), "はるか");
    EXPECT_EQ(Calls("POST /registrations"), 1);
    EXPECT_EQ(Calls("POST /sessions"), 1);
    const std::string uuid = play->server.Body("POST /registrations")["uuid"].Text();
    EXPECT_THAT(uuid, testing::MatchesRegex("[0-9a-f]{64}"));
    EXPECT_EQ(play->server.Body("POST /sessions")["uuid"].Text(), uuid);

    // The old Play has to be gone before the new one is built. The assignment alone would build
    // the second while the first still used the folder.
    play.reset();
    play = std::make_unique<Play>(folder.path);
    EXPECT_EQ(UserGameData::Instance().UUID, uuid);
    Open();
    play->Expect("UserId", UserGameData::Instance().UserCode);
    play->Tap("TapArea");
    play->Scene("HomeScene");
    EXPECT_EQ(Calls("POST /registrations"), 0);
    // The terms were agreed to before the restart and are not sent again.
    EXPECT_EQ(Calls("PUT /my/regulation_version"), 0);
}

TEST_F(Title, ChangedTermsMustBeAgreedTo) {
    Register();
    play->server.Change([](server::Game& game) {
        // The server is at version 4 of the terms while the player has agreed to 3.
        game.settings.terms = 4;
        game.players.begin()->second.terms = 3;
    });
    Open();
    play->Tap("TapArea");
    // Refusing leads back to the title, where the next tap asks again.
    Answer(Terms, "cancel");
    play->Until("TapToStart");
    play->Run("tap TapArea");
    Answer(Terms);
    play->Scene("HomeScene");
    EXPECT_EQ(play->server.Body("PUT /my/regulation_version")["regulation_version"]["current_version"].Int(),
              4);
}

TEST_F(Title, AnOldVersionGoesNoFurther) {
    play->server.Change([](server::Game& game) { game.settings.oldestVersion = "3.0.0"; });
    play->Open("StartScene");
    // The first round sees the check made on opening, the second the one that the tap has caused.
    // The tap at the end of the second round brings the dialog a third time.
    for (const int checks : {1, 2}) {
        play->UntilReachable("AppVersionUpDialog");
        EXPECT_EQ(Calls("GET /requirement_version"), checks);
        play->Back();
        play->UntilGone("AppVersionUpDialog");
        play->Run("tap TapArea");
    }
    play->UntilReachable("AppVersionUpDialog");
    play->Back();
    play->UntilGone("AppVersionUpDialog");
    // The news stay closed to an old version too, and no call is made for them.
    TitleDialogs::OpenInformation();
    play->See("表示できません");
    EXPECT_EQ(Calls("GET /articles"), 0);
    EXPECT_EQ(Calls("POST /registrations"), 0);
}

// Whichever of its calls fails.
TEST_F(Title, AFailedLoginGivesTheTapBack) {
    Register();
    Open();
    // Each of these calls is broken once, so the following round gets past it and fails at its
    // own.
    for (const char* call :
         {"POST /sessions", "GET /my/tutorial_progress", "GET /my/regulation_version", "POST /my/checkin"}) {
        play->server.Break(call, {.status = 503, .code = "S2000", .message = "点検中です", .times = 1});
        play->Tap("TapArea");
        play->Until("MaintenanceDialog");
        EXPECT_TRUE(FindVisible("TapToStart")) << call;
        // Counted before the dialog is answered. The answer loads the title anew, which a further
        // call for the articles shows; the old title's TapToStart would satisfy a plain wait at
        // once.
        const int visits = Calls("GET /articles");
        Answer("MaintenanceDialog");
        play->Until([&] { return Calls("GET /articles") > visits; });
        play->Until("TapToStart");
    }
    play->Tap("TapArea");
    play->Scene("HomeScene");
}

TEST_F(Title, AServerThatHasLostItsSessionsKnowsThePlayer) {
    Register();
    for (const int sessions : {1, 3}) {
        play->GoHome();
        EXPECT_EQ(Calls("POST /sessions"), sessions);
        play->UntilCalm();
        // The server forgets the sessions but not the account, so the next way home needs no new
        // registration.
        play->server.LoseSessions();
    }
}

TEST_F(Title, AServerThatDoesNotKnowThePlayerOffersANewOneAndTheOldOneIsKept) {
    Register();
    auto& identity = UserGameData::Instance();
    // An identity that the server has never seen.
    identity.UUID = std::string(64, 'c');
    identity.Save();
    const auto file = folder.path / "data/verdane_UserData.opy";
    const std::string before = engine::Files::Read(file);
    Open();
    // Cancel comes first, then ok. At the start of both rounds nothing has been registered and the
    // file is as it was, so asking and refusing change nothing.
    for (const char* answer : {"cancel", "ok"}) {
        EXPECT_EQ(Calls("POST /registrations"), 0);
        EXPECT_EQ(engine::Files::Read(file), before);
        play->Run("tap TapArea");
        play->See("プレイヤーが見つかりませんでした");
        Answer(Question, answer);
    }
    play->Until(Terms);
    EXPECT_NE(identity.UUID, std::string(64, 'c'));
    // The old identity is set aside under another name, byte for byte, before the new one takes
    // its place.
    EXPECT_EQ(engine::Files::Read(file.string() + ".former-1"), before);
}

TEST_F(Title, AnAccountThatCannotBeStoredIsNotTaken) {
    Register();
    {
        // The disk is full only within this block.
        const FullDisk full;
        EXPECT_THROW(TakeIdentity(std::string(64, 'b'), "123"), std::filesystem::filesystem_error);
    }
    // The failed write must leave the identity in memory as it was, or it would differ from the
    // one on disk.
    EXPECT_EQ(UserGameData::Instance().UUID, std::string(64, 'a'));
}

TEST_F(Title, AServerThatComesBackIsFound) {
    auto client = pemmit::Network::APIClient::Instance();
    // Nothing listens at this port, so calls fail at once; the working address is kept for later.
    const std::string address = std::exchange(client->EndPoint, "http://127.0.0.1:1/api/v1");
    Open();
    play->Until(Alert);
    client->EndPoint = address;
    // The answer starts the game over from the splash panels, this time with a server that
    // replies.
    Answer(Alert, "cancel");
    play->Until("Panels/Studio");
    play->Until("TapToStart");
    play->Run("tap TapArea");
    play->Until(Terms);
}

TEST_F(Title, ThePortalSitesPageMayNameThePlayer) {
    Register();
    const std::string uuid = UserGameData::Instance().UUID, code = UserGameData::Instance().UserCode;
    // The device is left without an account, while the server still has it.
    UserGameData::Instance().Delete();
    UserGameData::Instance().Load(true);
    ApplicationInitialize::loginModeVELK = true;
    Open();
    play->Tap("TapArea");
    Answer(Notice);  // there is no such page
    auto* title = engine::Find<StartSceneController>();
    // None of these holds both an identity and a code: there is no comma, both parts are empty, or
    // the identity is missing.
    for (const char* nobody : {"nothing", ",", ",123"}) {
        title->GetUserGameDataFromJS(nobody);
        Answer(Notice);
        EXPECT_FALSE(UserGameData::Instance().IsLoaded()) << nobody;
    }
    // Only the first two parts count; what follows the second comma is ignored.
    title->GetUserGameDataFromJS(uuid + "," + code + ",more");
    play->Scene("HomeScene");
    EXPECT_EQ(UserGameData::Instance().UserCode, code);
    // The flag is static and would otherwise change the tests that follow.
    ApplicationInitialize::loginModeVELK = false;
}

TEST_F(Title, AClockThatIsOffIsToldAndTheLoginGoesOn) {
    Register();
    // Servers tell whole seconds, and a little time passes until the reply is read.
    for (const int seconds : {89, 91, -89, -90}) {
        // The alert comes from 90 seconds on. The delay of the reply takes a little from a server
        // that is ahead and adds a little to one that is behind: 91 shrinks but stays above 90,
        // and -90 grows just past it, while 89 and -89 stay within. An exact 90 ahead would fall
        // just short, hence 91.
        play->serverAhead = seconds * 1000;
        Open();
        play->UntilReachable("TapArea");
        // Starts the login right at the beginning of a second. Otherwise the fraction that the
        // server leaves out could carry -89 past the limit.
        engine::Time::SetVirtualWall((engine::Time::WallSeconds() + 1) * 1000);
        play->Tap("TapArea");
        play->Scene("HomeScene");
        play->Linger(0.5);
        const bool isOff = std::abs(seconds) >= 90;
        EXPECT_EQ(FindVisible(Alert) != nullptr, isOff) << seconds;
        if (isOff)
            Answer(Alert);
    }
}

TEST_F(Title, ARefusedNameCanBeChanged) {
    Open();
    play->Tap("TapArea");
    Answer(Terms);
    play->Until(Name);
    // An empty name cannot be confirmed.
    EXPECT_FALSE(FindVisible(Name)->Child("Buttons/ok")->Get<engine::Button>()->interactable);
    play->server.Break("PUT /my/profile",
                       {.status = 400, .code = "A0120", .message = "使えない名前です", .times = 1});
    EnterName("だめな名");
    play->Until(Notice);
    play->Expect(Notice, "使えない名前です");
    Answer(Notice);
    // The field still holds the refused name, so typing 2 adds to it and gives だめな名2.
    play->Run("tap InputNamePopup/input");
    EnterName("2");
    play->Scene("HomeScene");
    EXPECT_EQ(Nickname(), "だめな名2");
}

TEST_F(Title, MarksInNamesAreShownAsTheyAreWritten) {
    // Looks like a mark for the size of letters, but is part of the name.
    const std::string name = "<size=9>ミ";
    const auto check = [&](const std::string& place) {
        play->Until(place);
        int found = 0;
        for (const auto* text : FindVisible(place)->GetAllInChildren<engine::Text>())
            if (text->text.find(name) != std::string::npos) {
                ++found;
                // The name has 9 characters. Were its mark obeyed, only the last would be drawn
                // and the count would fall short of the written text.
                EXPECT_EQ(text->CharacterCount(), engine::CountCharacters(text->text)) << place;
            }
        // A place without the name would pass the loop unnoticed, so it has to be found exactly
        // once.
        EXPECT_EQ(found, 1) << place;
    };
    play->server.Change([&](server::Game& game) {
        server::Player& player = game.Register(std::string(64, 'b'), engine::Time::WallSeconds());
        player.nickname = name;
        player.linkId = "77";
        player.link = {server::Secrets::Digest("secret"), engine::Time::WallSeconds() + 1000};
    });
    AskForLink();
    check(Alert);
    Answer(Alert, "cancel");
    play->UntilGone("Dialogs/Shade");
    play->Back();
    play->UntilGone("CooperationMenu");

    play->Run("tap TapArea");
    Answer(Terms);
    play->UntilReachable(std::string(Name) + "/input");
    play->Tap(std::string(Name) + "/input");
    play->Type(name);
    play->Back();
    play->Tap(std::string(Name) + "/Buttons/ok");
    check(Question);
    Answer(Question, "cancel");

    // The name was never confirmed in the dialog, so it is given to the accounts on the server
    // directly.
    play->server.Change([&](server::Game& game) {
        for (auto& [code, player] : game.players)
            player.nickname = name;
    });
    play->Open("MenuScene");
    play->Run("tap Entries/Profile");
    play->See(name);  // marks are not seen where they work
}

TEST_F(Title, MenusOpenOneAtATimeAndATapClosesThem) {
    Register();
    Open();
    play->Tap("Buttons/Menu");
    play->Until("SubMenu");
    play->Tap("Buttons/Inherited");
    // Opening one menu closes the other quickly.
    play->UntilGone("SubMenu", 0.3);
    play->UntilReachable("InheritedMenu/Execute");
    // With no id typed the client answers by itself, without asking the server.
    play->Tap("InheritedMenu/Execute");
    play->Until(Notice);
    play->Expect(Notice, "IDが入力されていません。");
    Answer(Notice);
    play->UntilGone("Dialogs/Shade");
    // A spot outside the menu.
    play->Tap(100, 900);
    play->UntilGone("InheritedMenu", 0.3);
    EXPECT_EQ(Calls("POST /sessions"), 0);
    // With nothing left open, the back key asks whether to quit.
    play->Back();
    play->Until(Question);
    play->Expect(Question, "アプリを終了しますか？");
}

TEST_F(Title, TwoMenusThatArePressedAtOnceDoNotBothOpen) {
    Register();
    Open();
    play->Tap("Buttons/Menu");
    play->Tap("Buttons/Inherited");
    play->Linger(1);
    // Unequal means that exactly one of the two is open; which one does not matter.
    EXPECT_NE(!FindVisible("SubMenu"), !FindVisible("InheritedMenu"));
}

TEST_F(Title, ATransferLeavesTheFormerAccountOnlyItsIdentity) {
    Register();
    const std::string offered = OfferAccount();
    // Puts something of the former account into memory, to see that the transfer clears it.
    N7::Data::DataStore::UpdateStaminaItemData({});
    ASSERT_TRUE(N7::Data::DataStore::StaminaItemData());
    const auto file = folder.path / "data/verdane_UserData.opy";
    const std::string before = engine::Files::Read(file);
    // Due after 90 seconds, so it would show within the 91 below if the transfer had not cancelled
    // it.
    N7::ClubWorking::ClubWorkingNotices::RegisterLocalPush({{"TITLE", "部活動"}}, 90, 1);
    AskForTransfer(offered);
    play->See("引き継ぎに成功");
    EXPECT_FALSE(N7::Data::DataStore::StaminaItemData());
    EXPECT_EQ(engine::Files::Read(file.string() + ".former-1"), before) << "nobody else could restore it";
    play->Linger(91);
    EXPECT_THAT(Platform::Current().Record(),
                testing::Not(testing::Contains(testing::HasSubstr("notify 部活動"))));
}

TEST_F(Title, WhatHadNoAnswerBeforeATransferIsNotSentAgainForTheNewAccount) {
    play->Settle();
    const std::string offered = OfferAccount();
    play->GoHome();
    // The server stays silent on this one call, so it still has no answer when the transfer
    // begins.
    play->server.Break("PUT /my/decks/1", {.silent = true, .times = 1});
    RunOn(N7::Deck::PlayerDecks::ChangeLeader(1, 2));
    play->Server("PUT /my/decks/1");
    AskForTransfer(offered);
    Answer(Notice);
    play->Until("Panels/Studio");
    play->Until("TapToStart");
    play->Tap("TapArea");
    play->Scene("HomeScene");
    // Leaves time for the unanswered call to be sent again under the new account, where it would
    // change the wrong player's deck.
    play->Linger(21);
    EXPECT_FALSE(play->server.Saw("PUT /my/decks/1"));
}

TEST_F(Title, AnAccountComesToADeviceWhoseOwnHasMovedMeanwhile) {
    Register();
    for (const bool isLink : {false, true}) {
        SCOPED_TRACE(isLink);
        play->GoHome();
        play->server.Change([](server::Game& game) {
            // Gives each account an identity made from its code, which the device does not have.
            // This comes before the new account is offered, so that one keeps its own.
            for (auto& [code, player] : game.players)
                player.MoveTo(server::Secrets::Digest(code));
        });
        play->server.LoseSessions();  // another device has opened one
        const std::string code = isLink ? OfferLink() : OfferAccount();
        if (isLink)
            AskForLink();
        else
            AskForTransfer(code);
        Answer(isLink ? Alert : Notice);
        play->Run(isLink ? "see データ連携が完了しました" : "until Panels/Studio");
        EXPECT_EQ(UserGameData::Instance().UserCode, code);
    }
}

// The server may have moved the account although its reply never came.
TEST_F(Title, TheNextStartFindsOutWhatBecameOfAnInterruptedTransfer) {
    Register();
    const std::string own = UserGameData::Instance().UserCode, offered = OfferAccount();
    for (const bool hasMoved : {false, true}) {
        SCOPED_TRACE(hasMoved);
        // Either way the client gets a failure; only `afterwards` tells whether the server has
        // carried out the move. From the reply alone the client cannot know.
        play->server.Break("POST /inherited_executions", {.status = 500, .afterwards = hasMoved});
        AskForTransfer(offered);
        play->Until(Notice);

        // Restarts with the question still open. The login has to settle it with the server, and
        // the device ends with whichever account is really its own.
        play.reset();
        play = std::make_unique<Play>(folder.path);
        Open();
        play->Tap("TapArea");
        play->Server("GET /my/tutorial_progress");
        EXPECT_EQ(UserGameData::Instance().UserCode, hasMoved ? offered : own);
        // Once settled, the note of the unfinished move is gone, so later starts do not ask again.
        EXPECT_FALSE(PendingMove::Find());
    }
}

TEST_F(Title, AMistypedIdCostsNoAccount) {
    Register();
    const std::string own = UserGameData::Instance().UserCode, offered = OfferAccount();
    const auto logIn = [&] {
        Open();
        play->Run("tap TapArea");
        play->Scene("HomeScene");
        return UserGameData::Instance().UserCode;
    };
    play->server.Change([](server::Game& game) { game.wasDamaged = true; });
    // No account has this code.
    AskForTransfer("123");
    Answer(Notice);
    Open();
    play->Run("tap TapArea");
    play->See("復元できませんでした");
    Answer(Notice);
    EXPECT_EQ(logIn(), own) << "the server has made a new account for the identity that never moved";

    play->server.Break("POST /inherited_executions", {.status = 500, .times = 1, .afterwards = true});
    // The first try moves the account although its reply is a failure; the second has a wrong
    // code. The later failure must not wipe out what is known of the earlier try.
    for (const std::string& code : {offered, std::string("123")}) {
        AskForTransfer(code);
        Answer(Notice);
    }
    EXPECT_EQ(logIn(), offered) << "it had moved before he tried another";
}

TEST_F(Title, NobodyTypesOnBehindAWrongPassword) {
    Register();
    AskForTransfer("123");
    Answer(Notice);
    play->Press("データ引き継ぎ");
    play->UntilReachable("InheritedMenu/Password");
    // The id stays so that it can be corrected, whereas the password has to be typed afresh.
    EXPECT_EQ(FindVisible("InheritedMenu/Id")->Get<engine::InputField>()->GetText(), "123");
    EXPECT_EQ(FindVisible("InheritedMenu/Password")->Get<engine::InputField>()->GetText(), "");
}

TEST_F(Title, AReplyWithoutAnAccountLeavesTheDevicesOwn) {
    Register();
    // The call succeeds, but its reply names no identity, which has to count as a failed transfer.
    play->server.Break("POST /inherited_executions", {.reply = R"({"uuid": null})"});
    AskForTransfer(OfferAccount());
    play->See("データ引き継ぎ失敗");
    // Reads the file again, since it is the stored identity that the next start will use.
    UserGameData::Instance().Load(true);
    EXPECT_EQ(UserGameData::Instance().UUID, std::string(64, 'a'));
}

TEST_F(Title, ALinkWithoutAnAccountLeavesTheDevicesOwn) {
    Register();
    OfferLink();
    // A successful reply whose identity and code are both empty must not replace the account on
    // the device.
    play->server.Break("POST /portalsite/cooperations/execute",
                       {.reply = R"({"uuid": "", "user_code": ""})"});
    AskForLink();
    Answer(Alert);
    play->Server("POST /portalsite/cooperations/execute");
    play->Until("Dialogs/ok");
    // Checked from the file, not from what is still in memory.
    UserGameData::Instance().Load(true);
    EXPECT_EQ(UserGameData::Instance().UUID, std::string(64, 'a'));
}

TEST_F(Title, ALinkBringsThePortalsAccountToANewDevice) {
    const std::string code = OfferLink();
    AskForLink();
    play->See("ユーザーネーム:むかしの名");
    EXPECT_EQ(play->server.Body("POST /portalsite/cooperations/confirm")["uuid"].Text(), "");
    // Confirms that the account shown is the right one; only then does the link take place.
    play->Run("tap AutoTextModal/ok");
    play->See("データ連携が完了しました");
    // The device now has another account, so the game starts over from the splash panels.
    Answer(Alert);
    play->Until("Panels/Studio");
    play->Until("TapToStart");
    play->Expect("UserId", code);
    play->Run("tap TapArea");
    play->Scene("HomeScene");
    EXPECT_EQ(Nickname(), "むかしの名");
}

// He was told that the transfer had failed, and has chosen since.
TEST_F(Title, ALinkedAccountStaysAlsoAfterATransferWhoseReplyWasLost) {
    Register();
    // The server moves the account but reports a failure, which leaves a note of an unfinished
    // transfer on the device.
    play->server.Break("POST /inherited_executions", {.status = 500, .times = 1, .afterwards = true});
    AskForTransfer(OfferAccount());
    Answer(Notice);
    const std::string linked = OfferLink();
    AskForLink();
    Answer(Alert);
    play->See("データ連携が完了しました");
    Answer(Alert);
    play->Until("TapToStart");
    play->Run("tap TapArea");
    play->Scene("HomeScene");
    // The account chosen last wins, although the earlier transfer had gone through on the server.
    EXPECT_EQ(UserGameData::Instance().UserCode, linked);
    // The note of that transfer is set aside under another name, so the login does not follow it
    // back to the first account.
    EXPECT_TRUE(std::filesystem::exists(folder.path / "data/verdane_Moving_UserData.opy.former-1"));
}

// The server has promised the account to an identity that nobody got to know.
TEST_F(Title, ALinkWhoseReplyIsLostCanBeMadeAgainByAnotherPlayer) {
    const std::string code = OfferLink();
    // The server does its part once, and then the connection is cut before the reply.
    play->server.Break("POST /portalsite/cooperations/execute",
                       {.times = 1, .afterwards = true, .cut = true});
    AskForLink();
    play->Run("tap AutoTextModal/ok");
    play->Server("POST /portalsite/cooperations/execute");
    play->UntilCalm();
    EXPECT_FALSE(UserGameData::Instance().IsLoaded());
    Answer(Notice);
    Open();
    play->Run("tap TapArea");
    Answer(Terms, "cancel");
    // Until the link is made again, the device does not pass for the linked account.
    EXPECT_NE(UserGameData::Instance().UserCode, code);

    // Eleven minutes are 660 seconds, still within the 1000 for which OfferLink makes the password
    // valid.
    play->Later(11 * 60);
    AskForLink();
    play->Run("tap AutoTextModal/ok");
    play->See("データ連携が完了しました");
    EXPECT_EQ(UserGameData::Instance().UserCode, code);
}

TEST_F(Title, ARefusedLinkIsToldAndClosesItsMenu) {
    // No account was offered, so the server knows no link id 77.
    AskForLink();
    play->See("連携エラー");
    Answer(Notice);
    play->UntilGone("CooperationMenu");
    // The title still takes taps after the refusal.
    play->Run("tap TapArea");
    play->Until(Terms);
}

// No session is open yet, and the call needs one.
TEST_F(Title, ALinkIdIsIssuedBeforeTheLogin) {
    Register();
    Open();
    play->Run("tap Buttons/Cooperation");
    play->Run("tap CooperationMenu/Issue");
    play->UntilReachable("CooperationIssueModal/cancel");
    std::string issued;
    // Taken from the server, to compare it with the one on the screen.
    play->server.Change([&](server::Game& game) { issued = game.players.begin()->second.linkId; });
    ASSERT_FALSE(issued.empty());
    play->Expect("id_text", issued);
    play->Tap("CooperationIssueModal/cancel");
    play->UntilGone("Dialogs/Shade");
    // The call for the id came before the login, which must still work afterwards.
    play->Run("tap TapArea");
    play->Scene("HomeScene");
}

TEST_F(Title, TheVersionCheckNamesTheServer) {
    const std::string server = play->server.Address();
    auto client = pemmit::Network::APIClient::Instance();
    // The same server under another host name: everything from the last colon on is its port.
    const std::string other = "http://localhost" + server.substr(server.rfind(':'));
    // An address that is named is taken over, a slash at its end is dropped, and an empty one
    // leaves the server's own address in use.
    const std::pair<std::string, std::string> cases[] = {
        {other, other}, {server + "/", server}, {"", server}};
    for (const auto& [named, used] : cases) {
        const int visits = Calls("GET /articles");
        play->server.Break(
            "GET /requirement_version",
            {.times = 1,
             .reply = R"({"requirement_version": {"review": true, "api_server": ")" + named + R"("}})"});
        play->Open("StartScene");
        // The articles are fetched after the version check, so a further call for them shows that
        // the address has been settled.
        play->Until([&] { return Calls("GET /articles") > visits; });
        EXPECT_EQ(client->EndPoint, used + "/api/v1") << named;
        // The reply sets the review flag, with which the button for links is not shown.
        EXPECT_FALSE(FindVisible("Buttons/Cooperation"));
    }
}

TEST_F(Title, TheLitTabLeadsFromAnArticleBackToTheList) {
    Open();
    play->Tap("Buttons/Menu");
    play->Press("お知らせ");
    play->Press("夜市のにぎわい祭り");
    // Waits until the list has gone, or finding it again below would prove nothing.
    play->Until([] { return !play::Sees("開催中のイベント"); });
    play->UntilCalm();
    // This tab is lit already, and a tap on it must still lead back from the article.
    play->Tap("Tabs/left");
    play->See("開催中のイベント");
}

TEST_F(Title, TheBackKeyClosesTheNewsThenTheMenu) {
    Open();
    play->Tap("Buttons/Menu");
    play->Press("お知らせ");
    play->UntilReachable("Tabs/right");
    play->Back();
    play->UntilGone("Dialogs/Shade");
    // The back key closes only what lies on top.
    EXPECT_TRUE(FindVisible("SubMenu"));
    play->Back();
    play->UntilGone("SubMenu");
    EXPECT_FALSE(FindVisible(Question));
}

TEST_F(Title, TheNewsSurviveBeingMinimised) {
    Open();
    play->Tap("Buttons/Menu");
    play->Press("お知らせ");
    play->UntilReachable("Tabs/right");
    // The game goes to the background and returns at once; the tabs must still answer afterwards.
    engine::World::Current().Pause(true);
    engine::World::Current().Pause(false);
    play->Run("tap Tabs/right");
    play->See("気になることがありましたら");
}

TEST_F(Title, DamagedTablesAreMentioned) {
    Register();
    const std::string file = N7::Utils::PathUtil::ToTemporaryDirectoryPath("mdb/cards.db.compress");
    std::string bytes = engine::Files::Read(file);
    // Turns one bit in the middle. The size stays the same, so it takes the checksum to notice.
    bytes[bytes.size() / 2] ^= 1;
    // Writing through the link would damage the built table itself, so the link is removed first.
    std::filesystem::remove(file);  // a link to the built one
    engine::Files::Write(file, bytes);
    ExpectErrors("Write Cache DB Failed.");
    ExpectErrors("CHECKSUM_INCORRECT");
    Open();
    play->Tap("TapArea");
    play->See("データに欠損が発生しています");
}

TEST_F(Title, AnUnreadableReplyIsExplained) {
    Open();
    // Valid JSON, but without the account that a registration should bring.
    play->server.Break("POST /registrations", {.reply = "{}"});
    play->Tap("TapArea");
    play->See("応答を読み取れませんでした");
    // Nothing of the failed registration may have been stored.
    EXPECT_FALSE(UserGameData::Instance().Load(true));
    play->Linger(5);
    EXPECT_FALSE(play::Sees("引き継ぎ済みの場合")) << "who has never played asks for no purse";
}

TEST_F(Title, ASessionWithoutAKeyIsAFailedCall) {
    Open();
    // The reply is well formed but holds no key for the session, and the login must not go on
    // without one.
    play->server.Break("POST /sessions", {.reply = "{}"});
    play->Tap("TapArea");
    play->See("応答を読み取れませんでした");
}

TEST_F(Title, ALostTransferIsTriedAgainWithTheSameIdentity) {
    const std::string code = OfferAccount();
    std::string first;
    // Fails once, and the server has not moved the account.
    play->server.Break("POST /inherited_executions", {.status = 500, .times = 1});
    AskForTransfer(code);
    play->Until(Notice);
    first = play->server.Body("POST /inherited_executions")["uuid"].Text();
    EXPECT_TRUE(FindVisible("TapToStart"));
    Answer(Notice);
    play->UntilGone("InheritedMenu");

    play->Run("tap Buttons/Inherited");
    // The menu still holds the id and the password from the first try, so nothing has to be typed
    // again.
    play->Run("tap InheritedMenu/Execute");
    Answer(Alert);
    play->Until(Notice);
    play->Expect(Notice, "データ引き継ぎ成功");
    // The second try offers the same identity as the first. Had the server carried out the first
    // after all, the account would already belong to this identity and not be lost.
    EXPECT_EQ(play->server.Body("POST /inherited_executions")["uuid"].Text(), first);
    EXPECT_EQ(UserGameData::Instance().UUID, first);
    Answer(Notice);
    play->Until("Panels/Studio");
    play->Until("TapToStart");
    play->Expect("UserId", code);
    play->Tap("TapArea");
    play->Scene("HomeScene");
    EXPECT_EQ(Nickname(), "むかしの名");
}

TEST_F(Title, AClearedCacheKeepsThePlayerAndFillsAgain) {
    Register();
    Open();
    // The tables belong to the cache and can be fetched again, unlike the identity, which must
    // outlast the clearing.
    const std::filesystem::path tables = N7::Utils::PathUtil::ToTemporaryDirectoryPath("mdb");
    EXPECT_TRUE(std::filesystem::exists(tables));
    play->Tap("Buttons/Menu");
    play->Run("tap SubMenu/CacheDelete");
    Answer(Alert);
    // The files are removed some time after the answer, hence the wait.
    play->Until([&] { return !std::filesystem::exists(tables); });
    play->UntilGone("Dialogs/Shade");
    play->Tap(100, 900);
    play->UntilGone("SubMenu");
    play->Tap("TapArea");
    // With the cache empty, the login asks before it fetches everything again.
    play->See("容量の目安");
    play->Press("OK");
    play->Scene("HomeScene");
    EXPECT_EQ(Nickname(), "はるか");
    EXPECT_TRUE(play->server.Saw("GET /resource_versions/game"));
    EXPECT_FALSE(std::filesystem::is_empty(tables));
}
