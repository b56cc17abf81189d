#pragma once

#include "features/quests/result/BattleResultController.h"
#include "features/quests/result/BattleWinAnimationController.h"
#include "features/quests/result/ItemPanel.h"
#include "features/quests/result/TeamPanel.h"
#include "screens/BackKeyLock.h"

namespace Battle {
class CharaFigure;
}

namespace Battle::BattleResult {

// The screen after a win: the cut-scene, the panels one after the other, then a rematch or the way out. It
// shows what the battle has left in BattlePrepareController::victory().
class BattleResultWinController : public BattleResultController {
public:
    enum class State {
        Init,
        TeamResult,
        ItemResult,
        AutoCombineResult,
        RankupResult,
        FriendResult,
        RematchResult,
        End
    };

    float ShowBGTtime = 1, ChangeBGTime = 1, WhiteInTime = 0.1f;
    engine::Ref<engine::Image> bg, bg2;
    engine::Ref<UI::BattleResultTeamPanelController> teamResultCtr;
    engine::Ref<UI::BattleResultItemPanelController> itemResultCtr;
    engine::Ref<UI::BattleResultRankupPanelController> rankupResultCtr;
    engine::Ref<UI::BattleResultFriendPanelController> friendResultCtr;
    engine::Ref<UI::BattleResultRematchPanelController> rematchResultCtr;
    engine::Ref<engine::Text> rematchPrice;  // has places for the kind, the price and what is at hand
    engine::Ref<engine::Node> whiteInObject;
    MEMBERS(BattleResultWinController, BattleResultController, ShowBGTtime, ChangeBGTime, WhiteInTime,
            required(bg, bg2, teamResultCtr, itemResultCtr, rankupResultCtr, friendResultCtr,
                     rematchResultCtr, rematchPrice, whiteInObject))
    ACTIONS(OnBattleEnd, OnFriendRequestSend, OnFriendRequestCancel, OnRematchButton, OnRematchConfirm,
            OnRematchCancel)

    void OnBattleEnd();
    void OnFriendRequestSend() { Start(SendFriendRequest()); }
    void OnFriendRequestCancel();
    void OnRematchButton();
    void OnRematchConfirm();
    void OnRematchCancel();

    // What stops a fighter's figure and lets go of its picture.
    static std::function<void()> RemovePair(engine::Ref<CharaFigure> figure);

    void OnLoaded(const std::any& data) override;
    void OnStart() override;
    void OnAnimationFinish() override;

private:
    void SetupResultPanels();
    void SetupRematch();
    void ChangeBGSprite();
    void ShowBGAnimation();
    BattleWinAnimationParameter MakeResultAnimeParameter() const;
    void ShowResultAnimation();
    void OnNext();
    void OfferFriend();
    void ShowRematchDialog();
    void ChangeBGSpriteToResult();
    void ReadDroppedCards();
    engine::Routine ReadEnhancementItems();
    engine::Routine SendFriendRequest();
    engine::Routine OnBattleEndExec();

    BattleResultParameter resultParam;
    State state = State::Init;
    State interrupted = State::End;  // by the question of a rematch
    bool isNextDue = false;          // its panel has ended while that was open
    int32_t useStamina = 0;
    bool isUseQuestStamina = false;
    bool isMove = false;  // on the way out
    std::optional<N7::Utils::BackKeyLock> backKeyLock;
};

}  // namespace Battle::BattleResult
