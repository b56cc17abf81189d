#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

struct sqlite3;

namespace N7::Data {

class MasterRows;

// A database, open for reading.
class SqlDataStore {
public:
    using Cell = std::optional<std::string>;

    // A database in memory; the bytes must outlive the store.
    explicit SqlDataStore(std::span<const uint8_t> database);
    // Throws DataError when there is no such file.
    explicit SqlDataStore(const std::string& databasePath);
    ~SqlDataStore();
    SqlDataStore(const SqlDataStore&) = delete;
    SqlDataStore& operator=(const SqlDataStore&) = delete;

    // Whatever is asked of it afterwards throws DataError.
    void Close();

    // What downloaded tables may take in memory, all together. A small file can hold rows without end.
    static constexpr size_t MostMemory = 64 << 20;

    // Reads the whole table, and returns what it takes of that room. A column fills the member of exactly its
    // name; columns without a member are skipped, members without a column keep their first value, and a NULL
    // is zero or nothing. Records, lists and maps are stored as blobs of JSON. Throws DataError when the
    // table is missing, damaged or too large, or a value does not fit; `rows` is then unchanged.
    size_t Fetch(std::string_view table, MasterRows& rows, size_t room = MostMemory) const;
    // Does nothing without a record. As no store is open for writing, the database refuses with a DataError.
    template <class T>
    void InsertOrReplace(std::string_view table, const T* data) {
        if (data)
            InsertOrReplace(table, engine::ClassOf<T>(), data);
    }

    // The values of a JSON object whose keys are numbers, in its order. Throws DataError for any other key
    // and for a number that stands twice.
    template <class T>
    static std::vector<T> Parse(std::string_view text) {
        std::vector<T> values;
        for (const auto& [number, value] : engine::FromJson<engine::OrderedMap<int32_t, T>>(text))
            values.push_back(value);
        return values;
    }

    std::vector<std::string> DatabaseTables() const;
    // A table as text: the names of its columns, then its rows.
    std::vector<std::vector<Cell>> TableData(std::string_view tablename) const;
    // The same for all databases with the same tables, whatever stands in them.
    std::string CalculateHash() const;

    // Databases that come with the game as plain files. Each is opened when it is first asked for and stays
    // open. Master data is not among them: MasterDataStore has it.

    // Opens a file and, if there is a name for it, keeps it under that name.
    static void Load(const std::string& databasePath, const std::string& dbkey = "");
    // Copies a shipped database to the player's folder and opens it there.
    static void LoadDatabase(const std::string& dbname);
    // Sees to it that the database with such records is open. Its name; empty for records without one.
    static std::string OpenConnection(const engine::Class& record);
    // Fills `rows` from there. False when there is no such database.
    static bool FetchMap(MasterRows& rows);

private:
    void InsertOrReplace(std::string_view table, const engine::Class& record, const void* data);

    sqlite3* connection = nullptr;
};

}  // namespace N7::Data
