/*
 * Takes a typed stage number into the battle's preparation. OnCreate sets up the sound, and
 * ButtonStartBattle stores the text for the test data, reads it as a number, records the stage
 * through StageSheet::Choose and loads the scene. ButtonRetry removes the launcher node and goes
 * home.
 */
#include "debug/battle/BattleDummyController.h"

#include <charconv>

#include "assets/Conductor.h"
#include "assets/SoundObject.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/testdata/ExternalDataLoader.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "debug/StageSheet.h"
#include "engine/base/Log.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace Battle::BattleDummy {

COMPONENT(BattleDummyController)

namespace {

engine::Node* FindLauncher() {
    return engine::FindNode("/DummyController");
}

}  // namespace

// Searches by path on each call and keeps no pointer that could outlive the node ButtonRetry
// destroys.
BattleDummyController* BattleDummyController::Instance() {
    const engine::Node* const launcher = FindLauncher();
    return launcher ? launcher->Get<BattleDummyController>() : nullptr;
}

void BattleDummyController::OnCreate() {
    N7::Sound::MenuItem::CreateSoundObject();
    N7::Sound::Conductor::Initialize();
}

void BattleDummyController::OnUpdate() {
    // The button is not among the required members, hence the check.
    if (startBtn)
        startBtn->interactable = true;
}

void BattleDummyController::ButtonStartBattle() {
    const std::string& text = testBattleInput->GetText();
    // Stored before it is parsed, so a text rejected below still becomes the test number.
    BattleMain::ExternalDataLoader::ServerTestNumber() = text;
    int32_t number = 0;
    const char* const end = text.data() + text.size();
    // Both checks are needed: "12a" reads as 12 without an error but stops short of the end, while
    // an empty text or a number beyond 32 bits sets the error.
    if (const auto read = std::from_chars(text.data(), end, number);
        read.ec != std::errc() || read.ptr != end)
        return engine::LogError("this is no number of a quest: " + text);
    const auto stage = N7::Data::MasterDataStore::GetStageData(number, true);
    // A number without a stage counts as no event and is still passed on.
    StageSheet::Choose(number, stage && stage->InEventTree());
    engine::Scenes::Load("BattlePrepareScene");
}

void BattleDummyController::ButtonRetry() {
    engine::Destroy(FindLauncher());
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home, {}, {}, false);
}

}  // namespace Battle::BattleDummy
