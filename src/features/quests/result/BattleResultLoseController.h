#pragma once

#include "data/api/Busy.h"
#include "engine/draw/Text.h"
#include "features/quests/result/BattleResultController.h"

namespace Battle::BattleResult {

// Lies over a lost battle: a hint, and the choice between going on for premium points and giving up.
class BattleResultLoseController : public BattleResultController {
public:
    engine::Ref<engine::Text> hintText;
    engine::Ref<engine::Node> buttons, continueCanvas, whiteCover;
    engine::Ref<engine::Animator> canvasAnime;
    int32_t needMegumiCount = 50;
    engine::Ref<engine::Text> needMegumiCountText, megumi, tresure1Count, tresure2Count;
    std::vector<std::string> tips;
    MEMBERS(BattleResultLoseController, BattleResultController, needMegumiCount,
            required(hintText, buttons, continueCanvas, whiteCover, canvasAnime, needMegumiCountText, megumi,
                     tresure1Count, tresure2Count, tips))
    ACTIONS(OnContinueBtn, OnContinueCloseBtn, OnContinueConfirm, OnGotoStory, OnGotoClub)

    void OnContinueBtn();
    void OnContinueCloseBtn();
    void OnContinueConfirm();
    void OnGotoStory();
    void OnGotoClub();

    void OnStart() override;
    void OnDestroy() override;
    void OnAnimationFinish() override;

private:
    engine::Routine StartBGM();
    void BattleReStart();
    engine::Routine CloseWhiteBattle();
    void GiveUp(const std::string& destination);
    engine::Routine BattleLose(std::string destination);

    std::optional<Busy> busy;       // while it is asked whether he has paid
    bool ContinueChecking = false;  // the payment is on its way
};

}  // namespace Battle::BattleResult
