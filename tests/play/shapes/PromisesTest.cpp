/*
 * Compares what a screen promises before a payment with what the server then does. For each offer
 * the player gets a little less than the price, exactly the price or a little more, and the
 * button, the red numbers and the server's verdict must all agree. The refill tests read the
 * promised stamina from the dialog, pay, and look up the result on the server. Possessions are set
 * on the server before home is opened, so that the client loads them.
 */
#include <gtest/gtest.h>

#include "data/api/Ask.h"
#include "data/api/Shop.h"
#include "data/player/UserManager.h"
#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "features/common/CardThumbnail.h"
#include "features/exchange/ExchangeBoothDialog.h"
#include "features/quests/dialogs/WeekdayStamina.h"
#include "features/shop/ConfirmUseUdon.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "server/Items.h"
#include "tests/play/Home.h"
#include "ui/bars/HeaderManager.h"

// What a screen says before something is paid, held against what the server then does.

using engine::Node;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using play::FindVisible;
using server::Item;
using server::ItemCategory;
using server::Player;

namespace {

struct Promises : testing::Test {
    void Change(const std::function<void(server::Call&)>& change) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            change(call);
        });
    }
    // Leaves the player as he was.
    bool Accepts(const std::string& name, const std::string& body) {
        bool accepted = true;
        Change([&](server::Call& call) {
            // A full copy, because the call is really carried out and may spend things. Putting it
            // back lets a test ask the server without any effect on what follows.
            const Player before = *call.player;
            call.name = name;
            call.body = body;
            try {
                // Runs the server's own handler directly, without the client. Find also fills in
                // the ids that the path contains. Only a refusal counts as a no; another exception
                // fails the test.
                server::Calls::Find(name, call.ids)->answer(call);
            } catch (const server::Refusal&) {
                accepted = false;
            }
            *call.player = before;
        });
        return accepted;
    }

    SettledPlay play;
};

// --- Prices

struct Offer {
    // Also the name of the test, so it has to be unique and made of letters and digits.
    std::string name;
    // Several kinds can be due at once, and the test varies them one at a time.
    std::vector<Item> price;
    std::function<void(Play&)> open;  // from home
    std::string button;  // what is paid with; hidden, disabled or not there when that is too little
    // Must describe the same purchase as the button, or screen and server would be asked about
    // different things.
    std::string call, body;
    std::string counts = {};  // where a number that would fall below zero is red
};
void PrintTo(const Offer& offer, std::ostream* out) {
    *out << offer.name;
}

void TapIfPossible(Play& play, const std::string& path) {
    play.Until(path);
    play.UntilCalm();
    // A button that can't be pressed is left alone. The page behind it then never opens, and the
    // test finds no button there, which is the expected result when something is missing.
    if (FindVisible(path)->Get<engine::Button>()->interactable)
        play.Tap(path);
    play.UntilCalm();
}

