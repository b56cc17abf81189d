/*
 * Reads SQLite tables into records by the records' own descriptions, so that no table needs
 * reading code of its own. A fetch pairs each column with a member once, and then runs the chosen
 * reader for each cell at that member's offset. Stores that were loaded under a key are shared in
 * one map, with the file name as the key for those opened on demand. FetchMap finds the table of a
 * record class, opens its file if needed and fetches the rows. Failures to prepare or step a
 * statement are thrown as DataError.
 */
#include "data/master/SqlDataStore.h"

#include <openssl/evp.h>
#include <sqlite3.h>

#include <cstring>
#include <map>

#include "app/storage/PathUtil.h"
#include "data/master/DatabasePath.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/SqlValues.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace N7::Data {
namespace {

using engine::DataError;
using engine::Kind;
using engine::Type;

// Lets a Statement release itself on every way out, exceptions included. SQLite refuses to close a
// connection that still has statements, so none may outlive the method that made it.
struct Finalize {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Finalize>;

Statement Prepare(sqlite3* connection, const std::string& query) {
    // Close leaves a null connection behind, and this turns any later query into an error.
    if (!connection)
        throw DataError("the database is closed");
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(connection, query.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        throw DataError(sqlite3_errmsg(connection));
    return Statement(statement);
}

// Makes a name fit for a query, where it cannot be a bound value. A quote inside is doubled: a"b
// becomes "a""b".
std::string Quoted(std::string_view name) {
    std::string quoted = "\"";
    for (const char letter : name)
        quoted.append(letter == '"' ? 2 : 1, letter);
    return quoted + '"';
}

// False behind the last row.
bool Step(sqlite3* connection, const Statement& statement) {
    // Anything but a row or the regular end is an error, so a table that breaks off halfway is not
    // taken for a complete one.
    const int state = sqlite3_step(statement.get());
    if (state != SQLITE_ROW && state != SQLITE_DONE)
        throw DataError(sqlite3_errmsg(connection));
    return state == SQLITE_ROW;
}

// The tables come from a server, and what a column computes could be without end.
Statement SelectAll(sqlite3* connection, std::string_view table) {
    // The place of the `hidden` field in a row of table_xinfo, counted from 0. It is 0 for an
    // ordinary column and not 0 for a generated one, which plain table_info would not list at all.
    constexpr int hidden = 6;
    const Statement columns = Prepare(connection, "pragma table_xinfo(" + Quoted(table) + ")");
    while (Step(connection, columns))
        if (sqlite3_column_int(columns.get(), hidden))
            throw DataError("the table " + std::string(table) + " has a column that makes up its values");
    return Prepare(connection, "select * from " + Quoted(table));
}

// Braces evaluate from left to right, so the text is fetched before its length; SQLite may convert
// the value for the first call, and the length then fits the result. NULL gives an empty view. The
// view points into the statement's memory and ends with the next step, so it must be copied before
// that.
std::string_view TextAt(sqlite3_stmt* row, int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return {text ? text : "", static_cast<size_t>(sqlite3_column_bytes(row, column))};
}

// How a column gets into its member; never called for NULL.
using Read = void (*)(sqlite3_stmt* row, int column, void* value, const Type& type);

// Writes exactly the width of `Int`, so the reader must be chosen by the member's size; a wider
// one would write over the neighbouring member.
template <class Int>
void ReadInteger(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<Int*>(value) = static_cast<Int>(sqlite3_column_int64(row, column));
}

template <class Real>
void ReadReal(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<Real*>(value) = static_cast<Real>(sqlite3_column_double(row, column));
}

void ReadPlainText(sqlite3_stmt* row, int column, void* value, const Type&) {
    *static_cast<std::string*>(value) = TextAt(row, column);
}

void ReadBytes(sqlite3_stmt* row, int column, void* value, const Type&) {
    const std::string_view bytes = TextAt(row, column);
    static_cast<std::vector<uint8_t>*>(value)->assign(bytes.begin(), bytes.end());
}

void ReadJson(sqlite3_stmt* row, int column, void* value, const Type& type) {
    // JSON is accepted from blobs alone; text or a number in such a column throws with the
    // column's name.
    if (sqlite3_column_type(row, column) != SQLITE_BLOB)
        throw DataError(std::string("Don't know how to read ") + sqlite3_column_name(row, column));
    engine::FromJson(TextAt(row, column), type, value);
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
    // An integer 1 in the column arrives here as the text "1", so it is refused for a boolean just
    // as a written "1" is.
    if ((type.kind == Kind::Bool && text.find_first_of("01") != text.npos) ||
        !engine::ReadText(type, value, text))
        throw DataError("\"" + std::string(text) + "\" in the column " + sqlite3_column_name(row, column) +
                        " cannot be read");
}

// Declared early because ReadOptional and ReaderOf need each other: an optional is read by the
// reader of what it holds.
Read ReaderOf(const Type& type);

void ReadOptional(sqlite3_stmt* row, int column, void* value, const Type& type) {
    // The inner value is created first and then filled in place. This is for cells with a value;
    // NULL goes to ReadNull.
    ReaderOf(type.element())(row, column, type.make(value), type.element());
}

Read IntegerReader(int size) {
    switch (size) {
        case 1:
            return ReadInteger<int8_t>;
        case 2:
            return ReadInteger<int16_t>;
        case 4:
            return ReadInteger<int32_t>;
        default:
            return ReadInteger<int64_t>;
    }
}

Read ReaderOf(const Type& type) {
    // Types are compared by address, which relies on a single description for each type. These
    // three come before the switch because they have readers of their own, which the kind alone
    // would not select.
    if (&type == &engine::TypeOf<std::vector<uint8_t>>())
        return ReadBytes;
    if (&type == &engine::TypeOf<std::optional<std::string>>())
        return ReadOptionalText;
    if (&type == &engine::TypeOf<std::optional<int64_t>>())
        return ReadOptionalInteger;
    switch (type.kind) {
        case Kind::Int:
        case Kind::Enum:
            return IntegerReader(type.size);
        case Kind::Real:
            return type.size == 8 ? ReadReal<double> : ReadReal<float>;
        case Kind::Bool:
        case Kind::Custom:
            return ReadWords;
        case Kind::Text:
            return ReadPlainText;
        case Kind::Optional:
            return ReadOptional;
        // What is left, such as lists and nested records, has to be stored as JSON.
        default:
            return ReadJson;
    }
}

// An optional member that begins with a value is never absent in its table.
void ReadNull(void* value, const Type& type) {
    // Has to come before the general clearing, which would lose the value.
    // EventEpisodeReleaseMasterData starts both its ids at 0, so a NULL there still leaves an id
    // present, while in EpisodeReleaseMasterData it leaves none. A kind that no branch covers
    // keeps what the new record began with.
    if (type.kind == Kind::Optional && type.get(value))
        type.make(value);
    else if (type.clear)
        type.clear(value);
    else if (type.kind == Kind::Text)
        static_cast<std::string*>(value)->clear();
    else if (type.kind == Kind::Bool)
        *static_cast<bool*>(value) = false;
    else if (type.kind == Kind::Int || type.kind == Kind::Enum || type.kind == Kind::Real)
        std::memset(value, 0, type.size);
}

// Used for reading and writing alike. In MasterEventStageData `special_episode_id` is the column
// and `episode_id` an alias of the same member; without this test an insert would name both, and
// also computed entries such as `AutoClear`.
bool IsColumn(const engine::Member& member) {
    return !(member.flags & (engine::Member::NoColumn | engine::Member::Alias | engine::Member::Computed));
}

// What is worked out once for a column, so that a row needs no search by name. `isNumber` marks
// values that lie wholly inside the record and take no further memory.
struct Column {
    int number;
    ptrdiff_t offset;
    Read read;
    const Type* type;
    bool isNumber;
};

std::vector<Column> Match(sqlite3_stmt* statement, const engine::Class& record) {
    std::vector<Column> columns;
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
        const engine::Member* member = record.Find(sqlite3_column_name(statement, i));
        // A table may have columns the record does not know, and they are passed over. A member
        // without a column gets no entry and keeps its starting value.
        if (!member || !IsColumn(*member))
            continue;
        const Type& type = member->type();
        const bool isNumber = type.kind == Kind::Int || type.kind == Kind::Enum || type.kind == Kind::Real;
        columns.push_back({i, member->offset, ReaderOf(type), &type, isNumber});
    }
    return columns;
}

// What a row takes at least, with its places in the heap and in the lists of its table.
size_t SizeWithoutTexts(const engine::Class& record) {
    // An estimate, not a sizeof: with the last member at offset 400 a row counts as 500 bytes. The
    // record must have at least one member, since the maximum of an empty list is undefined.
    constexpr size_t lastMemberAndPlaces = 100;
    return std::ranges::max(record.members, {}, &engine::Member::offset).offset + lastMemberAndPlaces;
}

std::map<std::string, std::unique_ptr<SqlDataStore>, std::less<>>& Connections() {
    // Made on first use and owned by the function for the rest of the program. The transparent
    // `std::less<>` lets a string_view be looked up without making a string.
    static std::map<std::string, std::unique_ptr<SqlDataStore>, std::less<>> connections;
    return connections;
}

// Whether the table may be asked for by its records alone.
bool IsRegistered(const TableSource& source) {
    using Path = DatabasePathConstants;
    // Any table of these files is registered; the second list adds single tables by name, whatever
    // file they are in.
    static constexpr std::string_view files[] = {
        Path::CardsDBPath,     Path::CharactersDBPath,  Path::AccessoriesDBPath, Path::ItemsDBPath,
        Path::UserLevelDBPath, Path::ClubWorkingDBPath, Path::CartoonDBPath};
    static constexpr std::string_view tables[] = {"active_skill",
                                                  "passive_skill",
                                                  "skill_part",
                                                  "zoon_skill",
                                                  "area_skill",
                                                  "event_items",
                                                  "special_attack_characters"};
    return std::ranges::count(files, source.file) > 0 || std::ranges::count(tables, source.table) > 0;
}

// Record classes are compared by address, and the first registered source that matches wins. The
// result points into the list of TableSources, or is null if the class has no registered table.
const TableSource* SourceOf(const engine::Class& record) {
    MasterDataContainer tables;
    for (const TableSource& source : TableSources())
        if (IsRegistered(source) && &tables.Table(source.name).RecordClass() == &record)
            return &source;
    return nullptr;
}

// The tables come from a server, and a view may hold a query without end.
void RefuseViews(sqlite3* connection) {
    // Must run before the first query on a connection, as both constructors see to. The first
    // switch keeps the schema from calling functions and virtual tables that are not marked as
    // innocuous; the second makes a query on a view fail.
    sqlite3_db_config(connection, SQLITE_DBCONFIG_TRUSTED_SCHEMA, 0, nullptr);
    sqlite3_db_config(connection, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
}

}  // namespace

// SQLite works on the caller's bytes in place and does not take them over, so they must stay alive
// and unchanged until the store is closed.
SqlDataStore::SqlDataStore(std::span<const uint8_t> database) {
    if (sqlite3_open_v2(":memory:", &connection, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK)
        throw DataError("no memory for a database");
    RefuseViews(connection);
    // Read-only: SQLite does not write to the bytes.
    sqlite3_deserialize(connection, "main", const_cast<uint8_t*>(database.data()),
                        static_cast<sqlite3_int64>(database.size()),
                        static_cast<sqlite3_int64>(database.size()), SQLITE_DESERIALIZE_READONLY);
}

SqlDataStore::SqlDataStore(const std::string& databasePath) {
    // SQLite takes an empty name for a new temporary database, which would open without an error
    // and have no tables.
    if (databasePath.empty())
        throw DataError("databasePath: Must be specified");
    const int result = sqlite3_open_v2(databasePath.c_str(), &connection, SQLITE_OPEN_READONLY, nullptr);
    if (result != SQLITE_OK) {
        // A failed open can still leave a handle, and the destructor does not run for an object
        // whose constructor throws, so it is closed here.
        sqlite3_close(connection);
        throw DataError("Could not open database file: " + databasePath + " (" + std::to_string(result) +
                        ")");
    }
    RefuseViews(connection);
}

SqlDataStore::~SqlDataStore() {
    Close();
}

void SqlDataStore::Close() {
    // The pointer is cleared in the same step, so a second call, or the destructor after Close,
    // passes null, which SQLite ignores.
    sqlite3_close(std::exchange(connection, nullptr));
}

// Fills `rows` and returns the estimated bytes. With 500 bytes a row and 30 of text in each, a
// room of 1000 passes the first row at 530 and throws at the second with 1060.
size_t SqlDataStore::Fetch(std::string_view table, MasterRows& rows, size_t room) const {
    const Statement statement = SelectAll(connection, table);
    const std::vector<Column> columns = Match(statement.get(), rows.RecordClass());
    std::vector<MasterRows::Record> records;
    const size_t rowSize = SizeWithoutTexts(rows.RecordClass());
    size_t taken = 0;
    while (Step(connection, statement)) {
        taken += rowSize;
        records.push_back(rows.NewRecord());
        auto* const record = static_cast<char*>(records.back().get());
        for (const Column& column : columns) {
            // Tested before the reader runs, because a reader would turn NULL into 0 or empty text
            // and so make an absent optional present.
            if (sqlite3_column_type(statement.get(), column.number) == SQLITE_NULL) {
                ReadNull(record + column.offset, *column.type);
                continue;
            }
            column.read(statement.get(), column.number, record + column.offset, *column.type);
            // Asked after the read, so that the length is that of the value as it was converted.
            if (!column.isNumber)
                taken += static_cast<size_t>(sqlite3_column_bytes(statement.get(), column.number));
        }
        // Checked after each row and not at the end, so a huge table is stopped when it is at most
        // one row over.
        if (taken > room)
            throw DataError("the table " + std::string(table) + " takes too much memory");
    }
    // The rows are handed over together at the end; an error on the way leaves `rows` as it was.
    rows.Fill(std::move(records));
    return taken;
}

void SqlDataStore::InsertOrReplace(std::string_view table, const engine::Class& record, const void* data) {
    std::vector<engine::Member> members;
    // The names, the placeholders and the bound values all follow this one list, which keeps each
    // value with its column.
    std::ranges::copy_if(record.members, std::back_inserter(members), IsColumn);
    std::string names, places;
    for (const engine::Member& member : members) {
        names += (names.empty() ? "" : ",") + Quoted(member.name);
        places += places.empty() ? "?" : ",?";
    }
    // For the members `id` and `level` the lists become ("id","level") and (?,?). A row with the
    // same key is replaced as a whole, so columns without a member do not keep their old values.
    const Statement statement = Prepare(
        connection, "insert or replace into " + Quoted(table) + " (" + names + ") values (" + places + ")");
    int place = 0;
    for (const engine::Member& member : members)
        Bind(statement.get(), ++place, member.type(), member.In(data));
    Step(connection, statement);
}

std::vector<std::string> SqlDataStore::DatabaseTables() const {
    // Indexes and views are left out. The query sets no order, and CalculateHash depends on the
    // order that comes back.
    const Statement statement = Prepare(connection, "select name from sqlite_master where type = 'table'");
    std::vector<std::string> names;
    while (Step(connection, statement))
        names.emplace_back(TextAt(statement.get(), 0));
    return names;
}

std::vector<std::vector<SqlDataStore::Cell>> SqlDataStore::TableData(std::string_view tablename) const {
    const Statement statement = SelectAll(connection, tablename);
    const int columns = sqlite3_column_count(statement.get());
    std::vector<std::vector<Cell>> lines(1);
    for (int i = 0; i < columns; ++i)
        lines[0].emplace_back(sqlite3_column_name(statement.get(), i));
    while (Step(connection, statement)) {
        auto& line = lines.emplace_back(columns);
        for (int i = 0; i < columns; ++i)
            if (sqlite3_column_type(statement.get(), i) != SQLITE_NULL)
                line[i] = TextAt(statement.get(), i);
    }
    return lines;
}

// Covers the names of the tables and not their rows: tables `a` and `b` are hashed as "a|b". The
// 20 bytes of SHA-1 become 28 letters of Base64.
std::string SqlDataStore::CalculateHash() const {
    std::string names;
    for (const std::string& name : DatabaseTables())
        names += (names.empty() ? "" : "|") + name;
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(names.data(), names.size(), digest, &size, EVP_sha1(), nullptr);
    unsigned char text[2 * EVP_MAX_MD_SIZE];
    const int length = EVP_EncodeBlock(text, digest, static_cast<int>(size));
    return {text, text + length};
}

void SqlDataStore::Load(const std::string& databasePath, const std::string& dbkey) {
    auto store = std::make_unique<SqlDataStore>(databasePath);
    engine::LogDebug("loaded " + databasePath);
    // Without a key the store is closed again at the end, and the call only shows that the file
    // opens. With a key that is in use the earlier store is destroyed, so no reference to it may
    // be kept.
    if (!dbkey.empty())
        Connections()[dbkey] = std::move(store);
}

void SqlDataStore::LoadDatabase(const std::string& dbname) {
    const std::string path = Utils::PathUtil::ToPersistentDataPathDirectoryPath(dbname);
    // The shipped file is copied to the writable directory first and opened there; each call
    // overwrites the earlier copy.
    engine::Files::Write(path, engine::Files::Read(Utils::PathUtil::ToStreamingDirectoryPath(dbname)));
    Load(path, dbname);
}

// Returns the key of the open store, or an empty string for a class without a registered table.
std::string SqlDataStore::OpenConnection(const engine::Class& record) {
    const TableSource* source = SourceOf(record);
    if (!source) {
        engine::LogError("SQLRegisteryのAttributeとして追加してください");
        return "";
    }
    if (!Connections().contains(source->file))
        LoadDatabase(std::string(source->file));
    return std::string(source->file);
}

bool SqlDataStore::FetchMap(MasterRows& rows) {
    const std::string file = OpenConnection(rows.RecordClass());
    if (file.empty())
        return false;
    // OpenConnection has to come first: `[]` on a missing key would add a null store. A name that
    // is not empty also means that SourceOf found a source, so its result can be used without a
    // test.
    Connections()[file]->Fetch(SourceOf(rows.RecordClass())->table, rows);
    return true;
}

}  // namespace N7::Data
