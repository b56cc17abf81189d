/*
 * Gives a dropped item to the pair that touches it. The collider component ignores touches for a
 * while after its creation, then finds the pair and calls UseFor, which applies the effect chosen
 * by the item's id, shows the taking and destroys the item. Healing and curing act at once, while
 * skill points and experience are handed over by a callback given to the drop view.
 */
#include "battle/items/BattleItem.h"

#include "assets/SEList.h"
#include "battle/items/BattleItemManager.h"
#include "battle/items/Drops.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/GameTime.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IDropView.h"
#include "data/rules/Rounding.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(BattleItem)
COMPONENT(BattleItemColliderController)

void BattleItem::OnInstantiate(int itemId) {
    battleItemId = itemId;
    BattleItemManager::Instance()->Add(*this);
}

// A dead pair leaves the item lying. Destroy comes last because the steps before it still use the
// item's node and position.
void BattleItem::UseFor(PlayerPair& pair) {
    if (pair.IsDead())
        return;
    Apply(pair);
    Drops::View().ShowItemTaken(*node, *pair.node);
    BattleUtil::PlaySoundRx(N7::Sound::SEList::battle_se_038);
    Destroy();
}

// The node goes only if Remove reports true.
void BattleItem::Destroy() {
    if (BattleItemManager::Instance()->Remove(*this))
        engine::Destroy(node);
}

// An id without a case has no effect, but UseFor still takes the item away.
void BattleItem::Apply(PlayerPair& pair) {
    switch (static_cast<Kind>(battleItemId)) {
        case Kind::SmallHeal:
            return Heal(pair, 0.3f);
        case Kind::LargeHeal:
            return Heal(pair, 0.5f);
        case Kind::SmallSp:
            return GetSP(pair, 10);
        case Kind::LargeSp:
            return GetSP(pair, 30);
        case Kind::SmallExp:
            return GetEXP(pair, 200);
        case Kind::LargeExp:
            return GetEXP(pair, 500);
        case Kind::Cure:
            return RecoverStatus(pair);
    }
}

// The share is of the pair's maximum, not of what is missing: 0.3 of 1000 heals 300, given to the
// front character.
void BattleItem::Heal(PlayerPair& pair, float par) {
    pair.charaFront->Heal(N7::Data::ToInt(pair.MaxHp() * par));
}

void BattleItem::GetSP(PlayerPair& pair, float point) {
    // The gauge is everybody's: it fills even if the pair has gone meanwhile.
    Drops::ViewDropExpPoint(
        point, DropExpType::SP, pair.PairId, Position(),
        [taker = engine::Ref<PlayerPair>(&pair), point] { BattleUtil::AddSkillPoint(taker.get(), point); });
}

void BattleItem::GetEXP(PlayerPair& pair, float exp) {
    // Holds the pair by plain reference, so it may run only through WhenAlive below; unlike skill
    // points, experience is lost with its pair.
    const auto handOver = [&pair, exp] {
        MessageDispatcher::SendMessage(nullptr, &pair, TelegramType::PlayerPairExpGet,
                                       {.playerChara = pair.charaFront, .AddValue = exp});
    };
    Drops::ViewDropExpPoint(exp, DropExpType::EXP, pair.PairId, Position(),
                            engine::WhenAlive(&pair, handOver));
}

void BattleItem::RecoverStatus(PlayerPair& pair) {
    // Removes while walking, so the list must be separate from the one that RemoveBuffPart
    // changes.
    for (const auto& part : pair.StatusMgr->GetDeBuffStatusList())
        pair.StatusMgr->RemoveBuffPart(part);
}

void BattleItemColliderController::OnCreate() {
    initTimer = GameTime::BattleTime();
}

// A touch during the wait is dropped, not remembered. The name has only to contain the word, so a
// prefix or suffix does no harm.
void BattleItemColliderController::OnAreaEnter(engine::Node& other) {
    if (!bi || GameTime::BattleTime() - initTimer < WAIT_TIME ||
        other.name.find("ItemHitCollider") == std::string::npos)
        return;
    if (PlayerPair* pair = other.GetInParents<PlayerPair>())
        bi->UseFor(*pair);
}

}  // namespace Battle
