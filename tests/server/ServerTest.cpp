/*
 * Checks the server through the game's own client, through a plain HTTP client and directly on its
 * state. Tests on the fixture mostly enter as a new player, send calls with Ask and read the
 * reply, or `error` when the reply is null. Change and Act reach the same players behind the
 * calls, to prepare or inspect what the calls don't show, and SetClock moves the server's time.
 * Start puts a new server over the same player file, which is how lasting data is tested. The last
 * tests need no fixture and try dice, calendar, call matching and stamina alone.
 */
#include <httplib.h>

#include "app/Deployment.h"
#include "data/api/Decks.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/io/Http.h"
#include "gk/ODF.h"
#include "server/Items.h"
#include "server/decks/Decks.h"
#include "server/home/Buffs.h"
#include "server/presents/Presents.h"
#include "tests/server/Served.h"

using testing::HasSubstr;

namespace {

// Another program, as patient as a busy machine needs it.
struct Stranger : httplib::Client {
    explicit Stranger(const std::string& address) : Client(address) { set_read_timeout(60); }
};

}  // namespace

TEST_F(Served, AccountsSurviveACrash) {
    const Account me = Enter();
    Ask("PUT /my/profile",
        Object({{"profile", Object({{"nickname", "ミオリ"}, {"comment", "道に迷った"}})}}));
    EXPECT_EQ(Ask("POST /registrations", Object({{"uuid", me.uuid}}))["code"].Text(), me.code)
        << "a request whose reply got lost comes again";
    const Account other = Enter();
    EXPECT_NE(other.code, me.code);
    EXPECT_THROW(server::Server({.players = folder.path / "players.db"}), std::runtime_error)
        << "two servers would overwrite each other's players";

    // The players come back from the file, but a call made before the new login gets 401.
    Start();
    EXPECT_TRUE(Ask("GET /my/header").IsNull());
    EXPECT_EQ(error.responseCode, 401);
    EXPECT_TRUE(Login(me.uuid));
    EXPECT_EQ(Ask("GET /my/header")["header"]["nickname"].Text(), "ミオリ");
    EXPECT_EQ(Ask("GET /users/" + me.code)["user"]["comment"].Text(), "道に迷った");
    // The escaped slash stays inside one path segment, so this asks for a user code that nobody
    // has, not for a longer path.
    EXPECT_TRUE(Ask("GET /users/a%2Fb").IsNull());
    EXPECT_EQ(error.errorCode, "A0201");
    // The server is closed before its file is read. The uuid is what logs a player in, so it must
    // not stand there in plain text.
    game.reset();
    EXPECT_EQ(engine::Files::Read(folder.path / "players.db").find(me.uuid), std::string::npos);
}

TEST_F(Served, WithoutMasterTablesPlayersGetInAndHaveTheirCardsLater) {
    // With an empty master path the server starts without tables. Registration, login and header
    // must work all the same, and the cards follow once a server with tables has seen the player
    // log in.
    Start("");
    const Account me = Enter();
    EXPECT_FALSE(Ask("GET /my/header").IsNull()) << error.errorMessage;
    Start();
    EXPECT_TRUE(Login(me.uuid));
    EXPECT_GT(Ask("GET /my/cards")["cards"].size(), 0);
}

