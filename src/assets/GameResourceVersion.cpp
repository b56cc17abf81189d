/*
 * Compares the version of a set of files on this device with the one the server reports. The local
 * version is an encrypted JSON file for each set, written by Save and read by GetLocalVersion. The
 * overloads that take a ResourceType only turn it into the set's name. Check reads the local file
 * and then goes through ProgressDownload, which sends the request.
 */
#include "assets/GameResourceVersion.h"

#include "app/storage/AES.h"
#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "data/api/APICallBack.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

using N7::Utils::PathUtil;
using pemmit::Data::Crypt::AES;

namespace {

constexpr const char* LIST_DIR_NAME = "v_lists/";
constexpr const char* LOCAL_VERSION_FILE_FORMAT = "{0}_r_v.json";

std::string VersionFile(const std::string& set) {
    // The name becomes part of a path, so it is checked here, where reading and saving both pass.
    if (!PathUtil::IsSafeName(set))
        throw engine::DataError("no set of files can be named " + set);
    return PathUtil::ToTemporaryDirectoryPath(LIST_DIR_NAME + Format(LOCAL_VERSION_FILE_FORMAT, set));
}

}  // namespace

void GameResourceVersion::Check(ResourceType resourceType, const Answer& callback,
                                const Failed& errorCallback) {
    Check(N7::Download::ResouceTypeExtension::ToString(resourceType), callback, errorCallback);
}

void GameResourceVersion::Check(const std::string& set, const Answer& callback, const Failed& errorCallback) {
    ProgressDownload(
        set,
        [local = GetLocalVersion(set), callback](const Entity&, const Entity& server) {
            callback(!local.Equals(server));
        },
        errorCallback);
}

void GameResourceVersion::ProgressDownload(ResourceType resourceType, const VersionCheckEndCallback& callback,
                                           const Failed& errorCallback) {
    ProgressDownload(N7::Download::ResouceTypeExtension::ToString(resourceType), callback, errorCallback);
}

void GameResourceVersion::ProgressDownload(const std::string& set, const VersionCheckEndCallback& callback,
                                           const Failed& errorCallback) {
    // The local side is handed over as an empty entity: to its receiver, nothing counts as
    // present.
    Entity::Get(
        Entity::Request{set}, [callback](const Entity& server) { callback({}, server); }, errorCallback,
        N7::Utils::APICallBack::Timeout);
}

GameResourceVersion::Entity GameResourceVersion::GetLocalVersion(const std::string& set) {
    // Stands outside the try, so a bad set name throws to the caller, while a file that is absent,
    // undecipherable or malformed gives an empty version. Check then asks for a download as soon
    // as the server names any version.
    const std::string file = VersionFile(set);
    if (!std::filesystem::exists(file)) {
        engine::LogWarning("local manifest 404 : " + file);
        return {};
    }
    try {
        const std::string bytes = engine::Files::Read(file);
        if (const auto text = AES::DecryptAes(gk::AsBytes(bytes)))
            return engine::FromJson<Entity>(gk::AsText(*text));
        engine::LogWarning("LocalVersionFile load failed. [it can't be deciphered]");
    } catch (const std::exception& error) {
        engine::LogWarning(Format("LocalVersionFile load failed. [{0}]", error.what()));
    }
    return {};
}

void GameResourceVersion::Save(const Entity& version, const std::string& set) {
    engine::Files::Write(VersionFile(set), gk::AsText(AES::EncryptAes(gk::AsBytes(engine::ToJson(version)))));
}
