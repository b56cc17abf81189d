/*
 * Makes title plates from a template and draws them from the master tables. ShowWorn and the
 * SetData for the player's own titles both go through Draw, which looks up the id and passes the
 * row to the other SetData. That one resets the plate and puts in both images.
 */
#include "ui/widgets/RecordTitleThumbnail.h"

#include "assets/GameResourceManager.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"

COMPONENT(RecordTitleThumbnail)

using namespace N7::Data;

RecordTitleThumbnail& RecordTitleThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    engine::Node& made = engine::Instantiate(*engine::FindTemplate(templatePath), nullptr);
    made.SetParent(parent, worldPositionStays);
    return *made.Get<RecordTitleThumbnail>();
}

void RecordTitleThumbnail::Reset() {
    basePSD->SetActive(true);
    mainImage->color = {1, 1, 1, 1};
}

void RecordTitleThumbnail::SetUnknown() {
    Reset();
    mainImage->color = {0, 0, 0, 1};
}

void RecordTitleThumbnail::ShowWorn(int64_t titleId) {
    // For 0 nothing is looked up. This switches the whole node, while SetData for the player's own
    // hides only basePSD.
    node->SetActive(titleId != 0 && Draw(titleId));
}

void RecordTitleThumbnail::SetData(const MasterRecordTitleData& title) {
    Reset();
    mainImage->sprite = N7::GameResourceManager::Instance()->GetRecordTitleTextImage(title.text_image_id);
    bgImage->sprite = N7::GameResourceManager::Instance()->GetRecordTitleBoardImage(title.board_image_id);
}

void RecordTitleThumbnail::SetData(const RecordTitleData& title) {
    basePSD->SetActive(title.master_id > 0);
    // With no title, verified and master_id keep what the last one set.
    if (title.master_id <= 0)
        return;
    verified = title.verified != 0;
    master_id = title.master_id;
    Draw(master_id);
}

bool RecordTitleThumbnail::Draw(int64_t titleId) {
    try {
        SetData(*MasterDataStore::GetRecordTitleData(titleId));
        return true;
    } catch (const std::invalid_argument& error) {
        // Only this kind of exception means an unusable id here; others pass on to the caller.
        engine::LogDebug(error.what());
        return false;
    }
}
