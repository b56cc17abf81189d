/*
 * Checks which units the attack, move and skill areas notice, and how these areas are shown. For
 * the attack and move areas a unit is put somewhere, 0.1 passes, and the id lists are read. Skill
 * areas are described with Shape, added to a unit's controller and read back by part id, and Map
 * draws the cells of the targets found. The last test releases the clock, because there the pair
 * has to walk by itself.
 */
#include "battle/field/PlayerPairMoveSearchArea.h"
#include "battle/field/SkillSearchAreaController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/skills/ActiveSkill.h"
#include "tests/battle/field/Field.h"

using namespace Battle;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto active = SkillSearchAreaController::SkillType::ACTIVE;

SkillPartInfo Shape(SkillAreaType type, float width = 0, float height = 0, float moveX = 0) {
    // A controller keeps one area per part id, so each shape needs a new id; with a shared one, a
    // later case would read the area of an earlier one.
    static int64_t lastId = 900000;
    SkillPartInfo part;
    part.id = ++lastId;
    part.targetAreaType = type;
    part.width = width;
    part.height = height;
    part.moveX = moveX;
    return part;
}

// The columns 1 to 11 as they are seen, the highest line first, with # where one of the targets stands.
std::string Map(const SkillTargets& targets) {
    std::string map = "........... ........... ...........";
    for (const auto& target : targets) {
        const auto cell = BattleGridManager::GetPoint(target->Position());
        map.at((2 - cell.Y) * 12 + cell.X - 1) = '#';
    }
    return map;
}

}  // namespace

TEST_F(Field, UnitsThatBlockEachOtherOrStandInTheNextCellAreInReach) {
    PlayerPair& pair = Arena::Pair(0);
    Enemy& enemy = Spawn(7, 0);
    // Two columns away is too far for pair 0, while pair 1, whose attack type is LONG, reaches the
    // enemy even from the next line.
    EXPECT_THAT(pair.charaFront->AttackTargetEnemys, IsEmpty());
    EXPECT_THAT(Arena::Pair(1).charaFront->AttackTargetEnemys, ElementsAre(enemy.EnemyID()));

    Put(enemy, 8, 0);
    EXPECT_THAT(pair.charaFront->AttackTargetEnemys, ElementsAre(enemy.EnemyID()));
    EXPECT_TRUE(enemy.IsSearchAttackArea(pair));
    EXPECT_TRUE(pair.MoveSearcheArea->IsHitEnemy(enemy));

    // Columns are 2.4 wide, so 1.44 left of column 9 is 0.96 right of the centre of column 8. The
    // body stands between the two cells while the grid records it in (8, 0), and that is the cell
    // under which the pair's move area must find it.
    Put(enemy, 9, 0, -1.44f);
    Cells().SetPositionSetEnemyExist(enemy.EnemyID(), 8, 0);
    EXPECT_EQ(pair.MoveSearcheAreaFront->GetTargetEnemy(), &enemy);
    EXPECT_EQ(pair.MoveSearcheArea->GetTargetEnemy(8, 0), &enemy);
    EXPECT_EQ(pair.MoveSearcheArea->GetTargetEnemy(7, 0), nullptr);
    EXPECT_EQ(Arena::Pair(1).MoveSearcheArea->GetTargetEnemy(), nullptr);

    Put(enemy, 5, 0);
    EXPECT_THAT(pair.charaFront->AttackTargetEnemys, IsEmpty());
    EXPECT_THAT(enemy.TargetMovePlayerPairs, IsEmpty());
}

// Measured from the centre of column 3, the enemy stands at -1.5, -0.5 and 0.1 in turn. The attack
// list takes it in by the second place, the move list only by the third, so the two lists have
// different borders and must not be merged.
TEST_F(Field, EnemiesCountOnlyOnceTheyHaveWalkedIn) {
    PlayerPair& pair = Stand(0, 3, 1);
    const PlayerChara& chara = *pair.charaFront;
    Enemy& enemy = Spawn(2, 1, 0.9f);
    EXPECT_THAT(chara.AttackTargetEnemys, IsEmpty());
    Put(enemy, 3, 1, -0.5f);
    EXPECT_THAT(chara.AttackTargetEnemys, ElementsAre(enemy.EnemyID()));
    EXPECT_THAT(chara.MoveTargetEnemys, IsEmpty());
    Put(enemy, 3, 1, 0.1f);
    EXPECT_THAT(chara.MoveTargetEnemys, ElementsAre(enemy.EnemyID()));
    EXPECT_FALSE(pair.MoveSearcheArea->IsHitEnemy(enemy));
}

