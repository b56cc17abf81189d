#pragma once

#include <optional>
#include <string>
#include <vector>

// What a device calls itself when it asks for an account: 64 lowercase hexadecimal digits that nobody can
// guess.
std::string NewIdentity();

// Another account from now on, also after the next start; the one before is set aside. Throws when it can't
// be stored; the device keeps the one that it has then.
void TakeIdentity(const std::string& uuid, const std::string& userCode);

// The identity to which an account is being moved. The server may have moved it while the reply got lost or
// the game was ended, and then only this identity finds it again: it is stored before the server hears of it,
// and kept until the game knows what became of the move.
struct PendingMove {
    std::string uuid;
    std::vector<std::string> userCodes;  // which the player has named: any of them may have moved

    static PendingMove For(const std::string& userCode);  // the same identity for all of them
    static std::optional<PendingMove> Find();
    static void Forget();
    // The player has taken yet another account since: this one is kept as a replaced identity is.
    static void SetAside();
};
