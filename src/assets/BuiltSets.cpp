/*
 * Fills the download cache with links to content built on this machine. A JSON list names the
 * files of a set; each is linked from the list's own folder to the path that the manager gives for
 * it, and the list comes back to serve as manifest. Master tables have no such list and are found
 * by their ending.
 */
#include "assets/BuiltSets.h"

#include "app/storage/PathUtil.h"
#include "assets/DownloadManager.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "network/N7GK.h"

namespace fs = std::filesystem;
using engine::Content;
using pemmit::ABControl::AssetBundleInfoList;
using pemmit::ABControl::AssetManager;

namespace N7::Download {
namespace {

// A hard link outlives the next build; it can't lead to another disk.
void Link(const fs::path& built, const fs::path& place) {
    std::error_code failed;
    // Works at once when the folder exists and the place is free; otherwise the place is cleared
    // and the link tried again.
    fs::create_hard_link(built, place, failed);
    if (!failed)
        return;
    fs::create_directories(place.parent_path());
    if (fs::remove(place))
        fs::remove(place.string() + ".meta");  // the hash of what lay there
    fs::create_hard_link(built, place, failed);
    // The target is absolute because a relative one would be looked for from the link's own
    // folder.
    if (failed)
        fs::create_symlink(fs::absolute(built), place);
}

template <class List, class PlaceOf>
List LinkListed(const std::string& listFile, PlaceOf placeOf) {
    // Without a list nothing is linked, and the caller gets an empty one.
    const auto found = Content::Find(listFile);
    if (!found)
        return {};
    const auto list = engine::FromJson<List>(Content::Read(listFile));
    for (const auto& info : list.resources)
        Link(found->parent_path() / info.name, placeOf(info.name));
    return list;
}

void LinkSet(ResourceType type) {
    const std::string set = ResouceTypeExtension::ToString(type);
    LinkListed<ResourceList>("banks/" + set + ".json", DownloadManager::ToSoundPath);
    BuiltSets::LinkBundles(set);
    if (DownloadManager* manager = DownloadManager::SharedIfMade(type))
        manager->Clean();
}

}  // namespace

void BuiltSets::LinkBundles(const std::string& builtSet, const std::string& localSet) {
    AssetManager bundles;
    bundles.Initialize(localSet);
    // The links are made while the argument is worked out, so the manifest is saved only after
    // them.
    bundles.SetManifest(
        LinkListed<AssetBundleInfoList>("bundles/" + builtSet + ".json", AssetManager::CacheFilePath));
    bundles.SaveLocalManifest();
}

void BuiltSets::LinkIntoCache() {
    N7GK::Instance()->Initialize();  // the lists are enciphered
    for (const fs::path name : Content::List("master", ".db.compress"))
        Link(*Content::Find(name.string()), DownloadManager::ToMasterDBPath(name.filename()));
    for (const ResourceType type : SharedSets)
        LinkSet(type);
}

}  // namespace N7::Download
