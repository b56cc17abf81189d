#pragma once

#include <vector>

#include "data/player/AccessoryData.h"
#include "engine/draw/Image.h"
#include "ui/lists/ThumbnailListView.h"

namespace N7::Data {
struct MasterAccessoryData;
}

// A charm as a small picture, with its level and a bar of the copies that the next level takes. It only
// draws; owners set the display mode and their marks after each fill.
class AccessoryThumbnail : public N7::View::Thumb::BaseThumb<engine::Shared<N7::Data::AccessoryData>> {
public:
    using Accessory = engine::Shared<N7::Data::AccessoryData>;

    enum class DisplayMode {
        List,
        Gacha = 2,
        Shop,
        HideBarAndAnimation,
        Evolution = HideBarAndAnimation,
        Profile,
        ShopComfirm,
        Friend,
        DeckSelect
    };
    // What stands in place of the level.
    enum class ParameterType { Level, Cost, Hp, Attack };

    engine::Ref<engine::Node> lvContainer;
    engine::Ref<engine::Text> lvTxt, lvMaxTxt;
    engine::Ref<engine::Node> potentialContainer;
    engine::Ref<engine::Text> potentialTxt;
    engine::Ref<engine::Image> fill;
    std::vector<engine::Sprite> elementIcons;  // by MasterAccessoryData::IndexElement
    engine::Ref<engine::Image> elementIcon;
    std::vector<engine::Sprite> frameImgs;  // by MasterAccessoryData::IndexRarity
    engine::Ref<engine::Image> frameImg;
    std::vector<engine::Sprite> bgImgs;  // likewise
    engine::Ref<engine::Image> bgImg;
    engine::Ref<engine::Node> enhanceIcon, stanby, grayOutImage;
    engine::Ref<engine::Image> removeIcon;
    engine::Ref<engine::Node> basePSD;
    engine::Ref<engine::Image> icon;
    MEMBERS(AccessoryThumbnail, BaseThumb,
            required(lvContainer, lvTxt, lvMaxTxt, potentialContainer, potentialTxt, fill, elementIcons,
                     elementIcon, frameImgs, frameImg, bgImgs, bgImg, enhanceIcon, stanby, grayOutImage,
                     removeIcon, basePSD, icon))

    int64_t AccessoryId = 0;  // -1: an empty place, or one that the player doesn't own
    int Potential = 0, MaxPotential = 0;

    static AccessoryThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const N7::Data::MasterAccessoryData& m);  // no charm of the player's
    void SetData(const Accessory& data) override;          // none: an empty place
    engine::Stream<Accessory> OnSetData() const { return onSetData; }
    engine::Stream<const N7::Data::MasterAccessoryData*> OnSetMasterData() const { return onSetMasterData; }
    void Reset() override;

    // The copies, and how many the next level takes (below 1: there is none). The bar grows from empty.
    void SetPotential(int current, int max);
    // Writes the numbers if nothing has changed; else only remembers them, for the owner to show later.
    void SetPotential(int previous, int current, int max);
    void SetImage(int64_t id);
    void SetHighResolutionImage();
    void SetDisplayMode(DisplayMode mode);
    void SetGrayOut(bool active) { grayOutImage->SetActive(active); }
    bool GetCurrentlyInUsed() const { return grayOutImage->IsActive(); }
    bool SetCurrentyInUsed(bool selected);  // always false
    void UpdateBottomText(ParameterType type);

    void OnCreate() override;

private:
    void ClearLargeImage();

    int64_t imageId = 0;
    bool isReseted = false;
    engine::Vec2 defalutFillSize;
    engine::Subject<Accessory> onSetData;
    engine::Subject<const N7::Data::MasterAccessoryData*> onSetMasterData;
};

ENUM_NAMES(AccessoryThumbnail::DisplayMode, List, Gacha, Shop, HideBarAndAnimation, Profile, ShopComfirm,
           Friend, DeckSelect)
ENUM_NAMES(AccessoryThumbnail::ParameterType, Level, Cost, Hp, Attack)
