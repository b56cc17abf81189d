#include "assets/CueSheets.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Members.h"

namespace fs = std::filesystem;

namespace N7::Sound {
namespace {

template <class Load>
CueSheets::Clip OrSilence(const std::string& cue, Load load) {
    try {
        return load();
    } catch (const engine::DataError& error) {
        engine::LogWarning("cue " + cue + ": " + error.what());
        return nullptr;
    }
}

}  // namespace

void CueSheets::Add(const std::string& name, fs::path file) {
    if (!Has(name))
        sheets.push_back({name, std::move(file)});
}

void CueSheets::Remove(const std::string& name) {
    std::erase_if(sheets, [&](const Sheet& sheet) { return sheet.name == name; });
}

bool CueSheets::Has(const std::string& name) const {
    return std::ranges::find(sheets, name, &Sheet::name) != sheets.end();
}

std::vector<std::string> CueSheets::CuesOf(const std::string& name) {
    std::vector<std::string> names;
    if (const auto sheet = std::ranges::find(sheets, name, &Sheet::name); sheet != sheets.end()) {
        sheet->FollowFile();
        for (const auto& [cue, place] : sheet->bank.Cues())
            names.push_back(cue);
    }
    return names;
}

CueSheets::Clip CueSheets::Short(const std::string& cue) {
    return OrSilence(cue, [&] {
        Sheet& sheet = SheetOf(cue);
        Clip& clip = sheet.decoded[cue];
        if (!clip)
            clip = engine::SoundClip::Decode(sheet.bank.Read(cue));
        return clip;
    });
}

CueSheets::Clip CueSheets::Music(const std::string& cue) {
    return OrSilence(cue, [&] { return engine::SoundClip::Stream(SheetOf(cue).bank.Read(cue)); });
}

// Most cues are where they were the last time: only for the others all files are looked at.
CueSheets::Sheet& CueSheets::SheetOf(const std::string& cue) {
    const auto holds = [&](const Sheet& sheet) { return sheet.bank.Cues().contains(cue); };
    const auto holdsNow = [&](Sheet& sheet) {
        sheet.FollowFile();
        return holds(sheet);
    };
    auto found = std::ranges::find_if(sheets, holds);
    if (found == sheets.end() || !holdsNow(*found))
        found = std::ranges::find_if(sheets, holdsNow);
    if (found == sheets.end())
        throw engine::DataError("no registered sheet has it");
    return *found;
}

void CueSheets::Sheet::FollowFile() {
    std::error_code missing;
    const std::pair now(fs::last_write_time(file, missing), fs::file_size(file, missing));
    if (std::exchange(readAt, now) == now)
        return;
    bank = {};
    decoded.clear();
    try {
        if (!missing)
            bank = Bank(file);
    } catch (const engine::DataError& error) {
        engine::LogWarning("sheet " + name + ": " + error.what());
    }
}

}  // namespace N7::Sound
