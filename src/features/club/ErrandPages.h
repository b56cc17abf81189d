#pragma once

#include "engine/scene/Layout.h"
#include "features/club/CutIns.h"
#include "features/club/OrderView.h"
#include "features/club/SlotView.h"
#include "features/common/CardThumbnail.h"

namespace N7::ClubWorking {

// The order and the two, before they set out. Their cut-in ends over the next page.
class StartPage : public BaseClubPage {
public:
    engine::Template animTemplate;
    engine::Ref<CardThumbnail> cardL, cardR;
    engine::Ref<OrderView> orderView;
    MEMBERS(StartPage, BaseClubPage, required(animTemplate, cardL, cardR, orderView))
    ACTIONS(StartClubWorking, Cancel)

    void StartClubWorking();
    void Cancel() { GotoBackPage(slotData); }
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    void WithPresentOrder(std::function<void()> then);
    void ShowStartAnimation();

    engine::Subscription shopping;
};

// A look at two who are at work, and the offer to call them home at once.
class ProgressPage : public BaseClubPage {
public:
    engine::Template animTemplate;
    engine::Ref<engine::Node> animContaioner;
    engine::Ref<OrderSign> sign;
    MEMBERS(ProgressPage, BaseClubPage, required(animTemplate, animContaioner, sign))
    ACTIONS(Hasten)

    void Hasten();
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    engine::Ref<ProgressAnimCtrl> anim;
};

// The cut-in of their homecoming; it hands its RewardModel on to the next page.
class CompletePage : public BaseClubPage {
public:
    engine::Template animTemplate;
    MEMBERS(CompletePage, BaseClubPage, required(animTemplate))

    void OnAppearWindow(const std::any& data) override;

private:
    void ShowCompleteAnimation(const RewardModel& model);
};

}  // namespace N7::ClubWorking