TEST_F(Served, WhatTheTablesLackWaitsUntilTheyHaveItAgain) {
    const Account me = Enter();
    const size_t cards = Ask("GET /my/cards")["cards"].size();
    int64_t known = 0;
    Act([&](server::Call& call) {
        Give(call, {server::ItemCategory::Accessory, 1});
        call.player->accessories.begin()->second.master_id = 999999;
        call.player->items[server::ItemCategory::EnhancementItem][999999] = 1;
        // Two presents are sent so that one stays intact while the last one waiting is turned into
        // an item that the tables lack. The bulk call must still hand something over.
        SendPresent(call, server::Item::Coins(1), "");
        SendPresent(call, server::Item::Coins(1), "");
        server::Present& unknown = call.player->Part<server::Presents>().waiting.back();
        unknown.item_category_id = server::ItemCategory::EvolutionItem;
        unknown.item_id = 999999;
        server::Deck& deck = *server::Decks::Of(*call.player).Find(1);
        deck.leader = deck.pairs[1].id;
        deck.pairs[0].supporter = 4;
        // `known` keeps the real master id, so that the card can be given it back at the end.
        known = std::exchange(call.player->cards.begin()->second.master_id, 999999);
    });
    EXPECT_TRUE(Login(me.uuid)) << error.errorMessage;
    // The card with the unknown master id has left the list, but it isn't deleted: it waits in
    // unknownCards.
    EXPECT_EQ(Ask("GET /my/cards")["cards"].size(), cards - 1);
    EXPECT_FALSE(Ask("GET /my/accessories").IsNull());
    EXPECT_FALSE(Ask("GET /my/enhancement_items").IsNull());
    EXPECT_GT(Ask("POST /my/gifts/bulk")["gifts"].size(), 0);
    const Json decks = Ask("GET /my/decks")["decks"];
    N7::Deck::DeckUpdateEntity::Request change{.deck = {.id = 1}};
    // The deck goes through the client's own types, from the reply to an update request, so the
    // server gets it in the form the game would send.
    for (const auto& place : engine::FromJson<N7::Data::DeckData>(engine::ToJson(decks[size_t{0}])).cards)
        change.deck.cards.emplace_back(*place);
    change.deck.cards[2].user_card_id = {};
    EXPECT_FALSE(Ask("PUT /my/decks/1", engine::FromJson<Json>(engine::ToJson(change))).IsNull())
        << "the party without its first card";
    // Restoring the id is enough. The next call for the cards lists the card again without another
    // login, and it is back at the front of the player's cards.
    Act([&](server::Call& call) { call.player->unknownCards.begin()->second.master_id = known; });
    EXPECT_EQ(Ask("GET /my/cards")["cards"].size(), cards);
    Act([&](server::Call& call) { EXPECT_EQ(call.player->cards.begin()->second.master_id, known); });
}

TEST_F(Served, WhatTheTablesLackTakesNothingElseAlong) {
    Enter();
    // The start of a stored errand in slot 1, which two cases complete: one with the unknown order
    // 999999, the other with 999 as its second card. In both the slot must come out free, with a
    // null club_working_id.
    const std::string errand = R"({"running":{"1":{"id":1,"working":{"user_club_working_slot_id":1,)";
    const struct {
        const char* part;
        std::string stored;
        const char* call;
        const char* reply;
    } cases[] = {
        {"errands",
         errand + R"("user_club_order_id":999999,"primary_user_card_id":1,"secondary_user_card_id":2}}}})",
         "GET /my/club_working/slots", R"("id":1,"club_working_id":null)"},
        {"errands",
         errand + R"("user_club_order_id":1,"primary_user_card_id":1,"secondary_user_card_id":999}}}})",
         "GET /my/club_working/slots", R"("id":1,"club_working_id":null)"},
        {"bingo_sheets", R"({"progress":{"1":{"opened":[999999,1]}}})",
         "GET /my/bingo_sheets/1/opened_bingo_squares", R"("1":)"}};
    for (const auto& [part, stored, name, reply] : cases)
        Act([&](server::Call& call) {
            call.player->parts.Load(part, stored);
            // Find fills call.ids from the path and the answer runs on the same Call, so it reads
            // the part that was loaded just before, without a request over the network.
            EXPECT_THAT(server::Calls::Find(name, call.ids)->answer(call).json, HasSubstr(reply)) << stored;
        });
    Act([](server::Call& call) {
        // The errand of the first case could not go on, so its order has returned to the player as
        // one item.
        EXPECT_EQ(call.player->items[server::ItemCategory::ClubWoirkingOrder][999999], 1);
        // The end time lies far in the future, so the unknown buff counts as running. It must
        // leave the rate at 1 and not make the question fail.
        call.player->parts.Load("buffs", R"({"ends":{"999999":9999999999}})");
        EXPECT_EQ(BuffRate(call, N7::Data::BuffKind::UserExp), 1) << "each victory asks for it";
    });
}

TEST_F(Served, NamesReadTheSameEverywhere) {
    Enter();
    // In "(>_<)" the > comes before the <, so it forms no tag and is accepted, while "<b>太</b>"
    // and "<size=99>" are refused. So are blanks alone, a line break, and a name of eleven
    // characters, one more than the limit of ten.
    for (const auto& [name, isTaken] : {std::pair("(>_<)", true),
                                        {"𠮷野家　①", true},
                                        {"<b>太</b>", false},
                                        {"<size=99>", false},
                                        {"　 ", false},
                                        {"a\nb", false},
                                        {"あいうえおかきくけこさ", false}}) {
        const Json reply =
            Ask("PUT /my/profile", Object({{"profile", Object({{"nickname", name}, {"comment", ""}})}}));
        EXPECT_EQ(reply.IsNull(), !isTaken) << name;
    }
}

