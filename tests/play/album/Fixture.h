/*
 * Gives tests of the album a running game with its server, and steps to take in both. AtServer and
 * Give change only the server's player, and AddRow only the game's tables, so a reply about an
 * added row has to be made up by the test. Such changes belong before OpenAlbum, which returns
 * once the scene is there.
 */
#pragma once

#include <gmock/gmock.h>

#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "server/Items.h"
#include "tests/play/Home.h"
#include "ui/bars/FooterManager.h"

// A settled player, who can be given books and brushes before he opens the album.
class AlbumScreens : public testing::Test {
protected:
    using ItemCategory = N7::Data::ItemCategory;
    using Tables = N7::Data::MasterDataContainer;

    void AtServer(const std::function<void(server::Call&)>& act) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            act(call);
        });
    }
    void Give(const server::Item& item) {
        AtServer([&](server::Call& call) { server::Give(call, item); });
    }
    void OpenAlbum(std::any data = {}) {
        N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::StoryAlbum, {}, std::move(data));
        play.Scene("StoryAlbumScene");
    }
    void Tap(std::string_view path) { play.Run("tap " + std::string(path)); }
    // The back key is blocked while squares open, so this waits for calm first.
    void Back() {
        play.UntilCalm();
        play.Back();
    }
    // From now on the game, but not its server, knows a changed copy of that row too.
    template <class T, class Change>
    void AddRow(N7::Data::MasterTable<T> Tables::*table, int64_t like, Change change) {
        // Loaded once and then kept, so the rows of several calls add up. Fill gets the complete
        // list, old rows included, and the row to copy must exist.
        if (!tables)
            tables = N7::Data::LoadMasterData(std::filesystem::path(BUILT_CONTENT) / "master");
        auto& rows = (*tables).*table;
        std::vector<N7::Data::MasterRows::Record> records;
        for (const auto& row : rows.All())
            records.push_back(std::make_shared<T>(*row));
        const auto added = std::make_shared<T>(*rows.Find(like));
        change(*added);
        records.push_back(added);
        rows.Fill(std::move(records));
        N7::Data::MasterDataStore::Install(tables);
    }

    SettledPlay play;
    std::shared_ptr<Tables> tables;
};
