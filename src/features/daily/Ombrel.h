#pragma once

#include "engine/draw/RawImage.h"
#include "features/daily/LoginBonusView.h"

// The little umbrella that floats beside a stamp card, and ducks as the stamp lands.
class OmbrelSpecializeInstruction : public SpecializeInstruction {
public:
    static constexpr int64_t OmbrelMasterID = 1;  // its picture stands among those of the charms
    MEMBERS(OmbrelSpecializeInstruction, SpecializeInstruction)

    void SetupInstruction(LoginBonusView& baseItem) override;
    void OnStart() override;

private:
    void OnCompleteAnimation();
};

// Its face, for clips to change. Eyes and mouth each show one part of a strip of pictures.
class OmbrelController : public engine::Component {
public:
    engine::Ref<engine::RawImage> eyes, mouth;
    MEMBERS(OmbrelController, Component, required(eyes, mouth))
    ACTIONS(OmbrelEyeSet, OmbrelMouthSet)

    void OmbrelEyeSet(int closed);
    void OmbrelMouthSet(int open);
    void OmbrelEyeUvSetter(float u, float v) { eyes->partAt = {u, v}; }
    void OmbrelMouthUvSetter(float u, float v) { mouth->partAt = {u, v}; }
};
