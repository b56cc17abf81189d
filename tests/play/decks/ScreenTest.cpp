/*
 * Plays the party screen through a scripted client and checks both what is shown and what the test
 * server ends up holding. A test usually sets up a Party with Open, or with Own followed by Enter,
 * taps its way through the editor with the helpers of Decks, and compares Saved() with an expected
 * Party. Changes made with OnServer stay unknown to the client until it loads or renews its lists,
 * which several tests use to stand for another device. Refusals are arranged with Break before the
 * tap that sends the request. AimlessEditing replaces the scripted taps with seeded random ones.
 */
#include <random>

#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/QuestTables.h"
#include "data/player/FriendData.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "data/rules/GameConstants.h"
#include "engine/controls/InputField.h"
#include "engine/draw/Screen.h"
#include "features/decks/DeckRootController.h"
#include "features/decks/editing/SelectPairPage.h"
#include "features/decks/list/DeckListPage.h"
#include "features/decks/views/PairStrips.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "server/familiarity/Familiarities.h"
#include "tests/play/decks/Fixture.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace collection;
using namespace N7::Data;
using namespace N7::Deck;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;

namespace {

// Pairs stand in saved order, which the screen shows as middle, left, right. Within a pair come
// main card, supporter, assist, helper and then the charms, so Red leads with Green behind it and
// RedBell in the first charm slot.
const Party full = {
    {Red, Green, Assist, 0, RedBell}, {Yellow, Violet, OtherAssist, 0, YellowGlass}, {Ultra, 0, 0, 0}};
// Key under which the server counts and breaks saves of deck 1. Deck 2 has its own key, so counts
// taken with this one say nothing about it.
const std::string Save = "PUT /my/decks/1";

// Lookups and gestures shared by the tests. The chosen waits matter: Touch, Choose and Dismiss
// return when the screen is calm, whereas TapMiddle returns at once, for tests that tap during a
// running change.
class Decks : public DeckScreen {
protected:
    // The node must be visible and carry a T at the time of the call. The reference is to the live
    // component, so it shows later changes but does not outlast its node.
    template <class T>
    static T& At(const std::string& path) {
        return *engine::Ref<engine::Node>(play::FindVisible(path))->Get<T>();
    }
    // Puts a view from the templates onto the open party page, so the page must be showing. It
    // lets views be tried that the page itself may not contain.
    template <class T>
    static T& Make(const std::string& path) {
        engine::Node& made =
            engine::Instantiate(*engine::FindTemplate(path), play::FindVisible("Parties/Sheet"));
        // The last part of the path becomes the name, so "Deck/PairStrip" is afterwards found as
        // "PairStrip". Without a slash rfind gives npos, npos + 1 wraps to 0, and the whole path
        // is kept.
        made.name = path.substr(path.rfind('/') + 1);
        return *made.Get<T>();
    }
    void TapMiddle(const engine::Node& node) {
        // MiddleOf and Tap count y from opposite edges. On a screen 1080 high, a middle at y = 200
        // is tapped at 880.
        const engine::Vec2 middle = play::MiddleOf(node);
        play.Tap(middle.x, engine::Screen::Size().y - middle.y);
    }
    // Waits first until nothing covers the target. Use TapMiddle instead where the target may be
    // covered or locked, as this wait would then not end well.
    void Touch(const std::string& path) {
        play.UntilReachable(path);
        play.Tap(path);
        play.UntilCalm();
    }
    // Of the editor's list.
    template <class Cell>
    static std::vector<Cell*> Cells() {
        auto cells = play::FindVisible("Editing/Sheet")->GetAllInChildren<Cell>();
        // A thumbnail inside a DeckSlot shows what the edited pair already holds. Left in, Choose
        // could meet the wanted id there and tap the slot instead of the list entry.
        std::erase_if(cells, [](Cell* cell) { return cell->node->template GetInParents<DeckSlot>(); });
        return cells;
    }
    // The member pointer says which id to compare, so one loop serves cards and charms. The first
    // match is tapped and the loop left, so cells gathered before the tap are not touched after
    // it.
    template <class Cell>
    void Choose(int64_t Cell::*member, int64_t id) {
        for (Cell* cell : Cells<Cell>())
            if (cell->*member == id) {
                TapMiddle(*cell->node);
                return play.UntilCalm();
            }
        // FAIL leaves just this function. The test itself goes on, so later failures may merely
        // follow from this one.
        FAIL() << "not in the list: " << id;
    }
    // An id of -1 stands for the entry that empties the slot, here and for charms.
    void ChooseCard(int64_t id) { Choose(&CardThumbnail::CardId, id); }
    void ChooseCharm(int64_t id) { Choose(&AccessoryThumbnail::AccessoryId, id); }
    void Dismiss(const std::string& words) {
        play.Press(words);
        play.UntilCalm();
    }
    // The party is hidden while the editor is open, so Party1 coming back is the sign that the
    // editor has closed.
    void Confirm() {
        play.Press("決定");
        play.Until("Party1");
        play.UntilCalm();
    }
    static bool CanConfirm() { return At<engine::Button>("Buttons/Ok").interactable; }
};

// A player who edits without a plan.
class AimlessEditing : public Decks {
protected:
    // The names must not be empty, as the remainder by 0 is undefined.
    std::string OneOf(const std::vector<std::string>& names) { return names[dice() % names.size()]; }
    void TapOn(const std::string& path) {
        TapMiddle(*play::FindVisible(path));  // it may be locked
        play.UntilCalm();
    }
    // Needs an open editor. It may first move to another slot of the supporter page, then taps a
    // random entry of whatever list is there.
    void ChooseAnything() {
        // Points/Used tells the supporter page from the others, which lack the three slots named
        // below. The dice are rolled only there, so one visit in three to that page changes the
        // slot.
        if (play::FindVisible("Points/Used") && dice() % 3 == 0)
            TapOn("Sheet/Supporter/" + OneOf({"Supporter", "Charm1", "Charm2"}) + "/Slot");
        const auto cards = Cells<CardThumbnail>();
        const auto charms = Cells<AccessoryThumbnail>();
        // Cards win if there are any; otherwise the list must hold a charm, since its size is the
        // divisor.
        TapMiddle(cards.empty() ? *charms[dice() % charms.size()]->node
                                : *cards[dice() % cards.size()]->node);
        play.UntilCalm();
        // The entry may have been refused with a dialog, which would cover the editor for the next
        // tap.
        if (play::FindVisible("Dialogs/Shade"))
            Dismiss("OK");
    }
    // One visit to one slot, ending back on the party whatever the taps did. That makes visits
    // independent, so a test can compare screen and server after each.
    void EditAnything() {
        const std::string pair = "Party1/" + OneOf({"Left", "Middle", "Right"});
        // Supporter stands twice and so gets two chances in five, as its page has the most to
        // combine.
        TapOn(pair + OneOf({"/Main", "/Supporter", "/Supporter", "/Assist/Slot", "/Helper/Slot"}));
        // Picking a main card can close the editor by itself, and a locked slot opens none, so its
        // presence is tested before each tap.
        for (int tap = 0; tap < 3 && play::FindVisible("Editing/Sheet"); ++tap)
            ChooseAnything();
        play.UntilCalm();
        // Confirms if the page has that button and it is enabled. Otherwise, as when over the
        // budget or on the main card page, it goes back and drops the draft.
        if (play::FindVisible("Editing/Sheet"))
            Dismiss(play::FindVisible("Buttons/Ok") && CanConfirm() ? "決定" : "戻る");
        play.Until("Party1");
        play.UntilCalm();
    }