// The pair that is revived later has the same id. An id left behind in the enemy's list would then
// point at the newcomer, wherever it stands.
TEST_F(Field, AFallenPairLeavesNoIdForItsSuccessor) {
    const Enemy& enemy = Spawn(8, 0);
    ASSERT_THAT(enemy.TargetMovePlayerPairs, ElementsAre(0));
    Arena::Pair(0).Destroy();
    arena.Wait(0.1);
    EXPECT_THAT(enemy.TargetMovePlayerPairs, IsEmpty());
}

TEST_F(Field, SkillShapesCoverTheirCells) {
    SkillSearchAreaController& areas = *Stand(0, 7, 1).charaFront->skillSearchAreaCtr;
    // Puts one enemy into each cell of columns 1 to 11, so that a map shows the whole outline of a
    // shape.
    for (int cell = 0; cell < 33; ++cell)
        Arena::Spawn(Stray(), 1 + cell % 11, cell / 11);
    arena.Wait(0.1);

    using enum SkillAreaType;
    // The owner stands in column 7, and moveX counts to the left for a pair: the cross with moveX
    // 2 has its centre in column 5. A rectangle of width 3 to the left takes columns 4 to 6; one
    // of width 9 stops at column 3, because enemies in columns 1 and 2 do not count yet. ALL keeps
    // to the same border, ALL_LEFT does not.
    const std::pair<SkillPartInfo, const char*> cases[] = {
        {Shape(RECTANGLE_LEFT, 1, 1), "........... .....#..... ..........."},
        {Shape(RECTANGLE_LEFT, 3, 1), "........... ...###..... ..........."},
        {Shape(RECTANGLE_LEFT, 9, 3), "..####..... ..####..... ..####....."},
        {Shape(RECTANGLE_RIGHT, 2, 1), "........... .......##.. ..........."},
        {Shape(RECTANGLE, 3, 1, 2), "........... .....###... ..........."},
        {Shape(RECTANGLE_VERTICAL, 1, 3, 1), ".....#..... .....#..... .....#....."},
        {Shape(CROSS_STRAIGHT, 1, 1, 2), "....#...... ...###..... ....#......"},
        {Shape(CIRCLE, 2, 2, 2), "...###..... ...###..... ...###....."},
        {Shape(ALL), "..########. ..########. ..########."},
        {Shape(ALL_LEFT), "##########. ##########. ##########."},
        {Shape(SELF_PAIR), "........... ........... ..........."},
        {Shape(COPY), "........... ........... ..........."},
    };
    for (const auto& [part, map] : cases) {
        // No time passes between Add and GetTarget, so an area must find the units already
        // standing in it at the moment it is added.
        areas.Add(active, part, 0, {}, false);
        EXPECT_EQ(Map(areas.GetTarget(part.id)), map)
            << static_cast<int>(part.targetAreaType) << " " << part.width;
    }
}

TEST_F(Field, SkillsPickTheirSideFromTheirOwnersPointOfView) {
    const Enemy& enemy = Spawn(7, 1);
    // Adds the part for pair 0 or for the enemy; the owner's id and the last argument have to
    // agree about which of the two it is. targetSameSide is read relative to that owner, so true
    // means pairs for a pair and enemies for an enemy.
    const auto targets = [&](SkillPartInfo part, bool ofEnemy, bool sameSide) {
        auto& areas = ofEnemy ? *enemy.skillSearchAreaCtr : *Arena::Pair(0).charaFront->skillSearchAreaCtr;
        part.targetSameSide = sameSide;
        areas.Add(active, part, ofEnemy ? enemy.EnemyID() : 0, {}, ofEnemy);
        return Map(areas.GetTarget(part.id));
    };
    using enum SkillAreaType;
    EXPECT_EQ(targets(Shape(ALL_WITHOUT_SELF_PAIR), false, true), "........#.. ........#.. ...........");
    EXPECT_EQ(targets(Shape(ALL_WITHOUT_SELF_PAIR), true, false), "........#.. ........#.. ........#..");
    // For a pair this shape took columns 1 to 10, but for an enemy it finds none of the pairs in
    // column 9.
    EXPECT_EQ(targets(Shape(ALL_LEFT), true, false), "........... ........... ...........");
    EXPECT_EQ(targets(Shape(CHARA_ME), false, true), "........... ........... ........#..");
    EXPECT_EQ(targets(Shape(SELF_CHARA), true, true), "........... ......#.... ...........");
    // For an enemy moveX counts to the right: 7 + 2 = 9, the column of the pairs.
    EXPECT_EQ(targets(Shape(CIRCLE, 1, 1, 2), true, false), "........... ........#.. ...........");
}

