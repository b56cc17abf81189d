/*
 * Opens each list screen of the game and checks that its reused rows carry nothing over from one
 * record to the next. LookOf writes a row down as text, and Look keeps the first text of each
 * record and demands the same one ever after. CheckOne scrolls a list through, first with its
 * usual rows and then with a single line of them. A second test takes the same visits on upright
 * screens and asks only that no line in view lacks its row. The player's belongings are made to
 * differ, since equal neighbours would hide a leftover.
 */
#include <gtest/gtest.h>

#include "data/master/ClubTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/controls/Control.h"
#include "engine/draw/Screen.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"
#include "server/friends/People.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"
#include "tests/play/Home.h"
#include "ui/lists/RecycleScrollView.h"

// In a list that reuses its rows, a record looks the same whichever row shows it, and whatever that row
// showed before.

using N7::UI::RecycleScrollView;
using server::Item;
using server::ItemCategory;

namespace {

// Check is a mark among the steps and no script: the tests catch it and never hand it to play.Run.
constexpr auto Check = "check the lists", Up = "drag 800 850 800 200 0.5";

struct Visit {
    const char* name;
    std::vector<const char*> steps;  // from home
};

class ReusedRows : public testing::TestWithParam<Visit> {
protected:
    ReusedRows() {
        // Done before the home scene opens, so that the client loads the full bags and the friends
        // from the start.
        play.server.Change([](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            FillBags(call);
            MakeFriends(call);
        });
        play.OpenHome();
        // None that is shipped has a time limit.
        const auto order = N7::Data::MasterDataStore::GetClubWorkingOrder(3);
        // The master data gives out const records, hence the cast. With one limited order among
        // unlimited ones, a row that passes from it to another has to take the limit off again.
        const_cast<N7::Data::MasterClubWorkingOrderData&>(*order).expired_at = "2037-12-31 23:59:00";
    }

    // Some of everything, so that neighbours differ.
    static void FillBags(server::Call& call) {
        using enum ItemCategory;
        server::Player& player = *call.player;
        player.Part<server::Progress>().Reach(20203);
        player.extraCapacity = 900;
        std::vector<Item> bag{{StaminaItem, 1, 3},       {StaminaItem, 2, 40},
                              {EvolutionItem, 20110},    {GachaTicket, 1, 3},
                              {GachaTicket, 2},          {ExchangePoint, 0, 700},
                              {ClubWoirkingOrder, 5, 2}, {ClubWoirkingOrder, 6, 7},
                              {ClubWoirkingOrder, 7},    {EvolutionItem, 10120, 3},
                              {EvolutionItem, 10230, 4}, {EvolutionItem, 90001, 31},
                              {EnhancementItem, 11, 2},  {StackEventPoint, 905, 1300}};
        // The counts differ from card to card: 200030 leaves 5 when divided by 7, so it comes 6
        // times.
        for (const int64_t card : {200030, 200070, 300013, 400024, 300080, 200303, 300120, 200140, 200240})
            bag.push_back({Card, card, 1 + card % 7});
        for (int64_t charm = 1; charm <= 20; ++charm)
            bag.push_back({Accessory, charm, 1 + charm % 4 * 3});
        for (int64_t food = 1; food <= 4; ++food)
            bag.push_back({EnhancementItem, food, food});
        for (int64_t food = 21; food <= 27; ++food)
            bag.push_back({EnhancementItem, food, food});
        server::Give(call, bag);
        int64_t days = 0;
        // The last argument runs through 1, 2 and 0 days, so that presents next to each other
        // differ in it too.
        for (const Item& item : bag)
            server::SendPresent(call, item, "お礼 " + engine::WriteText(item), ++days % 3 * server::Day);
    }

    static void MakeFriends(server::Call& call) {
        call.player->Part<server::Friends>().codes = server::People::Residents();
        // Partner 5 gets 185, 1 and 1, partner 6 gets 222, 2 and 2: neighbours differ in the first
        // value at least.
        for (int partner = 2; partner < 20; ++partner)
            call.player->Part<server::Familiarities>().Between(1, partner) = {partner * 37, partner / 3,
                                                                              partner % 4};
    }

