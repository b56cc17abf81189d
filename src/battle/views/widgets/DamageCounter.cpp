/*
 * Pops numbers and words over units with counters that are used again and again. Get moves a
 * counter from the pool to the busy list, a method such as Healed hands Pop its trigger, colour
 * and label, and Pop fills the slots, starts the animation and schedules the return. At reads the
 * busy list as well, to stack a new number above those still showing. A counter that is taken but
 * not popped stays busy until Cleanup, since Pop alone schedules its return.
 */
#include "battle/views/widgets/DamageCounter.h"

#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/views/effects/BattleEffect.h"
#include "battle/views/effects/Effects.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(DamageCounter)

namespace {

constexpr int FirstCounters = 10;
constexpr float Scatter = 1.2f;
constexpr float Width = 1.4f, NumberHeight = 0.7f, WordHeight = 0.4f;
constexpr int Rows = 3;

Global<std::vector<Ref<DamageCounter>>> pool, busy;

}  // namespace

// --- The pool

void DamageCounter::Initialize() {
    // The lists are global and outlive a scene, so what an earlier battle left is dropped before
    // the new counters are made.
    Cleanup();
    for (int i = 0; i < FirstCounters; ++i)
        Create();
}

void DamageCounter::Cleanup() {
    pool->clear();
    busy->clear();
}

void DamageCounter::Create() {
    Node& copy = Instantiate(LoadTemplate(BattleResource::TEMPLATE_DAMAGE), BattleUtil::GetMainCanvas());
    pool->push_back(copy.Get<DamageCounter>());
}

DamageCounter& DamageCounter::Get() {
    if (pool->empty())
        Create();
    DamageCounter& counter = *pool->back();
    pool->pop_back();
    busy->push_back(&counter);
    counter.node->SetAsLastSibling();
    return counter;
}

DamageCounter& DamageCounter::At(Vec2 place) {
    place.x += Effects::RandomRange(0, Scatter);
    Vec2 free = place;
    // Each round moves the place to the top of the counter found there and looks again. With Rows
    // at 3, the third counter met sends the new one back to where it started, so it overlaps
    // instead of climbing on.
    for (int row = 0; const DamageCounter* below = CoveredBy(free); ++row) {
        free.y = below->node->WorldPosition().y + below->Height();
        if (row + 1 == Rows) {
            free = place;
            break;
        }
    }
    // Taken only after the search: Get makes the counter busy, and it could otherwise find itself
    // at its old position.
    DamageCounter& counter = Get();
    counter.node->SetWorldPosition(free);
    return counter;
}

// A new one may have a word above its number.
const DamageCounter* DamageCounter::CoveredBy(Vec2 place) {
    constexpr float Slack = 0.05f;
    const auto other = std::ranges::find_if(*busy, [&](const Ref<DamageCounter>& each) {
        // A counter above blocks the place up to 0.7 + 0.4 - 0.05 = 1.05 away, one below up to its
        // own height less the slack. The slack keeps rounding from counting a place exactly on top
        // of another as covered.
        const Vec2 way = each->node->WorldPosition().XY() - place;
        return std::abs(way.x) < Width && way.y < NumberHeight + WordHeight - Slack &&
               -way.y < each->Height() - Slack;
    });
    return other == busy->end() ? nullptr : other->get();
}

float DamageCounter::Height() const {
    return NumberHeight + (textImage->node->IsActive() ? WordHeight : 0);
}

void DamageCounter::ReturnToPool() {
    textImage->node->SetActive(false);
    std::erase(*busy, this);
    pool->push_back(this);
}

// --- Kinds

void DamageCounter::Damaged(int value, AttackCompatibitityType compati, bool isCritical,
                            bool isDamagePlayer) {
    if (value == 0)
        return isDamagePlayer ? Guard() : Missed();
    // A critical hit goes before a weakness, and compati plays no part in damage to the player.
    if (isCritical && isDamagePlayer)
        Pop("criticalDamage", value, criticalDamageColor, criticalDamage);
    else if (isCritical)
        Pop("criticalHit", value, criticalHitColor, criticalHit);
    else if (isDamagePlayer)
        Pop("damage", value, damageColor);
    else if (compati == AttackCompatibitityType::GOOD)
        Pop("weak", value, weakColor, weak);
    else
        Pop("hit", value, hitColor);
}

void DamageCounter::Guard() {
    Pop("guard", {}, guardColor, guard);
}

void DamageCounter::Missed() {
    Pop("miss", {}, missColor, miss);
}

void DamageCounter::Poison(bool isDamagePlayer) {
    Pop("poison", {}, isDamagePlayer ? damageColor : hitColor);
}

void DamageCounter::Healed(int value) {
    LogDebug("Healed:" + std::to_string(value));
    Pop("heal", value, healColor);
}

void DamageCounter::GotExp(int value) {
    Pop("experience", value, expColor);
}

void DamageCounter::Pop(const char* trigger, std::optional<int> number, Color color, const Sprite& label) {
    // Without a number SetText empties the slots, so that a counter used before does not show its
    // old digits beside the word.
    if (number)
        SetNumText(*number, color);
    else
        SetText("", color);
    textImage->sprite = label;
    textImage->color = color;
    textImage->node->SetActive(bool(label));
    animator->SetTrigger(trigger);
    After(BattleEffect::DAMAGE_VIEW_DURATION, this, [this] { ReturnToPool(); });
}

// --- Slots

void DamageCounter::SetNumText(int number, Color color) {
    const std::string digits = std::to_string(number);
    // 120 fills the first three slots and hides the rest. Digits beyond the last slot are not
    // shown.
    for (size_t i = 0; i < texts.size(); ++i) {
        Text& slot = *texts[i];
        slot.node->Parent()->SetActive(i < digits.size());
        if (i >= digits.size())
            continue;
        slot.font = numberFont;
        slot.size = static_cast<float>(i == 0 ? numberFontSize1 : numberFontSize2);
        slot.color = color;
        slot.text = digits[i];
    }
}

void DamageCounter::SetText(const std::string& text, Color color) {
    for (size_t i = 0; i < texts.size(); ++i)
        texts[i]->node->Parent()->SetActive(i == 0);
    Text& slot = *texts.at(0);
    slot.font = dinamicFont;
    slot.size = static_cast<float>(dinamicFontSize);
    slot.color = color;
    slot.text = text;
}

}  // namespace Battle
