#include "server/Resources.h"

#include "app/storage/PathUtil.h"
#include "assets/AssetBundleInfo.h"
#include "assets/DownloadManager.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"

using engine::Content;
using N7::Utils::PathUtil;

namespace server {
namespace {

constexpr std::string_view folder = "/resources/", databases = ".db.compress";

struct FileList {
    std::vector<N7::Download::DownloadManager::ResourceInfo> resources;
    RECORD(FileList, resources)
};

std::optional<std::string> BundleList(const std::string& set, const std::string& address) {
    if (!Content::Find("bundles/" + set + ".json"))
        return {};
    auto list =
        engine::FromJson<pemmit::ABControl::AssetBundleInfoList>(Content::Read("bundles/" + set + ".json"));
    for (auto& info : list.resources)
        info.url = address + "bundles/" + info.name;
    return engine::ToJson(list);
}

std::string DatabaseList(const std::string& address) {
    FileList list;
    for (const std::string& name : Content::List("master", databases)) {
        const std::string bytes = Content::Read(name);
        list.resources.push_back({.url = address + name,
                                  .name = name.substr(name.rfind('/') + 1),
                                  .hash = PathUtil::ToMD5Hash(bytes),
                                  .filesize = static_cast<int64_t>(bytes.size())});
    }
    return engine::ToJson(list);
}

}  // namespace

N7::Download::GameResourceVersionEntity Resources::Version(const std::string& set,
                                                           const std::string& server) {
    N7::Download::GameResourceVersionEntity reply;
    const std::string address = server + std::string(folder);
    // Lists without addresses: a server that moved to another port has nothing new.
    if (const auto list = BundleList(set, ""))
        reply.version.asset_bundle = {PathUtil::ToMD5Hash(*list), address + set + "/bundles.json"};
    if (set == "game")
        reply.version.master_data = {PathUtil::ToMD5Hash(DatabaseList("")), address + "game/databases.json"};
    return reply;
}

std::optional<std::string> Resources::At(const std::string& path, const std::string& server) {
    if (!path.starts_with(folder))
        return {};
    const std::string name = path.substr(folder.size()), address = server + std::string(folder);
    if (!PathUtil::IsSafeName(name))
        return {};
    if (name == "game/databases.json")
        return DatabaseList(address);
    if (name.ends_with("/bundles.json"))
        return BundleList(name.substr(0, name.rfind('/')), address);
    const bool isServed =
        name.starts_with("bundles/") || (name.starts_with("master/") && name.ends_with(databases));
    const auto file = isServed ? Content::Find(name) : std::nullopt;
    return file ? std::optional(engine::Files::Read(*file)) : std::nullopt;
}

}  // namespace server
