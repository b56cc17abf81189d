#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "scenario/stage/BaseEntity.h"

namespace pemmit::Scenario::Entity {

// Words on a plate that fits them. Its colour is the plate's; fades take in both.
class CaptionEntity : public TintedEntity {
public:
    static constexpr std::string_view Kind = "CaptionEntity";

    engine::Ref<engine::Image> image;
    engine::Ref<engine::Text> text;
    engine::Ref<engine::CanvasGroup> cg;
    MEMBERS(CaptionEntity, TintedEntity, image, text, cg)

    // What new captions begin with; it lasts from one scenario to the next.
    struct Style {
        engine::Color defaultColor{1, 1, 1, 1};
        engine::Color defaultFontColor{0, 0, 0, 1};
        int defaultFontSize = 0;
    };
    static Style& Defaults();

    std::string_view Type() const override { return Kind; }
    void Setup(const std::string& name) override;
    void CopyContent(const BaseEntity& source) override;

    void SetText(const std::string& words);
    void SetFont(const std::string& font) { text->font = font; }
    void SetFontSize(int fontSize);  // 0 keeps it
    void SetFontColor(engine::Color color) { text->color = color; }
    void AdjustSize();
    void AdjustHeight();

    float GetAlpha() const override { return cg->alpha; }
    engine::Color GetColor() const override { return image->color; }
    using TintedEntity::SetColor;
    void SetColor(float r, float g, float b, float a) override { image->color = {r, g, b, a}; }

protected:
    void SetAlpha(float alpha) override { cg->alpha = alpha; }
};

}  // namespace pemmit::Scenario::Entity
