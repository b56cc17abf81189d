/*
 * Puts the player file through refused calls, a full disk, a sudden end, a second server and
 * damaged bytes. Tip, a call made for these tests, changes two players and a record at once, so a
 * change left half done shows in its numbers. Tests that touch the files usually reset `game`
 * first and then Start over the same folder.
 */
#include "engine/base/Files.h"
#include "server/Items.h"
#include "server/store/Store.h"
#include "tests/FullDisk.h"
#include "tests/server/Served.h"

using engine::Files;
using namespace server;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

// A part of the player that exists for these tests. Its count tells how many tips were kept.
struct Diary {
    static constexpr auto key = "diary";
    int pages = 0;
    RECORD(Diary, pages)
};

// Takes a coin from the caller and gives it to another player; then it may think better of it.
Reply Tip(Call& call) {
    Call other = Call::For(call.game, *call.game.Find(call.ids[0]));
    Pay(call, Item::Coins(1));
    Give(other, Item::Coins(1));
    const int pages = ++call.player->Part<Diary>().pages;
    // Thrown after both purses and the diary have changed, so the old values return only if the
    // whole call is undone.
    if (call.Read<Json>()["regret"].Bool())
        throw Refusal(400, "A0120", "");
    return Object({{"pages", pages}, {"mine", call.player->money}, {"his", other.player->money}});
}
// Constructing the object makes the call known to the server, as nothing else refers to `calls`.
const Calls calls{{"POST /tips/{code}", Tip}};

struct Stored : Served {
    void Rename(const char* name) {
        Ask("PUT /my/profile", Object({{"profile", Object({{"nickname", name}, {"comment", ""}})}}));
    }
    std::string Name() { return Ask("GET /my/header")["header"]["nickname"].Text(); }

    const fs::path file = folder.path / "players.db", good = folder.path / "players.db.good";
};

}  // namespace

TEST_F(Stored, ARefusalOrAFullDiskUndoesEverything) {
    ExpectErrors("the store");
    // The first account receives the tips. The second Enter takes over the session, so `me` pays.
    const std::string tip = "POST /tips/" + Enter().code;
    const Account me = Enter();
    const Json first = Ask(tip);
    EXPECT_TRUE(Ask(tip, Object({{"regret", true}})).IsNull());
    Json header, failed;
    {
        // The disk is full until this block ends.
        const FullDisk full;
        EXPECT_TRUE(Login(me.uuid));
        header = Ask("GET /my/header");
        failed = Ask(tip);
    }
    EXPECT_FALSE(header.IsNull()) << "reading writes nothing";
    EXPECT_TRUE(failed.IsNull());
    EXPECT_EQ(error.responseCode, 507);
    // The refused tip and the failed one left no page behind: this is the second to count, not the
    // fourth.
    EXPECT_EQ(Ask(tip)["pages"].Int(), 2);

    Start();
    Login(me.uuid);
    const Json third = Ask(tip);
    EXPECT_EQ(third["pages"].Int(), 3);
    // The first reply already contains one tip, so after three of them the purses differ from it
    // by two coins.
    EXPECT_EQ(third["mine"].Int(), first["mine"].Int() - 2);
    EXPECT_EQ(third["his"].Int(), first["his"].Int() + 2);
}

TEST_F(Stored, WhatWasAnsweredSurvivesAKill) {
    const Account me = Enter();
    Rename("ミオリ");
    // Copied while the server still runs, so the copy lacks whatever an orderly end would write.
    // Put back after the reset, the files are as a kill would leave them.
    std::map<fs::path, std::string> asItWas;
    for (const auto& entry : fs::directory_iterator(folder.path))
        if (entry.is_regular_file())
            asItWas[entry.path()] = Files::Read(entry.path());
    game.reset();
    for (const auto& [path, bytes] : asItWas)
        Files::Write(path, bytes);
    Start();
    EXPECT_TRUE(Login(me.uuid));
    EXPECT_EQ(Name(), "ミオリ");
}

TEST_F(Stored, NoSecondServerTakesTheSamePlayers) {
    EXPECT_THROW(Server({.players = file}), InUse);
}

TEST_F(Stored, OnlyTheOwnerReadsItAndAFolderWithoutRightsIsNamed) {
    Enter();
    const auto others = fs::perms::group_all | fs::perms::others_all;
    for (const auto& entry : fs::directory_iterator(folder.path))
        EXPECT_EQ(entry.status().permissions() & others, fs::perms::none) << entry.path();
    game.reset();
    fs::create_directory(file.string() + "-wal");  // nothing can be written there
    EXPECT_THAT([&] { Start(); }, testing::Throws<fs::filesystem_error>(
                                      testing::Property(&fs::filesystem_error::path1, folder.path)));
}

TEST_F(Stored, DamageBringsTheGoodCopyAndThePlayerIsToldOnce) {
    const Account me = Enter();
    Rename("ミオリ");
    const std::function<void(std::string&)> damages[] = {
        [](std::string& bytes) { bytes.replace(0, 6, "random"); },
        [](std::string& bytes) { bytes.resize(bytes.size() / 2); }, [](std::string& bytes) { bytes.clear(); },
        [](std::string& bytes) {
            // The searched key is 8 characters long, so at + 8 is the first digit of the amount.
            // Length and structure of the file stay intact, so the damage shows in the content
            // alone.
            for (size_t at = 0; (at = bytes.find("\"money\":", at + 1)) != bytes.npos;)
                bytes[at + 8] = '7';
        }};
    int number = 0;
    for (const auto& damage : damages) {
        SCOPED_TRACE(++number);
        game.reset();
        std::string bytes = Files::Read(file);
        damage(bytes);
        Files::Write(file, bytes);
        Start();
        Start();  // the news keep until he comes
        // The damaged file is set aside under the next number, beside the earlier ones.
        EXPECT_TRUE(fs::exists(file.string() + ".damaged-" + std::to_string(number)));
        // The first login is refused in order to carry the news, and the second one goes through.
        EXPECT_FALSE(Login(me.uuid));
        EXPECT_THAT(error.errorMessage, HasSubstr("バックアップから復元"));
        EXPECT_TRUE(Login(me.uuid));
        EXPECT_EQ(Name(), "ミオリ");
    }
    Start();
    EXPECT_TRUE(Login(me.uuid));
}

TEST_F(Stored, WithoutAGoodCopyTheGameStartsAnew) {
    const Account me = Enter();
    game.reset();
    Files::Write(file, "these are no players");
    Files::Write(good, "nor are these");
    Start();
    Start();
    EXPECT_FALSE(Login(me.uuid));
    EXPECT_THAT(error.errorMessage, HasSubstr("復元できません"));
    // Neither file held this player any more, yet the uuid is accepted and leads to a player
    // without a name.
    EXPECT_TRUE(Login(me.uuid));
    EXPECT_EQ(Name(), "");
}
