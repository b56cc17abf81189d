#pragma once

#include "data/player/LoginBonusData.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "features/common/ItemThumbnails.h"
#include "screens/SceneRootController.h"

// The day's fortune: taps shake the box, draw a stick and unfold the paper; then its reward is told. It is
// loaded with the LoginBonusData that carries the result.
class FortunePaperRootController : public N7::Scene::SceneRootController {
public:
    struct RewardData {
        N7::Data::ItemCategory item_category_id;
        int64_t master_id;
        const char* debugText;  // the grade
        int quantity;
        const char* paper;
    };

    MEMBERS(FortunePaperRootController, SceneRootController)
    ACTIONS(NextAnimation)

    static const RewardData* RewardOf(int omikuji_result);  // null when that is no fortune
    void NextAnimation(const std::string& animationName) { animator->SetBool(animationName, true); }

    void OnLoaded(const std::any& data) override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void Dress(engine::Node& show);
    void OnTap();
    void ShowReward();
    void Clean();

    const RewardData* reward = nullptr;
    engine::Ref<engine::Animator> animator;
    std::string lastClip;
};

class FortunePaperRewardDialog : public engine::Component {
public:
    engine::Ref<engine::Text> itemName;
    engine::Ref<ItemThumbnail> itemThumbnail;
    MEMBERS(FortunePaperRewardDialog, Component, required(itemName, itemThumbnail))

    void Setup(N7::Data::ItemCategory item_category_id, int64_t master_id, int quantity);
};
