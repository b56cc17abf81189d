/*
 * Looks up the texts, stills and fonts of one story in a single bundle, whose name is built from
 * the downloader's present prefix. Initialize has to come first, and the bundle has to be loaded
 * before the lookups find anything.
 */
#include "scenario/files/ScenarioPrivateResourceManager.h"

#include <regex>

#include "scenario/files/BuiltIn.h"

namespace N7 {

void ScenarioPrivateResourceManager::Initialize(const std::string& scenario_id) {
    downloader().Clean();
    downloader().Setup(scenario_id);
}

std::string ScenarioPrivateResourceManager::GetStringFromTextAsset(const std::string& path) {
    return downloader().GetResource<std::string>(Bundle(), path).value_or("");
}

// An asset that exists but is empty counts as missing here, and the built-in text
// "Scenario/ignore/" + path takes its place.
std::string ScenarioPrivateResourceManager::GetIgnoreText(const std::string& path) {
    const std::string own = GetStringFromTextAsset(path);
    return own.empty() ? GetStringFromTextAssetResources("ignore/" + path) : own;
}

engine::Sprite ScenarioPrivateResourceManager::GetStill(const std::string& path) {
    return downloader().GetResource<engine::Sprite>(Bundle(), path);
}

std::string ScenarioPrivateResourceManager::GetFont(const std::string& path) {
    if (path.empty() || !downloader().Loaded(Bundle()))
        return {};
    return downloader().GetResource<engine::Font>(Bundle(), path);
}

std::string ScenarioPrivateResourceManager::GetStringFromTextAssetResources(const std::string& path) {
    return BuiltInText("Scenario/" + path);
}

void ScenarioPrivateResourceManager::DeleteResource() {
    const std::regex bank("[a-z][a-z][0-9][0-9][0-9]_[a-z][0-9][0-9][0-9]_[a|b].acb");
    std::error_code gone;
    // With the error code, a folder that can't be opened gives an empty loop instead of an
    // exception. A name such as "ab123_c001_a.acb" matches.
    for (const auto& file : std::filesystem::directory_iterator(Files::ToSoundPath(""), gone))
        if (std::regex_search(file.path().filename().string(), bank))
            std::filesystem::remove(file, gone);
}

}  // namespace N7
