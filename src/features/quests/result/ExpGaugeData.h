#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace Battle::BattleResult::UI {

// The experience at which a level ends; nothing for one that the table lacks.
using LevelTable = std::function<std::optional<int64_t>(int32_t level)>;
LevelTable CardLevels(int64_t category);
LevelTable FamiliarityLevels();
LevelTable RankLevels();

// The way of a gauge through one level.
struct ExpGaugeData {
    // One for each level from `from` to `to`, and never none. `last` is the level that cannot be left;
    // without it, the table's last one.
    static std::vector<ExpGaugeData> Cut(const LevelTable& top, int32_t from, int32_t to, int64_t gained,
                                         int64_t now, std::optional<int32_t> last = {});

    int32_t level = 0;
    int64_t curExp = 0, addedExp = 0;  // within the level: at the step's start and at its end
    int64_t nextReqExp = 0;            // the level's span
    float curPer = 0, addedPer = 0;
    bool noGaugeUpdate = false;
};

}  // namespace Battle::BattleResult::UI
