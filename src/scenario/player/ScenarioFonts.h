#pragma once

#include "engine/draw/Text.h"
#include "scenario/files/DataLoader.h"

namespace pemmit::Scenario::UI {

// The text keeps its font when none is named, or that one can't be loaded.
inline void UseFont(engine::Text& text, const std::string& name) {
    if (name.empty())
        return;
    if (std::string font = Common::DataLoader::LoadFont(name, false); !font.empty())
        text.font = std::move(font);
}

}  // namespace pemmit::Scenario::UI
