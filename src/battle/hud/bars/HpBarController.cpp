/*
 * Draws an HP bar by polling its owner: Read takes a snapshot in OnUpdate, and the rest works from
 * that. A bar passes through three stages: Init sets it up, FillToward lets it rise if it has to,
 * and Follow then tracks the HP with a delayed trail. For a boss, BossInit binds owner and icons
 * from outside, and the Introduce routine takes over the fills while initStop holds OnUpdate back.
 * BossReInit sends the bar through Init again for the next life.
 */
#include "battle/hud/bars/HpBarController.h"

#include <algorithm>

#include "battle/enemies/Enemy.h"
#include "battle/hud/ByAttribute.h"
#include "battle/hud/bars/LifeIconController.h"
#include "battle/kernel/GameTime.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/base/Log.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(HpBarController)

namespace {

constexpr int PairHpPerTick = 20'000, EnemyHpPerTick = 100'000;
constexpr float Unnoticed = 0.001f;  // of a bar's length

std::string_view NameOf(FriendType type) {
    if (type == FriendType::FRIEND)
        return "FRIEND";
    return type == FriendType::GUEST ? "GUEST" : "";
}

float Ratio(int hp, int maxHp) {
    // An owner without a maximum counts as empty, which also avoids a division by zero.
    return maxHp > 0 ? std::clamp(static_cast<float>(hp) / maxHp, 0.0f, 1.0f) : 0;
}

float Toward(float from, float to, float share) {
    const float next = Lerp(from, to, share);
    // Lerp alone would only creep up on the goal; the snap lets callers test for arrival with an
    // exact comparison.
    return std::abs(next - to) < Unnoticed ? to : next;
}

}  // namespace

void HpBarController::OnStart() {
    // BossInit has already set the enemy, and the search among the parents would overwrite it.
    if (lifeCtr)
        return;
    pair = node->GetInParents<PlayerPair>();
    enemy = node->GetInParents<Enemy>();
}

// The name is only a view, for an enemy into its own string, so a Reading must not be kept beyond
// the frame.
HpBarController::Reading HpBarController::Read() const {
    if (pair)
        return {.attribute = pair->AttributeType,
                .ratio = Ratio(pair->CurrentHp(), pair->MaxHp()),
                .maxHp = pair->MaxHp(),
                .level = pair->BattleLevel,
                .name = NameOf(pair->friendType)};
    if (!enemy)
        return {};
    const int maxHp = enemy->PeekHpMax();
    return {.attribute = enemy->attributeType,
            .ratio = Ratio(enemy->currentHp, maxHp),
            .maxHp = maxHp,
            .level = enemy->battleLevel,
            .gaugeType = enemy->hpGaugeType,
            .name = enemy->enemyName};
}

void HpBarController::OnUpdate() {
    if (initStop)
        return;
    const bool isHidden = enemy && enemy->hpGuageStop;
    node->Get<CanvasGroup>()->alpha = isHidden ? 0 : 1;
    const Reading owner = Read();
    // A hidden bar skips Init as well, so it is set up with the values of the frame in which it
    // appears.
    if (isHidden || owner.attribute == AttributeType::NONE)
        return;

    if (!isInitEnd)
        Init(owner);
    else if (InitUpBarFlg)
        InitUpBarFlg = !FillToward(oldPar, speed);
    else
        Follow(owner.ratio);

    if (name && name->text != owner.name)
        name->text = owner.name;
    SetLevel(owner.level);
    if (owner.maxHp != nowMaxHp)
        LayTicks(owner);
    // A boss bar stays at zero HP, because it may be filled again for another life.
    if (owner.ratio <= 0 && !lifeCtr)
        node->Parent()->SetActive(false);
}

void HpBarController::Init(const Reading& owner) {
    using enum EnemyHpGaugeType;
    isInitEnd = true;
    SetColors(owner.attribute);
    targetPar = oldPar = owner.ratio;
    InitUpBarFlg &= !pair;
    // An enemy at 0.6 starts from 0 and rises; one at full HP is drawn full at once. A boss's next
    // life rises even when it is full.
    SetFills(InitUpBarFlg && (owner.ratio < 1 || lifeCtr) ? 0 : owner.ratio);
    if (lifeCtr)
        return;
    // This halves the present size, so it must happen once. Only boss bars pass through Init
    // again, and they have returned above.
    if (owner.gaugeType == SHORT)
        node->SetSize(node->Size() * Vec2{0.5f, 1});
    else if (owner.gaugeType != NOMAL)  // a boss has his large bar, with signs of its own
        (enemy->isBoss ? node->Parent() : node)->SetActive(false);
}

