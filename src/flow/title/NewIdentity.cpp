#include "flow/title/NewIdentity.h"

#include <openssl/rand.h>

#include <array>
#include <stdexcept>

#include "battle/session/BattleContinueController.h"
#include "data/api/ApplicationInitialize.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/DataStore.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"

std::string NewIdentity() {
    std::array<unsigned char, 32> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1)
        throw std::runtime_error("no random numbers");
    std::string digits;
    for (const unsigned char byte : bytes) {
        digits += "0123456789abcdef"[byte >> 4];
        digits += "0123456789abcdef"[byte & 15];
    }
    return digits;
}

void TakeIdentity(const std::string& uuid, const std::string& userCode) {
    auto& identity = N7::LocalData::UserGameData::Instance();
    if (identity.IsLoaded() && identity.UserCode != userCode)
        identity.SetAside();
    identity.UUID = uuid;
    identity.UserCode = userCode;
    try {
        identity.Save();
    } catch (const std::exception&) {
        identity.Load(true);
        throw;
    }
    identity.Load(true);
    UserManager::ClearCache();
    N7::Data::DataStore::PurgeAll();
    Battle::BattleContinueController::ForgetWhatWasRead();
    N7::ClubWorking::ClubWorkingNotices::CancelAllLocalPush();
}

namespace {

N7::LocalData::UserGameData MoveFile() {
    N7::LocalData::UserGameData file;
    // Only the server that was asked knows it.
    file.SetSavePathDir(ApplicationInitialize::ServerConnectSetting::user_data_dir + "_Moving");
    return file;
}

}  // namespace

PendingMove PendingMove::For(const std::string& userCode) {
    if (const auto last = Find(); last && last->userCode == userCode)
        return *last;
    auto file = MoveFile();
    file.UUID = NewIdentity();
    file.UserCode = userCode;
    file.Save();
    return {file.UUID, userCode};
}

std::optional<PendingMove> PendingMove::Find() {
    auto file = MoveFile();
    return file.Load(true) ? std::optional(PendingMove{file.UUID, file.UserCode}) : std::nullopt;
}

void PendingMove::Forget() {
    MoveFile().Delete();
}
