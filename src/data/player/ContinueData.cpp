/*
 * Stamps a battle save with its time of creation and takes bosses off its list.
 */
#include "data/player/ContinueData.h"

#include <algorithm>

#include "app/time/DateTime.h"

namespace N7::Data {

ContinueData::ContinueData() : save_date(DateTime::Now().ToString(DATE_FORMAT)) {}

// Removes the first match only: taking 2 from {2, 5, 2} leaves {5, 2}. An unknown number changes
// nothing.
void ContinueData::RemoveDestroyBoss(int32_t no) {
    if (const auto found = std::ranges::find(destroy_boss, no); found != destroy_boss.end())
        destroy_boss.erase(found);
}

}  // namespace N7::Data
