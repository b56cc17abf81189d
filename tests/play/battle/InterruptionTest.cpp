#include <gtest/gtest.h>

#include "app/touch/TouchEffect.h"
#include "battle/enemies/Enemy.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "data/player/BattleData.h"
#include "data/player/DataStore.h"
#include "features/quests/StorySceneController.h"
#include "screens/BackKeyManager.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"
#include "ui/dialogs/ModalController.h"

using namespace Battle;
using N7::Data::DataStore;
using Continue = BattleContinueController;

namespace {

// Battles that are torn apart, with the real title, home, result screens and server.
struct Interruption : testing::Test {
    Interruption() { StartGame().OpenHome(); }

    // Anew, with the files and the account that the last run left.
    SettledPlay& StartGame() {
        play.reset();
        play = std::make_unique<SettledPlay>(1600, 1080, folder.path);
        SetUsePlainViews(true);
        return *play;
    }
    void PassTitle() {
        play->Until("TapToStart");
        play->Tap("TapArea");
        play->Scene("HomeScene");
    }
    void Sortie() {
        DataStore::TheBattleData().quest = {.id = 10101, .master_id = 10101};
        DataStore::TheBattleData().deckId = 1;
        BattlePrepareController::SelectedChapterId() = 1;
        BattlePrepareController::ShowScenario() = true;  // skips the stories
        StorySceneController::ChangeToBattle();
        AwaitBattle();
    }
    void AwaitBattle() {
        play->Until(
            [] { return BattleMainSceneController::GameController() && !Controller().IsWaitStartEffect; });
    }
    static BattleMainSceneController& Controller() { return *BattleMainSceneController::GameController(); }
    static void Win() {
        MessageDispatcher::SendMessage(nullptr, &Controller(), TelegramType::GameControllerSetWaveClear);
    }

    TempFolder folder;
    std::unique_ptr<SettledPlay> play;
};

}  // namespace

TEST_F(Interruption, APaidContinueOutlivesTheGameAndItsSession) {
    Sortie();
    Controller().GlobalState->BossSpawnCount = 0;
    play->Until([] { return !Controller().GlobalState->bossEnemys.empty(); });
    Controller().GlobalState->bossEnemys.at(0)->currentHp = 321;
    Controller().playerManager->GetLeaderPair()->RestoreLevel(4, 0);
    Controller().GlobalState->KikiHp = 0;
    play->Press("コンティニュー");
    play->Press("続ける");
    play->Until([] { return Continue::GetState() == Continue::CONTINUE_STATE::CONTINUE_OK; });

    StartGame().Open("StartScene");
    PassTitle();
    play->Press("はい");
    AwaitBattle();
    EXPECT_EQ(Controller().GlobalState->bossEnemys.at(0)->currentHp, 321);
    EXPECT_EQ(Controller().playerManager->GetLeaderPair()->BattleLevel, 4);
    EXPECT_EQ(DataStore::TheBattleData().stamina_usage, 5);
    EXPECT_EQ(play->server.Count("POST /stages/10101/transactions"), 0);

    Win();
    play->Scene("BattleResultWinScene");
    play->Press("次へ");
    play->Scene("StoryScene_Sub");
    play->Until("Stage10102");
}

TEST_F(Interruption, NothingThatFailsBesideAPaidContinueDisturbsIt) {
    Sortie();
    Controller().GlobalState->KikiHp = 0;
    play->Press("コンティニュー");
    play->server.Break("GET /my/header", {.status = 500, .code = "A9999"});
    play->server.Break("GET /my/chapters/1/episodes", {.status = 400, .code = "A1321"});
    play->Press("続ける");
    play->Until([] { return BattleMainSceneController::GameController() && !Controller().isLose; });
    AwaitBattle();
    play->Linger(1);
    EXPECT_TRUE(ModalController::Instance()->IsEmpty());
    EXPECT_TRUE(BattleMainSceneController::GameController());
}

TEST_F(Interruption, TheTitleTakesBackWhatABattleHasSwitchedOff) {
    Sortie();
    play->server.Break("PUT /stages/10101/transactions/1/result", {.status = 500, .code = "A9999"});
    Win();
    play->Press("タイトル");
    PassTitle();
    play->Until("Doors/Menu");
    EXPECT_TRUE(N7::TouchEffect::Instance()->isActive);
    EXPECT_FALSE(N7::Utils::BackKeyManager::Instance()->BlockBackKey);
}
