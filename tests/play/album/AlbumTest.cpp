/*
 * Tests the story album, from its sorting rules to whole visits. The plain tests call AlbumTree
 * and BannersOf directly with made-up books. The others play the client: they give the player
 * books at the server, open the album by way of the home scene, press what is on screen, and then
 * compare the lists and badges with the requests the server has counted. What a test gives before
 * or after OpenHome matters, since it decides what the client already knows on arrival.
 */
#include "features/album/Banners.h"
#include "features/album/StoryAlbumRootController.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/StoriesForLater.h"
#include "server/quests/Progress.h"
#include "tests/play/album/Fixture.h"

using namespace N7::StoryAlbum;
using N7::Data::MasterAdventureData;
using testing::ElementsAre;

namespace {

class Album : public AlbumScreens {
protected:
    // Taps through stories until the album is back.
    void ReadToTheEnd() {
        // The story scene has to be there first. Otherwise the loop could still find the album
        // that is being left and end at once.
        play.Scene("ScenarioViewScene");
        // The limit ends a story that hangs: 8000 frames of 0.1 are 800 seconds of game time,
        // after which the Scene call below reports the failure.
        for (int frame = 0; frame < 8000 && !engine::Find<StoryAlbumRootController>(); ++frame) {
            // Questions can come up between stories, and both answers mean going on. That is how
            // one call may read several stories in a row.
            for (const char* yes : {"OK", "再生する"})
                if (play::ControlThatReads(yes))
                    play.Press(yes);
            auto* story = engine::Find<pemmit::Scenario::ScenarioController>();
            // Text is advanced only while the menu button shows, so no tap goes to a story that is
            // still loading or already closing.
            if (story && play::FindVisible("OpenMenu"))
                story->OnNextAction();
            play.Frame(0.1);
        }
        play.Scene("StoryAlbumScene");
    }
    void AddBirthday(int64_t id, const std::string& whose) {
        AddRow(&Tables::adventures, 301, [&](MasterAdventureData& book) {
            // The id serves as sub-category too, so each birthday forms a group of its own.
            book.id = book.sub_category_id = id;
            book.category_id = 5;
            book.sub_category = whose;
            book.display_name = whose + "の朝";
        });
    }
};

std::vector<int64_t> IdsOf(const Advs& advs) {
    std::vector<int64_t> ids;
    for (const Adv& adv : advs)
        ids.push_back(adv->id);
    return ids;
}

}  // namespace

TEST_F(Album, BooksAreSortedInAsTheyComeAndOnlyThoseOfAChapterFollowEachOther) {
    AddRow(&Tables::adventures, 1, [](MasterAdventureData& book) { book.id = book.category_id = 900; });
    AlbumTree::Books books;
    // 999 has no row in the table and 900 belongs to a category the album does not list. Both must
    // be dropped without disturbing the rest. Only book 2 is unwatched.
    for (const int64_t id : {11, 3, 999, 900, 1, 2, 301, 302})
        books[std::to_string(id)] = {.id = id, .master_id = id, .watched = id != 2};
    AlbumTree tree;
    tree.SelectAdventureData(books);

    const auto story = tree.GetScenarioTree(AdventureCategory::Story);
    // Chapters stand in the order in which their first book came: 11 opens the first entry, while
    // 3, 1 and 2 share the second, which is therefore the one with something unwatched.
    ASSERT_EQ(story.size(), 2u);
    EXPECT_FALSE(story[0].HasNotYetWatched());
    EXPECT_TRUE(story[1].HasNotYetWatched());
    const Advs first = tree.GetChapterData(AdventureCategory::Story, 1).at(0).advs;
    ASSERT_THAT(IdsOf(first), ElementsAre(3, 1, 2));
    // The list holds what comes after the given book: 1 and 2 after 3, nothing after the last.
    EXPECT_THAT(IdsOf(AlbumTree::GetADVList(first[0], first)), ElementsAre(1, 2));
    EXPECT_TRUE(AlbumTree::GetADVList(first[2], first).empty());
    const Advs introductions = tree.GetChapterData(AdventureCategory::Chara, 0).at(0).advs;
    // Introductions share a list but are no sequence, so 301 is not followed by 302.
    EXPECT_TRUE(AlbumTree::GetADVList(introductions.at(0), introductions).empty());
    // An unknown chapter gives an empty list and must not throw.
    EXPECT_TRUE(tree.GetChapterData(AdventureCategory::Event, 901).empty());
}

