/*
 * Receives calls through IHudView and passes them to the widgets wired into the layout, converting
 * values where a widget counts differently. OnCreate has to run first, because it finds the danger
 * zone and notes where the boss notice belongs. Boss bars are managed here: BossHpInit clones one
 * from the template, and OnUpdate slides it to its row and destroys it once its enemy is gone or
 * dead. While bars remain, the notice stands beside them.
 */
#include "battle/hud/BattleUI.h"

#include <algorithm>

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "battle/enemies/Enemy.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/Columns.h"
#include "battle/hud/Counters.h"
#include "battle/hud/attacks/SAButtonContainer.h"
#include "battle/hud/attacks/SAGaugeManager.h"
#include "battle/hud/attacks/SAInfoManager.h"
#include "battle/hud/bars/GodTreeHPController.h"
#include "battle/hud/bars/HpBarController.h"
#include "battle/hud/bars/LifeIconController.h"
#include "battle/hud/status/StatusIconController.h"
#include "battle/hud/tutorial/BattleTutorialDialogObject.h"
#include "battle/views/effects/DangerZoneController.h"
#include "battle/views/widgets/BattleWarningController.h"
#include "battle/views/widgets/BossPopInfo.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

using namespace engine;

namespace Battle {

COMPONENT(BattleUI)

namespace {

// The first bar rests at -16, the second at -116, the third at -216. With a haste of 10, a bar
// covers about a sixth of its remaining way in a frame of 1/60 second.
constexpr float BossBarTop = -16, BossBarRow = 100, BossBarHaste = 10;
constexpr Color AutoOn{1, 0.92f, 0.016f}, AutoOff{1, 1, 1};

// A count of zero or less hides the box. The number is written first, so a box that appears
// already carries it.
void Count(TreasureBox& box, int num) {
    box.SetNum(num);
    box.SetShow(num > 0);
}

}  // namespace

void BattleUI::OnCreate() {
    dangerZoneCtr = Find<DangerZoneController>(true);
    // Read before OnUpdate first moves the anchor, so that the notice can return here when the
    // last bar is gone.
    bossPopHome = bossPopAnchor->At();
}

// --- Special attacks

ISAButtonsView& BattleUI::SAButtonCtr() {
    return *saButtonCtr;
}

float BattleUI::UpdateSAGauge(float currentPoint, float maxPoint) {
    // Turns points into pieces of the gauge: with a MaxAmount of 6, 30 of 60 points give 3. A
    // maximum of zero gives an empty gauge instead of a division by zero.
    float amount = maxPoint > 0 ? currentPoint / maxPoint * saGauge->MaxAmount() : 0;
    // The exchange hands the negative amount to the log and resets it to 0 in one step, so the
    // gauge and the caller both get 0.
    if (amount < 0)
        LogWarning(Format("gaugeNum 0f under ={0}", std::exchange(amount, 0.0f)));
    saGauge->UpdateGauge(amount);
    // The buttons compare points with their costs, so they get the points and not the pieces.
    saButtonCtr->UpdateButtonState(currentPoint);
    return amount;
}

Vec2 BattleUI::GetCurrentSAPosition() const {
    return saGauge->GetCurrentPositin();
}

void BattleUI::SetSAInfo(int type, const std::string& name, int skillLevel, const std::string& comment) {
    saInfo->Initialize(static_cast<SAType>(type - 1), name, skillLevel, comment);  // rows count kinds from 1
}

void BattleUI::ClaerSAInfo() {
    saInfo->Initialize();
}

// --- Enemies

bool BattleUI::ShowEnemyEmergenceAnime(int line) {
    Node& warning = *enemyEmergenceAnime.at(line)->node;
    // False tells the caller that this line's warning is already up.
    if (warning.IsActive())
        return false;
    warning.SetActive(true);
    warning.SetWorldPosition({BattleGridManager::GetPosition(FirstColumn, line), warning.WorldPosition().z});
    return true;
}

bool BattleUI::HideEnemyEmergenceAnime(int line) {
    Animator& warning = *enemyEmergenceAnime.at(line);
    if (!warning.node->IsActive())
        return false;
    // The node stays active after this, so ShowEnemyEmergenceAnime keeps returning false until
    // something switches it off. HideEnemyEmergenceAll does so at once, without the animation.
    warning.SetTrigger("hides");
    return true;
}

void BattleUI::HideEnemyEmergenceAll() {
    for (const auto& warning : enemyEmergenceAnime)
        warning->node->SetActive(false);
}

void BattleUI::StartPinchBlink() {
    // The flag pairs each enter with one exit: a second start without a stop in between doesn't
    // reach the danger zone.
    if (!std::exchange(pinchBlink, true))
        dangerZoneCtr->OnEnemyEnter();
}

void BattleUI::StopPinchBlink() {
    if (std::exchange(pinchBlink, false))
        dangerZoneCtr->OnEnemyExit();
}

// --- Bosses

void BattleUI::UpdateBossNoticeCount(int count, bool inSeconds) {
    bossInfo->SetShow(count > 0);
    bossInfo->SetNum(count);
    bossInfo->unit->text = inSeconds ? "秒" : "体";
}

engine::Node* BattleUI::BossPopAnchor() {
    return bossInfo->node->IsActive() ? bossPopAnchor.get() : nullptr;
}

void BattleUI::ShowBossWarning() {
    warningCtr->Show();
}

void BattleUI::HideBossWarning() {
    warningCtr->Hide();
}

void BattleUI::BossHpInit(Enemy& boss, const std::vector<AttributeType>& atts) {
    HpBarController* const bar = Instantiate(BossHpBarCtr, BossHpBarCtr->node->Parent());
    Node& copy = *bar->node;
    copy.SetScale({3, 3, 1});
    // The new bar starts one row lower for each bar in the list: with two there, it is moved down
    // by 200. OnUpdate then brings it to its exact row.
    copy.SetPosition(copy.Position() - Vec3{0, BossBarRow * BossHpBarCtrs.size()});
    copy.SetSiblingIndex(0);
    copy.GetInChildren<StatusIconController>(true)->statusMgr = boss.StatusMgr;
    bar->BossInit(boss, atts, *copy.GetInChildren<LifeIconController>(true));
    BossHpBarCtrs.push_back(bar);
}

// Stops at the first bar that belongs to the boss. A boss without a bar changes nothing.
void BattleUI::BossHpUpdate(Enemy& boss) {
    for (const auto& bar : BossHpBarCtrs)
        if (bar->GetEnemy() == &boss)
            return bar->BossReInit();
}

// Rows follow the order of the list. When the topmost bar goes, the second one's goal changes from
// -116 to -16 in the next frame, and it glides up.
void BattleUI::OnUpdate() {
    float row = BossBarTop;
    for (const auto& bar : BossHpBarCtrs) {
        Vec3 place = bar->node->Position();
        // The cap of 1 keeps a frame longer than 0.1 seconds from carrying the bar past its row.
        place.y = Lerp(place.y, row, std::min(BossBarHaste * Time::delta, 1.0f));
        bar->node->SetPosition(place);
        row -= BossBarRow;
        if (!bar->GetEnemy() || bar->GetEnemy()->IsDead())
            Destroy(bar->node);
    }
    // Empty references are dropped after the loop, because erasing inside it would invalidate its
    // iterators.
    std::erase_if(BossHpBarCtrs, [](const auto& bar) { return !bar; });
    bossPopAnchor->SetAt(BossHpBarCtrs.empty() ? bossPopHome : bossPopBesideBars);
}

// --- Counters

void BattleUI::UpdateTimer(float time) {
    timerInfo->SetShow(true);
    timerInfo->SetTime(time);
}

float BattleUI::GetLastTimeTimer() const {
    return timerInfo->LastTime();
}

Vec2 BattleUI::ShowTreasureBox(bool gold) {
    TreasureBox& box = gold ? *goldBox : *silverBox;
    box.SetShow(true);
    return box.node->Child("Box")->WorldPosition().XY();
}

void BattleUI::UpdateTreasureBoxGold(int num) {
    Count(*goldBox, num);
}

void BattleUI::UpdateTreasureBoxSilver(int num) {
    Count(*silverBox, num);
}

void BattleUI::InitializeTreeHP(int num) {
    godTreeHp->Initialize(num);
}

void BattleUI::UpdateTreeHP(int num) {
    godTreeHp->CurrentHP = num;
}

// --- Menu

void BattleUI::ShowSpeed(int setting) {
    // The setting is an index from 0, and at() throws when there is no picture for it.
    speedUpButton->sprite = speedButtonImg.at(setting);
}

void BattleUI::ShowAutoBattle(bool on) {
    autoBattleButton->color = on ? AutoOn : AutoOff;
}

void BattleUI::LockMenu() {
    battleMenu->interactable = false;
    // The field holds just the image, so the button that takes the presses is looked up from its
    // node through the parents.
    autoBattleButton->node->GetInParents<Button>()->interactable = false;
}

// --- Opening and tutorial

void BattleUI::ShowAssistCard(int64_t imageId) {
    assistCard->sprite = N7::GameResourceManager::Instance()->GetCardCharacterImage(imageId);
    // Switched on after the sprite is set, so that the card doesn't appear with an earlier
    // picture.
    assistCard->node->GetInParents<Animator>()->node->SetActive(true);
}

void BattleUI::ShowTutorial(int state, std::function<void()> closed, int delayMilliseconds) {
    tutorial->ShowPopup(state, std::move(closed), delayMilliseconds);
}

}  // namespace Battle
