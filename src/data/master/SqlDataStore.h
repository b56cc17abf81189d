#pragma once

#include <cstdint>
#include <span>
#include <string_view>

struct sqlite3;

namespace N7::Data {

class MasterRows;

// A database that lies in memory, open for reading.
class SqlDataStore {
public:
    // The bytes must outlive the store.
    explicit SqlDataStore(std::span<const uint8_t> database);
    ~SqlDataStore();
    SqlDataStore(const SqlDataStore&) = delete;
    SqlDataStore& operator=(const SqlDataStore&) = delete;

    // Reads the whole table. A column fills the member of exactly its name; columns without a member are
    // skipped, members without a column or with a NULL keep their first value. Throws DataError when the
    // table is missing or damaged or a value does not fit; `rows` is then unchanged.
    void Fetch(std::string_view table, MasterRows& rows) const;

private:
    sqlite3* connection = nullptr;
};

}  // namespace N7::Data
