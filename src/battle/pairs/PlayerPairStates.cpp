/*
 * Moves a pair about the field as a state machine: a state's Execute takes one step and, when
 * something changes, puts another state in its place through Become. The walking states step
 * towards a goal and turn to the attack state when an enemy is in the way; once that fight can't
 * go on, ResumeCommand chooses what follows. States are short-lived, so whatever must outlast them
 * lies in the pair: the target cell, HomePosition, and isTargetEnemy with the enemy's id. The grid
 * decides who has which cell, and the characters are told by telegram to walk or to stand.
 */
#include "battle/pairs/PlayerPairStates.h"

#include "battle/enemies/Enemy.h"
#include "battle/field/PlayerPairMoveSearchArea.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerCharaStates.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {

using namespace Surroundings;
using engine::Vec2;

namespace {

constexpr float StrayDistance = 0.5f;
constexpr float LongestLunge = 1;  // in one frame
constexpr float LyingTime = 2.5f;
// Destination and mark at once: the dead state moves the pair here, then knows by its x that it
// has been moved.
constexpr Vec2 OffField{100, 100};
constexpr float SkillPointsPerLevelAtDeath = 3;

// The new state is built before the old one is replaced, so the arguments may come from the old
// state or from the pair. Callers leave their own step right after it.
template <class State, class... Args>
void Become(PlayerPair& pair, Args&&... args) {
    pair.Fsm.ChangeState(std::make_shared<State>(std::forward<Args>(args)...));
}

// The enemy that the pair was sent at, as long as it is on the field.
Enemy* CommandEnemy(const PlayerPair& pair) {
    // Null has two meanings: the pair was sent at nobody, or the enemy has gone. Callers that must
    // tell them apart look at isTargetEnemy too.
    return pair.isTargetEnemy ? Enemies().Find(pair.targetEnemyId) : nullptr;
}

// Tells whether there was an enemy to fight.
bool Engage(PlayerPair& pair, Enemy* enemy) {
    // Null is allowed, so that the result of a search can be passed straight in.
    if (enemy)
        Become<PlayerPairAttackState>(pair, *enemy);
    return enemy != nullptr;
}

// Only tells the characters. The pair itself moves by GoAheadPerFrame, in the Execute of the
// walking states.
void WalkTo(PlayerPair& pair, Vec2 place) {
    pair.TellCharas(TelegramType::PlayerCharaGoAhead, {.TargetPos = place});
}

void WalkToCommandEnemyOr(PlayerPair& pair, Vec2 place) {
    const Enemy* enemy = CommandEnemy(pair);
    WalkTo(pair, enemy ? enemy->Position() : place);
}

// If the pair still has a commanded enemy, the state entered here goes after him instead of going
// home.
void GoHome(PlayerPair& pair) {
    engine::LogDebug("GoHome!!!");
    Become<PlayerPairGoAheadState>(pair, pair.HomePosition);
}

// Drops the enemy that it was sent at, and has the grid send it to the free cell nearest to this one.
void SettleNear(PlayerPair& pair, int x, int y) {
    // Cleared before the search, since a move command that follows from it reads the flag on
    // entering its state.
    pair.isTargetEnemy = false;
    Grid().ReSerche(pair.PairId, x, y);
}

// Claims the cell under the pair; answers as the grid does.
int ClaimCell(const PlayerPair& pair) {
    const auto [x, y] = Grid().GetPoint(pair.Position());
    return Grid().SetPositionSetPairExist(pair.PairId, x, y);
}

// A pair without a cell, or one that is moving, has not strayed. A distance of exactly 0.5 counts
// as strayed.
bool HasStrayed(const PlayerPair& pair) {
    const auto* cell = Grid().GetPairPositionSet(pair.PairId);
    return cell && !pair.IsMove() &&
           (Grid().GetPosition(cell->PosX, cell->PosY) - pair.Position()).Length() >= StrayDistance;
}

// What the front character finds, else what the back one does.
Enemy* Search(PlayerPair& pair, Enemy* (PlayerChara::*search)()) {
    Enemy* found = std::invoke(search, *pair.charaFront);
    return found || !pair.charaBack ? found : std::invoke(search, *pair.charaBack);
}

// The pair can't have its cell, and strikes from there. Out of reach it would wait for somebody who may be
// stunned on his way.
bool HoldsCellUnder(PlayerPair& pair, const Enemy& enemy) {
    // The column must match exactly, while the row is left to the enemy's Covers. Somebody must
    // also be in reach of one of the characters.
    const auto [x, y] = Grid().GetPoint(pair.Position());
    const auto* cell = Grid().GetEnemyPositionSet(enemy.EnemyID());
    return cell && cell->PosX == x && enemy.Covers(y, cell->PosY) &&
           Search(pair, &PlayerChara::SearchAttackTargetEnemy);
}

// Whether a fight against this enemy goes on where the pair stands.
bool CanFight(PlayerPair& pair, const Enemy& enemy) {
    // The lookup comes first: an enemy who has left the field ends the fight, whatever the areas
    // say. After that one of three grounds is enough: contact, being held up by him, or his having
    // the cell under the pair.
    return Enemies().Find(enemy.EnemyID()) &&
           (pair.MoveSearcheArea->IsHitEnemy(enemy) || pair.IsHeldUpBy(enemy) || HoldsCellUnder(pair, enemy));
}

// One frame's step. A pair that can't go on fights who is to blame, or who stands at it, or stops where it
// reaches somebody. Tells whether it has arrived.
bool Advance(PlayerPair& pair, Vec2 goal, float longestStep = 0) {
    // Asked before the step, so a pair that is held doesn't move on in this frame.
    if (Engage(pair, pair.FindHolder()))
        return false;
    const Vec2 from = pair.Position();
    // Whatever isn't MOVING counts as arrival. False, on the other hand, means either that the
    // pair is still walking or that its state has changed, so callers must do nothing more on
    // false.
    if (pair.GoAheadPerFrame(goal, longestStep) != MoveResultType::MOVING)
        return true;
    // Along the field's edge it still creeps to the height of its goal.
    const bool isStuck = (pair.Position() - from).Length() <= pair.MoveSpeed() * engine::Time::delta / 5;
    // Stuck means at most a fifth of a full step. At speed 2 and a frame of 0.02 the full step is
    // 0.04, so 0.008 or less is stuck. An enemy in contact is fought; one merely in reach makes
    // the pair stay; with neither it tries again in the next frame.
    if (isStuck && !Engage(pair, pair.MoveSearcheArea->GetTargetEnemy()) &&
        Search(pair, &PlayerChara::SearchAttackTargetEnemy))
        Become<PlayerPairStayState>(pair);
    return false;
}

// A pair that may not move fights whoever touches it. Tells whether it is bound.
bool StandsBound(PlayerPair& pair) {
    // A bound pair answers true even if nobody touches it, and the walking states then skip the
    // rest of their frame.
    if (!pair.Has(AilmentType::FORBID_MOVE))
        return false;
    Engage(pair, pair.MoveSearcheArea->GetTargetEnemy());
    return true;
}

// Within its own line, the pair must get through others to reach this enemy.
bool IsStraightAhead(const PlayerPair& pair, const Enemy& enemy) {
    // Forward is towards smaller x. Both the line the pair heads for and the one it came from must
    // be the enemy's, so a change of line doesn't count.
    return enemy.Position().x < pair.Position().x && enemy.currentGameY == pair.targetGameY &&
           enemy.currentGameY == pair.oldGameY;
}

// A target column of -1 would pass the first test, so whoever calls EnemyInTheWay asks
// HasWholeTargetCell beforehand.
bool LeadsStraightAhead(const PlayerPair& pair) {
    return pair.targetGameX < pair.currentGameX && pair.targetGameY == pair.oldGameY;
}

bool HasWholeTargetCell(const PlayerPair& pair) {
    return pair.targetGameX != -1 && pair.targetGameY != -1;
}

Enemy* EnemyInTheWay(const PlayerPair& pair) {
    if (LeadsStraightAhead(pair))
        return pair.MoveSearcheAreaFront->GetTargetEnemy();
    // On the way to another line or backwards, only an enemy in the pair's own line stops it;
    // others are passed by.
    Enemy* enemy = pair.MoveSearcheArea->GetTargetEnemy(pair.targetGameX, pair.targetGameY);
    return enemy && enemy->isInSameLine(pair) ? enemy : nullptr;
}

// From the line beside it, the pair would neither hold the enemy up nor be struck.
bool EngageOnContact(PlayerPair& pair, Enemy& enemy) {
    // Engage stands last because it changes the state, which may happen only when the other
    // conditions hold.
    return pair.MoveSearcheArea->IsHitEnemy(enemy) && enemy.isInSameLine(pair) && Engage(pair, &enemy);
}

bool ObeyMoveCommand(PlayerPair& pair, const BattleObjectTelegram& telegram) {
    if (telegram.msgType != TelegramType::PlayerPairCommandMove)
        return false;
    Become<PlayerPairCommandMoveState>(pair, telegram.extraMsg.targetGameX, telegram.extraMsg.targetGameY);
    return true;
}

// From column 3 it asks for a cell near column 2. In the first column there is nowhere to press on
// to, and the pair stays as it is.
void PressForward(PlayerPair& pair) {
    const auto [x, y] = Grid().GetPoint(pair.Position());
    if (x > FirstColumn)
        Grid().ReSerche(pair.PairId, x - 1, y);
}

void SettleHere(PlayerPair& pair) {
    const auto [x, y] = Grid().GetPoint(pair.Position());
    SettleNear(pair, x, y);
}

// Takes up again what the pair was doing before a fight.
void ResumeCommand(PlayerPair& pair) {
    // Without a commanded enemy, the cell last ordered is still in the pair, since the command
    // state wrote it there on entering.
    if (!pair.isTargetEnemy) {
        if (pair.HasTargetCell())
            return Become<PlayerPairCommandMoveState>(pair, pair.targetGameX, pair.targetGameY);
        return Become<PlayerPairStayState>(pair);
    }
    const Enemy* enemy = CommandEnemy(pair);
    // An enemy beyond the last column isn't followed there. The pair keeps him as its target and
    // waits on a cell.
    if (enemy && enemy->currentGameX <= LastColumn)
        return Become<PlayerPairGoAheadState>(pair, enemy->Position());
    pair.isTargetEnemy = enemy != nullptr;
    // The enemy is gone, but the cell of the command remains. Its column is drawn back to
    // LastColumn if it lay beyond.
    if (!enemy && pair.HasTargetCell())
        return Become<PlayerPairCommandMoveState>(pair, std::min(pair.targetGameX, LastColumn),
                                                  pair.targetGameY);
    // Asked of the grid directly, as SettleNear would also drop an enemy who is only out of bounds
    // for now.
    Grid().ReSerche(pair.PairId, pair.currentGameX, pair.currentGameY);
}

// The order is enemies, the fallen pair, then the other pairs. The enemy list may hold null
// entries; enemies and other pairs who are dead themselves are passed over.
void FireDeathAbilities(PlayerPair& fallen) {
    for (const auto& enemy : Enemies().All())
        if (enemy && !enemy->IsDead())
            enemy->AbilityCheck(PassiveTrigerType::OPPONENT_DEAD);
    fallen.PairAbilityCheck(PassiveTrigerType::ME_DEAD);
    for (const auto& other : Players().AllPairs())
        if (!other->IsDead())
            other->PairAbilityCheck(PassiveTrigerType::FREIEND_DEAD);
}

}  // namespace

