#pragma once

#include "engine/draw/Image.h"

// The large figure of cut-scenes: its face follows the patterns that their clips ask for.
class CharacterModelMaterialController : public engine::Component {
public:
    engine::Ref<engine::Image> body;
    engine::Ref<engine::Image> rim;    // the light that shines from it
    engine::Ref<engine::Node> weapon;  // on her back, unless she strikes: then it is in her hand
    // For each pattern of the eyes; a mouth that talks is drawn for the first only.
    std::vector<engine::Sprite> faces;
    engine::Sprite talking;
    MEMBERS(CharacterModelMaterialController, Component, body, rim, weapon, faces, talking)

    // Warns of what the model lacks; patterns for that are passed over from then on.
    void Setup(bool isGacha);
    // Evolved cards and the rarest have clothes of their own: puts them on.
    void DressLikeCard(int64_t cardImage);
    // In draws nobody carries a weapon: nodes whose names begin with "weapon" or "Weapon" are hidden.
    static void SetWeaponShader(engine::Node* parent, bool isGacha);

    // 0 to 9; others leave the face as it is.
    void EyeSet(int pattern);
    void MouthSet(int pattern);
    // The same by a pattern's place on the sheet of all patterns; where none lies, the face stays.
    void EyeUvSetter(float uvx, float uvy);
    void MouthUvSetter(float uvx, float uvy);
    void SetRim(float light);  // 0 to 1

private:
    void ShowFace();

    int eyeSet = 0, mouthSet = 0;
    bool isArmed = true;
};
