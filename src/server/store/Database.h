#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <span>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The file is there and can be read, but is not what was written.
struct Damage : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// No room is left on the disk, or none that this player may take. Nothing was written.
struct DiskFull : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// An SQLite database in which all values travel as text. Failures throw: Damage, DiskFull, or another
// std::runtime_error.
class Database {
public:
    using Cells = std::span<const std::string_view>;

    // Without a file it lives in memory.
    explicit Database(const std::filesystem::path& file);
    ~Database();
    Database(const Database&) = delete;

    // One statement, which is prepared once. The cells of a row last as long as the call of `use`.
    void Run(const std::string& sql, std::initializer_list<std::string_view> values = {},
             const std::function<void(Cells)>& use = {});
    // The first cell of each row.
    std::vector<std::string> Column(const std::string& sql,
                                    std::initializer_list<std::string_view> values = {});
    // Gives up the open transaction, if there is one.
    void RollBack() noexcept;

private:
    [[noreturn]] void Fail(int result) const;

    sqlite3* connection = nullptr;
    std::map<std::string, sqlite3_stmt*> statements;
};

}  // namespace server
