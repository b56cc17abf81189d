#pragma once

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace server {

class Database;
struct Player;

// Another game or server has these players.
struct InUse : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Keeps the players in a database: one row for each, and one for each of their parts. Beside "players.db" lie
//
//     players.db.good        a checked copy, from the last start or end of a server
//     players.db.damaged-N   what was found damaged and replaced by that copy
class Store {
public:
    // Without a file they live in memory. Throws InUse, or a std::filesystem::filesystem_error that names the
    // folder in which nothing can be written.
    explicit Store(const std::filesystem::path& file);
    ~Store();

    bool WasDamaged() const { return wasDamaged; }

    // False when there is no such player. `text` is for Writing::Write.
    bool Read(const std::string& code, Player& player, std::string& text);
    std::vector<std::string> CodesByIdentity(const std::string& identity);
    std::vector<std::string> CodesByLinkId(const std::string& linkId);
    std::vector<std::string> RecentCodes(int count);

    // All of it reaches the disk, or none. Without changes it never touches the disk.
    class Writing {
    public:
        explicit Writing(Store& store);
        ~Writing();
        // What differs from the text that was read; for a new player that is empty.
        void Write(const Player& player, const std::string& read);
        void Commit();

    private:
        Database& database;
    };

private:
    class Claim;

    void Open();
    void Create();
    void StandIn();
    Database& Writable();
    void Check();
    void Recover();
    void MarkRestored();
    void KeepGoodCopy() noexcept;
    std::filesystem::path Beside(const char* ending) const { return file.string() + ending; }

    std::filesystem::path file;
    std::unique_ptr<Claim> claim;
    std::unique_ptr<Database> database;
    bool wasDamaged = false;
    // There was no room for a new file. Nobody is in it yet, so an empty one in memory does for reading.
    bool awaitsRoom = false;
};

}  // namespace server
