#pragma once

#include "engine/draw/Image.h"
#include "scenario/stage/BaseEntity.h"

namespace pemmit::Scenario::Entity {

// A picture at its own size. One that cannot be loaded shows nothing.
class SpriteEntity : public TintedEntity {
public:
    static constexpr std::string_view Kind = "SpriteEntity";

    engine::Ref<engine::Image> image;
    MEMBERS(SpriteEntity, TintedEntity, image)

    std::string_view Type() const override { return Kind; }
    void Setup(const std::string& name) override;
    float GetAlpha() const override { return image->color.a; }
    engine::Color GetColor() const override { return image->color; }
    using TintedEntity::SetColor;
    void SetColor(float r, float g, float b, float a) override { image->color = {r, g, b, a}; }

protected:
    virtual engine::Sprite Load(const std::string& name) const;
    void SetAlpha(float alpha) override { image->color.a = alpha; }
};

// A picture that is as high as the stage at scale 1. Timed moves forget that: draw such pictures 1080 high.
class FittedEntity : public SpriteEntity {
public:
    std::vector<engine::Ref<engine::Image>> sides;  // go on with it where a screen is wider than the stage
    MEMBERS(FittedEntity, SpriteEntity, sides)

    void Setup(const std::string& name) override;
    using SpriteEntity::SetColor;
    void SetColor(float r, float g, float b, float a) override;
    float FixScale() const;
    using SpriteEntity::SetScale;
    void SetScale(float scale) override { SpriteEntity::SetScale(scale * FixScale()); }
    float GetScale() const override { return SpriteEntity::GetScale() / FixScale(); }

protected:
    void SetAlpha(float alpha) override;

private:
    void ShowSides();
};

class BGEntity : public FittedEntity {
public:
    static constexpr std::string_view Kind = "BGEntity";
    MEMBERS(BGEntity, FittedEntity)

    std::string_view Type() const override { return Kind; }

protected:
    engine::Sprite Load(const std::string& name) const override;
};

class StillEntity : public FittedEntity {
public:
    static constexpr std::string_view Kind = "StillEntity";
    MEMBERS(StillEntity, FittedEntity)

    std::string_view Type() const override { return Kind; }

protected:
    engine::Sprite Load(const std::string& name) const override;
};

}  // namespace pemmit::Scenario::Entity
