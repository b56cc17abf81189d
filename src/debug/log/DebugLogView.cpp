/*
 * Collects log lines as coloured text in one growing string. The subscription leads through
 * LogHandle, which picks the colour, to AddLineText, which other code can also call directly.
 */
#include "debug/log/DebugLogView.h"

#include "app/text/Format.h"
#include "debug/log/ConsoleManager.h"
#include "engine/base/Strings.h"

COMPONENT(DebugLogView)

namespace {

std::string OnOneLine(const std::string& text) {
    // Writes a line break as a backslash and an n, so that one entry stays on one line.
    return engine::Replaced(text, "\n", "\\n");
}

}  // namespace

void DebugLogView::AddLogReceiver() {
    if (std::exchange(isInitialized, true))
        return;
    receiver = ConsoleManager::LogCallbackAsObservable().Subscribe(
        this, [this](const ConsoleManager::LogCallback& line) {
            LogHandle(line.Condition, line.StackTrace, line.LogType);
        });
}

void DebugLogView::LogHandle(const std::string& condition, const std::string&, engine::LogLevel type) {
    // Ordinary lines match neither branch and are dropped; ToolSheet adds them itself.
    if (type == engine::LogLevel::Warning)
        AddLineText(condition, "yellow");
    else if (type == engine::LogLevel::Error)
        AddLineText(condition, "red");
}

void DebugLogView::AddLineText(const std::string& text, const std::string& color) {
    std::string& log = logTextView->text;
    // The break goes before a line, so the text has no empty line at either end.
    if (!log.empty())
        log += '\n';
    log += Format("<color={0}>{1}</color>", color, OnOneLine(text));
}

void DebugLogView::OnLateUpdate() {
    // Scrolls only when part of the text is out of sight.
    if (autoScroll->IsOn() && scrollRect->SeenPart().y < 1)
        scrollRect->SetVertical(0);
}
