#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/motion/Animator.h"
#include "screens/SceneRootController.h"
#include "ui/figures/CharacterModel.h"

// Base of short animated sequences, be they screens of their own or effects over one. Their clips call the
// actions below.
class CutsceneControllrtBase : public N7::Scene::SceneRootController {
public:
    bool debugFlag = false;      // to look at: does not end itself
    bool forceSkipFlag = false;  // goes straight to the result
    int64_t CharacterID = 0;
    MEMBERS(CutsceneControllrtBase, SceneRootController, debugFlag, forceSkipFlag, CharacterID)
    ACTIONS(NextPage, CharacterModelAnimatorTrigger, CharacterModelAnimatorBoolOn,
            CharacterModelAnimatorBoolOff)

    std::function<void()> NextPageCallback;

    void NextPage();
    // Nothing for a character without a model. In draws it carries no weapon.
    void CharacterModelLoad(engine::Node* modelPos, float scalefactor, int64_t charaid, bool isGacha = false);
    void CharacterModelAnimatorTrigger(const std::string& name);
    void CharacterModelAnimatorBoolOn(const std::string& name);
    void CharacterModelAnimatorBoolOff(const std::string& name);
    void SetModelRim(float light);

    static void NextAnimationAtTrigger(engine::Animator& anicon, const std::string& aniconparam);
    // Sets a `float` member of the graphic; one that it lacks is passed over.
    static void CharacterModelMaterialSetter(engine::Graphic& mat, const std::string& paramName, float num);

    // Both append the second list to the first.
    using Nodes = std::vector<engine::Ref<engine::Node>>;
    static void AddList(std::vector<int>& emptylist, const std::vector<int>& paramlist);
    static void AddGameobjectList(Nodes& emptylist, const Nodes* paramlist);

    static engine::Sprite GetSdCharaImage(int64_t sdcharaid);
    static engine::Sprite GetItemImage(int64_t id);
    // Stand-ins for a card, to look at a sequence without a player. The samples count from 1.
    static engine::Sprite CardImageLoad();
    static engine::Sprite SampleCardImageLoad(int num);

protected:
    engine::Ref<CharacterModelMaterialController> characterModel;
    engine::Ref<engine::Animator> characterModelAnicon;
};

// The picture across the screen when somebody uses a skill in battle.
class SkillCutsceneController : public CutsceneControllrtBase {
public:
    engine::Ref<engine::Node> charaModelRoot;  // none: the child "Root"
    MEMBERS(SkillCutsceneController, CutsceneControllrtBase, charaModelRoot)
    ACTIONS(InstantiateCharaModel, SelfDestroyer, EyePatternChange, MouthPatternChange)

    void SetCallback(std::function<void()> func) { callback = std::move(func); }
    void InstantiateCharaModel();
    void SelfDestroyer();  // the end
    void EyePatternChange(int pattern);
    void MouthPatternChange(int pattern);

private:
    std::function<void()> callback;
};