// Calls as another program of the same user could make them.
TEST_F(Served, NobodyGetsInWithoutTheSessionAndItsKey) {
    const Account me = Enter();
    std::string id;
    server::Session session;
    // The id, token and key of the open session are taken from the server's state, so that the
    // calls below can get one of them wrong and the others right.
    game->Change([&](server::Game& all) {
        id = all.sessions.begin()->first;
        session = all.sessions.begin()->second;
    });
    const Deployment deployment;
    Stranger stranger(game->Address());
    // Builds a call by hand: cookie, token, the deployment's basic authentication and a body
    // encoded with the given key. It returns the status alone, as the tests ask just whether the
    // call got through.
    const auto post = [&](const std::string& path, const std::string& cookie, const std::string& token,
                          const std::string& key, const std::string& body = "{}") {
        httplib::Headers headers = {{"Cookie", cookie}, {"X-CSRF-Token", token}};
        headers.insert(
            httplib::make_basic_authentication_header(deployment.basicAuthId, deployment.basicAuthPassword));
        const auto sealed = gk::ODF(gk::Vantorik(key)).Encode(gk::AsBytes(body), gk::ENCODE::VANTORIK);
        return stranger
            .Post("/api/v1" + path, headers, std::string(gk::AsText(sealed)), "application/x-gk-json")
            ->status;
    };
    const std::string mine = "/my/inherited_password", guess = Secrets::Make(32);
    const std::string cookie = "game=" + id;
    EXPECT_EQ(post(mine, cookie, session.token, session.key), 200);
    EXPECT_EQ(post(mine, "game=Brindleway;", "", deployment.apiKey), 401);
    EXPECT_EQ(post(mine, "", "", deployment.apiKey), 401);
    // From here one part at a time is wrong: first the session id, then the token, then the key,
    // which is once the deployment's own and once a random one.
    EXPECT_EQ(post(mine, "game=" + guess, session.token, session.key), 401);
    EXPECT_EQ(post(mine, cookie, guess, session.key), 401);
    EXPECT_EQ(post(mine, cookie, session.token, deployment.apiKey), 401);
    EXPECT_EQ(post(mine, cookie, session.token, guess), 401);
    // Neither an empty uuid nor the player's code, by which others look him up, opens a session.
    // Registrations with a uuid of one character or with a body that isn't JSON get 400 instead,
    // as their content is at fault.
    EXPECT_EQ(post("/sessions", "", "", deployment.apiKey, R"({"uuid":""})"), 401);
    EXPECT_EQ(post("/sessions", "", "", deployment.apiKey, R"({"uuid":")" + me.code + "\"}"), 401);
    EXPECT_EQ(post("/registrations", "", "", deployment.apiKey, R"({"uuid":"1"})"), 400);
    EXPECT_EQ(post("/registrations", "", "", deployment.apiKey, "no JSON"), 400);
    // This client sends no authentication of its own, so the API answers 403. Paths that climb out
    // of the pages get 404, whether their dots are plain or escaped.
    EXPECT_EQ(stranger.Get("/api/v1/articles")->status, 403);
    EXPECT_EQ(stranger.Get("/pages/../master/cards.csv")->status, 404);
    EXPECT_EQ(stranger.Get("/pages/%2e%2e/texts/japanese")->status, 404);

    EXPECT_TRUE(Login(me.uuid));
    EXPECT_EQ(post(mine, cookie, session.token, session.key), 401) << "the newer session ended this one";
}

