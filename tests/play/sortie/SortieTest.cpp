#include "tests/play/sortie/Fixture.h"

using namespace N7::Data;

TEST_F(SortieScreens, TheChosenGuestAndPartyFight) {
    Select(FirstStage);
    OpenSupporters();
    Tap("Supporter2");
    play.UntilReachable("Formation");
    const int64_t lent = DataStore::TheBattleData().supporter->leader_card->master_id;
    Tap("Decks/Next");
    play.See("パーティ2");
    Tap("Board/Story");
    Tap("Sheet/Attack");
    play.Press("キャンセル");
    Tap("Sheet/Attack");
    play.Press("出撃する");
    play.Scene("BattleMainScene");

    const auto& fighters = Battle::BattlePrepareController::quest()->deck.cards;
    ASSERT_EQ(fighters.size(), 4u);
    EXPECT_EQ(fighters.back()->base_info.master_id, lent);
    EXPECT_EQ(fighters.back()->friend_type, Battle::BattleMain::FriendType::GUEST);
    EXPECT_EQ(play.server.Body("POST /stages/10101/transactions")["transaction"]["using_deck_id"], 2);
}
