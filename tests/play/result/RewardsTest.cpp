#include "battle/session/BattleVictory.h"
#include "tests/play/sortie/Fixture.h"

using namespace N7::Data;

namespace {

struct ResultRewards : SortieScreens {
    // The screen after a victory that has brought nothing but this.
    void Win(const server::Item& found) {
        AtServer([&](server::Call& call) { server::Give(call, found); });
        Battle::BattleVictory won;
        won.quest = {.id = FirstStage, .master_id = FirstStage};
        won.result = engine::MakeShared<QuestTransactionBattleInfo>();
        won.result->user = BattleResultUser{.level = 1, .before_level = 1};
        won.result->drop_rewards.push_back({.item_category = found.category,
                                            .item_master_id = found.id,
                                            .drop_box_type = DropBoxType::Gold,
                                            .quantity = static_cast<int32_t>(found.quantity)});
        Battle::BattlePrepareController::victory() = engine::MakeShared<Battle::BattleVictory>(won);
        N7::Scene::SceneTransfer::LoadSceneSingle("BattleResultWinScene", {}, {}, false);
    }
};

}  // namespace

TEST_F(ResultRewards, AnEventsPointsComeOutOfTheirBox) {
    Win({ItemCategory::StackEventPoint, 905, 37});
    play.See("×37");
}

TEST_F(ResultRewards, ADuplicateMeltsIntoItsCard) {
    Win({ItemCategory::Card, DataStore::CardData()->begin()->second->master_id, 1});
    play.See("×1");
    play.Until([] { return play::Sees("次へ"); });
    play.Wait(3);
    EXPECT_EQ(play::ControlThatReads("次へ"), nullptr);
    for (int taps = 0; taps < 5 && !play::ControlThatReads("次へ"); ++taps) {
        play.Tap(800, 40);
        play.Wait(2);
    }
    play.Press("次へ");
    EXPECT_EQ(DataStore::CardData()->begin()->second->potential, 1);
}
