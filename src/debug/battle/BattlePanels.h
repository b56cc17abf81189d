#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/Dropdown.h"
#include "engine/draw/CanvasGroup.h"

// Developers' panels that a battle's layout may carry. They hold its settings and do nothing with them.

namespace Battle {

// On no screen yet.
class BattleDebug : public engine::Component {
public:
    MEMBERS(BattleDebug, Component)
};

// On no screen yet.
class BattleDebugAbility : public engine::Component {
public:
    static constexpr int Nothing = -1;

    engine::Ref<engine::Dropdown> pairSelectDropDown, activeSelectDropDown, passiveSelectDropDown,
        frontBackSelectDropDown, levelSelectDropDown;
    engine::Ref<engine::Button> changeActive, addPassive, clearPassive;
    engine::Ref<engine::Text> infoText;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    std::vector<int32_t> pairSelectIds;
    std::vector<int64_t> activeSkillSelectIds, passiveSkillSelectIds;
    int32_t selectPairId = Nothing, selectFrontBack = Nothing, selectLevel = Nothing;
    int64_t selectActiveSkillId = Nothing, selectPassiveSkillId = Nothing;
    MEMBERS(BattleDebugAbility, Component, pairSelectDropDown, activeSelectDropDown, passiveSelectDropDown,
            frontBackSelectDropDown, levelSelectDropDown, changeActive, addPassive, clearPassive, infoText,
            canvasGroup, pairSelectIds, activeSkillSelectIds, passiveSkillSelectIds, selectPairId,
            selectActiveSkillId, selectPassiveSkillId, selectFrontBack, selectLevel)
};

// On no screen yet.
class BattleDebugSummon : public engine::Component {
public:
    std::vector<engine::Ref<engine::Dropdown>> selectSummonNum;
    std::vector<std::vector<int32_t>> pairSelectIds;
    engine::Ref<engine::Button> summonButton;
    MEMBERS(BattleDebugSummon, Component, selectSummonNum, pairSelectIds, summonButton)
};

// On no screen yet.
class BattleEnemy : public engine::Component {
public:
    MEMBERS(BattleEnemy, Component)
};

}  // namespace Battle
