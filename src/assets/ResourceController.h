#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

// Built-in templates and pictures that are needed for a while: each is loaded once and stays until ClearAll.
//
//     engine::Instantiate(*ResourceController::ResourcesLoad("Prefabs/Battle/BattleMain/GridPos"), parent);
struct ResourceController {
    // The original of a template, to copy; null when there is none.
    static engine::Node* ResourcesLoad(const std::string& path);
    // A Sprite, a Node, or a component of the template's root; empty or null when it is no such thing.
    template <class T>
    static auto ResourcesLoad(const std::string& path);
    // All of that kind in a folder, in the order of their names.
    template <class T>
    static auto ResourcesLoadAll(const std::string& path);

    // The originals end here; their copies live on, and so do the pictures that somebody still shows.
    static void ClearAll();
    // Takes the pictures from all that is drawn at and below it, hidden or not. Null is ignored.
    static void ClearBase(engine::Node* obj);
    static void ClearBase(engine::Component* obj);

private:
    static engine::Sprite Picture(const std::string& path);
    static const std::vector<std::string>& NamesBelow(const std::string& path);
};

template <class T>
auto ResourceController::ResourcesLoad(const std::string& path) {
    if constexpr (std::is_same_v<T, engine::Sprite>) {
        return Picture(path);
    } else if constexpr (std::is_same_v<T, engine::Node>) {
        return ResourcesLoad(path);
    } else {
        engine::Node* original = ResourcesLoad(path);
        return original ? original->template Get<T>() : nullptr;
    }
}

template <class T>
auto ResourceController::ResourcesLoadAll(const std::string& path) {
    std::vector<decltype(ResourcesLoad<T>(path))> all;
    for (const std::string& name : NamesBelow(path))
        if (const auto found = ResourcesLoad<T>(name))
            all.push_back(found);
    return all;
}
