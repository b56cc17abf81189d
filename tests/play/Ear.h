#pragma once

#include <string>
#include <vector>

#include "assets/SoundObject.h"

// Hears all that the game plays while it lives: "SE/system_se_014/start", "VOICE/departure_01/end",
// ".../cut".
struct Ear {
    Ear() {
        N7::Config::SoundConfig::SetEventCallback(
            [this](const std::string& event) { heard.push_back(event); });
    }
    ~Ear() { N7::Config::SoundConfig::SetEventCallback({}); }
    Ear(const Ear&) = delete;

    std::vector<std::string> heard;
};
