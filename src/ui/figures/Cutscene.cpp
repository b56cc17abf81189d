#include "ui/figures/Cutscene.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "ui/figures/SDCharacter.h"

COMPONENT(SkillCutsceneController)

void CutsceneControllrtBase::NextPage() {
    if (const auto next = NextPageCallback)
        next();
}

void CutsceneControllrtBase::CharacterModelLoad(engine::Node* modelPos, float scalefactor, int64_t charaid) {
    if (charaid == 0)
        return;
    engine::Node& model = engine::Instantiate(engine::LoadTemplate("Character/Model"), modelPos);
    auto* made = model.Get<CharacterModelMaterialController>();
    if (!made->Setup(charaid))
        return engine::Destroy(&model);
    model.SetPosition({});
    model.SetScale({scalefactor, scalefactor, scalefactor});
    characterModel = made;
    characterModelAnicon = model.Get<engine::Animator>();
}

void CutsceneControllrtBase::CharacterModelAnimatorTrigger(const std::string& name) {
    if (characterModelAnicon)
        characterModelAnicon->SetTrigger(name);
}

void CutsceneControllrtBase::CharacterModelAnimatorBoolOn(const std::string& name) {
    if (characterModelAnicon)
        characterModelAnicon->SetBool(name, true);
}

void CutsceneControllrtBase::CharacterModelAnimatorBoolOff(const std::string& name) {
    if (characterModelAnicon)
        characterModelAnicon->SetBool(name, false);
}

void CutsceneControllrtBase::CharacterModelMaterialSetter(float rim) {
    if (characterModel)
        characterModel->SetRim(rim);
}

engine::Sprite CutsceneControllrtBase::GetSdCharaImage(int64_t sdcharaid) {
    return engine::Sprite::Find("chara/" + SDCharacterName::GetCharacterShortName(sdcharaid) + "/small_idle");
}

void SkillCutsceneController::InstantiateCharaModel() {
    if (!charaModelRoot)
        charaModelRoot = node->Child("Root");
    CharacterModelLoad(charaModelRoot.get(), 1, CharacterID);
}

void SkillCutsceneController::SelfDestroyer() {
    if (debugFlag)
        return;
    const auto ended = callback;
    engine::Destroy(node);
    if (ended)
        ended();
}

void SkillCutsceneController::EyePatternChange(int pattern) {
    if (characterModel)
        characterModel->EyeSet(pattern);
}

void SkillCutsceneController::MouthPatternChange(int pattern) {
    if (characterModel)
        characterModel->MouthSet(pattern);
}
