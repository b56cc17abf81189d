#pragma once

#include <span>

#include "data/master/MasterEnumerations.h"
#include "network/APIClient.h"

namespace N7::Utils {

struct DataUtil {
    // After rewards of these kinds: asks the server anew for the lists that have changed. Cards and the purse
    // only on request. The lists arrive in any order.
    static void UpdateDataByItemCategory(std::span<const Data::ItemCategory> items, bool updateHeader,
                                         bool updateCard,
                                         const pemmit::Network::APIClient::Failed& errorCallback,
                                         const pemmit::Network::APIClient::Timeout& timeoutCallback);
    // After rewards of any kind: reads those lists of items anew that the cache has. Nobody is told of a
    // failure.
    static void UpdateKnownItems();
    // The same with the purse, the cards and the parties: nobody knows what has changed.
    static void UpdatePossessions();

    // A call has failed. What it was to read is stale now, and so is what its chain would have read next.
    static void MarkStale();
    static bool IsStale();
    // Reads all lists anew that the cache has. It is stale no longer, unless one of these calls fails too.
    static void UpdateKnownLists();
};

}  // namespace N7::Utils