TEST(Banners, TheStoryStandsInTheOrderOfTheTaleAndEventsAsTheyCame) {
    std::vector<ScenarioData> scenarios{{50, 1}};
    for (int64_t id = 1; id <= 12; ++id)
        scenarios.push_back({id, 1});
    const auto banners = BannersOf(scenarios);
    std::vector<int64_t> pictures;
    for (const Banner& banner : banners)
        pictures.push_back(banner.scenario.subCategoryId);
    // 10 is shown right after 1, and 8 only after 12. 50 has no place in the tale and goes to the
    // end, although it came first.
    EXPECT_THAT(pictures, ElementsAre(1, 10, 2, 3, 4, 5, 6, 7, 9, 11, 12, 8, 50));
    EXPECT_EQ(banners[1].voice, 9);
    EXPECT_EQ(scenarios[banners[8].index].subCategoryId, 8);
    EXPECT_FALSE(banners.back().voice);

    const auto events = BannersOf({{8, 3}, {1, 3}});
    // 8 stays in front of 1 here: the special order applies to the main story, not to events.
    EXPECT_EQ(events[0].scenario.subCategoryId, 8);
    EXPECT_FALSE(events[1].voice);
}

TEST_F(Album, AStoryIsFollowedByTheNextAndLeadsBackToTheSameList) {
    Give({ItemCategory::BundleAdventureBook, 1, 1});
    Give({ItemCategory::BundleAdventureBook, 2, 1});
    play.OpenHome();
    Tap("Doors/Card");
    Tap("Album");
    Tap("Lists/Main");
    play.Press("第2章");
    play.Run("twice 0.25");
    play.Run("press エピソード1");
    play.Run("twice 0");
    play.Run("drag 800 800 800 300 0.3");
    play.UntilCalm();
    play.Press("橋のまんなかの大時計");
    play.Press("OK");
    ReadToTheEnd();
    // One tap started book 15 and the reading ran on into 16. Each must be reported, and only
    // once.
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/15"), 1);
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/16"), 1);

    play.Until([] { return play::ControlThatReads("十年おくれの六時"); });  // below what fits
    Back();
    play.See("エピソード1");
    play.Press("エピソード1");
    play.See("通行料はいくら？");
    // Up climbs one level at a time, from the stories to the episodes and then to the chapters.
    Tap("Board/Up");
    play.See("エピソード1");
    Tap("Board/Up");
    play.Press("第1章");
    play.UntilReachable("Board/Up");
    EXPECT_FALSE(play::Sees("第1話")) << "no chapter is remembered any more";
    Back();
    Back();
    play.UntilReachable("Lists/Main");
    EXPECT_EQ(play.server.Count("GET /my/adventure_books"), 2) << "once in a visit";
    Back();
    play.Scene("CardScene");
}

TEST_F(Album, ADoorLeadsBackToTheListInSightWithWhatHasComeSince) {
    for (const int64_t book : {2, 11})
        Give({ItemCategory::AdventureBook, book, 1});
    play.OpenHome();
    OpenAlbum();
    // Leaves through a door in the footer and comes back, with book 3 arriving in between. It is
    // used once from a list of stories and once from a list of episodes.
    const auto comeAndGo = [&] {
        play.UntilCalm();
        Tap("Doors/Story");
        play.Scene("StoryScene");
        Give({ItemCategory::AdventureBook, 3, 1});
        Back();
        play.Scene("StoryAlbumScene");
    };
    Tap("Lists/Main");
    play.Press("第1章");
    play.Press("エピソード1");
    play.See("朝もやの坂道");
    comeAndGo();
    // Book 3 was not there when the list was first opened, so the album must have asked again on
    // its return.
    play.See("第3話");
    play.See("第2話");
    Tap("Board/Up");
    play.Until("Episode");
    comeAndGo();
    play.Until("Episode");
    EXPECT_FALSE(play::Sees("朝もやの坂道")) << "its stories were closed";
}

TEST_F(Album, AnIntroductionLeadsBackToTheCharacters) {
    Give({ItemCategory::AdventureBook, 301, 1});
    play.OpenHome();
    OpenAlbum();
    play.Until("Chara/Badge");
    Tap("Lists/Chara");
    play.Press("ミオリの地図");
    // Introductions have no sub-category of their own to clear, and the request says so with -1.
    EXPECT_EQ(play.server.Body("PUT /my/badge")["sub_category_id"], -1);
    play.Press("OK");
    ReadToTheEnd();
    play.See("ミオリの地図");
    Back();
    play.UntilReachable("Lists/Chara");
    EXPECT_FALSE(play::FindVisible("Chara/Badge"));
}

TEST_F(Album, OneKeyGoesOneListBackAlsoAfterTheIntroductions) {
    Give({ItemCategory::AdventureBook, 101, 1});
    play.OpenHome();
    OpenAlbum();
    Tap("Lists/Chara");
    play.See("自己紹介");
    Back();
    Tap("Lists/Day");
    play.Press("寮のくらし");
    play.See("エピソード1");
    // A single Back has to reach the banners. A level left over from the introductions would make
    // it stop short or go too far.
    Back();
    play.UntilReachable("Banner(Clone)");
}