TEST_F(Served, AnAccountMovesWithItsPassword) {
    const Account me = Enter();
    // Gives the uuid from the reply, or an empty text when the transfer was refused, so both
    // outcomes can be compared in one line.
    const auto transfer = [&](const std::string& password, const std::string& uuid) {
        return Ask("POST /inherited_executions",
                   Object({{"code", me.code}, {"inherited_password", password}, {"uuid", uuid}}))["uuid"]
            .Text();
    };
    const std::string newUuid = Secrets::Make(64), another = Secrets::Make(64);
    const std::string password = Ask("POST /my/inherited_password")["inherited_password"].Text();
    EXPECT_EQ(password.size(), 10);
    EXPECT_EQ(transfer("", newUuid), "");
    EXPECT_EQ(error.errorCode, "A0301");
    // The client gets a 500 in place of this second password and never learns it, so the first one
    // has to go on working.
    game->Break("POST /my/inherited_password", {.status = 500, .times = 1, .afterwards = true});
    EXPECT_TRUE(Ask("POST /my/inherited_password").IsNull());
    Ask("GET /my/header");  // he has only the first one
    constexpr int64_t day = 86'400'000;
    // SetClock takes milliseconds. The password must still be good after five years, here 5 * 365
    // = 1825 days.
    game->SetClock(engine::Time::WallMilliseconds() + 5 * 365 * day);
    EXPECT_EQ(transfer(password, newUuid), newUuid);
    EXPECT_TRUE(Ask("GET /my/header").IsNull()) << "the old device's session has ended";
    // Nobody has logged in since the move, so one day later the same password may still move the
    // account to another uuid and back again.
    game->SetClock(engine::Time::WallMilliseconds() + (5 * 365 + 1) * day);
    EXPECT_EQ(transfer(password, another), another) << "the reply may have got lost, with the device too";
    EXPECT_EQ(transfer(password, newUuid), newUuid);

    // The whole is false when both logins fail. The first uuid has lost the account, and `another`
    // lost it when the last transfer went back to newUuid.
    EXPECT_FALSE(Login(me.uuid) || Login(another));
    EXPECT_TRUE(Login(newUuid));
    EXPECT_EQ(transfer(password, newUuid), newUuid) << "that of the login may have got lost as well";
    // Since the login, the same password can be repeated for newUuid but no longer leads to a
    // different uuid.
    EXPECT_EQ(transfer(password, another), "");
    Ask("POST /my/inherited_password");
    EXPECT_EQ(transfer(password, newUuid), "") << "a newer password ends the older one";
}

TEST_F(Served, ATransferPasswordThatSomebodySawEndsWithTheNextOne) {
    const Account me = Enter();
    const auto issue = [&] { return Ask("POST /my/inherited_password")["inherited_password"].Text(); };
    // Tries the password on the stored passes, the current one and the earlier ones, instead of
    // making a transfer, which would move the account and spoil the later checks.
    const auto opens = [&](const std::string& password) {
        bool does = false;
        game->Change([&](server::Game& all) {
            const server::Player& player = *all.Find(me.code);
            const auto fits = [&](const server::Pass& pass) { return pass.Opens(password, me.uuid, 0); };
            does = fits(player.transfer) || std::ranges::any_of(player.earlierTransfers, fits);
        });
        return does;
    };
    const std::string seen = issue(), newest = issue();
    EXPECT_TRUE(opens(seen)) << "the newest may never arrive";
    // Both replies have arrived, so after this further call the earlier password no longer opens.
    // In the test before this one the newer reply was lost, and the same call left the first
    // password valid.
    Ask("GET /my/header");
    EXPECT_FALSE(opens(seen));
    EXPECT_TRUE(opens(newest));

    const Json link = Ask("POST /portalsite/cooperations", Object({{"coop_type", "SP_VELK"}}));
    const std::string uuid = Secrets::Make(64);
    const auto confirm = [&] {
        return Ask("POST /portalsite/cooperations/confirm", Object({{"coop_id", link["id"]},
                                                                    {"password", link["password"]},
                                                                    {"coop_type", "SP_VELK"},
                                                                    {"uuid", uuid}}));
    };
    // Confirming doesn't use the link up, so the refusal at the end comes from the transfer
    // between the two calls.
    EXPECT_FALSE(confirm().IsNull());
    Ask("POST /inherited_executions",
        Object({{"code", me.code}, {"inherited_password", newest}, {"uuid", uuid}}));
    EXPECT_TRUE(confirm().IsNull()) << "it was the old device's";
}

