/*
 * Gives clips the actions that load and drive a character's figure during a sequence.
 * CharacterModelLoad copies the model and keeps its face controller and its animator; the calls
 * that drive the figure go through these and do nothing while they are null, so an event that
 * comes before the load is dropped, not saved up. SkillCutsceneController loads its figure in
 * InstantiateCharaModel, and SelfDestroyer ends the sequence and reports to the callback.
 */
#include "ui/figures/Cutscene.h"

#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "ui/figures/MaterialDrivers.h"
#include "ui/figures/SDCharacter.h"

COMPONENT(SkillCutsceneController)

void CutsceneControllrtBase::NextPage() {
    // Called through a copy, so the callback may replace NextPageCallback or destroy this sequence
    // while it runs.
    if (const auto next = NextPageCallback)
        next();
}

void CutsceneControllrtBase::CharacterModelLoad(engine::Node* modelPos, float scalefactor, int64_t charaid,
                                                bool isGacha) {
    // Id 0 means no character and is not looked up.
    const engine::Node* original =
        charaid == 0 ? nullptr : N7::GameResourceManager::Instance()->GetCharacterModel(charaid);
    if (!original)
        return;
    engine::Node& model = engine::Instantiate(*original, modelPos);
    // Overrides the template's own position and scale, so the figure sits at the origin of
    // modelPos with the size asked for.
    model.SetPosition({});
    model.SetScale({scalefactor, scalefactor, scalefactor});
    characterModel = model.Get<CharacterModelMaterialController>();
    if (characterModel)
        characterModel->Setup(isGacha);
    characterModelAnicon = model.Get<engine::Animator>();
}

void CutsceneControllrtBase::CharacterModelAnimatorTrigger(const std::string& name) {
    if (characterModelAnicon)
        NextAnimationAtTrigger(*characterModelAnicon, name);
}

void CutsceneControllrtBase::CharacterModelAnimatorBoolOn(const std::string& name) {
    if (characterModelAnicon)
        characterModelAnicon->SetBool(name, true);
}

void CutsceneControllrtBase::CharacterModelAnimatorBoolOff(const std::string& name) {
    if (characterModelAnicon)
        characterModelAnicon->SetBool(name, false);
}

void CutsceneControllrtBase::SetModelRim(float light) {
    if (characterModel)
        characterModel->SetRim(light);
}

void CutsceneControllrtBase::NextAnimationAtTrigger(engine::Animator& anicon,
                                                    const std::string& aniconparam) {
    anicon.SetTrigger(aniconparam);
}

void CutsceneControllrtBase::CharacterModelMaterialSetter(engine::Graphic& mat, const std::string& paramName,
                                                          float num) {
    MaterialDriver::SetFloat(mat, paramName, num);
}

void CutsceneControllrtBase::AddList(std::vector<int>& emptylist, const std::vector<int>& paramlist) {
    // Appending can move the storage and invalidate iterators into it. With {1, 2} passed as both
    // lists, the copy makes the result {1, 2, 1, 2}.
    std::ranges::copy(std::vector(paramlist), std::back_inserter(emptylist));  // they may be one list
}

void CutsceneControllrtBase::AddGameobjectList(Nodes& emptylist, const Nodes* paramlist) {
    // Null adds nothing. The copy is there for the same reason as in AddList.
    if (paramlist)
        std::ranges::copy(Nodes(*paramlist), std::back_inserter(emptylist));
}

engine::Sprite CutsceneControllrtBase::GetItemImage(int64_t id) {
    return N7::Utils::ResourceUtil::GetItemSprite(id);
}

engine::Sprite CutsceneControllrtBase::CardImageLoad() {
    return engine::Sprite::Find("Effects/Textures/Samples/sr_0006_us");
}

engine::Sprite CutsceneControllrtBase::SampleCardImageLoad(int num) {
    return engine::Sprite::Find("Effects/Textures/SampleMaterials/sampleCard_" + std::to_string(num));
}

engine::Sprite CutsceneControllrtBase::GetSdCharaImage(int64_t sdcharaid) {
    return engine::Sprite::Find("chara/" + SDCharacterName::GetCharacterShortName(sdcharaid) + "/small_idle");
}

void SkillCutsceneController::InstantiateCharaModel() {
    if (!charaModelRoot)
        charaModelRoot = node->Child("Root");
    // isGacha stays false here, so the figure keeps its weapon.
    CharacterModelLoad(charaModelRoot.get(), 1, CharacterID);
}

void SkillCutsceneController::SelfDestroyer() {
    // The callback is skipped too: with debugFlag set, whoever waits for the end is not told.
    if (debugFlag)
        return;
    // Copied before the node is destroyed, since the callback is a member of a component on that
    // node.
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
