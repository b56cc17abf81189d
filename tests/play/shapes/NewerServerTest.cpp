/*
 * Opens the game's screens against a server whose replies mention things that the client's tables
 * don't have, and expects no error. The replies are edited on their way: each list or table of
 * entries gets a copy of its middle entry that points to an unknown number. Each visit fills the
 * player's bags, turns the editing on, empties the client's caches, and then opens the screen, its
 * tabs and the pages behind it.
 */
#include <gtest/gtest.h>

#include <ranges>

#include "data/player/DataStore.h"
#include "engine/base/Json.h"
#include "engine/controls/Toggle.h"
#include "engine/scene/World.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "server/Calls.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"
#include "tests/play/Home.h"

using engine::Json;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

namespace {

constexpr int64_t Newer = 99'999'999;  // than all tables

// The same entry of something that no table has; nothing when it names no row.
std::optional<Json> NewerThan(const Json& entry) {
    // Only numbers that refer to a table are changed. {"id": 7, "card_master_id": 100020, "level":
    // 3} keeps its id and level and gets 99999999 for the card. A reference of 0 names nothing and
    // stays.
    Json newer = entry;
    bool names = false;
    for (const auto& [key, value] : entry.Entries())
        if ((key.ends_with("master_id") || key == "content_id" || key == "item_id") && value.Int() > 0) {
            newer[key] = Newer;
            names = true;
        }
    return names ? std::optional(newer) : std::nullopt;
}

// Declared ahead because lists and maps call each other down to the innermost values.
Json WithNewerEntries(const Json& json);

Json::List WithNewerEntry(const Json::List& entries) {
    Json::List edited;
    for (const Json& entry : entries)
        edited.push_back(WithNewerEntries(entry));
    // The middle, so that the unknown entry has known ones around it. Of three entries the second
    // is copied, and the copy stands before it. A list of one gets its copy in front.
    const size_t middle = entries.size() / 2;
    if (auto newer = entries.empty() ? std::nullopt : NewerThan(entries[middle])) {
        // The places of a party can't grow in number.
        if (entries[middle].Has("user_card_id"))
            edited[middle] = *newer;
        else {
            // The copy needs an id of its own, or two entries would share one. An id that isn't a
            // number is kept.
            if (newer->Has("id") && (*newer)["id"].IsInt())
                (*newer)["id"] = Newer;
            edited.insert(edited.begin() + static_cast<ptrdiff_t>(middle), *newer);
        }
    }
    return edited;
}

Json WithNewerEntries(const Json& json) {
    if (json.IsList())
        return WithNewerEntry(json.Items());
    if (!json.IsMap())
        return json;
    Json::Map edited;
    size_t place = 0;
    for (const auto& [key, value] : json.Entries()) {
        // A map whose keys are all digits is a table by id, while other maps are plain objects.
        // The place is counted only for such keys: with "3", "5" and "8" the size halves to 1, so
        // "5" is copied under "99999999".
        const bool isMap = !key.empty() && key.find_first_not_of("0123456789") == key.npos;
        if (isMap && place++ == json.size() / 2)
            if (auto newer = NewerThan(value)) {
                (*newer)["id"] = Newer;
                edited[std::to_string(Newer)] = *newer;
            }
        // The known entry stays beside its copy, with its own contents edited in turn.
        edited[key] = WithNewerEntries(value);
    }
    return edited;
}

struct Visit {
    const char* scene;
    std::vector<const char*> beyond = {};  // steps to pages that lie behind the first
};

class NewerServer : public testing::TestWithParam<Visit> {
protected:
    // One or two of each kind, so that all lists have a middle.
    void FillBags() {
        using enum server::ItemCategory;
        play.server.Change([](server::Game& game) {
            server::Call call = server::Call::For(game, game.players.begin()->second);
            call.player->money = 1'000'000;
            // Far enough for the story visit, which taps Stage20203.
            call.player->Part<server::Progress>().Reach(20203);
            server::Give(call, {{EnhancementItem, 1, 5},
                                {EnhancementItem, 21, 5},
                                {EvolutionItem, 10110, 9},
                                {StaminaItem, 1, 3},
                                {AutoClearTicket, 1, 3},
                                {ClubWoirkingOrder, 1, 2}});
            auto& box = call.player->Part<server::Presents>();
            for (const server::Item& gift : {server::Item{Card, 100020}, {Accessory, 5}})
                server::SendPresent(call, gift, "お祝い");
            // The same gifts again as received ones, so that both lists of the presents page have
            // entries.
            box.received = box.waiting;
        });
    }
    // Ends at the first one.
    void TapThroughTabs() {
        // Gathered before the first tap, since a tap can remove some of them. The references then
        // turn empty and are passed over.
        std::vector<engine::Ref<engine::Toggle>> tabs;
        for (const engine::Scene* scene : engine::Scenes::Loaded())
            for (const engine::Node* root : scene->Roots())
                for (engine::Toggle* toggle : root->GetAllInChildren<engine::Toggle>())
                    if (toggle->Group())
                        tabs.emplace_back(toggle);
        // Backwards, so that the first tab is tapped last and is the one left open.
        for (const auto& tab : tabs | std::views::reverse)
            if (tab && play::IsReachable(*tab->node)) {
                const engine::Vec2 middle = play::MiddleOf(*tab->node);
                // Positions count from the bottom and taps from the top of a screen 1080 high: 300
                // becomes 780.
                play.Tap(middle.x, 1080 - middle.y);
                play.UntilCalm();
            }
    }

