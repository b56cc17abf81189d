#pragma once

#include <string>
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/figures/Cutscene.h"

// Who cooks what for whom.
class CardPowerUpParameter : public engine::Component {
public:
    int64_t SDcharacter1ID = 1, SDcharacter2ID = 1;  // the cook, and her guest
    int64_t NoodleID = 0, NoodleSourceID = 0;        // the pictures of the dish, and of what it is made from
    std::string NoodleName;
    int SuccesType = 0;  // 1: it turned out especially well
    std::string Character1Comment, Character2Comment, character1VoiceId, character2VoiceId;
    int ObjectID = 0;  // what stands in the room: 1 or 2, else nothing
    MEMBERS(CardPowerUpParameter, Component, SDcharacter1ID, SDcharacter2ID, NoodleID, NoodleSourceID,
            NoodleName, SuccesType, Character1Comment, Character2Comment, character1VoiceId,
            character2VoiceId, ObjectID)

    void SetBigHit(bool bigHit) { SuccesType = bigHit ? 1 : 0; }
};

// A card is fed: one waykeeper cooks noodles for another. Fill `cpup` in the frame in which it is made:
//
//     auto* meal = EffectCreator::Create<CardPowerUpController>(CardPowerUpController::Path);
//     meal->cpup->NoodleID = dish->image_id;
//     meal->Tapped().Subscribe(this, [meal] { if (!meal->SkipAnimation()) Destroy(meal->node); });
//
// It covers the screen and its bars, takes their touches, and never ends by itself.
class CardPowerUpController : public CutsceneControllrtBase {
public:
    static constexpr const char* Path = "Effects/Prefabs/Edit_Home_CardPowerUp_001";

    engine::Ref<CardPowerUpParameter> cpup;
    engine::Ref<engine::Image> cookCharaImage, customerCharaImage, noodleImage, noodleSourceImage,
        objectImage;
    engine::Ref<engine::Text> noodleNameText, character1Comment, character2Comment;
    std::vector<engine::Ref<engine::Node>> successEffect;  // the usual one, and that of a big hit
    engine::Ref<engine::Animator> cookAnicon, customerAnicon, succesTextAnicon;
    engine::Ref<engine::Canvas> scalingCanvas;
    MEMBERS(CardPowerUpController, CutsceneControllrtBase,
            required(cpup, cookCharaImage, customerCharaImage, noodleImage, noodleSourceImage, objectImage,
                     noodleNameText, character1Comment, character2Comment, successEffect, cookAnicon,
                     customerAnicon, succesTextAnicon, scalingCanvas))
    ACTIONS(Tap, Voice1On, Voice2On, SuccesTextAnimationTriggerSetter, CustomerAnimationBoolOnSetter,
            CookAnimationBoolOnSetter, CookAnimationBoolOffSetter, AppearEnhanceItem, NextAnimation)

    void SetupAspectView();
    engine::Stream<> Tapped() const { return tapped; }
    // Goes straight to the dish. False when that is there already: it is time to end.
    bool SkipAnimation();

    void Tap() { tapped.Send(); }
    void Voice1On();
    void Voice2On();
    void NextAnimation();
    void SuccesTextAnimationTriggerSetter();
    void CustomerAnimationBoolOnSetter(const std::string& param) { customerAnicon->BoolOn(param); }
    void CookAnimationBoolOnSetter(const std::string& param) { cookAnicon->BoolOn(param); }
    void CookAnimationBoolOffSetter(const std::string& param) { cookAnicon->BoolOff(param); }
    void AppearEnhanceItem() { appearEnhanceItem = true; }

    void OnStart() override;

private:
    void SetSampleDate() { cpup->SetBigHit(true); }  // for the preview
    void ShowPictures();
    void ObjectInitializer();

    engine::Subject<> tapped;
    bool appearEnhanceItem = false;
};
