/*
 * Finds and plays the effect and sounds of a character's normal attack. Load looks up the names by
 * the character's number and turns the two effect names into originals; Show then copies the one
 * for the side faced, and PlayStart and PlayEnd play the cues. What a character doesn't have is an
 * empty name or a null original, which these methods pass over silently.
 */
#include "battle/views/units/NormalAttack.h"

#include <map>

#include "assets/GameResourceManager.h"
#include "assets/ResourceController.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/views/effects/EffectLifetime.h"
#include "battle/views/effects/Effects.h"

using namespace engine;

namespace Battle {

namespace {

// The attack effects held by the resource manager come first; only a name not found there is
// looked for among the general resources.
Node* LoadEffect(const std::string& name) {
    if (name.empty())
        return nullptr;
    Node* bundled = N7::GameResourceManager::Instance()->GetBattleAttackCommonEffect(name);
    return bundled ? bundled : ResourceController::ResourcesLoad(name);
}

}  // namespace

// A number without an entry, such as 21 or 26, yields four empty names and so an attack that is
// neither seen nor heard.
AttackResourcesName GetAttackResourcesName(PlayerCharaType playerCharaType) {
// Fills the first two fields of an entry: the effect, and its twin whose name ends in _R. The
// order matters, as Load takes the second for the side facing right.
#define EFFECTS(cast)                                     \
    BattleResource::TEMPLATE_EFFECT_NORMAL_ATTACK_##cast, \
        BattleResource::TEMPLATE_EFFECT_NORMAL_ATTACK_##cast##_R
    // Built once, at the first call. Only 2, 6, 11 and 24 have an end cue; 15 takes its effects
    // from CAST_15B.
    static const std::map<int, AttackResourcesName> names{
        {1, {EFFECTS(CAST_01), "battle_se_009", ""}},
        {2, {EFFECTS(CAST_02), "battle_se_008", "battle_se_007"}},
        {3, {EFFECTS(CAST_03), "battle_se_004", ""}},
        {4, {EFFECTS(CAST_04), "battle_se_014", ""}},
        {5, {EFFECTS(CAST_05), "battle_se_004", ""}},
        {6, {EFFECTS(CAST_06), "battle_se_013", "battle_se_012"}},
        {7, {EFFECTS(CAST_07), "battle_se_010", ""}},
        {8, {EFFECTS(CAST_08), "battle_se_006", ""}},
        {9, {EFFECTS(CAST_09), "battle_se_004", ""}},
        {10, {EFFECTS(CAST_10), "battle_se_004", ""}},
        {11, {EFFECTS(CAST_11), "battle_se_013", "battle_se_012"}},
        {12, {EFFECTS(CAST_12), "battle_se_004", ""}},
        {13, {EFFECTS(CAST_13), "battle_se_009", ""}},
        {14, {EFFECTS(CAST_14), "battle_se_011", ""}},
        {15, {EFFECTS(CAST_15B), "battle_se_006", ""}},
        {16, {EFFECTS(CAST_16), "battle_se_006", ""}},
        {17, {EFFECTS(CAST_17), "battle_se_005", ""}},
        {18, {EFFECTS(CAST_18), "battle_se_006", ""}},
        {19, {EFFECTS(CAST_19), "battle_se_006", ""}},
        {20, {EFFECTS(CAST_20), "battle_se_009", ""}},
        {22, {EFFECTS(CAST_22), "battle_se_004", ""}},
        {23, {EFFECTS(CAST_23), "battle_se_009", ""}},
        {24, {EFFECTS(CAST_24), "battle_se_008", "battle_se_007"}},
        {25, {EFFECTS(CAST_25), "battle_se_004", ""}},
        {27, {EFFECTS(CAST_27), "battle_se_004", ""}},
        {28, {EFFECTS(CAST_28), "battle_se_006", ""}},
    };
#undef EFFECTS
    const auto found = names.find(static_cast<int>(playerCharaType));
    return found == names.end() ? AttackResourcesName{} : found->second;
}

NormalAttack NormalAttack::Load(PlayerCharaType type) {
    const AttackResourcesName names = GetAttackResourcesName(type);
    return {LoadEffect(names.effect), LoadEffect(names.mirrored), names.startCue, names.endCue};
}

Node* NormalAttack::Show(bool facesRight, Vec2 place, Node* parent) const {
    const Ref<Node>& original = facesRight ? prefObjFlip : prefObj;
    if (!original)
        return nullptr;
    Node& effect = Effects::Show(*original, place, parent);
    // The copy always carries an EffectDestroyer after this, set to one second.
    // PlayerCharaView::ShowShot relies on it, and switches it off for a shot that may fly longer.
    effect.GetOrAdd<EffectDestroyer>().SetDuration(BATTLE_ATTACK_COMMON_EFFECT_DEATH_TIMER);
    return &effect;
}

void NormalAttack::PlayStart() const {
    if (!startAttack.empty())
        BattleUtil::PlaySoundRx(startAttack);
}

void NormalAttack::PlayEnd() const {
    if (!endAttack.empty())
        BattleUtil::PlaySoundRx(endAttack);
}

}  // namespace Battle