    // A fixed seed and plain remainders give the same visits on every run, so a failing visit
    // number can be replayed. The standard distributions may differ between libraries.
    std::mt19937 dice{1};
};

}  // namespace

TEST_F(Decks, ShowTheLeaderInTheMiddleWithWhatItsPairAddsUpTo) {
    Own(full);
    // 12 is the second pair's own id, not a card id. Yellow's pair therefore takes the middle and
    // Red's moves to the left, while Ultra's stays on the right.
    OnServer([](server::Player& player) { player.Part<server::Decks>().all[0].leader = 12; });
    Enter();
    play.Expect("Party1/Middle/Hp/Value", "1740");  // 900 + 800 + 30, and 10 of the assist
    EXPECT_EQ(At<engine::Text>("Party1/Middle/Hp/Value").color, ColorPreset::Green);
    play.Expect("Party1/Right/Hp/Value", "100");
    // Ultra stands alone, so nothing is added to its 100 and the figure keeps the plain colour.
    EXPECT_EQ(At<engine::Text>("Party1/Right/Hp/Value").color, ColorPreset::Black);
    EXPECT_EQ(At<DeckSlot>("Party1/Left/Main").GetId(), Red);
    Touch("Party1/Middle/Main");
    play.Expect("Editing/Sheet/Main/Hp/Value", "1740");
    Dismiss("戻る");
    play.Until("Party1");
    // Red on the left is not evolved to the last stage, Ultra on the right is, so their helper
    // slots differ.
    EXPECT_TRUE(play::FindVisible("Party1/Left/Helper/Locked"));
    EXPECT_FALSE(play::FindVisible("Party1/Right/Helper/Locked"));
    Touch("Party1/Left/Helper/Locked");
    play.See("最後まで進化すると使えます");  // a closed group says how it opens
    Dismiss("OK");

    // Called on the page directly, with deck number and pair id. The wait is for the client's own
    // copy of the deck to take the change.
    play::FindVisible("Parties/Sheet")->GetInParents<DeckListPage>()->ChangeLeader(1, 13);
    play.Until([] { return DataStore::DeckData()->at(1)->leader_deck_card_id == 13; });
    // A hold this long opens the card's details instead of the editor.
    play.Hold("Party1/Left/Main", 1.2);
    play.Until("CardDetailView");
}

