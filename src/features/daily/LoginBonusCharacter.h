#pragma once

#include "data/player/LoginBonusData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

// Who hands a bonus over. She says her second line when the voice of the first has ended, and so never after
// a first one without a voice.
class LoginBonusCharacter : public engine::Component {
public:
    engine::Ref<engine::Image> image;     // none: a navigator below this node shows her
    std::vector<engine::Sprite> sprites;  // for the image, by character id
    engine::Ref<engine::Node> balloon;
    engine::Ref<engine::Text> balloonText;
    MEMBERS(LoginBonusCharacter, Component, image, sprites, required(balloon, balloonText))

    // Calls back between her two lines.
    void SetupData(const N7::Data::LoginBonusData& data, std::function<void()> callBack);
    void PlayVoice(const std::string& msg, const std::string& voice_id, std::function<void()> callBack);
    void Stop();
    void StopVoice();

    void OnCreate() override { balloonText->text.clear(); }

private:
    void ShowFigure(int characterId);

    engine::Tween messageTimer;
    int voice = -1;
};
