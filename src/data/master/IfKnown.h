#pragma once

#include <stdexcept>

namespace N7::Data {

// What the call gives, or an empty value when it asks for a row that our tables lack: the server, or another
// player's game, may be newer. The log names the row.
//     if (const auto dish = IfKnown([&] { return MasterDataStore::GetNoodleData(id); }))
template <class Call>
auto IfKnown(Call call) {
    try {
        return call();
    } catch (const std::invalid_argument&) {
        return decltype(call())();
    }
}

}  // namespace N7::Data
