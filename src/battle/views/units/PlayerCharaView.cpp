/*
 * Shows what a character on the field does, by passing it on to her CharaFigure and adding the
 * effects of her attacks. SetUp dresses the figure and loads its attack, which ShowAttackEffect
 * and ShowShot then play. A near attack shows its effect at her chest, while a long one sends the
 * same effect flying to its target. The skill notices do nothing unless her skill has at least one
 * part.
 */
#include "battle/views/units/PlayerCharaView.h"

#include <numbers>

#include "battle/field/SkillSearchAreaController.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/views/effects/EffectLifetime.h"
#include "battle/views/units/CharaLayers.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(PlayerCharaView)

void PlayerCharaView::SetUp(PlayerChara& owner, int sortingOrder) {
    PlainPlayerCharaView::SetUp(owner, sortingOrder);
    figure->charaSprite->order = sortingOrder;
    figure->SetUpAnimator(static_cast<int>(owner.charaType));
    CharaFigure::DressLikeCard(*figure->charaSprite->node, owner.cardId);
    figure->SetAttackAnimation(static_cast<int>(owner.charaType));
}

void PlayerCharaView::Die() {
    // Her ready glow would otherwise stay lit while she falls.
    ShowActiveSkillEnableEffect(false);
    figure->Die();
}

// --- The normal attack

void PlayerCharaView::ShowAttackEffect() {
    // The start cue sounds for near and long attacks alike, but the effect is left to ShowShot
    // when the attack is a long one.
    figure->attack.PlayStart();
    if (!chara->isLongAttack())
        figure->attack.Show(figure->flip, chara->Position() + CharaFigure::Chest,
                            chara->CharaSpriteRenderRoot.get());
}

Node* PlayerCharaView::ShowShot(Vec2 to, float seconds) {
    const Vec2 from = chara->Position() + CharaFigure::Chest;
    Node* shot = figure->attack.Show(figure->flip, from, chara->CharaSpriteRenderRoot.get());
    // Without an effect nothing flies, so the end cue isn't played either.
    if (!shot)
        return nullptr;
    // However far it flies, it ends when it arrives.
    shot->Get<EffectDestroyer>()->SetEnabled(false);
    const Vec2 way = to - from;
    // At angle 0 the effect points up, hence x and y trade places: a way straight to the right,
    // (1, 0), gives -90 degrees, and one straight up gives 0.
    shot->SetRotation({0, 0, std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>});
    // Even speed over the given seconds; the end cue and the removal wait for the arrival.
    MoveWorldTo(shot, to, seconds).With(Ease::Linear).OnComplete([this, shot] {
        figure->attack.PlayEnd();
        Destroy(shot);
    });
    return shot;
}

// --- The special attack

void PlayerCharaView::ShowActiveSkillEnableEffect(bool shown) {
    activeSkillEnableEffect->SetActive(shown);
    figure->charaSprite->node->Get<CharacterEffectController>()->scrollSwitch = shown;
}

void PlayerCharaView::ShowActiveSkillNotice() {
    if (!HasSkill())
        return;
    chara->skillSearchAreaCtr->ShowRender(SkillSearchAreaController::SkillType::ACTIVE);
    // Only the first part of the skill decides who is painted; HasSkill has made sure that there
    // is one.
    BattleUtil::PaintSkillTargets(*chara, *chara->activeSkill->info->parts.front(),
                                  CharaFigure::SKILL_TARGET_COLOR);
}

void PlayerCharaView::HideActiveSkillNotice() {
    if (!HasSkill())
        return;
    // Clears all paints, not just those set for this character.
    BattleUtil::ClearAllPaints();
    chara->skillSearchAreaCtr->HideRender(SkillSearchAreaController::SkillType::ACTIVE);
}

bool PlayerCharaView::HasSkill() const {
    return chara->activeSkill && chara->activeSkill->info && !chara->activeSkill->info->parts.empty();
}

void PlayerCharaView::ActiveSkill(std::function<void()> end) {
    CutIns::Play(*chara);
    PlainPlayerCharaView::ActiveSkill(std::move(end));
}

}  // namespace Battle
