#pragma once

#include "data/player/ItemData.h"
#include "engine/draw/Image.h"
#include "ui/lists/ThumbnailListView.h"

// The plate of a title: its words on its board.
class RecordTitleThumbnail : public N7::View::Thumb::BaseThumb<N7::Data::RecordTitleData> {
public:
    enum class DisplayMode { List, Profile, Home, Support, Friend };  // it looks the same in all

    engine::Ref<engine::Image> mainImage, bgImage;
    engine::Ref<engine::Node> basePSD, equipLabel, newIcon;
    MEMBERS(RecordTitleThumbnail, BaseThumb, required(mainImage, bgImage, basePSD, equipLabel, newIcon))

    static constexpr const char* templatePath = "Layouts/Prefabs/RecorDTitle/RecordTitleThumbnail";
    static RecordTitleThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    // What somebody wears. The whole plate hides for 0, and for a title that is newer than our tables.
    void ShowWorn(int64_t titleId);
    void SetData(const N7::Data::MasterRecordTitleData& title);
    // One of the player's own, with its marks.
    void SetData(const N7::Data::RecordTitleData& title) override;
    void Reset() override;
    // Its words as a black shape, until it is given a title.
    void SetUnknown();

    void SetNewIcon(bool shown) { newIcon->SetActive(shown); }
    void SetEquipLabel(bool shown) { equipLabel->SetActive(shown); }
    bool GetDataVerified() const { return verified; }
    int64_t GetDataMasterID() const { return master_id; }

private:
    bool Draw(int64_t titleId);

    bool verified = false;
    int64_t master_id = 0;
};
ENUM_NAMES(RecordTitleThumbnail::DisplayMode, List, Profile, Home, Support, Friend)
