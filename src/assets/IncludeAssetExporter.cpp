/*
 * Copies the files shipped with the game to where downloaded ones are kept. Export reads
 * "file_list.txt" and sends its lines one at a time through Install, which skips what is already
 * there and leaves the rest to LoadAndSave. A file that fails is logged and the run goes on.
 * RemoveAssetBundleLists is the separate step that makes the game forget its bundle lists.
 */
#include "assets/IncludeAssetExporter.h"

#include <sstream>

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace N7::Utils {
namespace {

std::vector<std::string> LinesOf(std::string text) {
    // Lists with Windows line ends would otherwise leave a carriage return at the end of the last
    // field, which can be the hash.
    std::erase(text, '\r');
    std::vector<std::string> lines;
    std::istringstream rest(text);
    for (std::string line; std::getline(rest, line);)
        lines.push_back(line);
    return lines;
}

std::string FileName(const std::string& path) {
    return fs::path(path).filename();
}

// With a version that counts as current, the title would never ask for the list again.
void ForgetBundleVersion(const std::string& set) {
    auto local = GameResourceVersion::GetLocalVersion(set);
    // The exchange empties the version and hands back the old one, so the file is written only if
    // there was something to forget. The versions of master data and sound stay.
    if (!std::exchange(local.version.asset_bundle, {}).version.empty())
        GameResourceVersion::Save(local, set);
}

}  // namespace

engine::Routine IncludeAssetExporter::Export(std::function<void()> onComplete) {
    Log("--Expand--");
    const Loader list = CreateLoader("file_list.txt");
    fileList = LinesOf(list.bytes);
    for (size_t i = 0; i < fileList.size(); ++i)
        co_await Install(fileList[i]);
    // Only the list's own error counts here. If it couldn't be read there were no lines to
    // install, and onComplete is still called, so the caller is not left waiting.
    if (list.error.empty())
        Log("--COMPLETE--");
    else
        engine::LogError(list.error);
    if (onComplete)
        onComplete();
}

engine::Routine IncludeAssetExporter::Install(std::string line) {
    const size_t tab = line.find('\t');
    if (tab == line.npos) {
        engine::LogWarning("file_list.txt: a line without a hash: " + line);
        co_return;
    }
    const std::string path = line.substr(0, tab), rest = line.substr(tab + 1);
    // Presence is enough, the hash is not compared. An unsafe path never reaches the disk check;
    // LoadAndSave refuses and logs it.
    if (PathUtil::IsSafeName(path) && fs::exists(GetDistFilePath(path)))
        Log("<color=red>Ext</color>" + FileName(path));
    else
        co_await LoadAndSave(path, rest.substr(0, rest.find('\t')));
}

engine::Routine IncludeAssetExporter::LoadAndSave(std::string path, std::string hash) {
    if (!PathUtil::IsSafeName(path)) {
        engine::LogError("a shipped file can't be stored as " + path);
        co_return;
    }
    const Loader file = CreateLoader(path);
    if (!file.error.empty()) {
        engine::LogError(file.error);
        co_return;
    }
    try {
        engine::Files::Write(GetDistFilePath(path), file.bytes);
        // Stored after the file itself, so a failed write leaves no new hash behind.
        pemmit::ABControl::AssetManager::SaveMD5Hash(GetDistFilePath(path), hash);
    } catch (const fs::filesystem_error& error) {
        engine::LogError(error.what());
        co_return;
    }
    // Gives the screen a frame after each stored file, so the log can be seen to grow during a
    // long run.
    co_await engine::NextFrame();
    Log(FileName(path));
}

void IncludeAssetExporter::Log(const std::string& m) {
    engine::LogInfo(m);
    // The newest line goes on top. The text field is optional.
    if (log)
        log->text = m + "\n" + log->text;
}

std::string IncludeAssetExporter::GetDistFilePath(const std::string& path) {
    // Sound is recognised by "snd/" anywhere in the path and goes to the persistent folder,
    // everything else below the asset path.
    if (path.find("snd/") != path.npos)
        return PathUtil::ToPersistentDataPathDirectoryPath(path);
    return PathUtil::AssetPath() + "/" + path;
}

// Turns a failed read into an error text, so the routines can test a field instead of catching.
IncludeAssetExporter::Loader IncludeAssetExporter::CreateLoader(const std::string& path) {
    try {
        return {.bytes = engine::Content::Read(path)};
    } catch (const std::runtime_error& error) {
        return {.error = error.what()};
    }
}

void IncludeAssetExporter::RemoveAssetBundleLists() {
    for (const ResourceType type : SharedSets) {
        const std::string set = Download::ResouceTypeExtension::ToString(type);
        ForgetBundleVersion(set);
        // For the game's set this is "game/game_asset_bundle.json"; removing a file that isn't
        // there is no error.
        fs::remove(PathUtil::ToTemporaryDirectoryPath(Format("{0}/{0}_asset_bundle.json", set)));
    }
    // Goes through the manager so that its kept small figures are dropped too; the other set has
    // just its downloader to clean.
    GameResourceManager::Instance()->Clean();
    Download::DownloadManager::Shared(ResourceType::ScenarioCommon).Clean();
}

}  // namespace N7::Utils
