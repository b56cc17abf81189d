/*
 * Exercises friend requests, friend search, profiles and record titles by way of the home menu.
 * Some tests use the requests that the server itself produces, others script a reply with made-up
 * ones; scripted replies must be set before the screen asks for them. After each action the tests
 * compare the rows and counts on screen with the calls the server received or with the flags in
 * the client. The last two tests feed plates and rows directly to check how they redraw and cut
 * text.
 */
#include <gmock/gmock.h>

#include "data/master/MasterDataStore.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "features/friends/FriendViews.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "server/decks/Decks.h"
#include "tests/play/Home.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"

using N7::Data::ItemCategory;

namespace {

class Friends : public testing::Test {
protected:
    void Tap(std::string_view path) { play.Run("tap " + std::string(path)); }
    void OpenFromMenu(const std::string& entry) {
        play.OpenHome();
        Tap("Doors/Menu");
        Tap("Entries/" + entry);
    }
    // The field is emptied first, because it may still hold the code of an earlier search, to
    // which the typed one would be added.
    void Search(const std::string& code) {
        Tap("Search/Code");
        play::FindVisible("Search/Code")->Get<engine::InputField>()->SetText("");
        play.Type(code);
        Tap("Submit");
    }
    static bool CanPress(std::string_view path) {
        return play::FindVisible(path)->Get<engine::Button>()->interactable;
    }
    // The server lists so many requests; the higher the id, the lower the sender's level.
    void ListRequests(int count) {
        // Builds the JSON by hand. For id 1 it yields "1": {"id": 1, "from_user": {"id": "71",
        // "level": 29}}, and later entries start with a comma. The count must stay below 30 to
        // keep the levels positive.
        std::string requests;
        for (int id = 1; id <= count; ++id) {
            const std::string key = std::to_string(id);
            requests += (id > 1 ? ",\"" : "\"") + key + R"(": {"id": )" + key +
                        R"(, "from_user": {"id": "7)" + key + R"(", "level": )" + std::to_string(30 - id) +
                        "}}";
        }
        // Serves a single read, so a test that expects another reading has to call this again.
        play.server.Break("GET /my/fellow_requests",
                          {.times = 1, .reply = R"({"fellow_requests": {)" + requests + "}}"});
    }
    // Waits for calm because the rows may still be moving after an earlier answer, and then
    // confirms the question that follows.
    void RejectTheFirst() {
        play.Until("Reject");
        play.UntilCalm();
        play.Press("おことわり");
        Tap("Buttons/delete");
    }

    SettledPlay play;
};

}  // namespace

TEST_F(Friends, ARejectedRequestIsGoneAndMakesNoFriend) {
    // The tests that use the server's own request let time pass first; those that script the list
    // do without.
    play.Later(3700);
    OpenFromMenu("Friend");
    Tap("RequestsTab");
    Tap("Reject");
    // Cancelling must leave the request and the footer's mark as they were.
    play.Press("キャンセル");
    play.Expect("Waiting", "1");
    EXPECT_TRUE(*FooterManager::Instance()->HasFellowRequest);
    RejectTheFirst();
    play.See("届いている申請はありません");
    EXPECT_EQ(play.server.Body("PUT /my/fellow_requests/1")["fellow_request"]["status"], 2);
    EXPECT_FALSE(play::FindVisible("Waiting"));
    EXPECT_FALSE(*FooterManager::Instance()->HasFellowRequest);
    Tap("FriendsTab");
    play.See("フレンドがいません");
}

TEST_F(Friends, AFullListOfRequestsIsReadAgainAfterAnAnswer) {
    ListRequests(20);
    // The twenty requests exist in the scripted list alone, so their answers are scripted too.
    for (int id = 1; id <= 20; ++id)
        play.server.Break("PUT /my/fellow_requests/" + std::to_string(id), {.reply = "{}"});
    OpenFromMenu("Friend");
    Tap("RequestsTab");
    play.Expect("Waiting", "20");
    // Set once 20 is on screen, when the first reply has been used up. A full list may hide
    // further requests, so the first answer causes a second read.
    ListRequests(19);
    RejectTheFirst();
    play.See("19");
    RejectTheFirst();
    // Gives an unwanted third read time to happen. The list of 19 was not full, so 18 is counted
    // down locally and the reads stay at two.
    play.Linger(2);
    play.Expect("Waiting", "18");
    EXPECT_EQ(play.server.Count("GET /my/fellow_requests"), 2);
}

