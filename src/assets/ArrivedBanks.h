#pragma once

#include <filesystem>

namespace N7::Download {

// The sound banks that have arrived on this device. One that has gone since, as a device makes room, or that was
// damaged there comes again with the next login.
struct ArrivedBanks {
    static bool AreAllThere();
    // Removes a bank that is no longer what has arrived.
    static void RemoveIfDamaged(const std::filesystem::path& bank);
    // After a download: what no set has brought back is not missed any more.
    static void ForgetLost();
};

}  // namespace N7::Download