TEST_F(Served, AnAccountIsLinkedWithAnotherDevice) {
    const Account old = Enter();
    Ask("PUT /my/profile", Object({{"profile", Object({{"nickname", "ソラネ"}, {"comment", ""}})}}));
    // The link belongs to the first account. The next Enter opens a second one, and the calls
    // after it run in that session, as if from the other device.
    const Json link = Ask("POST /portalsite/cooperations", Object({{"coop_type", "SP_VELK"}}));
    const Account mine = Enter();
    Ask("PUT /my/profile", Object({{"profile", Object({{"nickname", "トトカ"}, {"comment", ""}})}}));

    Json request = Object({{"coop_id", link["id"]},
                           {"password", link["password"]},
                           {"coop_type", "SP_VELK"},
                           {"uuid", mine.uuid}});
    // Confirm describes both sides before anything moves: `nickname` is that of the linked
    // account, `old_nickname` that of the player who asks.
    const Json found = Ask("POST /portalsite/cooperations/confirm", request);
    EXPECT_EQ(found["coop_id"].Text(), old.code) << "the question shows it as the player's ID";
    EXPECT_EQ(found["nickname"].Text(), "ソラネ");
    EXPECT_EQ(found["old_nickname"].Text(), "トトカ");
    EXPECT_EQ(found["level"].Int(), 1);
    // Nobody logs in with this first uuid, as if the reply had been lost. The old identity
    // therefore stays valid, and the link can be executed again with a fresh uuid.
    const std::string lost = Ask("POST /portalsite/cooperations/execute", request)["uuid"].Text();
    EXPECT_TRUE(Login(old.uuid)) << "until the new identity has logged in";
    request["uuid"] = Secrets::Make(64);
    const Json moved = Ask("POST /portalsite/cooperations/execute", request);
    EXPECT_EQ(moved["user_code"].Text(), old.code);
    EXPECT_TRUE(Login(moved["uuid"].Text()));
    // The login with the second uuid settled the move, so both the old identity and the one from
    // the first execution must fail.
    EXPECT_FALSE(Login(old.uuid) || Login(lost));
    EXPECT_TRUE(Login(moved["uuid"].Text()));
    // The same login has used up the link as well.
    EXPECT_TRUE(Ask("POST /portalsite/cooperations/confirm", request).IsNull());

    // Passwords end after a day.
    const Json late = Ask("POST /portalsite/cooperations", Object({{"coop_type", "SP_VELK"}}));
    // One second more than 24 hours, 86,401 seconds, added to the current time and turned into the
    // milliseconds that SetClock takes.
    game->SetClock((time(nullptr) + 24 * 60 * 60 + 1) * 1000);
    request["coop_id"] = late["id"];
    request["password"] = late["password"];
    EXPECT_TRUE(Ask("POST /portalsite/cooperations/confirm", request).IsNull());
}

TEST_F(Served, AVisitWithAClockThatRanAheadCostsNothing) {
    Enter();
    // Both are in seconds. `now` lies two days after the real time, so that even the first visit,
    // a day before it, comes after the account was made. `ahead` is 400 days later still.
    const int64_t now = time(nullptr) + 2 * server::Day, ahead = now + 400 * server::Day;
    const auto visit = [&](int64_t moment) {
        game->SetClock(moment * 1000);
        return Ask("POST /my/checkin")["login_bonuses"];
    };
    visit(now - server::Day);
    visit(now);
    visit(ahead);
    game->Change([&](server::Game& all) {
        server::Player& player = all.players.begin()->second;
        // Ten points are spent at a moment 400 days ahead. Once the clock is back, the refill must
        // not wait for that moment.
        player.stamina.Add(-10, player.MaxStamina(), server::Player::secondsPerStamina, ahead);
    });
    const auto stamina = [&] { return Ask("GET /my/header")["header"]["stamina"].Int(); };
    game->SetClock(now * 1000);
    // Read before the next visit, since a day later the ten points must be there again.
    const int64_t left = stamina();
    const Json bonuses = visit(now + server::Day);
    EXPECT_EQ(stamina(), left + 10);
    // The visits at now - Day, now and now + Day make three days in a row. The one at `ahead`,
    // which came between them, must not break the row.
    EXPECT_TRUE(std::ranges::any_of(bonuses.Items(), [](const Json& bonus) {
        return bonus["name"].Text().empty();  // no card to be stamped
    })) << "the third day in a row has a reward of its own";
}

