/*
 * Checks that kinds and ids from the game data lead to the right pictures and names. One test asks
 * for icons directly. The other goes from a category and an id to a record, and from there to a
 * picture id and a name, partly through the fixture's helper. The world, the cache and the tables
 * are built anew for each test.
 */
#include <gtest/gtest.h>

#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/GachaTables.h"
#include "data/master/MasterDataContainer.h"
#include "engine/scene/World.h"
#include "tests/Errors.h"
#include "tests/FilledCache.h"
#include "tests/data/Master.h"

using namespace N7::Data;
using N7::Utils::ResourceUtil;

namespace {

class Resources : public testing::Test {
protected:
    // The picture and the name that a reward of this kind has.
    static std::pair<int64_t, std::string> Shown(ItemCategory category, int64_t id) {
        // A null record, or one that is not a MasterItemData, gives -1, so that it cannot be
        // mistaken for a record whose image id is 0.
        const auto record = ResourceUtil::ConvertToMasterData(category, id);
        const auto* item = dynamic_cast<const MasterItemData*>(record.get());
        return {item ? item->image_id : -1, ResourceUtil::GetItemName(record.get())};
    }

    // Built first and destroyed last, so a world exists for as long as the cache and the tables
    // do.
    engine::World world;
    FilledCache cache;
    Master master;
};

}  // namespace

TEST_F(Resources, SignsFitWhatTheyStandFor) {
    EXPECT_EQ(ResourceUtil::GetRarityIcon(CardRarity::MR)->name, "ui/rarity_mr");
    EXPECT_EQ(ResourceUtil::GetRarityIcon(AccessoryRarity::SSR)->name, "ui/rarity_ssr");
    for (const auto size : {ResourceUtil::Size::None, ResourceUtil::Size::S, ResourceUtil::Size::M,
                            ResourceUtil::Size::L, ResourceUtil::Size::CS})
        EXPECT_EQ(ResourceUtil::GetElementIcon(Element::Violet, size)->name, "ui/element_violet");
    EXPECT_THROW(ResourceUtil::GetElementIcon(Element::All, ResourceUtil::Size::S), std::out_of_range);
    EXPECT_THROW(ResourceUtil::GetCardRarityIcon(-1), std::out_of_range);
    // Unlike the rarity above, an id out of range does not throw here: it leads to picture 0000.
    EXPECT_EQ(ResourceUtil::GetBraveIcon(98765)->name, "Textures/Bravesystem/brave_system_0000");

    using enum ResourceUtil::PlayerCharaType;
    EXPECT_EQ(ResourceUtil::GetCharacterOnOffIcon(CAST_31).Off->name, "chara/31/icon_off");
    EXPECT_FALSE(ResourceUtil::GetCharacterOnOffIcon(All).On);
    // Asking for an icon after this shows that unloading does not prevent a later fetch.
    ResourceUtil::UnloadAll();
    EXPECT_EQ(ResourceUtil::GetGameCoinPointIcon()->name, "ui/coin");
}

TEST_F(Resources, EveryRewardHasARecord) {
    ExpectErrors("Invalid ItemCategory");
    master.Set(&MasterDataContainer::cards,
               {With<MasterCardData>([](auto& card) { card.id = 7, card.name = "はるか"; })});
    // The category may also be given as text.
    EXPECT_EQ(ResourceUtil::GetItemName(ResourceUtil::ConvertToMasterData("Card", 7).get()), "はるか");
    // The picture is not simply the id plus 10900: that holds for 103, which gives 11003, but 104
    // gives 11000 and not 11004.
    EXPECT_EQ(Shown(ItemCategory::StackEventPoint, 103).first, 11003);
    EXPECT_EQ(Shown(ItemCategory::StackEventPoint, 104).first, 11000);
    // An image id of 0 rather than -1 means that an item record came back, though this test adds
    // no row for tickets.
    EXPECT_EQ(Shown(ItemCategory::GachaTicket, 5), std::pair(int64_t{0}, std::string()));
    EXPECT_EQ(Shown(ItemCategory::EvolutionItemBig, 1).first, 20063);
    EXPECT_EQ(Shown(ItemCategory::MiscItem, 1).first, 0) << "unknown kinds have a placeholder";
    EXPECT_EQ(ResourceUtil::GetItemName(nullptr), "");

    // Currencies and other items that have no row have pictures all the same.
    for (const auto category :
         {ItemCategory::GameCoinPoint, ItemCategory::FriendPoint, ItemCategory::BillingPoint,
          ItemCategory::BraveCoin, ItemCategory::StackEventPoint, ItemCategory::ExchangePoint,
          ItemCategory::EvolutionItemSmall, ItemCategory::EvolutionItemMiddle, ItemCategory::RecordTitle})
        EXPECT_NE(ResourceUtil::GetItemSprite(Shown(category, 101).first), ResourceUtil::GetNotFoundTexture())
            << engine::WriteText(category);
}
