/*
 * Fills the backlog by copying a template cell for each message and giving the copy its name, text
 * and voices. A cell keeps its voices so that its button can play them again. The window hands its
 * close callback from Show to OnClose.
 */
#include "scenario/player/MessageLogView.h"

#include "engine/controls/ScrollView.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioFonts.h"
#include "scenario/stage/ActorEntity.h"

namespace pemmit::Scenario::UI {

void MessageLogCell::SetActor(const std::string& actorName) {
    actorNameText->text = actorName;
    UseFont(*actorNameText, ScenarioConfig::Instance()->detaultNameFont);
}

// Without an actor the name is left blank. Unlike the other overload, this one doesn't touch the
// font.
void MessageLogCell::SetActor(const Entity::ActorEntity* actor) {
    actorNameText->text = actor ? actor->Name : "";
}

void MessageLogCell::SetMessage(const std::string& message) {
    const ScenarioConfig& config = *ScenarioConfig::Instance();
    messageText->text = message;
    messageText->lineSpacing = config.messageLineSpacing;
    UseFont(*messageText, config.detaultMessageFont);
}

void MessageLogCell::SetVoices(std::vector<Common::VoicePtr> lineVoices) {
    voices = std::move(lineVoices);
    voiceButton->node->SetActive(!voices.empty());
    if (voices.empty())
        return;
    // If no icon is found, the image stays as it was in the template.
    if (const engine::Sprite icon = Common::DataLoader::LoadLogIcon(voices.front()->Name(), false)) {
        actorImage->sprite = icon;
        actorImage->color = {1, 1, 1, 1};
    }
}

void MessageLogCell::PlayVoice() {
    // One voice is asked to stop them all before the first starts; inside the loop this would cut
    // off those just begun.
    if (!voices.empty())
        voices.front()->StopAllVoice();
    for (const Common::VoicePtr& voice : voices)
        voice->LoadAndPlay();
}

void MessageLogView::ClearLog() {
    const auto cells = scrollViewContent->Children();
    // Walks over a copy of the list, since destroying cells may change the original. The template
    // is spared because later messages are copied from it.
    for (engine::Node* cell : std::vector(cells.begin(), cells.end()))
        if (cell != cellOriginal->node)
            engine::Destroy(cell);
}

void MessageLogView::AddMessageLog(const Common::MessageLog& log) {
    MessageLogCell* cell = engine::Instantiate(cellOriginal, scrollViewContent.get());
    cell->SetActor(log.ActorName);
    cell->SetMessage(log.Message);
    cell->SetVoices(log.Voices());
    // Comes last, so a copy of a hidden template appears only once it is filled.
    cell->Show(true);
}

void MessageLogView::Show(bool flg, Callback onClose) {
    // Replaced at every call, also when hiding. Hiding this way doesn't run it; OnClose does.
    callback = std::move(onClose);
    node->SetActive(flg);
    if (auto* list = scrollViewContent->GetInParents<engine::ScrollView>(); list && flg)
        list->SetVertical(0);
}

void MessageLogView::OnClose() {
    node->SetActive(false);
    Call(callback);
}

}  // namespace pemmit::Scenario::UI

COMPONENT(pemmit::Scenario::UI::MessageLogCell)
COMPONENT(pemmit::Scenario::UI::MessageLogView)
