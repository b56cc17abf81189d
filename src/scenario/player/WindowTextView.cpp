/*
 * Shows one line of dialogue at a time and paces it by the clock. SetText resets the state and
 * starts a per-frame Reveal, which works out from the elapsed time how many characters are due.
 * Once the line is whole, Reveal ends itself, starts the auto-mode wait if that mode is on and
 * reports completion. From there a tap or AutoNext dismisses the line through OnFinish.
 */
#include "scenario/player/WindowTextView.h"

#include "engine/base/Time.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioFonts.h"
#include "scenario/stage/VoiceData.h"

using engine::Time;

namespace pemmit::Scenario::UI {

void WindowTextView::SetText(const std::string& text, std::function<void()> complete,
                             std::function<void()> finish, std::shared_ptr<Common::VoiceData> voice) {
    const ScenarioConfig& config = *ScenarioConfig::Instance();
    StopAutoNextRoutine();
    currentText = Common::RichText(text);
    // The time grows with the length: at 0.05 s per character, 20 characters take 1 s.
    timeUntilDisplay = static_cast<double>(config.intervalForCharacterDisplay) * currentText.Length();
    timeElapsed = Time::now;
    // No count equals -1, so the first Reveal writes the text even when 0 characters are due.
    lastUpdateCharacter = -1;
    onComplete = std::move(complete);
    onFinish = std::move(finish);
    finished = false;
    voiceData = std::move(voice);
    uiText->text.clear();
    uiText->lineSpacing = config.messageLineSpacing;
    ChooseFont();
    reveal.End();
    reveal = engine::EveryFrame().Subscribe(this, [this] { Reveal(); });
}

void WindowTextView::ChooseFont() {
    UseFont(*uiText, ScenarioConfig::Instance()->detaultMessageFont);
    // The requested font is used up here, so the line after this one starts from the default
    // again.
    if (!nextFont.empty())
        oldFont = std::exchange(uiText->font, std::exchange(nextFont, {}));
}

void WindowTextView::OnUpdate() {
    if (nextMark)
        nextMark->SetActive(finished && onFinish && !autoNextRoutine.IsActive());
}

void WindowTextView::Reveal() {
    const bool isWhole = IsCompleteDisplayText();
    const double progress = isWhole                ? 1
                            : timeUntilDisplay > 0 ? (Time::now - timeElapsed) / timeUntilDisplay
                                                   : 0;
    // Rounded down: 0.37 s into a 1 s reveal of 20 characters gives 7.4, so 7 are shown.
    const int count = static_cast<int>(progress * currentText.Length());
    if (std::exchange(lastUpdateCharacter, count) != count)
        uiText->text = currentText.Length() > 0 ? currentText.Substring(0, count, false) : "";
    if (!isWhole)
        return;
    // StartAutoNextRoutine returns early unless this is set. The callback comes last because it
    // may call SetText, whose new reveal would otherwise be ended here.
    finished = true;
    reveal.End();
    if (ScenarioConfig::Instance()->auto_)
        StartAutoNextRoutine();
    OnComplete();
}

bool WindowTextView::IsCompleteDisplayText() const {
    return Time::now > timeElapsed + timeUntilDisplay;
}

bool WindowTextView::IsCompletePlayVoice() const {
    return !voiceData || voiceData->Name().starts_with("null") || voiceData->Finished();
}

void WindowTextView::OnTap() {
    if (IsCompleteDisplayText())
        OnFinish();
    else
        timeUntilDisplay = 0;
}

void WindowTextView::OnComplete() {
    // The member is emptied before the call, so what a callback hands to a new SetText is not
    // wiped afterwards.
    Call(std::exchange(onComplete, {}));
}

void WindowTextView::OnFinish() {
    Call(std::exchange(onFinish, {}));
}

// A line that is still appearing starts it when it is whole.
void WindowTextView::StartAutoNextRoutine() {
    StopAutoNextRoutine();
    if (!finished)
        return;
    wholeSince = Time::now;
    autoNextRoutine = engine::EveryFrame().Subscribe(this, [this] { AutoNext(); });
}

void WindowTextView::StopAutoNextRoutine() {
    autoNextRoutine.End();
}

void WindowTextView::AutoNext() {
    // The later of the two decides: with a wait of 2 s, a voice that ends after 3.5 s holds the
    // line until then.
    if (Time::now < wholeSince + ScenarioConfig::Instance()->intervalForAutoWait || !IsCompletePlayVoice())
        return;
    StopAutoNextRoutine();
    OnFinish();
}

}  // namespace pemmit::Scenario::UI

COMPONENT(pemmit::Scenario::UI::WindowTextView)
