/*
 * Describes a cutscene between two characters and the actions that drive it. Its maker must fill
 * bgp before OnStart runs, because the pictures are chosen there once. The voice and the switches
 * of the two animators are left to the actions.
 */
#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "ui/figures/Cutscene.h"

struct BotamochiGetParameter {
    int32_t SDcharacter1ID = 0;  // the cook
    int32_t SDcharacter2ID = 0;  // who is served
    // May be empty: Voice1On then stays silent.
    std::string VoiceID;
};

// One waykeeper makes sweets for another: a milestone of the missions. Its maker ends it.
class BotamochiGetController : public CutsceneControllrtBase {
public:
    engine::Ref<engine::Image> cookCharaImage, customerCharaImage;
    engine::Ref<engine::Animator> cookAnicon, customerAnicon;
    MEMBERS(BotamochiGetController, CutsceneControllrtBase,
            required(cookCharaImage, customerCharaImage, cookAnicon, customerAnicon))
    ACTIONS(Voice1On, CookAnimationBoolOnSetter, CookAnimationBoolOffSetter, CustomerAnimationBoolOnSetter,
            CustomerAnimationBoolOffSetter)

    BotamochiGetParameter bgp;

    void Voice1On();
    // The parameter is the name of a bool in the animator. A bool that was set stays on until the
    // matching Off action names it.
    void CookAnimationBoolOnSetter(const std::string& param) { cookAnicon->SetBool(param, true); }
    void CookAnimationBoolOffSetter(const std::string& param) { cookAnicon->SetBool(param, false); }
    void CustomerAnimationBoolOnSetter(const std::string& param) { customerAnicon->SetBool(param, true); }
    void CustomerAnimationBoolOffSetter(const std::string& param) { customerAnicon->SetBool(param, false); }

    void OnStart() override;
};
