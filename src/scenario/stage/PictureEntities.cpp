/*
 * Shows pictures, plain or fitted to the height of the stage. Setup asks the virtual Load for the
 * picture, so the kinds differ in where it comes from. Fitted ones pass every change of picture or
 * colour on to their side images.
 */
#include "scenario/stage/PictureEntities.h"

#include "scenario/files/DataLoader.h"
#include "scenario/player/ScenarioConfig.h"

namespace pemmit::Scenario::Entity {

using Common::DataLoader;

COMPONENT(SpriteEntity)
COMPONENT(BGEntity)
COMPONENT(StillEntity)

void SpriteEntity::Setup(const std::string& name) {
    Name = name;
    image->sprite = Load(name);
    image->SetNativeSize();
    image->SetEnabled(static_cast<bool>(image->sprite));
}

engine::Sprite SpriteEntity::Load(const std::string& name) const {
    return DataLoader::LoadSprite(name, false);
}

void FittedEntity::Setup(const std::string& name) {
    // First the picture, as ShowSides copies from it.
    SpriteEntity::Setup(name);
    ShowSides();
}

void FittedEntity::SetColor(float r, float g, float b, float a) {
    SpriteEntity::SetColor(r, g, b, a);
    ShowSides();
}

void FittedEntity::SetAlpha(float alpha) {
    SpriteEntity::SetAlpha(alpha);
    ShowSides();
}

void FittedEntity::ShowSides() {
    for (const auto& side : sides) {
        side->sprite = image->sprite;
        side->color = image->color;
        side->SetEnabled(image->IsEnabled());
    }
}

float FittedEntity::FixScale() const {
    const float height = image->sprite.Size().y;
    // A picture 540 high on a stage of 1080 gives 2. Without a picture it is 1, so that GetScale
    // can still divide by it.
    return height > 0 ? ScenarioConfig::ScreenSize.y / height : 1;
}

engine::Sprite BGEntity::Load(const std::string& name) const {
    return DataLoader::LoadBG(name, false);
}

engine::Sprite StillEntity::Load(const std::string& name) const {
    return DataLoader::LoadStill(name, false);
}

}  // namespace pemmit::Scenario::Entity
