/*
 * Shows two uses of the asset code: swapping one image between two bundles, and running the
 * exporter with a log on screen. OnStart prepares the manager that both load buttons then rely on.
 */
#include "debug/samples/AssetSamples.h"

#include "app/Singleton.h"
#include "assets/AssetManager.h"
#include "assets/BuiltSets.h"
#include "engine/base/Log.h"

using pemmit::ABControl::AssetManager;

COMPONENT(AssetSample)
COMPONENT(ExportSample)

namespace {

constexpr const char *Set = "dummypath", *PackageA = "data/package-a", *PackageB = "data/package-b";

// It outlives the scene.
AssetManager& Manager() {
    return pemmit::Utils::Singleton<AssetManager>::Instance();
}

}  // namespace

void AssetSample::OnStart() {
    engine::LogInfo("AssetSample / Start");
    // Linking, initialising and reading the manifest all concern the same set, and Show refuses to
    // load until the manifest is there.
    N7::Download::BuiltSets::LinkBundles(Set);
    Manager().Initialize(Set);
    Manager().LoadLocalManifest();
}

void AssetSample::OnLoadA() {
    // Releases the other bundle first, so this sample does not hold both at once.
    Manager().UnLoadBundle(PackageB);
    Show(PackageA, "PackageA-PIC");
}

void AssetSample::OnLoadB() {
    Manager().UnLoadBundle(PackageA);
    Show(PackageB, "PackageB-PIC");
}

void AssetSample::Show(const std::string& bundle, const std::string& picture) {
    if (!Manager().IsLoadLocalManifest())
        return engine::LogError("not load manifest. bundleName=" + bundle);
    Manager().LoadBundle(bundle);
    // Without such a sprite the image keeps the one it had.
    if (const engine::Sprite sprite = Manager().Get<engine::Sprite>(bundle, picture))
        image->sprite = sprite;
}

void ExportSample::Export() {
    if (exporting)
        return;
    log->text.clear();
    // The exporter needs its log before the routine starts.
    exporter.log = log;
    exporting = Start(exporter.Export());
}
