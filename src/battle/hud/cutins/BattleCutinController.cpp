/*
 * Runs the banners that announce skills and reports their end to the caller. Initialize wraps the
 * caller's function with Await, which lets it run once and forces it after TimeLimit. A
 * character's banner hands that function on to its cut-scene, or calls it in OnCutscene if there
 * is none. An enemy's banner calls it when its own animation is over.
 */
#include "battle/hud/cutins/BattleCutinController.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "battle/hud/ByAttribute.h"
#include "battle/kernel/BattleUtil.h"
#include "engine/base/Log.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "ui/figures/Cutscene.h"

using namespace engine;
using N7::Data::CardRarity;

namespace Battle {

COMPONENT(BattleCutinController)
COMPONENT(BattleEnemyCutinController)

namespace {

Sprite ByType(const std::vector<Sprite>& sprites, BattleCutinController::SkillType type) {
    // Types count from 1. A type of 0 wraps round to a huge index and so gets no sprite, like one
    // beyond the list.
    const size_t place = static_cast<size_t>(type) - 1;
    return place < sprites.size() ? sprites[place] : Sprite();
}

}  // namespace

// The canvas keeps the time, since the banner may be gone before its cut-scene is.
std::function<void()> AwaitedCutin::Await(std::function<void()> end, Node& cutin) {
    // Shared by the returned function and the timer, so whichever comes first empties it for both.
    const auto waiting = std::make_shared<std::function<void()>>(std::move(end));
    const auto finish = [waiting] {
        // Emptied before the call, so that a repeated call from within end() finds nothing to run.
        if (const auto first = std::exchange(*waiting, nullptr))
            first();
    };
    After(TimeLimit, cutin.Parent(), [=, name = cutin.name, banner = Ref<Node>(&cutin)] {
        if (!*waiting)
            return;
        LogError("the cut-in " + name + " has not ended");
        Destroy(banner);
        finish();
    });
    return finish;
}

// --- Characters

void BattleCutinController::Initialize(Skill used, std::function<void()> endFunc) {
    skill = std::move(used);
    callback = Await(std::move(endFunc), *node);
    ShowOrHide(*frontCharaImage, skill.picture);
    ShowOrHide(*backCharaImage, skill.picture);
    ShowOrHide(*skillPlateImage, ByType(plateSprites, skill.type));
    ShowOrHide(*skillTypeImage, ByType(iconSprites, skill.type));
    skillNameText->text = skill.name;
    // Level 0 is still shown; only a negative one leaves the name bare.
    if (skill.level >= 0)
        skillNameText->text += "<size=80>Lv.</size>" + std::to_string(skill.level);
    // Initialize and OnCutscene both ask FindCutscene, so the clip chosen here agrees with what
    // follows.
    node->Get<Animator>()->Play(FindCutscene(skill) ? "BeforeCutscene" : "Alone");
    BattleUtil::PlaySoundRx("battle_se_034");
}

const Node* BattleCutinController::FindCutscene(const Skill& skill) {
    if (!skill.cutsceneID)
        return nullptr;
    // Below UR the ID alone names the template: 7 gives the ending 007. For UR a unique template
    // name takes precedence over the ID.
    if (skill.cardRarity != CardRarity::UR)
        return FindTemplate(Format("Effects/Prefabs/Battle_Screen_Cutscene_{0:000}", *skill.cutsceneID));
    auto& catalogue = *N7::GameResourceManager::Instance();
    const std::string& unique = skill.uniqueCutSceneTemplateName;
    return unique.empty() ? catalogue.GetUrCutin(*skill.cutsceneID) : catalogue.GetUrUniqueCutin(unique);
}

void BattleCutinController::OnCutscene() {
    const Node* original = FindCutscene(skill);
    // The battle is waiting, so without a cut-scene the end is told here.
    if (!original)
        return callback();
    Node& scene = Instantiate(*original, node->Parent());
    scene.SetSiblingIndex(node->SiblingIndex());  // below the skill's name
    auto& cutscene = scene.GetOrAdd<SkillCutsceneController>();
    cutscene.CharacterID = *skill.cutsceneID;
    cutscene.InstantiateCharaModel();
    if (auto* model = scene.GetInChildren<CharacterModelMaterialController>(true))
        model->DressLikeCard(skill.cardImage);
    cutscene.SetCallback(callback);
    Destroy(&scene, TimeLimit);
    BattleUtil::PlaySound("battle_se_067");
}

void BattleCutinController::OnDestroyAnimation() {
    // Does not tell the end: OnCutscene has done so or has passed that on to the cut-scene, which
    // may outlast the banner.
    Destroy(node);
}

// --- Enemies

void BattleEnemyCutinController::Initialize(Sprite enemyTexture, const std::string& skillName,
                                            const std::string& skillComment, std::function<void()> func,
                                            bool reScale) {
    callback = Await(std::move(func), *node);
    // The size is read here because the sprite is moved away below.
    if (reScale)
        enemyImage->node->SetSize(enemyTexture.Size() * 2);
    ShowOrHide(*enemyImage, std::move(enemyTexture));
    skillNameText->text = skillName;
    skillCommentText->text = skillComment;
}

void BattleEnemyCutinController::OnDestroyAnimation() {
    Destroy(node);
    callback();
}

}  // namespace Battle
