#include "data/master/MasterTable.h"

namespace N7::Data {

void MasterRows::Fill(std::vector<Record> records) {
    const ptrdiff_t idOffset = RecordClass().Find("id")->offset;
    std::vector<int64_t> ids;
    ids.reserve(records.size());
    for (const Record& row : records)
        ids.push_back(*reinterpret_cast<const int64_t*>(static_cast<const char*>(row.get()) + idOffset));
    Fill(std::move(records), ids);
}

void MasterRows::Fill(std::vector<Record> records, const std::vector<int64_t>& keys) {
    std::vector<Place> found(records.size());
    for (uint32_t row = 0; row < records.size(); ++row)
        found[row] = {keys[row], row};
    std::ranges::sort(found, {}, &Place::id);
    if (std::ranges::adjacent_find(found, {}, &Place::id) != found.end())
        throw engine::DataError("An element with the same key already exists in the dictionary.");
    rows = std::move(records);
    places = std::move(found);
    absent = false;
}

void MasterRows::MakeAbsent() {
    Fill({});
    absent = true;
}

std::vector<int64_t> MasterRows::Keys() const {
    std::vector<int64_t> keys(places.size());
    for (const Place& place : places)
        keys[place.row] = place.id;
    return keys;
}

const MasterRows::Record* MasterRows::Find(int64_t id) const {
    const auto place = std::ranges::lower_bound(places, id, {}, &Place::id);
    return place != places.end() && place->id == id ? &rows[place->row] : nullptr;
}

}  // namespace N7::Data
