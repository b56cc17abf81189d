#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Members.h"

namespace server {

// What Table does without knowing its rows.
class AnyTable {
public:
    // Reads every table anew and looks at each row; the master tables must be installed. Tells what is wrong,
    // with file and line, and names files that no table reads.
    static std::vector<std::string> CheckAll();

protected:
    explicit AnyTable(const std::string& name);
    ~AnyTable();

    // Fills a list of records. Throws std::runtime_error with file and line.
    void Read(const engine::Type& list, void* rows) const;
    [[noreturn]] void Miss(int64_t id) const;

    virtual size_t size() const = 0;
    virtual void Forget() const = 0;
    virtual void CheckRow(size_t index) const = 0;
    static void CheckItems(const engine::Type& type, const void* value);

private:
    void Check(std::vector<std::string>& errors) const;

    const std::string file;
    mutable std::vector<int> lines;  // of the rows
};

// Rows that only the server knows: odds, prices, enemies, rewards. It stands outside any function, and reads
// content/server/NAME.csv when it is first used:
//
//     struct Product { int64_t id = 0; Item price; std::vector<Item> items; RECORD(Product, id, price, items)
//     }; const Table<Product> products{"shop/products"};
//
// The text is that of the master tables (docs/content.md); cells may also be enumerations by name, items, and
// lists separated by blanks. A test reads all tables, sees that ids are unique and items exist, and calls a
// row's `void Check() const`, if there is one, which throws what else is wrong.
template <class Row>
class Table final : AnyTable {
public:
    explicit Table(const std::string& name) : AnyTable(name) {}

    const std::vector<Row>& All() const {
        std::lock_guard guard(lock);
        if (!isRead)
            Read(engine::TypeOf<std::vector<Row>>(), &rows);
        isRead = true;
        return rows;
    }
    auto begin() const { return All().begin(); }
    auto end() const { return All().end(); }
    size_t size() const override { return All().size(); }

    // By the column `id`. For an id from a request: null when there is none.
    const Row* Find(int64_t id) const {
        for (const Row& row : All())
            if (row.id == id)
                return &row;
        return nullptr;
    }
    // For an id from other rows: throws when there is none.
    const Row& At(int64_t id) const {
        const Row* row = Find(id);
        if (!row)
            Miss(id);
        return *row;
    }
    // Copies of those with this value: `odds.Where(&Odds::gacha_id, id)`.
    template <class Value>
    std::vector<Row> Where(Value Row::*column, const std::type_identity_t<Value>& value) const {
        std::vector<Row> found;
        for (const Row& row : All())
            if (row.*column == value)
                found.push_back(row);
        return found;
    }

private:
    void Forget() const override {
        std::lock_guard guard(lock);
        isRead = false;
    }
    void CheckRow(size_t index) const override {
        const Row& row = All()[index];
        CheckItems(engine::TypeOf<Row>(), &row);
        if constexpr (requires { row.id + 0; })
            if (Find(row.id) != &row)
                throw engine::DataError("the id " + std::to_string(row.id) + " is taken");
        if constexpr (requires { row.Check(); })
            row.Check();
    }

    mutable std::mutex lock;
    mutable std::vector<Row> rows;
    mutable bool isRead = false;
};

}  // namespace server
