#pragma once

#include <functional>

#include "debug/log/DebugLogView.h"
#include "engine/controls/Button.h"

// A developers' screen with a column of buttons beside a log, in which ordinary lines show too. A tool
// derives from it, takes its place in the template Debug/ToolSheet, and offers its buttons in OnStart. Alone,
// it fills the template Debug/Samples/Log.
class ToolSheet : public engine::Component {
public:
    engine::Ref<engine::Button> button;  // the original, inactive in the layout
    engine::Ref<DebugLogView> log;
    MEMBERS(ToolSheet, Component, button, required(log))

    void OnCreate() override;

protected:
    void Offer(const std::string& label, std::function<void()> act);
};

// Writes each kind of line to the log.
class LogSheet : public ToolSheet {
public:
    MEMBERS(LogSheet, ToolSheet)

    void OnStart() override;
};
