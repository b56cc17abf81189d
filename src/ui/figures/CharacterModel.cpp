#include "ui/figures/CharacterModel.h"

#include "engine/scene/Node.h"

namespace {

void HideWeapons(engine::Node& node) {
    if (node.name.starts_with("weapon") || node.name.starts_with("Weapon"))
        node.SetActive(false);
    for (engine::Node* child : node.Children())
        HideWeapons(*child);
}

}  // namespace

COMPONENT(CharacterModelMaterialController)

void CharacterModelMaterialController::Setup(bool isGacha) {
    EyeSet(0);
    if (isGacha)
        HideWeapons(*node);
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
    body->sprite = rim->sprite = eyeSet == 0 && mouthSet > 0 ? talking : faces[eyeSet];
}

void CharacterModelMaterialController::SetRim(float light) {
    rim->color.a = light;
}
