/*
 * Declares the page that presents an errand's result. The root controller hands it a RewardModel,
 * which it keeps for as long as the result may be needed again. Its state falls into two groups:
 * layout positions recorded once at creation, and the views, card pairs and running sequence that
 * belong to one result and are replaced with the next.
 */
#pragma once

#include "engine/scene/Layout.h"
#include "features/club/BaseClubPage.h"
#include "features/club/RewardItemView.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/quests/result/Gauges.h"

namespace N7::ClubWorking {

// What an errand has brought: the boxes open one by one, the two grow closer, duplicates melt into their
// cards.
class ResultPage : public BaseClubPage {
public:
    engine::Template rewardTemplate;
    engine::Ref<engine::Node> itemContainer, charaLRoot, charaRRoot, familiarityDetailButton, okButton;
    engine::Ref<engine::Node> overflowNote;  // some of it waits in the present box
    engine::Ref<engine::Animator> charaL, charaR;
    engine::Ref<engine::Image> charaLImg, charaRImg;
    engine::Ref<engine::Text> title;
    engine::Ref<Battle::BattleResult::UI::BattleResultRelationInfo> familiarityInfo;
    MEMBERS(ResultPage, BaseClubPage,
            required(rewardTemplate, itemContainer, charaLRoot, charaRRoot, familiarityDetailButton,
                     okButton),
            required(charaL, charaR, charaLImg, charaRImg, title, familiarityInfo, overflowNote))
    ACTIONS(Close, OpenFamiliarity)

    void Close() { GotoNextPage(); }
    void OpenFamiliarity();

    // Claims the key during and after the animation; OnBackKey then chooses what it does.
    bool TakesBackKey() const override { return true; }
    void OnBackKey() override;
    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    void ShowRewards(const Data::ClubWorkingRewardResult& result);
    void SetupFamiliarityInfo(const Data::ClubWorkingFamiliarityResult& known);
    void CreateThumb();
    void PlaceCharacters();
    void PlaceButtons();
    // Ends by starting the animation itself, so callers start either this or
    // ShowCompleteAnimation, not both.
    engine::Routine LoadCards();
    // Reads the store as it is now, so it is of use only before the cards are renewed.
    std::vector<engine::Shared<Data::CardData>> SelectAutoCombCard() const;
    void ShowCompleteAnimation();
    // Reached by tap, back key or the end of the gauge.
    void End();
    void ShowCardCombAnimation();

    RewardModel rewardModel;
    // Owned by the page: made in CreateThumb, destroyed on disappearing.
    std::vector<engine::Ref<RewardItemView>> thumbs;
    // The old and the new state of each card that a duplicate went into; empty if there was none.
    CardAutoCombineController::Compositions combData;
    engine::Tween seq;
    // The base for the shifts in PlaceCharacters.
    engine::Vec2 originalCharaLPos, originalCharaRPos;
    engine::Vec3 normalPos;
};

}  // namespace N7::ClubWorking
