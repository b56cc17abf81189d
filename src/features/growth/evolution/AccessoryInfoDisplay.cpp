/*
 * Fills a small panel with an accessory's thumbnail and count, and a larger variant with its name
 * and two optional texts. The variant runs the base step first and then adds its own labels, so
 * both share one way of building the thumbnail.
 */
#include "features/growth/evolution/AccessoryInfoDisplay.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "engine/scene/World.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CreateThumbnail.h"

namespace N7::Card::Evolution {

COMPONENT(AccessoryInfoDisplay)
COMPONENT(ResultAccessoryInfoDisplay)

void AccessoryInfoDisplay::SetData(const Data::MasterAccessoryData& accessoryMaster) {
    // The children are copied into a vector first, so that destroying one cannot disturb the list
    // being walked. Clearing them lets SetData run repeatedly without piling up thumbnails.
    for (engine::Node* old :
         std::vector(thumbContainer->Children().begin(), thumbContainer->Children().end()))
        engine::Destroy(old);
    auto& thumbnail = AccessoryThumbnail::Create(thumbContainer.get());
    thumbnail.SetData(accessoryMaster);
    thumbnail.SetDisplayMode(AccessoryThumbnail::DisplayMode::HideBarAndAnimation);
    FitThumbnail(*thumbnail.node);
}

void AccessoryInfoDisplay::SetCount(int count) {
    countLabel->text = ::Format("x{0}", count);
}

void ResultAccessoryInfoDisplay::SetData(const Data::MasterAccessoryData& accessoryMaster) {
    AccessoryInfoDisplay::SetData(accessoryMaster);
    nameLabel->text = Data::OrEmpty(accessoryMaster.name);
    // Both labels may be unset, so each is tested before use.
    if (rarityLabel)
        rarityLabel->text = ::Format("rarity : {0}", engine::WriteText(accessoryMaster.rarity));
    if (skillLabel)
        skillLabel->text = ::Format("skillID : {0}", accessoryMaster.skill_id);
}

}  // namespace N7::Card::Evolution