const Offer offers[] = {
    {"Exchange",
     {{ItemCategory::ExchangePoint, 0, 300}},
     [](Play& play) {
         play.Run("tap Doors/Exchange");
         play.Press("朝つゆの薬草");
     },
     "ExchangeBoothDialog/ok",
     "POST /exchange_booths/101/exchange_item/103/exchange",
     R"({"exchange_booth_id":101,"exchange_booth_item_id":103,"count":1,"before_count":0})",
     "ExchangeBoothDialog"},
    {"Charm",
     {{ItemCategory::Accessory, 1, 2}, Item::Coins(200)},
     [](Play& play) {
         play.Run("tap Doors/Card");
         play.Run("tap Entries/Accessory");
         play.Until("Page/Charms");
         play.UntilCalm();
         play.Tap(180, 320);
     },
     "AccessoryDetailView/Buttons/Submit",
     "PUT /my/accessories/1",
     R"({"accessory":{"level":2}})"},
    {"Evolution",
     {{ItemCategory::EvolutionItem, 10110, 5}, Item::Coins(4000)},
     [](Play& play) {
         SceneTransfer::LoadSceneAdditive(ScenePathList::CardEvolution);
         play.UntilCalm();
         // Looks for the card with number 1, which Own hands out and the call below names. The
         // order of the grid doesn't matter this way.
         for (const auto* cell : FindVisible("Cards/Grid")->GetAllInChildren<CardThumbnail>())
             if (cell->CardId == 1) {
                 const engine::Vec2 middle = play::MiddleOf(*cell->node);
                 return play.Tap(middle.x, 1080 - middle.y);
             }
     },
     "ConfirmEvolutionStatus/success",
     "PUT /my/cards/1/evolution",
     R"({"card":{"evolution_level":2}})",
     "ConfirmEvolutionStatus"},
    {"Lesson",
     {{ItemCategory::BraveCoin, 0, 100}, {ItemCategory::EvolutionItem, 10610, 1}},
     [](Play& play) {
         SceneTransfer::LoadSceneAdditive(ScenePathList::BraveSystem, {}, {}, false, true);
         TapIfPossible(play, "Lesson101/Learn");
     },
     "Submit",
     "PUT /my/brave_system/components/101",
     R"({"component":{"current_level":1}})"},
    {"Shop",
     {Item::Coins(5000)},
     [](Play& play) {
         HeaderManager::ShowShop("");
         play.Run("tap Product102");
     },
     "Buttons/BuyOne",
     "POST /shops/cards-{period}/products/102/transactions",
     R"({"transaction":{"purchase_count":1}})"},
};

struct Prices : Promises, testing::WithParamInterface<Offer> {
    // A grown card, a charm, and nothing but these things.
    void Own(const std::vector<Item>& items) {
        Change([&](server::Call& call) {
            Player& player = *call.player;
            // Everything that can pay is emptied first, so that nothing from the start of the game
            // makes up for a missing piece.
            player.items.clear();
            player.money = player.braveCoin = player.exchangePoint = 0;
            player.accessories.clear();
            // Charm and card both get the number 1, as the calls of the offers name
            // /my/accessories/1 and /my/cards/1.
            player.accessories[1] = N7::Data::AccessoryData(1, 1);
            player.cards[1] = N7::Data::CardData(1, 100010, 15);
            // Comes last, or the clearing above would take the price away again.
            server::Give(call, items);
        });
    }
    // The shop's id depends on the period, so the server is asked for its list and the first
    // shop's id is put in. Calls without the placeholder come back unchanged.
    std::string CallOf(const Offer& offer) {
        std::string shop;
        Change([&](server::Call& call) {
            std::vector<std::string> none;
            const auto reply = server::Calls::Find("GET /shops", none)->answer(call);
            shop = engine::FromJson<N7::Entities::ShopEntity>(reply.json).shops.at(0).id;
        });
        return engine::Replaced(offer.call, "cards-{period}", shop);
    }
    // A button that isn't there counts like a disabled one.
    static bool CanPress(const std::string& path) {
        const Node* const button = FindVisible(path);
        return button && button->Get<engine::Button>()->interactable;
    }
    static bool Warns(const std::string& path) {
        // Only texts made of digits, commas and minus signs are looked at, so a red heading
        // doesn't count. Red means more than twice the stronger of green and blue: (1, 0.3, 0.4)
        // passes with 1 > 0.8, white fails with 1 > 2.
        return std::ranges::any_of(FindVisible(path)->GetAllInChildren<engine::Text>(), [](const auto* text) {
            const bool isNumber = text->text.find_first_not_of("-,0123456789") == std::string::npos;
            return isNumber && !text->text.empty() &&
                   text->color.r > 2 * std::max(text->color.g, text->color.b);
        });
    }
};