TEST_F(Served, NamesAreChecked) {
    Enter();
    // `message` is a part of the expected refusal, and an empty one means that the name is
    // accepted. The first name has exactly ten characters and the second twelve. A name of spaces,
    // a zero-width space and a Hangul filler looks empty and counts as empty. The last case has a
    // comment of 41 characters, where 40 are allowed.
    const struct {
        std::string nickname, comment, message;
    } cases[] = {
        {"十文字までの名前です", "", ""},
        {"十一文字になった名前です", "", "10文字"},
        {"", "", "入力"},
        {" 　\u200B\u3164", "", "入力"},
        {"ミ\nオリ", "", "使用できない"},
        {"ミオリ", std::string(41, 'a'), "40文字"},
    };
    for (const auto& test : cases) {
        Ask("PUT /my/profile",
            Object({{"profile", Object({{"nickname", test.nickname}, {"comment", test.comment}})}}));
        EXPECT_EQ(error.errorCode, test.message.empty() ? "" : "A0120") << test.nickname;
        EXPECT_THAT(error.errorMessage, HasSubstr(test.message));
    }
    // Only the first case was accepted, so its name must have outlasted the refusals after it.
    EXPECT_EQ(Ask("GET /my/header")["header"]["nickname"].Text(), "十文字までの名前です");
}

TEST_F(Served, TheTitleLearnsWhatIsMissing) {
    const auto requirement = [&] { return Ask("GET /requirement_version")["requirement_version"]; };
    EXPECT_FALSE(requirement()["need_update"].Bool());
    game->Change([](server::Game& all) { all.settings.oldestVersion = "2.15.1"; });
    EXPECT_TRUE(requirement()["need_update"].Bool());
    // Versions are compared number by number: 2.15.1 asks this client for an update and 2.9
    // doesn't. Compared as text, "2.9" would be the higher of the two and would ask for one as
    // well.
    game->Change([](server::Game& all) { all.settings.oldestVersion = "2.9"; });
    EXPECT_FALSE(requirement()["need_update"].Bool());

    Enter();
    const auto terms = [&] { return Ask("GET /my/regulation_version")["regulation_version"]; };
    EXPECT_EQ(terms()["checked_version"].Int(), 0);
    // The entry goes back just as it was received. That marks version 1 as checked, and raising
    // the terms to 2 afterwards must leave this mark alone.
    Ask("PUT /my/regulation_version", Object({{"regulation_version", terms()}}));
    game->Change([](server::Game& all) { all.settings.terms = 2; });
    EXPECT_EQ(terms()["checked_version"].Int(), 1);
    EXPECT_EQ(terms()["current_version"].Int(), 2);

    const auto reach = [&](int step) {
        return Ask("PUT /my/tutorial_progress", Object({{"progress", step}}))["tutee"].Bool();
    };
    EXPECT_TRUE(Ask("GET /my/tutorial_progress")["tutee"].Bool());
    // While the tutorial setting is untouched, step 200 ends the tutorial, and a step 100 that
    // arrives after it doesn't reopen it.
    EXPECT_TRUE(reach(100));
    EXPECT_FALSE(reach(200));
    EXPECT_FALSE(reach(100)) << "it was only late";
    game->Change([](server::Game& all) { all.settings.tutorial = true; });
    // The setting moves the end: the same player counts as a tutee again at step 911 and stops
    // being one at 1000.
    EXPECT_TRUE(reach(911));
    EXPECT_FALSE(reach(1000));
}

TEST_F(Served, ArticlesLeadToPages) {
    Stranger browser(game->Address());
    const Json articles = Ask("GET /articles")["articles"];
    EXPECT_EQ(articles.size(), 8);
    for (const Json& article : articles.Items()) {
        const std::string address = article["url"].Text();
        // The next step cuts the server's own address off the front, which makes sense for an
        // address that begins with it, so the test stops here otherwise.
        ASSERT_TRUE(address.starts_with(game->Address()));
        const auto page = browser.Get(address.substr(game->Address().size()));
        EXPECT_EQ(page->status, 200) << address;
        EXPECT_THAT(page->body, HasSubstr("<h1>"));
    }
    EXPECT_TRUE(Ask("GET /404.html").IsNull());
    EXPECT_TRUE(error.hasHtmlText);
    EXPECT_EQ(error.responseCode, 404);
}

TEST_F(Served, ACallNobodyHasBuiltSaysSo) {
    std::string log;
    // The sink writes to the local `log`. It is taken off again before the test ends, or later log
    // lines would go to a string that no longer exists.
    engine::SetLogSink([&](engine::LogLevel, std::string_view line) { log += line; });
    Ask("POST /my/dreams");
    engine::SetLogSink({});
    EXPECT_EQ(error.responseCode, 501);
    EXPECT_THAT(log, HasSubstr("POST /my/dreams"));
}

