/*
 * Joins the plain view of a character to a CharaFigure that draws her. Most calls go straight on
 * to the figure, which has to be assigned before any of them, as none checks it. The attacks, the
 * special skill and death need more than the figure and are put together in the source file.
 */
#pragma once

#include "battle/views/plain/PlainPlayerCharaView.h"
#include "battle/views/units/CharaFigure.h"

namespace Battle {

// A waykeeper on the field. Its plain twin keeps the times of all blows; this adds what is seen and heard.
class PlayerCharaView : public PlainPlayerCharaView {
public:
    engine::Ref<CharaFigure> figure;
    // Switched on and off as a whole by ShowActiveSkillEnableEffect, together with the scrolling
    // on the figure's sprite; Die switches both off.
    engine::Ref<engine::Node> activeSkillEnableEffect;
    MEMBERS(PlayerCharaView, Component, figure, activeSkillEnableEffect)

    void SetUp(PlayerChara& owner, int sortingOrder) override;

    void Walk(bool walking) override { figure->Walk(walking); }
    void Flip(bool facesRight) override { figure->Flip(facesRight); }
    void Kockback() override { figure->Kockback(); }
    void Die() override;

    // The two last flags go on untouched: the figure decides what to make of them.
    void Damage(int damage, AttackCompatibitityType compati, bool isAnime, bool isCritical,
                bool isViewDamageCounter) override {
        figure->Damage(damage, compati, isAnime, isCritical, isViewDamageCounter);
    }
    void ShowDamageCounter(int damage) override { figure->ShowDamageCounter(damage); }
    void Miss() override { figure->Miss(); }
    void Miss2() override { figure->Miss2(); }
    void Heal(int amount) override { figure->Heal(amount); }

    void StartPinchBlink() override { figure->StartPinchBlink(); }
    void StopPinchBlink() override { figure->StopPinchBlink(); }
    void HidePinchFukidashi() override { figure->HidePinchFukidashi(); }

    void ShowStageSkillEffect() override { figure->ShowStageSkillEffect(); }
    void ShowBattleCommonUnit(float seconds, std::string_view templateName) override {
        figure->ShowBattleCommonUnit(seconds, templateName);
    }
    void ActiveSkill(std::function<void()> end) override;
    void ShowActiveSkillEnableEffect(bool shown) override;
    void ShowActiveSkillNotice() override;
    void HideActiveSkillNotice() override;

private:
    // These three are private, so callers reach them through the base, which decides when a blow
    // falls.
    void ShowSwing(bool facesRight) override { figure->Swing(facesRight); }
    void ShowAttackEffect() override;
    // Gives back the flying effect, or null if the character has none. The shot destroys itself on
    // arrival, so it mustn't be kept beyond the given seconds.
    engine::Node* ShowShot(engine::Vec2 to, float seconds) override;

    bool HasSkill() const;
};

}  // namespace Battle
