/*
 * Stores a settings object as enciphered XML, one file for each class. Save goes from the members
 * to XML, cipher text and file, and Load takes the same way back. Both derive the path from the
 * class name and the cipher from the deployment's key, so renaming a class or changing the key
 * leaves its stored settings behind.
 */
#include "app/storage/BasePref.h"

#include "app/Deployment.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Xml.h"
#include "gk/ODF.h"

namespace N7::Preferences {
namespace {

gk::ODF Cipher() {
    return gk::ODF(gk::Vantorik(Deployment::Current().settingsKey));
}

// "N7::Devtools::UUIDList" is kept in "N7.Devtools.UUIDList_zip.vrl".
std::filesystem::path PathOf(std::string_view className) {
    const std::string name = engine::Replaced(std::string(className), "::", ".");
    return engine::Files::Persistent() / (name + "_zip.vrl");
}

}  // namespace

void PrefFile::Save(std::string_view className, const engine::Type& type, const void* settings) {
    std::string xml = engine::ToXml(type, settings);
    gk::Bytes file;
    try {
        // Done in full before the file is touched, so a failure here leaves the stored settings as
        // they were.
        file = Cipher().Encode(gk::AsBytes(xml), gk::ENCODE::VANTORIK);
    } catch (const gk::Error& error) {
        engine::LogError(std::string("暗号化失敗:") + error.what());
        throw;
    }
    engine::Files::Write(PathOf(className), gk::AsText(file));
}

bool PrefFile::Load(std::string_view className, const engine::Type& type, void* settings) {
    std::filesystem::path path = PathOf(className);
    try {
        // Having no file is normal before the first Save, so it gives no warning.
        if (!std::filesystem::exists(path))
            return false;
        gk::Bytes xml = Cipher().Decode(gk::AsBytes(engine::Files::Read(path)));
        // Reads straight into the caller's object, which may be partly filled when this throws;
        // LoadPref then returns a new one instead.
        engine::FromXml(gk::AsText(xml), type, settings);
        return true;
    } catch (const std::filesystem::filesystem_error& error) {
        engine::LogWarning(std::string("ファイルが存在しない ") + error.what());
    } catch (const gk::Error& error) {
        engine::LogWarning(std::string("復号失敗 ") + error.what());
    } catch (const engine::DataError& error) {
        engine::LogWarning(error.what());
    }
    return false;
}

void PrefFile::Clear(std::string_view className) {
    std::filesystem::path path = PathOf(className);
    engine::LogInfo("delete " + path.string());
    std::error_code error;
    // With an error code this does not throw, and a file that isn't there is no error.
    std::filesystem::remove(path, error);
    if (error)
        engine::LogWarning("failed to delete" + error.message());
}

}  // namespace N7::Preferences
