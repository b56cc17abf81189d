/*
 * Runs a pair: a front character and perhaps a back one, which share their HP, statuses and place
 * on the grid. OnInstantiate registers the pair, builds its characters and hands out the party's
 * skills; from then on GameUpdate advances the cool time and the state machine. Messages go to
 * that state machine, and TellCharas passes them on to the characters. CheckDeath locks the pair
 * into its dead state once its HP is gone and no skill is under way, and Destroy takes it out of
 * the register, the grid and the scene.
 */
#include "battle/pairs/PlayerPair.h"

#include <functional>

#include "assets/GameResourceManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/PlayerPairMoveSearchArea.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerCharaStates.h"
#include "battle/pairs/PlayerCreator.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPairGlobalState.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IHudView.h"
#include "battle/views/PlayerViews.h"
#include "data/master/CardTables.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

namespace Battle {

COMPONENT(PlayerPair)

namespace {

constexpr int GuestOrder = 4;
constexpr int StatusOrderAtZero = 20400;
constexpr float CoolTimeShownWhileStopped = 0.1f;

ISAButtonsView& Buttons() {
    return BattleMainSceneController::GameController()->battleUI->SAButtonCtr();
}

// What works for the whole party is carried by its leader.
void GiveLeaderSkills(PlayerChara& leader, const PlayerCharaInfo& info) {
    const auto& quest = *BattlePrepareController::quest();
    for (const auto& system : quest.brave_systems)
        leader.AddPassiveSkill(system.id, system.level);
    // The last argument marks the skill as a leader skill; the brave systems above go in as
    // ordinary ones.
    if (quest.deck.leader_skill)
        leader.AddPassiveSkill(quest.deck.leader_skill->id, 1, true);
    if (!quest.deck.stage_leader_skills.empty())
        leader.view->ShowStageSkillEffect();
    for (const auto& skill : quest.deck.stage_leader_skills)
        leader.AddPassiveSkill(skill.id, skill.level, true);
    if (!info.assist || !info.assist->base_info)
        return;
    // These skills carry the master id of the assist card, which tells where they came from; the 0
    // before it says that no accessory is behind them.
    for (const auto& skill : info.assist->passive_skills)
        leader.AddPassiveSkill(skill.id, skill.level, false, 0, info.assist->base_info->master_id);
}

void GiveFriendSkill(PlayerChara& chara, const PlayerCharaInfo& info) {
    const auto& skill = BattlePrepareController::quest()->deck.friend_leader_skill;
    // Only the guest at place 4 brings this skill, and only if he is a friend.
    if (!skill || info.order != GuestOrder || info.friend_type != FriendType::FRIEND)
        return;
    chara.AddPassiveSkill(skill->id, 1, true);
}

// The stronger first: of two that don't add up, the first counts.
void GiveAccessorySkills(PlayerChara& chara, const PlayerCharaInfo& info) {
    // Sorts a copy, so the pair's own record keeps its order. Accessories without a skill count as
    // level 0, and equal levels stay in the order they had: levels 1, 5 and none become 5, 1 and
    // none.
    auto accessories = info.accessories;
    std::ranges::stable_sort(accessories, std::greater(), [](const auto& worn) {
        return worn.passive_skill ? worn.passive_skill->level : 0;
    });
    for (const auto& [masterId, skill] : accessories)
        if (skill)
            chara.AddPassiveSkill(skill->id, skill->level, false, masterId);
}

engine::Sprite IconOf(const PlayerChara& chara) {
    const auto card = BattleUtil::FindCard(chara.cardId);
    // An empty sprite stands for a card without a record, and for all cards while plain views are
    // in use.
    if (!card || UsePlainViews())
        return {};
    return N7::GameResourceManager::Instance()->GetCardIcon(card->image_id);
}

bool IsHpTrigger(PassiveTrigerType trigger) {
    using enum PassiveTrigerType;
    return trigger == HP_PAR || trigger == HP_PAR_UP || trigger == HP_PAR_ONECE ||
           trigger == HP_PAR_UP_ONECE || trigger == ALL_HP_PAR_ONECE;
}

}  // namespace

// --- Coming and going

void PlayerPair::OnCreate() {
    // Gives the state machine something to run until OnInstantiate chooses between the ready and
    // the respawn state.
    Fsm.ChangeState(std::make_shared<PlayerPairStayState>());
    Fsm.GlobalState = std::make_shared<PlayerPairGlobalState>();
}

void PlayerPair::OnInstantiate(const SetUp& setUp) {
    BattleGridManager& grid = *BattleGridManager::Instance();
    LevelUpCost = setUp.levelUpCost;
    currentGameX = setUp.gameX;
    currentGameY = setUp.gameY;
    HomePosition = grid.GetPosition(currentGameX, currentGameY);
    PairId = setUp.pairId;
    OwnerId = setUp.ownerId;
    charaInfos = setUp.infos;
    // The list must not be empty; CreatePlayerPair turns back before this when it is.
    AttributeType = charaInfos[0].base_info.element;
    friendType = charaInfos[0].friend_type;
    grid.SetPositionSetPairExist(PairId, currentGameX, currentGameY);
    PlayerManager::Instance()->AddPair(*this);

    // Needs PairId and charaInfos from above. The skill button comes after it, because its icon
    // and cost are read from the front character.
    CreateCharas(setUp.sortOrder);
    SetSkillButton();
    if (setUp.isRespawn)
        Fsm.ChangeState(std::make_shared<PlayerPairRespawnState>());
    else
        Fsm.ChangeState(std::make_shared<PlayerPairReadyState>());
    // Waits until the characters and their passive skills exist. A pair that comes back starts
    // with full HP as well.
    currentHp = MaxHp();
    MoveSearcheArea->Init(*this);
    MoveSearcheAreaFront->Init(*this);
    view = &PlayerViews::MakePair(*this);
    view->SetUp(*this);
}

// Each step appends to the front character's passive skills, so they stand in a fixed order: those
// of the card, then the party's for pair 0, the friend's and the accessories'.
void PlayerPair::CreateCharas(int sortOrder) {
    const PlayerCharaInfo& front = charaInfos[0];
    const bool isAlone = charaInfos.size() < 2;
    charaFront = &PlayerCreator::CreatePlayerChara(front, sortOrder, true);
    Adopt(*charaFront, isAlone ? IPlayerPairView::frontSoloPos : IPlayerPairView::frontPos);
    if (PairId == 0)
        GiveLeaderSkills(*charaFront, front);
    GiveFriendSkill(*charaFront, front);
    GiveAccessorySkills(*charaFront, front);
    if (!isAlone) {
        charaBack = &PlayerCreator::CreatePlayerChara(charaInfos[1], sortOrder + 1, false);
        Adopt(*charaBack, IPlayerPairView::backPos);
    }
    // Done when both characters know their pair and the front one has all its skills.
    for (const auto& chara : Charas()) {
        chara->InitSkillSearcheArea();
        chara->ChangeSercheArea();
    }
}

void PlayerPair::Adopt(PlayerChara& chara, engine::Vec2 place) {
    chara.node->SetParent(node, false);
    // The place is an offset within the pair, so it is set once the pair is the parent.
    chara.node->SetPosition(place);
    chara.Pair = this;
}

void PlayerPair::SetMoveMagicCircle(IMoveTargetView& marker, ICharaFocusView& focus) {
    targetMagicCircle = &marker;
    FocusMsg = &focus;
}

void PlayerPair::Destroy() {
    // Succeeds once for each registered pair, so a repeated call does nothing and the parts below
    // are not destroyed twice.
    if (!PlayerManager::Instance()->RemovePair(*this))
        return;
    BattleGridManager::Instance()->DeletePairPos(PairId);
    for (const auto& chara : Charas()) {
        chara->HideAttackArea();
        chara->Destroy();
    }
    // A pair that goes before SetMoveMagicCircle was called has no marker yet.
    if (targetMagicCircle)
        engine::Destroy(&PlayerViews::NodeOf(*targetMagicCircle));
    engine::Destroy(node);
}

// --- What it is

std::vector<engine::Ref<PlayerChara>> PlayerPair::Charas() const {
    // The front character comes first, so it is also the first to be told and asked wherever the
    // pair walks through this list.
    std::vector<engine::Ref<PlayerChara>> charas;
    if (charaFront)
        charas.push_back(charaFront);
    if (charaBack)
        charas.push_back(charaBack);
    return charas;
}

bool PlayerPair::IsDead() const {
    // Too little HP is enough, even before the dead state is entered. Once the pair is locked in
    // that state it stays dead, even if its HP should rise again.
    return currentHp < 1 || (Fsm.IsChangeLock() && Fsm.IsIn<PlayerPairDeadState>());
}

float PlayerPair::MoveSpeed() const {
    return charaFront->CalMoovSpeed();
}

float PlayerPair::Footing() const {
    const float front = charaFront ? charaFront->CalFooting() : 0;
    const float back = charaBack ? charaBack->CalFooting() : 0;
    // The back character adds half of its value: 100 in front and 60 behind make 130.
    return front + back / 2;
}

bool PlayerPair::Has(AilmentType ailment) const {
    return StatusMgr->IsAilStatusExist(ailment);
}

SkillParts PlayerPair::PartsAgainst(AilmentType ailment, BattleMain::AttributeType attribute) const {
    SkillParts parts = StatusMgr->GetAilmentStatusSkillPartInfo(ailment);
    // Erases from a list of its own, so the parts stay in the status manager.
    std::erase_if(parts, [&](const auto& part) { return !part->MatchesAttribute(attribute); });
    return parts;
}

void PlayerPair::ShowTeamSwitchIcon(bool shown) {
    view->ShowTeamSwitchIcon(shown);
}

// --- Each frame

void PlayerPair::GameUpdate() {
    // The lower a pair stands, the higher its order: y = 0 gives 20400, y = 1.5 gives 18900 and y
    // = -1 gives 21400.
    view->SetStatusOrder(StatusOrderAtZero - N7::Data::ToInt(std::floor(Position().y * 1000)));
    UpdateActiveSkillCoolTime();
    charaFront->view->ShowActiveSkillEnableEffect(!IsDead() && charaFront->EnableActiveSkill());
    Fsm.UpdateState();
    if (IsAlive())
        CheckDeath();
}

bool PlayerPair::HandleMessage(const BattleObjectTelegram& telegram) {
    return Fsm.HandleMessage(telegram);
}

void PlayerPair::TellCharas(TelegramType type, const ExtraMessage& extra) {
    for (const auto& chara : Charas())
        MessageDispatcher::SendMessage(this, chara, type, extra);
}

// A skill that is under way may still save it.
void PlayerPair::CheckDeath() {
    // Nothing is decided while the special attack's cut-in shows; a later call looks at the HP
    // again.
    if (currentHp > 0 || Fsm.IsChangeLock() || charaFront->Fsm.IsIn<PlayerCharaUseActiveSkillState>())
        return;
    engine::LogDebug("this.CharaFront.AbilityChecking:" + std::to_string(charaFront->AbilityChecking));
    // The same holds while either character is still working through its passive skills.
    if (charaFront->AbilityChecking || (charaBack && charaBack->AbilityChecking))
        return;
    // The lock keeps later changes of state out, and makes the check above return early from now
    // on.
    Fsm.ChangeState(std::make_shared<PlayerPairDeadState>(), true);
}

// --- Passive skills

void PlayerPair::PairAbilityCheck(PassiveTrigerType trigger, float checkValue) {
    for (const auto& chara : Charas())
        chara->AbilityCheck(trigger, checkValue);

    // The other pairs are asked at most once in an instant, and once more after it: one blow may strike all.
    auto& battle = *BattleMainSceneController::GameController();
    // When one blow strikes three pairs at 12, the first call sets the time to 12 and asks the
    // others. The second and third find 12 >= 12 and only note that another round is owed.
    if (battle.LastAllHpCheckTime >= GameTime::BattleTime()) {
        battle.OwesAllHpCheck |= IsHpTrigger(trigger);
        return;
    }
    // Set for other triggers too, so an HP trigger that follows in the same instant is owed and
    // not answered at once.
    battle.LastAllHpCheckTime = GameTime::BattleTime();
    if (!IsHpTrigger(trigger))
        return;
    // This pair's characters were asked above with the trigger itself; the others hear only of the
    // party-wide one.
    for (const auto& chara : PlayerManager::Instance()->AllCharas())
        if (chara->Pair != this)
            chara->AbilityCheck(PassiveTrigerType::ALL_HP_PAR_ONECE, checkValue);
}

void PlayerPair::PairAbilityHpDisable() {
    for (const auto& chara : Charas())
        chara->AbilityHpPerDisable();
}

// --- The special attack

void PlayerPair::AddSkillPoint(float diff) {
    BattleUtil::AddSkillPoint(this, diff);
}

void PlayerPair::AddSkillPointAndAnime(float diff) {
    // The points are added when the view calls back, not now. A Ref is captured in place of this,
    // since the pair may be gone by then.
    view->ViewDropExpPoint(
        diff, [pair = engine::Ref<PlayerPair>(this), diff] { BattleUtil::AddSkillPoint(pair.get(), diff); });
}

void PlayerPair::SetSkillButton() {
    // Without a special attack the button is left as it is.
    if (!charaFront->activeSkill) {
        engine::LogWarning("chara.activeSkill or info is null");
        return;
    }
    Buttons().Setup(PairId, IconOf(*charaFront), charaFront->cardId, AttributeType,
                    charaFront->activeSkill->info->cost, charaFront->deckOrder);
    Buttons().OnIdel(PairId);
}

void PlayerPair::ShowSkillReadiness() {
    const auto& skill = charaFront->activeSkill;
    // Points equal to the cost are enough. The cool time is not looked at, so the caller must know
    // that it is over.
    if (skill && skill->info->cost <= BattleMainSceneController::GameController()->SkillPoint())
        Buttons().OnReady(PairId);
    else
        Buttons().OnIdel(PairId);
}

void PlayerPair::UpdateActiveSkillCoolTime() {
    const float now = GameTime::BattleTime();
    // Stores the present time and takes the former one, which gives the battle time since the last
    // call. This must stay above the early return, or the time spent without a cool time would
    // later be added to one that is stopped.
    const float passed = now - std::exchange(lastGameTime, now);
    float& end = charaFront->ActiveSkillCoolEndTime;
    // The button of a fallen pair counts down to its revival.
    if (end <= 0 || charaFront->IsDead())
        return;

    const bool isStopped = Has(AilmentType::STOP_ACTIVE_SKILL);
    const float coolTime = charaFront->activeSkill->info->coolTime;
    if (end > now) {
        // Moves the end along with the clock, so the rest stays the same. With an end of 20, a
        // step from 14.9 to 15 makes it 20.1, and 5.1 are left as before.
        if (isStopped)
            end += passed;
        Buttons().UpdateCoolTimeInfo(PairId, end - now, coolTime);
    } else if (isStopped) {
        // The cool time is over but the attack is still blocked, so the button shows a small rest.
        // The end is left alone, and the branch below runs once the block is gone.
        Buttons().UpdateCoolTimeInfo(PairId, CoolTimeShownWhileStopped, coolTime);
    } else {
        ShowSkillReadiness();
        // Marks that no cool time is running, so the next calls return early and don't set the
        // button again.
        end = -1;
    }
}

}  // namespace Battle