TEST_F(Served, FaultsComeAsOrdered) {
    // The fault is meant for one call of this name. The requirement call in between goes through,
    // the first request for articles fails and the second succeeds, and both of these count.
    game->Break("GET /articles", {.status = 503, .code = "S2000", .message = "点検中です", .times = 1});
    Ask("GET /requirement_version");
    EXPECT_EQ(error.responseCode, 0);
    Ask("GET /articles");
    EXPECT_EQ(error.errorMessage, "点検中です");
    EXPECT_FALSE(Ask("GET /articles").IsNull());
    EXPECT_EQ(game->Count("GET /articles"), 2);
    // Two calls were made, yet a second question gets false: Saw tells whether the call came since
    // it was last asked about.
    EXPECT_TRUE(game->Saw("GET /articles"));
    EXPECT_FALSE(game->Saw("GET /articles"));

    game->Break("", {.silent = true});
    // Sent without Ask, which would wait for a reply that doesn't come while the server is silent.
    APIClient::Instance()->Get("/articles", {});
    // The server must really hold the request, recognised by the client's port, before the fault
    // is mended. Otherwise the mending could overtake it and the silence would go untested.
    Until([&] {
        const auto ports = engine::Http::PortsOfUnanswered();
        return !ports.empty() && game->Holds(ports.back());
    });
    game->Mend();
    EXPECT_FALSE(Ask("GET /articles").IsNull());
}

TEST_F(Served, BodiesAndPushTokensAreBounded) {
    Stranger stranger(game->Address());
    const auto post = [&](const httplib::Headers& headers) {
        return stranger.Post("/api/v1/sessions", headers, "", "application/x-gk-json")->status;
    };
    // Compressed and chunked bodies get 415, and one of 2 << 20 = 2,097,152 bytes gets 413. None
    // of them may be counted as a call.
    EXPECT_EQ(post({{"Content-Encoding", "gzip"}}), 415);
    EXPECT_EQ(post({{"Transfer-Encoding", "chunked"}}), 415);
    EXPECT_EQ(stranger.Post("/api/v1/sessions", std::string(2 << 20, 'x'), "text/plain")->status, 413);
    EXPECT_EQ(game->Count("POST /sessions"), 0);

    Enter();
    Ask("POST /my/push_token", Object({{"token", "short"}}));
    // A token of 50,000 characters is refused, its body isn't kept for later questions, and the
    // short token from before stays in place.
    EXPECT_TRUE(Ask("POST /my/push_token", Object({{"token", std::string(50000, 'x')}})).IsNull());
    EXPECT_TRUE(game->Body("POST /my/push_token").IsNull()) << "a thousand of them would fill the memory";
    Act([](server::Call& call) { EXPECT_EQ(call.player->pushToken, "short"); });
}

TEST_F(Served, ASeedRepeatsCodesAndLuck) {
    const auto luck = [](uint64_t seed) {
        std::string all;
        server::Server server({.master = BUILT_CONTENT "/master", .seed = seed});
        // The text starts with the code of a new player, followed by two draws of four digits,
        // each made in a Change of its own.
        server.Change([&](server::Game& game) { all += game.Register("a", 0).code; });
        for (int i = 0; i < 2; ++i)
            server.Change([&](server::Game& game) { all += std::to_string(game.dice.Between(1000, 9999)); });
        return all;
    };
    const std::string first = luck(1);
    EXPECT_EQ(luck(1), first);
    EXPECT_NE(luck(2), first);
    // The code fills the first nine characters, so the draws stand at 9 and 13. They must differ
    // although the seed is the same for both.
    EXPECT_NE(first.substr(9, 4), first.substr(13, 4)) << "each call has new luck";
}

TEST(Dice, PicksByWeight) {
    struct Lot {
        int number, weight;
    };
    // The weights add up to 4, so of 4000 draws about 1000 fall on number 0 and none on number 1,
    // whose weight is 0. The seed is fixed, so the counts repeat from run to run. Lots whose
    // weights add up to 0 leave nothing to pick and throw.
    const std::vector<Lot> lots{{0, 1}, {1, 0}, {2, 3}};
    server::Dice dice;
    dice.Seed(1);
    int drawn[3]{};
    for (int i = 0; i < 4000; ++i)
        ++drawn[dice.Pick(lots, &Lot::weight).number];
    EXPECT_NEAR(drawn[0], 1000, 100);
    EXPECT_EQ(drawn[1], 0);
    EXPECT_THROW(dice.Pick(std::vector<Lot>{{0, 0}}, &Lot::weight), std::logic_error);
}

