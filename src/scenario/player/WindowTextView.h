#pragma once

#include <functional>
#include <memory>

#include "engine/draw/Text.h"
#include "engine/scene/Streams.h"
#include "scenario/player/RichText.h"

namespace pemmit::Scenario::Common {
class VoiceData;
}

namespace pemmit::Scenario::UI {

// The words of the message window. A line appears character by character, is complete, and is dismissed by a
// tap or, in auto mode, by itself. All this goes on while the window or its pane is not shown.
class WindowTextView : public engine::Component {
public:
    engine::Ref<engine::Text> uiText;
    engine::Ref<engine::Node> nextMark;  // shown while a whole line waits to be dismissed
    MEMBERS(WindowTextView, Component, required(uiText), nextMark)

    // Each callback runs at most once, `onComplete` first; the next line drops those that have not.
    void SetText(const std::string& text, std::function<void()> onComplete, std::function<void()> onFinish,
                 std::shared_ptr<Common::VoiceData> voice);
    // Completes a line that is still appearing, dismisses a whole one.
    void OnTap();
    void OnComplete();
    void OnFinish();

    // Dismisses the present line a while after it is whole, once its voice has ended. Never another line.
    void StartAutoNextRoutine();
    void StopAutoNextRoutine();

    // Both count from the next line on.
    void SetNextFont(const std::string& font) { nextFont = font; }
    void ResetFont() { nextFont = oldFont; }

    bool IsCompleteDisplayText() const;
    bool IsCompletePlayVoice() const;
    bool Finished() const { return finished; }
    bool IsWaiting() const { return static_cast<bool>(onFinish); }  // a line, to be dismissed

    void OnUpdate() override;

private:
    void AutoNext();
    void ChooseFont();
    void Reveal();

    std::string nextFont, oldFont;
    Common::RichText currentText;
    double timeUntilDisplay = 0;  // how long the reveal takes
    double timeElapsed = 1;       // when it began
    int lastUpdateCharacter = -1;
    bool finished = false;
    std::shared_ptr<Common::VoiceData> voiceData;
    std::function<void()> onComplete, onFinish;
    engine::Subscription reveal, autoNextRoutine;
    double wholeSince = 0;  // or since auto mode began
};

}  // namespace pemmit::Scenario::UI
