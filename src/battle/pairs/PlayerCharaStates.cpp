/*
 * Moves one character through standing, walking, its special attack, death and the end of a lost
 * battle. Standing and walking share one helper that turns messages into changes of state, and the
 * global state answers the heals, stuns, pushes and level-ups that those two leave alone. A
 * special attack stops the clock when its state is entered and is released when the state is left,
 * so leaving, not the animation, makes it take effect. A standing character takes its targets from
 * the order given to its pair and falls back on its own search.
 */
#include "battle/pairs/PlayerCharaStates.h"

#include "battle/enemies/Enemy.h"
#include "battle/field/AbilityZoneController.h"
#include "battle/field/FieldAbilityZoneController.h"
#include "battle/field/FieldManager.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IPlayerCharaView.h"
#include "data/master/CardTables.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

namespace Battle {

using namespace Surroundings;

namespace {

constexpr float PauseAfterCutIn = 0.5f;
constexpr int UltraRare = 500;
constexpr float FallenTilt = -45;
constexpr float AscentHeight = 30, AscentTime = 10;

// Unflipped means facing smaller x, since walking flips the view only for a target at a greater x.
void Stand(PlayerChara& chara) {
    chara.view->Flip(false);
    chara.view->Walk(false);
}

// Somebody else stands between the pair and the enemy that it was sent at.
bool FightsAnother(const PlayerPair& pair) {
    // The cast gives null while the pair is in another state than attacking, and then the answer
    // is no.
    const auto* fight = dynamic_cast<const PlayerPairAttackState*>(pair.Fsm.CurrentState().get());
    return fight && !fight->IsAgainst(pair.targetEnemyId);
}

// Sent at him while it comes back from a fall, a pair stands for a moment before it sets out.
bool HasReached(const PlayerPair& pair, const Enemy& enemy) {
    const auto reaches = [&](const auto& chara) {
        // The characters' own target lists are compared by enemy id; it is enough that one of the
        // two has him.
        return std::ranges::count(chara->AttackTargetEnemys, enemy.EnemyID()) > 0;
    };
    // A pair already in its attack state counts as arrived, even if both lists are still empty.
    return pair.Fsm.IsIn<PlayerPairAttackState>() || std::ranges::any_of(pair.Charas(), reaches);
}

// An empty result means that there is nobody to strike. If the commanded enemy is gone, not yet
// below TreeColumn or not reached, the character stands and then goes on to its own search, so an
// order that can't be carried out yet doesn't keep it from hitting those nearby.
std::vector<engine::Ref<Enemy>> ChooseTargets(PlayerChara& chara) {
    if (chara.Pair->isTargetEnemy && !FightsAnother(*chara.Pair)) {
        Enemy* commanded = Enemies().Find(chara.Pair->targetEnemyId);
        if (commanded && commanded->currentGameX < TreeColumn && HasReached(*chara.Pair, *commanded))
            return {commanded};
        Stand(chara);
    }
    // This kind of attacker strikes everyone its search returns; the others get the single best
    // enemy.
    if (chara.isMiddleAttack())
        return chara.SearchAttackTargetEnemies();
    if (Enemy* best = chara.SearchAttackTargetEnemy())
        return {best};
    return {};
}

// What both a standing and a walking character obey.
bool WalkOrUseSkill(PlayerChara& chara, const BattleObjectTelegram& telegram) {
    if (telegram.msgType == TelegramType::PlayerCharaGoAhead) {
        // The destination lives in the state object, so each new order makes a new state, also for
        // a character that is walking already.
        chara.Fsm.ChangeState(std::make_shared<PlayerCharaGoAheadState>(telegram.extraMsg.TargetPos));
        return true;
    }
    if (telegram.msgType != TelegramType::PlayerCharaUseActiveSkill)
        return false;
    // Without a special attack the message still counts as handled, but nothing starts.
    if (chara.activeSkill)
        chara.Fsm.ChangeState(std::make_shared<PlayerCharaUseActiveSkillState>());
    return true;
}

// Picks one of at most two voices by chance. Missing and empty ids are dropped first, so a card
// with one voice plays that one, and a card with none stays silent.
void CallOutSkill(const PlayerChara& chara) {
    const auto card = BattleUtil::FindCard(chara.cardId);
    if (!card)
        return;
    std::vector<std::string> voices;
    for (const auto& voice : {card->active_skill_voice_id, card->active_skill_voice_id1})
        if (voice && !voice->empty())
            voices.push_back(*voice);
    if (!voices.empty())
        BattleUtil::PlayVoice(voices[engine::Random::Range(0, static_cast<int>(voices.size()))]);
}

// Needs activeSkill to be set. The use is counted and paid for before the skill takes effect, and
// the passive skills that answer to it are asked afterwards.
void ReleaseSkill(PlayerChara& chara) {
    PlayerPair& pair = *chara.Pair;
    const ActiveSkillInfo& skill = *chara.activeSkill->info;
    Controller().AddActiveSkillCount(pair.PairId);
    pair.AddSkillPoint(-skill.cost);
    chara.activeSkill->Activate(&chara);

    pair.PairAbilityCheck(PassiveTrigerType::ACTIVE_SKILL);
    pair.PairAbilityCheck(PassiveTrigerType::ACTIVE_SKILL_COUNT);
    // The two triggers above concern only the pair that used the skill; this one goes to the whole
    // field.
    for (const auto& each : Players().AllPairs())
        each->PairAbilityCheck(PassiveTrigerType::ALL_TOTAL_ACTIVE_SKILL_COUNT);

    // Read after the skill and the triggers have run, so a saving that they grant already counts.
    // With a cool time of 30 and 12 saved the attack is back after 18; with 40 saved the
    // difference is held at 0 and the end lies at the present moment, not before it.
    const float saved = pair.StatusMgr->GetAilmentStatus(AilmentType::COOL_TIME_UP);
    chara.ActiveSkillCoolEndTime = GameTime::BattleTime() + std::max(skill.coolTime - saved, 0.0f);
}

// A stun neither stacks nor extends: while one lasts, another is dropped.
void Stun(PlayerPair& pair, float seconds) {
    if (pair.Has(AilmentType::STAN))
        return;
    float resistance = 0;
    for (const auto& part : pair.StatusMgr->GetAilmentStatusSkillPartInfo(AilmentType::RESISTANCE_STAN_TIME))
        resistance += part->attack;
    const auto stun = SkillPartInfo::CreateStanSkillPartInfo(seconds);
    // Resistances add up as shares of the time. With 0.3 and 0.2, an effectTime of 4 becomes 4 -
    // 0.5 * 4 = 2. From a sum of 1 on nothing remains and no stun is added.
    stun->effectTime -= resistance * stun->effectTime;
    if (stun->effectTime > 0)
        pair.StatusMgr->AddBuffPart(stun);
}

}  // namespace

// --- Standing and walking

void PlayerCharaStayState::Enter(PlayerChara& chara) {
    PlayerCharaState::Enter(chara);
    Stand(chara);
}

void PlayerCharaStayState::Execute(PlayerChara& chara) {
    // The pace is worked out on each call, so a change to it also affects a wait that has begun.
    // After a blow at 10 with a pace of 2, the next can fall from 12 on.
    if (GameTime::BattleTime() < chara.LastAttackedTime + chara.CalAttackPace())
        return;
    const auto targets = ChooseTargets(chara);
    // Leaves LastAttackedTime as it was, so the character stays ready and strikes on the first
    // call that finds a target.
    if (targets.empty())
        return Stand(chara);
    for (const auto& target : targets)
        chara.Attack(*target);
    // One time for the whole round, however many targets were struck.
    chara.LastAttackedTime = GameTime::BattleTime();
}

bool PlayerCharaStayState::OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) {
    return telegram.msgType == TelegramType::PlayerCharaStay || WalkOrUseSkill(chara, telegram);
}

