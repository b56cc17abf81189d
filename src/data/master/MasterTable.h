#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// The rows of one table, in the order of the file. What reads and writes rows works on this class, which
// knows them by their member list alone.
class MasterRows {
public:
    using Record = std::shared_ptr<void>;

    // A table that was never filled is absent, which is not the same as empty.
    bool IsAbsent() const { return absent; }
    size_t Size() const { return rows.size(); }
    const void* At(size_t place) const { return rows[place].get(); }
    const Record* Find(int64_t id) const;  // null when there is no such row
    const engine::Class& RecordClass() const { return record(); }
    Record NewRecord() const { return make(); }
    // Throws DataError when two rows have the same id; the table then keeps what it had.
    void Fill(std::vector<Record> records);
    // The same where the file has keys of its own, one for each record: rows are then found by those.
    void Fill(std::vector<Record> records, const std::vector<int64_t>& keys);
    void MakeAbsent();
    std::vector<int64_t> Keys() const;  // in the order of the rows

protected:
    MasterRows(const engine::Class& (*record)(), Record (*make)()) : record(record), make(make) {}

    std::vector<Record> rows;

private:
    struct Place {
        int64_t id;
        uint32_t row;
    };

    const engine::Class& (*record)();
    Record (*make)();
    bool absent = true;
    std::vector<Place> places;  // by id
};

template <class T>
class MasterTable : public MasterRows {
public:
    MasterTable() : MasterRows(&engine::ClassOf<T>, []() -> Record { return std::make_shared<T>(); }) {}

    // Empty when there is no such row.
    Row<T> Find(int64_t id) const {
        const Record* row = MasterRows::Find(id);
        return row ? Share(*row) : Row<T>();
    }
    Rows<T> All() const {
        return Where([](const T&) { return true; });
    }
    template <class Condition>
    Row<T> First(Condition holds) const {
        const auto row = std::ranges::find_if(rows, [&](const Record& row) { return holds(Read(row)); });
        return row == rows.end() ? Row<T>() : Share(*row);
    }
    template <class Condition>
    Rows<T> Where(Condition holds) const {
        Rows<T> found;
        for (const Record& row : rows)
            if (holds(Read(row)))
                found.push_back(Share(row));
        return found;
    }

private:
    static const T& Read(const Record& row) { return *static_cast<const T*>(row.get()); }
    static Row<T> Share(const Record& row) { return std::static_pointer_cast<const T>(row); }
};

}  // namespace N7::Data
