/*
 * Keeps a set's list of bundles and the bundles loaded from it. LoadBundle goes through Find, Read
 * and Keep: Find locates the file, Read deciphers it into a Bundle, and Keep enters it in
 * loadAssets, where Loaded and LookInto find it. A file that can't be read is removed if its
 * contents no longer match the listed hash, so that the next comparison with the server marks it
 * again. Find needs a list, which comes from LoadLocalManifest, SetManifest or MergeManifest.
 */
#include "assets/AssetManager.h"

#include <algorithm>

#include "app/storage/AES.h"
#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "gk/LHB.h"
#include "network/LHBParam.h"
#include "network/N7GK.h"

namespace fs = std::filesystem;
using N7::Utils::PathUtil;

namespace pemmit::ABControl {
namespace {

// Empty for one that lies in the clear.
std::optional<gk::Bytes> Decipher(const AssetBundleInfo& info, std::string_view bytes) {
    // An empty result tells Read to use the bytes as they are, whatever encrypt_type says when
    // `encrypt` is off.
    if (!info.encrypt || info.encrypt_type == "NONE")
        return {};
    if (info.encrypt_type == "GK")
        return gk::LHB(LHBParam::VORLA()).Decode(gk::AsBytes(bytes), false);
    if (info.encrypt_type != "AES" && !info.encrypt_type.empty())
        throw engine::DataError("there is no cipher " + info.encrypt_type);
    auto clear = Data::Crypt::AES::DecryptAes(gk::AsBytes(bytes));
    // Passed on as it is, an empty result would mean a bundle in the clear, and Read would take
    // the ciphered bytes for its contents.
    if (!clear)
        throw engine::DataError("it can't be deciphered");
    return clear;
}

// As long as it lies there, a file that was damaged on the device counts as what had arrived, and no download
// would bring it again.
void RemoveIfDamaged(const AssetManager::Source& source) {
    try {
        // IsCurrent goes by the saved hash, which still tells what once arrived. Only with a hash
        // made anew from the contents does it notice the damage. A file that still matches stays,
        // even if Read failed for another reason, such as an unknown cipher.
        AssetManager::SaveMD5Hash(source.file, AssetManager::MakeMD5Hash(source.file));
        if (!AssetManager::IsCurrent(source.file, source.info.hash))
            fs::remove(source.file);
    } catch (const fs::filesystem_error& error) {
        engine::LogWarning(error.what());
    }
}

}  // namespace

void AssetManager::Initialize(const std::string& name) {
    set = name;
}

std::string AssetManager::LocalPath(std::string_view fileName) const {
    // For the set "game" and the usual list this ends in "game/game_asset_bundle.json", so sets
    // don't overwrite each other's lists.
    return PathUtil::ToTemporaryDirectoryPath(Format("{0}/{0}_{1}", set, fileName));
}

std::string AssetManager::AssetBundlePath() {
    return PathUtil::AssetPath() + "/assets";
}

std::string AssetManager::CacheFilePath(const std::string& name) {
    return Format("{0}/{1}", AssetBundlePath(), name);
}

void AssetManager::Clean() {
    // Has to come first: a download still running would go on to enter its bundle in the list that
    // is emptied here.
    StopDownload();
    UnloadAllBundles();
    infoList = {};
    loadedLocalManifest = false;
}

void AssetManager::LoadLocalManifest(std::string_view fileName) {
    infoList = {};
    loadedLocalManifest = false;
    if (!fs::exists(LocalPath(fileName)))
        return;
    try {
        const std::string bytes = engine::Files::Read(LocalPath(fileName));
        const auto crypter = N7GK::Instance()->GetBinaryCrypter();
        // Without a crypter the list is plain text. SaveLocalManifest makes the same choice, and
        // both must agree or the list can't be read back.
        const std::string text(crypter ? gk::AsText(crypter->Decode(gk::AsBytes(bytes))) : bytes);
        infoList = engine::FromJson<AssetBundleInfoList>(text);
        loadedLocalManifest = true;
    } catch (const std::exception& error) {
        engine::LogError("the list of bundles is damaged: " + std::string(error.what()));
        infoList = {};
    }
}

void AssetManager::SaveLocalManifest(std::string_view fileName) {
    if (fileName.empty())
        return;
    const std::string text = engine::ToJson(infoList);
    const auto crypter = N7GK::Instance()->GetBinaryCrypter();
    engine::Files::Write(LocalPath(fileName),
                         crypter ? gk::AsText(crypter->Encode(gk::AsBytes(text))) : text);
    loadedLocalManifest = true;
}

bool AssetManager::IsLoadLocalManifest() const {
    // A marked bundle is excused, since its file is still to come. A list that was loaded but
    // names nothing passes as well.
    return loadedLocalManifest && std::ranges::all_of(infoList.resources, [](const AssetBundleInfo& info) {
               return info.needDownload || fs::exists(CacheFilePath(info.name));
           });
}

std::optional<AssetManager::Source> AssetManager::Find(const std::string& name) const {
    if (!PathUtil::IsSafeName(name))
        return {};
    // A bundle that really is listed and stored under a name with "_low" goes before the halved
    // form of another.
    if (const auto* info = infoList.Find(name))
        if (const fs::path file = CacheFilePath(name); fs::is_regular_file(file))
            return Source{*info, file};
    if (!name.ends_with(LowSuffix))
        return {};
    // "card/image_000012_low" becomes "card/image_000012" at half detail. The Source then carries
    // the record and file of the full bundle, while LoadBundle still keeps the result under the
    // name with the suffix.
    auto full = Find(name.substr(0, name.size() - LowSuffix.size()));
    if (full)
        full->detail = Bundle::Detail::Half;
    return full;
}

std::unique_ptr<Bundle> AssetManager::Read(const Source& source) {
    try {
        const std::string bytes = engine::Files::Read(source.file);
        const auto clear = Decipher(source.info, bytes);
        return std::make_unique<Bundle>(clear ? gk::AsText(*clear) : bytes, source.detail);
    } catch (const std::exception& error) {
        engine::LogError("bundle " + source.info.name + ": " + error.what());
        RemoveIfDamaged(source);
        return {};
    }
}

Bundle* AssetManager::Loaded(std::string_view name) const {
    const auto found = loadAssets.find(name);
    return found == loadAssets.end() ? nullptr : found->second.bundle.get();
}

Bundle* AssetManager::LoadBundle(const std::string& name) {
    if (Bundle* loaded = Loaded(name))
        return loaded;
    const auto source = Find(name);
    // Worth a warning only if the list knows the name: then the file has gone or has not arrived
    // yet. Any other unknown name gives null silently.
    if (!source && infoList.Find(name))
        engine::LogWarning(Format("{0} is not found.", CacheFilePath(name)));
    return source ? Keep(name, Read(*source)) : nullptr;
}

Bundle* AssetManager::Keep(const std::string& name, std::unique_ptr<Bundle> bundle) {
    if (bundle) {
        // Lets the bundle reach others of the set by name. It holds a bare pointer to this
        // manager, so no kept bundle may be used after the manager has gone.
        bundle->neighbour = [this](const std::string& other) { return LoadBundle(other); };
        // Somebody else may have been faster, and his pictures are in use.
        loadAssets.try_emplace(name, Kept{std::move(bundle), ++lastTurn});
    }
    // Gives the bundle that was kept first, not necessarily the one handed in. After a failed read
    // it is null, unless the name was loaded in the meantime.
    return Loaded(name);
}

void AssetManager::LookInto(const std::string& bundleName, std::string_view name,
                            const std::function<bool(Bundle&, std::string_view)>& look) const {
    Bundle* bundle = Loaded(bundleName);
    if (!bundle)
        return engine::LogError("No loaded bundle: " + bundleName);
    try {
        // The name is tried as given, then without its suffix, because a halved bundle comes from
        // the full file, where pictures bear their plain names.
        if (!look(*bundle, name) && name.ends_with(LowSuffix))
            look(*bundle, name.substr(0, name.size() - LowSuffix.size()));
    } catch (const engine::DataError& error) {
        engine::LogError(bundleName + ": " + error.what());
    }
}

std::vector<std::string> AssetManager::LoadAssetBundleNames() const {
    std::vector<std::string> names;
    for (const auto& [name, kept] : loadAssets)
        names.push_back(name);
    // The map goes by name, so the order of loading has to be restored from the turns that Keep
    // gave out.
    std::ranges::sort(names, {}, [this](const std::string& name) { return loadAssets.at(name).turn; });
    return names;
}

}  // namespace pemmit::ABControl
