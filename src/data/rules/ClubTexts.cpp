/*
 * Serves the club lines of each character from the "club" text rows. The rows are read once, on
 * the first request, and kept for the rest of the run, so the returned references stay valid.
 */
#include <map>

#include "app/text/TextRows.h"
#include "data/rules/ConstsSettings.h"

namespace N7::Data {
namespace {

struct Lines {
    std::string suffix, start, complete;
};

// By character id; whoever has no lines of their own says the first ones.
const Lines& LinesOf(int64_t character) {
    static const std::map<int64_t, Lines> all = [] {
        std::map<int64_t, Lines> read;
        // Columns are id, suffix, start and complete. If an id comes twice, the later row wins.
        for (const auto& row : Utils::ReadTextRows("club"))
            read[std::stoll(row[0])] = {row[1], row[2], row[3]};
        return read;
    }();
    const auto own = all.find(character);
    // Row 0 must exist: without it, at() throws for a character that has no row.
    return own == all.end() ? all.at(0) : own->second;
}

}  // namespace

const std::string& ConstsSettings::GetClubCharacterSuffix(int64_t characterId) {
    return LinesOf(characterId).suffix;
}

const std::string& ConstsSettings::GetClubWorkingStartMessage(int64_t characterId) {
    return LinesOf(characterId).start;
}

const std::string& ConstsSettings::GetClubWorkingCompleteMessage(int64_t characterId) {
    return LinesOf(characterId).complete;
}

}  // namespace N7::Data
