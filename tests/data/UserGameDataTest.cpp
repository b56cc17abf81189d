/*
 * Checks that a player's identity survives a restart, and that a missing, incomplete or damaged
 * save is told apart. Each test writes with one object and reads with a fresh one, so only what
 * reached the disk counts.
 */
#include <gtest/gtest.h>

#include "app/storage/AES.h"
#include "data/player/UserGameData.h"
#include "tests/Errors.h"
#include "tests/TempFolder.h"

namespace N7::LocalData {
namespace {

// Members are built in the order they are declared, before the constructor body: path needs
// folder, and SetSavePathDir needs data.
struct UserGameDataTest : testing::Test {
    UserGameDataTest() { data.SetSavePathDir("verdane"); }

    // What the next start of the program finds.
    UserGameData Restarted() {
        UserGameData next;
        next.SetSavePathDir("verdane");
        next.Load(true);
        return next;
    }

    TempFolder folder;
    const std::filesystem::path path = folder.path / "verdane_UserData.opy";
    UserGameData data;
};

TEST_F(UserGameDataTest, IdentityOutlastsTheProgram) {
    EXPECT_FALSE(data.Load(true));
    EXPECT_FALSE(data.IsDamaged());
    EXPECT_EQ(data.UUID, "NonCreated");

    data.UUID = std::string(64, 'a');
    data.UserCode = "AB12CD";
    data.Save();
    UserGameData next = Restarted();
    EXPECT_TRUE(next.IsLoaded());
    EXPECT_EQ(next.UUID, data.UUID);
    EXPECT_EQ(next.UserCode, "AB12CD");

    auto plain = pemmit::Data::Crypt::AES::DecryptAes(gk::AsBytes(engine::Files::Read(path)));
    ASSERT_TRUE(plain);
    EXPECT_EQ(gk::AsText(*plain).substr(4, 4), "USDT");

    next.Delete();
    // Load(false) is still content with what was loaded before, while Load(true) goes back to the
    // disk, finds nothing and resets the values.
    EXPECT_TRUE(next.Load(false));
    EXPECT_FALSE(next.Load(true));
    EXPECT_EQ(next.UserCode, "NonCreated");
}

TEST_F(UserGameDataTest, ValuesThatWereNeverGivenAreNoIdentity) {
    // UserCode is left unset, so the file is intact but holds no full identity: not loaded, yet
    // not damaged either.
    data.UUID = "something";
    data.Save();
    EXPECT_FALSE(Restarted().IsLoaded());
    EXPECT_FALSE(Restarted().IsDamaged());
}

TEST_F(UserGameDataTest, ADamagedFileIsPutAsideUntilThePlayerDecides) {
    ExpectErrors("is damaged and put aside");
    data.UUID = "0b5c1f7e93d2486aa1";
    data.UserCode = "花AB12";
    data.Save();
    const std::string file = engine::Files::Read(path);
    // Steps of 7 bits touch every byte at least once and move through all eight bit positions.
    for (size_t bit = 0; bit < file.size() * 8; bit += 7) {
        std::string damaged = file;
        damaged[bit / 8] ^= 1 << bit % 8;
        engine::Files::Write(path, damaged);
        if (bit == 0)
            ASSERT_TRUE(Restarted().IsLoaded()) << "the copy is whole";
        // The restart above may have changed the files, so the damage is written again, this time
        // to the copy too, leaving nothing whole to fall back on.
        engine::Files::Write(path, damaged);
        engine::Files::Write(path.string() + ".copy", damaged);
        ASSERT_FALSE(Restarted().IsLoaded()) << "bit " << bit;
        // This is a second restart after the first has handled the files, so the damage has to
        // stay known until something is saved.
        ASSERT_TRUE(Restarted().IsDamaged()) << "bit " << bit;
        ASSERT_EQ(engine::Files::Read(path.string() + ".damaged"), damaged);
    }
    // data was never reloaded and still holds good values; saving them ends the damaged state.
    data.Save();
    EXPECT_TRUE(Restarted().IsLoaded());
    EXPECT_FALSE(Restarted().IsDamaged());
}

}  // namespace
}  // namespace N7::LocalData
