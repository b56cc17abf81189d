#include "data/master/MasterTable.h"

namespace N7::Data {

void MasterRows::Fill(std::vector<Record> records) {
    const ptrdiff_t idOffset = RecordClass().Find("id")->offset;
    std::vector<Place> found(records.size());
    for (uint32_t row = 0; row < records.size(); ++row)
        found[row] = {
            *reinterpret_cast<const int64_t*>(static_cast<const char*>(records[row].get()) + idOffset), row};
    std::ranges::sort(found, {}, &Place::id);
    if (std::ranges::adjacent_find(found, {}, &Place::id) != found.end())
        throw engine::DataError("An element with the same key already exists in the dictionary.");
    rows = std::move(records);
    places = std::move(found);
    absent = false;
}

const MasterRows::Record* MasterRows::Find(int64_t id) const {
    const auto place = std::ranges::lower_bound(places, id, {}, &Place::id);
    return place != places.end() && place->id == id ? &rows[place->row] : nullptr;
}

}  // namespace N7::Data
