#pragma once

#include <array>

#include "engine/draw/Canvas.h"
#include "ui/figures/Cutscene.h"

struct BattleWinAnimationParameter {
    // The most valuable card, the second, the third, the guest, and the first one's partner; 0: nobody.
    std::array<int32_t, 5> CharactersIDArray{};
    int64_t MvpCharacterCardImageID = 0, MvpCharacterPairCardImageID = 0;
    std::array<int64_t, 3> OtherCardImageIDs{};  // of the second, the third and the guest
};

// The winners run in. Its clip calls the actions, and NextPage at its end.
class BattleWinAnimationController : public CutsceneControllrtBase {
public:
    std::vector<engine::Ref<engine::Node>> charaModelRoot;  // one for each place
    MEMBERS(BattleWinAnimationController, CutsceneControllrtBase, required(charaModelRoot))
    ACTIONS(CharaMotionBoolOnSetter, CharacMotionBoolOffSetter, charaMotionTriggerSetter,
            CharacterPositionSetter, EndAnimation)

    void Setup(const BattleWinAnimationParameter& parameter) { bap = parameter; }

    void CharaMotionBoolOnSetter(const std::string& name);
    void CharacMotionBoolOffSetter(const std::string& name);
    void charaMotionTriggerSetter(const std::string& name);
    void CharacterPositionSetter();  // a party with gaps draws together
    void EndAnimation() { node->Get<engine::Animator>()->SetTrigger("end"); }

    void OnStart() override;

private:
    BattleWinAnimationParameter bap;
    std::vector<engine::Ref<engine::Animator>> charactersModelAnimator;
};
