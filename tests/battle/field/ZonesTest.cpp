/*
 * Checks how zones and fixed areas hand out buff parts. The helpers build the skill records, a
 * unit or controller puts them in place, and the tests count the parts listed by a unit's
 * StatusMgr while units come, leave or fall and time passes. Counts matter as much as presence,
 * since a part given twice would show as 2. The fixed-area controller keeps its areas by side and
 * pair id, which is how they are removed and lit again.
 */
#include "battle/field/AbilityZoneController.h"
#include "battle/field/BattleAbilityAreaController.h"
#include "battle/field/FieldAbilityZoneController.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/status/StatusManager.h"
#include "tests/battle/field/Field.h"

using namespace Battle;
using engine::MakeShared;
using engine::Shared;

namespace {

Shared<SkillPartInfo> Ailment(AilmentType type, bool sameSide) {
    auto part = MakeShared<SkillPartInfo>();
    part->buffType = BuffType::AilmentBuff;
    part->buffAilmentType = type;
    part->ailment.emplace().type = type;
    part->targetSameSide = sameSide;
    // This is the part's own time; a field zone can end sooner through the time of its parentPart.
    part->effectTime = 10;
    return part;
}

Shared<ZoneSkillInfo> Zone(ZoneSkillInfo::AreaType shape, bool sameSide) {
    auto zone = MakeShared<ZoneSkillInfo>();
    zone->areaType = shape;
    zone->part = Ailment(AilmentType::DARK, sameSide);
    zone->parentPart = MakeShared<SkillPartInfo>();
    zone->parentPart->width = zone->parentPart->height = 1;
    return zone;
}

Shared<AreaSkillInfo> RightArea(AilmentType type, bool sameSide) {
    auto area = MakeShared<AreaSkillInfo>();
    area->areaType = AreaSkillInfo::AreaType::RIGHT;
    area->part = Ailment(type, sameSide);
    return area;
}

size_t ZoneParts(const auto& unit) {
    return unit.StatusMgr->ZoneBuffParts().size();
}

size_t AreaParts(const auto& unit) {
    return unit.StatusMgr->AreaBuffParts().size();
}

// Field has stopped the battle clock, so waiting brings frames but no battle time. This moves the
// clock by hand, and a frame must follow before the zones act on it.
void Pass(float seconds) {
    GameTime::SetBattleTime(GameTime::BattleTime() + seconds);
}

}  // namespace

TEST_F(Field, AZoneGivesItsPartOncePerStayUntilItsTimeIsOver) {
    PlayerChara& owner = *Arena::Pair(1).charaFront;
    Enemy& enemy = Spawn(2, 1);
    owner.SetZoneSkill(Zone(ZoneSkillInfo::AreaType::LINE_FRONT, false));
    const std::tuple<int, int, size_t> walk[] = {{2, 1, 0}, {3, 1, 1}, {4, 1, 1}, {4, 2, 0}, {8, 1, 1}};
    for (const auto& [column, line, parts] : walk) {
        Put(enemy, column, line);
        EXPECT_EQ(ZoneParts(enemy), parts) << column << " " << line;
    }
    Pass(10);
    arena.Wait(0.1);
    EXPECT_EQ(ZoneParts(enemy), 0u);
}

TEST_F(Field, AnEnemysColumnLiesBeforeItAcrossAllLinesAndPicksByRangeAndAttribute) {
    Enemy& owner = Spawn(8, 0);
    const auto reached = [&](AttackType range, AttributeType attribute) {
        const auto zone = Zone(ZoneSkillInfo::AreaType::FORWARD_COL, false);
        zone->part->targetAttackType = range;
        zone->part->attributeType = attribute;
        // The previous zone has to go first, or its parts would be added to the counts of the new
        // one.
        owner.zoneCtr->RemoveAll();
        owner.SetZoneSkill(zone);
        arena.Wait(0.1);
        return std::array{ZoneParts(Arena::Pair(0)), ZoneParts(Arena::Pair(1)), ZoneParts(Arena::Pair(2))};
    };
    using testing::ElementsAre;
    // NONE sets no condition. Pair 1 is the LONG one and pair 2 is blue, so SHORT together with
    // RED leaves pair 0: both conditions must hold.
    EXPECT_THAT(reached(AttackType::NONE, AttributeType::NONE), ElementsAre(1, 1, 1));
    EXPECT_THAT(reached(AttackType::LONG, AttributeType::NONE), ElementsAre(0, 1, 0));
    EXPECT_THAT(reached(AttackType::SHORT, AttributeType::RED), ElementsAre(1, 0, 0));
    EXPECT_THAT(reached(AttackType::ASSIST, AttributeType::NONE), ElementsAre(0, 0, 0));
}

