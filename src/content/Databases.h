#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace N7::Data {
struct MasterDataContainer;
}

namespace content {

// One of the master databases ("cards.db"), with all its tables, as SQLite stores it.
std::vector<uint8_t> MakeDatabase(N7::Data::MasterDataContainer& tables, std::string_view file);

}  // namespace content
