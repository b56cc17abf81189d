#include "server/store/Store.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "server/Player.h"
#include "server/Secrets.h"
#include "server/store/Database.h"

namespace fs = std::filesystem;

namespace server {
namespace {

// SQLite notices damage to its own structure only, so each row carries a digest of its data.
constexpr const char* schema[] = {
    "CREATE TABLE players (code TEXT PRIMARY KEY, identity, link_id, accessed_at INTEGER, digest, data)",
    "CREATE INDEX players_by_identity ON players (identity)",
    "CREATE INDEX players_by_link_id ON players (link_id)",
    "CREATE INDEX players_by_access ON players (accessed_at, code)",
    "CREATE TABLE parts (player TEXT, key TEXT, digest, data, PRIMARY KEY (player, key))"};

// Came later than the others: stores of earlier versions get it when they are opened.
constexpr const char* promises = "CREATE TABLE IF NOT EXISTS promises (identity TEXT, player TEXT)";

// Under a name that no earlier one has: somebody may still get players out of it.
void SetAside(const fs::path& file) {
    std::string name;
    for (int number = 1; name.empty() || fs::exists(name); ++number)
        name = file.string() + ".damaged-" + std::to_string(number);
    // The log moves along, since it may hold commits that the file lacks. Left behind, it would
    // lie beside the new file under the matching name.
    for (const char* ending : {"-wal", ""})
        if (fs::exists(file.string() + ending))
            fs::rename(file.string() + ending, name + ending);
}

uintmax_t SizeOf(const fs::path& file) {
    return fs::exists(file) ? fs::file_size(file) : 0;
}

// SQLite would let everybody read a new file. What it puts beside one gets the same rights.
void MakePrivate(const fs::path& file) {
    // An existing file keeps its content. A new one is empty, which SQLite takes for a new
    // database.
    const int created = open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (created >= 0)
        close(created);
    // Swallows the error for a log that isn't there.
    std::error_code missing;
    for (const char* ending : {"", "-wal"})
        fs::permissions(file.string() + ending, fs::perms::owner_read | fs::perms::owner_write, missing);
}

// The first page alone has room for no table.
bool HasNoTables(const fs::path& file) {
    // The log counts too, as new tables may so far be in it alone.
    constexpr uintmax_t page = 4096;
    return SizeOf(file) <= page && SizeOf(file.string() + "-wal") == 0;
}

}  // namespace

// Keeps other servers from the same players. However this program ends, the claim ends with it.
class Store::Claim {
public:
    explicit Claim(const fs::path& players) {
        fs::create_directories(players.parent_path());
        // O_CLOEXEC keeps programs started from here from inheriting the descriptor, and with it
        // the lock.
        file = open((players.string() + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        if (file < 0)
            throw fs::filesystem_error("can't be written to", players.parent_path(),
                                       std::error_code(errno, std::generic_category()));
        // Fails at once instead of waiting. The lock is what counts, not the file, which stays
        // behind after use.
        if (flock(file, LOCK_EX | LOCK_NB) != 0) {
            close(file);
            throw InUse("another game or server uses " + players.string());
        }
    }
    ~Claim() { close(file); }
    Claim(const Claim&) = delete;

private:
    int file = -1;
};

Store::Store(const fs::path& wanted) {
    if (wanted.empty()) {
        Open();
        return;
    }
    // Made absolute so that a later change of the working directory can't lead elsewhere, and so
    // that there is a parent folder to name in errors.
    file = fs::absolute(wanted);
    // Claimed before anything is opened, or the file of a running server might be set aside as
    // damaged.
    claim = std::make_unique<Claim>(file);
    // Damage and DiskFull are runtime errors themselves, so their handlers must come before the
    // general one.
    try {
        Open();
    } catch (const Damage& damage) {
        engine::LogWarning("server: " + file.string() + " is set aside: " + damage.what());
        Recover();
    } catch (const DiskFull& full) {
        database.reset();
        if (fs::exists(Beside(".good")) || !HasNoTables(file))
            throw fs::filesystem_error(full.what(), file.parent_path(),
                                       std::make_error_code(std::errc::no_space_on_device));
        engine::LogWarning(full.what());
        StandIn();
    } catch (const std::runtime_error& error) {
        throw fs::filesystem_error(error.what(), file.parent_path(),
                                   std::make_error_code(std::errc::io_error));
    }
    // Until somebody plays again, a total loss is still news.
    if (RecentCodes(1).empty() && fs::exists(Beside(".damaged-1")))
        wasDamaged = true;
    KeepGoodCopy();
}

Store::~Store() {
    if (!file.empty())
        KeepGoodCopy();
}

void Store::Open() {
    if (!file.empty())
        MakePrivate(file);
    database = std::make_unique<Database>(file);
    // Set before the log is first used, this makes SQLite keep the log's index in its own memory.
    // So no "-shm" file appears, and only "-wal" has to be looked after elsewhere.
    database->Run("PRAGMA locking_mode = EXCLUSIVE");
    database->Run("PRAGMA journal_mode = WAL");
    // Syncs the log at each commit, so that what was committed survives a loss of power.
    database->Run("PRAGMA synchronous = FULL");
    // A database without tables is normally a new one. With a good copy beside it, though, players
    // must have been lost, and Damage makes the constructor restore them.
    if (!database->Column("SELECT name FROM sqlite_master").empty())
        Check();
    else if (!file.empty() && fs::exists(Beside(".good")))
        throw Damage("it is empty");
    else
        Create();
    database->Run(promises);
}

// One transaction, so that a full disk leaves either all tables or none.
void Store::Create() {
    Writing writing(*this);
    for (const char* statement : schema)
        database->Run(statement);
    database->Run(promises);
    writing.Commit();
}

void Store::StandIn() {
    // It gets its tables as well, so that reading finds no rows instead of failing.
    database = std::make_unique<Database>(fs::path());
    Create();
    // Set last, because Create writes through Writable, which would otherwise try the file again.
    awaitsRoom = true;
}

Database& Store::Writable() {
    if (std::exchange(awaitsRoom, false))
        try {
            Open();
        } catch (...) {
            StandIn();
            throw;
        }
    return *database;
}

void Store::Check() {
    if (database->Column("PRAGMA integrity_check(1)") != std::vector<std::string>{"ok"})
        throw Damage("its structure is broken");
    const auto compare = [](Database::Cells cells) {
        if (cells[0] != Secrets::Digest(cells[1]))
            throw Damage("a row is not what was written");
    };
    // Only the digest and data are compared. The other columns are named so that a missing one
    // makes the statement fail, which Database reports as Damage.
    database->Run("SELECT digest, data, code, identity, link_id, accessed_at FROM players", {}, compare);
    database->Run("SELECT digest, data, player, key FROM parts", {}, compare);
}

void Store::Recover() {
    wasDamaged = true;
    // Closed before its file is renamed.
    database.reset();
    SetAside(file);
    try {
        // Without a good copy, Open finds nothing and creates an empty store.
        if (fs::exists(Beside(".good")))
            engine::Files::Write(file, engine::Files::Read(Beside(".good")));
        Open();
    } catch (const Damage&) {
        // The copy was damaged as well. It has to be moved away before the file is opened again,
        // since an empty file beside a ".good" counts as damage.
        database.reset();
        fs::remove(file);
        SetAside(Beside(".good"));
        Open();
    }
    MarkRestored();
}

void Store::MarkRestored() {
    Writing writing(*this);
    // The limit is high enough to take in all players.
    for (const std::string& code : RecentCodes(std::numeric_limits<int>::max())) {
        Player player;
        std::string text;
        Read(code, player, text);
        player.isRestored = true;
        writing.Write(player, text);
    }
    writing.Commit();
}

// Without a new one, the copy before stays.
void Store::KeepGoodCopy() noexcept {
    if (awaitsRoom)
        return;
    const fs::path copy = Beside(".copy");
    std::error_code ignored;
    try {
        // Throws on damage, so that a broken database never replaces the good copy.
        Check();
        // VACUUM INTO accepts only a file that is missing or empty. An empty one is made first, so
        // that the copy is private from its first byte.
        fs::remove(copy);
        MakePrivate(copy);
        database->Run("VACUUM INTO ?", {copy.string()});
        // Reached only after a complete copy, so a failure while copying leaves the old one as it
        // was.
        engine::Files::Write(Beside(".good"), engine::Files::Read(copy));
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("server: no copy of the players was made: ") + error.what());
    }
    fs::remove(copy, ignored);
}

bool Store::Read(const std::string& code, Player& player, std::string& text) {
    const auto rows = database->Column("SELECT data FROM players WHERE code = ?", {code});
    if (rows.empty())
        return false;
    // The text is kept as it was stored, for Writing::Write to compare with.
    text = rows.front();
    try {
        engine::FromJson(text, player);
    } catch (const engine::DataError& error) {
        throw Damage("player " + code + " can't be read: " + error.what());
    }
    database->Run("SELECT key, data FROM parts WHERE player = ?", {code}, [&](Database::Cells cells) {
        player.parts.Load(std::string(cells[0]), std::string(cells[1]));
    });
    return true;
}

std::vector<std::string> Store::CodesByIdentity(const std::string& identity) {
    // UNION drops duplicates: a player who has the identity and is also promised to it is listed
    // once.
    return database->Column(
        "SELECT code FROM players WHERE identity = ?1 UNION SELECT player FROM promises WHERE identity = ?1",
        {identity});
}

std::vector<std::string> Store::CodesByLinkId(const std::string& linkId) {
    return database->Column("SELECT code FROM players WHERE link_id = ?", {linkId});
}

std::vector<std::string> Store::RecentCodes(int count) {
    // The column is declared INTEGER, so the text bound to it is stored as a number and 1000 ranks
    // above 999. The code settles ties.
    return database->Column("SELECT code FROM players ORDER BY accessed_at DESC, code DESC LIMIT ?",
                            {std::to_string(count)});
}

Store::Writing::Writing(Store& store) : database(store.Writable()) {
    database.Run("BEGIN");
}

// Without a Commit, as when something throws halfway, all changes are given up.
Store::Writing::~Writing() {
    database.RollBack();
}

void Store::Writing::Write(const Player& player, const std::string& read) {
    // By the names of the columns: a later version may have added some.
    if (const std::string text = engine::ToJson(player); text != read) {
        database.Run(
            "REPLACE INTO players (code, identity, link_id, accessed_at, digest, data)"
            " VALUES (?, ?, ?, ?, ?, ?)",
            {player.code, player.identity, player.linkId, std::to_string(player.accessedAt),
             Secrets::Digest(text), text});
        // Promises are replaced as a whole, which also removes those the player no longer has.
        database.Run("DELETE FROM promises WHERE player = ?", {player.code});
        for (const std::string& identity : player.promised)
            database.Run("INSERT INTO promises (identity, player) VALUES (?, ?)", {identity, player.code});
    }
    // Parts keep track of their own changes, so they are written even if the player's own text is
    // the same.
    for (const auto& [key, text] : player.parts.Changed())
        database.Run("REPLACE INTO parts (player, key, digest, data) VALUES (?, ?, ?, ?)",
                     {player.code, key, Secrets::Digest(text), text});
}

void Store::Writing::Commit() {
    database.Run("COMMIT");
}

}  // namespace server
