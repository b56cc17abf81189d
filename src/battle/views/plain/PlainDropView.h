/*
 * Takes the place of a drop view with empty bodies, so the battle can make the same calls whether
 * or not anything is drawn; no argument is read or kept.
 */
#pragma once

#include "battle/views/IDropView.h"
#include "engine/scene/Component.h"

namespace Battle {

// Drops without pictures.
class PlainDropView : public engine::Component, public IDropView {
public:
    void ShowExp(engine::Node&, int) override {}
    void ExpArrives(engine::Node&) override {}
    void ShowSp(engine::Vec2, int, float) override {}
    void ShowBox(engine::Vec2, bool) override {}
    void ShowItem(engine::Node&, const char*) override {}
    void ShowItemTaken(engine::Node&, engine::Node&) override {}
};

}  // namespace Battle
