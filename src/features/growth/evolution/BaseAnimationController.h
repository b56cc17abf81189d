#pragma once

#include "engine/draw/Image.h"
#include "features/growth/evolution/EvolutionAnimationData.h"
#include "screens/BackKeyLock.h"
#include "ui/figures/Cutscene.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::Evolution {

// A screen that shows a card turn into the next one; its data is an EvolutionAnimationData. The clips of its
// own Animator call the actions. A tap after their end leads back to the evolution screen.
class BaseAnimationController : public CutsceneControllrtBase {
public:
    engine::Ref<engine::Node> parFlower;
    float parFlowerRollSpeed = 0;  // degrees for each frame
    engine::Ref<engine::Node> CharaModelPos;
    engine::Ref<engine::Image> beforeCardImage, afterCardImage;
    engine::Ref<Utils::ImageSwapper> afterCardFrame;  // around a new picture, by rarity
    engine::Ref<engine::Node> cardBgEffect, cardKirakira;
    engine::Ref<engine::Node> rankEffectRootPos;  // holds the marks
    // For each mark: its frame, the effect with which it lights up, and its light.
    std::vector<engine::Ref<engine::Node>> rankMarkFrames, rankMarkEffects, rankMarkImages;
    MEMBERS(BaseAnimationController, CutsceneControllrtBase,
            required(parFlower, CharaModelPos, beforeCardImage, afterCardImage, afterCardFrame, cardBgEffect,
                     cardKirakira, rankEffectRootPos, rankMarkFrames, rankMarkEffects, rankMarkImages),
            parFlowerRollSpeed)
    ACTIONS(MotionBoolOn, MotionBoolOff, AnimatorTrigger, MotionEnd, CharaMaterialSetter)

    void MotionBoolOn(const std::string& name) { CharacterModelAnimatorBoolOn(name); }
    void MotionBoolOff(const std::string& name) { CharacterModelAnimatorBoolOff(name); }
    void AnimatorTrigger(const std::string& triggerName);
    void MotionEnd() { isAnimEnd = true; }
    void CharaMaterialSetter(float value) { SetModelRim(value); }

    void OnLoaded(const std::any& data) override;
    void OnUnload(TRANSITION_TYPE kind) override;
    void OnUpdate() override;

protected:
    using AnimationData = Card::Evolution::EvolutionAnimationData;
    struct Marks {
        int shown = 0, fresh = 0;  // how many there are, and the index of the new one
    };

    virtual Marks MarksOf(const AnimationData& data) const = 0;
    virtual std::string_view LastClip() const = 0;
    void LightNewMark();

private:
    void Initialize(const AnimationData& data);
    void Setup(const AnimationData& data);
    void SetupMarks();
    void OnTap();
    void Lock();
    void Unlock();

    std::optional<Utils::BackKeyLock> backKeyLock;
    Marks marks;
    int64_t cardMasterId = 0;
    bool isAnimEnd = false;
};

class EvolutionAnimationContoller : public BaseAnimationController {
public:
    static constexpr const char* AnimName2 = "EvolutionAnimationScene_ani_2";

    MEMBERS(EvolutionAnimationContoller, BaseAnimationController)
    ACTIONS(EvoRankEffectStart)

    void EvoRankEffectStart() { LightNewMark(); }

private:
    Marks MarksOf(const AnimationData& data) const override;
    std::string_view LastClip() const override { return AnimName2; }
};

class LimitBreakAnimationContoller : public BaseAnimationController {
public:
    static constexpr const char* AnimName2 = "LimitBreakAnimationScene_ani_2";

    MEMBERS(LimitBreakAnimationContoller, BaseAnimationController)
    ACTIONS(StartRankEffect)

    void StartRankEffect() { LightNewMark(); }

private:
    Marks MarksOf(const AnimationData&) const override { return {.shown = 1, .fresh = 0}; }
    std::string_view LastClip() const override { return AnimName2; }
};

}  // namespace N7::Evolution
