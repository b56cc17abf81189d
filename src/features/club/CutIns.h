#pragma once

#include "data/player/ClubWorkingData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "ui/figures/AnimationEvents.h"

namespace N7::ClubWorking {

// A short scene of the two on an errand, at the place of its order.
class BaseClubAnimationController : public Animation::AnimationController {
public:
    engine::Ref<engine::Image> bg, leftImg, rightImg;
    engine::Ref<engine::Animator> rootCtrl;
    MEMBERS(BaseClubAnimationController, AnimationController, required(bg, leftImg, rightImg, rootCtrl))

    void Cast(Data::ClubWorkingSlotData& slot);
    void OnDestroy() override;

protected:
    void ShowPair();
    // Has the clips choose one of their two ways to play it.
    void VaryMotion();

    int64_t leftCharaId = 0, rightCharaId = 0;

private:
    void SetupBg(const std::string& path);

    std::string bgPath;
};

// One in which the leader speaks, and which comes to an end.
class SpokenAnimCtrl : public BaseClubAnimationController {
public:
    engine::Ref<engine::Text> messageTxt;
    engine::Ref<Animation::AnimationEventNotifier> motionEvt;
    MEMBERS(SpokenAnimCtrl, BaseClubAnimationController, required(messageTxt, motionEvt))

    std::string message = "一緒にがんばろう！", message_voice_id;

    void StartAnimation() override;
    void OnDestroy() override;

protected:
    void PlayVoice();

private:
    int voiceIndex = -1;
};

// They set out.
class StartAnimCtrl : public SpokenAnimCtrl {
public:
    enum class StartProgess { BeginToClose = 100, PlayVoice = 200 };

    MEMBERS(StartAnimCtrl, SpokenAnimCtrl)

    engine::Stream<int> When(StartProgess moment) const;
    void StartAnimation() override;
};

// They are at work.
class ProgressAnimCtrl : public BaseClubAnimationController {
public:
    MEMBERS(ProgressAnimCtrl, BaseClubAnimationController)

    void StartAnimation() override;
};

// They come home.
class CompleteAnimCtrl : public SpokenAnimCtrl {
public:
    int32_t level = 0;
    engine::Ref<engine::Animator> leftCtrl, rightCtrl;
    MEMBERS(CompleteAnimCtrl, SpokenAnimCtrl, level, required(leftCtrl, rightCtrl))

    std::string rootTrigger = "Normal";  // or "Good"

    void StartAnimation() override;
};

}  // namespace N7::ClubWorking
