#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/SpriteRenderer.h"
#include "ui/figures/PuppetRig.h"

// A character's small figure, with its feet on the node. The clips of the Animator beside it turn its joints;
// a PuppetRenderer or a PuppetImage beside it paints it (templates Figures/Small and Figures/SmallImage).
//   node.Get<Puppet>()->Show(5);
//   node.Get<engine::Animator>()->SetBool("run", true);
class Puppet : public engine::Component {
public:
    int64_t character = 0;  // shown from the start, unless 0
    std::vector<float> turns;
    engine::Vec2 shift;  // of the hips
    std::string mood = "normal";
    bool facesRight = true;
    bool hasShadow = true;
    MEMBERS(Puppet, Component, character, turns, shift, mood, facesRight, hasShadow)

    // Takes her parts and the animator for her kind of tool; the first character's for those without
    // pictures.
    void Show(int64_t id);
    // Evolved cards and the rarest have clothes of their own: puts them on whom Show has shown.
    void DressLikeCard(int64_t cardImage);
    // Those clothes as a picture of parts; empty for all other cards.
    static engine::Sprite ClothesOf(int64_t cardImage);

    // `unit` is the size of a canvas unit where it is painted.
    void Paint(engine::Painter& painter, const engine::Sprite& parts, engine::Color color, float unit,
               engine::Vec2 feet) const;
    uint64_t Look() const;

    void OnStart() override;

private:
    void SetParts(const engine::Sprite& parts);

    std::shared_ptr<const PuppetRig> rig;
};

// In the world. Its sprite is the picture of the parts; colour, layer and order hold for the whole figure.
class PuppetRenderer : public engine::SpriteRenderer {
public:
    MEMBERS(PuppetRenderer, SpriteRenderer)

    void Paint(engine::Painter& painter) override;
    uint64_t Look() const override;
    bool Contains(engine::Vec2 point) const override;
};

// On a canvas, standing on the lower edge of its rectangle, which is 250 high for its own size.
class PuppetImage : public engine::Image {
public:
    MEMBERS(PuppetImage, Image)

    void Paint(engine::Painter& painter) override;
    uint64_t Look() const override;
};
