/*
 * Scales the picture to cover its parent, lowers it where `top` would leave the view, then fits
 * the title.
 */
#include "flow/title/Backdrop.h"

#include <algorithm>

COMPONENT(Backdrop)

void Backdrop::Fit() {
    const engine::Vec2 own = node->Size(), room = node->Parent()->Size();
    const float factor = std::max(room.x / own.x, room.y / own.y);
    // Negated so that a NaN factor returns as well.
    if (!(factor > 0))
        return;
    if (node->Scale().x != factor)
        node->SetScale({factor, factor, 1});
    // In unscaled units: top 900, room 1000 high, factor 1.25 shows 800, so it sinks 100.
    const float sunk = std::max(0.0f, top - room.y / factor);
    if (node->At().y != -sunk * factor)
        node->SetAt({0, -sunk * factor});
    if (!title)
        return;
    const float cut = (own.x - room.x / factor) / 2;
    const float fitting = std::min({1.0f, (title->At().x - cut) / title->Size().x,
                                    (own.y + title->At().y - sunk) * 2 / title->Size().y});
    if (title->Scale().x != fitting)
        title->SetScale({fitting, fitting, 1});
}
