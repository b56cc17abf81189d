/*
 * Loads the battle's assets in a coroutine that Enter starts, while Execute looks each frame
 * whether isLoaded has been set. It then creates the players and goes over to the wave state. An
 * exception is logged and shown in a dialog; isLoaded stays false and the state doesn't move on.
 */
#include "battle/flow/GameControllerResourceLoadState.h"

#include "battle/flow/BattleErrorDialogs.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/BattleResources.h"
#include "battle/flow/GameControllerOnWaveState.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerCreator.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/views/widgets/DamageCounter.h"
#include "engine/base/Log.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialRootController.h"

namespace Battle {
namespace {

// Empty unless a tutorial is running; pages without an image path are left out.
std::vector<std::string> TutorialImages() {
    using enum N7::Tutorial::TutorialState;
    std::vector<std::string> images;
    if (!N7::Tutorial::TutorialRootController::Tutee())
        return images;
    for (const auto step : {Battle, Battle1_1, Battle1_2})
        for (const auto& page : N7::Tutorial::TutorialData::PagesOf(step))
            if (!page.image_path.value_or("").empty())
                images.push_back(*page.image_path);
    return images;
}

}  // namespace

void GameControllerResourceLoadState::Enter(BattleMainSceneController& controller) {
    BattleObjectState::Enter(controller);
    controller.Start(Load(&controller));
}

engine::Routine GameControllerResourceLoadState::Load(BattleMainSceneController* controller) {
    try {
        const auto quest = BattlePrepareController::quest();
        const BattleLoadList list(*quest, TutorialImages());
        co_await BattleResources::LoadBundles(list.bundles);
        BattleResources::VoiceSetting(list.voiceSheets);
        // Started but not awaited, so isLoaded may be set while the heavy assets are still on
        // their way.
        controller->Start(BattleResources::PreloadHeavyAssets(quest->deck, list));
        co_await BattleResources::PreloadAssets(list.sprites);
        isLoaded = true;
    } catch (const std::exception& error) {
        engine::LogError(error.what());
        BattleErrorDialogs::MissingFile();
    }
}

void GameControllerResourceLoadState::Execute(BattleMainSceneController& controller) {
    // Takes the flag back as it reads it, so the steps below run once.
    if (!std::exchange(isLoaded, false))
        return;
    if (!UsePlainViews())
        DamageCounter::Initialize();
    // The players must exist before the change of state, since the next state's Enter sends a
    // message to every pair and asks for the leader.
    PlayerCreator::CreatePlayers();
    controller.Fsm.ChangeState(std::make_shared<GameControllerOnWaveState>());
}

}  // namespace Battle
