/*
 * Joins a log view to a column of buttons for the tools that derive from it. The log stream is
 * subscribed to twice: the view takes warnings and errors, and OnCreate adds ordinary lines after
 * decoding and shortening them. Offer makes a button from the template, and LogSheet uses it for
 * samples.
 */
#include "debug/log/ToolSheet.h"

#include <charconv>

#include "app/text/StringUtil.h"
#include "debug/log/ConsoleManager.h"
#include "engine/base/Utf8.h"

COMPONENT(ToolSheet)
COMPONENT(LogSheet)

namespace {

constexpr int longestLine = 400;  // characters; a dump can have thousands

// The letter that begins the text as \u and four digits; 0 for anything else, and for half a letter.
char32_t EscapedLetter(std::string_view text) {
    uint16_t letter = 0;
    if (!text.starts_with("\\u") || text.size() < 6 ||
        std::from_chars(text.data() + 2, text.data() + 6, letter, 16).ptr != text.data() + 6)
        return 0;
    return letter < 0x80 || (letter >= 0xd800 && letter < 0xe000) ? 0 : letter;
}

// Dumps are JSON, in which all but ASCII is escaped.
std::string Readable(std::string_view line) {
    std::string readable;
    while (!line.empty()) {
        const char32_t letter = EscapedLetter(line);
        if (letter)
            engine::AppendCharacter(readable, letter);
        else
            readable += line[0];
        // An escape takes six characters, anything else one byte; letters already in UTF-8 are
        // copied byte by byte and come out whole.
        line.remove_prefix(letter ? 6 : 1);
    }
    return readable;
}

}  // namespace

void ToolSheet::OnCreate() {
    log->AddLogReceiver();
    ConsoleManager::LogCallbackAsObservable().Subscribe(
        this, [this](const ConsoleManager::LogCallback& line) {
            // Warnings and errors already arrive through the view's own receiver and would show
            // twice. Decoding comes before the cut, so the limit does not split an escape.
            if (line.LogType == engine::LogLevel::Info)
                log->AddLineText(N7::Utils::StringUtil::LimitString(Readable(line.Condition), longestLine),
                                 "white");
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
