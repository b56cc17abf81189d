/*
 * Settles on a data and a cache folder, and reads and replaces files. The folders are worked out
 * once, at the first use of Current, from the environment, the user's account or the temporary
 * folder, and can be replaced as a pair. File access goes through Handle, which owns a descriptor
 * and turns failed system calls into exceptions.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

namespace engine {
namespace fs = std::filesystem;
namespace {

std::string_view HomeSetting() {
    const char* home = std::getenv("HOME");
    return home ? home : "";
}

// The system knows it also where no setting says it. Empty for users who have none.
fs::path Home() {
    if (!HomeSetting().empty())
        return HomeSetting();
    const passwd* user = getpwuid(getuid());
    // A home that can't be written to counts as none.
    return user && access(user->pw_dir, W_OK) == 0 ? user->pw_dir : fs::path();
}

// For whoever has no home. The system may clear it away.
fs::path Shelter() {
    return fs::temp_directory_path() / "verdane";
}

fs::path UserFolder(const char* variable, const char* below) {
    // A relative path is passed over. With "/srv/d" given, the result is "/srv/d/verdane".
    if (const char* given = std::getenv(variable); given && *given == '/')
        return fs::path(given) / "verdane";
    const fs::path home = Home();
    return home.empty() ? Shelter() : home / below / "verdane";
}

// An account that was begun in the shelter comes home. What lies in folders there can be fetched again.
fs::path DataFolder() {
    const fs::path own = UserFolder("XDG_DATA_HOME", ".local/share");
    struct stat shelter {};
    // The temporary folder is shared between users, so a folder of this name may belong to another
    // one.
    const bool isOurs = stat(Shelter().c_str(), &shelter) == 0 && shelter.st_uid == getuid();
    // For users without a home, own can be the shelter itself. It exists then, so it is never
    // copied onto itself.
    if (!HomeSetting().empty() || !isOurs || fs::exists(own))
        return own;
    // The copy grows under another name and is renamed when complete. A start that breaks off
    // leaves own missing, and the next one begins afresh.
    const fs::path beside = own.string() + ".new";
    fs::remove_all(beside);
    fs::create_directories(own.parent_path());
    fs::copy(Shelter(), beside);
    fs::rename(beside, own);
    return own;
}

struct Folders {
    fs::path persistent = DataFolder();
    fs::path cache = UserFolder("XDG_CACHE_HOME", ".cache");
};

// SetFolders comes through here too, so the defaults are worked out before it replaces them.
Folders& Current() {
    static Folders folders;
    return folders;
}

// An open file that says which file failed, and why.
class Handle {
public:
    Handle(const fs::path& path, int flags)
        : path(path), number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        // If this throws, the destructor doesn't run, and there is no descriptor to close.
        Check(number >= 0, "cannot open");
    }
    ~Handle() { close(number); }
    Handle(const Handle&) = delete;

    void Write(std::string_view content) {
        // The system may take only a part: of 100 bytes with 60 written, 40 go into the next
        // round.
        while (!content.empty()) {
            ssize_t written = write(number, content.data(), content.size());
            if (written < 0 && errno == EINTR)
                continue;
            Check(written >= 0, "cannot write");
            content.remove_prefix(written);
        }
        // The content must be on the disk before Write renames the file, or a power cut could
        // leave the new name with incomplete content.
        Check(fsync(number) == 0, "cannot write");
    }

    std::string Read() {
        std::string content(fs::file_size(path), '\0');
        size_t size = 0;
        while (size < content.size()) {
            ssize_t got = read(number, content.data() + size, content.size() - size);
            if (got < 0 && errno == EINTR)
                continue;
            Check(got >= 0, "cannot read");
            if (got == 0)
                break;
            size += got;
        }
        // Cuts off the rest if the file became shorter after its size was taken.
        content.resize(size);
        return content;
    }

private:
    // Must directly follow the system call, while errno is still that call's.
    void Check(bool fine, const char* what) const {
        if (!fine)
            throw fs::filesystem_error(what, path, std::error_code(errno, std::generic_category()));
    }

    fs::path path;
    int number;
};

}  // namespace

const fs::path& Files::Persistent() {
    fs::create_directories(Current().persistent);
    return Current().persistent;
}

const fs::path& Files::Cache() {
    fs::create_directories(Current().cache);
    return Current().cache;
}

void Files::SetFolders(fs::path persistent, fs::path cache) {
    Current() = {std::move(persistent), std::move(cache)};
}

std::string Files::Read(const fs::path& path) {
    return Handle(path, O_RDONLY).Read();
}

void Files::Write(const fs::path& path, std::string_view content) {
    if (path.has_parent_path())
        fs::create_directories(path.parent_path());
    // In the same folder, and so normally on the same file system, where a rename replaces the old
    // file in one step.
    fs::path beside = path;
    beside += ".new";
    try {
        // The temporary Handle closes the file at the end of this statement, before the rename.
        Handle(beside, O_WRONLY | O_CREAT | O_TRUNC).Write(content);
        fs::rename(beside, path);
    } catch (const fs::filesystem_error&) {
        std::error_code ignored;
        fs::remove(beside, ignored);  // half of it would only fill the disk
        throw;
    }
}

uint64_t Files::FreeStorage() {
    return fs::space(Cache()).available;
}

}  // namespace engine
