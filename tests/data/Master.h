#pragma once

#include <sqlite3.h>

#include <stdexcept>

#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"

// Master tables for one test, written as rows: `Master master; master.Add(&MasterDataContainer::cards,
// card);`
class Master {
public:
    Master() { N7::Data::MasterDataStore::Install(container); }
    ~Master() { N7::Data::MasterDataStore::Install(nullptr); }

    template <class T>
    void Set(N7::Data::MasterTable<T> N7::Data::MasterDataContainer::*table, const std::vector<T>& rows) {
        std::vector<N7::Data::MasterRows::Record> records;
        for (const T& row : rows)
            records.push_back(std::make_shared<T>(row));
        ((*container).*table).Fill(std::move(records));
    }

    const std::shared_ptr<N7::Data::MasterDataContainer> container =
        std::make_shared<N7::Data::MasterDataContainer>();
};

// A row with some of its members set, the way designated initialisers would.
template <class T, class Setter>
T With(Setter set) {
    T row;
    set(row);
    return row;
}

// The bytes of a database that these statements make.
inline std::vector<uint8_t> DatabaseOf(const std::string& sql) {
    sqlite3* connection = nullptr;
    sqlite3_open(":memory:", &connection);
    if (sqlite3_exec(connection, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(connection));
    sqlite3_int64 size = 0;
    unsigned char* bytes = sqlite3_serialize(connection, "main", &size, 0);
    std::vector<uint8_t> database(bytes, bytes + size);
    sqlite3_free(bytes);
    sqlite3_close(connection);
    return database;
}
