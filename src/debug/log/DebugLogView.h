#pragma once

#include "engine/base/Log.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Text.h"
#include "scenario/player/ScenarioController.h"

// A window with the log's warnings in yellow and its errors in red, a line each. It keeps every line until it
// is cleared.
class DebugLogView : public engine::Component, public pemmit::Scenario::IDebugLogView {
public:
    engine::Ref<engine::Text> logTextView;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::Toggle> autoScroll;  // keeps the newest line in sight
    MEMBERS(DebugLogView, Component, required(logTextView, scrollRect, autoScroll))
    ACTIONS(ClearText, OnShow, OnHidden)

    // Only the first call counts: a view that has stopped listening does not begin again.
    void AddLogReceiver() override;
    void RemoveLogReceiver() override { receiver.End(); }
    void LogHandle(const std::string& condition, const std::string& stackTrace, engine::LogLevel type);

    // Marks in the text are kept.
    void AddLineText(const std::string& text, const std::string& color) override;
    void ClearText() override { logTextView->text.clear(); }

    void OnShow() override { SetActive(true); }
    void OnHidden() { SetActive(false); }
    void SetActive(bool flg) { node->SetActive(flg); }

    void OnLateUpdate() override;

private:
    bool isInitialized = false;
    engine::Subscription receiver;
};
