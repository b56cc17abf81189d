#include "ui/figures/CharacterModel.h"

#include "app/text/Format.h"

namespace {

// What the eyes say; a mouth that talks is drawn for calm eyes only.
constexpr const char* faces[] = {"normal",    "closed", "happy",  "sad",   "angry",
                                 "surprised", "happy",  "closed", "angry", "surprised"};

bool IsPattern(int pattern) {
    return pattern >= 0 && pattern < static_cast<int>(std::size(faces));
}

}  // namespace

COMPONENT(CharacterModelMaterialController)

bool CharacterModelMaterialController::Setup(int64_t characterId) {
    pictures = "chara/" + ToText(characterId, "00") + "/bust_";
    if (!engine::Sprite::Find(pictures + faces[0]))
        return false;
    ShowFace();
    return true;
}

void CharacterModelMaterialController::EyeSet(int pattern) {
    if (!IsPattern(pattern))
        return;
    eyeSet = pattern;
    ShowFace();
}

void CharacterModelMaterialController::MouthSet(int pattern) {
    if (!IsPattern(pattern))
        return;
    mouthSet = pattern;
    ShowFace();
}

void CharacterModelMaterialController::ShowFace() {
    const std::string face = eyeSet == 0 && mouthSet > 0 ? "talk" : faces[eyeSet];
    body->sprite = rim->sprite = engine::Sprite::Find(pictures + face);
}

void CharacterModelMaterialController::SetRim(float light) {
    rim->color.a = light;
}
