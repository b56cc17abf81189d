#pragma once

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"

// Whole tables, for rules that go over all their rows. Empty while none are installed.
namespace N7::Data {

Rows<MasterCardData> AllCards();
Rows<MasterAccessoryData> AllAccessories();

// For searching such lists.
template <class T>
bool CheckId(const Row<T>& obj, int64_t id) {
    return obj->id == id;
}

}  // namespace N7::Data
