/*
 * Turns a won battle into a request, sends it until a usable answer comes, then books the answer
 * and opens the result screen. Enter fills victory and prevRequest once, and ProcessTransaction
 * sends that request with callbacks for an answer, an error and a busy server. Each failure that
 * may be repeated leads through a dialog and Retry back to ProcessTransaction. OnAnswer stores the
 * outcome for the result screen. A tutorial battle leaves at the start of Enter and sends nothing
 * from here.
 */
#include "battle/flow/GameControllerResultState.h"

#include <algorithm>

#include "app/device/AdSdkManager.h"
#include "app/device/Platform.h"
#include "app/touch/TouchEffect.h"
#include "battle/flow/BattleErrorDialogs.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattleLogController.h"
#include "battle/session/BattlePrepareController.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using namespace N7::Entities;
using N7::Tutorial::TutorialRootController;

namespace Battle {
namespace {

using Cards = std::vector<engine::Shared<BattleCardData>>;

void ShowTouchEffect() {
    if (N7::TouchEffect::Initialized())
        N7::TouchEffect::Instance()->isActive = true;
}

// The tutorial's way out: it drops the continue record and the sortie itself, as no answer will
// come to do so.
void AdvanceTutorial() {
    BattleContinueController::RemoveContinueData();
    ShowTouchEffect();
    SortieRecord::Forget();
    TutorialRootController::Instance()->ProcessUpdateState(N7::Tutorial::TutorialState::Battle1_Result);
    TutorialRootController::Instance()->MoveTo();
}

// The player's own cards, the one with most experience first; equal ones in the deck's order.
Cards Ranking(const Cards& deck, const GameControllerGlobalState& battle) {
    Cards own;
    std::ranges::copy_if(deck, std::back_inserter(own),
                         [](const auto& card) { return card->friend_type == FriendType::OWNER; });
    // With experience 30, 50 and 50 the order becomes second, third, first. Each card compared
    // needs an entry in GetExpCounts, or at() throws.
    std::stable_sort(own.begin(), own.end(), [&](const auto& a, const auto& b) {
        return battle.GetExpCounts.at(a->id) > battle.GetExpCounts.at(b->id);
    });
    return own;
}

// Without any card of the player's own, the first of the deck is chosen, so the deck must not be
// empty. The result refers to a card that the lists own and is valid only as long as they keep it.
const BattleCardData& CalcMVPPair(const Cards& deck, const Cards& ranking) {
    return ranking.empty() ? *deck.front() : *ranking.front();
}

int32_t CharaId(const CardBaseInfo& card) {
    return static_cast<int32_t>(card.character_type);
}

// Gives 0 when the master data has no such card.
int64_t ImageId(const CardBaseInfo& card) {
    const auto row = BattleUtil::FindCard(card.master_id);
    return row ? row->image_id : 0;
}

// The best card comes in as mvp, so ranking is read from index 1 on. Places nobody fills keep
// their defaults: with two own cards the second place is set and the third isn't.
void NameHeroes(BattleVictory& victory, const BattleCardData& mvp, const Cards& ranking) {
    victory.mvpMasterCardId = mvp.base_info.master_id;
    victory.mvpCharaId = CharaId(mvp.base_info);
    victory.mvpCharaImageId = ImageId(mvp.base_info);
    if (mvp.supporter && mvp.supporter->base_info) {
        victory.mvpPairCharaId = CharaId(*mvp.supporter->base_info);
        victory.mvpPairCharaImageId = ImageId(*mvp.supporter->base_info);
    }
    if (ranking.size() > 1) {
        victory.secondCharaId = CharaId(ranking[1]->base_info);
        victory.secondCharaImageId = ImageId(ranking[1]->base_info);
    }
    if (ranking.size() > 2) {
        victory.thirdCharaId = CharaId(ranking[2]->base_info);
        victory.thirdCharaImageId = ImageId(ranking[2]->base_info);
    }

    // The fourth place goes to the first friend or guest in the deck's order, whom Ranking has
    // left out. Experience plays no part here.
    const auto visitor = std::ranges::find_if(victory.deck.cards, [](const auto& card) {
        return card->friend_type == FriendType::FRIEND || card->friend_type == FriendType::GUEST;
    });
    if (visitor != victory.deck.cards.end()) {
        victory.fourthCharaId = CharaId((*visitor)->base_info);
        victory.fourthCharaImageId = ImageId((*visitor)->base_info);
    }
}

// Who waits for revival keeps the level at which she fell.
engine::OrderedMap<int64_t, int32_t> MakeBattleResultCardData(const BattleMainSceneController& controller) {
    engine::OrderedMap<int64_t, int32_t> ranks;
    for (const RebornPlayerPair& waiting : controller.GlobalState->rebornPairs)
        if (waiting.IsOwner())
            ranks[waiting.id] = waiting.battleLevel;
    // Runs after the waiting pairs, so a pair found in both lists ends up with its level on the
    // field: 3 while waiting and 4 on the field gives 4.
    for (const auto& pair : controller.playerManager->AllPairs())
        if (pair->IsOwner())
            ranks[pair->id] = pair->BattleLevel;
    return ranks;
}

BattleResultData Report(const BattleVictory& victory, int64_t mvpId,
                        const GameControllerGlobalState& battle) {
    BattleResultData report{.finished_score_scenario = victory.bonus_score_scenario,
                            .finished_score_speed = victory.bonus_score_speed,
                            .finished_score_no_injury = victory.bonus_score_no_injury,
                            .mvp_deck_card_id = mvpId};
    auto& destroyed = report.destroyed_wave_timeline_ids;
    // An entry that came round again in the loop may have been destroyed more than once; each id
    // is reported once, in the order of its first fall: a, b, a becomes a, b.
    for (const std::string& id : battle.DestroyedEnemyIds)
        if (std::ranges::find(destroyed, id) == destroyed.end())
            destroyed.push_back(id);
    for (const auto& [id, rank] : victory.battleRankInfo)
        report.deck_cards.push_back({id, rank});
    return report;
}

void SendSocialAchivement(const EpisodeData& episode) {
    // Reports only for a finished episode and a signed-in player; an episode without an
    // achievement id is passed over below.
    if (!episode.finish || !Platform::Current().IsSignedInToGames())
        return;
    const auto row = MasterDataStore::GetEpisodeData(episode.master_id, false);
    if (row && !row->googleplay_achievement_id.value_or("").empty())
        Platform::Current().ReportAchievement(*row->googleplay_achievement_id, 100);
}

// Given to the scene loader as its callback, it brings the touch effect back and makes the loaded
// scene the active one.
void ShowResultEnd(engine::Scene* scene) {
    ShowTouchEffect();
    engine::Scenes::SetActive(scene);
}

}  // namespace

// The record of a paid continue stays until the server knows of the victory: without it, the battle goes on.
void GameControllerResultState::Enter(BattleMainSceneController& controller) {
    // Comes before battleLog() is read into the request further down.
    BattleLogController::CreatePairLog();
    if (TutorialRootController::Tutee())
        return AdvanceTutorial();

    ctrl = &controller;
    controller.ShowLoading();
    if (const PlayerPair* leader = controller.playerManager->GetLeaderPair())
        BattleUtil::PlayVoice(leader->charaFront->Voice("clear"), true);

    const GameControllerGlobalState& battle = *controller.GlobalState;
    victory.bonus_score_scenario = true;
    // The time must be under the limit; meeting it exactly earns no bonus.
    victory.bonus_score_speed =
        controller.battleInfo.score_speed_expedition_second > GameTime::BattleWaveTime();
    victory.bonus_score_no_injury = battle.NoInjury;
    victory.battleRankInfo = MakeBattleResultCardData(controller);
    victory.deck = BattlePrepareController::quest()->deck;
    // The deck has to be in victory by now: the ranking and the mvp are taken from its cards.
    const Cards ranking = Ranking(victory.deck.cards, battle);
    const BattleCardData& mvp = CalcMVPPair(victory.deck.cards, ranking);
    NameHeroes(victory, mvp, ranking);

    const BattleData& sortie = DataStore::TheBattleData();
    // Built once, after the bonuses and ranks are in victory, because Report copies them from
    // there. Later attempts send this request unchanged.
    prevRequest = {.quest_id = sortie.quest.master_id,
                   .transaction_id = sortie.transactionId,
                   .battle_result = Report(victory, mvp.id, battle),
                   .battle_log = BattlePrepareController::battleLog()};
    ProcessTransaction();
}

void GameControllerResultState::ProcessTransaction() {
    // The callbacks hold a bare this and are therefore bound to the life of the controller.
    const auto answered = WhenAlive(ctrl.get(), [this](const QuestResult& answer) { OnAnswer(answer); });
    const auto failed = WhenAlive(ctrl.get(), [this](const APIClient::ErrorInfo& error) { OnError(error); });
    const auto late = WhenAlive(ctrl.get(), [this](const APIClient::Retry&) {
        BattleErrorDialogs::ConfirmRetryNetwork(
            "ただいまサーバーが混み合ってます。\n時間をおいて再度接続してください。", Retry());
    });
    // SortieRecord picks the type Calls, and with it the API that takes the result; the request
    // and the callbacks are the same for each.
    SortieRecord::WithCalls(
        [&]<class Calls>(Calls) { Calls::Result::Put(prevRequest, answered, failed, late); });
}

// Sends nothing by itself: it returns the action that a dialog runs when the player agrees.
std::function<void()> GameControllerResultState::Retry() {
    return WhenAlive(ctrl.get(), [this] { ProcessTransaction(); });
}

void GameControllerResultState::OnError(const APIClient::ErrorInfo& error) {
    // A battle the server holds to be over can't be reported again, so its continue record goes.
    // Any other error keeps the record and offers a retry.
    if (!BattleMainSceneController::IsAlreadyEnded(error.errorCode))
        return BattleErrorDialogs::ConfirmRetryNetwork(error, Retry());
    BattleContinueController::RemoveContinueData();
    BattleErrorDialogs::AlreadyEnded();
}

void GameControllerResultState::OnAnswer(const QuestResult& answer) {
    // An answer without a stage or a battle result is treated like a failure, with the continue
    // record still in place.
    if (answer.stage.master_id == 0 || !answer.battle_result)
        return BattleErrorDialogs::ConfirmRetryNetwork("エラーが発生しました。", Retry());
    BattleContinueController::RemoveContinueData();

    SortieRecord::Win(
        {answer.chapter, answer.episode, answer.stage, answer.battle_result->got_free_rare_gacha_right});
    DataStore::AddStack(answer.battle_result);
    if (!SortieRecord::Get().IsEvent())
        SendSocialAchivement(answer.episode);
    ctrl->HideLoading();

    // Must be set before the next line, which hands a copy of victory to the result screen.
    victory.result = answer.battle_result;
    BattlePrepareController::victory() = engine::MakeShared<BattleVictory>(victory);
    // Lets the result screen be loaded once, even if a further answer arrives.
    if (!std::exchange(showedResultView, true))
        ShowResult(answer);
}

void GameControllerResultState::ShowResult(const QuestResult& answer) {
    // A rise from level 4 to 5 reports 5; an unchanged level or a missing user reports nothing.
    if (const auto& user = answer.battle_result->user; user && user->before_level < user->level)
        N7::AdSdkManager::SendLevelAchieved(user->level);
    N7::AdSdkManager::SendQuestProgress(answer.chapter.master_id, answer.episode.master_id);

    // Stays empty for an event, so ShowResultEnd isn't run after the load.
    N7::Scene::SceneTransfer::Callback loaded;
    if (!SortieRecord::Get().IsEvent())
        loaded = ShowResultEnd;
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::BattleResultWin, loaded, {}, false);
}

}  // namespace Battle