TEST_F(Decks, TappingAnotherMainCardSwapsBothPairsAndEmptiesTheirAssists) {
    Open(full);
    Touch("Party1/Middle/Main");
    // Neither this nor the refused Younger may send anything, which the count of 0 below covers
    // for both.
    ChooseCard(-1);  // the leader cannot be removed
    ChooseCard(Younger);
    play.See("同じキャラクター");
    Dismiss("OK");
    EXPECT_EQ(play.server.Count(Save), 0);

    ChooseCard(Yellow);
    play.Until("Party1");
    // The pairs trade places with their supporters and charms, so Yellow brings Violet and
    // YellowGlass to the front. Only the two assists are lost; the third pair stays as it was.
    EXPECT_EQ(Saved(), (Party{{Yellow, Violet, 0, 0, YellowGlass}, {Red, Green, 0, 0, RedBell}, full[2]}));
    EXPECT_EQ(At<DeckSlot>("Party1/Middle/Main").GetId(), Yellow);

    Touch("Party1/Left/Main");
    // Outside the lead, a main card can be removed, and its supporter and charm go with it: Red,
    // Green and RedBell become four zeros.
    ChooseCard(-1);
    play.Until("Party1");
    EXPECT_EQ(Saved().at(1), (Ids{0, 0, 0, 0}));
    play.Expect("Party1/Left/Hp/Value", "---");
}

TEST_F(Decks, AFailedSwapLeavesNothingBehind) {
    Open(full);
    ExpectErrors("A0120");
    // One refusal, so the next save goes through to the server.
    play.server.Break(Save, {.status = 400, .code = "A0120", .message = "だめです", .times = 1});
    Touch("Party1/Middle/Main");
    ChooseCard(Yellow);
    play.See("だめです");
    Dismiss("OK");
    // The editor must still be open after the dialog, as Blue is picked without touching the pair
    // again.
    ChooseCard(Blue);
    play.Until("Party1");
    // Yellow is still second with its assist, so no half of the failed swap was kept. Blue was in
    // no pair, and the pair it takes over starts empty.
    EXPECT_EQ(Saved(), (Party{{Blue, 0, 0, 0}, full[1], full[2]}));
}

TEST_F(Decks, ACostEqualToTheBudgetIsAllowedAndOneMoreBlocks) {
    Open({{Red, 0, 0, 0}, full[1], full[2]});
    Touch("Party1/Middle/Supporter");
    ChooseCard(Blue);
    // Blue brings the pair to 11 against a budget of 10, Scarlet to exactly 10. Just the first
    // shows the warning and locks the button.
    play.Expect("Points/Used", "11");
    EXPECT_TRUE(play::FindVisible("Points/Over"));
    EXPECT_FALSE(CanConfirm());
    ChooseCard(Scarlet);
    play.Expect("Points/Used", "10");
    EXPECT_FALSE(play::FindVisible("Points/Over"));
    Confirm();
    EXPECT_EQ(Saved().front(), (Ids{Red, Scarlet, 0, 0}));
}

