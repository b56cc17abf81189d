/*
 * Overwrites the player database between two starts on one folder and checks how the title screen
 * recovers, once with the good copy beside it and once without.
 */
#include <gtest/gtest.h>

#include "data/player/UserGameData.h"
#include "engine/base/Files.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"

TEST(DamagedStore, TheTitleTellsOfItAndLetsThePlayerIn) {
    const TempFolder folder;
    { SettledPlay before(1600, 1080, folder.path); }
    // The first play has closed by now, so it can't write its own data over this.
    engine::Files::Write(folder.path / "data/players.db", "what a failing disk left");

    SettledPlay play(1600, 1080, folder.path);
    play.Open("StartScene");
    play.Until("TapToStart");
    play.Run("tap TapArea");
    play.See("バックアップから復元しました");
    play.Press("再起動");
    play.UntilCalm();
    play.GoHome();
    play.Scene("HomeScene");
}

TEST(DamagedStore, APlayerWhomNoCopyHoldsBeginsAnew) {
    const TempFolder folder;
    { SettledPlay before(1600, 1080, folder.path); }
    engine::Files::Write(folder.path / "data/players.db", "what a failing disk left");
    std::filesystem::remove(folder.path / "data/players.db.good");

    Play play(folder.path);
    // Two rounds: the first ends in a restart, and the second asks the new player to agree.
    for (const char* words : {"再起動", "同意"}) {
        play.Open("StartScene");
        play.Until("TapToStart");
        play.Run("tap TapArea");
        play.Press(words);
        play.UntilCalm();
    }
    const std::string code = N7::LocalData::UserGameData::Instance().UserCode;
    // The code that the client now holds has to be one that the server's new store knows.
    play.server.Change([&](server::Game& game) { EXPECT_NE(game.Find(code), nullptr); });
}
