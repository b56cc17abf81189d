/*
 * Builds a zone from a shape template and lends its skill part to the units that touch it. Create
 * fills in the owner's side, the record and the picture; after that the contact callbacks drive
 * everything. Entering asks Admit for the unit's status, gives it the part and notes both in the
 * guest list. Leaving and End take the part back from that same list, so each guest gives back
 * what it was given.
 */
#include "battle/field/AbilityZoneArea.h"

#include "assets/SEList.h"
#include "battle/enemies/Enemy.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldUnits.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/ISkillView.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::Node;

COMPONENT(AbilityZoneArea)

AbilityZoneArea* AbilityZoneArea::Create(const std::vector<engine::Template>& shapes, Node& parent,
                                         const BattleObject& owner,
                                         const engine::Shared<ZoneSkillInfo>& info) {
    if (!info || !info->part)
        return nullptr;
    // A negative type would become a huge size_t and fail the same range check as one past the
    // last shape.
    const auto shape = static_cast<size_t>(info->areaType);
    if (shape >= shapes.size() || !shapes[shape])
        return nullptr;
    auto* zone = Instantiate(*shapes[shape], &parent).Get<AbilityZoneArea>();
    zone->isPlayer = !dynamic_cast<const Enemy*>(&owner);
    zone->zoneSkillInfo = info;
    zone->render = zone->node->Get<engine::SpriteRenderer>();
    // SetSprite reads the side, the record and the renderer, so all three have to be set before
    // it.
    zone->SetSprite();
    ISkillView::Instance().Cover(*zone->node, *info);
    return zone;
}

void AbilityZoneArea::End() {
    // The list is emptied before the parts are taken back, so a later exit finds no guest and
    // takes nothing a second time. Guests whose status is gone are passed over.
    for (const Guest& guest : std::exchange(guests, {}))
        if (guest.status)
            guest.status->RemoveZoneBuffPart(zoneSkillInfo->part);
    Destroy(node);
}

// --- Looks

void AbilityZoneArea::SetSprite() {
    const SkillPartInfo& part = *zoneSkillInfo->part;
    const PartKind kind = KindOf(part);
    // Outside the ailments, whatever is not a buff gets the debuff picture, parts of neither kind
    // included.
    if (part.buffType != BuffType::AilmentBuff) {
        render->sprite = kind == PartKind::Buff ? buffSprite : debuffSprite;
        return;
    }
    // An ailment of neither kind keeps the sprite it has. The one exception goes on with hinders
    // false and so gets the debuff picture.
    if (kind == PartKind::Neither && part.buffAilmentType != AilmentType::RESISTANCE_STOP_ACTIVE_SKILL)
        return;
    // Ailments take the pictures the other way round: one that hinders is a zone that helps its owner.
    const bool hinders = kind == PartKind::Debuff;
    render->sprite = hinders ? buffSprite : debuffSprite;
    if (isPlayer)
        BattleUtil::PlaySoundRx(hinders ? N7::Sound::SEList::battle_se_032
                                        : N7::Sound::SEList::battle_se_031);
}

void AbilityZoneArea::Show() {
    render->SetEnabled(zoneSkillInfo->isAreaRender);
}

void AbilityZoneArea::Hide() {
    render->SetEnabled(false);
}

void AbilityZoneArea::OnStart() {
    if (LockCenterY)
        Start(KeepToMiddleLine());
}

engine::Routine AbilityZoneArea::KeepToMiddleLine() {
    const float centerPosY = BattleGridManager::GetPosition(0, 1).y;
    // The x from the start is the base in each frame, so the shift never adds up from one frame to
    // the next.
    const float defX = node->Position().x;
    // Repeated each frame, as the parent may move to another line. The y is taken relative to the
    // parent: with the centre at 0.5 and the parent at 2, it is -1.5.
    for (;; co_await engine::NextFrame()) {
        const float parentY = node->Parent()->WorldPosition().y;
        const float skew = (centerPosY + parentY) / BattleGridManager::LineH * BattleGridManager::lineBufW;
        node->SetPosition({defX - skew, centerPosY - parentY, node->Position().z});
    }
}

// --- Coming and going

StatusManager* AbilityZoneArea::Admit(const Node& unit) const {
    // Null means that the unit gets nothing: it is neither pair nor enemy, the part is not meant
    // for it, or it is an enemy outside the fight columns.
    const SkillPartInfo& part = *zoneSkillInfo->part;
    if (const PlayerPair* pair = PairOf(unit); pair && IsMeantFor(part, isPlayer, *pair))
        return pair->StatusMgr.get();
    const Enemy* enemy = EnemyOf(unit);
    if (enemy && IsFightColumn(enemy->currentGameX) && IsMeantFor(part, isPlayer, *enemy))
        return enemy->StatusMgr.get();
    return nullptr;
}

void AbilityZoneArea::OnAreaEnter(Node& other) {
    // Staying calls this too, so known guests are turned away here, or the part would be added
    // again and again. The repeated call also lets in an enemy that touched the zone before it
    // reached a fight column. The record is still missing until Create has set it.
    if (!zoneSkillInfo ||
        std::ranges::any_of(guests, [&](const Guest& guest) { return guest.unit == &other; }))
        return;
    if (StatusManager* status = Admit(other)) {
        guests.push_back({&other, status});
        status->AddZoneBuffPart(zoneSkillInfo->part);
    }
}

void AbilityZoneArea::OnAreaExit(Node& other) {
    const auto leaver =
        std::ranges::find_if(guests, [&](const Guest& guest) { return guest.unit == &other; });
    // Looks in the guest list and does not ask Admit again: an enemy may have left the fight
    // columns since it came in and must still give the part back.
    if (leaver != guests.end()) {
        // Copied out first, because the erase makes the iterator invalid.
        const engine::Ref<StatusManager> status = leaver->status;
        guests.erase(leaver);
        status->RemoveZoneBuffPart(zoneSkillInfo->part);
    }
    // Units that were destroyed without an exit drop out here.
    std::erase_if(guests, [](const Guest& guest) { return !guest.unit; });
}

}  // namespace Battle
