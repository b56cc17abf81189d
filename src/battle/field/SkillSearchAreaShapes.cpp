// The shapes of skill areas. Only their templates know them by name. At size 1 a shape is a square cell; the
// controller's node squashes all of them to the height of the lines.

#include "battle/field/BattleGridManager.h"
#include "battle/field/SkillSearchAreaBase.h"
#include "engine/scene/Node.h"

namespace Battle {

using engine::Node;
using engine::Ref;

namespace {

constexpr float gh = BattleGridManager::LineW;

// Scales a bar. Its picture is stretched instead, so that the rim keeps its width.
void Stretch(Node& bar, float width, float height) {
    bar.SetScale({width, height, bar.Scale().z});
    if (width <= 0 || height <= 0)
        return;
    auto* picture = bar.GetInChildren<engine::SpriteRenderer>(true);
    picture->node->SetScale({1 / width, 1 / height, 1});
    picture->size = {gh * width, gh * height};
}

void SetX(Node& node, float x) {
    node.SetPosition({x, node.Position().y, node.Position().z});
}

void SetY(Node& node, float y) {
    node.SetPosition({node.Position().x, y, node.Position().z});
}

// How far from its owner a bar that reaches to one side is hung.
float SideOffset(float width) {
    return width - 1 + gh / 2 * width;
}

}  // namespace

// The owner's own cell.
class SkillSearchAreaSame : public SkillSearchAreaBase {};
COMPONENT(SkillSearchAreaSame)

// The whole field, whichever line the owner is on.
class SkillSearchAreaAll : public SkillSearchAreaBase {
public:
    void OnUpdate() override {
        const float centerPosY = BattleGridManager::GetPosition(0, 1).y;
        if (const engine::Vec3 place = node->WorldPosition(); std::abs(place.y - centerPosY) > 1e-3f)
            node->SetWorldPosition({place.x, centerPosY, place.z});
    }
};
COMPONENT(SkillSearchAreaAll)

class SkillSearchAreaCircle : public SkillSearchAreaBase {
public:
    void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType) override {
        SkillSearchAreaBase::SetSize(width, height, angle, moveX, spriteType);
        areaObj->SetScale({width, height, areaObj->Scale().z});
        TurnAndShift(angle, moveX);
    }

    Ref<Node> areaObj;
    MEMBERS(SkillSearchAreaCircle, SkillSearchAreaBase, areaObj)
};
COMPONENT(SkillSearchAreaCircle)

// A bar around a place before the owner.
class SkillSearchAreaCol : public SkillSearchAreaBase {
public:
    void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType) override {
        SkillSearchAreaBase::SetSize(width, height, angle, moveX, spriteType);
        Stretch(*lineObj, width, height);
        TurnAndShift(angle, moveX);
    }

    Ref<Node> lineObj;
    MEMBERS(SkillSearchAreaCol, SkillSearchAreaBase, lineObj)
};
COMPONENT(SkillSearchAreaCol)

// A bar around the owner itself.
class SkillSearchAreaLine : public SkillSearchAreaCol {
public:
    void SetSize(float width, float height, float angle, float, SpriteType spriteType) override {
        SkillSearchAreaCol::SetSize(width, height, angle, 0, spriteType);
    }
};
COMPONENT(SkillSearchAreaLine)

class SkillSearchAreaLineLeft : public SkillSearchAreaCol {
public:
    void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType) override {
        SkillSearchAreaCol::SetSize(width, height, angle, moveX, spriteType);
        if (width > 1)
            SetX(*lineObj, -SideOffset(width));
    }
};
COMPONENT(SkillSearchAreaLineLeft)

class SkillSearchAreaLineRight : public SkillSearchAreaCol {
public:
    void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType) override {
        SkillSearchAreaCol::SetSize(width, height, angle, moveX, spriteType);
        if (width > 1)
            SetX(*lineObj, SideOffset(width));
    }
};
COMPONENT(SkillSearchAreaLineRight)

// One cell with arms: `width` cells to either side, `height` up and down.
class SkillSearchAreaCross : public SkillSearchAreaBase {
public:
    void SetSize(float width, float height, float angle, float moveX, SpriteType spriteType) override {
        SkillSearchAreaBase::SetSize(width, height, angle, moveX, spriteType);
        Stretch(*lineObj, 2 * width + 1, 1);
        Stretch(*upObj, 1, height);
        Stretch(*downObj, 1, height);
        const float armY = gh / 2 * (1 + height);
        SetY(*upObj, armY);
        SetY(*downObj, -armY);
        TurnAndShift(angle, moveX);
    }

    Ref<Node> lineObj, upObj, downObj;
    MEMBERS(SkillSearchAreaCross, SkillSearchAreaBase, lineObj, upObj, downObj)
};
COMPONENT(SkillSearchAreaCross)

}  // namespace Battle
