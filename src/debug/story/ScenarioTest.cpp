/*
 * Takes a script from a local bundle to the story player. A tapped script name, a typed id and a
 * chosen id all end in one coroutine, which covers the screen, ends a running story, opens a fresh
 * asset manager, reads the script and hands both to the loader. The callbacks for begin and end
 * lift the cover, and the latter also unloads the bundles. The loader gets the manager as a bare
 * pointer, so the member has to keep it alive while a story plays.
 */
#include "debug/story/ScenarioTest.h"

#include <algorithm>

#include "app/text/Format.h"
#include "assets/AssetManager.h"
#include "assets/BuiltSets.h"
#include "assets/Conductor.h"
#include "assets/DownloadManager.h"
#include "assets/ResourceController.h"
#include "engine/base/Log.h"
#include "scenario/files/DataLoader.h"
#include "scenario/player/GameAudioManager.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/ScenarioLoader.h"
#include "ui/dialogs/Dialog.h"

using N7::Sound::Conductor;
using pemmit::ABControl::AssetManager;

namespace pemmit::Scenario {

COMPONENT(ScenarioTest)

namespace {

constexpr const char* localFolder = "dummypath";
constexpr std::array<const char*, 2> soundSheets{"adv_bgm", "adv_se"};

// In simulation the bundles are those that the content tool has built; else somebody has put them there.
std::shared_ptr<AssetManager> OpenLocalBundles() {
    const ScenarioConfig& config = *ScenarioConfig::Instance();
    if (config.IsSimulation)
        N7::Download::BuiltSets::LinkBundles(ScenarioTest::developmentABName, localFolder);
    const auto bundles = std::make_shared<AssetManager>();
    bundles->Initialize(localFolder);
    bundles->LoadLocalManifest(config.AssetBundleJson);
    return bundles;
}

// Gives nothing when the bundle can't be loaded. Both names go into the path: "scenario_dev" and
// "scripts/a1" make "assets/assetbundle/scenario_dev/scripts/a1".
std::optional<std::string> ReadScript(AssetManager& bundles, const std::string& bundle,
                                      const std::string& name) {
    if (!bundles.LoadBundle(bundle))
        return std::nullopt;
    return bundles.Get<std::string>(bundle, "assets/assetbundle/" + bundle + "/" + name);
}

}  // namespace

void ScenarioTest::OnCreate() {
    idSelect->SetOptions(scenarioIdList);
    Conductor::Initialize();
    // The loop makes a std::string of each const char*, so that + can append the ending: "adv_bgm"
    // becomes "adv_bgm.acb".
    for (const std::string sheet : soundSheets)
        Conductor::AddCueSheet(N7::Download::DownloadManager::ToSoundPath(sheet + ".acb"), "", sheet);
}

void ScenarioTest::OnDestroy() {
    // The data loader is static and outlasts this component, whose manager may go with it, so it
    // has to let go of both.
    Common::DataLoader::ClearCache();
    Common::DataLoader::SetAssetManager(nullptr);
    for (const char* sheet : soundSheets)
        Conductor::RemoveCueSheet(sheet);
}

// --- The buttons

void ScenarioTest::OnTap(const std::string& scriptName) {
    // Tests and sets the flag in one step. Each way out of a load must reach EndLoading, or the
    // script buttons stay dead.
    if (!std::exchange(nowLoading, true))
        ShowScenario(assetName, scriptName);
}

void ScenarioTest::OnLoadByIDInput() {
    ShowScenario(idInput->GetText());
}

void ScenarioTest::OnLoadByIDSelect() {
    // The options were set from this same list, so the position chosen is an index into it as long
    // as the list stays unchanged.
    ShowScenario(scenarioIdList.at(idSelect->Chosen()));
}

void ScenarioTest::OnClear() {
    ResourceController::ClearAll();
}

// --- A story

void ScenarioTest::ShowScenario(const std::string& id) {
    if (id.empty())
        return engine::LogError("IDが入力されていません");
    if (std::ranges::find(scenarioIdList, id) == scenarioIdList.end())
        return engine::LogError("入力されたIDが存在しません");
    ShowScenario(developmentABName, Format("scripts/{0}", id));
}

void ScenarioTest::ShowScenario(const std::string& assetBundleName, const std::string& scriptName) {
    loadingCanvas->node->SetActive(true);
    Start(LoadAndPlay(assetBundleName, scriptName));
}

// The names come by value: the coroutine goes on after its caller has returned, when references to
// the caller's strings could dangle.
engine::Routine ScenarioTest::LoadAndPlay(std::string bundle, std::string scriptName) {
    co_await engine::NextFrame();  // the cover is drawn first
    // The player has room for one story, and that one reads from the bundles that are replaced here.
    if (auto* running = engine::Find<ScenarioController>())
        running->CleanupScenario();
    manager = OpenLocalBundles();
    const auto script = ReadScript(*manager, bundle, scriptName);
    if (!script) {
        manager->UnloadAllBundles();
        EndLoading();
        Notice("読み込みエラー", Format("{0} の {1} を読み込めませんでした。", bundle, scriptName));
        co_return;
    }
    // The callbacks use members of this component, so both are tied to its life by WhenAlive.
    const auto ended = [this](const std::string&) { ScenarioEndCallback(); };
    ScenarioLoader::ShowScenario(
        *script, manager.get(), engine::WhenAlive(this, [this] { ScenarioInitCallback(); }),
        engine::WhenAlive(this, ended), N7::Scenario::AudioManager::Instance().get(), nullptr);
}

void ScenarioTest::ScenarioInitCallback() {
    EndLoading();
}

// Only the bundles go. The manager stays, and Manager() still returns it until the next load.
void ScenarioTest::ScenarioEndCallback() {
    engine::LogInfo("call ScenarioEndCallback");
    EndLoading();  // a broken script ends before it has begun
    for (const std::string& bundle : manager->LoadAssetBundleNames()) {
        engine::LogInfo("remove unbundle: " + bundle);
        manager->UnLoadBundle(bundle);
    }
}

void ScenarioTest::EndLoading() {
    loadingCanvas->node->SetActive(false);
    nowLoading = false;
}

}  // namespace pemmit::Scenario
