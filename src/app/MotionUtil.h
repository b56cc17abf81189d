#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

#include "app/text/TextData.h"
#include "engine/base/Math.h"
#include "engine/motion/Tween.h"

namespace engine {
class Component;
class Text;
}  // namespace engine

namespace N7::Utils {

// The small movements that many screens share. What is returned runs already.
struct MotionUtil {
    // The old text shrinks to nothing, then the new one is typed (not part of the returned sequence).
    static engine::Sequence DeleteAndInputText(engine::Text* text, std::string_view message,
                                               float deleteDuration, float inputDuration);
    static engine::Sequence DeleteAndInputText(engine::Text* text, TextData::IDs id, float deleteDuration,
                                               float inputDuration);
    static engine::Tween InputTextById(engine::Text* text, std::string_view message, float duration);
    static engine::Tween InputTextById(engine::Text* text, TextData::IDs id, float duration);

    static engine::Tween AddSizeDelta(engine::Node* r, float x, float y, float d, engine::Ease e);
    static engine::Tween FromToWidth(engine::Node* r, float from, float to, float d, engine::Ease e);
    static engine::Tween FromToHeight(engine::Node* r, float from, float to, float d, engine::Ease e);

    // Every active picture and text at and below the node.
    static engine::Tween FadeIn(engine::Node* t, float duration, float delay);
    static engine::Tween FadeOut(engine::Node* t, float duration);
    static engine::Tween ToColor(engine::Color c, engine::Node* t, float duration);

    static std::unordered_map<engine::Component*, engine::Vec3> GetLocalPositions(
        const std::vector<engine::Component*>& components);
    static std::unordered_map<engine::Component*, engine::Vec3> GetLocalScale(
        const std::vector<engine::Component*>& components);

    // Keeps a name in its place whatever number of stars stands before it.
    static void SetNameSpacing(engine::Component* icon, int indexRarity, float margin, int maxRarity);
};

}  // namespace N7::Utils
