/*
 * Plays the game at random, one seeded walk after another, while a few server replies come late,
 * and looks for error messages on the screen. Each step taps a control picked from the current
 * list or sometimes goes back, then waits a little. Nothing is asserted: a walk that meets an
 * error prints its seed, the delayed calls and the last taps, and saves a picture.
 */
#include <iostream>
#include <random>
#include <sstream>
#include <thread>

#include "engine/io/Http.h"
#include "play/Sight.h"
#include "tests/play/Home.h"

TEST(Explore, Held) {
    const char* reads[] = {"GET /my/header", "GET /my/cards", "GET /my/decks", "GET /my/accessories", "GET /my/club_working/orders",
        "GET /my/badge", "GET /banners", "GET /my/buffs", "GET /shops", "GET /billing_point_shop", "GET /my/enhancement_items",
        "GET /my/evolution_items", "GET /my/stamina_items/", "GET /my/auto_clear_tickets", "GET /cards/event_bonus_cards",
        "GET /cards/event_bonus_character_cards", "GET /cards/having_point_bonus", "GET /popups", "GET /my/character_familiarities",
        "GET /my/gifts", "GET /my/event_items", "GET /battle/continue/transactions/{id}", "GET /my/billing_point", "GET /my/missions",
        "GET /my/daily_missions", "GET /gachas", "GET /my/gacha_tickets", "GET /my/chapters", "GET /special/chapters", "GET /check_battle_tokens",
        "GET /exchange_booths", "GET /trade_booths", "GET /event_item_booths", "GET /user_card", "GET /articles", "GET /my/regulation_version",
        "GET /my/club_working/slots", "GET /my/brave_system/components", "GET /my/adventure_books", "GET /my/tutorial_progress", "GET /requirement_version"};
    // Both must be set. TO itself is left out: 3 and 5 play the seeds 3 and 4.
    const int from = std::atoi(std::getenv("FROM")), to = std::atoi(std::getenv("TO"));
    const bool shop = std::getenv("SHOP") != nullptr;
    for (int seed = from; seed < to; ++seed) {
        // All choices come from this one generator, so an added or dropped draw changes everything
        // a seed does after it.
        std::mt19937 dice(seed);
        SettledPlay play;
        std::string held;
        const auto hold = [&] {
            for (int i = 0; i < 3; ++i) {
                const char* call = reads[dice() % std::size(reads)];
                const double delay = 14 + dice() % 5;
                held += std::string(call) + " " + std::to_string(int(delay)) + ", ";
                play.server.Break(call, {.delay = delay, .times = 1, .afterwards = true});
            }
        };
        // Odd seeds delay replies from the start on, even ones not before step 24.
        if (seed % 2) hold();
        play.Open("StartScene");
        play.Until("TapToStart", 90);
        play.Tap("TapArea");
        std::string last;
        for (int step = 0; step < 120; ++step) {
            if (play::Sees("通信エラー") || play::Sees("タイムアウト") || play::Sees("エラーコード")) {
                std::cout << "SEED " << seed << " step " << step << " held " << held << "\n last " << last << "\n" << play.Controls() << std::endl;
                play.Shot("/tmp/flow/explore" + std::to_string(seed) + ".png");
                break;
            }
            // Steps 24, 49, 74 and 99.
            if (step % 25 == 24) hold();
            std::vector<std::string> lines;
            std::istringstream all(play.Controls());
            for (std::string line; std::getline(all, line);) {
                const size_t a = line.find('/');
                if (a == line.npos) continue;
                // Cuts from the first slash to the next blank, or to the end of the line if there
                // is none.
                std::string path = line.substr(a, line.find(' ', a) - a);
                if (shop && path.find("Doors") != path.npos && path.find("Shop") == path.npos && path.find("Deck") == path.npos && path.find("Home") == path.npos) continue;
                if (path.find("Doors/Menu") != path.npos) continue;
                lines.push_back(path);
            }
            if (lines.empty() || dice() % 12 == 0) {
                if (dice() % 3 == 0) play.Back();
            } else {
                const std::string path = lines[dice() % lines.size()];
                // A control can vanish between listing and tap, so a throw just ends the step, and
                // only taps that worked are noted.
                try { play.Tap(path); last += "\n  " + path; if (last.size() > 1500) last.erase(0, 700); } catch (const std::exception&) {}
            }
            if (dice() % 4 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1300));
            play.Wait(0.3 + (dice() % 10) * 0.15);
        }
        std::cout << "seed " << seed << " done " << std::endl;
    }
}
