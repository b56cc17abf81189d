/*
 * Draws a character's figure from a rig and a picture of parts, in the pose that its fields hold.
 * Show and DressLikeCard pick the rig and hand the picture to the renderer or image on the same
 * node; those call back into Puppet::Paint with their sprite, scale and feet position.
 * DressLikeCard replaces only rig and parts, so it comes after Show, which also sets the
 * animations and would put the plain clothes back.
 */
#include "ui/figures/Puppet.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "engine/draw/Painter.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Node.h"
#include "ui/figures/SDCharacter.h"

COMPONENT(Puppet)
COMPONENT(PuppetRenderer)
COMPONENT(PuppetImage)

namespace {

// A hundred canvas units of the rig make one unit of the world.
constexpr float WorldUnit = 0.01f;
constexpr float OwnHeight = 250, AboveEdge = 6;  // on a canvas

std::string BundleOf(int64_t cardImage) {
    return N7::ArtId{N7::Art::CardCharacter, cardImage}.Bundle();
}

std::string NameOf(int64_t cardImage) {
    return Format("card_small_{0:0000}", cardImage);
}

uint64_t LookOf(engine::Node& node) {
    const auto* puppet = node.Get<Puppet>();
    return puppet ? puppet->Look() : 0;
}

}  // namespace

void Puppet::OnStart() {
    // A rig that is already there came from an earlier Show or DressLikeCard, and showing again
    // would undo the clothes.
    if (!rig && character != 0)
        Show(character);
}

void Puppet::Show(int64_t id) {
    character = id;
    rig = PuppetRig::Find("chara/" + SDCharacterName::GetCharacterShortName(id) + "/small");
    if (!rig)
        return;
    turns.resize(rig->joints.size());
    SetParts(engine::Sprite::Find(rig->picture));
    if (auto* animator = node->Get<engine::Animator>())
        animator->animation.set = engine::AnimationSet::Find(rig->animation);
}

void Puppet::DressLikeCard(int64_t cardImage) {
    const engine::Sprite clothes = ClothesOf(cardImage);
    // A card without clothes of its own changes nothing, and the figure keeps what Show gave it.
    if (!clothes)
        return;
    const auto joined = N7::GameResourceManager::Instance()->GetResource<std::string>(
        BundleOf(cardImage), NameOf(cardImage) + ".rig");
    rig = std::make_shared<PuppetRig>(PuppetRig::Read(joined.value()));
    SetParts(clothes);
}

engine::Sprite Puppet::ClothesOf(int64_t cardImage) {
    auto& catalogue = *N7::GameResourceManager::Instance();
    if (cardImage == 0 || catalogue.LoadAssetBundle(BundleOf(cardImage)).empty())
        return {};
    return catalogue.GetResource<engine::Sprite>(BundleOf(cardImage), NameOf(cardImage));
}

void Puppet::SetParts(const engine::Sprite& parts) {
    if (auto* renderer = node->Get<PuppetRenderer>())
        renderer->sprite = parts;
    if (auto* image = node->Get<PuppetImage>())
        image->sprite = parts;
}

void Puppet::Paint(engine::Painter& painter, const engine::Sprite& parts, engine::Color color, float unit,
                   engine::Vec2 feet) const {
    if (!rig)
        return;
    PuppetPose pose{.turns = turns, .slots = {{"mood", mood}, {"shadow", hasShadow ? "on" : ""}}};
    // Shifts go by joint number: with hips at 2, two zero shifts come first and ours lands at
    // index 2. Later joints have no entry and so rest.
    pose.shifts.resize(rig->JointNamed("hips"));
    pose.shifts.push_back(shift);
    rig->Paint(painter, parts, pose, color, {facesRight ? unit : -unit, unit}, feet);
}

uint64_t Puppet::Look() const {
    engine::LookHash look;
    for (const float turn : turns)
        look << turn;
    return look << character << shift << mood << facesRight << hasShadow;
}

void PuppetRenderer::Paint(engine::Painter& painter) {
    if (const auto* puppet = node->Get<Puppet>())
        puppet->Paint(painter, sprite, color * tint, WorldUnit, {});
}

uint64_t PuppetRenderer::Look() const {
    return engine::LookHash() << SpriteRenderer::Look() << LookOf(*node);
}

// A plain box, 1.2 wide and rising 2.1 from the feet, whatever the pose.
bool PuppetRenderer::Contains(engine::Vec2 point) const {
    constexpr float HalfWidth = 0.6f, Height = 2.1f;
    return std::abs(point.x) <= HalfWidth && point.y >= 0 && point.y <= Height;
}

void PuppetImage::Paint(engine::Painter& painter) {
    const engine::Rect place = painter.rect;
    // A rectangle 500 high gives a unit of 2, which puts the feet 12 above its lower edge.
    const float unit = place.size.y / OwnHeight;
    if (const auto* puppet = node->Get<Puppet>())
        puppet->Paint(painter, sprite, color, unit,
                      place.min + engine::Vec2(place.size.x / 2, AboveEdge * unit));
}

uint64_t PuppetImage::Look() const {
    return engine::LookHash() << Image::Look() << LookOf(*node);
}
