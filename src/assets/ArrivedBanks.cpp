/*
 * Checks sound banks against the MD5 hash in the .meta file beside each. RemoveIfDamaged deletes a
 * bank that differs but leaves its .meta, which AreAllThere then reports as a loss. ForgetLost
 * deletes such leftovers, so that the bank no longer counts as missing.
 */
#include "assets/ArrivedBanks.h"

#include <vector>

#include "app/storage/PathUtil.h"
#include "assets/DownloadManager.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"

namespace fs = std::filesystem;

namespace N7::Download {
namespace {

// Stays when its bank goes, and so tells that there was one.
fs::path HashOf(const fs::path& bank) {
    // Added behind the whole name, so that Lost gets the bank's path back by cutting the last
    // extension.
    return bank.string() + ".meta";
}

fs::path Folder() {
    return DownloadManager::ToSoundPath("");
}

std::vector<fs::path> Lost() {
    std::vector<fs::path> lost;
    for (const auto& entry : fs::directory_iterator(Folder()))
        if (fs::path bank = entry.path(); bank.extension() == ".meta" && !fs::exists(bank.replace_extension()))
            lost.push_back(std::move(bank));
    return lost;
}

}  // namespace

bool ArrivedBanks::AreAllThere() {
    // The folder is checked first because listing a missing one throws.
    return fs::is_directory(Folder()) && Lost().empty();
}

void ArrivedBanks::RemoveIfDamaged(const fs::path& bank) {
    try {
        // A bank without a .meta cannot be judged and stays. Letter case in the hash does not
        // matter.
        if (fs::exists(bank) && fs::exists(HashOf(bank)) &&
            engine::Lowered(engine::Files::Read(HashOf(bank))) !=
                engine::Lowered(Utils::PathUtil::ToMD5Hash(engine::Files::Read(bank))))
            fs::remove(bank);
    } catch (const fs::filesystem_error& error) {
        engine::LogWarning(error.what());
    }
}

void ArrivedBanks::ForgetLost() {
    fs::create_directories(Folder());
    // Lost has finished its listing before the first file is removed.
    for (const fs::path& bank : Lost())
        fs::remove(HashOf(bank));
}

}  // namespace N7::Download
