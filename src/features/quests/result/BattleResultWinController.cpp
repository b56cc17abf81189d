/*
 * Leads the player from a won battle through its results and out again. OnStart copies the victory
 * into resultParam first, since the cut-scene and the panels are set up from it. From there OnNext
 * is the hub: the end of the cut-scene, of a panel or of the card combining calls it, and the
 * shared state tells which part follows. The question of a rematch can break in between, so it
 * remembers the state that it interrupted. A rematch and the way out share isMove, and the first
 * to set it wins.
 */
#include "features/quests/result/BattleResultWinController.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/views/units/CharaFigure.h"
#include "battle/views/widgets/DamageCounter.h"
#include "data/api/Ask.h"
#include "data/api/Friends.h"
#include "data/api/PlayerLists.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/quests/dialogs/WeekdayStamina.h"
#include "features/quests/result/BattleTerminatorSceneCtlr.h"
#include "features/quests/result/CombinedCards.h"
#include "features/quests/sortie/SortieParts.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"

using namespace N7::Data;
using namespace N7::Entities;
using namespace N7::Scene;
using namespace N7::Sound;
using N7::Sortie::ChosenStage;
using N7::Utils::BackKeyManager;

namespace Battle::BattleResult {

COMPONENT(BattleResultWinController)

// The bar tells what the player has now. Its way back and the footer's doors stay away: they would lead past
// the terminator.
void BattleResultWinController::OnLoaded(const std::any& data) {
    BattleResultController::OnLoaded(data);
    // The back key is held for as long as this optional is filled: OfferFriend empties it, and
    // OnFriendRequestCancel fills it again.
    backKeyLock.emplace();
    const engine::Ref<HeaderManager> header = HeaderManager::Instance();
    if (!header)
        return;
    header->ChangeToBattle(false);
    header->SetActive(true);
    SceneTransfer::OnLoadComplete().Subscribe(this, [header] { header->ChangeHeaderUIImmidiatory(true); });
    if (FooterManager* footer = FooterManager::Instance())
        footer->SetActive(false);
}

void BattleResultWinController::OnStart() {
    const auto victory = BattlePrepareController::victory();
    // Without a victory there is nothing to fill the panels with. The player goes home through the
    // static MoveScene, without a visit to the terminator's own scene.
    if (!victory || !victory->result) {
        engine::LogWarning("quest data is null");
        return BattleTerminatorSceneCtlr::MoveScene(ScenePathList::Home, {});
    }
    resultParam = {*victory};
    resultParam.ParseResaltParam(*victory->result, victory->deck);
    ShowDialogsAboveBattle();
    // The battle's speed must not carry over into this screen.
    engine::Time::scale = 1;
    SoundUtil::AddDlSystemVoiceCueSheet();
    ChangeBGSprite();
    ShowBGAnimation();
    ShowResultAnimation();
    SetupResultPanels();
    SetupRematch();
    ReadDroppedCards();
    Start(ReadEnhancementItems());
}

void BattleResultWinController::ChangeBGSprite() {
    const auto stage = ChosenStage().MasterData();
    bg->sprite =
        BattleUtil::GetBGSprite(Format("btl_bg_{0}", stage ? stage->battle_background.value_or("") : ""));
}

void BattleResultWinController::ShowBGAnimation() {
    // The header and the safe area go back to their usual look once the picture has faded in, not
    // before.
    FadeTo(bg, 1, ShowBGTtime).OnComplete(RestoreSurroundings);
}

BattleWinAnimationParameter BattleResultWinController::MakeResultAnimeParameter() const {
    // The order is the contract with the cut-scene: places 0 to 3 are the first to the fourth
    // card, place 4 is the first one's partner. The images travel in other groups, and the
    // cut-scene lines them up with the places again.
    const BattleVictory& won = resultParam;
    return {{won.mvpCharaId, won.secondCharaId, won.thirdCharaId, won.fourthCharaId, won.mvpPairCharaId},
            won.mvpCharaImageId,
            won.mvpPairCharaImageId,
            {won.secondCharaImageId, won.thirdCharaImageId, won.fourthCharaImageId}};
}

void BattleResultWinController::ShowResultAnimation() {
    auto& cutscene = *resultAnimator->node->Get<BattleWinAnimationController>();
    // Callback and parameters are set before SetActive, because the cut-scene's OnStart reads the
    // parameters. WhenAlive drops the call if this screen is gone by then.
    cutscene.NextPageCallback = WhenAlive(this, [this] { OnAnimationFinish(); });
    cutscene.Setup(MakeResultAnimeParameter());
    cutscene.node->SetActive(true);

    BattleUtil::SetSoundPlay(true);
    BattleUtil::PlaySound(SEList::battle_jingle_win);
    // The jingle gets 3.8 seconds to itself before the music sets in.
    engine::Timer(3.8).Subscribe(this, [] { BattleUtil::PlayBgm(SEList::battle_bgm_win, 0); });
}

void BattleResultWinController::SetupResultPanels() {
    // Both panels report their end through the same function and do not say which they are; OnNext
    // knows it from the state.
    teamResultCtr->onFinish = itemResultCtr->onFinish = [this] { OnNext(); };
    teamResultCtr->Setup(resultParam.teamInfo);
    itemResultCtr->Setup(resultParam.itemInfo);
    // An empty team has no front(), so the speaker is then left as it was.
    if (!resultParam.teamInfo.empty())
        itemResultCtr->rankupSpeaker = resultParam.teamInfo.front().main->charaId;
    rankupResultCtr->Setup(resultParam.rankupInfo);
    // Someone who is a friend already needs no offer: with friendInfo emptied, OfferFriend returns
    // at once and the walk ends there.
    if (resultParam.friendInfo && resultParam.friendInfo->isFriend)
        resultParam.friendInfo.reset();
    if (resultParam.friendInfo)
        friendResultCtr->Setup(*resultParam.friendInfo);
}

// The cache still holds the cards as they were before their duplicates melted into them.
void BattleResultWinController::ReadDroppedCards() {
    // A drop that has no owned form in the cache is left out. Two drops of one card put it in
    // twice, and ReadCombinedCards folds them into one by the card's id. The vector goes over by
    // value, so the routine can outlive this call.
    std::vector<engine::Shared<CardData>> before;
    for (const auto& item : resultParam.itemInfo.items)
        if (item.itemCategory == ItemCategory::Card)
            if (const auto card = OwnedFormOf(item.itemId))
                before.push_back(card);
    if (!before.empty())
        Start(ReadCombinedCards(before));
}

// OnStart starts this and does not wait for it, so a slow answer holds up no panel.
engine::Routine BattleResultWinController::ReadEnhancementItems() {
    co_await Renew(PlayerList::EnhancementItems);
}

// --- From panel to panel

void BattleResultWinController::OnAnimationFinish() {
    // The flag lets the first report through, so a second one cannot push the state a step too
    // far.
    if (!std::exchange(waitAnimation, false))
        return;
    DamageCounter::Cleanup();
    OnNext();
}

void BattleResultWinController::ChangeBGSpriteToResult() {
    // The old picture can show through until bg2 is opaque, so it is let go when the fade is over.
    FadeTo(bg2, 1, ChangeBGTime).OnComplete([this] { bg->sprite = {}; });
}

std::function<void()> BattleResultWinController::RemovePair(engine::Ref<CharaFigure> figure) {
    // The figure may be gone by the time the function runs, so the check sits inside it.
    return [figure] {
        if (!figure)
            return;
        figure->mainAnimator->SetEnabled(false);
        figure->charaSprite->sprite = {};
    };
}

void BattleResultWinController::OnNext() {
    // The state drops to End first, and a case with a successor sets it anew before it plays
    // anything, so a panel that ended at once would find the right state. With a friend to offer,
    // the walk is Init, TeamResult, ItemResult, AutoCombineResult, FriendResult, End; without one
    // it rests at End after the combining, where further calls do nothing.
    switch (std::exchange(state, State::End)) {
        case State::Init:
            state = State::TeamResult;
            ChangeBGSpriteToResult();
            return teamResultCtr->Play();
        case State::TeamResult:
            state = State::ItemResult;
            teamResultCtr->End();
            return itemResultCtr->Play();
        case State::ItemResult:
            state = State::AutoCombineResult;
            itemResultCtr->End();
            return CardAutoCombineController::Appear(WhenAlive(this, [this] { OnNext(); }));
        case State::AutoCombineResult:
            return OfferFriend();
        // Reached when SendFriendRequest is through: the panel closes the same way as on a
        // refusal.
        case State::FriendResult:
            return OnFriendRequestCancel();
        case State::RematchResult:  // an open question stays open, and the way out shows below it
            // Say the question came up during ItemResult and the item panel ends now. The step is
            // noted in isNextDue, and OnRematchCancel later goes from ItemResult on to the
            // combining.
            state = State::RematchResult;
            isNextDue = true;
            return itemResultCtr->End();
        default:
            return;
    }
}

void BattleResultWinController::OfferFriend() {
    if (!resultParam.friendInfo)
        return;
    state = State::FriendResult;
    friendResultCtr->Play();
    // While the offer is open the back key works again, and it means a refusal.
    backKeyLock.reset();
    BackKeyManager::Instance()->AddBackProcess(
        friendResultCtr->node, [] { return true; }, [this] { OnFriendRequestCancel(); });
}

engine::Routine BattleResultWinController::SendFriendRequest() {
    // Relies on a filled friendInfo, which OfferFriend has checked before it played the panel.
    const SendFellowRequestEntity::Request request{resultParam.friendInfo->userId};
    co_await AskPost<SendFellowRequestEntity>(request);
    OnNext();
}

void BattleResultWinController::OnFriendRequestCancel() {
    backKeyLock.emplace();
    friendResultCtr->End();
}

// --- The same stage again

void BattleResultWinController::SetupRematch() {
    const auto chapter = N7::Sortie::ChosenChapter();
    if (!chapter)
        return rematchPrice->text.clear();
    auto& player = UserManager::IData();
    isUseQuestStamina = N7::Sortie::IsDailyDungeon();
    const bool isFree = ConstsSettings::CheckBeginnerCampaign(*player.IsLevelEffect, chapter.get(),
                                                              ChosenStage().MasterData().get());
    // The copy in words keeps the text with its places; the shown text loses them with the first
    // price written over it. Price and stock are read anew at each call, whatever value the
    // subscription brings. The price goes into useStamina because OnRematchConfirm compares
    // against it.
    const auto show = [this, isFree, words = rematchPrice->text](int64_t) {
        useStamina = isFree ? 0 : ChosenStage().StaminaUsage();
        rematchPrice->text = Format(words, isUseQuestStamina ? "曜日スタミナ" : "スタミナ", useStamina,
                                    StaminaAtHand(isUseQuestStamina));
    };
    player.CurrentStamina.Subscribe(this, show);
    player.WeekdayStamina.CurrentWeekdayStamina.Subscribe(this, show);
    engine::RealInterval(1).Subscribe(this, show);  // a campaign may end before he answers
}

void BattleResultWinController::OnRematchButton() {
    if (isMove)
        return;
    // When the items are full, a message comes first. One of its callbacks opens the shop, the
    // other goes on to the question.
    if (!DataStore::IsFullEnhancementItem())
        return ShowRematchDialog();
    ModalObject::PopupExtra(ModalCreatorTemplatesName::GenericMsgBoxCancel, "Stage_Alert_FullUdonTitle",
                            "Stage_Alert_FullUdonMessage", "Stage_Alert_FullUdonGo",
                            [](int) { HeaderUI::LoadShop(ScenePathList::BuyBoxCapacityOnly); },
                            WhenAlive(this, [this] { ShowRematchDialog(); }), true,
                            {"Stage_Alert_FullUdonExpand"})
        ->SetPreferedSize({1120, 420});
}

void BattleResultWinController::ShowRematchDialog() {
    // A second call while the question is open must not put RematchResult into interrupted, or
    // OnRematchCancel could not get back to the panel before it.
    if (state != State::RematchResult)
        interrupted = std::exchange(state, State::RematchResult);
    rematchResultCtr->Play();
}

// What the question has kept waiting, such as the offer of a friend, comes now.
void BattleResultWinController::OnRematchCancel() {
    rematchResultCtr->End();
    if (state != State::RematchResult)
        return;
    // The state has to be back before OnNext, which chooses what follows by it.
    state = interrupted;
    if (std::exchange(isNextDue, false))
        OnNext();
}

void BattleResultWinController::OnRematchConfirm() {
    if (isMove)
        return;
    // A stock equal to the price is enough: at a price of 15, 15 passes and 14 leads to a way to
    // refill. The question stays open and isMove stays false, so the player can confirm again
    // afterwards.
    if (StaminaAtHand(isUseQuestStamina) < useStamina) {
        if (isUseQuestStamina)
            Start(RefillWeekdayStamina());
        else if (const HeaderManager* header = HeaderManager::Instance())
            header->GetHeaderUI().OpenStaminaItem({}, true);
        return;
    }
    // From here on the rematch button, a second confirmation and OnBattleEnd do nothing.
    isMove = true;
    itemResultCtr->rematchButton->interactable = false;
    rematchResultCtr->End();
    SortieRecord::SetOutAgain();
    OnRetryBattle();
}

// --- Out

void BattleResultWinController::OnBattleEnd() {
    // Lets the first press through and turns away later ones, as well as one that follows a
    // confirmed rematch.
    if (!std::exchange(isMove, true))
        Start(OnBattleEndExec());
}

engine::Routine BattleResultWinController::OnBattleEndExec() {
    BattleUtil::PlaySound(SEList::battle_se_078);
    itemResultCtr->rematchButton->interactable = false;
    whiteInObject->SetActive(true);
    FinalizeBattleScene();
    // The white layer gets WhiteInTime on the screen before the scene is replaced.
    co_await engine::Seconds{WhiteInTime};

    // The answer of AfterVictory travels as the data of the load and arrives in the terminator's
    // OnLoaded.
    SceneTransfer::LoadSceneSingle(ScenePathList::BattleTerminator, {},
                                   BattleTerminatorSceneCtlr::AfterVictory(ScenePathList::Story_Sub), false);
}

}  // namespace Battle::BattleResult