TEST_F(Friends, AnAnswerLeavesTheListWhereItIs) {
    ListRequests(15);
    play.server.Break("PUT /my/fellow_requests/{id}", {.reply = "{}"});
    OpenFromMenu("Friend");
    Tap("RequestsTab");
    play.Until("Reject");
    play.UntilCalm();
    auto& list = *play::FindVisible("Reject")->GetInParents<engine::ScrollView>();
    // Away from both ends, so that a jump to the top or the bottom would show in the comparison.
    list.SetVertical(0.3f);
    play.UntilCalm();
    const float scrolled = list.Scrolled().y;
    RejectTheFirst();
    play.See("14");
    play.UntilCalm();
    EXPECT_EQ(list.Scrolled().y, scrolled);
}

TEST_F(Friends, ARequestThatWasSettledMeanwhileLeavesTheList) {
    ExpectErrors("A0120");
    ListRequests(1);
    OpenFromMenu("Friend");
    Tap("RequestsTab");
    // The approval itself is not scripted, so it reaches the server, which refuses it with the
    // expected A0120. The row has to go all the same.
    Tap("Approve");
    Tap("GenericMsgBoxOk/ok");
    play.See("届いている申請はありません");
}

TEST_F(Friends, NeitherOneselfNorAStrangerNorAFriendIsAsked) {
    ExpectErrors("A0201");
    OpenFromMenu("Friend");
    Tap("SearchTab");
    play.Until("Submit");
    EXPECT_FALSE(CanPress("Submit"));
    const std::string own = N7::LocalData::UserGameData::Instance().UserCode;
    Search(own);
    play.Press("閉じる");
    // The player's own code is turned down on the client, before any call goes out.
    EXPECT_EQ(play.server.Count("GET /users/" + own), 0);
    Search("12345");
    play.Press("閉じる");

    Search("010000012");
    Tap("Found/Profile");
    play.UntilReachable("ProfileDialog/Close");
    // Not a friend yet, so the profile offers no removal.
    EXPECT_FALSE(play::FindVisible("Delete"));
    Tap("ProfileDialog/Close");
    Tap("Request");
    Tap("Buttons/ok");
    play.Until("Submit");
    // The request is accepted while time passes, which is why the name is then listed and a second
    // request is blocked.
    play.Later(61);
    play.Open("FriendScene");
    play.See("夜ふかし堂");
    Tap("SearchTab");
    Search("010000012");
    play.Until("Request");
    EXPECT_FALSE(CanPress("Request"));
}

TEST_F(Friends, AFriendWithANewerCardIsListedAndCanBeRemoved) {
    ExpectErrors("Not Found Master");
    // The first friend's leader card is missing from the tables and the second has no card at all.
    // Both rows must appear, and the unknown card must not hinder the profile or the removal.
    play.server.Break(
        "GET /my/fellowships",
        {.times = 1, .reply = R"({"fellowships": {"71": {"id": "71", "nickname": "あたらし", "level": 1,
                          "leader_card": {"id": 1, "master_id": 999999, "level": 1}},
                          "72": {"id": "72", "nickname": "いつもの", "level": 2}}})"});
    OpenFromMenu("Friend");
    play.See("いつもの");
    Tap("Content/Profile");
    play.See("ID：71");
    Tap("ProfileDialog/Delete");
    Tap("Buttons/delete");
    play.Until([] { return !play::Sees("あたらし"); });
}

TEST_F(Friends, AProfileShowsThePlacesThatTheLeadersEvolutionHasOpened) {
    N7::Data::MasterDataStore::Init(false);
    play.server.Change([](server::Game& game) {
        server::Player& player = game.players.begin()->second;
        // References throughout, so that the edits reach the server's own deck and not a copy of
        // it.
        server::Deck& deck = server::Decks::Of(player).all.front();
        server::Pair& pair = deck.pairs.front();
        deck.leader = pair.id;
        player.cards[pair.card] = N7::Data::CardData(pair.card, 100012, 1);  // R with two stars
        player.accessories[7] = N7::Data::AccessoryData(7, 5);
        pair.accessories = {7};
    });
    OpenFromMenu("Profile");
    play.Until("Pair/Charm1");
    play.Expect("Pair/Charm1/Name", "灯し貝");
    EXPECT_TRUE(play::FindVisible("Pair/Supporter"));
    // With this card the pair has its supporter and one charm place, and the second place stays
    // closed.
    EXPECT_FALSE(play::FindVisible("Pair/Charm2"));
}

