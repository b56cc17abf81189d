#pragma once

#include <vector>

#include "data/rules/BattleTypes.h"
#include "engine/draw/Image.h"

namespace Battle {

// From a list that runs red, blue, green, yellow, purple; an empty value for any other attribute.
template <class T>
T ByAttribute(const std::vector<T>& list, BattleMain::AttributeType attribute) {
    const size_t place = static_cast<size_t>(attribute) - 1;
    return place < list.size() ? list[place] : T{};
}

// Without a sprite an image would be a white rectangle.
inline void ShowOrHide(engine::Image& image, engine::Sprite sprite) {
    image.SetEnabled(static_cast<bool>(sprite));
    image.sprite = std::move(sprite);
}

}  // namespace Battle
