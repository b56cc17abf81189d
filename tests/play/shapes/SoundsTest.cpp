/*
 * Listens to the sounds that the game starts and stops while it is played. One test walks through
 * story, lessons and deck and checks that no voice begins before the last one has ended. The other
 * taps single controls and checks that each makes a sound, but none twice. Both read the list of
 * events that the ear has gathered.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/base/Strings.h"
#include "server/Items.h"
#include "server/quests/Progress.h"
#include "tests/play/Ear.h"
#include "tests/play/Home.h"

// What all screens promise to the ear.

using server::ItemCategory;

namespace {

class Sounds : public testing::Test {
protected:
    Sounds() {
        play.server.Change([](server::Game& game) {
            server::Call call = server::Call::For(game, game.players.begin()->second);
            call.player->money = 100'000;
            // The walk below taps Stage20203, and the coins and items given next pay for its two
            // lessons.
            call.player->Part<server::Progress>().Reach(20203);
            server::Give(call, {{ItemCategory::BraveCoin, 0, 5000}, {ItemCategory::EvolutionItem, 10610, 9}});
        });
        play.OpenHome();
    }
    // Of all effects that have begun; two cues are the same click.
    std::vector<std::string> Clicks() const {
        std::vector<std::string> clicks;
        for (const std::string& event : ear.heard)
            if (event.starts_with("SE/") && event.ends_with("/start"))
                clicks.push_back(engine::Replaced(event, "common_button", "014"));
        return clicks;
    }

    SettledPlay play;
    // Declared after the play, yet made before the constructor's body runs, so it already hears
    // home being opened.
    Ear ear;
};

}  // namespace

TEST_F(Sounds, NobodySpeaksAcrossSomebodyElse) {
    const std::string steps = R"(tap Doors/Story
        tap Chapter1
        until Signboard
        key back
        tap Chapter2
        until Signboard
        tap Brave
        tap Lesson101/Learn
        tap Submit
        tap Result/close
        tap Lesson101/Learn
        tap Submit
        tap Result/close
        tap Sheet/Close
        tap Stage20203
        press 準備する
        tap Supporter1
        tap Formation
        tap Party1/Left/Main
        see メインカード変更
        calm
        tap Thumbnail(Clone):#4
        server "PUT /my/decks/1"
        key back
        tap Sheet/Attack)";
    // One step per line, handed over with its indentation.
    for (const std::string& step : engine::SplitAt(steps, '\n'))
        play.Run(step);
    play.UntilCalm();
    std::string speaking;
    int voices = 0;
    for (const std::string& event : ear.heard)
        if (event.starts_with("VOICE/")) {
            const std::string cue = event.substr(0, event.rfind('/'));
            const bool begins = event.ends_with("/start");
            // A start needs silence, and an end must belong to the voice that is speaking. For
            // "VOICE/a/start" the cue is "VOICE/a". If "VOICE/b/start" follows directly, it fails
            // because a still speaks.
            EXPECT_EQ(speaking, begins ? "" : cue) << event;
            speaking = begins ? cue : "";
            voices += begins;
        }
    // Without this a walk in which nobody speaks would pass.
    EXPECT_GE(voices, 6);
}

TEST_F(Sounds, ATapClicksOnce) {
    // The steps that lead there, and then the one tap that is listened to.
    const std::pair<std::vector<const char*>, const char*> cases[] = {
        {{"tap Doors/Card"}, "tap Entries/Deck"},
        {{"tap Doors/Card", "tap Entries/Item"}, "tap Tabs/Noodles"},
        {{"tap Doors/Card", "tap Entries/Item", "tap Tabs/Noodles"}, "tap Counter/Pay"},
        {{"tap Doors/Story", "tap Brave"}, "tap Title/Back"},
        {{"tap Doors/Story", "tap Chapter1", "tap Stage10101", "press 準備する", "tap Supporter1"},
         "tap Party1/Left/Top/Main"},
        {{"tap Doors/Presents"}, "press 受け取る"},
    };
    for (const auto& [way, tap] : cases) {
        play.Open("HomeScene");
        for (const char* step : way) {
            play.UntilCalm();
            play.Run(step);
        }
        play.UntilCalm();
        // Only after calm, so that the sounds of the way don't count for the tap.
        ear.heard.clear();
        play.Run(tap);
        play.Wait(0.1);
        const std::vector<std::string> clicks = Clicks();
        const std::set<std::string> different(clicks.begin(), clicks.end());
        EXPECT_FALSE(clicks.empty()) << tap;
        // Several different effects are fine, the same one twice is not: two equal names make a
        // set of one.
        EXPECT_EQ(clicks.size(), different.size()) << tap << ": " << testing::PrintToString(clicks);
    }
}
