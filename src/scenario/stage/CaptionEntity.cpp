/*
 * Shows words on a plate and measures both again whenever the words or their size change. New
 * captions take their look from the shared defaults, copies from another caption.
 */
#include "scenario/stage/CaptionEntity.h"

#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioFonts.h"

namespace pemmit::Scenario::Entity {
namespace {

// Words of 200 x 40 get a plate of 260 x 52.
constexpr float plateAroundWords = 1.3f;

engine::Global<CaptionEntity::Style> defaults;

}  // namespace

COMPONENT(CaptionEntity)

CaptionEntity::Style& CaptionEntity::Defaults() {
    return *defaults;
}

void CaptionEntity::Setup(const std::string& name) {
    Name = name;
    image->color = defaults->defaultColor;
    SetFontColor(defaults->defaultFontColor);
    SetFontSize(defaults->defaultFontSize);
}

void CaptionEntity::CopyContent(const BaseEntity& source) {
    const auto& original = dynamic_cast<const CaptionEntity&>(source);
    image->color = original.image->color;
    text->color = original.text->color;
    text->size = original.text->size;
    // Comes last, because it measures the words with the size set just before.
    SetText(original.text->text);
}

void CaptionEntity::SetText(const std::string& words) {
    text->text = words;
    // The font must be settled before AdjustSize measures.
    UI::UseFont(*text, ScenarioConfig::Instance()->detaultNameFont);
    AdjustSize();
}

void CaptionEntity::SetFontSize(int fontSize) {
    if (fontSize > 0)
        text->size = static_cast<float>(fontSize);
    AdjustSize();
}

void CaptionEntity::AdjustSize() {
    const engine::Vec2 size = text->PreferredSize();
    text->node->SetSize(size);
    image->node->SetSize(size * plateAroundWords);
}

// Keeps the width and lets the words wrap within it; the plate then gets exactly their size,
// without the margin of AdjustSize.
void CaptionEntity::AdjustHeight() {
    const float width = text->node->Size().x;
    text->node->SetSize({width, text->PreferredHeight(width)});
    image->node->SetSize(text->node->Size());
}

}  // namespace pemmit::Scenario::Entity
