#pragma once

#include <functional>
#include <optional>

#include "data/master/MasterEnumerations.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace Battle {

// Base of the cut-ins for which the battle stands still. Their end is told exactly once: a clip that never
// comes to it is cut off.
class AwaitedCutin : public engine::Component {
public:
    static constexpr float TimeLimit = 8;

protected:
    // Tells the function by which the cut-in ends; it may outlive the component.
    static std::function<void()> Await(std::function<void()> end, engine::Node& cutin);
    std::function<void()> callback;
};

// The banner of a character's special attack, which leads into its cut-scene if it has one.
class BattleCutinController : public AwaitedCutin {
public:
    enum class SkillType { Attack = 1, Healing, Recovery };
    struct Skill {
        std::optional<int> cutsceneID;  // the character
        int64_t cardImage = 0;  // whose clothes she wears in the cut-scene
        engine::Sprite picture;
        SkillType type{};
        std::string name;
        int level = -1;  // below 0: none is shown
        N7::Data::CardRarity cardRarity{};
        std::string uniqueCutSceneTemplateName;
    };
    void Initialize(Skill skill, std::function<void()> endFunc);
    static const engine::Node* FindCutscene(const Skill& skill);  // its template, or null

    void OnCutscene();
    void OnDestroyAnimation();
    ACTIONS(OnCutscene, OnDestroyAnimation)

    engine::Ref<engine::Image> frontCharaImage, backCharaImage, skillPlateImage, skillTypeImage;
    engine::Ref<engine::Text> skillNameText;
    std::vector<engine::Sprite> plateSprites, iconSprites;  // attack, healing, recovery
    MEMBERS(BattleCutinController, Component, frontCharaImage, backCharaImage, skillPlateImage,
            skillTypeImage, skillNameText, plateSprites, iconSprites)

private:
    Skill skill;
};

// The banner of an enemy's skill.
class BattleEnemyCutinController : public AwaitedCutin {
public:
    // `reScale` is for the pictures of cards, which are shown larger, and to the hips.
    void Initialize(engine::Sprite enemyTexture, const std::string& skillName,
                    const std::string& skillComment, std::function<void()> func, bool reScale);

    void OnDestroyAnimation();
    ACTIONS(OnDestroyAnimation)

    engine::Ref<engine::Image> enemyImage;
    engine::Ref<engine::Text> skillNameText, skillCommentText;
    MEMBERS(BattleEnemyCutinController, Component, enemyImage, skillNameText, skillCommentText)
};

}  // namespace Battle
