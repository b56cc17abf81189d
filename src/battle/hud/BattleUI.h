/*
 * Declares the HUD component that stands behind IHudView, so that callers can drive the display
 * without knowing its widgets. The public fields named in MEMBERS have to be set before OnCreate,
 * which already reads bossPopAnchor, while the private ones hold what is found or changes during
 * the battle. A caller adds a boss bar but needn't remove it, since OnUpdate does that.
 */
#pragma once

#include "battle/views/IHudView.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Layout.h"

namespace Battle {

// Declarations are enough here, as the class holds these types just through Ref. The .cpp includes
// the full definitions it needs.
class BattleTutorialDialogObject;
class BattleWarningController;
class BossPopInfo;
class DangerZoneController;
class GodTreeHPController;
class HpBarController;
class SAButtonContainer;
class SAGaugeManager;
class SAInfoManager;
class TimerInfo;
class TreasureBox;

// The root of the HUD: hands what the rules tell on to its widgets, and stacks the bars of bosses.
class BattleUI : public engine::Component, public IHudView {
public:
    ISAButtonsView& SAButtonCtr() override;
    // Takes points and returns the amount in pieces of the gauge, raised to 0 if it would be
    // negative.
    float UpdateSAGauge(float currentPoint, float maxPoint) override;
    engine::Vec2 GetCurrentSAPosition() const override;
    void SetSAInfo(int type, const std::string& name, int skillLevel, const std::string& comment) override;
    void ClaerSAInfo() override;

    // The line is an index from 0 into enemyEmergenceAnime. The result of this call and the next
    // tells whether it did anything.
    bool ShowEnemyEmergenceAnime(int line) override;
    bool HideEnemyEmergenceAnime(int line) override;
    void HideEnemyEmergenceAll() override;
    void StartPinchBlink() override;
    void StopPinchBlink() override;

    void UpdateBossNoticeCount(int count, bool inSeconds) override;
    void ShowBossWarning() override;
    void HideBossWarning() override;
    // Adds a bar without looking for an existing one, so call it once for a boss and use
    // BossHpUpdate afterwards.
    void BossHpInit(Enemy& boss, const std::vector<BattleMain::AttributeType>& atts) override;
    void BossHpUpdate(Enemy& boss) override;
    // Null while the boss notice is hidden, so check the result before using it.
    engine::Node* BossPopAnchor() override;

    void UpdateTimer(float time) override;
    float GetLastTimeTimer() const override;
    engine::Vec2 ShowTreasureBox(bool gold) override;
    void UpdateTreasureBoxGold(int num) override;
    void UpdateTreasureBoxSilver(int num) override;
    void InitializeTreeHP(int num) override;
    void UpdateTreeHP(int num) override;

    void ShowSpeed(int setting) override;
    void ShowAutoBattle(bool on) override;
    void LockMenu() override;

    void ShowAssistCard(int64_t imageId) override;
    void ShowTutorial(int state, std::function<void()> closed, int delayMilliseconds) override;

    void OnCreate() override;
    void OnUpdate() override;

    std::vector<engine::Ref<engine::Animator>> enemyEmergenceAnime;  // by line
    engine::Ref<engine::Image> speedUpButton, autoBattleButton;
    std::vector<engine::Sprite> speedButtonImg;  // by setting
    engine::Ref<engine::Button> battleMenu;
    engine::Ref<BattleWarningController> warningCtr;
    engine::Ref<TreasureBox> goldBox, silverBox;
    engine::Ref<BossPopInfo> bossInfo;
    engine::Ref<engine::Node> bossPopAnchor;
    engine::Vec2 bossPopBesideBars;  // where it makes room for the bars of bosses
    engine::Ref<TimerInfo> timerInfo;
    engine::Ref<GodTreeHPController> godTreeHp;
    engine::Ref<SAGaugeManager> saGauge;
    engine::Ref<SAInfoManager> saInfo;
    engine::Ref<SAButtonContainer> saButtonCtr;
    engine::Ref<HpBarController> BossHpBarCtr;  // the template, inactive in the layout
    engine::Ref<engine::Image> assistCard;      // below a node that switches itself off
    engine::Ref<BattleTutorialDialogObject> tutorial;
    MEMBERS(BattleUI, Component, enemyEmergenceAnime, speedUpButton, autoBattleButton, speedButtonImg,
            battleMenu, warningCtr, goldBox, silverBox, bossInfo, bossPopAnchor, bossPopBesideBars, timerInfo,
            godTreeHp, saGauge, saInfo, saButtonCtr, BossHpBarCtr, assistCard, tutorial)

private:
    engine::Ref<DangerZoneController> dangerZoneCtr;  // lies on the field
    // True from StartPinchBlink until StopPinchBlink, which makes repeated calls to either
    // harmless.
    bool pinchBlink = false;
    // The anchor's place in the layout, used again whenever no boss bar is left.
    engine::Vec2 bossPopHome;
    // A bar's place in this list decides its row on screen, so keep the order when changing it.
    std::vector<engine::Ref<HpBarController>> BossHpBarCtrs;  // the topmost first
};

}  // namespace Battle
