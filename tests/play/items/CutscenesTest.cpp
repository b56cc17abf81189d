/*
 * Plays the screens that follow when a duplicate raises a card or a meal is cooked, driving a
 * simulated client by taps. The card tests give Combine's static data numbered pairs of a card
 * before and after, then start it with Appear, so SetData has to come first. The screen takes the
 * pairs in turn and calls back once after the last, which the tests count in completed. The last
 * test creates its controller directly and steers it through SkipAnimation alone.
 */
#include <gtest/gtest.h>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/common/cutscenes/CardPowerUpController.h"
#include "play/Sight.h"
#include "tests/play/Home.h"
#include "ui/figures/EffectCreator.h"

using namespace N7::Data;
using Combine = CardAutoCombineController;

namespace {

// Both snapshots are built separately from the same master id, so they differ in potential alone.
// UpdateParams runs after the potential is set, so that it works from the new value.
CompositionCardData Melted(int64_t masterId, int from, int to) {
    const auto at = [&](int potential) {
        const auto card = engine::MakeShared<CardData>(masterId);
        card->potential = potential;
        card->UpdateParams();
        return card;
    };
    return {at(from), at(to)};
}

class Cutscenes : public testing::Test {
protected:
    void SetUp() override { play.OpenHome(); }
    void SeeOneCard() {
        // The first wait keeps the tap from landing in a running animation, the second lets
        // whatever the tap set off come to rest.
        play.UntilCalm();
        play.Tap(800, 540);
        play.UntilCalm();
    }

    SettledPlay play;
    int completed = 0;
};

}  // namespace

TEST_F(Cutscenes, WithoutARisenCardTheScreenGoesOnAtOnce) {
    // A rise from 2 to 2 counts as data but leaves nothing to show, so Appear calls back before it
    // returns and no controller is left in the scene.
    Combine::SetData({{1, Melted(100010, 2, 2)}});
    EXPECT_TRUE(Combine::HasAnimation());
    Combine::Appear([&] { ++completed; });
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(engine::Find<Combine>());
}

TEST_F(Cutscenes, CardsComeInTurnAndOnlyReachingTheBorderIsRewarded) {
    const auto gifted = MasterDataStore::GetCardData(300012);  // evolved: duplicates bring charms
    ASSERT_GT(gifted->potential_gift_id, 0);
    const int border = gifted->potential_gift_border;
    // The first pair steps onto the border and earns the gift dialog. The second starts on the
    // border and rises by two, so it brings x2 and no gift dialog.
    Combine::SetData(
        {{1, Melted(gifted->id, border - 1, border)}, {2, Melted(gifted->id, border, border + 2)}});
    Combine::Appear([&] { ++completed; });
    play.Run("until Board/Icon/Mark2");  // as far as it has evolved
    EXPECT_FALSE(play::FindVisible("Board/Icon/Mark3"));
    play.Back();  // leads nowhere from here
    SeeOneCard();
    play.See("プレゼントボックスに届きました！");
    play.Run("tap PotentialRewardDialog/ok");
    play.See("x2");
    EXPECT_EQ(completed, 0);
    SeeOneCard();
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(Combine::HasAnimation());
    play.UntilReachable("Doors/Card");
}

// One of them ends with a picture to which no card of that id belongs.
TEST_F(Cutscenes, ADuplicateOfEachCardCanBeShown) {
    for (const auto& card : MasterDataStore::AllCards()) {
        SCOPED_TRACE(card->id);
        Combine::SetData({{1, Melted(card->id, 0, 1)}});
        Combine::Appear();
        play.Until("Board/Icon/CardThumbnail(Clone)");
        // Nobody taps here, so Dismiss has to end this card's screen before the next card sets its
        // data.
        Combine::Dismiss();
    }
}

TEST_F(Cutscenes, ACardWithAPictureOfItsOwnEarnsTheBackground) {
    Combine::SetData({{1, Melted(200240, 2, 3)}});
    Combine::Appear([&] { ++completed; });
    SeeOneCard();
    play.See("カード背景");
    play.See("を獲得しました！");
    play.Run("tap PotentialRewardDialog/ok");
    play.Until([&] { return completed == 1; });
}

TEST_F(Cutscenes, ARewardThatTheTablesLackHoldsNobodyUp) {
    auto& row = const_cast<MasterCardData&>(*MasterDataStore::GetCardData(300012));
    // The row belongs to the master tables and is changed in place, so the old id that exchange
    // returns is kept and written back at the end.
    const int64_t gift = std::exchange(row.potential_gift_id, 999999);
    ExpectErrors("Not Found MasterGiftData 999999");
    Combine::SetData({{1, Melted(row.id, row.potential_gift_border - 1, row.potential_gift_border)}});
    Combine::Appear([&] { ++completed; });
    SeeOneCard();
    EXPECT_EQ(completed, 1);
    row.potential_gift_id = gift;
}

TEST_F(Cutscenes, TheFirstSkipServesTheDishAndTheSecondAsksForTheEnd) {
    auto* meal = N7::EffectCreator::Create<CardPowerUpController>(CardPowerUpController::Path);
    meal->cpup->NoodleID = meal->cpup->NoodleSourceID = 30002;
    meal->cpup->NoodleName = "月見旅めん";
    meal->cpup->SetBigHit(true);
    // SkipAnimation returns true while there is something left to skip and false once the dish is
    // served, so the first call has to fall within the animation.
    play.Wait(0.6);  // it is skipped half way
    EXPECT_TRUE(meal->SkipAnimation());
    play.UntilCalm();
    play.See("大成功！");
    play.See("月見旅めん");
    EXPECT_FALSE(play::FindVisible("Stage/Object"));
    EXPECT_FALSE(meal->SkipAnimation());
}
