/*
 * Plays a whole friendship between two players on one server: one asks by code, the other
 * approves, and the first then takes the other's card into a fight. A new client is built for each
 * turn, so what passes from one turn to the next is kept by the server, which lives as long as the
 * test. Accounts have to be registered before their turns, as a client is given the account's id
 * and code before it goes home.
 */
#include <gmock/gmock.h>

#include "battle/session/BattlePrepareController.h"
#include "data/player/UserGameData.h"
#include "play/Client.h"
#include "play/Steps.h"
#include "tests/Errors.h"

namespace {

// A server of its own, and devices that take turns at it.
class TwoGames : public testing::Test {
protected:
    struct Account {
        std::string uuid, code;
    };

    // All his cards are the same one.
    Account Register(const std::string& name, char letter, int64_t masterId) {
        // Sixty-four times the same letter, so two accounts need different letters. The code stays
        // empty until the server's player has been made.
        Account account{std::string(64, letter)};
        server.Change([&](server::Game& game) {
            server::Player& player = game.Register(account.uuid, std::time(nullptr));
            player.nickname = name;
            player.tutorial = 1000;
            player.terms = game.settings.terms;
            for (auto& [id, card] : player.cards)
                card.master_id = masterId;
            account.code = player.code;
        });
        return account;
    }
    // From home.
    void Play(const Account& account, const std::vector<std::string>& steps,
              const std::function<void()>& check = {}) {
        play::Client client({.hidden = true,
                             .content = {BUILT_CONTENT, "content"},
                             .apiServer = server.EndPoint(),
                             .filledCache = true});
        client.isPatient = true;
        auto& own = N7::LocalData::UserGameData::Instance();
        // Saved before GoHome, so that the client enters as this player and not as the one whose
        // turn was before.
        own.UUID = account.uuid;
        own.UserCode = account.code;
        own.Save();
        play::Steps player(client);
        player.GoHome();
        for (const std::string& step : steps)
            player.Run(step);
        // Has to run here, while the client is still alive: it ends with this function.
        if (check)
            check();
    }

    server::Server server{
        {.master = BUILT_CONTENT "/master", .settings = {.loginBonuses = false}, .seed = 1}};
};

}  // namespace

TEST_F(TwoGames, BecomeFriendsAndOneFightsWithTheOthersCard) {
    const Account haruka = Register("はるか", 'a', 100040), natsumi = Register("なつみ", 'b', 300080);
    Play(haruka,
         {"tap Doors/Menu", "tap Entries/Friend", "tap SearchTab", "tap Search/Code", "type " + natsumi.code,
          "tap Submit", "see なつみ", "tap Request", "tap Buttons/ok", "until Submit"});
    Play(natsumi, {"tap Doors/Menu", "until Friend/Badge", "tap Entries/Friend", "tap RequestsTab",
                   "see はるか", "tap Approve", "see フレンドになりました"});
    Play(haruka,
         {"tap Doors/Story", "tap Chapter1", "tap Stage10101", "press 準備する", "press なつみ",
          "tap Board/Story", "tap Sheet/Attack", "press 出撃する", "scene BattleMainScene"},
         [] {
             // The borrowed card is the last of the deck. His own cards are all 100040, so 300080
             // can come from the friend alone.
             const auto lent = Battle::BattlePrepareController::quest()->deck.cards.back();
             EXPECT_EQ(lent->friend_type, Battle::BattleMain::FriendType::FRIEND);
             EXPECT_EQ(lent->base_info.master_id, 300080);
         });
}
