/*
 * Draws a charm as a thumbnail: frame, background and icon from its master data, then level and
 * progress to the next level from the player's data. The overload for a player's charm goes
 * through the one for master data, and an empty charm shows the remove icon instead. Reset must
 * run before the bar is drawn, as it records the full size that SetPotential scales. Display modes
 * switch parts on and off, so they belong after SetData, which turns the potential on again.
 */
#include "features/common/AccessoryThumbnail.h"

#include "app/MotionUtil.h"
#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/rules/GameConstants.h"
#include "features/common/ThumbnailParts.h"

using namespace N7;
using namespace N7::Data;
using ThumbnailParts::At;

COMPONENT(AccessoryThumbnail)

AccessoryThumbnail& AccessoryThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    return ThumbnailParts::Make<AccessoryThumbnail>("Layouts/Prefabs/Accessory/AccessoryThumbnail", parent,
                                                    worldPositionStays);
}

void AccessoryThumbnail::OnCreate() {
    // SetData may have come first and done this already; a second reset would wipe the texts it
    // filled in.
    if (!isReseted)
        Reset();
}

void AccessoryThumbnail::Reset() {
    BaseThumb::Reset();
    // Taken the first time only: later the bar may be shortened by SetPotential, and its width
    // would pass for the full one.
    if (!isReseted)
        defalutFillSize = fill->node->Size();
    isReseted = true;
    for (const auto& part : {stanby, enhanceIcon, grayOutImage, potentialContainer})
        part->SetActive(false);
    lvMaxTxt->node->SetActive(false);
    potentialTxt->text = "";
    lvTxt->text = "";
}

void AccessoryThumbnail::SetData(const MasterAccessoryData& m) {
    if (!isReseted)  // below a hidden node, where OnCreate is yet to come
        Reset();
    basePSD->SetActive(true);
    removeIcon->node->SetActive(false);
    elementIcon->sprite = At(elementIcons, m.IndexElement());
    frameImg->sprite = At(frameImgs, m.IndexRarity());
    bgImg->sprite = At(bgImgs, m.IndexRarity());
    SetImage(m.unique_id);
    onSetMasterData.Send(&m);
}

void AccessoryThumbnail::SetData(const Accessory& data) {
    if (!data) {
        // Listeners of onSetData hear nothing of an empty thumbnail, since this branch returns
        // before the send.
        AccessoryId = -1;
        basePSD->SetActive(false);
        removeIcon->node->SetActive(true);
        SetGrayOut(false);
        return;
    }
    AccessoryId = data->id;
    const auto master = data->MasterData();
    // Has to precede the level and the potential, because it may call Reset, which blanks both.
    SetData(*master);
    if (AccessoryId != -1) {
        lvTxt->text = Format("Lv{0}", data->level);
        lvMaxTxt->node->SetActive(data->level >= master->max_level);
    }
    SetPotential(data->quantity, data->next_quantity);
    onSetData.Send(data);
}

void AccessoryThumbnail::SetPotential(int current, int max) {
    Potential = current;
    MaxPotential = max;
    // A max below 1 means that no level follows: the text reads like 5/- and the bar is full and
    // pink. Otherwise 3 of 4 fills 0.75 of the width, and from 4 of 4 on enhanceIcon shows while
    // the bar stays clamped at full.
    const bool hasNextLevel = max >= 1;
    potentialContainer->SetActive(true);
    potentialTxt->text = hasNextLevel ? Format("{0}/{1}", current, max) : Format("{0}/-", current);
    enhanceIcon->SetActive(hasNextLevel && current >= max);
    fill->color = hasNextLevel ? ColorPreset::Yellow : ColorPreset::Pink;
    engine::KillTweens(fill->node);
    if (!hasNextLevel)
        return fill->node->SetSize(defalutFillSize);
    const float share = std::clamp(static_cast<float>(current) / static_cast<float>(max), 0.0f, 1.0f);
    Utils::MotionUtil::FromToWidth(fill->node, 0, share * defalutFillSize.x, 0.5f, engine::Ease::OutQuad)
        .InRealTime();
}

void AccessoryThumbnail::SetPotential(int previous, int current, int max) {
    potentialContainer->SetActive(true);
    if (previous == current) {
        potentialTxt->text = Format("{0}/{1}", previous, max);
        return;
    }
    Potential = current;
    MaxPotential = max;
}

void AccessoryThumbnail::SetImage(int64_t id) {
    imageId = id;
    // This and the next step undo SetHighResolutionImage, which disables the icon and loads a
    // picture under its node.
    ClearLargeImage();
    icon->SetEnabled(true);
    icon->sprite = GameResourceManager::Instance()->GetAccessoryCropedImage(id);
}

void AccessoryThumbnail::SetHighResolutionImage() {
    ClearLargeImage();
    icon->SetEnabled(false);
    icon->sprite = {};
    // Relies on the id that SetImage kept, so the data must be set first.
    GameResourceManager::Instance()->GetAccessoryIcon(imageId, icon->node);
}

void AccessoryThumbnail::ClearLargeImage() {
    // Ends only if Destroy takes the node out of Children() at once; with a delayed removal the
    // same front child would come up forever.
    while (!icon->node->Children().empty())
        engine::Destroy(icon->node->Children().front());
}

bool AccessoryThumbnail::SetCurrentyInUsed(bool selected) {
    stanby->SetActive(selected);
    SetGrayOut(selected);
    return false;
}

void AccessoryThumbnail::SetDisplayMode(DisplayMode mode) {
    const auto hide = [](std::initializer_list<engine::Ref<engine::Node>> parts) {
        for (const auto& part : parts)
            part->SetActive(false);
    };
    // Each mode touches only the parts it names, and the others keep their state. List after
    // Gacha, for instance, brings the level back but leaves potentialContainer hidden until
    // SetPotential runs.
    switch (mode) {
        case DisplayMode::List:
            return lvContainer->SetActive(true);
        case DisplayMode::Gacha:
            return hide({lvContainer, enhanceIcon, potentialContainer});
        case DisplayMode::Shop:
            return hide({lvContainer, enhanceIcon, stanby});
        case DisplayMode::HideBarAndAnimation:
            return hide({lvContainer, enhanceIcon});
        case DisplayMode::Profile:
        case DisplayMode::ShopComfirm:
            return hide({lvContainer, enhanceIcon, stanby, potentialContainer});
        case DisplayMode::Friend:
            lvContainer->SetActive(true);
            return hide({enhanceIcon, stanby, potentialContainer});
        case DisplayMode::DeckSelect:
            lvContainer->SetActive(true);
            return hide({enhanceIcon});
    }
}

void AccessoryThumbnail::UpdateBottomText(ParameterType type) {
    // Looked up by id at each call, so the figures are those the store holds now; a charm it does
    // not have keeps its text.
    const auto accessory = DataStore::GetAccessoryData(AccessoryId);
    if (!accessory)
        return;
    switch (type) {
        case ParameterType::Cost:
            lvTxt->text = ToText(accessory->cost);
            break;
        case ParameterType::Hp:
            lvTxt->text = ToText(accessory->hit_point);
            break;
        case ParameterType::Attack:
            lvTxt->text = ToText(accessory->attack);
            break;
        default:
            lvTxt->text = Format("Lv {0}", accessory->level);
    }
    // The mark for the top level goes with the level text, so it is hidden beside cost, hit points
    // or attack.
    lvMaxTxt->node->SetActive(type == ParameterType::Level && accessory->IsLevelMax());
}
