#include "data/master/BraveSystemTables.h"

#include "data/master/MasterDataStore.h"

namespace N7::Data {

std::string MasterBraveSystemComponentData::GetDescription(int level) const {
    constexpr std::string_view mark = "[effect]";
    const auto row = MasterDataStore::GetBraveSystemComponentEffectData(id, level);
    if (!row)
        return "";
    std::string text = OrEmpty(description);
    const std::string& effect = OrEmpty(row->effect);
    for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at + effect.size()))
        text.replace(at, mark.size(), effect);
    return text;
}

}  // namespace N7::Data