// --- Stay

void PlayerPairStayState::Enter(PlayerPair& pair) {
    PlayerPairState::Enter(pair);
    pair.TellCharas(TelegramType::PlayerCharaStay);
}

// The checks run by rank, and the first that applies ends the frame: knockback, the right to the
// cell, distance from it, enemies, anger, the command, and last the way home.
void PlayerPairStayState::Execute(PlayerPair& pair) {
    if (pair.IsKnockedBack())
        return;
    if (!Grid().CheckPairStay(pair.PairId))
        return SettleHere(pair);
    if (HasStrayed(pair))
        return GoHome(pair);

    // This search runs even if somebody is in reach, but its result counts only if nobody is.
    Enemy* inSight = Search(pair, &PlayerChara::SearchMoveTargetEnemy);
    if (Search(pair, &PlayerChara::SearchAttackTargetEnemy))
        return;
    if (inSight)
        return Become<PlayerPairAttackMoveState>(pair, *inSight);
    // Under ANGER the pair goes forward instead of following its command or going home, as nothing
    // below is reached.
    if (pair.Has(AilmentType::ANGER))
        return PressForward(pair);

    // A commanded enemy who is dead or gone is dropped by SettleHere. The home check is finer than
    // HasStrayed: a pair 0.3 from a home that is also its cell is under 0.5 but over 0.2, so it
    // returns only when there is nothing else to do.
    if (const Enemy* enemy = CommandEnemy(pair); enemy && !enemy->IsDead())
        Become<PlayerPairGoAheadState>(pair, enemy->Position());
    else if (pair.isTargetEnemy)
        SettleHere(pair);
    else if ((pair.HomePosition - pair.Position()).Length() > MAX_HOME_DISTANCE)
        GoHome(pair);
}

