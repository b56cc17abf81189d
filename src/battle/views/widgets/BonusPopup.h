#pragma once

#include "engine/draw/Text.h"

namespace Battle {

// By how many kills the boss has come nearer: a number that pops up below the HUD's notice.
class BonusPopup : public engine::Component {
public:
    engine::Ref<engine::Text> number;
    MEMBERS(BonusPopup, Component, number)
    ACTIONS(Destroy)

    static void Show(const char* templatePath, engine::Vec2 place, int value);

    void Initialize(int value) { number->text = std::to_string(value); }
    void Destroy();  // its clip calls it
};

// For a critical kill.
class CriticalBonusController : public BonusPopup {
public:
    MEMBERS(CriticalBonusController, BonusPopup)
};

// For the kills of a special attack.
class ExtBonusController : public BonusPopup {
public:
    MEMBERS(ExtBonusController, BonusPopup)
};

}  // namespace Battle