    SettledPlay play;
};

}  // namespace

// Any throw in between would be a logged error.
TEST_P(NewerServer, EachScreenShowsWhatItKnows) {
    // Login and filling come before the editing, so the game starts with replies it fully knows.
    play.GoHome();
    FillBags();
    play.server.Edit([](std::string_view kind, const std::string& reply) {
        // The client asks what an episode holds, and this server knows nothing of a newer one.
        const bool isAskedOn = kind.ends_with("chapters") || kind.ends_with("episodes");
        return isAskedOn ? reply : engine::ToJson(WithNewerEntries(engine::FromJson<Json>(reply)));
    });
    // Drops what was read before the editing began. Otherwise the screens could show cached data
    // and never meet a newer entry.
    N7::Data::DataStore::PurgeAll();
    const auto& [scene, beyond] = GetParam();
    // Home replaces what is loaded, while the other screens open on top of it.
    if (scene == ScenePathList::Home)
        SceneTransfer::LoadSceneSingle(scene);
    else
        SceneTransfer::LoadSceneAdditive(scene);
    play.UntilCalm();
    TapThroughTabs();
    for (const char* step : beyond) {
        play.Run(step);
        play.UntilCalm();
        TapThroughTabs();
    }
    EXPECT_FALSE(play::Sees("エラー"));
}

INSTANTIATE_TEST_SUITE_P(
    Screens, NewerServer,
    testing::Values(Visit{ScenePathList::Home, {"tap Presents"}}, Visit{ScenePathList::Gacha},
                    Visit{ScenePathList::ClubWorking, {"press 閉じる", "press 依頼を選ぶ"}},
                    Visit{ScenePathList::CardList}, Visit{ScenePathList::CardDeck},
                    Visit{ScenePathList::CardEnhancement, {"tap 190 400"}},
                    Visit{ScenePathList::CardEvolution}, Visit{ScenePathList::Item},
                    Visit{ScenePathList::BraveSystem}, Visit{ScenePathList::Accessory},
                    Visit{ScenePathList::Shop}, Visit{ScenePathList::ExchangeBooth},
                    Visit{ScenePathList::Story,
                          {"tap Chapter2", "tap Stage20203", "press 準備する", "tap Supporter1"}},

                    Visit{ScenePathList::StoryAlbum}, Visit{ScenePathList::Mission},
                    Visit{ScenePathList::Friend}, Visit{ScenePathList::FamiliarityList},
                    Visit{ScenePathList::Cartoon}, Visit{ScenePathList::RecordList}),
    [](const auto& info) {
        // Names each test after its scene file, without folder and ending: "a/b/Home.x" gives
        // "Home". Without a slash, npos + 1 is 0 and the name starts at the front.
        const std::string path = info.param.scene;
        const size_t from = path.rfind('/') + 1;
        return path.substr(from, path.rfind('.') - from);
    });
