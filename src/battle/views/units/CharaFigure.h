#pragma once

#include <string_view>

#include "battle/views/units/NormalAttack.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"

namespace Battle {

class PlayerChara;
class PlayerPair;

// A waykeeper's small figure with all that happens to it: motions, blows, numbers, the blink of low HP.
// Numbers and the shield stand at the pair of the character above it; while there is none, they are not
// shown.
class CharaFigure : public engine::Component {
public:
    static constexpr engine::Color SKILL_TARGET_COLOR{0.5f, 0.5f, 1, 1};
    static constexpr float delay = 0.2f;
    static constexpr engine::Vec2 Chest{0, 0.9f};  // from the feet

    // Gives the figure on that animator's node the looks and clips of a character.
    static void Dress(engine::Animator& animator, int characterId);
    // In the clothes of that card, if it has its own; 0: none.
    static void DressLikeCard(engine::Node& figure, int64_t cardId);

    void SetUpAnimator(int num);
    void SetAttackAnimation(int num) { attack = NormalAttack::Load(static_cast<PlayerCharaType>(num)); }

    // --- Motions
    void Walk(bool on);
    void Flip(bool on);
    void Swing(bool facesRight);
    void Kockback();
    void Die();
    void AvoidUp();

    // --- Blows
    void Hit(AttackCompatibitityType compati);
    void Damage(int damage, AttackCompatibitityType compati, bool isAnime, bool isCritical,
                bool isViewDamageCounter);
    void DelayDamage(int damage, AttackCompatibitityType compati);
    void ViewDamage(int damage, AttackCompatibitityType compati, bool isCritical);
    void ShowDamageCounter(int damage);
    void Miss();   // guarded
    void Miss2();  // escaped
    void Heal(int amount);
    void GuardEffect();

    // --- Lasting signs
    void StartPinchBlink();
    void StopPinchBlink();
    void HidePinchFukidashi() { fukidashi->SetActive(false); }
    void IncreaseAttack();
    void ShowStageSkillEffect();
    void ShowBattleCommonUnit(float seconds, std::string_view templateName);

    engine::Ref<engine::Animator> mainAnimator;
    engine::Ref<engine::SpriteRenderer> charaSprite;
    engine::Ref<engine::Node> fukidashi, shadow;
    MEMBERS(CharaFigure, Component, mainAnimator, charaSprite, fukidashi, shadow)

    NormalAttack attack;
    bool flip = false;  // faces right

protected:
    engine::Vec2 Feet() const { return node->WorldPosition().XY(); }

private:
    PlayerPair* Pair() const;
    engine::Routine PinchBlink();

    engine::RoutineRef pinchBlink;
};

}  // namespace Battle
