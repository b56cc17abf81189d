/*
 * Plays the menu with its settings, transfer password, help pages, profile and achievements. Open
 * prepares an account on the simulated server, stores the same account in the client, starts a
 * session and shows the menu; each test begins with it. Restart builds a new client on the same
 * folder, so that only saved settings come through. The tests compare the screen with the user
 * cache, the files, the requests sent and the record kept by the platform.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/device/Platform.h"
#include "data/api/Account.h"
#include "data/api/Title.h"
#include "data/master/MasterDataStore.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/controls/Slider.h"
#include "engine/draw/Text.h"
#include "network/N7GK.h"
#include "play/Sight.h"
#include "screens/Neighbours.h"
#include "tests/TempFolder.h"
#include "tests/play/Play.h"

using N7::LocalData::UserGameData;
using play::FindVisible;

namespace {

const std::string Entries = "Top/Entries/", System = "System/Board/", Transfer = "Transfer/Board/",
                  Profile = "Profile/Board/", Support = "Support/Board/";

class Menu : public testing::Test {
protected:
    // The player is registered only when the server has none, so Open may be called again in one
    // test. The client's UUID and code have to match that player before the session is requested,
    // and the menu opens only after the reply has set the key.
    void Open() {
        N7::Data::MasterDataStore::Init(false);
        const std::string uuid(64, 'a');
        play->server.Change([&](server::Game& game) {
            if (game.players.empty())
                game.Register(uuid, engine::Time::WallSeconds()).nickname = "はるか";
            UserGameData::Instance().UserCode = game.players.begin()->second.code;
        });
        UserGameData::Instance().UUID = uuid;
        UserGameData::Instance().Save();
        // Reads back what was just written, so that the client works from the saved account.
        UserGameData::Instance().Load(true);
        bool isOpen = false;
        N7::Entities::SessionsEntity::Post(N7::Entities::SessionsEntity::Reqeust{uuid},
                                           [&](N7::Entities::SessionsEntity& reply) {
                                               N7GK::Instance()->SetKey(reply.gk_key, true);
                                               isOpen = true;
                                           });
        play->Until([&] { return isOpen; });
        play->Open("MenuScene");
        play->Until(Entries + "System");
    }
    void Restart() {
        // The old client is destroyed before the new one is built, as both use the same folder. A
        // plain assignment would build the new one first.
        play.reset();
        play = std::make_unique<Play>(folder.path);
        Open();
    }
    float Volume(const std::string& row) const {
        return FindVisible(System + row + "/Slider")->Get<engine::Slider>()->Get();
    }

    // Declared before play, so the folder exists before the client starts and is removed only
    // after it has gone.
    const TempFolder folder;
    std::unique_ptr<Play> play = std::make_unique<Play>(folder.path);
};

}  // namespace

TEST_F(Menu, SettingsCountAndLastOnceTheyAreSaved) {
    Open();
    const float volume = UserManager::Cache().BgmVolume;
    // Both notices are due in 60 seconds but differ in kind: one belongs to the club, the other
    // does not.
    N7::ClubWorking::ClubWorkingNotices::RegisterLocalPush({{"TITLE", "部活動"}}, 60, 1);
    N7Native::LocalNotification::Register("おやつ", "", 60, 9);
    play->Tap(Entries + "System");
    play->Tap(System + "Bgm/Speaker");  // from half to full
    play->Tap(System + "Notification/Switch");
    play->Tap(System + "ClubWorking/Switch");
    // Cancel hands nothing to the file or the cache, though the menu itself keeps the moved
    // slider, as the next visit shows.
    play->Tap(System + "Buttons/Cancel");
    play->Until(Entries + "System");
    EXPECT_EQ(UserSetting::LoadPref().BgmVolume, 0);
    EXPECT_EQ(UserManager::Cache().BgmVolume, volume) << "home and the next save know nothing of it";
    EXPECT_TRUE(UserManager::Cache().GetClubWorkingNotice());

    play->Tap(Entries + "System");
    play->Until(System + "Bgm");
    EXPECT_EQ(Volume("Bgm"), 1) << "remembered as long as the menu is open";
    play->Tap(System + "Buttons/Save");
    play->Until(Entries + "System");
    play->Server("POST /my/push_token/removal");
    // Goes past the 60 seconds. The club's notice was withdrawn by saving its switch as off, while
    // the other one still rings.
    play->Linger(61);
    const auto& record = Platform::Current().Record();
    EXPECT_THAT(record, testing::Contains(testing::HasSubstr("notify おやつ")));
    EXPECT_THAT(record, testing::Not(testing::Contains(testing::HasSubstr("notify 部活動"))));

    // The values have to come from the file now, since the client that held them in memory is
    // gone.
    Restart();
    play->Tap(Entries + "System");
    play->Until(System + "Bgm");
    EXPECT_EQ(Volume("Bgm"), 1);
    EXPECT_FALSE(UserManager::Cache().NotificationChkbox);
    EXPECT_FALSE(UserManager::Cache().GetClubWorkingNotice());
    // Default moves the slider to the middle, but the saved volume stays at 1 until somebody
    // saves. Leaving by the key does not save.
    play->Tap(System + "Buttons/Default");
    EXPECT_EQ(Volume("Bgm"), 0.5f);
    EXPECT_EQ(UserSetting::LoadPref().BgmVolume, 1);
    play->Back();
    play->Until(Entries + "System");
}

TEST_F(Menu, SettingsThatCannotBeSavedAreMentioned) {
    Open();
    play->Tap(Entries + "System");
    play->Until(System + "Bgm");
    const auto file = engine::Files::Persistent() / "UserSetting_zip.vrl";
    std::filesystem::remove(file);
    // A folder takes the place of the settings file. It is not empty, so it can be neither opened
    // for writing nor simply removed.
    std::filesystem::create_directories(file / "in the way");
    // The failure will be logged. The sink swallows it and is put back as soon as the message box
    // is up.
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    play->Tap(System + "Buttons/Save");
    play->Until("GenericMsgBoxOk");
    engine::SetLogSink({});
    play->Expect("GenericMsgBoxOk", "設定を保存できませんでした。\n端末の空き容量をご確認ください。");
    play->Tap("GenericMsgBoxOk/Buttons/ok");
    play->UntilGone("Dialogs/Shade");

    // The board stayed open through the failure, so the same button can be tried again once the
    // obstacle is gone.
    std::filesystem::remove_all(file);
    play->Tap(System + "Buttons/Save");
    play->Until(Entries + "System");
    EXPECT_TRUE(std::filesystem::is_regular_file(file));
}

TEST_F(Menu, IssuesThePasswordForAnotherDevice) {
    Open();
    play->Tap(Entries + "Transfer");
    play->Expect(Transfer + "Id", UserGameData::Instance().UserCode);
    // Finds the field and reads it at each call, so that it gives the present password after each
    // attempt.
    const auto password = [&] {
        return FindVisible(Transfer + "Password")->Get<engine::InputField>()->GetText();
    };

    play->server.Saw("GET /my/header");
    play->Tap(Transfer + "Publish");
    play->Until([&] { return !password().empty(); });
    play->Server("GET /my/header");  // by which the server knows that it has arrived
    const std::string first = password();
    // The failure strikes once. It leaves the earlier password standing, and the attempt after it
    // brings a different one.
    play->server.Break("POST /my/inherited_password",
                       {.status = 400, .code = "A0120", .message = "だめです", .times = 1});
    play->Tap(Transfer + "Publish");
    play->Until("GenericMsgBoxOk");
    EXPECT_EQ(password(), first);
    play->Tap("GenericMsgBoxOk/Buttons/ok");
    play->UntilGone("Dialogs/Shade");
    play->Tap(Transfer + "Publish");
    play->Until([&] { return password() != first; });
}

TEST_F(Menu, EveryButtonAnswers) {
    Open();
    // Waits for a dialog to open, leaves it with the key and waits until the stack is empty again,
    // so that the next button is not covered.
    const auto answers = [&](const std::string& button) {
        SCOPED_TRACE(button);
        play->Tap(button);
        const auto& dialogs = N7::Scene::Neighbours::Instance().dialogs;
        play->Until([&] { return !dialogs->IsEmpty(); });
        play->UntilCalm();
        play->Back();
        play->Until([&] { return dialogs->IsEmpty(); });
    };
    for (const char* entry : {"Help"}) {  // no list of pages has come yet
        play->Tap(Entries + entry);
        play->Until("GenericMsgBoxOk");
        play->Tap("GenericMsgBoxOk/Buttons/ok");
        play->UntilGone("Dialogs/Shade");
    }
    bool hasPages = false;
    // Once the pages have been fetched, Help opens a dialog of its own instead of the message box.
    N7::Entities::ArticleEntity::Get([&](const auto&) { hasPages = true; });
    play->Until([&] { return hasPages; });
    for (const char* entry : {"Help", "Terms"})
        answers(Entries + entry);
    // This entry leads out of the game and opens no dialog, so it is looked up in the platform's
    // record.
    play->Tap(Entries + "WebPage");
    EXPECT_THAT(Platform::Current().Record().back(), testing::EndsWith("/pages/official"));
    play->Tap(Entries + "Support");
    for (const char* entry : {"Faq", "Contact", "Licenses"})
        answers(Support + entry);
    play->Tap(Support + "Close");
    play->Tap("Top/Board/Title");
    play->Until("TapToStart");
}

TEST_F(Menu, TheProfileTellsTheServerItsChanges) {
    Open();
    play->Tap(Entries + "Profile");
    play->Until(Profile + "Comment");
    // Refers to the label's own text, not to a copy, so that the later checks see each new name.
    // It holds as long as the profile stays open.
    const std::string& name =
        FindVisible(Profile + "Comment")->Parent()->Child("Name")->Get<engine::Text>()->text;
    play->Until([&] { return name == "はるか"; });
    play->Expect(Profile + "Comment", "---");
    const auto answer = [&](const std::string& dialog) {
        play->Run("tap " + dialog + "/Buttons/ok");
        // Holds on to the dialog node itself and waits until that very node is gone, whatever
        // opens next.
        const engine::Ref<engine::Node> shown = FindVisible(dialog);
        play->Until([&] { return !shown; });
    };
    // Fills in and confirms the dialog but leaves the answer open. The button may still be covered
    // by an earlier dialog, so it is waited for.
    const auto send = [&](const char* button, const std::string& dialog, const char* text) {
        play->UntilReachable(Profile + button);
        play->Tap(Profile + button);
        play->Until(dialog);
        FindVisible(dialog + "/input")->Get<engine::InputField>()->SetText(text);
        answer(dialog);
    };
    // For changes that are followed by a message box, which an empty name also brings, though
    // nothing is sent for it.
    const auto enter = [&](const char* button, const std::string& dialog, const char* text) {
        send(button, dialog, text);
        play->Until("GenericMsgBoxOk");
        answer("GenericMsgBoxOk");
    };
    enter("ChangeName", "ReNameBox", "");
    EXPECT_EQ(play->server.Count("PUT /my/profile"), 0);
    enter("ChangeName", "ReNameBox", "そらね");
    EXPECT_EQ(name, "そらね");
    EXPECT_EQ(*UserManager::IData().Username, "そらね");
    EXPECT_EQ(play->server.Body("PUT /my/profile")["profile"]["comment"].Text(), "") << "there was none";
    enter("ChangeMessage", "EditMessageBox", "よろしく");
    play->Expect(Profile + "Comment", "よろしく");
    const auto sent = play->server.Body("PUT /my/profile")["profile"];
    // Each change sends both fields. The comment alone was edited, and the name goes with it as it
    // stood.
    EXPECT_EQ(sent["nickname"].Text() + sent["comment"].Text(), "そらねよろしく");
    // The server saves the name and then replies without a profile, so the client reports an
    // unreadable reply. It still has to remember the comment, or the next change of name would
    // send an empty one.
    play->server.Break("PUT /my/profile", {.times = 1, .afterwards = true, .reply = "{}"});
    send("ChangeName", "ReNameBox", "みおり");
    play->See("サーバーからの応答を読み取れませんでした");
    answer("AutoTextModal");
    enter("ChangeName", "ReNameBox", "とぶる");
    EXPECT_EQ(play->server.Body("PUT /my/profile")["profile"]["comment"].Text(), "よろしく")
        << "a reply without a profile takes nothing away";
    play->Run("tap Profile/CopyId");
    play->Until("GenericMsgBoxOk");  // which says that it is copied
    EXPECT_EQ(Platform::Current().Record().back(), "copy " + UserGameData::Instance().UserCode);
}

TEST_F(Menu, AProfileThatCouldNotBeReadCannotBeChanged) {
    Open();
    const std::string call = "GET /users/" + UserGameData::Instance().UserCode;
    // One reply is a refusal with its own words, the other arrives but lacks the profile.
    const std::pair<server::Fault, const char*> faults[] = {
        {{.status = 400, .code = "A9999", .message = "読めません。"}, "読めません。"},
        {{.reply = "{}"}, "応答を読み取れませんでした"}};
    for (const auto& [fault, words] : faults) {
        play->server.Mend();
        play->server.Break(call, fault);
        play->Run("tap " + Entries + "Profile");
        play->See(words);
        play->Back();
        play->UntilGone("Dialogs/Shade");
        // A change would send the name and the comment together, and neither is known here, so
        // both buttons stay shut.
        for (const char* button : {"ChangeName", "ChangeMessage"})
            EXPECT_FALSE(FindVisible(Profile + button)->Get<engine::Button>()->CanInteract()) << button;
        // Opens the menu anew, so that the second fault meets a fresh client screen.
        Open();
    }
}

TEST_F(Menu, AchievementsAreOfferedWhereTheDeviceHasThem) {
    // Stands in for a device with game services. Signing in and out only moves a flag, and showing
    // the achievements leaves a note in the record.
    struct Phone : Platform {
        bool HasGameServices() const override { return true; }
        bool IsSignedInToGames() const override { return isSignedIn; }
        void SignInToGames() override { isSignedIn = true; }
        void SignOutOfGames() override { isSignedIn = false; }
        void ShowAchievements() override { Note("achievements"); }
        bool isSignedIn = false;
    };
    const std::string entry = "Top/Board/Achievements";
    Open();
    EXPECT_FALSE(FindVisible(entry));

    Platform::Install(std::make_unique<Phone>());
    const Platform& phone = Platform::Current();
    // The menu is opened again, since the one on the screen was built before this platform was
    // installed.
    play->Open("MenuScene");
    play->Until(entry);
    play->Press("実績");
    // The first press only signs in, and the second shows the achievements. On the start screen
    // the same button signs out and in again.
    EXPECT_TRUE(phone.IsSignedInToGames());
    EXPECT_THAT(phone.Record(), testing::Not(testing::Contains("achievements")));
    play->Press("実績");
    EXPECT_THAT(phone.Record(), testing::Contains("achievements"));

    play->Open("StartScene");
    play->Press("実績");
    EXPECT_FALSE(phone.IsSignedInToGames());
    play->Press("実績");
    EXPECT_TRUE(phone.IsSignedInToGames());
    // The platform is shared by the whole process, so the test's own is taken out before the test
    // ends.
    Platform::Install(nullptr);
}