void PlayerCharaGoAheadState::Enter(PlayerChara& chara) {
    PlayerCharaState::Enter(chara);
    // The pair's position is compared, because the character's own node only holds its place
    // within the pair.
    chara.view->Flip(chara.Pair->Position().x < TargetPos.x);
    chara.view->Walk(true);
}

// Runs on each way out of the walk, so a special attack used on the way doesn't begin with the
// walking animation still on.
void PlayerCharaGoAheadState::Exit(PlayerChara& chara) {
    Stand(chara);
}

bool PlayerCharaGoAheadState::OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) {
    if (telegram.msgType != TelegramType::PlayerCharaStay)
        return WalkOrUseSkill(chara, telegram);
    chara.Fsm.ChangeState(std::make_shared<PlayerCharaStayState>());
    return true;
}

// --- The special attack

void PlayerCharaUseActiveSkillState::Enter(PlayerChara& chara) {
    PlayerCharaState::Enter(chara);
    cutIn = GameTime::Stop();
    // Types other than 1 and 2 have no cut-in to wait for and leave at once. The clock stop must
    // be held before that, because Exit releases the skill only if it finds one.
    const int cutinType = chara.activeSkill->info->cutinType;
    if (cutinType != 1 && cutinType != 2)
        return chara.Fsm.RevertToPreviousState();
    chara.view->ActiveSkill(engine::WhenAlive(&chara, [&chara] { AnimeEnd(chara); }));
    CallOutSkill(chara);
}

