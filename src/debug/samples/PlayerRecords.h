#pragma once

#include <vector>

#include "data/player/DataStore.h"

// The records of one of the player's lists in its order; none while the server has not sent it.
template <class T>
std::vector<engine::Shared<T>> RecordsOf(const N7::Data::DataStore::List<T>& list) {
    std::vector<engine::Shared<T>> records;
    if (list)
        for (const auto& [id, record] : *list)
            records.push_back(record);
    return records;
}
