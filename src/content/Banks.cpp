/*
 * Packs the sounds planned below "sounds/" into one bank for each folder and writes a list for
 * each set of banks. PlanBanks groups the cues by folder and adds a job for each bank, then one
 * for each list, which has its banks as sources and so runs after them. The sounds must be planned
 * first, because only names already added are found.
 */
#include "app/storage/PathUtil.h"
#include "assets/Bank.h"
#include "assets/ResourceInfo.h"
#include "content/Build.h"
#include "content/Steps.h"
#include "engine/base/Json.h"

namespace fs = std::filesystem;

namespace content {
namespace {

using Names = std::vector<std::string>;

// The title's, and those of the developers' sample.
const Names shippedSheets = {"in_app_sound", "BGMcue", "SEcue", "VOICEcue"};

// "sounds/scenario/ID" is a story's own.
std::string SetOf(const fs::path& folder) {
    const std::string sheet = folder.filename();
    // "sounds/scenario/12" is the set "12", while "sounds/adv_x" goes to "scenario_common".
    if (folder.parent_path() == "sounds/scenario")
        return sheet;
    return sheet.starts_with("adv_") ? "scenario_common" : "game";
}

void MakeBank(const fs::path& built, const Names& cues, const fs::path& path) {
    std::map<std::string, std::string> sounds;
    // Sounds are keyed by file name without folder or ending, so of two cues with the same stem
    // the later one stays.
    for (const fs::path cue : cues)
        sounds[cue.stem()] = ReadFile(built / cue);
    WriteFile(path, N7::Sound::Bank::Pack(sounds));
}

void MakeList(const fs::path& built, const Names& banks, const fs::path& path) {
    N7::Download::ResourceList list;
    for (const fs::path bank : banks) {
        const std::string bytes = ReadFile(built / bank);
        list.resources.push_back({.name = bank.filename(),
                                  .hash = N7::Utils::PathUtil::ToMD5Hash(bytes),
                                  .encrypt = false,
                                  .filesize = static_cast<int64_t>(bytes.size())});
    }
    WriteFile(path, engine::ToJson(list));
}

}  // namespace

void PlanBanks(Build& build) {
    const uint64_t code = FingerprintOfCode(build, {"content/Banks", "assets/Bank"});
    std::map<fs::path, Names> sheets;
    for (const std::string& cue : build.Beginning("sounds/"))
        sheets[fs::path(cue).parent_path()].push_back(cue);
    std::map<std::string, Names> sets;
    for (const auto& [folder, cues] : sheets) {
        std::string bank = folder.filename().string() + ".acb";
        // Shipped sheets lie outside "banks/" and appear in no list.
        if (!std::ranges::count(shippedSheets, folder.filename().string())) {
            bank = "banks/" + bank;
            sets[SetOf(folder)].push_back(bank);
        }
        // The cues are copied into the job, since the map they come from ends with this function.
        build.AddFrom(cues, bank, code,
                      [built = build.output, cues = cues](const auto& path) { MakeBank(built, cues, path); });
    }
    for (const auto& [set, banks] : sets)
        build.AddFrom(
            banks, "banks/" + set + ".json", code,
            [built = build.output, banks = banks](const auto& path) { MakeList(built, banks, path); });
}

}  // namespace content
