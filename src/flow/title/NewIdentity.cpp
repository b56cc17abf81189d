/*
 * Makes identities, switches the device to another account, and keeps a record of a move that
 * isn't settled. TakeIdentity saves the player file first and clears what was cached for the old
 * player only when that has worked. PendingMove uses the player file's format in a directory of
 * its own.
 */
#include "flow/title/NewIdentity.h"

#include <openssl/rand.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "battle/session/BattleContinueController.h"
#include "data/api/ApplicationInitialize.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/DataStore.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/base/Strings.h"

std::string NewIdentity() {
    std::array<unsigned char, 32> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1)
        throw std::runtime_error("no random numbers");
    std::string digits;
    for (const unsigned char byte : bytes) {
        // The high half comes first: byte 63 is 0x3f and gives "3", then "f". So 32 bytes make 64
        // digits.
        digits += "0123456789abcdef"[byte >> 4];
        digits += "0123456789abcdef"[byte & 15];
    }
    return digits;
}

void TakeIdentity(const std::string& uuid, const std::string& userCode) {
    auto& identity = N7::LocalData::UserGameData::Instance();
    // Has to come before the fields change, since it compares with the old code. A new uuid for
    // the same code sets nothing aside.
    if (identity.IsLoaded() && identity.UserCode != userCode)
        identity.SetAside();
    identity.UUID = uuid;
    identity.UserCode = userCode;
    try {
        identity.Save();
    } catch (const std::exception&) {
        // Memory already holds the new values here, so the stored ones are read back before the
        // error goes on.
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
    PendingMove move = Find().value_or(PendingMove{NewIdentity(), {}});
    if (std::ranges::count(move.userCodes, userCode) > 0)
        return move;
    move.userCodes.push_back(userCode);
    auto file = MoveFile();
    file.UUID = move.uuid;
    file.UserCode.clear();
    // Codes A1 and B2 are stored as "A1 B2", which Find splits again, so a code must not contain a
    // space.
    for (const std::string& code : move.userCodes)
        file.UserCode += (file.UserCode.empty() ? "" : " ") + code;
    file.Save();
    return move;
}

std::optional<PendingMove> PendingMove::Find() {
    auto file = MoveFile();
    if (!file.Load(true))
        return {};
    return PendingMove{file.UUID, engine::SplitAt(file.UserCode, ' ')};
}

void PendingMove::Forget() {
    MoveFile().Delete();
}

void PendingMove::SetAside() {
    if (Find())
        MoveFile().SetAside();
    // Also removes a record that Find could not load.
    Forget();
}
