#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace Battle {

// Base of the small notices that the battle doesn't wait for; their clips end them.
class InlineCutIn : public engine::Component {
public:
    void OnDestroyAnimation();
    ACTIONS(OnDestroyAnimation)
    MEMBERS(InlineCutIn, Component)
};

// Over a character whose ability has fired.
class BattleInlineCutInController : public InlineCutIn {
public:
    void Initialize(engine::Sprite picture, const std::string& name, int level);  // below 1: none is shown

    engine::Ref<engine::Image> charaImage;
    engine::Ref<engine::Text> skillName, levelNumber;
    engine::Ref<engine::Node> levelContainer;
    MEMBERS(BattleInlineCutInController, InlineCutIn, charaImage, skillName, levelNumber, levelContainer)
};

// How many a special attack has felled, and what that does to their experience.
class BattleInlineExtBonusCutInController : public InlineCutIn {
public:
    void Initialize(int kills, float factor);

    engine::Ref<engine::Text> killNumber, expFactor;
    MEMBERS(BattleInlineExtBonusCutInController, InlineCutIn, killNumber, expFactor)
};

// On an announcement. Its clip calls End; the node is switched off once its particles have died.
class AnnounceCutInController : public engine::Component {
public:
    void End() { hasEnded = true; }
    ACTIONS(End)
    MEMBERS(AnnounceCutInController, Component)

    void OnEnable() override { hasEnded = false; }
    void OnLateUpdate() override;

private:
    bool hasEnded = false;
};

}  // namespace Battle
