/*
 * Builds small screens from markup, drives them with simulated drags, taps and frames, and
 * compares what the list widgets show with what they report to their subscribers. Plain integers
 * serve as records for the recycled lists, shown by small components that remember what they were
 * given. Frames matter throughout: recycled items, page turns and the empty notice are checked
 * after the screen has run a few, and some tab changes are refused until enough have passed. The
 * deck test also fills the static data stores and has to empty them before it ends.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <numeric>

#include "data/master/CardTables.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "data/player/DataStore.h"
#include "data/player/DeckData.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Time.h"
#include "tests/Waiting.h"
#include "tests/engine/Touch.h"
#include "ui/lists/BaseScrollRect.h"
#include "ui/lists/BaseThumbnailListController.h"
#include "ui/lists/EmptyScrollPlaceholder.h"
#include "ui/lists/PageScroll.h"
#include "ui/lists/Pagenation.h"
#include "ui/lists/RecycleScrollView.h"
#include "ui/lists/SettingView.h"
#include "ui/lists/SortButton.h"
#include "ui/lists/SorterUtil.h"
#include "ui/lists/ToggleTab.h"
#include "ui/widgets/N7Toggle.h"

using N7::Data::CardRarity;
using N7::Data::Element;
using N7::UI::RecycleScrollView;
using N7::View::Thumb::SettingView;
using N7::View::Thumb::ThumbnailListView;
using testing::ElementsAre;

namespace {

// Remembers the record it was last given and how often it was given one, which tells an item that
// was reused from one that was left alone. A shown of -1 means that no record has come yet.
struct NumberItem : RecycleScrollView::BaseItem<int> {
    MEMBERS(NumberItem, BaseItem)
    int shown = -1, changes = 0;
    void SetData(const int& data) override {
        shown = data;
        ++changes;
    }
};
COMPONENT(NumberItem)

struct NumberThumb : N7::View::Thumb::BaseThumb<int> {
    MEMBERS(NumberThumb, BaseThumb)
    int shown = -1;
    void SetData(const int& data) override { shown = data; }
};
COMPONENT(NumberThumb)

struct NumberList : N7::View::Thumb::BaseThumbnailListController<int> {
    MEMBERS(NumberList, BaseThumbnailListController)
};
COMPONENT(NumberList)

std::vector<int> Numbers(int count) {
    // Values start at 100, so that a record is not mistaken for its index or for the initial -1:
    // index 9 holds 109. A count of 0 gives an empty list.
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 100);
    return numbers;
}

// Item is switched off because it only serves as the pattern that the tests hand to Setup.
constexpr const char* listScreen =
    "<use template='Controls/ScrollList' name='List' size='1000 600'><RecycleScrollView/></use>"
    "<node name='Item' active='false' size='90 90'><NumberItem/></node>";

}  // namespace

// --- Recycled lists

TEST(RecycledList, ShowsAnyPlaceWithAFixedNumberOfItems) {
    TouchScreen screen(listScreen);
    auto& list = screen.Get<RecycleScrollView>("List");
    // One column of ten rows gives ten items for the 25 records. Rows are 224 high, so the content
    // has to be 25 * 224 = 5600 high although only ten items exist.
    list.SetLayout(1, 10, 2, {{-488, 122}, {973, 224}}, {}, {});
    const auto items = list.Setup(Numbers(25), screen.Get<NumberItem>("Item"));
    const auto item = [&](int i) -> NumberItem& { return static_cast<NumberItem&>(*items[i]); };
    ASSERT_EQ(items.size(), 10u);
    EXPECT_EQ(list.scrollRect->content->Size(), engine::Vec2(973, 5600));
    EXPECT_EQ(item(9).shown, 109);

    // Row 4 is at the top now, as 1000 / 224 is 4.46. The ten items cover records 3 to 12: items
    // 0, 1 and 2 move on to records 10, 11 and 12, while item 3 stays where it was.
    list.JumpToY(1000, false);
    screen.Frames(1);
    EXPECT_EQ(item(0).shown, 110);
    EXPECT_EQ(item(2).shown, 112);
    EXPECT_EQ(item(3).shown, 103);
    EXPECT_EQ(item(3).changes, 1) << "it kept its record";
    // Item 0 stands in row 10 now. The cell's offset of (-488, 122) is taken away from the row's
    // corner, which gives x = 488 and y = -2240 - 122 = -2362.
    EXPECT_EQ(item(0).node->Position(), engine::Vec3(488, -224 * 10 - 122, 0));
    // The two changes are record 100 from Setup and record 110 from the first jump. Going back to
    // the top rows would have cost item 0 a third one.
    list.JumpToY(10, true);
    screen.Frames(1);
    EXPECT_EQ(item(0).changes, 2) << "nothing new came into sight";

    // A drag does the same, and no part of the view stays empty on the way.
    for (int i = 0; i < 12; ++i) {
        screen.Drag({800, 700}, {0, -250});
        const float top = list.scrollRect->Scrolled().y;
        // Steps of 100 are shorter than a row, so no row in sight is skipped. The bounds cut off
        // what lies beyond the content when a drag pulls the list past its end. With the top at
        // 1250 the first row looked for is 1250 / 224 = 5.
        for (float y = std::max(0.0f, top); y < std::min(5600.0f, top + 600); y += 100)
            EXPECT_TRUE(std::ranges::any_of(items, [&](const auto& i) {
                return i->DataIndex() == static_cast<int>(y / 224);
            })) << y;
    }

    // The width of 973 stays and only the height falls to 0. Setting up with no records must then
    // give no items, and the frames after it must run without one.
    list.RemoveAllItems();
    EXPECT_TRUE(list.scrollRect->content->Children().empty());
    EXPECT_EQ(list.scrollRect->content->Size(), engine::Vec2(973, 0));
    EXPECT_TRUE(list.Setup(std::vector<int>(), screen.Get<NumberItem>("Item")).empty());
    screen.Frames(2);
}

TEST(RecycledList, FillsTheColumnsOfAHorizontalList) {
    TouchScreen screen(
        "<use template='Controls/ScrollList' name='List' size='1000 600'>"
        "<RecycleScrollView direction='Horizontal' col='20' row='2' offset='1' cellRect='-50 50 100 100' "
        "spacing='10 20' padding='5 7 9 11'/></use>"
        "<node name='Item' active='false' size='90 90'><NumberItem/></node>");
    // Records go down a column before they start the next, so five records in two rows need three
    // columns. There is room for 20 * 2 items, but no more are made than there are records.
    auto& list = screen.Get<RecycleScrollView>("List");
    const auto items = list.Setup(Numbers(5), screen.Get<NumberItem>("Item"));
    ASSERT_EQ(items.size(), 5u);
    // The width is three cells, two gaps of 10 and the paddings 5 + 9. The height is two cells,
    // one gap of 20 and the paddings 7 + 11.
    EXPECT_EQ(list.scrollRect->content->Size(), engine::Vec2(3 * 100 + 2 * 10 + 14, 2 * 100 + 20 + 18));
    // Index 1 is the second row of the first column: x = 5 + 50 and y = -(7 + 50 + 100 + 20).
    EXPECT_EQ(items[1]->node->Position(), engine::Vec3(55, -177, 0));
    // Index 4 is the first row of the third column: x = 5 + 50 + 2 * 110 and y = -(7 + 50).
    EXPECT_EQ(items[4]->node->Position(), engine::Vec3(275, -57, 0));
}

// --- Tabs

TEST(ToggleTabs, TellWhichPageWentAndWhichCame) {
    TouchScreen screen(
        "<node name='Tabs' size='800 80'><ToggleGroup/><ToggleTab firstActiveToggle='B'/>"
        "<use template='Controls/PageTab' name='A' at='-200 0'><Toggle on='true'/></use>"
        "<use template='Controls/PageTab' name='B' at='200 0'/>"
        "<use template='Controls/PageTab' name='C' at='0 0'/></node>");
    auto& tabs = screen.Get<ToggleTab>("Tabs");
    std::vector<std::pair<int, bool>> told;
    tabs.OnPageChangedAsObservable().Subscribe(
        &tabs, [&](const engine::Ref<N7Toggle>& tab) { told.emplace_back(tab->PageNo, tab->IsOn()); });
    // firstActiveToggle wins over the markup of A, which is switched on there. B is the rightmost
    // tab at x = 200 and so has page 0, C has page 1 and A has page 2.
    EXPECT_EQ(tabs.ActiveToggle->node->name, "B");
    EXPECT_EQ(screen.Get<N7Toggle>("Tabs/B").PageNo, 0) << "counted from the right";
    EXPECT_EQ(screen.Get<N7Toggle>("Tabs/A").PageNo, 2);

    // Page 0 is already open and page 9 does not exist, so neither call may tell the subscriber
    // anything.
    tabs.SetChangePage(0);
    tabs.SetChangePage(9);
    EXPECT_TRUE(told.empty());
    tabs.SetChangePage(2);
    // The page that goes is told before the page that comes, so a listener can close one before it
    // opens the other.
    EXPECT_THAT(told, ElementsAre(std::pair(0, false), std::pair(2, true)));

    screen.Tap("Tabs/C");
    EXPECT_EQ(tabs.ActiveToggle->PageNo, 2) << "too soon after the last change";
    screen.Frames(30);  // the tabs have had their rest
    screen.Tap("Tabs/C");
    EXPECT_EQ(tabs.ActiveToggle->PageNo, 1);
}

TEST(ToggleTabs, KeepTheLastTemplateAtTheEnd) {
    TouchScreen screen(
        "<node name='Tabs' size='800 80'><ToggleGroup/><Row/>"
        "<ToggleTab toggleTemplateObject3Type='Controls/PageTab Controls/PageTab Controls/PageTab'/></node>");
    auto& tabs = screen.Get<ToggleTab>("Tabs");
    std::vector<engine::Toggle*> made;
    for (int page = 0; page < 4; ++page)
        made.push_back(tabs.CreateToggle(page, page == 2, std::to_string(page + 1), false));
    // The second toggle comes from the last template and stays at the end, while later ones are
    // put in front of it. Page numbers and titles follow the place in the row, not the order of
    // making: made[1] was asked for as page 1 with the title 2, and ends as page 3 with the title
    // 4.
    const auto order = screen.At("Tabs").Children();
    ASSERT_EQ(order.size(), 4u);
    EXPECT_EQ(order[3], made[1]->node) << "made from the last template";
    for (int page = 0; page < 4; ++page) {
        const auto& tab = *order[page]->Get<N7Toggle>();
        EXPECT_EQ(tab.PageNo, page);
        EXPECT_EQ(tab.TitleText(), std::to_string(page + 1));
        EXPECT_EQ(tab.IsOn(), page == 2);
    }
    EXPECT_EQ(tabs.ActiveToggle->PageNo, 2);

    screen.Frames(1);
    for (const int page : {0, 1}) {
        // Each tab gets a name of its own, so that the path given to Tap leads to the one that is
        // meant.
        order[page]->name = "Page" + std::to_string(page);
        screen.Tap("Tabs/" + order[page]->name);
        EXPECT_EQ(tabs.ActiveToggle->PageNo, page) << "tabs that were built later take no rest";
    }
    tabs.ClearChild();
    EXPECT_TRUE(screen.At("Tabs").Children().empty());
}

TEST(ToggleTabs, CarryTheColoursOfTheirDecks) {
    using namespace N7::Data;
    TouchScreen screen(
        "<node name='Tabs' size='800 80'><ToggleGroup/><ToggleTab toggleTemplateObject3Type='Lists/DeckTab "
        "Lists/DeckTab Lists/DeckTab'/></node>");
    const auto tables = LoadMasterData(BUILT_CONTENT "/master");
    // Cards and decks have to be in the stores before the tabs are made, because the colours are
    // read right after CreateToggle, without a frame in between.
    MasterDataStore::Install(tables);
    const auto decks = engine::MakeShared<DataStore::Records<DeckData>>();
    for (const Element element : {Element::Red, Element::Blue, Element::Green, Element::Yellow}) {
        auto card = engine::MakeShared<CardDataWithSupport>();
        // There is no break, so the last card of the element is taken. Which one it is does not
        // matter, as long as its element is right.
        for (const auto& row : tables->cards.All())
            if (row->element == static_cast<int32_t>(element))
                card->master_id = row->id;
        card->user_card_id = 1;
        auto deck = engine::MakeShared<DeckData>();
        // The second card is left as it was constructed, so its mark shows the colour of an empty
        // place. The decks get the keys 10 to 13, since the size is read before the new entry is
        // added.
        deck->cards = {card, engine::MakeShared<CardDataWithSupport>()};
        (*decks)[10 + decks->size()] = deck;
    }
    DataStore::SetDeckData(decks);
    auto& tabs = screen.Get<ToggleTab>("Tabs");
    for (int page = 0; page < 4; ++page)
        tabs.CreateToggle(page, page == 0, "", false);

    N7Toggle& sample = *tabs.ActiveToggle;
    const auto& marks = [&](int page) -> auto& {
        return screen.At("Tabs").Children()[page]->Get<N7Toggle>()->attributeColor;
    };
    // The colours are copied because the sample below is the tab of page 0 itself, and repainting
    // it would change what is compared.
    std::vector<engine::Color> shown;
    for (int page = 0; page < 4; ++page)
        shown.push_back(marks(page)[0]->color);
    const engine::Color empty = marks(0)[1]->color;
    for (int page = 0; page < 4; ++page) {
        // Page 0 is compared with element 1, page 3 with element 4. This rests on Red, Blue, Green
        // and Yellow having the values 1 to 4 in that order.
        sample.SetColor(0, static_cast<Element>(page + 1));
        EXPECT_EQ(shown[page], sample.attributeColor[0]->color) << page;
    }
    sample.SetColor(0, Element::All);
    EXPECT_EQ(empty, sample.attributeColor[0]->color);
    // Both stores are static and outlive the test, so they are emptied for the tests that follow.
    DataStore::SetDeckData({});
    MasterDataStore::Install({});
}

// --- Thumbnails

TEST(ThumbnailList, TurnsItsOrderAndTellsWhatWasTouched) {
    TouchScreen screen(
        "<use template='Lists/ThumbnailList' name='List' size='1000 900'><NumberList view='.'/></use>"
        "<node name='Thumb' active='false' size='200 200'><Image/><NumberThumb/></node>");
    auto& view = screen.Get<ThumbnailListView>("List");
    auto& controller = screen.Get<NumberList>("List");
    view.SetLayout(4, 8, 2, {{-100, 100}, {200, 200}}, {}, {});
    view.SetMenu(ThumbnailListView::OrderType::Ascending);
    // The flag is false for a tap and true for a long hold.
    std::vector<std::pair<int, bool>> touched;
    controller.AsTapThumbnailObservable().Subscribe(
        &view, [&](const NumberList::TapObject& tap) { touched.emplace_back(tap.data, false); });
    controller.AsLongHoldObserver().Subscribe(
        &view, [&](const NumberList::TapObject& tap) { touched.emplace_back(tap.data, true); });

    // The controller shares this vector and sorts it in place, which is why the test can read the
    // new order from models.
    const auto models = engine::MakeShared<std::vector<int>>(Numbers(100));
    controller.SetThumbnail(models, screen.Get<NumberThumb>("Thumb"));
    view.scrollRect->SetVertical(0.5f);
    screen.Frames(2);
    // The first thumbnail shows another record by now.
    NumberThumb* first = nullptr;
    // Without reuse the first thumbnail would still show 100, the record it started with.
    controller.GetThumblist([&](const auto& thumbs) { first = static_cast<NumberThumb*>(thumbs[0].get()); });
    EXPECT_GT(first->shown, 120);
    const engine::Vec2 point = screen.PointOf(*view.scrollRect->Viewport());
    screen.Tap(point);
    // The finger goes down on the same spot as the tap before, so both must name the same record.
    // Two entries in all also show that a long press does not count as a tap when it is let go.
    engine::Input::Press(point);
    screen.Frames(60);  // a long press
    engine::Input::Release(point);
    screen.Frames(1);
    ASSERT_EQ(touched.size(), 2u);
    EXPECT_EQ(touched[0].first, touched[1].first);
    EXPECT_TRUE(touched[1].second);

    // Only the records after the first are turned around: 100 stays in front and 199, 198 and so
    // on follow. Turning once more gives the old order back.
    controller.keepFirstIntact = true;
    screen.Tap("List/Menu/Order");
    EXPECT_EQ(view.orderType, ThumbnailListView::OrderType::Descending);
    // With the descending order the comparison is reversed, so 1 counts as coming after 2.
    EXPECT_GT(view.GetSortResult(1, 2), 0);
    EXPECT_THAT(std::vector(models->begin(), models->begin() + 3), ElementsAre(100, 199, 198));
    EXPECT_NEAR(view.scrollRect->Position().y, 0.5f, 1e-3f) << "it keeps its place";
    screen.Tap("List/Menu/Order");
    EXPECT_EQ(*models, Numbers(100));

    // There is no first record to keep in place now, and turning the order has to get through that
    // as well.
    models->clear();
    controller.SetThumbnail(models, screen.Get<NumberThumb>("Thumb"));
    screen.Tap("List/Menu/Order");
}

// --- Sorting and filtering

TEST(SettingPanel, ShowsASelectionInWhichAllStandsAlone) {
    TouchScreen screen("<use template='Lists/SettingView' name='Panel'/>");
    auto& panel = screen.Get<SettingView>("Panel");
    std::vector<Element> chosen{Element::All};
    int sorted = 0;
    // The callback is called once with the initial choice while the section is being inserted,
    // before anything is pressed.
    panel.InsertSortItem<CardRarity>(
        "", SettingView::SortButton, SettingView::SortColumn, [&](CardRarity) { ++sorted; }, CardRarity::SR);
    EXPECT_EQ(sorted, 1);
    auto& section = panel.InsertSortItem<Element>(
        "", SettingView::FilterButton, SettingView::FilterColumn,
        [&](Element element, bool on) {
            // Choose changes the list, and SetToggleState carries the result back to the buttons.
            // Without the second step a button could stay lit that the rule has just taken out of
            // the selection.
            SettingView::Choose(chosen, element, on);
            panel.SetToggleState(chosen);
        },
        chosen, N7::Data::ConstsSettings::displayNames);
    const auto lit = [&] {
        std::vector<std::string> names;
        for (auto* button : section.GetSortButtons())
            if (button->ToggleComponent().IsOn())
                names.push_back(button->ButtonType);
        return names;
    };
    // Flips the toggle directly instead of tapping it, so the button need not be in sight.
    const auto press = [&](const std::string& name) {
        for (auto* button : section.GetSortButtons())
            if (button->ButtonType == name)
                button->ToggleComponent().Flip();
    };
    screen.Frames(3);
    EXPECT_LT(panel.node->Size().y, 900) << "it is as high as its sections";
    EXPECT_NEAR(panel.container->Size().y, panel.container->Parent()->Size().y, 1);
    EXPECT_THAT(lit(), ElementsAre("All"));
    // All cannot be switched off while it stands alone: the flip turns it off and the callback
    // lights it again.
    press("All");
    EXPECT_THAT(lit(), ElementsAre("All"));
    // The first single element drives All out, and a second one joins it.
    press("Red");
    press("Green");
    EXPECT_THAT(lit(), ElementsAre("Red", "Green"));
    EXPECT_THAT(chosen, ElementsAre(Element::Red, Element::Green));
    // Taking away the last single element must not leave an empty selection, so All comes back.
    press("Red");
    press("Green");
    EXPECT_THAT(lit(), ElementsAre("All"));
    // It works the other way too: choosing All drops Blue.
    press("Blue");
    press("All");
    EXPECT_THAT(lit(), ElementsAre("All"));
    EXPECT_THAT(chosen, ElementsAre(Element::All));

    auto& rarities = panel.InsertSortItem<CardRarity>(
        "", SettingView::FilterButton, SettingView::FilterColumn, [](CardRarity, bool) {},
        std::vector{CardRarity::All});
    std::vector<std::string> order;
    for (auto* button : rarities.GetSortButtons())
        order.push_back(button->ButtonType);
    EXPECT_THAT(order, ElementsAre("UR", "SSR", "MR", "SR", "R", "All"));
    // Clear takes the sections out of the container, so section and rarities are not used after
    // this.
    panel.Clear();
    EXPECT_TRUE(panel.container->Children().empty());
}

TEST(SorterUtil, PutsEmptyItemsFirstAndTurnsEqualOnesAround) {
    using Item = std::shared_ptr<std::pair<int, char>>;
    const auto item = [](int key, char name) { return std::make_shared<std::pair<int, char>>(key, name); };
    const std::vector<Item> items{item(2, 'a'), nullptr, item(1, 'b'), item(2, 'c')};
    const auto names = [&](bool ascending) {
        std::string text;
        // The key function reads through the pointer, so Sort must not call it for an empty item.
        for (const Item& i : N7::Utils::SorterUtil::Sort(
                 items, [](const Item& i) { return i->first; }, ascending))
            text += i ? i->second : '-';
        return text;
    };
    // Keys are a = 2, b = 1 and c = 2. Ascending gives b, then c before a, which is the descending
    // order a, c, b read backwards. The empty item stays in front both ways.
    EXPECT_EQ(names(true), "-bca");
    EXPECT_EQ(names(false), "-acb");
}

// --- Pages

TEST(Pages, ComeToRestAfterDragsArrowsAndTabs) {
    TouchScreen screen(
        "<use template='Lists/Pages' name='Pages' size='400 200'>"
        "<at path='View/Content' size='1280 0'/></use>");
    auto& pages = screen.Get<PageScroll>("Pages");
    std::vector<int> told;
    int pulled = 0;
    // The list collects page changes from here on. It is cleared once the screen has settled, so
    // what the start brings does not count.
    pages.CurrentPage().Later().Subscribe(&pages, [&](int page) { told.push_back(page); });
    pages.TryToScrollAsObservable().Subscribe(&pages, [&] { ++pulled; });
    UntilCalm();
    // A content of 1280 over pages of 400 makes 3.2 pages, which is counted up to four.
    ASSERT_EQ(pages.PageCount(), 4) << "the last one is not full";
    ASSERT_EQ(screen.At("Pages/Tabs").Children().size(), 4u);
    told.clear();
    const auto rest = [&] { return pages.scrollRect->Position().x; };

    screen.Drag({800, 540}, {-60, 0});
    UntilCalm();
    EXPECT_EQ(pages.CurrentPage(), 1) << "a tenth of a page is enough";
    // Positions run from 0 to 1 over four pages, so page 1 rests at 1/3. The last page counts at
    // full width here: 400 / (1280 - 400) would be 0.45.
    EXPECT_NEAR(rest(), 1 / 3.0f, 1e-3f);
    EXPECT_TRUE(screen.At("Pages/Tabs").Children()[1]->Get<N7Toggle>()->IsOn());
    EXPECT_TRUE(pages.UserInteractedFlag());
    // A tenth of a page is 40, so a drag of 20 falls short and the page springs back.
    screen.Drag({800, 540}, {-20, 0});
    UntilCalm();
    EXPECT_NEAR(rest(), 1 / 3.0f, 1e-3f);

    screen.Tap("Pages/Next");
    UntilCalm();
    screen.Tap(screen.PointOf(*screen.At("Pages/Tabs").Children()[3]));
    UntilCalm();
    EXPECT_NEAR(rest(), 1, 1e-3f);
    EXPECT_THAT(told, ElementsAre(1, 2, 3)) << "never the page that was left";
    EXPECT_FALSE(screen.Get<PageScrollButton>("Pages/Next").Interactable());
    // Nothing so far pulled past an end. The next drag does so on the last page, which is told but
    // turns no page.
    EXPECT_EQ(pulled, 0);
    screen.Drag({800, 540}, {-100, 0});
    EXPECT_GT(pulled, 0);
    UntilCalm();
    EXPECT_EQ(pages.CurrentPage(), 3);

    // This jump is done at once, so the position is exact without waiting.
    pages.SetPage(0, true);
    EXPECT_EQ(rest(), 0);
}

TEST(Pages, ThatAreLeftDuringADragLieStraightAndObeyTheirTabsOnTheNextVisit) {
    TouchScreen screen(
        "<use template='Lists/Pages' name='Pages' size='400 200'>"
        "<at path='View/Content' size='1200 0'/></use>");
    auto& pages = screen.Get<PageScroll>("Pages");
    UntilCalm();
    // The finger is still down when the pages are switched off, and it is lifted while they cannot
    // hear it. The drag of 160 would be enough to turn a page, yet it must leave nothing behind:
    // the pages lie at 0 again and the tabs still work.
    screen.Hold({800, 540}, {-160, 0});
    screen.At("Pages").SetActive(false);
    engine::Input::Release({640, 540});
    screen.Frames(2);
    screen.At("Pages").SetActive(true);
    UntilCalm();
    EXPECT_EQ(pages.scrollRect->Position().x, 0);
    screen.Tap(screen.PointOf(*screen.At("Pages/Tabs").Children()[2]));
    UntilCalm();
    EXPECT_EQ(pages.CurrentPage(), 2);
}

TEST(Swipe, IsFarOrFastAndToTheSide) {
    TouchScreen screen("<node name='Area' size='1600 1000'><Image/><SwipeBehaiviour/></node>");
    auto& area = screen.Get<N7::UI::SwipeBehaiviour>("Area");
    std::string told;
    area.onSwipe.Subscribe(&area, [&] { told += 's'; });
    area.onEndDrag.Subscribe(&area, [&] { told += 'd'; });
    area.onTap.Subscribe(&area, [&] { told += 't'; });
    // Holds the finger at the end of the way for the given frames before lifting it, which makes
    // the same distance a fast or a slow drag.
    const auto drag = [&](engine::Vec2 way, int frames) {
        screen.Hold({800, 540}, way);
        screen.Frames(frames);
        engine::Input::Release(engine::Vec2(800, 540) + way);
        screen.Frames(1);
    };
    drag({150, 0}, 100);
    drag({150, 0}, 20);
    drag({-250, 0}, 200);
    drag({0, 300}, 0);
    screen.Tap("Area");
    screen.Drag({800, 540}, {15, 5});
    // One letter for each gesture: 150 held for long is a plain drag, 150 done quickly is a swipe,
    // 250 is far enough at a slow pace, and 300 downwards is no swipe. The tap and the slip of
    // (15, 5) both count as taps.
    EXPECT_EQ(told, "dssdtt") << "a tap may slip";
}

TEST(PageDots, LightTheItemsInSight) {
    TouchScreen screen(
        "<node name='Dots' size='600 60'><Pagenation left='L' right='R' thumbFirst='Dot' "
        "thumbContainer='Row'/><node name='Row'><Grid cell='20 20'/></node>"
        "<use template='Controls/Dot' name='Dot'/><node name='L' size='60 60'><Image/><Button/></node>"
        "<node name='R' size='60 60'><Image/><Button/></node></node>");
    auto& dots = screen.Get<N7::UI::Pagenation>("Dots");
    dots.Setup(3);
    // The second Setup has to bring the row to ten dots, not add ten to the first three. The
    // length of the text from lit shows it.
    dots.Setup(10);
    const auto lit = [&] {
        std::string text;
        for (const auto* dot : screen.At("Dots/Row").Children())
            text += dot->Get<engine::Toggle>()->IsOn() ? 'x' : '.';
        return text;
    };
    // The index lies below the range, and the lit dots still begin with the first one. Five are in
    // sight, so one step to the right reaches the end and switches that button off.
    dots.SetActiveIndex(-3, 1);
    EXPECT_EQ(lit(), "xxxxx.....");
    screen.Tap("Dots/R");
    EXPECT_EQ(lit(), ".....xxxxx");
    EXPECT_FALSE(screen.Get<engine::Button>("Dots/R").interactable);
    EXPECT_EQ(screen.At("Dots/R").Position().x, 144);
}

// --- Short lists

TEST(ShortList, TellsOfTapsAndOfHavingNothingToShow) {
    TouchScreen screen(
        "<use template='Controls/ScrollList' name='List' size='600 600'>"
        "<BaseScrollRect container='View/Content' verticalScrollbar='Bar'/></use>"
        "<node name='Cell' active='false' size='400 80'><Image/><ItemCell/></node>");
    auto& list = screen.Get<N7::UI::BaseScrollRect>("List");
    auto& cell = screen.Get<N7::UI::ItemCell>("Cell");
    N7::Utils::EmptyScrollPlaceholderExtension::SetupPlaceHolder(
        *screen.At("List").Get<engine::ScrollView>());
    // The notice needs frames to follow the content, so they run before it is looked up. It may be
    // absent or merely switched off, and both count as saying nothing.
    const auto says = [&] {
        screen.Frames(2);
        const auto* words = screen.At("List/View").Child("empty[auto]");
        return words && words->IsActive();
    };
    EXPECT_TRUE(says());
    N7::UI::LayoutGroupData layout(N7::UI::LayoutGroupType::Vertical, 20);
    layout.Setpadding(20, 10);
    list.Setup(Numbers(3), cell, layout);
    // New cells replace the old ones: two remain, not five.
    list.SetCell(Numbers(2), cell);
    EXPECT_EQ(list.cells.size(), 2u);
    EXPECT_FALSE(says());
    int tapped = 0;
    // The record travels as std::any, and the cast has to name exactly the type given to SetCell,
    // or it throws.
    list.onTapCell.push_back([&](const std::any& data) { tapped = std::any_cast<int>(data); });
    screen.Tap(screen.PointOf(*list.cells[1]->node));
    EXPECT_EQ(tapped, 101);
    list.ResetAll();
    EXPECT_TRUE(says());
}

TEST(ShortList, ShowsNothingOfAMissingItem) {
    TouchScreen screen(
        "<node name='Cell' size='400 80'><Text text='-'/><ItemCell info1='.' info2='.' info3='.'/></node>");
    // The three info fields all point at the one text, so writing to any of them would change the
    // dash.
    screen.Get<N7::UI::ItemCell>("Cell").SetData(engine::Shared<N7::Data::EvolutionItemData>());
    EXPECT_EQ(screen.Get<engine::Text>("Cell").text, "-");
}

TEST(ShortList, IsNotCalledEmptyWhileItLoads) {
    TouchScreen screen("<use template='Controls/ScrollList' name='List' size='600 600'><UILoading/></use>");
    auto& scroll = screen.Get<engine::ScrollView>("List");
    // A child that is switched off does not count as content, so the notice still has to appear
    // when nothing loads.
    engine::CreateNode("Hidden", scroll.content.get()).SetActive(false);
    N7::Utils::EmptyScrollPlaceholderExtension::SetupPlaceHolder(scroll);
    // The second true checks that a notice already on show goes away when loading starts again.
    for (const bool loads : {true, false, true}) {
        screen.Get<N7::Utils::UILoading>("List").SetLoading(loads);
        screen.Frames(2);
        const auto* words = screen.At("List/View").Child("empty[auto]");
        EXPECT_EQ(words && words->IsActive(), !loads);
    }
}
