/*
 * Turns a reward's category and id into a table row, a fitting widget and its texts.
 * CreateThumbnail looks up the row, HasPicture decides whether anything is drawn, and Draw picks
 * the widget type, which Fill creates and fills. FitThumbnail then scales the result to its
 * parent.
 */
#include "features/common/CreateThumbnail.h"

#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/MasterDataStore.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CardThumbnail.h"
#include "features/common/ItemThumbnails.h"

using namespace N7::Data;
using N7::Utils::ResourceUtil;

namespace {

// Side of the picture in layout units, without anything that hangs below it.
constexpr float pictureSide = 168;

// Works on ranges of ItemCategory, both ends included, so it depends on the order of the
// enumerators. A new one placed between Card and RecordTitle has a picture unless it falls in an
// excluded range.
bool HasPicture(ItemCategory category) {
    using enum ItemCategory;
    const auto within = [category](ItemCategory first, ItemCategory last) {
        return category >= first && category <= last;
    };
    return within(Card, RecordTitle) && !within(CharacterScenario, SubScenario) &&
           !within(Familiarity, CardBackground) && category != ClubActivityRequest &&
           category != StackEventPoint && !within(ConsumptionResourceItem, EvolutionItemBig) &&
           category != PackageItem;
}

// The cast is unchecked: Draw must name the Master type that belongs to the category. The
// `requires` test passes the row itself to widgets that take a reference, like CardThumbnail, and
// the shared pointer to the others.
template <class Widget, class Master>
engine::Node* Fill(const Row<BaseMasterData>& record, engine::Node* parent) {
    Widget& widget = Widget::Create(parent);
    const Row<Master> row = std::static_pointer_cast<const Master>(record);
    if constexpr (requires { widget.SetData(*row); })
        widget.SetData(*row);
    else
        widget.SetData(row);
    return widget.node;
}

engine::Node* Draw(ItemCategory category, const Row<BaseMasterData>& record, engine::Node* parent) {
    // Without a record the category is treated as None, so the default case draws ItemThumbnail,
    // which accepts an empty row. The other widgets would dereference it.
    switch (record ? category : ItemCategory::None) {
        case ItemCategory::Card:
            return Fill<CardThumbnail, MasterCardData>(record, parent);
        case ItemCategory::Accessory:
            return Fill<AccessoryThumbnail, MasterAccessoryData>(record, parent);
        case ItemCategory::EnhancementItem:
            return Fill<EnhancementItemThumbnail, MasterEnhancementItemData>(record, parent);
        case ItemCategory::BuffItem:
            return Fill<BuffItemThumbnail, MasterBuffItemData>(record, parent);
        case ItemCategory::InstantStaminaItem:
            return Fill<InstantStaminaItemThumbnail, MasterInstantStaminaItemData>(record, parent);
        case ItemCategory::ClubWoirkingOrder:
            return Fill<ClubWorkingOrderThumbnail, MasterClubWorkingOrderData>(record, parent);
        default:
            return Fill<ItemThumbnail, BaseMasterData>(record, parent);
    }
}

}  // namespace

Thumbnail CreateThumbnail(ItemCategory category, int64_t masterId, engine::Node* parent) {
    Thumbnail made;
    if (!MasterDataStore::Lacks(category, masterId))
        made.record = IfKnown([&] { return ResourceUtil::ConvertToMasterData(category, masterId); });
    // The record is still handed back, but name, description and node stay empty.
    if (!HasPicture(category))
        return made;
    made.node = Draw(category, made.record, parent);
    if (auto* touchArea = made.node->Get<engine::Image>())
        touchArea->touchTarget = false;
    FitThumbnail(*made.node);
    made.name = ResourceUtil::GetItemName(made.record.get());
    if (const auto* card = dynamic_cast<const MasterCardData*>(made.record.get()))
        made.description = OrEmpty(card->description);
    // An order carries its wording in `title`, which replaces the name found above.
    if (const auto* order = dynamic_cast<const MasterClubWorkingOrderData*>(made.record.get()))
        made.name = OrEmpty(order->title);
    return made;
}

void FitThumbnail(engine::Node& thumbnail) {
    // In a parent of 84 by 100 the factor is 84 / 168 = 0.5. A thumbnail 200 high then moves by
    // (168 - 200) / 2 * 0.5 = -8, so its picture fills the parent and the extra height hangs
    // below. Without a parent, or with one of no size, the scale stays 1.
    const engine::Vec2 room = thumbnail.Parent() ? thumbnail.Parent()->Size() : engine::Vec2();
    const float side = std::min(room.x, room.y);
    const float factor = side > 0 ? side / pictureSide : 1;
    thumbnail.SetScale({factor, factor, 1});
    thumbnail.SetAt({0, (pictureSide - thumbnail.Size().y) / 2 * factor});
}