// One of the price's kinds is too little, just enough and more than that, while the others are just enough.
TEST_P(Prices, CanBePaidOnTheScreenExactlyWhenTheServerTakesThem) {
    const Offer& offer = GetParam();
    // Two kinds make six rounds. For the charm, kind 1 with -1 means both items but only 199 of
    // the 200 coins.
    for (size_t kind = 0; kind < offer.price.size(); ++kind)
        for (const int more : {-1, 0, 1}) {
            std::vector<Item> owned = offer.price;
            owned[kind].quantity += more;
            Own(owned);
            // Opened anew in each round, after the possessions were set, so that the screen starts
            // from them.
            play.OpenHome();
            offer.open(play);
            play.UntilCalm();
            EXPECT_EQ(CanPress(offer.button), more >= 0) << "kind " << kind << ", " << more;
            if (!offer.counts.empty())
                EXPECT_EQ(Warns(offer.counts), more < 0) << "kind " << kind << ", " << more;
            // Asks the server about the same possessions that the screen was judged by. The button
            // is never tapped, so nothing has been spent.
            EXPECT_EQ(Accepts(CallOf(offer), offer.body), more >= 0) << "kind " << kind << ", " << more;
        }
}
INSTANTIATE_TEST_SUITE_P(All, Prices, testing::ValuesIn(offers),
                         [](const auto& offer) { return offer.param.name; });

// --- Refills

TEST_F(Promises, ARefillBringsWhatItsDialogTellsAndNobodyPaysForAFullOne) {
    int32_t most = 0;
    // The limit is asked from the player on the server and not written down here.
    Change([&](server::Call& call) { most = call.player->MaxStamina(); });
    // Empty, partly filled and full. Only the full one must not be refilled.
    for (const int32_t left : {0, 3, most}) {
        Change([&](server::Call& call) {
            // Counted from this moment, so that no points have grown back before the dialog opens.
            call.player->stamina = {left, call.now};
            call.player->billingPoint = 100;
        });
        play.OpenHome();
        HeaderManager::ShowShop(ScenePathList::AccountingItemOnly);
        play.Until("Ask/Buy");
        play.UntilCalm();
        const auto& dialog = *engine::Find<N7::Shop::ConfirmUseUdonRecoverStaminaView>();
        EXPECT_EQ(dialog.txtNumberBefore->text, std::to_string(left));
        // Copied before the tap, because the dialog may be gone afterwards.
        const std::string promised = dialog.txtNumberAfter->text;
        EXPECT_EQ(dialog.btnRecoverStamina->interactable, left < most);
        // Tapped even when the button is disabled, to see that a full player really keeps his 100
        // points. Otherwise 90 are left.
        play.Tap("Ask/Buy");
        play.UntilCalm();
        Change([&](server::Call& call) {
            EXPECT_EQ(std::to_string(call.player->StaminaAt(call.now)), promised) << left;
            EXPECT_EQ(call.player->billingPoint, left < most ? 90 : 100) << left;
        });
    }
}

TEST_F(Promises, ARefillForTheDaysQuestsDoesSoToo) {
    constexpr int32_t most = Player::weekdayStaminaLimit;
    for (const int32_t left : {0, 3, most}) {
        Change([&](server::Call& call) {
            call.player->weekdayStamina = {left, call.now};
            call.player->billingPoint = 100;
        });
        play.OpenHome();
        // Starts the refill directly, without a way through the quests.
        RunOn(RefillWeekdayStamina());
        play.Until("QuestStaminaRecoveryPopup");
        play.UntilCalm();
        const auto& dialog = *engine::Find<StaminaRecoveryDialog>();
        EXPECT_EQ(dialog.staminaBefore->text, std::to_string(left));
        const std::string promised = dialog.staminaAfter->text;
        const auto& yes = *FindVisible("QuestStaminaRecoveryPopup/ok")->Get<engine::Button>();
        EXPECT_EQ(yes.interactable, left < most);
        play.Tap("QuestStaminaRecoveryPopup/ok");
        play.UntilCalm();
        Change([&](server::Call& call) {
            // The player holds points and the moment they were counted, so the present value is
            // worked out from limit and pace before it is compared.
            const int32_t now =
                call.player->weekdayStamina.Points(most, Player::secondsPerWeekdayStamina, call.now);
            EXPECT_EQ(std::to_string(now), promised) << left;
            EXPECT_EQ(call.player->billingPoint, left < most ? 90 : 100) << left;
        });
    }
}

}  // namespace
