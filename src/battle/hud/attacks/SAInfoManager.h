#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"

namespace Battle {

enum class SAType { Attack, Healing, Recovery };

// Runs a line of text through its own rectangle once, if it is too long for it.
class SATextScroller : public engine::Component {
public:
    void Initialize();  // from the beginning
    void Terminate();   // leaves the text where it is

    engine::Ref<engine::Node> content;  // its pivot is its left edge
    float slideOutStartDelay = 2, slideOutSpeed = 100;
    float slideInStartDelay = 1, slideInSpeed = 500;
    float defaultPosX = 0;
    MEMBERS(SATextScroller, Component, content, slideOutStartDelay, slideOutSpeed, slideInStartDelay,
            slideInSpeed, defaultPosX)

private:
    engine::Routine Scroll();
    engine::Routine Slide(float from, float to, float delay, float speed);
    void Place(float x);

    engine::RoutineRef scrolling;
};

// Tells what the chosen pair's special attack does.
class SAInfoManager : public engine::Component {
public:
    void Initialize();  // empty
    void Initialize(SAType type, const std::string& name, int SALv, const std::string& comment);
    void Initialize(SAType type, const std::string& name, const std::string& comment) {
        Initialize(type, name, 0, comment);
    }

    engine::Ref<engine::Image> icon;
    engine::Sprite attackSprite, healingSprite, recoverySprite;
    engine::Ref<engine::Text> SAName, SAComment;
    engine::Ref<SATextScroller> commentScroller;
    MEMBERS(SAInfoManager, Component, icon, attackSprite, healingSprite, recoverySprite, SAName, SAComment,
            commentScroller)

private:
    engine::Sprite SpriteOf(SAType type) const;
};

}  // namespace Battle