void HpBarController::SetColors(AttributeType attribute) {
    const BarColorSet set = ByAttribute(colors, attribute);
    fream->color = set.Border;
    bar->color = backBar->color = set.Gauge;
    ShowOrHide(*sign, set.Sign);
    if (name)
        name->outlineColor = set.Border * Color{0.35f, 0.35f, 0.35f};
}

void HpBarController::SetFills(float ratio) {
    bar->fill = backBar->fill = backPlusBar->fill = ratio;
}

void HpBarController::SetLevel(int ownersLevel) {
    // The level is empty at first, so even level 0 sets its icon. A bad level is stored too, and
    // so logged once rather than in every frame.
    if (std::exchange(level, ownersLevel) == ownersLevel)
        return;
    if (ownersLevel < 0 || ownersLevel >= std::ssize(levelIcons))
        return LogError("SetLevel Over Error Level=" + std::to_string(ownersLevel));
    levelIcon->sprite = levelIcons[ownersLevel];
}

void HpBarController::LayTicks(const Reading& owner) {
    nowMaxHp = owner.maxHp;
    const int spacing = pair ? PairHpPerTick : EnemyHpPerTick;
    // A pair with 70,000 HP gets 70,000 / 20,000 = 3 ticks, at 2/7, 4/7 and 6/7 of the width.
    // Ticks are reused: those beyond the count are only switched off.
    const int count = nowMaxHp / spacing;
    while (std::ssize(lineObjs) < count) {
        lineObjs.push_back(Instantiate(line, freamBase->node));
        lineObjs.back()->color = fream->color;
    }
    const float width = freamBase->node->Size().x;
    for (int tick = 0; tick < std::ssize(lineObjs); ++tick) {
        Node& mark = *lineObjs[tick]->node;
        mark.SetActive(tick < count);
        if (tick < count)
            mark.SetAt({(tick + 1) * width / nowMaxHp * spacing, mark.At().y});
    }
}

bool HpBarController::FillToward(float ratio, float share) {
    bar->fill = Toward(bar->fill, ratio, share);
    if (bar->fill != ratio)
        return false;
    // While the bar rises the layers behind it stay put; they join it on arrival, where Follow
    // takes over.
    SetFills(ratio);
    return true;
}

// A fall from 1 to 0.6 puts the bar at 0.6 at once and leaves the trail at 1. After checkTime the
// trail closes a tenth of the gap per frame at the default speed: 0.96, 0.924 and so on.
void HpBarController::Follow(float ratio) {
    const float now = GameTime::BattleTime();
    if (ratio != oldPar) {
        // A bar that has yet to rise waits no longer because of what comes meanwhile: it would look too low.
        if (targetPar >= oldPar)
            checkTimer = now;
        // Replaced only now, since the test above compares the trail with the former value.
        oldPar = ratio;
        backPlusBar->color = oldPar > targetPar ? plusWhite : plusBlack;
    }
    if (now - checkTimer >= checkTime)
        targetPar = Toward(targetPar, oldPar, 1 - speed);
    bar->fill = std::min(oldPar, targetPar);
    backBar->fill = backPlusBar->fill = std::max(oldPar, targetPar);
}

// --- Bosses

void HpBarController::BossInit(Enemy& e, std::vector<AttributeType> atts, LifeIconController& lCtr) {
    LogDebug("BossInit:" + e.enemyName);
    enemy = &e;
    lifeCtr = &lCtr;
    InitUpBarFlg = false;
    node->SetActive(true);
    // Run by hand before initStop blocks it: Init must have stored the present HP in oldPar, up to
    // which Introduce fills the last life.
    OnUpdate();
    initStop = true;
    Start(Introduce(std::move(atts)));
}

Routine HpBarController::Introduce(std::vector<AttributeType> atts) {
    constexpr float Haste = 0.7f;
    for (size_t life = 0; life < atts.size(); ++life) {
        // Lives are used up from the back of the list. Of three, the first two fill to 1 and
        // become icons, and the third stays as the bar.
        const bool isPresent = life + 1 == atts.size();
        SetColors(atts[life]);
        SetFills(0);
        while (!FillToward(isPresent ? oldPar : 1, Haste))
            co_await NextFrame{};
        if (!isPresent)
            lifeCtr->AddIcon(atts[life]);
    }
    initStop = false;
}

void HpBarController::BossReInit() {
    if (lifeCtr)
        Start(BeginNextLife());
}

Routine HpBarController::BeginNextLife() {
    // Introduce still adds icons and sets colours until then, which would mix with the reset
    // below.
    while (initStop)
        co_await NextFrame{};
    isInitEnd = false;
    InitUpBarFlg = true;
    lifeCtr->RemoveIcon();
}

}  // namespace Battle
