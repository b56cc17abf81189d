/*
 * Shows who hands the bonus over and runs her two lines, with text and voice on separate tracks. A
 * tween opens the balloon a second after a line begins, while the end of the voice triggers the
 * caller's callback and then the second line. A new line that has text first stops both tracks of
 * the one before.
 */
#include "features/daily/LoginBonusCharacter.h"

#include "app/MotionUtil.h"
#include "assets/SoundUtil.h"
#include "ui/figures/NavigatorBehaiviour.h"

COMPONENT(LoginBonusCharacter)

void LoginBonusCharacter::SetupData(const N7::Data::LoginBonusData& data, std::function<void()> callBack) {
    ShowFigure(data.character_id);
    balloon->SetActive(false);
    PlayVoice(data.first_message, data.first_message_voice_id, [this, data, callBack] {
        callBack();
        PlayVoice(data.second_message, data.second_message_voice_id, {});
    });
}

void LoginBonusCharacter::ShowFigure(int characterId) {
    if (image && !sprites.empty()) {
        // Ids count from 1 and wrap round: with three sprites, id 4 gives (4 - 1) % 3 = 0, the
        // first again. Ids below 1 are taken as 1.
        image->sprite = sprites[(std::max(characterId, 1) - 1) % sprites.size()];
        image->node->SetSize(image->sprite.Size());
    } else if (auto* navigator = node->GetInChildren<NavigatorBehaiviour>()) {
        navigator->SetChara(std::array{int64_t{characterId}});
    }
}

void LoginBonusCharacter::PlayVoice(const std::string& msg, const std::string& voice_id,
                                    std::function<void()> callBack) {
    if (msg.empty())
        return balloon->SetActive(false);
    Stop();
    messageTimer = engine::Sequence(this).Interval(1).Append([this, msg] {
        balloon->SetActive(true);
        N7::Utils::MotionUtil::DeleteAndInputText(balloonText.get(), msg, 0, 0.4f);
    });
    // A blank voice id leaves the text to appear alone, and callBack is dropped.
    if (voice_id.find_first_not_of(" \t\n") == voice_id.npos)
        return;
    voice =
        N7::Sound::SoundUtil::Speak(voice_id, engine::WhenAlive(this, [this, callBack](const std::string&) {
                                        // The handle is cleared before the callback, which may
                                        // start the next line and store a new one here.
                                        voice = -1;
                                        if (callBack)
                                            callBack();
                                    }));
}

void LoginBonusCharacter::Stop() {
    messageTimer.Kill();
    StopVoice();
}

void LoginBonusCharacter::StopVoice() {
    N7::Sound::SoundUtil::StopVOICE(std::exchange(voice, -1));
}
