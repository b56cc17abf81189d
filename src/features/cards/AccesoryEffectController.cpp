/*
 * Speaks a cheer and, when the voice is over, sets "end" on its own animator and "remove" on the
 * figure's. SDcharacterID has to be set before OnStart, which picks the picture by it.
 */
#include "features/cards/AccesoryEffectController.h"

#include "assets/SoundUtil.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"

COMPONENT(AccesoryEffectController)

void AccesoryEffectController::OnStart() {
    anicon = node->Get<engine::Animator>();
    SDcharacterImage->sprite = GetSdCharaImage(SDcharacterID);
}

void AccesoryEffectController::VoiceOn() {
    // Without a voice id nothing completes, so neither trigger is set by this path.
    if (!characterVoiceId.empty())
        N7::Sound::SoundUtil::Speak(characterVoiceId,
                                    engine::WhenAlive(this, [this](auto...) { OnVociceComplete(); }));
}

void AccesoryEffectController::OnVociceComplete() {
    if (anicon)
        anicon->SetTrigger("end");
    SDcharacterAnimatorSetter();
}

void AccesoryEffectController::SDcharacterAnimatorSetter() {
    if (SDcharacterAnicon)
        SDcharacterAnicon->SetTrigger("remove");
}
