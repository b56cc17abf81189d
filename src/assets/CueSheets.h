#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "assets/Bank.h"
#include "engine/io/Sound.h"

namespace N7::Sound {

// The banks that are registered, each under the name of its sheet. A bank is read when a cue is looked for,
// so its file may arrive, or be replaced, after it was registered.
class CueSheets {
public:
    using Clip = std::shared_ptr<engine::SoundClip>;

    // Nothing when there is a sheet of that name.
    void Add(const std::string& name, std::filesystem::path file);
    // Frees its sounds; one that plays is heard to its end.
    void Remove(const std::string& name);
    bool Has(const std::string& name) const;
    std::vector<std::string> CuesOf(const std::string& name);

    // Null, with a warning, when no sheet has the cue or it can't be read. Short sounds are decoded once
    // and stay with their sheet; music is decoded while it plays.
    Clip Short(const std::string& cue);
    Clip Music(const std::string& cue);

private:
    struct Sheet {
        std::string name;
        std::filesystem::path file;
        std::optional<std::pair<std::filesystem::file_time_type, uintmax_t>> readAt = {};
        Bank bank = {};
        std::map<std::string, Clip> decoded = {};

        void FollowFile();
    };

    Sheet& SheetOf(const std::string& cue);
    template <class Load>
    Clip OrSilence(const std::string& cue, Load load);

    std::vector<Sheet> sheets;
};

}  // namespace N7::Sound
