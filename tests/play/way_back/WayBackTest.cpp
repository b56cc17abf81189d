/*
 * Checks that a player who leaves a screen and comes back finds the place he had left. Each row of
 * the table tells how to open a screen, how to move to another place on it, and how to read that
 * place as text. The first test takes every row through two ways of leaving, a door and a
 * friendship that is looked up, and compares the text before and after. The other tests follow
 * longer chains: the sortie with its party, maps, an open shop, and the lessons.
 */
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/player/UserManager.h"
#include "engine/controls/ScrollView.h"
#include "features/common/ModalUtil.h"
#include "features/decks/DeckRootController.h"
#include "features/gacha/top/ContainerManager.h"
#include "screens/BaseView.h"
#include "tests/play/sortie/Fixture.h"
#include "ui/bars/FooterButton.h"
#include "ui/bars/HeaderManager.h"
#include "ui/lists/ThumbnailListView.h"

using N7::Data::DataStore;

namespace {

// A screen on which a player can be in more than one place.
struct Visited {
    // Goes into the trace, so a failure tells which row it belongs to.
    const char* name;
    std::vector<std::string> open;    // steps of a script, from home
    std::vector<std::string> move;    // from where the screen opens to another place on it
    std::function<std::string()> at;  // where he is
};

// Takes the first screen that has an active window. The text "none" stands for no page, so it can
// be compared like any other place.
std::string PageInSight() {
    for (auto* screen : N7::Scene::SceneTransfer::GetUnloadTargets())
        if (const auto* page = screen->GetCurrentActiveWindow())
            return page->pageId;
    return "none";
}

// Throws instead of returning null, so callers can use the node at once; in the table's test the
// exception ends just the row that is running.
engine::Node& See(const char* path) {
    if (engine::Node* node = play::FindVisible(path))
        return *node;
    throw play::StepError(std::string(path) + " is not in sight");
}

// The place is the position of the first toggle that is on among its siblings, which doesn't
// depend on what the tab is called.
std::string TabIn(const char* tabs) {
    for (const auto* tab : See(tabs).GetAllInChildren<engine::Toggle>())
        if (tab->IsOn())
            return std::to_string(tab->node->SiblingIndex());
    return "none";
}

// The function keeps the pointer and not a copy of the text, so the path must live as long as the
// table; string literals do.
std::function<std::string()> Tab(const char* tabs) {
    return [tabs] { return TabIn(tabs); };
}

// The end of the list, in the other order.
const std::vector<std::string> LastOfTheOthers{"tap Menu/Order", "drag 800 800 800 200 0.3",
                                               "drag 800 800 800 200 0.3"};

// Joins the order of the list and the rows scrolled past, counting 100 to a row and rounding. An
// offset of 1240 gives 12 rows, and with order 1 the place reads "1 12"; a return that is a few
// units off still counts as the same place. There must be a thumbnail list when this is called.
std::string CardsInSight() {
    const auto* list = engine::Find<N7::View::Thumb::ThumbnailListView>();
    const auto rows = std::lround(list->scrollRect->Scrolled().y / 100);
    return std::to_string(static_cast<int>(list->orderType)) + " " + std::to_string(rows);
}

// The move of a row must change what its last function reads, or the test fails on it. The table
// copies LastOfTheOthers while it is being built, so that list has to stay defined above it.
const Visited visits[] = {
    // The first one starts from the home that the login has opened.
    {"missions", {"tap Doors/Missions", "scene Mission"}, {"press ミッション"}, Tab("Pages/Tabs")},
    {"draws",
     {"tap Doors/Gacha", "see 夜祭りガチャ"},
     {"tap Pages/Next"},
     [] { return std::to_string(engine::Find<N7::Gacha::Top::ContainerManager>()->GachaId()); }},
    {"items", {"tap Doors/Card", "tap Entries/Item"}, {"tap Tabs/Misc"}, Tab("Tabs")},
    {"friends", {"tap Doors/Menu", "tap Entries/Friend"}, {"tap SearchTab"}, Tab("Tabs")},
    {"shop", {"tap Doors/Shop", "until ItemTab"}, {"tap ItemTab"}, Tab("Frame/Tabs")},
    {"exchange", {"tap Doors/Exchange", "until Tabs/Seeds"}, {"tap Tabs/Seeds"}, Tab("Tabs")},
    {"friendships", {"tap Doors/Card", "tap Entries/Familiarity"}, {"press ミオリ"}, PageInSight},
    {"a card's friendship",
     {"tap Doors/Card", "tap Entries/List", "hold Thumbnail(Clone):#3 1.2", "tap CardDetailView/FamButton"},
     {"tap List/View/Content/Original(Clone):#2"},
     PageInSight},
    {"menu", {"tap Doors/Menu"}, {"tap Entries/System"}, PageInSight},
    {"album", {"tap Doors/Card", "tap Entries/Album"}, {"tap Lists/Main"}, PageInSight},
    {"club", {"press 部活動", "see 依頼を選ぶ"}, {"press 依頼を選ぶ"}, PageInSight},
    {"growth", {"tap Doors/Card", "tap Entries/Enhancement"}, {"tap Thumbnail(Clone):#6"}, PageInSight},
    {"cards to enhance", {"tap Doors/Card", "tap Entries/Enhancement"}, LastOfTheOthers, CardsInSight},
    {"a pair", {"tap Doors/Deck", "until Party1"}, {"tap Party1/Middle/Main"}, PageInSight},
    {"a charm of a pair",
     {"tap Doors/Deck", "until Party1", "tap Party1/Middle/Supporter"},
     {"tap Sheet/Supporter/Charm2/Slot"},
     [] { return play::FindVisible("Charm2/Slot/Light") ? "the charm" : "another place"; }},
    {"parties",
     {"tap Doors/Deck", "until Party1"},
     {"tap Decks/Next"},
     [] { return std::to_string(engine::Find<N7::Deck::DeckRootController>()->inSight.deckId); }},
    {"cards", {"tap Doors/Card", "tap Entries/List"}, LastOfTheOthers, CardsInSight},
};

// Names the door that the footer marks as current; after a return it must be the same one as
// before.
std::string LitDoor() {
    for (const auto* door : engine::FindAll<FooterButton>())
        if (door->IsCurrent())
            return door->node->name;
    return "none";
}

class WayBack : public SortieScreens {
protected:
    // Each step waits until the screen is calm, because the next one looks for nodes that the one
    // before may still be bringing in.
    void Do(const std::vector<std::string>& steps) {
        for (const std::string& step : steps) {
            play.Run(step);
            play.UntilCalm();
        }
    }
    // Opens the first card's details directly over the current screen and goes on from there to
    // its friendship. This leaves a screen without a door and without passing through the list of
    // cards. The player must own at least one card.
    void LookUpAFriendship() {
        const auto cards = N7::Data::DataStore::CardData();
        N7::Utils::ModalUtil::CardOpne(cards->begin()->second);
        Do({"tap CardDetailView/FamButton", "scene FamiliarityListScene"});
    }
    // A door that is missing and a door that is covered both count as closed, so this can be asked
    // on any screen.
    static bool IsOpen(const char* door) {
        const auto* node = play::FindVisible(door);
        return node && play::IsReachable(*node);
    }
    // The wait before the key keeps it from falling into a transition that is still running; the
    // one after lets the caller read the place at once.
    void Return() {
        play.UntilCalm();
        play.Back();
        play.UntilCalm();
    }
};

}  // namespace

