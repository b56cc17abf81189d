/*
 * Fills the server's tables from CSV and checks them by the engine's type descriptions, so nothing
 * here depends on the type of a row. Tables enter a shared list as they are constructed. The first
 * use of one leads to Read, which matches the header to the record's members and then appends row
 * by row. CheckAll goes through the list to read each table afresh and, if that went well, once
 * more to look at the rows.
 */
#include "server/Table.h"

#include "engine/base/Content.h"
#include "engine/base/CsvReader.h"
#include "server/Item.h"

using engine::CsvReader;
using engine::Kind;

namespace server {
namespace {

// A local static, because tables are globals of other source files and may register before this
// one is initialized. Built within the first global table's constructor, it is also destroyed
// after that table, whose destructor still needs it.
std::vector<const AnyTable*>& Tables() {
    static std::vector<const AnyTable*> tables;
    return tables;
}

using Columns = std::vector<const engine::Member*>;

// The result follows the header, so columns may stand in any order, and a member without a column
// keeps its default. Members with flags are refused like unknown names.
Columns ReadColumns(const std::vector<CsvReader::Cell>& names, const engine::Class& record) {
    Columns columns;
    for (const CsvReader::Cell& name : names) {
        columns.push_back(record.Find(name.value_or("")));
        if (!columns.back() || columns.back()->flags)
            throw engine::DataError("no column \"" + name.value_or("") + "\"");
    }
    return columns;
}

void ReadRow(const std::vector<CsvReader::Cell>& cells, const Columns& columns, void* row) {
    if (cells.size() != columns.size())
        throw engine::DataError(std::to_string(cells.size()) + " cells for " +
                                std::to_string(columns.size()) + " columns");
    // A cell without a value leaves the member as append made it.
    for (size_t i = 0; i < cells.size(); ++i)
        if (cells[i] && !engine::ReadText(columns[i]->type(), columns[i]->In(row), *cells[i]))
            throw engine::DataError(std::string(columns[i]->name) + " cannot be \"" + *cells[i] + "\"");
}

}  // namespace

AnyTable::AnyTable(const std::string& name) : file("server/" + name + ".csv") {
    Tables().push_back(this);
}

AnyTable::~AnyTable() {
    std::erase(Tables(), this);
}

void AnyTable::Read(const engine::Type& list, void* rows) const {
    if (!engine::Content::Find(file))
        throw std::runtime_error(file + ": is missing");
    const std::string text = engine::Content::Read(file);
    CsvReader reader(text);
    // A read that threw may have left some rows behind, and Table::All tries again at the next
    // use.
    list.clear(rows);
    lines.clear();
    try {
        const Columns columns = ReadColumns(reader.Next(), list.element().record());
        for (auto cells = reader.Next(); !cells.empty(); cells = reader.Next()) {
            ReadRow(cells, columns, list.append(rows));
            lines.push_back(reader.line);
        }
    } catch (const engine::DataError& error) {
        throw std::runtime_error(file + ":" + std::to_string(reader.line) + ": " + error.what());
    }
}

void AnyTable::Miss(int64_t id) const {
    throw std::out_of_range(file + " has no row " + std::to_string(id));
}

void AnyTable::CheckItems(const engine::Type& type, const void* value) {
    // Comes before the branch for records, so that an item is judged as a whole and not member by
    // member.
    if (&type == &engine::TypeOf<Item>()) {
        const Item& item = *static_cast<const Item*>(value);
        if (item.Plain().category != ItemCategory::None && !item.Name())
            throw engine::DataError("there is no " + engine::WriteText(item));
    } else if (type.kind == Kind::Record) {
        for (const engine::Member& member : type.record().members)
            if (!member.flags)
                CheckItems(member.type(), member.In(value));
    } else if (type.kind == Kind::List) {
        for (size_t i = 0; i < type.count(value); ++i)
            CheckItems(type.element(), type.at(const_cast<void*>(value), i));
    } else if (type.kind == Kind::Optional && type.get(value)) {
        CheckItems(type.element(), type.get(value));
    }
}

void AnyTable::Check(std::vector<std::string>& errors) const {
    for (size_t i = 0; i < size(); ++i) {
        // Caught for each row, so one bad row does not hide those after it, though a row reports
        // just its first error.
        try {
            CheckRow(i);
        } catch (const std::exception& error) {
            errors.push_back(file + ":" + std::to_string(lines[i]) + ": " + error.what());
        }
    }
}

std::vector<std::string> AnyTable::CheckAll() {
    std::vector<std::string> errors, unread = engine::Content::List("server", ".csv");
    for (const AnyTable* table : Tables()) {
        std::erase(unread, table->file);
        // Forget only marks the rows as unread; it is size() that makes All read the file again.
        table->Forget();
        try {
            table->size();
        } catch (const std::exception& error) {
            errors.push_back(error.what());
        }
    }
    if (errors.empty())  // rows name those of other tables
        for (const AnyTable* table : Tables())
            table->Check(errors);
    for (const std::string& file : unread)
        errors.push_back(file + ": no table reads it");
    return errors;
}

}  // namespace server