TEST_F(Decks, ACardThatWasOnlyTriedStaysInItsPair) {
    Open(full);
    Touch("Party1/Middle/Supporter");
    // Yellow leads the second pair and Violet supports it. Trying Yellow must not take it away;
    // Violet is the pick at the time of confirming, so it alone moves, leaving a 0 behind.
    ChooseCard(Yellow);  // a main card
    ChooseCard(Violet);
    Confirm();
    const Ids second = {Yellow, 0, OtherAssist, 0, YellowGlass};
    EXPECT_EQ(Saved(), (Party{{Red, Violet, Assist, 0, RedBell}, second, full[2]}));

    Touch("Party1/Left/Supporter");
    // The same with the leader: Red is tried, then the slot is emptied, and the saved party is
    // unchanged.
    ChooseCard(Red);  // the leader
    ChooseCard(-1);
    Confirm();
    EXPECT_EQ(Saved(), (Party{{Red, Violet, Assist, 0, RedBell}, second, full[2]}));
}

TEST_F(Decks, FamiliarityMakesASupporterCheaperHereAndOnTheServer) {
    Own({{Red, 0, 0, 0}, full[1], full[2]});
    // Rank 5 between characters 6 and 1 lowers Blue's cost. The pair counted 11 in the budget test
    // and was blocked; here it can be confirmed, and the server must reckon the same discount to
    // accept it.
    OnServer([](server::Player& player) { player.Part<server::Familiarities>().Between(6, 1).rank = 5; });
    Enter();
    Touch("Party1/Middle/Supporter");
    ChooseCard(Blue);
    play.Expect("Supporter/Cost/Value", "10");
    EXPECT_EQ(At<engine::Text>("Supporter/Cost/Value").color, ColorPreset::Green);
    play.Expect("Familiarity/Value", "5");
    Confirm();
    EXPECT_EQ(Saved().front(), (Ids{Red, Blue, 0, 0}));
}

TEST_F(Decks, TheEditorOffersWhatTheShopSoldAboveIt) {
    Open(full);
    // Delivers on the server, then renews both lists as the client would after a purchase, while
    // whatever page is open stays open.
    const auto buy = [&](const std::function<void(server::Player&)>& deliver) {
        OnServer(deliver);
        RunOn(Renew(PlayerList::Cards, PlayerList::Accessories));
        play.UntilCalm();
    };
    const auto strengthen = [&](int64_t card) {
        buy([card](server::Player& player) {
            player.cards.at(card).hit_point += 1000;
            player.cards.at(card).potential = 7;
        });
    };
    strengthen(Red);
    // The pair stood at 1750 and gains the full 1000 that Red gained.
    play.Expect("Party1/Middle/Hp/Value", "2750");
    play.Expect("Party1/Middle/Main/Potential", " +7");
    Touch("Party1/Middle/Supporter");
    strengthen(Green);
    play.Expect("Sheet/Supporter/Supporter/Hp/Value", "1700");
    // Card 90 arrives while the list is open, so picking it proves that the open list took it in.
    buy([](server::Player& player) { player.cards[90] = CardData(90, 200060, 1); });
    ChooseCard(90);
    Touch("Sheet/Supporter/Charm2/Slot");
    buy([](server::Player& player) { player.accessories[91] = AccessoryData(91, 5); });
    ChooseCharm(91);
    // Both picks are still an unsaved draft. Renewing the lists for charm 91 must not have thrown
    // away card 90, chosen before it.
    EXPECT_EQ(At<DeckSlot>("Sheet/Supporter/Supporter/Slot").GetId(), 90);
    EXPECT_EQ(At<DeckSlot>("Sheet/Supporter/Charm2/Slot").GetId(), 91);
}

TEST_F(Decks, ShowWhatCameAndWasPutIntoThemOnAnotherDevice) {
    Open(full);
    Touch("Doors/Home");
    // Changed while the client is at home and not told of it, so coming back to the decks has to
    // fetch cards, charms and pairs anew.
    OnServer([](server::Player& player) {
        player.cards[90] = CardData(90, 200060, 1);
        player.accessories[91] = AccessoryData(91, 5);
        auto& pairs = server::Decks::Of(player).all.front().pairs;
        pairs[0].card = 90;
        pairs[1].accessories = {91};
    });
    Touch("Doors/Deck");
    EXPECT_EQ(At<DeckSlot>("Party1/Middle/Main").GetId(), 90);
    Touch("Party1/Middle/Main");
    // The new card is counted too; the test with a limit shows 9 as the total without it.
    play.Expect("MainCards/Menu/Count", "10/10");
}

