/*
 * Deletes downloaded game data, either all of the cache or only what belongs to scenarios. Every
 * deletion passes through DeleteGameData, which refuses paths outside the game's own folders and
 * then works from the innermost entries outwards. Failures are logged and collected instead of
 * thrown, so one stubborn file does not keep the others. Scenario files are recognised by the
 * shape of the id in their names.
 */
#include "flow/download/GameFiles.h"

#include <algorithm>

#include "app/storage/PathUtil.h"
#include "assets/DownloadManager.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace fs = std::filesystem;
using N7::Utils::PathUtil;
using pemmit::ABControl::AssetManager;

namespace {

// "a" stands for a small letter, "0" for a digit.
constexpr std::string_view scenarioIds[] = {"aa000_a000_a", "aa000_000_a000_a"};
constexpr std::string_view shortSoundId = "aa000_000_a";

bool Fits(char shape, char letter) {
    if (shape == 'a')
        return letter >= 'a' && letter <= 'z';
    if (shape == '0')
        return letter >= '0' && letter <= '9';
    // Other signs, such as the underscore, stand for themselves.
    return shape == letter;
}

// Whether an id with that ending stands anywhere in the name.
bool Holds(std::string_view name, std::string_view id, std::string_view ending) {
    // Adding the lengths instead of subtracting them keeps a name that is too short from wrapping
    // below zero. "ab123_456_c.acb" holds the short sound id with the ending ".acb" at position 0.
    for (size_t at = 0; at + id.size() + ending.size() <= name.size(); ++at)
        if (std::equal(id.begin(), id.end(), name.begin() + at, Fits) &&
            name.substr(at + id.size(), ending.size()) == ending)
            return true;
    return false;
}

bool HoldsScenario(std::string_view name, std::string_view ending) {
    return std::ranges::any_of(scenarioIds, [&](std::string_view id) { return Holds(name, id, ending); });
}

// The whole list is gathered before the caller deletes anything, so the walk is not disturbed. A
// folder that is missing or cannot be read gives an empty list.
std::vector<fs::path> EntriesOf(const fs::path& folder) {
    std::error_code missing;
    std::vector<fs::path> entries;
    for (fs::directory_iterator entry(folder, missing), end; !missing && entry != end;
         entry.increment(missing))
        entries.push_back(entry->path());
    return entries;
}

// A link counts as a file, wherever it leads.
bool IsFolder(const fs::path& path) {
    std::error_code none;
    return fs::symlink_status(path, none).type() == fs::file_type::directory;
}

// Entries go before their folder, because fs::remove takes only empty folders. A file that stays
// therefore keeps its folders too, and all of them end up in the list.
void Delete(const fs::path& path, std::vector<fs::path>& left) {
    if (IsFolder(path))
        for (const fs::path& entry : EntriesOf(path))
            Delete(entry, left);
    std::error_code error;
    fs::remove(path, error);
    if (error) {
        engine::LogWarning("could not delete " + path.string() + ": " + error.message());
        left.push_back(path);
    }
}

bool IsOwn(const fs::path& path) {
    const auto isIn = [&](const fs::path& root) {
        // Below a root /data/cache, the path /data/cache/snd gives "snd" and passes. The root
        // itself gives "." and /data/other gives "../other", so both are refused. Normalising
        // first keeps a ".." inside the path from leading out.
        const fs::path below = path.lexically_normal().lexically_relative(root.lexically_normal());
        return !below.empty() && *below.begin() != ".." && *below.begin() != ".";
    };
    return isIn(engine::Files::Cache()) || isIn(engine::Files::Persistent());
}

}  // namespace

std::vector<fs::path> GameFiles::DeleteGameData(const fs::path& targetPath) {
    engine::LogDebug("### DeleteGameData targetPath=" + targetPath.string());
    std::vector<fs::path> left;
    const fs::path target = (targetPath / "").parent_path();  // a slash at the end would follow a link
    std::error_code none;
    if (!IsOwn(target))
        engine::LogError("not a folder of the game: " + target.string());
    else if (fs::exists(fs::symlink_status(target, none)))
        Delete(target, left);
    return left;
}

std::vector<fs::path> GameFiles::DeleteCache() {
    std::vector<fs::path> left;
    for (const std::string& folder : {PathUtil::ToTemporaryDirectoryPath(""), AssetManager::AssetBundlePath(),
                                      PathUtil::ToPersistentDataPathDirectoryPath("snd"),
                                      PathUtil::ToPersistentDataPathDirectoryPath("v_lists")})
        std::ranges::copy(DeleteGameData(folder), std::back_inserter(left));
    // Managers that already exist are told after the files are gone; none is made just for this.
    for (const ResourceType set : SharedSets)
        if (auto* files = N7::Download::DownloadManager::SharedIfMade(set))
            files->Clean();
    return left;
}

void GameFiles::RemoveScenarioResource() {
    DeleteGameData(AssetManager::CacheFilePath("scenario"));
    // Only folders are taken here, such as one named "ab123_c456_d"; loose files in the temporary
    // folder stay.
    for (const fs::path& path : EntriesOf(PathUtil::ToTemporaryDirectoryPath("")))
        if (IsFolder(path) && HoldsScenario(path.filename().string(), ""))
            DeleteGameData(path);
    for (const fs::path& path : EntriesOf(PathUtil::ToTemporaryDirectoryPath("v_lists")))
        if (HoldsScenario(path.filename().string(), "_r_v.json"))
            DeleteGameData(path);
    // Sounds may carry the shorter id as well, so both shapes are tried; other sounds are kept.
    for (const fs::path& path : EntriesOf(PathUtil::ToPersistentDataPathDirectoryPath("snd")))
        if (const std::string name = path.filename().string();
            HoldsScenario(name, ".acb") || Holds(name, shortSoundId, ".acb"))
            DeleteGameData(path);
}
