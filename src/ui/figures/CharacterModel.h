#pragma once

#include "engine/draw/Image.h"

// The large figure of cut-scenes: its face follows the patterns that their clips ask for.
class CharacterModelMaterialController : public engine::Component {
public:
    engine::Ref<engine::Image> body;
    engine::Ref<engine::Image> rim;  // the light that shines from it
    MEMBERS(CharacterModelMaterialController, Component, body, rim)

    // False when there are no pictures of that character.
    bool Setup(int64_t characterId);

    // 0 to 9; others leave the face as it is.
    void EyeSet(int pattern);
    void MouthSet(int pattern);
    void SetRim(float light);  // 0 to 1

private:
    void ShowFace();

    std::string pictures;
    int eyeSet = 0, mouthSet = 0;
};
