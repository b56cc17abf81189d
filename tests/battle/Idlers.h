/*
 * Lists the pairs and enemies that stand still without an excuse. Each call compares positions
 * with those kept from the call before, so it belongs once in every frame, and a unit seen for the
 * first time is not reported. Who has not moved is then asked for a reason: a pair may be
 * helpless, between blows or without a task, an enemy may be busy, pausing, warning of a skill or
 * hindered.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/text/Format.h"
#include "battle/enemies/EnemyStates.h"
#include "battle/flow/Surroundings.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/status/StatusManager.h"

namespace Battle {

using namespace Surroundings;

// Who stands about in this frame though there is something to do. For a Referee, as walks and blows have
// pauses.
class Idlers {
public:
    std::vector<std::string> operator()() {
        std::vector<std::string> idle;
        std::map<const void*, engine::Vec2> now;
        if (Controller().IsResult() || Controller().IsCleared())
            return idle;
        // Notes the position as well as comparing it, so it has to come first in the conditions
        // below: after IsIdle it would be skipped for some units, and they would be missing in the
        // next frame.
        const auto stood = [&](const auto& unit) {
            now[unit.get()] = unit->Position();
            const auto before = places.find(unit.get());
            return before != places.end() && before->second == unit->Position();
        };
        for (const auto& pair : Players().AllPairs())
            if (stood(pair) && IsIdle(*pair))
                idle.push_back(Format("pair {0} stands idle", pair->PairId));
        for (const auto& enemy : Enemies().All())
            if (stood(enemy) && IsIdle(*enemy))
                idle.push_back(Format("stray {0} stands idle", enemy->EnemyID()));
        // Replaced as a whole, so units that are gone drop out.
        places = std::move(now);
        return idle;
    }

private:
    static constexpr float Reach = 0.7f * BattleGridManager::LineW;

    // Whether the pair stands within Reach on the side of larger x, where the enemy is heading.
    // The line is a parameter so that one can also ask about a line the enemy has yet to enter.
    static bool IsBefore(const Enemy& enemy, int line, const PlayerPair& pair) {
        const float lean = static_cast<float>(line - pair.currentGameY) * BattleGridManager::lineBufW;
        const float gap = pair.Position().x - enemy.Position().x + lean;
        return !enemy.IsDead() && enemy.Covers(pair.currentGameY, line) && gap > 0 && gap < Reach;
    }

    static bool IsIdle(const PlayerPair& pair) {
        if (pair.IsDead() || pair.IsKnockedBack() || pair.Has(AilmentType::STAN) ||
            pair.Has(AilmentType::FORBID_MOVE) || pair.Has(AilmentType::FORBID_ATTACK))
            return false;
        bool hasTask = pair.IsMove() || std::ranges::any_of(Enemies().All(), [&](const auto& enemy) {
                           return IsBefore(*enemy, enemy->currentGameY, pair);
                       });
        for (const auto& chara : pair.Charas()) {
            // One member still between blows excuses the whole pair, whatever the other could do.
            // With a last attack at 10 and a pace of 1 the excuse holds until 11.1.
            if (Now() < chara->LastAttackedTime + chara->CalAttackPace() + 0.1f)
                return false;
            hasTask = hasTask || chara->SearchAttackTargetEnemy() || chara->SearchMoveTargetEnemy();
        }
        return hasTask;
    }

    static bool IsIdle(const Enemy& enemy) {
        // In any other state the enemy is busy, and standing still is part of that.
        const bool isFree = enemy.Fsm.IsIn<EnemyThinkState>() || enemy.Fsm.IsIn<EnemyGoAheadState>();
        if (!isFree || enemy.IsStunned() || enemy.Knockbacking || enemy.currentGameX >= WaitColumn ||
            enemy.StatusMgr->IsAilStatusExist(AilmentType::FORBID_MOVE) || enemy.CalMoovSpeed() <= 0)
            return false;
        if (StandsForSkill(enemy))
            return false;
        // A pause begun at 20 with a waitTime of 2 excuses until 22.1.
        if (enemy.waitTime > 0 && Now() < enemy.lastStopTime + enemy.waitTime + 0.1f)
            return false;
        return !IsHindered(enemy);
    }

    // By others who fill the next cell, or by a pair, whom it must strike then. A hater wants to go to any
    // side.
    static bool IsHindered(const Enemy& enemy) {
        // Looks at the target line too, as an enemy that changes lines can be stopped by a pair
        // there.
        for (const auto& pair : Players().AllPairs())
            if (IsBefore(enemy, enemy.currentGameY, *pair) || IsBefore(enemy, enemy.targetGameY, *pair))
                return IsStriking(enemy);
        const auto isTaken = [&](int columns, int lines) {
            const int x = enemy.currentGameX + columns, y = enemy.currentGameY + lines;
            const auto* cell = Grid().GetPositionSet(x, y);
            // An enemy may cover more than one line, so the cells below its own are searched for
            // pairs as far as it reaches.
            for (int line = y; cell && enemy.Covers(line, y); --line)
                if (Grid().GetPositionSet(x, line)->ExistPairId >= 0)
                    return IsStriking(enemy);
            // Beyond the edge of the grid there is no cell, and that does not count as taken.
            return cell && IsFullOfOthers(*cell, enemy);
        };
        return isTaken(1, 0) || (enemy.IsHateType() && (isTaken(0, 1) || isTaken(0, -1) || isTaken(-1, 0)));
    }

    // Who leads a cell strikes for all who are there.
    static bool IsStriking(const Enemy& enemy) {
        return enemy.GroupNo > 0 || Now() < enemy.lastAttackTime + enemy.attackInterval + 0.1f;
    }

    // Some stop while they warn of their skill.
    static bool StandsForSkill(const Enemy& enemy) {
        using enum EnemyMoveType;
        if (!enemy.activeSkill ||
            (enemy.moveType != ACTIVE_MOVE_STOP && enemy.moveType != HATE_ACTIVE_MOVE_STOP &&
             enemy.moveType != HATE_ACTIVESTOP_AND_WAITMOVE))
            return false;
        // A skill without a warning time of its own uses the common one. With a last skill at 10,
        // an interval of 8 and a warning of 3, the enemy may stand from just after 15. An overdue
        // skill still excuses it, as the difference is then negative.
        const float warning = enemy.activeSkill->info->remineTime;
        return enemy.lastActiveSkillTime + enemy.activeSkillInterval - Now() <
               (warning > 0 ? warning : Enemy::ENEMY_ACTIVE_SKILL_REMINE_TIME);
    }

    // The enemy may be listed in the cell itself and must not hinder itself: with a limit of 3,
    // three ids including its own are only two others.
    static bool IsFullOfOthers(const BattleGridManager::PositionSet& cell, const Enemy& enemy) {
        return std::ssize(cell.ExistEnemyId) - std::ranges::count(cell.ExistEnemyId, enemy.EnemyID()) >=
               BattleGridManager::enemyGroupMax;
    }

    // The addresses serve as keys and are not followed, so they may outlive their units.
    std::map<const void*, engine::Vec2> places;  // in the last frame
};

}  // namespace Battle
