// Loads all master tables and reads the same 20,000 rows with bare SQLite in turns; both decipher the files
// first. The goal is a "timesFloor" of at most 1.3.
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <chrono>
#include <filesystem>

#include "content/Databases.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Files.h"

namespace {

using namespace N7::Data;

// Shared out among the tables by whole division, and the remainder is dropped: 30 tables would get
// 666 rows each, 19,980 in all.
constexpr int Rows = 20000;

// Writes a value made from the seed into one member, by the kind of its type. An optional is given
// an element first, which is then filled like a plain member. Kinds that are not listed keep what
// the new record held. Text gets seed % 40 letters: seed 79 gives 39 of them, seed 80 none.
void Fill(const engine::Type& type, void* value, int64_t seed) {
    switch (type.kind) {
        case engine::Kind::Optional:
            return Fill(type.element(), type.make(value), seed);
        case engine::Kind::Text:
            *static_cast<std::string*>(value) = std::string(seed % 40, 'x');
            return;
        case engine::Kind::Bool:
            *static_cast<bool*>(value) = seed % 2;
            return;
        case engine::Kind::Real:
            // Eighths have an exact binary form: seed 3 gives 0.375.
            return engine::WriteReal(type, value, static_cast<double>(seed) / 8);
        case engine::Kind::Int:
        case engine::Kind::Enum:
            return engine::WriteInt(type, value, seed);
        default:
            return;
    }
}

// All fifteen databases with so many rows in equal shares.
const std::filesystem::path& Folder() {
    static const std::filesystem::path folder = [] {
        MasterDataContainer container;
        // Runs on through all tables, so that neighbouring columns and rows differ.
        int64_t seed = 0;
        for (const TableSource& source : TableSources()) {
            MasterRows& table = container.Table(source.name);
            std::vector<MasterRows::Record> records;
            for (size_t row = 0; row < Rows / TableSources().size(); ++row) {
                records.push_back(table.NewRecord());
                for (const auto& member : table.RecordClass().members)
                    if (!member.flags)
                        Fill(member.type(), member.In(records.back().get()), ++seed);
            }
            table.Fill(std::move(records));
        }
        auto made = std::filesystem::temp_directory_path() / "master-bench";
        // A second pass, because MakeDatabase is given the whole container and a file name: the
        // tables have their rows before the first file is written.
        for (const TableSource& source : TableSources()) {
            const auto bytes = EncipherDatabase(content::MakeDatabase(container, source.file));
            engine::Files::Write(made / (std::string(source.file) + ".compress"), gk::AsText(bytes));
        }
        return made;
    }();
    return folder;
}

// The floor. It adds up what it reads, so that the values are really fetched. Tables of one file
// that follow each other share a connection, as a database is opened only when the file name
// changes.
void ReadBare(const std::filesystem::path& folder) {
    std::string file;
    gk::Bytes bytes;
    sqlite3* connection = nullptr;
    int64_t sum = 0;
    for (const TableSource& source : TableSources()) {
        if (source.file != file) {
            file = source.file;
            // Closed before the buffer is replaced, since the connection reads straight from it:
            // sqlite3_deserialize makes no copy, and without the flag to free on close the memory
            // stays ours. For the first file the connection is null, which sqlite3_close accepts.
            sqlite3_close(connection);
            bytes = DecipherDatabase(gk::AsBytes(engine::Files::Read(folder / (file + ".compress"))));
            sqlite3_open(":memory:", &connection);
            sqlite3_deserialize(connection, "main", bytes.data(), bytes.size(), bytes.size(),
                                SQLITE_DESERIALIZE_READONLY);
        }
        sqlite3_stmt* rows = nullptr;
        sqlite3_prepare_v2(connection, ("select * from " + std::string(source.table)).c_str(), -1, &rows,
                           nullptr);
        while (sqlite3_step(rows) == SQLITE_ROW)
            for (int column = 0; column < sqlite3_column_count(rows); ++column)
                switch (sqlite3_column_type(rows, column)) {
                    case SQLITE_INTEGER:
                        sum += sqlite3_column_int64(rows, column);
                        break;
                    case SQLITE_FLOAT:
                        sum += static_cast<int64_t>(sqlite3_column_double(rows, column));
                        break;
                    case SQLITE_TEXT:
                        benchmark::DoNotOptimize(sqlite3_column_text(rows, column));
                        sum += sqlite3_column_bytes(rows, column);
                        break;
                }
        // Has to come before the close, which SQLite refuses while a statement is open.
        sqlite3_finalize(rows);
    }
    sqlite3_close(connection);
    benchmark::DoNotOptimize(sum);
}

void LoadMaster(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    // Asked for before the loop, so that making the files is not timed.
    const auto& folder = Folder();
    Clock::duration ours{}, bare{};
    for (auto _ : state) {
        const auto start = Clock::now();
        benchmark::DoNotOptimize(LoadMasterData(folder));
        const auto middle = Clock::now();
        ReadBare(folder);
        ours += middle - start;
        bare += Clock::now() - middle;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.counters["timesFloor"] = static_cast<double>(ours.count()) / static_cast<double>(bare.count());
}
BENCHMARK(LoadMaster)->Unit(benchmark::kMillisecond)->UseManualTime();

}  // namespace