bool PlayerPairStayState::OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) {
    return ObeyMoveCommand(pair, telegram);
}

bool PlayerPairErrandState::OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) {
    if (telegram.msgType != TelegramType::PlayerPairStay)
        return ObeyMoveCommand(pair, telegram);
    Become<PlayerPairStayState>(pair);
    return true;
}

// --- GoAhead

void PlayerPairGoAheadState::Enter(PlayerPair& pair) {
    // Remembered so that Execute can tell a chase that was called off from a walk that never had
    // an enemy.
    isChase = pair.isTargetEnemy;
    WalkToCommandEnemyOr(pair, TargetPos);
}

void PlayerPairGoAheadState::Execute(PlayerPair& pair) {
    if (StandsBound(pair))
        return;
    if (isChase && !pair.isTargetEnemy)
        return SettleHere(pair);
    if (pair.isTargetEnemy) {
        Enemy* enemy = CommandEnemy(pair);
        if (!enemy)
            return SettleNear(pair, pair.currentGameX, pair.currentGameY);
        // Fights whoever stands in front, who need not be the enemy it was sent at.
        if (IsStraightAhead(pair, *enemy) && Engage(pair, pair.MoveSearcheAreaFront->GetTargetEnemy()))
            return;
        if (EngageOnContact(pair, *enemy))
            return;
        // The enemy moves, so the goal is taken anew in each frame.
        TargetPos = enemy->Position();
    } else if (HasWholeTargetCell(pair) && Engage(pair, EnemyInTheWay(pair))) {
        return;
    }

    if (!Advance(pair, TargetPos))
        return;
    // The answer isn't needed: the stay state checks the pair's right to the cell and looks for
    // another if it has none. Home becomes the position of the cell, not the point where the pair
    // stopped.
    ClaimCell(pair);
    const auto [x, y] = Grid().GetPoint(pair.Position());
    pair.HomePosition = Grid().GetPosition(x, y);
    Become<PlayerPairStayState>(pair);
}

