/*
 * Runs the game's resource download against a server in the same process, then reads cards and
 * images through the catalogue. Replies come later, so callbacks put their outcome into optionals
 * on which the test waits. The order counts: the list check finds what is missing, the download
 * fetches it, and the version info is saved before the second check, which must then report
 * nothing old.
 */
#include <gtest/gtest.h>

#include "app/storage/PathUtil.h"
#include "assets/GameResourceManager.h"
#include "data/api/ApplicationInitialize.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Content.h"
#include "engine/draw/Image.h"
#include "engine/scene/World.h"
#include "server/Server.h"
#include "tests/TempFolder.h"
#include "tests/Waiting.h"

using N7::GameResourceManager;

TEST(Resources, ANewDeviceFetchesTablesBanksAndBundles) {
    TempFolder folder;
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    server::Server server({.master = BUILT_CONTENT "/master"});
    engine::World world;
    ApplicationInitialize::ServerConnectSetting::api_server = server.EndPoint();
    ApplicationInitialize::Initialize();
    const auto until = [&](const std::optional<int>& outcome) {
        Until([&] { return outcome.has_value(); });
        return *outcome;
    };
    // Failure stores -1 in the same optional, so a failed step ends the wait and misses the
    // expected value instead of hanging.
    const auto fail = [](std::optional<int>& outcome) { return [&outcome](const auto&) { outcome = -1; }; };

    auto& files = GameResourceManager::Instance()->Downloader();
    std::optional<int> missing, fetched, isOld;
    GameResourceVersion::ProgressDownload(
        "game",
        [&](const auto& local, const auto& server) {
            files.ResourceListCheck(
                local, server, [&](int count) { missing = count; }, fail(missing));
        },
        fail(missing));
    EXPECT_GT(until(missing), std::ssize(engine::Content::List("master", ".db.compress")));
    int arrived = 0;
    files.ExecuteDownload([&] { ++arrived; }, {}, [&] { fetched = 1; }, [&] { fetched = 0; },
                          [&] { fetched = 0; });
    // `before` is taken anew in each round, so a wait ends with the next arrival or with the final
    // outcome.
    while (!fetched)  // all of them may take longer than anybody waits for one
        Until([&, before = arrived] { return fetched || arrived > before; });
    EXPECT_EQ(fetched, 1);
    files.SaveVersionInfo();
    GameResourceVersion::Check(
        "game", [&](bool old) { isOld = old; }, fail(isOld));
    EXPECT_EQ(until(isOld), 0);

    N7::Data::MasterDataStore::Init(true);
    const auto card = N7::Data::MasterDataStore::GetCardData(100051);
    auto& catalogue = *GameResourceManager::Instance();
    EXPECT_EQ(catalogue.GetCardIcon(card->image_id).Size(), (engine::Vec2{160, 160}));
    // Card 100051 shows image 100050, so the catalogue must be asked with image_id and not with
    // the card's own id.
    EXPECT_EQ(catalogue.GetCardFullSizeImage(card->image_id)->name, "card_image_100050");
    EXPECT_EQ(catalogue.GetCardBustup(card->image_id, nullptr).Size(), (engine::Vec2{480, 640}));
    EXPECT_EQ(catalogue.GetAccessoryIcon(20003, nullptr).Get<engine::Image>()->sprite->name,
              "accessory_icon_20003");
    EXPECT_EQ(catalogue.GetCardIcon(7)->name, "ui/not_found");
}