    // All that can be seen or pressed on the row, a line each.
    static std::string LookOf(const engine::Node& row) {
        std::string look;
        // The row's own path is cut off each part's path, or the same record would look different
        // in two rows merely because their names differ.
        const size_t own = row.Path().size();
        engine::Visit(row, false, [&](engine::Node& part) {
            std::string line;
            const auto* text = part.Get<engine::Text>();
            // The colour is written down with the text, as with images below, so a tint left over
            // from the last record shows as well.
            if (text && !text->text.ends_with("秒前"))  // that one counts on
                line += " \"" + text->text + "\" " + engine::WriteText(text->color);
            if (const auto* image = part.Get<engine::Image>())
                line += " " + engine::WriteText(image->sprite) + " " + engine::WriteText(image->color);
            if (const auto* control = part.Get<engine::Control>())
                line += control->CanInteract() ? " can be pressed" : " is deaf";
            if (!line.empty())
                look += part.Path().substr(own) + line + "\n";
            return false;
        });
        return look;
    }

    void CheckAll() {
        int lists = 0;
        for (auto* list : engine::FindAll<RecycleScrollView>())
            if (list->node->IsActiveInTree() && list->itemBufferCount > 0) {
                SCOPED_TRACE(list->node->Path());
                CheckOne(*list);
                ++lists;
            }
        // A visit that ended on the wrong screen would otherwise pass with nothing checked.
        EXPECT_GT(lists, 0) << play.Controls();
    }

    void CheckOne(RecycleScrollView& list) {
        list.scrollRect->SetEnabled(false);  // it would pull the list back from beyond its ends
        const bool isVertical = list.direction == RecycleScrollView::Direction::Vertical;
        // The number of records side by side in one line, and so the fewest rows that can still
        // fill a line.
        const int across = isVertical ? list.col : list.row, buffer = list.itemBufferCount;
        const engine::Vec2 pitch = list.cellRect.size + list.spacing, size = list.scrollRect->content->Size();
        // Rounded down and one added: content of 1000 with a pitch of 120 gives 8 + 1 = 9 lines.
        const int lines = static_cast<int>(isVertical ? size.y / pitch.y : size.x / pitch.x) + 1;
        // Records are known by their index alone, and in another list the same index is another
        // record.
        looks.clear();
        Look(list);  // at rows that are fresh
        // To the end and back; then again with so few rows that each shows one record after the other.
        for (const int rows : {buffer, across}) {
            list.itemBufferCount = rows;
            // HasFailure looks at the whole test, so after a first difference the scrolling ends,
            // here and in the lists that follow, instead of reporting every row.
            for (int step = 0; step < 2 * lines && !HasFailure(); ++step) {
                const auto first = static_cast<float>(step < lines ? step : 2 * lines - step - 1);
                // The half aims at the middle of a line, so that rounding cannot decide which line
                // comes first: step 3 with an offset of 1 gives 4.5 pitches.
                const float passed = first + static_cast<float>(list.offset) + 0.5f;
                if (isVertical)
                    list.JumpToY(passed * pitch.y - list.cellRect.min.y - list.padding.top, false);
                else
                    list.JumpToX(list.cellRect.min.x + list.padding.left - passed * pitch.x, false);
                list.scrollRect->Tell();
                play.Wait(0.05);
                Look(list);
            }
        }
        // With a single record no row would ever have changed what it shows, and the comparison
        // would prove nothing.
        EXPECT_GT(looks.size(), 1u);
        // The list gets its rows back before it can scroll by itself again, and then returns to
        // its start, so the next step of the visit finds it as it was.
        list.itemBufferCount = buffer;
        list.scrollRect->SetEnabled(true);
        list.scrollRect->SetPosition({0, 1});
        play.UntilCalm();
    }

    // No place in sight stays empty, neither at the start of a list nor at its end.
    void CheckFilled(const std::string& when) {
        play.UntilCalm();
        for (auto* list : engine::FindAll<RecycleScrollView>())
            if (list->node->IsActiveInTree() && list->itemBufferCount > 0)
                for (const float place : {1.0f, 0.0f}) {
                    list->scrollRect->SetVertical(place);
                    play.Wait(0.1);
                    EXPECT_EQ(EmptyLines(*list), std::vector<int>()) << list->node->Path() << when;
                }
    }

