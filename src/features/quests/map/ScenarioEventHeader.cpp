/*
 * Shows the player's balance of up to three items of an event. UpdateEventItem finds the chapter's
 * items in the master data, takes their counts from the server's reply and copies them to the
 * player's data as well; ShowItem then draws from the stored arrays. It has to come second, and
 * alone it redraws the last known counts.
 */
#include "features/quests/map/ScenarioEventHeader.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/UserManager.h"
#include "engine/scene/Node.h"

using N7::Data::MasterDataStore;

COMPONENT(ScenarioEventHeader)

namespace {

constexpr int ContentIdOfA = 41;

int32_t CountOf(const N7::Entities::EventItemsEntity& reply, int64_t masterId) {
    // Entries may be null and are passed over. An item that the reply lacks counts as 0.
    for (const auto& [key, item] : reply.event_items)
        if (item && item->master_id == masterId)
            return item->quantity;
    return 0;
}

void Show(int64_t masterId, int32_t count, engine::Text& text, engine::Image& icon) {
    // The parent holds icon and text, so both vanish together. The return keeps an id of 0 from
    // being looked up.
    icon.node->Parent()->SetActive(masterId != 0);
    if (masterId == 0)
        return;
    const auto item = MasterDataStore::GetEventItemData(masterId);
    icon.sprite =
        N7::GameResourceManager::Instance()->GetEventItemPartsResultEnd(item->ChapterId(), item->image_id);
    text.text = ToText(UserManager::UserData::GetDisplayScenarioEventItem(count), "N0");
}

}  // namespace

void ScenarioEventHeader::Init(const N7::Entities::EventItemsEntity& reply, int64_t chapterId) {
    UpdateEventItem(reply, chapterId);
    ShowItem();
}

void ScenarioEventHeader::UpdateEventItem(const N7::Entities::EventItemsEntity& reply, int64_t chapterId) {
    auto& player = UserManager::IData();
    // Pointers in the same order as the slots, so one index serves the ids, the counts and the
    // player's balances.
    const std::array balances{&player.Event_A_Point, &player.Event_B_Point, &player.Event_C_Point};
    for (const auto& item : MasterDataStore::GetEventItemData()) {
        // Content ids 41, 42 and 43 give slots 0, 1 and 2; 44 would give 3 and is skipped, as is
        // any below 41.
        const int place = item->content_id - ContentIdOfA;
        if (item->special_chapter_id != chapterId || place < 0 || place >= std::ssize(balances))
            continue;
        masterId.at(place) = item->id;
        havePoint.at(place) = CountOf(reply, item->id);
        *balances[place] = havePoint[place];
    }
}

void ScenarioEventHeader::ShowItem() {
    Show(masterId[0], havePoint[0], *exchangePointText_A, *iconSprite_A);
    Show(masterId[1], havePoint[1], *exchangePointText_B, *iconSprite_B);
    Show(masterId[2], havePoint[2], *exchangePointText_C, *iconSprite_C);
}