void PlayerCharaUseActiveSkillState::AnimeEnd(PlayerChara& chara) {
    // Leaving the state runs Exit and with it the skill, so the background of a card of this
    // rarity shakes only after the skill has taken effect.
    engine::After(PauseAfterCutIn, &chara, [&chara] {
        chara.Fsm.RevertToPreviousState();
        const auto card = BattleUtil::FindCard(chara.cardId);
        if (!card)
            engine::LogDebug("cardData null");
        else if (card->rarity == UltraRare)
            FieldManager::Instance()->ShakeBackGround(chara.activeSkill->info->attackEffectSize);
    });
}

// The stop lives until the end of the if statement, so the skill is released while the clock still
// stands, and its cool time is counted from the moment of the cut-in.
void PlayerCharaUseActiveSkillState::Exit(PlayerChara& chara) {
    // Taken out of the state: the clock runs on even if the skill fails, and a change of state that the skill
    // itself causes finds nothing left to do.
    if (const ClockStop stop = std::move(cutIn))
        ReleaseSkill(chara);
}

// A second order during the cut-in is swallowed, so it can't start the attack again.
bool PlayerCharaUseActiveSkillState::OnMessage(PlayerChara&, const BattleObjectTelegram& telegram) {
    return telegram.msgType == TelegramType::PlayerCharaUseActiveSkill;
}

// --- The end

void PlayerCharaDeadState::Enter(PlayerChara& chara) {
    PlayerCharaState::Enter(chara);
    chara.view->Die();
    chara.view->HidePinchFukidashi();
    chara.zoneCtr->RemoveAll();
    FieldZones().RemoveAll(chara);
    // Both characters of a pair come through here; what must happen once for the pair is left to
    // the front one. The tilt is put on the pair's node and so takes the back character along.
    if (chara.isFront()) {
        chara.view->HideActiveSkillNotice();
        Tally().NoInjury = false;
        chara.Pair->node->SetRotation({0, 0, FallenTilt});
        BattleUtil::PlayLoudCry(chara.Voice("away"));
    }
    // Moves the character's own node, so each of the two rises by itself.
    engine::MoveYTo(chara.node, AscentHeight, AscentTime);
}

void PlayerNoActionState::Enter(PlayerChara& chara) {
    chara.view->HidePinchFukidashi();
    chara.view->StopPinchBlink();
}

// --- At any time

void PlayerCharaGlobalState::Execute(PlayerChara& chara) {
    chara.EndCheck();
}

bool PlayerCharaGlobalState::OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) {
    const ExtraMessage& extra = telegram.extraMsg;
    switch (telegram.msgType) {
        case TelegramType::PlayerCharaWasCountered:
            chara.WasCountered(extra.enemy.get());
            return true;
        // Counts as handled, without any effect.
        case TelegramType::PlayerCharaHit:
            return true;
        case TelegramType::PlayerCharaLevelUp:
            chara.LevelUp(true);
            return true;
        case TelegramType::PlayerCharaLevelUpNoVoice:
            chara.LevelUp(false);
            return true;
        case TelegramType::PlayerCharaHeal:
            chara.Heal(extra.HealAmount);
            return true;
        case TelegramType::PlayerCharaWasAttackedActiveSkill:
            // The cast gives null when the sender is not an enemy.
            chara.WasAttackedActiveSkill(dynamic_cast<Enemy*>(telegram.sender.get()), extra.FixedDamage,
                                         extra.FixedCompatibitity);
            return true;
        case TelegramType::HpSkillCheck:
            chara.Pair->PairAbilityCheck(PassiveTrigerType::HP_PAR);
            return true;
        case TelegramType::PlayerCharaKnockbacked:
            // Pushes and stuns act on the pair as a whole, so telling one of its characters is
            // enough. AddValue holds the strength of a push, but the time of a stun.
            chara.Pair->ActiveKnockback(ToInt(extra.AddValue));
            return true;
        case TelegramType::PlayerCharaStan:
            Stun(*chara.Pair, extra.AddValue);
            return true;
        case TelegramType::PlayerAttackAnime:
            chara.AttackAnime(extra.enemy.get());
            return true;
        case TelegramType::GameControllerLose:
            // The second argument locks the state machine, so that later orders can't bring the
            // character back into the fight.
            chara.Fsm.ChangeState(std::make_shared<PlayerNoActionState>(), true);
            return true;
        default:
            return false;
    }
}

}  // namespace Battle
