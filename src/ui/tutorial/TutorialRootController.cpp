/*
 * Keeps a player's progress through the tutorial, reports it to the server and picks the screen
 * for a step. ProcessGetState sets the progress and the tutee flag from the reply;
 * ProcessUpdateState moves currentState ahead and leaves the flag to the reply. Both settle the
 * flag in Take, which locks or frees the controls and tells listeners of a release. MoveTo turns a
 * state into a scene by GetScenePath and loads it.
 */
#include "ui/tutorial/TutorialRootController.h"

#include "app/device/AdSdkManager.h"
#include "assets/GameResourceVersion.h"
#include "assets/SoundUtil.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/api/ScreenServices.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialInput.h"

namespace N7::Tutorial {

using Scene::ScenePathList;
using Scene::SceneTransfer;
using Sound::SoundUtil;

namespace {

constexpr const char* OpeningStory = "ss001_m001_a";

// Runs during static initialisation and stores only the address of Tutee, so the singleton's flag
// is not read before somebody calls it.
[[maybe_unused]] const bool servesCalls = [] {
    Utils::ScreenServices::Current().isTutee = &TutorialRootController::Tutee;
    return true;
}();

}  // namespace

void TutorialRootController::ProcessGetState(Entity::Success onComplete, Entity::Failed errorCallback,
                                             Entity::Timeout timeoutCallback) {
    Entity::Get(
        [this, onComplete = std::move(onComplete)](Entity& reply) {
            isAdded = false;  // the title has dropped the banks
            currentState = startState = static_cast<TutorialState>(reply.progress);
            Take(reply.tutee &&
                 GetScenePath(currentState));  // behind the last step there is nothing to learn
            onComplete(reply);
        },
        std::move(errorCallback), std::move(timeoutCallback));
}

void TutorialRootController::ProcessUpdateState(TutorialState state, Entity::Success onComplete,
                                                Entity::Failed errorCallback,
                                                Entity::Timeout timeoutCallback) {
    if (!tutee)
        return;
    // The touches come back without waiting for the reply. The tutee flag is still true here, so
    // Give keeps the back key locked.
    if (state >= TutorialState::Stage)
        TutorialInput::Give();
    currentState = state;
    // Only the identity of this pointer counts, not its value. The reply's callback holds it, so
    // report expires once the request lets the callback go. If a second report is sent before the
    // first is answered, report no longer matches the first pointer, and that reply leaves the
    // tutee flag alone.
    const auto sent = std::make_shared<const bool>();
    report = sent;
    Entity::Put(
        Entity::Request{static_cast<int32_t>(state)},
        [this, sent, onComplete = std::move(onComplete)](Entity& reply) {
            if (report.lock() == sent)
                Take(reply.tutee);
            AdSdkManager::SendTutorialProgress(currentState);
            if (onComplete)
                onComplete(reply);
        },
        std::move(errorCallback), std::move(timeoutCallback));
}

void TutorialRootController::Take(bool isTutee) {
    // A release is the change from true to false. An unchanged flag, or one that becomes true,
    // only runs Setup.
    const bool isReleased = std::exchange(tutee, isTutee) && !isTutee;
    Setup(tutee);
    if (!isReleased)
        return;
    // The flag is already false, so Give does not lock the back key again that Setup has just
    // freed.
    TutorialInput::Give();
    onReleased.Send();
    // The screen that he is on has shown him the tutorial's. Before the first one he is at the title, where no
    // tables are read yet; after the last step the title comes again.
    using enum Data::PlayerList;
    if (currentState > TutorialState::InputName && currentState < TutorialState::Stage)
        RunOn(Data::TryToRenew(Cards, EnhancementItems, EvolutionItems));
}

void TutorialRootController::Setup(bool isTutee) {
    Utils::BackKeyManager::Instance()->BlockBackKey = isTutee;
    // Either bar may be absent and is then left out; the back key is set in any case.
    if (HeaderManager* header = HeaderManager::Instance())
        header->SetupTurorial(isTutee);
    if (FooterManager* footer = FooterManager::Instance())
        footer->SetupTurorial(isTutee);
}

// --- The road

std::optional<TutorialSendData> TutorialRootController::GetScenePath(TutorialState state) {
    // The tests run upwards, and each takes what the earlier ones left over. 421 gets the battle's
    // result, 422 and an in-between 450 fall to Home, and 1000 passes them all and has no path.
    if (state <= TutorialState::ADV)
        return TutorialSendData{ScenePathList::ScenarioDownload,
                                DownloadSetting{.NextScene = ScenePathList::BattlePrepare,
                                                .PrevScene = ScenePathList::Splash,
                                                .ScenarioID = OpeningStory}};
    if (state <= TutorialState::Battle1_2)
        return TutorialSendData{ScenePathList::BattlePrepare};
    if (state == TutorialState::Battle1_Result)
        return TutorialSendData{ScenePathList::BattleTerminator};
    if (state <= TutorialState::Home)
        return TutorialSendData{ScenePathList::Home};
    if (state <= TutorialState::EvolutionResult)
        return TutorialSendData{ScenePathList::Card};
    if (state <= TutorialState::GachaResult)
        return TutorialSendData{ScenePathList::Gacha, Gacha::Kind::Friend};
    if (state <= TutorialState::SupportSetting)
        return TutorialSendData{ScenePathList::Card};
    if (state == TutorialState::Story)
        return TutorialSendData{ScenePathList::Story};
    return std::nullopt;
}

void TutorialRootController::MoveTo() {
    TutorialData::Instance().Restock();
    MoveTo(std::max(currentState, TutorialState::ADV));
}

void TutorialRootController::MoveTo(TutorialState state) {
    const auto next = GetScenePath(state);
    if (!next)
        return;
    if (FooterManager* footer = FooterManager::Instance())
        footer->SetCurrent(next->scenePath);
    AddCueSheet();
    // From Home on, a tutee waits without touches until something gives them back; earlier steps
    // load with the touches as they are.
    if (state >= TutorialState::Home)
        TutorialInput::Take();
    // At 500 the method ends here. At 501 it goes on to the battle sounds, if a function is
    // registered, the cards and the home music before the scene is added.
    if (state <= TutorialState::Home) {
        SceneTransfer::LoadSceneSingle(next->scenePath, {}, *next, false);
        return;
    }
    if (openBattleSound)
        openBattleSound();
    TutorialData::Instance().InitializeCard();
    SoundUtil::PlayHomeBGM();
    SceneTransfer::LoadSceneAdditive(next->scenePath, {}, *next, false);
}

void TutorialRootController::AddCueSheet() {
    // The exchange marks the sheets as added and tells whether they were already, so repeated
    // moves add them once until ProcessGetState clears the flag.
    if (std::exchange(isAdded, true))
        return;
    SoundUtil::AddCommonCueSheet();
    SoundUtil::AddDlSystemVoiceCueSheet();
}

void TutorialRootController::Destory() {
    engine::Destroy(node);
}

}  // namespace N7::Tutorial