// --- AttackMove

PlayerPairAttackMoveState::PlayerPairAttackMoveState(Enemy& target)
    : TargetPos(target.Position()), TargetEnemy(&target) {}

void PlayerPairAttackMoveState::Enter(PlayerPair& pair) {
    WalkTo(pair, TargetPos);
}

void PlayerPairAttackMoveState::Execute(PlayerPair& pair) {
    // The step is given up, not paused. The stay state waits until the knockback is over and then
    // looks around afresh.
    if (pair.IsKnockedBack()) {
        engine::LogDebug("<color=blue>Knockback</color> AttackMove To StayState");
        return Become<PlayerPairStayState>(pair);
    }
    // Only the front character is asked here, unlike in the stay state.
    if (Engage(pair, pair.charaFront->SearchAttackTargetEnemy()))
        return;
    // The goal stays where the enemy was seen, even if he moves. Arriving there changes nothing by
    // itself; the state lasts until there is somebody to fight, the target dies, or a knockback or
    // a telegram ends it.
    if (TargetEnemy && !TargetEnemy->IsDead())
        Advance(pair, TargetPos, LongestLunge);
    else
        LookAround(pair);
}

// Runs once the target is dead or gone. If the commanded enemy has gone too, this pass only clears
// the flag and keeps the state; the next one then gets as far as the target cell.
void PlayerPairAttackMoveState::LookAround(PlayerPair& pair) {
    if (HasStrayed(pair))
        GoHome(pair);
    else if (Enemy* next = pair.charaFront->SearchMoveTargetEnemy())
        Become<PlayerPairAttackMoveState>(pair, *next);
    else if (const Enemy* enemy = CommandEnemy(pair))
        Become<PlayerPairGoAheadState>(pair, enemy->Position());
    else if (pair.isTargetEnemy)
        pair.isTargetEnemy = false;
    else if (pair.HasTargetCell())
        Become<PlayerPairGoAheadState>(pair, Grid().GetPosition(pair.targetGameX, pair.targetGameY));
    else
        Become<PlayerPairStayState>(pair);
}

