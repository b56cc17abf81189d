#pragma once

#include "battle/views/plain/PlainPlayerPairView.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

namespace Battle {

// What is seen of a pair as a whole: its status, its growth, the pushes that it takes.
class PlayerPairView : public PlainPlayerPairView {
public:
    engine::Ref<engine::Canvas> status;
    engine::Ref<engine::Node> teamSwitchIcon;
    MEMBERS(PlayerPairView, Component, status, teamSwitchIcon)

    void LevelUp() override;
    void ExpGet() override;
    void KnockbackEffect(bool isLeft) override;
    void SetStatusOrder(int sortingOrder) override { status->order = sortingOrder; }
    void ShowTeamSwitchIcon(bool shown) override { teamSwitchIcon->SetActive(shown); }
};

}  // namespace Battle