TEST(Calendar, AGameDayBeginsAtFour) {
    // Months count from 0 and years from 1900, so this is 1 July 2024, a Monday, at four in the
    // morning local time. With tm_isdst at -1, mktime finds out itself whether summer time
    // applies.
    tm monday{.tm_hour = 4, .tm_mday = 1, .tm_mon = 6, .tm_year = 124, .tm_isdst = -1};
    const int64_t dawn = mktime(&monday);
    const int32_t day = server::GameDay(dawn);
    // One second before four still belongs to the previous game day, and the second before the
    // next four o'clock to this one.
    EXPECT_EQ(server::GameDay(dawn - 1), day - 1);
    EXPECT_EQ(server::GameDay(dawn + server::Day - 1), day);
    EXPECT_EQ(server::StartOfGameDay(day), dawn);
    EXPECT_EQ(server::WeekdayOf(day), 1);
}

TEST(Calls, FewerBracesCountMore) {
    const auto answer = [](server::Call&) -> server::Reply { return Object({}); };
    const server::Calls calls{{"GET /test/{id}", answer},
                              {"GET /test/all", answer},
                              {"GET /test/{id}/parts/{id}", answer},
                              {"GET /test/", answer}};
    // "/test/all" fits two entries, and the one without braces wins although it is listed later.
    // Ids are handed on still escaped, as in "x%2Fy". An empty segment is no id, so
    // "/test/7/parts/" finds nothing, and "/test" without its slash finds nothing either.
    const struct {
        const char *call, *entry;
        std::vector<std::string> ids;
    } cases[] = {
        {"GET /test/7", "GET /test/{id}", {"7"}},
        {"GET /test/all", "GET /test/all", {}},
        {"GET /test/7/parts/x%2Fy", "GET /test/{id}/parts/{id}", {"7", "x%2Fy"}},
        {"GET /test/", "GET /test/", {}},
        {"GET /test", "", {}},
        {"PUT /test/7", "", {}},
        {"GET /test/7/parts/", "", {}},
    };
    for (const auto& test : cases) {
        std::vector<std::string> ids;
        // Find gives null when no entry fits, and the ids must then be empty too, with nothing
        // left from a partial match.
        const auto* entry = server::Calls::Find(test.call, ids);
        EXPECT_EQ(entry ? entry->call : "", test.entry) << test.call;
        EXPECT_EQ(ids, test.ids);
    }
}

TEST(Stamina, RefillsPointByPoint) {
    // Ten points at second 1000, with a maximum of 30 and a new point after 180 seconds. After 179
    // seconds there are still 10 and after 360 there are 12. The 20 missing points take 3600
    // seconds, so it is full at 4600.
    server::Stamina stamina{10, 1000};
    EXPECT_EQ(stamina.Points(30, 180, 1000 + 179), 10);
    EXPECT_EQ(stamina.Points(30, 180, 1000 + 360), 12);
    EXPECT_EQ(stamina.FullAt(30, 180), 1000 + 20 * 180);
    // After 400 seconds there are 12 points, and 40 seconds of the next have passed. Taking 5
    // leaves 7 and keeps those 40 seconds, so the eighth point comes at 540 and not at 580.
    stamina.Add(-5, 30, 180, 1000 + 400);
    EXPECT_EQ(stamina.Points(30, 180, 1000 + 540), 8) << "the point on its way is not lost";
    // 8 + 40 = 48 goes beyond the maximum of 30. The surplus is kept, but nothing refills on top
    // of it however long it lasts.
    stamina.Add(40, 30, 180, 1000 + 540);
    EXPECT_EQ(stamina.Points(30, 180, 1'000'000), 48);
    // 48 - 20 = 28 is below the maximum again. The refill starts at this moment, not back when the
    // points were added, so 180 seconds later there is one more point and not a full 30.
    stamina.Add(-20, 30, 180, 1'000'000);
    EXPECT_EQ(stamina.Points(30, 180, 1'000'000 + 180), 29);
}
