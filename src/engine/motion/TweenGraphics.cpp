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

Tween AllTowards(const Ref<Node>& node, float seconds, std::function<Color(Color from)> goal) {
    struct Part {
        Ref<Graphic> graphic;
        Color from, to;
    };
    return Animate(node, seconds, [=, parts = std::optional<std::vector<Part>>()](float part) mutable {
        if (!parts) {
            parts.emplace();
            for (Graphic* graphic : node->GetAllInChildren<Graphic>())
                parts->push_back({graphic, graphic->color, goal(graphic->color)});
        }
        for (const Part& each : *parts)
            if (each.graphic)
                each.graphic->color = part == 1 ? each.to : Lerp(each.from, each.to, part);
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
    return AllTowards(node, seconds, [color](Color) { return color; });
}

Tween FadeAllTo(const Ref<Node>& node, float alpha, float seconds) {
    return AllTowards(node, seconds, [alpha](Color from) { return from.WithAlpha(alpha); });
}

}  // namespace engine