TEST_F(WayBack, LeadsToThePlaceThatThePlayerHasLeft) {
    // More cards than the screen has room for, and some that carry charms.
    AtServer([](server::Call& call) {
        for (auto& [id, own] : call.player->cards)
            own.evolution_level = 4;
        // The ids 100 to 149 add 50 copies of the first card. The levels are raised before this,
        // so the copies have them too.
        N7::Data::CardData card = call.player->cards.begin()->second;
        for (card.id = 100; card.id < 150; ++card.id)
            call.player->cards[card.id] = card;
    });
    // The cards were changed on the server alone; the client has to fetch them again before its
    // lists can show them.
    RunOn(N7::Data::Renew(N7::Data::PlayerList::Cards));
    // Marks both notices as already shown, so that they don't come up in the middle of a row's
    // steps.
    UserManager::Cache().AlreadyShowClubWorking = UserManager::Cache().AlreadyShowFamiliarity = true;
    for (const Visited& visited : visits) {
        SCOPED_TRACE(visited.name);
        try {
            // The row before may have ended deep inside a screen or with an error, so the way
            // starts with going back until the home door can be pressed.
            while (!IsOpen("Doors/Home"))
                Return();
            Do({"tap Doors/Home", "scene HomeScene"});
            Do(visited.open);
            const std::string first = visited.at();
            Do(visited.move);
            const std::string place = visited.at(), door = LitDoor();
            // If the move had no effect, finding the same place after the return would prove
            // nothing.
            EXPECT_NE(place, first);
            // Some screens cover the doors; for them this way of leaving is skipped. The place is
            // read again by the same function as before, and the lit door must match too.
            if (IsOpen("Doors/Story")) {
                Do({"tap Doors/Story", "scene StoryScene"});
                Return();
                EXPECT_EQ(visited.at(), place) << "after a door";
                EXPECT_EQ(LitDoor(), door);
            }
            if (!engine::Scenes::Find("FamiliarityListScene")) {  // it shows no cards
                LookUpAFriendship();
                Return();
                EXPECT_EQ(visited.at(), place) << "after a friendship";
            }
        } catch (const std::exception& error) {
            // Turns a step that failed into a failure of this row, and the loop goes on with the
            // next.
            ADD_FAILURE() << error.what();
        }
    }
}

