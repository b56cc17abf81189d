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
    for (const auto& [key, item] : reply.event_items)
        if (item && item->master_id == masterId)
            return item->quantity;
    return 0;
}

}  // namespace

void ScenarioEventHeader::UpdateEventItem(const N7::Entities::EventItemsEntity& reply, int64_t chapterId) {
    auto& player = UserManager::IData();
    const std::array balances{&player.Event_A_Point, &player.Event_B_Point, &player.Event_C_Point};
    for (const auto& item : MasterDataStore::GetEventItemData()) {
        const int place = item->content_id - ContentIdOfA;
        if (item->special_chapter_id != chapterId || place < 0 || place >= std::ssize(balances))
            continue;
        Slot& slot = slots.at(place);
        slot.masterId = item->id;
        slot.havePoint = CountOf(reply, item->id);
        *balances[place] = slot.havePoint;
    }
}

void ScenarioEventHeader::ShowItem() {
    for (const Slot& slot : slots) {
        slot.icon->node->Parent()->SetActive(slot.masterId != 0);
        if (slot.masterId == 0)
            continue;
        const auto item = MasterDataStore::GetEventItemData(slot.masterId);
        slot.icon->sprite = N7::GameResourceManager::Instance()->GetEventItemPartsResultEnd(item->ChapterId(),
                                                                                            item->image_id);
        slot.count->text = ToText(UserManager::UserData::GetDisplayScenarioEventItem(slot.havePoint), "N0");
    }
}
