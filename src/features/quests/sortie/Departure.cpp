/*
 * Takes the player from the last question to the battle scene and tidies up on the way back.
 * AskToAttack puts the question and, on a yes, Attack records the sortie, drops the data of a
 * battle left open and goes either to the opening story or straight to ChangeToBattle. That one
 * updates the store and the header, then lets BattleTransition play the curtain and load the
 * scene. The two questions about an unfinished battle only ask, and leave the rest to the
 * callbacks they are given.
 */
#include "features/quests/sortie/Departure.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SoundUtil.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/motion/Animator.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryReading.h"
#include "features/quests/sortie/GetEventBonusEffectsDialog.h"
#include "features/quests/sortie/SortieParts.h"
#include "scenario/player/StoriesForLater.h"
#include "screens/BackKeyLock.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/figures/EffectCreator.h"

using namespace N7::Data;
using N7::Deck::GetEventBonusEffectsDialog;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Utils::TextData;

namespace N7::Sortie {
namespace {

constexpr int MusicFadeMilliseconds = 400;
constexpr const char* BattleCurtain = "Effects/Prefabs/Edit_Screen_Transition_001";
constexpr const char* CanBeginAnew =
    "途中で終わったバトルがあります。\nスタミナを使わずに、最初から挑戦できます。";

void Attack(bool scenarioSkip) {
    // Comes before SetOut, which saves the cache; set later, the deck would miss that save.
    UserManager::Cache().LastBattleDeck = DataStore::TheBattleData().deckId;
    Departure::SetOut(scenarioSkip);
    SceneTransfer::PopLast();
    // The player has agreed that a battle which is still open counts as given up.
    Battle::BattleContinueController::RemoveContinueData();
    // A stage without an opening counts the same as one with an empty id.
    const std::string opening = DataStore::TheBattleData().quest.MasterData()->scenario_id_a.value_or("");
    if (opening.empty() || scenarioSkip)
        Departure::ChangeToBattle();
    else
        Story::StoryReading::LoadADVScene(opening, ScenePathList::BattlePrepare);
}

// The question may be a text id, such as Stage_Overwrite_Msg, or finished text, such as
// CanBeginAnew.
Modal ConfirmSortie(const std::string& question) {
    return Confirm("Stage_Confirm_Title", question, "Stage_Go_Battle", "Cancel");
}

// The callbacks are moved into the dialog, because the answer comes after this function has
// returned.
void AskAboutLastBattle(const std::string& question, Departure::Action sucess, Departure::Action cancel) {
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = true;
    ConfirmSortie(question)
        ->OnSuccess([sucess = std::move(sucess)](ModalComponents&) { sucess(); })
        ->OnCancel(std::move(cancel));
}

// The lambda keeps its own copy of the effects and does not depend on the caller's.
Modal ConfirmEventSortie(const GetEventBonusEffectsDialog::Effects& effects) {
    const auto fill = [effects](GetEventBonusEffectsDialog& panel) {
        panel.SetData(effects, DataStore::TheBattleData().deckId);
    };
    return Dialog<GetEventBonusEffectsDialog>(ModalCreatorTemplatesName::GetEventBonusEffectsDialog, fill);
}

}  // namespace

// Records where the player stands before anything of the battle starts, so the place is saved even
// if the game is closed during it.
void Departure::SetOut(bool skipsStories) {
    SortieRecord::SetOut(skipsStories);
    // Copied after SortieRecord::SetOut has run, so that it takes the position as that call leaves
    // it.
    QuestSession::Get().parentCache = SortieRecord::Get().position;
    const BattleData& chosen = DataStore::TheBattleData();
    const auto stage = chosen.quest.MasterData();
    UserManager::Cache().UpdatePosition(chosen.stage.master_id, stage->difficulty, chosen.chapter.master_id,
                                        chosen.quest.master_id);
    UserManager::SaveCache();
    // The stories of a finished quest are not put aside again.
    if (chosen.quest.finish)
        return;
    // He may skip them, or close the game before the second one.
    for (const auto& story : {stage->scenario_id_a, stage->scenario_id_b})
        if (!OrEmpty(story).empty())
            StoriesForLater::Add(*story);
}

// Returns at once; the question and what follows run on as a routine of their own.
void Departure::OnReadyToAttack(bool scenarioSkip, Action cancel, bool beginsAnew) {
    RunOn(AskToAttack(scenarioSkip, std::move(cancel), beginsAnew));
}

// Exactly one thing follows the answer: Attack on a yes, or cancel on a no if one was given.
// beginsAnew changes only the plain question, not the event dialog.
engine::Routine Departure::AskToAttack(bool scenarioSkip, Action cancel, bool beginsAnew) {
    Modal question;
    if (IsSpecialEvent()) {
        GetEventBonusEffectsDialog::Effects effects;
        // The effects have to be there before the dialog is made, since it is filled from them.
        co_await GetEventBonusEffectsDialog::Load(effects);
        question = ConfirmEventSortie(effects);
    } else {
        const std::string ask = TextData::Get(TextData::IDs::Stage_Party_Msg).text;
        // When beginning anew, the notice about the unfinished battle stands above the usual
        // question.
        question = ConfirmSortie(beginsAnew ? Format("{0}\n{1}", CanBeginAnew, ask) : ask);
    }
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = true;
    // Set before the wait, so the preparation page refuses a change of supporter or formation
    // while the question is open.
    QuestSession::Get().AttackingFlag = true;
    if (co_await question)
        Attack(scenarioSkip);
    else if (cancel)
        cancel();
}

void Departure::OnReadyToOverwrite(Action sucess, Action cancel) {
    AskAboutLastBattle("Stage_Overwrite_Msg", std::move(sucess), std::move(cancel));
}

void Departure::OnReadyToBeginAnew(Action sucess, Action cancel) {
    AskAboutLastBattle(CanBeginAnew, std::move(sucess), std::move(cancel));
}

void Departure::ChangeToBattle() {
    DataStore::UpdateWithBattleResult();  // of the one before, when this is a rematch
    if (HeaderManager* header = HeaderManager::Instance())
        header->ChangeToBattle(true);
    RunOn(BattleTransition());
}

engine::Routine Departure::BattleTransition() {
    // Lives as long as the routine, so the back key stays locked through the curtain and the whole
    // change of scene.
    const Utils::BackKeyLock locked;
    Sound::Conductor::StopBGM(MusicFadeMilliseconds);
    const engine::Ref<engine::Animator> curtain =
        EffectCreator::Create(BattleCurtain)->Get<engine::Animator>();
    // A curtain that is missing or already gone counts as over; otherwise the wait would never
    // end.
    co_await engine::Until([&] { return !curtain || curtain->IsOver(); });
    SceneTransfer::LoadSceneSingle(ScenePathList::BattlePrepare, {}, {}, false);
    // Keeps the routine, and with it the lock, alive until the transfer is done.
    co_await engine::Until([] { return !SceneTransfer::SceneIsTransferring(); });
}

// The result enters the store before the known items are updated.
void Departure::OnReturnFromBattle() {
    Sound::SoundUtil::PlayHomeBGM();
    DataStore::UpdateWithBattleResult();
    Utils::DataUtil::UpdateKnownItems();
}

}  // namespace N7::Sortie