TEST_F(Field, TheOpenersTimeDecidesHowLongAFieldZoneLastsAndWhetherItOutlivesItsOwner) {
    auto& zones = *engine::Find<FieldAbilityZoneController>();
    PlayerChara& owner = *Arena::Pair(0).charaFront;
    const Enemy& enemy = Spawn(4, 2);
    for (const float time : {0, 5, -1}) {
        const auto zone = Zone(ZoneSkillInfo::AreaType::CENTER_COL, false);
        zone->parentPart->effectTime = time;
        zone->parentPart->moveX = -2;
        zones.Add(owner, zone);
    }
    // Neither a zone without a part nor one of shape NONE may add anything, so the count stays at
    // the three from the loop.
    const auto partless = Zone(ZoneSkillInfo::AreaType::CENTER_COL, false);
    partless->part = nullptr;
    zones.Add(owner, partless);
    zones.Add(owner, Zone(ZoneSkillInfo::AreaType::NONE, false));
    arena.Wait(0.1);
    EXPECT_EQ(ZoneParts(enemy), 3u);
    // One of the three zones goes with its owner. The first Pass takes the clock to 5.01, beyond
    // the 5 of one opener, and the second to 10.02, beyond the 10 that Ailment gives the part, so
    // the other two end one after the other.
    zones.RemoveAll(owner);
    EXPECT_EQ(ZoneParts(enemy), 2u);
    for (const size_t left : {1, 0}) {
        Pass(5.01f);
        arena.Frame();
        EXPECT_EQ(ZoneParts(enemy), left);
    }
}

TEST_F(Field, AFixedAreaServesWhoIsThereAndWhoComes) {
    auto& areas = *BattleAbilityAreaController::Instance();
    Enemy& enemy = Spawn(7, 0);
    // Pair 2 gets the two parts meant for its own side, the enemy only DARK. The border runs
    // between columns 7 and 8: the enemy gains its part by stepping from one to the other, and
    // pair 2 loses its parts in column 6.
    areas.SetAreaSkill(true, 0, true, RightArea(AilmentType::EXP_BOOST, true));
    areas.SetAreaSkill(true, 0, false, RightArea(AilmentType::DARK, false));
    areas.SetAreaSkill(true, 1, true, RightArea(AilmentType::RESISTANCE_DARK, true));
    EXPECT_EQ(AreaParts(Arena::Pair(2)), 2u);
    EXPECT_EQ(AreaParts(enemy), 0u);
    Put(enemy, 8, 0);
    EXPECT_EQ(AreaParts(enemy), 1u);
    EXPECT_EQ(AreaParts(Stand(2, 6, 2)), 0u);

    // Removes both areas of pair 0, for either side, but leaves that of pair 1, which pair 2 meets
    // when it returns.
    areas.RemoveArea(true, 0);
    EXPECT_EQ(AreaParts(enemy), 0u);
    EXPECT_EQ(AreaParts(Stand(2, 9, 2)), 1u);
}

TEST_F(Field, ARevivedPairEntersAFixedAreaAnew) {
    BattleAbilityAreaController::Instance()->SetAreaSkill(true, 1, true,
                                                          RightArea(AilmentType::EXP_BOOST, true));
    stop.Release();
    const engine::Ref<PlayerPair> fallen = &Arena::Pair(0);
    fallen->SetCurrentHp(0);
    // The reference turns empty once the old pair is gone. Waiting for FindPair alone could
    // succeed with the fallen pair itself.
    ASSERT_TRUE(arena.Until([&] { return !fallen && PlayerManager::Instance()->FindPair(0); }));
    arena.Wait(4);
    EXPECT_EQ(AreaParts(Arena::Pair(0)), 1u);
}

TEST_F(Field, FixedAreasLightUpForThePairThatIsHeld) {
    auto& areas = *BattleAbilityAreaController::Instance();
    const auto hidden = RightArea(AilmentType::EXP_BOOST, true);
    hidden->isAreaRender = false;
    areas.SetAreaSkill(true, 0, true, hidden);
    areas.SetAreaSkill(true, 1, true, RightArea(AilmentType::EXP_BOOST, true));
    areas.SetAreaSkill(true, 2, true, RightArea(AilmentType::STAN, false));
    const auto lit = [&] {
        return std::pair(areas.rightArea->buffSprite->IsEnabled(),
                         areas.rightArea->debuffSprite->IsEnabled());
    };
    // Each call has to switch off what the one before lit. Pair 0 has an area too, but
    // isAreaRender keeps it dark; pair 1 lights the buff picture and pair 2, whose area is aimed
    // at the other side, the debuff picture.
    for (int id = 0; id < 3; ++id) {
        areas.ShowBattleArea(true, id);
        EXPECT_EQ(lit(), std::pair(id == 1, id == 2)) << id;
    }
    areas.HideBattleArea();
    EXPECT_EQ(lit(), std::pair(false, false));
}
