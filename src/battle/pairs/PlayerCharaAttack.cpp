/*
 * Chooses targets from the ids that the search areas deliver and carries a strike from decision to
 * hit. Attack only queues delayed messages to the character itself, one for each swing.
 * AttackAnime then tests whether the strike is still allowed and hands the view a callback, which
 * tells the enemy about the hit. With PIERCE_UP, a Piercing object behind that callback counts the
 * hits and changes their strength along the way.
 */
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/PlayerCharaSearchAreaController.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IPlayerCharaView.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::Ref;

namespace {

Enemy* FindEnemy(int id) {
    return EnemyManager::Instance()->Find(id);
}

bool IsOutOfTheFight(int id) {
    const Enemy* enemy = FindEnemy(id);
    return !enemy || enemy->IsDead();
}

// Those on their way to the tree come first, then those ahead, then those in other lines.
int Urgency(engine::Vec2 toEnemy) {
    // Compares the offsets, which splits the surroundings into diagonal sectors: (3, 1) gives 4,
    // (-3, 1) gives 3 and (1, 3) gives 2. An exact diagonal counts as another line.
    if (std::abs(toEnemy.y) >= std::abs(toEnemy.x))
        return 2;
    return toEnemy.x >= 0 ? 4 : 3;
}

// One attack on its way through several enemies.
class Piercing {
public:
    Piercing(PlayerChara& attacker, const SkillParts& parts) : attacker(&attacker) {
        float most = 0;
        bool endless = false;
        for (const auto& part : parts) {
            const float count = CountOf(*part);
            // A single part with a count of 0 makes the whole attack endless, whatever the others
            // say.
            endless = endless || count == 0;
            most = std::max(most, count);
            multipleDamageBase += part->attack;
        }
        // The count is of enemies passed through, so one more is hit: 2 gives 3 hits. Without any
        // parts there is no limit.
        num = endless || most == 0 ? Endless : N7::Data::ToInt(std::floor(most + 1));
    }

    void Hit(Enemy* enemy, engine::Node* projectile) {
        // Further contacts after the last hit are ignored.
        if (num == 0 || !enemy)
            return;
        MessageDispatcher::SendMessage(attacker, enemy, TelegramType::EnemyWasAttacked,
                                       {.playerChara = attacker, .MultipleDamage = multipleDamage});
        // Takes effect from the next enemy on. With a sum of -0.2 the hits have the factors 1, 0.8
        // and 0.6, and never fall below 0.
        multipleDamage = std::max(multipleDamage + multipleDamageBase, 0.0f);
        if (num != Endless && --num == 0 && projectile)
            engine::Destroy(projectile);
    }

private:
    static constexpr int Endless = -1;

    // How many it passes through, at the skill's level.
    static float CountOf(const SkillPartInfo& part) {
        // Runs from 0 at level 1 to 1 at the highest level. With hitMin 1 and hitMax 3 the count
        // is 1 at first, 2 halfway and 3 at the end.
        const float grown = static_cast<float>(part.skillLevel - 1) / (SKILL_MAX_LEVEL - 1);
        return static_cast<float>(part.hitMax - part.hitMin) * grown + static_cast<float>(part.hitMin);
    }

    Ref<PlayerChara> attacker;
    int num = Endless;  // hits left
    float multipleDamage = 1, multipleDamageBase = 0;
};

}  // namespace

// --- Finding targets

void PlayerChara::ChangeSercheArea() {
    const bool hasRange = isShortAttack() || isMiddleAttack() || isLongAttack();
    if (!hasRange)
        engine::LogWarning("No Range");
    // The area index is the attack type less one; a type without a range uses index 0.
    playerSercheAreaCtr->Init(hasRange ? static_cast<int>(attackType) - 1 : 0, *this, attributeType());
}

void PlayerChara::ShowAttackArea() {
    playerSercheAreaCtr->ShowSercheArea();
}

void PlayerChara::HideAttackArea() {
    playerSercheAreaCtr->HideSercheArea();
}

