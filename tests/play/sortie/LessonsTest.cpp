/*
 * Learns lessons on their screen while calls fail, lag or come back garbled, and checks that each
 * price is taken once. The faults that strike after the booking matter most: the server has the
 * coins and the client cannot know it. Pressing Submit again then has to finish the lesson without
 * paying a second time, and the client's purse and items have to agree with the server's at the
 * end.
 */
#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "tests/play/sortie/Fixture.h"

using N7::Data::ItemCategory;
using server::Item;

struct Lessons : SortieScreens {
    // With what the first ones cost, beside these coins.
    void OpenLessons(int coins) {
        // The lessons learned here cost 100 coins each, so the amount decides how many can be
        // paid. The items are given before the screen opens, so that it finds them.
        AtServer([=](server::Call& call) {
            server::Give(call, {Item{ItemCategory::BraveCoin, 0, coins},
                                Item{ItemCategory::EvolutionItem, 10610, 5}, Item{ItemCategory::BraveSystem, 301}});
        });
        N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::BraveSystem, {}, {}, false, true);
        play.UntilReachable("Lesson301/Learn");
    }
};

TEST_F(Lessons, ALessonIsPaidOnceThoughItsReplyIsLost) {
    // Errors are part of this test, so they must not make it fail.
    ExpectErrors("");
    int32_t stamina = 0;
    AtServer([&](server::Call& call) { stamina = call.player->MaxStamina(); });
    OpenLessons(150);
    Tap("Lesson301/Learn");
    play.UntilReachable("Submit");
    play.Back();  // closes the dialog, and not the lessons below it
    play.UntilGone("Submit");
    Tap("Lesson301/Learn");
    play.UntilCalm();
    // The first try brings an empty reply that cannot be used; the second is booked but answered
    // with an error. The third has to succeed without a new payment.
    play.server.Break("PUT /my/brave_system/components/301", {.times = 1, .reply = "{}"});
    Tap("Submit");
    Tap("Shade/ok");
    play.server.Break("PUT /my/brave_system/components/301", {.status = 500, .times = 1, .afterwards = true});
    Tap("Submit");
    Tap("Shade/ok");
    Tap("Submit");
    play.See("レベルアップ！");
    play.UntilCalm();
    Tap("Result/close");
    // One price from 150 leaves 50, though Submit was pressed three times.
    play.Expect("Sheet/Purse", "50");
    // The next lesson costs more than the 50 that are left, so its button is shown but cannot be
    // pressed.
    EXPECT_FALSE(play::FindVisible("Lesson101/Learn")->Get<engine::Button>()->interactable);
    AtServer([&](server::Call& call) {
        EXPECT_EQ(call.player->braveCoin, 50);
        EXPECT_EQ(call.player->MaxStamina(), stamina + 4);
    });
    play.UntilReachable("Sheet/Close");
    play.Back();
    play.UntilGone("Lesson101");
}

TEST_F(Lessons, ALessonWaitsForItsItem) {
    // Enough coins but none of the items. The dialog still opens, and only its Submit is shut.
    AtServer([](server::Call& call) { server::Give(call, Item{ItemCategory::BraveCoin, 0, 150}); });
    N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::BraveSystem, {}, {}, false, true);
    play.UntilReachable("Lesson101/Learn");
    Tap("Lesson101/Learn");
    play.Until("Submit");
    EXPECT_FALSE(play::FindVisible("Submit")->Get<engine::Button>()->interactable);
}