TEST_F(Decks, CharmsAssistsAndHelpersAreSavedWhenConfirmed) {
    Open({full[0], {Ultra, 0, 0, 0}, {Yellow, 0, OtherAssist, 0}});
    Touch("Party1/Middle/Charm2");
    ChooseCharm(RedBell);  // it is in the first slot
    // RedBell already sits in the first slot of this pair and is not taken twice, so the second
    // slot stays empty.
    EXPECT_EQ(At<DeckSlot>("Sheet/Supporter/Charm2/Slot").GetId(), 0);
    ChooseCharm(RedShell);
    Confirm();
    Touch("Party1/Middle/Charm1");
    ChooseCharm(-1);
    Confirm();
    // Emptying the first slot moves RedShell up from the second, so charms are kept without gaps.
    EXPECT_EQ(At<DeckSlot>("Party1/Middle/Charm1").GetId(), RedShell);

    Touch("Party1/Left/Assist/Slot");
    ChooseCard(Assist);
    // Going back drops the draft, so Assist stays with Red. The second try is confirmed and takes
    // OtherAssist from Yellow's pair.
    Dismiss("戻る");
    Touch("Party1/Left/Assist/Slot");
    ChooseCard(OtherAssist);
    Confirm();
    Touch("Party1/Left/Helper/Slot");
    ChooseCard(Younger);
    Confirm();
    EXPECT_EQ(
        Saved(),
        (Party{{Red, Green, Assist, 0, RedShell}, {Ultra, 0, OtherAssist, Younger}, {Yellow, 0, 0, 0}}));
}

TEST_F(Decks, ImpatientTapsSaveOnceAndLeaveOnlyTheEditor) {
    Open(full);
    Touch("Party1/Middle/Main");
    const auto cells = Cells<CardThumbnail>();
    // The cell is looked up once, as the taps below follow one another without a pause for a new
    // search. Yellow must be in the list, because the result of find is used unchecked.
    const engine::Ref<engine::Node> yellow =
        (*std::ranges::find(cells, Yellow, &CardThumbnail::CardId))->node;
    // These taps go on while the save is still under way, which is when a second save could start.
    // They stop once the party shows, so as not to open the editor again.
    for (int tap = 0; tap < 30 && !play::FindVisible("Party1"); ++tap)
        TapMiddle(*yellow);
    // Gives a late second request, or a second page closing, the time to show up.
    play.Linger(1);
    EXPECT_EQ(play.server.Count(Save), 1);
    EXPECT_EQ(At<DeckSlot>("Party1/Middle/Main").GetId(), Yellow);
}

TEST_F(Decks, AFailedLoadLeavesTheWayBackAndTheNextVisitWorks) {
    Own(full);
    ExpectErrors("A0120");
    play.OpenHome();
    play.server.Break("GET /my/character_familiarities",
                      {.status = 400, .code = "A0120", .message = "だめです", .times = 1});
    Touch("Doors/Deck");
    play.See("だめです");
    Dismiss("OK");
    // Without a loaded deck this button must open nothing. The way home still has to work, and as
    // the failure is set for one time, the next visit loads.
    Touch("Sheet/Auto");
    EXPECT_FALSE(play::FindVisible("Dialogs/Shade"));
    Touch("Doors/Home");
    play.Scene("HomeScene");
    Touch("Doors/Deck");
    play.Until("Party1");
}

// A refusal would be a logged error.
TEST_F(AimlessEditing, NeverFormsAPartyThatTheServerRefuses) {
    // Starts with a helper in place, so the random edits meet all kinds of slots filled.
    Open({full[0], full[1], {Ultra, 0, 0, Younger}});
    for (int visit = 0; visit < 20; ++visit) {
        EditAnything();
        // The leader shown and the leader saved must agree after each visit. ASSERT stops at the
        // first mismatch, since later visits would build on it.
        ASSERT_EQ(At<DeckSlot>("Party1/Middle/Main").GetId(), Saved().front().front()) << visit;
    }
    // Keeps the test from passing by merely backing out of the editor.
    EXPECT_GT(play.server.Count(Save), 5);
}

