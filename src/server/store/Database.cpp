/*
 * Wraps one SQLite connection. Run prepares a statement at its first use, keeps it under its SQL
 * text, and afterwards only binds, steps and resets it. Errors of statements end in Fail, which
 * sorts them into the types by which a caller can tell damage from a lack of room.
 */
#include "server/store/Database.h"

#include <sqlite3.h>

#include <cerrno>

namespace server {
namespace {

// Whether the last write failed for a quota, or for a limit to the size of files.
bool IsOverLimit(sqlite3* connection) {
    sqlite3_file* journal = nullptr;
    int cause = 0;
    // SQLite reports an exceeded quota as a plain I/O error. The system's own error number has to
    // be asked of the journal's file, which may not be open.
    sqlite3_file_control(connection, nullptr, SQLITE_FCNTL_JOURNAL_POINTER, &journal);
    if (journal && journal->pMethods)
        journal->pMethods->xFileControl(journal, SQLITE_FCNTL_LAST_ERRNO, &cause);
    return cause == EDQUOT || cause == EFBIG;
}

}  // namespace

Database::Database(const std::filesystem::path& file) {
    if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &connection) != SQLITE_OK) {
        // SQLite hands out a connection even when opening fails, and the destructor doesn't run
        // for a constructor that throws.
        sqlite3_close(connection);
        throw std::runtime_error(file.string() + " can't be opened");
    }
}

Database::~Database() {
    // Statements go first: sqlite3_close refuses to close a connection that still has some.
    for (const auto& [sql, statement] : statements)
        sqlite3_finalize(statement);
    sqlite3_close(connection);
}

void Database::Run(const std::string& sql, std::initializer_list<std::string_view> values,
                   const std::function<void(Cells)>& use) {
    // A failed preparation leaves null here, so the next call tries again.
    sqlite3_stmt*& statement = statements[sql];
    if (!statement)
        if (const int result = sqlite3_prepare_v2(connection, sql.c_str(), -1, &statement, nullptr))
            Fail(result);
    // Resets on every way out, also when `use` throws. Otherwise the statement would stay in the
    // middle of its rows and couldn't be bound again.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> reset(statement, sqlite3_reset);
    int place = 0;
    for (const std::string_view value : values)
        if (const int result = sqlite3_bind_text64(statement, ++place, value.data(), value.size(),
                                                   SQLITE_STATIC, SQLITE_UTF8))
            Fail(result);

    std::vector<std::string_view> cells(sqlite3_column_count(statement));
    int result = 0;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        for (int i = 0; i < std::ssize(cells); ++i) {
            // The text is fetched before its length, as fetching may convert the value. NULL
            // becomes an empty cell.
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            cells[i] = {text, static_cast<size_t>(sqlite3_column_bytes(statement, i))};
        }
        if (use)
            use(cells);
    }
    if (result != SQLITE_DONE)
        Fail(result);
}

std::vector<std::string> Database::Column(const std::string& sql,
                                          std::initializer_list<std::string_view> values) {
    std::vector<std::string> column;
    Run(sql, values, [&](Cells cells) { column.emplace_back(cells[0]); });
    return column;
}

void Database::RollBack() noexcept {
    // Autocommit is off only inside a transaction, so after a COMMIT this does nothing.
    if (!sqlite3_get_autocommit(connection))
        sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Fail(int result) const {
    const std::string what = std::string("the store: ") + sqlite3_errmsg(connection);
    // Our statements are right: a plain error means that tables or columns are not what they were.
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR)
        throw Damage(what);
    if (result == SQLITE_FULL || (result == SQLITE_IOERR && IsOverLimit(connection)))
        throw DiskFull(what);
    throw std::runtime_error(what);
}

}  // namespace server
