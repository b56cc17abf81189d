/*
 * Puts the effect text of one level into the description of a component.
 */
#include "data/master/BraveSystemTables.h"

#include "data/master/MasterDataStore.h"
#include "engine/base/Strings.h"

namespace N7::Data {

std::string MasterBraveSystemComponentData::GetDescription(int level) const {
    constexpr std::string_view mark = "[effect]";
    const auto row = MasterDataStore::GetBraveSystemComponentEffectData(id, level);
    if (!row)
        return "";
    // An absent description or effect counts as empty text here.
    return engine::Replaced(OrEmpty(description), mark, OrEmpty(row->effect));
}

}  // namespace N7::Data