// --- Attack

PlayerPairAttackState::PlayerPairAttackState(Enemy& target) : targetEnemy(&target) {}

bool PlayerPairAttackState::IsAgainst(int enemyId) const {
    return targetEnemy && targetEnemy->EnemyID() == enemyId;
}

void PlayerPairAttackState::Enter(PlayerPair& pair) {
    pair.TellCharas(TelegramType::PlayerCharaStay);
}

void PlayerPairAttackState::Execute(PlayerPair& pair) {
    // A knockback may break contact, so the fight isn't judged until it is over.
    if (pair.IsKnockedBack())
        return;
    if (!targetEnemy || !CanFight(pair, *targetEnemy))
        ResumeCommand(pair);
}

// --- CommandMove

PlayerPairCommandMoveState::PlayerPairCommandMoveState(int gameX, int gameY)
    : TargetGameX(gameX), TargetGameY(gameY), TargetPos(Grid().GetPosition(gameX, gameY)) {}

// The cell is written into the pair so that ResumeCommand can find it after a fight, when this
// state is gone.
void PlayerPairCommandMoveState::Enter(PlayerPair& pair) {
    pair.targetGameX = TargetGameX;
    pair.targetGameY = TargetGameY;
    pair.HomePosition = TargetPos;
    isChase = pair.isTargetEnemy;
    WalkToCommandEnemyOr(pair, TargetPos);
}

// The order matters: a bound pair takes no step, and one that has met somebody has already left
// this state or its course.
void PlayerPairCommandMoveState::Execute(PlayerPair& pair) {
    if (!StandsBound(pair) && !MeetsEnemy(pair) && Advance(pair, TargetPos))
        TakeCell(pair);
}

bool PlayerPairCommandMoveState::MeetsEnemy(PlayerPair& pair) {
    if (isChase && !pair.isTargetEnemy) {
        SettleHere(pair);
        return true;
    }
    if (!pair.isTargetEnemy) {
        Enemy* enemy = HasWholeTargetCell(pair) ? EnemyInTheWay(pair) : nullptr;
        // With LastColumn at 7, an enemy in column 8 would still be fought, while one in column 9
        // would not stop the pair.
        return enemy && enemy->currentGameX <= LastColumn + 1 && Engage(pair, enemy);
    }
    Enemy* enemy = CommandEnemy(pair);
    if (!enemy) {
        if (HasWholeTargetCell(pair))
            SettleNear(pair, pair.targetGameX, pair.targetGameY);
        else
            SettleNear(pair, pair.currentGameX, pair.currentGameY);
        return true;
    }
    TargetPos = enemy->Position();
    // If the ordered cell lies beyond the last column, the pair doesn't have to fight its way
    // through its own line; only contact with the commanded enemy counts then.
    const bool mustGetThrough = IsStraightAhead(pair, *enemy) && pair.targetGameX <= LastColumn;
    return (mustGetThrough && Engage(pair, pair.MoveSearcheAreaFront->GetTargetEnemy())) ||
           EngageOnContact(pair, *enemy);
}

