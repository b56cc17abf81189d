#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"

TEST(DamagedStore, TheTitleTellsOfItAndLetsThePlayerIn) {
    const TempFolder folder;
    { SettledPlay before(1600, 1080, folder.path); }
    engine::Files::Write(folder.path / "data/players.db", "what a failing disk left");

    SettledPlay play(1600, 1080, folder.path);
    play.Open("StartScene");
    play.Until("TapToStart");
    play.Wait(1);
    play.Tap("TapArea");
    play.See("バックアップから復元しました");
    play.Press("再起動");
    play.Wait(2);
    play.GoHome();
    play.See("はるか");
}
