#pragma once

#include <string>
#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace Battle {

// The picture of one line, and the marks that it shows while a pair is dragged over it.
class FieldLine : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> Line;
    engine::Ref<engine::Node> LineMarks;
    MEMBERS(FieldLine, Component, Line, LineMarks)

    void Highlight(bool lit);
};

// Where the things of a battle stand: its canvases, its lines and its background.
class FieldManager : public engine::Component {
public:
    enum class Effect { None, Shake_S, Shake_M, Shake_L, Shake_LL };
    static constexpr float enemyStartPosX = -10;

    engine::Ref<engine::Node> mainCanvas, effectCanvas, uiCanvas, backCanvas;
    engine::Ref<engine::Node> battleObjectsParent;              // of pairs and enemies
    engine::Ref<engine::Animator> BGAnimator;                   // beside the background's picture
    std::vector<engine::Ref<engine::SpriteRenderer>> pictures;  // that, and what goes on where it ends
    std::vector<float> LineYPositions;
    std::vector<engine::Ref<FieldLine>> LineObjects;
    MEMBERS(FieldManager, Component, mainCanvas, effectCanvas, uiCanvas, backCanvas, battleObjectsParent,
            BGAnimator, pictures, LineYPositions, LineObjects)
    int LineCount = 0;

    static const engine::Ref<FieldManager>& Instance();  // empty outside a battle
    void Initialize(int lineCount);

    int GetNearestLineIndex(engine::Vec2 pos) const;  // the lower one of two; -1 without lines
    engine::Vec2 GetNearestLinePos(engine::Vec2 pos) const;
    void HighlightLine(engine::Vec2 pos);
    void ResetHighlightLine();
    float GetWorldY(int gameY) const;
    engine::Vec2 GetEnemyStartPos(int lineNo) const { return {enemyStartPosX, GetWorldY(lineNo)}; }
    static int GetGameX(float worldX);  // counted from the right edge

    void ChangeBackgroundImage(const std::string& bgName);
    void ShakeBackGround(Effect strength = Effect::Shake_L);
    void ShakeBackGround(int bgEffectId) { ShakeBackGround(static_cast<Effect>(bgEffectId)); }
};

}  // namespace Battle
