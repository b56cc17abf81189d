/*
 * Stores in public fields what a screen would show, so that the state of the HUD can be read back
 * directly. The HUD view holds the button view by value and hands it out by reference, so the
 * buttons live as long as the HUD. Setup enters a button with its cost; after that each
 * UpdateSAGauge passes the points on, which switches it between Idle and Ready.
 */
#pragma once

#include <array>
#include <map>

#include "battle/views/IHudView.h"
#include "engine/scene/Component.h"

namespace Battle {

// The buttons without pictures: they keep their states.
class PlainSAButtonsView : public ISAButtonsView {
public:
    enum class State { Idle, Ready, CoolDown, WaitRespawn };
    struct Button {
        State state = State::Idle;
        float cost = 0;
        float time = 0, total = 0;  // of the wait that it showed last
    };
    // Only Setup adds entries; the other calls change or read those that exist.
    std::map<int, Button> buttons;
    // -1 until a button is chosen. SelectButton stores its index unchecked.
    int selected = -1;

    void UpdateButtonState(float points);

    void Setup(int index, engine::Sprite icon, int64_t cardId, BattleMain::AttributeType attributeType,
               float saAmount, int order) override;
    // Also sets the times back to 0 through Change. The next UpdateButtonState may turn the button
    // Idle again if the points don't cover its cost.
    void OnReady(int index) override { Change(index, State::Ready); }
    void OnIdel(int index) override { Change(index, State::Idle); }
    void UpdateCoolTimeInfo(int index, float time, float total) override;
    void UpdateRespawnInfo(int index, float time, float total) override;
    void SelectButton(int index) override { selected = index; }
    engine::Vec2 GetButtonPosition(int index) const override;
    // No place on the screen hits a button here, so a choice has to come through SelectButton.
    int ButtonAt(engine::Vec2) const override { return -1; }

private:
    void Change(int index, State state, float time = 0, float total = 0);
};

// The HUD without pictures: it keeps what it would show.
class PlainHudView : public engine::Component, public IHudView {
public:
    PlainSAButtonsView saButtons;
    std::string skillName;
    // One flag for each line from 0 to 2; at() throws for other lines.
    std::array<bool, 3> emerging{};
    bool pinch = false, bossWarning = false, autoBattle = false, menuLocked = false;
    int bossNotice = 0, bossBars = 0, goldBoxes = 0, silverBoxes = 0, treeHp = 0, speed = 0;
    // Every state that ShowTutorial was given, in the order of the calls and with repeats.
    std::vector<int> tutorialSteps;

    ISAButtonsView& SAButtonCtr() override { return saButtons; }
    float UpdateSAGauge(float currentPoint, float maxPoint) override;
    engine::Vec2 GetCurrentSAPosition() const override { return {-3, -4.6f}; }
    void SetSAInfo(int, const std::string& name, int, const std::string&) override { skillName = name; }
    void ClaerSAInfo() override { skillName.clear(); }

    // True only for the call that switches the line on: a second call gives false until the line
    // is hidden.
    bool ShowEnemyEmergenceAnime(int line) override { return !std::exchange(emerging.at(line), true); }
    // The reverse: true only if the line was showing before.
    bool HideEnemyEmergenceAnime(int line) override { return std::exchange(emerging.at(line), false); }
    void HideEnemyEmergenceAll() override { emerging = {}; }
    void StartPinchBlink() override { pinch = true; }
    void StopPinchBlink() override { pinch = false; }

    void UpdateBossNoticeCount(int count, bool) override { bossNotice = count; }
    void ShowBossWarning() override { bossWarning = true; }
    void HideBossWarning() override { bossWarning = false; }
    // Counts the calls, so a second one for the same enemy counts again, and nothing lowers it.
    void BossHpInit(Enemy&, const std::vector<BattleMain::AttributeType>&) override { ++bossBars; }
    void BossHpUpdate(Enemy&) override {}
    // Pop-ups for the boss get the HUD's own node as their anchor.
    engine::Node* BossPopAnchor() override { return node; }

    void UpdateTimer(float time) override { lastTime = time; }
    // Gives back the last UpdateTimer value unchanged, or 0 before the first one.
    float GetLastTimeTimer() const override { return lastTime; }
    void UpdateTreasureBoxGold(int num) override { goldBoxes = num; }
    void UpdateTreasureBoxSilver(int num) override { silverBoxes = num; }
    void InitializeTreeHP(int num) override { treeHp = num; }
    void UpdateTreeHP(int num) override { treeHp = num; }

    void ShowSpeed(int setting) override { speed = setting; }
    void ShowAutoBattle(bool on) override { autoBattle = on; }
    void LockMenu() override { menuLocked = true; }

    void ShowAssistCard(int64_t) override {}
    // Closes as soon as it would have opened.
    void ShowTutorial(int state, std::function<void()> closed, int delayMilliseconds) override;

private:
    float lastTime = 0;
};

}  // namespace Battle