void PlayerPairCommandMoveState::TakeCell(PlayerPair& pair) {
    // The answer is an enemy's id, OffGrid, or something else. On OffGrid nothing changes, and the
    // claim is made again when the next step also ends in arrival.
    const int answer = ClaimCell(pair);
    if (Enemy* holder = Enemies().Find(answer)) {
        // The command's cell is put back, so that the pair returns to it after the fight.
        pair.targetGameX = TargetGameX;
        pair.targetGameY = TargetGameY;
        if (CanFight(pair, *holder))
            Become<PlayerPairAttackState>(pair, *holder);
        else
            Become<PlayerPairAttackMoveState>(pair, *holder);  // it has stopped on its way here
    } else if (answer != BattleGridManager::OffGrid) {
        Become<PlayerPairStayState>(pair);  // if another pair has the cell, it looks for a free one there
    }
}

// A telegram to stay is taken but not followed, so it can't cut a command short, as it does an
// errand.
bool PlayerPairCommandMoveState::OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) {
    return telegram.msgType == TelegramType::PlayerPairStay || ObeyMoveCommand(pair, telegram);
}

// --- Walking in

void PlayerPairReadyState::Enter(PlayerPair& pair) {
    PlayerPairState::Enter(pair);
    TargetPos = pair.HomePosition;
    WalkTo(pair, TargetPos);
}

void PlayerPairReadyState::Execute(PlayerPair& pair) {
    // Steps without Advance, so no enemy stops the pair on its way in.
    if (pair.GoAheadPerFrame(TargetPos) != MoveResultType::MOVING)
        Become<PlayerPairStayState>(pair);
}

void PlayerPairRespawnState::Enter(PlayerPair& pair) {
    PlayerPairState::Enter(pair);
    TargetPos = pair.HomePosition;
    // Its own cell becomes its target, so that ResumeCommand leads back here after a first fight.
    pair.targetGameX = pair.currentGameX;
    pair.targetGameY = pair.currentGameY;
    WalkTo(pair, TargetPos);
}

void PlayerPairRespawnState::Execute(PlayerPair& pair) {
    pair.isRespawnMove = true;
    if (pair.GoAheadPerFrame(TargetPos) != MoveResultType::MOVING)
        Become<PlayerPairStayState>(pair);  // where it looks for another cell if somebody has taken its own
}

// --- The end

void PlayerPairDeadState::Enter(PlayerPair& pair) {
    PlayerPairState::Enter(pair);
    // The characters are dead before any ability is checked, so abilities find the pair already
    // fallen.
    for (const auto& chara : pair.Charas())
        chara->Fsm.ChangeState(std::make_shared<PlayerCharaDeadState>(), true);
    FireDeathAbilities(pair);
    pair.PairAbilityHpDisable();
    // A pair at level 4 brings 12 points.
    pair.AddSkillPointAndAnime(SkillPointsPerLevelAtDeath * static_cast<float>(pair.BattleLevel));
    MessageDispatcher::SendMessage(&pair, BattleMainSceneController::GameController(),
                                   TelegramType::GameControllerPairDead);
}

// It is carried off first, so that the areas it lay in see it leave.
void PlayerPairDeadState::Execute(PlayerPair& pair) {
    if (Controller().IsCleared())
        return;
    // Takes two passes: after 2.5 the pair is set down at x 100, and the next Execute finds it
    // there and destroys it. Once the battle is cleared, neither happens.
    if (pair.Position().x >= OffField.x)
        pair.Destroy();
    else if (Elapsed() > LyingTime)
        pair.SetPosition(OffField);
}

// With the command wiped, no target cell or enemy is left to take up again.
void PlayerPairNoActionState::Enter(PlayerPair& pair) {
    pair.isTouching = pair.isSercheTargetEnemy = pair.isTargetEnemy = false;
    pair.targetGameX = pair.targetGameY = -1;
    for (const auto& chara : pair.Charas())
        chara->Fsm.ChangeState(std::make_shared<PlayerCharaNoActionState>(), true);
}

}  // namespace Battle
