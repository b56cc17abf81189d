#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/rules/BattleTypes.h"
#include "engine/base/Math.h"
#include "engine/draw/Sprite.h"

namespace engine {
class Node;
}

namespace Battle {

class Enemy;

// The special-attack buttons, one for each pair id. An id without a button is ignored.
struct ISAButtonsView {
    virtual ~ISAButtonsView() = default;

    // A revived pair finds its button there already.
    virtual void Setup(int index, engine::Sprite icon, int64_t cardId,
                       BattleMain::AttributeType attributeType, float saAmount, int order) = 0;
    virtual void OnReady(int index) = 0;
    virtual void OnIdel(int index) = 0;
    virtual void UpdateCoolTimeInfo(int index, float time, float total) = 0;
    virtual void UpdateRespawnInfo(int index, float time, float total) = 0;
    virtual void SelectButton(int index) = 0;
    virtual engine::Vec2 GetButtonPosition(int index) const = 0;  // in the world; zero without a button
    virtual int ButtonAt(engine::Vec2 point) const = 0;           // whose is seen there in the world; or -1
};

// All that the rules of a battle show around the field.
struct IHudView {
    virtual ~IHudView() = default;

    // --- Special attacks
    virtual ISAButtonsView& SAButtonCtr() = 0;
    // Also makes the buttons ready or idle. Tells how many pieces the gauge shows.
    virtual float UpdateSAGauge(float currentPoint, float maxPoint) = 0;
    virtual engine::Vec2 GetCurrentSAPosition() const = 0;  // where the gauge ends, in the world
    virtual void SetSAInfo(int type, const std::string& name, int skillLevel, const std::string& comment) = 0;
    virtual void ClaerSAInfo() = 0;

    // --- Enemies
    // Both tell whether the line's warning has changed, or is still on its way out.
    virtual bool ShowEnemyEmergenceAnime(int line) = 0;
    virtual bool HideEnemyEmergenceAnime(int line) = 0;
    virtual void HideEnemyEmergenceAll() = 0;
    virtual void StartPinchBlink() = 0;
    virtual void StopPinchBlink() = 0;

    // --- Bosses
    virtual void UpdateBossNoticeCount(int count, bool inSeconds) = 0;  // 0 hides it
    virtual void ShowBossWarning() = 0;
    virtual void HideBossWarning() = 0;
    // The last of the attributes is that of the present life.
    virtual void BossHpInit(Enemy& boss, const std::vector<BattleMain::AttributeType>& atts) = 0;
    virtual void BossHpUpdate(Enemy& boss) = 0;  // it has lost a life
    // The parent of bonuses that bring the boss sooner; null while none is counted down.
    virtual engine::Node* BossPopAnchor() = 0;

    // --- Counters
    virtual void UpdateTimer(float time) = 0;
    virtual float GetLastTimeTimer() const = 0;
    // A box has dropped: shows its counter, and tells where in the world that is.
    virtual engine::Vec2 ShowTreasureBox(bool /*gold*/) { return {7, 4.8f}; }
    virtual void UpdateTreasureBoxGold(int num) = 0;
    virtual void UpdateTreasureBoxSilver(int num) = 0;
    virtual void InitializeTreeHP(int num) = 0;
    virtual void UpdateTreeHP(int num) = 0;

    // --- Menu
    virtual void ShowSpeed(int setting) = 0;
    virtual void ShowAutoBattle(bool on) = 0;
    virtual void LockMenu() = 0;  // neither the menu nor the auto button takes a touch

    // --- Opening and tutorial
    virtual void ShowAssistCard(int64_t imageId) = 0;
    // Calls back exactly once, also for a state that has no pages.
    virtual void ShowTutorial(int state, std::function<void()> closed, int delayMilliseconds) = 0;
};

}  // namespace Battle
