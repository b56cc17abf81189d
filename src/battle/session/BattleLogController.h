#pragma once

namespace Battle {

// Keeps the session's battle log: how each of the four places of the deck fought.
struct BattleLogController {
    static void InitLogData();

    static void UseSkill(int pairId);
    static void RankUp(int pairId);
    // Each keeps the highest so far.
    static void SkillDamage(int pairId, int damage);
    static void Damage(int pairId, bool isFront, int damage);
    static void TakeDamage(int pairId, int damage);

    // Completes the log at the victory.
    static void CreatePairLog();
};

}  // namespace Battle
