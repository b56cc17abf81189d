/*
 * Plays the card screens like a player would, against a test server whose game the tests can
 * rewrite, and reads the result from visible nodes, the client's card cache and the list's
 * controller. A test that needs particular cards calls Own, which changes the server's side; the
 * client learns of them when it next asks for its cards. OpenList goes through OpenMenu, and
 * OpenMenu through the home screen, so a test enters at the depth it needs. Cards are given by
 * master ids, whose rarity and element decide the expected order. Taps and swipes start
 * animations, so waits such as UntilCalm stand between a gesture and the check that follows it.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "assets/ResourceUtil.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "features/cards/CardMenuPages.h"
#include "features/cards/CardThumbListController.h"
#include "features/common/Destination.h"
#include "features/common/ModalUtil.h"
#include "features/familiarity/FamiliaritySelectPairPage.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/play/Home.h"
#include "ui/dialogs/ModalController.h"
#include "ui/lists/SortButton.h"

using engine::FindNode;
using N7::Data::CardData;
using N7::Data::DataStore;
using play::FindVisible;
using testing::ElementsAre;

namespace {

// Node paths below the card scene and its dialogs. They end in a slash so that a child's name can
// be appended directly.
const std::string Entries = "Entries/";
const std::string List = "Page/Cards/";
const std::string Panel = "SettingView/";
const std::string Detail = "CardDetailView/Detail/";

class Cards : public testing::Test {
protected:
    // In place of those that everybody begins with.
    struct Owned {
        // The id is the key in the server's map and what Shown returns; the masterId picks the row
        // of master data behind the card.
        int64_t id, masterId;
        int level;
    };
    // Replaces the cards of the first player on the server, not those the client has cached.
    // Called before OpenList the new cards are there from the start; called after OpenHome the
    // client still holds the old ones until its next request. Master data is initialised first,
    // before a CardData is built from a master id.
    void Own(const std::vector<Owned>& cards) {
        N7::Data::MasterDataStore::Init(false);
        play.server.Change([&](server::Game& game) {
            // Has to be a reference, or clearing and filling would only touch a copy.
            auto& owned = game.players.begin()->second.cards;
            owned.clear();
            for (const auto& [id, masterId, level] : cards)
                owned[id] = CardData(id, masterId, level);
        });
    }
    void OpenMenu() {
        play.OpenHome();
        play.Tap("Doors/Card");
        play.Scene("CardScene");
        play.UntilReachable(Entries + "List");
    }
    // The counter is awaited first, as a sign that the list is there, and then calm, so that
    // positions on the screen hold still for a tap at fixed coordinates.
    void OpenList() {
        OpenMenu();
        play.Tap(Entries + "List");
        play.Until(List + "Menu/Count");
        play.UntilCalm();
    }
    // Looked up anew at each call, so nothing is kept across a change of scene. The result of
    // FindVisible is dereferenced at once: the list page must be on the screen.
    static CardThumbListController& Controller() {
        return *FindVisible("Page/Cards")->Get<CardThumbListController>();
    }
    // Ids in the order the list has sorted them, after its filter. Cards that are filtered out are
    // missing here.
    static std::vector<int64_t> Shown() {
        std::vector<int64_t> ids;
        for (const auto& card : Controller().SortedData())
            ids.push_back(card->id);
        return ids;
    }

    // GoogleTest builds a new fixture for each test, so each one gets its own play and server.
    SettledPlay play;
};

}  // namespace

TEST_F(Cards, AreSortedAndFilteredByThePlayer) {
    // A low level and a high one; two of equal rarity and element.
    Own({{1, 100010, 3}, {2, 300010, 1}, {3, 100020, 9}, {4, 400020, 2}, {5, 100050, 3}});
    // By default the rarest come first: 400020, then 300010, then the three of the lowest rarity
    // as 1, 5, 3. Turning the order swaps the rarities but keeps 1, 5, 3 as they are, so the
    // second result is not the first one read backwards.
    OpenList();
    EXPECT_THAT(Shown(), ElementsAre(4, 2, 1, 5, 3)) << "equal ones by element and row in either direction";
    play.Tap(List + "Menu/Order");
    EXPECT_THAT(Shown(), ElementsAre(1, 5, 3, 2, 4));

    play.Tap(List + "Menu/Setting");
    play.UntilReachable(Panel + "Buttons/ok");
    // Switches on the button with this value in the open dialog. FAIL leaves only the lambda, so
    // the test itself runs on after a missing button.
    const auto press = [&](const char* value) {
        for (auto* button : FindVisible("SettingView")->GetAllInChildren<N7::View::Thumb::SortButton>(true))
            if (button->ButtonType == value)
                return button->ToggleComponent().SetOn(true);
        FAIL() << value;
    };
    // Chosen but not yet confirmed. The renewal of the cards below redraws the list while the
    // dialog is open, and must not pick up these two values.
    press("Level");
    press("Red");
    RunOn(N7::Data::Renew(N7::Data::PlayerList::Cards));  // as the menu does behind his back
    play.UntilCalm();
    play.Tap(Panel + "Buttons/cancel");
    play.UntilGone("Dialogs/Shade");
    EXPECT_THAT(Shown(), ElementsAre(1, 5, 3, 2, 4));
    play.Expect(List + "Menu/Count", "5/5");
    // Turns the order back to the first one, which shows that neither the sort value nor the
    // filter was taken over by the cancel.
    play.Tap(List + "Menu/Order");
    EXPECT_THAT(Shown(), ElementsAre(4, 2, 1, 5, 3)) << "a cancelled choice leaves no trace";

    // The same choice, this time confirmed. Red leaves cards 1, 5 and 2, and by falling level they
    // stand as 3, 3, 1; the counter then reads three shown of five owned.
    play.Tap(List + "Menu/Setting");
    play.UntilReachable(Panel + "Buttons/ok");
    press("Level");
    press("Red");
    play.Tap(Panel + "Buttons/ok");
    play.UntilGone("Dialogs/Shade");
    EXPECT_THAT(Shown(), ElementsAre(1, 5, 2));
    play.Expect(List + "Menu/Count", "3/5");
    play.Expect(List + "Menu/Setting", "レベル");
    EXPECT_FALSE(Controller().CheckInit());

    // Each tap moves on to the next value. The round ends on HP, so the number looked for in the
    // list afterwards is the hit points of card 1, the first one shown.
    for (const char* value : {"SP", "コスト", "HP"}) {
        play.Tap(List + "Menu/Parameter");
        play.Expect(List + "Menu/Parameter", value);
    }
    play.Expect(List + "List", std::to_string(DataStore::GetCardData(1)->hit_point));
}

TEST_F(Cards, AnEmptyPlaceStaysFirstAndCellsAreComparedWithAnother) {
    Own({{1, 100010, 3}, {2, 300010, 1}, {3, 100020, 9}});
    OpenList();
    const auto card = [](int64_t id) { return DataStore::GetCardData(id); };
    // Holds the cells of the latest build. The observer empties it on each notice, so after a
    // change of order the indexes refer to the new cells.
    std::vector<engine::Ref<CardThumbnail>> cells;
    Controller().AsNewThumbnailObserver().Subscribe(nullptr, [&](const auto& made) {
        cells.clear();
        for (const auto& cell : made)
            cells.emplace_back(static_cast<CardThumbnail*>(cell.get()));
    });
    const auto ids = [&] {
        std::vector<int64_t> shown;
        for (const auto& cell : cells)
            shown.push_back(cell->CardId);
        return shown;
    };
    // The null entry becomes the empty place, whose cell reports -1 as its CardId. The second
    // argument is the card the others are measured against.
    Controller().SetData({nullptr, card(1), card(2), card(3)}, card(1));
    EXPECT_THAT(ids(), ElementsAre(-1, 2, 1, 3));
    // Up arrow first, then down. Against card 1 at level 3, card 2 at level 1 points down and card
    // 3 at level 9 points up, while card 1 itself has no arrow.
    const auto arrows = [&](int cell) {
        return std::pair(cells[cell]->parameterUp->node->IsActive(),
                         cells[cell]->parameterDown->node->IsActive());
    };
    EXPECT_EQ(arrows(1), std::pair(false, true));
    EXPECT_EQ(arrows(2), std::pair(false, false));
    EXPECT_EQ(arrows(3), std::pair(true, false));
    // The three cards turn round, yet the empty place keeps its position at the front.
    Controller().View().TapchgOrderButton();
    EXPECT_THAT(ids(), ElementsAre(-1, 1, 3, 2));
    // SortedData leaves out the empty place: four cells, but three cards. Shown relies on this, as
    // it dereferences each entry.
    EXPECT_EQ(Shown().size(), 3u);
}

TEST_F(Cards, ThumbnailsTellHowFarACardHasCome) {
    OpenList();
    auto& cell = CardThumbnail::Create(FindNode("/Canvas"));
    // Counts the marks whose node is active, since a cell keeps unlit marks and merely switches
    // them off.
    const auto lit = [](const auto& marks) {
        return std::ranges::count_if(marks, [](const auto& mark) { return mark->node->IsActive(); });
    };
    // Gives backgrounds, icons and limit marks in this order. The same cell is used again for each
    // card, so marks lit by the card before must be put out by SetData.
    const auto look = [&](int64_t masterId) {
        cell.SetData(engine::MakeShared<CardData>(7, masterId, -1));
        return std::tuple(lit(cell.evoltionBgs), lit(cell.evoltionIcons), lit(cell.limitBreakIcons));
    };
    EXPECT_EQ(look(100010), std::tuple(2, 0, 0));
    EXPECT_EQ(look(200032), std::tuple(3, 2, 0));
    EXPECT_EQ(look(300014), std::tuple(4, 4, 0));
    EXPECT_EQ(look(300015), std::tuple(0, 0, 1)) << "its limit is broken";

    auto card = engine::MakeShared<CardData>(7, 100010, 15);
    // Changes the rate on one and the same card and sets it again, so the cell has to redraw even
    // though it gets the same object. An empty string means that no badge shows.
    const auto badge = [&](float rate) {
        card->exchange_point_rate = rate;
        cell.SetData(card);
        const auto& image = *cell.exchangePointBonusBadge;
        return image.node->IsActive() ? image.sprite->name : "";
    };
    EXPECT_EQ(badge(0), "");
    // A rate below one still earns the first badge, 2.7 drops its fraction to the second, and 9 is
    // held at the fourth.
    EXPECT_EQ(badge(0.5f), "ui/point_bonus_1");
    EXPECT_EQ(badge(2.7f), "ui/point_bonus_2");
    EXPECT_EQ(badge(9), "ui/point_bonus_4");
    EXPECT_TRUE(cell.lvMax->node->IsActive());
    // A null card must clear the cell: the id falls back to -1 and the base is hidden, so nothing
    // of the card before remains.
    cell.SetData(engine::Shared<CardData>());
    EXPECT_EQ(cell.CardId, -1);
    EXPECT_FALSE(cell.basePSD->IsActive());
}

TEST_F(Cards, TheMenusRefreshReachesTheCacheAfterThePlayerHasLeft) {
    play.OpenHome();
    // Comes after OpenHome on purpose: the client has already loaded its cards, so number 77 can
    // reach it only through the request that the menu makes.
    Own({{77, 100010, 3}});
    // Holds back one reply long enough for the player to enter the menu and go home again before
    // it arrives.
    play.server.Break("GET /my/cards", {.delay = 4, .times = 1});
    play.Tap("Doors/Card");
    play.Scene("CardScene");
    play.Run("tap Doors/Home");
    play.Scene("HomeScene");
    // The cache may be null, so that is asked before looking for the card.
    const auto hasCome = [] { return DataStore::CardData() && DataStore::CardData()->contains(77); };
    // Proves that the reply was still on its way when the menu was left; without this the wait
    // below would show nothing about a late answer.
    ASSERT_FALSE(hasCome());
    play.Until(hasCome);
}

TEST_F(Cards, NumbersThatCannotBeAreAFailedCall) {
    play.OpenHome();
    // The reply is well-formed JSON, but its level is the lowest 32-bit integer. The whole call
    // has to be refused, not just the field, so the cards loaded by OpenHome stay in the cache.
    play.server.Break("GET /my/cards",
                      {.reply = R"({"cards": {"1": {"id": 1, "master_id": 100010, "level": -2147483648}}})"});
    play.Tap("Doors/Card");
    play.Scene("CardScene");
    play.UntilCalm();
    for (const auto& [id, card] : *N7::Data::DataStore::CardData())
        EXPECT_GT(card->level, 0) << "the list stays as it was";
}

TEST_F(Cards, EachDoorLeadsToItsScreen) {
    OpenMenu();
    // Only the first row names std::pair; the type of the others follows from it. Each turn starts
    // with the card door again, since the one before ended in another scene.
    for (const auto& [entry, scene] : {std::pair("Deck", "CardScene_Deck"),
                                       {"Enhancement", "CardEnhancementScene"},
                                       {"Evolution", "CardEvolutionScene"},
                                       {"Accessory", "AccessoryScene"},
                                       {"Item", "ItemListScene"},
                                       {"Album", "StoryAlbumScene"},
                                       {"Familiarity", "FamiliarityListScene"}}) {
        play.Tap("Doors/Card");
        play.Scene("CardScene");
        play.UntilReachable(Entries + entry);
        play.Tap(Entries + entry);
        play.Scene(scene);
        play.UntilCalm();
    }
}

TEST_F(Cards, InFullSizeACommonCardStandsInAPlaceAndAPreciousOneFillsHerPicture) {
    OpenList();
    // Opens the detail, moves on through its pictures by the given number of changes, and returns
    // the names of the sprites on the full-size stage, each followed by a space. It closes what it
    // opened, so calls can follow one another.
    const auto fullSize = [&](int64_t masterId, int changes = 0) {
        N7::Utils::ModalUtil::CardOpne(masterId);
        play.UntilCalm();
        for (int i = 0; i < changes; ++i)
            play.Tap(Detail + "Change");
        play.Tap(Detail + "Picture");
        play.Until("Full/Stage");
        std::string seen;
        for (const auto* image : FindVisible("CardDetailView/Full/Stage")->GetAllInChildren<engine::Image>())
            seen += image->sprite->name + " ";
        play.UntilCalm();
        play.Tap(5, 5);
        play.Until(Detail + "Title");  // a tap beside the picture leaves the dialog open
        play.Back();
        play.UntilGone("CardDetailView");
        return seen;
    };
    // The common card is a figure before a background, thus two sprites; the precious one is a
    // single picture. Each change then leads on, for 300015 first to the zoomed picture and then
    // to that of 300010.
    EXPECT_EQ(fullSize(100010), "story/bg/bg_lodge card_character_100010 ");
    EXPECT_EQ(fullSize(300015), "card_image_300015 ");
    EXPECT_EQ(fullSize(300015, 1), "card_image_zoom_300015 ");
    EXPECT_EQ(fullSize(300015, 2), "card_image_300010 ");
}

TEST_F(Cards, QuickSwipesOverADetailAllCount) {
    // Three different rarities, so the list stands as 1, 2, 3 and two steps lead from one end to
    // the other.
    Own({{1, 300010, 1}, {2, 200030, 3}, {3, 100010, 5}});
    OpenList();
    play.Tap(180, 320);  // the first cell
    play.Until(Detail + "Title/Name");
    play.UntilCalm();
    for (const int way : {-1, 1}) {
        for (int i = 0; i < 2; ++i) {
            // With way at -1 the finger goes from 900 to 500, which leads to the next card; with 1
            // it goes from 500 to 900 and leads back.
            play.Drag(700 - way * 200, 700, 700 + way * 200, 700, 0.15);
            // Much shorter than waiting for calm, so the second swipe follows closely on the
            // first. Were it lost, the name would be that of the middle card.
            play.Wait(0.1);
        }
        play.UntilCalm();
        play.Expect(Detail + "Title/Name",
                    way < 0 ? "迷子の道守 はじめての灯" : "しるべの道守 千の灯、ひとつの道");
    }
}

TEST_F(Cards, ADetailLeadsToItsNeighbours) {
    Own({{1, 300010, 1}, {2, 200030, 3}, {3, 100010, 5}});
    OpenList();
    const std::string name = Detail + "Title/Name";
    const auto shown = [](const char* part) { return FindVisible(Detail + part) != nullptr; };
    play.Tap(180, 320);  // the first cell
    play.Until(name);
    play.UntilCalm();
    play.Expect(name, "しるべの道守 千の灯、ひとつの道");
    EXPECT_FALSE(shown("Prev"));
    // The arrow sways, and may leap back from under the finger.
    const engine::Node& arrow = *FindVisible(Detail + "Next");
    // A point near the corner of the arrow's own rectangle, so that the press also proves how far
    // the touch area reaches.
    const engine::Vec2 edge = arrow.LocalRect().Max() - engine::Vec2{15, 45};
    play.Until([&] { return arrow.At().x > 68; });
    const engine::Vec2 point = LocalToScreen(arrow, edge);
    // LocalToScreen counts y from the bottom, Drag from the top, so the value is turned over.
    const float down = engine::Screen::Size().y - point.y;
    // A drag that begins and ends at the same point is a press held for a moment, in place of an
    // instant tap.
    play.Drag(point.x, down, point.x, down, 0.15);
    play.UntilCalm();
    play.Expect(name, "食いしんぼうの道守 焼きたてをどうぞ");
    play.Drag(900, 700, 500, 700, 0.2);
    play.UntilCalm();
    play.Expect(name, "迷子の道守 はじめての灯");
    EXPECT_FALSE(shown("Next"));
    // Keeps hold of the dialog to watch its flag: a swipe past the last card clears
    // playFailCloseSE and leaves the same card on the screen.
    const Modal last = ModalController::Instance()->Around(*FindVisible(name));
    EXPECT_TRUE(last->playFailCloseSE);
    play.Drag(900, 700, 500, 700, 0.2);
    play.UntilCalm();
    EXPECT_FALSE(last->playFailCloseSE);
    play.Expect(name, "迷子の道守 はじめての灯");

    // Back closes one layer at a time: first the full picture, then the skill's dialog, each
    // uncovering the detail, and last the detail itself.
    play.Tap(Detail + "Picture");
    play.Until("CardDetailView/Full");
    play.Back();
    play.Until(name);
    play.Tap(Detail + "Ability/Skills/Support");
    play.Until("SkillDetail");
    play.UntilCalm();
    play.Back();
    play.Until(name);
    play.UntilCalm();
    play.Back();
    play.UntilGone("Dialogs/Shade");
    EXPECT_TRUE(FindVisible(List + "Menu"));
}

TEST_F(Cards, TheDetailHasWhatTheCardHas) {
    OpenList();
    // The parts that show, after a look at each tab.
    const auto parts = [&](int64_t masterId) {
        N7::Utils::ModalUtil::CardOpne(masterId);
        play.UntilReachable(Detail + "Picture");
        std::string found;
        for (const char* tab : {"Ability", "Middle", "Last"}) {
            if (!FindVisible(Detail + "Tabs/" + tab))
                continue;
            play.Tap(Detail + "Tabs/" + tab);
            for (const char* part : {"Ability", "Ability/Slots", "Ability/Skills", "Ability/Assist",
                                     "Ability/Status/Cost", "Evolution", "Limit", "LimitBreak"})
                if (FindVisible("CardDetailView")->Child(std::string("Detail/") + part)->IsActiveInTree())
                    found += std::string(part) + " ";
            found += "| ";
        }
        play.Back();
        play.UntilGone("Dialogs/Shade");
        return found;
    };
    const std::string fighter = "Ability Ability/Slots Ability/Skills Ability/Status/Cost ";
    EXPECT_EQ(parts(200030), fighter + "| Evolution | ");
    EXPECT_EQ(parts(300010), fighter + "| Evolution | Limit | ");
    EXPECT_EQ(parts(300015), fighter + "LimitBreak | Evolution LimitBreak | Limit LimitBreak | ");
    EXPECT_EQ(parts(100180), "Ability Ability/Assist | Evolution | ");

    // Opens a card the player owns and reads the percentage beside its level. Own is not called in
    // this test, so the ids are among those the player begins with.
    const auto progress = [&](int64_t id) {
        N7::Utils::ModalUtil::CardOpne(DataStore::GetCardData(id), nullptr, 0, true);
        play.UntilReachable(Detail + "Picture");
        const std::string text =
            FindVisible(Detail + "Ability/Status/Level/Percent")->Get<engine::Text>()->text;
        play.Back();
        play.UntilGone("Dialogs/Shade");
        return text;
    };
    EXPECT_EQ(progress(1), "1%") << "a level begins with the point after the one before";
    EXPECT_EQ(progress(4), "100%") << "as high as it can get";
}

TEST_F(Cards, AnEvolvedCardLeadsThroughItsPictures) {
    OpenList();
    // Changes the shared master row in place, since the dialog reads it from the store. The copy
    // below is put back at the end, or later users of the store would meet the changed row.
    auto& row = const_cast<N7::Data::MasterCardData&>(*N7::Data::MasterDataStore::GetCardData(300012));
    const auto kept = row;
    row.image_id = 300081;  // has no picture: the question mark stands for the evolved one
    row.scaling = 1;
    // Announced beforehand, because the missing picture is reported as an error that names this
    // id.
    ExpectErrors("300081");
    N7::Utils::ModalUtil::CardOpne(300012);
    play.UntilReachable(Detail + "Picture");
    // Each row holds the name on the change button, which tells where a tap leads, and whether the
    // picture now shown is the evolved one. The fourth row equals the first: after three taps the
    // round begins again.
    for (const auto& [next, showsEvolved] :
         {std::pair("Zoom", true), {"Before", true}, {"After", false}, {"Zoom", true}}) {
        EXPECT_TRUE(FindVisible(Detail + "Change/" + next)) << next;
        const auto* figure =
            FindVisible(Detail + "Picture/Window/Figure")->GetAllInChildren<engine::Image>().back();
        EXPECT_EQ(figure->sprite->name == "ui/not_found", showsEvolved) << next;
        play.Tap(Detail + "Change");
    }
    row = kept;
}

TEST_F(Cards, OfferedOnesShowNoLevelAndSortWithoutIt) {
    OpenList();
    auto& grid = *engine::Instantiate(*engine::FindTemplate("Card/SelectCardGrid"), FindNode("/Canvas"))
                      .Get<SelectCardThumbListController>();
    std::vector<engine::Shared<CardData>> offered;
    // Made from a master id alone, without an id or level of their own, like cards that nobody
    // owns yet. By rarity 300010 goes first, and 100010 precedes 100020.
    for (const int64_t row : {100020, 300010, 100010})
        offered.push_back(engine::MakeShared<CardData>(row));
    grid.SetData(offered, nullptr);
    EXPECT_THAT(grid.SortedData(), ElementsAre(offered[1], offered[2], offered[0]));
    for (const auto* cell : grid.node->GetAllInChildren<CardThumbnail>())
        EXPECT_FALSE(cell->lv->node->IsActive());

    grid.View().OpenSetting();
    play.Until(Panel + "Buttons/ok");
    // Searched below the dialogs, as the setting view is not a child of the grid that opened it.
    for (const auto* button : FindNode("/Dialogs")->GetAllInChildren<N7::View::Thumb::SortButton>(true))
        EXPECT_THAT(button->ButtonType, testing::Not(testing::AnyOf("Level", "ExchangeBonus_R")));
}

TEST_F(Cards, TheMenuOpensOnThePageOfItemsAndTakesTheirSceneAwayAgain) {
    play.OpenHome();
    N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::Card, {}, std::string("item"));
    play.Until("item/Close");
    // Waits on after the page has opened, to show that the scene of the items stays loaded.
    play.Linger(2);
    const auto isLoaded = [] { return engine::Scenes::Find("ItemListScene") != nullptr; };
    EXPECT_TRUE(isLoaded());
    FindNode("/Canvas")->GetInChildren<N7::Card::ItemPage>()->Close();
    play.Until(Entries + "List");
    // The menu may be back before the scene is gone, so its removal is awaited and not checked at
    // once.
    play.Until([&] { return !isLoaded(); });
}

TEST_F(Cards, TheItemsOverTheMenuGoWhenThePlayerTakesAnotherDoor) {
    play.OpenHome();
    N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::Card, {}, std::string("item"));
    play.Scene("ItemListScene");
    play.UntilReachable("Page/Board");
    play.UntilCalm();
    // Leaves without closing the items first; their scene must go together with the menu beneath
    // it.
    play.Tap("Doors/Home");
    play.Scene("HomeScene");
    play.UntilCalm();
    EXPECT_EQ(engine::Scenes::Find("ItemListScene"), nullptr);
}

TEST_F(Cards, ADetailSpeaksAndLeadsToHerPairs) {
    OpenList();
    play.Tap(180, 320);
    play.UntilReachable(Detail + "Picture");
    play.Tap(Detail + "Voice");
    // The sign has to appear within half a second of the tap.
    play.Until(Detail + "Voice/Playing", 0.5);
    play.UntilGone(Detail + "Voice/Playing");  // by itself, when she has spoken

    play.Tap(Detail + "FamButton");
    play.Scene("FamiliarityListScene");
    play.UntilCalm();
    EXPECT_EQ(FindVisible("CardDetailView"), nullptr);
    const auto* page = FindVisible("Pages/Pairs")->Get<N7::Familiarity::FamiliaritySelectPairPage>();
    ASSERT_NE(page, nullptr);
    // The first cell's card belongs to character 2, so the page of pairs has to open with her
    // name, and with the detail closed.
    EXPECT_EQ(page->mainCharaNameImage->sprite->name,
              N7::Utils::ResourceUtil::GetCharacterNameImage(2)->name);
}

TEST_F(Cards, TheCountIsThatOfTheCellsWhicheverWayTheListRuns) {
    Own({{1, 100010, 3}, {2, 100012, 1}, {3, 100020, 9}});
    OpenList();
    // Of the three owned cards 100012 is left out, which makes 2/3. Refresh is needed for the new
    // mode to reach the cells.
    Controller().DisplayMode = CardThumbnail::DisplayMode::Evolution;  // leaves out the end of a line
    Controller().Refresh();
    play.Expect(List + "Menu/Count", "2/3");
    play.Tap(List + "Menu/Order");
    play.Expect(List + "Menu/Count", "2/3");
}

TEST_F(Cards, OneBoughtInTheShopAboveTheListIsInIt) {
    OpenList();
    play.Expect(List + "Menu/Count", "12/12");
    play.Tap("Doors/Shop");
    // The steps of one purchase in order, from the product to closing the shop. The list stays
    // open underneath and has to count the new card without being entered again.
    for (const char* button : {"Product102", "BuyOne", "GenericMsgBoxOk/ok", "Popups/Close", "CloseShop"}) {
        play.UntilReachable(button);
        play.Tap(button);
    }
    play.UntilGone("ShopCanvas");
    play.Expect(List + "Menu/Count", "13/13");
}

TEST_F(Cards, ALinkToThePartiesLeadsThere) {
    using N7::Scene::Destination;
    play.OpenHome();
    Destination::Open(N7::Scene::ScenePathList::GetSceneInfo("card/deck"));
    play.Scene("CardScene_Deck");
    play.UntilCalm();
    // The link skipped the card menu, yet Back has to lead there and not to the home screen.
    play.Back();
    play.Scene("CardScene");
}
