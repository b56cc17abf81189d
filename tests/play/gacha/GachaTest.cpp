#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/gacha/top/ContainerManager.h"
#include "server/Items.h"
#include "tests/play/Home.h"

using namespace N7::Gacha;

namespace {

class Gacha : public testing::Test {
protected:
    void Open(const std::vector<server::Item>& possessions) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            call.player->billingPoint = 0;
            server::Give(call, possessions);
        });
        play.OpenHome();
        play.Tap("/Footer/Window/Doors/Gacha");
        play.Scene("GachaScene");
        play.See("夜祭りガチャ");
        play.Wait(1);
    }
    void Turn(int pages) {
        for (int i = 0; i < pages; ++i) {
            play.Tap("Pages/Next");
            play.Wait(0.7);
        }
    }
    int64_t Points() {
        int64_t points = 0;
        play.server.Change([&](server::Game& game) { points = game.players.begin()->second.billingPoint; });
        return points;
    }
    void TapThroughShow() {
        play.Scene("GachaAnimation");
        for (int i = 0; i < 200 && !engine::FindNode("/Canvas/Sliding/Result"); ++i) {
            play.Tap(800, 150);
            play.Wait(0.5);
        }
        play.Scene("GachaResult");
    }
    static server::Item Drops(int count) { return server::Item::Resource(1, count); }

    SettledPlay play;
};

}  // namespace

TEST_F(Gacha, TenAreDrawnShownAndListed) {
    Open({Drops(3000)});
    play.Press("10回ひく");
    play.Press("はい");
    TapThroughShow();
    play.See("x 10");
    EXPECT_EQ(Points(), 500);
    EXPECT_EQ(*UserManager::IData().BillingPoint, 500);
    for (int i = 0; i < 60 && CardAutoCombineController::HasAnimation(); ++i) {
        play.Tap(800, 150);
        play.Wait(0.5);
    }
    play.Press("ガチャへもどる");
    play.Scene("GachaScene");
    play.See("残り90回");
}

TEST_F(Gacha, ASelectDrawWaitsForTheChoice) {
    Open({Drops(250)});
    Turn(2);
    play.Press("1回ひく");
    play.See("先にカードを選んでください");
    play.Tap("GenericMsgBoxOk/ok");
    play.Press("カードを選ぶ");
    play.Scene("SelectGachaScene");
    play.Wait(1);
    play.Tap(160, 340);
    play.Tap(366, 340);
    play.Press("決定");
    play.See("変更できません");
    play.Tap("SelectGachaDialog/ok");
    play.Scene("GachaScene");
    play.See("選んだカードを見る・変える");
    play.Press("1回ひく");
    play.See("変更できません");
    play.Tap("SelectGachaDialog/ok");
    play.Press("はい");
    TapThroughShow();
    EXPECT_EQ(Points(), 0);
}

TEST_F(Gacha, FriendDrawsSkipTheShowWhenAsked) {
    Open({server::Item::Resource(3, 2000)});
    Turn(3);
    UserManager::Cache().SkipFriendGacha = true;
    play.Press("10回ひく");
    play.Press("はい");
    play.Scene("GachaResult", 3);
    play.See("お守り x");
}

TEST_F(Gacha, AShortDragReturnsAndALongerOneWrapsAroundToTheFortunesTickets) {
    Open({{server::ItemCategory::GachaTicket, 1052, 3}});
    const auto* pages = engine::FindNode("/Canvas/Sliding/Window")->Get<Top::ContainerManager>();
    play.Drag(700, 400, 800, 400, 0.3);
    play.Wait(1);
    EXPECT_EQ(pages->GachaId(), 4);
    play.Drag(700, 400, 1000, 400, 0.3);
    play.Wait(1);
    EXPECT_EQ(pages->GachaId(), 2);
    play.Press("チケット");
    play.See("おみくじ札");
    play.Press("つかう");
    play.Press("はい");
    TapThroughShow();
}

TEST_F(Gacha, TheRatesAreOnShow) {
    Open({});
    Turn(1);
    play.See("無料で1回");
    play.Press("ガチャ詳細");
    play.See("74.000%");
}

TEST_F(Gacha, TwoProductsMakeFourPagesAndTwoTabs) {
    GachaEntity two;
    for (const int id : {4, 1})
        two.gachas.push_back({.id = id, .name = "夜祭りガチャ", .banner_id = id});
    play.server.Break("GET /gachas", {.times = 1, .reply = engine::ToJson(two)});
    Open({});
    const auto* window = engine::FindNode("/Canvas/Sliding/Window");
    EXPECT_EQ(window->GetAllInChildren<Top::BaseContainer>(true).size(), 4u);
    EXPECT_EQ(window->Child("Pages/Tabs")->Children().size(), 2u);
    Turn(3);
    EXPECT_EQ(window->Get<Top::ContainerManager>()->GachaId(), 1);
}
