#pragma once

#include "data/player/ItemData.h"
#include "engine/draw/Image.h"
#include "ui/lists/ThumbnailListView.h"

// The plate of a title: its words on its board.
class RecordTitleThumbnail : public N7::View::Thumb::BaseThumb<N7::Data::RecordTitleData> {
public:
    engine::Ref<engine::Image> mainImage, bgImage;
    engine::Ref<engine::Node> basePSD, equipLabel, newIcon;
    MEMBERS(RecordTitleThumbnail, BaseThumb, required(mainImage, bgImage, basePSD, equipLabel, newIcon))

    // What somebody wears. The whole plate hides for 0, and for a title that is newer than our tables.
    void ShowWorn(int64_t titleId);
    void SetData(const N7::Data::MasterRecordTitleData& title);
    // One of the player's own, with its marks.
    void SetData(const N7::Data::RecordTitleData& title) override;
    void Reset() override { basePSD->SetActive(true); }

    void SetNewIcon(bool shown) { newIcon->SetActive(shown); }
    void SetEquipLabel(bool shown) { equipLabel->SetActive(shown); }
    bool GetDataVerified() const { return verified; }
    int64_t GetDataMasterID() const { return master_id; }

private:
    bool Draw(int64_t titleId);

    bool verified = false;
    int64_t master_id = 0;
};
