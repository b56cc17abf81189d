#pragma once

#include <any>
#include <source_location>
#include <string_view>

#include "engine/base/Members.h"

namespace N7::Scene {

namespace detail {

// Without what the tutorial puts around it.
const std::any& Unwrap(const std::any& data);
void TellWrongType(const std::any& data, std::string_view wanted, const std::source_location& screen);

}  // namespace detail

// What a screen or a page was handed, in OnLoaded, OnAppearWindow and OnRestore:
//
//     if (const auto* chosen = Scene::Handed<Model>(data))
//         Show(*chosen);
//
// Null when it is nothing, or an empty text, or one of the `Others` that are welcome there too. Any other
// type is an error in the log.
template <class T, class... Others>
const T* Handed(const std::any& data, const std::source_location& screen = std::source_location::current()) {
    const std::any& handed = detail::Unwrap(data);
    const T* const wanted = std::any_cast<T>(&handed);
    if (!wanted && !(std::any_cast<Others>(&handed) || ...))
        detail::TellWrongType(handed, engine::FullNameOf<T>(), screen);
    return wanted;
}

}  // namespace N7::Scene
