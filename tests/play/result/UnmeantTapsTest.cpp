/*
 * Taps hastily around every button in a table of things that cost something, and checks that no
 * changing call reaches the server until the question is answered on purpose. PlacesOf opens a
 * till's question once to measure where hurried taps would fall; Try then makes those taps, and at
 * last pays with a double tap that must count once. The watch set up in the constructor feeds the
 * counters that Try reads. Every test runs on several screen sizes, since the layout decides which
 * buttons lie under an answer.
 */
#include <atomic>

#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "server/Items.h"
#include "server/account/Beginning.h"
#include "server/quests/Advance.h"
#include "tests/play/result/Fixture.h"
#include "ui/bars/FooterButton.h"

using enum server::ItemCategory;
using engine::Node;
using engine::Rect;
using engine::Vec2;

namespace {

// Where something is paid, sold, used up or given up behind a question.
struct Till {
    const char* name;
    std::vector<std::string> way;  // steps of a script, from home
    std::string asks, pays;        // the button that opens the question, and its answer
    // A script step for rows that need a choice before the question can open, as a meal does with
    // "tap Most".
    std::string again = "calm";    // before each opening
    std::string close = "key back";
};

// The rows run in this order for one and the same player, so a row may build on an earlier one:
// the errand that is hastened is the one started just before.
const Till tills[] = {
    {"a snack", {"tap Values/Stamina"}, "StaminaItemDialog/Use", "GenericMsgBoxOkCancel/ok"},
    {"a ware", {"tap Doors/Shop", "tap ItemTab"}, "Product301", "BuyAll"},
    {"a card", {"tap Doors/Shop"}, "Product102", "BuyAll"},
    {"a package", {"tap Doors/Shop", "tap PackageTab"}, "Product2", "BuyOne"},
    {"room in the box", {"tap Doors/Shop", "tap ServiceTab"}, "Menu/Capacity", "Ask/Buy"},
    {"an exchange", {"tap Doors/Exchange"}, "Product(Clone):#1", "ExchangeBoothDialog/ok"},
    {"a draw", {"tap Doors/Gacha"}, "Body/Buttons/PlayButton(Clone)", "GenericMsgBoxOkCancel/ok"},
    {"a lesson", {"tap Doors/Story", "tap Brave"}, "Lesson101/Learn", "Ask/Submit"},
    {"a meal",
     {"tap Doors/Card", "tap Entries/Enhancement", "tap Thumbnail(Clone):#3", "tap Original(Clone):#0"},
     "Submit",
     "ConfirmEnhancement/ok",
     "tap Most"},
    {"an evolution",
     {"tap Doors/Card", "tap Entries/Evolution", "press MAX"},
     "ConfirmEvolutionStatus/success",
     "ConfirmEvolutionItem/ok"},
    {"a charm",
     {"tap Doors/Card", "tap Entries/Accessory"},
     "Thumbnail(Clone):#0",
     "AccessoryDetailView/Submit"},
    {"a sale",
     {"tap Doors/Card", "tap Entries/Item", "tap Tabs/Noodles"},
     "Noodles(Clone):#0/Act",
     "ItemSaleDialog/ok"},
    {"a ticket",
     {"tap Doors/Story", "tap Chapter1", "tap Stage10101", "press 委任状を使う"},
     "Sheet/Attack",
     "AutoPlayTicketDialog/ok"},
    {"an errand",
     {"press 部活動", "press 依頼を選ぶ", "press 選ぶ"},
     "Thumbnail(Clone):#1",
     "Start/Board/Go",
     "tap Thumbnail(Clone):#0"},
    {"an errand's end", {"press 部活動", "press ようすを見る"}, "Progress/Hasten", "QuickFinishConfirm/ok"},
    {"a full bar of stamina", {"tap Doors/Shop", "tap ServiceTab"}, "Menu/Refill", "Ask/Buy"},
    {"a sortie",
     {"tap Doors/Story", "tap Chapter1", "tap Stage10101", "press 準備する", "tap Supporter1"},
     "Sheet/Attack",
     "GenericMsgBoxOkCancel/ok"},
};

class UnmeantTaps : public ResultScreens, public testing::WithParamInterface<Vec2> {
protected:
    UnmeantTaps() {
        // The parameter is the screen's size. It is set before any scene opens, so that each is
        // laid out for it.
        engine::Screen::Resize(static_cast<int>(GetParam().x), static_cast<int>(GetParam().y));
        UserManager::Cache().AlreadyShowClubWorking = true;
        AtServer([](server::Call& call) {
            // Plenty of everything, because each row really pays once in the end and the next must
            // still be able to.
            for (const auto kind : {GameCoinPoint, BillingPoint, ExchangePoint, BraveCoin})
                server::Give(call, {kind, 0, 100'000});
            for (const auto kind : {EnhancementItem, StaminaItem, ClubWoirkingOrder, AutoClearTicket})
                for (int64_t id = 1; id <= 2; ++id)
                    server::Give(call, {kind, id, 9});
            // They fill their lists: a question lies over the others.
            for (const int64_t noodles : {3, 4, 11, 12})
                server::Give(call, {EnhancementItem, noodles, 9});
            for (const auto& charm : N7::Data::MasterDataStore::AllAccessories())
                server::Give(call, {Accessory, charm->id, 9});
            for (const auto& card : N7::Data::MasterDataStore::AllCards())
                if (call.player->cards.size() < 30)
                    server::Give(call, {Card, card->id});
            for (const auto& stone : N7::Data::MasterDataStore::GetEvolutionItemData())
                server::Give(call, {EvolutionItem, stone->id, 99});
            auto& card = call.player->cards.at(2);
            card = server::MakeCard(card.id, card.master_id, card.MasterData()->max_level);
            server::Advance(call, 10101, server::Progress::MostStars);
        });
        play.server.Watch([this](const server::Moment& moment) {
            // A call passes through several moments, so only its arrival counts. A GET pays
            // nothing and is left out.
            if (moment.stage != server::Moment::Arrived || moment.kind.starts_with("GET"))
                return;
            ++changes;
            // exchange hands back the kind before this one: the calls A, A, B, B, B give 1 + 2 = 3
            // repeats. Try does not clear latest, so a till's first change is also compared with
            // the last one before it.
            repeats += std::exchange(latest, moment.kind) == moment.kind;
        });
    }

    // Opens the question where that lies nearest to its answer, and taps on quickly: there, or on the answer.
    // Then opens it as usual, and taps on the button beside, or on a door that the question covers. At last
    // it pays, with two taps during one hiccup.
    void Try(const Till& till) {
        // Pauses run from the start of one tap to the start of the next, so the touch is taken off
        // the wait: 0.35 s leaves about 0.27 s.
        constexpr double touch = 5.0 / 60;  // so long it takes
        // Bound by position, so the order must stay that of the fields of Places; point is its
        // nearest.
        const auto [middle, point, beside, door, answer] = PlacesOf(till);
        changes = repeats = 0;
        // The first tap opens the question and the other times - 1 go to next. The last pause
        // gives a wrongly sent call time to arrive before changes is read, and Close puts the
        // screen back for the next attempt.
        const auto tapOn = [&](Vec2 first, Vec2 next, int times, double pause) {
            play.Run(till.again);
            TapAt(first);
            for (int tap = 1; tap < times; ++tap) {
                play.Wait(pause - touch);
                TapAt(next);
            }
            play.Wait(pause);
            EXPECT_EQ(changes, 0) << times << " taps, each after " << pause << " s";
            Close(till);
        };
        tapOn(point, point, 2, 0.7);
        tapOn(point, answer, 2, 0.35);
        for (const double pause : {0.35, 0.7})
            tapOn(middle, beside, 2, pause);
        tapOn(middle, door, 2, 0.7);
        // The server is slow while eight taps fall within 7 x 0.35 = 2.45 s. Mend has to come
        // before the real payment below.
        play.server.Break("", {.delay = 1});
        tapOn(point, point, 8, 0.35);
        play.server.Mend();

        play.Run(till.again);
        TapAt(point);
        // An answer that lies where the player has just tapped takes a tap later than one
        // elsewhere, so this waits 1.2 s there and 0.7 s otherwise. A shorter wait would lose the
        // payment.
        play.Wait((engine::EventSystem::IsSamePlace(point, answer) ? 1.2 : 0.7) - touch);
        for (int tap = 0; tap < 2; ++tap) {
            // Goes straight to the input, with no time passing between the two taps, so both are
            // there before the client can react to the first. These points need no flip, unlike
            // those in TapAt.
            engine::Input::Press(answer);
            engine::Input::Release(answer);
        }
        play.Until([&] { return changes > 0; });
        // Waiting for calm after the first change lets a second payment arrive, if there is one,
        // before repeats is read.
        play.UntilCalm();
        EXPECT_EQ(repeats, 0) << "it paid twice";
    }

private:
    // A point inside, by pixels; beside what is too narrow to have one.
    static Vec2 Nearest(const Node& node, Vec2 point) {
        constexpr float edge = 4;
        const Rect area = node.LocalRect();
        const Vec2 min = engine::LocalToScreen(node, area.min), max = engine::LocalToScreen(node, area.Max());
        // For a button from 100 to 200, a point at 300 becomes 196 and one at 50 becomes 104. For
        // one from 100 to 103 the result is 99, outside it, and PlacesOf then drops it. std::clamp
        // would not do, as it demands that the lower bound is not above the upper.
        return {std::min(std::max(point.x, min.x + edge), max.x - edge),
                std::min(std::max(point.y, min.y + edge), max.y - edge)};
    }
    struct Places {
        Vec2 middle;   // of the button that asks
        Vec2 nearest;  // to the answer: on that button, or on one that asks the same
        Vec2 beside;   // nearest to the answer on any other button of the list
        Vec2 door;     // the same on the footer, if the question covers it
        Vec2 answer;   // its middle
    };
    Places PlacesOf(const Till& till) {
        play.Run(till.again);
        play.Run("tap " + till.asks);
        play.UntilReachable(till.pays);
        play.UntilCalm();
        const Vec2 answer = play::MiddleOf(*play::FindVisible(till.pays));
        const Node* const home = play::FindVisible("Footer/Window/Doors/Home");
        // A home door that is visible but out of reach lies under the question, so a hasty tap
        // could fall on it.
        const bool coversDoors = home && !play::IsReachable(*home);
        Close(till);
        // Looked up after closing, when the list can be reached again and ControlAt no longer
        // meets the question.
        const Node& button = *play::FindVisible(till.asks);
        // beside and door start at their default point, and stay there if no button qualifies or
        // none lies nearer to the answer.
        Places places{play::MiddleOf(button), Nearest(button, answer), {}, {}, answer};
        const auto approach = [&](Vec2& best, Vec2 point) {
            if ((point - answer).Length() < (best - answer).Length())
                best = point;
        };
        for (const auto& [other, texts] : play::ControlsInSight()) {
            const Vec2 point = Nearest(*other, answer);
            const bool isBeside = other->Parent() == button.Parent(), isAlike = other->name == button.name;
            // Leaves out the button itself, and each one that something else covers at the very
            // point that would be tapped.
            if (other == &button || engine::EventSystem::ControlAt(point) != other)
                continue;
            // A sibling of the same name asks the same question, so it may serve to open it nearer
            // to the answer. It also counts as a button beside.
            if (isBeside && isAlike)
                approach(places.nearest, point);
            if (isBeside || isAlike)
                approach(places.beside, point);
            if (coversDoors && other->Get<FooterButton>())
                approach(places.door, point);
        }
        return places;
    }
    void Close(const Till& till) {
        play.UntilCalm();
        // What counts is that the asking button can be reached again, not that the question is
        // gone: closing may take more than one step.
        const auto isClosed = [&] {
            const Node* const button = play::FindVisible(till.asks);
            return button && play::IsReachable(*button);
        };
        play.Repeat([&] { play.Run(till.close); }, isClosed, 10);
        play.UntilCalm();
    }
    void TapAt(Vec2 point) { play.Tap(point.x, engine::Screen::Size().y - point.y); }

    std::atomic<int> changes = 0, repeats = 0;  // calls, and those that came twice in a row
    std::string latest;
};

}  // namespace

TEST_P(UnmeantTaps, PayNothing) {
    for (const Till& till : tills) {
        SCOPED_TRACE(till.name);
        try {
            // Set anew for each row, so none depends on the stamina that the rows before have
            // left.
            AtServer([](server::Call& call) { call.player->stamina = {15, call.now}; });
            play.OpenHome();
            for (const std::string& step : till.way)
                play.Run(step);
            play.UntilCalm();
            Try(till);
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what() << '\n' << play.Controls();
        }
    }
}

TEST_P(UnmeantTaps, NeitherContinueNorEndABattle) {
    Fight(FirstStage);
    AwaitBattle();
    play.Back();
    // The way is empty because Try never walks it: the test itself has to bring the player to the
    // button. The payment at the end gives up this battle, so the next till needs a new one.
    Try({"a retreat", {}, "StageDetailBoard/Buttons/cancel", "GenericMsgBoxOkCancel/ok"});
    Fight(FirstStage);
    AwaitBattle();
    // Brings on the defeat, and with it the offer to continue, without playing the battle out.
    Battle::BattleMainSceneController::GameController()->GlobalState->KikiHp = 0;
    play.Until("Ways/Continue");
    Try({"a continue", {}, "Ways/Continue", "Question/Box/Pay", "calm", "press やめる"});
}

// Wide, upright and nearly square screens, which move the answers over different buttons.
INSTANTIATE_TEST_SUITE_P(Screens, UnmeantTaps,
                         testing::Values(Vec2{1600, 1080}, Vec2{1334, 750}, Vec2{2400, 1080},
                                         Vec2{1080, 1920}, Vec2{960, 1080}, Vec2{1280, 1024}));
