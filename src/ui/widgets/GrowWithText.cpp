/*
 * Fits a node's height to its text on being enabled and at every late update.
 */
#include "ui/widgets/GrowWithText.h"

#include "engine/draw/Text.h"
#include "engine/scene/Node.h"

COMPONENT(GrowWithText)

void GrowWithText::Fit() {
    if (!text)
        return;
    const engine::Vec2 own = node->Size(), inner = text->node->Size();
    // What the node has beyond the text: 120 around 100 leaves 20.
    const float margins = own.y - (window ? window->Size().y : inner.y);
    const float wanted = std::ceil(text->PreferredHeight(inner.x)) + margins;
    // std::clamp needs bounds in order, so least wins over a smaller most.
    const float height = std::clamp(wanted, least, std::max(least, most));
    if (std::abs(height - own.y) > 0.5f)
        node->SetSize({own.x, height});
}