// The first lesson raises the stamina, for which the header is read again.
TEST_F(Lessons, ALessonTakesItsPriceOnceAlsoWhenThePurseIsReadMeanwhile) {
    OpenLessons(300);
    // The header that is asked for after the first lesson arrives during the second one. By then
    // the server has booked that one too, while its reply is still on the way, so the purse that
    // is read can already lack both prices. Taking the second off again would show 0 instead of
    // 300 - 200 = 100.
    play.server.Break("GET /my/header", {.delay = 4, .times = 1});
    play.server.Break("PUT /my/brave_system/components/101", {.delay = 6, .times = 1, .afterwards = true});
    for (const char* lesson : {"Lesson301", "Lesson101"}) {
        play.UntilReachable(std::string(lesson) + "/Learn");
        Tap(std::string(lesson) + "/Learn");
        play.UntilReachable("Submit");
        Tap("Submit");
        play.UntilReachable("Result/close");
        Tap("Result/close");
        play.UntilGone("Result/close");
    }
    play.UntilCalm();
    play.Expect("Sheet/Purse", "100");
    EXPECT_TRUE(play::FindVisible("Lesson102/Learn")->Get<engine::Button>()->interactable);
}

TEST_F(Lessons, ALessonThatIsLearnedAgainAfterAGarbledReplyTakesItsPriceOnce) {
    ExpectErrors("");
    OpenLessons(150);
    Tap("Lesson301/Learn");
    // Booked, but the reply is a list where the client expects an object, so it cannot tell what
    // became of the lesson.
    play.server.Break("PUT /my/brave_system/components/301",
                      {.times = 1, .afterwards = true, .reply = "[1]"});
    play.UntilReachable("Submit");
    Tap("Submit");
    Tap("Shade/ok");
    play.UntilCalm();  // the purse is read again, without the price
    Tap("Submit");
    play.UntilReachable("Result/close");
    Tap("Result/close");
    play.UntilCalm();
    play.Expect("Sheet/Purse", "50");
    int64_t stones = 0;
    AtServer([&](server::Call& call) {
        stones = Held(*call.player, Item{ItemCategory::EvolutionItem, 10610});
    });
    // The price in items was taken at the first try. Subtracting it again after the second would
    // leave the client with fewer than the server has.
    EXPECT_EQ(N7::Data::DataStore::EvolutionItemData()->at(10610)->quantity, stones);
}

TEST_F(Lessons, ALostReplyIsRememberedForItsOwnLessonUntilThatIsLearned) {
    const auto learn = [&](const std::string& lesson) {
        play.UntilReachable(lesson + "/Learn");
        Tap((lesson + "/Learn").c_str());
        play.UntilReachable("Submit");
        Tap("Submit");
        play.UntilCalm();
    };
    // Ends with the dialog closed, so that the next lesson can be chosen from the list.
    const auto fail = [&](const server::Fault& fault) {
        play.server.Break("PUT /my/brave_system/components/301", fault);
        learn("Lesson301");
        Tap("Shade/ok");
        play.UntilCalm();
        play.Back();
        play.UntilGone("Submit");
    };
    const auto succeed = [&](const char* lesson) {
        learn(lesson);
        Tap("Result/close");
        play.UntilCalm();
    };
    ExpectErrors("");
    OpenLessons(400);
    // Lesson 301 is booked here without the client knowing. Neither the success of another lesson
    // nor a second failure, which books nothing, may make it forget that doubt.
    fail({.times = 1, .afterwards = true, .reply = "[1]"});
    succeed("Lesson101");
    fail({.status = 503, .times = 1});
    succeed("Lesson301");
    // Two lessons from 400 leave 200: 101 was paid when it was learned, and 301 already at its
    // first failure.
    play.Expect("Sheet/Purse", "200");
    int64_t stones = 0;
    AtServer([&](server::Call& call) {
        stones = Held(*call.player, Item{ItemCategory::EvolutionItem, 10610});
    });
    EXPECT_EQ(N7::Data::DataStore::EvolutionItemData()->at(10610)->quantity, stones);

    const int reads = play.server.Count("GET /my/evolution_items");
    // Were the list never read, the comparison below would hold without proving anything.
    ASSERT_GT(reads, 0);
    succeed("Lesson102");
    EXPECT_EQ(play.server.Count("GET /my/evolution_items"), reads) << "nothing is in doubt any more";
}