TEST_F(Album, NothingGoesOnUntilTheServerHasHeardOfIt) {
    ExpectErrors("");
    Give({ItemCategory::AdventureBook, 101, 1});
    play.OpenHome();
    OpenAlbum(1);
    // Fails just once, so the same press succeeds further down.
    play.server.Break("PUT /my/badge", {.status = 500, .times = 1});
    play.Press("寮のくらし");
    Tap("Shade/ok");
    // The server did not take the request, so neither the badge on the banner nor the mark in the
    // footer may be cleared yet.
    EXPECT_TRUE(play::FindVisible("Banner(Clone)/Badge"));
    EXPECT_TRUE(FooterManager::Instance()->HasNewStory());

    play.Press("寮のくらし");
    play.Press("エピソード1");
    EXPECT_FALSE(FooterManager::Instance()->HasNewStory());
    Back();
    Back();
    play.UntilReachable("Banner(Clone)");
    EXPECT_FALSE(play::FindVisible("Banner(Clone)/Badge"));
}

TEST_F(Album, WhatCameOnTheWayIsMarkedAndNoLongerNewAtHomeOnceItsListWasSeen) {
    play.OpenHome();
    // Given after the home scene has loaded, so the client can learn of it only by asking for
    // badges again.
    Give({ItemCategory::AdventureBook, 101, 1});
    // Remembered so that the wait below ends with the new request and not with one made at home.
    const int asked = play.server.Count("GET /my/badge");
    play.server.Break("GET /my/badge", {.delay = 3, .times = 1});
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::StoryAlbum, {},
                                              1);  // as the map does
    play.Scene("StoryAlbumScene");
    play.Until([&] { return play.server.Count("GET /my/badge") > asked; });
    // One second into a reply that takes three: the album must still be covered, so that nothing
    // is pressed on old badges.
    play.Linger(1);
    EXPECT_TRUE(play::FindVisible("Busy/Cover"));
    play.Until("Banner(Clone)/Badge");
    play.Press("寮のくらし");
    play.See("エピソード1");
    // Goes home directly instead of back through the lists, so the mark must already have been
    // cleared when the list was seen.
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home);
    play.Scene("HomeScene");
    play.UntilCalm();
    EXPECT_FALSE(FooterManager::Instance()->HasNewStory());
}

TEST_F(Album, AStoryIsNewUntilItHasBegunHereOrOnTheMap) {
    for (const int64_t book : {2, 3, 101})
        Give({ItemCategory::AdventureBook, book, 1});
    // Stars for this stage tell the album that the story was already read on the map, without any
    // request for the book itself.
    AtServer([](server::Call& call) { call.player->Part<server::Progress>().stars[10101] = 1; });
    play.OpenHome();
    OpenAlbum();
    Tap("Lists/Main");
    play.Press("第1章");
    play.See("エピソード1");
    EXPECT_FALSE(play::FindVisible("Episode/New"));
    play.Press("エピソード1");
    play.Press("朝もやの坂道");
    play.Press("OK");
    play.Press("あとで観る");
    play.Scene("StoryAlbumScene");
    play.See("朝もやの坂道");
    EXPECT_FALSE(play::FindVisible("Row(Clone)/New")) << "it was read on the map";
    // Putting a story off makes it new again, even if it belongs to an episode that showed no mark
    // before.
    StoriesForLater::Add("ss001_m002_b");  // as when the map has asked
    // Four steps back, one for each level: stories, episodes, chapters and the lists. The album
    // has to be opened afresh to pick up the change.
    Back();
    Back();
    Back();
    Back();
    play.Scene("HomeScene");
    OpenAlbum();
    Tap("Lists/Main");
    play.Press("第1章");
    play.Until("Episode/New");
    Back();
    Back();
    Tap("Lists/Day");
    play.Press("寮のくらし");
    play.Press("エピソード1");
    play.Press("寮の朝ごはん");
    play.Press("OK");
    play.Press("あとで観る");
    play.Scene("StoryAlbumScene");
    play.Until("Row(Clone)/New");
    // Choosing to watch later must not count as reading, so the server has heard nothing and the
    // row stays new.
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/101"), 0);
    play.Press("寮の朝ごはん");
    play.Press("OK");
    ReadToTheEnd();
    play.See("寮の朝ごはん");
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/101"), 1);
    EXPECT_FALSE(play::FindVisible("Row(Clone)/New"));
}

TEST_F(Album, BirthdaysAreListedLatestFirst) {
    play.OpenHome();
    AddBirthday(501, "ミオリ");
    AddBirthday(502, "ポポリ");
    // The reply is canned, so nobody has to own these books at the server. 501 comes first in it
    // and 502 second, which makes 502 the latest.
    play.server.Break("GET /my/adventure_books", {.reply = R"({"adventure_books": {
        "1": {"id": 1, "master_id": 501}, "2": {"id": 2, "master_id": 502}}})"});
    OpenAlbum();
    Tap("Lists/Birthday");
    play.Until([] { return play::ControlThatReads("ミオリ"); });
    // A smaller sibling index stands further up, so the order is the reverse of the reply.
    EXPECT_LT(play::ControlThatReads("ポポリ")->SiblingIndex(),
              play::ControlThatReads("ミオリ")->SiblingIndex());
    play.Press("ミオリ");
    play.See("ミオリの朝");
    Back();
    // The second name must open its own story, not the list left over from the first.
    play.Press("ポポリ");
    play.See("ポポリの朝");
}
