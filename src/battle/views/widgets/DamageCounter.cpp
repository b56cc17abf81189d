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
constexpr Vec2 Extent{1.4f, 0.7f};  // of a number with three digits and its rise
constexpr int Rows = 3;

Global<std::vector<Ref<DamageCounter>>> pool, busy;

}  // namespace

// --- The pool

void DamageCounter::Initialize() {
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
    int row = 0;
    while (row < Rows && IsCovered(place + Vec2{0, Extent.y * static_cast<float>(row)}))
        ++row;
    DamageCounter& counter = Get();
    counter.node->SetWorldPosition(place + Vec2{0, Extent.y * static_cast<float>(row % Rows)});
    return counter;
}

bool DamageCounter::IsCovered(Vec2 place) {
    return std::ranges::any_of(*busy, [&](const Ref<DamageCounter>& other) {
        const Vec2 way = other->node->WorldPosition().XY() - place;
        return std::abs(way.x) < Extent.x && std::abs(way.y) < Extent.y * 0.9f;
    });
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