TEST_F(Decks, AreCopiedPastedAndReset) {
    Open(full);
    ExpectErrors("A0120");
    play.Press("ペースト");
    // Pasting with nothing copied, and copying itself, must send nothing, as the count below
    // shows.
    Dismiss("ペーストする");  // nothing was copied
    play.Press("コピー");
    Dismiss("とじる");
    EXPECT_EQ(play.server.Count(Save), 0);

    Touch("Decks/Next");
    // The first paste is refused and must not claim success; the second, with the same copied
    // party, goes through.
    play.server.Break("PUT /my/decks/2", {.status = 400, .code = "A0120", .message = "だめです", .times = 1});
    play.Press("ペースト");
    play.Press("ペーストする");
    play.See("だめです");
    Dismiss("OK");
    EXPECT_FALSE(play::Sees("ペーストしました"));
    play.Press("ペースト");
    play.Press("ペーストする");
    play.See("ペーストしました");
    Dismiss("とじる");
    // Saved counts decks from 0, the client from 1, so Saved(1) is the deck that LastBattleDeck
    // calls 2.
    EXPECT_EQ(Saved(1), full);
    EXPECT_EQ(UserManager::Cache().LastBattleDeck, 2);

    play.Press("リセット");
    play.Press("リセットする");
    play.Until([] { return !DataStore::DeckData()->at(2)->cards[1]->user_card_id; });
    // A reset keeps the leader card alone, without supporter, assist or charm. Deck 1, from which
    // the party was copied, is not affected.
    EXPECT_EQ(Saved(1), (Party{{Red, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}}));
    EXPECT_EQ(Saved(0), full);
}

TEST_F(Decks, AChangeWhoseReplyCannotBeReadIsShown) {
    Open(full);
    Touch("Decks/Next");
    // The server carries out the change and then answers with something unreadable, so client and
    // server would differ if the client simply gave up.
    play.server.Break("PUT /my/decks/2", {.times = 1, .afterwards = true, .reply = "[1]"});
    for (const char* words : {"おまかせ編成", "青属性", "OK", "OK"})
        Dismiss(words);
    const Party formed = Saved(1);
    EXPECT_EQ(At<DeckSlot>("Party2/Middle/Main").GetId(), formed[0][0]);
    // A further edit is saved from the client's copy. That the second pair comes back as formed
    // shows the copy matched the server's.
    Touch("Party2/Middle/Assist/Slot");
    ChooseCard(OtherAssist);
    Dismiss("決定");
    EXPECT_EQ(Saved(1)[0][2], OtherAssist);
    EXPECT_EQ(Saved(1)[1], formed[1]);
}

TEST_F(Decks, ANewNameCountsOnlyOnceTheServerHasIt) {
    Open(full);
    ExpectErrors("A0120");
    Touch("Parties/Sheet/Rename");
    auto& field = At<engine::InputField>("ReNameBox/input");
    EXPECT_EQ(field.GetText(), "パーティ1");
    field.SetText("");
    EXPECT_FALSE(At<engine::Button>("ReNameBox/ok").interactable);
    // The tag belongs to the name and must reach the label as typed.
    field.SetText("<b>夜ふかし");

    // The party changes while the box is open. The last check shows that renaming sends the
    // renewed pairs and does not bring the old assist back.
    OnServer([](server::Player& player) { player.Part<server::Decks>().all[0].pairs[0].assist = 0; });
    RunOn(Renew(PlayerList::Decks));  // the party was changed on another device
    play.UntilCalm();
    const Party changed = Saved();

    // The delay keeps the first request open while the button is tapped again, and the count of 1
    // shows that the second tap sent nothing.
    play.server.Break(Save, {.delay = 1, .status = 400, .code = "A0120", .message = "だめです", .times = 1});
    play.Tap("ReNameBox/ok");
    TapMiddle(*play::FindVisible("ReNameBox/ok"));
    play.See("だめです");
    EXPECT_EQ(play.server.Count(Save), 1);
    EXPECT_EQ(DataStore::DeckData()->at(1)->name, "パーティ1");
    Dismiss("OK");
    play.Press("変更する");
    play.UntilGone("ReNameBox");
    EXPECT_EQ(At<engine::Text>("Parties/Sheet/Rename/Label").text, "<b>夜ふかし");
    EXPECT_EQ(Saved(), changed);
}

