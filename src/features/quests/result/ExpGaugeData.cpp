/*
 * Cuts a gain of experience into one step per level, which the gauges play one after the other.
 * The level tables are passed in as functions, so the same cutting serves cards, hearts and ranks.
 */
#include "features/quests/result/ExpGaugeData.h"

#include <algorithm>

#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"

using N7::Data::MasterDataStore;

namespace Battle::BattleResult::UI {
namespace {

template <class Row>
std::optional<int64_t> TopOf(const Row& row) {
    return row ? std::optional<int64_t>(row->max_exp) : std::nullopt;
}

}  // namespace

// Cards leave a level with the point after its last one; ranks and hearts with the last one itself.
LevelTable CardLevels(int64_t category) {
    return [category](int32_t level) -> std::optional<int64_t> {
        // A row with a max_exp of 99 gives 100, and the next level starts at 100.
        for (const auto& row : MasterDataStore::GetCardLevelData())
            if (row->level_category == category && row->level == level)
                return row->max_exp + 1;
        return {};
    };
}

LevelTable FamiliarityLevels() {
    return [](int32_t level) { return TopOf(MasterDataStore::GetFamiliarityLevelData(level)); };
}

LevelTable RankLevels() {
    return [](int32_t level) { return TopOf(MasterDataStore::GetUserLevel(level)); };
}

std::vector<ExpGaugeData> ExpGaugeData::Cut(const LevelTable& top, int32_t from, int32_t to, int64_t gained,
                                            int64_t now, std::optional<int32_t> last) {
    std::vector<ExpGaugeData> steps;
    // With tops of 100 and 250, a gain of 120 that ends at 180 makes two steps: level 1 from 60 to
    // 100 of 100, then level 2 from 0 to 80 of 150. The max keeps one step even if `to` lies below
    // `from`.
    for (int32_t level = from; level <= std::max(from, to); ++level) {
        const int64_t start = level > 1 ? top(level - 1).value_or(0) : 0;
        if (!top(level))
            engine::LogError("Max level");
        ExpGaugeData& step = steps.emplace_back();
        step.level = level;
        step.curExp = level == from ? now - gained - start : 0;
        // A level without a top gets a span of 0, and its shares stay 0 instead of dividing by it.
        step.nextReqExp = top(level).value_or(start) - start;
        step.addedExp = std::min(now - start, step.nextReqExp);
        if (step.nextReqExp > 0) {
            step.curPer = static_cast<float>(step.curExp) / static_cast<float>(step.nextReqExp);
            step.addedPer = static_cast<float>(step.addedExp) / static_cast<float>(step.nextReqExp);
        }
        // The step that cannot be left is the last one made, even when `to` is higher.
        step.noGaugeUpdate = last ? level >= *last : !top(level + 1);
        if (step.noGaugeUpdate)
            break;
    }
    return steps;
}

}  // namespace Battle::BattleResult::UI
