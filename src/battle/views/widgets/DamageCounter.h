#pragma once

#include <string>
#include <vector>

#include "battle/kernel/BattleEnums.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"

namespace Battle {

// A number or a word that pops up over a unit. Take one for each pop; it returns to the pool after a second:
//
//     DamageCounter::At(enemy.Position()).Healed(120);
class DamageCounter : public engine::Component {
public:
    static void Initialize();     // a pool of ten on the battle's main canvas
    static void Cleanup();        // the counters themselves end with the scene
    static DamageCounter& Get();  // one more is made when all are busy
    // The same, put a little to the right of that place, and above a number that is still read there.
    static DamageCounter& At(engine::Vec2 place);

    // 0 shows as a guard on the player's side, as a miss on the enemies'.
    void Damaged(int value, AttackCompatibitityType compati, bool isCritical, bool isDamagePlayer);
    void Guard();
    void Missed();
    void Poison(bool isDamagePlayer);
    void Healed(int value);
    void GotExp(int value);

    std::string numberFont, dinamicFont;
    int numberFontSize1 = 250, numberFontSize2 = 200;  // the first digit, and the others
    int dinamicFontSize = 64;
    engine::Ref<engine::Image> textImage;
    engine::Sprite criticalHit, weak, miss, criticalDamage, guard;
    engine::Color hitColor, criticalHitColor, weakColor, missColor;
    engine::Color damageColor, criticalDamageColor, guardColor, healColor, expColor;
    std::vector<engine::Ref<engine::Text>> texts;  // one for each digit; its parent is hidden with it
    engine::Ref<engine::Animator> animator;
    MEMBERS(DamageCounter, Component, numberFont, dinamicFont, numberFontSize1, numberFontSize2,
            dinamicFontSize, textImage, criticalHit, weak, miss, criticalDamage, guard, hitColor,
            criticalHitColor, weakColor, missColor, damageColor, criticalDamageColor, guardColor, healColor,
            expColor, texts, animator)

private:
    static void Create();
    static const DamageCounter* CoveredBy(engine::Vec2 place);
    float Height() const;  // of the number, and of a word above it

    void Pop(const char* trigger, std::optional<int> number, engine::Color color,
             const engine::Sprite& label = {});
    void SetNumText(int number, engine::Color color);
    void SetText(const std::string& text, engine::Color color);
    void ReturnToPool();
};

}  // namespace Battle
