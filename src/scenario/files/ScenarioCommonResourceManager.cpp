/*
 * Finds the things that all stories share, by making a bundle and a name out of a short path. The
 * getters end in GetResource, which loads the bundle through the downloader, takes the thing out
 * and logs a miss. They differ in the choice of the bundle: a fixed one for defines, fonts and
 * sprites, one for each picture for backgrounds, icons and transitions, and one for each model.
 */
#include "scenario/files/ScenarioCommonResourceManager.h"

#include "app/text/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "scenario/files/BuiltIn.h"
#include "scenario/files/Names.h"

using pemmit::ABControl::AssetOf;
using pemmit::Scenario::Common::WithoutLineEnd;

namespace N7 {
namespace {

std::string SetName() {
    return Download::ResouceTypeExtension::ToString(ResourceType::ScenarioCommon);
}

struct ModelFile {
    std::string model, name;
};

// "hero/model_tex/a" with the inner folder "/model_tex" gives the model "hero" and the name "a".
// Without an inner folder the model is all that stands before the last slash.
ModelFile SplitModelPath(const std::string& path, std::string_view innerFolder) {
    const size_t slash = path.rfind('/');
    std::string model = slash == path.npos ? "" : path.substr(0, slash);
    if (!innerFolder.empty())
        model = model.substr(0, model.find(innerFolder));
    // When there is no slash, npos + 1 wraps round to 0 and the whole path is the name.
    return {model, path.substr(slash + 1)};
}

}  // namespace

void ScenarioCommonResourceManager::Clean() {
    if (Files* files = Files::SharedIfMade(ResourceType::ScenarioCommon))
        files->Clean();
}

void ScenarioCommonResourceManager::Load(std::function<void(const std::string&)> callback) {
    downloader().LoadAssetBundleAsync(SetName(), std::move(callback));
}

template <class T>
AssetOf<T> ScenarioCommonResourceManager::GetResource(const std::string& bundleBelowSet,
                                                      const std::string& resourceName) {
    // A path from a script may end in "\r", and GetBG uses it for bundle and name alike, so both
    // are cleaned: "Lodge\r" becomes "lodge".
    const std::string bundle = WithoutLineEnd(engine::Lowered(SetName() + "/" + bundleBelowSet));
    const std::string name = WithoutLineEnd(engine::Lowered(resourceName));
    // The bundle has to be loaded before anything is taken out of it; an empty answer means that
    // there is none.
    if (downloader().LoadAssetBundle(bundle).empty()) {
        engine::LogError("bundle not found :" + bundle);
        return {};
    }
    auto found = downloader().GetResource<T>(bundle, name);
    if (found == AssetOf<T>{})
        engine::LogError(Format("file not found : [{0}][{1}]", bundle, name));
    return found;
}

// Asking also loads the bundle that GetDefineText reads from. A miss isn't logged here.
bool ScenarioCommonResourceManager::HasFunctions() {
    return !downloader().LoadAssetBundle(SetName() + "/func").empty();
}

std::string ScenarioCommonResourceManager::GetDefineText(const std::string& path) {
    const auto text = GetResource<std::string>("func", path);
    // The optional is tested, not its text: an empty file in the bundle counts as found, and only
    // a missing one leads to the built-in text.
    return text ? *text : BuiltInText("Scenario/define/" + path);
}

std::string ScenarioCommonResourceManager::GetFont(const std::string& path) {
    // Returning early keeps an empty name from being logged as a missing font.
    return path.empty() ? "" : GetResource<engine::Font>("font", path);
}

engine::Sprite ScenarioCommonResourceManager::GetLogIcon(int character_id) {
    return GetLogIcon(std::to_string(character_id));
}

engine::Sprite ScenarioCommonResourceManager::GetLogIcon(const std::string& character_id) {
    constexpr size_t digits = 4;
    // "7" gets three zeros and becomes "adv_chara_icon_0007". The min keeps the unsigned
    // subtraction from wrapping round for ids longer than four characters, which get no zeros.
    const std::string zeros(digits - std::min(digits, character_id.size()), '0');
    const std::string name = "adv_chara_icon_" + zeros + character_id;
    return GetResource<engine::Sprite>(name, name);
}

engine::Sprite ScenarioCommonResourceManager::GetSprite(const std::string& path) {
    return GetResource<engine::Sprite>("sprite", path);
}

engine::Sprite ScenarioCommonResourceManager::GetBG(const std::string& path) {
    return GetResource<engine::Sprite>(path, path);
}

engine::Sprite ScenarioCommonResourceManager::GetTransCharacterImage(const std::string& path) {
    // Only the bundle has the prefix: "fade" lies in "trans_fade" under the name "fade".
    return GetResource<engine::Sprite>("trans_" + path, path);
}

std::string ScenarioCommonResourceManager::GetOfModel(const std::string& path, std::string_view innerFolder) {
    const ModelFile file = SplitModelPath(path, innerFolder);
    // A missing file reads as an empty text; GetResource has logged it by then.
    return GetResource<std::string>(file.model, file.name).value_or("");
}

engine::Sprite ScenarioCommonResourceManager::GetLayered2DTexture(const std::string& path) {
    const ModelFile file = SplitModelPath(path, "/model_tex");
    return GetResource<engine::Sprite>(file.model, file.name);
}

}  // namespace N7
