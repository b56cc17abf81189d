#pragma once

#include "engine/draw/Text.h"

namespace pemmit::App {

// Tells the rate of the last frame and the memory in use, anew in each frame.
class ApplicationStats : public engine::Component {
public:
    engine::Ref<engine::Text> label;
    bool showFPS = true, showAllocatedMemory = true;
    MEMBERS(ApplicationStats, Component, required(label), showFPS, showAllocatedMemory)

    std::string Report(float frameSeconds, int64_t bytes) const;

    void OnUpdate() override;
};

}  // namespace pemmit::App
