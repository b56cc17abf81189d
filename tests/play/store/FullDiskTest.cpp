/*
 * Fills the disk while the game runs and checks that players still get in, are told why nothing is
 * saved, and go on as usual once there is room. A FullDisk object keeps the disk full for as long
 * as it lives, so its scope or its reset marks the turn in each test.
 */
#include <gtest/gtest.h>

#include "data/player/UserGameData.h"
#include "engine/base/Preferences.h"
#include "play/Sight.h"
#include "tests/FullDisk.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"

TEST(FullDisk, LetsPlayersInAndSaysWhyNothingCounts) {
    const TempFolder folder;
    SettledPlay play(1600, 1080, folder.path);
    engine::Preferences::Set("link", "once");
    // A day later a login bonus is due. On the full disk the start goes straight to the home
    // screen, and the bonus comes up once there is room.
    play.Later(24 * 60 * 60);
    const auto open = [&] {
        play.Open("StartScene");
        play.Until("TapToStart");
        play.Run("tap TapArea");
    };
    const auto receive = [&] {
        play.Run("tap Doors/Presents");
        play.Press("受け取る");
    };
    play.server.Change([](server::Game& game) { game.settings.loginBonuses = true; });
    {
        const FullDisk full;
        open();
        play.Scene("HomeScene");
        play.UntilCalm();
        while (play::FindVisible("Dialogs/Shade")) {  // news
            play.Press("閉じる");
            play.UntilCalm();
        }
        receive();
        play.See("空き容量が足りないため、保存できませんでした");
        play.Press("OK");
        play.UntilCalm();
        play.Press("閉じる");
        play.UntilGone("Dialogs/Shade");
        // The deletion can't reach the disk, yet reading must already miss the value.
        engine::Preferences::Delete("link");
        EXPECT_EQ(engine::Preferences::Get("link"), "") << "else it would lead him away again and again";
    }
    open();
    play.Scene("LoginBonusScene");
    play.server.Change([](server::Game& game) { game.settings.loginBonuses = false; });
    play.GoHome();
    receive();
    play.See("受け取りました");
}

TEST(FullDisk, AVeryFirstStartSaysWhatIsMissingAndGoesOnOnceThereIsRoom) {
    const TempFolder folder;
    // Optional, so that the disk can be freed in mid-test while the client stays open.
    std::optional<FullDisk> full(std::in_place);
    play::Client client(
        {.hidden = true, .content = {BUILT_CONTENT, "content"}, .folder = folder.path, .seed = 1});
    play::Steps play(client);
    client.Open("StartScene");
    play.Until("TapToStart");
    play.Run("tap TapArea");
    play.See("空き容量が足りないため、保存できませんでした");
    full.reset();
    play.Press("OK");
    play.UntilCalm();
    // The same tap that failed before now gets as far as the terms, without a restart.
    play.Run("tap TapArea");
    play.See("利用規約");
    const std::string code = N7::LocalData::UserGameData::Instance().UserCode;
    client.LocalServer()->Change([&](server::Game& game) { EXPECT_NE(game.Find(code), nullptr); });
}
