/*
 * Turns the master tables into SQLite databases and enciphers them for the output. PlanDatabases
 * reads and checks the tables once and stops the build if they have faults; otherwise it registers
 * one job for each database file. A job gathers its tables in a database in memory through
 * MakeDatabase and writes the serialized bytes. The jobs share the one parsed text.
 */
#include "content/Databases.h"

#include <sqlite3.h>

#include <set>

#include "content/Build.h"
#include "content/MasterText.h"
#include "content/Steps.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterLoader.h"
#include "data/master/SqlValues.h"

namespace content {
namespace {

using engine::Kind;
using engine::Member;
using engine::Type;
using N7::Data::Bind;
using N7::Data::MasterRows;

// Owns a connection to a database in memory. It can't be copied, since two destructors would then
// close the same connection.
class Database {
public:
    Database() { Try(sqlite3_open(":memory:", &connection)); }
    ~Database() { sqlite3_close(connection); }
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    void Run(const std::string& statement) {
        Try(sqlite3_exec(connection, statement.c_str(), nullptr, nullptr, nullptr));
    }

    // Rows come out in the order in which they went in.
    void Add(std::string_view table, const MasterRows& rows) {
        // Names, marks and `columns` grow together: the insert names no columns, so the values
        // must come in the order of the create statement.
        std::vector<const Member*> columns;
        std::string names, marks;
        for (const Member& member : rows.RecordClass().members) {
            // A member with any flag set gets no column.
            if (member.flags)
                continue;
            columns.push_back(&member);
            names +=
                (names.empty() ? "\"" : ", \"") + std::string(member.name) + "\" " + StorageOf(member.type());
            marks += marks.empty() ? "?" : ", ?";
        }
        Run("create table \"" + std::string(table) + "\" (" + names + ")");

        sqlite3_stmt* insert = nullptr;
        const std::string statement = "insert into \"" + std::string(table) + "\" values (" + marks + ")";
        Try(sqlite3_prepare_v2(connection, statement.c_str(), -1, &insert, nullptr));
        for (size_t row = 0; row < rows.Size(); ++row) {
            // SQLite counts parameters from 1, the vector from 0.
            for (size_t i = 0; i < columns.size(); ++i)
                Bind(insert, static_cast<int>(i + 1), columns[i]->type(), columns[i]->In(rows.At(row)));
            sqlite3_step(insert);
            // Reset returns the error of the step before it, so this one check covers both calls.
            Try(sqlite3_reset(insert));
            // Reset keeps the bound values; without this, a parameter left unbound would repeat
            // the row before.
            sqlite3_clear_bindings(insert);
        }
        sqlite3_finalize(insert);
    }

    // SQLite allocates the bytes, so they go back through sqlite3_free once copied.
    std::vector<uint8_t> Bytes() {
        sqlite3_int64 size = 0;
        const std::unique_ptr<unsigned char, void (*)(void*)> bytes(
            sqlite3_serialize(connection, "main", &size, 0), sqlite3_free);
        if (!bytes)
            throw std::runtime_error("a database cannot be written");
        return {bytes.get(), bytes.get() + size};
    }

private:
    void Try(int result) {
        if (result != SQLITE_OK)
            throw std::runtime_error(sqlite3_errmsg(connection));
    }

    // An optional is stored as what it holds: an optional Int is "integer". What is neither whole
    // number, enum nor real becomes "text".
    static const char* StorageOf(const Type& type) {
        const Type& stored = type.kind == Kind::Optional ? type.element() : type;
        if (stored.kind == Kind::Int || stored.kind == Kind::Enum)
            return "integer";
        return stored.kind == Kind::Real ? "real" : "text";
    }

    sqlite3* connection = nullptr;
};

}  // namespace

// One transaction spans all tables, which spares SQLite a commit for each row. A `file` that no
// table names adds no tables and raises no error here.
std::vector<uint8_t> MakeDatabase(N7::Data::MasterDataContainer& tables, std::string_view file) {
    Database database;
    database.Run("begin");
    for (const auto& source : N7::Data::TableSources())
        if (source.file == file)
            database.Add(source.table, tables.Table(source.name));
    database.Run("commit");
    return database.Bytes();
}

void PlanDatabases(Build& build) {
    const uint64_t code =
        FingerprintOfCode(build, {"content/Databases", "content/MasterText", "data/master/", "gk/"});
    // Shared, because the jobs use it after this function has returned.
    const auto text = std::make_shared<MasterText>(build.source / "master");
    CheckMaster(*text);
    // Throws before any job is added, with the collected faults in one message.
    if (!text->errors.empty()) {
        std::string list = "the master tables have faults:";
        for (const std::string& error : text->errors)
            list += "\n  " + error;
        throw std::runtime_error(list);
    }

    // By database file, the text of its tables joined, so an edit to one table makes only the
    // database it belongs to anew.
    std::map<std::string, std::string> sources;
    for (const auto& source : N7::Data::TableSources())
        sources[std::string(source.file)] +=
            ReadFile(build.source / "master" / (std::string(source.table) + ".csv"));
    for (const auto& [file, lines] : sources)
        build.Add("master/" + file + ".compress", Fingerprint({lines}) ^ code,
                  [text, file = file](const auto& path) {
                      const auto bytes = N7::Data::EncipherDatabase(MakeDatabase(*text->container, file));
                      WriteFile(path, gk::AsText(bytes));
                  });
}

}  // namespace content
