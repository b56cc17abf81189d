/*
 * Finds a cue among the registered banks and turns its waves into a clip. Short and Music both go
 * through OrSilence, which gets the sheet from SheetOf and turns a DataError into a warning and a
 * null clip. SheetOf and CuesOf call Sheet::FollowFile before they rely on a bank's list of cues,
 * so a file that has come or changed is noticed there.
 */
#include "assets/CueSheets.h"

#include <algorithm>

#include "assets/ArrivedBanks.h"
#include "engine/base/Log.h"
#include "engine/base/Members.h"

namespace fs = std::filesystem;
using N7::Download::ArrivedBanks;

namespace N7::Sound {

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

template <class Load>
CueSheets::Clip CueSheets::OrSilence(const std::string& cue, Load load) {
    // Stays null when SheetOf throws: then there is no file to check for damage.
    Sheet* sheet = nullptr;
    try {
        sheet = &SheetOf(cue);
        return load(*sheet);
    } catch (const engine::DataError& error) {
        engine::LogWarning("cue " + cue + ": " + error.what());
        if (sheet)
            ArrivedBanks::RemoveIfDamaged(sheet->file);
        return nullptr;
    }
}

CueSheets::Clip CueSheets::Short(const std::string& cue) {
    return OrSilence(cue, [&](Sheet& sheet) {
        // An entry whose decoding throws stays null, so the next call tries again.
        Clip& clip = sheet.decoded[cue];
        if (!clip)
            clip = engine::SoundClip::Decode(sheet.bank.Read(cue));
        return clip;
    });
}

CueSheets::Clip CueSheets::Music(const std::string& cue) {
    return OrSilence(cue, [&](Sheet& sheet) { return engine::SoundClip::Stream(sheet.bank.Read(cue)); });
}

// Most cues are where they were the last time: only for the others all files are looked at.
CueSheets::Sheet& CueSheets::SheetOf(const std::string& cue) {
    const auto holds = [&](const Sheet& sheet) { return sheet.bank.Cues().contains(cue); };
    const auto holdsNow = [&](Sheet& sheet) {
        sheet.FollowFile();
        return holds(sheet);
    };
    auto found = std::ranges::find_if(sheets, holds);
    // The list in memory may be out of date: if the file has changed and lost the cue, all sheets
    // are asked, in the order they were added.
    if (found == sheets.end() || !holdsNow(*found))
        found = std::ranges::find_if(sheets, holdsNow);
    if (found == sheets.end())
        throw engine::DataError("no registered sheet has it");
    return *found;
}

void CueSheets::Sheet::FollowFile() {
    std::error_code missing;
    const std::pair now(fs::last_write_time(file, missing), fs::file_size(file, missing));
    // The first call always reads, as `readAt` is still empty. A missing file gets a stamp of its
    // own from the error values, so nothing is done again until it appears.
    if (std::exchange(readAt, now) == now)
        return;
    bank = {};
    decoded.clear();
    try {
        if (!missing)
            bank = Bank(file);
    } catch (const engine::DataError& error) {
        engine::LogWarning("sheet " + name + ": " + error.what());
        ArrivedBanks::RemoveIfDamaged(file);
    }
}

}  // namespace N7::Sound
