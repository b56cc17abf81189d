#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Layout.h"

// What all kinds of thumbnails are made with.
namespace ThumbnailParts {

// A copy of a built-in template, by its component.
template <class T>
T& Make(const std::string& path, engine::Node* parent, bool worldPositionStays) {
    engine::Node& made = engine::Instantiate(*engine::FindTemplate(path), nullptr);
    made.SetParent(parent, worldPositionStays);
    return *made.Get<T>();
}

// No picture for a rarity or an element that the list doesn't know.
inline engine::Sprite At(const std::vector<engine::Sprite>& sprites, int index) {
    return index >= 0 && index < std::ssize(sprites) ? sprites[index] : engine::Sprite();
}

}  // namespace ThumbnailParts
