#pragma once

#include <map>

#include "battle/views/IHudView.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layout.h"

namespace Battle {

class SAButtonManager;

// The row of special-attack buttons, and the ring around the chosen one.
class SAButtonContainer : public engine::Component, public ISAButtonsView {
public:
    void Setup(int index, engine::Sprite icon, int64_t cardId, BattleMain::AttributeType attributeType,
               float saAmount, int order) override;
    void OnReady(int index) override;
    void OnIdel(int index) override;
    void UpdateCoolTimeInfo(int index, float time, float total) override;
    void UpdateRespawnInfo(int index, float time, float total) override;
    void SelectButton(int index) override;
    engine::Vec2 GetButtonPosition(int index) const override;
    int ButtonAt(engine::Vec2 point) const override;

    // Buttons that wait for their cool time or their pair stay as they are.
    void UpdateButtonState(float spValue);
    SAButtonManager* Find(int index) const;  // null when the pair has no button

    void OnLateUpdate() override;

    std::vector<engine::Ref<engine::Node>> saButtonPos;  // in the order of the deck
    engine::Ref<engine::Node> selectCircle;
    engine::Template buttonTemplate;
    engine::Ref<engine::Node> nonFriendObj;  // fills the fourth slot
    MEMBERS(SAButtonContainer, Component, saButtonPos, selectCircle, buttonTemplate, nonFriendObj)

private:
    struct SAButtonItem {
        engine::Ref<SAButtonManager> bm;
        float cost = 0;
    };
    void PlaceCircle();

    std::map<int, SAButtonItem> buttons;
    int selectButtonNo = -1;
};

}  // namespace Battle
