/*
 * Starts tweens on nodes and texts and hands them back, so that a caller can still adjust or chain
 * them. Most set a start value at once and leave the rest to the tween. Typing raises the number
 * of visible characters of a finished text, while deleting shortens the string itself. The
 * overloads with an identifier look up its text when called and pass it on.
 */
#include "app/MotionUtil.h"

#include "app/text/StringUtil.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Text.h"
#include "engine/scene/Node.h"

namespace N7::Utils {
namespace {

using engine::Ease;
using engine::Node;
using engine::Text;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

// Calls the given getter on the node of each component. None may be null; one that is listed twice
// gets a single entry.
template <class Get>
std::unordered_map<engine::Component*, Vec3> ByComponent(const std::vector<engine::Component*>& components,
                                                         Get get) {
    std::unordered_map<engine::Component*, Vec3> found;
    for (engine::Component* component : components)
        found[component] = (component->node->*get)();
    return found;
}

}  // namespace

engine::Sequence MotionUtil::DeleteAndInputText(Text* text, std::string_view message, float deleteDuration,
                                                float inputDuration) {
    // Each step cuts from this copy, because the text's own string is already shortened by the
    // step before.
    const std::string old = text->text;
    engine::Sequence sequence(text);
    sequence.Append(engine::Animate(text, StringUtil::Length(old), 0, deleteDuration, [text, old](int left) {
                        text->text = StringUtil::First(old, left);
                    }).With(Ease::OutSine));
    // The message is copied, since the caller's characters may be gone by the time the deletion
    // ends and this runs.
    sequence.Append([text, message = std::string(message), inputDuration] {
        InputTextById(text, message, inputDuration).With(Ease::InOutSine);
    });
    return sequence;
}

engine::Sequence MotionUtil::DeleteAndInputText(Text* text, TextData::IDs id, float deleteDuration,
                                                float inputDuration) {
    return DeleteAndInputText(text, TextData::Get(id).text, deleteDuration, inputDuration);
}

Tween MotionUtil::InputTextById(Text* text, std::string_view message, float duration) {
    // The new text goes in first, because the character count below is taken from it.
    text->text = message;
    text->visibleCharacters = 0;
    return engine::Animate(text, 0, text->CharacterCount(), duration,
                           [text](int shown) { text->visibleCharacters = shown; })
        .OnEnd([text = engine::Ref<Text>(text)] {
            // The text may have been destroyed before the tween ends, so it is held by a reference
            // that can be tested. The -1 replaces the last count, which would otherwise stay in
            // force for a longer text set later.
            if (text)
                text->visibleCharacters = -1;
        });
}

Tween MotionUtil::InputTextById(Text* text, TextData::IDs id, float duration) {
    return InputTextById(text, TextData::Get(id).text, duration);
}

Tween MotionUtil::AddSizeDelta(Node* r, float x, float y, float d, Ease e) {
    // The target is fixed at the call: a node 100 wide with x = 20 goes to 120. A call during a
    // running tween adds to the size reached so far.
    return engine::SizeTo(r, r->Size() + Vec2{x, y}, d).With(e);
}

Tween MotionUtil::FromToWidth(Node* r, float from, float to, float d, Ease e) {
    r->SetSize({from, r->Size().y});
    // The height is read anew at each step, so a change of height can run at the same time without
    // being undone.
    return engine::Animate(r, from, to, d, [r](float width) { r->SetSize({width, r->Size().y}); }).With(e);
}

Tween MotionUtil::FromToHeight(Node* r, float from, float to, float d, Ease e) {
    r->SetSize({r->Size().x, from});
    return engine::Animate(r, from, to, d, [r](float height) { r->SetSize({r->Size().x, height}); }).With(e);
}

Tween MotionUtil::FadeIn(Node* t, float duration, float delay) {
    // Cleared at once and not by the tween, so that nothing shows during the delay.
    for (engine::Graphic* graphic : t->GetAllInChildren<engine::Graphic>())
        graphic->color.a = 0;
    return engine::FadeAllTo(t, 1, duration).With(Ease::Linear).Delayed(delay);
}

Tween MotionUtil::FadeOut(Node* t, float duration) {
    return engine::FadeAllTo(t, 0, duration).With(Ease::Linear);
}

Tween MotionUtil::ToColor(engine::Color c, Node* t, float duration) {
    return engine::ColorAllTo(t, c, duration).With(Ease::Linear);
}

std::unordered_map<engine::Component*, Vec3> MotionUtil::GetLocalPositions(
    const std::vector<engine::Component*>& components) {
    return ByComponent(components, &Node::Position);
}

std::unordered_map<engine::Component*, Vec3> MotionUtil::GetLocalScale(
    const std::vector<engine::Component*>& components) {
    return ByComponent(components, &Node::Scale);
}

void MotionUtil::SetNameSpacing(engine::Component* icon, int indexRarity, float margin, int maxRarity) {
    Node* const parent = icon->node->Parent();
    auto* const row = parent ? parent->Get<engine::Row>() : nullptr;
    if (!row)
        return;
    // A rarity of 0 counts as 1, and one above the maximum leaves nothing missing.
    const int missing = std::max(maxRarity - (indexRarity == 0 ? 1 : indexRarity), 0);
    // Read before the change, because the padding below subtracts the old spacing. With rarity 3
    // of 5, margin 10 and spacing 4, two stars are missing: the spacing becomes 24 and the left
    // padding 16.
    const float spacing = row->spacing;
    row->spacing = static_cast<float>(missing) * margin + spacing;
    row->padding.left = static_cast<float>(missing * static_cast<int>(margin) - static_cast<int>(spacing));
}

}  // namespace N7::Utils
