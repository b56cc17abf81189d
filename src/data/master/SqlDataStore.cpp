#include "data/master/SqlDataStore.h"

#include <sqlite3.h>

#include "data/master/MasterTable.h"

namespace N7::Data {
namespace {

using engine::DataError;
using engine::Kind;
using engine::Type;

struct Close {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Close>;

std::string_view TextAt(sqlite3_stmt* row, int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return {text ? text : "", static_cast<size_t>(sqlite3_column_bytes(row, column))};
}

// How a column gets into its member; never called for NULL.
using Read = void (*)(sqlite3_stmt* row, int column, void* value, const Type& type);

template <class Int>
void ReadInteger(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<Int*>(value) = static_cast<Int>(sqlite3_column_int64(row, column));
}

template <class Real>
void ReadReal(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<Real*>(value) = static_cast<Real>(sqlite3_column_double(row, column));
}

void ReadOptionalText(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<std::optional<std::string>*>(value) = TextAt(row, column);
}

void ReadOptionalInteger(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<std::optional<int64_t>*>(value) = sqlite3_column_int64(row, column);
}

// Values that are stored as text in the member's own text form. Numbers are no booleans.
void ReadWords(sqlite3_stmt* row, int column, void* value, const Type& type) {
    const std::string_view text = TextAt(row, column);
    if ((type.kind == Kind::Bool && text.find_first_of("01") != text.npos) ||
        !engine::ReadText(type, value, text))
        throw DataError("\"" + std::string(text) + "\" in the column " + sqlite3_column_name(row, column) +
                        " cannot be read");
}

Read ReaderOf(const Type& type) {
    if (&type == &engine::TypeOf<std::optional<std::string>>())
        return ReadOptionalText;
    if (&type == &engine::TypeOf<std::optional<int64_t>>())
        return ReadOptionalInteger;
    switch (type.kind) {
        case Kind::Int:
        case Kind::Enum:
            return type.size == 8 ? ReadInteger<int64_t> : ReadInteger<int32_t>;
        case Kind::Real:
            return type.size == 8 ? ReadReal<double> : ReadReal<float>;
        case Kind::Bool:
        case Kind::Custom:
            return ReadWords;
        default:
            throw DataError("Don't know how to read a member of this kind");
    }
}

struct Column {
    int number;
    ptrdiff_t offset;
    Read read;
    const Type* type;
};

std::vector<Column> Match(sqlite3_stmt* statement, const engine::Class& record) {
    std::vector<Column> columns;
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
        const engine::Member* member = record.Find(sqlite3_column_name(statement, i));
        if (!member || member->flags & (engine::Member::NoColumn | engine::Member::Alias))
            continue;
        const Type& type = member->type();
        columns.push_back({i, member->offset, ReaderOf(type), &type});
    }
    return columns;
}

}  // namespace

SqlDataStore::SqlDataStore(std::span<const uint8_t> database) {
    if (sqlite3_open_v2(":memory:", &connection, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK)
        throw DataError("no memory for a database");
    sqlite3_db_config(connection, SQLITE_DBCONFIG_TRUSTED_SCHEMA, 0, nullptr);
    // Read-only: SQLite does not write to the bytes.
    sqlite3_deserialize(connection, "main", const_cast<uint8_t*>(database.data()),
                        static_cast<sqlite3_int64>(database.size()),
                        static_cast<sqlite3_int64>(database.size()), SQLITE_DESERIALIZE_READONLY);
}

SqlDataStore::~SqlDataStore() {
    sqlite3_close(connection);
}

void SqlDataStore::Fetch(std::string_view table, MasterRows& rows) const {
    const std::string query = "select * from \"" + std::string(table) + "\"";
    sqlite3_stmt* prepared = nullptr;
    if (sqlite3_prepare_v2(connection, query.c_str(), -1, &prepared, nullptr) != SQLITE_OK)
        throw DataError(sqlite3_errmsg(connection));
    const Statement statement(prepared);
    const std::vector<Column> columns = Match(prepared, rows.RecordClass());

    std::vector<MasterRows::Record> records;
    int state;
    while ((state = sqlite3_step(prepared)) == SQLITE_ROW) {
        records.push_back(rows.NewRecord());
        auto* const record = static_cast<char*>(records.back().get());
        for (const Column& column : columns)
            if (sqlite3_column_type(prepared, column.number) != SQLITE_NULL)
                column.read(prepared, column.number, record + column.offset, *column.type);
    }
    if (state != SQLITE_DONE)
        throw DataError(sqlite3_errmsg(connection));
    rows.Fill(std::move(records));
}

}  // namespace N7::Data