// Next moves the sortie from its party to number 2. That number must survive the look at a
// friendship as well as a visit to the deck screen, which has to open at party 2 itself. For the
// restricted stage, the formation must still have its limit on characters after the return, and
// one more step back leads to the sortie.
TEST_F(WayBack, LeadsToTheSortieWithItsPartyAndToTheFormationWithItsLimit) {
    Select(FirstStage);
    OpenSupporters();
    Do({"tap Supporter2", "until Formation", "tap Decks/Next"});
    LookUpAFriendship();
    Return();
    play.UntilReachable("Formation");
    EXPECT_EQ(DataStore::TheBattleData().deckId, 2);
    Do({"tap Doors/Deck", "until Party1"});
    EXPECT_EQ(engine::Find<N7::Deck::DeckRootController>()->inSight.deckId, 2);
    Return();
    EXPECT_EQ(DataStore::TheBattleData().deckId, 2);

    Select(RestrictedStage);
    Do({"tap Formation", "until Party1"});
    LookUpAFriendship();
    Return();
    EXPECT_TRUE(engine::Find<N7::Deck::DeckRootController>()->EnableCharaIds());
    Return();
    play.UntilReachable("Formation");
}

// Two maps are left behind, chapter 1 before the album and chapter 902 after it. The four steps
// back must end at a stage of chapter 1, so the later map may not replace the earlier one.
TEST_F(WayBack, LeadsToTheMapOfTheChapterThatWasLeft) {
    Do({"tap Doors/Story", "tap Chapter1", "until Stage10101", "tap Doors/Album", "tap Doors/Story",
        "tap EventTab", "tap Chapter902", "until Stage9020101"});
    Do({"key back", "key back", "key back", "key back", "until Stage10101"});
}

// Three layers lie on each other: the list of friendships, the shop, and one card's friendship.
// The page must differ from the list while the card's is open, and each return may take away just
// one layer.
TEST_F(WayBack, LeadsFromAFriendshipThatWasLookedUpAboveTheFriendships) {
    UserManager::Cache().AlreadyShowFamiliarity = true;
    Do({"tap Doors/Card", "tap Entries/Familiarity"});
    const std::string all = PageInSight();
    HeaderManager::ShowShop("");
    play.UntilReachable("CloseShop");
    LookUpAFriendship();
    EXPECT_NE(PageInSight(), all);
    Return();
    play.UntilReachable("CloseShop");
    Return();
    EXPECT_EQ(PageInSight(), all);
}

// Coming back from the draws finds the lessons still open, while pressing the door they belong to
// closes them and shows the chapters.
TEST_F(WayBack, LeadsToTheLessonsAndTheirOwnDoorClosesThem) {
    Do({"tap Doors/Story", "tap Brave", "until Lesson101", "tap Doors/Gacha", "key back", "until Lesson101",
        "tap Doors/Story", "gone Lesson101", "until Chapter1"});
}
