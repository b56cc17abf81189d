#pragma once

#include "engine/draw/Image.h"
#include "ui/figures/Cutscene.h"

// A small waykeeper cheers for a charm's new level. It rests when she has spoken; its maker takes it away.
class AccesoryEffectController : public CutsceneControllrtBase {
public:
    engine::Ref<engine::Image> SDcharacterImage;
    engine::Ref<engine::Animator> SDcharacterAnicon;
    MEMBERS(AccesoryEffectController, CutsceneControllrtBase, required(SDcharacterImage), SDcharacterAnicon)
    ACTIONS(VoiceOn, SDcharacterAnimatorSetter)

    int64_t SDcharacterID = 1;
    std::string characterVoiceId;

    void VoiceOn();
    void SDcharacterAnimatorSetter();  // she leaves

    void OnStart() override;

private:
    void OnVociceComplete();

    engine::Ref<engine::Animator> anicon;
};
