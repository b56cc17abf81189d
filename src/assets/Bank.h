#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

namespace N7::Sound {

// The cues of one sheet in one file; docs/content.md tells its form. Only the list of cues is kept in memory.
class Bank {
public:
    // The file that holds these sounds under these names.
    static std::string Pack(const std::map<std::string, std::string>& sounds);

    Bank() = default;
    // Throws DataError when the file is missing or no bank.
    explicit Bank(std::filesystem::path file);

    struct Place {
        uint32_t offset = 0, size = 0;
    };
    const std::map<std::string, Place>& Cues() const { return cues; }
    // The sound of one of its cues. Throws DataError when the file can't be read any more.
    std::string Read(const std::string& cue) const;

private:
    std::filesystem::path file;
    std::map<std::string, Place> cues;
};

}  // namespace N7::Sound
