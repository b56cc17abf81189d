/*
 * Answers where the battle's lines lie and drives the look of the field: lit lines, background
 * picture and shaking. Initialize() must run before others can reach it through Instance().
 * Positions come from LineYPositions and pictures from LineObjects, which share one index per
 * line.
 */
#include "battle/field/FieldManager.h"

#include <algorithm>
#include <cmath>

#include "app/text/Format.h"
#include "battle/kernel/BattleUtil.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(FieldLine)
COMPONENT(FieldManager)

namespace {

constexpr engine::Color Yellow{1, 0.92f, 0.016f, 1}, White{1, 1, 1, 1};

engine::Global<engine::Ref<FieldManager>> instance;

}  // namespace

void FieldLine::Highlight(bool lit) {
    Line->color = lit ? Yellow : White;
    LineMarks->SetActive(lit);
}

const engine::Ref<FieldManager>& FieldManager::Instance() {
    return *instance;
}

void FieldManager::Initialize(int lineCount) {
    *instance = this;
    // Kept as given; the methods here go by the sizes of the lists instead.
    LineCount = lineCount;
}

// --- Lines

int FieldManager::GetNearestLineIndex(engine::Vec2 pos) const {
    if (LineYPositions.empty())
        return -1;
    const auto distance = [&](float y) { return std::abs(y - pos.y); };
    // On a tie min_element keeps the first, so the order of LineYPositions decides.
    return std::ranges::min_element(LineYPositions, {}, distance) - LineYPositions.begin();
}

engine::Vec2 FieldManager::GetNearestLinePos(engine::Vec2 pos) const {
    // Needs at least one line, since at() throws on the index -1.
    return {pos.x, LineYPositions.at(GetNearestLineIndex(pos))};
}

void FieldManager::HighlightLine(engine::Vec2 pos) {
    const int nearest = GetNearestLineIndex(pos);
    // Visits each line, so the one lit before goes dark in the same pass; without positions
    // nearest is -1 and none is lit.
    for (int line = 0; line < std::ssize(LineObjects); ++line)
        LineObjects[line]->Highlight(line == nearest);
}

void FieldManager::ResetHighlightLine() {
    for (const auto& line : LineObjects)
        line->Highlight(false);
}

float FieldManager::GetWorldY(int gameY) const {
    // An index past the end is logged and answered with the last line; a negative one makes at()
    // throw.
    if (gameY < std::ssize(LineYPositions))
        return LineYPositions.at(gameY);
    engine::LogWarning(Format("gameY over !!:{0} LineYPositions.Count:{1}", gameY, LineYPositions.size()));
    return LineYPositions.at(LineYPositions.size() - 1);
}

int FieldManager::GetGameX(float worldX) {
    // World x 8 gives 0 and -9 gives 9; a higher x means a lower number, opposite to the grid's
    // columns.
    return N7::Data::ToInt(std::nearbyint((8 - worldX) * 9 / 17));
}

// --- The background

void FieldManager::ChangeBackgroundImage(const std::string& bgName) {
    const engine::Sprite picture = BattleUtil::GetBGSprite("btl_bg_" + bgName);
    // A missing picture leaves the old background in place.
    if (!picture)
        return engine::LogError("Not found bg sprite: name = " + bgName);
    for (const auto& part : pictures)
        part->sprite = picture;
}

void FieldManager::ShakeBackGround(Effect strength) {
    switch (strength) {
        case Effect::Shake_S:
            return BGAnimator->SetTrigger("IsShakeS");
        case Effect::Shake_M:
            return BGAnimator->SetTrigger("IsShakeM");
        case Effect::None:
        // None shares this trigger, so a bgEffectId of 0 shakes as 3 does; an id outside the enum
        // sets no trigger.
        case Effect::Shake_L:
            return BGAnimator->SetTrigger("IsShakeL");
        case Effect::Shake_LL:
            return BGAnimator->SetTrigger("IsShakeLL");
    }
}

}  // namespace Battle