TEST_F(Decks, TheFavouriteIsAPageAndASecondTapClearsIt) {
    Open(full);
    Touch("Decks/Next");
    play.Press("お気に入り");
    Dismiss("閉じる");
    // The page counts from 0, so the second deck is stored as 1.
    EXPECT_EQ(UserManager::Cache().FavoriteDeckIndex, 1);
    play.Press("お気に入り");
    EXPECT_FALSE(UserManager::Cache().FavoriteDeckIndex);
    EXPECT_FALSE(UserSetting::LoadPref().FavoriteDeckIndex) << "nor is it back tomorrow";
}

TEST_F(Decks, AStageWithALimitMarksPairsAndNarrowsTheLists) {
    Own({{Red, 0, 0, 0}, {Yellow, Violet, 0, 0}, {Green, 0, Assist, 0}});
    play.OpenHome();
    const StageData stage{.master_id = 9010123, .clientEventFlag = true};  // for characters 1 to 5, and 15
    // The stage has to be chosen before the scene is loaded; its limit id is then handed to the
    // scene.
    SortieRecord::Choose(stage);
    N7::Scene::SceneTransfer::LoadSceneAdditive(
        N7::Scene::ScenePathList::CardDeck, {},
        MasterDataStore::GetLimitID(stage.MasterData()->battle_limit_table_id));
    play.Until("Party1/Left/Forbidden");
    EXPECT_FALSE(play::FindVisible("Party1/Middle/Forbidden"));
    EXPECT_FALSE(play::FindVisible("Party1/Right/Forbidden")) << "only the leader's assist comes along";
    play.UntilCalm();
    Touch("Party1/Right/Main");
    // Nine main cards are owned and seven of them belong to characters the stage admits.
    play.Expect("MainCards/Menu/Count", "7/9");
    Dismiss("戻る");
    Touch("Party1/Middle/Assist/Slot");
    play.See("表示できるものがありません");  // beside the entry that removes
}

TEST_F(Decks, AFriendsPairTakesTapsButOpensNothingWhenHeld) {
    Open(full);
    auto& view = Make<DeckPairView>("Deck/FriendPairView");
    view.SetData(FriendPropertyData{.id = 77, .leader_card = DataStore::DeckData()->at(1)->cards[0]});
    // Holds must report nothing and taps the friend's id, so after two holds and one tap exactly
    // one 77 is expected.
    Ids told;
    view.AsDeckButtonObservable().Subscribe(&view, [&](int64_t id) { told.push_back(id); });
    play.Hold("FriendPairView/Main", 1.2);
    play.Hold("FriendPairView/Charm1", 1.2);
    EXPECT_FALSE(play::FindVisible("Dialogs/Shade"));
    play.Tap("FriendPairView/Main");
    EXPECT_EQ(told, Ids{77});
    EXPECT_FALSE(view.GetData(0).user_card_id);
}

