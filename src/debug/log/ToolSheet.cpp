#include "debug/log/ToolSheet.h"

#include "app/text/StringUtil.h"
#include "debug/log/ConsoleManager.h"

COMPONENT(ToolSheet)
COMPONENT(LogSheet)

namespace {

constexpr int longestLine = 400;  // characters; a dump can have thousands

}  // namespace

void ToolSheet::OnCreate() {
    log->AddLogReceiver();
    ConsoleManager::LogCallbackAsObservable().Subscribe(
        this, [this](const ConsoleManager::LogCallback& line) {
            if (line.LogType == engine::LogLevel::Info)
                log->AddLineText(N7::Utils::StringUtil::LimitString(line.Condition, longestLine), "white");
        });
}

void ToolSheet::Offer(const std::string& label, std::function<void()> act) {
    engine::Button& offer = *engine::Instantiate(button, button->node->Parent());
    offer.node->SetActive(true);
    offer.node->GetInChildren<engine::Text>()->text = label;
    offer.Clicked().Subscribe(this, std::move(act));
}

void LogSheet::OnStart() {
    Offer("ログ", [] { engine::LogInfo("ログの見本"); });
    Offer("警告", [] { engine::LogWarning("警告の見本"); });
    Offer("3行のエラー", [] { engine::LogError("エラーの見本\n2行目\n3行目"); });
    Offer("隠す", [this] { log->OnHidden(); });
    Offer("表示する", [this] { log->OnShow(); });
}
