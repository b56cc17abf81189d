#pragma once

#include <stdexcept>

#include "engine/base/Log.h"

namespace N7::Data {

// What the call gives, or an empty value when it asks for a row that our tables lack: the server, or another
// player's game, may be newer. The log names the row.
//     if (const auto dish = IfKnown([&] { return MasterDataStore::GetNoodleData(id); }))
template <class Call>
auto IfKnown(Call call) {
    try {
        return call();
    } catch (const std::invalid_argument&) {
        // It was logged.
    } catch (const std::out_of_range& error) {
        engine::LogWarning(error.what());
    }
    return decltype(call())();
}

}  // namespace N7::Data