TEST_F(Field, APartHasOneAreaWhichIsDrawnOnlyWhenAskedFor) {
    SkillSearchAreaController& areas = *Spawn(5, 1).skillSearchAreaCtr;
    const auto drawn = [&] {
        // An enabled picture with no opacity cannot be seen, so it is not counted.
        return std::ranges::count_if(
            areas.node->GetAllInChildren<engine::SpriteRenderer>(),
            [](auto* picture) { return picture->IsEnabled() && picture->color.a > 0; });
    };
    const SkillPartInfo circle = Shape(SkillAreaType::CIRCLE, 1, 1);
    // Of these five calls one visible picture remains. The repeated circle reuses its area, ALL
    // has no picture, Clear is transparent, and the passive area is not among those that
    // ShowRender(active) turns on.
    areas.Add(active, circle, 0, {}, true);
    areas.Add(active, circle, 0, {}, true);
    areas.Add(active, Shape(SkillAreaType::ALL), 0, {}, true);
    areas.Add(active, Shape(SkillAreaType::RECTANGLE, 1, 1), 0, SkillSearchAreaController::Clear, true);
    areas.Add(SkillSearchAreaController::SkillType::PASSIVE, Shape(SkillAreaType::CIRCLE, 1, 1), 0, {}, true);
    EXPECT_EQ(drawn(), 0);
    areas.ShowRender(active);
    EXPECT_EQ(drawn(), 1);
    areas.HideRender(active);
    EXPECT_EQ(drawn(), 0);
}

TEST_F(Field, TheReachIsPreviewedWhereThePairIsDragged) {
    PlayerPair& pair = Arena::Pair(1);
    pair.isTouching = true;
    pair.charaFront->ShowAttackArea();
    // The second call must not make a second preview: a single HideAttackArea below has to leave
    // no node of that name.
    pair.charaFront->ShowAttackArea();
    const engine::Ref<engine::Node> preview = engine::FindNode("/LongPreview");
    EXPECT_EQ(preview->WorldPosition().XY(), pair.Position());
    pair.touchTargetGameX = 5;
    pair.touchTargetGameY = 2;
    arena.Frame();
    EXPECT_EQ(preview->WorldPosition().XY(), Grid::GetPosition(5, 2));
    pair.charaFront->HideAttackArea();
    EXPECT_EQ(engine::FindNode("/LongPreview"), nullptr);
}

TEST_F(Field, ASkillsTargetsAreTintedAndTheOthersWhitened) {
    PlayerChara& user = *Arena::Pair(1).charaFront;
    Enemy& enemy = Spawn(7, 1);
    const auto& figure = enemy.EnemySpriteRenderRoot->Add<engine::SpriteRenderer>();
    ActiveSkillInfo skill;
    skill.parts = {engine::MakeShared<SkillPartInfo>(Shape(SkillAreaType::RECTANGLE_LEFT, 3, 1))};
    user.skillSearchAreaCtr->Add(active, *skill.parts[0], 1, {}, false);

    const engine::Color red{1, 0, 0, 1};
    EXPECT_EQ(BattleUtil::UpdateSkillView(user, skill, {}, red)->LocalRect(),
              (engine::Rect{{-3, -1}, {3, 2}}));
    EXPECT_NE(figure.tint, engine::Color());
    Put(enemy, 7, 2);
    BattleUtil::PaintSkillTargets(user, *skill.parts[0], red);
    EXPECT_EQ(figure.tint, engine::Color());
}

// The move area draws a pair forward, and a pair too far from its cell turns back: the two must not take
// turns.
TEST_F(Field, APairStepsUpToAnEnemyJustOutOfReachAndStaysThere) {
    // With no speed and plenty of HP the enemy neither closes the gap itself nor dies during the
    // four seconds watched.
    auto rooted = Stray();
    rooted.move_speed = 0;
    rooted.hp = 100000;
    Enemy& enemy = Arena::Spawn(rooted, 8, 0);
    Put(enemy, 8, 0, -0.75f);
    PlayerPair& pair = Arena::Pair(0);
    // Home is set to where the pair stands now, so a smaller x later on is the step it took
    // towards the enemy.
    pair.HomePosition = pair.Position();
    stop.Release();
    arena.Wait(1);
    const engine::Vec2 place = pair.Position();
    EXPECT_LT(place.x, pair.HomePosition.x);
    // Until gives false only if the whole 3 seconds pass without a change. The comparison is
    // exact, so even a small swing to and fro fails.
    EXPECT_FALSE(arena.Until([&] { return pair.Position() != place; }, 3));
    EXPECT_THAT(pair.charaFront->AttackTargetEnemys, ElementsAre(enemy.EnemyID()));
}
