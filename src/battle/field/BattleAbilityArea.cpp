/*
 * Keeps the parts that skills have left on one fixed area and matches them with the units that
 * stand in it. A new part is offered to those present, and a newcomer is offered all parts held,
 * so the order of the two does not matter. Leaving takes the area's parts from one unit, and
 * Remove takes one owner's parts from everybody. After each change of the parts, Light renews the
 * two sprites and Cover the effects lying on the area.
 */
#include "battle/field/BattleAbilityArea.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/FieldUnits.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/ISkillView.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::Ref;

COMPONENT(BattleAbilityArea)

namespace {

template <class Unit>
void Offer(const AreaSkillInfo& area, bool ownerIsPlayer, Unit& unit) {
    if (IsMeantFor(*area.part, ownerIsPlayer, unit))
        unit.StatusMgr->AddAreaBuffPart(area.part);
}

// Goes through all pairs and enemies, not just those listed as present. Many of them never had the
// part, so RemoveAreaBuffPart has to put up with that.
void TakeFromEverybody(const AreaSkillInfo& area) {
    for (const auto& pair : PlayerManager::Instance()->AllPairs())
        pair->StatusMgr->RemoveAreaBuffPart(area.part);
    for (const auto& enemy : EnemyManager::Instance()->All())
        enemy->StatusMgr->RemoveAreaBuffPart(area.part);
}

}  // namespace

void BattleAbilityArea::SetAreaSkillPart(bool isPlayer, int ownerId, bool isFront,
                                         const engine::Shared<AreaSkillInfo>& area) {
    const Owner owner{isPlayer, ownerId};
    // An owner may have two sets here, one for front and one for back; further parts of the same
    // owner and place join the set that exists.
    auto set = std::ranges::find_if(
        haveSkills, [&](const SkillPartSet& held) { return held.owner == owner && held.IsFront == isFront; });
    if (set == haveSkills.end())
        set = haveSkills.insert(set, {owner, isFront, {}});
    set->AreaInfos.push_back(area);

    // Being listed is not enough. The dead get nothing, and an enemy that came in on a fight
    // column may have left it since.
    for (const auto& pair : playerPairs)
        if (pair && !pair->IsDead())
            Offer(*area, isPlayer, *pair);
    for (const auto& enemy : enemys)
        if (enemy && !enemy->IsDead() && IsFightColumn(enemy->currentGameX))
            Offer(*area, isPlayer, *enemy);
    Light();
    Cover();
}

void BattleAbilityArea::Remove(bool isPlayer, int ownerId) {
    const Owner owner{isPlayer, ownerId};
    // The parts are taken back before the sets are erased, since the sets are what names them.
    // Front and back are not told apart, so both of the owner's sets go.
    for (const SkillPartSet& set : haveSkills)
        if (set.owner == owner)
            for (const auto& area : set.AreaInfos)
                TakeFromEverybody(*area);
    std::erase_if(haveSkills, [&](const SkillPartSet& set) { return set.owner == owner; });
    Light();
    Cover();
}

std::vector<int> BattleAbilityArea::GetTargetIds(ZONE_GET_TYPE getType) const {
    // Units that are gone are left out, and NONE gives an empty list.
    std::vector<int> ids;
    if (getType == ZONE_GET_TYPE::PLAYER) {
        for (const auto& pair : playerPairs)
            if (pair)
                ids.push_back(pair->PairId);
    } else if (getType == ZONE_GET_TYPE::ENEMY) {
        for (const auto& enemy : enemys)
            if (enemy)
                ids.push_back(enemy->EnemyID());
    }
    return ids;
}

// --- Coming and going

void BattleAbilityArea::OnAreaEnter(engine::Node& other) {
    // An enemy outside the fight columns is not let in yet. As staying calls this as well, it
    // enters once it has reached one.
    if (Enemy* enemy = EnemyOf(other); enemy && IsFightColumn(enemy->currentGameX))
        Enter(*enemy, enemys);
    else if (PlayerPair* pair = PairOf(other))
        Enter(*pair, playerPairs);
}

void BattleAbilityArea::OnAreaExit(engine::Node& other) {
    // The column is not asked for here, so an enemy that has left the fight columns in the
    // meantime still loses the parts.
    if (Enemy* enemy = EnemyOf(other))
        Exit(*enemy, enemys);
    else if (PlayerPair* pair = PairOf(other))
        Exit(*pair, playerPairs);
}

template <class Unit>
void BattleAbilityArea::Enter(Unit& unit, std::vector<Ref<Unit>>& present) {
    // Contact is reported again while the unit stays; without this check its parts would be added
    // each time.
    if (std::find(present.begin(), present.end(), &unit) != present.end())
        return;
    std::erase(present, nullptr);
    present.push_back(&unit);
    for (const SkillPartSet& set : haveSkills)
        for (const auto& area : set.AreaInfos)
            Offer(*area, set.owner.IsPlayer, unit);
}

template <class Unit>
void BattleAbilityArea::Exit(Unit& unit, std::vector<Ref<Unit>>& present) {
    // This also runs for units that were never listed, such as an enemy that passed outside the
    // fight columns. The erase then finds nothing.
    std::erase(present, &unit);
    for (const SkillPartSet& set : haveSkills)
        for (const auto& area : set.AreaInfos)
            unit.StatusMgr->RemoveAreaBuffPart(area->part);
}

// --- Looks

void BattleAbilityArea::Show(bool isPlayer, int ownerId) {
    tapped = {isPlayer, ownerId};
    Light();
}

void BattleAbilityArea::Hide() {
    tapped.reset();
    Light();
}

// One cover of each kind that is at work here, however many have left it.
void BattleAbilityArea::Cover() {
    // Covers still needed move from the former map into the new one by template name, and missing
    // ones are made. Two records with the same name share a cover: take one record away and the
    // cover moves over, take both and it stays in the former map, which is destroyed at the end.
    // For a name already moved, extract gives an empty handle, and inserting that does nothing.
    auto former = std::exchange(covers, {});
    for (const SkillPartSet& set : haveSkills) {
        for (const auto& area : set.AreaInfos) {
            covers.insert(former.extract(area->templateName));
            if (Ref<engine::Node>& cover = covers[area->templateName]; !cover)
                cover = ISkillView::Instance().Cover(*buffSprite->node, *area);
        }
    }
    for (const auto& [name, cover] : former)
        engine::Destroy(cover);
}

void BattleAbilityArea::Light() {
    bool helps = false, harms = false;
    for (const SkillPartSet& set : haveSkills) {
        const auto mayBeSeen = [](const auto& area) { return area->isAreaRender; };
        // After Hide, tapped is empty and equals no owner, so both sprites go out. One record that
        // may be seen is enough for its whole set: a visible debuff beside a hidden buff lights
        // both sprites.
        if (set.owner != tapped || std::ranges::none_of(set.AreaInfos, mayBeSeen))
            continue;
        for (const auto& area : set.AreaInfos) {
            helps |= KindOf(*area->part) == PartKind::Buff;
            harms |= KindOf(*area->part) == PartKind::Debuff;
        }
    }
    buffSprite->SetEnabled(helps);
    debuffSprite->SetEnabled(harms);
}

}  // namespace Battle
