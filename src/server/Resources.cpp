/*
 * Builds the lists and finds the files that the game downloads, out of the built content. The
 * lists of bundles and banks are read from JSON and given this server's addresses, while that of
 * the databases is put together from the files themselves. Versions are hashes taken without
 * addresses, and they come with the address under which At then answers with the list. Nothing is
 * kept here between calls.
 */
#include "server/Resources.h"

#include "app/storage/PathUtil.h"
#include "assets/AssetBundleInfo.h"
#include "assets/ResourceInfo.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"

using engine::Content;
using N7::Utils::PathUtil;

namespace server {
namespace {

// Ends with a slash, so that a content name can follow it as it is.
constexpr std::string_view folder = "/resources/", databases = ".db.compress";

using VersionInfo = N7::Download::GameResourceVersionEntity::VersionInfo;

// The tool has listed the set's files of that kind, which lie beside the list.
template <class List>
std::optional<std::string> ListOf(const std::string& kind, const std::string& set,
                                  const std::string& address) {
    const std::string file = kind + "/" + set + ".json";
    if (!Content::Find(file))
        return {};
    auto list = engine::FromJson<List>(Content::Read(file));
    // With kind "bundles" an entry named "x" gets an address ending in "/resources/bundles/x",
    // which At looks up as the file "bundles/x".
    for (auto& info : list.resources)
        info.url = address + kind + "/" + info.name;
    return engine::ToJson(list);
}

// Of the list without addresses: a server that moved to another port has nothing new.
VersionInfo VersionOf(const std::string& kind, const std::string& set, const std::string& address) {
    const auto file = Content::Find(kind + "/" + set + ".json");
    if (!file)
        return {};
    // The address turns the two round: "bundles/game.json" is the stored file, "game/bundles.json"
    // the list that ListOf fills with addresses. So the hash is not that of the bytes that are
    // sent.
    return {PathUtil::ToMD5Hash(engine::Files::Read(*file)), address + set + "/" + kind + ".json"};
}

std::string DatabaseList(const std::string& address) {
    N7::Download::ResourceList list;
    for (const std::string& name : Content::List("master", databases)) {
        const std::string bytes = Content::Read(name);
        // The address keeps the folder, the name loses it: "master/a.db.compress" becomes
        // "a.db.compress".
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
    reply.version.asset_bundle = VersionOf("bundles", set, address);
    reply.version.sound = VersionOf("banks", set, address);
    if (set == "game")
        reply.version.master_data = {PathUtil::ToMD5Hash(DatabaseList("")), address + "game/databases.json"};
    return reply;
}

std::string Resources::TablesVersion() {
    std::string all = DatabaseList("");
    for (const std::string& name : Content::List("server", ".csv"))
        all += Content::Read(name);
    return PathUtil::ToMD5Hash(all);
}

std::optional<std::string> Resources::At(const std::string& path, const std::string& server) {
    if (!path.starts_with(folder))
        return {};
    const std::string name = path.substr(folder.size()), address = server + std::string(folder);
    if (!PathUtil::IsSafeName(name))
        return {};
    if (name == "game/databases.json")
        return DatabaseList(address);
    // Without a slash the set is the whole name, and neither list matches.
    const std::string set = name.substr(0, name.find('/'));
    if (name == set + "/bundles.json")
        return ListOf<pemmit::ABControl::AssetBundleInfoList>("bundles", set, address);
    if (name == set + "/banks.json")
        return ListOf<N7::Download::ResourceList>("banks", set, address);
    // Whatever lies in other folders stays here: "server/prices.csv" gives nothing, though
    // TablesVersion reads that folder.
    const bool isServed = name.starts_with("bundles/") || name.starts_with("banks/") ||
                          (name.starts_with("master/") && name.ends_with(databases));
    const auto file = isServed ? Content::Find(name) : std::nullopt;
    return file ? std::optional(engine::Files::Read(*file)) : std::nullopt;
}

}  // namespace server