TEST_F(Decks, ViewsKnowWhenTheyChangedAndStripsWhatWasPicked) {
    Open(full);
    auto& view = At<DeckPairView>("Party1/Middle");
    // Handing a view the data it already shows is no change; a different charm is, and marks it
    // dirty.
    EXPECT_FALSE(view.UpdateData(view.GetData(1)));
    view.ChangeSelectedCardData(RedShell, DeckConstants::ACC_2);
    EXPECT_TRUE(view.IsDirty());
    play.Expect("Party1/Middle/Sp/Value", "6/10");

    auto& tabs = Make<SupportTabControl>("Deck/PairTabs");
    // The tabs take pairs in the given order and open at the one whose id is passed, here the
    // second, index 1. The tabs' names count from 1, so "1" below leads back to Yellow.
    tabs.SetupControl({At<DeckPairView>("Party1/Left").GetData(1), view.GetData(1)}, view.SetId());
    EXPECT_EQ(tabs.TabIndex(), 1);
    Touch("PairTabs/1/Touch");
    EXPECT_EQ(tabs.GetCardData().user_card_id, Yellow);

    auto& strip = Make<DeckPairSmallView>("Deck/PairStrip");
    strip.SetData(*DataStore::DeckData()->at(1)->cards[0]);
    // The strip changes whichever thumbnail was tapped last, so the tap has to come before the
    // change.
    Touch("PairStrip/Supporter/CardThumbnail(Clone)");
    strip.ChangeSelectedCardData(DataStore::GetCardData(Blue));
    EXPECT_EQ(At<CardThumbnail>("PairStrip/Supporter/CardThumbnail(Clone)").CardId, Blue);

    // The page is not open, so inactive nodes have to be searched as well.
    auto& editor = *play::FindVisible("Pages")->GetAllInChildren<SelectPairPage>(true).front();
    auto& picked = At<CardThumbnail>("PairStrip/Supporter/CardThumbnail(Clone)");
    Touch("PairStrip/Supporter/CardThumbnail(Clone)");
    editor.OnSelectPair(&strip);
    // Selecting the same strip twice keeps it selected and dimmed; another strip releases it.
    // Cards differ: a second call with the same card clears the choice.
    editor.OnSelectPair(&strip);
    EXPECT_FLOAT_EQ(picked.mainImage->color.a, 0.5f);
    // The new strip has the same name as the first, which is why `picked` was looked up before.
    editor.OnSelectPair(&Make<DeckPairSmallView>("Deck/PairStrip"));
    EXPECT_FLOAT_EQ(picked.mainImage->color.a, 1);
    editor.OnSelectCard(&picked, {});
    EXPECT_EQ(editor.SelectedCard().card.get(), &picked);
    editor.OnSelectCard(&picked, {});
    EXPECT_FALSE(editor.SelectedCard().card);
}

TEST_F(Decks, TwoQuickTapsOnAPairChangeNothing) {
    Open(full);
    // Taken once, because the second tap must hit the same spot even if the editor has opened
    // there by then.
    const auto point = play::MiddleOf(*play::FindVisible("Party1/Right/Main"));
    for (const double pause : {0.1, 0.4}) {
        play.Tap(point.x, engine::Screen::Size().y - point.y);
        play.Wait(pause);
        play.Tap(point.x, engine::Screen::Size().y - point.y);
        play.UntilCalm();
        EXPECT_EQ(play.server.Count(Save), 0);
        // Needs the editor to be open, so the second tap must neither close it nor pick a card.
        Dismiss("戻る");
    }
}

TEST_F(Decks, ATuteeSetsOneSupporterWithoutTheServer) {
    Open({{Red, Yellow, 0, 0}, {Green, 0, 0, 0}, {Scarlet, 0, 0, 0}});
    Touch("Doors/Home");
    play.Scene("HomeScene");
    // Counted after the normal visit, so that the tutorial's own requests can be told apart.
    const int asked = play.server.Count("GET /my/decks");
    play.server.Break("GET /my/tutorial_progress", {.reply = R"({"tutee":true,"progress":810})"});
    play.server.Break("PUT /my/tutorial_progress", {.reply = R"({"tutee":true,"progress":900})"});
    TutorialRootController::Instance()->ProcessGetState([](auto&) {}, {}, {});
    play.Until([] { return TutorialRootController::Tutee(); });
    TutorialRootController::Instance()->MoveTo(TutorialState::Deck);

    // He reads what he is told, and presses what is pointed at.
    const auto told = []() -> const engine::Node* {
        // An open lesson page comes first, then the button pointed at. Null means nothing can be
        // tapped yet, and the loop below just lets time pass.
        if (const auto* page = play::FindVisible("Lesson/Close"); page && play::IsReachable(*page))
            return page;
        const auto* area = play::FindVisible("Pointed");
        const auto* button = area && !area->Children().empty() ? area->Children().front() : nullptr;
        return button && play::IsReachable(*button) ? button : nullptr;
    };
    // The bound turns a stuck tutorial into a failed check instead of an endless loop.
    for (int i = 0; i < 100 && TutorialRootController::CurrentState() != TutorialState::SupportSetting; ++i) {
        if (const auto* node = told())
            TapMiddle(*node);
        play.Linger(0.4);
    }
    EXPECT_EQ(TutorialRootController::CurrentState(), TutorialState::SupportSetting);
    play.UntilCalm();
    EXPECT_NE(At<DeckSlot>("Party1/Middle/Supporter").GetId(), 0);
    EXPECT_EQ(play.server.Count("GET /my/decks"), asked);
    EXPECT_EQ(play.server.Count(Save), 0);
}
