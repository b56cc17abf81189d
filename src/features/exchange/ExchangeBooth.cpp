/*
 * Answers what a booth's currencies and products are called, how they look and what kind of event
 * the booth belongs to. Points and seeds are told by their content id alone, while event items are
 * looked up in the master data by `master_id`. Products are resolved through their category and id
 * into a master record, whose actual type decides the rest. Failed lookups end in empty values or
 * a placeholder picture.
 */
#include "features/exchange/ExchangeBooth.h"

#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/UserManager.h"

namespace N7::ExchangeBooth {

using namespace Data;
using Utils::ResourceUtil;
using Utils::TextData;

Row<MasterEventItemData> ExchangeItem::EventItem() const {
    // Content ids below the first event item are other currencies, and a `master_id` of 0 names no
    // item, so neither is looked up.
    if (from_content_id < EVENT_ITEM_A_ID || master_id == 0)
        return {};
    return MasterDataStore::GetEventItemData(master_id);
}

std::string ExchangeItem::Name() const {
    if (from_content_id == POINT_ID)
        return TextData::Get(TextData::IDs::Exchange_Point).text;
    if (from_content_id == SEED_ID)
        return TextData::Get(TextData::IDs::Exchange_Hyakka_SEED).text;
    const auto item = EventItem();
    return item ? OrEmpty(item->name) : "";
}

engine::Sprite ExchangeItem::Icon() const {
    // Event items are tried first, so what is left is the seed, the points, or the not-found
    // picture.
    if (const auto item = EventItem())
        return GameResourceManager::Instance()->GetEventItemPartsfuchi(item->ChapterId(), item->image_id);
    if (from_content_id == SEED_ID)
        return ResourceUtil::GetHyakkaSeedIcon();
    return from_content_id == POINT_ID ? ResourceUtil::GetQuorinPointIcon()
                                       : ResourceUtil::GetNotFoundTexture();
}

std::string ExchangeItem::Display(int64_t balance) const {
    using Caps = UserManager::UserData;
    // Takes the balance as an argument instead of using `point`, so that a caller can also show
    // what would remain after a purchase.
    return ToText(from_content_id == POINT_ID ? Caps::GetDisplayExchangePoint(balance)
                                              : Caps::GetDisplayScenarioEventItem(balance),
                  "N0");
}

ExchangeBooth::EventKind ExchangeBooth::Kind() const {
    const auto chapter = MasterDataStore::GetChapterData(exchange.special_chapter_id, true);
    if (!chapter)
        return EventKind::Plain;
    // Asked before the layout, so a collaboration that borrows a layout still counts as Collab.
    if (chapter->IsCollabEvent())
        return EventKind::Collab;
    // A chapter that borrows another's layout is a rerun: id 12 with layout 7 is Playback, id 12
    // with layout 12 or none is Plain.
    return chapter->layout_id.value_or(chapter->id) != chapter->id ? EventKind::Playback : EventKind::Plain;
}

ExchangeItem ExchangeBooth::CurrencyOf(const ExchangeProductData& product) const {
    const auto found = std::ranges::find(havePoint, product.from_content_id, &ExchangeItem::from_content_id);
    // A copy, so later changes to `havePoint` don't reach it. A currency the booth doesn't list
    // comes back with 0 points.
    return found != havePoint.end() ? *found : ExchangeItem{};
}

Row<MasterEventItemData> EventItemOf(int64_t specialChapterId, int32_t contentId) {
    // Walks the whole table; the first match wins.
    for (const auto& item : MasterDataStore::GetEventItemData())
        if (item->special_chapter_id == specialChapterId && item->content_id == contentId)
            return item;
    return {};
}

std::string NameOf(const ExchangeProductData& product) {
    // A name given with the product goes before the one in the master data.
    if (!product.name.empty())
        return product.name;
    return ResourceUtil::GetItemName(
        ResourceUtil::ConvertToMasterData(product.item_category, product.master_id).get());
}

engine::Sprite RarityOf(const ExchangeProductData& product) {
    const auto record = ResourceUtil::ConvertToMasterData(product.item_category, product.master_id);
    // A cast of null gives null, so a missing record passes all three tests and ends as an empty
    // sprite. The cast pointers borrow from `record`, which has to outlive them.
    if (const auto* card = dynamic_cast<const MasterCardData*>(record.get()))
        return ResourceUtil::GetCardRarityIcon(card->IndexRarity());
    if (const auto* charm = dynamic_cast<const MasterAccessoryData*>(record.get()))
        return ResourceUtil::GetAccessoryRarityIcon(charm->IndexRarity());
    if (const auto* order = dynamic_cast<const MasterClubWorkingOrderData*>(record.get()))
        return ResourceUtil::GetAccessoryRarityIcon(order->GetFrameIndex());
    return {};
}

}  // namespace N7::ExchangeBooth
