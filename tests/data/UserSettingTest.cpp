/*
 * Checks the life of the player's settings: defaults, saving, loading, clearing and the popup
 * choices kept in them. LoadPref always hands back an object, and Inited tells whether it holds
 * real settings, so a missing or broken file shows up as Inited being false and not as an error.
 * MakeDefault has to run before such an object is useful.
 */
#include <gtest/gtest.h>

#include "data/player/UserSetting.h"
#include "tests/TempFolder.h"

namespace {

struct UserSettingTest : testing::Test {
    TempFolder folder;
};

TEST_F(UserSettingTest, AFreshInstallGetsTheDefaults) {
    UserSetting setting = UserSetting::LoadPref();
    EXPECT_FALSE(setting.Inited);
    EXPECT_EQ(setting.BgmVolume, 0);
    // Set before MakeDefault to show that the defaults leave this flag alone.
    setting.AlreadyShowBingo = true;
    setting.MakeDefault();
    EXPECT_TRUE(setting.Inited && setting.StaminaChkbox && setting.NotificationChkbox);
    EXPECT_TRUE(setting.AlreadyShowBingo);
    EXPECT_EQ(setting.VoiceVolume, 0.5f);
    EXPECT_FALSE(setting.FavoriteDeckIndex);
}

TEST_F(UserSettingTest, ComesBackFromItsFileUntilCleared) {
    UserSetting setting;
    setting.MakeDefault();
    setting.nickName = "さくら <3";
    setting.FavoriteDeckIndex = 3;
    setting.AlreadyShowBingo = true;
    setting.SetClubWorkingNotice(false);
    setting.UpdatePosition(7, 1, 10, 100);
    setting.UpdatePosition(7, 2, 20, 200);
    // The id needs more than 32 bits, so cutting it short on the way to the file would lose the
    // choice.
    setting.SetPopupViewFlag(1LL << 40, 2, false);
    setting.SavePref();
    ASSERT_TRUE(std::filesystem::exists(folder.path / "UserSetting_zip.vrl"));

    // The loaded file and the clone must pass the same checks. SavePref has to come before this,
    // since LoadPref reads the disk.
    for (const UserSetting& loaded : {UserSetting::LoadPref(), setting.Clone()}) {
        EXPECT_TRUE(loaded.Inited && loaded.AlreadyShowBingo);
        EXPECT_EQ(loaded.nickName, setting.nickName);
        EXPECT_EQ(loaded.FavoriteDeckIndex, 3);
        EXPECT_FALSE(loaded.GetClubWorkingNotice());
        // The second UpdatePosition for 7 replaced the first; 8 was never set and has no position.
        EXPECT_EQ(loaded.GetLastPosition(7), (StorySaveData{2, 20, 200}));
        EXPECT_EQ(loaded.GetLastPosition(8), std::nullopt);
        EXPECT_FALSE(loaded.GetPopupViewFlag(1LL << 40));
    }
    UserSetting::ClearPref();
    EXPECT_FALSE(UserSetting::LoadPref().Inited);
}

TEST_F(UserSettingTest, ADamagedFileReadsAsNewSettings) {
    UserSetting setting;
    setting.MakeDefault();
    setting.SavePref();
    std::filesystem::path path = folder.path / "UserSetting_zip.vrl";
    const std::string file = engine::Files::Read(path);
    for (size_t at = 0; at < file.size(); at += 7) {
        std::string damaged = file;
        // The flipped bit changes along with the byte: bit 0 at byte 0, bit 7 at byte 7, bit 6 at
        // byte 14.
        damaged[at] ^= 1 << at % 8;
        engine::Files::Write(path, damaged);
        EXPECT_FALSE(UserSetting::LoadPref().Inited) << "byte " << at;
    }
    std::filesystem::remove(path);
    // A link to itself can't be resolved, so even asking whether the file exists ends in an error,
    // which LoadPref has to survive. The old file is removed first because a link can't be created
    // over it.
    std::filesystem::create_symlink(path, path);
    EXPECT_FALSE(UserSetting::LoadPref().Inited) << "a file that can't even be looked at";
}

TEST_F(UserSettingTest, PopupChoicesOfADayAreForgotten) {
    UserSetting setting;
    // Without a stored choice a popup is shown.
    EXPECT_TRUE(setting.GetPopupViewFlag(5));
    setting.SetPopupViewFlag(5, 3, false);
    setting.SetPopupViewFlag(6, 1, true);
    setting.SetPopupViewFlag(6, 3, false);  // keeps type 1
    EXPECT_FALSE(setting.GetPopupViewFlag(5));
    // This drops choices of type 3 and keeps type 1. Popup 5 is shown again, while 6 stays hidden
    // because its later call changed the flag but not the type.
    setting.CleanupPopupViewData();
    EXPECT_TRUE(setting.GetPopupViewFlag(5));
    EXPECT_FALSE(setting.GetPopupViewFlag(6));
    setting.AllCleanupPopupViewData();
    EXPECT_TRUE(setting.GetPopupViewFlag(6));
}

}  // namespace
