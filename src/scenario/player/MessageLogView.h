#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "scenario/stage/MessageLog.h"

namespace pemmit::Scenario::Entity {
class ActorEntity;
}

namespace pemmit::Scenario::UI {

// One line of the backlog.
class MessageLogCell : public engine::Component {
public:
    engine::Ref<engine::Image> actorImage;
    engine::Ref<engine::Text> actorNameText, messageText;
    engine::Ref<engine::Button> voiceButton;
    MEMBERS(MessageLogCell, Component, required(actorImage, actorNameText, messageText, voiceButton))
    ACTIONS(PlayVoice)

    void Show(bool flg) { node->SetActive(flg); }
    void SetActor(const std::string& actorName);
    void SetActor(const Entity::ActorEntity* actor);
    void SetMessage(const std::string& message);
    // The first one gives the speaker's icon.
    void SetVoices(std::vector<Common::VoicePtr> lineVoices);
    void PlayVoice();

private:
    std::vector<Common::VoicePtr> voices;
};

// The window in which the player reads back.
class MessageLogView : public engine::Component {
public:
    engine::Ref<MessageLogCell> cellOriginal;
    engine::Ref<engine::Node> scrollViewContent;
    MEMBERS(MessageLogView, Component, required(cellOriginal, scrollViewContent))
    ACTIONS(OnClose)

    void ClearLog();
    void AddMessageLog(const Common::MessageLog& log);
    // It opens at the latest line.
    void Show(bool flg, Callback onClose);
    void OnClose();

private:
    Callback callback;
};

}  // namespace pemmit::Scenario::UI