TEST_F(Friends, ATitleIsWornChangedAndTakenOff) {
    ExpectErrors("");
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        server::Give(call,
                     {server::Item{ItemCategory::RecordTitle, 3, 1}, {ItemCategory::RecordTitle, 1, 1}});
    });
    UserManager::Cache().AlreadyShowRecordTitleScene = true;
    OpenFromMenu("RecordTitle");
    play.UntilReachable("Plates/Plate(Clone)");
    // Collected once and read after each change, so the plates have to be updated in place and not
    // built anew.
    const auto plates = play::FindVisible("Plates")->GetAllInChildren<RecordTitleThumbnail>();
    // Returns the number worn and whether each of the two plates carries its label. The y is
    // turned over because Tap counts from the other edge than MiddleOf.
    const auto choose = [&](size_t place, const std::string& button) {
        play.UntilCalm();
        const engine::Vec2 middle = play::MiddleOf(*plates.at(place)->node);
        play.Tap(middle.x, 1080 - middle.y);
        Tap("Buttons/" + button);
        play.UntilGone("ChangeRecordTitleDialog");
        Tap("Shade/ok");
        return std::tuple(*UserManager::IData().RecordTitleNo, plates[0]->equipLabel->IsActive(),
                          plates[1]->equipLabel->IsActive());
    };
    EXPECT_TRUE(plates.at(1)->newIcon->IsActive());
    EXPECT_EQ(choose(0, "ok"), std::tuple(1, true, false));
    play.server.Break("POST /my/title_items", {.status = 500, .times = 1});
    // The server failed, so title 1 stays worn and its label does not move to the other plate.
    EXPECT_EQ(choose(1, "ok"), std::tuple(1, true, false));
    EXPECT_EQ(choose(0, "remove"), std::tuple(0, false, false));
    // Taking a title off is sent as null, whereas the client holds 0 for it.
    EXPECT_TRUE(play.server.Body("POST /my/title_items")["title_item_id"].IsNull());
    EXPECT_EQ(choose(0, "ok"), std::tuple(1, true, false));
    EXPECT_EQ(choose(1, "ok"), std::tuple(3, false, true));

    Tap("Board/Close");
    Tap("Entries/Profile");
    play.Until("Profile/RecordTitle");
    play.UntilCalm();
    play.Back();
    play.UntilReachable("Entries/Profile");
    play.Back();
    play.Scene("HomeScene");
    // Polls, since the header may get its plate some time after the scene has opened.
    play.Until([] {
        const auto plates = engine::Find<HeaderManager>()->node->GetAllInChildren<RecordTitleThumbnail>();
        return !plates.empty();
    });
}

TEST_F(Friends, APlateShowsAgainAfterItWasEmptyOrUnknown) {
    play.GoHome();
    auto& plate = RecordTitleThumbnail::Create(play::FindVisible("Doors"));
    // An unknown title darkens the image and an empty one hides the base; a real title afterwards
    // must undo both.
    plate.SetUnknown();
    EXPECT_EQ(plate.mainImage->color.r, 0);
    N7::Data::RecordTitleData title;
    plate.SetData(title);
    EXPECT_FALSE(plate.basePSD->IsActive());
    title.master_id = 2;
    plate.SetData(title);
    EXPECT_TRUE(plate.basePSD->IsActive());
    EXPECT_EQ(plate.mainImage->color.r, 1);
    ExpectErrors("MasterRecordTitleData 999");
    plate.ShowWorn(999);
    EXPECT_FALSE(plate.node->IsActive()) << "a title that is newer than the tables";
}

TEST_F(Friends, RowsCutLongComments) {
    play.Later(3700);
    OpenFromMenu("Friend");
    Tap("RequestsTab");
    play.Until("Reject");
    auto& row = *play::FindVisible("Reject")->Parent()->Get<N7::Friend::FriendCell>();
    // The second cell sits on the same node and borrows the row's texts, so the helper can read
    // the result of either from row.comment.
    auto& plain = row.node->GetOrAdd<N7::Friend::BaseFriendCell>();
    plain.nameText = row.nickname;
    plain.levelText = row.level;
    plain.comment = row.comment;
    const auto shown = [&](auto& cell, const std::string& comment) {
        cell.SetData({.comment = comment, .level = 1});
        return row.comment->text;
    };
    const std::string fourteen = "あいうえおかきくけこさしすせ";
    // Fifteen characters fit in both kinds of cell. With sixteen, FriendCell keeps fourteen before
    // the ellipsis and BaseFriendCell keeps fifteen.
    EXPECT_EQ(shown(row, fourteen + "そ"), fourteen + "そ");
    EXPECT_EQ(shown(row, fourteen + "そた"), fourteen + "…");
    EXPECT_EQ(shown(plain, fourteen + "そ"), fourteen + "そ");
    EXPECT_EQ(shown(plain, fourteen + "そた"), fourteen + "そ…");
}
