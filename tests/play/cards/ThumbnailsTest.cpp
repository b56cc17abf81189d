/*
 * Puts thumbnails and a recipe line into the home scene and reads back the nodes, texts, bar
 * widths and colors that come of their data. The fixture opens the home before the test body runs
 * and hands out parents below the canvas. The tests give such a parent to the creating code, feed
 * values in and compare at once, except for the bar, which moves and so is read after the play has
 * calmed down.
 */
#include <gtest/gtest.h>

#include "data/rules/GameConstants.h"
#include "engine/scene/World.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"
#include "features/common/ItemWidgets.h"
#include "tests/play/Home.h"

using namespace N7::Data;

namespace {

struct Thumbnails : testing::Test {
    Thumbnails() { play.OpenHome(); }

    // A place of 120 units on the screen, the next one each time.
    engine::Node* Place() {
        engine::Node& place =
            engine::Instantiate(*engine::FindTemplate("Common/Picture"), engine::FindNode("/Canvas"));
        place.SetSize({120, 120});
        // Nine places to a row, from x = -600 to 600: the tenth (placed = 9) starts the second row
        // at x = -600, y = 30.
        place.SetAt({-600.0f + 150 * (placed % 9), 200.0f - 170 * (placed / 9)});
        ++placed;
        return &place;
    }

    SettledPlay play;
    int placed = 0;
};

TEST_F(Thumbnails, EveryKindOfRewardHasItsPictureAndName) {
    using enum ItemCategory;
    const struct {
        ItemCategory category;
        int64_t id;
        bool pictured;
    } rewards[] = {{Card, 100010, true},         {Accessory, 9, true},          {EnhancementItem, 21, true},
                   {EnhancementItem, 4, true},   {StaminaItem, 1, true},        {GameCoinPoint, 0, true},
                   {BillingPoint, 0, true},      {BuffItem, 1, true},           {InstantStaminaItem, 1, true},
                   {ClubWoirkingOrder, 1, true}, {AutoClearTicket, 1, true},    {RecordTitle, 1, true},
                   {ExchangePoint, 0, false},    {StackEventPoint, 101, false}, {EvolutionItemBig, 0, false}};
    for (const auto& [category, id, pictured] : rewards) {
        SCOPED_TRACE(static_cast<int>(category));
        const Thumbnail made = CreateThumbnail(category, id, Place());
        // The record must be found for unpictured rewards too; these lack both node and name.
        EXPECT_TRUE(made.record);
        EXPECT_EQ(static_cast<bool>(made.node), pictured);
        EXPECT_EQ(made.name.empty(), !pictured);
    }
    EXPECT_TRUE(CreateThumbnail(Accessory, 9, Place()).node->Get<AccessoryThumbnail>()->icon->sprite);
}

TEST_F(Thumbnails, TheBarOfACharmGrowsToItsShareOfTheNextLevel) {
    auto& charm = AccessoryThumbnail::Create(Place());
    // The width before any SetPotential call is the measure of a full bar.
    const float full = charm.fill->node->Size().x;
    const struct {
        int copies, needed;
        const char* text;
        float share;
        bool ready;
    } cases[] = {{2, 5, "2/5", 0.4f, false}, {7, 5, "7/5", 1, true}, {3, 0, "3/-", 1, false}};
    for (const auto& [copies, needed, text, share, ready] : cases) {
        charm.SetPotential(1, 9);  // a bar that still grows must not win
        charm.SetPotential(copies, needed);
        // The bar takes time to reach its share: 2 of 5 ends at 0.4 of the full width, 7 of 5 is
        // capped at 1.
        play.UntilCalm();
        EXPECT_EQ(charm.potentialTxt->text, text);
        EXPECT_NEAR(charm.fill->node->Size().x, share * full, 0.01f) << text;
        EXPECT_EQ(charm.enhanceIcon->IsActive(), ready) << text;
        // With nothing needed the bar is full but pink, and the icon stays hidden.
        EXPECT_EQ(charm.fill->color, needed ? ColorPreset::Yellow : ColorPreset::Pink) << text;
    }
}

TEST_F(Thumbnails, ALineOfARecipeShowsAShortageInRed) {
    auto& line =
        *engine::Instantiate(*engine::FindTemplate("Item/ItemCount"), Place()).Get<ItemCountDisplay>();
    line.SetData({"葉", 3, 5, 10110});
    // 3 held less 5 needed gives -2.
    EXPECT_EQ(line.resultCountLable->text, "-2");
    EXPECT_NE(line.resultCountLable->color, line.countLabel->color);
    line.SetData({"葉", 12000, 10, 10110});
    // Both numbers stop at 9999, though 12000 less 10 leaves 11990.
    EXPECT_EQ(line.countLabel->text, "9999");
    EXPECT_EQ(line.resultCountLable->text, "9999");
    EXPECT_EQ(line.resultCountLable->color, line.countLabel->color);
}

}  // namespace
