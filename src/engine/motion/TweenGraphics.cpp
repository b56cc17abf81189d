#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// One plain number or colour, from what it is at the first step.
template <class T>
Tween Towards(const Owner& owner, T* value, T to, float seconds) {
    return Animate(owner, seconds, [=, from = std::optional<T>()](float part) mutable {
        if (!from)
            from = *value;
        *value = part == 1 ? to : Lerp(*from, to, part);
    });
}

// The same for a part of the colour of each picture and text below the node. What else changes it goes on:
// controls tint theirs while they are locked.
template <class T>
Tween AllTowards(const Ref<Node>& node, float seconds, T to, T& (*partOf)(Graphic&)) {
    struct Start {
        Ref<Graphic> graphic;
        T from;
    };
    return Animate(node, seconds, [=, starts = std::optional<std::vector<Start>>()](float part) mutable {
        if (!starts) {
            starts.emplace();
            for (Graphic* graphic : node->GetAllInChildren<Graphic>())
                starts->push_back({graphic, partOf(*graphic)});
        }
        for (const Start& each : *starts)
            if (each.graphic)
                partOf(*each.graphic) = part == 1 ? to : Lerp(each.from, to, part);
    });
}

}  // namespace

Tween ColorTo(const Ref<Graphic>& graphic, Color color, float seconds) {
    return graphic ? Towards(graphic, &graphic->color, color, seconds) : Tween();
}

Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds) {
    return graphic ? Towards(graphic, &graphic->color.a, alpha, seconds) : Tween();
}

Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float seconds) {
    return group ? Towards(group, &group->alpha, alpha, seconds) : Tween();
}

Tween FillTo(const Ref<Image>& image, float fill, float seconds) {
    return image ? Towards(image, &image->fill, fill, seconds) : Tween();
}

Tween ColorAllTo(const Ref<Node>& node, Color color, float seconds) {
    return AllTowards<Color>(node, seconds, color, [](Graphic& graphic) -> Color& { return graphic.color; });
}

Tween FadeAllTo(const Ref<Node>& node, float alpha, float seconds) {
    return AllTowards<float>(node, seconds, alpha,
                             [](Graphic& graphic) -> float& { return graphic.color.a; });
}

}  // namespace engine