    // Gives the numbers of the lines that are at least partly in view but have no row. A full list
    // gives an empty vector, and a failure names the missing lines.
    static std::vector<int> EmptyLines(const RecycleScrollView& list) {
        std::set<int> shown;
        for (const engine::Node* row : list.scrollRect->content->Children())
            if (const auto* item = row->Get<RecycleScrollView::IBaseItem>())
                shown.insert(item->DataIndex());
        const float top = list.scrollRect->Scrolled().y, pitch = list.cellRect.size.y + list.spacing.y;
        // The lower edge of the view, or the end of the last line if the content is shorter: the
        // padding below needs no row.
        const float end = std::min(top + list.scrollRect->Viewport()->Size().y,
                                   list.scrollRect->content->Size().y - list.padding.bottom);
        std::vector<int> empty;
        for (int line = 0; list.padding.top + static_cast<float>(line) * pitch < end - 1; ++line)
            if (list.padding.top + static_cast<float>(line + 1) * pitch > top + 1 &&
                !shown.contains(line * list.col))
                empty.push_back(line);
        return empty;
    }

    void Look(const RecycleScrollView& list) {
        for (const engine::Node* row : list.scrollRect->content->Children())
            if (const auto* item = row->Get<RecycleScrollView::IBaseItem>(); item && item->DataIndex() >= 0) {
                const std::string look = LookOf(*row);
                // try_emplace leaves an existing entry alone and returns it. So the first look at
                // a record is compared with itself, and each later one with that first.
                EXPECT_EQ(looks.try_emplace(item->DataIndex(), look).first->second, look)
                    << "record " << item->DataIndex();
            }
    }

    SettledPlay play;
    std::map<int, std::string> looks;  // by record
};

}  // namespace

TEST_P(ReusedRows, ShowNothingOfTheRecordBefore) {
    // Copied into a std::string so that the comparison with Check is by text and not by pointer.
    for (const std::string step : GetParam().steps) {
        if (step == Check)
            CheckAll();
        else
            play.Run(step);
        play.UntilCalm();
    }
}

TEST_P(ReusedRows, FillUprightScreens) {
    engine::Screen::Resize(900, 1400);
    for (const std::string step : GetParam().steps) {
        if (step == Check) {
            CheckFilled(" as it opens");
            // A taller window has room for more lines than the list had rows for when it opened,
            // so it has to make more.
            engine::Screen::Resize(900, 2000);
            CheckFilled(" in a window that has grown");
            // Back to the first height, so that the steps that follow meet the same layout as
            // those before.
            engine::Screen::Resize(900, 1400);
        } else {
            play.Run(step);
        }
        play.UntilCalm();
    }
}

// The function at the end turns a visit's name into the last part of the test's name, so each must
// be unique and made of letters, digits or underscores. The steps run in order from home, and a
// Check tests whatever lists are open at that point.
INSTANTIATE_TEST_SUITE_P(
    Lists, ReusedRows,
    testing::Values(
        Visit{"Presents",
              {"tap Doors/Presents", Check, "press まとめて受け取る", "tap ScrollMsgBoxOk/ok",
               "tap ScrollMsgBoxOk/ok", "press 履歴", Check}},
        Visit{"Errands", {"press 部活動", "press 閉じる", "press 依頼を選ぶ", Check, "press 選ぶ", Check}},
        Visit{"Friends", {"open FriendScene", Check}},
        Visit{"Familiarity", {"open FamiliarityListScene", "press 閉じる", "press ミオリ", Check}},
        Visit{"Items",
              {"open ItemListScene", "tap Tabs/Noodles", Check, Up, "press 確認", Check, "press 閉じる",
               "tap Tabs/Stones", Check, "tap Tabs/Misc", Check}},
        Visit{"Exchange",
              {"tap Doors/Exchange", Check, "tap Booth/Detail", Check, "tap ExchangePointDetailDialog/cancel",
               "tap Tabs/Seeds", Check, "tap Tabs/Event1", Check}},
        Visit{"Tickets", {"open GachaScene", "tap Pages/Next", "press 札でひく", Check}},
        Visit{"Rewards", {"tap Doors/Story", "tap EventTab", Up, "tap Chapter905", "tap Points", Check}},
        Visit{"Cards", {"tap Doors/Card", "tap Entries/List", Check}},
        Visit{"Charms", {"tap Doors/Card", "tap Entries/Accessory", Check}},
        Visit{"Growth", {"open CardEnhancementScene", Check, "tap 190 400", Check}},
        Visit{"Party",
              {"tap /Footer/Window/Doors/Deck", "wait 1", "tap Party1/Left/Main", Check, "press 戻る",
               "tap Party1/Left/Assist/Slot", Check}}),
    [](const auto& info) { return info.param.name; });
