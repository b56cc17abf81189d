#pragma once

#include "app/text/Format.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/kernel/PlainViews.h"
#include "data/player/UserManager.h"
#include "tests/play/sortie/Fixture.h"

// Battles that lead to the real screens after them.
class ResultScreens : public SortieScreens {
protected:
    // The first party fights on auto.
    void Fight(int64_t stage) {
        Battle::SetUsePlainViews(true);
        UserManager::Cache().AutoBattle = true;
        UserManager::Cache().BattleSpeed = 2;
        Select(stage);
        N7::Data::SortieRecord::ChooseParty(1);
        N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene", {}, {}, false);
    }
    void AwaitBattle() {
        play.Until([] {
            const auto& battle = Battle::BattleMainSceneController::GameController();
            return battle && !battle->IsWaitStartEffect;
        });
    }
    // Ends it as its last boss would.
    static void WinBattle() {
        Battle::MessageDispatcher::SendMessage(nullptr, Battle::BattleMainSceneController::GameController(),
                                               Battle::TelegramType::GameControllerSetWaveClear);
    }

    // What the server has written down about the player.
    struct Books {
        N7::Data::MasterUserLevelData rank;
        int64_t exp = 0, coins = 0, points = 0;
        int32_t stamina = 0, room = 0;  // at most
    };
    Books ReadBooks() {
        Books books;
        AtServer([&](server::Call& call) {
            const server::Player& player = *call.player;
            books = {player.Level(),       player.exp,          player.money,
                     player.exchangePoint, player.MaxStamina(), player.Capacity()};
        });
        return books;
    }
    // The panel of rank, coins and points comes to tell what has been gained since.
    void ExpectGains(const Books& before) {
        const Books now = ReadBooks();
        const int64_t reached = N7::Data::MasterDataStore::GetUserLevel(now.rank.level - 1)->max_exp;
        play.UntilReads("Gains/Rank/Level", Format("ランク {0}", now.rank.level));
        play.UntilReads("Gains/Rank/Gain", Format("EXP +{0:N0}", now.exp - before.exp));
        play.UntilReads("Gains/Rank/Total",
                        Format("{0:N0} / {1:N0}", now.exp - reached, now.rank.max_exp - reached));
        play.UntilReads("Gains/Coins/Gain", Format("{0:N0}", now.coins - before.coins));
        play.UntilReads("Gains/Coins/Now", Format("{0:N0}", now.coins));
        play.UntilReads("Gains/Points/Gain", Format("{0:N0}", now.points - before.points));
        play.UntilReads("Gains/Points/Now", Format("{0:N0}", now.points));
    }
};