Enemy* PlayerChara::SearchMoveTargetEnemy() {
    std::erase_if(MoveTargetEnemys, IsOutOfTheFight);
    // Takes the first enemy in list order that is not also within reach; distance doesn't matter.
    for (const int id : MoveTargetEnemys)
        if (std::ranges::count(AttackTargetEnemys, id) == 0)
            return FindEnemy(id);
    return nullptr;
}

Enemy* PlayerChara::SearchAttackTargetEnemy() {
    // Must come before the loop, which uses the result of FindEnemy without a null test.
    std::erase_if(AttackTargetEnemys, IsOutOfTheFight);
    Enemy* best = nullptr;
    int bestUrgency = 0;
    float bestDistance = 0;
    for (const int id : AttackTargetEnemys) {
        Enemy* enemy = FindEnemy(id);
        const engine::Vec2 toEnemy = enemy->Position() - Position();
        const int urgency = Urgency(toEnemy);
        // Urgency outweighs distance, so a far enemy that has got past wins over a near one ahead.
        // Distance decides only between equals, and on a tie the earlier id stays.
        if (urgency > bestUrgency || (urgency == bestUrgency && toEnemy.Length() < bestDistance)) {
            best = enemy;
            bestUrgency = urgency;
            bestDistance = toEnemy.Length();
        }
    }
    return best;
}

std::vector<Ref<Enemy>> PlayerChara::SearchAttackTargetEnemies() {
    std::erase_if(AttackTargetEnemys, IsOutOfTheFight);
    std::vector<Ref<Enemy>> enemies;
    for (const int id : AttackTargetEnemys)
        enemies.push_back(FindEnemy(id));
    return enemies;
}

// --- Striking

void PlayerChara::Attack(Enemy& target) {
    float delay =
        isFront() ? BattleConstants::PLAYER_ATTACK_DELAY_DEFAULT : BattleConstants::PLAYER_ATTACK_DELAY_BACK;
    Swing(target, delay);

    // Each extra hit follows the one before by the same step: after a first delay d come d + step,
    // d + 2 * step and so on.
    const int extraHits = TakeExtraHits();
    if (extraHits > 0)
        engine::LogDebug("PlusMultistageAttackCount:" + std::to_string(extraHits));
    for (int hit = 0; hit < extraHits; ++hit) {
        delay += MultistageAttackDelay;
        Swing(target, delay);
    }
}

void PlayerChara::Swing(Enemy& target, float delay) {
    MessageDispatcher::SendMessage(this, this, TelegramType::PlayerAttackAnime, {.enemy = &target}, delay);
    // The voice sounds at once, without waiting for the delayed swing.
    BattleUtil::PlayVoiceRx(Voice("attack"));
}

void PlayerChara::AttackAnime(Enemy* target) {
    // Asked again at this point because the pair may have fallen or been forbidden to attack since
    // the swing was queued.
    if (IsDead() || Pair->Has(AilmentType::FORBID_ATTACK))
        return;
    // Middle-range characters keep their usual attack even with PIERCE_UP.
    if (Pair->Has(AilmentType::PIERCE_UP) && !isMiddleAttack())
        return Pierce(target);
    view->Attack(target, [attacker = Ref<PlayerChara>(this), enemy = Ref<Enemy>(target)] {
        MessageDispatcher::SendMessage(attacker, enemy, TelegramType::EnemyWasAttacked,
                                       {.playerChara = attacker});
    });
}

void PlayerChara::Pierce(Enemy* target) {
    const SkillParts parts = Pair->StatusMgr->GetAilmentStatusSkillPartInfo(AilmentType::PIERCE_UP);
    // The callback shares ownership of the Piercing object, so the hits left and the factor carry
    // over from one enemy to the next.
    view->PenetrateAttack(target, std::bind_front(&Piercing::Hit, std::make_shared<Piercing>(*this, parts)));
}

}  // namespace Battle
